#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace alien_sizes {

/// A UFO or a planet, where the alien of the same id can sit.
class Landing : public Component {
public:
    COMPONENT(Landing, Component, paint, seat)
    int id = 0;
    Ref<Sprite> paint;  ///< the part that takes the alien's colour
    Vec2 seat;          ///< where the alien's middle goes, as large as the landing
};

/// An alien that floats in its bubble until the child brings it to its UFO.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, bubble, colour)
    int id = 0;
    Vec2 startPlace;  ///< where it goes back to, from the middle of its UFO if it has one
    Vec2 fromFinger;  ///< from the finger to its middle
    Ref<Collider> collider;
    bool isAboard = false;  ///< it sits in its UFO
    bool isPlaced = false;  ///< it has found its place in this phase
    bool isAway = false;    ///< in the child's hand, or on its way back
    Ref<Figure> figure;
    Ref<Object> bubble;
    Colour colour;  ///< that of its UFO and its planet

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void floatInBubble();
    void act(const std::string& state) { figure->get<Animator>()->play(state); }

private:
    Ref<Landing> landingBelow() const;
    void land(Ref<Landing> landing);
    void goBack();
    void leaveBubble();
    Routine bob();
};

/// Three rounds: three aliens board the UFOs of their size and colour, fly up, and land on their planets.
class AlienSizesGame : public MiniGameManager {
public:
    MANAGER(AlienSizesGame, MiniGameManager, alienTemplates, sizes, ufo, planet, moons, skies, ufoSound, planetSound, rightSound,
            wrongSound, completeSound, flyingSound, travelSound, alienSound, popSound)
    std::vector<Ref<Object>> alienTemplates;
    std::vector<float> sizes;
    Ref<Object> ufo, planet;
    std::vector<Ref<Object>> moons, skies;  ///< one for each round
    std::vector<Ref<Alien>> aliens;
    std::vector<Ref<Landing>> ufos, planets;
    int landedCount = 0;
    AudioClip ufoSound, planetSound, rightSound, wrongSound, completeSound, flyingSound, travelSound, alienSound, popSound;

    void started() override;
    void letNobodyMove();
    /// Those who wait for their place.
    void letOthersMove();
    /// An alien sits in its UFO, or on its planet.
    void landed(bool isOnPlanet);

protected:
    HelpingHand::Move nextMove() override;

private:
    template <class Kind>
    std::vector<Ref<Kind>> deal(const std::vector<Ref<Object>>& templates, float y);
    Routine beginRound();
    void dealRound();
    Routine dropIn();
    Routine raiseUfos();
    Routine flyToPlanets();
    Routine leavePlanets();
    void beginPhase(const std::vector<Ref<Landing>>& landings);
    void flyUfos(float toY, float seconds);
    void showThatOfTheRound(const std::vector<Ref<Object>>& places);
};

/// A row of copies in random order, with even gaps between them.
class ShuffledRow : public Component {
public:
    COMPONENT(ShuffledRow, Component, thing, place, sizes, gap)
    Ref<Object> thing;
    Vec2 place;  ///< of the first one
    std::vector<float> sizes;
    float gap = 1.6f;

    void started() override;
};

}  // namespace alien_sizes
