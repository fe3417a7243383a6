/*
 * Lets the child drag food that bees carry past into the mouth of an animal. The game sends food
 * from a pool at intervals, and each piece comes back to it when its flight ends, when it has
 * fallen or when it is eaten. CarriedFood handles the finger and reports the outcome through two
 * events, which the game listens to only while the piece is out. Each new kind eaten brings a
 * guest and makes the animal rounder, and the game is won when the kinds eaten equal the foods
 * chosen.
 */
#include "colouring_studio/studio_feeding/studio_feeding.h"

#include <ranges>

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace colouring_studio {

namespace {
constexpr float inTheAir = 0.6f;  ///< the size of all food that comes by
}

// ---- A food

void CarriedFood::created() {
    // Remembered because takeFromBee() shrinks the icon to nothing, and reset() needs the size to
    // bring it back.
    if (auto item = get<QuickDrawItem>()) iconSize = item->drawIcon->localScale();
    StudioEvents::onQuickDrawItemInteracted.listen(this, [this](Ref<QuickDrawItem>) { disableInteraction(); });
    StudioEvents::onQuickDrawRequested.listen(this, [this](Ref<StudioCharacter>) { enableInteraction(); });
}

void CarriedFood::enableInteraction() { get<Collider>()->setOn(true); }
void CarriedFood::disableInteraction() { get<Collider>()->setOn(false); }

// Undoes what the last trip left behind: the size that feed() shrank to 0, the bee that flew off
// and the hidden icon. Motions are stopped before values are set, or one still running would
// overwrite them.
void CarriedFood::reset() {
    object().setLocalScale(inTheAir);
    motion::stopAll(bee);
    bee->object().setParent(this);
    bee->object().setLocalPosition({});
    isTaken = false;
    if (auto item = get<QuickDrawItem>()) {
        motion::stopAll(item->drawIcon);
        item->drawIcon->setLocalScale(iconSize);
    }
    enableInteraction();
}

void CarriedFood::pressed() {
    play(tap);
    // Raised on the first press only, as each further shift would add another 1000.
    if (!std::exchange(isLifted, true)) shiftOrder(this, 1000);
    // Keeps the food at the point where it was gripped, instead of jumping to the finger.
    offset = position() - touchingFinger().position();
    isHeld = true;
    flight.pause();
}

void CarriedFood::dragged() {
    if (!isHeld) return;
    // As long as the finger has not really moved, this may still be a tap. The bee lets go once,
    // at the first true movement.
    if (!touchingFinger().hasStayed && !std::exchange(isTaken, true)) takeFromBee();
    setPosition(touchingFinger().position() + offset);
}

/// She flies off without it.
void CarriedFood::takeFromBee() {
    constexpr float away = 8;
    // Moved out of the food first, or she would be dragged along with it.
    bee->object().setParent(object().parent());
    moveBy(bee, {2, away}, 1.6f).after(0.3f).ease(Ease::quadIn);
    if (auto item = get<QuickDrawItem>()) scaleTo(item->drawIcon, 0, 0.2f);
    Drag::onHeld(this);
}

void CarriedFood::released() {
    if (!std::exchange(isHeld, false)) return;
    // The bee still has it, so the flight that pressed() paused carries on.
    if (!isTaken) {  // it was only a tap
        flight.goOn();
        if (auto item = get<QuickDrawItem>(); item && !isTouchLost()) item->answerTap();
        return playUnlessAnswered("drop");
    }
    // Stopped for good, since the end of the flight would hand the food to the pool while it is
    // being eaten or is falling. With its collider off, it cannot be gripped again on the way.
    flight.stop();
    disableInteraction();
    if (std::exchange(playerFound, false))
        onFeedingRequested(this);
    else
        fall();
    playUnlessAnswered("drop");
}

void CarriedFood::fall() {
    play(wrong);
    Drag::onRefused(this);
    // It hops on the spot, then drops by 10, and only then reports itself, which returns it to the
    // pool.
    jump(this, position(), 1, 1, 0.5f).then([this] {
        moveBy(this, {0, -10}, 1).ease(Ease::quadIn).then([this] { onFoodDropped(this); });
    });
}

void CarriedFood::contactBegan(Collider& other) {
    // Only noted here. Whether the food is eaten is decided when the finger lets go.
    if (other.get<FoodTarget>()) playerFound = true;
}
void CarriedFood::contactEnded(Collider& other) {
    if (other.get<FoodTarget>()) playerFound = false;
}

Vec2 FeedingMouth::eatingPoint() const { return get<PlayerCharacter>()->model()->body()->get<Figure>()->point("mouth"); }

// ---- The game

void AnimalFeedingGame::created() {
    StudioGameManager::created();
    shuffle(drawableFood);
    shuffle(otherFood);
    auto take = [this](const std::vector<Ref<Object>>& from, int count) {
        // Takes fewer if the list is shorter than `count`. As winning is measured by allFood, the
        // goal shrinks with it.
        auto chosen = std::views::take(from, count);
        allFood.insert(allFood.end(), chosen.begin(), chosen.end());
    };
    take(drawableFood, drawableCount);
    take(otherFood, otherCount);
}

void AnimalFeedingGame::initialize() {
    // Makes the first food come in the first update, without waiting for an interval.
    sinceFood = interval;
    mouth = createObject("Mouth", playerCharacter);
    auto comes = [this](Ref<Object> item) {
        auto food = item->get<CarriedFood>();
        item->setPosition(startPlace->position());
        food->reset();
        food->onFeedingRequested.listen(this, &AnimalFeedingGame::feed);
        food->onFoodDropped.listen(this, &AnimalFeedingGame::releaseFood);
        out.push_back(food);
    };
    // Mirrors `comes`. If the listeners stayed, a piece on its second trip would be handled twice.
    auto goes = [this](Ref<Object> item) {
        auto food = item->get<CarriedFood>();
        item->setPosition(startPlace->position());
        food->onFeedingRequested.forget(this);
        food->onFoodDropped.forget(this);
        std::erase(out, food);
    };
    pool = ObjectPool(allFood, comes, goes, passing);
}

void AnimalFeedingGame::updateGame() {
    // The exchange is reached only when the numbers match, and lets the ending start once. From
    // then on watchFood() is no longer called, so it cannot break off the dance.
    if (eatenKinds.size() == allFood.size() && !std::exchange(isEnd, true)) {
        playerCharacter->model()->play("dance");
        onEndGameRequested();
        after(1, [this] { onGameWin(); });
    }
    if (sinceFood >= interval) sendFood();
    sinceFood += frameLength;
    fillBar->fill = static_cast<float>(eatenKinds.size()) / static_cast<float>(allFood.size());
    if (!isEnd) watchFood();
}

void AnimalFeedingGame::sendFood() {
    // Reset even when the pool is empty, so the next try comes a full interval later.
    sinceFood = 0;
    auto item = pool.take();
    if (!item) return;
    auto food = item->get<CarriedFood>();
    food->flight = move(item, endPlace->position(), speed).ease(Ease::linear).then([this, food] { releaseFood(food); });
}

/// The animal looks after what the child holds, and opens its mouth when it is near.
void AnimalFeedingGame::watchFood() {
    constexpr float near = 3.2f, patience = 5;
    auto body = playerCharacter->model();
    auto held = std::ranges::find_if(out, [](auto& food) { return food->isHeld; });
    bool isNear = held != out.end() && distance((*held)->position(), playerCharacter->get<FeedingMouth>()->eatingPoint()) < near;
    if (held != out.end()) {
        sinceTouch = 0;
        hint->hide();
        body->body()->get<Figure>()->lookAt(*held);
    } else if ((sinceTouch += frameLength) > patience && !hint->object().isShown()) {
        showHow();
    }
    // While food is flying in, feed() has charge of the mouth.
    if (flyingIn > 0) return;
    // Acts only when nearness changes. It closes the mouth only if that is still open, so that
    // "munch" is not cut short.
    if (isNear != std::exchange(isOpen, isNear) && (isNear || body->body()->get<Animator>()->state() == "open"))
        body->play(isNear ? "open" : "idle");
}

/// How a kind that it has not eaten gets into its mouth, while the bee still has half of her way before her.
void AnimalFeedingGame::showHow() {
    constexpr float inView = -4, middle = 0;
    auto food = std::ranges::find_if(out, [this](auto& one) {
        float at = one->position().x;
        return at > inView && at < middle && !hasEaten(one->id);
    });
    // sinceTouch stays above the limit here, so the search is repeated in the next frame until a
    // fitting food comes by.
    if (food == out.end()) return;
    sinceTouch = 0;
    mouth->setPosition(playerCharacter->get<FeedingMouth>()->eatingPoint());
    hint->showWay(*food, mouth);
    after(3, [this] { hint->hide(); });
}

bool AnimalFeedingGame::hasEaten(int kind) const { return std::ranges::find(eatenKinds, kind) != eatenKinds.end(); }

void AnimalFeedingGame::feed(Ref<CarriedFood> food) {
    Drag::onAccepted(food);
    play(AudioClip("whoosh"), {.overlaps = true});
    // A count, not a flag, because a second food may be let go before the first has arrived.
    flyingIn++;
    playerCharacter->model()->play("open");
    move(food, playerCharacter->get<FeedingMouth>()->eatingPoint(), 0.5f);
    // Takes as long as the move above, so the food vanishes just as it reaches the mouth.
    scaleTo(food, 0, 0.5f).then([this, food] {
        flyingIn--;
        isOpen = false;
        play(eating);
        playerCharacter->model()->play("munch");
        // A kind eaten before is munched as well, but brings no guest and no progress. The guest
        // is picked before the kind is added, so the first kind calls guest 0, while growRounder()
        // needs the new count.
        if (!hasEaten(food->id)) {
            if (eatenKinds.size() < guests.size()) run(welcome(guests[eatenKinds.size()]));
            eatenKinds.push_back(food->id);
            growRounder();
        }
        releaseFood(food);
    });
}

/// With each kind that it has eaten.
void AnimalFeedingGame::growRounder() {
    constexpr float each = 0.07f;
    auto model = playerCharacter->model();
    float high = model->object().localScale().y;
    // Worked out from the height, which stays the same, so the growth does not compound: at height
    // 1, three kinds give a width of 1.21.
    scaleTo(model, Vec2{high * (1 + each * static_cast<float>(eatenKinds.size())), high}, 0.7f).ease(Ease::backOut);
}

Routine AnimalFeedingGame::welcome(Ref<Object> guest) {
    constexpr float outside = 13, running = 1.3f;
    Vec2 place = guest->position();
    // A guest whose place is left of the animal starts at x = -13 with its scale positive, and one
    // on the right starts at 13, mirrored.
    float side = place.x < playerCharacter->position().x ? -1.f : 1.f, size = guest->localScale().y;
    guest->setPosition({outside * side, place.y});
    guest->setLocalScale({-side * size, size});
    guest->show();
    auto animator = guest->get<Animator>();
    animator->play("run");
    co_await move(guest, place, running).ease(Ease::quadOut);
    play(AudioClip("chirp"), {.overlaps = true});
    animator->play("eat");
}

void AnimalFeedingGame::releaseFood(Ref<CarriedFood> food) { pool.release(food); }

void AnimalFeedingGame::onPause() {
    // A pause during the moment to look would otherwise be broken when the delay runs out and the
    // flights go on.
    resumeDelay.stop();
    for (auto& food : out) food->flight.pause();
}

/// The child finds everything as it was, and has a moment to look.
void AnimalFeedingGame::onResume() {
    // Nothing can be gripped until the flights go on, since a press would pause a flight that the
    // delay then restarts under the finger.
    for (auto& food : out) food->disableInteraction();
    resumeDelay = after(momentToLook, [this] {
        for (auto& food : out) {
            food->enableInteraction();
            food->flight.goOn();
        }
    });
}

}  // namespace colouring_studio
