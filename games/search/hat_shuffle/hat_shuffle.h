#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"

namespace hat_shuffle {

/// A guest of the show, who comes with a fruit in the hand.
class ShowGuest : public Component {
public:
    COMPONENT(ShowGuest, Component, anim, hand)
    Ref<Animator> anim;
    Ref<Object> hand;
};

/// A fruit that gets smaller with each bite.
class BittenFruit : public Component {
public:
    COMPONENT(BittenFruit, Component, bitten)
    std::vector<Picture> bitten;

    void beEaten() { run(eat()); }
    void pressed() override;

private:
    Routine eat();
    Routine bite();
    bool isBitten = false;
};

/// A fruit on the board, which is ticked off after its turn.
class BoardFruit : public Component {
public:
    COMPONENT(BoardFruit, Component, fruit, tick)
    Ref<Object> fruit, tick;
};

/// A hat on the stage. The child taps the one that hides the fruit.
class Hat : public Component {
public:
    COMPONENT(Hat, Component)
    Ref<Collider> collider;

    void created() override;
    void pressed() override;
    bool hidesFruit() const;
    /// To the place of another hat, in front of it or behind it.
    Tween pass(Vec2 to, bool isInFront, float seconds);
    Tween lift() { return moveLocal(this, {0, 0.5f}, 0.2f); }
    Tween sink() { return moveLocal(this, {0, 0}, 0.2f); }
    Tween tilt() { return turnTo(this, -45, 0.2f); }
    Tween straighten() { return turnTo(this, 0, 0.2f); }

private:
    Routine showFruit();
    Routine showNothing();
};

/// As long as nobody can search, a touched hat only squeaks.
class HatAtWork : public Component {
public:
    COMPONENT(HatAtWork, Component, hat)
    Ref<Hat> hat;
    void pressed() override;
};

/// Three guests bring a fruit each. It hides under one of the hats, these change places, and the child finds it.
class HatShuffleGame : public MiniGameManager {
public:
    MANAGER(HatShuffleGame, MiniGameManager, head, pile, yellowHat, guests, seats, hosts, board, hats, shuffles, shine, hint,
            magic, confetti, nothing, surprises, laugh, hiSound, wandSound, moveSound, fallSound, swapSound, thinkingSound,
            sadSound, happySound, surprisedSound, hatOpenSound, tadaSound, biteSound, appearSound, noSound, rightSound, tickSound)
    Ref<Object> head;  ///< what lies on it moves with Zaz's head
    Ref<Object> yellowHat;
    std::vector<Ref<ShowGuest>> guests;  ///< one for each turn
    std::vector<Vec2> seats;             ///< for those whose turn is over
    std::vector<Ref<Animator>> hosts;    ///< the two hosts
    Ref<Animator> pile;                  ///< all hats; on his head they lie on each other
    std::vector<Ref<BoardFruit>> board;  ///< one a turn
    std::vector<Ref<Hat>> hats;
    int turn = 0;
    Ref<ShowGuest> guest;                ///< this turn's
    Ref<Object> fruit;                   ///< which the guest has brought
    std::vector<std::string> shuffles;   ///< `12 31`: hat 1 passes in front of hat 2, then 3 in front of 1
    Ref<Object> shine;                   ///< lies behind the fruit while it is eaten
    Ref<Object> magic, confetti;         ///< effects
    Ref<Object> nothing;                 ///< what comes out of an empty hat,
    std::vector<Ref<Object>> surprises;  ///< and who
    AudioClip laugh;
    bool hasPointed = false;   ///< the hand has pointed at a hat, which it does once
    bool isHatTapped = false;  ///< a hat was tapped, and others have to wait
    Ref<Object> hint;          ///< the hand that taps
    AudioClip hiSound, wandSound, moveSound, fallSound, swapSound, thinkingSound, sadSound, happySound, surprisedSound,
        hatOpenSound, tadaSound, biteSound, appearSound, noSound, rightSound, tickSound;

    void started() override;
    void fruitFound();
    Routine surprise(Vec2 hat);
    void setTouchable(bool on);

protected:
    HelpingHand::Move nextMove() override;

private:
    void dealFruits();
    Routine welcome();
    Routine hideFruit();
    Routine shuffleHats();
    Routine swapHats(std::string swaps);
    void think();
    Routine sendToZaz();
    Routine celebrate();
    Routine takeSeat(Ref<ShowGuest> guest, Vec2 seat);
    Routine finale();
    void tickOff();
    void putHatsOn();
    Routine resetHats();
    void moveHats(const std::string& state);
    void hostsPlay(const std::string& state);
};

}  // namespace hat_shuffle
