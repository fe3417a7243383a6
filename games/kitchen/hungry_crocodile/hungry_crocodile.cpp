#include "games/kitchen/hungry_crocodile/hungry_crocodile.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace hungry_crocodile {

constexpr int foodsToEat = 20, mostBats = 30;
constexpr float batHeights[] = {0.2f, 0.15f, 0.1f, 0, -0.3f, -0.45f, -0.6f, -0.65f};  ///< above and below their start
constexpr float batWay = 40, aboveTheSky = 10;
constexpr float swimDepth = -5.35f;
constexpr float headWidth = 2.4f;  ///< from its middle to the end of the snout

namespace {

/// What the crocodile does with each kind of food, and when that is heard.
struct Answer {
    const char* state;
    AudioClip HungryCrocodileGame::*sound;
    float delay;
};
constexpr Answer answers[] = {{"eat", &HungryCrocodileGame::swallow, 1},
                              {"chilli", &HungryCrocodileGame::chilli, 1.7f},
                              {"bubble_gum", &HungryCrocodileGame::bubbleGum, 1.5f},
                              {"teeth", &HungryCrocodileGame::nut, 1},
                              {"soap", &HungryCrocodileGame::soap, 1}};

}  // namespace

// ---- Bats

void HungryCrocBat::created() { HungryCrocodileGame::instance->batFlyAway.listen(this, &HungryCrocBat::batFlyAway); }

void HungryCrocBat::batMovement() {
    auto& game = *HungryCrocodileGame::instance;
    game.foodItemSpawn(this);
    moveLocal(this, {batWay, object().localPosition().y}, game.batSpeed).after(1.5f).ease(Ease::linear).then([this] { leave(); });
}

void HungryCrocBat::pressed() {
    auto& game = *HungryCrocodileGame::instance;
    game.batTapped();
    play(game.batSound);
    auto food = foodItemHolder->getBelow<CrocodileFood>();
    batFlyAway();
    if (food) food->fall();
}

void HungryCrocBat::batFlyAway() {
    batCollider->setOn(false);
    motion::stopAll(this);
    move(this, {position().x + 3, aboveTheSky}, 5).then([this] { leave(); });
}

void HungryCrocBat::leave() {
    HungryCrocodileGame::instance->batCount--;
    destroy();
}

// ---- Food

void CrocodileFood::fall() {
    object().setParent(nullptr);
    foodBody->kind = BodyKind::free;
    foodCollider->setOn(true);
    HungryCrocodileGame::instance->crocodile->crocodile->get<Figure>()->lookAt(this);
}

void CrocodileFood::contactBegan(Collider& other) {
    auto& game = *HungryCrocodileGame::instance;
    if (other.isTrigger || !foodCollider->isOn()) return;
    if (&other == game.crocodile->crocCollider.get())
        caught();
    else if (&other == game.waterCollider.get()) {
        play(game.waterSplash);
        copyAt(objectTemplate("core/effects/splash"), position());
        destroy();
    } else if (!other.get<CrocodileFood>())
        bounceOff();
}

void CrocodileFood::caught() {
    auto& game = *HungryCrocodileGame::instance;
    if (game.isEatingAniOn) return;
    game.eatCount++;
    auto& [state, sound, delay] = answers[static_cast<int>(foodType)];
    eaten(state);
    play(game.*sound, {.delay = delay});
    if (foodType != FoodItemsTypes::normal) {
        game.isEatingAniOn = true;
        game.crocodile->crocCollider->setOn(false);
    }
    game.fillBarControl();
}

void CrocodileFood::eaten(const std::string& state) {
    foodCollider->setOn(false);
    foodBody->kind = BodyKind::moved;
    foodBody->speed = {};
    foodBody->spin = 0;
    Vec2 from = position();
    number(0, 1, 1, [this, from](float share) {
        Vec2 arc{0, 1.6f * share * (1 - share) * 4};
        setPosition(mix(from, HungryCrocodileGame::instance->crocodile->eatingPoint->position(), share) + arc);
    }).then([this, state] {
        auto& eater = *HungryCrocodileGame::instance->crocodile;
        copyAt(objectTemplate("core/effects/success"), eater.eatingPoint->position());
        eater.crocodile->get<Figure>()->lookAround();
        eater.crocodile->play(state);
        destroy();
    });
}

void CrocodileFood::bounceOff() {
    auto& game = *HungryCrocodileGame::instance;
    if (!game.isEatingAniOn) game.crocodile->crocodile->play("hit");
    float side = randomInt(0, 2) ? 1 : -1;
    foodBody->push({randomFloat(0.2f, 0.5f) * 30 * side, 18});
    play(game.hitSound);
}

// ---- The crocodile

/// It swims as far as its head is seen on this screen.
void Crocodile::created() {
    Rect view = mainCamera()->view();
    bool isWide = screenWidth() / screenHeight > 2;
    crocOffsetLeft = std::max(isWide ? -9.f : -6.5f, view.min.x + headWidth);
    crocOffsetRight = std::min(isWide ? 10.f : 7.5f, view.max.x - headWidth);
    setPosition({crocOffsetRight, position().y});
    body->setLocalScale({-1, 1});
}

void Crocodile::started() { run(arrive()); }

Routine Crocodile::arrive() {
    auto& game = *HungryCrocodileGame::instance;
    co_await seconds(0.6f);
    co_await move(this, {position().x, swimDepth}, 0.5f);
    co_await seconds(1);
    crocodile->play("open");
    play(game.crocodileSound, {.delay = 0.5f});
    co_await seconds(0.5f);
    game.crocodileIsReady();
    co_await crocodileMovement();
}

Routine Crocodile::crocodileMovement() {
    for (;;) {
        co_await swimTo(crocOffsetLeft);
        co_await swimTo(crocOffsetRight);
    }
}

Routine Crocodile::swimTo(float x) {
    scaleTo(body, {x < position().x ? -1.f : 1.f, 1}, 0.3f);
    co_await move(this, {x, position().y}, crocSpeed).ease(Ease::linear);
}

void Crocodile::stopSwimming() {
    stopRoutines();
    motion::stopAll(this);
    crocCollider->setOn(false);
}

/// Its middle, not its head, then lies on its place.
void Crocodile::faceRaft() {
    body->setLocalScale({1, 1});
    body->setLocalPosition({1.2f, 0});
}

void Crocodile::grow(float share) { scaleTo(this, 1 + 0.2f * share, 0.4f).ease(Ease::backOut); }

void CrocAnimationEvent::created() { usual = get<Figure>()->figure; }
void CrocAnimationEvent::burn() { get<Figure>()->figure = hot; }
void CrocAnimationEvent::cool() { get<Figure>()->figure = usual; }

void CrocAnimationEvent::crocAnimationComplete() {
    auto& game = *HungryCrocodileGame::instance;
    game.isEatingAniOn = false;
    if (!game.isGameEnd) game.crocodile->crocCollider->setOn(true);
    cheerAll();
}

// ---- The game

void HungryCrocodileGame::started() {
    enterWithMusic();
    spawning = run(batSpawn());
}

Routine HungryCrocodileGame::batSpawn() {
    while (batCount < mostBats) {
        Vec2 start = bats->position() + Vec2{0, batHeights[randomInt(0, std::size(batHeights))]};
        copyAt(bat, start, bats)->setTurn(static_cast<float>(randomInt(-4, 21)));
        batCount++;
        co_await seconds(2);
    }
}

void HungryCrocodileGame::foodItemSpawn(Ref<HungryCrocBat> carrier) {
    if (randomInt(0, 5) == 2)
        specialFoodSpawn(carrier);
    else
        normalFoodSpawn(carrier);
}

void HungryCrocodileGame::normalFoodSpawn(Ref<HungryCrocBat> carrier) {
    Ref<Object> holder = carrier->foodItemHolder;
    copyAt(foodItem, holder->position(), holder)->get<Sprite>()->picture = randomOf(foodPictures);
}

void HungryCrocodileGame::specialFoodSpawn(Ref<HungryCrocBat> carrier) {
    Ref<Object> holder = carrier->foodItemHolder;
    copyAt(randomOf(specialFoodItems), holder->position(), holder);
    carrier->body->figure = specialBat;
}

void HungryCrocodileGame::crocodileIsReady() { isReady = true; }

void HungryCrocodileGame::batTapped() {
    hintArrow->hide();
    isFirstTap = true;
}

/// The hint stays on the bat that is nearest to the crocodile. When the child knows how to do it and stands still, it comes back
/// for those whose food would be caught.
void HungryCrocodileGame::frame() {
    constexpr float patience = 5;
    bool isStill = standstill.count() > patience;
    constexpr float mouth = 1.5f;  // what is let go within that ends in it
    Ref<HungryCrocBat> nearest;
    auto away = [&](Ref<HungryCrocBat> one) { return std::abs(one->position().x - crocodile->position().x); };
    for (auto& one : findAll<HungryCrocBat>())
        if (one->batCollider->isOn() && (!nearest || away(one) < away(nearest))) nearest = one;
    bool isWanted = isFirstTap ? isStill && nearest && away(nearest) < mouth : isReady;
    hintArrow->setShown(isWanted && !isGameEnd && nearest);
    if (nearest) hintArrow->setPosition(nearest->position());
}

void HungryCrocodileGame::fillBarControl() {
    float share = static_cast<float>(eatCount) / foodsToEat;
    number(fillBar->fill, share, 0.5f, [this](float fill) { fillBar->fill = fill; });
    crocodile->grow(share);
    if (eatCount < foodsToEat || std::exchange(isGameEnd, true)) return;
    run(hungryCrocEndGame());
}

Routine HungryCrocodileGame::hungryCrocEndGame() {
    spawning.stop();
    batFlyAway();
    crocodile->stopSwimming();
    co_await seconds(2);
    co_await until([this] { return !isEatingAniOn; });
    crocodile->crocodile->play("happy");
    play(happySound);
    co_await seconds(2);
    co_await move(crocodile, {0, -10}, 1);
    lilyRaft->show();
    crocodile->faceRaft();
    co_await seconds(2);
    play(waterSplash);
    copyAt(objectTemplate("core/effects/splash"), Vec2{0, -4});
    co_await move(crocodile, {0, 0}, 1);
    play(laughing);
    co_await move(crocodile, {0, -2}, 1);
    crocodile->crocodile->play("dance");
    JoinsIn::call();
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    SoundManager::instance->stopMusic();
    play(crocodileDance);
    co_await seconds(4);
    hush(crocodileDance);
    gameOver();
}

}  // namespace hungry_crocodile
