#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/line_drawing.h"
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
    void onTapPrefab();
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
    Ref<Collider> objCollider;
    bool isHooked = false;                  ///< on the line, as long as the finger holds it
    bool isFish = false, isPrefab = false;  ///< neither: something that does not belong into a bucket
    Ref<PondSurprise> previousObjectItem;
    float holdTime = 0;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// Out of Dovar's way.
    void duck();
    /// Nothing comes up here any more.
    void leave();
    bool isFishInReach() const { return isFish && objCollider->isOn(); }
    /// It bites, and hangs on the line.
    void hook();

private:
    void fishObjectSpawn();
    void fishMove();
    void resetWave();
    Routine fishChangeDelay();
    void floatInPlace();
    Routine jumpIntoBucket();
    void stayInBucket();
    Routine flyBack();
    void biteAlong();
    float hookedFor = 0;  ///< seconds

    RoutineHandle changing;
    Vec2 defaultPos, defaultScale;
    Ref<Object> child, bucketPos;
    std::vector<Ref<PondPlace>> behind;  ///< fish on the same line
};

/// The friend who waits beside the bucket.
class BunnyTap : public Component {
public:
    COMPONENT(BunnyTap, Component)
    Ref<Animator> animator;

    void created() override;
    void started() override;
    void pressed() override;
    /// A strong fish pulls him off the pier, and he skis after it.
    void skiAfter(Vec2 fish);
    void hopBack();
    void splash();

private:
    Routine soundPlay();
    Vec2 onPier;
    bool isSkiing = false;
};

/// The last fish is so large that Dovar cannot pull it out alone. With each pull somebody else comes to help.
class HugeFish : public Component {
public:
    COMPONENT(HugeFish, Component, fish, line, helpers, onPier, dovarsPlace, bucketsPlace)
    Ref<Figure> fish;
    Ref<LineDrawing> line;  ///< from Dovar's hand to its mouth
    std::vector<Ref<Object>> helpers;
    std::vector<Vec2> onPier;  ///< where each of them stands
    Vec2 dovarsPlace, bucketsPlace;
    int pulls = 0;

    void comeUp();
    void pressed() override;
    void lateFrame() override;

private:
    Routine rise();
    Routine leapOut();
};

/// Nine fish for the bucket, and a huge one.
class SceneManagerFindHiddenAnimalInPond : public MiniGameManager {
public:
    MANAGER(SceneManagerFindHiddenAnimalInPond, MiniGameManager, fishImage, otherImage, itemPrefab, bucket, fillBar, audioClips,
            bunny, mostCount, water, splash, jokes, hugeFish, bubble, wished, heads)
    /// What happens when such a thing lands on Dovar's head.
    struct Joke {
        std::string state;
        AudioClip sound;
        float leap = 0;  ///< so high he goes with it
        Ref<Object> effect;
        RECORD(Joke, state, sound, leap, effect)
    };
    std::vector<Picture> fishImage, otherImage;
    std::vector<Joke> jokes;  ///< for each of the other things
    std::vector<Ref<PondSurprise>> itemPrefab;
    Ref<Object> bucket;
    int fishCount = 0;
    Ref<Sprite> fillBar;
    std::vector<AudioClip> audioClips;
    Ref<BunnyTap> bunny;
    float mostCount = 10;            ///< so many fish fill the bar
    std::vector<Ref<Sprite>> water;  ///< darkens towards the night
    Ref<Object> splash;
    Ref<HugeFish> hugeFish;
    Ref<Object> bubble;
    Ref<Sprite> wished;              ///< in it
    Picture wish;                    ///< the fish that Dovar would like best
    std::vector<Ref<Object>> heads;  ///< in the pond, for what is no fish

    void started() override;
    Picture nextFish(const PondPlace& at) const;
    void thankFor(const Picture& fish);
    void fishFillBar();
    /// It looks out over the rim from now on.
    void keepInBucket(const Picture& fish);
    /// From the second place on they are too strong for Dovar; in the last one they are many.
    bool areFishStrong() const { return fishCount >= 3 && fishCount < 6; }
    bool areFishMany() const { return fishCount >= 6; }
    Ref<Object> bareHead() const;
    void putOn(Ref<Object> head, const Picture& thing, Vec2 from);
    const Joke& jokeOf(const Picture& thing) const;
    /// By its place in `audioClips`.
    void play(int sound) const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void wishAnew();
    Routine splashAbout();
    Routine setFree(size_t from);
    /// And goes on leaping there.
    void leapIntoPond(Ref<Object> who, Vec2 place, float height, float heightThere);

    std::vector<Ref<Sprite>> caught;
};

}  // namespace pond_animals
