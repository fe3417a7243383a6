#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// What the child has made lies before hungry friends, and the child hands it out: whatever it touches hops into a mouth.
/// `co_await meal->share(foods, guests)` ends when all is eaten. To a child that only looks on they show how, and help
/// themselves. Guests need figures, or have one below them.
class Meal : public Component {
public:
    COMPONENT(Meal, Component, bite, patience)
    AudioClip bite;
    float patience = 2;  ///< seconds until somebody takes the first one

    Routine share(std::vector<Ref<Object>> foods, std::vector<Ref<Object>> guests);
    /// The same with so many of what the child has won: they come from somewhere and lie in a row first.
    Routine serve(Ref<Object> food, int count, Vec2 from, Vec2 middle, std::vector<Ref<Object>> guests);
    /// To whoever has had the least; among several to the nearest.
    void give(Ref<Object> food);
    void frame() override;

private:
    struct Guest {
        Ref<Object> who;
        int helpings = 0;
    };
    std::vector<Guest> table;
    std::vector<Ref<Object>> left;
    int beingEaten = 0;
    float waited = 0;
};

/// A food of the meal.
class Helping : public Component {
public:
    COMPONENT(Helping, Component)
    Ref<Meal> meal;
    void pressed() override { meal->give(&object()); }
};
