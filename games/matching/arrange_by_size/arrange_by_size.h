#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace arrange_by_size {

/// A dish for a fruit of its size. It shows the fruit that lies there, or its shadow.
class Dish : public Drop {
public:
    COMPONENT(Dish, Drop)
    Ref<Sprite> spriteRenderer;
    Vec2 scale;
    Picture fruit;  ///< what belongs here

    void created() override;
    void started() override;
    void show(const Picture& picture);
    void clear() { spriteRenderer->setOn(false); }
    void fill(Ref<Drag> item);
};

/// A fruit in one of four sizes.
class Fruit : public Drag {
public:
    COMPONENT(Fruit, Drag)
    Ref<Sprite> spriteRenderer;

    void created() override;
    void released() override;
    void onCompleteDrag();
    void setDefaultPos() { defaultPosition = position(); }
    void resetPos() { setPosition(defaultPosition); }
    void setTouchable(bool isTouchable) { setCollider(isTouchable); }
    bool fits(const Dish& dish) const;
};

/// Somebody who has eaten, or has come along. In the end the child seats them by their sizes, too.
class Passenger : public Drag {
public:
    COMPONENT(Passenger, Drag)
    Ref<Dish> seat;
    void released() override;
};

/// A cart with four plates, from small to large. It is filled with another fruit at each of three places, and whoever waits there
/// gets it from the child and comes along. In the end they all ride home on the plates.
class SceneManagerArrangeBySize : public MiniGameManager {
public:
    MANAGER(SceneManagerArrangeBySize, MiniGameManager, allFruitSprite, allFruitShadow, allDragItems, firstDropLine,
            secondDropLine, thirdDropLine, world, cart, plates, wheels, pusher, guests, gifts, passengers, bite, gameElementCount,
            cheerKidSound, balloonPopSound, rolling, scale)
    using Row = std::vector<Ref<Dish>>;
    std::vector<Picture> allFruitSprite, allFruitShadow;
    std::vector<Ref<Fruit>> allDragItems;
    std::vector<int> selectedFruitIndex;  ///< the fruits that are still to be arranged
    Row firstDropLine, secondDropLine, thirdDropLine;
    Row chosenRow;      ///< where the fruit of this round belongs
    Ref<Object> world;  ///< rolls past the cart, place by place
    Ref<Object> cart, plates, pusher;
    std::vector<Ref<Object>> wheels;
    std::vector<Ref<Object>> guests;         ///< who waits at each of the places
    std::vector<Ref<Object>> gifts;          ///< with which they adorn the cart
    std::vector<Ref<Passenger>> passengers;  ///< from the smallest to the largest, hidden until the end
    Ref<Object> bite;                        ///< a fruit that has come alive
    int gameElementCount = 4;
    AudioClip cheerKidSound, balloonPopSound, rolling;
    std::vector<AudioClip> scale;  ///< what a full row sings, from its largest fruit to its smallest

    void started() override;
    int fruitIndexSelect();
    void dropComplete();
    /// One of them sits on its plate.
    void seated();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    void resetGame();
    Routine activateDragItem(int chosen);
    void chooseRow(const Picture& fruit);
    Routine goOn();
    Routine sing();
    void singNote(Ref<Object> singer);
    Routine pileUp();
    Routine crawl();
    Routine grow();
    Routine feed();
    Routine eat(Ref<Object> fruit);
    std::vector<Ref<Object>> living;  ///< the fruits of a full row
    Ref<Object> eater;                ///< the guest who stands on the cart for them
    float eaten = 0, served = 0;      ///< by their sizes
    Vec2 hungrySize;
    void ridersJumpUp();
    void ridersJumpDown();
    std::vector<Ref<Object>> riders;  ///< guests who have eaten, each behind the plate of its size
    Tween rollTo(int place, float lasts = 1.2f);
    Routine callPassengers();
    Routine rideHome();
};

}  // namespace arrange_by_size
