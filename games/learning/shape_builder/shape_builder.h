#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_builder {

enum class AnimationType { None, MoveLeft, MoveRight };

/// A piece. It comes in three colours, for three things that are built side by side.
class KitPiece : public Drag {
public:
    COMPONENT(KitPiece, Drag)
    Colour colour;
    Vec2 home;  ///< as seen from its parent

    void created() override;
    void released() override;
    /// Comes up from below in another form and colour.
    void setUpDragItems(const Picture& form, Colour to);
    /// Waits out of sight for the next form.
    void putAway();
};

/// A thing that is built of pieces of one colour.
class Kit : public Drop {
public:
    COMPONENT(Kit, Drop, rim, dropItems, animationType, animationDelay, animator)
    Ref<Sprite> rim;                                    ///< its rim
    std::vector<Ref<Sprite>> dropItems;                 ///< where the pieces go, as far as they are missing
    AnimationType animationType = AnimationType::None;  ///< how it comes
    int animationDelay = 0;
    Ref<Animator> animator;
    Colour colour;

    Routine setUpDropObjects();
    void take(Ref<KitPiece> piece);

private:
    void fill(Ref<KitPiece> piece);
};

/// What is built at one level: three things of the same kind.
class Level : public Component {
public:
    COMPONENT(Level, Component, kits, dragItems, characters, riders, riderOrder, arrival, departure, destinationX)
    std::vector<Ref<Kit>> kits;
    std::vector<Picture> dragItems;       ///< the forms that are still to be placed
    std::vector<Ref<Object>> characters;  ///< one of them comes to admire things that cannot drive off
    std::vector<Ref<Object>> riders;      ///< one for each finished thing
    int riderOrder = 0;                   ///< between the thing's pieces in the draw list
    AudioClip arrival, departure;
    float destinationX = 20;  ///< where finished things drive to
    int itemIndex = 0;        ///< the form in play
};

/// The plan of what can be built at a level; its object's name is the level's number.
class LevelButton : public StillTap {
public:
    COMPONENT(LevelButton, StillTap)

protected:
    void tapped() override;

private:
    void loadGame();
};

class ShapeBuilderGame : public MiniGameManager {
public:
    MANAGER(ShapeBuilderGame, MiniGameManager, shapeObjects, kitPieces, allColour, colourNames, canvas, content, tray,
            appearPiecesSound, cheerSound, objectCount)
    std::vector<Ref<Level>> shapeObjects;
    std::vector<Ref<KitPiece>> kitPieces;
    std::vector<Colour> allColour;
    std::vector<AudioClip> colourNames;
    Ref<Object> canvas, content;    ///< the choice of levels
    std::vector<Ref<Object>> tray;  ///< goes when there is nothing more to take from it
    AudioClip appearPiecesSound, cheerSound;
    int objectCount = 3;

    std::vector<Colour> selectedColour;
    Ref<Level> selectedShape;
    int shapeCompleteCount = 0;     ///< things that are finished
    bool isAnyItemDropped = false;  ///< the child knows how it is done

    void started() override;
    void loadGame();
    /// A piece has arrived in its place.
    void matched();
    void finished();
    void say(Colour colour);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void newItemSelect();
    void activateHand();
    Routine removeObjects();
    Routine welcomeGuest();
    Routine getAboard();
    Routine driveOff();
};

}  // namespace shape_builder
