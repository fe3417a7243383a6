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
class DestroyCandy : public Component {
public:
    COMPONENT(DestroyCandy, Component, moveObject)
    Ref<MoveObject> moveObject;

    void started() override;
    void frame() override;

private:
    void hurryAway();
};

/// Sends toys one by one, and after six of them a handful of sweets.
class CandyController : public Component {
public:
    COMPONENT(CandyController, Component, CandiePrefab, allCandiesSprite, noResponceSprite, instantiatePosition, waitTime)
    Ref<Object> CandiePrefab;
    std::vector<Picture> allCandiesSprite;  ///< the toys
    std::vector<Picture> noResponceSprite;  ///< the sweets
    std::vector<Vec2> instantiatePosition{{15, 2.5f}, {15, -2.5f}};
    float waitTime = 2;
    int InstantiateCounter = 0;

    void started() override;
    void InstantiateToy(Vec2 lane, const Picture& picture);

private:
    Routine GenarateCandy();
};

/// The balloon with its pilot. Each tap sends it to the other lane.
class SpaceAdventurePlayer : public Component {
public:
    COMPONENT(SpaceAdventurePlayer, Component, selectedToy, candyController, toyDropPos)
    Ref<Sprite> selectedToy;  ///< what it collects
    Ref<CandyController> candyController;
    Ref<Object> toyDropPos;
    Vec2 defaultPos;  ///< the upper lane
    int candyCounter = 0;
    float fillAmount = 0;
    bool moveDownBalloon = true;  ///< what the next tap does

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;
    /// On the ground of the last world.
    Tween land();

private:
    void changeLane();
    void floatUpAndDown();
    void catchCandy(Ref<Object> item);
    void catchToy(Ref<Object> item);
    void bumpInto(Ref<Object> item);
    void OnCorrectToyCollide(Ref<Object> item, bool updateScore);
    void updateBar();
    void load();

    Tween flight;
    size_t toys = 0;  ///< in the basket
};

/// An endless row of things in space. The last one that has left the view joins the row at its other end.
class ParallexParent : public Component {
public:
    COMPONENT(ParallexParent, Component)
    Ref<Object> lastElement;
    float distance = 0;

    void started() override;
    void frame() override;
};

/// Ten toys of one kind fill the bar; then the sweets are counted.
class SceneManagerSpaceAdventure : public MiniGameManager {
public:
    MANAGER(SceneManagerSpaceAdventure, MiniGameManager, progressBarFillImage, numbersOfToysToCollect, starParent, completePanel,
            candyCount, characters, candyCounterText, audioClips, fillbarImage, bars, journey, loaded, gifts)
    Ref<Sprite> progressBarFillImage;
    float numbersOfToysToCollect = 10;
    Ref<Object> starParent, completePanel;
    Ref<CountingBasket> candyCount;
    std::vector<Ref<Object>> characters;  ///< all pets; the one that the child has chosen flies
    Ref<Text> candyCounterText;
    std::vector<AudioClip> audioClips;  ///< a wrong catch, a sweet, a tap, the right toy
    Ref<Sprite> fillbarImage;           ///< the toy to collect, beside the bar
    Ref<Object> bars;
    Ref<Journey> journey;
    Ref<Sprite> loaded;              ///< a caught toy in the basket
    std::vector<Ref<Sprite>> gifts;  ///< toys in the hands of those who wait at the end
    Ref<Animator> selectedCharacterAnimator;
    bool isGameComplete = false;  ///< the sweets are being counted
    bool canGenarateCandies = true;
    bool isComplete = false;
    Event<> OnGamecomplete;

    void started() override;
    void OnGameComplete();

private:
    Routine GameComplete();
};

}  // namespace space_adventure
