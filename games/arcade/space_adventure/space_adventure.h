#pragma once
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
    COMPONENT(FlyingTreat, Component, moveObject)
    Ref<MoveObject> moveObject;

    void started() override;
    void frame() override;

private:
    void hurryAway();
};

/// Sends toys one by one, and after six of them a handful of sweets.
class TreatSender : public Component {
public:
    COMPONENT(TreatSender, Component, candyTemplate, toyPictures, sweetPictures, toyPlaces, waitTime)
    Ref<Object> candyTemplate;
    std::vector<Picture> toyPictures;
    std::vector<Picture> sweetPictures;
    std::vector<Vec2> toyPlaces{{15, 2.5f}, {15, -2.5f}};
    float waitTime = 2;
    int instantiateCounter = 0;

    void started() override;
    void makeToy(Vec2 lane, const Picture& picture);

private:
    Routine generateCandy();
};

/// The balloon with its pilot. Each tap sends it to the other lane.
class SpaceAdventurePlayer : public Component {
public:
    COMPONENT(SpaceAdventurePlayer, Component, selectedToy, treatSender, toyDropPlace, bumped)
    Ref<Sprite> selectedToy;  ///< what it collects
    Ref<TreatSender> treatSender;
    Ref<Object> toyDropPlace;
    Ref<Sprite> bumped;  ///< what has bumped into it and bounces off
    Vec2 startPlace;     ///< the upper lane
    int candyCounter = 0;
    float fillAmount = 0;
    bool moveDownBalloon = true;  ///< what the next tap does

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
    void bounceOff(Ref<Object> item);
    void onCorrectToyCollide(Ref<Object> item, bool updateScore);
    void updateBar();
    void load();

    Tween flight;
    size_t toys = 0;  ///< in the basket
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

/// Ten toys of one kind fill the bar; then the sweets are counted.
class SpaceAdventureGame : public MiniGameManager {
public:
    MANAGER(SpaceAdventureGame, MiniGameManager, progressBarFillImage, numbersOfToysToCollect, starParent, completePanel,
            candyCount, characters, candyCounterText, audioClips, fillBarImage, bars, journey, loaded, gifts)
    Ref<Sprite> progressBarFillImage;
    float numbersOfToysToCollect = 10;
    Ref<Object> starParent, completePanel;
    Ref<CountingBasket> candyCount;
    std::vector<Ref<Object>> characters;  ///< one of them flies
    Ref<Text> candyCounterText;
    std::vector<AudioClip> audioClips;  ///< a wrong catch, a sweet, a tap, the right toy
    Ref<Sprite> fillBarImage;           ///< the toy to collect, beside the bar
    Ref<Object> bars;
    Ref<Journey> journey;
    Ref<Sprite> loaded;              ///< a caught toy in the basket
    std::vector<Ref<Sprite>> gifts;  ///< toys in the hands of those who wait at the end
    Ref<Animator> selectedCharacter;
    bool isGameComplete = false;  ///< the sweets are being counted
    bool canGenerateCandies = true;
    bool isComplete = false;
    Event<> onGameCompleted;

    void started() override;
    void onGameComplete();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine gameComplete();
};

}  // namespace space_adventure
