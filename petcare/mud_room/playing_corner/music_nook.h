#pragma once
#include "engine/particles.h"
#include "petcare/mud_room/mud_pet.h"
#include "petcare/mud_room/tools.h"
#include "world/props.h"

namespace playing_corner {

/// Held against a pet it is taken, and sung into for as long as the song lasts. Then it goes back to its stand. Elsewhere it lies
/// where it was thrown.
class SongMicrophone : public mud_room::Tool {
public:
    COMPONENT(SongMicrophone, Tool, songs)
    std::vector<AudioClip> songs;  ///< one after the other
    void frame() override;
    Ref<mud_room::MudPet> whoSings() const { return singer; }

protected:
    Routine missing(Vec2 speed) override;
    void moved() override;
    void tapped() override;

private:
    void sing(mud_room::MudPet& pet);
    void end();
    Ref<mud_room::MudPet> singer;
    size_t next = 0;
    float left = 0;        ///< seconds of the song
    bool hasSung = false;  ///< just now, so that whoever has held it does not begin again
};

/// A tap turns it on and off. Pets that are near it dance.
class DanceRadio : public Movable {
public:
    COMPONENT(DanceRadio, Movable, song, body, notes)
    AudioClip song;
    Ref<Animator> body;
    Ref<Particles> notes;
    bool isOn() const { return plays; }
    void frame() override;
    void disabled() override { turn(false); }

protected:
    void tapped() override { turn(!plays); }

private:
    void turn(bool on);
    bool isNear(const mud_room::MudPet& pet) const;
    bool plays = false;
    std::vector<Ref<mud_room::MudPet>> dancers;
};

/// What flies out of it comes back, for Dovar is outside.
class ThrowWindow : public Spot {
public:
    COMPONENT(ThrowWindow, Spot, dovar, flap)
    Ref<Object> dovar;
    Ref<Shutter> flap;
    ThrowWindow();
    void started() override;

protected:
    void opened() override;
    void came(Movable& thing) override;
    void refused(Movable& thing) override;
    bool isBusy() const override { return isThrowing; }

private:
    Routine throwBack(Ref<Movable> thing);
    Routine peep();
    bool isThrowing = false;
    Vec2 hidden;  ///< where Dovar waits
    RoutineHandle peeping;
};

/// Opens for pets, and waits until nobody stands in it.
class PetDoor : public Spot {
public:
    COMPONENT(PetDoor, Spot, door)
    Ref<Shutter> door;
    PetDoor() { takes = "MudPet"; }
    void frame() override;

private:
    float sinceSomebody = 0;
};

}  // namespace playing_corner
