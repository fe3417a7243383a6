#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/move_object.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace space_adventure {

/// A toy or a sweet that flies past on two lanes: its child is what is seen and caught.
class FlyingTreat : public Component {
public:
    COMPONENT(FlyingTreat, Component, glow)
    Ref<Object> glow;  ///< around what is wanted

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

    void started() override;
    void sendOn();
    /// Nothing flies past while a toy is handed over.
    void pause();
    void instantiateToy(Vec2 lane, const Picture& picture);

private:
    const Picture& unwanted() const;
    Routine generateCandy();
};

/// Somebody beside the way who dreams of a toy. It comes true when the balloon has some of them.
class Dreamer : public Component {
public:
    COMPONENT(Dreamer, Component, thought, dream, gift, anim, joy)
    Ref<Object> thought;
    Ref<Sprite> dream, gift;  ///< the toy in its thoughts, and in its arms
    Ref<Animator> anim;
    std::string joy = "happy";
    bool isHere = true;
    void dreamOf(const Picture& toy) { dream->picture = toy; }
    void comeBy();
    /// Below the balloon and up before it, to be given what it dreams of.
    void comeClose();
    void receive();
    /// Off with its toy, in the way of that toy.
    void playAway(size_t toy);
};

/// A toy or a sweet that the child hands to whoever longs for it. A touch is enough for small fingers.
class Present : public Drag {
public:
    COMPONENT(Present, Drag)
    void released() override;
};

/// The balloon with its pilot. Each tap sends it to the other lane.
class SpaceAdventurePlayer : public Component {
public:
    COMPONENT(SpaceAdventurePlayer, Component, treatSender, toyDropPos, bumped, tug)
    Picture wantedToy;  ///< what it collects
    Ref<TreatSender> treatSender;
    Ref<Object> toyDropPos;
    Ref<Sprite> bumped;  ///< what has bumped into it and bounces off
    Ref<Object> tug;     ///< the rocket that tows it for a while
    Vec2 defaultPos;     ///< the upper lane
    int candyCounter = 0;
    float fillAmount = 0;
    bool moveDownBalloon = true;    ///< what the next tap does
    std::vector<Ref<Sprite>> toys;  ///< in the basket, and then in the child's hand
    bool isHandingOver = false;

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// On the ground of the last world.
    Tween land();
    /// The toy that it collects, and all sweets.
    bool likes(const Picture& treat) const;

private:
    void changeLane();
    void floatUpAndDown();
    void catchCandy(Ref<Object> item);
    void catchToy(Ref<Object> item);
    void bumpInto(Ref<Object> item);
    Routine beTowed();
    void bounceOff(Ref<Object> item);
    void onCorrectToyCollide(Ref<Object> item, bool updateScore);
    void updateBar();
    void load(const Picture& picture);
    void fulfilDreams();
    Routine handOver(Ref<Dreamer> dreamer);

    Tween flight;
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

/// Ten toys fill the bar, two for each who dreams of one; then the sweets are counted and handed out.
class SceneManagerSpaceAdventure : public MiniGameManager {
public:
    MANAGER(SceneManagerSpaceAdventure, MiniGameManager, progressBarFillImage, numbersOfToysToCollect, starParent, completePanel,
            candyCount, characters, candyCounterText, sweetsWon, audioClips, bars, journey, loaded, gifts, dreamers, lifting,
            treat, table)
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
    Ref<Object> lifting;  ///< a balloon for each who has had a sweet
    Ref<Object> treat;    ///< one for each friend, of all that was caught,
    Vec2 table;           ///< in a row around this place
    Ref<Journey> journey;
    Ref<Sprite> loaded;              ///< a caught toy in the basket
    std::vector<Ref<Sprite>> gifts;  ///< the same toys at the end, one with each dreamer
    Ref<Animator> selectedCharacterAnimator;
    std::vector<Ref<Object>> hungry;  ///< friends who have had no sweet yet
    bool isGameComplete = false;      ///< the sweets are being counted
    bool isComplete = false;

    void started() override;
    void onGameComplete();
    void countSweets(int count);
    /// Who longs for what the child has in its hand, the nearest one.
    Ref<Object> receiverNear(Vec2 place) const;
    void receive(Ref<Object> receiver, Ref<Present> present);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine gameComplete();
    Routine handOutSweets();
    void lift(Ref<Object> one);
    Call sweetsSeen;
};

}  // namespace space_adventure
