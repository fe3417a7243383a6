#pragma once
#include <array>

#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/figure.h"
#include "games/learning/number_farming/field.h"

namespace number_farming {

/// Three thoughts in a row, in a cloud above who has them: one to three fruits of one kind, of the other, and of the first again.
/// Each fruit that comes is ticked off.
class ThoughtSeries : public Component {
public:
    COMPONENT(ThoughtSeries, Component, cloud, ticked, least, most, pause)
    Ref<Sprite> cloud;
    Picture ticked;  ///< on what has come
    std::vector<Ref<Object>> ticks;
    int least = 1, most = 3;   ///< fruits in a thought
    float pause = 0.3f;        ///< seconds from the last fruit to the next thought
    int id = noKind;           ///< what is thought of now
    int count = 0, met = 0;    ///< how many, and how many have come
    int thoughtCount = 0;      ///< thoughts so far
    Event<> onThought, onMet;  ///< a new one begins; all three have been met

    void begin();
    bool isWaiting() const { return object().isShown() && met < count; }
    bool wants(const Crop& crop) const { return crop.id == id && isWaiting(); }
    /// One has come.
    void tick();

private:
    Routine think();
    Routine goOn();
    void clear();
    void mark(int place);
    std::vector<Ref<Object>> pictures;
};

class Cart : public Load {
public:
    COMPONENT(Cart, Load, thoughts)
    Ref<ThoughtSeries> thoughts;
    bool isUnloading = false;

    bool takes(const Crop& crop) const override;
    void add(Ref<Crop> crop) override;
    /// Hands out the next fruit; when it is empty the truck drives off.
    void handOutNext();
};

/// One of those who want to go to the fields.
class Farmer : public Component {
public:
    COMPONENT(Farmer, Component, index, duration, inFields, besideTruck, laugh)
    int index = 0;
    float duration = 4;  ///< seconds of the walk to the fields
    Ref<Object> inFields, besideTruck;
    AudioClip laugh;
    bool isWalking = false;

    void pressed() override;
    void act(const std::string& state) const { object().child(0)->get<Animator>()->playAnew(state); }
    void think();
    void watch(Ref<Object> tool) const { object().child(0)->get<Figure>()->lookAt(tool); }
    /// The cart is full: off to the truck.
    Routine leave();

private:
    Routine walkToField();
};

class FarmCamera : public Component {
public:
    COMPONENT(FarmCamera, Component, stops)
    std::vector<Ref<Object>> stops;
    int count = 0;
    void goOn(float seconds);
};

class Truck : public Load {
public:
    COMPONENT(Truck, Load, thoughts, stops, duration, wheels, smoke, body)
    Ref<ThoughtSeries> thoughts;
    std::vector<Ref<Object>> stops;
    std::vector<float> duration;  ///< seconds to each of them
    std::vector<Ref<Object>> wheels;
    Ref<Object> smoke;
    Ref<Animator> body;
    int nextStop = 0;
    bool isDriving = false;

    void started() override;
    void pressed() override;
    bool takes(const Crop& crop) const override;
    void add(Ref<Crop> crop) override;
    void drive();
    /// At the market: the next fruit, or the end.
    void handOutNext();

private:
    void arrive();
};

/// An orchard in one of three layouts.
class Orchard : public Component {
public:
    COMPONENT(Orchard, Component, layouts)
    std::vector<Ref<Object>> layouts;
    void grow();
    std::vector<Ref<Crop>> crops() const { return object().allBelow<Crop>(); }

private:
    void plant(const std::vector<Ref<GrowingPlace>>& places, bool isMixed);
};

class SellBox : public Load {
public:
    COMPONENT(SellBox, Load, sprite)
    int id = noKind;
    Ref<Sprite> sprite;  ///< says what belongs in here
    bool takes(const Crop& crop) const override { return crop.wasOnTruck && crop.id == id; }
    void add(Ref<Crop> crop) override;
};

class ProgressBar : public Component {
public:
    COMPONENT(ProgressBar, Component, bar, fullHeight, smile, coin, coinPlace, shine)
    Ref<Object> bar;
    float fullHeight = 0.6f;  ///< its height when all is sold
    float share = 0;          ///< what each fruit adds
    float height = 0;
    Ref<Sprite> smile;
    Ref<Object> coin, coinPlace, shine;

    void advance();

private:
    Routine celebrate();
    bool isFull = false;
};

/// A tool on the panel. Tapped, it lets the real one wave.
class ToolIcon : public Component {
public:
    COMPONENT(ToolIcon, Component, tool)
    Ref<Object> tool;
    void pressed() override;
};

/// A day on the farm: hoe, sow, water and pick, fill the cart and the truck, and sell it all at the market.
class NumberFarmingGame : public MiniGameManager {
public:
    MANAGER(NumberFarmingGame, MiniGameManager, camera, panel, panelHeights, icons, covers, tools, offeredAt, goneTo, fruits,
            fruitPictures, vegetables, farmers, drivers, cart, field1, field2, orchards, box1, box2, truck, progressBar,
            customers, holdingHand)
    Ref<FarmCamera> camera;
    Ref<Object> panel;
    std::vector<float> panelHeights;         ///< heights of the panel: shown, hidden
    std::vector<Ref<Object>> icons, covers;  ///< the tools on the panel, and what covers them until it is their turn
    std::vector<Ref<FarmTool>> tools;
    float offeredAt = 0, goneTo = 0;  ///< heights of a tool that is offered, and of the last one when it is done
    std::vector<Ref<Object>> fruits;  ///< one of each kind
    std::vector<Picture> fruitPictures;
    std::vector<Ref<Object>> vegetables;
    std::vector<Ref<Farmer>> farmers;
    std::vector<Ref<Onlooker>> drivers;
    Ref<Cart> cart;
    Ref<PlantingArea> field1, field2;
    std::vector<Ref<Orchard>> orchards;
    Ref<SellBox> box1, box2;
    Ref<Truck> truck;
    Ref<ProgressBar> progressBar;
    std::vector<Ref<Object>> customers;  ///< come to the stall in the end
    Ref<Object> holdingHand;             ///< for the tools that work as long as a finger stays

    Ref<Farmer> farmer;                 ///< the one that was chosen
    Ref<Animator> driver;               ///< who drives the truck
    int toolIndex = 0;                  ///< the tool that is offered
    int firstKind = 0, secondKind = 0;  ///< the two kinds of fruit

    void started() override;
    void choose(Ref<Farmer> chosen);
    void slidePanel(bool up);
    void toolDone();
    Routine feast();
    Picture pictureOf(int kind) const { return fruitPictures.at(kind); }
    std::string mistakeInScene() const override;

private:
    void chooseKinds();
    void chooseDriver();
    void offerTool();
    HelpingHand::Move nextMove() override;
    Ref<Farmer> invited;  ///< the hand points at this one
};

}  // namespace number_farming
