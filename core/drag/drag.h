#pragma once
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/object.h"

class Drop;

/// An item that the child carries. It follows the finger; let go where nothing accepts it, it shakes its head and glides
/// home, and when it was only tapped it hops. While it is held it lies in front of all others. Whether a target accepts it is for
/// the games to say, most simply as a `Belonging`. Else override `released`, and `if (isLetGo())` look below with `firstUnder`,
/// `accept()` on a match, and call `Drag::released` last.
class Drag : public Component {
public:
    COMPONENT(Drag, Component, isDropped, speed, lowest, willAddOffset, willDisableCollider)
    // For games to read: what shall happen they say with `accept`, `glideHome` and the like.
    bool isDropped = false;  ///< accepted, or gone for good: it can no longer be carried
    bool isDragged = false;
    bool isMoving = false;  ///< on its way home
    Vec2 homePlace;         ///< where it glides home to, in the world
    float speed = 20;
    /// How far above the lower edge of the screen, which is 10 high, a finger keeps it, unless it lay lower.
    float lowest = 1.85f;
    bool willAddOffset = true;  ///< keeps the distance at which the finger took it up; else it jumps under the finger
    Ref<Object> dropObject;     ///< what `firstUnder` has found last, whether it accepts or not
    bool willDisableCollider = true;

    static constexpr int heldInFront = 500;  ///< orders in the draw list

    /// The child carries something of this kind, with any finger.
    static bool isAnyHeld();
    void glideHome();
    /// It stays where it is, also when it was on its way home.
    void stay();
    void letTakeAgain();
    /// From now on it can be taken, and comes back to where it is now.
    void waitHere();
    void setCollider(bool on);
    /// Without a word: it falls, bursts or was only tapped into its place. Whoever has found that gets `accept` or `settle`.
    void letTakeNoMore();

    /// For those who watch: something was picked up, has found its place, or was let go where it does not belong. What is
    /// carried without `Drag` tells it here, too.
    static inline Event<Ref<Object>> onHeld, onAccepted, onRefused;

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    /// How far a thing lies in front because it, or what carries it, is held or on its way home. Who puts something on it
    /// meanwhile shifts that in the draw list by as much, and back when it is taken off.
    static int liftOf(const Object& thing);

protected:
    /// In `released`: the child has carried it and let it go on purpose. A mere tap is none of a game's business.
    bool isLetGo() const;
    /// It has found its place: stars, the sound of a right move, and it can no longer be carried.
    void accept();
    /// The same without stars and sound.
    void settle();
    /// It is in nobody's hand any more. `Drag::released` does it, and whoever goes a way of its own afterwards.
    void endHold();
    /// The target that the child means: the first that accepts the item, of those right below its middle, then of those a little
    /// beside that, and last of those below the finger, with which points who has taken the item up by its rim.
    template <class Target, class Accepts = bool (*)(Target&)>
    Ref<Target> firstUnder(Accepts accepts = [](Target&) { return true; }) {
        return firstUnder<Target>(accepts, object().localScale());
    }
    /// The same where "beside" is a box of that size around its place.
    template <class Target, class Accepts>
    Ref<Target> firstUnder(Accepts accepts, Vec2 size) {
        dropObject = nullptr;
        for (auto& collider : collidersUnder(size))
            if (auto target = collider->get<Target>()) {
                dropObject = target;
                if (accepts(*target)) return target;
            }
        return nullptr;
    }
    /// On its way home; games replace it to return in their own way.
    virtual void arrivedHome();
    Tween hopping;  ///< ends as soon as the child takes it up, which is then pressed a second time before it has arrived

private:
    std::vector<Ref<Collider>> collidersUnder(Vec2 size) const;
    void hop();
    void wiggle();
    void raise(bool isHeld);
    Vec2 takenAt;  ///< on the screen
    Vec2 offsetToFinger;
    bool isRaised = false;
};

/// A target. It swells while the child holds an item over it and pulses when it accepts one.
class Drop : public Component {
public:
    COMPONENT(Drop, Component, ownItem, scaleAdd, willAnimate)
    Ref<Drag> ownItem;  ///< the only one that belongs here, set by the scene; where several do, the one that was put here
    Vec2 defaultScale;
    Vec2 scaleAdd{0.1f, 0.1f};
    bool isPulsing = false;
    bool willAnimate = true;
    Ref<Box> dropCollider;
    Vec2 colliderSize;

    virtual void dropComplete();
    void created() override;
    void enabled() override;
    void started() override;
    void hovered() override;
    void hoverEnded() override;

private:
    void accepted(Ref<Drag> item);
    bool isHovered = false;
};
