#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/audio.h"
#include "engine/game.h"

/// What all mini-games have in common: how they begin, deal, hint, count and end. A game's manager derives from it and
/// tells its own story.
class MiniGameManager : public Manager {
public:
    COMPONENT(MiniGameManager, Manager, music, hand, help, endCircle, guest, gameRound)
    AudioClip music;  ///< from the beginning
    Ref<SlidingHand> hand;
    Ref<HelpingHand> help;            ///< hands for dragging and tapping; a game with `hand` alone gets one
    Ref<Object> endCircle;            ///< closes where the happiest figure is
    Ref<Object> guest;                ///< jumps up there to cheer, where the game leaves nobody
    int dropCount = 0;                ///< right moves in this round
    int roundCount = 0;               ///< rounds completed
    int gameRound = 3;                ///< rounds in a game
    bool isTutorialComplete = false;  ///< the first hint was given, or the child knew it already

    /// Two seconds of joy, then the circle closes, and the reward comes. Call it when all that the child should see of the ending
    /// has been told, or hand over what is still going on: `gameOver(run(driveOff()))` closes the circle when that has ended,
    /// too. However often it is called, the game ends once.
    void gameOver(Waiting ending = nextFrame());
    /// The same where somebody leaves: `gameOver({cat, cook}, walkOff({cat, cook}, 20))`. They are all cheered before they go
    /// their way, and the circle closes on the last one named, who turns and waves where the view ends.
    void gameOver(std::vector<Ref<Object>> leaving, Routine way);
    void hideHint();

protected:
    /// Its music, or what plays already, a banner, the game's place in its category, and the hands that help.
    void beginGame();
    /// Shows once a visit how it is done.
    void showHint(Ref<Object> thing, Ref<Object> target);
    /// The same with the next move, unless the child was quicker.
    void showNextMove();
    /// What the game waits for now: the hand shows it again to a child that stands still or merely taps. Where a game does not
    /// say it, this is the first `Belonging` that fits somewhere. Without any, it is the way that was shown last, and then
    /// anything that can be carried is lifted a little.
    virtual HelpingHand::Move nextMove();
    /// Counts a right move; true when it was the last one of the round.
    bool countDrop(int perRound);
    /// One after another, to the right, or to the left if the way is less than 0.
    Routine walkOff(std::vector<Ref<Object>> who, float way);
    /// From one part of the game to the next, while the circle is closed.
    Routine throughCircle(Ref<Object> from, Ref<Object> to);
    /// Shows one after another, each with a pop. A `Drop` among them stands shown in its scene and is hidden in `started`, so
    /// that it knows its size.
    Routine popIn(std::vector<Ref<Object>> things, AudioClip pop, float interval = 0.3f);

private:
    void findPlaceInCategory();
    void celebrate();
    Routine closeCircle(Waiting ending);
    Routine letGo(Ref<Object> last, Routine way);
    bool isEnding = false;
    Ref<Object> offered;  ///< what the hand lifts
};

/// Deals by exchanging the places of the first `count` with those of any.
template <class T>
void swapPlaces(const std::vector<Ref<T>>& things, int count) {
    for (int i = 0; i < count; i++) {
        Ref<Object> one = things.at(i), other = things.at(randomInt(0, static_cast<int>(things.size())));
        Vec2 place = one->localPosition();
        one->setLocalPosition(other->localPosition());
        other->setLocalPosition(place);
    }
}
