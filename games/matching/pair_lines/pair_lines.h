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
class ObjectMatchingCombinationTypeSO : public Component {
public:
    COMPONENT(ObjectMatchingCombinationTypeSO, Component, randomLevelNumber, dragObjects, dropObjects, dragFigures, dropFigures,
              whichType, ground, perch)
    int randomLevelNumber = -1;  ///< 1: the rows can lie anywhere
    std::vector<Picture> dragObjects, dropObjects;
    std::vector<FigureName> dragFigures, dropFigures;  ///< who lives there in place of these pictures, as large as they are
    TypeOfMatching whichType = TypeOfMatching::byDefault;
    Ref<Object> ground;  ///< where it takes place
    Picture perch;       ///< on which each of them stands
};

/// A picture from which the child draws a line to its partner.
class DrawlineWithMouse : public Component {
public:
    COMPONENT(DrawlineWithMouse, Component)
    int id = 0;
    Vec2 defaultPos;
    Ref<DrawlineWithMouse> match_Obj;  ///< the partner that the line has reached
    bool finish = false;               ///< the line has ended on a wrong picture
    int whichToBeSetActive = 0;        ///< 1 on the side that draws or eats
    bool isJoined = false;             ///< has found its partner

    void created() override { defaultPos = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    Ref<Sprite> picture() const { return object().child("Life/Picture")->get<Sprite>(); }
    Ref<Figure> figure() const { return object().child("Life/Figure")->get<Figure>(); }
    void become(const Picture& thing, const FigureName& who);
    void answer(const std::string& movement);
    /// Goes on playing with its partner, until the next level needs them.
    void enjoy();
    void touchable(bool on) { get<Box>()->setOn(on && !isJoined); }

private:
    bool isAlive() const { return figure()->object().isShown(); }
    void rest() { life()->play(isAlive() || isJoined ? "idle" : "swing"); }
    Ref<Animator> life() const { return object().child("Life")->get<Animator>(); }
};

/// Pairs in two rows. The child draws from one to the other, and the picture hops along the line. It never ends.
class ObjectMatchingGameManager : public Manager {
public:
    MANAGER(ObjectMatchingGameManager, Manager, CombinationType, leftPos, rightPos, upPos, downPos, colorList, lineRend, stitches,
            sparkParticle, flowerParticle, confeti, hand, width, isHand, bgSound, colorRemoveSound, right_sound, wrong_sound,
            match_sound, cheer_Sound, eatingSound, piano_Sound, win_sound)
    using Row = std::vector<Ref<DrawlineWithMouse>>;
    std::vector<Ref<ObjectMatchingCombinationTypeSO>> CombinationType;
    Row leftPos, rightPos, upPos, downPos;
    Row tempPos1, tempPos2;  ///< this level's two sides
    std::vector<Colour> colorList;
    Ref<LineDrawing> lineRend;
    Ref<LineDrawing> stitches;  ///< run along the line
    Ref<Object> sparkParticle, flowerParticle, confeti;
    Ref<HelpingHand> hand;
    int levelCount = 0, orderlevel = 0;
    float width = 0.3f;
    bool isHand = false;  ///< no hint
    AudioClip bgSound, colorRemoveSound, right_sound, wrong_sound, match_sound, cheer_Sound, eatingSound;
    std::vector<AudioClip> piano_Sound, win_sound;

    void started() override;
    void frame() override { stitches->points = lineRend->points; }
    void beginLine(DrawlineWithMouse& from);
    void join(Ref<DrawlineWithMouse> one, Ref<DrawlineWithMouse> partner) { run(hop(one, partner)); }
    void removeLine(Ref<DrawlineWithMouse> from) { erasing = run(erase(from)); }

private:
    ObjectMatchingCombinationTypeSO& level() const { return *CombinationType.at(orderlevel); }
    void SpawnLevel();
    void SpriteAssign(const Row& pos1, const Row& pos2);
    void deal(Row& row, const std::vector<Picture>& pictures, const std::vector<FigureName>& figures, int side);
    void arrive();
    HelpingHand::Move nextMove() const;
    void ColliderOnOff(bool on);
    Routine hop(Ref<DrawlineWithMouse> one, Ref<DrawlineWithMouse> partner);
    Routine meet(Ref<DrawlineWithMouse> one, Ref<DrawlineWithMouse> partner);
    void sitDown(Ref<DrawlineWithMouse> one, Ref<DrawlineWithMouse> partner);
    void party();
    void gather(const Row& together, Vec2 place, float size);
    void leave();
    Routine erase(Ref<DrawlineWithMouse> from);
    bool isLast(int pairs) const { return pairs == static_cast<int>(tempPos1.size()); }
    void NextLevel();
    void PlayConfeti();

    RoutineHandle erasing;
    Ref<DrawlineWithMouse> erased;
    int piano_sound_count = 0;
    int joined = 0;       ///< pairs of this level that have met
    Ref<Object> ground;   ///< that is shown now
    Ref<Object> perches;  ///< on it
    bool isHopping = false;
};

}  // namespace pair_lines
