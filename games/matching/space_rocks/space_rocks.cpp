#include "games/matching/space_rocks/space_rocks.h"

#include "core/drag/drag.h"
#include "core/effects/passing_stars.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace space_rocks {

namespace {
constexpr int heldInFront = 500, rocksAtStop = 4, stops = 6;
constexpr float betweenStops = 20;

}  // namespace

// ---- Rocks

void DragSpaceRocks::started() {
    shapeAnim = object().child(0)->child(0)->get<Animator>();
    col = get<Collider>();
}

void DragSpaceRocks::pressed() {
    SoundManager::instance->PlayButtonSound();
    SpaceRocksManager::instance->hideHint();
    defaultPosition = position();
    col->setOn(false);
    shiftOrder(this, heldInFront);
    shapeAnim->raise("isDragging");
    Drag::onHeld(this);
}

void DragSpaceRocks::dragged() {
    mousePos = touchingFinger().position();
    setPosition(mousePos);
}

void DragSpaceRocks::released() {
    auto below = isTouchLost() ? std::vector<Ref<Collider>>() : collidersAt(position());
    if (below.empty()) return DropFalse();
    auto hollow = below[0]->get<DropSpaceRocks>();
    if (hollow && hollow->dragItemRef == this) {
        play(SpaceRocksManager::instance->dragright);
        SpaceRocksManager::instance->PlayHappySound();
        Drag::onAccepted(this);
        return hollow->DropComplete();
    }
    shake(this, {0.15f, 0.15f}, 0.2f);
    play(SpaceRocksManager::instance->dragWrong);
    SpaceRocksManager::instance->pilotActs("no");
    Drag::onRefused(this);
    DropFalse();
}

void DragSpaceRocks::DropFalse() {
    shapeAnim->play("negative");
    play(SpaceRocksManager::instance->wrongMoveSound);
    move(this, defaultPosition, 1).after(0.2f).then([this] {
        shiftOrder(this, -heldInFront);
        col->setOn(true);
    });
}

void DropSpaceRocks::DropComplete() {
    auto rock = dragItemRef->get<Sprite>();
    rock->object().hide();
    auto placed = object().child(0)->get<Sprite>();
    placed->picture = rock->picture;
    placed->colour = rock->colour;
    auto joy = placed->object().child(0);
    joy->show();
    joy->child(0)->get<Animator>()->play("positive");
    SpaceRocksManager::instance->pilotActs("happy");

    Vec2 size = placed->object().localScale();
    scaleTo(placed, size + Vec2{0.25f, 0.25f}, 0.2f).then([this, placed, size] {
        scaleTo(placed, size, 0.2f).after(0.2f).then([] { SpaceRocksManager::instance->CheckWinStepByStep(); });
    });
}

// ---- What chance decides

void SpaceRocksManager::created() {
    ActiveSpecificMonstar();
    UpdatePlanetSprite();
    AssignFormation();
}

void SpaceRocksManager::ActiveSpecificMonstar() {
    int i = randomInt(0, static_cast<int>(allMonstar.size()));
    allMonstar[i]->show();
    allhomemonster.at(i)->hide();
    ufoBody->colour = ufoGlass->colour = spaceshipColor.at(i);
    pilot = allMonstar[i]->get<Figure>();
}

void SpaceRocksManager::UpdatePlanetSprite() {
    planetIndex = randomInt(0, static_cast<int>(planetSprite.size()));
    for (int stop = 0; stop < stops; stop++)
        for (auto& planet : planets(stop))
            planet->get<Sprite>()->picture = planetSprite[(planetIndex + stop) % planetSprite.size()];
}

void SpaceRocksManager::AssignFormation() {
    shuffle(shapeImage);
    for (int stop = 0; stop < stops; stop++) {
        auto& pieces = formation(stop);
        for (size_t i = 0; i < pieces.size(); i++) {
            pieces[i]->picture = shapeImage.at(stop);
            if (i < pieces.size() / 2) pieces[i]->colour = shapeColorPrefabs.at(planetIndex)->colour;
        }
        planetIndex = (planetIndex + 1) % static_cast<int>(shapeColorPrefabs.size());
    }
}

const SpaceRocksManager::Pieces& SpaceRocksManager::formation(int stop) const {
    return *std::array{&formation1, &formation2, &formation3, &formation4, &formation5, &formation6}.at(stop);
}
const SpaceRocksManager::Things& SpaceRocksManager::planets(int stop) const {
    return *std::array{&planetFormation1, &planetFormation2, &planetFormation3,
                       &planetFormation4, &planetFormation5, &planetFormation6}
                .at(stop);
}
const SpaceRocksManager::Things& SpaceRocksManager::planetTargets(int stop) const {
    return *std::array{&planetTargetPos1, &planetTargetPos2, &planetTargetPos3,
                       &planetTargetPos4, &planetTargetPos5, &planetTargetPos6}
                .at(stop);
}

// ---- The journey

void SpaceRocksManager::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    run(SpaceShipSound());
}

Routine SpaceRocksManager::SpaceShipSound() {
    SetScaleZero(formation1);
    co_await seconds(1);
    play(ufosound);
    move(spaceship, {-4.5f, spaceship->position().y}, 3);
    co_await seconds(3);
    run(RestoreScale(0));
}

void SpaceRocksManager::SetScaleZero(const Pieces& pieces) {
    startScale.clear();
    for (int i = 0; i < rocksAtStop; i++) {
        startScale.push_back(pieces.at(i)->object().localScale());
        pieces[i]->object().setLocalScale(0);
    }
}

Routine SpaceRocksManager::RestoreScale(int stop) {
    auto& pieces = formation(stop);
    for (int i = 0; i < rocksAtStop; i++) {
        play(appearSound, {.overlaps = true});
        scaleTo(pieces[i], startScale[i], 0.5f);
        co_await seconds(0.5f);
    }
    showNextMove();
}

HelpingHand::Move SpaceRocksManager::nextMove() {
    if (int stop = blastCount / rocksAtStop; stop < stops)
        for (int i = 0; i < rocksAtStop; i++) {
            Ref<Object> rock = formation(stop)[i];
            if (rock->isActive() && rock->localScale().x > 0 && rock->get<Collider>()->isWorking())
                return {rock, formation(stop)[i + rocksAtStop]};
        }
    return {};
}

void SpaceRocksManager::PlayHappySound() { play(randomOf(happySound), {.overlaps = true, .delay = 0.5f}); }

void SpaceRocksManager::pilotActs(const std::string& state) { pilot->get<Animator>()->play(state); }

void SpaceRocksManager::CheckWinStepByStep() {
    if (++blastCount % rocksAtStop != 0) return;
    int next = blastCount / rocksAtStop;
    ObjectExitMovement(next - 1);
    if (next < stops) {
        SetScaleZero(formation(next));
        run(PlanetMove(next));
    } else {
        blackOverlay->hide();
        run(PlanetMoveLast());
    }
}

void SpaceRocksManager::ObjectExitMovement(int stop) {
    FillProgress();
    play(moveSound, {.overlaps = true});
    auto& leaving = planets(stop);
    for (size_t i = 0; i < leaving.size(); i++) {
        moveLocal(leaving[i], planetTargets(stop).at(i)->localPosition(), planetMoveDuration);
        turnBy(leaving[i], 360, 3).ease(Ease::cubicInOut).loops(0, Loop::adding);
    }
}

void SpaceRocksManager::FillProgress() {
    amount += 0.17f;
    number(fillBar->fill, std::min(amount, 1.f), 1, [this](float fill) { fillBar->fill = fill; }).ease(Ease::linear).after(0.5f);
}

Tween SpaceRocksManager::travelTo(float x) {
    return move(mainCamera(), {x, 0}, 3).after(1).onStart([this] { play(ufosound); });
}

Routine SpaceRocksManager::PlanetMove(int stop) {
    get<PassingStars>()->begin();
    co_await seconds(2);
    co_await travelTo(betweenStops * static_cast<float>(stop));
    get<PassingStars>()->end();
    run(RestoreScale(stop));
}

Routine SpaceRocksManager::PlanetMoveLast() {
    co_await seconds(1.5f);
    travelTo(betweenStops * stops);
    run(DelayOnWin());
}

Routine SpaceRocksManager::DelayOnWin() {
    fillBar->object().parent()->show();
    co_await seconds(4);
    winPartical->show();
    play(winSound);
    pilotActs("dance");
    for (auto& friendly : allhomemonster)
        if (friendly->isShown()) friendly->get<Animator>()->play("dance");
    co_await seconds(5);
    GameOver();
}

}  // namespace space_rocks
