/*
 * Plays through each pad's scene as a child would: choose a page, paint strokes over it, open the
 * show and leave it again. The show is left at three different moments, and at last the scene
 * itself is closed from within a show.
 */
#include "games/colouring/pads/page_show.h"

#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "engine/play.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/page_menu.h"

class PageShows : public testing::TestWithParam<const char*> {};

TEST_P(PageShows, EndWheneverTheChildWants) {
    std::string scene = GetParam();
    Play game(scene);
    game.waitFor([&] { return !game.all<PageCard>().empty(); });
    game.wait(1.3f);
    game.tap(game.all<PageCard>().at(1));
    game.wait(0.3f);
    for (float y = 4; y > -1; y -= 0.5f) game.drag(Vec2{-3, y - 0.2f}, Vec2{4, y - 0.4f});
    game.wait(1);
    // 0.45 lies just above the 0.4 seconds in which end refuses to stop the show.
    for (float moment : {0.45f, 1.f, 2.3f}) {
        game.tap(findObject("ShowButton"));
        game.wait(moment);
        game.tap(findObject("GoOnPainting"));
        game.wait(1.2f);
        EXPECT_FALSE(PadController::instance->show->isOn()) << moment;
    }
    game.tap(findObject("ShowButton"));
    game.wait(2);
    for (int tap = 0; tap < 2; tap++) game.tap(game.first<DoubleTapToBack>());
    game.waitFor([scene] { return !isOpen(scene); });
}

INSTANTIATE_TEST_SUITE_P(Pads, PageShows, testing::Values("ColouringPad", "SpookyColouringPad", "GlowColouring", "Printables"));
