/*
 * Runs the course that the pop games share. appear() brings a vehicle in and lets it be tapped;
 * the tap, or else the end of its way, calls the virtual setOut(), where a game moves the vehicle
 * off and runs release(). The counts are static and outlive a game, so created() sets them back.
 */
#include "core/mini_game/pop/pop_game.h"

#include "core/hint_hand/tap_invitation.h"
#include "core/motion/move_object.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace {
constexpr int firstOrder = -550;
constexpr float top = 10;
}  // namespace

std::vector<Vec2> placesOf(const std::vector<Ref<Object>>& things) {
    std::vector<Vec2> places;
    for (auto& thing : things) places.push_back(thing->position());
    return places;
}

void PopGameTap::pressed() {
    play(boing);
    tapped();
}

void PopGameTap::letTap(bool can) { get<Collider>()->setOn(can); }

void PopVehicle::tapped() {
    // The path from appear() would pull against the moves of setOut() and call it again on
    // arrival.
    motion::stopAll(this);
    letTap(false);
    PopGame::instance->setOut();
}

void PopGame::created() {
    CountsAsPopped::gone = 0;
    Balloon::popped = 0;
    SoundManager::instance->playMusic(music, true);
}

// `how` is taken by value because the routine still reads it after the caller's temporary is gone.
Routine PopGame::release(Release how, float delay) {
    if (delay > 0) co_await seconds(delay);
    onRelease();
    TapInvitation::endAll();  // balloons are to be popped now
    int order = firstOrder;
    for (int i = 0; i < CountsAsPopped::all; i++) {
        Vec2 place = how.from->position() + Vec2{0, randomFloat(how.lowest, 1)};
        auto balloon = copyAt(how.balloon, place);
        auto sprites = balloon->allBelow<Sprite>();  // its own comes first, and lies in front
        if (!how.pictures.empty()) sprites.back()->picture = randomOf(how.pictures);
        // Counts down so that the first sprite gets the highest order: with two sprites, the first
        // balloon takes -550 behind and -549 in front, the next -548 and -547.
        for (size_t one = sprites.size(); one-- > 0;) sprites[one]->order = order++;
        if (how.size.x > 0) {
            balloon->setLocalScale(0);
            scaleTo(balloon, randomFloat(how.size.x, how.size.y), 1);
        }
        balloon->get<MoveObject>()->newPosition = {place.x + randomFloat(-how.spread, how.spread), top};
        co_await seconds(how.interval);
    }
}

void PopGame::appear(Ref<PopVehicle> vehicle, Vec2 place, Ref<Object> effect, std::vector<Vec2> way) {
    scaleTo(vehicle, 1, 1);
    moveLocal(vehicle, place, 1).then([vehicle, effect] {
        vehicle->letTap(true);
        effect->show();
    });
    // The path begins 1 second after the vehicle can be tapped.
    follow(vehicle, std::move(way), 10).ease(Ease::linear).after(2).then([this] { setOut(); });
}

Tween PopGame::leave(Ref<Object> vehicle, Vec2 first, Vec2 last, float seconds) {
    // Whole units are compared: 3.2 and 3.9 count as the same place, and the last leg then starts
    // without the 2 seconds of the first.
    float toFirst = int(vehicle->position().x) == int(first.x) ? 0.f : 2.f;
    move(vehicle, first, toFirst);
    // A faster start would leave balloons behind the edge of a tablet, where nobody can pop them.
    return move(vehicle, last, seconds).after(toFirst).ease(Ease::linear);
}
