#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"

namespace hat_shuffle {

/// A guest of the show, who comes with a fruit in the hand.
class ShowGuest : public Component {
public:
    COMPONENT(ShowGuest, Component, anim, leftHand)
    Ref<Animator> anim;
    Ref<Object> leftHand;
};

/// A fruit in four pictures that lie on each other: whole, and after each bite. A bite takes away the front-most.
class BittenFruit : public Component {
public:
    COMPONENT(BittenFruit, Component, fruitPart1, fruitPart2, fruitPart3, fruitPart4)
    Ref<Object> fruitPart1, fruitPart2, fruitPart3, fruitPart4;

    void fruitEatAnimation() { run(eat()); }
    void allPartsOn();
    void pressed() override;

private:
    Routine eat();
    bool isBitten = false;
};

/// A hat on the stage. The child taps the one that hides the fruit.
class Hat : public Component {
public:
    COMPONENT(Hat, Component)
    Ref<Collider> collider;

    void created() override;
    void pressed() override;
    /// Whenever two hats change places.
    void hatSound();
    /// To the place of another hat, in front of it or behind it.
    Tween pass(Vec2 to, bool isInFront, float seconds);
    Tween lift() { return moveLocal(this, {0, 0.5f}, 0.2f); }
    Tween sink() { return moveLocal(this, {0, 0}, 0.2f); }
    Tween tilt() { return turnTo(this, -45, 0.2f); }
    Tween straighten() { return turnTo(this, 0, 0.2f); }

private:
    bool hidesFruit() const;
    Routine showFruit();
    Routine showNothing();
};

/// Three guests bring a fruit each. It hides under one of the hats, these change places, and the child finds it.
class HatShuffleGame : public MiniGameManager {
public:
    MANAGER(HatShuffleGame, MiniGameManager, zazHat, allHat, zazYellowHat, characters, seats, zazAnim, hatAnimator, itemPrefabs,
            progressItem, hats, hatShuffleNames, overlay, hint, magic, confettiParticle, nothing, surprises, laugh, hiSound,
            wandSound, moveSound, fallSound, effectSound, thinkingSound, sadSound, happySound, expressionSound, hatOpenSound,
            tadaSound, biteSound, appearSound, noSound, rightSound, tickSound)
    Ref<Object> zazHat;  ///< what lies on it moves with Zaz's head
    Ref<Object> allHat, zazYellowHat;
    std::vector<Ref<ShowGuest>> characters;  ///< one for each turn
    std::vector<Vec2> seats;                 ///< for those whose turn is over
    std::vector<Ref<Animator>> zazAnim;      ///< the two hosts
    Ref<Animator> hatAnimator;
    std::vector<Ref<Object>> itemPrefabs;   ///< the fruits, one a turn
    std::vector<Ref<Object>> progressItem;  ///< the same fruits on the board; the tick is their first child
    std::vector<Ref<Hat>> hats;
    int fruitHatId = 0;  ///< the hat that the fruit jumps under
    Ref<Object> fruit;   ///< this turn's fruit
    int itemCount = 0;   ///< turns finished
    Ref<Object> character;
    Ref<Animator> characterAnimator;
    std::vector<std::string> hatShuffleNames;  ///< `12 31`: hat 1 passes in front of hat 2, then 3 in front of 1
    Ref<Object> overlay;                       ///< lies behind the fruit while it is eaten
    Ref<Object> magic, confettiParticle;       ///< effects
    Ref<Object> nothing;                       ///< what comes out of an empty hat,
    std::vector<Ref<Object>> surprises;        ///< and who
    AudioClip laugh;
    bool handShow = false;     ///< the hand has pointed at a hat, which it does once
    bool isHatTapped = false;  ///< a hat was tapped, and others have to wait
    Ref<Object> hint;          ///< the hand that taps
    AudioClip hiSound, wandSound, moveSound, fallSound, effectSound, thinkingSound, sadSound, happySound, expressionSound,
        hatOpenSound, tadaSound, biteSound, appearSound, noSound, rightSound, tickSound;

    void started() override;
    void afterFindTask();
    Routine surprise(Vec2 hat);
    void hatColliderOn() { setTouchable(true); }
    void hatColliderOff() { setTouchable(false); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void dealFruits();
    void gameStart() { run(welcome()); }
    Routine welcome();
    Routine hideFruit();
    /// The story is longer then; later the child knows it.
    bool isFirstTurn() const { return itemCount == 0; }
    Routine shuffleHats();
    Routine swapHats(std::string swaps);
    void thinkingAnimationPlay();
    Routine sendToZaz();
    void exitCharacter() { run(celebrate()); }
    Routine celebrate();
    Routine takeSeat(Ref<Object> guest, Ref<Animator> animator, Vec2 seat);
    Routine finale();
    void endTask();
    void hatPositionSet();
    Routine resetHats();
    void letHatsFall(const std::string& state);
    void hostsPlay(const std::string& state);
    void setTouchable(bool on);
};

}  // namespace hat_shuffle
