#include "games/matching/space_rocks/space_rocks.h"

#include "core/effects/passing_stars.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace space_rocks {

constexpr int rocksAtStop = 4;
constexpr float betweenStops = 20;

// ---- Rocks

void Rock::started() { face = object().child(0)->child(0)->get<Animator>(); }

void Rock::pressed() {
    Drag::pressed();
    playClick();
    SpaceRocksGame::instance->hideHint();
    face->raise("isDragging");
}

void Rock::released() {
    if (isOnlyTapped()) return Drag::released();
    endHold();
    auto below = isTouchLost() ? std::vector<Ref<Collider>>() : collidersAt(position());
    if (below.empty()) return goBack();
    auto hollow = below[0]->get<Hollow>();
    if (hollow && hollow->ownItem == this) {
        play(SpaceRocksGame::instance->rightSound);
        SpaceRocksGame::instance->cheer();
        settle();
        return hollow->dropComplete();
    }
    shake(this, {0.15f, 0.15f}, 0.2f);
    play(SpaceRocksGame::instance->wrongSound);
    onRefused(this);
    goBack();
}

void Rock::goBack() {
    face->play("refuse");
    play(SpaceRocksGame::instance->goBackSound);
    hopping = move(this, homePlace, 1).after(0.2f).then([this] { glideHome(); });  // if that is elsewhere by now
}

Ref<Object> Rock::ownPlace() const {
    for (auto& hollow : findAll<Hollow>())
        if (hollow->ownItem == this) return hollow;
    return nullptr;
}

void Hollow::dropComplete() {
    auto rock = ownItem->get<Sprite>();
    rock->object().hide();
    auto placed = object().child(0)->get<Sprite>();
    placed->picture = rock->picture;
    placed->colour = rock->colour;
    placed->object().child(0)->show();
    face()->play("hop");

    Vec2 size = placed->object().localScale();
    scaleTo(placed, size + Vec2{0.25f, 0.25f}, 0.2f).then([this, placed, size] {
        scaleTo(placed, size, 0.2f).after(0.2f).then([] { SpaceRocksGame::instance->rockPlaced(); });
    });
}

void Hollow::pressed() {
    if (!ownItem->isDropped) return;
    face()->playAnew("hop");
    play(AudioClip("giggle"), {.overlaps = true});
}

// ---- Stops

void Stop::paint(const Picture& planet, const Picture& shape, Colour colour) {
    for (auto& one : planets) one->picture = planet;
    for (size_t i = 0; i < rocks.size(); i++) {
        planets[i]->object().getBelow<Hollow>()->get<Sprite>()->picture = rocks[i]->picture = shape;
        rocks[i]->colour = colour;
    }
}

Routine Stop::showRocks(AudioClip appearSound) {
    for (auto& rock : rocks) {
        play(appearSound, {.overlaps = true});
        Vec2 size = rock->object().localScale();
        rock->object().setLocalScale(0);
        rock->object().show();
        scaleTo(rock, size, 0.3f);
        co_await seconds(0.25f);
    }
}

// ---- What chance decides

void SpaceRocksGame::created() {
    chooseMonster();
    dealPlanets();
}

void SpaceRocksGame::chooseMonster() {
    int i = randomInt(0, static_cast<int>(crew.size()));
    crew[i]->show();
    pilotAtHome = atHome.at(i);
    pilotAtHome->hide();
    hull->colour = dome->colour = shipColours.at(i);
    pilot = crew[i]->get<Figure>();
}

void SpaceRocksGame::dealPlanets() {
    shuffle(shapePictures);
    size_t first = randomInt(0, static_cast<int>(planetPictures.size()));
    for (size_t i = 0; i < stops.size(); i++) {
        size_t kind = (first + i) % planetPictures.size();
        stops[i]->paint(planetPictures[kind], shapePictures.at(i), rockColours.at(kind));
    }
}

// ---- The journey

void SpaceRocksGame::started() {
    beginGame();
    onNewShape.listen(this, [this] { placeShip(0.5f); });
    run(arrive());
}

/// Left of the planets, on any screen.
void SpaceRocksGame::placeShip(float time) {
    motion::stopAll(ship);
    moveLocal(ship, {isLongScreen() ? -6.3f : -4.5f, ship->localPosition().y}, time);
}

Routine SpaceRocksGame::arrive() {
    play(ufoSound);
    placeShip(2);
    co_await seconds(2);
    run(beginStop(0));
}

Routine SpaceRocksGame::beginStop(int stop) {
    co_await stops[stop]->showRocks(appearSound);
    showNextMove();
}

void SpaceRocksGame::cheer() { play(randomOf(happySounds), {.overlaps = true, .delay = 0.5f}); }

void SpaceRocksGame::rockPlaced() {
    if (++placedCount % rocksAtStop != 0) return;
    int next = placedCount / rocksAtStop;
    driftAway(*stops.at(next - 1));
    if (next < static_cast<int>(stops.size()))
        run(travelOn(next));
    else {
        veil->hide();
        run(travelHome());
    }
}

void SpaceRocksGame::driftAway(const Stop& stop) {
    fillProgress();
    play(moveSound, {.overlaps = true});
    for (size_t i = 0; i < stop.planets.size(); i++) {
        moveLocal(stop.planets[i], away.at(i)->localPosition(), driftSeconds);
        turnBy(stop.planets[i], 360, 1.5f).ease(Ease::linear).loops(0, Loop::adding);
    }
}

void SpaceRocksGame::fillProgress() {
    float share = static_cast<float>(placedCount) / static_cast<float>(stops.size() * rocksAtStop);
    number(fillBar->fill, share, 1, [this](float fill) { fillBar->fill = fill; }).ease(Ease::linear).after(0.5f);
}

Tween SpaceRocksGame::travelTo(float x) {
    return move(mainCamera(), {x, 0}, 2.4f).onStart([this] { play(ufoSound); });
}

Routine SpaceRocksGame::travelOn(int stop) {
    get<PassingStars>()->begin();
    get<Journey>()->getOn(static_cast<float>(stop) / static_cast<float>(stops.size()));
    co_await seconds(1.5f);  // the planets drift away before
    co_await travelTo(betweenStops * static_cast<float>(stop));
    get<PassingStars>()->end();
    run(beginStop(stop));
}

Routine SpaceRocksGame::travelHome() {
    co_await seconds(1.5f);
    co_await travelTo(betweenStops * static_cast<float>(stops.size()));
    play(winSound);
    comeHome();
    gameOver();
    co_await seconds(0.8f);
    endCircle->setPosition(pilotAtHome->get<Figure>()->point("mouth"));
    for (auto& friendly : atHome) copyAt(objectTemplate("core/effects/hearts"), friendly->position() + Vec2{0, 2.6f});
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

}  // namespace space_rocks
