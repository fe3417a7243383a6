#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace monkey_jump {

/// The curve of a leap under gravity, from 0 0 on.
struct Leap {
    Vec2 speed;      ///< at the start
    float time = 0;  ///< until it arrives

    /// To a place as seen from the start, and on its way so high.
    static Leap to(Vec2 target, float height);
    /// The usual one onto a tree.
    static Leap onto(Vec2 target, float least = 0.5f) { return to(target, std::max(target.y + target.length() / 5, least)); }
    Vec2 at(float time) const;
};

class MonkeyGameGiftBox;

/// A tree to land on. Its bananas hang on the way to it.
class MonkeyGameTree : public Component {
public:
    COMPONENT(MonkeyGameTree, Component, id, bananas, giftBox, perch, appearSound)
    int id = 0;  ///< in jumping order, from 0 on
    std::vector<Ref<Object>> bananas;
    Ref<MonkeyGameGiftBox> giftBox;
    Ref<Object> perch;  ///< where the monkey stands
    AudioClip appearSound;

    /// Hangs them where a leap from there goes along.
    void hangBananas(Vec2 from);
    /// Shows what there is to get.
    Routine appearGiftAndBanana();
};

/// What comes out of a gift box.
class MonkeyGameSurpriseElement : public Component {
public:
    enum SurpriseType { FOOD, HAT, SUNGLASSES, BEE, BUTTERFLY, BALLOON, WATERGUN, JACKINBOX };
    COMPONENT(MonkeyGameSurpriseElement, Component, types, anim, audioSound)
    SurpriseType types = FOOD;
    Ref<Animator> anim;
    AudioClip audioSound;

    void activateSurprise();

private:
    void playAnimation();
    Tween flyTo(Vec2 place, float scale);
    /// The monkey puts it on.
    void putOn(const std::vector<Ref<Sprite>>& worn);
};

class MonkeyGameGiftBox : public Component {
public:
    COMPONENT(MonkeyGameGiftBox, Component, anim, openSound, popSound)
    Ref<Animator> anim;
    Ref<MonkeyGameSurpriseElement> monkeyGameSurpriseElement;
    AudioClip openSound, popSound;
    bool canTap = false;

    /// Waits for a tap, or opens by itself.
    void activateGiftBox(bool enableCollide);
    void pressed() override;

private:
    void giftBoxOpen();
    void letOut();
};

/// The child pulls it to where it should leap.
class MonkeyJumpCharacter : public Component {
public:
    COMPONENT(MonkeyJumpCharacter, Component, line, step, animator, mouthPlace, hatSprite, sunglassesSprite, fallSound, jumpSound,
              landSound, splashSound, appearSound, eat, laugh, bananaCollectSounds)
    Ref<LineDrawing> line;
    float step = 0.03f;
    bool isCharacterMoving = true;  ///< it is on its way, or waits for the next tree
    Vec2 startPlace;                ///< where the leap began
    Leap leap;
    Ref<Animator> animator;
    int treeCount = 0;
    Ref<Object> mouthPlace;
    std::vector<Ref<Sprite>> hatSprite, sunglassesSprite;
    AudioClip fallSound, jumpSound, landSound, splashSound, appearSound, eat, laugh;
    std::vector<AudioClip> bananaCollectSounds;
    size_t soundCount = 0;

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// It may leap.
    void tapStart();
    void eatFood();
    void happyAnimPlay();
    void jackInBox();
    void lastJump(Ref<Object> target, std::function<void()> landed);

private:
    enum class Outcome { wrong, sameTree, nextTree, gift };
    void aim();
    void drawPath();
    Routine fly();
    void jumpEnd();
    void wrongJump();
    void resetMonkey();

    bool isAiming = false;
    Ref<Object> seat, goal;  ///< where it stands and where it leaps to; both may move
    Ref<Object> lastSeat;
    Outcome outcome = Outcome::wrong;
};

/// Nine trees, a gift on each, and home.
class MonkeyJumpGame : public MiniGameManager {
public:
    MANAGER(MonkeyJumpGame, MiniGameManager, monkeyJumpCharacter, transitionTime, camMoveAmount, surpriseElements, trees,
            lastJumpPoint, fillBar, lastPopUp, fillImage, lastScene, bananaText, particle, burst, giftHand, cameraMoveSound,
            fillSound, popupSound, textSound, startingSound, lastSound)
    Ref<MonkeyJumpCharacter> monkeyJumpCharacter;
    float transitionTime = 2;
    float camMoveAmount = 23;  ///< where the camera goes
    int giftBoxCount = 0;      ///< readied so far
    std::vector<Ref<Object>> surpriseElements;
    std::vector<Ref<MonkeyGameTree>> trees;
    size_t treeAppearCount = 0;
    Ref<Object> lastJumpPoint;
    Ref<Object> fillBar, lastPopUp;
    Ref<Sprite> fillImage;
    Ref<Animator> lastScene;
    Ref<Text> bananaText;
    int bananaCount = 0;
    Ref<Object> particle;
    Ref<Object> burst;     ///< out of a gift that opens
    Ref<Object> giftHand;  ///< over the box that waits for a tap
    AudioClip cameraMoveSound, fillSound, popupSound, textSound, startingSound, lastSound;

    void started() override;
    void afterCorrectJump(bool enable);
    void progressFill();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine play();
    void dealSurprises();
    Tween moveCamera(float further);
    /// Or, after the last one, home.
    Routine nextTreeAppear();
    void lastSceneTask();
    Routine popUp();
};

}  // namespace monkey_jump
