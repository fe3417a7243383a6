#pragma once
#include "colouring_studio/host/studio_game_manager.h"
#include "colouring_studio/object_pool.h"
#include "core/motion/parallax.h"

namespace colouring_studio {

/// An endless strip of scenery.
class LaneScenery : public Parallax {
public:
    COMPONENT(LaneScenery, Parallax)
    /// It stays where it is, and the view goes along it.
    void rest() { speed = {}; }
};

/// The player keeps to the left, in one of two lanes: each tap on the world sends it to the other.
class LanePlayer : public Component {
public:
    COMPONENT(LanePlayer, Component, collect, tap)
    AudioClip collect, tap;
    bool isBelow = false;  ///< it has reached the lower lane

    void started() override;
    void frame() override;

protected:
    virtual float wayDown() const = 0;  ///< from where it began
    virtual float wayUp() const { return 2; }

private:
    Vec2 start;
};

/// Things come towards the player for a while, and somebody to colour comes by now and then. Then it goes home.
class LaneGame : public StudioGameManager {
public:
    COMPONENT(LaneGame, StudioGameManager, passing, visitors, visitorCount, visitorLanes, gait, thingLanes, thingsInterval,
              endOfLane, fillBar, duration, background, nearBackground)
    Ref<Object> passing;                       ///< holds all that comes by
    std::vector<Ref<QuickDrawItem>> visitors;  ///< who can be coloured
    int visitorCount = 1;                      ///< so many of them come
    std::vector<Ref<Object>> visitorLanes;     ///< where they begin,
    std::string gait;                          ///< and how they move
    std::vector<Ref<Object>> thingLanes;       ///< where things begin
    float thingsInterval = 1;                  ///< in seconds
    Ref<Object> endOfLane;                     ///< so far do all go
    Ref<Sprite> fillBar;
    float duration = 45;
    Ref<LaneScenery> background, nearBackground;
    float timePlayed = 0;
    bool isEnd = false;
    float sinceVisitor = 0, sinceThings = 0;  ///< came
    Ref<Object> player;

protected:
    virtual void sendThings() = 0;
    virtual void moveThings() {}
    virtual void goHome() = 0;

    /// What all such games do at their beginning and at their end.
    void begin(float playerSize);
    void end(Ref<LanePlayer> control);

    void updateGame() override;
    void onPause() override;
    void onResume() override;

private:
    void sendVisitor();
    void clearTheWay();
    struct Visitor {
        Ref<Object> who;
        Tween way;
    };
    ObjectPool pool;
    std::vector<Visitor> out;
    Call resumeDelay;
};

}  // namespace colouring_studio
