/*
 * Plays out what a friend does with a painted thing. The function enjoy picks one coroutine by a
 * word, and that coroutine first brings the friend to its place and then moves friend and thing
 * together. Bathing, going through the house and licking loop without an end of their own, so
 * whoever runs them has to stop them, while wearing and riding come to an end. Each coroutine
 * takes its Pastime by value, so it does not depend on the caller's object after the first wait.
 */
#include "games/colouring/colour_by_code/pastimes.h"

#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/colouring/riding.h"

namespace colour_by_code {

namespace {

constexpr int inFront = 20;

/// Not every body knows every movement.
void act(const Object& who, const char* state) {
    // Asks the animator first, so a friend without the wanted movement plays "happy" instead.
    auto animator = who.get<Animator>();
    animator->play(animator->knows(state) ? state : "happy");
}

Vec2 headOf(const Object& who) { return who.get<Figure>()->point("hat"); }

Routine come(Ref<Object> who, Vec2 to, float size) {
    constexpr float jumping = 0.7f, high = 1.6f;
    shiftOrder(who, inFront);
    play(AudioClip("jump"), {.overlaps = true});
    act(*who, "happy");
    // Growing and jumping run side by side for the same 0.7 s and only the jump is awaited, so the
    // friend has its final size when it lands.
    motion::scaleTo(who, size, jumping);
    co_await motion::jump(who, to, high, 1, jumping);
}

void splash(Vec2 at) {
    copyAt(objectTemplate("core/effects/splash"), at);
    play(AudioClip("splash"), {.overlaps = true});
}

/// The fish leaps over the friend's head, to and fro.
Routine bathe(Pastime now) {
    constexpr float time = 1, high = 4, lean = 45, under = 0.5f;
    auto [who, fish, floor, seat] = now;
    // Read before the shrinking below starts, as the scale is on its way to 0 afterwards. A fish
    // of scale 1 leaps at 0.62 and lands about 2.2 to each side.
    float size = fish->localScale().y * 0.62f;
    Vec2 reach{3.6f * size, 0};
    fish->get<Animator>()->play("idle");
    // These 0.3 s are over within the 0.7 s of the friend's jump, so the shrinking does not meet
    // the scale that the loop sets.
    motion::scaleTo(fish, 0, 0.3f);
    co_await come(who, floor, 1);
    splash(floor);
    act(*who, "bath");
    if (auto onlooker = who->get<Onlooker>()) onlooker->right = onlooker->touched = "bath";
    // The side flips between 1 and -1, so each leap starts where the last one ended. With 1 the
    // fish goes from right to left and turns from -45 to 45; with -1 everything is mirrored, the
    // picture too.
    for (float side = 1;; side = -side) {
        fish->setPosition(floor + reach * side);
        fish->setLocalScale({size * side, size});
        fish->setTurn(-lean * side);
        splash(fish->position());
        motion::turnTo(fish, lean * side, time).ease(Ease::sineInOut);
        co_await motion::jump(fish, floor - reach * side, high, 1, time);
        splash(fish->position());
        fish->setLocalScale(0);
        co_await seconds(under);
    }
}

/// It comes down onto the friend's head, and is a hat from then on.
Routine wear(Pastime now) {
    constexpr float landing = 0.9f, small = 0.46f;
    auto [who, butterfly, floor, seat] = now;
    co_await come(who, floor, 1.25f);
    act(*who, "idle");
    play(AudioClip("flutter"), {.overlaps = true});
    motion::scaleTo(butterfly, butterfly->localScale().y * small, landing);
    shiftOrder(butterfly, 2 * inFront);
    // The head is looked up once, at the start of the flight. That is why the friend idles until
    // the butterfly is its child, and dances only then.
    co_await motion::move(butterfly, headOf(*who) + Vec2{0, 0.5f}, landing).ease(Ease::sineInOut);
    play(AudioClip("giggle"), {.overlaps = true});
    butterfly->setParent(who);
    butterfly->get<Animator>()->play("pulse");
    act(*who, "dance");
}

/// In by the door and out by the chimney, again and again.
Routine goThrough(Pastime now) {
    constexpr float entering = 0.5f, climbing = 0.5f, flying = 0.9f, size = 0.8f, tiny = 0.2f;
    constexpr Vec2 door{0, -2.2f}, chimney{1.2f, 2.4f}, yard{-0.4f, -2.7f};
    auto [who, house, floor, seat] = now;
    // Yard, door and chimney are places within the house. They are turned into world places at
    // each use, so they follow the house while it shakes and hops.
    co_await come(who, house->world()(yard), size);
    while (true) {
        play(AudioClip("door"), {.overlaps = true});
        motion::scaleTo(who, tiny, entering);
        co_await motion::move(who, house->world()(door), entering);
        who->setLocalScale(0);
        house->get<Animator>()->play("shake");
        co_await seconds(climbing);
        Vec2 top = house->world()(chimney);
        copyAt(objectTemplate("core/effects/puff"), top);
        play(AudioClip("puff-down"), {.overlaps = true});
        house->get<Animator>()->play("hop");
        who->setPosition(top);
        who->setLocalScale(tiny);
        act(*who, "happy");
        motion::scaleTo(who, size, flying / 2);
        co_await motion::jump(who, house->world()(yard), 2, 1, flying);
        play(AudioClip("giggle"), {.overlaps = true});
        act(*who, "giggle");
        co_await seconds(0.8f);
    }
}

/// Each lick makes it a little smaller.
Routine lick(Pastime now) {
    constexpr float coming = 0.6f, held = 0.5f, bite = 1.3f, left = 0.93f;
    constexpr Vec2 beside{1.2f, 0};
    auto [who, ice, floor, seat] = now;
    co_await come(who, floor - beside / 2, 1.15f);
    ice->get<Animator>()->play("idle");
    shiftOrder(ice, 2 * inFront);
    motion::scaleTo(ice, ice->localScale().y * held, coming);
    co_await motion::move(ice, who->get<Figure>()->point("mouth") + beside, coming).ease(Ease::sineInOut);
    // Of every three licks the first two eat and the third giggles. The size shrinks by a factor,
    // so ten licks leave about 48 percent and it never reaches nothing. Each shrinking takes half
    // a bite and is over before the next one reads the scale.
    for (int licks = 0;; licks++) {
        act(*who, licks % 3 == 2 ? "giggle" : "eat");
        play(AudioClip("munch"), {.overlaps = true});
        motion::scaleTo(ice, ice->localScale().y * left, bite / 2);
        co_await seconds(bite);
    }
}

Routine sitOn(Pastime now) {
    constexpr float size = 0.78f;
    auto [who, carrier, floor, seat] = now;
    shiftOrder(who, inFront);
    co_await ride(who, carrier, seat, size);
    carrier->get<Animator>()->play(carrier->position().y > -1.5f ? "float" : "pulse");
}

}  // namespace

Routine enjoy(const Pastime& pastime, std::string_view how) {
    if (how == "bathes") return bathe(pastime);
    if (how == "wears") return wear(pastime);
    if (how == "through") return goThrough(pastime);
    if (how == "licks") return lick(pastime);
    // "rides" ends here, and so does every word that is not compared above.
    return sitOn(pastime);
}

}  // namespace colour_by_code
