#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/line_drawing.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace pair_lines {

enum class TypeOfMatching { byDefault, shadowMatching, halfHalfObjectMatching, eating };

/// What one level shows. Entry i of one side belongs to entry i of the other; one picture alone has decoys around its partner.
class Level : public Component {
public:
    COMPONENT(Level, Component, freeLayout, dragObjects, dropObjects, dragFigures, dropFigures, whichType, ground, perch)
    int freeLayout = -1;  ///< 1: the rows can lie anywhere
    std::vector<Picture> dragObjects, dropObjects;
    std::vector<FigureName> dragFigures, dropFigures;  ///< who lives there in place of these pictures, as large as they are
    TypeOfMatching whichType = TypeOfMatching::byDefault;
    Ref<Object> ground;  ///< where it takes place
    Picture perch;       ///< on which each of them stands
};

/// A picture from which the child draws a line to its partner.
class Partner : public Component {
public:
    COMPONENT(Partner, Component)
    int id = 0;
    Vec2 startPlace;
    Ref<Partner> matchObject;  ///< the partner that the line has reached
    bool finish = false;       ///< the line has ended on a wrong picture
    int side = 0;              ///< 1 on the side that draws or eats
    bool isJoined = false;     ///< has found its partner

    void created() override { startPlace = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    Ref<Sprite> picture() const { return object().child("Life/Picture")->get<Sprite>(); }
    Ref<Figure> figure() const { return object().child("Life/Figure")->get<Figure>(); }
    void become(const Picture& thing, const FigureName& who);
    void answer(const std::string& movement);
    void touchable(bool on) { get<Box>()->setOn(on && !isJoined); }

private:
    bool isAlive() const { return figure()->object().isShown(); }
    void rest() { life()->play(isAlive() || isJoined ? "idle" : "swing"); }
    Ref<Animator> life() const { return object().child("Life")->get<Animator>(); }
};

/// Pairs in two rows. The child draws from one to the other, and the picture hops along the line. It never ends.
class PairLinesGame : public Manager {
public:
    MANAGER(PairLinesGame, Manager, combinationType, leftPos, rightPos, upPos, downPos, colourList, drawnLine, stitches,
            sparkParticle, flowerParticle, confetti, hand, width, isWithoutHint, music, colourRemoveSound, rightSound, wrongSound,
            matchSound, cheerSound, eatingSound, pianoSound, winSound)
    using Row = std::vector<Ref<Partner>>;
    std::vector<Ref<Level>> combinationType;
    Row leftPos, rightPos, upPos, downPos;
    Row side1, side2;  ///< this level's two sides
    std::vector<Colour> colourList;
    Ref<LineDrawing> drawnLine;
    Ref<LineDrawing> stitches;  ///< run along the line
    Ref<Object> sparkParticle, flowerParticle, confetti;
    Ref<HelpingHand> hand;
    int levelCount = 0, orderLevel = 0;
    float width = 0.3f;
    bool isWithoutHint = false;
    AudioClip music, colourRemoveSound, rightSound, wrongSound, matchSound, cheerSound, eatingSound;
    std::vector<AudioClip> pianoSound, winSound;

    void started() override;
    void frame() override { stitches->points = drawnLine->points; }
    void beginLine(Partner& from);
    void join(Ref<Partner> one, Ref<Partner> partner) { run(hop(one, partner)); }
    void removeLine(Ref<Partner> from) { erasing = run(erase(from)); }

private:
    Level& level() const { return *combinationType.at(orderLevel); }
    void spawnLevel();
    void spriteAssign(const Row& pos1, const Row& pos2);
    void deal(Row& row, const std::vector<Picture>& pictures, const std::vector<FigureName>& figures, int side);
    void arrive();
    HelpingHand::Move nextMove() const;
    void colliderOnOff(bool on);
    Routine hop(Ref<Partner> one, Ref<Partner> partner);
    Routine meet(Ref<Partner> one, Ref<Partner> partner);
    Vec2 wayOut(const Ref<Partner>& partner) const;
    Routine erase(Ref<Partner> from);
    bool isLast(int pairs) const { return pairs == static_cast<int>(side1.size()); }
    void nextLevel();
    void playConfetti();

    RoutineHandle erasing;
    Ref<Partner> erased;
    int pianoSoundCount = 0;
    int joined = 0;       ///< pairs of this level that have met
    Ref<Object> ground;   ///< that is shown now
    Ref<Object> perches;  ///< on it
    bool isHopping = false;
};

}  // namespace pair_lines
