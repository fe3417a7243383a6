#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/mazes/tile_maze/arrangement.h"
#include "games/mazes/tile_maze/level.h"

class CollectableTile;

/// What the games have in common in which a figure collects things in three mazes and the child makes something of them after
/// each. A game says what lies in its mazes and what follows the last one; the rest is content.
class MazeGameManager : public MiniGameManager {
public:
    MANAGER(MazeGameManager, MiniGameManager, cameraSpeed, figureSpeed, easyLevels, mediumLevels, hardLevels, workshop, boxPlace,
            inventory, dropSound, tapSound, moveSound, tickSound)
    float cameraSpeed = 20, figureSpeed = 5;  ///< units a second
    std::vector<Ref<Object>> easyLevels, mediumLevels, hardLevels;
    Ref<MazeWorkshop> workshop;  ///< goes along, from the end of one maze to that of the next
    Ref<Object> boxPlace;        ///< the box that collected things fly into
    Ref<Animator> inventory;
    /// Something found its place, or was picked up; the view goes on; a point of the way lights up.
    AudioClip dropSound, tapSound, moveSound, tickSound;

    std::vector<Ref<Object>> found;  ///< templates of what was collected in this maze, in that order
    Event<Ref<Object>> onCollected;
    bool canLead = false;  ///< the figure may be moved
    int levelNumber = 0;
    Ref<MazeLevel> level;  ///< the maze that is being played
    Ref<MazeFigure> character;

    /// Deals and opens the first maze.
    void startLevel();
    void collect(CollectableTile& tile);
    /// The figure has come by a point of the way that was dark.
    virtual void pointLit() { play(tickSound); }
    void shiftView(float x);
    /// The figure waits for the finger again, in view.
    void leadOn();
    /// And not right at its edge.
    bool isInView(float x) const;
    /// The figure has come to the end of its maze.
    void reachEnd();
    /// All that was collected has found its place.
    void placedAll();
    void goOn();

protected:
    virtual std::vector<Ref<Object>> itemsOf(int level) = 0;
    /// `level` is new: a game can still change it.
    virtual void levelOpened() {}
    /// What happens to a thing that was collected: it flies into the box.
    virtual void keep(CollectableTile& tile);
    /// The figure has gone, and the things are about to come out of the box.
    virtual void mazeLeft() {}
    /// What the child does between two mazes, before the view goes on.
    virtual void levelDone() { goOn(); }
    virtual void allDone() = 0;
    HelpingHand::Move nextMove() override;
    /// The same after a maze.
    virtual HelpingHand::Move placingMove() { return MiniGameManager::nextMove(); }

private:
    void openLevel(int number);
    /// As near to it as the ends of the maze let the view come.
    void lookAtFigure();
    std::vector<int> routeOnward() const;
    Routine finishLevel();
    Routine travelOn();
    Ref<Object> ahead;  ///< where the hand leads the figure
};
