#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/steered.h"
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
    COMPONENT(Constellation, Component, outline, item, shade, turns, juggled)
    std::vector<Vec2> outline;                                   ///< all round who sleeps there; the rocket waits where it closes
    size_t stars = 3;                                            ///< as many lie along it
    std::vector<Ref<Sprite>> marks, allStar;                     ///< asleep, and awake
    std::vector<Ref<LineDrawing>> allDottedLine, allNormalLine;  ///< the way to each star: ahead, and flown
    Ref<Visual> item;                                            ///< holds the figure
    Ref<Sprite> shade;                                           ///< lets guess who sleeps here, star by star
    Ref<Object> spaceShip;
    bool turns = false;  ///< round itself for each shooting star
    int juggled = 0;     ///< stars that it throws when it has caught all
    bool kicks = false;  ///< stars to the moon that the child touches, rather than being led to them

    void created() override;
    void started() override;
    void activateNextStar(int id);
    void dance();
    /// Who has woken in another constellation comes from there, while the view does, and flies in the rocket's place.
    void letFly(const Constellation& awake, float time);
    /// Those who woke before come, too. Each of them flies a part of the way.
    void callHelpers(const std::vector<Ref<Object>>& awake, float time);
    void flyToMoon();
    std::string mistakeInScene() const override;

private:
    bool isRocket = true;
    Ref<Object> flyer;                 ///< in the place of the rocket
    std::vector<Ref<Object>> helpers;  ///< the first one takes over at the second star, the next at the fourth
    void onCompleteSpaceShipMovement(int id);
    Routine lightUp();
    Routine showOff();
    Routine steerToStars();
    Routine kickStars();
    void takeOver(int id);
    Vec2 besideSky(size_t helper) const;
    void shootingStarCaught(Ref<Object> star);
    void juggle();
};

/// Leads the child and the monkey in its saucer from constellation to constellation.
class SceneManagerStarryNight : public MiniGameManager {
public:
    MANAGER(SceneManagerStarryNight, MiniGameManager, spaceMonkey, characterBelowPos, moon, objectPos, items,
            howManyItemWillAppear, fillImage, pos, shrinkSound, ufoSound, growSound, balloonFlySound)
    Ref<Object> spaceMonkey;
    Ref<Object> characterBelowPos;              ///< where the monkey waits while the child plays
    Ref<Object> moon;                           ///< where finished pictures fly to
    std::vector<Ref<Object>> objectPos, items;  ///< the places in playing order, and the constellations
    int howManyItemWillAppear = 5;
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
    void sendToMoon(Ref<Object> shape);
    Tween resizeMonkey(float scale, float delay);
    Tween letMonkeyWait(float delay);
    std::vector<Ref<Object>> wokenBefore(int constellation) const;
    float fillShare() const { return static_cast<float>(counter) / static_cast<float>(howManyItemWillAppear); }
    Ref<Object> cam;
    int counter = 0;  ///< constellations finished
};

}  // namespace starry_night
