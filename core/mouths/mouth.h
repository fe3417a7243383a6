#pragma once
#include "core/drag/held.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/picture.h"

class FlyingBite;

/// A figure that eats what flies into its mouth while a finger holds it open; from a closed mouth all bounces off. Its animator
/// knows "idle", "open", "eating", "spicy" and "drop".
class Mouth : public Component {
public:
    COMPONENT(Mouth, Component, side, playerCollider, chilliSound, eatingSound)
    int side = 0;                  ///< which of the mouths it is
    Ref<Collider> playerCollider;  ///< the mouth itself; the figure's own collider is what a finger holds
    AudioClip chilliSound, eatingSound;
    bool isTapOn = false;  ///< fingers count
    bool isDown = false;   ///< held open
    bool isFree = true;
    Event<> onBite;  ///< it has eaten; a chilli does not count

    Ref<Animator> animator;

    void started() override { animator = get<Animator>(); }
    /// Notices every finger that comes onto the figure or leaves it, wherever it came down.
    void frame() override;
    void fingerCame();
    void fingerLeft();
    void meet(Ref<FlyingBite> bite);
    /// Its mouth is open as long as a finger holds it.
    void rest() { animator->play(isDown ? "open" : "idle"); }
    /// Takes nothing any more.
    void close();

private:
    Routine eat(Ref<FlyingBite> bite);
    Routine tasteChilli(Ref<FlyingBite> bite);
    Held held;
    bool isClosed = false;  ///< for good
};

/// Food, or a chilli, on its way to a mouth. What misses falls on and is gone with a splash.
class FlyingBite : public Component {
public:
    COMPONENT(FlyingBite, Component, isChilli, bounceSound)
    bool isChilli = false;
    AudioClip bounceSound;
    Ref<Mouth> target;

    /// In an arc that leads through the mouth.
    void flyTo(Ref<Mouth> to);
    void contactBegan(Collider& other) override;
    void flyIn();
    /// Off a closed mouth.
    void bounceOff();

private:
    void stopFlight();
    void sink();
};

/// Throws food to all its mouths, and to each of them a chilli as every so many-th bite.
class FoodThrower : public Component {
public:
    COMPONENT(FoodThrower, Component, foodPictures, foodItem, chilliItem, spawnPlaces, mouths)
    std::vector<Picture> foodPictures;
    Ref<Object> foodItem, chilliItem;
    std::vector<Ref<Object>> spawnPlaces;  ///< where the food of each mouth comes from
    std::vector<Ref<Mouth>> mouths;
    Event<int> onThrow;  ///< to which of the mouths

    void begin() { throwing = run(throwFood()); }
    void stop() { throwing.stop(); }

private:
    Routine throwFood();
    void throwTo(int side, bool isChilli);
    RoutineHandle throwing;
};
