#include "games/matching/fish_to_boat/fish_to_boat.h"

#include <array>

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace fish_to_boat {

namespace {
constexpr float farLeft = -13.2f, farRight = 20, depth = -3.2f, pace = 4;
constexpr int fishAtRandom = 20, seats = 4;
constexpr int intoStream = 180, intoBoat = -250, behindSailor = -40, fromHand = -500;  // steps in the draw list

/// They sit in a row, in front of their sailor.
Vec2 placeOf(int seat) { return {static_cast<float>(seat) * 1.14f - 1.71f, 1.05f}; }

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
    play(SceneManagerFishToBoat::instance->boingSound, {.overlaps = true});
}

void Boat::countFish(const Picture& sign) {
    auto& light = emojis.at(emojiIndex++);
    light->picture = sign;
    light->colour.a = 1;
    if (isFull()) get<Box>()->setOn(false);
    dropComplete();
}

/// The fish takes its instrument and joins in.
void Boat::strikeUp(Ref<Object> fish, int seat) {
    auto& game = *SceneManagerFishToBoat::instance;
    auto instrument = copy(game.instrument, fish);
    instrument->get<Sprite>()->picture = instruments.at(seat);
    if (!game.get<Ensemble>()->time()) SoundManager::instance->stopBgMusic();
    auto& other = game.boat1 == this ? game.boat2 : game.boat1;
    game.get<Ensemble>()->leave(other->parts.at(seat));  // four at once are loud enough
    game.get<Ensemble>()->join(parts.at(seat));
    punchScale(instrument, {0.4f, 0.4f}, 0.5f);
}

// ---- Fish

void Fish::started() {
    auto& game = *SceneManagerFishToBoat::instance;
    badge = copy(game.badge, object().getBelow<Animator>());
    badge->get<Sprite>()->picture = game.markOf(colour);
    badge->get<OnPoint>()->point = markedAt;
    setSortingOrder(intoStream);
    swimAway((farRight - position().x) / pace);
}

void Fish::swimAway(float seconds) {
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
    GameManager::instance->isDragged = false;
    if (!std::exchange(isDragged, false)) return;
    if (isOffered) {
        if (auto boat = firstBelow<Boat>(); boat && !boat->isFull()) offerTo(boat);
        if (!isDropped) SoundManager::instance->playButtonSound(2);
    }
    if (!isDropped && !isLeaving()) escape();
}

void Fish::offerTo(Ref<Boat> boat) {
    auto& game = *SceneManagerFishToBoat::instance;
    game.hideHint();
    bool fits = colour == boat->colour;
    if (fits) run(jumpInto(boat));
    boat->character->animator->play(fits ? "a_happy" : "a_no");
    play(fits ? game.yaySound : game.noSound);
}

Routine Fish::jumpInto(Ref<Boat> boat) {
    auto& game = *SceneManagerFishToBoat::instance;
    accept();
    boat->countFish(game.emojiActive.at(boat->emojiIndex));
    int seat = boat->emojiIndex - 1;
    setSortingOrder(intoBoat + behindSailor);
    scaleTo(this, 0.5f, 0.4f);
    co_await game.bring(this, boat, seat);
    co_await jump(this, boat->object().world()(placeOf(seat)), 0.5f, 1, 0.4f);
    setSortingOrder(-behindSailor);
    joinBand(boat, seat);
    game.fishLanded();
    punchTurn(boat, 6, 0.8f);
    if (++boat->aboard == seats) game.sailOff(boat, boat->name() == "boat2" ? -boatRemovePos : boatRemovePos);
}

/// It looks over the side, plays, and sails along.
void Fish::joinBand(Ref<Boat> boat, int seat) {
    constexpr float small = 0.39f;
    object().setParent(boat);
    badge->hide();
    scaleTo(this, small, 0.3f);
    moveLocal(this, placeOf(seat), 0.3f).ease(Ease::backOut);
    object().getBelow<Animator>()->play("dance");
    boat->strikeUp(this, seat);
}

void Fish::escape() {
    object().getBelow<Animator>()->play("swim");
    scaleTo(this, 1, 0.5f);
    moveBy(this, {0, 2}, 0.5f).then([this] {
        move(this, {position().x, -2}, 1).ease(Ease::linear).then([this] {
            setSortingOrder(fromHand);
            copyAt(SceneManagerFishToBoat::instance->splash, position());
            swimAway(5);
        });
    });
}

// ---- The game

void SceneManagerFishToBoat::created() {
    marked = colours;
    shuffle(animals);
    shuffle(colours);
    fitOut(boat1, sail1, colours.at(0), animals.at(0));
    fitOut(boat2, sail2, colours.at(1), animals.at(1));
}

void SceneManagerFishToBoat::fitOut(Ref<Boat> boat, Ref<Sprite> sail, const Colour& colour, Ref<Character> animal) {
    boat->get<Sprite>()->colour = sail->colour = colour;
    sail->object().child("Mark")->get<Sprite>()->picture = markOf(colour);
    boat->character = copy(animal, boat);
    boat->character->object().setLocalScale(1.2f);
}

void SceneManagerFishToBoat::started() {
    enterWithMusic();
    gullHome = gull->position();
    play(bubblesSound, {.loops = true});
    sailIn(boat1, berth1, mast1);
    sailIn(boat2, berth2, mast2);
    run(fishInstantiate());
}

void SceneManagerFishToBoat::sailIn(Ref<Boat> boat, Ref<Object> berth, Ref<Object> mast) {
    boat->defaultScale = berth->localScale();
    boat->object().setLocalScale(berth->localScale());
    play(boingSound);
    swingUp(boat->character, mast);
    move(boat, berth->position(), 1.5f).then([this] { hush(bubblesSound); });
}

void SceneManagerFishToBoat::swingUp(Ref<Object> sailor, Ref<Object> mast) {
    turnTo(sailor, 175, 1);
    moveLocal(sailor, {0, -0.6f}, 1).then([this, sailor, mast] {
        turnTo(sailor, 180, 1);
        moveLocal(sailor, {0, 0}, 1);
        turnTo(mast, 180, 1.3f);
        play(appearSound, {.overlaps = true});
    });
}

/// The first ones are already there. Between two of them there is clear water.
Routine SceneManagerFishToBoat::fishInstantiate() {
    constexpr int ahead = 2;
    constexpr float apart = 1.3f;
    for (int i = ahead; i > 0; i--) {
        fish = copyAt(nextFish(), {farLeft + pace * apart * static_cast<float>(i), depth}, fishParent)->get<Fish>();
        counter++;
        co_await nextFrame();
    }
    while (boatRemoveCount < numberOfBoatEntered) {
        fish = copyAt(nextFish(), {farLeft, depth}, fishParent)->get<Fish>();
        if (++counter == 5) showHint(fishOf(boat1), boat1);
        co_await seconds(apart);
    }
    co_await rideTheGiant();
    closeCircle(0, 1.5f);
}

/// It looks out between the boats. Each boat that is touched hops on to its back, and then it leaps with both, higher and higher.
Routine SceneManagerFishToBoat::rideTheGiant() {
    constexpr float landing = 0.9f, rise = 1.7f, lowest = 0.25f;
    constexpr int leaps = 3;
    co_await seconds(1.6f);
    auto touchEach = get<TouchEach>();
    std::function<void(Ref<Object>)> hopOn = [this](Ref<Object> boat) { board(boat); };
    auto boarding = run(touchEach->go({boat1, boat2}, hopOn));
    co_await boarding;
    co_await seconds(landing);
    for (auto& boat : {boat1, boat2}) boat->object().setParent(giant);
    moveBy(giant, {0, rise}, 0.6f).ease(Ease::backOut);
    co_await seconds(0.6f);
    for (int leap = 1; leap <= leaps; leap++) {
        std::function<void(Ref<Object>)> jumpUp = [this, leap](Ref<Object> fish) {
            float height = lowest * static_cast<float>(leap), time = 0.8f + 0.1f * static_cast<float>(leap);
            fish->get<Animator>()->play("happy");
            play(boingSound, {.overlaps = true});
            jump(fish, fish->position(), height, 1, time).then([this] {
                for (float x : {-4.f, 0.f, 4.f}) copyAt(splash, {x, -1.2f});
            });
            for (auto& boat : {boat1, boat2}) copyAt(objectTemplate("core/effects/success"), boat->position() + Vec2{0, 2});
        };
        auto leaping = run(touchEach->go({giant}, jumpUp));
        co_await leaping;
        co_await seconds(1.1f);
    }
}

void SceneManagerFishToBoat::board(Ref<Object> boat) {
    constexpr float small = 0.72f, tilt = 8, time = 0.8f;
    constexpr float flag = 3;  // and its boat's half
    Vec2 wing{std::min(4.1f, mainCamera()->view().size().x / 2 - flag), -0.35f};
    float side = boat == &boat1->object() ? -1 : 1;
    motion::stopAll(boat);
    giant->get<Animator>()->play("happy");
    play(yaySound, {.overlaps = true});
    copyAt(splash, boat->position());
    scaleTo(boat, small, time);
    turnTo(boat, -side * tilt, time);
    jump(boat, {side * wing.x, wing.y}, 1.5f, 1, time).then([this] { punchScale(giant, {0.3f, -0.3f}, 0.4f); });
}

Picture SceneManagerFishToBoat::markOf(const Colour& colour) const {
    return marks.at(std::ranges::find(marked, colour) - marked.begin());
}

/// The fish swim by too quickly to be pointed at, so the hand brings one of its own.
HelpingHand::Move SceneManagerFishToBoat::nextMove() {
    if (auto& guests = get<TouchEach>()->waiting(); !guests.empty()) return {guests.front()};
    for (auto& boat : {boat1, boat2})
        if (isTutorialComplete && boat->get<Box>()->isWorking()) return {fishOf(boat), boat};
    return {};
}

bool SceneManagerFishToBoat::isWanted(const Colour& colour) const {
    return std::ranges::any_of(std::array{boat1, boat2}, [&](auto& boat) { return boat->colour == colour && !boat->isFull(); });
}

/// Now and then one comes that fits for sure, and never two in a row that nobody waits for.
Ref<Fish> SceneManagerFishToBoat::nextFish() {
    // When one boat has its fish, every other one is for those who still wait.
    if (boat1->isFull() != boat2->isFull() && counter % 2) return fishOf(boat1->isFull() ? boat2 : boat1);
    if (counter % 5 == 0) return fishOf(boat1);
    if (counter % 6 == 0) return fishOf(boat2);
    std::vector<Ref<Fish>> choice(fishes.begin(), fishes.begin() + fishAtRandom);
    if (auto& emptier = boat2->emojiIndex < boat1->emojiIndex ? boat2 : boat1; !wasWanted && !emptier->isFull())
        std::erase_if(choice, [&](auto& one) { return one->colour != emptier->colour; });
    auto next = randomOf(choice);
    wasWanted = isWanted(next->colour);
    return next;
}

Ref<Fish> SceneManagerFishToBoat::fishOf(const Ref<Boat>& boat) const {
    return *std::ranges::find_if(fishes, [&](auto& one) { return one->colour == boat->colour; });
}

Routine SceneManagerFishToBoat::bring(Ref<Fish> fish, Ref<Boat> boat, int seat) {
    constexpr float whaleUp = -1.8f, whaleDown = -7;
    constexpr Vec2 arms{0, 1.7f}, claws{0, 0.9f}, spout{-1.5f, 4.4f};
    Vec2 above = boat->position() + Vec2{0, 4};
    if (seat == 1) {
        co_await jump(fish, octopus->position() + arms, 0.8f, 1, 0.35f);
        octopus->get<Animator>()->play("laugh");
        punchScale(octopus, {0.2f, -0.2f}, 0.4f);
        turnBy(fish, 360, 0.4f);
        co_await jump(fish, above, 0.5f, 1, 0.4f);
    } else if (seat == 2) {
        co_await move(gull, fish->position() + claws, 0.25f);
        move(gull, above + claws, 0.6f);
        co_await move(fish, above, 0.6f);
        move(gull, gullHome, 1);
    } else if (seat == 3) {
        whale->show();
        whale->setPosition({boat->position().x, whaleDown});
        copyAt(splash, boat->position());
        move(whale, {boat->position().x, whaleUp}, 0.4f).ease(Ease::backOut);
        co_await jump(fish, whale->position() + Vec2{0, whaleUp - whaleDown} + spout, 0.5f, 1, 0.4f);
        fountain->show();
        turnBy(fish, 360, 0.4f);
        co_await moveBy(fish, {0.5f, 1}, 0.4f);
    } else
        co_await moveBy(fish, {0, 2}, 0.4f);
}

void SceneManagerFishToBoat::fishLanded() {
    float share = static_cast<float>(boat1->emojiIndex + boat2->emojiIndex) / (2 * seats);
    Journey::getAllOn(share);
    for (auto& wave : waves) tint(wave, water.at(static_cast<size_t>(share * static_cast<float>(water.size() - 1))), 1);
}

/// The whale carries it. The one that still waits comes to the middle. The last one stays: the other comes back, and both have a
/// feast.
void SceneManagerFishToBoat::sailOff(Ref<Boat> boat, float to) {
    play(boingSound);
    if (++boatRemoveCount == numberOfBoatEntered) return meetAgain();
    move(boat, {to, boat->position().y}, 2);
    move(whale, {to, whale->position().y}, 2).then([this] { fountain->hide(); });
    constexpr float middle = 0.9f;
    float larger = 1.2f * berth1->localScale().y;
    auto& waiting = boat == boat1 ? boat2 : boat1;
    waiting->defaultScale = {larger, larger};
    move(waiting, {middle, waiting->position().y}, 2);
    scaleTo(waiting, larger, 2);
}

void SceneManagerFishToBoat::meetAgain() {
    constexpr float giantPeeps = -5.6f;
    moveBy(whale, {0, -6}, 1).ease(Ease::quadIn);
    float aside = std::clamp(mainCamera()->view().size().x / 4, 3.6f, 6.f), size = aside / 4.6f;
    for (auto& boat : {boat1, boat2}) {
        motion::stopAll(boat);
        move(boat, {boat == boat1 ? -aside : aside, boat->position().y}, 1.2f);
        scaleTo(boat, size, 1.2f);
        boat->character->animator->play("dance");
    }
    octopus->get<Animator>()->play("dance");
    giant->show();
    move(giant, {0, giantPeeps}, 1.4f).ease(Ease::backOut);
}

std::string SceneManagerFishToBoat::mistakeInScene() const {
    if (fishes.size() < fishAtRandom) return "the first 20 fishes come at random, there are fewer";
    for (auto& colour : colours)
        if (std::ranges::none_of(fishes, [&](auto& one) { return one->colour == colour; }))
            return "each of the colours needs a fish";
    if (marks.size() != colours.size()) return "each of the colours needs one of the marks";
    for (auto& boat : {boat1, boat2})
        if (boat->emojis.size() != seats || boat->instruments.size() != seats || boat->parts.size() != seats)
            return "each boat needs a sign, an instrument and its part for each of its four fish";
    return colours.size() < 2 || animals.size() < 2 ? "two boats need two colours and two animals" : "";
}

}  // namespace fish_to_boat
