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

/// What two do who have found each other.
enum class Meeting { sideBySide, shadow, halves, eating };

/// What one level shows. Entry i of one side belongs to entry i of the other; one picture alone has decoys around its partner.
class Level : public Component {
public:
    COMPONENT(Level, Component, liesAnywhere, things, partners, figures, partnerFigures, meeting, ground, perch)
    bool liesAnywhere = false;  ///< the rows can change sides, or lie above each other
    std::vector<Picture> things, partners;
    std::vector<FigureName> figures, partnerFigures;  ///< who lives there in place of these pictures, as large as they are
    Meeting meeting = Meeting::sideBySide;
    Ref<Object> ground;  ///< where it takes place
    Picture perch;       ///< on which each of them stands
};

/// A picture from which the child draws a line to its partner.
class Partner : public Component {
public:
    COMPONENT(Partner, Component)
    int id = 0;
    Vec2 startPlace;
    Ref<Partner> reached;   ///< the partner that the line has come to
    bool hasEnded = false;  ///< the line has come to a wrong picture
    bool isJoined = false;  ///< has found its partner
    Ref<Object> perch;      ///< on which it stands

    void created() override { startPlace = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    Ref<Sprite> picture() const { return object().child("Life/Picture")->get<Sprite>(); }
    Vec2 size() const { return picture()->picture.size(); }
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
    MANAGER(PairLinesGame, Manager, levels, left, right, up, down, colours, line, stitches, spark, hand, music, rubbingSound,
            rightSound, wrongSound, matchSound, cheerSound, eatingSound, melody, winSounds)
    using Row = std::vector<Ref<Partner>>;
    std::vector<Ref<Level>> levels;
    Row left, right, up, down;
    Row things, partners;  ///< this level's two sides
    std::vector<Colour> colours;
    Ref<LineDrawing> line;
    Ref<LineDrawing> stitches;  ///< run along the line
    Ref<Object> spark;
    Ref<HelpingHand> hand;
    int levelIndex = 0, pairsGone = 0;
    AudioClip music, rubbingSound, rightSound, wrongSound, matchSound, cheerSound, eatingSound;
    std::vector<AudioClip> melody;  ///< a note for each hop
    std::vector<AudioClip> winSounds;

    void started() override;
    void lateFrame() override { stitches->points = line->points; }
    void beginLine(Partner& from);
    void join(Ref<Partner> one, Ref<Partner> partner) { run(bringTogether(one, partner)); }
    void removeLine(Ref<Partner> from) { erasing = run(erase(from)); }

private:
    Level& level() const { return *levels.at(levelIndex); }
    void beginLevel();
    void arrive();
    void deal(Row& row, const std::vector<Picture>& pictures, const std::vector<FigureName>& figures);
    HelpingHand::Move nextMove() const;
    void letTouch(bool on);
    Routine bringTogether(Ref<Partner> one, Ref<Partner> partner);
    Routine hopAlongLine(Ref<Partner> one);
    Routine meet(Ref<Partner> one, Ref<Partner> partner);
    Vec2 wayOut(const Ref<Partner>& partner) const;
    Routine erase(Ref<Partner> from);
    bool isLast(int pairs) const { return pairs == static_cast<int>(things.size()); }
    void countPair();
    void cheer();

    RoutineHandle erasing;
    Ref<Partner> erased;
    int nextNote = 0;
    int joined = 0;       ///< pairs of this level that have met
    Ref<Object> ground;   ///< that is shown now
    Ref<Object> perches;  ///< on it
    bool isHopping = false;
};

}  // namespace pair_lines
