#pragma once
#include "games/arcade/half_field.h"
#include "games/arcade/party/party_screens.h"

/// What all games for two have in common. The left half of the screen belongs to the first child, side 0; the right half to the
/// second one or to the computer, side 1. They choose who plays, get ready, hear the count-down and play until one side has
/// reached the goal. Then both celebrate, and the next game of the ring is offered. `partyField` tells where each side plays.
/// A `Journey` in the scene gets on with whoever leads.
class PartyManager : public Manager {
public:
    COMPONENT(PartyManager, Manager, screens, tutorial, playerFriends, winPauses, willCountDown)
    OPERATIONS(PartyManager, choosePlayers, getGoing, beginAgain, playNext)
    Ref<PartyScreens> screens;
    Ref<Object> tutorial;                    ///< shows how it is done; the second thing below it is for the second child
    std::vector<Ref<Figure>> playerFriends;  ///< stand on each side, and become those that the children have chosen
    std::vector<float> points{0, 0};         ///< what each side has reached
    /// Seconds from the last point to the dark, then to the celebration, the winner's picture and the next game.
    std::vector<float> winPauses{0.5f, 1, 2, 2};
    bool willCountDown = true;       ///< else play begins as soon as all are ready
    bool isAgainstComputer = false;  ///< one child plays against the computer
    bool isWon = false;              ///< a side has won, and nothing counts any more

    void started() override;
    void frame() override;
    /// 0 for two children, 1 for one and the computer.
    void choosePlayers(int button);
    void getGoing();
    virtual void beginAgain();
    void playNext();

    /// A point for this side.
    void addPoint(int side);
    /// Points that a side loses again; it never has less than none.
    void losePoints(int side, float lost);
    /// The child has touched what belongs to the computer.
    void refuse();
    bool hasBegun() const { return isFieldOpen; }
    bool isPlaying() const { return isFieldOpen && !isWon; }
    bool isComputer(int side) const { return isAgainstComputer && side == 1; }
    /// The game that follows in their menu, after the last one the first.
    std::string nextGame() const;

protected:
    virtual int goal() const = 0;
    /// How far from the middle line a side's friend begins.
    float besideFriend(int side) const;
    /// What a game still wants to know before all are ready.
    virtual void playersChosen() {}
    /// Before the count-down.
    virtual void getReady() {}
    virtual void beginPlay() = 0;
    virtual void endPlay() {}
    /// What the child of that side could touch now. When nobody has touched anything for a while, a hand shows one of it to
    /// whoever has played last.
    virtual std::vector<Ref<Object>> toTouch(int /*side*/) const { return {}; }
    /// What a side has reached, in short.
    virtual std::string scoreText(int count) const { return std::to_string(count); }

private:
    Routine countDown();
    Routine showWinner(int side);
    void invitePlayers();
    void inviteToBegin();
    void openField();
    HelpingHand::Move nextMove();
    void showScore(int side);
    void go(const std::string& scene);
    bool isFieldOpen = false;
    bool isLeavingScene = false;
    int lastSide = 0;  ///< where a child has touched last
};
