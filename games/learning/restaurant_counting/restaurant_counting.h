#pragma once
#include <array>

#include "core/counting/counting.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace restaurant_counting {

/// A guest at the table.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, foodCrumbs)
    int serialNumber = 0;    ///< the seat
    Ref<Object> foodCrumbs;  ///< crumbs of the dessert around the mouth

    void act(const std::string& state) { object().child(0)->get<Animator>()->play(state); }
    Ref<Object> head() const { return object().child("Head"); }
    void wipeCrumbs();
};

/// Something for the guest before whom it stands: food and drink, or the napkin for afterwards.
class Serving : public Drag {
public:
    enum class Kind { food, drink, dessert, napkin };
    COMPONENT(Serving, Drag, kind)
    Kind kind = Kind::food;
    int serialNo = 0;           ///< the seat
    bool isNapkinUsed = false;  ///< it has touched crumbs
    AudioClip rubbing;          ///< heard while it wipes

    void dragged() override;
    void released() override;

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
    MANAGER(RestaurantCountingGame, MiniGameManager, clouds, monkey, coin, jar, hours, animals, thoughtItems, thoughtItemObjects,
            enteredAnimalPos, appearSound, boingSound, balloonPopSound, drinkingSound, eatSound, faceCleanSound, coinSound,
            collectSound)
    Ref<Object> clouds;
    Ref<Object> monkey;  ///< the cook
    Ref<Object> coin, jar;
    std::vector<Ref<Object>> hours;  ///< what the windows show after three and six courses
    std::vector<Ref<Guest>> animals;
    std::vector<Picture> thoughtItems;            ///< one for each course
    std::vector<Ref<Object>> thoughtItemObjects;  ///< below each, what stands at the three seats
    std::vector<Vec2> enteredAnimalPos;           ///< the seats
    AudioClip appearSound, boingSound, balloonPopSound, drinkingSound, eatSound, faceCleanSound, coinSound, collectSound;

    std::array<Ref<Guest>, 3> animalsCreated;  ///< at each seat
    int animalCount = 0;
    std::array<int, 3> noOfThoughtItems{1, 2, 3};  ///< on each cloud
    int itemIndex = 0;                             ///< of the next course
    int thoughtItemsObjectIndex = -1;              ///< the course on the table
    int eatingCount = 0;                           ///< guests who have had it
    int coinCount = 0;                             ///< coins in the jar
    Ref<Object> fallenCoin;                        ///< the last one that fell
    int coinsTapped = 0;

    void started() override;
    void serveThoughtItems(Ref<CourseCloud> cloud);
    void shakeHeads();
    /// A guest has had the course; when all have, the next one comes.
    void onComplete();
    void coinCollected();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    int seatOf(int guest) const;
    std::vector<Ref<CourseCloud>> bubbles() const;
    void act(const std::string& state) { monkey->child(0)->get<Animator>()->play(state); }
    Routine enterAnimal();
    Routine bringClouds();
    void thoughtItemsCreate();
    Routine serve(Ref<CourseCloud> cloud);
    Routine enterCoin();
    void nextHour();
    Routine goHome();
    void walkOff(Ref<Object> who, float to, float seconds);
};

}  // namespace restaurant_counting
