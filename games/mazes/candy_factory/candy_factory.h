#pragma once
#include "engine/figure.h"
#include "games/mazes/tile_maze/maze_game.h"

namespace candy_factory {

class Cone;

/// A sweet on the table. It stands on a cone or on another sweet, and takes along what stands on it.
class Candy : public FoundThing {
public:
    COMPONENT(Candy, FoundThing)
    bool isDrop = false;  ///< has been placed at least once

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
    COMPONENT(Eater, Component, figure, animName)
    Ref<Figure> figure;
    std::string animName = "eat";
    /// A sweet or a whole cone goes into its mouth, with all that stands on it.
    void eating(Ref<Object> food);
};

/// A bear cub eats its way through a candy factory. What it has eaten comes out of a pipe again, for the child to pile on cones.
class CandyFactory : public MazeGameManager {
public:
    MANAGER(CandyFactory, MazeGameManager, candies, tick, characters, tableParent, tiers, characterEatingSound)
    OPERATIONS(CandyFactory, onTickClick)
    std::vector<Ref<Object>> candies;  ///< the sweets' templates
    Ref<Object> tick;
    std::vector<Ref<Eater>> characters;
    Ref<Object> tableParent;
    Ref<Object> tiers;  ///< on which sweets lie until they have a cone
    AudioClip characterEatingSound;
    int totalCount = 0;  ///< sweets that were collected and not yet eaten
    Ref<Eater> eater;

    void started() override;
    void onTickClick();
    /// So many sweets were eaten.
    void checkTotalCount(int eaten);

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
