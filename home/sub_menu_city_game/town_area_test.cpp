#include "home/sub_menu_city_game/town_area.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace {

TEST(TownMenu, ADoorLeadsToItsPartOfTheTown) {
    for (std::string area : {"seabeach", "airport", "fireStation", "farm"}) {
        SCOPED_TRACE(area);
        Play child("0_SubMenuCityGame");
        auto doors = child.all<TownArea>();
        child.tap(*std::ranges::find(doors, area, [](auto& door) { return door->areaName; }));
        child.waitFor("citygame");
        auto view = child.first<WorldCamera>();
        EXPECT_TRUE(std::ranges::any_of(view->starts, [&](auto& start) {
            return start.area == area && distance(start.at, view->position()) < 3;
        })) << view->position().x;
    }
}

}  // namespace
