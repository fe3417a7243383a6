#pragma once
#include <optional>

#include "core/game_manager/input_lock.h"
#include "engine/audio.h"
#include "engine/game.h"

/// The scene that closes every game: the child pops fifteen balloons, gets a reward, and plays again or goes on.
class ClosingScene : public Manager {
public:
    MANAGER(ClosingScene, Manager, miniGames, gameOverPanel, circleMask, rewardParent, kidsCheer, backButton)
    OPERATIONS(ClosingScene, playAgain, playNext)
    std::vector<Ref<Object>> miniGames;
    Ref<Object> gameOverPanel, circleMask;
    int gameIndex = 0;  ///< of the game before the next one; -1 when the next one is the first of its category
    Ref<Object> rewardParent, rewardCollectCanvas;
    AudioClip kidsCheer;
    std::vector<Ref<Object>> backButton;  ///< away while balloons fly: a busy finger would leave by accident
    std::string missingPack;              ///< the pack that the next game still lacks

    void onCompleteMiniGame();
    void gameOver();
    void playAgain();
    void playNext();
    void onDownloadComplete(std::string bundle);

    void created() override;
    void enabled() override;
    void disabled() override;
    void started() override;

private:
    void showBackButton(bool isShown);
    Ref<Object> showIcon(int index, float x);
    Routine lookForMissingPack(Ref<Object> nextIcon);
    void play(int index);
    bool isLeavingScene = false;
    std::optional<InputLock::Hold> still;  ///< from the panel at the end on
};

/// Asks the store for a review of the app.
class RateAndReview : public Manager {
public:
    MANAGER(RateAndReview, Manager)
    void rateReview();
    void created() override;
};
