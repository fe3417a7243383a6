#include "world/rail.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "world/region_play.h"

struct RailsInTheOrchard : Region {
    RailsInTheOrchard() : Region("Picnic", "Orchard") {}
};

TEST_F(RailsInTheOrchard, AnAnimalWalksAlongItsWayAndLooksWhereItGoes) {
    look(7);
    auto pony = createObject("Pony");
    pony->setPosition({middle + 7, -3.5f});
    pony->hide();  // until its way is known
    pony->add<Figure>()->become("horse");
    pony->add<Animator>();
    pony->add<Box>()->size = Vec2{3, 3};
    pony->add<WalkingAnimal>()->points = {{-4, 0}, {4, 0}};
    pony->show();
    game.wait(0.2f);
    for (float side : {-1.f, 1.f}) {
        game.press(pony);
        game.moveTo(pony->position() + Vec2{3 * side, 0});
        EXPECT_GT(pony->localScale().x * side, 0);
        EXPECT_EQ(pony->get<Animator>()->state(), "moving");
        game.moveTo(pointer().position() - Vec2{0.06f * side, 0});
        EXPECT_GT(pony->localScale().x * side, 0) << "a finger trembles";
        game.lift();
        game.wait(3);
        EXPECT_NE(pony->get<Animator>()->state(), "moving");
        EXPECT_FLOAT_EQ(pony->position().y, -3.5f);
    }
}
