#pragma once
#include <deque>

#include "core/game_frame/counting_basket.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace gold_mine {

/// A kind of find.
struct FindKind {
    RECORD(FindKind, picture, weight, isTreasure)
    Picture picture;
    float weight = 1;
    bool isTreasure = true;  ///< stones are none
};

/// Something in the earth: a find, or a rat.
class MineFind : public Component {
public:
    COMPONENT(MineFind, Component, isRat)
    bool isRat = false;
    int kind = 0;
    float weight = 1;  ///< with its size
    Vec2 spot;         ///< where it lay
};

/// Brings in whatever it touches first.
class GoldMineHook : public Component {
public:
    COMPONENT(GoldMineHook, Component)
    void contactBegan(Collider& other) override;
};

/// Makes the mine darker when it is put out.
class GoldMineLantern : public Component {
public:
    COMPONENT(GoldMineLantern, Component, lit, off)
    Picture lit, off;
    bool tap = false;  ///< put out
    void pressed() override;
    void light(bool isLit);
};

/// A wheel of a cart, which turns while that rolls.
class WheelRotate : public Component {
public:
    COMPONENT(WheelRotate, Component)
    void frame() override;

private:
    float last = 0;
};

/// Tuvo's hook swings below his cart, and each press shoots it. What it brings counts, unless a rat takes it away again.
class SceneManagerGoldMine : public MiniGameManager {
public:
    MANAGER(SceneManagerGoldMine, MiniGameManager, introCart, iris, firstbackGround, secondbackground, fillbar_obj, fillbar,
            main_cart_tuvo, rope, firstcartPos, secondcartPos, finds, objSize, trans1, trans2, trans3, trans4, findPrefab,
            ratprfab, cartMain, cart2ndBogy, partSeconds, popUp, baskets, star, filledStar, pop_up_Tuvo, dark_Overlay, lanterns,
            pointer, rope_sound, collied_Sound, jump_Sound, drop_Sound, cart_Sound, rat_sounds, rat_escape_sound, hello_Sound,
            cart_clash_sound, tuvo_happy_sound, tuvo_sad_sound, groan, clock_sound, light_sound)
    // ---- The opening
    Ref<Object> introCart, iris, firstbackGround, secondbackground;

    // ---- The train
    Ref<Object> cartMain, cart2ndBogy;
    Ref<Figure> main_cart_tuvo;
    Ref<Rope> rope;
    std::vector<Ref<Object>> firstcartPos, secondcartPos;  ///< where finds lie in the two cars

    // ---- The mine
    std::vector<FindKind> finds;  ///< gold, diamond, stone, and five of which each play has two
    std::vector<float> objSize;
    std::vector<Vec2> trans1, trans2, trans3, trans4;  ///< spots; 2 and 3 belong together, and 1 and 4
    Ref<Object> findPrefab, ratprfab;
    Ref<Visual> dark_Overlay;
    std::vector<Ref<GoldMineLantern>> lanterns;

    // ---- The clock and the end
    Ref<Object> fillbar_obj;
    Ref<Sprite> fillbar;
    float partSeconds = 45;
    Ref<Object> popUp;
    std::vector<Ref<CountingBasket>> baskets;  ///< for gold, diamonds and the two others
    std::vector<Ref<Sprite>> star;
    Picture filledStar;
    Ref<Figure> pop_up_Tuvo;
    Ref<Object> pointer;  ///< the hand that asks for a press

    AudioClip rope_sound, collied_Sound, jump_Sound, drop_Sound, cart_Sound, rat_sounds, rat_escape_sound, hello_Sound,
        cart_clash_sound, tuvo_happy_sound, tuvo_sad_sound, groan, clock_sound, light_sound;

    bool ishookMoving = true;  ///< it cannot be shot
    bool collied = true;       ///< it is bringing something, or resting
    bool isLanternTap = false;
    bool firstpartComplete = false;
    int latern_tap_count = 0;
    std::vector<int> counts;             ///< of each kind, over both parts
    std::vector<Ref<MineFind>> cartObj;  ///< what this part has brought, the oldest first

    void started() override;
    void frame() override;
    void Collision_Obj(Ref<MineFind> thing);
    void Check_darkness();
    /// All that counts for the stars.
    int total() const;

private:
    Routine opening();
    Routine rollIn();
    Routine dropClock();
    void InstantiateCollectableobject();
    Vec2 spread(Vec2 spot) const;
    void grow(Vec2 spot);
    void replace(Vec2 spot);
    Routine InstantiateRat(Vec2 spot);
    Routine shoot();
    Routine reel(Ref<MineFind> thing);
    Routine RatExit(Ref<MineFind> rat);
    void steal(float x);
    void CheckTimeAndStarTransition();
    void endPart();
    Routine SecondPartStart();
    Routine GameEnd();
    Routine comeOut();
    Routine Show_PopUp();
    Vec2 endOfShot() const;
    float left() const { return fillbar->fill; }

    std::vector<int> kinds;  ///< of this play
    RoutineHandle shot;
    bool progress = false;  ///< the clock runs
    bool wasWarned = false;
    float rest = 0;
};

}  // namespace gold_mine
