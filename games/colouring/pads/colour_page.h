#pragma once
#include <array>

#include "engine/play.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/page_menu.h"
#include "games/colouring/pads/waking_page.h"

// For tests: a child that colours a page.

/// What is drawn on the open page, from back to front.
inline std::vector<Rect> thingsOnOpenPage() {
    constexpr Vec2 middle{0, 0.95f};
    auto page = copy(objectTemplate("pages/" + PadController::instance->openPage()));
    page->setPosition(middle);
    std::vector<Rect> all;
    for (auto thing : page->child("Things")->children()) all.push_back(boundsOf(*thing));
    page->destroy();
    return all;
}

/// Paper between the tools.
inline Rect seenPaper() {
    constexpr float tools = 2.2f;
    float side = screenWidth() / screenHeight * 5 - tools;
    return {{-side, -2.8f}, {side, 4.8f}};
}

/// One stroke to and fro over something round, as far as it is seen, until that has got enough.
inline void scribble(
    Play& game, const Rect& thing, float apart = 0.6f, const std::function<bool()>& isEnough = [] { return false; }) {
    Rect paper = seenPaper();
    auto onPaper = [&](Vec2 at) {
        return Vec2{std::clamp(at.x, paper.min.x, paper.max.x), std::clamp(at.y, paper.min.y, paper.max.y)};
    };
    Vec2 middle = thing.middle(), reach = thing.size() / 2;
    if (std::abs(middle.x) > paper.max.x) return;
    game.press(onPaper(middle));
    float side = -1;
    for (float y = reach.y; y > -reach.y && !isEnough(); y -= apart / 2, side = -side) {
        float share = y / reach.y;
        game.moveTo(onPaper(middle + Vec2{side * reach.x * std::sqrt(1 - share * share), y}));
    }
    game.lift();
}

/// All of the open page with the thick brush: the sky, the land, and each thing in a colour of its own.
inline void colourPage(Play& game, const std::string& sky, const std::string& land, const std::vector<Rect>& things) {
    constexpr float horizon = -0.4f;
    constexpr Vec2 middle{0, 0.95f};
    auto tap = [&](const std::string& name) { game.tap(findObject(name)); };
    tap("ColourTool");
    game.wait(0.6f);
    tap("44");
    Rect paper = seenPaper();
    auto fill = [&](const std::string& colour, float from, float to) {
        constexpr float apart = 0.7f;
        tap(colour);
        Vec2 start{0, (from + to) / 2};
        auto isOnThing = [&] { return std::ranges::any_of(things, [&](auto& one) { return one.holds(start); }); };
        for (float away = 0.2f; isOnThing() && away < paper.max.x; away += 0.2f) start.x = start.x > 0 ? -away : away;
        auto isFull = [&] {  // where the finger would come last
            Vec2 last = (Vec2{paper.max.x - 0.1f, to + 0.1f} - middle) * 100 + ColouringPage::size * 50;
            return PadController::instance->colouringArea->seenTexture.at(int(last.x), int(last.y)).a > 0;
        };
        game.press(start);
        float side = 1;
        for (float y = from; y > to && !isFull(); y -= apart, side = -side)
            for (float end : {side, -side}) game.moveTo(Vec2{end * paper.max.x, y});
        game.lift();
    };
    fill(sky, paper.max.y, horizon);
    fill(land, horizon, paper.min.y);
    size_t colour = 0;
    for (auto& thing : things) {
        constexpr std::array friendly{"Colour2", "Colour6", "Colour0", "Colour1", "Colour3", "Colour7", "Colour5"};
        tap(friendly[colour++ % friendly.size()]);
        auto& waking = *findFirst<WakingPage>();
        int before = waking.countAwake();
        scribble(game, thing, 0.6f, [&] { return waking.countAwake() > before; });
    }
    game.wait(1);
}
