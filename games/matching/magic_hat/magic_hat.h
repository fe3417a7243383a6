#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/group.h"

namespace magic_hat {

/// A shape with a face. The child carries it to the hat; the one above the hat is to be looked at only.
class Shape : public Component {
public:
    COMPONENT(Shape, Component, shapeAnimator)
    Vec2 offset, startPlace;
    Ref<Collider> shapeCollider;
    Ref<Visual> shape;  ///< all of it, as one picture
    bool upperShape = false;
    Ref<Animator> shapeAnimator;

    void created() override;
    void started() override { startPlace = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    bool canMove() const;
    bool isHeld = false;
};

/// A present on the table. It flies away when it is tapped, and what it hid can be seen.
class Present : public Component {
public:
    COMPONENT(Present, Component, firstBoxPlace)
    Vec2 firstBoxPlace;

    void pressed() override { boxAnimation(); }
    void boxAnimation();
    void comeBack();
    bool isClosed() const { return !isFlying; }

private:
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
/// and what went into the hat comes out alive. In the end all of them bow together.
class MagicHatGame : public MiniGameManager {
public:
    MANAGER(MagicHatGame, MiniGameManager, zaz, hat, buttonOn, buttonOff, zazAni, zazIntroAni, introPanel, gamePanel, loader,
            introChild, shapeList, boxPlaces, boxes, table, cloth, curtain, restartCount, handTap, boxHandTap, zazAppearSound,
            matchSound, notMatch, curtainOpenSound, boxFlySound, zazPeekSound, particleEffect, shapeAppear, buttonSound,
            introSound, zazHi, glitterSound, monsterSound, company, friends)
    Ref<Object> zaz, hat, buttonOn, buttonOff;
    Ref<Animator> zazAni, zazIntroAni;
    Ref<Object> introPanel, gamePanel, loader, introChild;
    std::vector<Ref<Object>> shapeList, boxPlaces;
    std::vector<Ref<Present>> boxes;
    Ref<Visual> table, cloth;
    Ref<Object> curtain;
    bool isButtonTapped = false;
    bool isGamePanelOn = false;  ///< the shape is up, and the presents can be tapped
    int boxTapCount = 0;
    int matchCount = 0, restartCount = 4;
    bool isEndGame = false;  ///< Zaz waits for the button
    Ref<Object> handTap, boxHandTap;
    bool isBoxTap = false;
    AudioClip zazAppearSound, matchSound, notMatch, curtainOpenSound, boxFlySound, zazPeekSound, particleEffect, shapeAppear,
        buttonSound, introSound, zazHi, glitterSound;
    std::vector<AudioClip> monsterSound;
    std::vector<Ref<Object>> company;  ///< what the shapes become: "LiveStar" out of "Star"
    std::vector<Ref<Object>> friends;  ///< who watch from their boxes

    void started() override;
    Ref<Shape> shapeInHat() const;
    void boxOpened();
    void shapeTaken() { hideHint(); }
    void matched();
    void wrongShape();
    void tickle();
    void buttonTap();

protected:
    HelpingHand::Move nextMove() override;

private:
    void showGamePanel();
    void zazPeekAnimation();
    void zazMove();
    void shapeObjectShuffle();
    Routine zazHatOpenAnimation();
    void hatObjectCreate();
    void resetGame();
    Ref<Object> alive(const std::string& shape) const;
    void react(const std::string& state);
    void stayBareheaded();
    void comeAlive(const std::string& shape);
    void closeHat();
    void zazSinks();
    Routine bow();
    Routine soundDelay();
    Tween moveTo(Ref<Object> what, float height, float seconds);
    Tween peek;
};

}  // namespace magic_hat
