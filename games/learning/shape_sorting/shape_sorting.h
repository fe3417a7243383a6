#pragma once
#include <numbers>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/sprite.h"

namespace shape_sorting {

/// A gap in the giant. It takes in the one toy that has its shape.
class Gap : public Drop {
public:
    COMPONENT(Gap, Drop)
    void expect(Ref<Drag> toy, const Picture& outline, Colour colour);
    /// The shape stays in it, and the part of him that it belongs to wakes.
    void fill(Ref<Object> shape);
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
class Toy : public Drag {
public:
    COMPONENT(Toy, Drag, shapeImage)
    Ref<Sprite> shapeImage;

    void released() override;
    /// The belt has brought it: it can be picked up, and comes back here.
    void setDefaultPos();

private:
    Routine leapInto(Ref<Gap> gap);
};

/// An arm, a foot or an ear of the giant. As soon as it has got its shape it moves, and sprays such shapes at each touch.
class Limb : public SceneTap {
public:
    COMPONENT(Limb, SceneTap, rest, swing, leap, whirl, laugh)
    float rest = 0, swing = 0;  ///< degrees: where it stays when it is awake, and how far it goes from there
    float leap = 0, whirl = 0;  ///< how high the giant jumps with it when he dances, and how many degrees he turns
    AudioClip laugh;
    void wake();
    void spray();

protected:
    void answer() override;

private:
    void raise(float turn);
    bool isAwake = false;
};

/// Three times a belt brings three toys to a giant who sleeps because parts of him are missing. Each shape that the child gives
/// him wakes one of them, and he uses it at once: he stands on his hands to get his feet, and bends down to get his ears.
class SceneManagerShapeSorting : public MiniGameManager {
public:
    MANAGER(SceneManagerShapeSorting, MiniGameManager, allShapeImagesForToy, allShapeImagesForBox, allShapeNames, allToys,
            toyParent, movingBelt, allColour, fillImage, hat, giant, face, awake, gaps, poses, limbs, hats, toyXPos,
            balloonPopSound, conveyerSound, cheer)
    std::vector<Picture> allShapeImagesForToy, allShapeImagesForBox;
    std::vector<AudioClip> allShapeNames;
    std::vector<Ref<Toy>> allToys;  ///< one for each shape
    Ref<Object> toyParent, movingBelt;
    Ref<Object> hat;
    std::vector<Picture> hats;  ///< of the toys of the second round and the third
    Ref<Object> giant;
    Ref<Sprite> face;
    std::vector<Picture> awake;      ///< his face after each round
    std::vector<Ref<Gap>> gaps;      ///< in him, for all the toys
    std::vector<Ref<Object>> poses;  ///< where and how he is in each round, and in the end
    std::vector<Ref<Object>> limbs;
    std::vector<Colour> allColour;
    Ref<Sprite> fillImage;
    std::vector<float> toyXPos;
    AudioClip balloonPopSound, conveyerSound, cheer;

    std::vector<int> selectedShapesIndex, selectedShapesIndexForBox;  ///< of this round, in the order of toys and of gaps
    std::vector<Ref<Toy>> allSelectedToys;
    std::vector<Colour> selectedColour;

    void started() override;
    /// A toy is in its gap.
    void dropComplete(Ref<Toy> toy);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine resetGame();
    void makeToys();
    void dress(Ref<Toy> toy);
    void showGaps();
    Tween pose();
    Routine wakeUp();
    Routine celebrate();
    Routine putOnHat();
    Routine dance();
};

}  // namespace shape_sorting
