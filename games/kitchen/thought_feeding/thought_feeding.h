#pragma once
#include "core/character/character.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "games/kitchen/passing_food.h"

namespace thought_feeding {

/// A food on the belt: an animal eats it, or it tumbles away.
class BeltFood : public PassingFood {
public:
    COMPONENT(BeltFood, PassingFood)
    void started() override;
    void pressed() override;
    void flyInto(Vec2 mouth);

protected:
    bool offer() override;
    void tumbleAway() override;

private:
    void setDisableClickOnScreen();
};

/// Three animals think of food, four times; who has eaten all that it thought of gets a laughing face, and in the end goes home.
class ThoughtFeedingGame : public PassingFoodGame {
public:
    MANAGER(ThoughtFeedingGame, PassingFoodGame, thoughtItemTemplate, emojiTemplate, food, animals, thoughtBubbles, emojiActive,
            emojiInactive, foodTemplate, roundNo, tickTemplate, emojiParent, foodParent, characterExitPlaces,
            characterInstantiatePos, boingSound, balloonPopSound, eatSound, babyAhh, yuckSound)
    static constexpr int numberOfAnimalToEnter = 3;
    template <class T>
    using PerAnimal = std::array<T, numberOfAnimalToEnter>;

    Ref<Object> thoughtItemTemplate, emojiTemplate, foodTemplate, tickTemplate;
    std::vector<Picture> food;         ///< the first three are what the animals think of
    std::vector<Ref<Object>> animals;  ///< who can come; the first three are here
    std::vector<Ref<Object>> thoughtBubbles;
    std::vector<Picture> emojiActive, emojiInactive;  ///< for each round
    int roundNo = 4;
    Ref<Object> emojiParent, foodParent;
    std::vector<Vec2> characterExitPlaces{{-20, -5}, {0, -12}, {20, -5}},
        characterInstantiatePos{{-5, -4.5f}, {0, -4.5f}, {5, -4.5f}};
    AudioClip boingSound, balloonPopSound, eatSound, babyAhh, yuckSound;

    PerAnimal<Ref<Character>> animal;  ///< at the table
    PerAnimal<std::vector<Ref<Object>>> thoughtItems, tick, emojis;
    PerAnimal<int> noOfItemInABubble{}, bubbleTickCount{};
    int roundIndex = 0;
    int emojiActivateCounter = 0;      ///< animals that have had enough in this round
    int animalExitCount = 0;           ///< animals that have left
    bool isThoughtFoodEnable = false;  ///< the animals can be fed

    void started() override;
    /// The animal eats the food if it still thinks of it, and else pulls a face.
    bool taste(Drop& taster, BeltFood& offered);
    void lookAt(Ref<Object> carried);
    void lookAround();

private:
    HelpingHand::Move wantedFood() const override;
    bool isHungry(int place) const { return bubbleTickCount[place] < noOfItemInABubble[place]; }
    Routine animalEntry();
    Routine thoughtBubbleActive();
    Routine foodInstantiate();
    void createMarkers();
    void chooseWishes();
    void serve(int counter, float x);
    void fillBubble(int bubble);
    void onComplete(int bubbleNo, int thoughtItem);
    void disableThoughtBubble(int index);
    void completeRound();
    void resetGame();
    Routine removeAnimal(int place);
};

}  // namespace thought_feeding
