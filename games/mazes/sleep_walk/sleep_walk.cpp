#include "games/mazes/sleep_walk/sleep_walk.h"

#include <numbers>

#include "core/helpers/centred.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace sleep_walk {

constexpr Vec2 middleOfCloud{2.15f, 2.48f};  // of a thought, as it lies on its object
constexpr float leapTime = 0.6f;             // onto what carries him

void SleepWalkSceneManager::started() {
    enterGame();
    dropSuccess.listen(this, &SleepWalkSceneManager::remember);  // before the road, which then asks for the next piece
    instantiateCharacter();
    play(snoringSound, {.loops = true, .overlaps = true});
    run(startCameraFollow());
    SoundManager::instance->playBackgroundMusic(bgSound, true);
}

void SleepWalkSceneManager::animateTuvo(Movement movement) {
    constexpr std::array names{"Idle", "Walk", "Obstacle", "Correct", "Falling"};
    tuvoAnimator->play(names.at(movement));
}

void SleepWalkSceneManager::setOut(float delay) {
    bool isFirstStep = !levelChanged && !isOnTheWay;
    isOnTheWay = true;
    if (isFirstStep) play(walkEffectSound, {.delay = delay});
    springs = level->dropItems;
}

void SleepWalkSceneManager::frame() {
    WalkGameManager::frame();
    leadCompanions();
    constexpr float ahead = 0.5f;
    std::erase_if(springs, [this](const Ref<WalkHole>& hole) {
        if (hole->position().x > tuvoCharacter->position().x + ahead) return false;
        mount(*hole);
        return true;
    });
    ride();
}

/// What has filled a hole leaps out below his feet and carries him on. He sleeps on.
void SleepWalkSceneManager::mount(WalkHole& hole) {
    constexpr int behindHim = 11;
    constexpr float size = 1.9f;
    if (steed) steed->destroy();
    auto& thing = hole.hollows.front();
    thing->order = behindHim;
    steed = &thing->object();
    steed->setParent(tuvoCharacter);
    scaleTo(steed, size, leapTime);
    steedsHole = steed->localPosition();
    seatBefore = tuvoAnimator->object().localPosition();
    ridden = 0;
    copy(stardust, steed);
    auto known = std::ranges::find(gaits, thing->picture, &Gait::thing);
    gait = known == gaits.end() ? Gait{.sound = tossSound} : *known;
    play(gait.sound, {.overlaps = true});
}

/// First both leap, then they go on as that thing does.
void SleepWalkSceneManager::ride() {
    constexpr Vec2 below{0, 1.8f}, seat{0, 2.7f};
    constexpr float steedLeaps = 1.2f, heLeaps = 1;
    if (!steed) return;
    if (level->missing()) return halt();  // his head makes room for the dream
    ridden += frameSeconds();
    float share = std::min(ridden / leapTime, 1.f), leap = 4 * share * (1 - share);
    float wave = std::sin(std::max(ridden - leapTime, 0.f) * std::numbers::pi_v<float> / gait.seconds);
    float hops = gait.high * std::abs(wave);
    steed->setLocalPosition(mix(steedsHole, below, share) + Vec2{0, steedLeaps * leap + hops});
    tuvoAnimator->object().setLocalPosition(mix(seatBefore, seat, share) + Vec2{0, heLeaps * leap + hops});
    steed->setLocalTurn(gait.tilt * wave);
    tuvoAnimator->object().setLocalTurn(gait.tilt * wave);
}

void SleepWalkSceneManager::halt() {
    if (!steed) return;
    copyAt(objectTemplate("core/effects/puff"), steed->position());
    steed->destroy();
    steed = nullptr;
    tuvoAnimator->object().setLocalTurn(0);
    moveLocal(tuvoAnimator, {0, 0}, 0.25f).ease(Ease::quadIn);
}

// ---- Whoever comes along

void SleepingNeighbour::pressed() {
    if (std::exchange(isOnTheWay, true)) return;
    dynamic_cast<SleepWalkSceneManager&>(*WalkGameManager::instance).takeAlong(&object());
}

void SleepWalkSceneManager::takeAlong(Ref<Object> sleeper) {
    constexpr int beforeHouses = 5;
    sleeper->setParent(nullptr);
    shiftOrder(sleeper, beforeHouses);
    companions.push_back({sleeper, sleeper->position()});
    copyAt(objectTemplate("core/effects/hearts"), sleeper->position() + Vec2{0, 1.5f});
    play(walkEffectSound, {.overlaps = true});
}

/// In his track, with little hops.
void SleepWalkSceneManager::leadCompanions() {
    constexpr float apart = 2.1f, fastest = 8, high = 0.3f, hop = 1.3f, road = 18;
    Vec2 now = tuvoCharacter->position();
    bool isFalling = std::abs(now.y - lastPlace.y) > 2 * std::abs(now.x - lastPlace.x);
    lastPlace = now;
    if (!isFalling && !isInTrack) {  // they land beside each other, too
        track.begin(now);
        track.cameFrom(now - Vec2{road, 0}, road);
    }
    isInTrack = !isFalling;
    if (isFalling) return;
    track.goTo(now);
    for (size_t i = 0; i < companions.size(); i++) {
        auto& one = companions[i];
        Vec2 before = one.place;
        one.place = towards(before, track.behind(apart * static_cast<float>(i + 1)), fastest * frameSeconds());
        one.way += distance(before, one.place);
        one.who->setPosition(one.place + Vec2{0, high * std::abs(std::sin(one.way * std::numbers::pi_v<float> / hop))});
    }
}

/// Side by side beside his bed.
void SleepWalkSceneManager::putToBed() {
    constexpr float first = 2.7f, apart = 1.8f;
    for (size_t i = 0; i < companions.size(); i++)
        jump(companions[i].who, bed->position() + Vec2{first + apart * static_cast<float>(i), 0.1f}, 1, 2, 1.3f);
    companions.clear();
}

void SleepWalkSceneManager::onGameEnd() { run(goToBed()); }

void SleepWalkSceneManager::remember() {
    Picture thing = level->missing();
    std::erase(found, thing);
    found.push_back(thing);
    for (auto& hole : level->dropItems)
        for (auto& filled : hole->hollows)
            if (filled->picture == thing) dreamOf(thing, filled->object().position());
}

/// It rises out of its hole to where he dreams.
void SleepWalkSceneManager::dreamOf(const Picture& thing, Vec2 from) {
    constexpr int inFront = 70;
    auto rising = createObject("Dreamt");
    rising->setPosition(from);
    auto look = rising->add<Sprite>();
    look->picture = thing;
    look->order = inFront;
    scaleTo(rising, 0.6f, 0.8f);
    jump(rising, tuvoAnimator->get<Figure>()->point("hat") + Vec2{0.6f, 1}, 1, 1, 0.8f).then([this, rising] {
        copyAt(objectTemplate("core/effects/hearts"), rising->position());
        play(dreamSound, {.overlaps = true});
        rising->destroy();
    });
}

/// Nobody is woken: the night ends without confetti.
Routine SleepWalkSceneManager::goToBed() {
    waitToFollow = true;
    putToBed();
    constexpr float near = 3.9f;
    move(camera(), bed->position() + Vec2{2.6f, 2.4f}, 1.5f).ease(Ease::sineInOut);
    zoomTo(mainCamera(), near, 1.5f).ease(Ease::sineInOut);
    scaleTo(tuvoCharacter, tuvoCharacter->localScale() * 0.8f, 1.5f);
    co_await jump(tuvoCharacter, bed->position() + Vec2{0, 0.5f}, 1.2f, 2, 1.5f);
    tuvoCharacter->hide();
    for (Object* thing : bed->children()) thing->show();
    co_await seconds(0.4f);
    co_await run(dream());
    co_await run(playInDream());
    WalkGameManager::onGameEnd();
    if (auto confetti = findObject("Confetti")) confetti->destroy();
    co_await seconds(1.5f);
    hush(snoringSound);
}

// ---- Dreams

/// He plays with all that has mended his road.
Routine SleepWalkSceneManager::dream() {
    constexpr float size = 1.15f;
    lastDream->show();
    Vec2 large = lastDream->localScale();
    lastDream->setLocalScale(0);
    co_await scaleTo(lastDream, large, 0.6f).ease(Ease::backOut);
    for (size_t i = 0; i < std::min(toys.size(), found.size()); i++) {
        showWhole(toys[i]->child(0)->get<Sprite>(), found[found.size() - 1 - i], size);
        toys[i]->setLocalScale(0);
        scaleTo(toys[i], 1, 0.35f).ease(Ease::backOut);
        play(dreamSound, {.overlaps = true});
        co_await seconds(0.3f);
    }
}

/// The view goes into his dream, where no bed is, and each toy dances once it is touched.
Routine SleepWalkSceneManager::playInDream() {
    constexpr Vec2 middle{2.1f, 2.25f};
    after(0.6f, [this] { bed->hide(); });
    move(camera(), lastDream->position() + middle * lastDream->localScale(), 1).ease(Ease::sineInOut);
    co_await zoomTo(mainCamera(), sizeToShow(mainCamera(), {3.3f, 1.8f}), 1).ease(Ease::sineInOut);
    std::function<void(Ref<Object>)> dance = [this](Ref<Object> toy) {
        constexpr float high = 0.25f, large = 1.15f;
        play(dreamSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/hearts"), toy->position())->setLocalScale(0.5f);
        scaleTo(toy, large, 0.3f).ease(Ease::backOut);
        turnTo(toy, 12, 0.4f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        jump(toy, toy->position(), high, 2, 0.8f);
    };
    auto dancing = run(touchEach->go(toys, dance));
    co_await dancing;
    co_await seconds(1);
}

void TuvoDream::frame() {
    constexpr float size = 1.9f;
    Picture now = WalkGameManager::instance->level->missing();
    if (now == missing) return;
    missing = now;
    if (now) showWhole(dream, now, size, middleOfCloud);
    if (!isGone) swell();
}

/// Nothing is missing on the way to the next hole, and he dreams of nothing.
void TuvoDream::swell() {
    motion::stopAll(this);
    if (missing) object().setLocalScale(0.7f);
    scaleTo(this, missing ? 1 : 0, 0.4f).ease(missing ? Ease::backOut : Ease::backIn);
}

void TuvoDream::pressed() {
    if (std::exchange(isGone, true)) return;
    play(burst, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), dream->object().position());
    motion::stopAll(this);
    object().setLocalScale(0);
    after(0.8f, [this] {
        isGone = false;
        swell();
    });
}

void FallingWater::started() {
    for (Object* child : object().children()) childs.push_back(child);
    topPos = childs.front()->localPosition();
    bottomPos = childs.back()->localPosition();
}

void FallingWater::frame() {
    if (dirY == 0) return;
    for (auto& child : childs) {
        Vec2 up = turned({0, 1}, child->localTurn());
        child->setLocalPosition(child->localPosition() + up * (speedY * dirY * frameSeconds()));
        if (child->localPosition().y < bottomPos.y) child->setLocalPosition(topPos);
    }
}

}  // namespace sleep_walk
