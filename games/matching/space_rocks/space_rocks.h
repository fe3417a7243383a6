#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace space_rocks {

/// A rock that the child carries into the hollow it fell out of.
class Rock : public ThingWithPlace {
public:
    COMPONENT(Rock, ThingWithPlace)
    Ref<Animator> face;

    void started() override;
    void pressed() override;
    void released() override;
    Ref<Object> ownPlace() const override;

private:
    void goBack();
};

/// A hollow in a planet. Its first child shows the rock that was put there.
class Hollow : public Component {
public:
    COMPONENT(Hollow, Component, ownItem)
    Ref<Rock> ownItem;
    void dropComplete();
    /// Whole again, its planet laughs when it is tapped.
    void pressed() override;

private:
    Ref<Animator> face() const { return object().child(0)->child("Joy/Face")->get<Animator>(); }
};

/// Where the ship stops: some planets, and the rocks that fell out of them, in the same order.
class Stop : public Component {
public:
    COMPONENT(Stop, Component, planets, rocks)
    std::vector<Ref<Sprite>> planets, rocks;

    void paint(const Picture& planet, const Picture& shape, Colour colour);
    /// Each comes up with that sound.
    Routine showRocks(AudioClip appearSound);
};

/// A monster flies home past six groups of planets, each of which has lost four rocks.
class SpaceRocksGame : public MiniGameManager {
public:
    MANAGER(SpaceRocksGame, MiniGameManager, veil, ship, fillBar, shipColours, crew, atHome, hull, dome, stops, shapePictures,
            planetPictures, rockColours, away, driftSeconds, ufoSound, rightSound, wrongSound, appearSound, moveSound, winSound,
            goBackSound, happySounds)
    Ref<Object> veil, ship;
    int placedCount = 0;  ///< rocks placed so far
    Ref<Sprite> fillBar;
    std::vector<Colour> shipColours;        ///< for each monster
    std::vector<Ref<Object>> crew, atHome;  ///< the same monsters on board and at home
    Ref<Sprite> hull, dome;
    std::vector<Ref<Stop>> stops;
    std::vector<Picture> shapePictures;  ///< of the rocks; each stop has one of its own
    std::vector<Picture> planetPictures;
    std::vector<Colour> rockColours;  ///< those of the planets, in the same order
    std::vector<Ref<Object>> away;    ///< where the planets of a finished stop drift to
    float driftSeconds = 2.5f;
    AudioClip ufoSound, rightSound, wrongSound, appearSound, moveSound, winSound, goBackSound;
    std::vector<AudioClip> happySounds;

    void created() override;
    void started() override;
    void cheer();
    void rockPlaced();

private:
    void chooseMonster();
    void dealPlanets();
    Routine arrive();
    void placeShip(float time);
    Routine beginStop(int stop);
    void driftAway(const Stop& stop);
    void fillProgress();
    Tween travelTo(float x);
    Routine travelOn(int stop);
    Routine travelHome();
    void comeHome();
    Ref<Figure> pilot;
    Ref<Object> pilotAtHome;
};

}  // namespace space_rocks
