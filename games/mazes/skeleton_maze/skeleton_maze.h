#pragma once
#include "engine/figure.h"
#include "games/mazes/tile_maze/maze_game.h"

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
    std::vector<std::string> ownBones;  ///< the joints of those that it has back

    void started() override;
    void take(FoundThing& item) override;
    /// In the dark its own bones glow, in one colour or in many.
    void glow(const std::vector<Colour>& colours);
    void unglow();

private:
    void tintBone(const std::string& joint, const Colour& colour);
    std::vector<std::string> roots;
};

/// A dog has buried the bones of a skeleton. It digs them out again, and the child puts them together.
class SkeletonMaze : public MazeGameManager {
public:
    MANAGER(SkeletonMaze, MazeGameManager, bones, garments, song, casket, skeleton, stage, musicBoxes, darkness, neonColours,
            lightButton, danceMusic)
    OPERATIONS(SkeletonMaze, skeletonDance, lightSwitch, playButtonSound)
    std::vector<Ref<Object>> bones, garments;  ///< templates
    std::vector<AudioClip> song;               ///< the glow-worms sing it, a note each
    Ref<Object> casket;
    Ref<Skeleton> skeleton;
    Ref<Object> stage;  ///< the buttons of the dance
    std::vector<Ref<Object>> musicBoxes;
    Ref<Object> darkness;
    std::vector<Colour> neonColours;
    Ref<Object> lightButton;
    AudioClip danceMusic;
    int danceMove = 0;
    bool lightOn = true;

    void started() override;
    void pointLit() override;
    void skeletonDance();
    void lightSwitch();
    void playButtonSound();

protected:
    std::vector<Ref<Object>> itemsOf(int level) override;
    void allDone() override { run(wakeUp()); }

private:
    void deal();
    Routine wakeUp();
    std::vector<std::vector<Ref<Object>>> shares;  ///< what lies in each maze
    size_t sung = 0;
};

}  // namespace skeleton_maze
