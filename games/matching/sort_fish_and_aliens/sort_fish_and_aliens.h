#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/text.h"
#include "games/matching/fish_or_alien.h"

namespace sort_fish_and_aliens {

/// Where creatures of a kind belong.
class Zone : public Component {
public:
    COMPONENT(Zone, Component, habitat)
    Habitat habitat = Habitat::water;
};

/// A creature that floats in, in a bubble. Its second child is the bubble.
class Drifter : public FishOrAlien {
public:
    COMPONENT(Drifter, FishOrAlien)
    void released() override;
    Ref<Zone> ownZone() const;
    /// A tap makes it laugh, while it cannot be carried.
    void setTicklish(bool isTicklish) { object().child(0)->get<Collider>()->setOn(isTicklish); }
    /// Comes back into the picture.
    void joinParty(Vec2 place);

private:
    void sortIn();
    void burst();
    void leave();
};

/// Collects one of the two kinds.
class Player : public Component {
public:
    COMPONENT(Player, Component, collects, place, party, board, scoreText, cup, joy)
    Habitat collects = Habitat::water;
    Vec2 place, party;  ///< during the game, and after it
    Ref<Object> board;
    Ref<Text> scoreText;
    Ref<Object> cup;  ///< in its hand when it has won
    std::string joy;  ///< about one more
    int score = 0;

    void showScore();
    void act(const std::string& state);
};

/// The monkey collects the aliens in space, the rabbit the fish in the water. Whoever has enough first has won.
class SortFishAndAliensGame : public MiniGameManager {
public:
    MANAGER(SortFishAndAliensGame, MiniGameManager, monkey, bunny, fishTemplate, alienTemplate, blast, winPanel, scorePanel,
            plusOne, pointsToWin, boingSound, appearSound, cheerSound, yaySound)
    Ref<Player> monkey, bunny;
    Ref<Drifter> fishTemplate, alienTemplate;
    Ref<Object> blast, winPanel, scorePanel;
    Ref<Text> plusOne;
    int pointsToWin = 5;
    AudioClip boingSound, appearSound, cheerSound, yaySound;

    void started() override;
    void count(const Drifter& creature);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine introduce();
    void bringNext();
    Ref<Drifter> fetch();
    void flyScore(Vec2 from, Ref<Object> board);
    Routine celebrate(Ref<Player> winner);
};

}  // namespace sort_fish_and_aliens
