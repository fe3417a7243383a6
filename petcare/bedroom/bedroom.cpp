/*
 * Brings a pet to bed and wakes it to a reward. Each of the four things to tap flips its entry in
 * `has` and reports to `changed`, the curtain only by day; that starts `sleep` once all needs are
 * met, or calls `wake` when one is undone. Two routines take turns: `ask` shows what is missing
 * while the pet is awake, `sleep` leads through the night, and each change from one to the other
 * stops the one before. From `isMorning` until `resetForNextSleep` no tap can wake the pet any
 * more.
 */
#include "petcare/bedroom/bedroom.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "petcare/board/board.h"
#include "petcare/shop/shop.h"

namespace bedroom {

constexpr Vec2 pulledUp{0, 1.05f};
constexpr float nightDepth = 0.5f;

void Bedroom::started() {
    PetRoom::started();
    for (auto& collider : baby->object().allBelow<Collider>()) collider->setOn(false);
    // Read before anything moves the blanket, as `pullBlanket` reckons both places from it.
    blanketDownPlace = blanket->localPosition();
    isDay = randomInt(0, 10) % 2 == 0;
    setDay(0);
    help->next = [this] { return nextMove(); };
    help->takeTime();  // first the pet shows what it needs
    asking = run(ask(true));
}

void Bedroom::frame() {
    bool isSeen = !PetShop::instance->isShopOpen;
    snore->setShown(isSleeping && !isMorning && isSeen);
    dreamAnim->setShown(isDreaming && isSeen);
    if (!isPointerPressed() || isPointerOverInterface() || collidersAt(pointer().position()).empty()) return;
    // This is what `ask` waits for after the pet has cried.
    isTapped = true;
    if (buddy->state() == "Sleep") buddy->play("idle");  // it sleeps lightly
}

void Bedroom::giveWayToShop(bool isOpen) {
    PetRoom::giveWayToShop(isOpen);
    if (isOpen) isTapped = true;  // it asks again when the shop is shut
}

// ---- What the child does

bool Bedroom::isHasty(int thing) {
    constexpr double pause = 0.5;
    // The times start at -1, so a tap at second 0 is already a full second late and counts.
    double before = tappedAt.at(thing), now = gameSeconds();
    // A refused tap does not renew the time. Of taps at 1.0, 1.3 and 1.6 seconds the second is
    // refused and the third counts, 0.6 after the first.
    if (now - before < pause) return true;
    tappedAt.at(thing) = now;
    return false;
}

void Bedroom::blanketTap() {
    if (isHasty(0)) return;
    count(0, 3);
    play(blanketSound);
    pullBlanket(!has[isBlanketUp]);
    // `pullBlanket` has already turned the entry, so this says true when the blanket is now down.
    // The other taps follow the same order.
    changed(!has[isBlanketUp]);
}

void Bedroom::pullBlanket(bool isUp) {
    has[isBlanketUp] = isUp;
    moveLocal(blanket, isUp ? blanketDownPlace + pulledUp : blanketDownPlace, 0.5f);
}

void Bedroom::merryGoRoundTap() {
    if (isHasty(1)) return;
    count(1, 3);
    has[isPlayingMerryGoRound] = !has[isPlayingMerryGoRound];
    merryGoRound->play(has[isPlayingMerryGoRound] ? "turn" : "still");
    setTune(has[isPlayingMerryGoRound]);
    changed(!has[isPlayingMerryGoRound]);
}

/// The lullaby rests while the merry-go-round plays.
void Bedroom::setTune(bool isOn) {
    // Without a change nothing happens, so `resetForNextSleep` can switch the tune off without
    // starting the lullaby again.
    if (std::exchange(isTuneOn, isOn) == isOn) return;
    auto tune = merryGoRound->get<AudioSource>();
    if (isOn) {
        SoundManager::instance->stopMusic();
        SoundManager::instance->playOn(tune);
    } else {
        tune->stop();
        SoundManager::instance->playMusic(music, true);
    }
}

void Bedroom::lampTap() {
    if (isHasty(2)) return;
    count(2, 3);
    play(switchSound);
    has[isLightOff] = !has[isLightOff];
    setLight(0.3f);
    changed(!has[isLightOff]);
}

void Bedroom::curtainTap() {
    if (isHasty(3)) return;
    count(3, 3);
    play(curtainSound);
    has[isCurtainClose] = !has[isCurtainClose];
    curtain->play(has[isCurtainClose] ? "shut" : "open");
    setLight(1);
    // By night the curtain is no need: it neither puts the pet to sleep nor wakes it, and only the
    // wind changes.
    if (isDay) return changed(!has[isCurtainClose]);
    nightWind->setShown(!has[isCurtainClose]);
}

void Bedroom::changed(bool isUndone) {
    if (isMorning) return;
    if (isSleeping && isUndone) return wake();
    if (isSleeping) return;
    baby->play("go_to_sleep");
    if (!canSleep()) return;
    // After a reward the old routine still waits five seconds and then starts `ask`. If the pet is
    // put to bed in that time, it would otherwise begin to ask in its sleep.
    sleeping.stop();
    sleeping = run(sleep());
}

void Bedroom::skyTap() {
    if (has[isCurtainClose]) return curtainTap();
    play(boingSound);
    for (auto& body : {sun, moon}) {
        // Ends a swing still under way, so that quick taps do not pile up turns.
        motion::finishAll(body);
        // The three turns follow each other by their delays: out until 0.3, across until 0.9, back
        // to the middle at 1.2 seconds.
        turnTo(body, 25, 0.3f).ease(Ease::linear);
        turnTo(body, -25, 0.6f).after(0.3f).ease(Ease::linear);
        turnTo(body, 0, 0.3f).after(0.9f).ease(Ease::linear);
    }
}

void Bedroom::buddyTap() {
    if (buddy->state() == "tap") return;
    play(boingSound);
    buddy->play("tap");
    // What it does next is decided when the time is up, since the pet may have fallen asleep or
    // woken meanwhile.
    after(1.9f, [this] { buddy->play(isSleeping && !isMorning ? "Sleep" : "idle"); });
}

// ---- Light

void Bedroom::setDay(float seconds) {
    fade(nightScene, isDay ? 0 : 1, seconds);
    fade(sun, isDay ? 1 : 0, seconds);
    fade(moon, isDay ? 0 : 1, seconds);
    setLight(seconds);
}

void Bedroom::setLight(float seconds) {
    // True by night or behind closed curtains. The lamp has no part in it; it only decides about
    // `darkness` below.
    bool isDark = isMet(isCurtainClose);
    fade(nightBg, isDark ? 1 : 0, seconds);
    fade(darkness, isDark && has[isLightOff] ? nightDepth : 0, seconds);
    lampGlow->setShown(!has[isLightOff]);
    lamp->setShown(has[isLightOff]);
}

// ---- What the pet does

bool Bedroom::canSleep() const {
    return !isSleeping && isMet(isBlanketUp) && isMet(isLightOff) && isMet(isPlayingMerryGoRound) && isMet(isCurtainClose);
}

// Stops at the curtain without asking about it, so the answer is `isCurtainClose` even when
// nothing is missing. Callers therefore ask `isMet` once more.
int Bedroom::nextNeed() const {
    int need = isBlanketUp;
    while (need < isCurtainClose && isMet(need)) need++;
    return need;
}

HelpingHand::Move Bedroom::nextMove() const {
    if (isSleeping || !isFree() || isMet(nextNeed())) return {};
    // `needed` has to hold one object for each `Need`, in that order; `at` throws on a shorter
    // list.
    return {needed.at(nextNeed()), nullptr};
}

/// Shows what it needs, then cries for it until the child does something.
Routine Bedroom::ask(bool isNormalFlow) {
    static const std::array<std::string, 4> signs{"shiver", "go_to_sleep", "cry", "go_to_sleep"};
    while (true) {
        // In the normal flow the pet shows its sign after 3 seconds and cries 2 seconds later.
        // After `wake` it cries after 0.3 seconds without a sign, and the hand is hurried.
        co_await seconds(isNormalFlow ? 3 : 0.3f);
        if (!isNormalFlow) help->hurry();
        co_await until([this] { return isFree(); });
        int need = nextNeed();
        if (isNormalFlow && !isMet(need)) {
            baby->play(signs.at(need));
            co_await seconds(2);
        }
        if (!isMet(need)) {
            // Forgets taps from before the crying; only a later one ends the wait below.
            isTapped = false;
            baby->play("cry");
        }
        co_await until([this] { return isTapped; });
        isTapped = false;
    }
}

bool Bedroom::isFree() const { return !isCovered() && !ColouringBoard::isAnyOpen(); }

void Bedroom::wake() {
    isSleeping = false;
    sleeping.stop();
    isDreaming = false;
    buddy->play("idle");
    baby->play("go_to_sleep");
    // The handle is about to be replaced, so a routine still running has to be stopped through it
    // first.
    asking.stop();
    asking = run(ask(false));
}

Routine Bedroom::sleep() {
    // Set before the first wait, so that `canSleep` refuses a second start.
    isSleeping = true;
    asking.stop();
    co_await seconds(1);
    count(4, 4);
    baby->play("sleep");
    buddy->play("Sleep");
    nightWind->setShown(!isDay && !has[isCurtainClose]);
    dream();
    co_await seconds(5);
    count(5, 2);
    isDreaming = false;
    co_await seconds(2);
    count(6, 4);
    dream();
    baby->play("dream");
    co_await seconds(5);
    count(7, 2);
    isDreaming = false;
    co_await seconds(2);
    count(8, 2);
    // Morning comes after 1 + 5 + 2 + 5 + 2 = 15 seconds. From here on `changed` returns at once,
    // so a lamp switched on costs no reward.
    isDay = isMorning = true;
    // Opens only a closed curtain; one that stood open all night does not move.
    if (std::exchange(has[isCurtainClose], false)) curtain->play("open");
    nightWind->hide();
    setDay(1);
    co_await seconds(2);
    count(9, 1);
    baby->play("yawn");
    buddy->play("idle");
    co_await seconds(2);
    co_await until([this] { return isFree(); });  // the child may have painted meanwhile
    // Runs beside this routine, so the room is reset without waiting for the reward to end.
    run(reward(1.2f));
    resetForNextSleep();
    co_await seconds(5);
    asking = run(ask(true));
}

void Bedroom::resetForNextSleep() {
    pullBlanket(false);
    // Must be asked before `has` is cleared, or a closed curtain would stay shut while counted as
    // open.
    if (has[isCurtainClose]) curtain->play("open");  // closed again in the morning
    has.fill(false);
    isSleeping = isMorning = false;
    merryGoRound->play("still");
    setTune(false);
    setLight(0.3f);
}

void Bedroom::dream() {
    previousDream = drawOther(static_cast<int>(dreams.size()), {previousDream});
    dreamAnim->child("Dream")->get<Sprite>()->picture = dreams.at(previousDream);
    // Set after the picture, as `frame` shows the dream from this flag.
    isDreaming = true;
}

// Steps 0 to 3 belong to the four taps, 4 to 9 to the stages of `sleep`.
void Bedroom::count(int step, float seconds) {
    beginAnew();
    did(step, seconds);
}

}  // namespace bedroom
