#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace starry_night {

/// A star that waits for the finger. Each one brings the next.
class Star : public Component {
public:
    COMPONENT(Star, Component)
    int number = 1;  ///< in its constellation, from 1
    void pressed() override;
    void hovered() override;
};

/// A constellation: a small rocket flies from star to star, and once round it who hides there lights up and wakes.
class Constellation : public Component {
public:
    COMPONENT(Constellation, Component, outline, sleeper, shade)
    std::vector<Vec2> outline;                   ///< where its stars are, in their order; the rocket waits at the last one
    std::vector<Ref<Sprite>> marks, stars;       ///< asleep, and awake
    std::vector<Ref<LineDrawing>> ahead, flown;  ///< the way to each star: ahead, and flown
    Ref<Visual> sleeper;                         ///< holds the figure
    Ref<Sprite> shade;                           ///< lets guess who sleeps here, star by star
    Ref<Object> rocket;

    void created() override;
    /// The next star shines when the rocket is there.
    Routine flyTo(int number);
    void dance();
    std::string mistakeInScene() const override;

private:
    Routine lightUp();
};

/// Leads the child and the monkey in its saucer from constellation to constellation.
class StarryNightGame : public MiniGameManager {
public:
    MANAGER(StarryNightGame, MiniGameManager, monkey, waitingPlace, moon, places, constellations, moonLight, partyPlaces,
            monkeySound, rocketSound, wakeSound, flySound)
    Ref<Object> monkey;
    Ref<Object> waitingPlace;         ///< where the monkey waits while the child plays
    Ref<Object> moon;                 ///< where finished pictures fly to
    std::vector<Ref<Object>> places;  ///< in playing order
    std::vector<Ref<Constellation>> constellations;
    Ref<Sprite> moonLight;
    std::vector<Vec2> partyPlaces;  ///< of those who have woken, around the moon
    bool hasTapped = false;
    AudioClip monkeySound, rocketSound, wakeSound, flySound;

    void created() override;
    void started() override;
    void starTapped();
    void goOn();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine enter();
    Routine celebrate();
    Tween scaleMonkey(float scale, float delay);
    Tween letMonkeyWait(float delay);
    Ref<Object> cam;
    int finishedCount = 0;
};

}  // namespace starry_night
