#include "petcare/balloon_pop/balloon_pop.h"

#include "core/back/back_key.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/move_object.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "petcare/pet_house_manager.h"

namespace balloon_pop {

// ---- Balloons

void PoppingBalloon::started() { object().getBelow<Sprite>()->picture = randomOf(allBalloonSprites); }

void PoppingBalloon::frame() {
    constexpr float above = 9;
    if (position().y > above) return destroy();
    if (blasted || isTimeStopped() || PetHouseManager::instance->disableClickOnScreen) return;
    for (auto& finger : fingers()) {
        bool hasMoved = finger.isNew || !finger.hasStayed;
        if (!hasMoved || finger.isGone || !isUnder(finger.position())) continue;
        return pressed();
    }
}

void PoppingBalloon::pressed() {
    if (std::exchange(blasted, true)) return;
    if (guest) SceneManagerBalloonPop::instance->welcome(guest);
    Balloon::pressed();
}

bool PoppingBalloon::isUnder(Vec2 finger) const {
    return get<Collider>()->holds(finger) || (guest && guest->getBelow<Collider>()->holds(finger));
}

void BalloonPop::started() { run(spawn()); }

void BalloonPop::frame() { time = isFingerAtWork() ? 0 : time + frameSeconds(); }

Routine BalloonPop::spawn() {
    constexpr float patience = 10, room = 2.7f, below = -7.4f;  // beside the buttons in the upper corners
    float side = mainCamera()->view().max.x - room;
    constexpr int atOnce = 5;  // so that fingers need not wait
    for (int i = 0; i < atOnce; i++) {
        float x = side * (static_cast<float>(i) * 2 / (atOnce - 1) - 1);
        copyAt(balloonPrefab, {x, randomFloat(-6.6f, -4.8f)}, &object())->get<MoveObject>()->speed = randomFloat(1.6f, 2.6f);
    }
    while (time < patience) {
        co_await seconds(0.5f);
        auto balloon = copyAt(balloonPrefab, {randomFloat(-side, side), below}, &object())->get<PoppingBalloon>();
        balloon->get<MoveObject>()->speed = randomFloat(1.4f, 4);
        SceneManagerBalloonPop::instance->invite(*balloon);
    }
    co_await seconds(0.2f);
    run(SceneManagerBalloonPop::instance->gameOver());
}

// ---- The pet

void SceneManagerBalloonPop::started() {
    PetGame::started();
    letEachFingerHold();
    Balloon::popped = 0;
    Balloon::onPop.listen(this, &SceneManagerBalloonPop::popped);
    pet = bringPet(petPlace);
    findFirst<GameBackKey>()->previousSceneName = home();
    help->next = [this] { return nextMove(); };
}

/// The balloon that stays longest, until it has risen too far.
HelpingHand::Move SceneManagerBalloonPop::nextMove() {
    constexpr float lowest = -3.5f, highest = 3.5f;
    if (completePanel->isShown()) return {};
    if (shown && shown->position().y < highest) return {shown, nullptr};
    shown = nullptr;
    float longest = 0;
    for (auto& balloon : findAll<PoppingBalloon>()) {
        float y = balloon->position().y, stays = (highest - y) / balloon->get<MoveObject>()->speed;
        if (balloon->guest) stays *= 3;
        if (y < lowest || stays <= longest) continue;
        longest = stays;
        shown = balloon;
    }
    return {shown, nullptr};
}

void SceneManagerBalloonPop::popped(Vec2 place) {
    constexpr float forNight = 40;
    journey->getOn(static_cast<float>(++count) / forNight);
    pet->get<Figure>()->lookAt(place);
    if (!guests.empty()) randomOf(guests)->play(randomInt(0, 2) ? "clap" : "happy");
    if (!isSnapping) run(snapAt(place));
}

/// One scrap flies to its mouth, and tastes of nothing.
Routine SceneManagerBalloonPop::snapAt(Vec2 place) {
    isSnapping = true;
    auto scrap = copyAt(scrapPrefab, place);
    pet->play("open");
    turnBy(scrap, 500, 0.9f);
    co_await jump(scrap, pet->get<Figure>()->point("mouth"), 1, 1, 0.9f);
    scrap->destroy();
    play(AudioClip("munch"), {.overlaps = true});
    pet->play(randomInt(0, 3) ? "Lunchroom_Munching" : "Giggle");
    co_await seconds(1.5f);
    isSnapping = false;
}

void SceneManagerBalloonPop::invite(PoppingBalloon& balloon) {
    constexpr int apart = 5;  // balloons from one friend to the next
    constexpr float slow = 1.5f, side = 4.6f;
    bool isSomebodyOnTheWay = std::ranges::any_of(findAll<PoppingBalloon>(), [](auto& one) { return bool(one->guest); });
    if (++rising % apart != 0 || isSomebodyOnTheWay || guests.size() >= friends.size()) return;
    balloon.setPosition({std::clamp(balloon.position().x, -side, side), balloon.position().y});
    balloon.get<MoveObject>()->speed = slow;
    balloon.guest = copyAt(guest, balloon.position() - Vec2{0, 3.6f}, &balloon.object());
    balloon.guest->getBelow<Figure>()->become(friends[guests.size()]);
}

void SceneManagerBalloonPop::welcome(Ref<Object> who) {
    who->setParent(nullptr);
    run(land(who));
}

/// Down onto the lawn, out of the basket, and the party has one more.
Routine SceneManagerBalloonPop::land(Ref<Object> who) {
    auto place = lawn->child(guests.size());
    auto friendOfPet = who->getBelow<Animator>();
    guests.push_back(friendOfPet);
    play(AudioClip("slide-whistle-down"), {.overlaps = true});
    friendOfPet->play("drive_thrilled");
    float height = std::max(0.f, who->position().y - place->position().y);
    co_await move(who, place->position(), 0.35f + height * 0.1f).ease(Ease::quadIn);
    copyAt(objectTemplate("core/effects/puff"), place->position() + Vec2{0, 0.4f});
    play(AudioClip("boing"), {.overlaps = true});
    for (auto& part : who->children())
        if (part != &friendOfPet->object()) part->hide();
    moveToLayer(who, Layer("Objects"));
    shiftOrder(who, -20 - static_cast<int>(place->position().y * 4));
    moveLocal(friendOfPet, {}, 0.2f);
    scaleTo(friendOfPet, 0.78f, 0.3f).ease(Ease::backOut);
    friendOfPet->play("happy");
}

/// All dance once more before the page comes.
Routine SceneManagerBalloonPop::gameOver() {
    constexpr int forStar = 12;
    for (auto& balloon : findAll<PoppingBalloon>()) balloon->setOn(false);  // fingers are for the page now
    pet->play("dancing");
    for (auto& one : guests) one->play("dance");
    if (!guests.empty()) co_await seconds(2.4f);
    petPlace->hide();  // it is on the page, too
    complete(std::clamp(count / forStar, 1, 3));
}

std::string SceneManagerBalloonPop::home() {
    return PetHouseManager::instance->isFromToyRoom && sceneExists("Toyroom") ? "Toyroom" : "Menu";
}

void SceneManagerBalloonPop::returnHome() {
    SoundManager::instance->playButtonSound();
    PetHouseManager::instance->goToScene(home());
}

}  // namespace balloon_pop
