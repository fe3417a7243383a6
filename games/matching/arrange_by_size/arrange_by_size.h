#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace arrange_by_size {

/// A dish for a fruit of its size. It shows the fruit that lies there, or its shadow.
class Dish : public Drop {
public:
    COMPONENT(Dish, Drop)
    Ref<Sprite> sprite;
    Picture fruit;  ///< what belongs here

    void created() override;
    void show(const Picture& picture);
    void clear() { sprite->setOn(false); }
    void fill(Ref<Drag> item);
};

/// A fruit in one of four sizes.
class Fruit : public Belonging<Dish> {
public:
    COMPONENT(Fruit, Belonging<Dish>)
    Ref<Sprite> sprite;

    void created() override;

protected:
    bool fits(const Dish& dish) const override;
    void placed(Ref<Dish> dish) override;
    Vec2 reach() const override { return {1, 1}; }
};

/// Four dishes, from small to large.
class Shelf : public Component {
public:
    COMPONENT(Shelf, Component, dishes, light)
    std::vector<Ref<Dish>> dishes;
    Ref<Sprite> light;

    /// All of it belongs there.
    void show(const Picture& fruit);
    void clear();
    /// From the largest fruit to the smallest.
    Routine sing(std::vector<AudioClip> scale);
};

/// Three shelves, a fruit in four sizes for each.
class ArrangeBySizeGame : public MiniGameManager {
public:
    MANAGER(ArrangeBySizeGame, MiniGameManager, fruitPictures, fruitShadows, fruits, fruitPlaces, shelves, guests, guestPlace,
            cheerSound, popSound, biteSound, scale)
    std::vector<Picture> fruitPictures, fruitShadows;
    std::vector<Ref<Fruit>> fruits;        ///< from small to large, like the dishes
    std::vector<Ref<Object>> fruitPlaces;  ///< where they lie, in another order each time
    std::vector<int> waiting;              ///< the kinds that are still to be arranged
    std::vector<Ref<Shelf>> shelves;
    Ref<Shelf> chosen;                ///< where the fruit of this round belongs
    std::vector<Ref<Object>> guests;  ///< one of them comes for the fruit in the end
    Ref<Object> guestPlace;
    AudioClip cheerSound, popSound, biteSound;
    std::vector<AudioClip> scale;  ///< what a full shelf sings

    void started() override;
    void dropComplete();

private:
    Routine story();
    Routine deal();
    void layOut();
    int takeNext();
    void choose(const Picture& fruit);
    Routine welcomeGuest();
};

}  // namespace arrange_by_size
