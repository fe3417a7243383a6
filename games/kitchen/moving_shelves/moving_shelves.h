#pragma once
#include <optional>

#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "engine/sprite.h"
#include "games/kitchen/passing_food.h"

namespace moving_shelves {

/// A food that glides along its shelf.
class ShelfFood : public PassingFood {
public:
    COMPONENT(ShelfFood, PassingFood, sprite, face)
    Ref<Sprite> sprite, face;
    int foodIndex = 0;  ///< which food of the manager's list it is
    bool goesLeft = false;

    void started() override;
    void pressed() override;
    void frame() override;
    /// Looks like that food of the manager's list.
    void become(int food);
    void setOrder(int order);

protected:
    bool offer() override;
    void tumbleAway() override;
    void arrivedHome() override;

private:
    void wobble();
    void dropIntoBasket();
    void sayNo();
};

/// Puts food on the shelves without end.
class ShelfFiller : public Component {
public:
    COMPONENT(ShelfFiller, Component, food, starts)
    Ref<Object> food;
    std::vector<Vec2> starts;  ///< where food begins, for each shelf
    int count = 0;             ///< foods created so far

    void started() override;

private:
    Routine fill();
    void putOnShelves(float alreadyGone);
};

/// A monkey thinks of a food, five times, and the child finds it on the shelves. Then it carries them home.
class MovingShelvesGame : public PassingFoodGame {
public:
    MANAGER(MovingShelvesGame, PassingFoodGame, basket, monkey, bubble, tick, food, thoughtFoodTemplate, monkeyFigure, faces,
            enough, yaySound, noSound, cheerSound)
    Ref<Object> basket, monkey, bubble, tick, thoughtFoodTemplate;
    std::vector<Picture> food;
    std::vector<Vec2> faces;  ///< where each food has its face
    Ref<Animator> monkeyFigure;
    int nextOrder = 20;  ///< the order of the next food in the basket
    int wanted = -1;     ///< the wanted food; -1 while there is none
    Ref<Object> thoughtFood;
    int foodCount = 0;
    int enough = 5;
    AudioClip yaySound, noSound, cheerSound;

    void started() override;
    void found();

private:
    HelpingHand::Move wantedFood() const override;
    Routine arrive();
    Routine think();
    Routine celebrate();
    Routine walkHome();
    std::optional<InputLock::Hold> still;  ///< from the last food on
};

}  // namespace moving_shelves
