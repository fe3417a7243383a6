#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/rolling.h"
#include "core/pictures/photo_puzzle.h"
#include "engine/animator.h"

namespace car_jigsaw {

/// A quarter of the car, which the child carries to its place.
class CarPiece : public PhotoPiece {
public:
    COMPONENT(CarPiece, PhotoPiece)
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    /// Carries it to and fro until the child takes it.
    void rideOn(Ref<Object> whirlwind);
    void freeze(Ref<Object> block);
    bool isFrozen() const { return bool(ice); }

private:
    void crackIce();
    bool isHeld = false;
    Ref<Object> whirl, ice;
    float age = 0;
};

/// Something in the scenery that a piece has flown behind. A tap sends it away until the next round.
class HidingPlace : public Component {
public:
    COMPONENT(HidingPlace, Component, partPos, elsewhere, sound)
    Ref<Object> partPos;             ///< where a piece hides
    std::vector<Picture> elsewhere;  ///< what stands there in the lands that follow, if that is something else
    AudioClip sound;

    void created() override { defaultScale = object().localScale(); }
    void pressed() override;
    void comeBack();
    void moveTo(size_t land);
    void leave();
    /// A piece lies behind it.
    bool hides() const;
    void giggle();

private:
    Vec2 defaultScale;
    bool isLeaving = false;
};

/// A tall car.
class TallCar : public Component {
public:
    COMPONENT(TallCar, Component, characterPos, bed, carSound)
    Ref<Object> characterPos;  ///< Dara's seat
    Ref<Object> bed;           ///< for its load
    AudioClip carSound;
};

/// Photographs the car and cuts the photograph into quarters.
class CarCutter : public PhotoCutter {
public:
    MANAGER(CarCutter, PhotoCutter)
    /// The cuts go through the middle of the car, so that each piece has its share of it.
    void aimAt(const Object& car);
    Routine blowApart(Ref<Object> car);
    void clear();
    /// The place in the silhouette where a piece belongs.
    Ref<Object> placeOf(Ref<Object> piece) const;

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<CarPiece>(); }

private:
    void leaveShadow();
};

/// In each land another mishap takes a car apart; its pieces hide, ride on whirlwinds or freeze, and the child puts it together
/// again. In the end all loads are mixed up.
class SceneManagerCarJigsaw : public MiniGameManager {
public:
    MANAGER(SceneManagerCarJigsaw, MiniGameManager, allCar, drivers, mishaps, lands, whirl, ice, shards, hiddenItem, totalCount,
            daraCharacter, daraAnimator, daraPos, wave, stormAnimator, leaveParticle, moveSound, stormSound, daraEscape,
            daraSadSound, daraHappySound, rightSound, wrongSound, completeSound, sceneResetSound, iceSound)
    std::vector<Ref<TallCar>> allCar;
    Ref<TallCar> carMain;
    std::vector<Ref<Object>> drivers;  ///< of all but the first car in the end
    std::vector<Ref<Object>> mishaps;  ///< what runs into all but the first car
    std::vector<Ref<Object>> lands;    ///< in the order of the cars
    Ref<Object> whirl, ice, shards;    ///< templates: what the pieces of the second and the third car are in
    std::vector<Ref<HidingPlace>> hiddenItem;
    int carCount = 0, totalCount = 3, matchCount = 0;
    Ref<Object> daraCharacter;
    Ref<Animator> daraAnimator;
    Ref<Object> daraPos;
    Ref<Object> wave;
    Ref<Animator> stormAnimator;
    Ref<Object> leaveParticle;
    AudioClip moveSound, stormSound, daraEscape, daraSadSound, daraHappySound, rightSound, wrongSound, completeSound,
        sceneResetSound, iceSound;
    bool isSearching = false;  ///< pieces and hiding places react

    void started() override;
    void placed(Ref<Object> piece);

private:
    Routine carMovement();
    Routine fallApart();
    Routine matchComplete();
    Routine resetGame();
    Routine drive(float to, float seconds);
    Routine runInto(Ref<Object> mishap);
    Routine parade();
    void driveOn(Ref<Object> car);
    void passLoadsOn();
    void sit(bool isIn);
    void giggle();
    HelpingHand::Move nextMove() override;
    Vec2 daraDefaultScale;
    size_t land = 0;  ///< where the parade is
};

}  // namespace car_jigsaw
