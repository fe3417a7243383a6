#pragma once
#include "core/character/character.h"
#include "core/game_frame/meal.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "games/kitchen/passing_food.h"

namespace moving_shelves {

enum class MoveDirection { None, Left, Right };

/// A food that glides along its shelf.
class ShelfFood : public PassingFood {
public:
    COMPONENT(ShelfFood, PassingFood, spriteRenderer, face, worn)
    Ref<Sprite> spriteRenderer, face;
    std::vector<Ref<Sprite>> worn;  ///< in each further place, as the monkey does
    int foodIndex = 0;              ///< which food of the manager's list it is
    MoveDirection moveDirection = MoveDirection::None;

    void pressed() override;
    /// Looks like that food of the manager's list.
    void become(int food);
    void rideOn();
    /// To the other shelf, and back the way it came.
    void hopOver();
    /// As food does in that place of the journey.
    void travelAs(int place);
    /// Long enough for small hands.
    bool staysInSight() const;
    /// The last wish is a giant one.
    void swell();
    void setOrder(int order);

protected:
    bool offer() override;
    void tumbleAway() override;
    void arrivedHome() override;

private:
    void wobble();
    void dropIntoBasket();
    void showBeyondShelf(bool isBeyond);
    float size = 1.45f;
    void soundPlay();
};

/// The monkey with its basket.
class MonkeyWithBasket : public Drop {
public:
    COMPONENT(MonkeyWithBasket, Drop)
    void pressed() override;
};

/// Puts food on the shelves without end.
class ShelfFiller : public Component {
public:
    COMPONENT(ShelfFiller, Component, prefab, pos)
    Ref<Object> prefab;
    std::vector<Vec2> pos{{1.11f, 2.9f}, {12, 0}, {1.11f, -3.5f}};  ///< where food begins, for each shelf
    int createdCount = 0;                                           ///< foods created so far

    void started() override;

private:
    Routine createFood();
    void putOnShelves(float alreadyGone);
};

/// A monkey thinks of a food, five times, and the child finds it on the shelves. Then friends come, and the child
/// feeds them with it.
class SceneManagerMovingShelves : public PassingFoodGame {
public:
    MANAGER(SceneManagerMovingShelves, PassingFoodGame, basket, monkey, bubble, tick, food, thoughtPrefab, monkeyAnimator, faces,
            hats, numberOfFoodToCollect, yaySound, noSound, heheSound, cheerSound, shelves, table, eaters, stowaway, guests)
    Ref<Object> basket, monkey, bubble, tick, thoughtPrefab;
    std::vector<Picture> food;
    std::vector<Vec2> faces;  ///< where each food has its face
    Ref<Animator> monkeyAnimator;
    int layer = 20;             ///< the order of the next food in the basket
    int thoughtFoodIndex = -1;  ///< the food that it thinks of first; -1 while there is none
    int foodCount = 0;
    std::vector<int> wishes;        ///< up to now, all different
    std::vector<Ref<Object>> hats;  ///< what the monkey wears in each further place
    int numberOfFoodToCollect = 5;
    AudioClip yaySound, noSound, heheSound, cheerSound;
    Ref<Object> shelves;  ///< make room for the table at the end
    Ref<Meal> table;
    std::vector<Ref<Animator>> eaters;  ///< who sit down at it
    Ref<Animator> stowaway;             ///< in the basket
    std::vector<Ref<Object>> guests;    ///< who come along from the next places
    float betweenShelves = 0;

    void started() override;
    void onDropComplete(int found);
    bool wants(int food) const;
    bool isWantedInSight() const;
    bool isGiant(int food) const { return food == thoughtFoodIndex && foodCount == numberOfFoodToCollect - 1; }

private:
    struct Thought {
        int food;
        Ref<Object> picture;
    };
    std::vector<Thought> thoughts;  ///< what is still missing
    HelpingHand::Move wantedFood() const override;
    int nextWish() const;
    void welcome(Ref<Object> guest);
    Routine thoughtFoodCreate();
    void changeFood();
    Routine stowawayAppears();
    void comeNearer(float least);
    Routine feast();
    Routine takeAfter(std::vector<Ref<Object>> foods);
};

}  // namespace moving_shelves
