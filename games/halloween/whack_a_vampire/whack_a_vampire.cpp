/*
 * Runs a game in which coffins open at random by night and a tap on a waking vampire sends the
 * weapon over. The game fades the day and then fires nightTime, to which each coffin listens; from
 * then on each coffin runs its own endless waking loop. A press swings the one shared weapon, and
 * the hit is counted only when that is home again. Enough hits fill the moon, bring back the day
 * and send the vampires out to dance.
 */
#include "games/halloween/whack_a_vampire/whack_a_vampire.h"

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace whack_a_vampire {

namespace {
constexpr int hitsToWin = 20, beforeCoffins = 200;
constexpr Vec2 weaponHome{0, 3.2f};
}  // namespace

// ---- Coffins

void Coffin::started() {
    WhackAVampireGame::instance->nightTime.listen(this, &Coffin::rattle);
    collider = get<Collider>();
    collider->setOn(false);
    object().getBelow<Figure>(true)->become(who.puppet->name());
    sleep();
}

/// Not all lids open at once.
void Coffin::sleep() {
    animator->play("asleep");
    animator->playFrom("asleep", randomFloat(0, animator->length()));
}

void Coffin::rattle() {
    shake(this, {0.02f, 0.02f}, 1.4f)
        .after(0.5f)
        .onStart([this] {
            animator->play("rattle");
            play(WhackAVampireGame::instance->shakeSound);
        })
        .then([this] {
            sleep();
            run(wakeUpAgainAndAgain());
        });
}

// The vampire can be touched for 1.1 + 0.4 = 1.5 seconds, and a whole cycle takes from 3.1 to 6.6.
// The loop keeps its beat after a hit as well: isHit just keeps "hide" from replacing the
// animation of the hit, and is cleared before the next waking.
Routine Coffin::wakeUpAgainAndAgain() {
    while (true) {
        co_await seconds(randomFloat(1, 4.5f));
        isHit = false;
        animator->play("wake");
        collider->setOn(true);
        play(WhackAVampireGame::instance->wakeSound, {.overlaps = true});
        co_await seconds(1.1f);
        if (!isHit) animator->play("hide");
        co_await seconds(0.4f);
        collider->setOn(false);
        play(WhackAVampireGame::instance->wakeSound, {.overlaps = true});
        co_await seconds(0.6f);
    }
}

void Coffin::pressed() {
    auto& game = *WhackAVampireGame::instance;
    if (!game.isPlaying) return;
    // Off at once, so that a second tap cannot hit the same vampire before he comes up again.
    collider->setOn(false);
    isHit = true;
    animator->play("caught");
    play(AudioClip("whoosh"), {.overlaps = true});  // of what is on its way
    if (game.isBroom)
        moveBroom();
    else
        movePumpkin();
    run(beHit());
}

Routine Coffin::beHit() {
    co_await seconds(0.3f);
    play(WhackAVampireGame::instance->hitSound);
    animator->play(randomInt(0, 2) ? "squashed" : "knocked");
}

void Coffin::moveBroom() {
    // The weapon is looked up at each call, as it may have been exchanged during the swing; one
    // without an animator is left alone.
    auto holdStill = [] {
        auto broom = WhackAVampireGame::instance->weapon->getBelow<Animator>(true);
        if (!broom) return;
        broom->setOn(false);
        broom->reset();
    };
    holdStill();
    swing({0.8f, 0.8f}, 40, holdStill);
}

void Coffin::movePumpkin() {
    swing({-1.5f, 1.5f}, -30, [] {});
}

void Coffin::swing(Vec2 beside, float turn, std::function<void()> isHome) {
    auto& game = *WhackAVampireGame::instance;
    Ref<Object> place = game.weaponPlace;
    motion::stopAll(game.weapon);  // a new one may still be on its way down
    moveLocal(game.weapon, {0, 0}, 0.15f);
    turnTo(place, turn, 0.15f);
    move(place, position() + beside, 0.15f).then([this, place, isHome] {
        auto& game = *WhackAVampireGame::instance;
        auto star = copyAt(game.flyingStar, position() + Vec2{0, 0.9f});
        move(star, game.moonlight->position(), 0.4f).ease(Ease::sineIn).then([star] { star->destroy(); });
        turnTo(place, 0, 0.4f);
        move(place, weaponHome, 0.4f).then([isHome] {
            WhackAVampireGame::instance->countHit();
            isHome();
        });
    });
}

void Coffin::letOut(Ref<Object> resident) {
    resident->setPosition(position() - Vec2{0, 1.6f});
    resident->show();
    collider->setOn(false);
    copyAt(objectTemplate("core/effects/puff"), position() - Vec2{0, 0.8f});
    hide();
}

// ---- Day and night

void WhackAVampireGame::started() {
    isPlaying = true;
    beginGame();
    letEachFingerHold();  // both hands tap
    run(dayToNight());
    play(howlSound);
    takeWeapon(broomTemplate, 3);
}

// All layers fade for the same 2 seconds, so the tween of the first one tells the caller when the
// whole day has changed. With no layer at all, at() throws.
Tween WhackAVampireGame::fadeDay(float alpha) {
    for (size_t i = 1; i < day.size(); i++) fade(day[i], alpha, 2);
    return fade(day.at(0), alpha, 2);
}

Routine WhackAVampireGame::dayToNight() {
    co_await seconds(0.2f);
    fadeDay(0).then([this] { nightTime(); });
}

// ---- The weapon

void WhackAVampireGame::takeWeapon(Ref<Object> kind, float delay) {
    if (weapon) weapon->destroy();
    weapon = copyAt(kind, weaponPlace->position(), weaponPlace);
    shiftOrder(weapon, beforeCoffins);
    weapon->setLocalPosition({0, 7});
    moveLocal(weapon, {0, 0}, 1).after(delay);
}

void WhackAVampireGame::showWeapons(bool enable) {
    if (!isPlaying) return;
    weaponPanel->setShown(enable);
    // The old hold goes first, so a repeated call does not hold the lock twice.
    still.reset();
    if (enable) still.emplace(GameManager::instance->worldLock);
}

void WhackAVampireGame::switchWeapon(bool broom) {
    showWeapons(false);
    isBroom = broom;
    takeWeapon(broom ? broomTemplate : pumpkinTemplate, 0);
}

// ---- Hits

/// Whoever looks out, and the same one as long as that lasts.
HelpingHand::Move WhackAVampireGame::nextMove() {
    std::vector<Ref<Object>> awake;
    for (auto& coffin : findAll<Coffin>())
        if (isPlaying && coffin->collider && coffin->collider->isWorking()) awake.push_back(coffin);
    return {help->keepTo(awake)};
}

void WhackAVampireGame::countHit() {
    moonlight->fill = static_cast<float>(++hits) / hitsToWin;
    punchScale(moonlight->object().parent(), {0.12f, 0.12f}, 0.4f);
    constexpr int hitsForLantern = 4;
    // After hit 4, lit is 1 and lanterns[0] is shown. At hit 3 lit is 0, and the remainder keeps
    // the index from falling below zero. Hits beyond the last lantern light nothing.
    if (size_t lit = hits / hitsForLantern; hits % hitsForLantern == 0 && lit <= lanterns.size()) lanterns[lit - 1]->show();
    // Another swing may still be under way when the game is won; isPlaying keeps its hit from
    // calling a second sunrise.
    if (hits >= hitsToWin && isPlaying) sunrise();
}

/// The way to the reward is free, though the child may just have been choosing a weapon.
void WhackAVampireGame::sunrise() {
    // This has to come before isPlaying is cleared, because showWeapons then returns early and the
    // world would stay locked.
    showWeapons(false);
    isPlaying = false;
    after(0.2f, [this] { fadeDay(1); });
    danceAtSunrise();
    gameOver();
}

/// The moon is full and everybody is awake: out of the coffins, with glasses against the sun.
void WhackAVampireGame::danceAtSunrise() {
    weaponPlace->hide();
    auto coffins = findAll<Coffin>();
    for (size_t i = 0; i < coffins.size(); i++) {
        auto resident = residents->child(static_cast<int>(i));
        resident->get<Figure>()->become(coffins[i]->who.puppet->name());
        coffins[i]->letOut(resident);
    }
    JoinsIn::call();
}

}  // namespace whack_a_vampire
