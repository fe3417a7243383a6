#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/visual.h"

namespace halloween_party {

/// Which parts of a thing take the colour of its house, where it is not the carried part alone.
class ColouredParts : public Component {
public:
    COMPONENT(ColouredParts, Component, bodyParts)
    std::vector<Ref<Visual>> bodyParts;
};

/// A house that wants all things of its own colour.
class House : public Component {
public:
    COMPONENT(House, Component, roof, window, decorations)
    Picture roof;  ///< its own
    Ref<Animator> window;
    std::vector<Ref<Object>> decorations;  ///< hidden until they are brought, one after another
    int index = 0;                         ///< the next decoration
    Ref<Visual> walls;

    void created() override;
    void hovered() override;
    void hoverEnded() override;
    void showNext();
    void openWindow();
};

/// A thing that decorates a house, or a guest who goes in by the window.
class Decoration : public Drag {
public:
    COMPONENT(Decoration, Drag, isGuest)
    bool isGuest = false;
    Ref<Visual> look;

    void created() override;
    void pressed() override;
    void released() override;

private:
    void giveTo(Ref<House> house);
    Routine enter(Ref<House> house);
    Routine returnHome();
};

/// Begins the party in its own colour.
class PartyButton : public Component {
public:
    COMPONENT(PartyButton, Component)
    void pressed() override;
};

/// Three houses of three colours are decorated for a party. Things come by threes, one for each house: first from above,
/// then, further down in the garden, the guests.
class HalloweenPartyGame : public MiniGameManager {
public:
    MANAGER(HalloweenPartyGame, MiniGameManager, above, below, sets, colours, chosenOnes, dancers, houses, street, camera,
            dancefloor, voice, tapSound, wrongSound, rightSound, buttonSound, appearSound, cheerSound)
    std::vector<Ref<Object>> above, below;
    std::vector<Ref<Object>> sets;        ///< a template for each set; the last one is the play buttons
    std::vector<Colour> colours;          ///< the first three are those of the houses
    std::vector<Ref<Object>> chosenOnes;  ///< take the colour of the chosen button
    std::vector<Ref<Object>> dancers;     ///< the guests, in the colours of their houses
    std::vector<Ref<House>> houses;
    Ref<Object> street, camera;
    Ref<Object> dancefloor;  ///< the party
    Ref<AudioSource> voice;  ///< one sound at a time: each cuts off the one before
    AudioClip tapSound, wrongSound, rightSound, buttonSound, appearSound, cheerSound;

    int placedCount = 0;                    ///< things that have found their house
    int setIndex = 0;                       ///< the next set
    std::vector<Ref<Collider>> touchables;  ///< what can be touched of this set
    std::vector<Ref<Object>> currentSet;    ///< the things of this set
    bool isComing = false;                  ///< not all of them are there yet

    void started() override;
    void frame() override;
    void say(const AudioClip& clip);
    void thingPlaced();
    void startParty(const Colour& chosen);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void bringHouses();
    Routine bringFromAbove();
    Routine bringFromBelow();
    void makeSet(const std::vector<Ref<Object>>& places, bool isMixed);
    Routine arrive(float way, AudioClip sound);
    void openSet();
    void lookDown();
    void showHow();
    void fallSilent();
    RoutineHandle coming;  ///< brings the newest set from above
};

}  // namespace halloween_party
