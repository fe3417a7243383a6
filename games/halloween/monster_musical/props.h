#pragma once
#include "core/scene_components/animated.h"
#include "games/halloween/monster_musical/monster_musical.h"

namespace monster_musical {

/// Anything in the street that moves and says something.
class StreetThing : public PlayfulThing {
public:
    COMPONENT(StreetThing, PlayfulThing, hasLongSounds)
    bool hasLongSounds = false;  ///< without a sound of its own it makes long ones

protected:
    bool canAnswer() const override;
    AudioClip voice() const override;
};

/// Somebody looks out.
class WindowTap : public StreetThing {
public:
    COMPONENT(WindowTap, StreetThing)

protected:
    void stir() override;
    void settle() override { object().child(0)->hide(); }
};

/// Dances on a floor that lights up, each time in another way.
class CarpetDancer : public StreetThing {
public:
    COMPONENT(CarpetDancer, StreetThing, floor, dances, floorLights)
    Ref<Animator> floor;
    std::vector<std::string> dances;
    std::string floorLights;

protected:
    void stir() override;
    void settle() override { animator->play("idle"); }  // the lights are out
};

/// Never shows the same face twice in a row.
class FaceBalloon : public StreetThing {
public:
    COMPONENT(FaceBalloon, StreetThing, body)
    Ref<Sprite> body;
    int face = 0;
    void started() override;

protected:
    void stir() override;
};

/// Lets the crocodile out, and in again when it is back from wherever the child has taken it.
class CrocodileDoor : public Component {
public:
    COMPONENT(CrocodileDoor, Component, crocodile, outside, inside, animator, audioClip, hello)
    Ref<Monster> crocodile;
    Ref<Object> outside, inside;  ///< how it stands there, and how large
    Ref<Animator> animator;
    bool isOpen = false;  ///< the crocodile is outside
    AudioClip audioClip, hello;

    void started() override;
    void pressed() override;

private:
    Routine letOut();
    Routine letIn();
    Routine walk(Ref<Object> to);
    void setTouchable(bool isTouchable);
};

/// A ghost has hidden behind the pumpkin.
class GhostPumpkin : public Component {
public:
    COMPONENT(GhostPumpkin, Component, ghost, exit, pumpkin, audioClip)
    Ref<Object> ghost, exit;
    Ref<StreetThing> pumpkin;
    AudioClip audioClip;

    void pressed() override;

private:
    Routine flyAway();
};

/// Who lives down there comes out, and the next time only lets its hole glow. It answers even while the view still flies by.
class Manhole : public Component {
public:
    COMPONENT(Manhole, Component, hole, firstTapSound, nextTapSound)
    bool wasOut = false;
    Ref<Animator> hole;
    AudioClip firstTapSound, nextTapSound;

    void pressed() override;

private:
    Routine comeOut();
    Routine glow();
};

}  // namespace monster_musical
