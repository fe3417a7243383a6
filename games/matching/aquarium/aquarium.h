#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/group.h"
#include "engine/sprite.h"

namespace aquarium {

/// A kind of fish.
struct FishKind {
    RECORD(FishKind, alive, picture, lines, body, face)
    Ref<Object> alive;  ///< what swims there once it is whole
    Picture picture;
    Picture lines;  ///< the same fish without its colours, which shows where the piece is missing
    Colour body;
    Vec2 face;  ///< where it is cut: shares of the fish's size, from its middle
};

/// A fish and the shape that is cut out of it: the piece shows what lies inside, the outline what lies outside.
struct CutFish {
    FishKind kind;
    Picture cut;
};

class PuzzleFish;

/// The missing piece of a fish.
class FishPiece : public ThingWithPlace {
public:
    COMPONENT(FishPiece, ThingWithPlace, arrival)
    int arrival = 0;       ///< 0 slides in first
    Ref<PuzzleFish> fish;  ///< that it is missing in

    void become(const CutFish& cutFish);
    void enabled() override;
    void pressed() override;
    void released() override;
    Ref<Object> ownPlace() const override;
};

/// A fish in the tank with a hole in it. The right piece makes it come alive.
class PuzzleFish : public Drop {
public:
    COMPONENT(PuzzleFish, Drop)
    Vec2 place;  ///< where its face is held, if the tank has room around it

    void created() override;
    /// For a new round, while the tank is out of sight.
    void become(const CutFish& fish);
    void dropComplete() override;
    void pressed() override;

private:
    Ref<Object> alive;     ///< as a template
    Ref<Object> swimming;  ///< since it is whole
};

/// Five tanks with three fish each. The next one pushes the old one off the table.
class AquariumGame : public MiniGameManager {
public:
    MANAGER(AquariumGame, MiniGameManager, kinds, cuts, lids, decorations, fishPieces, puzzleFish, tank, bubbles, sea, fishCount,
            popSound, boingSound, fishSound)
    std::vector<FishKind> kinds;
    std::vector<Picture> cuts;
    std::vector<Picture> lids, decorations;  ///< of the tanks, one after the other
    std::vector<Ref<FishPiece>> fishPieces;
    std::vector<Ref<PuzzleFish>> puzzleFish;
    Ref<Object> tank, bubbles;
    Ref<Object> sea;  ///< behind the glass
    int fishCount = 3;
    AudioClip popSound, boingSound, fishSound;

    void started() override;
    void dropComplete();

private:
    void beginRound();
    void arrangeAnew();
    Routine bringPieces();
    Routine leaveTank();
    void showBehindGlass();
    std::vector<CutFish> dealt;
};

}  // namespace aquarium
