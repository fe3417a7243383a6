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

/// A horse of the ride. Animals that wear its colour may sit on it.
class MarryGoRoundDrop : public Drop {
public:
    COMPONENT(MarryGoRoundDrop, Drop, horseColor)
    Ref<Cloth> horseColor;
};

/// An animal that wants a ride.
class MarryGoRoundDrag : public Drag {
public:
    COMPONENT(MarryGoRoundDrag, Drag, shirtColor)
    Ref<Cloth> shirtColor;

    void pressed() override;
    void released() override;
    void walkIn(float delay, std::function<void()> arrived);

private:
    void mount(Ref<MarryGoRoundDrop> horse);
};

/// It keeps riders where their horses are in the draw list.
using MarryGoRoundAnimationEventTrigger = Carousel;

/// Four animals in coloured shirts, four horses.
class SceneManagerMarryGoRound : public MiniGameManager {
public:
    MANAGER(SceneManagerMarryGoRound, MiniGameManager, merryGoRound, characterColor, horses, animals, allAnimals, audioClips,
            musicBoxSound, notes)
    Ref<Carousel> merryGoRound;
    Ref<Particles> notes;  ///< fly about while the music box plays
    std::vector<Colour> characterColor;
    std::vector<Ref<Cloth>> horses, animals;
    std::vector<Ref<MarryGoRoundDrag>> allAnimals;  ///< in the order in which they come
    std::vector<AudioClip> audioClips;              ///< one of them sounds at each match
    int totalAnimalMatch = 0;
    AudioClip musicBoxSound;

    void started() override;
    void turnRide(bool isTurning);
    void BringNextAnimal();
    void GameOver();

protected:
    HelpingHand::Move nextMove() override;
};

}  // namespace merry_go_round
