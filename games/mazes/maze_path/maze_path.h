#pragma once
#include "core/game_frame/shared_cake.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "games/mazes/drawing_hand.h"
#include "games/mazes/path_game.h"

namespace maze_path {

/// The picture of a maze tells by its pixels where a line may go: clear ones are free, the shine in the finish's colour is the
/// end, all others are wall.
class MazePicture : public Component {
public:
    COMPONENT(MazePicture, Component)
    Ref<Sprite> spriteRenderer;
    Texture texture;
    bool callCreateLine = true;  ///< the next free pixel begins a new line

    void started() override;
    void frame() override;
    /// The middle of the finish, in the world.
    Vec2 finish() const;
    /// So much around a place, too.
    bool isFree(Vec2 place, float room) const;

private:
    void checkAlpha();
    void updateTexture(Vec2 place);
    Pixel pixelAt(Vec2 place) const;
    static bool isFinish(Pixel pixel);
    Vec2 lastTested;
};

/// The ladybird. The child draws on from it.
class Ladybird : public Component {
public:
    COMPONENT(Ladybird, Component, body)
    Ref<Animator> body;
    Ref<Collider> playerCollider;

    void started() override { playerCollider = get<Collider>(); }
    void pressed() override;
    void released() override;
};

/// Flies to the flower when the child touches it.
class Passenger : public Component {
public:
    COMPONENT(Passenger, Component)
    Vec2 seat;
    bool hasFlown = false;
    void pressed() override;
};

/// The way to a friend through all that is good to eat.
class MazePathManager : public PathGameManager {
public:
    MANAGER(MazePathManager, PathGameManager, player, endColour, levelImages, levelWays, level, ways, places, friendly, particle,
            startPopUp, hintArrow, playButton, food, little, dream, flower, petals, flowers, snack, snacks, eaten, rides)
    OPERATIONS(MazePathManager, startGame)
    enum Sound { walking, atWall, endShown, arrived, playPressed, begun, buttonsSlide };
    bool canDrawLine = false;  ///< from a press on the ladybird until the line meets something
    Ref<Ladybird> player;
    Colour endColour;
    bool isGameEnd = false;            ///< the line has reached the finish
    bool isFinishLineTouched = false;  ///< it has ended at a wall or at the finish
    std::vector<Picture> levelImages;  ///< the mazes
    std::vector<Picture> levelWays;    ///< what is seen through the ways of each
    std::vector<Ref<Object>> places;   ///< and where each lies, hidden
    Ref<Sprite> level, ways;
    Ref<Object> friendly;  ///< waits at the finish
    Ref<Object> particle;  ///< template of the joy when they meet
    Ref<Object> startPopUp;
    Ref<DrawingHand> hintArrow;
    Ref<Object> playButton;
    Ref<SharedCake> food;  ///< the maze itself
    Ref<Object> little;    ///< template of a child of theirs
    Ref<Object> dream;     ///< template of what is seen above one that sleeps
    Ref<Object> flower;    ///< what the whole family dances on in the end
    Ref<Sprite> petals;
    std::vector<Picture> flowers;  ///< another one after each maze
    Ref<Object> snack;             ///< template of what lies on the way
    std::vector<Picture> snacks;   ///< what that is in each maze
    AudioClip eaten;
    std::vector<Ref<Object>> rides;  ///< templates of what the ladybird finds to ride on, for each maze
    std::vector<Vec2> positions;     ///< of the walk
    Vec2 playerDefaultPos;

    void created() override;
    void started() override;
    void startGame();
    void movePlayer();
    void flyTo(Ref<Object> one, Vec2 seat, float height);

protected:
    int& savedLevel() override;
    int& levelsPlayed() override;
    void eraseLine(int index) override;

private:
    void play(Sound sound, PlayOptions options = {}) const;
    void walkIn();
    void layOutSnacks();
    void leap();
    void eatSnacks();
    void climbOn();
    void layToSleep(Vec2 place);
    void wakeSleeper(Vec2 endOfFamily);
    Routine leadFamily();
    std::vector<Ref<Object>> family;
    Ref<Object> sleeper, dreaming;      ///< the little one of this maze, until it comes along
    std::vector<Ref<Object>> onTheWay;  ///< snacks that nobody has eaten yet
    Ref<Object> ride;
    bool isRiding = false;
    bool hasArrived = false;  ///< nobody follows any more
    void activatePlayButton() { playButton->show(); }
    void look(Vec2 from, Vec2 to);
    void eraseLineRenderer();
    void endWalk();
    void awaitFinger();
    Routine enablePlayerCollider();
    Routine eatAll();
    Routine letFlowerGrow();
    std::vector<std::pair<Ref<Object>, Vec2>> seats() const;
    void gatherFamily();
    Routine letFamilyFly();
    Routine gameEndTransition();
};

}  // namespace maze_path
