#pragma once
#include <deque>

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/until_closed.h"
#include "games/mazes/drawing_hand.h"
#include "games/mazes/path_game.h"

namespace maze_path {

/// The picture of a maze tells by its pixels where a line may go: clear ones are free, the shine in the finish's colour is the
/// end, all others are wall.
class MazePicture : public Component {
public:
    COMPONENT(MazePicture, Component)
    Texture texture;
    bool isDrawing = false;  ///< from a press on the ladybird until the line meets something

    void started() override;
    void beginDrawing();
    void frame() override;
    /// The middle of the finish, in the world.
    Vec2 finish() const;
    /// So much around a place, too.
    bool isFree(Vec2 place, float room) const;

private:
    void meet(Vec2 place);
    Pixel pixelAt(Vec2 place) const;
    static bool isFinish(Pixel pixel);
    bool isWallAt(Vec2 place) const;
    bool isWallBetween(Vec2 from, Vec2 to) const;
    Vec2 lastTested;
};

/// The ladybird. The child draws on from it.
class Ladybird : public Component {
public:
    COMPONENT(Ladybird, Component, body)
    Ref<Animator> body;
    Ref<Collider> collider;

    void started() override { collider = get<Collider>(); }
    void pressed() override;
    void released() override;
    bool isToBeHeld() const override { return true; }
};

/// One of her children. It comes along behind another one, on the very same way.
class LittleLadybird : public Component {
public:
    COMPONENT(LittleLadybird, Component)
    Ref<Object> ahead;
    void frame() override;

private:
    std::deque<Vec2> trail;  ///< of the one ahead, from here on
};

/// Something good to eat at a picnic, with ways gnawed through it.
struct Maze {
    Picture picture, ways;  ///< what is left of it, and what is seen through its ways
    Picture story;          ///< a way through the same, in the story
    Ref<Object> picnic;     ///< where it lies
    RECORD(Maze, picture, ways, story, picnic)
};

/// The way to a friend through all that is good to eat.
class MazePathGame : public PathGameManager {
public:
    MANAGER(MazePathGame, PathGameManager, ladybird, endColour, mazes, level, ways, storyWay, friendly, startPanel, endPanel,
            drawingHand, playButton, little, blossoms, walkSound, wallSound, endSound, meetSound, enterSound, storySound,
            buttonsSound)
    OPERATIONS(MazePathGame, startGame)
    static inline UntilClosed<int> played;  ///< levels since the last reward
    Ref<Ladybird> ladybird;
    Colour endColour;
    bool hasArrived = false;    ///< the line has reached the finish
    bool lineHasEnded = false;  ///< it has ended at a wall or at the finish
    std::vector<Maze> mazes;
    Ref<MazePicture> level;
    Ref<Sprite> ways, storyWay;
    Ref<Object> friendly;  ///< waits at the finish
    Ref<Object> startPanel, endPanel;
    Ref<DrawingHand> drawingHand;
    Ref<Object> playButton;
    Ref<Object> little;                 ///< template of a `LittleLadybird`
    std::vector<Ref<Object>> blossoms;  ///< templates of what grows where she has been
    std::vector<Vec2> positions;        ///< of the walk
    AudioClip walkSound, wallSound, endSound, meetSound, enterSound, storySound, buttonsSound;
    Vec2 startPlace;

    void created() override;
    void started() override;
    void startGame();
    void walkOn();

protected:
    int& savedLevel() override;
    int& levelsPlayed() override { return played; }
    void passed(int index) override;

private:
    Routine tellStory();
    void bringFamily();
    void bloom();
    void look(Vec2 from, Vec2 to);
    void vanishBehind();
    void endWalk();
    void greetEachOther();
    void stepBack();
    void awaitFinger();
    Routine celebrate();
    std::vector<Ref<Object>> grown;
    bool isStoryOver = false;
};

}  // namespace maze_path
