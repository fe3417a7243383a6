#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "world/movable.h"

TEST(ComesDown, WhoIsThrownOutIsNotHalfOutOfView) {
    Play game("Picnic");
    Rect view = mainCamera()->view();
    for (float inside = 2.4f; inside < 4; inside += 0.2f) {
        auto who = copyAt(objectTemplate("world/person"), {view.max.x - inside, 0})->get<Movable>();
        who->throwOut({2.5f, 3});
        game.wait(3);
        EXPECT_LT(who->middle().x, view.max.x - 0.6f) << "thrown from " << inside;
        who->destroy();
        game.wait(0.1f);
    }
}
