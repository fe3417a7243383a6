#pragma once
#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/move_object.h"
#include "engine/animator.h"
#include "engine/group.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace space_adventure {

/// A toy or a sweet that flies past on two lanes: its child is what is seen and caught.
class FlyingTreat : public Component {
public:
    COMPONENT(FlyingTreat, Component)
    void started() override;
    void frame() override;

private:
    void hurryAway();
};

/// Sends toys one by one, and after six of them a handful of sweets.
class TreatSender : public Component {
public:
    COMPONENT(TreatSender, Component, treatTemplate, toyPictures, sweetPictures, lanes, waitTime)
    Ref<Object> treatTemplate;
    std::vector<Picture> toyPictures;
    std::vector<Picture> sweetPictures;
    std::vector<Vec2> lanes{{15, 2.5f}, {15, -2.5f}};
    float waitTime = 2;
    int toysInRow = 0;

    void started() override;
    void makeTreat(Vec2 lane, const Picture& picture);

private:
    Routine send();
};

/// The balloon with its pilot. Each tap sends it to the other lane.
class Balloon : public Component {
public:
    COMPONENT(Balloon, Component, wanted, treatSender, basket, bouncedToy)
    Ref<Sprite> wanted;  ///< what it collects
    Ref<TreatSender> treatSender;
    Ref<Object> basket;
    Ref<Sprite> bouncedToy;  ///< what has bumped into it and bounces off
    Vec2 startPlace;         ///< the upper lane
    int sweets = 0;
    std::vector<Ref<Sprite>> toys;  ///< seen in the basket, which has room for five
    float progress = 0;
    bool isUp = true;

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
    void catchSweet(Ref<Object> item);
    void catchToy(Ref<Object> item);
    void bumpInto(Ref<Object> item);
    void bounceOff(Ref<Object> item);
    void takeIn(Ref<Object> item, std::function<void()> then);
    void addProgress();
    void load();
    void spill();

    Tween flight;
};

/// Ten toys of one kind fill the bar; then the sweets are counted.
class SpaceAdventureGame : public MiniGameManager {
public:
    MANAGER(SpaceAdventureGame, MiniGameManager, bar, space, ground, countingBasket, flyers, sweetsText, wrongSound, sweetSound,
            tapSound, rightSound, wantedOnBar, bars, skies, loaded, gifts)
    Ref<Sprite> bar;
    Ref<Object> space, ground;
    Ref<CountingBasket> countingBasket;
    std::vector<Ref<Object>> flyers;  ///< one of them flies
    Ref<Text> sweetsText;
    AudioClip wrongSound, sweetSound, tapSound, rightSound;
    Ref<Sprite> wantedOnBar;  ///< the toy to collect, beside the bar
    Ref<Object> bars;
    std::vector<Ref<Group>> skies;   ///< the first is seen when the flight begins
    Ref<Sprite> loaded;              ///< a caught toy in the basket
    std::vector<Ref<Sprite>> gifts;  ///< toys in the hands of those who wait at the end
    Ref<Animator> flyer;
    bool isComplete = false;
    Event<> onComplete;

    void started() override;
    Routine finish();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine changeSkies();
};

}  // namespace space_adventure
