#pragma once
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
    RECORD(FindKind, picture, head, weight, isTreasure)
    Picture picture;
    Vec2 head;  ///< where it wears a crown
    float weight = 1;
    bool isTreasure = true;  ///< stones are none
};

/// Something in the earth: a find, a rat, or a friend in a block of amber.
class MineFind : public Component {
public:
    COMPONENT(MineFind, Component, isRat, isFriend, weight)
    bool isRat = false, isFriend = false;
    int kind = 0;
    float weight = 1;  ///< with its size
    Vec2 spot;         ///< where it lay
    int knocks = 0;    ///< on a stone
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

/// Tuvo's hook swings below his cart, and each press shoots it, at what the finger touches or else where it swings. What it
/// brings counts, unless a rat takes it away again. Somebody in the train always wishes for one of the treasures, and gets
/// the crown that it wears. In the second part the hook is a magnet, and brings two at a time. Who sleeps in a stone wakes up
/// when the child knocks, and helps later. A finger that moves up to the cart pulls at the rope. A full cart ends each of the two
/// parts, or the end of patience, and then something giant is lifted: a friend, who comes along, and the largest diamond of all.
class SceneManagerGoldMine : public MiniGameManager {
public:
    MANAGER(SceneManagerGoldMine, MiniGameManager, introCart, iris, firstBackGround, secondBackground, mainCartTuvo, rope, magnet,
            firstCartPos, secondCartPos, finds, objSize, spots1, spots2, spots3, spots4, findPrefab, ratPrefab, friendInAmber,
            giantFind, littleFriends, hollow, fossils, crown, sleepers, crack, passenger, frontCar, riders, prize, cartMain,
            cart2ndBogie, partSeconds, popUp, fountain, baskets, star, filledStar, popUpTuvo, darkOverlay, lanterns, ropeSound,
            collisionSound, jumpSound, dropSound, cartSound, ratSounds, ratEscapeSound, helloSound, cartClashSound,
            tuvoHappySound, tuvoSadSound, groan, crackSound, laughSound, lightSound)
    // ---- The opening
    Ref<Object> introCart, iris, firstBackGround, secondBackground;

    // ---- The train
    Ref<Object> cartMain, cart2ndBogie;
    Ref<Figure> mainCartTuvo;
    Ref<Rope> rope;
    Ref<Object> magnet;  ///< in place of the hook's claw in the second part: whatever lies nearest comes along
    std::vector<Ref<Object>> firstCartPos, secondCartPos;  ///< where finds lie in the two cars, one each
    Ref<Figure> passenger;                                 ///< the friend, in the second car
    Ref<Object> frontCar;
    std::vector<Ref<Figure>> riders;  ///< the little friends, in the front car

    // ---- The mine
    std::vector<FindKind> finds;  ///< gold, diamond, stone, and five of which each play has two
    std::vector<float> objSize;
    std::vector<Vec2> spots1, spots2, spots3, spots4;  ///< spots; 2 and 3 belong together, and 1 and 4
    Ref<Object> findPrefab, ratPrefab;
    Ref<Object> friendInAmber, giantFind;    ///< the last ones of the two parts
    std::vector<Ref<Object>> littleFriends;  ///< one is found in the middle of each part
    Ref<Object> hollow;                      ///< a template: in which a thing lies, and which stays when it is gone
    std::vector<Ref<Object>> fossils;        ///< deep in the wall of each part, seen when nothing lies before them
    Ref<Object> crown;                       ///< a template: of the treasure that somebody in the train wishes for
    std::vector<Ref<Object>> sleepers;       ///< templates: who sleeps in the stones
    Ref<Object> crack;                       ///< a template: half of a stone that is about to break
    Ref<Visual> darkOverlay;
    std::vector<Ref<GoldMineLantern>> lanterns;

    // ---- The end
    float partSeconds = 45;  ///< until a part ends though the cart is not full
    Ref<Object> popUp;
    Ref<Object> prize;                         ///< the giant diamond, outside: with each touch it gives a star
    Ref<Object> fountain;                      ///< of treasure, out of the cart
    std::vector<Ref<CountingBasket>> baskets;  ///< for gold, diamonds and the two others
    std::vector<Ref<Sprite>> star;
    Picture filledStar;
    Ref<Figure> popUpTuvo;

    AudioClip ropeSound, collisionSound, jumpSound, dropSound, cartSound, ratSounds, ratEscapeSound, helloSound, cartClashSound,
        tuvoHappySound, tuvoSadSound, groan, crackSound, laughSound, lightSound;

    bool isHookMoving = true;  ///< it cannot be shot
    bool collided = true;      ///< it is bringing something, or resting
    bool isLanternTap = false;
    bool firstPartComplete = false;
    bool isGiantFound = false;
    int lanternTapCount = 0;
    std::vector<int> counts;             ///< of each kind, over both parts
    std::vector<Ref<MineFind>> cartObj;  ///< what this part has brought, the oldest first

    void started() override;
    void frame() override;
    /// All that lies in the mine. To begin with, there is a single treasure below the hook.
    void unearth();
    void objectCollision(Ref<MineFind> thing);
    void checkDarkness();
    /// All that counts for the stars.
    int total() const;
    bool isStone(Ref<MineFind> thing) const;
    /// The part is being played; between them nothing is put out or caught.
    bool isMining() const { return isPartRunning; }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine opening();
    Routine rollIn();
    void beginPart();
    void bury(const std::vector<Vec2>& spots);
    Vec2 spread(Vec2 spot) const;
    void grow(Vec2 spot, int kind);
    void replace(Vec2 spot);
    Routine instantiateRat(Vec2 spot);
    Routine shoot();
    void pull();
    void haul();
    void grip();
    void jerk();
    Ref<MineFind> attract(const MineFind& first);
    Routine stow(Ref<MineFind> thing);
    void hideFriend(Vec2 spot);
    Ref<Figure> seatOfFriend() const;
    Routine reel(Ref<MineFind> thing);
    void knock(Ref<MineFind> stone);
    Routine strike(Ref<MineFind> stone);
    void wake(Ref<MineFind> stone);
    void callHelpers();
    Routine free(Ref<MineFind> amber);
    Routine ratExit(Ref<MineFind> rat);
    void steal(float x);
    void checkTimeAndStarTransition();
    void endPart();
    Routine secondPartStart();
    Routine findGiant();
    Routine couple();
    Routine gameEnd();
    Routine comeOut();
    Routine showPopUp();
    Routine giveStars();
    Ref<MineFind> touched() const;
    Vec2 endOfShot() const;
    float partShare() const;
    Ref<Object> freePlace() const;

    void callOut();
    void makeWish();
    void grant();
    Ref<Figure> wisher() const;
    Ref<MineFind> wished;
    Ref<Object> wishedCrown;
    int lastWish = -1;  ///< a kind
    std::vector<Ref<Object>> hollows;
    std::vector<int> kinds;            ///< of treasure, in this play
    std::vector<Ref<Object>> helpers;  ///< woken in this part
    size_t woken = 0;
    Ref<MineFind> giant;
    RoutineHandle shot;
    float reeling = 0;      ///< seconds until what hangs on the hook is here
    float load = 1;         ///< its weight
    bool isHauled = false;  ///< by the finger
    float held = 0;         ///< so near the giant comes with this pull, and no nearer
    bool isUnearthed = false;
    bool isFriendHidden = false;  ///< the little one of this part
    bool isPartRunning = false;
    float partTime = 0;  ///< seconds of it
};

}  // namespace gold_mine
