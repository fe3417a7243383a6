#pragma once
#include "engine/figure.h"
#include "engine/sprite.h"
#include "games/mazes/engine/maze_game.h"

namespace candy_factory {

class Cone;

/// A sweet on the table. It stands on a cone or on another sweet, and takes along what stands on it.
class Candy : public FoundThing {
public:
    COMPONENT(Candy, FoundThing, shadow)
    Picture shadow;       ///< of its kind, where it is wished for
    bool isDrop = false;  ///< has been placed at least once

    void pressed() override;
    void released() override;
    void laidOut() override;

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
    /// Three sweets make a whole ice.
    void wake(Ref<Object> face);
    Vec2 place;  ///< on the table
};

/// Whoever is hungry: one guest comes, others have been watching all the time.
class Eater : public Component {
public:
    COMPONENT(Eater, Component, figure, animName)
    Ref<Figure> figure;
    std::string animName = "eat";
    bool hasEaten = false;
    /// A sweet or a whole cone, with all that stands on it.
    void eating(Ref<Object> food);

private:
    Routine lick(Ref<Object> food);
};

/// Shines behind the sweet that is nearest to the bear.
class Lure : public Component {
public:
    COMPONENT(Lure, Component)
    void created() override { object().setLocalScale(0.f); }
    void frame() override;
};

/// What the bear holds in its paw while it runs: the cone that its guest would like, as a shadow. Each sweet that it comes by
/// fills its place there.
class Cornet : public Component {
public:
    COMPONENT(Cornet, Component)
    void wishFor(const std::vector<Ref<Object>>& sweets);
    void add(const CollectableTile& sweet);

private:
    std::vector<Ref<Object>> wanted;  ///< templates, from the lowest up
    std::vector<Ref<Sprite>> shadows;
};

/// Where the guest waits for it, at the end of a maze.
class WaitingRoom : public Component {
public:
    COMPONENT(WaitingRoom, Component, place)
    Ref<Object> place;
    Ref<Animator> guest;
    void invite(const Figure& who);
    void frame() override;

private:
    bool hasLeft = false;  ///< ahead of the bear
};

/// What all share in the end: each touch hands something of it round.
class Treat : public Component {
public:
    COMPONENT(Treat, Component)
    bool isTouched = false;
    void pressed() override;
};

/// A bear cub fetches sweets out of a candy factory. They come out of a chute, for the child to pile on cones.
class CandyFactory : public MazeGameManager {
public:
    MANAGER(CandyFactory, MazeGameManager, allCandies, wallpapers, tickObject, allCharacters, tableParent, cub, giant,
            characterEatingSound, fallSound, growSound)
    OPERATIONS(CandyFactory, onTickClick)
    std::vector<Ref<Object>> allCandies;  ///< the sweets' templates
    std::vector<Picture> wallpapers;      ///< of the rooms in one maze after another
    Ref<Object> tickObject;
    std::vector<Ref<Eater>> allCharacters;
    Ref<Object> tableParent;
    Ref<Figure> cub;    ///< falls out of the chute when all is eaten
    Ref<Object> giant;  ///< template of a cone as high as the hall, for all
    AudioClip characterEatingSound, fallSound, growSound;
    int totalCount = 0;  ///< sweets that were collected and not yet eaten
    Ref<Eater> guest;    ///< one of them: waits at the end of each maze and behind the table
    Ref<Eater> eater;    ///< the same, once it may eat

    void started() override;
    void onTickClick();
    /// So many sweets were eaten.
    void checkTotalCount(int eaten);

protected:
    std::vector<Ref<Object>> itemsOf(int level) override;
    void levelOpened() override;
    void keep(CollectableTile& tile) override;
    void levelDone() override;
    void allDone() override { run(feed()); }
    HelpingHand::Move placingMove() override;

private:
    Routine feed();
    Routine beFull();
    void comeCloser(float floor);
    Routine shareGiant();
    Routine untilTouched(Ref<Object> treat, Ref<Object> part);
    Routine hopTo(std::vector<Ref<Figure>> guests, float floor);
    bool isFull = false, isTreatAlone = false;
    Ref<Object> awaited;  ///< what is eaten next of the treat, while the child can touch it
};

}  // namespace candy_factory
