#include "world/wish.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "world/creature.h"
#include "world/region_play.h"

namespace {

/// An animal where the town's street is bare.
struct Wishes : InWorld {
    Wishes() : InWorld("citygame") {
        look({x, 0});
        cow = copyAt(objectTemplate("world/animal"), {x, -3})->get<Animal>();
        game.wait(1);
    }
    Ref<Wish> think(Ref<Object> who) {
        auto wish = copyAt(objectTemplate("world/wish"), who->position() + Vec2{0.6f, 2}, who)->get<Wish>();
        wish->foods = {objectTemplate("world/food/carrot")};
        wish->onGranted.add(wish.get(), [this] { granted++; });
        wish->pause = {0.5f, 0.5f};
        game.waitFor([&] { return wish->isThinking(); });
        return wish;
    }
    Ref<Movable> food(const std::string& name) {
        auto made = copyAt(objectTemplate("world/food/" + name), {x + 4, -3})->get<Movable>();
        game.wait(0.1f);
        return made;
    }
    std::string mood(const Ref<Object>& who) const { return who->get<Animator>()->state(); }
    static constexpr float x = 202;
    int granted = 0;
    Ref<Animal> cow;
};

}  // namespace

TEST_F(Wishes, OnlyTheMealThatWasWishedForLeadsToSomething) {
    auto wish = think(&cow->object());
    game.drag(food("apple"), cow->middle());
    game.wait(2);
    EXPECT_EQ(mood(&cow->object()), "sad");
    EXPECT_TRUE(wish->isThinking()) << "of the same";
    EXPECT_EQ(granted, 0);
    wish->pause = {9, 9};
    game.drag(food("carrot"), wish->position() + Vec2{0.8f, 0.8f});
    game.wait(0.5f);
    cow->lift();  // carried off with a full mouth
    game.wait(1.5f);
    cow->lieAt({x, -3});
    EXPECT_FALSE(wish->isThinking());
    EXPECT_EQ(granted, 1);
}

TEST_F(Wishes, AShopkeeperEatsWithoutBeingCarried) {
    auto bunny = copyAt(objectTemplate("core/people/person"), {x - 4, -2});
    bunny->add<Box>()->size = Vec2{2, 4};
    bunny->add<Keeper>();
    think(bunny);
    auto carrot = food("carrot");
    game.drag(carrot, bunny->position() + Vec2{0, 1});
    game.wait(0.9f);
    auto apple = food("apple");
    game.drag(apple, bunny->position() + Vec2{0, 1});
    game.wait(2.4f);
    EXPECT_FALSE(carrot);
    EXPECT_TRUE(apple) << "one meal for each wish";
    EXPECT_EQ(mood(bunny), "happy");
    EXPECT_EQ(granted, 0) << "first he is glad";
    game.wait(1);
    EXPECT_EQ(granted, 1);
}
