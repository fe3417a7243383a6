#pragma once
#include <numbers>

#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/sprite.h"

namespace shape_sorting {

class Toy;

/// A box with an outline. It takes in the one toy that has its shape.
class ToyBox : public Drop {
public:
    COMPONENT(ToyBox, Drop, arm, shape)
    Ref<Object> arm;  ///< hangs above it and lifts it away
    Ref<Sprite> shape;

    void expect(const Ref<Toy>& toy);
    /// Shows the toy that it holds in its window.
    void showInside(Ref<Sprite> toy);
};

/// A box bounces when it is tapped, also while it takes no toys.
class BoxTap : public SceneTap {
public:
    COMPONENT(BoxTap, SceneTap)

protected:
    void answer() override;
};

/// Turns as the belt on it moves.
class BeltRoller : public Component {
public:
    COMPONENT(BeltRoller, Component, belt, radius)
    Ref<Object> belt;
    float radius = 0.5f;

    void lateFrame() override { object().setTurn(-belt->position().x / radius * 180 / std::numbers::pi_v<float>); }
};

/// The toy itself, above its wheels. While the belt runs it cannot be taken, but tickled.
class ToyTickle : public SceneTap {
public:
    COMPONENT(ToyTickle, SceneTap, laugh)
    AudioClip laugh;

protected:
    void answer() override;
};

/// A toy in the form of a shape.
class Toy : public Belonging<ToyBox> {
public:
    COMPONENT(Toy, Belonging<ToyBox>, shape, outline, shapeName)
    Ref<Sprite> shape;
    Picture outline;  ///< on the box for it
    AudioClip shapeName;

    /// The belt has brought it: it can be picked up, and comes back here.
    void settleHere();

protected:
    bool fits(const ToyBox& box) const override { return box.ownItem == this; }
    void placed(Ref<ToyBox> box) override;

private:
    Routine fallInto(Ref<ToyBox> box);
};

/// Three times a belt brings three toys, and arms carry their full boxes away.
class ShapeSortingGame : public MiniGameManager {
public:
    MANAGER(ShapeSortingGame, MiniGameManager, toys, boxes, toyRow, belt, colours, barFill, truck, load, toyPlaces, boxSound,
            beltSound, armSound, carSound)
    std::vector<Ref<Toy>> toys;  ///< one for each shape
    std::vector<Ref<ToyBox>> boxes;
    Ref<Object> toyRow, belt, truck;
    Ref<Object> load;  ///< what lies on the truck
    std::vector<Colour> colours;
    Ref<Sprite> barFill;
    std::vector<float> toyPlaces{8.25f, 13.45f, 18.65f};
    AudioClip boxSound, beltSound, armSound, carSound;

    std::vector<Ref<Toy>> chosenToys;  ///< of this round

    void started() override;
    /// A toy is in its box.
    void dropComplete(Ref<Toy> toy);
    std::string mistakeInScene() const override;

private:
    Routine nextRound();
    void makeToys();
    Routine bringBoxes();
    Routine carryAway();
    void putOnTruck(Ref<Toy> toy);
    Routine callTruck();
    Routine driveOff();
};

}  // namespace shape_sorting
