/*
 * Focuses on a thing made of two parts, on a narrow and a wide screen, and checks that the view is
 * centred on it, holds all of it and leaves the margin asked for.
 */
#include "core/unused/camera_zoom.h"

#include <gtest/gtest.h>

#include "engine/sprite.h"

TEST(CameraZoom, ShowsAllOfAThingInTheMiddle) {
    game::reset();
    auto zoom = createObject("Camera")->add<CameraZoom>();
    zoom->camera = zoom->object().add<Camera>();
    zoom->offset = 0.5f;
    auto thing = createObject("Thing");
    for (Vec2 place : {Vec2{0, 0}, Vec2{3, 1}}) {
        auto part = createObject("Part", thing);
        part->setPosition(Vec2{10, 2} + place);
        part->add<Sprite>()->picture = Picture::from(Texture(100, 100, {0, 0, 0, 255}), 100);
    }
    for (float width : {1440.f, 2400.f}) {
        setScreenWidth(width);
        zoom->focusOn(*thing);
        // A little more than the one second that both tweens take.
        for (int frame = 0; frame < 62; frame++) game::step();
        Rect view = zoom->camera->view(), seen = boundsOf(*thing);
        EXPECT_LT(distance(view.middle(), seen.middle()), 0.01f);
        EXPECT_GE(view.size().x + 0.01f, seen.size().x);
        EXPECT_GE(view.size().y, seen.size().y);
        // Where height decides, twice the offset is left over, which is 1. Where width decides, it
        // is that times the screen's shape, hence the wide tolerance.
        EXPECT_NEAR(std::min(view.size().x - seen.size().x, view.size().y - seen.size().y), 1, 0.4f);
    }
    game::reset();
}
