#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace pond_animals {

/// Coins that rain from a treasure, with all their sounds.
class CoinRain : public Component {
public:
    COMPONENT(CoinRain, Component, audioClip)
    AudioClip audioClip;

    void enabled() override;
    void disabled() override { offAudio(); }
    void playAudio();
    void offAudio();
    void playCoinSound();
};

/// A surprise that comes up instead of a fish, and puts on a small show where it is.
class PondSurprise : public Component {
public:
    COMPONENT(PondSurprise, Component, animationTime, particleCoin, audioClip, audioPlayDelay, animator)
    float animationTime = 4;  ///< how long it stays up
    Ref<Object> particleCoin;
    AudioClip audioClip;
    float audioPlayDelay = 0;
    Ref<Animator> animator;  ///< a dark cloud that bursts out of it

    void started() override;
    void onTap();
    void playAnim();
    void deactivateAnimator();

private:
    Routine playAudio();
};

/// A place in the pond where something comes up, waits, and dives again.
class PondPlace : public Component {
public:
    COMPONENT(PondPlace, Component, particle, wave, catFishWillNotCome, parents, waveUpPos)
    Ref<Object> particle;  ///< the splash of what falls back into the water
    Ref<Sprite> wave;
    bool catFishWillNotCome = false;
    Ref<Object> parents;  ///< where surprises are put
    float waveUpPos = 1;  ///< where a surprise shows what it can do
    Ref<Sprite> sp;
    Ref<Collider> collider;
    bool isFish = false, isPrefab = false;  ///< neither: something that does not belong into a bucket
    Ref<PondSurprise> previousObjectItem;
    float holdTime = 0;

    void started() override;
    void pressed() override;
    /// Nothing comes up here any more.
    void leave();
    bool isFishInReach() const { return isFish && collider->isOn(); }

private:
    void fishObjectSpawn();
    void fishMove();
    void resetWave();
    Routine fishChangeDelay();
    void floatInPlace();
    Routine jumpIntoBucket();
    void stayInBucket();
    Routine flyBack();

    RoutineHandle changing;
    Vec2 startPlace, defaultScale;
    Ref<Object> child, bucketPlace;
};

/// The friend who waits beside the bucket.
class BunnyTap : public Component {
public:
    COMPONENT(BunnyTap, Component)
    Ref<Animator> animator;

    void created() override;
    void pressed() override;

private:
    Routine soundPlay();
};

/// Ten fish for the bucket.
class PondAnimalsGame : public MiniGameManager {
public:
    MANAGER(PondAnimalsGame, MiniGameManager, fishPictures, otherPictures, itemTemplates, bucket, fillBar, audioClips, bunny,
            mostCount, splash)
    std::vector<Picture> fishPictures, otherPictures;
    std::vector<Ref<PondSurprise>> itemTemplates;
    Ref<Object> bucket;
    int fishCount = 0;
    Ref<Sprite> fillBar;
    std::vector<AudioClip> audioClips;
    Ref<BunnyTap> bunny;
    float mostCount = 10;  ///< so many fish fill the bar
    Ref<Object> splash;

    void started() override;
    void fishFillBar();
    /// It looks out over the rim from now on.
    void keepInBucket(const Picture& fish);
    /// By its place in `audioClips`.
    void play(int sound) const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine splashAbout();
    void leapIntoPond(Ref<Object> who, Vec2 place, float height);

    std::vector<Ref<Sprite>> caught;
};

}  // namespace pond_animals
