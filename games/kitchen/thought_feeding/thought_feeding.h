#pragma once
#include "core/character/character.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "games/kitchen/passing_food.h"

namespace thought_feeding {

/// A food on the belt: an animal eats it, or it tumbles away.
class ThoughtBubbleEatingDrag : public PassingFood {
public:
    COMPONENT(ThoughtBubbleEatingDrag, PassingFood)
    void started() override;
    void pressed() override;
    void flyInto(Vec2 mouth);

protected:
    bool offer() override;
    void tumbleAway() override;

private:
    void SetDisableClickOnScreen();
};

/// Three animals think of food, four times; who has eaten all that it thought of gets a laughing face.
class SceneManagerThoughtBubbleEating : public PassingFoodGame {
public:
    MANAGER(SceneManagerThoughtBubbleEating, PassingFoodGame, thoughtItemPrefab, imogPrefab, food, animals, thoughtBubbles,
            imogActive, imogDeActive, foodPrefab, roundNo, tickPrefab, imogparent, foodparent, characterExitPos,
            characterInstantiatePos, boingSound, balloonPopSound, eatSound, babayAhh, yuckSound)
    static constexpr int numberOfAnimalToEnter = 3;
    template <class T>
    using PerAnimal = std::array<T, numberOfAnimalToEnter>;

    Ref<Object> thoughtItemPrefab, imogPrefab, foodPrefab, tickPrefab;
    std::vector<Picture> food;         ///< the first three are what the animals think of
    std::vector<Ref<Object>> animals;  ///< who can come; the first three are here
    std::vector<Ref<Object>> thoughtBubbles;
    std::vector<Picture> imogActive, imogDeActive;  ///< for each round
    int roundNo = 4;
    Ref<Object> imogparent, foodparent;
    std::vector<Vec2> characterExitPos{{-20, -5}, {0, -12}, {20, -5}},
        characterInstantiatePos{{-5, -4.5f}, {0, -4.5f}, {5, -4.5f}};
    AudioClip boingSound, balloonPopSound, eatSound, babayAhh, yuckSound;

    PerAnimal<Ref<Character>> animal;
    PerAnimal<std::vector<Ref<Object>>> thoughtItems, tick, imog;
    PerAnimal<int> noOfItemInABubble{}, bubbleTickCount{};
    int roundcount = 0;
    int imogActivateCounter = 0;  ///< animals that have had enough in this round
    int animalExitCount = 0;
    bool isThoughtFoodEnable = false;  ///< the animals can be fed

    void started() override;
    /// The animal eats the food if it still thinks of it, and else pulls a face.
    bool taste(Drop& taster, ThoughtBubbleEatingDrag& offered);
    void lookAt(Ref<Object> carried);
    void lookAround();

private:
    HelpingHand::Move wantedFood() const override;
    bool isHungry(int place) const { return bubbleTickCount[place] < noOfItemInABubble[place]; }
    Routine AnimalEntry();
    Routine ThoughtBubbleActive();
    Routine FoodInstantiate();
    void createMarkers();
    void fillBubble(int bubble);
    void OnComplete(int bubbleNo, int thoughtItem);
    void DisableThoughtBubble(int index);
    void completeRound();
    void ResetGame();
    Routine RemoveAnimal(int index);
};

}  // namespace thought_feeding
