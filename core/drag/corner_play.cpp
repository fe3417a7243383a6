#include "core/drag/corner_play.h"

void expectNothingStaysBehindButtons(Play& game, const Ref<Collider>& thing, float untilRest) {
    auto buttonAt = [](Vec2 place) -> Ref<Object> {
        for (auto& one : collidersAt(place, {.group = "UI"}))
            if (one->get<Button>()) return &one->object();
        return nullptr;
    };
    int tried = 0;
    for (auto& button : findAll<Button>()) {
        auto collider = button->get<Collider>();
        Vec2 corner = collider ? collider->bounds().middle() : Vec2{};
        if (!collider || buttonAt(corner) != button->objectPointer() || !mainCamera()->view().holds(corner)) continue;
        tried++;
        game.drag(thing, corner);
        game.wait(untilRest);
        Vec2 rest = thing->bounds().middle();
        EXPECT_TRUE(mainCamera()->view().holds(rest)) << "beside " << button->object().path();
        EXPECT_FALSE(buttonAt(rest)) << "behind " << button->object().path();
    }
    EXPECT_GT(tried, 0) << "no button is in view";
}
