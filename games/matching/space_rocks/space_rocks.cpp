#include "games/matching/space_rocks/space_rocks.h"

#include <cmath>
#include <numbers>

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/particles.h"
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

// ---- The journey

void SpaceRocksManager::started() {
    enterWithMusic();
    run(spaceShipSound());
}

Routine SpaceRocksManager::spaceShipSound() {
    setScaleZero(formation1);
    play(ufoSound);
    float left = std::min(-4.5f, mainCamera()->view().min.x + 3.4f);
    move(spaceship, {left, spaceship->position().y}, 2);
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
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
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
    co_await run(build(stop));
    co_await run(wake(creations.at(stop)));
    play(moveSound, {.overlaps = true});
    fillProgress();
    if (next < stops) {
        run(planetMove(next));
    } else {
        blackOverlay->hide();
        run(planetMoveLast());
    }
}

/// The first planet shows how, the child adds the others, and the last thing comes by itself.
Routine SpaceRocksManager::build(int stop) {
    constexpr float building = 0.5f;
    Ref<Object> creation = &creations.at(stop)->object();
    auto& pieces = planets(stop);
    for (size_t i = 0; i < pieces.size(); i++) {
        auto planet = pieces[i]->get<Planet>();
        planet->belongTo(creation->child(i));
        loose.push_back(planet);
    }
    play(moveSound, {.overlaps = true});
    loose.front()->takePlace();
    co_await seconds(building);
    showNextMove();
    co_await until([this] { return loose.empty(); });
    co_await seconds(building);
    play(appearSound, {.overlaps = true});
    for (size_t i = pieces.size(); i < creation->children().size(); i++) creation->child(i)->show();
    for (auto& planet : pieces) planet->setParent(creation);
}

/// At a touch. From then on it comes along.
Routine SpaceRocksManager::wake(Ref<Creation> creation) {
    Things one{&creation->object()};
    std::function<void(Ref<Object>)> part = [](Ref<Object> touched) { touched->get<Creation>()->perform(); };
    showNextMove();
    co_await get<TouchEach>()->go(one, part);
    cheerAll();
    pilotActs("happy");
    co_await seconds(0.8f);
    creation->object().setParent(mainCamera());
    creation->get<Animator>()->play("dance");
}

void Creation::perform() {
    play(voice, {.overlaps = true});
    get<Animator>()->play(trick);
    copyAt(objectTemplate("core/effects/shower"), position())->get<Particles>()->pictures = throws;
    SpaceRocksManager::instance->playHappySound();
}

// ---- Companions

/// They circle round the ship, and are large again at home.
void SpaceRocksManager::frame() {
    constexpr float turn = 2 * std::numbers::pi_v<float>, small = 0.33f;
    float ship = spaceship->localScale().y;
    flown += frameSeconds();
    for (size_t i = 0; i < companions; i++) {
        float angle = flown * 0.5f + static_cast<float>(i) * turn / stops;
        Vec2 round = spaceship->position() + ship * Vec2{2.2f * std::cos(angle), 2.1f * std::sin(angle) + 0.3f};
        auto& one = creations[i]->object();
        one.setPosition(mix(one.position(), isHome ? homes.at(i)->position() : round, 0.06f));
        float size = isHome ? homes.at(i)->localScale().x : small * ship;
        one.setLocalScale(mix(one.localScale(), Vec2{size, size}, 0.06f));
    }
}

void SpaceRocksManager::fillProgress() {
    amount += 0.17f;
    number(fillBar->fill, std::min(amount, 1.f), 1, [this](float fill) { fillBar->fill = fill; }).ease(Ease::linear).after(0.5f);
}

Tween SpaceRocksManager::travelTo(float x) {
    return move(mainCamera(), {x, 0}, 3).ease(Ease::sineInOut).onStart([this] { play(ufoSound); });
}

Routine SpaceRocksManager::planetMove(int stop) {
    get<PassingStars>()->begin();
    get<Journey>()->getOn(static_cast<float>(stop) / stops);
    auto journey = travelTo(betweenStops * static_cast<float>(stop));
    co_await seconds(1.3f);
    companions++;  // before the next planets are there
    co_await seconds(0.5f);
    get<PassingStars>()->end();  // none is left before the hollows
    co_await seconds(0.3f);
    run(restoreScale(stop));  // the rocks are there as soon as the ship is
    co_await journey;
}

Routine SpaceRocksManager::planetMoveLast() {
    auto journey = travelTo(betweenStops * stops);
    co_await seconds(1.3f);
    companions++;
    co_await journey;
    run(delayOnWin());
}

/// Out of the ship, and to the others.
Routine SpaceRocksManager::comeHome() {
    Vec2 place = pilotAtHome->position();
    pilotAtHome->setPosition(pilot->position());
    pilotAtHome->show();
    pilot->object().hide();
    fade(ufoGlass, 0, 0.4f);  // its colour looks dull with nobody behind it
    jump(pilotAtHome, place, 2, 1, 0.9f);
    co_await seconds(0.3f);
    move(spaceship, spaceship->position() + Vec2{0, 9}, 1.2f).ease(Ease::quadIn);
}

/// All that the child has built is there, and each does its trick once more.
Routine SpaceRocksManager::delayOnWin() {
    fillBar->object().parent()->hide();
    isHome = true;
    play(winSound);
    co_await run(comeHome());
    co_await seconds(0.9f);
    Things all;
    for (auto& one : creations) all.push_back(&one->object());
    std::function<void(Ref<Object>)> part = [this](Ref<Object> touched) {
        touched->get<Creation>()->perform();
        for (auto& friendly : allHomeMonsters) friendly->get<Animator>()->play("happy");
    };
    showNextMove();
    co_await get<TouchEach>()->go(all, part);
    winParticle->show();
    for (auto& friendly : allHomeMonsters) {
        friendly->get<Animator>()->play("dance");
        copyAt(objectTemplate("core/effects/hearts"), friendly->position() + Vec2{0, 2.6f});
    }
    co_await seconds(2);
    gameOver();
}

}  // namespace space_rocks
