#include "games/kitchen/hungry_crocodile/hungry_crocodile.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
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
                              {"gum", &HungryCrocodileGame::bubbleGum, 1.5f},
                              {"teeth", &HungryCrocodileGame::nut, 1},
                              {"soap", &HungryCrocodileGame::soap, 1}};

}  // namespace

// ---- Bats

void FoodBat::created() { HungryCrocodileGame::instance->flyAway.listen(this, &FoodBat::flyAway); }

void FoodBat::started() {
    auto& game = *HungryCrocodileGame::instance;
    game.giveFood(this);
    moveLocal(this, {batWay, object().localPosition().y}, game.crossing).after(1.5f).ease(Ease::linear).then([this] { leave(); });
}

void FoodBat::pressed() {
    auto& game = *HungryCrocodileGame::instance;
    game.batTapped();
    play(game.batSound);
    auto food = holder->getBelow<CrocodileFood>();
    flyAway();
    if (food) food->fall();
}

void FoodBat::flyAway() {
    get<Collider>()->setOn(false);
    motion::stopAll(this);
    move(this, {position().x + 9, aboveTheSky}, 5).then([this] { leave(); });
}

void FoodBat::leave() {
    HungryCrocodileGame::instance->batCount--;
    destroy();
}

// ---- Food

void CrocodileFood::fall() {
    object().setParent(nullptr);
    get<Body>()->kind = BodyKind::free;
    get<Collider>()->setOn(true);
    HungryCrocodileGame::instance->crocodile->animator->get<Figure>()->lookAt(this);
}

void CrocodileFood::contactBegan(Collider& other) {
    auto& game = *HungryCrocodileGame::instance;
    if (other.isTrigger || !get<Collider>()->isOn()) return;
    if (&other == game.crocodile->get<Collider>().get())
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
    if (game.isBusyEating) return;
    game.eatCount++;
    auto& [state, sound, delay] = answers[static_cast<int>(kind)];
    eaten(state);
    play(game.*sound, {.delay = delay});
    if (kind != FoodKind::normal) {
        game.isBusyEating = true;
        game.crocodile->get<Collider>()->setOn(false);
    }
    game.eatenOne();
}

void CrocodileFood::eaten(const std::string& state) {
    get<Collider>()->setOn(false);
    get<Body>()->kind = BodyKind::moved;
    get<Body>()->speed = {};
    get<Body>()->spin = 0;
    Vec2 from = position();
    number(0, 1, 1, [this, from](float share) {
        Vec2 arc{0, 1.6f * share * (1 - share) * 4};
        setPosition(mix(from, HungryCrocodileGame::instance->crocodile->mouth->position(), share) + arc);
    }).then([this, state] {
        auto& eater = *HungryCrocodileGame::instance->crocodile;
        copyAt(objectTemplate("core/effects/success"), eater.mouth->position());
        eater.animator->get<Figure>()->lookAround();
        eater.animator->playAnew(state);
        destroy();
    });
}

void CrocodileFood::bounceOff() {
    auto& game = *HungryCrocodileGame::instance;
    if (!game.isBusyEating && !game.isOver) game.crocodile->animator->playAnew("hit");
    float side = randomInt(0, 2) ? 1 : -1;
    get<Body>()->push({randomFloat(0.2f, 0.5f) * 30 * side, 18});
    play(game.hitSound);
}

// ---- The crocodile

void Crocodile::created() {
    setPosition({endOfSwim(1), position().y});
    body->setLocalScale({-1, 1});
}

/// As far as its head is seen on this screen.
float Crocodile::endOfSwim(float side) const {
    Rect view = mainCamera()->view();
    bool isWide = screenWidth() / screenHeight > 2;
    if (side < 0) return std::max(isWide ? -9.f : -6.5f, view.min.x + headWidth);
    return std::min(isWide ? 10.f : 7.5f, view.max.x - headWidth);
}

void Crocodile::started() { run(arrive()); }

Routine Crocodile::arrive() {
    auto& game = *HungryCrocodileGame::instance;
    co_await seconds(0.6f);
    co_await move(this, {position().x, swimDepth}, 0.5f);
    co_await seconds(1);
    animator->play("open");
    play(game.crocodileSound, {.delay = 0.5f});
    co_await seconds(0.5f);
    game.isReady = true;
    co_await swim();
}

Routine Crocodile::swim() {
    for (;;) {
        co_await swimTo(-1);
        co_await swimTo(1);
    }
}

/// Wherever the screen is folded meanwhile, it is seen.
Routine Crocodile::swimTo(float side) {
    scaleTo(body, {side, 1}, 0.3f);
    while (position().x != endOfSwim(side)) {
        float left = endOfSwim(-1), right = endOfSwim(1), step = side * (right - left) / lap * frameSeconds();
        setPosition({std::clamp(position().x + step, left, right), position().y});
        co_await nextFrame();
    }
}

void Crocodile::stopSwimming() {
    stopRoutines();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
}

/// Its middle, not its head, then lies on its place.
void Crocodile::faceRaft() {
    body->setLocalScale({1, 1});
    body->setLocalPosition({1.2f, 0});
}

void Crocodile::grow(float share) { scaleTo(this, 1 + 0.2f * share, 0.4f).ease(Ease::backOut); }

void CrocodileFace::created() { usual = get<Figure>()->figure; }

/// What it eats is not interrupted.
void CrocodileFace::pressed() {
    play(HungryCrocodileGame::instance->laughing);
    if (get<Animator>()->state() == "open") get<Animator>()->play("tickled");
}

void CrocodileFace::burn() { get<Figure>()->figure = hot; }
void CrocodileFace::cool() { get<Figure>()->figure = usual; }

void CrocodileFace::doneEating() {
    auto& game = *HungryCrocodileGame::instance;
    game.isBusyEating = false;
    if (!game.isOver) game.crocodile->get<Collider>()->setOn(true);
    cheerAll();
}

// ---- The game

void HungryCrocodileGame::started() {
    beginGame();
    spawning = run(sendBats());
}

Routine HungryCrocodileGame::sendBats() {
    while (batCount < mostBats) {
        Vec2 start = bats->position() + Vec2{0, batHeights[randomInt(0, std::size(batHeights))]};
        copyAt(bat, start, bats)->setTurn(static_cast<float>(randomInt(-4, 21)));
        batCount++;
        co_await seconds(2);
    }
}

/// One bat of five carries something special, and looks like it.
void HungryCrocodileGame::giveFood(Ref<FoodBat> bat) {
    Ref<Object> holder = bat->holder;
    if (randomInt(0, 5) == 0) {
        copyAt(randomOf(specialFoods), holder->position(), holder);
        bat->body->figure = specialBat;
    } else {
        copyAt(foodItem, holder->position(), holder)->get<Sprite>()->picture = randomOf(foodPictures);
    }
}

void HungryCrocodileGame::batTapped() {
    hintArrow->hide();
    hasTapped = true;
}

/// The hint stays on the bat that is nearest to the crocodile. When the child knows how to do it and stands still, it comes back
/// for those whose food would be caught.
void HungryCrocodileGame::frame() {
    constexpr float patience = 5;
    bool isStill = standstill.count() > patience;
    constexpr float mouth = 1.5f;  // what is let go within that ends in it
    Ref<FoodBat> nearest;
    auto away = [&](Ref<FoodBat> one) { return std::abs(one->position().x - crocodile->position().x); };
    for (auto& one : findAll<FoodBat>())
        if (one->get<Collider>()->isOn() && (!nearest || away(one) < away(nearest))) nearest = one;
    bool isWanted = hasTapped ? isStill && nearest && away(nearest) < mouth : isReady;
    hintArrow->setShown(isWanted && !isOver && nearest);
    if (nearest) hintArrow->setPosition(nearest->position());
}

void HungryCrocodileGame::eatenOne() {
    float share = static_cast<float>(eatCount) / foodsToEat;
    number(fillBar->fill, share, 0.5f, [this](float fill) { fillBar->fill = fill; });
    crocodile->grow(share);
    Journey::getAllOn(share);
    if (eatCount < foodsToEat || std::exchange(isOver, true)) return;
    run(lastDance());
}

Routine HungryCrocodileGame::lastDance() {
    spawning.stop();
    flyAway();
    crocodile->stopSwimming();
    co_await seconds(2);
    co_await until([this] { return !isBusyEating; });
    crocodile->animator->play("happy");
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
    crocodile->animator->play("dance");
    JoinsIn::call();
    SoundManager::instance->stopMusic();
    gameOver(run(danceOnRaft()));
}

Routine HungryCrocodileGame::danceOnRaft() {
    play(crocodileDance);
    co_await seconds(4);
    hush(crocodileDance);
}

}  // namespace hungry_crocodile
