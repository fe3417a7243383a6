#include "games/matching/fish_and_alien/fish_and_alien.h"

#include <cmath>
#include <numbers>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace fish_and_alien {

constexpr int tapsToTheEnd = 12;
constexpr float tubeStep = 12.7f;
constexpr float large = 1.8f, huge = 2.4f, small = 0.5f;  // sizes of a place that is open, in the last round, and in the fleet
constexpr Vec2 docks[2][2] = {{{4, 0.7f}, {4, -2.75f}}, {{-4, 0.2f}, {-4, -3.3f}}};  // for fish, for aliens

// ---- Creatures

void FishOrAlien::created() {
    Drag::created();
    moveToLayer(this, Layer("MenuObject"));
    shiftOrder(this, 100);
}

void FishOrAlien::released() {
    if (isLetGo())
        if (auto place = firstUnder<BubbleOrUfo>([&](auto& one) { return one.kind == kind && !one.isFilled; })) {
            motion::stopAll(this);
            accept();
            setCollider(false);
            place->take(this);
            after(0.5f, &FishOrAlien::onCompleteDrag);
        }
    Drag::released();
}

void FishOrAlien::onCompleteDrag() { SceneManagerFishAndAlienNormal::instance->dropComplete(); }

// ---- Places

void BubbleOrUfo::started() {
    Drop::started();
    home = position();
}

void BubbleOrUfo::arrive(Vec2 dock, float size) {
    object().show();
    setPosition(dock);
    object().setLocalScale(0);
    defaultScale = {size, size};
    scaleTo(this, size, 0.3f).ease(Ease::backOut);
}

void BubbleOrUfo::goTo(Vec2 place, float size) {
    defaultScale = {size, size};
    motion::stopAll(this);
    move(this, place, 0.7f);
    scaleTo(this, size, 0.7f);
}

void BubbleOrUfo::take(Ref<FishOrAlien> creature) {
    SceneManagerFishAndAlienNormal::instance->placed(kind);
    bool isFish = kind == Kind::Fish;
    float size = defaultScale.y;
    object().setLocalScale(size);  // it may still be swelling
    creature->object().setLocalScale((isFish ? 0.6f : 0.35f) * size);
    creature->setPosition(position() + (pos - Vec2{0, isFish ? 0.2f : 0}) * size);
    creature->object().setParent(this);
    creature->setDefaultPos();
    creature->object().getBelow<Animator>()->play("happy");
    isFilled = true;
    dropComplete();
    after(0.7f, &BubbleOrUfo::makeRoom);
}

void BubbleOrUfo::makeRoom() {
    auto& game = *SceneManagerFishAndAlienNormal::instance;
    Vec2 dock = position();
    goTo(game.placeInFleet(kind), small);
    game.bringNext(kind, dock);
}

void BubbleOrUfo::pressed() { SceneManagerFishAndAlienNormal::instance->tapped(*this); }

// ---- The game

void SceneManagerFishAndAlienNormal::started() { run(story()); }

Routine SceneManagerFishAndAlienNormal::story() {
    beginGame();
    help->tap = hintHand;
    for (auto kind : {Kind::Fish, Kind::Alien}) {
        for (auto& place : places(kind)) place->object().hide();
        for (Vec2 dock : docks[static_cast<int>(kind)]) bringNext(kind, dock);
    }
    deal();
    co_await resetGame(0);
    run(blink(hand, Kind::Alien, allAlienDropPlaces.at(0)));
    co_await seconds(2);
    run(blink(hand2, Kind::Fish, allFishDropPlaces.at(0)));
}

const std::vector<Ref<BubbleOrUfo>>& SceneManagerFishAndAlienNormal::places(Kind kind) const {
    return kind == Kind::Fish ? allFishDropPlaces : allAlienDropPlaces;
}

void SceneManagerFishAndAlienNormal::bringNext(Kind kind, Vec2 dock) {
    for (auto& place : places(kind))
        if (!place->object().isShown()) return place->arrive(dock, dockSize());
}

float SceneManagerFishAndAlienNormal::dockSize() const { return hasGiants ? huge : large; }

/// In the last round one of each kind is open at a time, as large as its world.
void SceneManagerFishAndAlienNormal::openGiants() {
    constexpr Vec2 giantDocks[] = {{4, -0.9f}, {-4, -1.5f}};
    hasGiants = true;
    for (auto kind : {Kind::Fish, Kind::Alien}) {
        for (auto& place : places(kind))
            if (place->object().isShown() && !place->isFilled) place->object().hide();
        bringNext(kind, giantDocks[static_cast<int>(kind)]);
    }
}

/// Above those that are open, in two rows.
Vec2 SceneManagerFishAndAlienNormal::placeInFleet(Kind kind) {
    int index = fleet[static_cast<int>(kind)]++;
    float side = kind == Kind::Fish ? 1 : -1;
    return {side * (2.2f + static_cast<float>(index % 3)), 4.2f - static_cast<float>(index / 3)};
}

/// As many fish as aliens, each of them another one.
void SceneManagerFishAndAlienNormal::deal() {
    int ofEachKind = gameElementOfEachRound * gameRound / 2;
    for (auto kind : {&allFishPrefab, &allAlienPrefab}) {
        shuffle(*kind);
        for (int i = 0; i < ofEachKind; i++) allDragObject.push_back(copy(kind->at(i))->get<FishOrAlien>());
    }
    shuffle(allDragObject);
}

std::vector<Ref<FishOrAlien>> SceneManagerFishAndAlienNormal::ofRound(int round) const {
    auto first = allDragObject.begin() + round * gameElementOfEachRound;
    return {first, first + gameElementOfEachRound};
}

/// The tube comes down with the next four.
Routine SceneManagerFishAndAlienNormal::resetGame(int round) {
    auto creatures = ofRound(round);
    for (size_t i = 0; i < creatures.size(); i++) {
        auto& one = creatures[creatures.size() - 1 - i];
        one->setPosition({0, 10 + 2 * static_cast<float>(i)});
        one->object().setParent(mainTube);
    }
    moveBy(mainTube, {0, -tubeStep}, 1.7f).onStart([this] { play(shutterOpenSound); });
    co_await seconds(1.8f);
    for (auto& one : creatures) {
        one->setDefaultPos();
        one->canBeTaken(true);
    }
}

/// The hand comes and goes until the child has placed the first of that kind.
Routine SceneManagerFishAndAlienNormal::blink(Ref<SlidingHand> hand, Kind kind, Ref<Object> place) {
    Ref<Object> creature;
    for (auto& one : ofRound(0))
        if (one->kind == kind) creature = one;
    blinking++;
    while (creature && !hasPlaced[static_cast<int>(kind)]) {
        hand->showWay(creature, place);
        co_await seconds(1);
        hand->hide();
        co_await seconds(3);
    }
    blinking--;
}

/// One hint at a time.
HelpingHand::Move SceneManagerFishAndAlienNormal::nextMove() {
    if (blinking) return {};
    for (auto kind : {Kind::Alien, Kind::Fish})
        for (auto& place : places(kind)) {
            if (canMoveOut && place->isFilled && !place->isDropped) return {place, nullptr};
            if (canMoveOut || place->isFilled || !place->object().isShown()) continue;
            for (auto& one : ofRound(roundCount))
                if (one->kind == place->kind && !one->isDropped && one->get<Collider>()->isWorking()) return {one, place};
        }
    return {};
}

void SceneManagerFishAndAlienNormal::placed(Kind kind) {
    hasPlaced[static_cast<int>(kind)] = true;
    (kind == Kind::Alien ? hand : hand2)->hide();
}

void SceneManagerFishAndAlienNormal::dropComplete() {
    if (++dropCount < gameElementOfEachRound) return;
    dropCount = 0;
    get<Journey>()->getOn(static_cast<float>(roundCount + 1) / static_cast<float>(gameRound + 1));
    if (++roundCount < gameRound) {
        if (roundCount + 1 == gameRound)
            after(0.8f, &SceneManagerFishAndAlienNormal::openGiants);  // the last ones are on their way
        return void(run(resetGame(roundCount)));
    }
    run(gather());
}

/// All of them come close once more, and want to be off.
Routine SceneManagerFishAndAlienNormal::gather() {
    co_await seconds(0.6f);
    for (auto kind : {Kind::Fish, Kind::Alien})
        for (auto& place : places(kind))
            if (place->isFilled)
                place->goTo(place->home, 1.1f);
            else
                place->object().hide();
    co_await seconds(0.7f);
    canMoveOut = true;
    hintHand->show();
    for (auto& one : allDragObject) one->object().getBelow<Animator>()->play("wave");
}

void SceneManagerFishAndAlienNormal::tapped(BubbleOrUfo& place) {
    if (!canMoveOut) return;
    copyAt(GameManager::instance->particleEffect, touchingFinger().position());
    SoundManager::instance->playButtonSound();
    hintHand->hide();
    sendOff(place);
    playApart(randomOf(place.kind == Kind::Fish ? audioClipsFish : audioClipsAlien), 0.3f);
    if (++tapCount == tapsToTheEnd) run(comeBack());
}

/// Over to the other world: fish would like to fly, and aliens to dive.
void SceneManagerFishAndAlienNormal::sendOff(BubbleOrUfo& place) {
    if (std::exchange(place.isDropped, true)) return;
    Vec2 at = place.position();
    jump(&place, {-at.x, at.y}, 1.8f, 1, 1.2f);
    turnBy(&place, place.kind == Kind::Fish ? 360.f : -360.f, 1.2f);
    place.object().getBelow<FishOrAlien>()->object().getBelow<Animator>()->play("happy");
}

/// Whoever was not tapped follows the others. Then both worlds dance over one rainbow.
Routine SceneManagerFishAndAlienNormal::comeBack() {
    std::vector<Ref<BubbleOrUfo>> dancers;
    for (size_t i = 0; i < allFishDropPlaces.size(); i++) {
        dancers.push_back(allFishDropPlaces[i]);
        if (i < allAlienDropPlaces.size()) dancers.push_back(allAlienDropPlaces[i]);
    }
    for (auto& place : dancers) sendOff(*place);
    openWorlds();
    co_await seconds(0.4f);
    for (auto& place : dancers) {
        motion::stopAll(place);
        auto creature = place->object().getBelow<FishOrAlien>();
        bool isFish = place->kind == Kind::Fish;
        if (isFish) {
            place->object().child(0)->hide();
            scaleTo(creature, creature->object().localScale() * 1.5f, 0.6f);
        } else
            scaleTo(place, 1.2f, 0.6f);
    }
    run(dance(dancers));
    co_await seconds(2.5f);
    gameOver();
}

/// Nothing is between them any more: the last tube sinks, and their hosts meet on a small new world.
void SceneManagerFishAndAlienNormal::openWorlds() {
    constexpr float down = 14, top = -3.85f, apart = 1, size = 0.9f;
    play(shutterOpenSound);
    get<Journey>()->getOn(1);
    moveBy(shaft, {0, -12}, 1);
    moveBy(mainTube, {0, -down}, 1);
    move(newWorld, {0, -3.6f}, 0.9f).after(0.3f).ease(Ease::backOut);
    float side = -apart;
    for (auto& host : hosts) {
        moveToLayer(host, Layer("MenuObject"));  // in front of those who dance around them
        shiftOrder(host, 300);
        jump(host, {side, top}, 3, 1, 1.1f);
        scaleTo(host, size, 1);
        host->get<Animator>()->play("dance");
        side = apart;
    }
}

/// Each comes in from where it was: fish dance on the rainbow, aliens above them the other way, and all of them run to where the
/// finger is.
Routine SceneManagerFishAndAlienNormal::dance(std::vector<Ref<BubbleOrUfo>> dancers) {
    constexpr Vec2 middle{0, -4.2f};
    constexpr float coming = 1.2f, sway = 9, swaysInASecond = 0.5f, hop = 0.3f, most = 28, pi = std::numbers::pi_v<float>;
    float widest = std::min(mainCamera()->view().size().x / 2 - 1, 8.f);
    std::vector<Vec2> from;
    for (auto& one : dancers) from.push_back(one->position());
    for (auto& one : allDragObject) one->object().getBelow<Animator>()->play("happy");
    float lean = 0;
    for (float time = 0;; time += frameSeconds()) {
        float share = std::min(time / coming, 1.f), arrived = 1 - (1 - share) * (1 - share);
        float towardsFinger = isFingerAtWork() ? -most * std::clamp(pointer().position().x / widest, -1.f, 1.f) : 0;
        lean = mix(lean, towardsFinger, 0.08f);
        float swing = sway * std::sin(2 * pi * swaysInASecond * time);
        for (size_t i = 0; i < dancers.size(); i++) {
            bool isFish = dancers[i]->kind == Kind::Fish;
            float along = (static_cast<float>(i) + 0.5f) / static_cast<float>(dancers.size());
            Vec2 arch = isFish ? Vec2{std::min(widest, 5.8f), 5.35f} : Vec2{widest, 6.75f};
            float side = isFish ? 32 : 15;
            Vec2 place = middle + arch * turned({1, 0}, side + (180 - 2 * side) * along + (isFish ? swing : -swing) + lean);
            place.y += hop * std::abs(std::sin(2 * pi * time + static_cast<float>(i)));
            dancers[i]->setPosition(mix(from[i], place, arrived));
        }
        co_await nextFrame();
    }
}

std::string SceneManagerFishAndAlienNormal::mistakeInScene() const {
    size_t ofEachKind = gameElementOfEachRound * gameRound / 2;
    for (size_t count : {allFishPrefab.size(), allAlienPrefab.size(), allFishDropPlaces.size(), allAlienDropPlaces.size()})
        if (count < ofEachKind) return "a game needs " + std::to_string(ofEachKind) + " fish and aliens, and places for them";
    return "";
}

}  // namespace fish_and_alien
