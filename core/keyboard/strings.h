#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/picture.h"

/// The strings of a guitar: each swings when a finger touches it or slides over it, and comes to rest by itself.
class Strings : public MultiTouchKeyboard {
public:
    COMPONENT(Strings, MultiTouchKeyboard, swingPictures)
    std::vector<Picture> swingPictures;  ///< one after another, the last one at rest

protected:
    /// Each picture stays so many seconds.
    void swing(Key string, float interval);
    /// On the string, below the finger.
    static Vec2 touchedPlace(const Key& string);
    void rest(Key) override {}
    bool isLocked() const override { return isPointerOverInterface(); }

private:
    Routine swinging(Key string, float interval);
    std::map<Collider*, RoutineHandle> swings;
};
