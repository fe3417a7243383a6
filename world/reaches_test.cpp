#include "world/reaches.h"

#include "engine/collider.h"
#include "world/rail.h"
#include "world/region_play.h"

namespace {

/// Counts what it reaches.
class Mower : public Reaches {
public:
    COMPONENT(Mower, Reaches)
    std::set<std::string> near;

protected:
    void touches(Object& thing) override { near.insert(thing.name); }
    void leaves(Object& thing) override { near.erase(thing.name); }
};

struct Tools : InWorld {
    Tools() : InWorld("citygame") {
        look({x, 0});
        put("Grass", {3, -3});
        put("Seed", {0, -2});
    }
    static Ref<Object> put(const char* name, Vec2 at) {
        auto made = createObject(name);
        made->setPosition(Vec2{x, 0} + at);
        made->add<Box>();
        return made;
    }
    static constexpr float x = 202;
};

}  // namespace

TEST_F(Tools, AMowerOnItsRailWorksAsLongAsItIsHeld) {
    auto mower = put("Mower", {0, -3});
    auto rail = mower->add<Rail>();
    rail->points = {{0, 0}, {4, 0}};
    rail->created();
    auto tool = mower->add<Mower>();
    tool->length = 0.6f;
    game.wait(0.1f);
    game.press(mower->position());
    EXPECT_FALSE(tool->near.contains("Grass"));
    game.moveTo(Vec2{x + 3, -3});
    EXPECT_TRUE(tool->near.contains("Grass"));
    game.lift();
    EXPECT_TRUE(tool->near.empty());
}

TEST_F(Tools, WhatMovesByItselfWorksOnWhatItPasses) {
    auto tool = put("Robot", {0, 3})->add<Mower>();
    for (auto [y, isNear] : {std::pair{3.f, false}, {-2, true}, {3, false}}) {
        tool->setPosition({x, y});
        tool->reach();
        EXPECT_EQ(tool->near.contains("Seed"), isNear);
    }
}
