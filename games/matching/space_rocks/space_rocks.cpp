#include "games/matching/space_rocks/space_rocks.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace space_rocks {

constexpr int rocksAtOnce = 4, heldInFront = 500;
constexpr float betweenGroups = 20;

namespace {
SpaceRocksManager& game() { return *SpaceRocksManager::instance; }
}  // namespace

// ---- Rocks

void DragSpaceRocks::pressed() {
    SoundManager::instance->PlayButtonSound();
    game().hideHint();
    isHeld = true;
    defaultPosition = position();
    get<Collider>()->setOn(false);
    SerLayer(heldInFront);
    shapeAnim()->raise("isDragging");
}

void DragSpaceRocks::dragged() {
    if (isHeld) setPosition(touchingFinger().position());
}

void DragSpaceRocks::released() {
    if (!std::exchange(isHeld, false)) return;
    shapeAnim()->lower("isDragging");
    auto below = collidersAt(position());
    if (below.empty() || isTouchLost()) return DropFalse();
    for (auto& collider : below)
        if (auto hole = collider->get<DropSpaceRocks>(); hole && hole->dragItemRef == this) {
            game().play(game().dragright);
            game().play(randomOf(game().happySound), true, 0.5f);
            return hole->DropComplete();
        }
    shake(this, {0.15f, 0.15f}, 0.2f);
    game().play(game().dragWrong);
    DropFalse();
}

void DragSpaceRocks::DropFalse() {
    shapeAnim()->play("negative");
    game().play(game().wrongMoveSound);
    move(this, defaultPosition, 1).after(0.2f).then([this] {
        SerLayer(-heldInFront);
        get<Collider>()->setOn(true);
    });
}

void DropSpaceRocks::DropComplete() {
    dragItemRef->hide();
    auto filled = object().child(0), face = filled->child(0);
    filled->get<Sprite>()->picture = dragItemRef->get<Sprite>()->picture;
    filled->get<Sprite>()->colour = dragItemRef->get<Sprite>()->colour;
    face->show();
    face->getBelow<Animator>()->play("positive");
    Vec2 size = filled->localScale();
    scaleTo(filled, size + Vec2{0.25f, 0.25f}, 0.2f);
    scaleTo(filled, size, 0.2f).after(0.2f).then([] { game().CheckWinStepByStep(); });
}

// ---- What this journey looks like

void SpaceRocksManager::created() {
    ActiveSpecificMonstar();
    AssignFormation();
}

void SpaceRocksManager::ActiveSpecificMonstar() {
    int pilot = randomInt(0, static_cast<int>(allMonstar.size()));
    allMonstar[pilot]->show();
    allhomemonster.at(pilot)->hide();
    ufoBody->colour = ufoGlass->colour = spaceshipColor.at(pilot);
}

/// The rocks of a group have one shape, and the colour that belongs to its planets.
void SpaceRocksManager::AssignFormation() {
    shuffle(shapeImage);
    int kind = randomInt(0, static_cast<int>(planetSprite.size()));
    for (size_t i = 0; i < formations.size(); i++, kind = (kind + 1) % static_cast<int>(planetSprite.size())) {
        for (Object* planet : formations[i]->child("Planets")->children()) {
            planet->get<Sprite>()->picture = planetSprite[kind];
            planet->getBelow<DropSpaceRocks>(true)->get<Sprite>()->picture = shapeImage.at(i);
        }
        for (auto& rock : rocksOf(static_cast<int>(i))) {
            rock->picture = shapeImage[i];
            rock->colour = shapeColorPrefabs.at(kind);
        }
    }
}

std::vector<Ref<Sprite>> SpaceRocksManager::rocksOf(int formation) const {
    std::vector<Ref<Sprite>> rocks;
    for (Object* rock : formations.at(formation)->child("Rocks")->children()) rocks.push_back(rock->get<Sprite>());
    return rocks;
}

// ---- The journey

void SpaceRocksManager::play(const AudioClip& sound, bool overlaps, float delay) const {
    SoundManager::instance->PlaySfxSound(sound, false, overlaps, delay);
}

void SpaceRocksManager::started() {
    beginGame();
    run(SpaceShipSound());
}

Routine SpaceRocksManager::SpaceShipSound() {
    SetScaleZero(0);
    co_await seconds(1);
    play(ufosound);
    move(spaceship, {-4.5f, spaceship->position().y}, 3);
    co_await seconds(3);
    co_await RestoreScale(0);
    auto hole = formations[0]->child("Planets")->getBelow<DropSpaceRocks>();
    showHint(hole->dragItemRef, hole);
}

void SpaceRocksManager::SetScaleZero(int formation) {
    startScale.clear();
    for (auto& rock : rocksOf(formation)) {
        startScale.push_back(rock->object().localScale());
        rock->object().setLocalScale(0);
    }
}

Routine SpaceRocksManager::RestoreScale(int formation) {
    for (int i = 0; i < rocksAtOnce; i++) {
        play(appearSound, true);
        scaleTo(rocksOf(formation).at(i), startScale.at(i), 0.5f).ease(Ease::backOut);
        co_await seconds(0.5f);
    }
}

void SpaceRocksManager::CheckWinStepByStep() {
    blastCount++;
    if (blastCount % rocksAtOnce) return;
    int done = blastCount / rocksAtOnce - 1;
    ObjectExitMovement(done);
    if (done + 1 < static_cast<int>(formations.size())) {
        SetScaleZero(done + 1);
        run(PlanetMove(done + 1));
    } else {
        blackOverlay->hide();
        run(PlanetMoveLast());
    }
}

/// The planets are whole again and drift away, spinning.
void SpaceRocksManager::ObjectExitMovement(int formation) {
    FillProgress();
    play(moveSound, true);
    auto planets = formations[formation]->child("Planets"), targets = formations[formation]->child("Targets");
    for (size_t i = 0; i < planets->children().size(); i++) {
        moveLocal(planets->child(i), targets->child(i)->localPosition(), planetMoveDuration).ease(Ease::quadIn);
        turnBy(planets->child(i), 360, 3).ease(Ease::cubicInOut).loops(0, Loop::adding);
    }
}

void SpaceRocksManager::FillProgress() {
    float before = std::min(1.f, amount);
    amount += 0.17f;
    number(before, std::min(1.f, amount), 1, [this](float share) { fillBar->fill = share; }).after(0.5f).ease(Ease::linear);
}

Tween SpaceRocksManager::travel(int formation) {
    return move(mainCamera(), {betweenGroups * static_cast<float>(formation), 0}, 3)
        .after(1)
        .ease(Ease::quadInOut)
        .onStart([this] { play(ufosound); });
}

Routine SpaceRocksManager::PlanetMove(int formation) {
    co_await seconds(2);
    co_await travel(formation);
    co_await RestoreScale(formation);
}

Routine SpaceRocksManager::PlanetMoveLast() {
    co_await seconds(1.5f);
    travel(static_cast<int>(formations.size()));
    fillBar->object().parent()->show();
    co_await seconds(4);
    winPartical->show();
    play(winSound);
    co_await seconds(5);
    GameOver();
}

}  // namespace space_rocks
