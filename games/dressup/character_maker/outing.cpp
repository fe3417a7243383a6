/*
 * Runs a boat trip from boarding to the souvenir picture. One routine leads through it: the
 * friends jump aboard, the child steers to the treasures, each catch lights a place on the boat,
 * and a picture is taken in the middle of the view. Passengers are moved by their own jumps until
 * the boat is ready, and after that follow it in each late frame. Ending clears this state and can
 * also cut a trip short.
 */
#include "games/dressup/character_maker/outing.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"

namespace character_maker {

namespace {
constexpr float sizeAboard = 1.2f;
}  // namespace

/// They look over the side, the more of them the closer together.
Vec2 Outing::seat(size_t which) const {
    // Three passengers get 2.3 each and sit at -2.3, 0 and 2.3; a single one sits in the middle.
    // The division needs at least one passenger, which holds as seats are only asked for while
    // going through them.
    constexpr float room = 6.9f, feet = -1.55f;
    auto count = static_cast<float>(passengers.size());
    return {(static_cast<float>(which) + 0.5f - count / 2) * room / count, feet};
}

void Outing::board(int place) {
    constexpr float seconds = 0.7f;
    boat->show();
    boat->setPosition({0, -9});
    for (auto& one : lights) {
        one->picture = treasures.at(place);
        one->object().hide();
    }
    for (auto& one : grounds->children()) one->setShown(one == grounds->child(place));
    lit = 0;
    // Seats are reckoned from where the boat will stop, because it is still on its way up when the
    // jumps are set.
    const Vec2 dock{0, -1.7f};
    move(boat, dock, 0.5f).ease(Ease::backOut);
    play(boarding);
    for (size_t i = 0; i < passengers.size(); i++) {
        auto& who = passengers[i];
        who->rider->rest();
        // Old movements, such as a hop in the class photo, would pull against the new ones. This
        // has to come before the scaling and the jump, or it would stop those.
        motion::stopAll(who);
        who->object().setDepth(0);
        scaleTo(who, sizeAboard, seconds);
        jump(who, dock + seat(i), 1.6f, 1, seconds).after(0.3f);
    }
}

Routine Outing::go(std::vector<Ref<Classmate>> friends, int place) {
    passengers = std::move(friends);
    board(place);
    co_await seconds(1.1f);
    // Not earlier, since lateFrame would tear the passengers out of their jumps. The wait above
    // outlasts the jump of 0.7 seconds and its delay of 0.3.
    isAboard = true;
    play(fanfare);
    const Rect view = mainCamera()->view();
    // Parts of the view, so that they fit any screen: in a view from -8 to 8 the first treasure
    // lies at x = 4.48. There must not be more lights than places here.
    constexpr Vec2 places[] = {{0.78f, 0.42f}, {0.24f, 0.5f}, {0.5f, 0.18f}, {0.2f, 0.2f}, {0.8f, 0.16f}};
    for (size_t i = 0; i < lights.size(); i++) {
        waiting.push_back(copyAt(treasure, view.min + view.size() * places[i]));
        waiting.back()->get<Sprite>()->picture = treasures.at(place);
    }
    for (auto& one : passengers) one->character->get<Animator>()->play("happy");
    auto caught = [this](Ref<Object> one) {
        auto light = lights.at(lit);
        // The passengers take turns: with three of them, five treasures please numbers 0, 1, 2, 0
        // and 1. The light is taken before lit moves on.
        auto& glad = passengers.at(lit++ % passengers.size());
        if (glad) glad->character->playRandomAnimation(3);
        play(chime, {.overlaps = true});
        copyAt(objectTemplate("core/effects/success"), one->position());
        // The light comes on only when the treasure has reached it, and the flying copy then goes
        // away.
        jump(one, light->position(), 1, 1, 0.4f).then([one, light] {
            light->object().show();
            one->destroy();
        });
    };
    co_await boat->catchAll(waiting, caught);
    waiting.clear();
    co_await seconds(0.7f);
    for (auto& one : passengers) one->character->get<Animator>()->play("happy");
    const Vec2 middle = view.middle() + Vec2{0, 0.3f};
    co_await move(boat, middle, 0.6f).ease(Ease::sineInOut);
    corners->hide();
    co_await souvenir->take(middle, 7.2f);
    end();
}

void Outing::end() {
    boat->stop();
    // If the trip is cut short, treasures that nobody caught are still lying about.
    for (auto& one : waiting)
        if (one) one->destroy();
    waiting.clear();
    passengers.clear();
    isAboard = false;
    boat->hide();
    corners->show();
    souvenir->putAway();
}

void Outing::lateFrame() {
    if (!isAboard) return;
    for (size_t i = 0; i < passengers.size(); i++)
        if (passengers[i]) passengers[i]->setPosition(boat->position() + seat(i));
}

}  // namespace character_maker
