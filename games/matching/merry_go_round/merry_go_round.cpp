#include "games/matching/merry_go_round/merry_go_round.h"

#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"

namespace merry_go_round {

constexpr int seats = 4;
constexpr float waitingPlace = 6;

void Cloth::dye(Colour to) {
    colour = to;
    get<Figure>()->tintLayer(layer, to);
}

// ---- The ride

void Ride::pressed() { fingerAt = touchingFinger().position().x; }

/// At speed 1 a horse in front moves by one unit a second.
void Ride::dragged() {
    constexpr float fastest = 11, response = 0.35f;
    float moved = touchingFinger().position().x - std::exchange(fingerAt, touchingFinger().position().x);
    turnAt(std::clamp(mix(speedNow(), moved / frameLength, response), -fastest, fastest));
    if (moved != 0) SceneManagerMerryGoRound::instance->turnedByHand();
}

// ---- Animals

void Rider::walkIn(float delay, std::function<void()> arrived) {
    auto figure = shirtColour->get<Animator>();
    moveLocal(this, {waitingPlace, object().localPosition().y}, 1.4f)
        .after(delay)
        .onStart([figure] { figure->play("walk"); })
        .then([this, figure, arrived] {
            figure->play("wave");
            setCollider(true);
            defaultPosition = position();
            if (arrived) arrived();
        });
}

void Rider::pressed() {
    Drag::pressed();
    SceneManagerMerryGoRound::instance->hideHint();
    SceneManagerMerryGoRound::instance->turnRide(false);
}

void Rider::released() {
    if (isLetGo()) {
        // Its horse may be half hidden behind another one, or right below the finger.
        auto fits = [this](auto& horse) { return horse.horseColour->colour == shirtColour->colour; };
        auto horse = firstUnder<Horse>(fits, {1, 2});
        if (dropObject) SceneManagerMerryGoRound::instance->hideHint();
        if (horse) mount(horse);
    }
    Drag::released();
    if (auto& game = SceneManagerMerryGoRound::instance) game->turnRide(true);  // none while the scene is left
}

void Rider::mount(Ref<Horse> horse) {
    auto& game = *SceneManagerMerryGoRound::instance;
    play(randomOf(game.audioClips), {.overlaps = true});
    accept();
    game.bringNextAnimal();
    get<Box>()->remove();
    horse->get<Box>()->remove();
    object().setParent(horse);
    motion::stopAll(this);
    moveLocal(this, {-1, -1.3f}, 0.2f);
    scaleTo(this, 0.6f, 0.2f);
    shirtColour->get<Animator>()->play("ride");
    shirtColour->get<Onlooker>()->right = "riding_happy";
    shirtColour->get<Onlooker>()->wrong = "riding_no";
    horse->dragItemRef = this;
    horse->dropComplete();
    // Right in front of its horse.
    object().setLocalDepth(0);
    shiftOrder(this, horse->horseColour->get<Figure>()->order - shirtColour->get<Figure>()->order);
}

void RoofGuest::pressed() {
    if (!isInvited) return;
    if (!isMoving) defaultPosition = position();
    Drag::pressed();
}

void RoofGuest::released() {
    constexpr Vec2 figure{2, 7};  // around her feet, by which she is placed
    if (isLetGo() && firstUnder<Ride>([](auto&) { return true; }, figure)) {
        accept();
        setCollider(false);
        object().setParent(roof->parent());
        scaleTo(this, roof->localScale(), 0.5f);
        jump(this, roof->position(), 1.5f, 1, 0.6f).then([this] { get<Animator>()->play("dance"); });
    }
    Drag::released();
}

// ---- The game

void SceneManagerMerryGoRound::started() {
    enterGame();
    merryGoRound->speed = 0;
    shuffle(characterColour);
    shuffle(animals);
    shuffle(allAnimals);
    for (int i = 0; i < seats; i++) {
        animals.at(i)->dye(characterColour.at(i));
        horses.at(i)->dye(characterColour.at(i));
    }
    allAnimals[0]->walkIn(0, [this] {
        turnRide(true);
        showNextMove();
    });
}

HelpingHand::Move SceneManagerMerryGoRound::nextMove() {
    if (roofGuest->isInvited) {
        if (roofGuest->isDropped) return {merryGoRound, beside};
        return {roofGuest, merryGoRound};
    }
    if (totalAnimalMatch == seats) return {};
    auto& waiting = allAnimals[totalAnimalMatch];
    for (auto& horse : horses)
        if (waiting->get<Box>()->isWorking() && horse->colour == waiting->shirtColour->colour)
            return {waiting, horse->object().parent()};
    return {};
}

void SceneManagerMerryGoRound::turnRide(bool isTurning) {
    if (totalAnimalMatch == seats) return;  // now it turns for all of them
    merryGoRound->speed = isTurning ? 1.f : 0.f;
    if (isTurning) {
        play(musicBoxSound, {.loops = true});
        notes->play();
    } else {
        hush(musicBoxSound);
        notes->stop();
    }
}

void SceneManagerMerryGoRound::bringNextAnimal() {
    if (++totalAnimalMatch == seats) return void(run(rideTogether()));
    Journey::getAllOn(static_cast<float>(totalAnimalMatch) / seats);
    allAnimals[totalAnimalMatch]->walkIn(0.2f, {});
}

/// Whoever sits on it laughs.
void SceneManagerMerryGoRound::turnedByHand() {
    constexpr float fast = 3, betweenLaughs = 1.1f;
    if (std::abs(merryGoRound->speedNow()) < fast || totalAnimalMatch == 0) return;
    playApart(laughs.at(totalAnimalMatch - 1), betweenLaughs);
    for (int i = 0; i < totalAnimalMatch; i++) {
        auto figure = allAnimals[i]->shirtColour->get<Animator>();
        if (figure->state() == "ride") figure->play("riding_happy");
    }
}

/// Evening falls, the lights go on, and one more would like to come along.
Routine SceneManagerMerryGoRound::rideTogether() {
    constexpr float wide = 5.5f;  // from the ground to above the roof
    constexpr Vec2 middle{0, -3.3f};
    merryGoRound->speed = 1;
    play(musicBoxSound, {.loops = true});
    Journey::getAllOn(1);
    co_await seconds(1);
    zoomTo(mainCamera(), wide / mainCamera()->object().localScale().y, 1);
    move(mainCamera(), {}, 1);
    move(merryGoRound, middle, 1);
    roofGuest->isInvited = true;
    roofGuest->get<Animator>()->play("sad");
    help->hurry();
    co_await until([this] { return roofGuest->isDropped; });
    co_await seconds(0.7f);
    hush(musicBoxSound);
    SoundManager::instance->playBackgroundMusic(rideMusic, true);
    notes->rate *= 3;
    help->hurry();
    co_await fly();
    co_await seconds(0.6f);
    gameOver();
    for (int i = 0; i < seats; i++) {
        letOffFirework(1.2f);
        co_await seconds(0.7f);
    }
}

/// The faster the child turns it the higher it flies. Below a child that only looks on it gathers way by itself.
Routine SceneManagerMerryGoRound::fly() {
    constexpr float top = 14, tooSlow = 1.5f, climb = 0.03f, patience = 6, byItself = 4;
    Standstill standstill;
    bool isNight = false;
    for (float height = 0; height < 1;) {
        merryGoRound->speed = standstill.count() > patience ? byItself : 1;
        float lift = std::max(0.f, std::abs(merryGoRound->speedNow()) - tooSlow);
        if (lift > 0 && !dust->isPlaying()) dust->play();
        if (lift == 0) dust->stop();
        height = std::min(height + lift * climb * frameSeconds(), 1.f);
        fair->setLocalPosition({0, -top * height});
        if (height > 0.35f && !std::exchange(isNight, true)) Journey::getAllOn(2);
        co_await nextFrame();
    }
    dust->stop();
    punchScale(moon, {0.2f, 0.2f}, 0.8f);
}

/// Now on this side of the roof, now on that.
void SceneManagerMerryGoRound::letOffFirework(float size) {
    constexpr Vec2 places[] = {{5.1f, 2.6f}, {-5.3f, 3.2f}, {-7.8f, 2.4f}, {7.9f, 0.4f}};
    Vec2 place = places[fireworks++ % std::size(places)];
    auto one = copyAt(firework, place);
    one->setLocalScale(size);
    Colour colour = characterColour.at(fireworks % seats);
    for (auto& part : one->allBelow<Particles>()) part->tints = {colour};
    play(fireworkSound, {.overlaps = true});
}

}  // namespace merry_go_round
