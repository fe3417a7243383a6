#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/until_closed.h"

namespace bus_numbers {

class Bush;
class Bus;

/// A number that hides, or a butterfly, which has none.
class HidingNumber : public Component {
public:
    COMPONENT(HidingNumber, Component, id, colour, jumpSound)
    int id = 0;  ///< equal ones make a pair
    Colour colour;
    AudioClip jumpSound;
    bool isBoarding = false;  ///< on its way to the bus

    void created() override;
    /// Says its name to whoever taps it, in the bus or on its way.
    void pressed() override;
    bool isButterfly() const { return id == 0; }
    /// Out of the bus and into one bush, and a copy of it is in another.
    Routine jumpBetween(Ref<Bush> bush, Ref<Bush> other);
    /// Hops to the bus and looks out of its window, where the twin waits already.
    Routine getOn(Ref<Bus> bus, Ref<Object> window, float delay);
    void flyOff(float x, float angle);
    void lieAt(int order);
    void say();

private:
    int order = 0;
};

/// A bush that the child looks into.
class Bush : public Component {
public:
    enum class Side { left = 0, right = 1 };
    COMPONENT(Bush, Component, side, order, leaves, animator, jumpSound, goneSound)
    Side side = Side::left;  ///< the side to which what it hides will leave
    int order = 0;           ///< of its pictures in the draw list
    Picture leaves;
    Ref<Animator> animator;
    AudioClip jumpSound, goneSound;
    Ref<HidingNumber> number;  ///< hides here

    void created() override;
    void pressed() override;
    void hide(Ref<HidingNumber> one, float size);
    /// It was the wrong one: back it goes.
    void takeBack();
    void disappear(float seconds);
    void setTappable(bool on);
};

class Bus : public Component {
public:
    COMPONENT(Bus, Component, windowPlaces, stopPlace, nearPlace, leavePlace, horn)
    std::vector<Ref<Object>> windowPlaces;
    Vec2 stopPlace;
    Vec2 nearPlace;  ///< right beside the view; it waits there for the next play
    Vec2 leavePlace;
    AudioClip horn;

    /// Three or four of the numbers get on.
    std::vector<Ref<HidingNumber>> takePassengers(const std::vector<Ref<HidingNumber>>& numbers);
    Tween drive(Vec2 to, float seconds);
};

/// Numbers come by bus and hide, each in two bushes. The child finds the pairs, three times.
class BusNumbersGame : public MiniGameManager {
public:
    MANAGER(BusNumbersGame, MiniGameManager, numbers, bushes, bus, camera, cameraMiddlePlace, cameraEndPlace, places,
            landingPlace, neighbour, butterflyTemplate, bushSound, rightSound, wrongSound)
    std::vector<Ref<HidingNumber>> numbers;
    std::vector<Ref<Bush>> bushes;
    Ref<Bus> bus;
    Ref<Object> camera;
    Vec2 cameraMiddlePlace, cameraEndPlace;
    std::vector<Ref<Object>> places;  ///< around the second and the third play
    Vec2 landingPlace;                ///< where numbers land that jump out of the bus
    Ref<Object> neighbour;            ///< beside the last bushes
    Ref<HidingNumber> butterflyTemplate;
    AudioClip bushSound, rightSound, wrongSound;

    std::vector<Ref<HidingNumber>> passengers;  ///< who came by bus
    std::vector<Ref<Bush>> compared;            ///< whose numbers are being compared
    int pairs = 0, butterflyCount = 0;
    static inline UntilClosed<int> playsDone;  ///< plays finished in this visit; each begins the scene anew

    void started() override;
    void destroyed() override;
    void stopRustling();
    void lookedInto(Ref<Bush> bush);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine hideAndSeek();
    void chooseView();
    void fitScreen();
    Routine arrive();
    Routine hideNumbers();
    void hideButterflies();
    void compare();
    Routine pairFound();
    Routine hideAgain();
    void endComparison();
    Routine sing();
    bool haveAllLeft() const;
    Routine driveOn();
    bool wasTapped = false, goesOn = false;
    float middleX = 0, endX = 0;  ///< what the view would show in its middle, if it were not for the neighbour
};

}  // namespace bus_numbers
