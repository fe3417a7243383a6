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
    COMPONENT(BreakableNumber, Component, slots, nailPlaces, face, word)
    std::vector<Ref<Sprite>> slots;  ///< its pieces where they belong, hidden while they are missing
    std::vector<Ref<Object>> nailPlaces;
    Ref<Object> face;  ///< only a whole one is awake
    AudioClip word;
    int fitted = 0;  ///< pieces that are back

    bool isWhole() const { return fitted == static_cast<int>(slots.size()); }
    void fitIn(Ref<NumberPiece> piece);
    /// Shows off.
    Routine showOff();
};

/// Each stroke drives it in a little.
class Nail : public Component {
public:
    COMPONENT(Nail, Component, nails)
    std::vector<Ref<Object>> nails;  ///< its stages
    int index = 0;

    bool isIn() const { return index + 1 == static_cast<int>(nails.size()); }
    void strike();
};

class Hammer : public Component {
public:
    COMPONENT(Hammer, Component)
    Ref<Nail> nail;  ///< below it
    void pressed() override;
};

/// A place of the castle where a part can stand.
class CastlePlace : public Component {
public:
    COMPONENT(CastlePlace, Component)
    bool isFree() const { return object().children().empty(); }
};

/// A part of the castle. It can be taken up again, with all that stands on it.
class CastlePart : public Drag {
public:
    COMPONENT(CastlePart, Drag, sign)
    Ref<Object> sign;  ///< where the number hangs that has earned it

    void pressed() override;
    void released() override;
    /// Held, hopping or falling, itself or what it stands on.
    bool isInTheAir() const;
    /// Where it can stand, the lowest place first.
    std::vector<Ref<CastlePlace>> places() const;
    /// What lies on the ground moves over until it is in view with all that was put on it.
    void moveIntoView();

protected:
    void arrivedHome() override;

private:
    Ref<CastlePlace> nearestPlace() const;
    Vec2 placeBelow() const;
    void landOn(Ref<CastlePlace> place);
    Ref<CastlePlace> takenFrom;  ///< none on the ground
    bool isUp = false;           ///< from the touch that takes it until it stands again
};

/// Asks for the next round.
class StampButton : public Component {
public:
    COMPONENT(StampButton, Component)
    void pressed() override;
};

class CastleCamera : public Component {
public:
    COMPONENT(CastleCamera, Component, rightX, leftX, castlePlace, castleSize, boardSize, neighbour)
    float rightX = 0, leftX = 0;  ///< before the board
    Vec2 castlePlace;             ///< the middle of the lower edge when the castle is seen
    float castleSize = 7, boardSize = 5;
    Ref<Object> neighbour;  ///< whom the view of the castle does not cut in half

    void started() override;
    void quake() { shake(this, {0.5f, 0.5f}, 1); }
    Tween goRight() { return goTo(rightX); }
    Tween goLeft() { return goTo(leftX); }
    /// Shows the castle up to its top, however high the child builds it.
    void showCastle(float castleTop);
    /// The finished one, with all that the child makes of it.
    void showWhole(float middle, float halfWidth, float castleTop);
    void showBoard();
    bool isBeforeBoard() const { return isAtBoard; }
    /// The same on a screen that has another shape now.
    void showBoardAnew();

private:
    /// A long phone shows the castle whole beside the board, any other screen nothing of it.
    Vec2 beforeBoard(float x) const;
    float sizeBeforeBoard() const;
    Tween goTo(float x);
    void standBefore(Vec2 foot, float size);
    void zoom(float size);
    Tween zooming;
    bool isAtBoard = true;
    float lastX = 0;      ///< before the board
    float wholeSize = 0;  ///< the largest that the finished castle has needed
};

/// A dinosaur breaks a number by accident. Who mends it gets a part for the castle; five make it whole.
/// Then it stays for the child to build on as it likes.
class NumberCastleGame : public MiniGameManager {
public:
    MANAGER(NumberCastleGame, MiniGameManager, camera, numbers, pieceTemplate, piecePlaces, dinoLeg, board, boardLow, boardHigh,
            boardAway, numberPlace, hammer, hammerPlace, nail, parts, wings, partFrom, partPlace, stampButton, mum, mumPlace,
            mumAtCastlePlace, neighbours, volcano, stampSound, sorrySound, hammerSound, fallSound, cheerSound)
    Ref<CastleCamera> camera;
    std::vector<Ref<BreakableNumber>> numbers;
    Ref<NumberPiece> pieceTemplate;
    std::vector<Vec2> piecePlaces;  ///< where the pieces land
    Ref<Animator> dinoLeg;
    Ref<Object> board;  ///< the board that the number hangs on
    Vec2 boardLow, boardHigh, boardAway;
    Ref<Object> numberPlace;
    Ref<Hammer> hammer;
    Vec2 hammerPlace;
    Ref<Nail> nail;
    std::vector<Ref<CastlePart>> parts;
    Ref<Object> wings;  ///< of the finished castle
    Vec2 partFrom, partPlace;
    Ref<StampButton> stampButton;
    Ref<Object> mum;  ///< whose foot it is; only her head comes down
    Vec2 mumPlace, mumAtCastlePlace;
    std::vector<Ref<Object>> neighbours;  ///< look on from the sides
    Ref<Animator> volcano;
    AudioClip stampSound, sorrySound, hammerSound, fallSound, cheerSound;

    Ref<BreakableNumber> brokenNumber;  ///< of this round
    std::vector<Ref<NumberPiece>> pieces;
    std::vector<Ref<CastlePart>> castle;
    int index = 0;          ///< rounds begun
    bool isRoundOn = true;  ///< until its part of the castle is there

    void started() override;
    /// The next round.
    void nextRound();
    void hideButton();
    void letTakeParts(bool on);
    void partPlaced();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine playRound();
    Routine bringNumber();
    Routine mend();
    Routine breakApart();
    void bendDown(Vec2 place, const std::string& feeling);
    void straightenUp();
    Routine hammerIn();
    Routine leaveBoard();
    Routine earnPart();
    void showCastle();
    void letNeighboursBeWhole();
    void fitScreen();
    float castleTop() const;
    float castleReach() const;
    Routine showOff();
    Ref<CastlePlace> placeFor(const CastlePart& part) const;
    bool knowsDrag = false, knowsHammer = false;
};

}  // namespace number_castle
