#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/next_game/next_game_pop_up.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// What stands around every game for two, from the choice of players to the end panel.
class PartyScreens : public Component {
public:
    COMPONENT(PartyScreens, Component, selectionPanel, startPanel, scorePanel, endPanel, winner, winnerName, winnerImage,
              playerNames, hasNames, hasWinnerName, hasBars, bars, praise, progressBar, playerScore, playerImage, avatars,
              robotPictures, opponentPictures, twoPlayerImage, onePlayerImage, opponentFace, robotFace, countText, timer, whistle,
              celebration, shade, winnerFriend, otherFriend, crown, treat, treats, endImage, help, tick, whistleSound, winSound,
              cheeringSound)
    Ref<Object> selectionPanel, startPanel, scorePanel;
    Ref<NextGamePopUp> endPanel;
    Ref<Object> winner;    ///< a plate with the winner's face,
    Ref<Text> winnerName;  ///< and beside it the name
    Ref<Sprite> winnerImage;
    std::vector<Ref<Text>> playerNames;          ///< one a side
    bool hasNames = true, hasWinnerName = true;  ///< some games show faces alone
    bool hasBars = true;                         ///< another counts in its own way
    Ref<Object> bars;
    std::string praise = " Win";                                  ///< after the winner's name
    std::vector<Ref<Sprite>> progressBar, playerImage, endImage;  ///< one a side
    std::vector<Ref<Text>> playerScore;
    std::vector<Picture> avatars;                          ///< in the order of the settings
    std::vector<Picture> robotPictures, opponentPictures;  ///< the computer, and a second child
    Ref<Sprite> twoPlayerImage, onePlayerImage;            ///< the child on the two buttons of the choice,
    Ref<Sprite> opponentFace, robotFace;                   ///< and beside it who would play on the other side
    Ref<Text> countText;
    Ref<Object> timer, whistle;  ///< what the count-down and the whistle stand on
    Ref<Object> celebration;
    Ref<Visual> shade;                      ///< the dark behind it
    Ref<Figure> winnerFriend, otherFriend;  ///< who celebrate
    Ref<Object> crown;                      ///< for the winner
    Picture treat;                          ///< what they have won by their work: both get one
    std::vector<Ref<Sprite>> treats;        ///< in their hands
    Ref<HelpingHand> help;
    AudioClip tick, whistleSound, winSound, cheeringSound;

    void started() override;
    /// The child's photo, or the friend chosen in the settings.
    void showChild(Ref<Sprite> image) const;
    /// Who plays on both sides.
    void showPlayers(bool isAgainstComputer);
    /// The friend who plays on that side, by the name of its figure.
    const std::string& friendOf(int side) const { return friendNames[side]; }
    void showScore(int side, const std::string& score, float share);
    void showNumber(int number);

    /// Both friends come to the podium. The one who has lost is sad for a moment,
    void celebrate(int winner);
    /// is comforted and dances along.
    void crownWinner(int side);
    void offerNextGame(const std::string& name);

private:
    const Picture& chosenAvatar() const;
    Picture child, opponent, robot;
    Tween filling[2];
    std::string friendNames[2];
};
