#include "petcare/balloon_pop/balloon_pop.h"

#include "core/back/back_key.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/move_object.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "petcare/pet_house.h"

namespace balloon_pop {

// ---- Balloons

void PoppingBalloon::started() { object().getBelow<Sprite>()->picture = randomOf(balloonPictures); }

void PoppingBalloon::frame() {
    constexpr float above = 9;
    if (position().y > above) return destroy();
    if (isTimeStopped() || GameManager::instance->worldLock) return;
    for (auto& finger : fingers()) {
        bool hasMoved = finger.isNew || (!finger.hasStayed && !isResting(finger));
        if (hasMoved && !finger.isGone && get<Collider>()->holds(finger.position())) return pressed();
    }
}

// ---- The game

void BalloonPopGame::started() {
    PetGame::started();
    letEachFingerHold();
    Balloon::popped = 0;
    Balloon::onPop.listen(this, &BalloonPopGame::popped);
    pet = bringPet(petPlace);
    if (PetHouse::instance->isFromToyRoom) findFirst<GameBackKey>()->previousSceneName = "Toyroom";
    help->next = [this] { return nextMove(); };
    run(letBalloonsRise());
}

Routine BalloonPopGame::letBalloonsRise() {
    constexpr float patience = 10, room = 2.7f, below = -7.4f;  // beside the buttons in the upper corners
    while (untouched < patience) {
        co_await seconds(0.5f);
        float side = mainCamera()->view().max.x - room;
        auto balloon = copyAt(balloonTemplate, {randomFloat(-side, side), below});
        balloon->get<MoveObject>()->speed = randomFloat(1.4f, 4);
    }
    co_await seconds(0.2f);
    gameOver();
}

/// The balloon that stays longest, until it has risen too far.
HelpingHand::Move BalloonPopGame::nextMove() {
    constexpr float lowest = -3.5f, highest = 3.5f;
    if (completePanel->isShown()) return {};
    if (shown && shown->position().y < highest) return {shown, nullptr};
    shown = nullptr;
    float longest = 0;
    for (auto& balloon : findAll<PoppingBalloon>()) {
        float y = balloon->position().y, stays = (highest - y) / balloon->get<MoveObject>()->speed;
        if (y < lowest || stays <= longest) continue;
        longest = stays;
        shown = balloon;
    }
    return {shown, nullptr};
}

void BalloonPopGame::popped(Vec2 place) {
    constexpr float forNight = 40;
    journey->getOn(static_cast<float>(Balloon::popped) / forNight);
    pet->get<Figure>()->lookAt(place);
    if (!isSnapping) run(snapAt(place));
}

/// One scrap flies to its mouth, and tastes of nothing.
Routine BalloonPopGame::snapAt(Vec2 place) {
    While snapping(isSnapping);
    auto scrap = copyAt(scrapTemplate, place);
    pet->play("open");
    turnBy(scrap, 500, 0.9f);
    co_await jump(scrap, pet->get<Figure>()->point("mouth"), 1, 1, 0.9f);
    scrap->destroy();
    play(AudioClip("munch"), {.overlaps = true});
    pet->play(randomInt(0, 3) ? "eat" : "giggle");
    co_await seconds(1.5f);
}

void BalloonPopGame::gameOver() {
    constexpr int forStar = 12;
    for (auto& balloon : findAll<PoppingBalloon>()) balloon->setOn(false);  // fingers are for the page now
    petPlace->hide();                                                       // it is on the page, too
    complete(std::clamp(Balloon::popped / forStar, 1, 3));
}

}  // namespace balloon_pop
