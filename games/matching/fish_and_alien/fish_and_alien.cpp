/*
 * Runs a sorting game in rounds and then a farewell in which taps send the filled places off. The
 * story deals all creatures at the start and lets the tube bring the first round; each creature
 * that is let go over a free place of its habitat is seated there and reported to the game half a
 * second later. When a round is complete the next one comes down, and after the last one canLeave
 * turns taps on places into the way to the end. Two hands show the first moves in turn, and
 * nextMove gives no hint while either is still at it.
 */
#include "games/matching/fish_and_alien/fish_and_alien.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace fish_and_alien {

constexpr int tapsToTheEnd = 12;
constexpr float tubeStep = 12.7f;

// ---- Creatures and their places

void Passenger::released() {
    // A creature over a wrong or filled place finds nothing here, so it is not accepted and
    // Drag::released deals with it alone.
    if (isLetGo())
        if (auto place = firstUnder<BubbleOrUfo>([&](auto& one) { return one.habitat == habitat && !one.isFilled; })) {
            accept();
            place->take(this);
            after(0.5f, [] { FishAndAlienGame::instance->dropComplete(); });
        }
    Drag::released();
}

void BubbleOrUfo::take(Ref<Passenger> creature) {
    constexpr float inUfo = 0.36f;
    FishAndAlienGame::instance->placed(habitat);
    // The size is read before the parent changes and set again after it, so a fish keeps its own
    // local scale in the bubble, while an alien gets the fixed one.
    Vec2 size = habitat == Habitat::space ? Vec2{inUfo, inUfo} : creature->object().localScale();
    creature->object().setParent(this);
    creature->object().setLocalScale(size);
    creature->object().setLocalPosition(seat);
    creature->object().getBelow<Animator>()->play("happy");
    isFilled = true;
    dropComplete();
}

void BubbleOrUfo::pressed() {
    if (FishAndAlienGame::instance->canLeave) return FishAndAlienGame::instance->tapped(*this);
    play(AudioClip("boing-small"), {.overlaps = true});
    // The punch is measured from the present scale, so a second one in the middle of the first
    // would start from a swollen size.
    if (!motion::isAnyRunning(this)) punchScale(this, object().localScale() * 0.07f, 0.4f);
}

// ---- The game

void FishAndAlienGame::started() { run(story()); }

Routine FishAndAlienGame::story() {
    beginGame();
    help->tap = tapHand;
    deal();
    co_await bringRound(0);
    run(blink(hand, ufos.at(0)));
    co_await seconds(2);
    run(blink(fishHand, bubbles.at(0)));
}

/// As many fish as aliens, each of them another one.
void FishAndAlienGame::deal() {
    // With four in a round and three rounds this is 4 * 3 / 2 = 6 of each kind. The looks are
    // shuffled and taken from the front, so there must be at least that many, which mistakeInScene
    // checks.
    int ofEachKind = inEachRound * gameRound / 2;
    for (auto& kind : {fishTemplate, alienTemplate}) {
        auto looks = kind->looks;
        shuffle(looks);
        for (int i = 0; i < ofEachKind; i++) {
            arrivals.push_back(copy(kind));
            arrivals.back()->become(looks[i]);
        }
    }
    shuffle(arrivals);
}

// Round 1 is arrivals 4 to 7 when four come at a time. The range is not checked, so the round must
// be below gameRound.
std::vector<Ref<Passenger>> FishAndAlienGame::ofRound(int round) const {
    auto first = arrivals.begin() + round * inEachRound;
    return {first, first + inEachRound};
}

/// The tube comes down with the next four.
Routine FishAndAlienGame::bringRound(int round) {
    auto creatures = ofRound(round);
    for (size_t i = 0; i < creatures.size(); i++) {
        // Counted from the back: the last of the round gets height 10 and the first of four 10 + 2
        // * 3 = 16. They are placed before they join the tube, so each round starts at the same
        // height however far the tube has come down.
        auto& one = creatures[creatures.size() - 1 - i];
        one->setPosition({0, 10 + 2 * static_cast<float>(i)});
        one->object().setParent(tube);
    }
    moveBy(tube, {0, -tubeStep}, 1.7f).onStart([this] { play(tubeSound); });
    // A little longer than the ride of 1.7 seconds, so the creatures are told to wait only when
    // the tube stands still.
    co_await seconds(1.8f);
    for (auto& one : creatures) one->waitHere();
}

/// The hand comes and goes until the child has placed the first of that kind.
Routine FishAndAlienGame::blink(Ref<SlidingHand> hand, Ref<BubbleOrUfo> place) {
    Ref<Object> creature;
    // The last match wins. After the shuffle a first round may lack this kind; then creature stays
    // null and no hand appears.
    for (auto& one : ofRound(0))
        if (one->habitat == place->habitat) creature = one;
    blinking++;
    // One second shown and three hidden make a turn of four. The story starts the second hand two
    // seconds after the first, so it shows in the middle of the other's pause.
    while (creature && !hasPlaced[static_cast<int>(place->habitat)]) {
        hand->showWay(creature, place);
        co_await seconds(1);
        hand->hide();
        co_await seconds(3);
    }
    blinking--;
}

/// One hint at a time.
HelpingHand::Move FishAndAlienGame::nextMove() {
    if (blinking) return {};
    for (auto places : {&ufos, &bubbles})
        for (auto& place : *places) {
            // Once all are placed, the hint is a filled place that has not left, with no target.
            // Before that it is a creature of the present round together with a free place of its
            // kind.
            if (canLeave && place->isFilled && !place->hasLeft) return {place, nullptr};
            if (canLeave || place->isFilled) continue;
            for (auto& one : ofRound(roundCount))
                if (one->habitat == place->habitat && !one->isDropped && one->get<Collider>()->isWorking()) return {one, place};
        }
    return {};
}

void FishAndAlienGame::placed(Habitat habitat) {
    hasPlaced[static_cast<int>(habitat)] = true;
    (habitat == Habitat::space ? hand : fishHand)->hide();
}

void FishAndAlienGame::dropComplete() {
    if (!countDrop(inEachRound)) return;
    // roundCount is read after countDrop has closed the round, so it already names the round to
    // bring.
    if (roundCount < gameRound) return void(run(bringRound(roundCount)));
    canLeave = true;
    tapHand->show();
    for (auto& one : arrivals) one->object().getBelow<Animator>()->play("wave");
}

void FishAndAlienGame::tapped(BubbleOrUfo& place) {
    copyAt(objectTemplate("core/effects/success"), touchingFinger().position());
    playClick();
    tapHand->hide();
    sendOff(place);
    playApart(randomOf(place.habitat == Habitat::water ? fishSounds : alienSounds), 0.3f);
    // Taps on a place that has left count too. The comparison is exact, so further taps do not end
    // the game again.
    if (++tapCount == tapsToTheEnd) gameOver();
}

void FishAndAlienGame::sendOff(BubbleOrUfo& place) {
    if (std::exchange(place.hasLeft, true)) return;
    Vec2 at = place.object().localPosition();
    moveLocal(&place, place.habitat == Habitat::water ? Vec2{at.x, 15} : Vec2{-15, at.y}, 1.5f);
}

std::string FishAndAlienGame::mistakeInScene() const {
    size_t ofEachKind = inEachRound * gameRound / 2;
    for (size_t count : {fishTemplate->looks.size(), alienTemplate->looks.size(), bubbles.size(), ufos.size()})
        if (count < ofEachKind) return "a game needs " + std::to_string(ofEachKind) + " fish and aliens, and places for them";
    return "";
}

}  // namespace fish_and_alien
