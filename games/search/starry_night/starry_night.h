#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace starry_night {

/// A star that waits for the finger. Each one brings the next.
class StarryNightTapOnStar : public Component {
public:
    COMPONENT(StarryNightTapOnStar, Component, starId)
    int starId = 1;  ///< its number in the constellation, from 1
    void pressed() override;
};

/// A constellation: a small rocket flies from star to star, and once round it who hides there lights up and wakes.
class Constellation : public Component {
public:
    COMPONENT(Constellation, Component, outline, item, shade)
    std::vector<Vec2> outline;                ///< where its stars are, in their order; the rocket waits at the last one
    std::vector<Ref<Sprite>> marks, allStar;  ///< asleep, and awake
    std::vector<Ref<LineDrawing>> dottedLines, normalLines;  ///< the way to each star: ahead, and flown
    Ref<Visual> item;                                        ///< holds the figure
    Ref<Sprite> shade;                                       ///< lets guess who sleeps here, star by star
    Ref<Object> spaceShip;

    void created() override;
    void started() override;
    void activateNextStar(int id);
    void dance();
    std::string mistakeInScene() const override;

private:
    void onCompleteSpaceShipMovement(int id);
    Routine lightUp();
    void sendAway();
};

/// Leads the child and the monkey in its saucer from constellation to constellation.
class StarryNightGame : public MiniGameManager {
public:
    MANAGER(StarryNightGame, MiniGameManager, spaceMonkey, characterBelowPlace, moon, objectPlaces, items, itemCount, fillImage,
            pos, shrinkSound, ufoSound, growSound, balloonFlySound)
    Ref<Object> spaceMonkey;
    Ref<Object> characterBelowPlace;               ///< where the monkey waits while the child plays
    Ref<Object> moon;                              ///< where finished pictures fly to
    std::vector<Ref<Object>> objectPlaces, items;  ///< the places in playing order, and the constellations
    int itemCount = 5;
    Ref<Sprite> fillImage;
    std::vector<Ref<Object>> shapeItems;  ///< the pictures of the constellations that are played
    std::vector<Vec2> pos;                ///< where these are shown at the end
    bool isStarTapped = false;
    AudioClip shrinkSound, ufoSound, growSound, balloonFlySound;

    void created() override;
    void started() override;
    void starTapped();
    void moveMonkeyToNextPosition();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine enter();
    Routine showAllCollectElement();
    Tween resizeMonkey(float scale, float delay);
    Tween letMonkeyWait(float delay);
    Ref<Object> cam;
    int counter = 0;  ///< constellations finished
};

}  // namespace starry_night
