#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/steered.h"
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
    float room = 1;     ///< for an alien of that size
    Ref<Sprite> paint;  ///< the part that takes the alien's colour
    Vec2 seat;          ///< where the alien's middle goes, as large as the landing
};

class Ufo : public Landing {
public:
    COMPONENT(Ufo, Landing, isWet)
    enum class Size { Big, Medium, Small };
    Size size = Size::Big;
    bool isWet = false;  ///< full of water
    void started() override;
};

/// Where an alien lives. In the last round it is small at first, too.
class Planet : public Landing {
public:
    COMPONENT(Planet, Landing)
    void pressed() override;
};

/// An alien that floats in its bubble until the child brings it to its UFO.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, figure, bubble)
    int id = 0;
    float size = 1;  ///< as it is or is about to be
    Vec2 startPos;   ///< where it goes back to
    Vec2 diffPos;    ///< from the finger to its middle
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
    /// All eggs are of one size, and nobody knows how large it is until a finger hatches it.
    void hideIn(Ref<Object> egg, float eggSize);
    /// What moves when it is carried: the alien, or the ship that it sits in.
    Ref<Object> carrier() const;
    /// It stands in its tower, and answers only to tickling.
    void settle();
    bool fits(const Landing& landing) const;
    void act(const std::string& state) { figure->get<Animator>()->play(state); }

private:
    Ref<Landing> landingBelow() const;
    void blowUp();
    void land(Ref<Landing> landing);
    void goBack(float time = 0.6f);
    Routine tryOut(Ref<Landing> landing);
    void leaveBubble();
    void hatch();
    Ref<Object> shell;
    Routine bob();
    bool isHeld = false, isHome = false;
};

/// The ship that takes all of them home. The child lands it.
class HomeShip : public Drag {
public:
    COMPONENT(HomeShip, Drag)
    void released() override;
};

/// Three rounds: three aliens board the UFOs of their size, at first also of their colour, fly up, and the child steers each UFO
/// to its planet. In the last round aliens and planets are all small, and each tap blows one up until it fits. In the end all
/// nine sit in one large ship, and build towers on the planet where they live, the largest below.
class SceneManagerAlienSizeSorting : public MiniGameManager {
public:
    MANAGER(SceneManagerAlienSizeSorting, MiniGameManager, allAlienPrefab, allAlienColour, positionList, sizeList, egg, vehicles,
            planet, cam, home, homeShip, landingPlace, rocket, touchEach, stars, moons, skies, ufoSound, planetSound, dragRight,
            dragWrong, completeSound, ufoMoveSound, camMoveSound, alienSound, popSound, blowSound, airSound)
    std::vector<Ref<Object>> allAlienPrefab;
    std::vector<Colour> allAlienColour;  ///< of the aliens, in the same order
    std::vector<Ref<Object>> positionList;
    std::vector<float> sizeList;
    Ref<Object> egg;                    ///< in which those of the second round come
    std::vector<Ref<Object>> vehicles;  ///< what they fly in, one for each round
    Ref<Object> planet;
    Ref<Object> home, rocket;  ///< where all live, and who comes to see them
    Ref<HomeShip> homeShip;
    Ref<TouchEach> touchEach;               ///< for getting out of it
    Ref<Object> landingPlace;               ///< on that planet
    std::vector<Ref<Object>> moons, skies;  ///< one for each round
    std::vector<Ref<Object>> stars;         ///< on the way to the planets
    std::vector<Ref<Alien>> aliens;
    std::vector<Ref<Ufo>> ufos;
    std::vector<Ref<Planet>> planets;
    int matchCount = 0;
    Ref<Camera> cam;
    AudioClip ufoSound, planetSound, dragRight, dragWrong, completeSound, ufoMoveSound, camMoveSound, alienSound, popSound,
        blowSound, airSound;
    bool handShow = false;  ///< the hint was given in both phases
    bool canMove = false;   ///< aliens may be dragged

    void started() override;
    void gameStart();
    bool isBlowingUp() const { return roundCount + 1 == gameRound; }
    float blowUp(Ref<Object> thing, float size);
    /// In the last round whoever fits is the one who belongs there.
    void bringTogether(const Alien& alien, const Landing& landing);
    void alienColliderOff();
    void alienColliderOn();
    /// An alien has boarded its UFO, or has landed on its planet.
    void firstMatch();
    void secondMatch();
    void cameraAndUfoMove();
    void ufoExit();
    void sendAway(Ref<Object> ship);
    /// The large ship has come down on the planet where all live.
    void landHome();

protected:
    HelpingHand::Move nextMove() override;

private:
    template <class Kind>
    std::vector<Ref<Kind>> deal(const std::vector<Ref<Object>>& templates, float y);
    Routine dropIn();
    Routine raiseUfos();
    Routine flyAmongStars();
    Routine showPlanets();
    void beginPhase(Ref<Landing> first);
    void flyUfos(float toY, float seconds);
    void comeDown();
    void board(Ref<Alien> alien, bool isSeen);
    Routine flyHome();
    Routine getOut();
    void joinTower(Ref<Alien> alien);
    void showThatOfTheRound(const std::vector<Ref<Object>>& places);
    Ref<Steered> leader;                            ///< of the ships, while the finger leads them
    std::vector<Ref<Alien>> passengers;             ///< of the large ship
    std::array<std::vector<Ref<Alien>>, 3> towers;  ///< of the aliens of each round, the largest first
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
