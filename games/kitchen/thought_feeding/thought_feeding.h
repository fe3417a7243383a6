#pragma once
#include "core/character/character.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/shared_cake.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "games/kitchen/passing_food.h"

namespace thought_feeding {

enum class Place { meadow, beach, deep, moon };

/// A food on the belt: an animal eats it, or it tumbles away.
class BeltFood : public PassingFood {
public:
    COMPONENT(BeltFood, PassingFood)
    void started() override;
    void pressed() override;
    void flyInto(Vec2 mouth);
    void swell();
    /// Under water it comes in a bubble, and on the moon it tumbles.
    void heed(Place place);

protected:
    bool offer() override;
    void tumbleAway() override;

private:
    void ride();
    void setDisableClickOnScreen();
};

/// Three animals think of food, four times; who has eaten all that it thought of gets a laughing face.
class SceneManagerThoughtBubbleEating : public PassingFoodGame {
public:
    MANAGER(SceneManagerThoughtBubbleEating, PassingFoodGame, thoughtItemPrefab, emojiPrefab, food, animals, thoughtBubbles,
            emojiActive, jokes, foodPrefab, roundNo, tickPrefab, foodParent, characterExitPos, cake, seats, boingSound,
            balloonPopSound, eatSound, babyAhh, yuckSound)
    static constexpr int numberOfAnimalToEnter = 3;
    template <class T>
    using PerAnimal = std::array<T, numberOfAnimalToEnter>;

    Ref<Object> thoughtItemPrefab, emojiPrefab, foodPrefab, tickPrefab;
    /// What a food does to whoever tastes it, wanted or not.
    struct Joke {
        Picture food;
        Vec2 shape;
        AudioClip sound;
        Ref<Object> effect;
        RECORD(Joke, food, shape, sound, effect)
    };
    std::vector<Joke> jokes;
    std::vector<Picture> food;         ///< the first three are what the animals think of
    std::vector<Ref<Object>> animals;  ///< who can come; the first three are here
    std::vector<Ref<Object>> thoughtBubbles;
    std::vector<Picture> emojiActive;  ///< how whoever has had enough feels, in each round
    int roundNo = 4;
    Ref<Object> foodParent;
    Ref<SharedCake> cake;  ///< for everybody, at the end
    std::vector<Ref<Object>> seats;
    std::vector<Vec2> characterExitPos{{-20, -5}, {0, -12}, {20, -5}};
    AudioClip boingSound, balloonPopSound, eatSound, babyAhh, yuckSound;

    PerAnimal<Ref<Character>> animal, earlier;  ///< at the table now, and before them
    PerAnimal<std::vector<Ref<Object>>> thoughtItems, tick, emojis;
    PerAnimal<int> noOfItemInABubble{}, bubbleTickCount{};
    int roundIndex = 0;
    int emojiActivateCounter = 0;      ///< animals that have had enough in this round
    bool isThoughtFoodEnable = false;  ///< the animals can be fed

    void started() override;
    std::string mistakeInScene() const override;
    /// The animal eats the food if it still thinks of it, and else pulls a face.
    bool taste(Drop& taster, BeltFood& offered);
    void lookAt(Ref<Object> carried);
    /// Round from an apple, flat from a cookie, until the next bite.
    void takeShape(int place, const Picture& tasted);
    void lookAround();
    Place place() const { return static_cast<Place>(roundIndex); }
    /// On the moon all that they think of is huge.
    bool areWishesGiant() const { return roundIndex == roundNo - 1; }

private:
    HelpingHand::Move wantedFood() const override;
    bool isHungry(int place) const { return bubbleTickCount[place] < noOfItemInABubble[place]; }
    Routine greet();
    void dressUp();
    Routine thoughtBubbleActive();
    Routine nextGuests();
    Routine foodInstantiate();
    void createMarkers();
    void chooseWishes();
    int onTheirWay(const Picture& wanted) const;
    void serve(int counter, float x);
    void fillBubble(int bubble);
    void onComplete(int bubbleNo, int thoughtItem);
    void disableThoughtBubble(int index);
    void rejoice(int place);
    void crownWith(int place, const Picture& eaten);
    void sitDown();
    void regainShapes();
    void completeRound();
    void resetGame();
    Routine feast();

    PerAnimal<int> portions{};         ///< of the next wishes
    PerAnimal<Vec2> builds;            ///< how large they are before they taste anything
    PerAnimal<Tween> rising, rocking;  ///< of those who have had enough
};

}  // namespace thought_feeding
