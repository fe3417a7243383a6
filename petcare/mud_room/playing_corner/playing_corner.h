#pragma once
#include "petcare/mud_room/mud_pet.h"
#include "world/photo_camera.h"

namespace playing_corner {

/// A pet that gets it plays with it for a while.
class Toy : public Movable {
public:
    COMPONENT(Toy, Movable, state, playing, isHugged)
    std::string state = "ball";  ///< what the pet does,
    float playing = 0;           ///< for so long; as long as that takes, if it does not say
    bool isHugged = false;       ///< else it lies before a pet that stands, and plays a movement of its own

protected:
    /// A pet comes before every place.
    bool fits(const Spot&) const override { return !petBelow(); }
    Routine missing(Vec2 speed) override;
    void moved() override;

private:
    Ref<mud_room::MudPet> petBelow() const;
    Routine hopTo(Vec2 place);
    void hopAway();
    Routine playWith(Ref<mud_room::MudPet> pet);
    Routine beHugged(Ref<mud_room::MudPet> pet);
    void endPlay();
    Ref<mud_room::MudPet> friendly;
    bool isHoppingAway = false;  ///< from a pet that has played with it
};

/// A tap shows the next of its films, which are alive. Whoever is near and has nothing better to do watches.
class Television : public SceneTap {
public:
    COMPONENT(Television, SceneTap, films, sounds, screen)
    std::vector<Ref<Object>> films;  ///< the first one is on, the others are hidden
    std::vector<AudioClip> sounds;   ///< one for each film
    Ref<Object> screen;
    std::string mistakeInScene() const override;

protected:
    void answer() override;

private:
    Routine switchOver();
    size_t shown = 0;
};

/// Stays on any wall where it is let go.
class WallPhoto : public Movable {
public:
    COMPONENT(WallPhoto, Movable)
    WallPhoto() {
        isThrown = false;
        soundOnTap = "flutter";
    }

protected:
    Routine missing(Vec2 speed) override;

private:
    Routine stick();
};

/// Its photographs fly to the cord on the wall, each to the next place.
class WallCamera : public InstantCamera {
public:
    COMPONENT(WallCamera, InstantCamera, places)
    std::vector<Ref<Spot>> places;
    void started() override;

protected:
    void answer() override;
    void printed(Movable& photo) override;

private:
    void lookAtFaces();
    Vec2 home;  ///< of its eye
    bool isBusy = false;
    size_t next = 0;
};

}  // namespace playing_corner
