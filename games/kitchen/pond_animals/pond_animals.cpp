#include "games/kitchen/pond_animals/pond_animals.h"

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace pond_animals {

using Pond = SceneManagerFindHiddenAnimalInPond;

/// The places of the sounds in `audioClips`.
enum Sound { jumps, thudInBucket, touched, splashes, fishAtBucket, bubblesUp, bunnyLaughs, bunnyIsDone, coins, soundCount };

constexpr int inFront = 1000, inBucket = 899;
constexpr size_t freedAtOnce = 3;  ///< fish that a touch lets out of the bucket
constexpr Colour nightWater{0.55f, 0.5f, 0.85f};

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

void PondSurprise::onTapPrefab() {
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
    defaultPos = position();
    bucketPos = Pond::instance->bucket;
    objCollider = get<Collider>();
    child = object().child(0);
    sp = child->getBelow<Sprite>();
    objCollider->setOn(false);
    wave->colour.a = 0;
    fishObjectSpawn();
    fishMove();
    floatInPlace();
}

/// Half of the time it is a fish, and always if there is no other. The fuller the bucket, the larger they are.
void PondPlace::fishObjectSpawn() {
    auto& pond = *Pond::instance;
    constexpr int firstFish = 10;
    bool isAnyThere = std::ranges::any_of(findAll<PondPlace>(), [this](auto& one) { return one != this && one->isFish; });
    int drawn = randomInt(isAnyThere && !pond.areFishMany() ? 0 : firstFish, 20);
    isFish = drawn >= firstFish;
    isPrefab = drawn < 3;
    child->setShown(!isPrefab);
    object().setLocalScale(defaultScale * (isPrefab ? 1.05f : 1.15f + 0.2f * pond.fillBar->fill));
    if (isPrefab) {
        constexpr int catfish = 2;
        int item = 0;
        do item = randomInt(0, static_cast<int>(pond.itemPrefab.size()));
        while (catFishWillNotCome && item == catfish);
        previousObjectItem = copyAt(pond.itemPrefab[item], parents->position(), parents)->get<PondSurprise>();
        holdTime = previousObjectItem->animationTime;
    } else {
        showCentred(sp, isFish ? pond.nextFish(*this) : randomOf(pond.otherImage));
        holdTime = randomFloat(1, 3) + (pond.areFishMany() ? 2.f : 0.f);
    }
}

void PondPlace::fishMove() {
    fade(wave, 1, 0.5f);
    moveBy(this, {0, 2}, 0.5f).after(randomFloat(0.2f, 0.5f)).onStart([this] { objCollider->setOn(true); }).then([this] {
        resetWave();
    });
}

void PondPlace::resetWave() {
    moveBy(this, {0, -2}, 0.5f)
        .after(holdTime)
        .onStart([this] {
            objCollider->setOn(false);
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
    if (GameManager::instance->disableClickOnScreen) return;
    Pond::instance->play(touched);
    objCollider->setOn(false);
    motion::stopAll(this);
    if (isPrefab) {
        object().setLocalPosition({object().localPosition().x, waveUpPos});
        previousObjectItem->onTapPrefab();
        resetWave();
        return;
    }
    hook();
    Pond::instance->bunny->animator->play("heave");
}

void PondPlace::hook() {
    isHooked = true;
    hookedFor = 0;
    objCollider->setOn(false);
    motion::stopAll(this);
    sp->order += inFront;
    fade(wave, 0, 0.5f);
}

/// It hangs on the line, and the child pulls it out while it tugs.
void PondPlace::dragged() {
    if (!isHooked) return;
    constexpr float heavy = 7, tug = 0.22f, apart = 1.9f, braced = 0.25f;
    auto& pond = *Pond::instance;
    Vec2 away{randomFloat(-tug, tug), randomFloat(-tug, 0)};
    auto follow = [](PondPlace& who, Vec2 to) {
        who.setPosition(mix(who.position(), to, std::min(1.f, heavy * frameSeconds())));
    };
    follow(*this, touchingFinger().position() + away);
    hookedFor += frameSeconds();
    if (isFish && pond.areFishStrong() && hookedFor > braced) pond.bunny->skiAfter(position());
    if (isFish && pond.areFishMany()) biteAlong();
    auto& line = pond.hugeFish->line;
    line->object().show();
    line->points = {pond.bunny->animator->get<Figure>()->point("hand_r"), position() + Vec2{0, 0.6f}};
    for (Vec2 last = position(); auto& one : behind) {
        follow(*one, last + apart * (one->position() - last).direction());
        last = one->position();
        line->points.push_back(last);
    }
}

/// Each fish that the first one passes wants to come along.
void PondPlace::biteAlong() {
    constexpr float near = 1.5f;
    auto& pond = *Pond::instance;
    Vec2 finger = touchingFinger().position();
    for (auto& other : findAll<PondPlace>()) {
        bool hasRoom = pond.fishCount + static_cast<int>(behind.size()) < 8;
        if (!hasRoom || !other->isFishInReach() || distance(other->position(), finger) > near) continue;
        pond.play(touched);
        other->hook();
        behind.push_back(other);
    }
}

void PondPlace::released() {
    constexpr float apart = 0.3f;
    if (!std::exchange(isHooked, false)) return;
    Pond::instance->hugeFish->line->object().hide();
    Pond::instance->bunny->hopBack();
    sp->order -= inFront;
    run(jumpIntoBucket());
    for (float wait = apart; auto& one : std::exchange(behind, {})) {
        one->isHooked = false;
        one->sp->order -= inFront;
        one->after(wait, [one] { one->run(one->jumpIntoBucket()); });
        wait += apart;
    }
}

void PondPlace::duck() {
    if (isHooked || !objCollider->isOn()) return;
    motion::stopAll(this);
    objCollider->setOn(false);
    fade(wave, 0, 0.3f);
    move(this, defaultPos, 0.4f).then([this] {
        changing.stop();
        changing = run(fishChangeDelay());
    });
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
    co_await jump(this, bucketPos->position() + Vec2{0, 2}, 0.5f, 1, 0.5f).ease(Ease::linear);
    sp->order -= inFront;
    if (isFish) Pond::instance->play(fishAtBucket);
    co_await move(this, bucketPos->position(), 0.5f).ease(Ease::linear);
    if (isFish)
        stayInBucket();
    else
        co_await flyBack();
}

void PondPlace::stayInBucket() {
    Pond::instance->keepInBucket(sp->picture);
    Pond::instance->thankFor(sp->picture);
    setPosition(defaultPos);
    fishObjectSpawn();
    fishMove();
    Pond::instance->fishFillBar();  // after the last one no place is left
}

/// The bucket does not like it, and throws it onto Dovar's head. Each thing is another joke there. Then somebody in the pond
/// wears it, as long as there is a bare head.
Routine PondPlace::flyBack() {
    Ref<Pond> pond = Pond::instance;
    pond->play(thudInBucket);
    shake(bucketPos, {0.25f, 0.12f}, 1);
    scaleTo(this, object().localScale() * 2, 0.5f);
    co_await move(this, bucketPos->position() + Vec2{0, 2}, 0.5f);
    sp->order += inFront;
    turnBy(this, 360, 0.5f).ease(Ease::linear);
    co_await jump(this, pond->bunny->animator->get<Figure>()->point("hat") + Vec2{0, 0.2f}, 0.4f, 1, 0.5f);
    auto& joke = pond->jokeOf(sp->picture);
    pond->bunny->animator->play(joke.state);
    ::play(joke.sound);
    if (joke.effect) copyAt(joke.effect, position());
    if (joke.leap > 0) {
        jump(this, position(), joke.leap, 1, 1);
        jump(pond->bunny, pond->bunny->position(), joke.leap, 1, 1);
    }
    co_await seconds(1.2f);
    pond->play(jumps);
    if (auto head = pond->bareHead()) {
        child->hide();
        pond->putOn(head, sp->picture, position());
    }
    co_await move(this, defaultPos + Vec2{0, 1.5f}, 0.5f);
    copyAt(particle, wave->position());
    pond->bunny->animator->play("bunny water");
    pond->play(splashes);
    pond->play(bubblesUp);
    sp->order -= inFront;
    holdTime = 0;
    resetWave();
}

// ---- The last fish

void HugeFish::comeUp() {
    for (auto& place : findAll<PondPlace>()) place->leave();
    object().show();
    run(rise());
}

Routine HugeFish::rise() {
    constexpr float depth = 4;
    auto& pond = *Pond::instance;
    Vec2 place = position();
    object().setPosition(place - Vec2{0, depth});
    jump(pond.bucket, bucketsPlace, 0.6f, 1, 0.5f);
    jump(pond.bunny, dovarsPlace, 0.6f, 1, 0.5f);
    pond.bunny->animator->play("scared");
    pond.play(bubblesUp);
    copyAt(pond.splash, place);
    co_await move(this, place, 0.9f).ease(Ease::backOut);
    pond.bunny->animator->play("heave");
    line->object().show();
    get<Collider>()->setOn(true);
    pond.help->hurry();
}

void HugeFish::lateFrame() {
    line->points = {Pond::instance->bunny->animator->get<Figure>()->point("hand_r"), fish->point("mouth")};
}

/// It comes a little further each time.
void HugeFish::pressed() {
    constexpr float perPull = 0.45f;
    auto& pond = *Pond::instance;
    pond.play(touched);
    pond.play(splashes);
    copyAt(pond.splash, position());
    pond.bunny->animator->playFrom("heave", 0);
    fish->get<Animator>()->play("scared");
    if (pulls < static_cast<int>(helpers.size())) {
        auto helper = helpers[pulls];
        jump(helper, onPier.at(pulls), 2, 1, 0.6f);
        if (auto lily = helper->child("Lily")) lily->hide();
        pond.play(jumps);
    }
    moveBy(this, {0, perPull}, 0.4f).ease(Ease::backOut);
    if (++pulls <= static_cast<int>(helpers.size())) return;
    get<Collider>()->setOn(false);
    run(leapOut());
}

/// Out of the water, and back with a splash that leaves nobody dry.
Routine HugeFish::leapOut() {
    constexpr Vec2 middle{0, -3.8f};
    constexpr int inFrontOfBucket = 1000;
    auto& pond = *Pond::instance;
    line->object().hide();
    fish->get<Animator>()->play("laugh");
    shiftOrder(this, inFrontOfBucket);
    turnTo(this, 0, 1.2f);
    pond.play(jumps);
    co_await jump(this, middle, 1.6f, 1, 1.2f);  // below all faces on the pier
    shiftOrder(this, -inFrontOfBucket);
    fish->get<Animator>()->play("idle");
    pond.play(splashes);
    for (float x : {-3.5f, 0.f, 3.5f}) copyAt(pond.splash, Vec2{x, -3})->setLocalScale(1.8f);
    punch(mainCamera(), {0, 0.4f}, 0.8f);
    pond.bunny->animator->play("bunny water");
    pond.fishFillBar();
}

// ---- The bunny

void BunnyTap::created() { animator = object().child(0)->get<Animator>(); }

void BunnyTap::started() { onPier = position(); }

void BunnyTap::skiAfter(Vec2 fish) {
    constexpr float rope = 3.5f, water = -3.1f, slow = 7, spray = 0.2f, near = 1.4f;
    if (!std::exchange(isSkiing, true)) {
        motion::stopAll(this);
        animator->play("hang");
        object().child("Lily")->show();
        scaleTo(this, near, 0.4f);
        every(spray, spray, &BunnyTap::splash);
        Pond::instance->play(splashes);
    }
    for (auto& place : findAll<PondPlace>()) place->duck();
    float side = position().x < fish.x ? -rope : rope;
    setPosition(mix(position(), {fish.x + side, water}, std::min(1.f, slow * frameSeconds())));
}

void BunnyTap::splash() {
    if (position().y < 0) copyAt(Pond::instance->splash, position())->setLocalScale(0.6f);
}

void BunnyTap::hopBack() {
    if (!std::exchange(isSkiing, false)) return;
    stopCalls(&BunnyTap::splash);
    object().child("Lily")->hide();
    animator->play("happy");
    scaleTo(this, 1, 0.6f);
    jump(this, onPier, 1.5f, 1, 0.6f);
}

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

void Pond::started() {
    enterWithMusic();
    wishAnew();
}

/// If possible one that can be caught at once.
void Pond::wishAnew() {
    constexpr float size = 1.6f;
    constexpr Vec2 middleOfCloud{-1.43f, 1.65f};
    std::vector<Picture> others;
    for (auto& place : findAll<PondPlace>())
        if (place->isFishInReach() && place->sp->picture != wish) others.push_back(place->sp->picture);
    if (others.empty()) std::ranges::copy_if(fishImage, std::back_inserter(others), [this](auto& fish) { return fish != wish; });
    wish = randomOf(others);
    showWhole(wished, wish, size, middleOfCloud);
    punchScale(bubble, {0.25f, 0.25f}, 0.5f);
}

/// The one that Dovar dreams of, unless it is in another place already.
Picture Pond::nextFish(const PondPlace& at) const {
    bool isThere = std::ranges::any_of(findAll<PondPlace>(),
                                       [&](auto& one) { return one.get() != &at && one->isFish && one->sp->picture == wish; });
    return isThere ? randomOf(fishImage) : wish;
}

/// Each fish is welcome, and that one most of all.
void Pond::thankFor(const Picture& fish) {
    if (fish != wish) return;
    play(bunnyIsDone);
    copyAt(objectTemplate("core/effects/hearts"), bunny->position() + Vec2{0, 3});
    wishAnew();
}

void Pond::fishFillBar() {
    if (GameManager::instance->disableClickOnScreen) return;  // the bar is full already
    fillBar->fill = static_cast<float>(++fishCount) / mostCount;
    get<Journey>()->getOn(fillBar->fill);
    for (auto& part : water) tint(part, mix(Colour(), nightWater, fillBar->fill), 1);
    bunny->animator->play("happy");
    if (fishCount == 9) {
        bubble->hide();
        return hugeFish->comeUp();
    }
    if (fishCount < 10) return;
    GameManager::instance->disableClickOnScreen = true;
    fishCount = 0;
    run(splashAbout());
}

Ref<Object> Pond::bareHead() const {
    Rect view = mainCamera()->view();
    auto isBare = [&](auto& head) { return head->children().empty() && view.holds(head->position()); };
    auto head = std::ranges::find_if(heads, isBare);
    return head == heads.end() ? Ref<Object>() : *head;
}

void Pond::putOn(Ref<Object> head, const Picture& thing, Vec2 from) {
    constexpr float size = 0.62f, flight = 0.8f;
    auto worn = createObject("Worn", head);
    auto sprite = worn->add<Sprite>();
    sprite->layer = Layer("Objects");
    sprite->order = inFront;
    showCentred(sprite, thing);
    worn->setPosition(from);
    scaleTo(worn, size, flight);
    jump(worn, head->position(), 1, 1, flight).then([this, worn] {
        play(bunnyIsDone);
        punchScale(worn, {0.2f, -0.2f}, 0.4f);
    });
}

/// Three side by side, the later ones behind and a little higher.
void Pond::keepInBucket(const Picture& fish) {
    if (GameManager::instance->disableClickOnScreen) return;
    constexpr int inRow = 3;
    constexpr float apart = 0.62f, rim = 1.2f, higher = 0.12f, size = 0.55f;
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

/// The bucket is too small for so many friends: at each touch some leap back into the pond, and on and on in a long wave. Dovar
/// rides the huge one.
Routine Pond::splashAbout() {
    constexpr float row = -4.7f;
    shake(bucket, {0.2f, 0.1f}, 1);
    co_await seconds(0.6f);
    help->hurry();
    std::vector<Ref<Object>> onlyBucket(1, bucket);
    for (size_t free = 0; free < caught.size(); free += freedAtOnce) {
        auto letSomeOut = [this, free](const Ref<Object>&) { run(setFree(free)); };
        auto waiting = run(get<TouchEach>()->go(onlyBucket, letSomeOut));
        co_await waiting;
        co_await seconds(0.35f);
    }
    jump(bucket, {5.4f, row}, 0.5f, 1, 0.5f).then([this] {
        copyAt(splash, bucket->position());
        bucket->hide();
    });
    constexpr Vec2 back{-0.9f, 3.8f};
    jump(bunny, hugeFish->position() + back, 2, 1, 0.7f).then([this] {
        bunny->object().setParent(hugeFish);
        leapIntoPond(hugeFish, hugeFish->position(), 0.5f, 1);
    });
    co_await seconds(0.8f);
    bunny->animator->play("dance");
    co_await seconds(1.6f);
    gameOver();
}

Routine Pond::setFree(size_t from) {
    constexpr float row = -4.7f, edge = 1.1f, wave = 1.5f, small = 0.75f;
    constexpr int before = 19;  // the huge one, and behind the front waves
    Rect view = mainCamera()->view();
    float first = view.min.x + edge, apart = (view.size().x - 2 * edge) / static_cast<float>(caught.size() - 1);
    shake(bucket, {0.2f, 0.1f}, 0.4f);
    for (size_t i = from; i < std::min(from + freedAtOnce, caught.size()); i++) {
        auto& fish = caught[i];
        Ref<Object> place = fish->object().parent();
        place->setParent(nullptr);
        fish->order = before;
        scaleTo(place, small, 0.7f);
        leapIntoPond(place, {first + apart * static_cast<float>(i), row}, 1.5f, wave);
        co_await seconds(0.1f);
    }
}

void Pond::leapIntoPond(Ref<Object> who, Vec2 place, float height, float heightThere) {
    play(jumps);
    jump(who, place, height, 1, 0.8f).then([this, who, place, heightThere] {
        copyAt(splash, place);
        play(splashes);
        jump(who, place, heightThere, 1, 0.5f + 0.3f * heightThere).loops(0);
    });
}

HelpingHand::Move Pond::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    if (hugeFish->object().isActive() && hugeFish->get<Collider>()->isOn()) return {hugeFish};
    std::vector<Ref<Object>> fish;
    for (auto& place : findAll<PondPlace>())
        if (place->isFishInReach()) fish.insert(place->sp->picture == wish ? fish.begin() : fish.end(), place);
    return {help->keepTo(fish)};
}

void Pond::play(int sound) const { ::play(audioClips[sound]); }

const Pond::Joke& Pond::jokeOf(const Picture& thing) const {
    return jokes.at(std::ranges::find(otherImage, thing) - otherImage.begin());
}

std::string Pond::mistakeInScene() const {
    if (audioClips.size() != soundCount) return "the pond needs nine sounds";
    return jokes.size() == otherImage.size() ? "" : "each thing that is no fish needs its joke";
}

}  // namespace pond_animals
