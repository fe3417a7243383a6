#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/sprite.h"

namespace pyramid_memory {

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
    Ref<Object> charObj, eye;

    void created() override;
    void pressed() override;
    /// Who lives here moves in.
    void dwell(int id, Ref<Object> character);
    void doorMoveUp();
    void doorMoveDown();
    void maskInteractionOn();
    void maskInteractionOff();
    void playDanceAnimation();

private:
    void open();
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

/// A spider that comes down between the doors. Tapped, it climbs up or lets itself fall.
class Spider : public Component {
public:
    struct SpiderRange {
        float starx = 0, endx = 0;
        RECORD(SpiderRange, starx, endx)
    };
    COMPONENT(Spider, Component, net1, net2, spiderSound, spiderRandomXPos)
    Ref<Object> net1, net2;  ///< its thread and its web
    Ref<Animator> anim;
    AudioClip spiderSound;
    std::vector<SpiderRange> spiderRandomXPos;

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

/// Three storeys of a pyramid. In each the child first opens the doors by their signs, two of a kind at a time, and then
/// remembers who is behind them.
class PyramidMemoryGame : public MiniGameManager {
public:
    MANAGER(PyramidMemoryGame, MiniGameManager, phaseParent, characterTemplates, patterns, upperDoors1, lowerDoors1, upperDoors2,
            lowerDoors2, upperDoors3, lowerDoors3, eyeTemplate, spider, hint, doorSound, characterSound, rightSound, wrongSound,
            completeSound, sceneMoveSound, lastDanceSound, treasure)
    using Doors = std::vector<Ref<PyramidDoorTap>>;
    Ref<Object> phaseParent;
    std::vector<Ref<Object>> characterTemplates;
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
    static inline Event<> playAnimation;
    Ref<Object> eyeTemplate, hint;
    Ref<Spider> spider;
    Ref<Object> treasure;  ///< the gold that rains at the end
    AudioClip doorSound, rightSound, wrongSound, completeSound, sceneMoveSound, lastDanceSound;
    std::vector<AudioClip> characterSound;

    void started() override;
    void beginSecondPart();
    void completeGame();
    /// Counts a pair; true when it was the last one of this part.
    bool countPair();

protected:
    HelpingHand::Move nextMove() override;

private:
    void deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers);
    void handShow();
    void moveTo(float height);
    Routine comeOut();
    Doors& lowerDoors() { return isPhase3 ? lowerDoors3 : isPhase2 ? lowerDoors2 : lowerDoors1; }
    Doors& upperDoors() { return isPhase3 ? upperDoors3 : isPhase2 ? upperDoors2 : upperDoors1; }
};

}  // namespace pyramid_memory
