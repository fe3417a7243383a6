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

class GiftBox;

/// Hangs on the way to a tree. The monkey takes it as it flies past.
class Banana : public Component {
public:
    COMPONENT(Banana, Component)
    void beTaken();
};

/// A tree to land on. Its bananas hang on the way to it.
class Tree : public Component {
public:
    COMPONENT(Tree, Component, id, bananas, giftBox, perch, appearSound)
    int id = 0;  ///< in jumping order, from 0 on
    std::vector<Ref<Object>> bananas;
    Ref<GiftBox> giftBox;
    Ref<Object> perch;  ///< where the monkey stands
    AudioClip appearSound;

    /// Hangs them where a leap from there goes along.
    void hangBananas(Vec2 from);
    /// Shows what there is to get.
    Routine showAll();
};

/// What comes out of a gift box.
class Surprise : public Component {
public:
    enum Kind { food, hat, glasses, jack, toy };
    COMPONENT(Surprise, Component, kind, anim, sound, soundDelay)
    Kind kind = food;
    Ref<Animator> anim;
    AudioClip sound;
    float soundDelay = 0;

    void comeOut();

private:
    Tween flyTo(Vec2 place, float scale);
    /// The monkey puts it on.
    void putOn(const std::vector<Ref<Sprite>>& worn);
};

class GiftBox : public Component {
public:
    COMPONENT(GiftBox, Component, anim, openSound, popSound)
    Ref<Animator> anim;
    Ref<Surprise> surprise;
    AudioClip openSound, popSound;
    bool isReady = false;

    void waitForTap();
    void frame() override;
    void pressed() override;
    void released() override;
    void open();

private:
    void letOut();
};

/// The child pulls it to where it should leap.
class Monkey : public Component {
public:
    COMPONENT(Monkey, Component, line, animator, seat, mouth, hats, glasses, fallSound, jumpSound, landSound, splashSound,
              appearSound, eatSound, laughSound, bananaSounds)
    Ref<LineDrawing> line;
    bool isBusy = true;  ///< it is on its way, or waits for the next tree
    Vec2 from;           ///< where the leap began
    Leap leap;
    Ref<Animator> animator;
    Ref<Object> seat;  ///< where it stands, which may move
    int treesPassed = 0;
    Ref<Object> mouth;
    std::vector<Ref<Sprite>> hats, glasses;
    AudioClip fallSound, jumpSound, landSound, splashSound, appearSound, eatSound, laughSound;
    std::vector<AudioClip> bananaSounds;
    size_t note = 0;  ///< of them, that came last

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    void eat();
    void laugh();
    void beStartled();
    void jumpHome(Ref<Object> target, std::function<void()> landed);

private:
    enum class Outcome { wrong, sameTree, nextTree, gift };
    Outcome outcomeAt(Vec2 place) const;
    void beginToAim();
    void aim(Vec2 finger);
    void drawPath();
    Routine fly();
    Routine fallIn();

    bool isAiming = false;
    Ref<Object> lastSeat;
    Outcome outcome = Outcome::wrong;
};

/// Nine trees, a gift on each, and home.
class MonkeyJumpGame : public MiniGameManager {
public:
    MANAGER(MonkeyJumpGame, MiniGameManager, monkey, surprises, trees, landing, bar, endPanel, barFill, homeScene, bananaText,
            collected, burst, giftHand, cameraSound, fillSound, panelSound, countSound, startSound, lastSound, journeyMusic)
    Ref<Monkey> monkey;
    std::vector<Ref<Object>> surprises;
    std::vector<Ref<Tree>> trees;
    Ref<Object> landing;
    Ref<Object> bar, endPanel;
    Ref<Sprite> barFill;
    Ref<Animator> homeScene;
    Ref<Text> bananaText;
    int bananaCount = 0;
    Ref<Object> collected;
    Ref<Object> burst;     ///< out of a gift that opens
    Ref<Object> giftHand;  ///< over the box that waits for a tap
    AudioClip cameraSound, fillSound, panelSound, countSound, startSound, lastSound, journeyMusic;

    void started() override;
    /// On the next tree, or right on its gift, which then opens by itself.
    void landed(bool isOnGift);
    void addProgress();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine begin();
    void dealSurprises();
    Tween moveCamera(float further);
    /// Or, after the last one, home.
    Routine showNextTree();
    Routine celebrate();
    Routine countBananas();
    float cameraPlace = 22.6f;
};

}  // namespace monkey_jump
