#pragma once
#include "engine/sprite.h"
#include "town/town.h"
#include "world/crank.h"
#include "world/props.h"

namespace beach {

/// A piece of the sand castle; each fits anywhere.
class CastlePiece : public Component {
public:
    COMPONENT(CastlePiece, Component)
};
SPOT(CastleHollow, Spot, takes = "CastlePiece");

/// The pieces rise out of this sand in turn, each a while after the child has taken the one before.
class PieceHeap : public Spot {
public:
    COMPONENT(PieceHeap, Spot, createTime)
    float createTime = 2;  ///< seconds
    PieceHeap();
    bool wants(const Movable&) const override { return false; }
    void started() override;
    void frame() override;

private:
    float currentTime = 0;
};

/// Celebrates when the last of its hollows is filled.
class SandCastle : public Component {
public:
    COMPONENT(SandCastle, Component, places)
    std::vector<Ref<Spot>> places;
    void started() override;

private:
    void changed();
};

/// The finger aims it, and a tap fires. One ball flies at a time.
class Cannon : public Crank {
public:
    COMPONENT(Cannon, Crank, firePoint, cannonBall)
    Ref<Object> firePoint, cannonBall;
    bool isBallFlying = false;

protected:
    void tapped() override;

private:
    void shoot();
};

class TreasureKey : public Movable {
public:
    COMPONENT(TreasureKey, Movable, keyId)
    int keyId = 0;  ///< the lock that it opens
    /// Also finds its way from the bubble in which the treasure box thinks of it.
    void released() override;
};

/// A tap shows in a bubble which key it would like. At all else it sticks out its tongue.
class TreasureBox : public Gulp {
public:
    COMPONENT(TreasureBox, Gulp, lockShapes, shape, boxStates, treasures, callOut, hintShape, hintKeys, tongue)
    std::vector<Picture> lockShapes, hintKeys;
    Ref<Sprite> shape, hintShape;
    std::vector<Ref<Object>> boxStates;  ///< shut, open
    std::vector<Ref<Object>> treasures;
    Ref<Object> callOut, tongue;
    int lockShapeId = 0;

    TreasureBox() {
        takes = "TreasureKey";
        push = {-12, 15};
    }
    void started() override;
    void released() override;
    bool wants(const Movable& thing) const override;

protected:
    void refused(Movable& thing) override;
    void swallowed(Movable&) override { opening = run(open()); }
    bool isBusy() const override { return opening.isRunning(); }

private:
    void chooseLock();
    void throwOut();
    Routine open();
    void setOpen(bool isOpen);
    RoutineHandle opening;
    Litter found{0};
};

/// Its strips flow down and begin anew at the top.
class WaterFall : public Component {
public:
    COMPONENT(WaterFall, Component, speedY, dirY)
    float speedY = 2.4f, dirY = -1;  ///< 0 stands still
    void started() override;
    void frame() override;

private:
    float top = 0, bottom = 0;
};

}  // namespace beach
