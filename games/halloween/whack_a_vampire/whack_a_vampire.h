#pragma once
#include <optional>

#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace whack_a_vampire {

/// A coffin whose vampire sits up now and then. It can be touched only while he is up.
class Coffin : public Component {
public:
    COMPONENT(Coffin, Component, animator, who)
    Ref<Animator> animator;
    FigureName who;  ///< lives in it
    Ref<Collider> collider;

    void started() override;
    void pressed() override;
    /// Whoever lives here comes out for good.
    void letOut(Ref<Object> resident);

private:
    void sleep();
    void rattle();
    Routine wakeUpAgainAndAgain();
    Routine beHit();
    void moveBroom();
    void movePumpkin();
    /// The weapon comes down so far beside the vampire and goes home again; then the hit counts.
    void swing(Vec2 beside, float turn, std::function<void()> isHome);

    bool isHit = false;  ///< since he has come up
};

/// Night falls over the graveyard. Twenty hits with the broom or the pumpkin fill the moon with light.
class WhackAVampireGame : public MiniGameManager {
public:
    MANAGER(WhackAVampireGame, MiniGameManager, day, moonlight, weaponPlace, broomTemplate, pumpkinTemplate, weaponPanel,
            flyingStar, residents, lanterns, howlSound, hitSound, wakeSound, shakeSound)
    OPERATIONS(WhackAVampireGame, showWeapons, switchWeapon)
    std::vector<Ref<Visual>> day;  ///< hides the night behind it
    Ref<Sprite> moonlight;         ///< the light of the moon
    Ref<Object> weaponPlace;       ///< holds the weapon, and moves with it
    Ref<Object> broomTemplate, pumpkinTemplate, weaponPanel;
    Ref<Object> flyingStar;             ///< goes up to the moon from each vampire that was hit
    Ref<Object> residents;              ///< all vampires, for the sunrise: one below it for each coffin
    std::vector<Ref<Object>> lanterns;  ///< for the feast: one is lit after every fourth hit
    AudioClip howlSound, hitSound, wakeSound, shakeSound;
    Ref<Object> weapon;  ///< a copy of one of the templates
    int hits = 0;
    bool isPlaying = false;
    bool isBroom = true;
    Event<> nightTime;

    void started() override;
    void countHit();
    void showWeapons(bool enable);
    void switchWeapon(bool broom);

protected:
    HelpingHand::Move nextMove() override;

private:
    /// It comes down from above, so many seconds later.
    void takeWeapon(Ref<Object> kind, float delay);
    Routine dayToNight();
    Tween fadeDay(float alpha);
    void sunrise();
    void danceAtSunrise();
    std::optional<InputLock::Hold> still;  ///< while a weapon is chosen
};

}  // namespace whack_a_vampire
