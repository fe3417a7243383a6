#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_builder {

enum class AnimationType { None, MoveLeft, MoveRight };

/// A piece. It comes in three colours, for three things that are built side by side.
class DragItemForShapeBuild : public Drag {
public:
    COMPONENT(DragItemForShapeBuild, Drag)
    Colour color;
    Vec2 home;  ///< as seen from its parent

    void created() override;
    void released() override;
    /// Comes up from below in another form and colour.
    void SetUpDragItems(const Picture& form, Colour to);
    /// Waits out of sight for the next form.
    void putAway();
};

/// A thing that is built of pieces of one colour.
class DropItemForShapeBuild : public Drop {
public:
    COMPONENT(DropItemForShapeBuild, Drop, colorDefiningObject, allDropItems, animationType, animationDelay, animator)
    Ref<Sprite> colorDefiningObject;                    ///< its rim
    std::vector<Ref<Sprite>> allDropItems;              ///< where the pieces go, as far as they are missing
    AnimationType animationType = AnimationType::None;  ///< how it comes
    int animationDelay = 0;
    Ref<Animator> animator;
    Colour color;

    Routine SetUpDropObjects();
    void take(Ref<DragItemForShapeBuild> piece);

private:
    void ColorDefination();
    void fill(Ref<DragItemForShapeBuild> piece);
};

/// What is built at one level: three things of the same kind.
class ShapeObjects : public Component {
public:
    COMPONENT(ShapeObjects, Component, allDropObjects, alldragItems, characters, arrival, departure, destinationX, hintDelay)
    std::vector<Ref<DropItemForShapeBuild>> allDropObjects;
    std::vector<Picture> alldragItems;    ///< the forms that are still to be placed
    std::vector<Ref<Object>> characters;  ///< one of them comes to admire things that cannot drive off
    AudioClip arrival, departure;
    float destinationX = 20;  ///< where finished things drive to
    float hintDelay = 4.2f;
    int itemIndex = 0;  ///< the form in play
};

/// The plan of what can be built at a level; its object's name is the level's number.
class ShapeBuilderLevelSelector : public StillTap {
public:
    COMPONENT(ShapeBuilderLevelSelector, StillTap)

protected:
    void tapped() override;

private:
    void LoadGame();
};

class SceneManagerShapeBuilder : public MiniGameManager {
public:
    MANAGER(SceneManagerShapeBuilder, MiniGameManager, shapeObjects, allDragObject, allColor, colorNames, canvas, content,
            apearPicesSound, cheerSound, objectCount)
    std::vector<Ref<ShapeObjects>> shapeObjects;
    std::vector<Ref<DragItemForShapeBuild>> allDragObject;
    std::vector<Colour> allColor;
    std::vector<AudioClip> colorNames;
    Ref<Object> canvas, content;  ///< the choice of levels
    AudioClip apearPicesSound, cheerSound;
    int objectCount = 3;

    std::vector<Colour> selectedColor;
    Ref<ShapeObjects> selectedShape;
    int shapeCompleteCount = 0;     ///< things that are finished
    bool isAnyItemDropped = false;  ///< the child knows how it is done

    void started() override;
    void LoadGame();
    /// A piece has arrived in its place.
    void Matched();
    void finished();
    void say(Colour color);
    std::string mistakeInScene() const override;

private:
    void NewItemSelect();
    void ActiveHand();
    Routine RemoveObjects();
    Routine welcomeGuest();
    Routine driveOff();
};

}  // namespace shape_builder
