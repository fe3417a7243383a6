#include "games/kitchen/pond_animals/pond_animals.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace pond_animals {

using Pond = PondAnimalsGame;

constexpr int inFront = 1000, inBucket = 899;

// ---- Surprises

void CoinRain::enabled() { run(rain()); }

void CoinRain::disabled() { hush(sound); }

Routine CoinRain::rain() {
    co_await seconds(1);
    Pond::instance->angler->figure->play("marvel");
    play(sound, {.loops = true});
    co_await seconds(0.5f);
    play(Pond::instance->coinSound);
    co_await seconds(3.2f);
    hush(sound);
}

/// Where fish lie in the draw list.
void PondSurprise::started() {
    auto fish = object().parent()->get<PondPlace>()->look;
    moveToLayer(this, fish->layer);
    shiftOrder(this, fish->order);
}

void PondSurprise::perform() {
    object().child(0)->get<Animator>()->play("found");
    play(sound, {.delay = soundDelay});
    if (ink) run(burst());
    if (coins) {
        coins->setParent(nullptr);
        coins->show();
    }
}

Routine PondSurprise::burst() {
    co_await seconds(0.4f);
    punch(mainCamera(), {0.7f, 0.3f}, 0.8f);
    ink->object().show();
    ink->play("poof");
    co_await seconds(0.6f);
    ink->object().hide();
}

// ---- What comes up

void PondPlace::started() {
    size = object().localScale();
    below = position();
    collider = get<Collider>();
    thing = object().child(0);
    look = thing->getBelow<Sprite>();
    collider->setOn(false);
    wave->colour.a = 0;
    moveLocal(thing, thing->localPosition() + Vec2{0, 0.05f}, 0.5f).loops(0, Loop::backAndForth);
    chooseThing();
    coming = run(comeUp());
}

/// Half of the time it is a fish.
void PondPlace::chooseThing() {
    auto& pond = *Pond::instance;
    object().setLocalScale(size);
    int drawn = randomInt(0, 20);
    isFish = drawn >= 10;
    isSurprise = drawn < 3;
    thing->setShown(!isSurprise);
    if (isSurprise) {
        surprise = copyAt(randomOf(pond.surprises), position(), this)->get<PondSurprise>();
        stay = PondSurprise::showTime;
    } else {
        showCentred(look, randomOf(isFish ? pond.fishPictures : pond.otherPictures));
        stay = randomFloat(1, 3);
    }
}

Routine PondPlace::comeUp() {
    fade(wave, 1, 0.5f);
    co_await seconds(randomFloat(0.2f, 0.5f));
    collider->setOn(true);
    co_await move(this, above(), 0.5f);
    coming = run(dive());
}

Routine PondPlace::dive() {
    co_await seconds(stay);
    collider->setOn(false);
    fade(wave, 0, 0.5f);
    co_await move(this, below, 0.5f);
    if (isLeaving) co_return object().destroy();
    if (isSurprise) surprise->destroy();
    chooseThing();
    co_await seconds(randomFloat(0.5f, 1));
    coming = run(comeUp());
}

void PondPlace::pressed() {
    play(Pond::instance->touchSound);
    collider->setOn(false);
    coming.stop();
    motion::stopAll(this);
    if (isSurprise) {
        setPosition(above());
        surprise->perform();
        coming = run(dive());
    } else {
        run(jumpIntoBucket());
    }
}

void PondPlace::leave() {
    isLeaving = true;
    if (!coming.isRunning()) return;  // on its way to the bucket, or back
    coming.stop();
    motion::stopAll(this);
    stay = 0;
    coming = run(dive());
}

Routine PondPlace::jumpIntoBucket() {
    Ref<Pond> pond = Pond::instance;
    Vec2 bucket = pond->bucket->position();
    look->order += inFront;
    scaleTo(this, object().localScale() * 0.5f, 1);
    play(pond->jumpSound);
    fade(wave, 0, 0.5f);
    co_await jump(this, bucket + Vec2{0, 2}, 0.5f, 1, 0.5f).ease(Ease::linear);
    look->order -= inFront;
    if (isFish) play(pond->fishSound);
    co_await move(this, bucket, 0.5f).ease(Ease::linear);
    if (isLeaving) co_return object().destroy();
    if (isFish)
        stayInBucket();
    else
        co_await flyBack();
}

void PondPlace::stayInBucket() {
    Pond::instance->keepInBucket(look->picture);
    setPosition(below);
    chooseThing();
    coming = run(comeUp());
    Pond::instance->countFish();  // after the last one no place is left
}

/// The bucket does not like it, and throws it back into the pond.
Routine PondPlace::flyBack() {
    Ref<Pond> pond = Pond::instance;
    play(pond->thudSound);
    shake(pond->bucket, {0.25f, 0.12f}, 1);
    scaleTo(this, object().localScale() * 2, 0.5f);
    co_await move(this, pond->bucket->position() + Vec2{0, 2}, 0.5f);
    look->order += inFront;
    co_await turnBy(this, 360, 0.5f).ease(Ease::linear);
    play(pond->jumpSound);
    co_await move(this, below + Vec2{0, 1.5f}, 0.5f);
    copyAt(pond->splash, wave->position());
    if (!isLeaving) pond->angler->figure->play("splashed");
    play(pond->splashSound);
    play(pond->bubblesSound);
    look->order -= inFront;
    stay = 0;
    coming = run(dive());
}

// ---- The angler

void Angler::created() { figure = object().child(0)->get<Animator>(); }

void Angler::pressed() {
    playInBetween(*this, figure, "giggle");
    run(laugh());
}

Routine Angler::laugh() {
    Ref<Pond> pond = Pond::instance;
    playClick();
    co_await seconds(0.3f);
    play(pond->laughSound);
    co_await seconds(1);
    hush(pond->laughSound);
    play(pond->gladSound);
}

// ---- The game

void Pond::started() { beginGame(); }

void Pond::countFish() {
    fillBar->fill = static_cast<float>(++fishCount) / static_cast<float>(enough);
    angler->figure->play("happy");
    if (fishCount < enough) return;
    still.emplace(GameManager::instance->worldLock);
    run(splashAbout());
}

/// Three side by side, the later ones behind and a little higher.
void Pond::keepInBucket(const Picture& fish) {
    constexpr int inRow = 3;
    constexpr float apart = 0.62f, rim = 1.3f, higher = 0.2f, size = 0.55f;
    int index = static_cast<int>(caught.size()), row = index / inRow;
    auto place = createObject("Caught", bucket);
    float side = static_cast<float>(index % inRow - 1);
    place->setLocalPosition({side * apart + (row % 2 ? 0.15f : -0.15f), rim + higher * static_cast<float>(row)});
    place->setLocalScale(size);
    auto sprite = createObject("Fish", place)->add<Sprite>();
    sprite->layer = Layer("Character");
    sprite->order = inBucket - index;
    showCentred(sprite, fish);
    punchScale(place, {0.2f, 0.2f}, 0.5f);
    caught.push_back(sprite);
}

/// The bucket is too small for so many friends: all leap back into the pond, and Dovar after them.
Routine Pond::splashAbout() {
    constexpr int behind = 6;
    constexpr float backRow = -0.5f, frontRow = -3.05f;
    constexpr float places[enough] = {-5.9f, -4.2f, -2.5f, 2.7f, 4.4f, 6, -5.1f, -2.7f, 2.7f, 5.1f};
    for (auto& place : findAll<PondPlace>()) place->leave();
    shake(bucket, {0.2f, 0.1f}, 1);
    co_await seconds(0.6f);
    gameOver();
    for (int i = 0; i < static_cast<int>(caught.size()); i++) {
        auto& fish = caught[i];
        Ref<Object> place = fish->object().parent();
        place->setParent(nullptr);
        fish->layer = Layer(i < behind ? "Objects" : "Character");
        fish->order = 10;
        scaleTo(place, 1, 0.7f);
        leapIntoPond(place, {places[i], i < behind ? backRow : frontRow}, 1.5f);
        co_await seconds(0.12f);
    }
    moveToLayer(angler, Layer("Character"));
    shiftOrder(angler, 10);
    scaleTo(angler, 1.4f, 0.8f);
    leapIntoPond(angler, {0, -4.9f}, 1);
    co_await seconds(0.8f);
    angler->figure->play("dance");
}

void Pond::leapIntoPond(Ref<Object> who, Vec2 place, float height) {
    play(jumpSound);
    jump(who, place, height, 1, 0.8f).then([this, who, place] {
        copyAt(splash, place);
        play(splashSound);
        jump(who, place, 0.7f, 1, 0.8f).loops(0);
    });
}

HelpingHand::Move Pond::nextMove() {
    std::vector<Ref<Object>> fish;
    for (auto& place : findAll<PondPlace>())
        if (place->isFishInReach()) fish.push_back(place);
    return {help->keepTo(fish)};
}

}  // namespace pond_animals
