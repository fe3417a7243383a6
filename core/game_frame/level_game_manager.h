#pragma once
#include "core/game_frame/mini_game_manager.h"

/// A game of levels that remembers where the child was. After some levels comes the reward, after the others two pulsing
/// buttons: again, or on.
class LevelGameManager : public MiniGameManager {
public:
    COMPONENT(LevelGameManager, MiniGameManager, buttons, buttonsPlace, levelsPerReward)
    OPERATIONS(LevelGameManager, playNext, playAgain)
    Ref<Object> buttons;       ///< the first two below it are the buttons
    Ref<Object> buttonsPlace;  ///< where they slide to
    bool areButtonsLocked = true;
    int levelId = 0;
    int totalNumberOfLevels = 0;
    int levelsPerReward = 3;  ///< levels from one reward to the next

    void playNext();
    void playAgain();

protected:
    /// The level that is saved, and how many were left through the buttons since the last reward.
    virtual int& savedLevel() = 0;
    virtual int& levelsPlayed() = 0;
    /// The saved level, or the first one if there are fewer by now.
    void chooseLevel(size_t count);
    /// The next one is saved.
    virtual void saveProgress();
    /// The reward or the buttons, which slide in with this sound.
    void goOn(const AudioClip& sound);
    /// A button was tapped: the saved level begins. Here the scene opens anew; games that go on in place call `closeLevel`.
    virtual void beginLevel();
    /// Leaves a finished level in any way: it counts, and the buttons go back where they came from. Else nothing happens.
    void closeLevel();

private:
    Routine pulse(Ref<Object> button, float delay);
    void leaveLevel();
    bool isFinished = false;
    Vec2 buttonsHome;
    Tween sliding;
    std::vector<RoutineHandle> pulses;
};
