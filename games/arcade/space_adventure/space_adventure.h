#pragma once
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/journey.h"
#include "core/motion/move_object.h"
#include "core/motion/steered.h"
#include "engine/animator.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace space_adventure {

/// A toy or a sweet that flies past on two lanes: its child is what is seen and caught.
class FlyingTreat : public Component {
public:
    COMPONENT(FlyingTreat, Component, glow)
    Ref<Object> glow;  ///< around what is wanted
    float lane = 0;

    void started() override { lane = position().y; }
    void frame() override;
    /// Unless it is caught.
    void vanish();
};

/// Sends toys one by one, and after some of them a handful of sweets.
class TreatSender : public Component {
public:
    COMPONENT(TreatSender, Component, candyPrefab, toyPictures, sweetPictures, instantiatePosition, waitTime)
    Ref<Object> candyPrefab;
    std::vector<Picture> toyPictures;
    std::vector<Picture> sweetPictures;
    std::vector<Vec2> instantiatePosition{{15, 2.2f}, {15, -2.5f}};
    float waitTime = 1.1f;
    int instantiateCounter = 0;

    void sendOn();
    /// Nothing flies past while a toy is handed over.
    void pause();
    void instantiateToy(Vec2 lane, const Picture& picture);

private:
    const Picture& unwanted() const;
    Routine generateCandy();
};

/// Somebody on the way who dreams of a toy, and flies along once it has it. When it is touched it fetches what the balloon wants.
class Dreamer : public Component {
public:
    COMPONENT(Dreamer, Component, thought, dream, gift, anim, loan, carriesPilot, joy, dance, voice, magic)
    Ref<Object> thought;
    Ref<Sprite> dream, gift;  ///< the toy in its thoughts, and in its arms
    Ref<Animator> anim;
    Ref<Object> loan;           ///< what carries the balloon from then on, until the next one has something better
    bool carriesPilot = false;  ///< in place of the basket
    std::string joy = "happy", dance = "dance";
    AudioClip voice;
    Ref<Object> magic;    ///< template of what is seen when it fetches something
    bool isAway = false;  ///< on a way of its own, not in the train
    void dreamOf(const Picture& toy) { dream->picture = toy; }
    /// Before the balloon, thinking of its toy or without a thought.
    void comeBy(bool isThinking);
    void flyAhead();
    void receive();
    void rejoice();
    /// Flies to a treat and brings it to this place.
    Routine fetch(Ref<Object> treat, Vec2 to);

private:
    Vec2 meetingPlace() const;
};

/// The balloon with its pilot. Each tap sends it to the other lane, and a finger that stays leads it up and down.
class SpaceAdventurePlayer : public Component {
public:
    COMPONENT(SpaceAdventurePlayer, Component, treatSender, toyDropPos, bumped, tug, wish, steered, basket, rope)
    Picture wantedToy;  ///< what it collects
    Ref<TreatSender> treatSender;
    Ref<Object> toyDropPos;
    Ref<Sprite> bumped;  ///< what has bumped into it and bounces off
    Ref<Object> tug;     ///< the rocket that tows it for a while
    Ref<Sprite> wish;    ///< shows on its balloon what it collects
    Ref<Steered> steered;
    std::vector<Ref<Object>> basket;  ///< behind and before the pilot
    Ref<LineDrawing> rope;            ///< from one friend to the next
    Vec2 defaultPos;                  ///< the upper lane
    int candyCounter = 0;
    float fillAmount = 0;
    bool moveDownBalloon = true;      ///< what the next tap does
    std::vector<Ref<Sprite>> toys;    ///< in the basket
    std::vector<Ref<Dreamer>> train;  ///< all who have their toy fly behind it, the newest first
    bool knowsFriends = false;        ///< the child has sent one of them out
    bool isMeeting = false;           ///< whoever dreams is there, and the finger leads the train to it

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// The toy that it collects, and all sweets.
    bool likes(const Picture& treat) const;
    /// Floats there until it is sent elsewhere.
    void hoverAt(Vec2 place, float seconds);
    /// The nearest that it likes and a friend could fetch.
    Ref<Object> fetchable() const;
    bool isForTrain(FlyingTreat& treat);

private:
    Ref<Dreamer> friendUnder(Vec2 finger) const;
    Routine sendOut(Ref<Dreamer> friendly);
    Vec2 stepInTrain(size_t number) const;
    void catchTreat(Ref<Object> item);
    void changeLane();
    void followFinger();
    void flyTo(float y) { hoverAt({defaultPos.x, y}, 0.5f); }
    void floatUpAndDown();
    void pullTrain();
    void catchCandy(Ref<Object> item);
    void catchToy(Ref<Object> item);
    void bumpInto(Ref<Object> item);
    Routine beTowed();
    void bounceOff(Ref<Object> item);
    void onCorrectToyCollide(Ref<Object> item, bool updateScore);
    void updateBar();
    void load(const Picture& picture);
    void fulfilDreams();
    Routine hearWish(Ref<Dreamer> dreamer);
    Routine handOver(Ref<Dreamer> dreamer);
    Routine takeAlong(Ref<Dreamer> dreamer);

    Tween flight;
    float touchedAt = 0;
    bool isLed = false;
};

/// An endless row of things in space. The last one that has left the view joins the row at its other end.
class SpaceRow : public Component {
public:
    COMPONENT(SpaceRow, Component)
    Ref<Object> lastElement;
    float distance = 0;

    void started() override;
    void frame() override;
};

/// Ten toys fill the bar, two for each who dreams of one; then all gather round the moon, and each fetches itself a sweet.
class SceneManagerSpaceAdventure : public MiniGameManager {
public:
    MANAGER(SceneManagerSpaceAdventure, MiniGameManager, progressBarFillImage, numbersOfToysToCollect, starParent, completePanel,
            candyCount, characters, candyCounterText, sweetsWon, audioClips, bars, journey, loaded, dreamers, treats, touchEach)
    Ref<Sprite> progressBarFillImage;
    float numbersOfToysToCollect = 10;
    Ref<Object> starParent, completePanel;
    Ref<CountingBasket> candyCount;
    std::vector<Ref<Object>> characters;  ///< all pets; the one that the child has chosen flies
    std::vector<Ref<Dreamer>> dreamers;   ///< one in each place
    size_t dreamsComeTrue = 0;            ///< there are enough toys for so many,
    size_t dreamersServed = 0;            ///< and so many have theirs
    Ref<Text> candyCounterText;
    Ref<Object> sweetsWon;              ///< with their number, seen when there are more
    std::vector<AudioClip> audioClips;  ///< a wrong catch, a sweet, a tap, the right toy
    Ref<Object> bars;
    std::vector<Ref<Object>> treats;  ///< in the end, one for each guest
    Ref<TouchEach> touchEach;
    Ref<Journey> journey;
    Ref<Sprite> loaded;  ///< a caught toy in the basket
    Ref<Animator> selectedCharacterAnimator;
    bool isGameComplete = false;  ///< the sweets are being counted
    bool isComplete = false;

    void started() override;
    void onGameComplete();
    void countSweets(int count);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine gameComplete();
    void gatherRoundMoon();
    Routine feast();
    Routine eat(Ref<Object> guest);
    std::vector<Ref<Object>> guests;  ///< the moon in their middle is the last
    Call sweetsSeen;
};

}  // namespace space_adventure
