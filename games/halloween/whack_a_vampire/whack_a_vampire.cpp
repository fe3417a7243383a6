#include "games/halloween/whack_a_vampire/whack_a_vampire.h"

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace whack_a_vampire {

namespace {
constexpr int hitsToWin = 20, hitsForLantern = 4, beforeCoffins = 200;
}

// ---- Coffins

void Coffin::started() {
    WhackAVampireManager::instance->nightTime.listen(this, &Coffin::startShakeAnimation);
    collider2D = get<Collider>();
    collider2D->setOn(false);
    place = position();
    object().getBelow<Figure>(true)->become(who.puppet->name());
    sleep();
}

/// Not all lids open at once.
void Coffin::sleep() {
    animator->play("asleep");
    animator->playFrom("asleep", randomFloat(0, animator->length()));
}

void Coffin::startShakeAnimation() {
    shake(this, {0.02f, 0.02f}, 1.4f)
        .after(0.1f)
        .onStart([this] {
            animator->play("rattle");
            WhackAVampireManager::instance->playShakeSound();
        })
        .then([this] {
            sleep();
            run(draculaWakeUp());
        });
}

Routine Coffin::draculaWakeUp() {
    constexpr float awake = 1.1f, melting = 3, together = 3;
    for (float shortest = 0;; shortest = 1) {
        auto& game = *WhackAVampireManager::instance;
        float pause = randomFloat(shortest, 3.5f + shortest);
        if (game.trick() == CoffinTrick::allAtOnce) pause = together - std::fmod(static_cast<float>(gameSeconds()), together);
        co_await seconds(pause);
        isHit = false;
        animator->play("dracula_wake_up_1");
        playTrick();
        collider2D->setOn(true);
        game.playDraculaUpSound();
        bedtime = gameSeconds() + (ice->isShown() ? melting : awake);
        co_await until([this] { return gameSeconds() >= bedtime; });
        ice->hide();
        if (!isHit) animator->play("Idle");
        co_await seconds(0.4f);
        collider2D->setOn(false);
        game.playDraculaUpSound();
        co_await seconds(0.6f);
    }
}

void Coffin::playTrick() {
    constexpr float aside = 0.9f, up = 0.8f, time = 0.55f;
    switch (WhackAVampireManager::instance->trick()) {
        case CoffinTrick::hop:
            jump(this, place + Vec2{place.x > 0 ? -aside : aside, 0}, up, 1, time).after(0.35f).then([this] {
                jump(this, place, up, 1, time);
            });
            break;
        case CoffinTrick::freeze:
            ice->show();
            break;
        case CoffinTrick::fly:
            move(this, place + Vec2{0, up}, time).ease(Ease::sineInOut).then([this] {
                move(this, place, time).after(0.4f).ease(Ease::sineInOut);
            });
            break;
        default:
            break;
    }
}

/// From now on it belongs there.
void Coffin::moveTo(Vec2 to) {
    motion::stopAll(this);
    place = to;
    setPosition(to);
}

void Coffin::breakIce() {
    constexpr float untilBedtime = 2;
    bedtime = gameSeconds() + untilBedtime;
    ice->hide();
    copyAt(objectTemplate("core/effects/pop"), ice->position());
    play(AudioClip("photo-cracks"), {.overlaps = true});
    punchScale(this, {0.08f, -0.08f}, 0.3f);
}

void Coffin::pressed() {
    auto& game = *WhackAVampireManager::instance;
    if (GameManager::instance->disableClickOnScreen || !game.clickable) return;
    if (ice->isShown()) return breakIce();
    log("CLICKED!!!");
    collider2D->setOn(false);
    isHit = true;
    animator->play("caught");
    play(AudioClip("whoosh"), {.overlaps = true});  // of what is on its way
    if (game.isBroom)
        moveBroom();
    else
        movePumpkin();
    run(draculaKO());
}

Routine Coffin::draculaKO() {
    co_await seconds(0.3f);
    WhackAVampireManager::instance->playDraculaKOSound();
    animator->play(randomInt(0, 2) ? "dracula knocked2" : "dracula_knocked");
}

void Coffin::moveBroom() {
    auto holdStill = [] {
        auto broom = WhackAVampireManager::instance->beatingObject->getBelow<Animator>(true);
        if (!broom) return;
        broom->setOn(false);
        broom->reset();
    };
    holdStill();
    swing({0.8f, 0.8f}, 40, {0, 3.3f}, holdStill);
}

void Coffin::movePumpkin() {
    swing({-1.5f, 1.5f}, -30, {0, 3.9f}, [] { log("BROOM_FEFAULT"); });
}

void Coffin::swing(Vec2 beside, float turn, Vec2 home, std::function<void()> isHome) {
    auto& game = *WhackAVampireManager::instance;
    Ref<Object> weapon = game.beatingObjPos;
    turnTo(weapon, turn, 0.15f);
    move(weapon, position() + beside, 0.15f).then([this, weapon, home, isHome] {
        auto& game = *WhackAVampireManager::instance;
        auto star = copyAt(game.flyingStar, position() + Vec2{0, 0.9f});
        move(star, game.progressBar->position(), 0.4f).ease(Ease::sineIn).then([star] { star->destroy(); });
        turnTo(weapon, 0, 0.4f);
        move(weapon, home, 0.4f).then([isHome] {
            WhackAVampireManager::instance->updateProgress();
            isHome();
        });
    });
}

void Coffin::letOut(Ref<Object> resident) {
    resident->setPosition(position() - Vec2{0, 1.6f});
    resident->show();
    collider2D->setOn(false);
    copyAt(objectTemplate("core/effects/puff"), position() - Vec2{0, 0.8f});
    hide();
}

// ---- Day and night

void WhackAVampireManager::started() {
    clickable = true;
    enterWithMusic();
    run(dayToNight());
    playHowlSound();
    instantiateBroom();
    showBeatingObject(3);
}

Tween WhackAVampireManager::fadeDay(float alpha) {
    for (auto& layer : {sky, ground, bush1, bush2}) fade(layer, alpha, 2);
    return fade(bush3, alpha, 2);
}

Routine WhackAVampireManager::dayToNight() {
    co_await seconds(0.2f);
    fadeDay(0).then([this] { nightTime(); });
}

Routine WhackAVampireManager::nightToDay() {
    co_await seconds(0.2f);
    fadeDay(1).then([this] {
        if (clickable) run(dayToNight());
    });
}

// ---- The weapon

void WhackAVampireManager::takeWeapon(Ref<Object> weapon) {
    if (beatingObject) beatingObject->destroy();
    beatingObject = copyAt(weapon, beatingObjPos->position(), beatingObjPos);
    shiftOrder(beatingObject, beforeCoffins);
    beatingObject->setLocalPosition({0, 7});
}

void WhackAVampireManager::showBeatingObject(int delay) {
    moveLocal(beatingObject, {beatingObject->localPosition().x, 0}, 1).after(static_cast<float>(delay));
}

void WhackAVampireManager::weaponPanelEnable(bool enable) {
    if (!clickable) return;
    weaponPanel->setShown(enable);
    GameManager::instance->disableClickOnScreen = enable;
}

void WhackAVampireManager::switchWeapon(bool broom) {
    weaponPanelEnable(false);
    isBroom = broom;
    if (broom)
        instantiateBroom();
    else
        instantiatePumpkin();
    showBeatingObject(0);
}

// ---- Hits

/// Whoever looks out, and the same one as long as that lasts.
HelpingHand::Move WhackAVampireManager::nextMove() {
    std::vector<Ref<Object>> awake;
    for (auto& coffin : findAll<Coffin>())
        if (clickable && coffin->collider2D && coffin->collider2D->isWorking()) awake.push_back(coffin);
    return {help->keepTo(awake)};
}

CoffinTrick WhackAVampireManager::trick() const {
    return static_cast<CoffinTrick>(std::min(beatCount / hitsForLantern, static_cast<int>(CoffinTrick::allAtOnce)));
}

void WhackAVampireManager::updateProgress() {
    progressBar->fill = static_cast<float>(++beatCount) / hitsToWin;
    punchScale(progressBar->object().parent(), {0.12f, 0.12f}, 0.4f);
    get<Journey>()->getOn(progressBar->fill);
    if (size_t lit = beatCount / hitsForLantern; beatCount % hitsForLantern == 0 && lit <= lanterns.size()) lightLantern(lit - 1);
    if (beatCount >= hitsToWin && clickable) onGameEnd();
}

/// With it may come a guest, and the vampires play a new trick.
void WhackAVampireManager::lightLantern(size_t number) {
    lanterns[number]->show();
    if (number < guests.size()) welcome(guests[number]);
    if (number >= hats.size()) return;
    for (auto& coffin : findAll<Coffin>()) coffin->hat->picture = hats[number];
    swapCoffins();
}

void WhackAVampireManager::welcome(Ref<Object> guest) {
    constexpr Vec2 gate{0, 0.6f};
    guest->show();
    Vec2 place = guest->position();  // which depends on the screen
    guest->setPosition(gate);
    jump(guest, place, 0.7f, 3, 1.2f).then([guest] { guest->get<Animator>()->play("dance"); });
}

void WhackAVampireManager::swapCoffins() {
    constexpr float sinking = 0.35f, rising = 0.5f;
    shuffle(front);
    Vec2 places[] = {front.at(1)->home(), front.at(0)->home()};
    for (int i = 0; i < 2; i++) {  // one sinks where the other comes up, so that neither hides anybody
        auto coffin = front[i];
        Vec2 size = coffin->object().localScale();
        coffin->moveTo(coffin->home());
        scaleTo(coffin, {size.x, 0}, sinking).ease(Ease::backIn).then([this, coffin, size, place = places[i]] {
            coffin->moveTo(place);
            scaleTo(coffin, size, rising).ease(Ease::backOut);
        });
    }
    playShakeSound();
}

/// The way to the reward is free, though the child may just have been choosing a weapon.
void WhackAVampireManager::onGameEnd() {
    weaponPanelEnable(false);
    clickable = false;
    run(nightToDay());
    danceAtSunrise();
    closeCircle(4.5f, 2);
}

/// The moon is full and everybody is awake: out of the coffins, with glasses against the sun.
void WhackAVampireManager::danceAtSunrise() {
    beatingObjPos->hide();
    auto coffins = findAll<Coffin>();
    for (size_t i = 0; i < coffins.size(); i++) {
        auto resident = residents->child(static_cast<int>(i));
        resident->get<Figure>()->become(coffins[i]->who.puppet->name());
        coffins[i]->letOut(resident);
    }
    JoinsIn::call();
}

void WhackAVampireManager::playHowlSound() { play(howlSound); }
void WhackAVampireManager::playShakeSound() { play(shakeSound); }
void WhackAVampireManager::playDraculaKOSound() { play(draculaKOSound); }
void WhackAVampireManager::playDraculaUpSound() { play(draculaUpSound, {.overlaps = true}); }

}  // namespace whack_a_vampire
