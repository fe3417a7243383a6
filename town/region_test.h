#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

/// A child in one region of the town. Places are counted from the region's middle.
struct Region : testing::Test {
    explicit Region(const char* name) : region(findObject(name)), middle(region->position().x) {}
    void look(float x, float y = 0) {
        mainCamera()->setPosition({middle + x, y});
        game.wait(0.1f);
    }
    Ref<Object> thing(const char* path) const { return region->child(path); }

    Play game{"citygame"};
    Ref<Object> region;
    float middle;
};
