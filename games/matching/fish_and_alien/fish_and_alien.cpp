#include "games/matching/fish_and_alien/fish_and_alien.h"

#include <cmath>
#include <numbers>

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace fish_and_alien {

constexpr int tapsToTheEnd = 12;
constexpr float tubeStep = 12.7f;

// ---- Creatures and their places

void Passenger::released() {
    if (isLetGo())
        if (auto place = firstUnder<BubbleOrUfo>([&](auto& one) { return one.habitat == habitat && !one.isFilled; })) {
            motion::stopAll(this);
            accept();
            setCollider(false);
            place->take(this);
            after(0.5f, [] { FishAndAlienGame::instance->dropComplete(); });
        }
    Drag::released();
}

void BubbleOrUfo::take(Ref<Passenger> creature) {
    constexpr float inUfo = 0.36f;
    FishAndAlienGame::instance->placed(habitat);
    Vec2 size = habitat == Habitat::space ? Vec2{inUfo, inUfo} : creature->object().localScale();
    creature->object().setParent(this);
    creature->object().setLocalScale(size);
    creature->object().setLocalPosition(seat);
    creature->homePlace = creature->position();
    creature->object().getBelow<Animator>()->play("happy");
    isFilled = true;
    dropComplete();
}

void BubbleOrUfo::pressed() { FishAndAlienGame::instance->tapped(*this); }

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

std::vector<Ref<Passenger>> FishAndAlienGame::ofRound(int round) const {
    auto first = arrivals.begin() + round * inEachRound;
    return {first, first + inEachRound};
}

/// The tube comes down with the next four.
Routine FishAndAlienGame::bringRound(int round) {
    auto creatures = ofRound(round);
    for (size_t i = 0; i < creatures.size(); i++) {
        auto& one = creatures[creatures.size() - 1 - i];
        one->setPosition({0, 10 + 2 * static_cast<float>(i)});
        one->object().setParent(tube);
    }
    moveBy(tube, {0, -tubeStep}, 1.7f).onStart([this] { play(tubeSound); });
    co_await seconds(1.8f);
    for (auto& one : creatures) one->arrive();
}

/// The hand comes and goes until the child has placed the first of that kind.
Routine FishAndAlienGame::blink(Ref<SlidingHand> hand, Ref<BubbleOrUfo> place) {
    Ref<Object> creature;
    for (auto& one : ofRound(0))
        if (one->habitat == place->habitat) creature = one;
    blinking++;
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
    if (++dropCount < inEachRound) return;
    dropCount = 0;
    if (++roundCount < gameRound) return void(run(bringRound(roundCount)));
    canLeave = true;
    tapHand->show();
    for (auto& one : arrivals) one->object().getBelow<Animator>()->play("wave");
}

void FishAndAlienGame::tapped(BubbleOrUfo& place) {
    if (!canLeave) return;
    copyAt(objectTemplate("core/effects/right_move"), touchingFinger().position());
    playClick();
    tapHand->hide();
    sendOff(place);
    playApart(randomOf(place.habitat == Habitat::water ? fishSounds : alienSounds), 0.3f);
    if (++tapCount == tapsToTheEnd) run(comeBack());
}

void FishAndAlienGame::sendOff(BubbleOrUfo& place) {
    if (std::exchange(place.hasLeft, true)) return;
    Vec2 at = place.object().localPosition();
    moveLocal(&place, place.habitat == Habitat::water ? Vec2{at.x, 15} : Vec2{-15, at.y}, 1.5f);
}

/// Whoever was not tapped follows the others. Then both worlds dance in one ring.
Routine FishAndAlienGame::comeBack() {
    std::vector<Ref<BubbleOrUfo>> dancers;
    for (size_t i = 0; i < bubbles.size(); i++) {
        dancers.push_back(bubbles[i]);
        if (i < ufos.size()) dancers.push_back(ufos[i]);
    }
    for (auto& place : dancers) sendOff(*place);
    co_await seconds(0.4f);
    for (auto& place : dancers) {
        motion::stopAll(place);
        auto creature = place->object().getBelow<Passenger>();
        bool isFish = place->habitat == Habitat::water;
        if (isFish) place->object().child(0)->hide();
        if (isFish)
            scaleTo(creature, creature->object().localScale() * 1.2f, 0.6f);
        else
            scaleTo(place, 1.3f, 0.6f);
    }
    moveBy(tube, {0, -tubeStep}, 1).ease(Ease::quadIn);  // out of their way
    run(dance(dancers));
    co_await seconds(1);
    gameOver();
}

/// Each comes in from its own world. From the first moment on the ring turns, around one of them.
Routine FishAndAlienGame::dance(std::vector<Ref<BubbleOrUfo>> dancers) {
    constexpr Vec2 middle{0, -0.7f};
    constexpr float pi = std::numbers::pi_v<float>, coming = 1.2f, turnsInASecond = 0.07f;
    Vec2 ring{std::min(mainCamera()->view().size().x * 0.33f, 7.f), 2.9f};
    float evenly = (ring.x - ring.y) / (ring.x + ring.y) / 2;  // spreads them where the ring bends
    std::vector<Vec2> from;
    for (auto& one : dancers) from.push_back(one->position());
    for (auto& one : arrivals) one->object().getBelow<Animator>()->play("happy");
    for (float time = 0;; time += frameSeconds()) {
        float share = std::min(time / coming, 1.f), arrived = 1 - (1 - share) * (1 - share);
        for (size_t i = 0; i < dancers.size(); i++) {
            float turn = time * turnsInASecond + static_cast<float>(i) / static_cast<float>(dancers.size() - 1);
            float angle = 2 * pi * turn;
            angle += evenly * std::sin(2 * angle);
            Vec2 place = middle;
            if (dancers[i] != dancers.back()) place += Vec2{std::cos(angle), std::sin(angle)} * ring;
            dancers[i]->setPosition(mix(from[i], place, arrived));
        }
        co_await nextFrame();
    }
}

std::string FishAndAlienGame::mistakeInScene() const {
    size_t ofEachKind = inEachRound * gameRound / 2;
    for (size_t count : {fishTemplate->looks.size(), alienTemplate->looks.size(), bubbles.size(), ufos.size()})
        if (count < ofEachKind) return "a game needs " + std::to_string(ofEachKind) + " fish and aliens, and places for them";
    return "";
}

}  // namespace fish_and_alien
