#include "games/music/dance_stage/dance_stage.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace dance_stage {

void DanceStageGame::created() { allObjects = static_cast<int>(otherObjects.size() + dressObjects.size() + danceObject.size()); }

Routine DanceStageGame::discLight() {
    co_await seconds(1.5f);
    for (auto& disk : {diskLit1, diskLit2}) move(disk, {disk->position().x, 3}, 1).ease(Ease::linear);
    play(podiumSound);
    foxAnimation->play("run");
    co_await move(fox, {0, 0}, 1.3f);
    foxAnimation->play("groove");
    playMusic(randomInt(0, 2));
    run(instanceObject());
    run(focusLightBlinking());
    run(podiumBlink());
    scaleTo(hole, 0, 1.5f);
}

// ---- Music

void DanceStageGame::playMusic(int track) {
    currentMusic = track;
    SoundManager::instance->playMusic(danceMusics.at(track), true);
    musicStart = gameSeconds();
}

void DanceStageGame::dance(const std::string& name) {
    constexpr double beat = 0.5;
    foxAnimation->playFrom(name, static_cast<float>(std::fmod(gameSeconds() - musicStart, beat)));
}

// ---- Bubbles

Routine DanceStageGame::instanceObject() {
    for (;; randomDress = true) {
        shuffle(dressObjects);
        for (int i = 0; i < allObjects; i++) {
            sendBubble(i);
            co_await seconds(bubbleSpawnSpeed);
        }
    }
}

/// Over all that is seen of the stage, but not before the face and the clothes that the child has chosen.
static float besideFox() {
    constexpr float fox = 2.8f, bubble = 1.4f;
    float away = randomFloat(fox, mainCamera()->view().size().x / 2 - bubble);
    return randomInt(0, 2) ? away : -away;
}

void DanceStageGame::sendBubble(int number) {
    bool isDance = number % 3 == 0 && number != 0, isDress = !isDance && number % 5 == 0 && number != 0;
    auto& list = isDance ? danceObject : isDress ? dressObjects : otherObjects;
    int& next = isDance ? countDanceObj : isDress ? countDressObject : countOtherObj;
    Vec2 start{besideFox(), isDance || isDress ? -7.f : -7.5f};
    pathDefining(copyAt(list.at(next), start));
    next = (next + 1) % static_cast<int>(list.size());
}

void DanceStageGame::pathDefining(Ref<Object> go) {
    Vec2 end{go->position().x + randomFloat(-0.6f, 0.6f), 18.5f};
    move(go, end, bubbleMoveSpeed).ease(Ease::linear).then([go] { go->destroy(); });
}

void DanceStageGame::spriteChange(int id, const Garment& sp) {
    if (id > 6) {
        copyAt(particleEffect, fox->position());
        return dress(gameObjectBodyRef, foxDress.at(id - 7).foxDressData);
    }
    for (auto& part : bodyObjectRef)
        if (part->id == id) part->wear(sp);
}

// ---- Lights

Routine DanceStageGame::focusLightBlinking() {
    for (;;) {
        for (int i = 0; i < 5; i++) {
            run(sweep());
            co_await seconds(0.5f);
        }
        co_await seconds(1);
        for (int i = 0; i < 16; i++) {
            for (auto& lamp : {leftLit, rightLit}) lamp->child(0)->setShown(i % 2 == 1);
            co_await seconds(0.1f);
        }
    }
}

Routine DanceStageGame::sweep() {
    turnTo(leftLit, 30, lightMoveSpeed);
    co_await turnTo(rightLit, -30, lightMoveSpeed);
    turnTo(leftLit, -30, lightMoveSpeed);
    turnTo(rightLit, 30, lightMoveSpeed);
}

Routine DanceStageGame::podiumBlink() {
    for (;;) {
        podium->picture = podiumSprite1;
        co_await seconds(podiumLightBlinkDuration);
        podium->picture = podiumSprite2;
        co_await seconds(podiumLightBlinkDuration);
    }
}

// ---- The frog

/// Called again, it comes anew.
void DanceStageGame::callFrog(Routine visit) {
    frogVisit.stop();
    motion::stopAll(frog);
    frogVisit = run(std::move(visit));
}

Routine DanceStageGame::frogEnters(float from, float to) {
    constexpr float floor = -1.7f;
    frog->setPosition({from, floor});
    jump(frog, {to, floor}, 5, 1, 1.5f).then([this] { play(randomOf(frogSounds)); });
    co_await seconds(3);
    jump(frog, {from, floor}, 5, 1, 1.5f);
}

}  // namespace dance_stage
