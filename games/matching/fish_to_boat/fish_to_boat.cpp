/*
 * Sends a stream of fish past two boats and lets the child fill each boat with fish of its colour.
 * The game deals flags and sailors to the boats when it is created, then starts their arrival and
 * a loop that copies one fish a second. A fish swims until it is caught; on release it either
 * jumps into a waiting boat or escapes back into the stream. The boat counts its fish, and the
 * last one to land calls sailOff, which brings up the whale after the first boat and ends the game
 * after the second.
 */
#include "games/matching/fish_to_boat/fish_to_boat.h"

#include "core/game_frame/closing_circle.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace fish_to_boat {

constexpr float farRight = 20, pace = 4;                           ///< where fish swim to, and how far they come in a second
constexpr int intoStream = 180, intoBoat = -250, fromHand = -500;  // steps in the draw list

static FishToBoatGame& game() { return *FishToBoatGame::instance; }

// ---- Boats

void Boat::created() {
    Drop::created();
    outside = position().x;
}

void Boat::fitOut(const Flag& flag, Ref<Character> who) {
    colour = get<Sprite>()->colour = sail->colour = flag.colour;
    sail->object().child("Mark")->get<Sprite>()->picture = flag.mark;
    for (auto& sign : signs) sign->colour = colour.faded(sign->colour.a);
    sailor = copy(who, Ref<Object>(this));
    sailor->object().setLocalScale(1.2f);
}

Routine Boat::arrive(float delay) {
    co_await seconds(delay);
    play(game().boingSound);
    co_await move(this, {place, position().y}, 2);
    // Only a boat whose box is on is offered fish, so this opens it once it has reached its place.
    get<Box>()->setOn(true);
    co_await hoistSail();
}

/// Mast and sailor are below until they swing up.
Routine Boat::hoistSail() {
    turnTo(sailor, 175, 1);
    co_await moveLocal(sailor, {0, -0.6f}, 1);
    turnTo(sailor, 180, 1);
    moveLocal(sailor, {0, 0}, 1);
    turnTo(mast, 180, 1.3f);
    play(game().mastSound, {.overlaps = true});
}

void Boat::leave(float seconds) {
    sailor->animator->play("dance");
    play(game().boingSound);
    move(this, {outside, position().y}, seconds).ease(Ease::quadIn);
}

void Boat::pressed() {
    sailor->animator->playAnew("giggle");
    punchTurn(this, 5, 0.8f);
    play(game().boingSound, {.overlaps = true});
}

void Boat::countFish() {
    // The sign is picked by the old count, then the count goes up: the fourth fish lights sign 3
    // and makes landed 4. With four signs the boat is then full, and its box goes off so that no
    // fifth is offered.
    auto& sign = signs.at(landed++);
    sign->picture = game().gladSign;
    sign->colour.a = 1;
    if (isFull()) get<Box>()->setOn(false);
    dropComplete();
}

// ---- Fish

void Fish::started() {
    auto badge = copy(game().badge, object().getBelow<Animator>());
    badge->get<Sprite>()->picture = game().markOf(colour);
    badge->get<OnPoint>()->point = markedAt;
    shiftOrder(this, intoStream);
    swimAway();
}

void Fish::swimAway() {
    // The time follows from the way left, so all swim at the same pace: 40 / 4 = 10 seconds from
    // -20, but 4.5 from 2.
    float seconds = (farRight - position().x) / pace;
    move(this, {farRight, position().y}, seconds).ease(Ease::linear).then([this] { destroy(); });
}

void Fish::pressed() {
    Drag::pressed();
    if (!isDragged) return;
    // Otherwise the swim would go on pulling at the fish in the hand and destroy it at the far
    // right.
    motion::stopAll(this);
    play(caught);
    object().getBelow<Animator>()->play("laugh");
}

void Fish::released() {
    if (!isDragged) return;
    if (isLetGo()) {
        auto boatOf = [](const Drop& place) { return place.object().getAbove<Boat>(); };  // its flag takes fish, too
        auto isWaiting = [&](const Drop& place) { return boatOf(place)->get<Box>()->isOn(); };
        if (auto place = firstUnder<Drop>(isWaiting, {1.5f, 1})) offerTo(boatOf(*place));
        // A fitting fish is accepted within offerTo, because jumpInto runs at once up to its first
        // wait. So this holds for a wrong colour as well as for a release over no boat.
        if (!isDropped) {
            playWrong();
            onRefused(this);
        }
    }
    endHold();
    if (!isDropped && !isLeaving()) run(escape());
}

void Fish::offerTo(Ref<Boat> boat) {
    game().hideHint();
    bool fits = colour == boat->colour;
    if (fits) run(jumpInto(boat));
    boat->sailor->animator->playAnew(fits ? "happy" : "no");
    play(fits ? game().yaySound : game().noSound);
}

/// There it looks over the side and sails along.
Routine Fish::jumpInto(Ref<Boat> boat) {
    constexpr float seats[] = {1.8f, -1, 0.95f, -1.75f};  // who comes later covers a tail, not a face
    accept();
    // Seat, count and isLast are settled before the flight. A fish let go while another is in the
    // air thus gets the next seat, and only the one that filled the boat sends it off; asking
    // isFull after landing could send it off twice. The seats are four, so a boat must not have
    // more signs.
    int seat = boat->landed;
    boat->countFish();
    bool isLast = boat->isFull();
    scaleTo(this, 0.5f, 0.5f);
    co_await moveBy(this, {0, 2}, 0.5f);
    shiftOrder(this, intoBoat);
    co_await move(this, boat->position(), 0.5f);
    object().setParent(boat);
    moveLocal(this, {seats[seat], 0.75f}, 0.3f).ease(Ease::backOut);
    object().getBelow<Animator>()->play("happy");
    if (isLast) game().sailOff(boat);
}

/// Between two others, who will have swum on by then.
float Fish::gapInStream(float seconds) const {
    constexpr float room = 2;
    float x = position().x;
    for (auto& other : findAll<Fish>()) {
        // Fish with their collider off, such as others that escape, are passed over.
        if (other.get() == this || !other->get<Collider>()->isWorking()) continue;
        float ahead = x - (other->position().x + pace * seconds);
        // Puts the fish exactly room away from the first neighbour that would be too near, on the
        // side where it already is. With x = 3 and a neighbour that will be at 2.5, ahead is 0.5
        // and the result 3 + 2 - 0.5 = 4.5.
        if (std::abs(ahead) < room) return x + std::copysign(room, ahead) - ahead;
    }
    return x;
}

Routine Fish::escape() {
    // It stays off for the rest of the way, so a fish that has escaped cannot be caught again.
    setCollider(false);
    object().getBelow<Animator>()->play("swim");
    scaleTo(this, 1, 0.5f);
    co_await moveBy(this, {0, 2}, 0.5f);
    // The 1 given to gapInStream is the length of this move, so the gap is worked out for the
    // moment of landing.
    co_await move(this, {gapInStream(1), -2}, 1).ease(Ease::linear);
    shiftOrder(this, fromHand);
    copyAt(game().splash, position());
    swimAway();
}

// ---- The game

void FishToBoatGame::created() {
    // A shuffled copy is dealt out one by one, so no two boats share an entry. This happens before
    // the stream starts, as nextFish looks for the colours of the boats.
    auto dealt = flags;
    shuffle(dealt);
    shuffle(sailors);
    for (size_t i = 0; i < boats.size(); i++) boats[i]->fitOut(dealt.at(i), sailors.at(i));
}

void FishToBoatGame::started() {
    beginGame();
    play(bubblesSound, {.loops = true});
    after(2, [this] { hush(bubblesSound); });
    for (size_t i = 0; i < boats.size(); i++) boats[i]->run(boats[i]->arrive(0.5f * static_cast<float>(i)));
    move(signs, {signs->position().x, 4.7f}, 3);
    run(sendFish());
}

Routine FishToBoatGame::sendFish() {
    while (boatsGone < static_cast<int>(boats.size())) {
        // One fish a second at pace 4 leaves 4 between neighbours, which is just the room of 2 on
        // either side that gapInStream asks for.
        co_await seconds(1);
        copyAt(nextFish(), {-20, -3.5f}, stream);
        fishCount++;
        if (fishCount == 5) showHint(fishOf(boats[0]), boats[0]);
    }
}

const Picture& FishToBoatGame::markOf(const Colour& colour) const {
    // The result is used unchecked, so the colour must be that of one of the flags.
    return std::ranges::find(flags, colour, &Flag::colour)->mark;
}

/// The fish swim by too quickly to be pointed at, so the hand brings one of its own.
HelpingHand::Move FishToBoatGame::nextMove() {
    // The box is on only from a boat's arrival until it is full, so the hint passes over boats
    // that cannot take a fish.
    for (auto& boat : boats)
        if (isTutorialComplete && boat->get<Box>()->isWorking()) return {fishOf(boat), boat};
    return {};
}

/// Now and then one comes that fits for sure.
Ref<Fish> FishToBoatGame::nextFish() {
    // fishCount is raised after the choice, so the very first fish, number 0, fits the first boat,
    // as do 5, 10 and 15. Numbers 6, 12 and 18 fit the second; 30 divides by both and goes to the
    // first.
    if (fishCount % 5 == 0) return fishOf(boats[0]);
    if (fishCount % 6 == 0) return fishOf(boats[1]);
    return randomOf(fishes);
}

Ref<Fish> FishToBoatGame::fishOf(const Ref<Boat>& boat) const {
    return *std::ranges::find_if(fishes, [&](auto& one) { return one->colour == boat->colour; });
}

void FishToBoatGame::sailOff(Ref<Boat> boat) {
    // Counted before the comparison: of two boats the first makes it 1 and gets the whale, the
    // second makes it 2 and ends the game. The same count stops sendFish.
    if (++boatsGone < static_cast<int>(boats.size())) {
        boat->leave(2);
        get<Journey>()->getOn(0.5f);
        return comeUp(boat->position().x);
    }
    boat->leave(11);  // so slowly that the circle closes on it, on a tablet, too
    endCircle->get<ClosingCircle>()->closeOn(boat);
    gameOver();
}

void FishToBoatGame::comeUp(float x) {
    constexpr float below = -4.5f, above = -1.6f;
    whale->setPosition({x, below});
    whale->setLocalScale({x < 0 ? -1.f : 1.f, 1});  // it looks at the other boat
    whale->show();
    move(whale, {x, above}, 1.2f).after(1.6f).ease(Ease::backOut);
}

std::string FishToBoatGame::mistakeInScene() const {
    for (auto& flag : flags)
        if (std::ranges::find(fishes, flag.colour, [](auto& one) { return one->colour; }) == fishes.end())
            return "each of the colours needs a fish";
    // Flags and sailors are dealt by the index of the boat, so neither list may be shorter than
    // the boats.
    return std::min(flags.size(), sailors.size()) < boats.size() ? "each boat needs a colour and a sailor" : "";
}

}  // namespace fish_to_boat
