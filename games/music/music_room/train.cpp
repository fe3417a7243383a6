#include "games/music/music_room/train.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_room/music_room.h"

namespace music_room {

void SkyVisitor::startAgain() {
    currentPosition = position();
    tempPosition = newPosition;
    isMoving = true;
}

void SkyVisitor::frame() {
    if (!isMoving) return;
    setPosition(towards(position(), tempPosition, speed * frameSeconds()));
    if (distance(position(), tempPosition) > 0.00001f) return;
    if (tempPosition == currentPosition) {
        isMoving = false;
        return;
    }
    setPosition(newPosition2);
    tempPosition = currentPosition;
}

void Train::started() {
    PressedColliders::started();
    hops.resize(colliders.size() - visitors.size());
    run(startMovingBirds());
}

void Train::press(int index) {
    auto& room = *MusicRoomGame::instance;
    Ref<Object> touched = colliders[index]->objectPointer();
    if (index >= static_cast<int>(hops.size())) {
        copyAt(room.sparkParticle, touched->position(), touched->parent());
        return;
    }
    SoundManager::instance->playOn(touched->get<AudioSource>());
    hops[index].stop();
    hops[index] = run(jumpAnimal(index));
}

/// However often it is touched, it comes back to its seat.
Routine Train::jumpAnimal(int index) {
    auto& room = *MusicRoomGame::instance;
    Ref<Object> seat = colliders[index]->objectPointer();
    Ref<Object> animal = seat->child(0);
    const Vec2 head = seat->position() + Vec2{0, 1.3f};
    copyAt(room.colourStarParticle, head, seat);
    animal->get<Animator>()->play("3");
    moveLocal(animal, {0, 0.22f}, 0.1f);
    for (int i = 0; i < 5; i++) {
        room.makeNote(head, 0.9f, seat->parent());
        co_await seconds(0.4f);
    }
    co_await seconds(0.6f);
    moveLocal(animal, {}, 0.1f);
    animal->get<Animator>()->play("1");
}

Routine Train::startMovingBirds() {
    for (;;) {
        co_await seconds(5.5f);
        int drawn = randomInt(0, static_cast<int>(visitors.size()));
        Ref<SkyVisitor> visitor = visitors[drawn];
        if (!visitor->isMoving) {
            visitor->startAgain();
            SoundManager::instance->playOn(visitor->get<AudioSource>());
            co_await seconds(1.2f);
            SoundManager::instance->playOn(visitor->get<AudioSource>());
        }
        co_await seconds(6.5f);
        if (drawn < 2) MusicRoomGame::instance->letFall();
    }
}

}  // namespace music_room
