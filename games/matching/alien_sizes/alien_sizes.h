#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace alien_sizes {

/// Where an alien of the same id can sit: in a UFO, later on a planet.
class Landing : public Component {
public:
    COMPONENT(Landing, Component, paint, seat)
    int id = 0;
    Ref<Sprite> paint;  ///< the part that takes the alien's colour
    Vec2 seat;          ///< where the alien's middle goes, as large as the landing
};

class Ufo : public Landing {
public:
    COMPONENT(Ufo, Landing)
    enum class Size { Big, Medium, Small };
    Size size = Size::Big;
    void started() override;
};

class Planet : public Landing {
public:
    COMPONENT(Planet, Landing)
};

/// An alien that floats in its bubble until the child brings it to its UFO.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, figure, bubble)
    int id = 0;
    Vec2 startPlace;  ///< where it goes back to
    Vec2 diffPlace;   ///< from the finger to its middle
    Ref<Collider> collider;
    bool isAboard = false;  ///< it sits in its UFO
    bool isMatch = false;   ///< it has found its place in this phase
    Ref<Figure> figure;
    Ref<Object> bubble;

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void upDownAnimation();
    /// It has come to the planet where all live, and answers only to tickling.
    void settle(Ref<Object> home, Vec2 place);
    void act(const std::string& state) { figure->get<Animator>()->play(state); }

private:
    Ref<Landing> landingBelow() const;
    void land(Ref<Landing> landing);
    void goBack();
    void leaveBubble();
    Routine bob();
    bool isHeld = false, isHome = false;
};

/// Three rounds: three aliens board the UFOs of their size and colour, fly up, and land on their planets. In the end all nine
/// dance on the planet where they live.
class AlienSizesGame : public MiniGameManager {
public:
    MANAGER(AlienSizesGame, MiniGameManager, alienTemplates, alienColours, positionList, sizes, ufo, planet, cam, home, rocket,
            moons, skies, ufoSound, planetSound, dragRight, dragWrong, completeSound, ufoMoveSound, camMoveSound, alienSound,
            popSound)
    std::vector<Ref<Object>> alienTemplates;
    std::vector<Colour> alienColours;  ///< of the aliens, in the same order
    std::vector<Ref<Object>> positionList;
    std::vector<float> sizes;
    Ref<Object> ufo, planet;
    Ref<Object> home, rocket;               ///< where all meet in the end, and who comes to see them
    std::vector<Ref<Object>> moons, skies;  ///< one for each round
    std::vector<Ref<Alien>> aliens;
    std::vector<Ref<Ufo>> ufos;
    std::vector<Ref<Planet>> planets;
    int matchCount = 0;
    Ref<Camera> cam;
    AudioClip ufoSound, planetSound, dragRight, dragWrong, completeSound, ufoMoveSound, camMoveSound, alienSound, popSound;
    bool handShow = false;  ///< the hint was given in both phases
    bool canMove = false;   ///< aliens may be dragged

    void started() override;
    void gameStart();
    void alienColliderOff();
    void alienColliderOn();
    /// An alien has boarded its UFO, or has landed on its planet.
    void firstMatch();
    void secondMatch();
    void cameraAndUfoMove();
    void ufoExit();

protected:
    HelpingHand::Move nextMove() override;

private:
    template <class Kind>
    std::vector<Ref<Kind>> deal(const std::vector<Ref<Object>>& templates, float y);
    Routine dropIn();
    Routine raiseUfos();
    Routine showPlanets();
    void beginPhase(Ref<Landing> first);
    void flyUfos(float toY, float seconds);
    void comeDown();
    void bringHome(Ref<Alien> alien, bool isSeen);
    Routine celebrateAtHome();
    void showThatOfTheRound(const std::vector<Ref<Object>>& places);
    int atHome = 0;
};

/// A row of copies in random order, with even gaps between them.
class ShuffledRow : public Component {
public:
    COMPONENT(ShuffledRow, Component, prefab, pos, size, additionValue)
    Ref<Object> prefab;
    Vec2 pos;
    std::vector<float> size;
    std::vector<Ref<Object>> transforms;
    float additionValue = 1.6f;

    void started() override;
};

}  // namespace alien_sizes
