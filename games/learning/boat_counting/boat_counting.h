#pragma once
#include <array>

#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/learning/counting.h"

namespace boat_counting {

/// An animal that can hold food.
class BoatSortByNumberhand : public Component {
public:
    COMPONENT(BoatSortByNumberhand, Component, hand, animator)
    Ref<Object> hand;
    Ref<Animator> animator;
};

/// The cloud with as much food as there are animals feeds them.
class BoatSortByNumberTab : public NumberCloud {
public:
    COMPONENT(BoatSortByNumberTab, NumberCloud)
    bool isRight() const override;

protected:
    void chosen() override;
    void refused() override;
};

/// One to three animals of a kind sail in and are hungry, five times. Each time the coast is another one, and in the end
/// there is an island where one of each kind waits for the last ones.
class SceneManagerBoatSortByNumberGame : public MiniGameManager {
public:
    MANAGER(SceneManagerBoatSortByNumberGame, MiniGameManager, animals, boats, hats, places, bubble, thoughtFoodParent, food,
            audioClips, apearSound, boingSound, roundNo, coast, evening, shore, waiting)
    std::vector<Ref<BoatSortByNumberhand>> animals;
    std::vector<Ref<Object>> boats, hats;  ///< another one for each place
    std::vector<Vec2> places;              ///< for one boat, and for two; three take them all
    Ref<Object> bubble;                    ///< the three clouds
    std::vector<Ref<BoatSortByNumberTab>> thoughtFoodParent;
    std::vector<Picture> food;
    std::vector<AudioClip> audioClips;  ///< cheers
    AudioClip apearSound, boingSound;
    int roundNo = 5;
    Ref<Object> coast;          ///< passes by from round to round
    Ref<Sprite> evening;        ///< the sky of the last rounds
    Ref<Object> shore;          ///< the island of the end
    std::vector<Vec2> waiting;  ///< on it, for one of each earlier round

    std::vector<Ref<Object>> boat;                  ///< of this round
    std::vector<Ref<BoatSortByNumberhand>> animal;  ///< who sail them
    std::array<int, 3> noOfItemInBubble{1, 2, 3};   ///< on each cloud
    int noOfAnimalEntry = 0;

    void started() override;
    void feed(Ref<BoatSortByNumberTab> cloud);
    void act(const std::string& state);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void drawNumber();
    Routine AnimalEntry();
    void BoatAnimalInstantiate(Ref<BoatSortByNumberhand> kind, int place);
    void bringClouds(float height, float seconds);
    void ThoughtBubbleActive();
    Routine serve(Ref<BoatSortByNumberTab> cloud);
    Routine BoatReplace();
    void sailOn();
    void land(Ref<BoatSortByNumberhand> sailor, Vec2 place);
    Routine picnic();
    std::vector<int> kinds;  ///< one for each round
};

}  // namespace boat_counting
