#pragma once
#include "core/game_frame/closing_circle.h"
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
    Vec2 spot;         ///< where it lies on a tablet
};

/// Brings in whatever it touches first.
class GoldMineHook : public Component {
public:
    COMPONENT(GoldMineHook, Component)
    /// It may have swung against it before it was shot.
    void contactStays(Collider& other) override;
};

/// Makes the mine darker when it is put out.
class GoldMineLantern : public Component {
public:
    COMPONENT(GoldMineLantern, Component, lit, off)
    Picture lit, off;
    bool isOut = false;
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
class GoldMineGame : public MiniGameManager {
public:
    MANAGER(GoldMineGame, MiniGameManager, introCart, iris, firstBackGround, secondBackground, fillBarObject, fillBar,
            mainCartTuvo, rope, firstCartPlaces, secondCartPlaces, finds, objSize, spots1, spots2, spots3, spots4, findTemplate,
            ratTemplate, cartMain, cart2ndBogie, partSeconds, popUp, baskets, star, filledStar, popUpTuvo, darkOverlay, lanterns,
            pointer, ropeSound, collisionSound, jumpSound, dropSound, cartSound, ratSounds, ratEscapeSound, helloSound,
            cartClashSound, tuvoHappySound, tuvoSadSound, groan, clockSound, lightSound, moveSound)
    // ---- The opening
    Ref<ClosingCircle> iris;
    Ref<Object> introCart, firstBackGround, secondBackground;

    // ---- The train
    Ref<Object> cartMain, cart2ndBogie;
    Ref<Figure> mainCartTuvo;
    Ref<Rope> rope;
    std::vector<Ref<Object>> firstCartPlaces, secondCartPlaces;  ///< where finds lie in the two cars

    // ---- The mine
    std::vector<FindKind> finds;  ///< gold, diamond, stone, and five of which each play has two
    std::vector<float> objSize;
    std::vector<Vec2> spots1, spots2, spots3, spots4;  ///< spots; 2 and 3 belong together, and 1 and 4
    Ref<Object> findTemplate, ratTemplate;
    Ref<Visual> darkOverlay;
    std::vector<Ref<GoldMineLantern>> lanterns;

    // ---- The clock and the end
    Ref<Object> fillBarObject;
    Ref<Sprite> fillBar;
    float partSeconds = 45;
    Ref<Object> popUp;
    std::vector<Ref<CountingBasket>> baskets;  ///< for gold, diamonds and the two others
    std::vector<Ref<Sprite>> star;
    Picture filledStar;
    Ref<Figure> popUpTuvo;
    Ref<Object> pointer;  ///< the hand that asks for a press

    AudioClip ropeSound, collisionSound, jumpSound, dropSound, cartSound, ratSounds, ratEscapeSound, helloSound, cartClashSound,
        tuvoHappySound, tuvoSadSound, groan, clockSound, lightSound, moveSound;

    bool isHookMoving = true;  ///< it cannot be shot
    bool collided = true;      ///< it is bringing something, or resting
    bool isLanternTap = false;
    bool isTravelling = false;  ///< a part is over, and the next one has not begun
    bool firstPartComplete = false;
    int lanternTapCount = 0;
    std::vector<int> counts;             ///< of each kind, over both parts
    std::vector<Ref<MineFind>> cartObj;  ///< what this part has brought, the oldest first

    void started() override;
    void frame() override;
    void objectCollision(Ref<MineFind> thing);
    void checkDarkness();
    /// All that counts for the stars.
    int total() const;

private:
    Routine opening();
    Routine rollIn();
    Routine dropClock();
    void makeCollectableObject();
    Vec2 spread(Vec2 spot) const;
    void grow(Vec2 spot);
    void spreadAnew();
    void replace(Vec2 spot);
    Routine makeRat(Vec2 spot);
    Routine shoot();
    Routine reel(Ref<MineFind> thing);
    Routine ratExit(Ref<MineFind> rat);
    void steal(float x);
    void checkTimeAndStarTransition();
    void endPart();
    Routine secondPartStart();
    Routine gameEnd();
    Routine comeOut();
    Routine showPopUp();
    Vec2 endOfShot() const;
    float left() const { return fillBar->fill; }

    std::vector<int> kinds;  ///< of this play
    RoutineHandle shot;
    bool progress = false;  ///< the clock runs
    bool wasWarned = false;
    float rest = 0;
};

}  // namespace gold_mine
