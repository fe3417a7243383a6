#pragma once
#include "core/localization/localization_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/collider.h"
#include "engine/sprite.h"

/// Something on an island that answers a finger.
class HomeProp : public Component {
public:
    COMPONENT(HomeProp, Component)

protected:
    /// Does not answer for so long.
    void restFor(float seconds);
};

/// Answers a tap, unless the home screen is locked.
class HomeTap : public HomeProp {
public:
    COMPONENT(HomeTap, HomeProp)
    Vec2 downPos;
    void pressed() override;
    void released() override;

protected:
    virtual void tapped() = 0;
};

/// Answers as soon as the finger comes down.
class HomePress : public HomeProp {
public:
    COMPONENT(HomePress, HomeProp)
    void pressed() final { answer(); }

protected:
    virtual void answer() = 0;
};

/// A red badge on a reward game that has something new.
class RewardBadge : public Component {
public:
    COMPONENT(RewardBadge, Component, id)
    int id = -1;  ///< without one it stands for all of them
    void started() override;

private:
    void showState();
};

/// Stirs when it is touched, to a monster's voice.
class Coffin : public HomePress {
public:
    COMPONENT(Coffin, HomePress, busy)
    float busy = 1;  ///< seconds

protected:
    void answer() override;
};

/// Touched, it takes turns: once the vampire looks out, once Dara scares him.
class HauntedHouse : public HomePress {
public:
    COMPONENT(HauntedHouse, HomePress)
    bool isDaraNext = false;

protected:
    void answer() override;
};

/// The haunted house and the vampire's coffin play a scene when the child comes to them, and begin anew the next time. When the
/// coffin has closed behind him, the mummy's stands in its place.
class SpookyScene : public Component {
public:
    COMPONENT(SpookyScene, Component, house, vampire, mummy)
    OPERATIONS(SpookyScene, changeCoffins)
    Ref<HauntedHouse> house;
    Ref<Animator> vampire, mummy;  ///< their coffins

    void changeCoffins() { showCoffin(mummy); }
    void enabled() override;
    void disabled() override;

private:
    void play();
    void showCoffin(const Ref<Animator>& coffin);
};

/// A curtain that closes and opens again, each time before another figure.
class FigureCurtain : public HomeTap {
public:
    COMPONENT(FigureCurtain, HomeTap, figures)
    std::vector<Ref<Object>> figures;

protected:
    void tapped() override;

private:
    Routine changeFigure();
    size_t shown = 0;
};

/// A window with shutters. Who is behind it can be touched while it is open.
class ShutteredWindow : public Component {
public:
    COMPONENT(ShutteredWindow, Component, open, shut, inside)
    Ref<Object> open, shut, inside;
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
class IslandToy : public HomeTap {
public:
    COMPONENT(IslandToy, HomeTap, does, sound, busy)
    std::string does;
    AudioClip sound;
    float busy = 1;  ///< seconds
    void created() override;

protected:
    void tapped() override;

private:
    Ref<AudioSource> voice;
};

/// One of the friends: says its name, laughs in its own way and does something.
class HomeFriend : public HomePress {
public:
    COMPONENT(HomeFriend, HomePress, does, says, laugh, boing)
    std::string does;
    AudioClip says, laugh;
    AudioClip boing;  ///< of one that jumps, twice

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
    void started() override;
};

/// Notes in the log that a family uses the pets' house.
class PetcareHome : public Component {
public:
    COMPONENT(PetcareHome, Component)
    OPERATIONS(PetcareHome, logVisit)
    void started() override;
    void logVisit();
};
