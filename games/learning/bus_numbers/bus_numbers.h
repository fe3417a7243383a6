#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace bus_numbers {

class BushController;

/// A number that hides, or a butterfly, which has none.
class NumberController : public Component {
public:
    COMPONENT(NumberController, Component, id, colour, numberJumpSound)
    int id = 0;  ///< equal ones make a pair
    Colour colour;
    AudioClip numberJumpSound;

    void created() override;
    /// Says its name to whoever taps it, in the bus or on its way.
    void pressed() override;
    bool isButterfly() const { return id == 0; }
    /// Out of the bus and into one bush, and a copy of it is in another.
    Routine Jump(Ref<BushController> bush, Ref<BushController> other);
    /// Hops away to a place beside the bushes and is gone.
    void leaveTo(float x);
    void ButterflyExit(float x, float angle);
    void lieAt(int order);
    void say();

private:
    int order = 0;
};

/// A bush that the child looks into.
class BushController : public Component {
public:
    enum class Side { left = 0, right = 1 };
    COMPONENT(BushController, Component, side, order, leaves, animator, jumpSound, bushDisapearSound)
    Side side = Side::left;  ///< the side to which what it hides will leave
    int order = 0;           ///< of its pictures in the draw list
    Picture leaves;
    Ref<Animator> animator;
    AudioClip jumpSound, bushDisapearSound;
    Ref<NumberController> number;  ///< hides here

    void created() override;
    void pressed() override;
    void hide(Ref<NumberController> one, float size);
    /// It was the wrong one: back it goes.
    void takeBack();
    void disappear(float seconds);
    void setTappable(bool on);
};

class BusController : public Component {
public:
    COMPONENT(BusController, Component, windowPos, busEndPos, nearPos, busHorn)
    std::vector<Ref<Object>> windowPos;
    Vec2 busEndPos;
    Vec2 nearPos;  ///< right beside the view; it waits there for the next play
    AudioClip busHorn;

    /// Three or four of the numbers get on.
    std::vector<Ref<NumberController>> SetBus(const std::vector<Ref<NumberController>>& numbers);
    Tween MoveBus(float seconds);
};

/// Numbers come by bus and hide, each in two bushes. The child finds the pairs, three times.
class BusNumberMatchManager : public MiniGameManager {
public:
    MANAGER(BusNumberMatchManager, MiniGameManager, numbers, bushes, busController, camera, cameraMiddlePos, cameraEndPos,
            numberJumpPos, butterFly, bushSound, rightSound, wrongSound)
    std::vector<Ref<NumberController>> numbers;
    std::vector<Ref<BushController>> bushes;
    Ref<BusController> busController;
    Ref<Object> camera;
    Vec2 cameraMiddlePos, cameraEndPos;
    Vec2 numberJumpPos;  ///< where numbers land that jump out of the bus
    Ref<NumberController> butterFly;
    AudioClip bushSound, rightSound, wrongSound;

    std::vector<Ref<NumberController>> storeNumbers_1;  ///< who came by bus
    std::vector<Ref<BushController>> touchObj;          ///< whose numbers are being compared
    int matchCount = 0, butterflyCount = 0;
    static inline int gamePlayCount = 0;  ///< plays finished in this visit; each begins the scene anew

    void started() override;
    void destroyed() override;
    void BushClickComplete();
    void MatchObject(Ref<BushController> bush);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine hideAndSeek();
    Routine NumberJump();
    void CheckList();
    void compare();
    Routine MatchComplete();
    Routine MatchFailed();
    void endComparison();
    Routine ReloadScene();
    bool wasTapped = false, goesOn = false;
};

}  // namespace bus_numbers
