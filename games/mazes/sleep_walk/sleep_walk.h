#pragma once
#include "core/game_frame/touch_each.h"
#include "core/motion/track.h"
#include "games/mazes/walk_game.h"

namespace sleep_walk {

/// Tuvo walks home in his sleep.
class SleepWalkSceneManager : public WalkGameManager {
public:
    COMPONENT(SleepWalkSceneManager, WalkGameManager, snoringSound, walkEffectSound, dreamSound, tossSound, bed, lastDream, toys,
              touchEach, gaits, stardust)
    /// How a thing carries him.
    struct Gait {
        Picture thing;
        float high = 0.4f, seconds = 0.4f;  ///< of each hop
        float tilt = 0;                     ///< to either side, in degrees
        AudioClip sound;
        RECORD(Gait, thing, high, seconds, tilt, sound)
    };
    std::vector<Gait> gaits;        ///< of those that do not merely hop
    Ref<Object> stardust;           ///< template of what they leave behind
    Ref<Object> bed;                ///< where he has come from and will be again
    Ref<Object> lastDream;          ///< of himself, among
    std::vector<Ref<Object>> toys;  ///< what the child has found for him
    Ref<TouchEach> touchEach;
    AudioClip snoringSound, walkEffectSound, dreamSound, tossSound;

    void started() override;
    void animateTuvo(Movement movement) override;
    void setOut(float delay) override;
    void halt() override;
    void onGameEnd() override;
    void frame() override;
    /// Somebody has got up and comes along, behind all others.
    void takeAlong(Ref<Object> sleeper);

private:
    struct Companion {
        Ref<Object> who;
        Vec2 place;     ///< on the road, without its hops
        float way = 0;  ///< that it has gone
    };
    void leadCompanions();
    void putToBed();
    std::vector<Companion> companions;
    Track track;  ///< of the mascot
    Vec2 lastPlace;
    bool isInTrack = false;  ///< not while he falls
    void mount(WalkHole& hole);
    void ride();
    Ref<Object> steed;  ///< what he rides on
    Gait gait;
    Vec2 steedsHole, seatBefore;
    float ridden = 0;                    ///< seconds
    std::vector<Ref<WalkHole>> springs;  ///< full holes that he has yet to walk over
    void remember();
    void dreamOf(const Picture& thing, Vec2 from);
    Routine goToBed();
    Routine dream();
    Routine playInDream();
    std::vector<Picture> found;  ///< the newest last, each of them once
    bool isOnTheWay = false;     ///< has made its first step
};

/// Sleeps at the roadside. A touch does not wake it: it gets up and walks home with him.
class SleepingNeighbour : public Component {
public:
    COMPONENT(SleepingNeighbour, Component)
    void pressed() override;

private:
    bool isOnTheWay = false;
};

/// Before a hole he dreams of the shape that is missing. A touch bursts the bubble, and it comes again.
class TuvoDream : public Component {
public:
    COMPONENT(TuvoDream, Component, dream, burst)
    Ref<Sprite> dream;
    AudioClip burst;

    void started() override { object().setLocalScale(0); }
    void frame() override;
    void pressed() override;

private:
    void swell();
    Picture missing;
    bool isGone = false;
};

/// Pictures that run along their own upright, one behind the other, and begin again at the top.
class FallingWater : public Component {
public:
    COMPONENT(FallingWater, Component, speedY, dirY)
    float speedY = 1, dirY = -1;
    std::vector<Ref<Object>> childs;
    Vec2 topPos, bottomPos;

    void started() override;
    void frame() override;
};

}  // namespace sleep_walk
