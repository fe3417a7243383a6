/*
 * Runs the train's animals and the visitors in the sky above it. Animals and visitors share one
 * list of colliders, and press() tells them apart by index: an animal starts a hop() routine, a
 * visitor only sparkles. Beside that, sendVisitors() loops on its own and sends a visitor across
 * whenever the drawn one is not already flying.
 */
#include "games/music/music_room/train.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_room/music_room.h"

namespace music_room {

Routine SkyVisitor::cross() {
    // Home is read anew for each flight, so a flight may only begin when none is running;
    // otherwise a place in mid-air would become home.
    Vec2 home = position();
    co_await flyTo(out);
    setPosition(back);
    co_await flyTo(home);
}

/// Nose first: it is drawn as it flies to the right.
Tween SkyVisitor::flyTo(Vec2 place) {
    constexpr float speed = 3;
    object().setLocalScale({place.x > position().x ? 1.f : -1.f, 1});
    // Dividing by the speed keeps the pace the same for any distance: 12 units take 4 seconds.
    return move(this, place, distance(position(), place) / speed).ease(Ease::linear);
}

void Train::started() {
    PressedColliders::started();
    // This must come before the visitors are added, because the size of hops marks where the
    // animals end. With 4 animals and 3 visitors, indices 0 to 3 hop and 4 to 6 sparkle.
    hops.resize(colliders.size());
    for (auto& visitor : visitors) colliders.push_back(visitor->get<Collider>());
    run(sendVisitors());
}

void Train::press(int index) {
    auto& room = *MusicRoomGame::instance;
    Ref<Object> touched = colliders[index]->objectPointer();
    if (index >= static_cast<int>(hops.size())) {
        copyAt(room.sparkle, touched->position(), touched->parent());
        return;
    }
    SoundManager::instance->playOn(touched->get<AudioSource>());
    // The former hop has to end first, or it would set the animal down in the middle of the new
    // one.
    hops[index].stop();
    hops[index] = run(hop(index));
}

/// Each touch lets it hop up from its seat anew.
Routine Train::hop(int index) {
    auto& room = *MusicRoomGame::instance;
    Ref<Object> seat = colliders[index]->objectPointer();
    Ref<Object> animal = seat->child(0);
    const Vec2 head = seat->position() + Vec2{0, 1.3f};
    copyAt(room.stars, head, seat);
    animal->get<Animator>()->play("sing");
    // A stopped hop can leave the animal in the air, so each one begins from the seat.
    animal->setLocalPosition({});
    moveLocal(animal, {0, 0.22f}, 0.1f);
    // Five notes, 0.4 seconds apart, and the pause after them keep the animal up for 2.6 seconds.
    for (int i = 0; i < 5; i++) {
        room.makeNote(head, 0.9f, seat->parent());
        co_await seconds(0.4f);
    }
    co_await seconds(0.6f);
    moveLocal(animal, {}, 0.1f);
    animal->get<Animator>()->play("ride");
}

Routine Train::sendVisitors() {
    for (;;) {
        co_await seconds(5.5f);
        int drawn = randomInt(0, static_cast<int>(visitors.size()));
        Ref<SkyVisitor> visitor = visitors[drawn];
        // A visitor that is still under way is passed over, but the pause below and the chance of
        // something falling remain.
        if (!visitor->isFlying()) {
            visitor->fly();
            SoundManager::instance->playOn(visitor->get<AudioSource>());
            co_await seconds(1.2f);
            SoundManager::instance->playOn(visitor->get<AudioSource>());
        }
        co_await seconds(6.5f);
        // Only the first two visitors in the list let something fall, so their order matters.
        if (drawn < 2) MusicRoomGame::instance->letFall();
    }
}

}  // namespace music_room
