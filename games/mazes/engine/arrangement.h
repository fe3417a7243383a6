#pragma once
#include "core/drag/drag.h"
#include "engine/animator.h"

/// Where a maze ends and the child makes something of what it has found. The things come out of their box, three at a time; the
/// next ones follow when these have found their places.
class SkeletonArrangementMazeSkeleton : public Component {
public:
    COMPONENT(SkeletonArrangementMazeSkeleton, Component, dragObjPos, charEndPos, wormHole)
    std::vector<Ref<Object>> dragObjPos;  ///< where they are laid out
    Ref<Object> charEndPos;               ///< where the figure goes
    Ref<Animator> wormHole;               ///< and vanishes: it knows `open` and `shut`
    size_t dropCount = 0;                 ///< things of this maze that have found their places
    size_t roundCount = 0;                ///< times that it has laid out things before

    void StartArrangement();
    void CheckDropCount();
    /// The figure goes into the hole.
    Routine swallow(Ref<Object> figure);

private:
    Routine layOut(Ref<Object> thing, Vec2 place);
};

class MazeSkeletonDrag;

/// A place for one of those things, or for all of them.
class MazeSkeletonDrop : public Component {
public:
    COMPONENT(MazeSkeletonDrop, Component)
    virtual bool takes(const MazeSkeletonDrag&) const { return true; }
    virtual void take(MazeSkeletonDrag&) {}
};

/// A thing that the child puts in its place.
class MazeSkeletonDrag : public Drag {
public:
    COMPONENT(MazeSkeletonDrag, Drag, TAG, atRest, inHand)
    int TAG = 0;                      ///< which places it fits
    float atRest = 1, inHand = 1.2f;  ///< its size

    void pressed() override;
    void released() override;
    /// It lies where it was laid out, and can be taken.
    virtual void laidOut();

protected:
    void arrivedHome() override;
};
