#pragma once
#include "core/carousel/carousel.h"
#include "core/drag/belonging.h"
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

/// A horse of the ride. Animals that wear its colour may sit on it.
class Horse : public Drop {
public:
    COMPONENT(Horse, Drop, plumes)
    Ref<Cloth> plumes;
};

/// An animal that wants a ride.
class Rider : public ThingWithPlace {
public:
    COMPONENT(Rider, ThingWithPlace)
    Ref<Cloth> shirt;

    void created() override;
    void pressed() override;
    void released() override;
    Ref<Object> ownPlace() const override;
    Routine walkIn();

private:
    bool fits(const Horse& horse) const { return horse.plumes->colour == shirt->colour; }
    Ref<Horse> horseMeant();
    void mount(Ref<Horse> horse);
};

/// Four animals in coloured shirts, four horses.
class MerryGoRoundGame : public MiniGameManager {
public:
    MANAGER(MerryGoRoundGame, MiniGameManager, ride, colours, horses, riders, praise, musicBoxSound, notes)
    Ref<Carousel> ride;
    Ref<Particles> notes;  ///< fly about while the music box plays
    std::vector<Colour> colours;
    std::vector<Ref<Horse>> horses;
    std::vector<Ref<Rider>> riders;  ///< in the order in which they come
    std::vector<AudioClip> praise;   ///< one of them sounds at each match
    int seated = 0;
    AudioClip musicBoxSound;

    void started() override;
    bool areAllSeated() const { return seated == static_cast<int>(riders.size()); }
    void turnRide(bool isTurning);
    /// The next one comes, or the game ends.
    void riderSeated();

private:
    Routine begin();
};

}  // namespace merry_go_round
