#pragma once
#include "core/localization/localization_manager.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/sprite.h"

/// Answers a finger that lifts less than half a unit from where it came down, unless the home screen is locked.
class HomeTap : public Component {
public:
    COMPONENT(HomeTap, Component)
    Vec2 downPos;
    void pressed() override;
    void released() override;

protected:
    virtual void tapped() = 0;

private:
    bool isDown = false;
};

/// Answers as soon as the finger comes down, unless the home screen is locked.
class HomePress : public Component {
public:
    COMPONENT(HomePress, Component)
    void pressed() final;

protected:
    virtual void answer() = 0;
    /// Does not answer for so long.
    void restFor(float seconds);
};

/// A red badge on a reward game that has something new.
class RewardBadge : public Component {
public:
    COMPONENT(RewardBadge, Component, id)
    int id = -1;  ///< without one it stands for all of them
    void started() override;
};

/// Plays its movement when it is touched. A haunted house takes turns: once the vampire looks out, once Dara scares it.
class HomeProp : public HomePress {
public:
    COMPONENT(HomeProp, HomePress, animator, animDuration, audioClip, isHouse, playTap, houseClipDara, houseClipDracula)
    Ref<Animator> animator;
    float animDuration = 1;
    AudioClip audioClip;  ///< without it, one of the monster sounds
    bool isHouse = false;
    bool playTap = true;
    AudioClip houseClipDara, houseClipDracula;

protected:
    void answer() override;
};

/// When the vampire's coffin has closed behind him, the mummy's stands in its place.
class VampireCoffin : public Component {
public:
    COMPONENT(VampireCoffin, Component, mummyCoffin)
    OPERATIONS(VampireCoffin, onAnimComplete)
    Ref<Object> mummyCoffin;
    void onAnimComplete();
};

/// The haunted house and the coffins play a scene when the child comes to them, and begin anew the next time.
class SpookyScene : public Component {
public:
    COMPONENT(SpookyScene, Component, spookyHome, draculaCoffin, mummyCoffinAnimator, commonObjTapHome)
    Ref<Animator> spookyHome, draculaCoffin, mummyCoffinAnimator;
    Ref<HomeProp> commonObjTapHome;

    void enabled() override;
    void disabled() override;

private:
    void play();
};

/// A curtain that closes and opens again, each time before another figure.
class FigureCurtain : public HomeTap {
public:
    COMPONENT(FigureCurtain, HomeTap, characters, curtain, animDuration, curtainSound)
    std::vector<Ref<Object>> characters;
    Ref<Animator> curtain;
    float animDuration = 0.5f;
    AudioClip curtainSound;
    int charIndex = 0;

    void disabled() override;

protected:
    void tapped() override;

private:
    Routine changeFigure();
};

/// A window with shutters. Who is behind it can be touched while it is open.
class ShutteredWindow : public Component {
public:
    COMPONENT(ShutteredWindow, Component, windowOpen, windowClose, zazMask, zazCollider, clip1)
    Ref<Object> windowOpen, windowClose, zazMask;
    Ref<Collider> zazCollider;
    bool state = true;  ///< open
    AudioClip clip1;
    void pressed() override;
};

/// Swells at the first touch, bursts at the second, and soon grows anew.
class BurstingApple : public Component {
public:
    COMPONENT(BurstingApple, Component, blastTemplate)
    Ref<Object> blastTemplate;
    void pressed() override;
};

/// A touch on the right bush makes whoever looks out of it duck.
class HidingBush : public Component {
public:
    COMPONENT(HidingBush, Component, tuvo)
    Ref<Object> tuvo;
    void pressed() override;
};

/// Plays one movement and one sound at each tap.
class ClickObjectToPlayAnimation : public HomeTap {
public:
    COMPONENT(ClickObjectToPlayAnimation, HomeTap, animator, animationClipName, audioClip, loopStatus, animDuration)
    Ref<Animator> animator;
    std::string animationClipName;
    AudioClip audioClip;
    bool loopStatus = false;
    float animDuration = 4;

protected:
    void tapped() override;
};

/// One of the friends: says its name, laughs in its own way and does something.
class HomeFriend : public HomePress {
public:
    COMPONENT(HomeFriend, HomePress, charName, animationName, animator, nameSound, clip1, clip2)
    OPERATIONS(HomeFriend, onAnimationComplete)
    std::string charName;  ///< `Monkey`, `Lion`, `Bunny` or `Character 3`
    std::string animationName;
    Ref<Animator> animator;
    AudioClip nameSound, clip1, clip2;

    /// Called by the movement's last key: it can be touched again.
    void onAnimationComplete() { get<Collider>()->setOn(true); }

protected:
    void answer() override;

private:
    void react();
};

/// Shows the tales where they are told in the child's language, and cars elsewhere.
class TalesOrCars : public Component {
public:
    COMPONENT(TalesOrCars, Component, vehicleIsland, videoIsland, text)
    Ref<Object> vehicleIsland, videoIsland;
    Ref<LocalizedText> text;  ///< the island's title
    void started() override;
    void refresh();
};

/// Shows the pet that the child has chosen, in its clothes.
class HomePet : public Component {
public:
    COMPONENT(HomePet, Component)
    void started() override { setUpPetCareCharacter(); }
    void setUpPetCareCharacter();
};

/// Notes in the log that a family uses the pets' house.
class PetcareHome : public Component {
public:
    COMPONENT(PetcareHome, Component)
    OPERATIONS(PetcareHome, logVisit)
    void started() override;
    void logVisit();
};
