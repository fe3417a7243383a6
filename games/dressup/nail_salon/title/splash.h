#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace nail_salon {

/// The salon's sounds and links, for grown-ups.
class SettingPop : public Component {
public:
    COMPONENT(SettingPop, Component, switchedOn, switchedOff, sound, music, ages, accepted)
    OPERATIONS(SettingPop, soundOnOff, musicOnOff, rateUs, share)
    Picture switchedOn, switchedOff;
    Ref<Sprite> sound, music;  ///< the two switches
    Ref<Object> ages;          ///< a key for each, from two on
    Ref<Object> accepted;      ///< marks the terms

    void soundOnOff();
    void musicOnOff();
    void rateUs();
    void share();
    void enabled() override { refresh(); }
    void refresh();
};

/// The salon's front door. Guests press their noses against the windows until the child lets them in.
class Splash : public MiniGameManager {
public:
    MANAGER(Splash, MiniGameManager, door, host, guests, bell, settingPop)
    OPERATIONS(Splash, openDoor, askGrownUp, acceptTerms, chooseAge)
    Ref<Animator> door, host;
    std::vector<Ref<Animator>> guests;
    AudioClip bell;
    Ref<SettingPop> settingPop;
    std::string chosenAge;  ///< the child's age; a second tap takes it back

    void openDoor();
    void askGrownUp();
    void acceptTerms();
    void chooseAge(std::string age);
    /// How often the app was played, roughly.
    static int userSessionCount(int timesPlayed);
    void started() override;

private:
    Routine letIn();
    HelpingHand::Move nextMove() override;
    bool isOpen = false;
};

}  // namespace nail_salon
