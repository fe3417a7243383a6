#pragma once
#include <map>

#include "engine/collider.h"
#include "engine/touch.h"

/// Keys for many fingers at once: every collider on this object and below it is one. A finger plays the key it lands on and
/// each further one it glides over. What a key does is for each instrument to say.
class MultiTouchKeyboard : public Component {
public:
    COMPONENT(MultiTouchKeyboard, Component, noteTemplate)
    using Key = Ref<Collider>;
    /// What a finger plays, and where it was when that was looked up last.
    struct Touch {
        Key key;
        Vec2 screen;
        bool isStray = false;  ///< it has slid off the key, which it can play again only after another one
    };

    std::vector<Key> colliders;
    std::map<int, Touch> touchRecorder;  ///< by the fingers' ids; a finger that landed beside the keys has none
    Ref<Object> noteTemplate;

    void started() override;
    void frame() override;

protected:
    virtual void playKey(Key key) = 0;
    /// The key looks as if nobody touched it.
    virtual void rest(Key key);
    /// No finger counts at the moment.
    virtual bool isLocked() const;
    /// A finger that has slid off the keys, or onto one that is held, plays nothing more until it is lifted.
    virtual bool losesStrays() const { return false; }
    /// From 0, in the order of the scene.
    size_t indexOf(const Key& key) const;
    /// A note that rises from there and fades away.
    void makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent) const;

private:
    void land(const Finger& finger);
    void glide(const Finger& finger);
    void forgetLifted();
    Key keyAt(Vec2 place) const;
    void restUnlessPlayed(const Key& key);
};
