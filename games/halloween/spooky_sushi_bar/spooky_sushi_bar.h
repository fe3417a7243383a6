#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_sushi_bar {

constexpr int guests = 3;

/// A guest at the bar.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, mouth)
    Ref<Object> mouth;
    int seat = 0;  ///< from left to right
    void play(const std::string& state) { get<Animator>()->playAnew(state); }
    void eat();
    void turnRound();
};

/// A mark that rides on the belt, so that it is seen to move.
class BeltMark : public Component {
public:
    COMPONENT(BeltMark, Component, waits)
    bool waits = false;  ///< lies there from the beginning, and waits for the belt
    void started() override;
    void ride();
    void stop();
};

/// A dish on the belt.
class Dish : public Drag {
public:
    COMPONENT(Dish, Drag, smoke)
    Ref<Object> smoke;  ///< the puff in which it bursts

    void started() override;
    void pressed() override;
    void released() override;
    bool answersAlways() const override { return true; }
    bool isRiding() const { return !isDragged && !isDropped; }
    void burst();

private:
    void offer();
    void serve(Ref<Guest> guest);
    Routine beEaten(Ref<Guest> guest);
    Routine fall();
    Tween ride;
};

/// Three guests, two of them spooks, think of what they would like. It comes by on the belt.
class SpookySushiBarGame : public MiniGameManager {
public:
    MANAGER(SpookySushiBarGame, MiniGameManager, thoughtItemTemplate, lanternTemplate, food, rottenFood, animals, spookyAnimals,
            clouds, litLanterns, darkLantern, foodTemplate, tickTemplate, lanternRow, dishes, guestRow, beltPoints, markTemplate,
            belt, leftDoor, rightDoor, lights, dust, rounds, lightFlicker, blastSound, spookyAppear, doorOpen, running, peek,
            spookySmile, foodPick, wrongFood, enterSound, amazed, scared, eatSound, thoughtSound)

    Ref<Object> thoughtItemTemplate, lanternTemplate, foodTemplate, tickTemplate, markTemplate;
    std::vector<Picture> food, rottenFood;  ///< each round mixes them anew
    std::vector<Ref<Object>> animals, spookyAnimals;
    std::vector<Ref<Object>> clouds;
    Picture darkLantern;
    std::vector<Picture> litLanterns;  ///< one for each round
    Ref<Object> lanternRow, dishes, guestRow, belt;
    std::vector<Ref<Object>> beltPoints;
    Ref<Object> leftDoor, rightDoor;
    Ref<Animator> lights;
    Ref<Object> dust;
    int rounds = 4;
    AudioClip lightFlicker, blastSound, spookyAppear, doorOpen, running, peek, spookySmile, foodPick, wrongFood, enterSound,
        amazed, scared, eatSound, thoughtSound;

    std::array<Ref<Guest>, guests> guestAt;                               ///< an ordinary one between two spooks
    std::array<std::vector<Ref<Sprite>>, guests> thoughtItems, lanterns;  ///< what each still thinks of; a picture for each round
    std::array<int, guests> servedCount{};                                ///< of its dishes, so many are served
    int round = 0;
    int satisfied = 0;      ///< guests that have had enough in this round
    bool canServe = false;  ///< all have said what they want

    void started() override;
    void frame() override;
    std::vector<Vec2> pathFrom(Vec2 place) const;
    /// The share of the belt that lies before it.
    float wayLeft(Vec2 place) const;
    bool wants(int guest, const Picture& dish) const;
    /// Its next wish has come true.
    void ate(int guest);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine open();
    void openDoors();
    void hangLanterns();
    Routine guestsComeIn();
    Routine takeSeat(int guest);
    Routine runBelt();
    const Picture& dish(int count) const;
    Routine thinkOfFood();
    void think(int guest);
    Routine clearThought(int guest);
    Routine chase();
    Routine runAway();
    void chooseWishes();

    RoutineHandle serving;
    int guestWith(const Picture& wish) const;
    /// Who wants it, while there is time; -1 if nobody does.
    int guestFor(const Ref<Dish>& dish) const;
    void chooseShownDish();
    Ref<Dish> shownDish;  ///< the hand shows the way from it
    bool isNew = true;    ///< nobody has eaten yet, so the hand comes at once
};

}  // namespace spooky_sushi_bar
