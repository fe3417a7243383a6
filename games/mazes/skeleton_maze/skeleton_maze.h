#pragma once
#include "core/drag/onlooker.h"
#include "core/motion/track.h"
#include "engine/figure.h"
#include "games/mazes/engine/maze_game.h"
#include "games/mazes/engine/tiles.h"

namespace skeleton_maze {

/// A bone that the child has found.
class Bone : public FoundThing {
public:
    COMPONENT(Bone, FoundThing, joint)
    std::string joint;  ///< of the skeleton; the bone is all that hangs there, up to the next one
};

/// Something for the skeleton to wear.
class Garment : public FoundThing {
public:
    COMPONENT(Garment, FoundThing)
};

/// The skeleton in its casket: a shadow, in which each bone lights up that the child puts there.
class Skeleton : public FoundThingPlace {
public:
    COMPONENT(Skeleton, FoundThingPlace, figure)
    Ref<Figure> figure;
    std::vector<std::string> arrangedBones;  ///< the joints of those that it has back

    void started() override;
    void take(FoundThing& item) override;
    void pressed() override;
    /// In the dark its own bones glow, in one colour or in many.
    void glow(const std::vector<Colour>& colours);
    void unglow();

private:
    void tintBone(const std::string& joint, const Colour& colour);
    std::vector<std::string> roots;
};

/// Shoots the dog up out of the earth.
class Eruption : public SwitchTile {
public:
    COMPONENT(Eruption, SwitchTile)
    void entered(MazeFigure& dog) override;
};

/// Makes a ghost of the dog for a while.
class GhostBrew : public BubbleTile {
public:
    COMPONENT(GhostBrew, BubbleTile)
    void entered(MazeFigure& dog) override;

private:
    Call changingBack;
};

/// Makes the dog a giant for a while.
class GiantMushroom : public PopTile {
public:
    COMPONENT(GiantMushroom, PopTile)
    void entered(MazeFigure& dog) override;

private:
    bool isGiant = false;
};

/// At the dance all copy the move of whoever is touched.
class Dancer : public Onlooker {
public:
    COMPONENT(Dancer, Onlooker, move)
    std::string move = "happy";

protected:
    void answer() override;
};

/// A dog has buried the bones of a skeleton. It digs them out again, and the child puts them together.
class SkeletonMaze : public MazeGameManager {
public:
    MANAGER(SkeletonMaze, MazeGameManager, allBones, allGarments, gleam, blooms, song, casket, skeleton, stage, musicBox,
            danceFloor, digger, darkBg, neonColours, lightButton, danceMusic)
    OPERATIONS(SkeletonMaze, skeletonDance, lightSwitch, playButtonSound)
    std::vector<Ref<Object>> allBones, allGarments;  ///< templates
    Ref<Object> gleam;                               ///< behind each of them in a maze
    std::vector<Ref<Object>> blooms;                 ///< grow where the dog has been
    std::vector<AudioClip> song;                     ///< the glow-worms sing it, a note each
    Ref<Object> casket;
    Ref<Skeleton> skeleton;
    Ref<Object> stage;  ///< the buttons of the dance
    std::vector<Ref<Object>> musicBox;
    Ref<Object> danceFloor;
    Ref<Object> digger;  ///< who has brought all the bones, at the dance
    Ref<Object> darkBg;
    std::vector<Colour> neonColours;
    Ref<Object> lightButton;
    AudioClip danceMusic;
    int danceMove = 0;
    bool runsAlong = false;  ///< the skeleton, behind the dog
    bool lightOn = true;

    void started() override;
    void frame() override;
    void pointLit(WayPoint&) override;
    void skeletonDance();
    /// One leaps, and all others do the same.
    void copyMove(Ref<Object> leader, const std::string& move);
    void lightSwitch();
    void playButtonSound();

protected:
    std::vector<Ref<Object>> itemsOf(int level) override;
    void levelOpened() override;
    void mazeLeft() override;
    void levelDone() override { run(rejoice()); }
    void allDone() override { run(wakeUp()); }
    HelpingHand::Move placingMove() override;

private:
    void deal();
    void uncoverFinds();
    void leaveCasket();
    void runAlong();
    Routine rejoice();
    Routine wakeUp();
    std::vector<std::vector<Ref<Object>>> shares;  ///< what lies in each maze
    size_t sung = 0;
    Track track;  ///< of the dog, while the skeleton runs after it
    Call dancingOn;
    bool hasLed = false;  ///< the child, in the dance
    Vec2 restingPlace, restingSize;
};

}  // namespace skeleton_maze
