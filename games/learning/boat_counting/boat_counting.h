#pragma once
#include <array>

#include "core/counting/counting.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"

namespace boat_counting {

/// An animal that can hold food.
class Sailor : public Component {
public:
    COMPONENT(Sailor, Component, hand, animator)
    Ref<Object> hand;
    Ref<Animator> animator;
};

/// A piece of food that the child hands to a hungry sailor.
class Treat : public Drag {
public:
    COMPONENT(Treat, Drag)
    void released() override;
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

/// One to three animals of a kind sail in and are hungry, five times. Each time the coast is another one, and in the end
/// there is an island where one of each kind waits for the last ones, and which wakes up.
class SceneManagerBoatCounting : public MiniGameManager {
public:
    MANAGER(SceneManagerBoatCounting, MiniGameManager, animals, boats, hats, places, bubble, thoughtFoodParent, food, audioClips,
            appearSound, boingSound, roundNo, coast, shore, face, waiting, bathers)
    std::vector<Ref<Sailor>> animals;
    std::vector<Ref<Object>> boats;  ///< another kind for each round
    std::vector<Ref<Object>> hats;   ///< another one for each place
    std::vector<Vec2> places;        ///< for one boat, and for two; three take them all
    Ref<Object> bubble;              ///< the three clouds
    std::vector<Ref<FoodCloud>> thoughtFoodParent;
    std::vector<Picture> food;
    std::vector<AudioClip> audioClips;  ///< cheers
    AudioClip appearSound, boingSound;
    int roundNo = 5;
    Ref<Object> coast;                 ///< passes by from round to round
    Ref<Object> shore;                 ///< the island of the end
    Ref<Animator> face;                ///< which it turns out to have
    std::vector<Vec2> waiting;         ///< on it, for one of each earlier round
    std::vector<Ref<Figure>> bathers;  ///< each catches a cap that blows off

    std::vector<Ref<Object>> boat;                 ///< of this round
    std::vector<Ref<Sailor>> animal;               ///< who sail them
    std::array<int, 3> noOfItemInBubble{1, 2, 3};  ///< on each cloud
    int noOfAnimalEntry = 0;

    std::vector<int> hungry;  ///< the places of those who have got nothing yet

    void started() override;
    Routine give(Ref<Object> thing, int place);
    Vec2 mouthOf(int place) const;
    void feed(Ref<FoodCloud> cloud);
    void act(const std::string& state);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void drawNumber();
    Routine animalEntry();
    void boatAnimalInstantiate(Ref<Sailor> kind, int place);
    void bringClouds(float height, float seconds);
    void thoughtBubbleActive();
    Routine serve(Ref<FoodCloud> cloud);
    Routine boatReplace();
    void sailOn();
    void loseCap();
    void land(Ref<Sailor> sailor, Vec2 place);
    Routine picnic();
    Routine wakeIsland();
    int served = 0;          ///< in this round
    std::vector<int> kinds;  ///< one for each round
    std::vector<Ref<Object>> caps;
};

}  // namespace boat_counting
