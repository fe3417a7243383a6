#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/group.h"

namespace bat_pieces {

class Thrower;

/// Something in pieces: a machine that can throw Zaz, or the photo. Each of its slots is a part of it, in its place.
class ThingInPieces : public Component {
public:
    COMPONENT(ThingInPieces, Component, list, outline, animator, zaz, seat, flySound, animDelay)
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
    void showShadow(int index);
    void hideShadow();
    /// The piece that is held fills its slot, wherever on the machine it was let go.
    void checkDrop();

private:
    Routine takeZazAboard();
    void playSound();
    /// Its answer to a touch while there is nothing to throw.
    void hop();
};

/// Throws Zaz, when its movement says so.
class Thrower : public Component {
public:
    COMPONENT(Thrower, Component, objectToFly, objAnimator)
    OPERATIONS(Thrower, throwZaz)
    Ref<Object> objectToFly;
    Ref<Animator> objAnimator;
    void throwZaz();
};

/// A piece that lies in the street.
class StreetPiece : public Drag {
public:
    COMPONENT(StreetPiece, Drag)
    int TAG = -1;  ///< its slot
    Ref<ThingInPieces> machine;
    float defaultScale = 1;

    /// Looks like its slot, but no larger than what a hand can hold.
    void beFor(Ref<ThingInPieces> machine, int slot);
    void pressed() override;
    void released() override;
    static float sizeInTheStreet(const Object& slot);

private:
    Ref<Object> look() const { return object().child(0); }
};

/// Where the view stops. Its machine, the pieces and whoever waits there.
class StreetStop : public Component {
public:
    COMPONENT(StreetStop, Component, flyPoint, flyPath, batPlace, machinePlace, piecesPlaces, cartZaz)
    Ref<Object> flyPoint;  ///< where Zaz lands in the end
    std::vector<Ref<Object>> flyPath;
    Ref<Object> batPlace, machinePlace;
    std::vector<Ref<Object>> piecesPlaces;  ///< at least one for each piece
    Ref<Object> cartZaz;                    ///< Zaz as he waits here
    Ref<ThingInPieces> machineScript;

    void created() override;
    void setUpMachine(Ref<Object> machine);
    void setUpDragItem();
    void enablePieces();
    Routine photoCrack();
    Routine zazJumpIntoScene();

private:
    Routine setUpCrackParts(int i, Vec2 startPlace);
    Ref<StreetPiece> addPiece(int i);
};

/// Zaz's hat on wheels.
class HatCart : public Component {
public:
    COMPONENT(HatCart, Component, rotationSpeed, wheels)
    bool rotateWheel = false;
    float rotationSpeed = -30;  ///< tens of degrees each second
    std::vector<Ref<Object>> wheels;
    void frame() override;
};

/// On the camera: goes on to the checkpoint of the level, with whoever travels along.
class TravellingCamera : public Component {
public:
    COMPONENT(TravellingCamera, Component, speed, objects)
    bool move = false;
    bool moveObj = false;  ///< `objects` come along
    float speed = 7.5f;
    std::vector<Ref<Object>> objects;
    void frame() override;
};

/// He began it.
class Bat : public Component {
public:
    enum class ANIMATION_STATE { IDLE, FLY, HIT, HANG, FLAP };
    COMPONENT(Bat, Component, animator)
    Ref<Animator> animator;
    void created() override;
    void pressed() override;
    void switchAnimation(ANIMATION_STATE state);

private:
    Routine enableClick();
    Routine flapWings();
};

/// A flash that grows and fades.
class HitEffect : public Component {
public:
    COMPONENT(HitEffect, Component)
    void started() override;
};

/// Zaz and the bat play tag along the street.
class BatPiecesGame : public MiniGameManager {
public:
    MANAGER(BatPiecesGame, MiniGameManager, travellingCamera, smokeParticle, bat, hitEffect, checkPoints, machineTemplates, photo,
            piece, zaz, dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound, batSound, batHitSound,
            batFallSound, cheerSound, objHitSound, moveSound, tabSound)
    Ref<TravellingCamera> travellingCamera;
    Ref<Object> smokeParticle, hitEffect;
    Ref<Bat> bat;
    std::vector<Ref<StreetStop>> checkPoints;
    std::vector<Ref<Object>> machineTemplates;
    Ref<Object> photo, piece;
    Ref<HatCart> zaz;
    int level = 0;
    AudioClip dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound, batSound, batHitSound, batFallSound,
        cheerSound, objHitSound, moveSound, tabSound;

    void started() override;
    Ref<StreetStop> checkPoint() const { return checkPoints.at(level); }
    void setUpGame();
    void nextLevel();
    void stoppedAtCheckPoint();
    void batHit();
    void onGameEnd();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine rollIn();
    Routine photoTurnIntoBat();
    Routine tumble(Ref<StreetStop> next);
    void travel(bool withCart);
};

}  // namespace bat_pieces
