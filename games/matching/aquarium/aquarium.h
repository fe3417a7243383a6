#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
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

class PuzzleFish;

/// The missing piece of a fish. A wrong fish wears it for a moment, and sneezes it off.
class FishPiece : public Drag {
public:
    enum class AnimationType { None, Scale, MoveLeft, MoveRight, MoveUp, MoveDown };
    COMPONENT(FishPiece, Drag, animationDelay, animationType)
    int animationDelay = 0;  ///< half seconds before it slides in
    AnimationType animationType = AnimationType::MoveLeft;

    void become(const CutFish& fish);
    void enabled() override;
    void pressed() override;
    void released() override;
    void frame() override;
    /// It is on the face of a fish that it does not belong to, and goes with it.
    void muddle(Ref<PuzzleFish> fish);
    void sneezeOff();
    Ref<PuzzleFish> wearer() const { return wornBy; }

private:
    void playAppearSound();
    Ref<PuzzleFish> wornBy;
    Call sneeze;
};

/// A fish in the tank with a hole in it. The right piece makes it come alive.
class PuzzleFish : public Drop {
public:
    COMPONENT(PuzzleFish, Drop)
    Ref<Object> fishPrefab;

    /// For a new round, while the tank is out of sight.
    void become(const CutFish& fish);
    /// One of several holes in the same giant, which the rearmost of them shows.
    void becomePartOfGiant(const CutFish& giant, bool isRearmost);
    /// The giant lives; returns where it is.
    Vec2 wake(Ref<Object> asWhat);
    bool isFaceless() const { return object().child("Cut")->isShown(); }
    void dropComplete() override;
    void pressed() override;
    /// From one side of a place in the tank to the other, in so many seconds, and back, also below a piece.
    void swim(Vec2 around, Vec2 aside, float lasts, float delay);
    /// Round and round, beginning at so many degrees.
    void swimRound(Vec2 around, Vec2 radius, float lasts, float from);
    void frame() override;

private:
    Ref<Object> swimming;
    bool isPartOfGiant = false;
    Vec2 middle, reach;
    float oneWay = 0, swum = 0;  ///< seconds
    bool isRound = false;
};

/// All fish that the child has made whole swim round the giant, and follow its finger.
class School : public Component {
public:
    COMPONENT(School, Component, shape, giant)
    std::vector<Vec2> shape;  ///< where each of them swims
    Ref<Object> giant;
    float led = 0;  ///< how far the child has led it

    void join(Ref<Object> swimmer, Vec2 place, float size, bool isFish);
    void rest();
    void pressed() override;
    void dragged() override;
    void released() override {}
    void frame() override;

private:
    struct Member {
        Ref<Object> who;
        Vec2 place;
        float size;
        bool isFish;  ///< and looks where it swims
    };
    std::vector<Member> members;
    Vec2 middle, goal;
    float facing = 1, side = 1;  ///< to the right or left, and on the way there
};

/// Four tanks with three fish each, and one with a giant. The next one pushes the old one off the table. In the end all of them
/// meet in the great sea behind the glass.
class SceneManagerAquariumPuzzle : public MiniGameManager {
public:
    MANAGER(SceneManagerAquariumPuzzle, MiniGameManager, allFishPrefab, allFishes, allLines, bodyColours, faces, allMask, giant,
            giantLines, giantColour, giantFaces, livingGiant, backs, lids, decorations, allDragItem, allDropItem, fishBowl,
            bubbles, sea, school, wall, passersBy, table, divers, fishCount, balloonPopSound, boingSmallSound, fishSound)
    std::vector<Ref<Object>> allFishPrefab;  ///< the living fish, in the order of their pictures
    std::vector<Picture> allFishes, allLines, allMask;
    Picture giant, giantLines;  ///< fills the last tank alone,
    Colour giantColour;
    std::vector<Vec2> giantFaces;  ///< and misses all pieces at once
    Ref<Object> livingGiant;
    std::vector<Picture> backs, lids, decorations;  ///< of the tanks, one after the other
    std::vector<Colour> bodyColours;                ///< of the fish, in the same order
    std::vector<Vec2> faces;                        ///< and where their faces are
    std::vector<Ref<FishPiece>> allDragItem;
    std::vector<Ref<PuzzleFish>> allDropItem;
    Ref<Object> fishBowl, bubbles;
    Ref<Object> sea, wall, table;  ///< the great sea behind the glass, and what keeps visitors out of it
    Ref<School> school;
    Ref<Object> passersBy;            ///< swim there until the fish of the child come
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
    void arrange();
    void layGiant();
    std::vector<Vec2> fishPlaces;  ///< in the tank
    void bringPieces();
    void leaveTank();
    Routine swimFree();
    void showBehindGlass();
    void letSwimOff();
    void activateHand();
    std::vector<CutFish> dealt;
    std::vector<Ref<Object>> made;      ///< all fish that are whole again
    std::vector<Ref<Object>> swimmers;  ///< behind the glass
    Ref<Object> oldTank;
    BareSpot aside;
};

}  // namespace aquarium
