#include "games/matching/space_rocks/space_rocks.h"

#include <cmath>
#include <numbers>

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/small_hands.h"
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
    shapeAnim = object().child(0)->child(0)->get<Animator>();
    col = get<Collider>();
}

void Rock::pressed() {
    SoundManager::instance->playButtonSound();
    SpaceRocksManager::instance->hideHint();
    defaultPosition = position();
    col->setOn(false);
    shiftOrder(this, heldInFront);
    shapeAnim->raise("isDragging");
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
    if (hollow && hollow->dragItemRef == this) {
        play(SpaceRocksManager::instance->dragRight);
        SpaceRocksManager::instance->playHappySound();
        Drag::onAccepted(this);
        return hollow->dropComplete();
    }
    shake(this, {0.15f, 0.15f}, 0.2f);
    play(SpaceRocksManager::instance->dragWrong);
    SpaceRocksManager::instance->pilotActs("no");
    Drag::onRefused(this);
    goBack();
}

void Rock::goBack() {
    shapeAnim->play("negative");
    play(SpaceRocksManager::instance->wrongMoveSound);
    move(this, defaultPosition, 1).after(0.2f).then([this] {
        shiftOrder(this, -heldInFront);
        col->setOn(true);
    });
}

void Hollow::dropComplete() {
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
        scaleTo(placed, size, 0.2f).after(0.2f).then([] { SpaceRocksManager::instance->rockPlaced(); });
    });
}

// ---- Building with the planets

/// A shade of it lies where it belongs.
void Planet::belongTo(Ref<Object> there) {
    constexpr float faint = 0.5f;
    place = there;
    auto shade = place->add<Sprite>();
    shade->picture = get<Sprite>()->picture;
    shade->colour.a = faint;
    shade->order = 4;
    defaultPosition = position();
    for (auto& hollow : object().allBelow<Collider>()) hollow->setOn(false);
    get<Collider>()->setOn(true);
}

void Planet::pressed() {
    SpaceRocksManager::instance->hideHint();
    Drag::pressed();
}

void Planet::released() {
    constexpr float reach = 3.5f;
    if (isDragged && !isDropped && !isTouchLost() && (isOnlyTapped() || distance(position(), place->position()) < reach)) {
        accept();
        takePlace();
    }
    Drag::released();
}

void Planet::takePlace() {
    constexpr float seconds = 0.4f;
    auto& loose = SpaceRocksManager::instance->loose;
    std::erase(loose, Ref<Planet>(this));
    get<Collider>()->setOn(false);
    place->get<Sprite>()->setOn(false);
    scaleTo(this, place->localScale(), seconds).ease(Ease::backOut);
    jump(this, place->position(), 0.6f, 1, seconds);
    SpaceRocksManager::instance->playHappySound();
}

// ---- What chance decides

void SpaceRocksManager::created() {
    activateSpecificMonster();
    updatePlanetSprite();
    assignFormation();
}

void SpaceRocksManager::activateSpecificMonster() {
    int i = randomInt(0, static_cast<int>(allMonster.size()));
    allMonster[i]->show();
    pilotAtHome = allHomeMonsters.at(i);
    pilotAtHome->hide();
    ufoBody->colour = ufoGlass->colour = spaceshipColour.at(i);
    pilot = allMonster[i]->get<Figure>();
}

void SpaceRocksManager::updatePlanetSprite() {
    planetIndex = randomInt(0, static_cast<int>(planetSprite.size()));
    for (int stop = 0; stop < stops; stop++)
        for (auto& planet : planets(stop))
            planet->get<Sprite>()->picture = planetSprite[(planetIndex + stop) % planetSprite.size()];
}

void SpaceRocksManager::assignFormation() {
    shuffle(shapeImage);
    for (int stop = 0; stop < stops; stop++) {
        auto& pieces = formation(stop);
        for (size_t i = 0; i < pieces.size(); i++) {
            pieces[i]->picture = shapeImage.at(stop);
            if (i < pieces.size() / 2) pieces[i]->colour = shapeColourPrefabs.at(planetIndex)->colour;
        }
        planetIndex = (planetIndex + 1) % static_cast<int>(shapeColourPrefabs.size());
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
    enterWithMusic();
    run(spaceShipSound());
}

Routine SpaceRocksManager::spaceShipSound() {
    setScaleZero(formation1);
    play(ufoSound);
    move(spaceship, {-4.5f, spaceship->position().y}, 2);
    co_await seconds(1.2f);
    run(restoreScale(0));
}

void SpaceRocksManager::setScaleZero(const Pieces& pieces) {
    startScale.clear();
    for (int i = 0; i < rocksAtStop; i++) {
        startScale.push_back(pieces.at(i)->object().localScale());
        pieces[i]->object().setLocalScale(0);
    }
}

Routine SpaceRocksManager::restoreScale(int stop) {
    auto& pieces = formation(stop);
    for (int i = 0; i < rocksAtStop; i++) {
        play(appearSound, {.overlaps = true});
        scaleTo(pieces[i], startScale[i], 0.3f);
        co_await seconds(0.25f);
    }
    showNextMove();
}

HelpingHand::Move SpaceRocksManager::nextMove() {
    if (!loose.empty()) return {loose.front(), loose.front()->place};
    if (int stop = placedCount / rocksAtStop; stop < stops)
        for (int i = 0; i < rocksAtStop; i++) {
            Ref<Object> rock = formation(stop)[i], hollow = formation(stop)[i + rocksAtStop];
            bool isThere = mainCamera()->view().holds(hollow->position());  // the rocks grow while the ship still flies
            if (isThere && rock->isActive() && rock->localScale().x > 0 && rock->get<Collider>()->isWorking())
                return {rock, hollow};
        }
    return {};
}

void SpaceRocksManager::playHappySound() { play(randomOf(happySound), {.overlaps = true, .delay = 0.5f}); }

void SpaceRocksManager::pilotActs(const std::string& state) { pilot->get<Animator>()->play(state); }

void SpaceRocksManager::rockPlaced() {
    if (++placedCount % rocksAtStop == 0) run(leaveStop(placedCount / rocksAtStop - 1));
}

Routine SpaceRocksManager::leaveStop(int stop) {
    int next = stop + 1;
    if (next < stops) setScaleZero(formation(next));
    co_await becomeFigure(stop);
    objectExitMovement(stop);
    if (next < stops) {
        run(planetMove(next));
    } else {
        blackOverlay->hide();
        run(planetMoveLast());
    }
}

/// A snowman, a flower, an ice cream: the first planet shows how, the child adds the others, and the last thing comes by itself.
Routine SpaceRocksManager::becomeFigure(int stop) {
    constexpr float building = 0.5f;
    auto& figure = figures.at(stop);
    auto& pieces = planets(stop);
    for (size_t i = 0; i < pieces.size(); i++) {
        auto planet = pieces[i]->get<Planet>();
        planet->belongTo(figure->child(i));
        loose.push_back(planet);
    }
    play(moveSound, {.overlaps = true});
    loose.front()->takePlace();
    co_await seconds(building);
    showNextMove();
    co_await until([this] { return loose.empty(); });
    co_await seconds(building);
    play(appearSound, {.overlaps = true});
    for (size_t i = pieces.size(); i < figure->children().size(); i++) figure->child(i)->show();
    cheerAll();
    co_await seconds(1.3f);
    figure->hide();
}

void SpaceRocksManager::objectExitMovement(int stop) {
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

void SpaceRocksManager::follow(Ref<Object> planet) {
    constexpr int beforeShip = 30;
    planet->setParent(mainCamera());
    shiftOrder(planet, beforeShip);
    companions.push_back(planet);
}

/// They circle round the ship, and at home they are a caterpillar for all to ride on.
void SpaceRocksManager::frame() {
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    flown += frameSeconds();
    for (size_t i = 0; i < companions.size(); i++) {
        auto number = static_cast<float>(i);
        float angle = flown * 0.9f + number * turn / stops;
        Vec2 round{1.85f * std::cos(angle), 1.5f * std::sin(angle) + 0.3f};
        Vec2 crawl{0.8f + 1.75f * number, -1.4f + 0.3f * std::sin(flown * 5 - number * 1.3f)};
        Vec2 place = spaceship->position() + (isHome ? crawl : round);
        auto& planet = companions[i];
        planet->setPosition(mix(planet->position(), place, 0.06f));
        planet->setLocalScale(mix(planet->localScale(), isHome ? Vec2{0.95f, 0.95f} : Vec2{0.48f, 0.48f}, 0.06f));
        planet->setLocalTurn(12 * std::sin(flown * (isHome ? 5.f : 2.f) + number));
    }
    if (isHome) rideCaterpillar();
}

/// Its head has no rider.
void SpaceRocksManager::rideCaterpillar() {
    for (size_t i = 0; i < allHomeMonsters.size(); i++) {
        auto& rider = allHomeMonsters[i];
        rider->setPosition(mix(rider->position(), companions.at(i + 1)->position() + Vec2{0, 0.6f}, 0.12f));
    }
}

void SpaceRocksManager::fillProgress() {
    amount += 0.17f;
    number(fillBar->fill, std::min(amount, 1.f), 1, [this](float fill) { fillBar->fill = fill; }).ease(Ease::linear).after(0.5f);
}

Tween SpaceRocksManager::travelTo(float x) {
    return move(mainCamera(), {x, 0}, 2.4f).onStart([this] { play(ufoSound); });
}

Routine SpaceRocksManager::planetMove(int stop) {
    get<PassingStars>()->begin();
    get<Journey>()->getOn(static_cast<float>(stop) / stops);
    auto journey = travelTo(betweenStops * static_cast<float>(stop));
    co_await seconds(1.2f);
    get<PassingStars>()->end();  // none is left before the hollows
    co_await seconds(0.3f);
    run(restoreScale(stop));  // the rocks are there as soon as the ship is
    co_await journey;
}

Routine SpaceRocksManager::planetMoveLast() {
    co_await seconds(1);
    co_await travelTo(betweenStops * stops);
    run(delayOnWin());
}

/// Out of the ship, and to the others.
void SpaceRocksManager::comeHome() {
    pilot->object().hide();
    fade(ufoGlass, 0, 0.4f);  // its colour looks dull with nobody behind it
    pilotAtHome->setPosition(pilot->position());
    pilotAtHome->show();
}

/// Whoever has watched on the way comes after them, and stands in front.
void SpaceRocksManager::inviteResidents() {
    float apart = std::max(1.6f, mainCamera()->view().size().x / 9.5f);
    Vec2 middle = mainCamera()->position();
    float row = mainCamera()->view().min.y + 0.25f;
    for (size_t i = 0; i < residents.size(); i++) {
        auto number = static_cast<float>(i);
        Ref<Object> guest = residents[i]->child(0);
        Vec2 foot = guest->position() - residents[i]->position();
        Vec2 place = Vec2{middle.x + apart * (number - 2) + 0.4f, row} - foot;
        residents[i]->setPosition(place - Vec2{14, 0});
        jump(residents[i], place, 0.9f, 5, 1.5f).after(0.5f - 0.1f * number).then([guest] {
            guest->get<Animator>()->play("happy");
        });
    }
}

Routine SpaceRocksManager::delayOnWin() {
    fillBar->object().parent()->show();
    isHome = true;
    winParticle->show();
    play(winSound);
    comeHome();
    inviteResidents();
    co_await seconds(0.8f);
    for (auto& friendly : allHomeMonsters) {
        friendly->get<Animator>()->play("dance");
        scaleTo(friendly, 0.85f, 0.5f);
        copyAt(objectTemplate("core/effects/hearts"), friendly->position() + Vec2{0, 2.6f});
    }
    co_await seconds(2.5f);
    gameOver();
}

}  // namespace space_rocks
