#pragma once
#include "core/game_frame/touch_each.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/particles.h"
#include "engine/text.h"
#include "games/mazes/drawing_hand.h"
#include "games/mazes/path_game.h"

namespace space_path {

/// Turns for ever.
class BlackHole : public Component {
public:
    COMPONENT(BlackHole, Component)
    void started() override { rotate(); }
    void rotate() { turnBy(this, 360, 10).ease(Ease::linear).loops(0, Loop::adding); }
};

/// Twinkles for ever, each star in its own time.
class StarBlink : public Component {
public:
    COMPONENT(StarBlink, Component)
    void started() override { after(randomFloat(0, 1), &StarBlink::blink); }
    void blink() { scaleTo(this, object().localScale() * 1.5f, 1).loops(0, Loop::backAndForth); }
};

/// The small astronaut. The child draws from it to where it shall fly; what it meets on the way has its say.
class Astronaut : public Component {
public:
    COMPONENT(Astronaut, Component, pilot, sparks, greeting, companions)
    Ref<Animator> pilot;    ///< who sits in there
    Ref<Particles> sparks;  ///< its tail, as long as it flies
    AudioClip greeting;
    std::vector<Ref<Object>> companions;  ///< from earlier landings, one more each time; the scene hides them
    Ref<Collider> playerCollider;
    Ref<Object> found;      ///< drifted about alone in this level, until it came by
    Ref<Object> blackHole;  ///< the one that swallows it
    Vec2 playerStartPose, playerDefaultScale;
    int counter = 0;      ///< stars that have arrived on the board
    bool isDown = false;  ///< a line is being drawn

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void contactBegan(Collider& other) override;
    void frame() override;
    void spin() { turnBy(this, 360, 3).ease(Ease::linear).loops(0, Loop::adding); }

private:
    void wakeNeighbours();
    void pullCompanions();
    void collect(Ref<Object> star);
    void takeAlong(Ref<Object> lost);
    Routine onBlackHoleCollide();
    void landOn(Ref<Object> earth);
    void bumpInto(const Collider& obstacle);
};

/// The way home: around meteors and black holes, past the stars, to the earth.
class SpacePathManager : public PathGameManager {
public:
    MANAGER(SpacePathManager, PathGameManager, skies, levels, gameEndCanvas, landings, starPos, starText, trail, foundPlace,
            scoreText, scoreStars, ridingStar, hintArrow)
    Ref<DrawingHand> hintArrow;
    enum Sound { starTouched, earthReached, obstacleHit, flying, blackHoleHit, buttonsSlide };
    std::vector<Ref<Object>> skies;  ///< another one for each level, in turn
    std::vector<Ref<Object>> levels;
    Ref<Astronaut> player;
    bool canTapOnPlayer = true;
    Ref<Object> gameEndCanvas;          ///< the earth from close by
    std::vector<Ref<Object>> landings;  ///< places on it, another one after each level
    Ref<Object> starPos;                ///< the star on the board
    Ref<Text> starText;
    Ref<Object> trail;  ///< what a collected star leaves behind
    Ref<Object> levelInstantiated;
    Ref<Object> foundPlace;  ///< above the landing
    Ref<Text> scoreText;     ///< lies on the star that is counted
    Ref<Object> scoreStars;  ///< above the landing: one for each that was collected
    Ref<Object> ridingStar;  ///< template of one that carries a friend
    int starCollectCounter = 0;

    void started() override;
    void movePlayer();
    /// The flight is over, wherever it has led.
    void endFlight();
    /// The view goes along with the flight.
    void follow(Vec2 flight);
    /// It goes back to see all of this level.
    Tween seeAll();
    void awaitFinger();
    bool isFlying() const { return !canTapOnPlayer && lineRenderer; }
    void onCompleteARound();
    void play(Sound sound, PlayOptions options = {}) const;

protected:
    int& savedLevel() override;
    int& levelsPlayed() override;

private:
    Ref<Object> sky;  ///< with the people that long phones see
    void useWidth();
    std::vector<Vec2> wayHome() const;
    Routine rideStars(Ref<Object> party);
    bool isLastLevel() { return levelsPlayed() + 1 == noOfPlayTime; }
    void showFound();
    Routine scoreUpdate();
    Routine greetRiders();
    std::vector<Ref<Object>> riders;  ///< on stars, at the end
};

}  // namespace space_path
