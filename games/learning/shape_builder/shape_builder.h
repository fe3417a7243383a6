#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_builder {

class Kit;

/// A piece. It comes in three colours, for three things that are built side by side.
class KitPiece : public Belonging<Kit> {
public:
    COMPONENT(KitPiece, Belonging<Kit>)
    Colour colour;
    Vec2 home;  ///< as seen from its parent

    void created() override;
    /// Comes up from below in another form and colour.
    void bring(const Picture& form, Colour to);
    /// Waits out of sight for the next form.
    void putAway();

protected:
    bool fits(const Kit& kit) const override;
    void placed(Ref<Kit> kit) override;
};

/// A thing that is built of pieces of one colour.
class Kit : public Drop {
public:
    COMPONENT(Kit, Drop, rim, slots)
    Ref<Sprite> rim;
    std::vector<Ref<Sprite>> slots;  ///< where the pieces go, as far as they are missing
    Colour colour;

    /// After those that come before it, from the side, or where it stands.
    Routine arrive(int turn, float from);
    void take(Ref<KitPiece> piece);

private:
    void fill(Ref<KitPiece> piece);
};

/// What is built at one level: three things of the same kind.
class Level : public Component {
public:
    COMPONENT(Level, Component, kits, forms, visitors, riders, riderOrder, comesFrom, arrival, departure, leavesTo)
    std::vector<Ref<Kit>> kits;
    std::vector<Picture> forms;         ///< the forms that are still to be placed
    std::vector<Ref<Object>> visitors;  ///< one of them comes to admire things that cannot drive off
    std::vector<Ref<Object>> riders;    ///< one for each finished thing
    int riderOrder = 0;                 ///< between the thing's pieces in the draw list
    float comesFrom = 25;               ///< the side from which the things come; 0 if they stand there already
    AudioClip arrival, departure;
    float leavesTo = 20;  ///< where finished things drive to
    int formIndex = 0;    ///< the form in play
};

/// The plan of what can be built at a level; its object's name is the level's number.
class LevelButton : public StillTap {
public:
    COMPONENT(LevelButton, StillTap)

protected:
    void tapped() override;

private:
    Routine choose();
};

class ShapeBuilderGame : public MiniGameManager {
public:
    MANAGER(ShapeBuilderGame, MiniGameManager, levels, kitPieces, colours, colourNames, plans, planRow, tray, pieceSound,
            cheerSound, kitCount)
    std::vector<Ref<Level>> levels;
    std::vector<Ref<KitPiece>> kitPieces;
    std::vector<Colour> colours;
    std::vector<AudioClip> colourNames;
    Ref<Object> plans, planRow;     ///< the choice of levels
    std::vector<Ref<Object>> tray;  ///< goes when there is nothing more to take from it
    AudioClip pieceSound, cheerSound;
    int kitCount = 3;

    std::vector<Colour> kitColours;
    Ref<Level> level;       ///< of this play
    int finishedKits = 0;   ///< things that are finished
    bool knowsHow = false;  ///< the child knows how it is done

    void started() override;
    void loadLevel(int number);
    /// A piece has arrived in its place.
    void matched();
    void finished();
    void say(Colour colour);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void bringPieces();
    void showHow();
    Routine celebrate();
    Routine welcomeGuest();
    Routine getAboard();
    Routine driveOff(std::vector<Ref<Object>> things);
};

}  // namespace shape_builder
