#pragma once
#include "core/drag/tool.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace magic_hat {

/// A shape with a face. The child carries it to the hat; the one above the hat is to be looked at only.
class Shape : public Component {
public:
    COMPONENT(Shape, Component, shapeAnimator)
    Vec2 offset, defaultPos;
    Ref<Collider> shapeCollider;
    Ref<Visual> shape;  ///< all of it, as one picture
    bool upperShape = false;
    Ref<Animator> shapeAnimator;

    void created() override;
    void started() override { defaultPos = position(); }
    /// Only its outline is left to be seen.
    void hideFace(bool isHidden);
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
    COMPONENT(Present, Component, defaultBoxPos)
    Vec2 defaultBoxPos;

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

/// It wears the shapes that it was made of.
class MixedCreature : public Component {
public:
    COMPONENT(MixedCreature, Component, shapes)
    std::vector<Ref<Sprite>> shapes;
    void wear(const std::vector<Picture>& pictures);
};

/// The child waves it until the magic works; a tap is a small wave.
class Wand : public Tool {
public:
    COMPONENT(Wand, Tool, stars, sound)
    Ref<Particles> stars;
    AudioClip sound;

    void offer();
    bool isOffered() const { return object().isShown() && !hasWorked(); }
    bool hasWorked() const { return waved >= enough; }
    void pressed() override;

protected:
    void work() override;
    void rest() override { stars->stop(); }
    void arrivedHome() override;

private:
    static constexpr float enough = 5;  ///< units that it has to go
    float waved = 0;
    Vec2 last;
};

/// The magic show: Zaz takes off his hat, a shape rises out of it, the child finds its twin under the presents,
/// waves the wand, and what went into the hat comes out alive. The last trick takes two shapes and makes one large creature of
/// them. In the end the wand lets all of them float.
class MagicHatManager : public MiniGameManager {
public:
    MANAGER(MagicHatManager, MiniGameManager, zaz, hat, buttonOn, buttonOff, zazAni, zazIntroAni, introPanel, gamePanel,
            shapeList, boxPosList, boxList, table, cloth, curtain, restartCount, handTap, boxHandTap, zazAppearSound, matchSound,
            notMatch, curtainOpenSound, boxFlySound, zazPeekSound, particleEffect, shapeAppear, buttonSound, introSound, zazHi,
            glitterSound, monsterSound, company, giant, friends, wand)
    Ref<Object> zaz, hat, buttonOn, buttonOff;
    Ref<Animator> zazAni, zazIntroAni;
    Ref<Object> introPanel, gamePanel;
    std::vector<Ref<Object>> shapeList, boxPosList;
    std::vector<Ref<Present>> boxList;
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
    Ref<MixedCreature> giant;          ///< of two shapes
    std::vector<Ref<Object>> friends;  ///< who watch from their boxes
    Ref<Wand> wand;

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
    Routine beginShow();
    void zazPeekAnimation();
    void zazMove();
    void shapeObjectShuffle();
    Routine zazHatOpenAnimation();
    void hatObjectCreate();
    /// Of the shape above the hat.
    float hoveringHeight() const;
    void sinkIntoHat(std::function<void()> then);
    void letNextRise();
    Ref<Object> alive(const std::string& shape) const;
    void react(const std::string& state);
    void stayBareheaded();
    Routine conjure();
    void comeAlive(Ref<Object> one);
    void closeHat();
    void nextTrick();
    bool isLastTrick() const { return matchCount == restartCount - 1; }
    void invite();
    void letFloat();
    Routine bow();
    Routine soundDelay();
    Tween moveTo(Ref<Object> what, float height, float seconds);
    Tween peek;
    bool hasBegun = false;
    std::vector<Picture> inHat;  ///< the shapes of this trick
};

}  // namespace magic_hat
