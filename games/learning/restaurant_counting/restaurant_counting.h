#pragma once
#include "core/counting/counting.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "engine/animator.h"
#include "engine/figure.h"

namespace restaurant_counting {

/// A guest at the table.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, foodCrumbs)
    int serialNumber = 0;    ///< the seat
    Ref<Object> foodCrumbs;  ///< crumbs of the dessert around the mouth
    Ref<Object> hat;

    void act(const std::string& state) { object().child(0)->get<Animator>()->play(state); }
    Ref<Object> head() const { return object().child("Head"); }
    void putOn(Ref<Object> newHat);
    void wipeCrumbs();
};

/// Who sits at the table in one place.
class Company : public Component {
public:
    COMPONENT(Company, Component, guest, figures, least, most, middle, below)
    Ref<Guest> guest;
    std::vector<FigureName> figures;  ///< as whom they come
    int least = 2, most = 3;
    float middle = 0;  ///< of their row
    float below = 0;   ///< a giant's feet are far below the others'

    /// One of them pops up from behind the table.
    Ref<Guest> send(int number, Vec2 seat);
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
    void created() override;
    bool isRight() const override;
    /// Large, before everybody.
    void comeForward(float x);
    void makeRoom();
    /// In its row again.
    void lineUp();

protected:
    void chosen() override;
    void refused() override;

private:
    Vec2 home, size;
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

/// Seven courses, and the bill. The child hands each out of its cloud, one for each guest. The table travels, and in each place
/// others sit there, never as many as before. In the end a giant comes for the cake.
class SceneManagerRestaurantCounting : public MiniGameManager {
public:
    MANAGER(SceneManagerRestaurantCounting, MiniGameManager, clouds, monkey, coin, jar, cake, decoration, slice, hats, companies,
            lastGuest, thoughtItems, thoughtItemObjects, appearSound, boingSound, balloonPopSound, drinkingSound, eatSound,
            faceCleanSound, coinSound, collectSound, giantSound, cheer)
    Ref<Object> clouds;
    Ref<Object> monkey;  ///< the cook
    Ref<Object> coin, jar;
    Ref<Object> cake, decoration, slice;  ///< for the end
    std::vector<Ref<Object>> hats;        ///< one for each place to which the table travels
    std::vector<Ref<Company>> companies;  ///< one for each course; who is named twice in a row stays
    Ref<Company> lastGuest;
    std::vector<Picture> thoughtItems;            ///< one for each course
    std::vector<Ref<Object>> thoughtItemObjects;  ///< what then stands before each guest
    AudioClip appearSound, boingSound, balloonPopSound, drinkingSound, eatSound, faceCleanSound, coinSound, collectSound;
    AudioClip giantSound, cheer;

    std::vector<Ref<Guest>> animalsCreated;  ///< at the table, from left to right
    int noOfAnimalEntered = 0;
    int itemIndex = 0;                 ///< of the next course
    int thoughtItemsObjectIndex = -1;  ///< the course on the table
    int eatingCount = 0;               ///< guests who have had it
    int coinCount = 0;                 ///< coins in the jar
    Ref<Object> fallenCoin;            ///< the last one that fell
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
    std::vector<Ref<CourseCloud>> bubbles() const;
    void act(const std::string& state) { monkey->child(0)->get<Animator>()->play(state); }
    void allAct(const std::string& state);
    Vec2 placeOnTable(int guest) const;
    Ref<Object> lay(Ref<Object> thing, int guest);
    Routine nextCourse();
    void sendHome();
    Routine enterAnimal();
    void bringClouds();
    void thoughtItemsCreate();
    Routine serve(Ref<CourseCloud> cloud);
    Routine putOnTable(Ref<Object> thing);
    Routine enterCoin();
    void gatherAroundCake();
    void clearTable();
    Routine bringCake();
    Routine feast();
    std::vector<Ref<Object>> plates;
    int handedOut = 0, served = 0;  ///< things of this course
};

}  // namespace restaurant_counting
