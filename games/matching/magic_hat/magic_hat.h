#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/visual.h"

namespace magic_hat {

/// A shape with a face. The child carries it to its twin in the hat, once all presents are open.
class Shape : public Belonging<Drop> {
public:
    COMPONENT(Shape, Belonging<Drop>, face)
    Ref<Animator> face;

    void pressed() override;

protected:
    bool fits(const Drop& hat) const override;
    void placed(Ref<Drop> hat) override;
};

/// A present on the table. It flies away when it is tapped, and what it hid can be seen.
class Present : public Component {
public:
    COMPONENT(Present, Component)
    void created() override;
    void pressed() override;
    void comeBack();
    void hop();
    bool isClosed() const { return !isFlying; }

private:
    Vec2 place;
    bool isFlying = false;
};

/// The magician is ticklish, too.
class ZazTap : public SceneTap {
public:
    COMPONENT(ZazTap, SceneTap)

protected:
    void answer() override;
};

/// The button that lets the magician come up.
class ShowButton : public Component {
public:
    COMPONENT(ShowButton, Component)
    void pressed() override;
};

/// The magic show: Zaz takes off his hat, a shape rises out of it, the child finds its twin under the presents,
/// and what went into the hat comes out alive.
class MagicHatGame : public MiniGameManager {
public:
    MANAGER(MagicHatGame, MiniGameManager, introPanel, introZaz, gamePanel, loader, zaz, hat, table, cloth, curtain, button,
            pressedButton, buttonHand, presentHand, shapes, places, presents, company, risingSound, rightSound, curtainSound,
            presentSound, peekSound, magicSound, shapeSound, buttonSound, drumRoll, greeting, laugh, glitterSound, cheers)
    Ref<Object> introPanel, gamePanel, loader;
    Ref<Animator> introZaz, zaz;
    Ref<Object> hat, curtain, button, pressedButton;
    Ref<Visual> table, cloth;
    Ref<Object> buttonHand, presentHand;
    std::vector<Ref<Object>> shapes, places;
    std::vector<Ref<Present>> presents;
    std::vector<Ref<Object>> company;  ///< what the shapes become: "LiveStar" out of "Star"
    AudioClip risingSound, rightSound, curtainSound, presentSound, peekSound, magicSound, shapeSound, buttonSound, drumRoll,
        greeting, laugh, glitterSound;
    std::vector<AudioClip> cheers;

    /// What Zaz waits for: the button, or the twin of the shape above his hat.
    enum class Waiting { forNothing, forButton, forTwin };
    Waiting waiting = Waiting::forNothing;

    void started() override;
    Ref<Shape> shapeInHat() const;
    bool areAllOpen() const;
    void presentOpened();
    void showClosedPresents();
    void matched();
    void tickle();
    void buttonTap();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine begin();
    void waitForButton();
    Routine peek();
    Routine takeOffHat();
    void dealShapes();
    Routine raiseShape();
    Routine finishTrick();
    Ref<Object> alive(const std::string& shape) const;
    Routine comeAlive(Ref<Object> one);
    Routine sink();
    void react(const std::string& state);
    void calmDown();
    Tween moveTo(Ref<Object> what, float height, float seconds);
    RoutineHandle peeking;
};

}  // namespace magic_hat
