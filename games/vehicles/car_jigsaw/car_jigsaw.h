#pragma once
#include "core/game_frame/mini_game_manager.h"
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
};

/// Something in the scenery that a piece has flown behind. A tap sends it away until the next round.
class HidingPlace : public Component {
public:
    COMPONENT(HidingPlace, Component, partPlace, sound)
    Ref<Object> partPlace;  ///< where a piece hides
    AudioClip sound;

    void pressed() override;
    void comeBack();
    /// A piece lies behind it.
    bool hides() const;
    void giggle();

private:
    Vec2 ownSize;  ///< before it left
    bool isLeaving = false;
};

/// A tall car.
class TallCar : public Component {
public:
    COMPONENT(TallCar, Component, characterPlace, carSound)
    Ref<Object> characterPlace;  ///< Dara's seat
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

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<CarPiece>(); }
};

/// A storm blows a car apart; its pieces hide, and the child puts it together again.
class CarJigsawGame : public MiniGameManager {
public:
    MANAGER(CarJigsawGame, MiniGameManager, allCars, hidingPlaces, dara, daraPlace, wave, storm, puff, moveSound, helloSound,
            stormSound, scaredSound, sadSound, happySound, rightSound, wrongSound, completeSound, waveSound)
    std::vector<Ref<TallCar>> allCars;
    Ref<TallCar> car;
    std::vector<Ref<HidingPlace>> hidingPlaces;
    Ref<Animator> dara;
    Ref<Object> daraPlace;
    Ref<Object> wave;
    Ref<Animator> storm;
    Ref<Object> puff;
    AudioClip moveSound, helloSound, stormSound, scaredSound, sadSound, happySound, rightSound, wrongSound, completeSound,
        waveSound;
    bool isSearching = false;  ///< pieces and hiding places react

    void started() override;
    void placed();

private:
    Routine comeAndBreak();
    Routine fallApart();
    Routine driveOn();
    Routine washAway();
    Routine drive(float to, float seconds, Ease ease = Ease::sineOut);
    void sit(bool isIn);
    void giggle();
    HelpingHand::Move nextMove() override;
    Vec2 daraSize;
};

}  // namespace car_jigsaw
