#pragma once
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/text.h"
#include "engine/until_closed.h"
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
    COMPONENT(Astronaut, Component, pilot)
    Ref<Animator> pilot;  ///< who sits in there
    Ref<Collider> collider;
    Vec2 startPlace, fullSize;
    int starsOnBoard = 0;  ///< stars that have arrived on the board
    bool isDown = false;   ///< a line is being drawn

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void contactBegan(Collider& other) override;
    void contactStays(Collider& other) override;
    void spin() { turnBy(this, 360, 3).ease(Ease::linear).loops(0, Loop::adding); }

private:
    void collect(Ref<Object> star);
    Routine fallThrough(Ref<Object> blackHole);
    void landOn(Ref<Object> earth);
    void bumpInto(const Collider& obstacle);
};

/// The way home: around meteors and black holes, past the stars, to the earth.
class SpacePathGame : public PathGameManager {
public:
    MANAGER(SpacePathGame, PathGameManager, skies, levels, endPanel, landings, starPlace, starText, trail, scoreText, scoreStars,
            drawingHand, astronaut, starSound, landingSound, bumpSound, flightSound, holeSound, buttonsSound)
    Ref<DrawingHand> drawingHand;
    static inline UntilClosed<int> played;  ///< levels since the last reward
    std::vector<Ref<Object>> skies;         ///< another one for each level, in turn
    std::vector<Ref<Object>> levels;
    Ref<Astronaut> astronaut;
    bool isReady = true;
    Ref<Object> endPanel;               ///< the earth from close by
    std::vector<Ref<Object>> landings;  ///< places on it, another one after each level
    Ref<Object> starPlace;              ///< the star on the board
    Ref<Text> starText;
    Ref<Object> trail;  ///< what a collected star leaves behind
    Ref<Object> level;
    Ref<Text> scoreText;
    Ref<Object> scoreStars;  ///< above the landing: one for each that was collected
    int starsCaught = 0;
    AudioClip starSound, landingSound, bumpSound, flightSound, holeSound, buttonsSound;

    void started() override;
    void fly();
    /// The flight is over, wherever it has led.
    void endFlight();
    void awaitFinger();
    Ref<Object> earth() const { return level->child(0); }
    void land();

protected:
    int& savedLevel() override;
    int& levelsPlayed() override { return played; }

private:
    Ref<Object> sky;    ///< with the people that long phones see
    float stretch = 1;  ///< of the way, for this screen
    void useWidth();
    std::vector<Vec2> wayHome() const;
    void comeIntoReach();
    void inviteAll(Ref<Object> party);
    Routine countStars();
};

}  // namespace space_path
