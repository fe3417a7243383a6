#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"

namespace hat_shuffle {

/// A guest of the show, who comes with a fruit in the hand.
class ShowGuest : public Component {
public:
    COMPONENT(ShowGuest, Component, anim, leftHandTransform, head)
    Ref<Animator> anim;
    Ref<Object> leftHandTransform, head;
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

/// A hat on the stage. The child chooses one for the fruit, and then finds it again.
class Hat : public Component {
public:
    COMPONENT(Hat, Component)
    Ref<Collider> collider;

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// Whenever two hats change places.
    void hatSound();
    /// To the place of another hat, in front of it or behind it.
    Tween pass(Vec2 to, bool isInFront, float seconds);
    Tween lift() { return moveLocal(this, {0, 0.5f}, 0.2f); }
    Tween sink() { return moveLocal(this, {0, 0}, 0.2f); }
    Tween tilt() { return turnTo(this, -45, 0.2f); }
    Tween straighten() { return turnTo(this, 0, 0.2f); }
    bool hidesFruit() const;
    /// Not the fruit, but somebody who has slept there.
    Routine showSleeper();
    Routine close();

private:
    bool isHeld = false;  ///< by a finger that has not pushed it yet
    Routine showFruit();
    Routine showNothing();
};

/// Three guests bring a fruit each. It hides under the hat that the child taps, the hats change places, and the child finds it.
/// The last time the child does the shuffling, and one of the hosts guesses first.
class SceneManagerHatShuffle : public MiniGameManager {
public:
    MANAGER(SceneManagerHatShuffle, MiniGameManager, zazHat, allHat, zazYellowHat, characterList, seats, zazAnim, hatAnimator,
            itemPrefabs, progressItem, hats, hatLooks, hatShuffleNames, overlay, hint, magic, confettiParticle, nothing,
            surprises, rabbit, backdrops, laugh, hiSound, wandSound, moveSound, fallSound, effectSound, thinkingSound, sadSound,
            happySound, expressionSound, hatOpenSound, tadaSound, biteSound, appearSound, noSound, rightSound, tickSound)
    Ref<Object> zazHat;  ///< what lies on it moves with Zaz's head
    Ref<Object> allHat, zazYellowHat;
    std::vector<Ref<ShowGuest>> characterList;  ///< one for each turn
    std::vector<Vec2> seats;                    ///< for those whose turn is over
    std::vector<Ref<Animator>> zazAnim;         ///< the two hosts
    Ref<Animator> hatAnimator;
    std::vector<Ref<Object>> itemPrefabs;   ///< the fruits, one a turn
    std::vector<Ref<Object>> progressItem;  ///< the same fruits on the board; the tick is their first child
    std::vector<Ref<Hat>> hats;
    std::vector<Ref<Hat>> unopened;  ///< in the end
    std::vector<Picture> hatLooks;   ///< one a turn
    Ref<Hat> fruitHat;               ///< the hat that the fruit jumps under
    Ref<Object> fruit;               ///< this turn's fruit
    int itemCount = 0;               ///< turns finished
    Ref<Object> character;
    Ref<Animator> characterAnimator;
    std::vector<std::string> hatShuffleNames;  ///< `12 31`: hat 1 passes in front of hat 2, then 3 in front of 1
    Ref<Object> overlay;                       ///< lies behind the fruit while it is eaten
    Ref<Object> magic, confettiParticle;       ///< effects
    Ref<Object> nothing;                       ///< what comes out of an empty hat,
    std::vector<Ref<Object>> surprises;        ///< and who
    Ref<Object> rabbit;                        ///< has sat in Zaz's own hat all the time
    Ref<Journey> backdrops;                    ///< another one for each guest
    AudioClip laugh;
    bool isHiding = false;  ///< the fruit waits for the hat that the child chooses
    bool isChildShuffling = false;
    bool handShow = false;     ///< the hand has pointed at a hat, which it does once
    bool isHatTapped = false;  ///< a hat was tapped, and others have to wait
    Ref<Object> hint;          ///< the hand that taps
    AudioClip hiSound, wandSound, moveSound, fallSound, effectSound, thinkingSound, sadSound, happySound, expressionSound,
        hatOpenSound, tadaSound, biteSound, appearSound, noSound, rightSound, tickSound;

    void started() override;
    void afterFindTask();
    void hideUnder(Ref<Hat> hat);
    /// The child sends a hat to the place of the next one on that side, or on any side if it is 0. False while others still move
    /// or if there is none.
    bool push(Ref<Hat> hat, int side);
    /// The guest takes a bite of the fruit beside it, and so do those who have had theirs.
    void letGuestsBite();
    /// In the end all hats are lifted.
    void openUp(Ref<Hat> hat);
    void hatColliderOn() { setTouchable(true); }
    void hatColliderOff() { setTouchable(false); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void dealFruits();
    void spreadSeats();
    void gameStart() { run(welcome()); }
    Routine welcome();
    void conjure(const Picture& look);
    Routine chooseHat();
    Routine hideFruit();
    /// The story is longer then; later the child knows it.
    bool isFirstTurn() const { return itemCount == 0; }
    bool isLastTurn() const { return itemCount + 1 == static_cast<int>(progressItem.size()); }
    Routine shuffleHats();
    Routine swapHats(std::string swaps);
    Routine swap(Ref<Hat> one, Ref<Hat> other, float seconds);
    Routine letChildShuffle();
    Routine letHostGuess();
    Ref<Hat> beside(Ref<Hat> hat, int side) const;
    void settleHats(const std::vector<Vec2>& places);
    Ref<Hat> pushed, givesWay;  ///< the child lets them change places
    void thinkingAnimationPlay();
    Routine sendToZaz();
    bool hasJoked = false;  ///< once a game is enough
    void exitCharacter() { run(celebrate()); }
    Routine celebrate();
    Routine takeSeat(Ref<Object> guest, Ref<Animator> animator, Vec2 seat);
    Routine finale();
    Routine giveAway(Ref<Hat> hat, size_t number);
    Routine letRabbitOut();
    void endTask();
    void hatPositionSet();
    void letHatsFall(const std::string& state);
    void hostsPlay(const std::string& state);
    void setTouchable(bool on);
};

}  // namespace hat_shuffle
