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
    static Leap onto(Vec2 target) { return to(target, std::max(target.y + target.length() / 5, 0.5f)); }
    Vec2 at(float time) const;
};

class MonkeyGameGiftBox;

/// A tree to land on. Its bananas hang on the way to it.
class MonkeyGameTree : public Component {
public:
    COMPONENT(MonkeyGameTree, Component, id, allBanana, giftBox, perch, appearSound)
    int id = 0;  ///< in jumping order, from 0 on
    std::vector<Ref<Object>> allBanana;
    Ref<MonkeyGameGiftBox> giftBox;
    Ref<Object> perch;  ///< where the monkey stands
    AudioClip appearSound;

    /// Hangs them where a leap from there goes along.
    void hangBananas(Vec2 from);
    /// Shows what there is to get.
    Routine AppearGiftAndBanaan();
};

/// What comes out of a gift box.
class MonkeyGameSurpriseElement : public Component {
public:
    enum SurpriseType { FOOD, HAT, SUNGLASSES, BEE, BUTTERFLY, BALLOON, WATERGUN, JACKINBOX };
    COMPONENT(MonkeyGameSurpriseElement, Component, types, anim, audioSound)
    SurpriseType types = FOOD;
    Ref<Animator> anim;
    AudioClip audioSound;

    void ActiveSurprise();

private:
    void PlayAnimation();
    Tween flyTo(Vec2 place, float scale);
    /// The monkey puts it on.
    void putOn(const std::vector<Ref<Sprite>>& worn);
};

class MonkeyGameGiftBox : public Component {
public:
    COMPONENT(MonkeyGameGiftBox, Component, anim, opensound, popSound)
    Ref<Animator> anim;
    Ref<MonkeyGameSurpriseElement> monkeyGameSurpriseElement;
    AudioClip opensound, popSound;
    bool canTap = false;

    /// Waits for a tap, or opens by itself.
    void ActiveGiftBox(bool enableCollide);
    void pressed() override;

private:
    void GiftBoxOpen();
    void letOut();
};

/// The child pulls it to where it should leap.
class MonkeyJumpCharacter : public Component {
public:
    COMPONENT(MonkeyJumpCharacter, Component, _Line, _Step, characterAnim, mouthpos, hatSp, sunGlassesSp, fallSound, jumpSound,
              landSound, splashSound, appearSound, eat, laugh, bananaCollectSounds)
    Ref<LineDrawing> _Line;
    float _Step = 0.03f;
    bool ismoveCharacter = true;  ///< it is on its way, or waits for the next tree
    Vec2 defualPos;               ///< where the leap began
    Leap leap;
    Ref<Animator> characterAnim;
    int treeCount = 0;
    Ref<Object> mouthpos;
    std::vector<Ref<Sprite>> hatSp, sunGlassesSp;
    AudioClip fallSound, jumpSound, landSound, splashSound, appearSound, eat, laugh;
    std::vector<AudioClip> bananaCollectSounds;
    size_t soundCount = 0;

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// It may leap.
    void TapStart();
    void EatFood();
    void HappyAnimPlay();
    void JackInBox();
    void LastJump(Ref<Object> target, std::function<void()> landed);

private:
    enum class Outcome { wrong, sameTree, nextTree, gift };
    void aim();
    void DrawPath();
    Routine fly();
    void JumpEnd();
    void WrongJump();
    void ResetMOnkey();

    bool isAiming = false;
    Ref<Object> seat, goal;  ///< where it stands and where it leaps to; both may move
    Ref<Object> lastSeat;
    Outcome outcome = Outcome::wrong;
};

/// Nine trees, a gift on each, and home.
class SceneManagerMonkeyGame : public MiniGameManager {
public:
    MANAGER(SceneManagerMonkeyGame, MiniGameManager, monkeyJumpCharacter, transtime, camMoveAmount, allSurpriseElements, alltree,
            lastJumpPoint, fillbar, lastPopUp, fiiiImage, lastSceneAnim, BananText, paerticle, burst, giftHand, cameraMoveSound,
            fillSound, popupSound, textSound, startingSound, lastSound)
    Ref<MonkeyJumpCharacter> monkeyJumpCharacter;
    float transtime = 2;
    float camMoveAmount = 23;  ///< where the camera goes
    int giftboxCOunt = 0;      ///< readied so far
    std::vector<Ref<Object>> allSurpriseElements;
    std::vector<Ref<MonkeyGameTree>> alltree;
    size_t treeAppearCount = 0;
    Ref<Object> lastJumpPoint;
    Ref<Object> fillbar, lastPopUp;
    Ref<Sprite> fiiiImage;
    Ref<Animator> lastSceneAnim;
    Ref<Text> BananText;
    int bananaCount = 0;
    Ref<Object> paerticle;
    Ref<Object> burst;     ///< out of a gift that opens
    Ref<Object> giftHand;  ///< over the box that waits for a tap
    AudioClip cameraMoveSound, fillSound, popupSound, textSound, startingSound, lastSound;

    void started() override;
    void AfterCorrectJump(bool enable);
    void ProgressFill();
    /// While the surprise still plays.
    void NextTreeAppear();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine play();
    void dealSurprises();
    Tween MoveCamera(float further);
    void leapOn();
    void LastSceneTask();
    Routine popUp();
};

}  // namespace monkey_jump
