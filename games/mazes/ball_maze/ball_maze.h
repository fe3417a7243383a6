#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/track.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"
#include "games/mazes/drawing_hand.h"

namespace ball_maze {

/// What the garden looks like while one maze is played, and its hedges with it.
class Season : public Component {
public:
    COMPONENT(Season, Component, hedge, ground, blossom, sprout, wonders)
    std::vector<Colour> hedge;         ///< from its foot to where the light falls
    Picture ground;                    ///< between them
    Picture blossom;                   ///< lies on a hedge
    Picture sprout;                    ///< grows where the ball has rolled
    std::vector<Ref<Object>> wonders;  ///< lie on the ways in turn
};

/// Lies on a way, and hides somebody who comes out when the ball rolls over it.
class Wonder : public Component {
public:
    COMPONENT(Wonder, Component, asleep, awake, sound)
    Ref<Object> asleep, awake;
    AudioClip sound;
    bool isAwake = false;
    void wake();
};

/// Rings when the ball's line comes by, and opens the gate.
class GateBell : public Component {
public:
    COMPONENT(GateBell, Component, ringing, opening)
    AudioClip ringing, opening;
    bool hasRung = false;
    void ring();
};

/// Throws the ball over the hedge beside it.
class Trampoline : public Component {
public:
    COMPONENT(Trampoline, Component, sound)
    AudioClip sound;
    Vec2 landing;
};

/// Grows the hedges of a maze from a plan: `#` is hedge and `.` way, every second sign of every second row is a field. `B` is
/// where the ball starts, `X` where it shall go; at `c` a chick has lost its way, at `h` a hedgehog hides, and at `w` lies a
/// wonder of the season. At `<`, `>`, `^` and `v` a trampoline throws the ball that way. A maze of two gardens has a gate between
/// them at `g`, and a bell at `k` that opens it.
class HedgePlan : public Component {
public:
    COMPONENT(HedgePlan, Component, rows, gardens, hedge, hedgehog, gate, bell, trampoline, ground, starts, halfway, exits)
    std::vector<std::string> rows;                        ///< the uppermost first
    int gardens = 1;                                      ///< side by side; each of them fills the view
    Ref<Object> hedge, hedgehog, gate, bell, trampoline;  ///< templates
    Ref<Sprite> ground;
    std::vector<Ref<Object>> starts, halfway, exits;  ///< what stands on those fields

    void created() override;
    /// From the middle of one garden to that of the next.
    float gardenWidth() const;

private:
    char at(int column, int row) const;
    Vec2 place(int column, int row) const;
    void placeTrampoline(int column, int row);
    void growHedges(Vec2 way);
    void growHedge(Vec2 from, Vec2 to);
    int width() const { return static_cast<int>(rows.at(0).size()); }
    int height() const { return static_cast<int>(rows.size()); }
};

/// The ball. It rolls along behind the child's finger, up to where that meets a hedge.
class RollingBall : public Component {
public:
    COMPONENT(RollingBall, Component, line, look, sprout, sprouts, sproutSound, chick, chickSound, speed, RESOLUTION, avgDistance)
    Ref<LineDrawing> line;
    Ref<Object> look;             ///< what turns as it rolls
    Ref<Object> sprout, sprouts;  ///< a template, and where all that have grown stand
    AudioClip sproutSound;
    Ref<Object> chick;  ///< comes along once the ball has found it
    AudioClip chickSound;
    Ref<Collider> colliderBall;
    Vec2 startPos;               ///< how far the line has come
    Vec2 currentPos;             ///< the finger
    bool startLine = true;       ///< the line may go on
    bool startMovement = false;  ///< it rolls
    bool isHeld = false;         ///< the finger still draws
    size_t moveIndex = 0;        ///< the point of the line that it heads for
    float speed = 10;            ///< the longest way in one frame
    std::vector<Vec2> positions;
    Vec2 currentPosition;
    float RESOLUTION = 0.1f;   ///< between the points of the line
    float avgDistance = 0.5f;  ///< the finger has to move that far before the line grows
    float distance = 0;        ///< to the point that it heads for
    bool keepLoop = true;
    bool isFinished = false;  ///< the line has reached the friend
    struct Follower {
        Ref<Figure> figure;
        float from = 0;  ///< how far the ball had rolled when it joined
    };
    std::vector<Follower> followers;  ///< who has had the ball before, and whom it has found, runs after it

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    /// The line is this one place.
    void startNewLine(Vec2 position);

private:
    void takeUp();
    void drawOn();
    void rollOn();
    void meet(Collider& other);
    void stopLine();
    void roll(Vec2 by);
    void letSprout();
    void wakeWonders();
    void findChick();
    void letFollow();
    void enterNextGarden();
    void bounce();
    void flyTo(Vec2 landing);
    size_t landed = 0;  ///< it is in the air until it heads for this point of the line
    Track track;        ///< where it has been in this maze
    float still = 0;    ///< seconds since it has rolled
    void comeToRest(const std::string& followersState);
    void arrive();
    void bounceBack();
    void awaitFinger();
};

/// How a maze begins: balloons that hide it pop, and the large ball jumps in and is small.
class MazeOpening : public Component {
public:
    COMPONENT(MazeOpening, Component, balloons, largeBall, smallBall)
    std::vector<Ref<Object>> balloons;
    Ref<Object> largeBall, smallBall;
    void started() override { run(begin()); }

private:
    Routine begin();
};

/// Three mazes a visit, each with a friend who waits for the ball.
class MazeManager : public MiniGameManager {
public:
    MANAGER(MazeManager, MiniGameManager, mazePrefab, nextPanel, players, hintButton, hintOn, hintOff, handStart, handOut,
            partyBall, party, touchEach, seasons, dragWrong, ballRoll, winYaa, collide, jumpIn, popSound)
    OPERATIONS(MazeManager, nextButtonClick, crossButtonOnNextButton, clickOnHintOn, clickOnHintOff)
    std::vector<Ref<Object>> mazePrefab;
    Ref<Object> mazePrefabTemp;  ///< the maze that is being played
    int levelNumber = 0;
    Ref<Object> nextPanel, players;           ///< between two mazes, and whom it shows
    Ref<Object> hintButton, hintOn, hintOff;  ///< the button and its two faces
    Ref<DrawingHand> handStart;
    Ref<Object> handOut;
    std::vector<Ref<Season>> seasons;  ///< each maze has another one
    Ref<Object> partyBall, party;      ///< the ball that all play with at the end, and what stands around them
    Ref<TouchEach> touchEach;
    Vec2 handPosStart, handPosEnd;
    AudioClip dragWrong, ballRoll, winYaa, collide, jumpIn, popSound;

    void started() override;
    void onButtonClick(int number);
    void nextButtonClick();
    void crossButtonOnNextButton();
    void onBackButtonClick();
    /// Shows the way out, and hides that again.
    void clickOnHintOff() { showWayOut(true); }
    void clickOnHintOn() { showWayOut(false); }
    void onLevelComplete();
    /// The view glides to where the ball has come.
    void showGarden(float x);
    float shownGarden = 0;  ///< its middle
    const Season& season() const { return *seasons[static_cast<size_t>(levelNumber) % seasons.size()]; }

private:
    Vec2 home;  ///< of the camera
    void showWayOut(bool isShown);
    std::vector<Vec2> wayOut() const;
    void savePlayerPrefsData();
    Ref<Object> friendOf(int level) const { return mazePrefab.at(static_cast<size_t>(level))->child("Friend")->child(0); }
    void gatherFriends();
    void clearMaze();
    void letFriendsFollow();
    void makeRoom();
    Routine playBall();
    void throwTo(Ref<Object> who);
    Ref<Object> thrown;  ///< the ball at the end, which grows each time that somebody catches it
    int throws = 0;
};

}  // namespace ball_maze
