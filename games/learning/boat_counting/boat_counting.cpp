#include "games/learning/boat_counting/boat_counting.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"

namespace boat_counting {

namespace {

constexpr float comesFrom = 15, leavesTo = -16;
constexpr float stretch = 24;  ///< of coast, for each round
constexpr float bubblePlace = 3.5f, bubbleGone = 7.5f;
constexpr int betweenRows = 100;  ///< in the draw list, for a wave

auto& sea() { return *BoatCountingGame::instance; }
/// Beside the sailor's head.
void count(int number, const Ref<Object>& fleet) { countAloud(number, fleet->position() + Vec2{1.55f, 2.1f}); }

}  // namespace

// ---- Clouds

bool FoodCloud::isRight() const { return count() == sea().animalCount; }
void FoodCloud::chosen() { sea().feed(this); }
void FoodCloud::refused() { sea().act("no"); }

// ---- The game

void BoatCountingGame::started() {
    beginGame();
    shuffle(food);
    kinds = draw(static_cast<int>(animals.size()), rounds);
    run(sailIn());
}

/// Never the same twice in a row.
void BoatCountingGame::drawNumber() {
    int before = animalCount;
    do animalCount = randomInt(1, 4);
    while (animalCount == before);
}

/// The leftmost comes first, so that none has to pass another, and they are counted from left to right.
Routine BoatCountingGame::sailIn() {
    roundCount++;
    drawNumber();
    std::vector<int> taken{0};
    if (animalCount == 2) taken = {2, 1};
    if (animalCount == 3) taken = {2, 0, 1};
    Tween sailing;
    for (int place : taken) {
        if (!fleet.empty()) co_await seconds(countingPace);
        sailing = sendBoat(animals[kinds[roundCount - 1]], place);
    }
    co_await sailing;
    fillClouds();
}

Tween BoatCountingGame::sendBoat(Ref<Sailor> kind, int place) {
    auto made = copyAt(boats[place], {comesFrom, places[place].y});
    fleet.push_back(made);
    crew.push_back(copy(kind, made));
    copy(hats[place], crew.back());
    shiftOrder(made, place * betweenRows);
    play(appearSound, {.overlaps = true});
    int number = static_cast<int>(fleet.size());
    return move(made, places[place], 1.1f).ease(Ease::quadOut).then([made, number] { count(number, made); });
}

void BoatCountingGame::bringClouds(float height, float seconds) {
    playClick();
    move(cloudRow, {cloudRow->position().x, height}, seconds);
}

void BoatCountingGame::fillClouds() {
    for (auto& cloud : clouds) {
        cloud->clear();
        cloud->object().setLocalScale(1);
    }
    auto wish = food[roundCount - 1];
    shuffle(amounts);
    for (size_t i = 0; i < clouds.size(); i++) clouds[i]->fill(amounts[i], wish);
    bringClouds(bubblePlace, 0.6f);
}

HelpingHand::Move BoatCountingGame::nextMove() {
    for (auto& cloud : clouds)
        if (cloud->get<Collider>()->isOn() && cloud->isRight()) return {cloud};
    return {};
}

void BoatCountingGame::act(const std::string& state) {
    for (auto& one : crew) one->act(state);
}

void BoatCountingGame::feed(Ref<FoodCloud> cloud) {
    for (auto& one : clouds) one->setTappable(false);
    run(serve(cloud));
}

/// One after another, so that they can be counted.
Routine BoatCountingGame::serve(Ref<FoodCloud> cloud) {
    auto things = cloud->things();
    for (auto& one : things) one->setParent(cloudRow);
    scaleTo(cloud, 0, 0.4f).ease(Ease::backIn);
    constexpr float flying = 0.5f;
    for (int i = 0; i < animalCount; i++) {
        if (i > 0) co_await seconds(countingPace - flying);
        auto thing = things[i], hand = crew[i]->hand;
        shiftOrder(thing, 100);
        scaleTo(thing, thing->localScale() * 1.1f, flying);
        auto flight = number(0, 1, flying, [thing, hand, from = thing->position()](float share) {
            thing->setPosition(mix(from, hand->position(), share));  // wherever it waves meanwhile
        });
        co_await flight;
        thing->setParent(hand);
        crew[i]->act("munch");
        count(i + 1, fleet[i]);
    }
    bringClouds(bubbleGone, 0.6f);
    co_await seconds(0.8f);  // until the last number is said
    act("happy");
    play(randomOf(cheers), {.overlaps = true});
    co_await seconds(0.7f);
    if (roundCount < rounds) co_return void(run(nextBoats()));
    gameOver(fleet, sailAway());
}

Routine BoatCountingGame::sailAway() {
    play(boingSound, {.overlaps = true});
    act("munch");
    for (auto& one : fleet) move(one, {leavesTo, one->position().y}, 2);
    moveBy(coast, {stretch, 0}, 2.4f);
    if (roundCount >= rounds - 2) fade(evening, roundCount < rounds ? 0.6f : 1, 2.4f);
    co_await seconds(2);
}

/// They come when the others have left, so nobody counts both.
Routine BoatCountingGame::nextBoats() {
    co_await sailAway();
    for (auto& one : fleet) one->destroy();
    fleet.clear();
    crew.clear();
    run(sailIn());
}

std::string BoatCountingGame::mistakeInScene() const {
    if (places.size() != 3 || boats.size() != 3 || hats.size() != 3 || clouds.size() != 3)
        return "there are three places, boats, hats and clouds";
    return static_cast<int>(std::min(animals.size(), food.size())) < rounds ? "each round has its own animal and food" : "";
}

}  // namespace boat_counting
