#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace number_castle {

/// A piece of the broken number.
class BrokenNumberCastleDrag : public Drag {
public:
    COMPONENT(BrokenNumberCastleDrag, Drag)
    Ref<Sprite> slot;  ///< where it belongs

    void pressed() override;
    void released() override;
    /// Flies out of the number and lies there.
    void flyTo(Vec2 place);
};

/// A number that breaks, is put together again and nailed.
class NumberCastleDrop : public Component {
public:
    COMPONENT(NumberCastleDrop, Component, brokeNumbers, nailPositions, face, word)
    std::vector<Ref<Sprite>> brokeNumbers;  ///< its pieces where they belong, hidden while they are missing
    std::vector<Ref<Object>> nailPositions;
    Ref<Object> face;  ///< only a whole one is awake
    AudioClip word;
    int matchNumber = 0;  ///< pieces that are back

    bool isWhole() const { return matchNumber == static_cast<int>(brokeNumbers.size()); }
    void CreateOnEffect(Ref<BrokenNumberCastleDrag> piece);
    /// Shows off.
    Routine HandleMatchComplete();
};

/// Each stroke drives it in a little.
class NumberCastleHammerNail : public Component {
public:
    COMPONENT(NumberCastleHammerNail, Component, nails)
    std::vector<Ref<Object>> nails;  ///< its stages
    int index = 0;

    bool isIn() const { return index + 1 == static_cast<int>(nails.size()); }
    void strike();
};

class TapOnHammer : public Component {
public:
    COMPONENT(TapOnHammer, Component)
    Ref<NumberCastleHammerNail> nail;  ///< below it
    void pressed() override;
};

/// A place of the castle where a part can stand.
class DropOnCastle : public Component {
public:
    COMPONENT(DropOnCastle, Component)
    bool isFree() const { return object().children().empty(); }
};

/// A part of the castle. It can be taken up again, with all that stands on it.
class DragCastle : public Drag {
public:
    COMPONENT(DragCastle, Drag, tapStateName, sign)
    std::string tapStateName = "play";
    Ref<Object> sign;  ///< where the number hangs that has earned it

    void pressed() override;
    void released() override;
    void ColliderOnOff(bool on) { setCollider(on); }
    /// Where it can stand, the lowest place first.
    std::vector<Ref<DropOnCastle>> places() const;

private:
    Ref<DropOnCastle> nearestPlace() const;
    void landOn(Ref<DropOnCastle> place);
};

/// Asks for the next round.
class TapOnLegButton : public Component {
public:
    COMPONENT(TapOnLegButton, Component)
    void pressed() override;
};

class NumberCastleCameraController : public Component {
public:
    COMPONENT(NumberCastleCameraController, Component, rightPos, leftPos, castlePos, cameraZoomOutSize, cameraMoveSpeed,
              cameraZoomInSize)
    Vec2 rightPos, leftPos;
    Vec2 castlePos;  ///< the middle of the lower edge when the castle is seen
    float cameraZoomOutSize = 7, cameraMoveSpeed = 1, cameraZoomInSize = 5;

    void ShakeCamera() { shake(this, {0.5f, 0.5f}, 1); }
    Tween CameraMoveRight() { return move(this, rightPos, 1); }
    Tween CameraMoveLeft() { return move(this, leftPos, 1); }
    /// Shows the castle up to its top, however high the child builds it.
    void CameraZoomOut(float castleTop);
    /// Fills the picture with the finished one.
    void ShowWhole(float middle, float castleTop);
    void CameraZoomIn() { SetOrthographicSize(cameraZoomInSize); }

private:
    void standBefore(Vec2 foot, float size);
    void SetOrthographicSize(float size);
    Tween orthographicSizeTween;
};

/// A dinosaur breaks a number by accident. Who mends it gets a part for the castle; five make it whole.
class NumberCastleGameManager : public MiniGameManager {
public:
    MANAGER(NumberCastleGameManager, MiniGameManager, cameraController, numbers, brokenPiece, brokeNoPos, dinoLeg, menuber,
            menuberDownPos, menuberUpPos, menuberAwayPos, numberPosition, hammer, hammerPos, nail, castlePiece, wings,
            castlePieceCreatePos, castlePieceDownPos, legButton, mum, mumPos, mumAtCastlePos, volcano, handTab, stampSound,
            sorrySound, hammerSound, fallSound, cheerSound)
    Ref<NumberCastleCameraController> cameraController;
    std::vector<Ref<NumberCastleDrop>> numbers;
    Ref<BrokenNumberCastleDrag> brokenPiece;
    std::vector<Vec2> brokeNoPos;  ///< where the pieces land
    Ref<Animator> dinoLeg;
    Ref<Object> menuber;  ///< the board that the number hangs on
    Vec2 menuberDownPos, menuberUpPos, menuberAwayPos;
    Ref<Object> numberPosition;
    Ref<TapOnHammer> hammer;
    Vec2 hammerPos;
    Ref<NumberCastleHammerNail> nail;
    std::vector<Ref<DragCastle>> castlePiece;
    Ref<Object> wings;  ///< of the finished castle
    Vec2 castlePieceCreatePos, castlePieceDownPos;
    Ref<TapOnLegButton> legButton;
    Ref<Object> mum;  ///< whose foot it is; only her head comes down
    Vec2 mumPos, mumAtCastlePos;
    Ref<Animator> volcano;
    Ref<Object> handTab;
    AudioClip stampSound, sorrySound, hammerSound, fallSound, cheerSound;

    Ref<NumberCastleDrop> instantiateNumber;  ///< of this round
    std::vector<Ref<BrokenNumberCastleDrag>> storeBrokenNumber;
    std::vector<Ref<DragCastle>> storeCastlePiece;
    int index = 0;          ///< rounds begun
    bool isRoundOn = true;  ///< until its part of the castle is there, and once all are built

    void started() override;
    /// The next round.
    void GenerateNewNumber();
    /// Something was touched or let go: the hand waits until the child seems to be at a loss.
    void putOffHint();
    void RequestButtonOff();
    void RequestOnButton();
    std::string mistakeInScene() const override;

private:
    Routine playRound();
    Routine StartGame();
    Routine mend();
    Routine GenerateNumber();
    void bendDown(Vec2 place, const std::string& feeling);
    void straightenUp();
    Routine hammerIn();
    Routine LeaveBoard();
    Routine CreateCastlePiece();
    void showCastle();
    float castleTop() const;
    Routine showOff();
    void remind(float seconds);
    void hint();
    void showDrag(Ref<Object> thing, Ref<Object> place, float size);
    void showTapOn(Ref<Object> thing, Vec2 offset);
    void ColliderEnableDisable(bool on);
    bool knowsDrag = false, knowsHammer = false;
};

}  // namespace number_castle
