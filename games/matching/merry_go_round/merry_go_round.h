#pragma once
#include "core/carousel/carousel.h"
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/particles.h"

namespace merry_go_round {

/// White cloth of a figure that gets its colour in the game.
class Cloth : public Component {
public:
    COMPONENT(Cloth, Component, layer)
    std::string layer;  ///< as the figure's text calls it
    Colour colour;

    void dye(Colour to);
};

/// The child turns it: it goes as fast as the finger, stands still below one that rests, and runs on when it is let go.
class Ride : public Carousel {
public:
    COMPONENT(Ride, Carousel)
    void pressed() override;
    void dragged() override;
    void released() override {}

private:
    float fingerAt = 0;
};

/// A horse of the ride. Animals that wear its colour may sit on it.
class Horse : public Drop {
public:
    COMPONENT(Horse, Drop, horseColour)
    Ref<Cloth> horseColour;
};

/// An animal that wants a ride.
class Rider : public Drag {
public:
    COMPONENT(Rider, Drag, shirtColour)
    Ref<Cloth> shirtColour;

    void pressed() override;
    void released() override;
    void walkIn(float delay, std::function<void()> arrived);

private:
    void mount(Ref<Horse> horse);
};

/// There is no horse left for her, but there is the roof.
class RoofGuest : public Drag {
public:
    COMPONENT(RoofGuest, Drag, roof)
    Ref<Object> roof;
    bool isInvited = false;

    void pressed() override;
    void released() override;
};

/// Four animals in coloured shirts, four horses. Then the child turns the ride so fast that it flies, with all of them, up to the
/// moon.
class SceneManagerMerryGoRound : public MiniGameManager {
public:
    MANAGER(SceneManagerMerryGoRound, MiniGameManager, merryGoRound, characterColour, horses, animals, allAnimals, audioClips,
            musicBoxSound, notes, fair, roofGuest, beside, dust, moon, rideMusic, laughs, firework, fireworkSound)
    Ref<Carousel> merryGoRound;
    Ref<Particles> notes;  ///< fly about while the music box plays
    std::vector<Colour> characterColour;
    std::vector<Ref<Cloth>> horses, animals;
    std::vector<Ref<Rider>> allAnimals;  ///< in the order in which they come
    std::vector<AudioClip> audioClips;   ///< one of them sounds at each match
    int totalAnimalMatch = 0;
    AudioClip musicBoxSound;
    Ref<Object> fair;  ///< all that stays on the ground
    Ref<RoofGuest> roofGuest;
    Ref<Object> beside;   ///< where a finger goes that turns the ride
    Ref<Particles> dust;  ///< falls from the ride when it flies
    Ref<Object> moon;
    AudioClip rideMusic;
    std::vector<AudioClip> laughs;
    Ref<Object> firework;
    AudioClip fireworkSound;

    void started() override;
    void turnRide(bool isTurning);
    void bringNextAnimal();
    void turnedByHand();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine rideTogether();
    Routine fly();
    void letOffFirework(float size);
    int fireworks = 0;
};

}  // namespace merry_go_round
