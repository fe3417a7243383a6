#pragma once
#include "engine/audio.h"
#include "engine/sprite.h"
#include "games/mazes/tile_maze/level.h"

/// Something in a maze that answers when the figure comes by. What it does, the kinds below say.
class MazeTile : public MazeSpot {
public:
    COMPONENT(MazeTile, MazeSpot, sound, sparks)
    AudioClip sound;
    Ref<Object> sparks;

protected:
    void turn(bool isOn);
    /// It swells and shrinks all the time, so that the child sees it from afar.
    void pulse();
    void sparkle();
    /// Answers nobody for a while, then is off again.
    void rest(float seconds);
};

/// Sinks in under the figure, and is up again a while after it has gone.
class PopTile : public MazeTile {
public:
    COMPONENT(PopTile, MazeTile)
    void entered(MazeFigure&) override;
    void left(MazeFigure&) override { rest(2); }
};

/// A key of a piano or a drum. It stays lit for a while after the figure has gone.
class KeyTile : public MazeTile {
public:
    COMPONENT(KeyTile, MazeTile)
    void entered(MazeFigure&) override;
    void left(MazeFigure&) override;

private:
    Call darkening;
};

/// Answers each time by the movement `tap`: a cuckoo clock, a machine.
class AnimatedTile : public MazeTile {
public:
    COMPONENT(AnimatedTile, MazeTile)
    void entered(MazeFigure&) override;
};

/// The same, but it needs a pause before it can do so again: a lamp, a volcano.
class SwitchTile : public MazeTile {
public:
    COMPONENT(SwitchTile, MazeTile, pause)
    float pause = 2;
    void entered(MazeFigure&) override;
};

/// Lets the figure out again, with sparks.
class JailTile : public MazeTile {
public:
    COMPONENT(JailTile, MazeTile)
    void entered(MazeFigure&) override { turn(true); }
    void left(MazeFigure&) override;
};

/// Is in the way and bursts.
class BoxTile : public MazeTile {
public:
    COMPONENT(BoxTile, MazeTile)
    void started() override { pulse(); }
    void entered(MazeFigure&) override;
};

/// Blows bubbles.
class BubbleTile : public MazeTile {
public:
    COMPONENT(BubbleTile, MazeTile, bubble, bubblePoint)
    Ref<Object> bubble, bubblePoint;
    void entered(MazeFigure&) override;

private:
    Routine blow();
};
/// Rises until it bursts or is tapped.
class MazeBubble : public Component {
public:
    COMPONENT(MazeBubble, Component, looks, burstEffect, burstSound)
    std::vector<Picture> looks;
    Ref<Object> burstEffect;
    AudioClip burstSound;
    void created() override;
    void frame() override;
    void pressed() override;

private:
    void burst();
};

/// Shows what the figure has inside.
class ScannerTile : public MazeTile {
public:
    COMPONENT(ScannerTile, MazeTile, skeleton)
    Ref<Object> skeleton;  ///< the picture, seen through a window
    void entered(MazeFigure&) override;
    void left(MazeFigure&) override;
    void frame() override;

private:
    Ref<MazeFigure> character;
};

/// The figure hangs from the ceiling as long as it is there.
class UpsideDownTile : public MazeTile {
public:
    COMPONENT(UpsideDownTile, MazeTile)
    void entered(MazeFigure&) override;
    void left(MazeFigure&) override;

private:
    void flip(MazeFigure& figure, bool isUpsideDown);
};

/// The figure leaves a bright line behind.
class TrailTile : public MazeTile {
public:
    COMPONENT(TrailTile, MazeTile)
    void entered(MazeFigure&) override;
};

/// Takes the figure to another place of the maze, and the view with it.
class PortalTile : public MazeTile {
public:
    COMPONENT(PortalTile, MazeTile)
    void entered(MazeFigure&) override;

private:
    Routine carry(Ref<MazeFigure> figure);
};

/// Something to collect. It lies in two places; who takes it from one gets it out of the other as well.
class CollectableTile : public MazeTile {
public:
    COMPONENT(CollectableTile, MazeTile, item)
    Ref<Object> item;  ///< the template that it was made from
    bool collected = false;
    void started() override;
    void entered(MazeFigure&) override;

private:
    void twinCollected(Ref<Object> collectedItem);
};

/// The end of the maze. It takes the figure and the view to where the child makes something of what was found.
class EndTile : public MazeTile {
public:
    COMPONENT(EndTile, MazeTile)
    void entered(MazeFigure&) override;
};
