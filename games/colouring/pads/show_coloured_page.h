#pragma once
#include "engine/play.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/paint_box_pad.h"

/// For tests: colours a page of the menu in rows of all colours, and begins its show.
inline void showColouredPage(Play& game, size_t card) {
    game.wait(0.4f);
    game.tap(game.all<PageCard>().at(card));
    auto& colours = PaintBoxPad::instance->box->colourButton;
    size_t row = 0;
    for (float y = 4; y > -2; y -= 0.5f) {
        game.tap(colours.at(row++ % 9));
        game.drag(Vec2{-4, y}, Vec2{4, y - 0.2f});
    }
    game.wait(1);
    game.tap(findObject("ShowButton"));
}
