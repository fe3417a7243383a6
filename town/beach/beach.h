#pragma once
#include "core/world/crank.h"
#include "core/world/props.h"
#include "engine/sprite.h"
#include "town/town.h"

namespace beach {

/// A piece of the sand castle; each fits anywhere.
class PuzzleShape : public Component {
public:
    COMPONENT(PuzzleShape, Component)
};
SPOT(DropOnSandCastle, Spot, takes = "PuzzleShape");

/// Celebrates when the last of its hollows is filled.
class CastlePuzzleController : public Component {
public:
    COMPONENT(CastlePuzzleController, Component, places)
    std::vector<Ref<Spot>> places;
    void started() override;

private:
    void changed();
};

/// The finger aims it, and a tap fires. One ball flies at a time.
class RotateCanonGun : public Crank {
public:
    COMPONENT(RotateCanonGun, Crank, firePoint, canonGola, fire, Blast)
    Ref<Object> firePoint, canonGola;
    AudioClip fire = "firework-launch", Blast = "firework-bang";
    bool clickBlock = false;  ///< a ball flies
    void released() override;

private:
    void Fire();
};

class KeyForTreasureBox : public Movable {
public:
    COMPONENT(KeyForTreasureBox, Movable, keyId)
    int keyId = 0;  ///< the lock that it opens
};

/// Shows in a bubble which key it would like. At another one it sticks out its tongue.
class TreasureBoxCityGame : public Gulp {
public:
    COMPONENT(TreasureBoxCityGame, Gulp, lockShapeList, shape, boxOpenCloseList, treasureList, call_out, hintShape, hintKeyList,
              tongue, callOutSound)
    std::vector<Picture> lockShapeList, hintKeyList;
    Ref<Sprite> shape, hintShape;
    std::vector<Ref<Object>> boxOpenCloseList;  ///< shut, open
    std::vector<Ref<Object>> treasureList;
    Ref<Object> call_out, tongue;
    AudioClip callOutSound = "boing-small";
    int lockShapeId = 0;

    TreasureBoxCityGame() {
        takes = "KeyForTreasureBox";
        push = {-12, 15};  // not into the pool
    }
    void started() override;
    void released() override;
    bool wants(const Movable& thing) const override;

protected:
    void refused(Movable& thing) override;
    void swallowed(Movable&) override { opening = run(open()); }
    bool isBusy() const override { return opening.isRunning(); }

private:
    void LockShapeSet();
    void TreasureItemSpawn();
    Routine open();
    void setOpen(bool isOpen);
    RoutineHandle opening;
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
