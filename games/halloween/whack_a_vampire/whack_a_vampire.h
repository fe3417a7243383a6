#pragma once
#include "core/game_frame/mini_game_manager.h"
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
    Ref<Collider> collider2D;

    void started() override;
    void pressed() override;
    /// Whoever lives here comes out for good.
    void letOut(Ref<Object> resident);

private:
    void sleep();
    void StartShakeAnimation();
    Routine DraculaWakeUp();
    Routine DraculaKO();
    void MoveBroom();
    void MovePumpkin();
    /// The weapon comes down so far beside the vampire and goes home again; then the hit counts.
    void swing(Vec2 beside, float turn, Vec2 home, std::function<void()> isHome);

    bool isHit = false;  ///< since he has come up
};

/// Night falls over the graveyard. Twenty hits with the broom or the pumpkin fill the moon with light.
class WakaVampireManager : public MiniGameManager {
public:
    MANAGER(WakaVampireManager, MiniGameManager, sky, ground, bush1, bush2, bush3, progressBar, beatingObjPos, prefab_broom,
            prefab_pumpkin, weaponPanel, flyingStar, residents, lanterns, howlSound, dracKoSound, dracUpSound, shakeSound)
    OPERATIONS(WakaVampireManager, WeaponPanelEnable, SwitchWeapon)
    Ref<Visual> sky, ground, bush1, bush2, bush3;  ///< the day, which hides the night behind it
    Ref<Sprite> progressBar;                       ///< the light of the moon
    Ref<Object> beatingObjPos;                     ///< holds the weapon, and moves with it
    Ref<Object> prefab_broom, prefab_pumpkin, weaponPanel;
    Ref<Object> flyingStar;             ///< goes up to the moon from each vampire that was hit
    Ref<Object> residents;              ///< all vampires, for the sunrise: one below it for each coffin
    std::vector<Ref<Object>> lanterns;  ///< for the feast: one is lit after every fourth hit
    AudioClip howlSound, dracKoSound, dracUpSound, shakeSound;
    Ref<Object> beatingObject;  ///< the weapon
    int beatCount = 0;
    bool clickable = false;
    bool isBroom = true;
    Event<> nightTime;

    void started() override;
    void UpdateProgress();
    void WeaponPanelEnable(bool enable);
    void SwitchWeapon(bool broom);
    void PlayHowlSound();
    void PlayShakeSound();
    void PlayDracKOSound();
    void PlayDracUpSound();

private:
    void InstantiateBroom() { takeWeapon(prefab_broom); }
    void InstantiatePumpkin() { takeWeapon(prefab_pumpkin); }
    void takeWeapon(Ref<Object> weapon);
    void ShowBeatingObject(int delay);
    Routine DayToNight();
    Routine NigthToDay();
    Tween fadeDay(float alpha);
    void OnGameEnd();
    void danceAtSunrise();
};

}  // namespace whack_a_vampire
