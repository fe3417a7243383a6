#include "games/matching/fish_to_boat/fish_to_boat.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace fish_to_boat {

namespace {
constexpr float farRight = 20, pace = 4;  ///< where fish swim to, and how far they come in a second
constexpr int fishAtRandom = 20;
constexpr int intoStream = 180, intoBoat = -250, fromHand = -500;  // steps in the draw list

}  // namespace

// ---- Boats

void Boat::started() {
    Drop::started();
    colour = get<Sprite>()->colour;
}

void Boat::pressed() {
    if (!character->animator->hasEnded() && character->animator->state() == "giggle") return;
    character->animator->play("giggle");
    punchTurn(this, 5, 0.8f);
    play(FishToBoatGame::instance->boingSound, {.overlaps = true});
}

void Boat::countFish(const Picture& sign) {
    auto& light = emojis.at(emojiIndex++);
    light->picture = sign;
    light->colour.a = 1;
    if (isFull()) get<Box>()->setOn(false);
    dropComplete();
}

// ---- Fish

void Fish::started() {
    auto& game = *FishToBoatGame::instance;
    auto badge = copy(game.badge, object().getBelow<Animator>());
    badge->get<Sprite>()->picture = game.markOf(colour);
    badge->get<OnPoint>()->point = markedAt;
    setSortingOrder(intoStream);
    swimAway();
}

void Fish::swimAway() {
    float seconds = (farRight - position().x) / pace;
    move(this, {farRight, position().y}, seconds).ease(Ease::linear).then([this] { destroy(); });
}

void Fish::pressed() {
    Drag::pressed();
    if (!isDragged) return;
    motion::stopAll(this);
    play(caught);
    object().getBelow<Animator>()->play("laugh");
}

void Fish::released() {
    bool isOffered = isLetGo();
    Drag::isAnyHeld = false;
    if (!std::exchange(isDragged, false)) return;
    if (isOffered) {
        if (auto boat = firstBelow<Boat>(); boat && !boat->isFull()) offerTo(boat);
        if (!isDropped) SoundManager::instance->playButtonSound(2);
    }
    if (!isDropped && !isLeaving()) escape();
}

void Fish::offerTo(Ref<Boat> boat) {
    auto& game = *FishToBoatGame::instance;
    game.hideHint();
    bool fits = colour == boat->colour;
    if (fits) jumpInto(boat);
    boat->character->animator->play(fits ? "a_happy" : "a_no");
    play(fits ? game.yaySound : game.noSound);
}

void Fish::jumpInto(Ref<Boat> boat) {
    accept();
    boat->countFish(FishToBoatGame::instance->emojiActive.at(boat->emojiIndex));
    int seat = boat->emojiIndex - 1;
    bool isLast = boat->isFull();
    scaleTo(this, 0.5f, 0.5f);
    moveBy(this, {0, 2}, 0.5f).then([this, boat, isLast, seat] {
        setSortingOrder(intoBoat);
        move(this, boat->position(), 0.5f).then([this, boat, isLast, seat] {
            sitDown(boat, seat);
            if (isLast) FishToBoatGame::instance->sailOff(boat, boat->name() == "boat2" ? -boatRemovePos : boatRemovePos);
        });
    });
}

/// It looks over the side and sails along.
void Fish::sitDown(Ref<Boat> boat, int seat) {
    constexpr float seats[] = {1.15f, -1.1f, 1.75f, -1.65f};
    object().setParent(boat);
    moveLocal(this, {seats[seat], 0.75f}, 0.3f).ease(Ease::backOut);
    object().getBelow<Animator>()->play("happy");
}

/// Between two others, who will have swum on by then.
float Fish::gapInStream(float seconds) const {
    constexpr float room = 2;
    float x = position().x;
    for (auto& other : findAll<Fish>()) {
        if (other.get() == this || !other->get<Collider>()->isWorking()) continue;
        float ahead = x - (other->position().x + pace * seconds);
        if (std::abs(ahead) < room) return x + std::copysign(room, ahead) - ahead;
    }
    return x;
}

void Fish::escape() {
    object().getBelow<Animator>()->play("swim");
    scaleTo(this, 1, 0.5f);
    moveBy(this, {0, 2}, 0.5f).then([this] {
        move(this, {gapInStream(1), -2}, 1).ease(Ease::linear).then([this] {
            setSortingOrder(fromHand);
            copyAt(FishToBoatGame::instance->splash, position());
            swimAway();
        });
    });
}

// ---- The game

void FishToBoatGame::created() {
    marked = colours;
    shuffle(animals);
    shuffle(colours);
    fitOut(boat1, sail1, colours.at(0), animals.at(0));
    fitOut(boat2, sail2, colours.at(1), animals.at(1));
}

void FishToBoatGame::fitOut(Ref<Boat> boat, Ref<Sprite> sail, const Colour& colour, Ref<Character> animal) {
    boat->get<Sprite>()->colour = sail->colour = colour;
    sail->object().child("Mark")->get<Sprite>()->picture = markOf(colour);
    for (auto& light : boat->emojis) light->colour = colour.faded(light->colour.a);
    boat->character = copy(animal, boat);
    boat->character->object().setLocalScale(1.2f);
}

void FishToBoatGame::started() {
    enterWithMusic();
    play(boingSound);
    play(bubblesSound, {.loops = true});
    move(boat1, {-2.42f, boat1->position().y}, 2).then([this] {
        hush(bubblesSound);
        boat1->get<Box>()->setOn(true);
        swingUp(boat1->character, mast1);
    });
    move(boat2, {4.17f, boat2->position().y}, 2)
        .after(0.5f)
        .onStart([this] {
            boat2->get<Box>()->setOn(true);
            play(boingSound);
        })
        .then([this] { swingUp(boat2->character, mast2); });
    move(emojiParent, {emojiParent->position().x, 4.7f}, 3);
    run(fishInstantiate());
}

void FishToBoatGame::swingUp(Ref<Object> sailor, Ref<Object> mast) {
    turnTo(sailor, 175, 1);
    moveLocal(sailor, {0, -0.6f}, 1).then([this, sailor, mast] {
        turnTo(sailor, 180, 1);
        moveLocal(sailor, {0, 0}, 1);
        turnTo(mast, 180, 1.3f);
        play(appearSound, {.overlaps = true});
    });
}

Routine FishToBoatGame::fishInstantiate() {
    while (boatRemoveCount < fullBoats) {
        co_await seconds(1);
        fish = copyAt(nextFish(), {-20, -3.5f}, fishParent)->get<Fish>();
        counter++;
        if (counter == 5) showHint(fishOf(boat1), boat1);
    }
}

Picture FishToBoatGame::markOf(const Colour& colour) const {
    return marks.at(std::ranges::find(marked, colour) - marked.begin());
}

/// The fish swim by too quickly to be pointed at, so the hand brings one of its own.
HelpingHand::Move FishToBoatGame::nextMove() {
    for (auto& boat : {boat1, boat2})
        if (isTutorialComplete && boat->get<Box>()->isWorking()) return {fishOf(boat), boat};
    return {};
}

/// Now and then one comes that fits for sure.
Ref<Fish> FishToBoatGame::nextFish() {
    if (counter % 5 == 0) return fishOf(boat1);
    if (counter % 6 == 0) return fishOf(boat2);
    return fishes.at(randomInt(0, fishAtRandom));
}

Ref<Fish> FishToBoatGame::fishOf(const Ref<Boat>& boat) const {
    return *std::ranges::find_if(fishes, [&](auto& one) { return one->colour == boat->colour; });
}

void FishToBoatGame::sailOff(Ref<Boat> boat, float to) {
    bool isLast = ++boatRemoveCount == fullBoats;
    boat->character->animator->play("dance");
    move(boat, {to, boat->position().y}, 2).after(isLast ? 1.6f : 0).ease(Ease::quadIn).onStart([this] { play(boingSound); });
    if (isLast) return gameOver();
    get<Journey>()->getOn(0.5f);
    comeUp(boat->position().x);
}

void FishToBoatGame::comeUp(float x) {
    constexpr float below = -4.5f, above = -1.6f;
    whale->setPosition({x, below});
    whale->setLocalScale({x < 0 ? -1.f : 1.f, 1});  // it looks at the other boat
    whale->show();
    move(whale, {x, above}, 1.2f).after(1.6f).ease(Ease::backOut);
}

std::string FishToBoatGame::mistakeInScene() const {
    if (fishes.size() < fishAtRandom) return "the first 20 fishes come at random, there are fewer";
    for (auto& colour : colours)
        if (std::ranges::none_of(fishes, [&](auto& one) { return one->colour == colour; }))
            return "each of the colours needs a fish";
    if (marks.size() != colours.size()) return "each of the colours needs one of the marks";
    return colours.size() < 2 || animals.size() < 2 ? "two boats need two colours and two animals" : "";
}

}  // namespace fish_to_boat
