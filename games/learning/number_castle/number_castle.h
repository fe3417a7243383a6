#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace number_castle {

/// A piece of the broken number.
class NumberPiece : public Drag {
public:
    COMPONENT(NumberPiece, Drag)
    Ref<Sprite> slot;  ///< where it belongs

    void pressed() override;
    void released() override;
    /// Flies out of the number and lies there.
    void flyTo(Vec2 place);
};

/// A number that breaks, is put together again and nailed.
class BreakableNumber : public Component {
public:
    COMPONENT(BreakableNumber, Component, brokeNumbers, nailPositions, face, word)
    std::vector<Ref<Sprite>> brokeNumbers;  ///< its pieces where they belong, hidden while they are missing
    std::vector<Ref<Object>> nailPositions;
    Ref<Object> face;  ///< only a whole one is awake
    AudioClip word;
    int matchNumber = 0;  ///< pieces that are back

    bool isWhole() const { return matchNumber == static_cast<int>(brokeNumbers.size()); }
    void fitIn(Ref<NumberPiece> piece);
    /// Shows off.
    Routine showOff();
};

/// Each stroke drives it in a little. It takes as many as the number says that it holds together.
class Nail : public Component {
public:
    COMPONENT(Nail, Component, nails)
    std::vector<Ref<Object>> nails;  ///< its stages
    int strokes = 0, strokesNeeded = 1;

    bool isIn() const { return strokes == strokesNeeded; }
    void strike();
};

class Hammer : public Component {
public:
    COMPONENT(Hammer, Component, tools)
    std::vector<Ref<Object>> tools;  ///< what it is in each round
    Ref<Nail> nail;                  ///< below it
    void pressed() override;
};

/// A place of the castle where a part can stand.
class CastlePlace : public Component {
public:
    COMPONENT(CastlePlace, Component)
    bool isFree() const { return object().children().empty(); }
};

/// Somebody waits behind it in the dark until the child knocks.
class Window : public Component {
public:
    COMPONENT(Window, Component, light, eyes, friendInside)
    Ref<Object> light, eyes, friendInside;
    void open();
};

/// A tower of the castle, with as many windows as its number says. It can be taken up again.
class CastlePart : public Drag {
public:
    COMPONENT(CastlePart, Drag, tapStateName, top)
    std::string tapStateName = "play";
    Ref<Object> top;  ///< where the number stands that has earned it
    bool isLivedIn = false;

    void pressed() override;
    void released() override;
    void colliderOnOff(bool on) { setCollider(on); }
    /// Where it can stand, the lowest place first.
    std::vector<Ref<CastlePlace>> places() const;

private:
    Ref<CastlePlace> nearestPlace() const;
    void landOn(Ref<CastlePlace> place);
};

/// Asks for the next round.
class StampButton : public Component {
public:
    COMPONENT(StampButton, Component)
    void pressed() override;
};

class CastleCamera : public Component {
public:
    COMPONENT(CastleCamera, Component, rightPos, leftPos, castlePos, cameraMoveSpeed, boardWidth, cameraZoomInSize)
    Vec2 rightPos, leftPos;
    Vec2 castlePos;  ///< the lower left corner of what is seen of the castle
    float cameraMoveSpeed = 1;
    float boardWidth = 13.3f;    ///< what has to be seen around the board
    float cameraZoomInSize = 5;  ///< and no less than this

    void shakeCamera() { shake(this, {0.5f, 0.5f}, 1); }
    Tween cameraMoveRight() { return move(this, rightPos, 1); }
    Tween cameraMoveLeft() { return move(this, leftPos, 1); }
    /// Fills the picture with the castle as it is now.
    void cameraZoomOut(float right, float top);
    void cameraZoomIn();

private:
    void setOrthographicSize(float size);
    Tween orthographicSizeTween;
};

/// A dinosaur breaks a number by accident. Who mends it gets a part for the castle; five make it whole.
class NumberCastleGameManager : public MiniGameManager {
public:
    MANAGER(NumberCastleGameManager, MiniGameManager, cameraController, numbers, brokenPiece, brokeNoPos, dinoLeg, menuBar,
            menuBarDownPos, menuBarUpPos, menuBarAwayPos, numberPosition, hammer, hammerPos, nail, castlePiece, plinths, star,
            sky, stampButton, mum, mumPos, tallMum, volcano, handTap, stampSound, sorrySound, hammerSound, fallSound, cheerSound)
    Ref<CastleCamera> cameraController;
    std::vector<Ref<BreakableNumber>> numbers;
    Ref<NumberPiece> brokenPiece;
    std::vector<Vec2> brokeNoPos;  ///< where the pieces land
    Ref<Animator> dinoLeg;
    Ref<Object> menuBar;  ///< the board that the number hangs on
    Vec2 menuBarDownPos, menuBarUpPos, menuBarAwayPos;
    Ref<Object> numberPosition;
    Ref<Hammer> hammer;
    Vec2 hammerPos;
    Ref<Nail> nail;
    std::vector<Ref<CastlePart>> castlePiece;
    std::vector<Ref<CastlePlace>> plinths;  ///< one more in each round
    Ref<Object> star, sky;
    Ref<StampButton> stampButton;
    Ref<Object> mum;  ///< whose foot it is; only her head comes down
    Vec2 mumPos;
    Ref<Animator> tallMum;  ///< she rises behind the finished castle
    Ref<Animator> volcano;
    Ref<Object> handTap;
    AudioClip stampSound, sorrySound, hammerSound, fallSound, cheerSound;

    Ref<BreakableNumber> instantiateNumber;  ///< of this round
    std::vector<Ref<NumberPiece>> storeBrokenNumber;
    std::vector<Ref<CastlePart>> storeCastlePiece;
    int index = 0;          ///< rounds begun
    bool isRoundOn = true;  ///< until its part of the castle is there, and once all are built

    void started() override;
    /// The next round.
    void generateNewNumber();
    void hideButton();
    void colliderEnableDisable(bool on);
    void partPlaced();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine playRound();
    Routine startGame();
    Routine mend();
    Routine generateNumber();
    void bendDown();
    void straightenUp();
    Routine hammerIn();
    Routine leaveBoard();
    Routine createCastlePiece();
    void showCastle(float roomBeside, float roomAbove = 0.8f);
    Routine moveIn();
    Routine showOff();
    void sendStars(Ref<CastlePart> part);
    bool knowsDrag = false, knowsHammer = false;
    int friendsInside = 0;  ///< of the newest tower
    int starsInSky = 0;
};

}  // namespace number_castle
