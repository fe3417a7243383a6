#include "world/props.h"

#include "engine/collider.h"
#include "world/rail.h"
#include "world/region_play.h"

namespace {

struct TapProps : InWorld {
    TapProps() : InWorld("Picnic") {}
    static Ref<Object> place(Vec2 at) {
        auto object = createObject("Prop");
        object->setPosition(at);
        object->add<Box>()->size = Vec2{2, 2};
        return object;
    }
};

}  // namespace

TEST_F(TapProps, AnswerWhileTheyPlayIfTheyBeginAnew) {
    for (auto way : {TapProp::Way::each, TapProp::Way::anew}) {
        auto log = place({0, -3})->add<TapProp>();
        log->way = way;
        log->does = "hop";
        look({0, 0});
        game.tap(log);
        game.wait(0.35f);
        log->isActive = false;
        game.tap(log);
        EXPECT_EQ(log->isActive, way == TapProp::Way::anew);
        log->object().destroy();
    }
}

TEST_F(TapProps, DoNotTakeAPushForATap) {
    auto car = place({0, -3});
    car->hide();  // until its way is known
    car->add<PushCar>()->points = {{-4, 0}, {4, 0}};
    auto horn = car->add<TapProp>();
    car->show();
    look({0, 0});
    game.wait(0.1f);
    game.drag(car, car->position() + Vec2{0.8f, 0});
    EXPECT_FALSE(horn->isActive);
    game.wait(2);
    game.tap(car);
    EXPECT_TRUE(horn->isActive);
}
