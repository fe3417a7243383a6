#pragma once
#include "core/cars/decorated_car.h"
#include "engine/audio_clip.h"
#include "engine/group.h"
#include "engine/until_closed.h"
#include "games/vehicles/car_row.h"

/// Garages on a wheel, whose middle lies far below. The child turns it, and slides the cars of a garage along until the
/// one it likes stands in the middle.
class Garages : public Component {
public:
    COMPONENT(Garages, Component, garages, environment, garageButtons, opensAnywhere, opensInMiddle, startSounds, engineSounds,
              hornSounds, onPlay)
    OPERATIONS(Garages, openGarage, play)
    std::vector<Ref<CarRow>> garages;
    std::vector<Ref<Group>> environment;  ///< one for each garage
    Ref<Object> garageButtons;
    bool opensAnywhere = true;   ///< otherwise with the first garage
    bool opensInMiddle = false;  ///< of each row, with cars on both sides; otherwise at its first car
    std::vector<AudioClip> startSounds, engineSounds, hornSounds;  ///< one of each is heard
    Action onPlay;                                                 ///< `selectedCar` is on the road now, and its garage is gone
    int selectedGarageId = 0;
    bool isReady = true;
    Ref<DecoratedCar> selectedCar;
    AudioClip engine;  ///< of `selectedCar`: a loop

    void started() override;
    void openGarage(int garageId);
    void play();
    /// The child comes with this car: there is nothing to choose.
    void skip(int carId, int garageId);
    std::vector<Ref<Object>> allCars() const;
    /// It catches, and then its own sound goes on until somebody hushes `engine`. A second later it honks.
    void startEngine();
    void honk();
    /// Once a car is chosen: the others, painted as they are, take memory that the game needs.
    void letOthersGo() const;
    std::string mistakeInScene() const override;

private:
    void markPlace(int garageId);
    Routine turnTo(int garageId);
};

/// The car with which the child comes from the workshop to the next game.
struct CarHandOver {
    static inline UntilClosed<int> selectedCarId, selectedGarageId;
    static inline UntilClosed<bool> isComing;
};
