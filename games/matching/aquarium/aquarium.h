#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/group.h"
#include "engine/sprite.h"

namespace aquarium {

/// A fish and the shape that is cut out of it: the piece shows what lies inside, the outline what lies outside.
struct CutFish {
    Picture fish, cut;
    Picture lines;  ///< the same fish without its colours, which shows where the piece is missing
    Colour body;
    Vec2 face;  ///< the cut goes round it: shares of the fish's size, from its middle
};

/// The missing piece of a fish.
class FishPiece : public Drag {
public:
    enum class AnimationType { None, Scale, MoveLeft, MoveRight, MoveUp, MoveDown };
    COMPONENT(FishPiece, Drag, animationDelay, animationType)
    int animationDelay = 0;  ///< half seconds before it slides in
    AnimationType animationType = AnimationType::MoveLeft;

    void become(const CutFish& fish);
    void enabled() override;
    void released() override;

private:
    void playAppearSound();
};

/// A fish in the tank with a hole in it. The right piece makes it come alive.
class PuzzleFish : public Drop {
public:
    COMPONENT(PuzzleFish, Drop)
    Ref<Object> fishTemplate;

    /// For a new round, while the tank is out of sight.
    void become(const CutFish& fish);
    void dropComplete() override;
    void pressed() override;

private:
    Ref<Object> swimming;
};

/// Five tanks with three fish each. The next one pushes the old one off the table. In the end all of them swim in the great sea
/// behind the glass.
class AquariumGame : public MiniGameManager {
public:
    MANAGER(AquariumGame, MiniGameManager, fishTemplates, fishes, allLines, bodyColours, faces, masks, lids, decorations,
            fishPieces, puzzleFish, fishBowl, bubbles, sea, wall, table, divers, fishCount, balloonPopSound, boingSmallSound,
            fishSound)
    std::vector<Ref<Object>> fishTemplates;  ///< the living fish, in the order of their pictures
    std::vector<Picture> fishes, allLines, masks;
    std::vector<Picture> lids, decorations;  ///< of the tanks, one after the other
    std::vector<Colour> bodyColours;         ///< of the fish, in the same order
    std::vector<Vec2> faces;                 ///< and where their faces are
    std::vector<Ref<FishPiece>> fishPieces;
    std::vector<Ref<PuzzleFish>> puzzleFish;
    Ref<Object> fishBowl, bubbles;
    Ref<Object> sea, wall, table;     ///< the great sea behind the glass, and what keeps visitors out of it
    std::vector<Ref<Object>> divers;  ///< the visitors
    int fishCount = 3;
    AudioClip balloonPopSound, boingSmallSound, fishSound;

    void started() override;
    void frame() override;
    void dropComplete();

protected:
    HelpingHand::Move nextMove() override;

private:
    void resetGame();
    void arrangeAnew();
    void bringPieces();
    void leaveTank();
    Routine swimFree();
    void showBehindGlass();
    void activateHand();
    std::vector<CutFish> dealt;
    std::vector<Ref<Object>> made;      ///< all fish that are whole again
    std::vector<Ref<Object>> swimmers;  ///< behind the glass
    Ref<Object> oldTank;
};

}  // namespace aquarium
