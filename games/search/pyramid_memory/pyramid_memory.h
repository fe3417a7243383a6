#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace pyramid_memory {

/// A door of the pyramid, and who is behind it. Each has its like in the other row.
class PyramidDoor : public Component {
public:
    COMPONENT(PyramidDoor, Component, leaf, light, pattern, numbers)
    Ref<Object> leaf;   ///< slides up
    Ref<Object> light;  ///< shows who is there
    Ref<Sprite> pattern;
    Ref<Object> numbers;  ///< one of the things below it is the door's sign
    int kind = -1;        ///< that of its like
    bool isOpened = false;
    bool isSeen = false;  ///< seen, or found
    Ref<Object> guest, eyes;

    void pressed() override;
    /// Who lives here moves in.
    void dwell(int kind, Ref<Object> who);
    void dance();

private:
    void stir();
    void open();
    void reveal();
    void shutFirst();
    void hideBoth();
    void slideUp();
    void slideDown();
    void showGuest();
    void hideGuest();
};

/// Doors above and below each other.
class Storey : public Component {
public:
    COMPONENT(Storey, Component, upper, lower, gaps, hasPatterns, hasNumbers)
    std::vector<Ref<PyramidDoor>> upper, lower;
    std::vector<Vec2> gaps;                        ///< between the doors: from the left to the right
    bool hasPatterns = false, hasNumbers = false;  ///< its doors' signs

    void dance();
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
    COMPONENT(Spider, Component, thread, web, sound)
    Ref<Object> thread, web;
    AudioClip sound;

    void started() override { climb(); }
    void pressed() override;
    void climb();
    void fall();

private:
    void leave();
    void comeDown(float delay);
    void showWeb(bool isShown);
};

/// Three storeys of a pyramid. In each the child first opens the doors by their signs, two of a kind at a time, and then
/// remembers who is behind them.
class PyramidMemoryGame : public MiniGameManager {
public:
    MANAGER(PyramidMemoryGame, MiniGameManager, tower, guests, patterns, storeys, eyes, spider, hint, doorSound, guestSounds,
            rightSound, wrongSound, completeSound, towerSound, danceSound, treasure)
    Ref<Object> tower;  ///< all storeys
    std::vector<Ref<Object>> guests;
    std::vector<Picture> patterns;
    std::vector<Ref<Storey>> storeys;
    int floor = 0;
    Ref<PyramidDoor> first;     ///< of a pair; none while there is none
    int pairs = 0;              ///< in this part
    bool isSecondPart = false;  ///< all doors are open, and the child remembers
    bool isDoorMoving = false;  ///< no door answers
    Ref<Object> eyes, hint;
    Ref<Spider> spider;
    Ref<Object> treasure;  ///< the gold that rains at the end
    AudioClip doorSound, rightSound, wrongSound, completeSound, towerSound, danceSound;
    std::vector<AudioClip> guestSounds;

    void started() override;
    /// After the last pair the next part begins.
    void countPair();

protected:
    HelpingHand::Move nextMove() override;

private:
    void deal(Storey& storey);
    void pointAtDoor();
    void beginSecondPart();
    Routine finishStorey();
    Routine comeOut();
};

}  // namespace pyramid_memory
