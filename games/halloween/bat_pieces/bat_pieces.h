#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/group.h"

namespace bat_pieces {

class JoinCorrectPiecesMachineWork;

/// Something in pieces: a machine that can throw Zaz, or the photo. Each of its slots is a part of it, in its place.
class JoinCorrectPiecesMachine : public Component {
public:
    COMPONENT(JoinCorrectPiecesMachine, Component, list, outline, animator, zaz, seat, flySound, animDelay)
    std::vector<Ref<Object>> list;  ///< the slots
    Ref<Visual> outline;            ///< gets their shadows
    Ref<Animator> animator;         ///< lets the finished machine work; the photo has none
    Ref<Object> zaz, seat;          ///< he is hidden until it is finished, and then rides on that slot
    AudioClip flySound;
    bool animDelay = false;  ///< the sound comes half a second after the tap
    bool clickable = false;  ///< finished, and beside Zaz's place
    int dropCount = 0;
    Ref<Object> dropShape;  ///< the slot of the piece that is held

    void created() override;
    void pressed() override;
    bool isFinished() const { return dropCount == static_cast<int>(list.size()); }
    /// Shows the slot of a piece that was picked up.
    void ShowShadow(int index);
    void HideShadow();
    /// The piece that is held fills its slot, wherever on the machine it was let go.
    void CheckDrop();

private:
    Routine takeZazAboard();
    void PlaySound();
};

/// Throws Zaz, when its movement says so.
class JoinCorrectPiecesMachineWork : public Component {
public:
    COMPONENT(JoinCorrectPiecesMachineWork, Component, objectToFly, objAnimator)
    OPERATIONS(JoinCorrectPiecesMachineWork, ObjectThrough)
    Ref<Object> objectToFly;
    Ref<Animator> objAnimator;
    void ObjectThrough();
};

/// A piece that lies in the street.
class JoinCorrectPiecesDrag : public Drag {
public:
    COMPONENT(JoinCorrectPiecesDrag, Drag)
    int TAG = -1;  ///< its slot
    Ref<JoinCorrectPiecesMachine> machine;
    float defaultScale = 1;

    /// Looks like its slot, but no larger than what a hand can hold.
    void beFor(Ref<JoinCorrectPiecesMachine> machine, int slot);
    void pressed() override;
    void released() override;
    static float sizeInTheStreet(const Object& slot);

private:
    Ref<Object> look() const { return object().child(0); }
};

/// Where the view stops. Its machine, the pieces and whoever waits there.
class JoinCorrectPiecesCheckPoint : public Component {
public:
    COMPONENT(JoinCorrectPiecesCheckPoint, Component, flyPoint, flypath, batPos, machinePos, piecesPos, cartZaz)
    Ref<Object> flyPoint;  ///< where Zaz lands in the end
    std::vector<Ref<Object>> flypath;
    Ref<Object> batPos, machinePos;
    std::vector<Ref<Object>> piecesPos;  ///< at least one for each piece
    Ref<Object> cartZaz;                 ///< Zaz as he waits here
    Ref<JoinCorrectPiecesMachine> machineScript;

    void created() override;
    void SetUpMachine(Ref<Object> machine);
    void SetUpDragItem();
    void EnablePieces();
    Routine PhotoCrack();
    Routine ZazJumpIntoScene();

private:
    Routine SetUpCrackParts(int i, Vec2 defaultPos);
    Ref<JoinCorrectPiecesDrag> addPiece(int i);
};

/// Zaz's hat on wheels.
class JoinCorrectPiecesCart : public Component {
public:
    COMPONENT(JoinCorrectPiecesCart, Component, rotationSpeed, wheels)
    bool rotateWheel = false;
    float rotationSpeed = -30;  ///< tens of degrees each second
    std::vector<Ref<Object>> wheels;
    void frame() override;
};

/// On the camera: goes on to the checkpoint of the level, with whoever travels along.
class JoinCorrectPiecesCameraMove : public Component {
public:
    COMPONENT(JoinCorrectPiecesCameraMove, Component, speed, objects)
    bool move = false;
    bool moveObj = false;  ///< `objects` come along
    float speed = 5;
    std::vector<Ref<Object>> objects;
    void frame() override;
};

/// He began it.
class JoinCorrectPiecesBat : public Component {
public:
    enum class ANIMATION_STATE { IDLE, FLY, HIT, HANG, FLAP };
    COMPONENT(JoinCorrectPiecesBat, Component, animator)
    Ref<Animator> animator;
    void created() override;
    void pressed() override;
    void SwichAnimation(ANIMATION_STATE state);

private:
    Routine EnableClick();
    Routine FlapWings();
};

/// A flash that grows and fades.
class HitEffect : public Component {
public:
    COMPONENT(HitEffect, Component)
    void started() override;
};

/// Zaz and the bat play tag along the street.
class JoinCorrectPiecesSceneManager : public MiniGameManager {
public:
    MANAGER(JoinCorrectPiecesSceneManager, MiniGameManager, cameraMoveScript, smokeParticle, bat, hitEffect, checkPoints,
            machinePrfabs, photo, piece, zaz, dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound,
            batSound, batHitSound, batFallSound, cheerSound, objHitSound, moveSound, tabSound)
    Ref<JoinCorrectPiecesCameraMove> cameraMoveScript;
    Ref<Object> smokeParticle, hitEffect;
    Ref<JoinCorrectPiecesBat> bat;
    std::vector<Ref<JoinCorrectPiecesCheckPoint>> checkPoints;
    std::vector<Ref<Object>> machinePrfabs;
    Ref<Object> photo, piece;
    Ref<JoinCorrectPiecesCart> zaz;
    int level = 0;
    AudioClip dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound, batSound, batHitSound, batFallSound,
        cheerSound, objHitSound, moveSound, tabSound;

    void started() override;
    Ref<JoinCorrectPiecesCheckPoint> checkPoint() const { return checkPoints.at(level); }
    void SetUpGame();
    void NextLevel();
    void StoppedAtCheckPoint();
    void BatHit();
    void OnGameEnd();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine rollIn();
    Routine PhotoTurnIntoBat();
    Routine tumble(Ref<JoinCorrectPiecesCheckPoint> next);
    void travel(bool withCart);
};

}  // namespace bat_pieces
