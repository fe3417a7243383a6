#pragma once
#include "core/mouths/mouth.h"
#include "games/arcade/party/party_manager.h"

namespace feeding_animal {

/// A side's animal.
class HungryAnimal : public Mouth {
public:
    COMPONENT(HungryAnimal, Mouth)
    void pressed() override;
};

/// The computer opens the mouth of its animal now and then.
class ComputerFeeder : public Component {
public:
    COMPONENT(ComputerFeeder, Component, pause, computer)
    float pause = 2;  ///< seconds with an open mouth, and with a closed one
    Ref<HungryAnimal> computer;

    void started() override { run(openNowAndThen()); }

private:
    Routine openNowAndThen();
};

/// Food flies towards two animals. Who holds a finger on an animal opens its mouth; the first one that is full wins.
class FeedingAnimalParty : public PartyManager {
public:
    MANAGER(FeedingAnimalParty, PartyManager, animals, thrower, feeder, holdingHand, cheerSound)
    std::vector<Ref<HungryAnimal>> animals;  ///< one a side
    Ref<FoodThrower> thrower;
    Ref<Object> feeder;
    Ref<Object> holdingHand;  ///< shows that a finger stays on an animal
    AudioClip cheerSound;

    void started() override;

    int goal() const override { return 16; }

protected:
    void playersChosen() override;
    void getReady() override;
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch(int side) const override;

private:
    Routine beGlad(Ref<HungryAnimal> winner);
};

}  // namespace feeding_animal
