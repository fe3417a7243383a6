#pragma once
#include <deque>

#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace space_alien_catch {

/// A saucer that wants five aliens of one colour.
class UfoComponent : public Component {
public:
    COMPONENT(UfoComponent, Component, rope, ufoFront, ufoBack, ufoLight, alienposInUfo, thoughtBubble, alienImg)
    Ref<Rope> rope;
    Ref<Sprite> ufoFront, ufoBack;
    std::vector<Ref<Sprite>> ufoLight;
    std::vector<Ref<Object>> alienposInUfo;  ///< the seats behind the glass
    Ref<Object> thoughtBubble;
    Ref<Sprite> alienImg;
};

/// An alien that looks out of a hole for a while and sinks back.
class SpaceAlienMove : public Component {
public:
    COMPONENT(SpaceAlienMove, Component, kind)
    int kind = 0;            ///< its place in the list of kinds
    int hole = 0;            ///< where it is out
    bool isCorrect = false;  ///< hooked
    bool isWaiting = false;  ///< at the top, or on its way there

    void started() override { cycle = run(AlienUpDown()); }
    void pressed() override;
    /// Stays where it is, and cannot be hooked again.
    void beHooked();
    /// Not me!
    void duck();
    /// For good.
    void sink();

private:
    Routine AlienUpDown();
    RoutineHandle cycle;
};

/// The ground between the holes. Whoever touches it shoots the rope there in vain.
class SpaceLand : public Component {
public:
    COMPONENT(SpaceLand, Component)
    void pressed() override;
};

/// Three saucers come, each for five aliens of its colour.
class SceneManagerSpaceAlien : public MiniGameManager {
public:
    MANAGER(SceneManagerSpaceAlien, MiniGameManager, alienList, alienColor, alienImgList, alienPosList, ufo, ufoPos, onOffList,
            ufoendPos, cameraMove, correct, wrong, ufoSound, ufogone, ropeSound, laugh)
    std::vector<Ref<Object>> alienList;     ///< one of each kind,
    std::vector<Colour> alienColor;         ///< its colour,
    std::vector<Picture> alienImgList;      ///< and how saucers think of it
    std::vector<Ref<Object>> alienPosList;  ///< the holes
    Ref<Object> ufo, ufoPos;
    std::vector<Picture> onOffList;
    std::vector<Ref<Object>> ufoendPos;  ///< where full saucers park, high above
    Ref<Object> cameraMove;
    AudioClip correct, wrong, ufoSound, ufogone, ropeSound, laugh;

    int countAlien = 0;        ///< in this saucer
    int spaceshipCount = 0;    ///< saucers that are full
    int selectAlien = 0;       ///< the kind that is wanted
    bool isClicked = true;     ///< the rope is busy
    bool isGameReset = false;  ///< a saucer is here and collects
    Ref<UfoComponent> ufoComponent;

    void started() override;
    void tap(SpaceAlienMove& alien);
    void shootAt(Vec2 place);
    /// It has sunk back: the next one comes out there.
    void WrongMatchAddRemove(Ref<SpaceAlienMove> alien);

private:
    void AlienSuffle();
    Routine AlienAdd();
    void comeOut(int kind, int hole);
    void nextOut(int hole);
    Routine UfoMove();
    Routine miss(Vec2 place);
    Routine fetch(Ref<SpaceAlienMove> alien);
    Routine ResetUfo();
    Routine UfoDestroy();
    HelpingHand::Move nextMove() override;
    std::deque<int> deactiveAlienList;  ///< kinds that wait for a free hole
};

}  // namespace space_alien_catch
