#pragma once
#include "engine/sprite.h"
#include "world/spot.h"

/// Somebody thinks of a food, in a bubble beside his head, and something comes of it when he gets it. With anything else he goes
/// on thinking of the same. It belongs below an animal or a `Keeper`.
class Wish : public Gulp {
public:
    COMPONENT(Wish, Gulp, foods, pause, onlySeated, rests, bubble, picture, onGranted)
    std::vector<Ref<Object>> foods;  ///< he thinks of one of these
    Vec2 pause{3, 6};                ///< seconds until he thinks of the next one, from and to
    bool onlySeated = false;         ///< thinks of nothing on the street
    bool rests = false;              ///< once it was granted, until `forget`
    Ref<Object> bubble;
    Ref<Sprite> picture;  ///< in the bubble
    Action onGranted;

    bool isThinking() const { return bool(food); }
    Ref<Object> wished() const { return food; }
    /// Whether that is what he wishes for; nothing if he wishes for nothing. It is granted with that, after his meal.
    std::optional<bool> taste(const Movable& thing, float mealSeconds = 1.5f);
    /// He thinks of something new after a while.
    void forget();
    bool wants(const Movable& thing) const override { return isThinking() && Gulp::wants(thing); }
    void started() override;
    void pressed() override;
    std::string mistakeInScene() const override;

protected:
    void swallowed(Movable& thing) override;

private:
    void think();
    void grant();
    Ref<Object> food;  ///< that he thinks of
    double thinksAt = 0;
};

/// Stands beside the figure of somebody who is fed, but whom nobody carries: a shopkeeper. If he has a `Wish`, he takes food only
/// as long as he wishes for some.
class Keeper : public Gulp {
public:
    COMPONENT(Keeper, Gulp)
    void eat(Movable& food);
    bool wants(const Movable& food) const override;

protected:
    void swallowed(Movable& food) override { eat(food); }

private:
    static constexpr int bites = 3;  ///< one a second
    Routine savour(std::optional<bool> isWished);
    RoutineHandle meal;
};
