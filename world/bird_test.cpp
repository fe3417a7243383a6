#include "world/bird.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/play.h"

namespace {

struct Birds : testing::Test {
    Play game{"AppleBaskets"};
    template <class T = Perch>
    static Ref<T> at(Vec2 place) {
        auto object = createObject("Perch");
        object->setPosition(place);
        object->add<Box>();
        return object->add<T>();
    }
    static Ref<Bird> birdOn(const Ref<Perch>& perch) {
        auto bird = copyAt(objectTemplate("world/bird"), perch->position())->get<Bird>();
        bird->putInto(*perch);
        return bird;
    }
};

}  // namespace

TEST_F(Birds, FlyToAFreePerchWhenTheyAreTapped) {
    auto home = at({0, -2}), free = at({6, 1}), taken = at({-6, 1});
    auto bird = birdOn(home);
    birdOn(taken);
    game.tap(bird->middle());
    EXPECT_FALSE(free->isFree()) << "as soon as it is on its way";
    game.wait(2);
    EXPECT_EQ(bird->spot(), free);
    EXPECT_TRUE(home->isFree());
}

/// Whether it was sent off with a flick or carried about and let go right over its own perch.
TEST_F(Birds, DoNotComeStraightBackWhenTheyAreLetGo) {
    auto home = at({0, -2}), free = at({6, 1});
    auto bird = birdOn(home);
    for (bool isFlicked : {true, false}) {
        bird->putInto(*home);
        Vec2 from = bird->middle();
        game.press(from);
        if (!isFlicked) game.moveTo(Vec2{3, 3});
        game.moveTo(from + Vec2{0.5f, 0.4f});
        game.lift();
        game.wait(4);
        EXPECT_EQ(bird->spot(), free) << (isFlicked ? "flicked" : "carried");
    }
    bird->putInto(*home);
    auto seat = at<Spot>(bird->middle() + Vec2{0.6f, 0.4f});
    auto sitter = copyAt(objectTemplate("world/thing"), seat->position())->get<Movable>();
    sitter->putInto(*seat);
    birdOn(free);
    game.drag(bird, seat->position());
    EXPECT_EQ(seat->first(), sitter) << "a flick pushes nobody off his seat";
    game.wait(8);
    EXPECT_EQ(bird->spot(), home) << "where else";
}

TEST_F(Birds, ComeToGrainsUntilTheyAreEaten) {
    auto perch = at({4, 2}), elsewhere = at({4, 4});
    auto bird = birdOn(perch);
    auto cage = at({2, -2});
    auto caged = birdOn(cage);
    cage->open(false);
    auto grains = at<Grains>({0, -2}), others = at<Grains>({60, 0});
    game.wait(2.5f);
    EXPECT_EQ(bird->spot(), grains);
    game.wait(5);
    EXPECT_FALSE(grains);
    EXPECT_TRUE(bird->spot() == perch || bird->spot() == elsewhere);
    EXPECT_TRUE(others) << "too far away";
    game.wait(5);
    EXPECT_FALSE(others) << "nobody has come for it";
    EXPECT_EQ(caged->spot(), cage) << "nor through a shut door";
}

/// Time goes on for it, and it is in the right pose as soon as the view comes.
TEST_F(Birds, RestWhereNobodySeesThem) {
    auto far = at({80, 0});
    auto bird = birdOn(far);
    auto wing = [&] { return bird->get<Figure>()->point("upper_arm_r") - bird->position(); };
    game.wait(3);
    auto animator = bird->get<Animator>();
    animator->play("dance");
    game.wait(0.1f);  // it takes up the pose in which that begins
    Vec2 before = wing();
    game.wait(0.3f);
    EXPECT_EQ(wing(), before);
    EXPECT_NEAR(animator->progress(), 0.4f, 0.05f);
    bird->lieAt({});
    animator->play("dance");
    game.wait(0.1f);
    EXPECT_GT(distance(wing(), before), 0.02f);
}
