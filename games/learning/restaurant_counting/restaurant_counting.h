#pragma once
#include <array>

#include "core/counting/counting.h"
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace restaurant_counting {

/// A guest at the table.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, crumbs)
    int seat = 0;
    Ref<Object> crumbs;  ///< crumbs of the dessert around the mouth

    void act(const std::string& state) { object().child(0)->get<Animator>()->playAnew(state); }
    Ref<Object> head() const { return object().child("Head"); }
    void wipeCrumbs();
};

/// Something for the guest before whom it stands: food and drink, or the napkin for afterwards.
class Serving : public ThingWithPlace {
public:
    enum class Kind { food, drink, dessert, napkin };
    COMPONENT(Serving, ThingWithPlace, kind)
    Kind kind = Kind::food;
    int seat = 0;
    bool hasWiped = false;  ///< it has touched crumbs
    AudioClip rubbing;      ///< heard while it wipes

    void dragged() override;
    void released() override;
    Ref<Object> ownPlace() const override;

private:
    void wipe();
    void feed(Ref<Guest> guest);
};

/// The cloud with as many things as there are guests brings the next course.
class CourseCloud : public NumberCloud {
public:
    COMPONENT(CourseCloud, NumberCloud)
    bool isRight() const override;

protected:
    void chosen() override;
    void refused() override;
};

/// It falls before its guest and waits to be tapped into the jar.
class Coin : public Component {
public:
    COMPONENT(Coin, Component)
    void started() override;
    void pressed() override;

private:
    void fallTo(Vec2 place);
};

/// Seven courses for one to three guests, and the bill.
class RestaurantCountingGame : public MiniGameManager {
public:
    MANAGER(RestaurantCountingGame, MiniGameManager, clouds, feast, cook, coin, jar, hours, animals, courses, served, seatPlaces,
            appearSound, boingSound, popSound, drinkingSound, eatSound, wipeSound, coinSound, collectSound)
    Ref<Object> clouds;
    Ref<Object> feast;  ///< all at the table, and what stands on it
    Ref<Object> cook;
    Ref<Object> coin, jar;
    std::vector<Ref<Object>> hours;  ///< the sky after three and six courses
    std::vector<Ref<Guest>> animals;
    std::vector<Picture> courses;     ///< one for each course
    std::vector<Ref<Object>> served;  ///< below each, what stands at the three seats
    std::vector<Vec2> seatPlaces;     ///< at the feast
    AudioClip appearSound, boingSound, popSound, drinkingSound, eatSound, wipeSound, coinSound, collectSound;

    std::array<Ref<Guest>, 3> guests;  ///< at each seat
    int animalCount = 0;
    std::array<int, 3> amounts{1, 2, 3};  ///< on each cloud
    int nextCourse = 0;
    int courseOnTable = -1;  ///< none yet
    int doneCount = 0;       ///< guests who have had it
    int coinCount = 0;       ///< coins in the jar
    int coinsTapped = 0;

    void started() override;
    void order(Ref<CourseCloud> cloud);
    void shakeHeads();
    /// A guest has had the course; when all have, the next one comes.
    void guestDone();
    void coinCollected();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    int seatOf(int guest) const;
    std::vector<Ref<CourseCloud>> allClouds() const;
    void act(const std::string& state) { cook->child(0)->get<Animator>()->play(state); }
    Tween moveCook(float x);
    Routine guestsComeIn();
    Routine bringClouds();
    Tween moveClouds(float height, float time);
    void fillClouds();
    Routine serve(Ref<CourseCloud> cloud);
    Routine payUp();
    void nextHour();
    Routine goHome();
};

}  // namespace restaurant_counting
