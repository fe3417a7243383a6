#include "games/learning/boat_counting/boat_counting.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/log.h"

namespace boat_counting {

namespace {

constexpr float comesFrom = -20, leavesTo = 20;
constexpr float bubblePlace = 3.5f, bubbleGone = 7.5f;
constexpr int betweenRows = 100;  ///< in the draw list, for a wave

auto& sea() { return *SceneManagerBoatSortByNumberGame::instance; }
/// Beside the sailor's head.
void count(int number, const Ref<Object>& boat) { countAloud(number, boat->position() + Vec2{1.55f, 2.1f}); }

}  // namespace

// ---- Clouds

bool BoatSortByNumberTab::isRight() const { return count() == sea().noOfAnimalEntry; }
void BoatSortByNumberTab::chosen() { sea().feed(this); }
void BoatSortByNumberTab::refused() { sea().act("a_no"); }

// ---- The game

void SceneManagerBoatSortByNumberGame::started() {
    beginGame();
    run(AnimalEntry());
}

/// Never the same twice in a row.
void SceneManagerBoatSortByNumberGame::drawNumber() {
    int before = noOfAnimalEntry;
    do noOfAnimalEntry = randomInt(1, 4);
    while (noOfAnimalEntry == before);
}

Routine SceneManagerBoatSortByNumberGame::AnimalEntry() {
    if (++roundCount > roundNo) {
        log("game end");
        GameOver();
        co_return;
    }
    auto kind = randomOf(animals);
    drawNumber();
    for (int i = 0; i < noOfAnimalEntry; i++) {
        if (i > 0) co_await seconds(0.8f);
        BoatAnimalInstantiate(kind, noOfAnimalEntry == 2 ? i + 1 : i);
    }
    co_await seconds(2);
    ThoughtBubbleActive();
}

void SceneManagerBoatSortByNumberGame::BoatAnimalInstantiate(Ref<BoatSortByNumberhand> kind, int place) {
    auto made = copyAt(boatTemplate, {comesFrom, places.at(place).y});
    boat.push_back(made);
    animal.push_back(copy(kind, made));
    shiftOrder(made, place * betweenRows);
    play(apearSound, {.overlaps = true});
    int number = static_cast<int>(boat.size());
    move(made, places[place], 2).then([made, number] { count(number, made); });
}

void SceneManagerBoatSortByNumberGame::ThoughtBubbleActive() {
    SoundManager::instance->PlayButtonSound(0);
    auto wish = randomOf(food);
    shuffle(noOfItemInBubble);
    for (size_t i = 0; i < thoughtFoodParent.size(); i++) thoughtFoodParent[i]->fill(noOfItemInBubble[i], wish);
    move(bubble, {bubble->position().x, bubblePlace}, 0.6f);
}

HelpingHand::Move SceneManagerBoatSortByNumberGame::nextMove() {
    for (auto& cloud : thoughtFoodParent)
        if (cloud->get<Collider>()->isOn() && cloud->isRight()) return {cloud};
    return {};
}

void SceneManagerBoatSortByNumberGame::act(const std::string& state) {
    for (auto& one : animal) one->animator->play(state);
}

void SceneManagerBoatSortByNumberGame::feed(Ref<BoatSortByNumberTab> cloud) {
    for (auto& one : thoughtFoodParent) one->setTappable(false);
    run(serve(cloud));
}

/// One after another, so that they can be counted.
Routine SceneManagerBoatSortByNumberGame::serve(Ref<BoatSortByNumberTab> cloud) {
    auto things = cloud->things();
    for (int i = 0; i < noOfAnimalEntry; i++) {
        auto thing = things[i], hand = animal[i]->hand;
        shiftOrder(thing, 100);
        scaleTo(thing, thing->localScale() * 1.1f, 0.8f);
        auto flight = number(0, 1, 0.8f, [thing, hand, from = thing->position()](float share) {
            thing->setPosition(mix(from, hand->position(), share));  // wherever it waves meanwhile
        });
        co_await flight;
        thing->setParent(hand);
        animal[i]->animator->play("munch");
        count(i + 1, boat[i]);
    }
    co_await seconds(0.9f);
    act("a_happy");
    play(randomOf(audioClips), {.overlaps = true});
    co_await seconds(2);
    run(BoatReplace());
}

Routine SceneManagerBoatSortByNumberGame::BoatReplace() {
    play(boingSound, {.overlaps = true});
    act("munch");
    for (auto& one : boat) move(one, {leavesTo, one->position().y}, 2);
    co_await seconds(2);
    for (auto& one : boat) one->destroy();
    boat.clear();
    animal.clear();
    SoundManager::instance->PlayButtonSound(0);
    co_await move(bubble, {bubble->position().x, bubbleGone}, 1);
    for (auto& cloud : thoughtFoodParent) cloud->clear();
    co_await seconds(0.5f);
    run(AnimalEntry());
}

std::string SceneManagerBoatSortByNumberGame::mistakeInScene() const {
    return places.size() != 3 || thoughtFoodParent.size() != 3 ? "there are three places and three clouds" : "";
}

}  // namespace boat_counting
