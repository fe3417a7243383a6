#pragma once
#include <optional>

#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace pond_animals {

/// Coins that rain from a treasure, with all their sounds.
class CoinRain : public Component {
public:
    COMPONENT(CoinRain, Component, sound)
    AudioClip sound;
    void enabled() override;
    void disabled() override;

private:
    Routine rain();
};

/// A surprise that comes up instead of a fish, and puts on a small show where it is.
class PondSurprise : public Component {
public:
    COMPONENT(PondSurprise, Component, coins, ink, sound, soundDelay)
    static constexpr float showTime = 4;
    Ref<Object> coins;
    Ref<Animator> ink;  ///< a dark cloud that bursts out of it
    AudioClip sound;
    float soundDelay = 0;

    void started() override;
    void perform();

private:
    Routine burst();
};

/// A place in the pond where something comes up, waits, and dives again.
class PondPlace : public Component {
public:
    COMPONENT(PondPlace, Component, wave)
    Ref<Sprite> wave, look;
    Ref<Collider> collider;
    bool isFish = false, isSurprise = false;  ///< neither: something that does not belong into a bucket
    Ref<PondSurprise> surprise;

    void started() override;
    void pressed() override;
    /// Nothing comes up here any more: what looks out dives, and what flies to the bucket falls in.
    void leave();
    bool isFishInReach() const { return isFish && collider->isOn(); }

private:
    void chooseThing();
    Routine comeUp();
    Routine dive();
    Routine jumpIntoBucket();
    void stayInBucket();
    Routine flyBack();
    Vec2 above() const { return below + Vec2{0, 2}; }

    RoutineHandle coming;
    Vec2 below, size;
    Ref<Object> thing;
    float stay = 0;  ///< seconds that it can be seen
    bool isLeaving = false;
};

/// The friend who waits beside the bucket.
class Angler : public Component {
public:
    COMPONENT(Angler, Component)
    Ref<Animator> figure;
    void created() override;
    bool answersAlways() const override { return true; }
    void pressed() override;

private:
    Routine laugh();
};

/// Ten fish for the bucket.
class PondAnimalsGame : public MiniGameManager {
public:
    MANAGER(PondAnimalsGame, MiniGameManager, fishPictures, otherPictures, surprises, bucket, fillBar, angler, splash, jumpSound,
            thudSound, touchSound, splashSound, fishSound, bubblesSound, laughSound, gladSound, coinSound)
    std::vector<Picture> fishPictures, otherPictures;
    std::vector<Ref<Object>> surprises;
    Ref<Object> bucket;
    Ref<Sprite> fillBar;
    Ref<Angler> angler;
    Ref<Object> splash;
    static constexpr int enough = 10;  ///< so many fish fill the bar
    int fishCount = 0;
    AudioClip jumpSound, thudSound, touchSound, splashSound, fishSound, bubblesSound, laughSound, gladSound, coinSound;

    void started() override;
    void countFish();
    /// It looks out over the rim from now on.
    void keepInBucket(const Picture& fish);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine splashAbout();
    void leapIntoPond(Ref<Object> who, Vec2 place, float height);

    std::vector<Ref<Sprite>> caught;
    std::optional<InputLock::Hold> still;  ///< from the last fish on
};

}  // namespace pond_animals
