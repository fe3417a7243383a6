#pragma once
#include <array>

#include "core/counting/counting.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace boat_counting {

/// An animal that can hold food.
class Sailor : public Component {
public:
    COMPONENT(Sailor, Component, hand)
    Ref<Object> hand;
    void act(const std::string& state) { get<Animator>()->playAnew(state); }
};

/// The cloud with as much food as there are animals feeds them.
class FoodCloud : public NumberCloud {
public:
    COMPONENT(FoodCloud, NumberCloud)
    bool isRight() const override;

protected:
    void chosen() override;
    void refused() override;
};

/// One to three animals of a kind sail in and are hungry, five times. Each time the coast is another one.
class BoatCountingGame : public MiniGameManager {
public:
    MANAGER(BoatCountingGame, MiniGameManager, animals, boats, hats, places, cloudRow, clouds, food, cheers, appearSound,
            boingSound, rounds, coast, evening)
    std::vector<Ref<Sailor>> animals;
    std::vector<Ref<Object>> boats, hats;  ///< another one for each place
    std::vector<Vec2> places;              ///< for one boat, and for two; three take them all
    Ref<Object> cloudRow;                  ///< the three clouds
    std::vector<Ref<FoodCloud>> clouds;
    std::vector<Picture> food;
    std::vector<AudioClip> cheers;
    AudioClip appearSound, boingSound;
    int rounds = 5;
    Ref<Object> coast;    ///< passes by from round to round
    Ref<Sprite> evening;  ///< the sky of the last rounds

    std::vector<Ref<Object>> fleet;       ///< of this round
    std::vector<Ref<Sailor>> crew;        ///< who sail them
    std::array<int, 3> amounts{1, 2, 3};  ///< on each cloud
    int animalCount = 0;

    void started() override;
    void feed(Ref<FoodCloud> cloud);
    void act(const std::string& state);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void drawNumber();
    Routine sailIn();
    Tween sendBoat(Ref<Sailor> kind, int place);
    void bringClouds(float height, float seconds);
    void fillClouds();
    Routine serve(Ref<FoodCloud> cloud);
    Routine nextBoats();
    Routine sailAway();
    std::vector<int> kinds;  ///< one for each round
};

}  // namespace boat_counting
