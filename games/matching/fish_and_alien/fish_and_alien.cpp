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
constexpr Vec2 onBorder{0, 0.4f};                         // where the one waits that belongs to both sides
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

/// At home it shows who it is.
void FishOrAlien::throwOffDisguise() {
    auto costume = disguise();
    if (!costume->isShown()) return;
    play(AudioClip("giggle"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), position());
    costume->setParent(nullptr);
    motion::turnBy(costume, 400, 0.8f);
    motion::jump(costume, position() + Vec2{kind == Kind::Fish ? 2.5f : -2.5f, -8}, 4, 1, 0.8f).then([costume] {
        costume->destroy();
    });
}

void FishOrAlien::onCompleteDrag() { SceneManagerFishAndAlienNormal::instance->dropComplete(); }

void FishAlien::released() {
    constexpr float overTheBorder = 1.7f;
    if (isLetGo() && std::abs(position().x) > overTheBorder) {
        settle();
        SceneManagerFishAndAlienNormal::instance->visited(position().x > 0 ? Kind::Fish : Kind::Alien);
    }
    Drag::released();
}

void FishAlien::comeBack() {
    defaultPosition = onBorder;
    isDropped = false;
    setCollider(true);
}

// ---- Places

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
    creature->throwOffDisguise();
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
        if (round > 0 && round + 1 == gameRound) one->putOnDisguise();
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
    if (!canMoveOut && fishAlien->get<Collider>()->isWorking())
        return {fishAlien, hostOf(hasWelcomed[static_cast<int>(Kind::Fish)] ? Kind::Alien : Kind::Fish)};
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
    run(callFishAlien());
}

/// The last one to come is a fish and an alien. Both hosts run up and call it.
Routine SceneManagerFishAndAlienNormal::callFishAlien() {
    constexpr float apart = 4.5f;
    co_await seconds(0.6f);
    play(shutterOpenSound);
    moveBy(mainTube, {0, -14}, 1);
    for (auto kind : {Kind::Fish, Kind::Alien}) {
        auto host = hostOf(kind);
        jump(host, {kind == Kind::Fish ? apart : -apart, -4.4f}, 1.5f, 1, 0.7f);
        scaleTo(host, kind == Kind::Fish ? 1.2f : 0.95f, 0.7f);
        host->get<Animator>()->play("wave");
    }
    fishAlien->object().show();
    co_await move(fishAlien, onBorder, 0.8f).ease(Ease::backOut);
    fishAlien->comeBack();
    showNextMove();
}

/// One side hugs it, the other one is sad. With both it has grown so much that no border holds any more.
Routine SceneManagerFishAndAlienNormal::welcome(Kind kind) {
    constexpr float growth = 1.1f;
    constexpr Vec2 overHead{4.7f, 1};
    auto glad = hostOf(kind), sad = hostOf(kind == Kind::Fish ? Kind::Alien : Kind::Fish);
    bool isNew = !std::exchange(hasWelcomed[static_cast<int>(kind)], true);
    hideHint();
    move(fishAlien, {kind == Kind::Fish ? overHead.x : -overHead.x, overHead.y}, 0.3f).ease(Ease::backOut);
    glad->get<Animator>()->play("happy");
    sad->get<Animator>()->play("no");
    fishAlien->object().getBelow<Animator>()->play("happy");
    play(randomOf(kind == Kind::Fish ? audioClipsFish : audioClipsAlien));
    copyAt(objectTemplate("core/effects/hearts"), fishAlien->position());
    if (isNew) scaleTo(fishAlien, fishAlien->object().localScale() * growth, 0.5f).ease(Ease::backOut);
    co_await seconds(0.9f);
    co_await jump(fishAlien, onBorder, 1, 1, 0.5f);
    if (!hasWelcomed[0] || !hasWelcomed[1]) {
        sad->get<Animator>()->play("wave");
        fishAlien->comeBack();
        co_return;
    }
    copyAt(objectTemplate("core/effects/confetti"), onBorder);
    run(gather());
}

/// Nothing is between the two worlds any more but a rainbow. On both sides of it they wait to be sent up.
Routine SceneManagerFishAndAlienNormal::gather() {
    constexpr float toEdge = 1.1f, apart = 1.9f, size = 0.95f;
    openWorlds();
    float edge = mainCamera()->view().max.x - toEdge;
    for (auto kind : {Kind::Fish, Kind::Alien}) {
        float side = kind == Kind::Fish ? 1 : -1;
        for (size_t i = 0; i < places(kind).size(); i++) {
            auto& place = places(kind)[i];
            float inwards = apart * static_cast<float>(i / 3), up = apart * static_cast<float>(i % 3);
            if (place->isFilled)
                place->goTo({side * (edge - inwards), up - 3}, size);
            else
                place->object().hide();
        }
    }
    co_await seconds(1.2f);
    canMoveOut = true;
    hintHand->setPosition(places(Kind::Fish).front()->position());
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

/// On a tablet all six pairs need to fit in, too.
static float sizeOnArch() { return std::min(mainCamera()->view().size().x / 18, 1.f); }

/// Over the rainbow each alien has a fish on its roof. `lean` moves all of them along the arch.
Vec2 SceneManagerFishAndAlienNormal::placeOnArch(const BubbleOrUfo& one, float lean) const {
    constexpr Vec2 middle{0, -4.2f}, onRoof{0, 1.75f};
    constexpr float side = 30, height = 5.7f, widest = 6.9f;
    auto& all = places(one.kind);
    auto index = static_cast<float>(std::ranges::find_if(all, [&one](auto& place) { return &*place == &one; }) - all.begin());
    float along = index / static_cast<float>(all.size() - 1);
    Vec2 arch{std::min(mainCamera()->view().size().x / 2 - 1.3f, widest), height};
    return middle + arch * turned({1, 0}, 180 - side - (180 - 2 * side) * along + lean) +
           (one.kind == Kind::Fish ? onRoof * sizeOnArch() : Vec2{});
}

void SceneManagerFishAndAlienNormal::sendOff(BubbleOrUfo& place) {
    if (std::exchange(place.isDropped, true)) return;
    auto creature = place.object().getBelow<FishOrAlien>();
    if (place.kind == Kind::Fish) {
        place.object().child(0)->hide();
        copyAt(objectTemplate("core/effects/pop"), place.position());
        shiftOrder(&place, 200);  // before the roof that it sits on
    }
    motion::stopAll(&place);
    scaleTo(&place, (place.kind == Kind::Fish ? 1.6f : 1.3f) * sizeOnArch(), 0.6f);
    jump(&place, placeOnArch(place, 0), 1.5f, 1, 0.8f);
    creature->object().getBelow<Animator>()->play("happy");
}

/// Whoever was not tapped follows the others. Then all dance.
Routine SceneManagerFishAndAlienNormal::comeBack() {
    std::vector<Ref<BubbleOrUfo>> dancers;
    for (auto kind : {Kind::Fish, Kind::Alien})
        for (auto& place : places(kind)) dancers.push_back(place);
    for (auto& place : dancers) sendOff(*place);
    co_await seconds(0.8f);
    for (auto& place : dancers) motion::stopAll(place);
    run(dance(dancers));
    co_await seconds(2.5f);
    gameOver();
}

/// The border sinks, and the hosts of both worlds meet on a small new one, with their child between them.
void SceneManagerFishAndAlienNormal::openWorlds() {
    constexpr float top = -4, apart = 2.15f, size = 0.9f;
    play(shutterOpenSound);
    get<Journey>()->getOn(1);
    moveBy(shaft, {0, -12}, 1);
    jump(fishAlien, {0, -2.7f}, 1, 1, 0.9f);
    scaleTo(fishAlien, 0.6f, 0.9f);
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

/// To and fro along the rainbow, and to where the finger is.
Routine SceneManagerFishAndAlienNormal::dance(std::vector<Ref<BubbleOrUfo>> dancers) {
    constexpr float sway = 6, swaysInASecond = 0.5f, hop = 0.3f, most = 20, pi = std::numbers::pi_v<float>;
    float widest = std::min(mainCamera()->view().size().x / 2 - 1, 6.f), lean = 0;
    for (auto& one : allDragObject) one->object().getBelow<Animator>()->play("happy");
    for (float time = 0;; time += frameSeconds()) {
        float towardsFinger = isFingerAtWork() ? -most * std::clamp(pointer().position().x / widest, -1.f, 1.f) : 0;
        lean = mix(lean, towardsFinger, 0.08f);
        float swing = sway * std::sin(2 * pi * swaysInASecond * time);
        for (auto& one : dancers) {
            Vec2 place = placeOnArch(*one, swing + lean);
            one->setPosition(place + Vec2{0, hop * std::abs(std::sin(2 * pi * time + place.x))});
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
