#include "games/matching/dress_sort/dress_sort.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace dress_sort {

Ref<SewingItem> itemFor(Play& game, const Colour& colour) {
    for (auto& item : game.all<SewingItem>())
        if (!item->isDropped && item->get<Box>()->isOn() && item->spriteRenderer()->colour == colour) return item;
    return nullptr;
}

/// With the finger on the tool, all the way.
void lead(Play& game, Ref<Dress> dress) {
    auto tool = dress->toolInWork();
    game.press(tool->tool->position());
    while (tool->isInWork()) game.moveTo(tool->ahead());
    game.lift();
    game.wait(1);
}

TEST(DressSort, PlaysToItsReward) {
    Play game("DressSort");
    auto& tailor = *game.first<SceneManagerDressSortByColour>();
    game.waitFor([&] { return game.all<SewingItem>().size() == 4; });
    for (int decoy : {2, 3})
        for (auto& dress : tailor.dropItems)
            EXPECT_FALSE(tailor.dragItemsScissor[decoy]->spriteRenderer()->colour == dress->colour);

    auto scissors = itemFor(game, tailor.selectedColour[0]);
    Vec2 home = scissors->position();
    game.tap(scissors);  // an impatient tap
    game.wait(1);
    game.drag(scissors, tailor.dropItems[1]);
    game.waitFor([&] { return !scissors->isMoving && distance(scissors->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(tailor.dropItems[1]->dropCount, 0) << "a dress takes nothing of another colour";

    for (int pair = 0; pair < 6; pair++)
        for (auto& dress : tailor.dropItems) {
            int had = dress->dropCount;
            game.waitFor([&] { return itemFor(game, dress->colour) != nullptr; });
            auto item = itemFor(game, dress->colour);
            game.drag(item, dress);
            EXPECT_EQ(dress->dropCount, had + 1) << "also right after another one";
            if (dress->toolInWork()) lead(game, dress);
        }
    EXPECT_FALSE(game.first<Shears>()) << "both dresses are cut out";
    for (size_t i : {0, 1}) {
        steerToAll(game);
        EXPECT_EQ(tailor.dropItems[i]->object().parent(), Ref<Object>(tailor.models[i]))
            << "what is shown is what the child has made";
    }
    game.waitFor("MiniGame");
}

TEST(DressSort, AnyChildCanPlayIt) { childPlays("DressSort", 600); }

}  // namespace dress_sort
