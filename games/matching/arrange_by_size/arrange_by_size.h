#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace arrange_by_size {

/// A dish for a fruit of its size. It shows the fruit that lies there, or its shadow.
class Dish : public Drop {
public:
    COMPONENT(Dish, Drop)
    Ref<Sprite> sprite;
    Vec2 scale;
    Picture fruit;  ///< what belongs here

    void created() override;
    void started() override;
    void show(const Picture& picture);
    void clear() { sprite->setOn(false); }
    void fill(Ref<Drag> item);
};

/// A fruit in one of four sizes.
class Fruit : public Drag {
public:
    COMPONENT(Fruit, Drag)
    Ref<Sprite> sprite;

    void created() override;
    void released() override;
    void onCompleteDrag();
    void setDefaultPos() { homePlace = position(); }
    void resetPos() { setPosition(homePlace); }
    void setTouchable(bool isTouchable) { setCollider(isTouchable); }
    bool fits(const Dish& dish) const;
};

/// Three shelves with four dishes each, from small to large.
class ArrangeBySizeGame : public MiniGameManager {
public:
    MANAGER(ArrangeBySizeGame, MiniGameManager, fruitPictures, fruitShadows, fruits, firstDropLine, secondDropLine, thirdDropLine,
            lights, characters, gameElementCount, cheerKidSound, balloonPopSound, scale)
    using Row = std::vector<Ref<Dish>>;
    std::vector<Picture> fruitPictures, fruitShadows;
    std::vector<Ref<Fruit>> fruits;
    std::vector<int> selectedFruitIndex;  ///< the fruits that are still to be arranged
    Row firstDropLine, secondDropLine, thirdDropLine;
    Row chosenRow;                        ///< where the fruit of this round belongs
    std::vector<Ref<Sprite>> lights;      ///< one for each shelf
    std::vector<Ref<Object>> characters;  ///< one of them comes for the fruit in the end
    int gameElementCount = 4;
    AudioClip cheerKidSound, balloonPopSound;
    std::vector<AudioClip> scale;  ///< what a full shelf sings, from its largest fruit to its smallest

    void started() override;
    int fruitIndexSelect();
    void dropComplete();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    void resetGame();
    Routine activateDragItem(int chosen);
    void chooseRow(const Picture& fruit);
    Routine sing(Row row);
    void welcomeGuest();
};

}  // namespace arrange_by_size
