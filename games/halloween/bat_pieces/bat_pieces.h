#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/group.h"
#include "engine/panel.h"

namespace bat_pieces {

class Thrower;

/// Something in pieces: a machine that can throw Zaz, or the photo. Each of its slots is a part of it, in its place.
class ThingInPieces : public Component {
public:
    COMPONENT(ThingInPieces, Component, slots, outline, animator, zaz, seat, flySound)
    std::vector<Ref<Object>> slots;  ///< the slots
    Ref<Visual> outline;             ///< gets their shadows
    Ref<Animator> animator;          ///< lets the finished machine work; the photo has none
    Ref<Object> zaz, seat;           ///< he is hidden until it is finished, and then rides on that slot
    AudioClip flySound;
    bool isReady = false;  ///< finished, and beside Zaz's place
    int dropCount = 0;
    Ref<Object> heldSlot;  ///< the slot of the piece that is held

    void created() override;
    void pressed() override;
    bool isFinished() const { return dropCount == static_cast<int>(slots.size()); }
    /// Shows the slot of a piece that was picked up.
    void showShadow(int index);
    void hideShadow();
    /// The piece that is held fills its slot, wherever on the machine it was let go.
    void fillSlot();

private:
    Routine takeZazAboard();
    /// Its answer to a touch while there is nothing to throw.
    void hop();
};

/// Throws Zaz, when its movement says so.
class Thrower : public Component {
public:
    COMPONENT(Thrower, Component, rider, riderFigure)
    OPERATIONS(Thrower, throwZaz)
    Ref<Object> rider;
    Ref<Animator> riderFigure;
    void throwZaz();
};

/// A piece that lies in the street.
class StreetPiece : public Drag {
public:
    COMPONENT(StreetPiece, Drag)
    int slotIndex = -1;  ///< its slot
    Ref<ThingInPieces> machine;
    float streetSize = 1;

    /// Looks like its slot, but no larger than what a hand can hold.
    void beFor(Ref<ThingInPieces> machine, int slot);
    void pressed() override;
    void frame() override;
    void released() override;
    static float sizeInTheStreet(const Object& slot);

private:
    Ref<Object> look() const { return object().child(0); }
};

/// Where the view stops. Its machine, the pieces and whoever waits there.
class StreetStop : public ViewBound {
public:
    COMPONENT(StreetStop, Component, landing, flyPath, batPlace, machinePlace, piecePlaces, waitingZaz)
    Ref<Object> landing;  ///< where Zaz lands in the end
    std::vector<Ref<Object>> flyPath;
    Ref<Object> batPlace, machinePlace;
    std::vector<Ref<Object>> piecePlaces;  ///< at least one for each piece
    Ref<Object> waitingZaz;                ///< Zaz as he waits here
    Ref<ThingInPieces> thing;

    void follow() override;
    void setUpMachine(Ref<Object> machine);
    void layOutPieces();
    void givePieces();
    Routine crackPhoto();
    Routine zazJumpIntoScene();
    Routine comeCloser();

private:
    float room = 1;  ///< for which the pieces lie apart
    Routine dropShard(int i, Vec2 startPlace);
    Ref<StreetPiece> addPiece(int i);
};

/// Zaz's hat on wheels.
class HatCart : public Component {
public:
    COMPONENT(HatCart, Component, rollingSpeed, wheels)
    bool isRolling = false;
    float rollingSpeed = -30;  ///< tens of degrees each second
    std::vector<Ref<Object>> wheels;
    void frame() override;
};

/// On the camera: goes on to the checkpoint of the level, with whoever travels along.
class TravellingCamera : public Component {
public:
    COMPONENT(TravellingCamera, Component, speed, objects)
    bool isMoving = false;
    bool takesObjects = false;
    float speed = 7.5f;
    std::vector<Ref<Object>> objects;
    void frame() override;
};

/// He began it.
class Bat : public Component {
public:
    COMPONENT(Bat, Component, animator)
    Ref<Animator> animator;
    void created() override;
    void pressed() override;
    void act(const std::string& state) { animator->play(state); }
    /// A touch makes it flap its wings.
    void hang();

private:
    Routine comeWithinReach();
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
    MANAGER(BatPiecesGame, MiniGameManager, travellingCamera, smoke, bat, hitEffect, stops, machineTemplates, photo, piece, zaz,
            dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound, batSound, batHitSound, batFallSound,
            cheerSound, landSound, moveSound, tapSound)
    Ref<TravellingCamera> travellingCamera;
    Ref<Object> smoke, hitEffect;
    Ref<Bat> bat;
    std::vector<Ref<StreetStop>> stops;
    std::vector<Ref<Object>> machineTemplates;
    Ref<Object> photo, piece;
    Ref<HatCart> zaz;
    int level = 0;
    AudioClip dropSound, shakeSound, cartSound, glassBreakSound, pieceFallSound, poofSound, batSound, batHitSound, batFallSound,
        cheerSound, landSound, moveSound, tapSound;

    void started() override;
    Ref<StreetStop> here() const { return stops.at(level); }
    void playLevel();
    void nextLevel();
    void arrived();
    void batHit();
    void end(Waiting ending = nextFrame());

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine rollIn();
    Routine turnPhotoIntoBat();
    Routine tumble(Ref<StreetStop> next);
    void travel(bool withCart);
};

}  // namespace bat_pieces
