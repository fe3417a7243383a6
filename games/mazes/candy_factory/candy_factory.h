#pragma once
#include "engine/figure.h"
#include "games/mazes/tile_maze/maze_game.h"

namespace candy_factory {

class Cone;

/// A sweet on the table. It stands on a cone or on another sweet, and takes along what stands on it.
class Candy : public FoundThing {
public:
    COMPONENT(Candy, FoundThing)
    bool wasPlaced = false;  ///< has been placed at least once

    void pressed() override;
    void released() override;

protected:
    void arrivedHome() override;

private:
    Ref<Cone> tower;  ///< that it was taken off
};

/// A cone. All that is put on it becomes one tower, which sways.
class Cone : public Drag {
public:
    COMPONENT(Cone, Drag)
    void created() override;
    void pressed() override;
    void released() override;
    void frame() override;
    /// On the uppermost sweet, or in the empty cone.
    void put(Ref<Object> candy);

protected:
    void arrivedHome() override;

private:
    Vec2 place;  ///< on the table
};

/// Whoever comes to eat.
class Eater : public Component {
public:
    COMPONENT(Eater, Component, figure, eats)
    Ref<Figure> figure;
    std::string eats = "eat";
    /// A sweet or a whole cone goes into its mouth, with all that stands on it.
    void eating(Ref<Object> food);
};

/// A bear cub eats its way through a candy factory. What it has eaten comes out of a pipe again, for the child to pile on cones.
class CandyFactory : public MazeGameManager {
public:
    MANAGER(CandyFactory, MazeGameManager, candies, tick, eaters, table, tiers, eatingSound)
    OPERATIONS(CandyFactory, tickTapped)
    std::vector<Ref<Object>> candies;  ///< the sweets' templates
    Ref<Object> tick;
    std::vector<Ref<Eater>> eaters;
    Ref<Object> table;
    Ref<Object> tiers;  ///< on which sweets lie until they have a cone
    AudioClip eatingSound;
    int uneaten = 0;  ///< sweets that were collected and not yet eaten
    Ref<Eater> eater;

    void started() override;
    void tickTapped();
    /// So many sweets were eaten.
    void countEaten(int eaten);

protected:
    std::vector<Ref<Object>> itemsOf(int level) override;
    void keep(CollectableTile& tile) override;
    void levelDone() override;
    void allDone() override { run(feed()); }
    HelpingHand::Move placingMove() override;

private:
    Routine feed();
    bool isFed = false;  ///< the last sweet was eaten
};

}  // namespace candy_factory
