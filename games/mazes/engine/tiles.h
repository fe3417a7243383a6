#pragma once
#include "engine/audio.h"
#include "engine/sprite.h"
#include "games/mazes/engine/level.h"

/// Something in a maze that answers when the figure comes by. What it does, the kinds below say.
class MazeSkeletionInteractable : public MazeSpot {
public:
    COMPONENT(MazeSkeletionInteractable, MazeSpot, soundEffect, sparkleParticle)
    AudioClip soundEffect;
    Ref<Object> sparkleParticle;

protected:
    void turn(bool isOn);
    void sparkle();
    /// Answers nobody for a while, then is off again.
    void rest(float seconds);
};

/// Sinks in under the figure, and is up again a while after it has gone.
class PopTile : public MazeSkeletionInteractable {
public:
    COMPONENT(PopTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
    void left(DragObjMaze&) override { rest(2); }
};

/// A key of a piano or a drum. It stays lit for a while after the figure has gone.
class KeyTile : public MazeSkeletionInteractable {
public:
    COMPONENT(KeyTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
    void left(DragObjMaze&) override;

private:
    Call darkening;
};

/// Answers each time by the movement `tap`: a cuckoo clock, a machine.
class AnimatedTile : public MazeSkeletionInteractable {
public:
    COMPONENT(AnimatedTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
};

/// The same, but it needs a pause before it can do so again: a lamp, a volcano.
class SwitchTile : public MazeSkeletionInteractable {
public:
    COMPONENT(SwitchTile, MazeSkeletionInteractable, pause)
    float pause = 2;
    void entered(DragObjMaze&) override;
};

/// Lets the figure out again, with sparks.
class JailTile : public MazeSkeletionInteractable {
public:
    COMPONENT(JailTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override { turn(true); }
    void left(DragObjMaze&) override;
};

/// Is in the way and bursts.
class BoxTile : public MazeSkeletionInteractable {
public:
    COMPONENT(BoxTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
};

/// Blows bubbles.
class BubbleTile : public MazeSkeletionInteractable {
public:
    COMPONENT(BubbleTile, MazeSkeletionInteractable, bubble, bubblePoint)
    Ref<Object> bubble, bubblePoint;
    void entered(DragObjMaze&) override;

private:
    Routine blow();
};
/// Rises until it bursts or is tapped.
class MazeSkeletonBubble : public Component {
public:
    COMPONENT(MazeSkeletonBubble, Component, bubbleSprite, burstEffect, burstSound)
    std::vector<Picture> bubbleSprite;
    Ref<Object> burstEffect;
    AudioClip burstSound;
    void created() override;
    void pressed() override;

private:
    void burst();
};

/// Shows what the figure has inside.
class ScannerTile : public MazeSkeletionInteractable {
public:
    COMPONENT(ScannerTile, MazeSkeletionInteractable, skeleton)
    Ref<Object> skeleton;  ///< the picture, seen through a window
    void entered(DragObjMaze&) override;
    void left(DragObjMaze&) override;
    void frame() override;

private:
    Ref<DragObjMaze> character;
};

/// The figure hangs from the ceiling as long as it is there.
class InverseTile : public MazeSkeletionInteractable {
public:
    COMPONENT(InverseTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
    void left(DragObjMaze&) override;

private:
    void flip(DragObjMaze& figure, bool isUpsideDown);
};

/// The figure leaves a bright line behind.
class TrailTile : public MazeSkeletionInteractable {
public:
    COMPONENT(TrailTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
};

/// Takes the figure to another place of the maze, and the view with it.
class PortalTile : public MazeSkeletionInteractable {
public:
    COMPONENT(PortalTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;

private:
    Routine carry(Ref<DragObjMaze> figure);
};

/// Something to collect. It lies in two places; who takes it from one gets it out of the other as well.
class CollectableTile : public MazeSkeletionInteractable {
public:
    COMPONENT(CollectableTile, MazeSkeletionInteractable, item)
    Ref<Object> item;  ///< the template that it was made from
    bool collected = false;
    void started() override;
    void entered(DragObjMaze&) override;

private:
    void CheckIfCollected(Ref<Object> collectedItem);
};

/// The end of the maze. It takes the figure and the view to where the child makes something of what was found.
class EndTile : public MazeSkeletionInteractable {
public:
    COMPONENT(EndTile, MazeSkeletionInteractable)
    void entered(DragObjMaze&) override;
};
