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
    void shrink();
};

/// Three animals think of food, four times; who has eaten all that it thought of gets a laughing face, and in the end goes home.
class ThoughtFeedingGame : public PassingFoodGame {
public:
    MANAGER(ThoughtFeedingGame, PassingFoodGame, thoughtItemTemplate, markerTemplate, food, animals, clouds, gladMarkers,
            emptyMarker, foodTemplate, rounds, tickTemplate, markerRow, foodParent, seats, boingSound, popSound, eatSound,
            gladSound, yuckSound)
    static constexpr int seatCount = 3;
    template <class T>
    using PerAnimal = std::array<T, seatCount>;

    Ref<Object> thoughtItemTemplate, markerTemplate, foodTemplate, tickTemplate;
    std::vector<Picture> food;         ///< the first three are what the animals think of
    std::vector<Ref<Object>> animals;  ///< who can come; the first three are here
    std::vector<Ref<Object>> clouds;
    std::vector<Picture> gladMarkers;  ///< for each round
    Picture emptyMarker;
    int rounds = 4;
    Ref<Object> markerRow, foodParent;
    std::vector<Vec2> seats;
    AudioClip boingSound, popSound, eatSound, gladSound, yuckSound;

    PerAnimal<Ref<Character>> eaters;  ///< at the table
    PerAnimal<std::vector<Ref<Object>>> thoughtItems, ticks, markers;
    PerAnimal<int> wishCount{}, eatenCount{};
    int round = 0;
    int satisfied = 0;     ///< animals that have had enough in this round
    bool canFeed = false;  ///< the animals can be fed

    void started() override;
    /// The animal eats the food if it still thinks of it, and else pulls a face.
    bool taste(Drop& taster, BeltFood& offered);
    void lookAt(Ref<Object> carried);
    void lookAround();

private:
    HelpingHand::Move wantedFood() const override;
    bool isHungry(int place) const { return eatenCount[place] < wishCount[place]; }
    Routine comeToTable();
    Routine think();
    Routine runBelt();
    void createMarkers();
    void chooseWishes();
    void serve(int counter, float x);
    void thinkOfFood(int place);
    void ate(int place);
    void clearThought(int place);
    void completeRound();
    Routine goHome(int place, bool isLast);
};

}  // namespace thought_feeding
