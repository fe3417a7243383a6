#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/sound_manager/ensemble.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/sprite.h"

namespace pyramid_memory {

/// Lives behind two doors, and plays on the stage as soon as both are found.
class Musician : public Component {
public:
    COMPONENT(Musician, Component, figure, instrument, part)
    Ref<Animator> figure;
    Ref<Object> instrument;
    AudioClip part;  ///< of the piece that all play together
    /// Plays a little, for the child to remember. Its instrument still stands on the stage.
    void tryOut();
    void strikeUp();
    /// On the stage it leaps when it is touched.
    void pressed() override;

private:
    void fallSilent();
};

/// A door of the pyramid, and who is behind it. Each has its like in the other row.
class PyramidDoorTap : public Component {
public:
    COMPONENT(PyramidDoorTap, Component, doorBase, pyramidDoorDepth, pattern, numbers)
    Ref<Object> doorBase;          ///< the leaf, which slides up
    Ref<Object> pyramidDoorDepth;  ///< the light that shows who is there
    Ref<Sprite> pattern;
    Ref<Object> numbers;  ///< one of the things below it is the door's sign
    int doorId = -1;      ///< that of its like
    bool isOpened = false;
    bool isSeen = false;  ///< seen, or found
    Ref<Object> charObj, eyeObject;

    void pressed() override;
    /// Who lives here moves in.
    void dwell(int id, Ref<Object> character);
    void hum();
    void peep();
    void doorMoveUp();
    void doorMoveDown();
    void maskInteractionOn();
    void maskInteractionOff();

private:
    Vec2 home() const;  ///< where its guest stands
    void open();
    void showItself();
    void reveal();
    void shutFirst();
    void hideBoth();
};

/// A part of an eye that turns to the finger, and back.
class PyramidEye : public Component {
public:
    COMPONENT(PyramidEye, Component)
    void frame() override;

private:
    void eyeFollow();
    void rest() { object().setTurn(0); }
};

/// A spider that comes down beside the doors. Tapped, it climbs up or lets itself fall.
class Spider : public Component {
public:
    COMPONENT(Spider, Component, net1, net2, spiderSound)
    Ref<Object> net1, net2;  ///< its thread and its web
    Ref<Animator> anim;
    AudioClip spiderSound;

    void created() override;
    void started() override { moveObject(); }
    void pressed() override;
    void moveObject();
    void fallObject();

private:
    void leave();
    void comeDown(float delay);
    void setNets(bool areShown);
};

/// Three storeys of a pyramid, each with doors around a stage on which instruments wait. The child first opens the doors by their
/// signs, two of a kind at a time, and then remembers who is behind them. Each pair sends its musician onto the stage, and for
/// the whole band the king himself wakes up.
class SceneManagerPyramidMemoryMatch : public MiniGameManager {
public:
    MANAGER(SceneManagerPyramidMemoryMatch, MiniGameManager, phaseParent, characterPrefabs, patterns, upperDoors1, lowerDoors1,
            upperDoors2, lowerDoors2, upperDoors3, lowerDoors3, eyePrefab, doorNote, doorShine, spider, hint, doorSound,
            characterSound, rightSound, wrongSound, completeSound, sceneMoveSound, lastDanceSound, treasure, darkness, stages,
            gate, king, touchEach)
    using Doors = std::vector<Ref<PyramidDoorTap>>;
    Ref<Object> phaseParent;
    std::vector<Ref<Object>> characterPrefabs;
    std::vector<Picture> patterns;
    Vec2 characterScale{0.6f, 0.6f};
    float characterPosOffset = 1.8f;
    Doors upperDoors1, lowerDoors1, upperDoors2, lowerDoors2, upperDoors3, lowerDoors3;
    int firstDoorId = -1;           ///< of the first door of a pair; -1 while there is none
    Ref<PyramidDoorTap> firstDoor;  ///< that door
    int matchCount = 0;             ///< pairs in this part
    bool secondPart = false;        ///< all doors are open, and the child remembers
    bool isPhase2 = false, isPhase3 = false;
    bool isDoorMove = false;  ///< no door answers
    Ref<Object> eyePrefab, hint;
    Ref<Object> doorNote;   ///< bright enough for the dark
    Ref<Object> doorShine;  ///< around a door whose like is found
    Ref<Spider> spider;
    std::vector<Ref<Object>> stages;  ///< of each storey, with a place for each musician
    Ref<Object> gate, king;           ///< the last and largest door, and who sleeps behind it
    Ref<TouchEach> touchEach;
    Ref<Object> treasure;               ///< the gold that rains at the end
    std::vector<Ref<Sprite>> darkness;  ///< over the wall of each storey, as long as somebody there is to be found
    AudioClip doorSound, rightSound, wrongSound, completeSound, sceneMoveSound, lastDanceSound;
    std::vector<AudioClip> characterSound;

    void started() override;
    void beginSecondPart();
    void completeGame();
    /// Both doors stay open, and who lives there takes the instrument that waits for it.
    void joinBand(PyramidDoorTap& door, PyramidDoorTap& like);
    int storey() const { return isPhase3 ? 2 : isPhase2 ? 1 : 0; }
    /// The instrument on the stage.
    Ref<Object> waitingInstrument(int doorId) const { return stages.at(storey())->child(doorId); }
    /// Counts a pair; true when it was the last one of this part.
    bool countPair();

protected:
    HelpingHand::Move nextMove() override;

private:
    void deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers);
    void handShow();
    void letPeep();
    void moveTo(float height);
    void endMusic();
    void darken(float share);
    void danceAll();
    Routine wakeKing();
    void openGate(int knocks);
    std::vector<Ref<Musician>> band;  ///< on the stage of this storey
    Doors& lowerDoors() { return isPhase3 ? lowerDoors3 : isPhase2 ? lowerDoors2 : lowerDoors1; }
    Doors& upperDoors() { return isPhase3 ? upperDoors3 : isPhase2 ? upperDoors2 : upperDoors1; }
};

}  // namespace pyramid_memory
