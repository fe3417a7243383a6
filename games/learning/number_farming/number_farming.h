#pragma once
#include <array>

#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/figure.h"
#include "games/learning/number_farming/field.h"

namespace number_farming {

using TractorCharactor_NumberFarming = Onlooker;

/// Three thoughts in a row, in a cloud above who has them: one to three fruits of one kind, of the other, and of the first again.
/// Each fruit that comes is ticked off.
class ThoughtSeries : public Component {
public:
    COMPONENT(ThoughtSeries, Component, cloud, ticked, least, most, pause)
    Ref<Sprite> cloud;
    Picture ticked;  ///< on what has come
    std::vector<Ref<Object>> thickSprit;
    int least = 1, most = 3;   ///< fruits in a thought
    float pause = 0.3f;        ///< seconds from the last fruit to the next thought
    int id = noKind;           ///< what is thought of now
    int count = 0, check = 0;  ///< how many, and how many have come
    int thoughtCount = 0;      ///< thoughts so far
    Event<> onThought, onMet;  ///< a new one begins; all three have been met

    void begin();
    bool isWaiting() const { return object().isShown() && check < count; }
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

class Cart_NumberFarming : public Load {
public:
    COMPONENT(Cart_NumberFarming, Load, thoughts)
    Ref<ThoughtSeries> thoughts;
    bool isUnloading = false;

    bool takes(const Crop& crop) const override;
    void add(Ref<Crop> crop) override;
    /// Hands out the next fruit; when it is empty the truck drives off.
    void FruitTakeUp();
};

/// One of those who want to go to the fields.
class Character_NumberFraming : public Component {
public:
    COMPONENT(Character_NumberFraming, Component, playerNo, durection, pos1, pos2, tapAudio)
    int playerNo = 0;
    float durection = 4;     ///< seconds of the walk to the fields
    Ref<Object> pos1, pos2;  ///< in the fields, and beside the truck
    AudioClip tapAudio;
    Ref<Cart_NumberFarming> cartScript;
    bool isTaped = false;  ///< chosen, and has arrived

    void pressed() override;
    void act(const std::string& state) const { object().child(0)->get<Animator>()->play(state); }
    void think();
    void watch(Ref<Object> tool) const { object().child(0)->get<Figure>()->lookAt(tool); }
    /// The cart is full: off to the truck.
    Routine leave();

private:
    Routine walkToField();
};

class CameraController_NumberFarmingra : public Component {
public:
    COMPONENT(CameraController_NumberFarmingra, Component, farmPos)
    std::vector<Ref<Object>> farmPos;  ///< its stops
    int count = 0;
    void CharacterFollow(float seconds);
};

class FruitCollection_NumberFarming : public Load {
public:
    COMPONENT(FruitCollection_NumberFarming, Load, thoughts, transformPos, duraction, truckWheel, smokePartical, body)
    Ref<ThoughtSeries> thoughts;
    std::vector<Ref<Object>> transformPos;  ///< its stops,
    std::vector<float> duraction;           ///< and the seconds to each of them
    std::vector<Ref<Object>> truckWheel;
    Ref<Object> smokePartical;
    Ref<Animator> body;
    int gotoPos = 0;  ///< the next stop
    bool isDriving = false;

    void started() override;
    void pressed() override;
    bool takes(const Crop& crop) const override;
    void add(Ref<Crop> crop) override;
    void VaicalMove();
    /// At the market: the next fruit, or the end.
    void FruitTakeUp();

private:
    void arrive();
};

/// An orchard in one of three layouts.
class MultipalFarm_NumberFarming : public Component {
public:
    COMPONENT(MultipalFarm_NumberFarming, Component, farm)
    std::vector<Ref<Object>> farm;
    int rand = 0;  ///< the layout
    void Initialize();
    std::vector<Ref<Crop>> crops() const { return object().allBelow<Crop>(); }

private:
    void plant(const std::vector<Ref<GrowingPlace>>& places);
};

class ShellBox_NumberFarming : public Load {
public:
    COMPONENT(ShellBox_NumberFarming, Load, spr)
    int id = noKind;
    Ref<Sprite> spr;  ///< says what belongs in here
    bool takes(const Crop& crop) const override { return crop.truckLoded && crop.id == id; }
    void add(Ref<Crop> crop) override;
};

class Processbar_NumberFarm : public Component {
public:
    COMPONENT(Processbar_NumberFarm, Component, bar, barlength, smileCoinrSprit, coin, coinJump, shine)
    Ref<Object> bar;
    float barlength = 0.6f;  ///< its height when all is sold
    float fillamount = 0;    ///< what each fruit adds
    float tempfill = 0;
    Ref<Sprite> smileCoinrSprit;
    Ref<Object> coin, coinJump, shine;

    void ProcessScrollBar();

private:
    Routine celebrate();
    bool isFull = false;
};

/// A day on the farm: hoe, sow, water and pick, fill the cart and the truck, and sell it all at the market.
class SceneManager_NumberFarming : public MiniGameManager {
public:
    MANAGER(SceneManager_NumberFarming, MiniGameManager, cam, farmingPanal, panalPos, icon, buttonEnabaledImg, farmItems,
            farmToolPos1, farmToolPos2, fruites, fruitSprite, vages, characters, tractorChar, cart, plant1, plant2, orchards,
            box1, box2, truck, progressBar)
    Ref<CameraController_NumberFarmingra> cam;
    Ref<Object> farmingPanal;
    std::vector<float> panalPos;                       ///< heights of the panel: shown, hidden
    std::vector<Ref<Object>> icon, buttonEnabaledImg;  ///< the tools on the panel, and what covers them until it is their turn
    std::vector<Ref<FarmTool_NumberFarming>> farmItems;
    float farmToolPos1 = 0, farmToolPos2 = 0;  ///< heights of a tool that is offered, and of the last one when it is done
    std::vector<Ref<Object>> fruites;          ///< one of each kind
    std::vector<Picture> fruitSprite;
    std::vector<Ref<Object>> vages;
    std::vector<Ref<Character_NumberFraming>> characters;
    std::vector<Ref<TractorCharactor_NumberFarming>> tractorChar;
    Ref<Cart_NumberFarming> cart;
    Ref<PlantingArea_NumberFarming> plant1, plant2;
    std::vector<Ref<MultipalFarm_NumberFarming>> orchards;
    Ref<ShellBox_NumberFarming> box1, box2;
    Ref<FruitCollection_NumberFarming> truck;
    Ref<Processbar_NumberFarm> progressBar;

    Ref<Character_NumberFraming> character;  ///< the one that was chosen
    Ref<Animator> tractorAnimChar;           ///< who drives the truck
    int toolCount = 0;                       ///< the tool that is offered
    int spawnFood1 = 0, spawnFood2 = 0;      ///< the two kinds of fruit

    void started() override;
    void RaferanceAccepter(Ref<Character_NumberFraming> chosen, float camTiming, int num);
    void PanalUpDown(bool up);
    void FarmToolUpDown(bool up);
    void OnGameEnd() { GameOver(); }
    Picture pictureOf(int kind) const { return fruitSprite.at(kind); }
    std::string mistakeInScene() const override;

private:
    void SpawnfruitIndex();
    void TractorCharacterChoose(int val);
    void offerTool();
    HelpingHand::Move nextMove() override;
    HelpingHand::Move wayOf(const std::vector<Ref<Crop>>& crops, int kind, Ref<Object> to) const;
    Ref<Character_NumberFraming> invited;  ///< the hand points at this one
};

}  // namespace number_farming
