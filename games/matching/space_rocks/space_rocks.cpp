#include "games/matching/space_rocks/space_rocks.h"

#include <cmath>
#include <numbers>

#include "core/drag/drag.h"
#include "core/effects/passing_stars.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace space_rocks {

namespace {
constexpr int heldInFront = 500, rocksAtStop = 4, stops = 6;
constexpr float betweenStops = 20;

}  // namespace

// ---- Rocks

void Rock::started() {
    shape = object().child(0)->child(0)->get<Animator>();
    col = get<Collider>();
}

void Rock::pressed() {
    SoundManager::instance->playButtonSound();
    SpaceRocksGame::instance->hideHint();
    homePlace = position();
    col->setOn(false);
    shiftOrder(this, heldInFront);
    shape->raise("isDragging");
    Drag::onHeld(this);
}

void Rock::dragged() {
    mousePos = touchingFinger().position();
    setPosition(mousePos);
}

void Rock::released() {
    auto below = isTouchLost() ? std::vector<Ref<Collider>>() : collidersAt(position());
    if (below.empty()) return goBack();
    auto hollow = below[0]->get<Hollow>();
    if (hollow && hollow->ownItem == this) {
        play(SpaceRocksGame::instance->dragRight);
        SpaceRocksGame::instance->playHappySound();
        Drag::onAccepted(this);
        return hollow->dropComplete();
    }
    shake(this, {0.15f, 0.15f}, 0.2f);
    play(SpaceRocksGame::instance->dragWrong);
    SpaceRocksGame::instance->pilotActs("no");
    Drag::onRefused(this);
    goBack();
}

void Rock::goBack() {
    shape->play("negative");
    play(SpaceRocksGame::instance->wrongMoveSound);
    move(this, homePlace, 1).after(0.2f).then([this] {
        shiftOrder(this, -heldInFront);
        col->setOn(true);
    });
}

void Hollow::dropComplete() {
    auto rock = ownItem->get<Sprite>();
    rock->object().hide();
    auto placed = object().child(0)->get<Sprite>();
    placed->picture = rock->picture;
    placed->colour = rock->colour;
    auto joy = placed->object().child(0);
    joy->show();
    joy->child(0)->get<Animator>()->play("positive");
    SpaceRocksGame::instance->pilotActs("happy");

    Vec2 size = placed->object().localScale();
    scaleTo(placed, size + Vec2{0.25f, 0.25f}, 0.2f).then([this, placed, size] {
        scaleTo(placed, size, 0.2f).after(0.2f).then([] { SpaceRocksGame::instance->rockPlaced(); });
    });
}

// ---- What chance decides

void SpaceRocksGame::created() {
    activateSpecificMonster();
    updatePlanetSprite();
    assignFormation();
}

void SpaceRocksGame::activateSpecificMonster() {
    int i = randomInt(0, static_cast<int>(allMonster.size()));
    allMonster[i]->show();
    pilotAtHome = allHomeMonsters.at(i);
    pilotAtHome->hide();
    ufoBody->colour = ufoGlass->colour = spaceshipColour.at(i);
    pilot = allMonster[i]->get<Figure>();
}

void SpaceRocksGame::updatePlanetSprite() {
    planetIndex = randomInt(0, static_cast<int>(planetPictures.size()));
    for (int stop = 0; stop < stops; stop++)
        for (auto& planet : planets(stop))
            planet->get<Sprite>()->picture = planetPictures[(planetIndex + stop) % planetPictures.size()];
}

void SpaceRocksGame::assignFormation() {
    shuffle(shapePictures);
    for (int stop = 0; stop < stops; stop++) {
        auto& pieces = formation(stop);
        for (size_t i = 0; i < pieces.size(); i++) {
            pieces[i]->picture = shapePictures.at(stop);
            if (i < pieces.size() / 2) pieces[i]->colour = shapeColourTemplates.at(planetIndex)->colour;
        }
        planetIndex = (planetIndex + 1) % static_cast<int>(shapeColourTemplates.size());
    }
}

const SpaceRocksGame::Pieces& SpaceRocksGame::formation(int stop) const {
    return *std::array{&formation1, &formation2, &formation3, &formation4, &formation5, &formation6}.at(stop);
}
const SpaceRocksGame::Things& SpaceRocksGame::planets(int stop) const {
    return *std::array{&planetFormation1, &planetFormation2, &planetFormation3,
                       &planetFormation4, &planetFormation5, &planetFormation6}
                .at(stop);
}
const SpaceRocksGame::Things& SpaceRocksGame::planetTargets(int stop) const {
    return *std::array{&planetTargetPos1, &planetTargetPos2, &planetTargetPos3,
                       &planetTargetPos4, &planetTargetPos5, &planetTargetPos6}
                .at(stop);
}

// ---- The journey

void SpaceRocksGame::started() {
    SoundManager::instance->playMusic(music, true);
    enterGame();
    run(spaceShipSound());
}

Routine SpaceRocksGame::spaceShipSound() {
    setScaleZero(formation1);
    play(ufoSound);
    move(spaceship, {-4.5f, spaceship->position().y}, 2);
    co_await seconds(1.2f);
    run(restoreScale(0));
}

void SpaceRocksGame::setScaleZero(const Pieces& pieces) {
    startScale.clear();
    for (int i = 0; i < rocksAtStop; i++) {
        startScale.push_back(pieces.at(i)->object().localScale());
        pieces[i]->object().setLocalScale(0);
    }
}

Routine SpaceRocksGame::restoreScale(int stop) {
    auto& pieces = formation(stop);
    for (int i = 0; i < rocksAtStop; i++) {
        play(appearSound, {.overlaps = true});
        scaleTo(pieces[i], startScale[i], 0.3f);
        co_await seconds(0.25f);
    }
    showNextMove();
}

HelpingHand::Move SpaceRocksGame::nextMove() {
    if (int stop = placedCount / rocksAtStop; stop < stops)
        for (int i = 0; i < rocksAtStop; i++) {
            Ref<Object> rock = formation(stop)[i];
            if (rock->isActive() && rock->localScale().x > 0 && rock->get<Collider>()->isWorking())
                return {rock, formation(stop)[i + rocksAtStop]};
        }
    return {};
}

void SpaceRocksGame::playHappySound() { play(randomOf(happySound), {.overlaps = true, .delay = 0.5f}); }

void SpaceRocksGame::pilotActs(const std::string& state) { pilot->get<Animator>()->play(state); }

void SpaceRocksGame::rockPlaced() {
    if (++placedCount % rocksAtStop != 0) return;
    int next = placedCount / rocksAtStop;
    objectExitMovement(next - 1);
    if (next < stops) {
        setScaleZero(formation(next));
        run(planetMove(next));
    } else {
        blackOverlay->hide();
        run(planetMoveLast());
    }
}

void SpaceRocksGame::objectExitMovement(int stop) {
    fillProgress();
    play(moveSound, {.overlaps = true});
    auto& leaving = planets(stop);
    follow(leaving.back());
    for (size_t i = 0; i + 1 < leaving.size(); i++) {
        moveLocal(leaving[i], planetTargets(stop).at(i)->localPosition(), planetMoveDuration);
        turnBy(leaving[i], 360, 3).ease(Ease::cubicInOut).loops(0, Loop::adding);
    }
}

// ---- Companions

void SpaceRocksGame::follow(Ref<Object> planet) {
    constexpr int beforeShip = 30;
    planet->setParent(mainCamera());
    shiftOrder(planet, beforeShip);
    companions.push_back(planet);
}

/// They circle round the ship, and at home they dance above it all.
void SpaceRocksGame::frame() {
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    flown += frameSeconds();
    for (size_t i = 0; i < companions.size(); i++) {
        auto number = static_cast<float>(i);
        float angle = flown * 0.9f + number * turn / stops;
        Vec2 round{1.7f * std::cos(angle), 1.25f * std::sin(angle) + 0.3f};
        Vec2 dance{1.9f + 1.62f * number, 2 + 0.45f * std::sin(flown * 5 + number * 1.3f)};
        Vec2 place = spaceship->position() + (isHome ? dance : round);
        auto& planet = companions[i];
        planet->setPosition(mix(planet->position(), place, 0.06f));
        planet->setLocalScale(mix(planet->localScale(), isHome ? Vec2{0.8f, 0.8f} : Vec2{0.36f, 0.36f}, 0.06f));
        planet->setLocalTurn(12 * std::sin(flown * (isHome ? 5.f : 2.f) + number));
    }
}

void SpaceRocksGame::fillProgress() {
    amount += 0.17f;
    number(fillBar->fill, std::min(amount, 1.f), 1, [this](float fill) { fillBar->fill = fill; }).ease(Ease::linear).after(0.5f);
}

Tween SpaceRocksGame::travelTo(float x) {
    return move(mainCamera(), {x, 0}, 2.4f).onStart([this] { play(ufoSound); });
}

Routine SpaceRocksGame::planetMove(int stop) {
    get<PassingStars>()->begin();
    get<Journey>()->getOn(static_cast<float>(stop) / stops);
    co_await seconds(0.6f);
    co_await travelTo(betweenStops * static_cast<float>(stop));
    get<PassingStars>()->end();
    run(restoreScale(stop));
}

Routine SpaceRocksGame::planetMoveLast() {
    co_await seconds(1);
    co_await travelTo(betweenStops * stops);
    run(delayOnWin());
}

/// Out of the ship, and to the others.
void SpaceRocksGame::comeHome() {
    Vec2 place = pilotAtHome->position(), size = pilotAtHome->localScale();
    pilot->object().hide();
    pilotAtHome->setPosition(pilot->position());
    pilotAtHome->setLocalScale(pilot->object().scale());
    pilotAtHome->show();
    scaleTo(pilotAtHome, size, 0.7f);
    jump(pilotAtHome, place, 1.5f, 1, 0.7f);
}

Routine SpaceRocksGame::delayOnWin() {
    fillBar->object().parent()->show();
    isHome = true;
    winParticle->show();
    play(winSound);
    comeHome();
    co_await seconds(0.8f);
    for (auto& friendly : allHomeMonsters) {
        friendly->get<Animator>()->play("dance");
        copyAt(objectTemplate("core/effects/hearts"), friendly->position() + Vec2{0, 2.6f});
    }
    co_await seconds(2.5f);
    gameOver();
}

}  // namespace space_rocks
