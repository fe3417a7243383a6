#include "games/kitchen/pond_animals/pond_animals.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace pond_animals {

using Pond = PondAnimalsGame;

/// The places of the sounds in `audioClips`.
enum Sound { jumps, thudInBucket, touched, splashes, fishAtBucket, bubblesUp, bunnyLaughs, bunnyIsDone, coins, soundCount };

constexpr int inFront = 1000, inBucket = 899;

// ---- Surprises

void CoinRain::enabled() {
    after(1, &CoinRain::playAudio);
    after(1.5f, &CoinRain::playCoinSound);
    after(4.7f, &CoinRain::offAudio);
}

void CoinRain::playAudio() {
    Pond::instance->bunny->animator->play("bunny money");
    play(audioClip, {.loops = true});
}

void CoinRain::offAudio() { hush(audioClip); }

void CoinRain::playCoinSound() { Pond::instance->play(coins); }

/// Where fish lie in the draw list.
void PondSurprise::started() {
    auto fish = object().parent()->get<PondPlace>()->sp;
    moveToLayer(this, fish->layer);
    shiftOrder(this, fish->order);
}

void PondSurprise::onTap() {
    if (animator) {
        after(0.4f, &PondSurprise::playAnim);
        after(1, &PondSurprise::deactivateAnimator);
    }
    if (audioClip) run(playAudio());
    object().child(0)->get<Animator>()->play("found");
    if (particleCoin) {
        particleCoin->setParent(nullptr);
        particleCoin->show();
    }
}

Routine PondSurprise::playAudio() {
    co_await seconds(audioPlayDelay);
    play(audioClip);
}

void PondSurprise::playAnim() {
    punch(mainCamera(), {0.7f, 0.3f}, 0.8f);
    animator->object().show();
    animator->play("black hole poof");
}

void PondSurprise::deactivateAnimator() { animator->object().hide(); }

// ---- What comes up

void PondPlace::started() {
    defaultScale = object().localScale();
    startPlace = position();
    bucketPlace = Pond::instance->bucket;
    collider = get<Collider>();
    child = object().child(0);
    sp = child->getBelow<Sprite>();
    collider->setOn(false);
    wave->colour.a = 0;
    fishObjectSpawn();
    fishMove();
    floatInPlace();
}

/// Half of the time it is a fish.
void PondPlace::fishObjectSpawn() {
    auto& pond = *Pond::instance;
    object().setLocalScale(defaultScale);
    int drawn = randomInt(0, 20);
    isFish = drawn >= 10;
    isPrefab = drawn < 3;
    child->setShown(!isPrefab);
    if (isPrefab) {
        constexpr int catfish = 2;
        int item = 0;
        do item = randomInt(0, static_cast<int>(pond.itemTemplates.size()));
        while (catFishWillNotCome && item == catfish);
        previousObjectItem = copyAt(pond.itemTemplates[item], parents->position(), parents)->get<PondSurprise>();
        holdTime = previousObjectItem->animationTime;
    } else {
        showCentred(sp, randomOf(isFish ? pond.fishPictures : pond.otherPictures));
        holdTime = randomFloat(1, 3);
    }
}

void PondPlace::fishMove() {
    fade(wave, 1, 0.5f);
    moveBy(this, {0, 2}, 0.5f).after(randomFloat(0.2f, 0.5f)).onStart([this] { collider->setOn(true); }).then([this] {
        resetWave();
    });
}

void PondPlace::resetWave() {
    moveBy(this, {0, -2}, 0.5f)
        .after(holdTime)
        .onStart([this] {
            collider->setOn(false);
            fade(wave, 0, 0.5f);
        })
        .then([this] {
            changing.stop();
            changing = run(fishChangeDelay());
        });
}

Routine PondPlace::fishChangeDelay() {
    if (isPrefab) previousObjectItem->destroy();
    fishObjectSpawn();
    co_await seconds(randomFloat(0.5f, 1));
    fishMove();
}

void PondPlace::floatInPlace() { moveLocal(child, child->localPosition() + Vec2{0, 0.05f}, 0.5f).loops(0, Loop::backAndForth); }

void PondPlace::pressed() {
    if (GameManager::instance->worldLock) return;
    Pond::instance->play(touched);
    collider->setOn(false);
    motion::stopAll(this);
    if (isPrefab) {
        object().setLocalPosition({object().localPosition().x, waveUpPos});
        previousObjectItem->onTap();
        resetWave();
    } else
        run(jumpIntoBucket());
}

void PondPlace::leave() {
    motion::stopAll(wave);
    motion::fade(wave, 0, 0.3f);
    object().destroy();
}

Routine PondPlace::jumpIntoBucket() {
    auto& pond = *Pond::instance;
    sp->order += inFront;
    scaleTo(this, object().localScale() * 0.5f, 1);
    pond.play(jumps);
    fade(wave, 0, 0.5f);
    co_await jump(this, bucketPlace->position() + Vec2{0, 2}, 0.5f, 1, 0.5f).ease(Ease::linear);
    sp->order -= inFront;
    if (isFish) Pond::instance->play(fishAtBucket);
    co_await move(this, bucketPlace->position(), 0.5f).ease(Ease::linear);
    if (isFish)
        stayInBucket();
    else
        co_await flyBack();
}

void PondPlace::stayInBucket() {
    Pond::instance->keepInBucket(sp->picture);
    setPosition(startPlace);
    fishObjectSpawn();
    fishMove();
    Pond::instance->fishFillBar();  // after the last one no place is left
}

/// The bucket does not like it, and throws it back into the pond.
Routine PondPlace::flyBack() {
    Ref<Pond> pond = Pond::instance;
    pond->play(thudInBucket);
    shake(bucketPlace, {0.25f, 0.12f}, 1);
    scaleTo(this, object().localScale() * 2, 0.5f);
    co_await move(this, bucketPlace->position() + Vec2{0, 2}, 0.5f);
    sp->order += inFront;
    co_await turnBy(this, 360, 0.5f).ease(Ease::linear);
    pond->play(jumps);
    co_await move(this, startPlace + Vec2{0, 1.5f}, 0.5f);
    copyAt(particle, wave->position());
    pond->bunny->animator->play("bunny water");
    pond->play(splashes);
    pond->play(bubblesUp);
    sp->order -= inFront;
    holdTime = 0;
    resetWave();
}

// ---- The bunny

void BunnyTap::created() { animator = object().child(0)->get<Animator>(); }

void BunnyTap::pressed() {
    animator->play("bunny touch");
    run(soundPlay());
}

Routine BunnyTap::soundPlay() {
    Ref<Pond> pond = Pond::instance;
    SoundManager::instance->playButtonSound();
    co_await seconds(0.3f);
    pond->play(bunnyLaughs);
    co_await seconds(1);
    hush(pond->audioClips[bunnyLaughs]);
    pond->play(bunnyIsDone);
}

// ---- The game

void Pond::started() { enterWithMusic(); }

void Pond::fishFillBar() {
    if (GameManager::instance->worldLock) return;  // the bar is full already
    fillBar->fill = static_cast<float>(++fishCount) / mostCount;
    bunny->animator->play("happy");
    if (fishCount < 10) return;
    GameManager::instance->worldLock = true;
    fishCount = 0;
    run(splashAbout());
}

/// Three side by side, the later ones behind and a little higher.
void Pond::keepInBucket(const Picture& fish) {
    if (GameManager::instance->worldLock) return;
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
    constexpr float places[] = {-5.9f, -4.2f, -2.5f, 2.7f, 4.4f, 6, -5.1f, -2.7f, 2.7f, 5.1f};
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
    moveToLayer(bunny, Layer("Character"));
    shiftOrder(bunny, 10);
    scaleTo(bunny, 1.4f, 0.8f);
    leapIntoPond(bunny, {0, -4.9f}, 1);
    co_await seconds(0.8f);
    bunny->animator->play("dance");
}

void Pond::leapIntoPond(Ref<Object> who, Vec2 place, float height) {
    play(jumps);
    jump(who, place, height, 1, 0.8f).then([this, who, place] {
        copyAt(splash, place);
        play(splashes);
        jump(who, place, 0.7f, 1, 0.8f).loops(0);
    });
}

HelpingHand::Move Pond::nextMove() {
    std::vector<Ref<Object>> fish;
    for (auto& place : findAll<PondPlace>())
        if (place->isFishInReach()) fish.push_back(place);
    return {help->keepTo(fish)};
}

void Pond::play(int sound) const { ::play(audioClips[sound]); }

std::string Pond::mistakeInScene() const { return audioClips.size() == soundCount ? "" : "the pond needs nine sounds"; }

}  // namespace pond_animals
