#include "games/kitchen/hungry_crocodile/hungry_crocodile.h"

#include <algorithm>

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace hungry_crocodile {

constexpr int foodsToEat = 20, lands = 4, mostBats = 30;
constexpr float batHeights[] = {0.3f, 0.2f, 0.1f, 0, -0.5f, -0.75f, -0.95f, -1};  ///< above and below their start
constexpr float batWay = 40;
constexpr int load[] = {2, 3, 3};  ///< how much food comes at once in each land; in the last one it is a single cake
constexpr int frozenLand = 2;      ///< no bats there: the food drifts in the river, in ice
constexpr float batSizes[] = {1, 1.15f, 1, 1.3f};
constexpr float swimDepth = -5.35f;
constexpr float headWidth = 2.1f;  ///< from its middle to the end of the snout

namespace {

/// What the crocodile does with each kind of food, and when that is heard.
struct Answer {
    const char* state;
    AudioClip HungryCrocodileManager::*sound;
    float delay;
};
constexpr Answer answers[] = {{"eat", &HungryCrocodileManager::swallow, 1},
                              {"chilli", &HungryCrocodileManager::chilli, 1.7f},
                              {"bubble_gum", &HungryCrocodileManager::bubbleGum, 1.5f},
                              {"teeth", &HungryCrocodileManager::nut, 1},
                              {"soap", &HungryCrocodileManager::soap, 1}};

/// In a high arc to a place that swims on.
Tween throwTo(Component& thing, Ref<Object> goal, float time = 1) {
    Vec2 from = thing.position();
    return thing.number(0, 1, time, [&thing, from, goal, time](float share) {
        Vec2 arc{0, 1.6f * time * share * (1 - share) * 4};
        thing.setPosition(mix(from, goal->position(), share) + arc);
    });
}

}  // namespace

// ---- Bats

void HungryCrocBat::created() { HungryCrocodileManager::instance->batFlyAway.listen(this, &HungryCrocBat::batFlyAway); }

void HungryCrocBat::batMovement() {
    auto& game = *HungryCrocodileManager::instance;
    game.foodItemSpawn(this);
    if (isGiant) return;
    moveLocal(this, {batWay, object().localPosition().y}, game.batSpeed).after(0.5f).ease(Ease::linear).then([this] { leave(); });
}

/// An open mouth right below is a fright. The giant one can carry its load no further than to the crocodile.
void HungryCrocBat::frame() {
    if (!batCollider->isOn()) return;
    if (!isGiant) {
        constexpr float near = 0.5f;
        auto& eater = *HungryCrocodileManager::instance->crocodile;
        if (eater.isHunting() && std::abs(position().x - eater.position().x) < near) letGo();
        return;
    }
    constexpr float height = 2.2f, haste = 2;
    Vec2 goal{HungryCrocodileManager::instance->crocodile->position().x, height - sunk};
    object().setPosition(mix(position(), goal, std::min(haste * frameSeconds(), 1.f)));
}

void HungryCrocBat::pressed() {
    if (--grip > 0) {
        play(randomOf(HungryCrocodileManager::instance->batSounds));
        struggle();
    } else {
        letGo();
    }
    dragged();
}

/// The finger goes on to lead the crocodile.
void HungryCrocBat::dragged() { HungryCrocodileManager::instance->crocodile->lead(touchingFinger().position()); }

void HungryCrocBat::released() { HungryCrocodileManager::instance->crocodile->letGo(); }

void HungryCrocBat::letGo() {
    HungryCrocodileManager::instance->foodComes();
    play(randomOf(HungryCrocodileManager::instance->batSounds));
    auto foods = foodItemHolder->allBelow<HungryCrocFoodItem>();
    batFlyAway();
    for (auto& food : foods) food->fall();
}

/// It sinks under its load.
void HungryCrocBat::struggle() {
    sunk += 0.5f;
    body->get<Animator>()->play("scared");
    punchScale(this, {0.2f, -0.2f}, 0.5f);
}

void HungryCrocBat::batFlyAway() {
    batCollider->setOn(false);
    motion::stopAll(this);
    constexpr float time = 1.1f;  // out of sight before it comes to the bar
    scaleTo(this, 0, time).ease(Ease::quadIn);
    moveBy(this, {position().x < 0 ? -2.5f : 2.5f, 0.7f}, time).then([this] { leave(); });
}

void HungryCrocBat::leave() {
    HungryCrocodileManager::instance->batCount--;
    destroy();
}

// ---- Ice

constexpr float untilNextBite = 1.2f;  ///< if nobody touches anything

/// It drifts past, and goes up and down on the waves. While one is cracked the others wait.
void IceBlock::frame() {
    constexpr float drift = 2.2f, beyond = 3, reach = 1.4f, fromTeeth = 1.7f, half = 2.2f;
    Rect view = mainCamera()->view();
    auto& eater = *HungryCrocodileManager::instance->crocodile;
    Vec2 mouth = eater.eatingPoint->position();
    if (eater.ice == this) {
        float x = mouth.x + (eater.isGoingRight() ? fromTeeth : -fromTeeth);
        object().setPosition({std::clamp(x, view.min.x + half, view.max.x - half), mouth.y});
        if ((patience -= frameSeconds()) < 0) bite();
        return;
    }
    age += frameSeconds();
    object().setPosition({position().x + (eater.ice ? 0 : drift * frameSeconds()), height + 0.12f * std::sin(2.4f * age)});
    object().setTurn(4 * std::sin(1.7f * age));
    if (!eater.ice && std::abs(position().x - mouth.x) < reach) {
        eater.ice = this;
        get<Collider>()->setOn(true);
        patience = untilNextBite;
    }
    if (position().x > view.max.x + beyond) destroy();
}

void IceBlock::bite() {
    auto& game = *HungryCrocodileManager::instance;
    patience = untilNextBite;
    if (game.isEatingAniOn) return;
    game.foodComes();
    play(AudioClip("ice-cracks"), {.overlaps = true});
    game.crocodile->crocodileAnimator->playFrom("snap", 0);
    copyAt(shards, position());
    shake(mainCamera(), {0.12f, 0.08f}, 0.3f);
    auto foods = object().allBelow<HungryCrocFoodItem>();
    if (foods.size() > 1)
        cracks.at(bites++)->show();
    else
        destroy();
    foods.front()->object().setParent(nullptr);
    foods.front()->caught();
}

// ---- Food

void HungryCrocFoodItem::fall() {
    object().setParent(nullptr);
    foodBody->kind = BodyKind::free;
    foodCollider->setOn(true);
    HungryCrocodileManager::instance->crocodile->crocodileAnimator->get<Figure>()->lookAt(this);
}

void HungryCrocFoodItem::contactBegan(Collider& other) {
    auto& game = *HungryCrocodileManager::instance;
    if (other.isTrigger || !foodCollider->isOn()) return;
    if (&other == game.crocodile->crocCollider.get())
        caught();
    else if (&other == game.waterCollider.get()) {
        play(game.waterSplash);
        copyAt(objectTemplate("core/effects/splash"), position());
        destroy();
    } else if (other.get<HungryCrocFoodItem>()) {
        return;
    } else if (game.crocodile->isHelped() && !game.isEatingAniOn) {
        caught();
    } else {
        bounceOff();
    }
}

void HungryCrocFoodItem::caught() {
    auto& game = *HungryCrocodileManager::instance;
    if (game.isEatingAniOn) return;
    game.eatCount = isGiant ? foodsToEat : std::min(game.eatCount + 1, foodsToEat);
    auto& [state, sound, delay] = answers[static_cast<int>(foodType)];
    eaten(state);
    play(game.*sound, {.delay = delay - 1 + game.crocodile->flightTime()});
    if (foodType != FoodItemsTypes::normal) {
        game.isEatingAniOn = true;
        game.crocodile->crocCollider->setOn(false);
    }
    game.fillBarControl();
}

void HungryCrocFoodItem::eaten(const std::string& state) {
    foodCollider->setOn(false);
    foodBody->kind = BodyKind::moved;
    foodBody->speed = {};
    foodBody->spin = 0;
    auto& eater = *HungryCrocodileManager::instance->crocodile;
    throwTo(*this, eater.eatingPoint, eater.flightTime()).then([this, &eater, state] {
        copyAt(objectTemplate("core/effects/success"), eater.eatingPoint->position());
        eater.crocodileAnimator->get<Figure>()->lookAround();
        // What flew for longer than the special food is swallowed along with it.
        if (foodType != FoodItemsTypes::normal || !HungryCrocodileManager::instance->isEatingAniOn)
            eater.crocodileAnimator->play(state);
        destroy();
    });
}

void HungryCrocFoodItem::bounceOff() {
    auto& game = *HungryCrocodileManager::instance;
    if (!game.isEatingAniOn) game.crocodile->crocodileAnimator->play("hit");
    float side = randomInt(0, 2) ? 1 : -1;
    foodBody->push({randomFloat(0.2f, 0.5f) * 30 * side, 18});
    play(game.hitSound);
}

// ---- The crocodile

/// It swims as far as its head is seen on this screen.
void Crocodile::findRoom(float size) {
    constexpr float farthest = 5.4f;  // there are always bats above it
    Rect view = mainCamera()->view();
    crocOffsetLeft = std::max(-farthest, view.min.x + headWidth * size);
    crocOffsetRight = std::min(farthest, view.max.x - headWidth * size);
}

void Crocodile::created() {
    findRoom(object().localScale().y);
    constexpr float firstSeen = 3;  // soon below the first bat
    setPosition({firstSeen, swimDepth});
    body->setLocalScale({-1, 1});
}

void Crocodile::started() { run(arrive()); }

Routine Crocodile::arrive() {
    auto& game = *HungryCrocodileManager::instance;
    crocodileAnimator->play("open");
    play(game.crocodileSound, {.delay = 0.5f});
    co_await seconds(0.3f);
    game.crocodileIsReady();
    isSwimming = true;
}

/// To and fro by itself, and fast to where a finger wants it. There it waits a moment for what falls.
void Crocodile::frame() {
    constexpr float fast = 13, close = 0.05f;
    if (!isSwimming) return;
    leap();
    if (!isHeld && isLed && (patience -= frameSeconds()) < 0) isLed = false;
    float x = position().x,
          goal = isLed         ? ledTo
                 : isGoingLeft ? crocOffsetLeft
                               : crocOffsetRight,
          way = goal - x, speed = isLed ? fast : (crocOffsetRight - crocOffsetLeft) / crocSpeed;
    if (std::abs(way) < close) {
        if (!isLed) turnRound(!isGoingLeft);
        return;
    }
    turnRound(way < 0);
    float step = speed * frameSeconds();
    setPosition({x + std::clamp(way, -step, step), position().y});
}

void Crocodile::turnRound(bool toLeft) {
    if (std::exchange(isGoingLeft, toLeft) == toLeft) return;
    body->setLocalScale({toLeft ? -1.f : 1.f, 1});
    if (!motion::isAnyRunning(body)) punchScale(body, {0, -0.12f}, 0.4f);
}

/// Right below a finger in the sky it leaps as high as that, and dives in again.
void Crocodile::leap() {
    constexpr float time = 0.9f, rested = 1.3f, near = 0.9f, least = 1.5f, highest = 4, steep = 24;
    auto& game = *HungryCrocodileManager::instance;
    leapt += frameSeconds() / time;
    if (leapt >= rested) {
        height = std::min(ledUp - eatingPoint->position().y, highest);
        bool isBelow = isLed && std::abs(ledTo - position().x) < near;
        if (!isBelow || height < least || game.isEatingAniOn || ice) return;
        leapt = 0;
        ledUp = isHeld ? ledUp : swimDepth;  // once for each tap
        copyAt(objectTemplate("core/effects/splash"), Vec2{position().x, -3});
        play(game.waterSplash);
    }
    setPosition({position().x, swimDepth + (isLeaping() ? height * 4 * leapt * (1 - leapt) : 0)});
    float tilt = isLeaping() ? steep * (1 - 2 * leapt) : 0;
    object().setTurn(isGoingLeft ? -tilt : tilt);
}

void Crocodile::lead(Vec2 finger) {
    isLed = isHeld = true;
    ledTo = std::clamp(finger.x, crocOffsetLeft, crocOffsetRight);
    ledUp = finger.y;
}

void Crocodile::letGo() {
    isHeld = false;
    patience = 0.7f;
}

/// Out of a leap it falls back into the water.
void Crocodile::stopSwimming() {
    isSwimming = false;
    leapt = 1;
    object().setTurn(0);
    stopRoutines();
    motion::stopAll(this);
    move(this, {position().x, swimDepth}, 0.4f).ease(Ease::quadIn);
    crocCollider->setOn(false);
}

void River::pressed() {
    if (auto& ice = HungryCrocodileManager::instance->crocodile->ice) return ice->bite();
    dragged();
}

void River::dragged() { HungryCrocodileManager::instance->crocodile->lead(touchingFinger().position()); }

void River::released() { HungryCrocodileManager::instance->crocodile->letGo(); }

/// Its middle, not its head, then lies on its place.
void Crocodile::faceRaft() {
    body->setLocalScale({1, 1});
    body->setLocalPosition({1.2f, 0});
}

/// Somebody rides along, and throws it what falls on its back.
void Crocodile::takeOn(Ref<Rider> rider) {
    rider->object().setParent(seats.at(riders++));
    rider->hopOn();
}

void Crocodile::grow(float share) {
    float size = 1.15f + 0.5f * share;
    scaleTo(this, size, 0.4f).ease(Ease::backOut);
    findRoom(size);
}

void Rider::hopOn() {
    shiftOrder(this, aboard);
    throwTo(*this, object().parent());
}

void CrocAnimationEvent::created() { usual = get<Figure>()->figure; }
void CrocAnimationEvent::burn() { get<Figure>()->figure = hot; }
void CrocAnimationEvent::cool() { get<Figure>()->figure = usual; }

void CrocAnimationEvent::crocAnimationComplete() {
    auto& game = *HungryCrocodileManager::instance;
    game.isEatingAniOn = false;
    if (!game.isGameEnd) game.crocodile->crocCollider->setOn(true);
    cheerAll();
}

// ---- The game

void HungryCrocodileManager::started() {
    SoundManager::instance->stopBgMusic();
    enterWithMusic();
    shuffle(specialFoodItems);
    spawning = run(batSpawn());
}

Routine HungryCrocodileManager::batSpawn() {
    while (batCount < mostBats) {
        if (land() == frozenLand)
            sendIce();
        else if (!isLastLand() || !giant)
            sendBat();
        co_await seconds(2);
    }
}

bool HungryCrocodileManager::isLastLand() const { return land() == lands - 1; }

void HungryCrocodileManager::sendBat() {
    constexpr float higher = 0.55f;  // in each land, as the crocodile grows
    float height = batHeights[randomInt(0, std::size(batHeights))] + higher * static_cast<float>(land());
    Vec2 start = batListHolder->position() + Vec2{0, height};
    constexpr float inView = -2.5f;
    if (!std::exchange(hasSentBat, true)) start.x = inView;  // soon above the open mouth
    auto next = copyAt(bat, start, batListHolder)->get<HungryCrocBat>();
    batCount++;
    next->isGiant = isLastLand();
    next->object().setLocalScale(batSizes[land()]);
    if (next->isGiant) {
        giant = next;
        giant->grip = 3;
    } else
        next->object().setTurn(static_cast<float>(randomInt(-4, 21)));
}

/// The first one lies already where the child looks.
void HungryCrocodileManager::sendIce() {
    auto blocks = findAll<IceBlock>();
    constexpr float apart = 4.6f;
    float x = mainCamera()->view().min.x - 1.5f;
    for (auto& one : blocks) x = std::min(x, one->position().x - apart);
    if (blocks.empty()) x = crocodile->position().x > 0 ? -4.5f : 2;
    auto block = copyAt(ice, Vec2{x, IceBlock::height});
    if (blocks.empty()) block->get<Animator>()->play("appear");
    spread(load[frozenLand], block);
}

void HungryCrocodileManager::foodItemSpawn(Ref<HungryCrocBat> carrier) {
    if (randomInt(0, 5) == 2 && !carrier->isGiant && isFirstTap)
        specialFoodSpawn(carrier);
    else
        normalFoodSpawn(carrier);
}

void HungryCrocodileManager::normalFoodSpawn(Ref<HungryCrocBat> carrier) {
    Ref<Object> holder = carrier->foodItemHolder;
    if (carrier->isGiant) {
        constexpr float size = 1.8f;
        auto cake = copyAt(foodItem, holder->position() - Vec2{0, 0.9f}, holder)->get<HungryCrocFoodItem>();
        cake->object().setLocalScale(size);
        cake->get<Sprite>()->picture = foodImage.back();
        cake->isGiant = true;
        return;
    }
    spread(load[land()], holder);
}

/// Side by side, of what there is in this land.
void HungryCrocodileManager::spread(int count, Ref<Object> holder) {
    constexpr float apart = 1.1f;
    int kinds = static_cast<int>(foodImage.size()) / lands;
    for (int i = 0; i < count; i++) {
        Vec2 beside{apart * holder->scale().x * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0};
        auto& picture = foodImage.at(land() * kinds + randomInt(0, kinds));
        copyAt(foodItem, holder->position() + beside, holder)->get<Sprite>()->picture = picture;
    }
}

void HungryCrocodileManager::specialFoodSpawn(Ref<HungryCrocBat> carrier) {
    Ref<Object> holder = carrier->foodItemHolder;
    copyAt(specialFoodItems.at(specialsSent++ % specialFoodItems.size()), holder->position(), holder);
    carrier->body->figure = specialBat;
}

void HungryCrocodileManager::crocodileIsReady() {
    hintArrow->setShown(!isFirstTap);
    placeHint();
}

void HungryCrocodileManager::foodComes() {
    hintArrow->hide();
    isFirstTap = true;
}

/// The hint stays on the bat or the ice that is nearest to the crocodile, and comes back when the child stands still.
void HungryCrocodileManager::frame() {
    constexpr float patience = 5, untilNewTask = 1.5f;
    bool isStill = standstill.count() > (belly->isOn() ? untilNewTask : patience);
    if (isFirstTap) hintArrow->setShown(isStill && (!isGameEnd || belly->isOn()));
    if (hintArrow->isShown()) placeHint();
}

void HungryCrocodileManager::placeHint() {
    if (belly->isOn()) return hintArrow->setPosition(belly->bounds().middle());
    Ref<Object> nearest;
    auto compare = [&](const auto& all) {
        auto away = [&](const Ref<Object>& one) { return std::abs(one->position().x - crocodile->position().x); };
        for (const Ref<Object> one : all)
            if (!nearest || away(one) < away(nearest)) nearest = one;
    };
    compare(findAll<HungryCrocBat>());
    compare(findAll<IceBlock>());
    if (nearest) hintArrow->setPosition(nearest->position());
}

int HungryCrocodileManager::land() const { return std::min(eatCount * lands / foodsToEat, lands - 1); }

void HungryCrocodileManager::fillBarControl() {
    float share = static_cast<float>(eatCount) / foodsToEat;
    get<Journey>()->getOn(share);
    if (land() > landsSeen) {
        if (landsSeen > 0) hats.at(landsSeen - 1)->hide();
        hats.at(landsSeen)->show();
        crocodile->takeOn(riders.at(landsSeen++));
        if (land() >= frozenLand) batFlyAway();
        for (auto& one : findAll<IceBlock>()) one->destroy();
    }
    number(fillBar->fill, share, 0.5f, [this](float fill) { fillBar->fill = fill; });
    crocodile->grow(share);
    if (eatCount < foodsToEat || std::exchange(isGameEnd, true)) return;
    run(hungryCrocEndGame());
}

/// So full that it comes up on a raft with a belly ache.
Routine HungryCrocodileManager::hungryCrocEndGame() {
    spawning.stop();
    batFlyAway();
    crocodile->stopSwimming();
    co_await seconds(1.8f);
    co_await until([this] { return !isEatingAniOn; });
    co_await move(crocodile, {crocodile->position().x, -10}, 0.6f);
    fillBar->object().parent()->hide();
    lilyRaft->show();
    crocodile->faceRaft();
    scaleTo(crocodile, 1.3f, 0.5f);  // with its cap on it still fits below the sky
    JoinsIn::call();
    co_await seconds(0.5f);
    play(waterSplash);
    copyAt(objectTemplate("core/effects/splash"), Vec2{0, -4});
    co_await move(crocodile, {0, -0.6f}, 0.6f);
    co_await move(crocodile, {0, -2}, 0.4f);
    crocodile->crocodileAnimator->play("full");
    play(happySound);
    belly->setOn(true);
}

void FullBelly::pressed() { HungryCrocodileManager::instance->burp(); }

/// A hiccup, another one, and then all of it at once.
void HungryCrocodileManager::burp() {
    constexpr int last = 3;
    if (++burps == last) {
        belly->setOn(false);
        run(bigBurp());
        return;
    }
    crocodile->crocodileAnimator->playFrom("hiccup", 0);
    play(AudioClip("burp"), {.overlaps = true});
    scaleTo(crocodile, crocodile->object().localScale() * 1.03f, 0.4f).ease(Ease::backOut);
}

/// It blows away even the night.
Routine HungryCrocodileManager::bigBurp() {
    constexpr float breath = 0.6f, gust = 1.7f;
    crocodile->crocodileAnimator->play("burp");
    play(AudioClip("inflate"));
    co_await seconds(breath);
    play(AudioClip("giant-burp"));
    shake(mainCamera(), {0.25f, 0.15f}, gust);
    scaleTo(crocodile, 1.2f, gust);
    for (auto& one : findAll<JoinsIn>()) one->object().getBelow<Animator>()->play("hit");
    fade(night, 0, gust);
    co_await seconds(gust);
    play(laughing);
    crocodile->crocodileAnimator->play("dance");
    SoundManager::instance->stopBgMusic();
    play(crocodileDance);
    after(2, [this] { hush(crocodileDance); });
    gameOver();
}

}  // namespace hungry_crocodile
