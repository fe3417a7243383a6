/*
 * Tries the buttons of each scene to find those that open a panel, and then checks how the panel
 * takes a double tap and the back key. What can be touched is compared before and after each step,
 * so no list of panels is needed. A tap may lead out of the scene, and then the game is started
 * afresh for the next button.
 */
#include <gtest/gtest.h>

#include <optional>
#include <set>

#include "core/back/back_button.h"
#include "core/game_frame/every_scene_play.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/play.h"

namespace {

struct Panels : testing::TestWithParam<std::string> {
    using Names = std::multiset<std::string>;

    /// What a finger reaches of the interface.
    static Names inReach() {
        // Names are kept in a multiset, since several objects can share a path and each of them
        // counts.
        Names all;
        for (auto& one : findAll<Collider>())
            if (Vec2 middle = one->bounds().middle(); one->isWorking() &&
                                                      (one->get<Button>() || one->object().wholeGroup() == "UI") &&
                                                      mainCamera()->view().holds(middle) && touchableAt(middle))
                all.insert(one->object().path());
        return all;
    }
    static bool isAnyOf(const Names& some, const Names& all) {
        return std::ranges::any_of(some, [&](auto& one) { return all.contains(one); });
    }
};

}  // namespace

/// A button opens a panel if a second tap at the same place closes again what the first one has brought.
TEST_P(Panels, StayOpenAfterADoubleTapAndCloseByTheBackKey) {
    constexpr float rest = 1.2f;
    std::optional<Play> game;
    auto isThere = [&] { return isOpen(GetParam()) && mainCamera(); };
    auto begin = [&] {
        game.reset();
        game.emplace(GetParam());
        game->wait(rest);
        return isThere();
    };
    auto tap = [&](Vec2 at, float pause) {
        input::fingerDown(0, at);
        game->wait(0.07f);
        input::fingerUp(0);
        game->wait(pause);
        return isThere();
    };
    // A scene that is not open after the rest, or has no main camera, has nothing to try.
    if (!begin()) return;
    // Noted as screen positions and paths before the first tap: a restart replaces the objects,
    // but these can still be looked up.
    std::vector<std::pair<Vec2, std::string>> buttons;
    for (auto& one : findAll<Button>())
        if (auto collider = one->get<Collider>(); collider && !one->get<BackButton>())
            buttons.emplace_back(mainCamera()->toScreen(collider->bounds().middle()), one->object().path());
    for (auto& [at, name] : buttons) {
        if (!isThere() && !begin()) return;
        auto button = touchableAt(mainCamera()->toWorld(at));
        if (!button || button->path() != name) continue;  // another one has changed the scene
        Names before = inReach(), opened;
        if (!tap(at, rest)) continue;
        std::ranges::set_difference(inReach(), before, std::inserter(opened, opened.end()));
        // If, say, one button vanishes and another comes in its place, exactly one name is new,
        // and that is no panel.
        bool isSwitch = opened.size() == 1;  // one button takes the place of another
        // Two slow taps sort out the panels: the second has to bring back exactly what was there
        // before. Any other button is skipped, not failed.
        if (opened.empty() || isSwitch || !tap(at, rest) || inReach() != before) continue;
        // Now the same two taps in quick succession. The panel is closed at this point, so the
        // first opens it and the second must not close it.
        if (!tap(at, 0.15f) || !tap(at, rest)) continue;
        EXPECT_TRUE(isAnyOf(opened, inReach())) << "a double tap closes again what " << name << " has opened";
        if (!isAnyOf(opened, inReach())) continue;
        onBackKey();
        game->wait(rest);
        EXPECT_TRUE(isThere()) << "the back key leaves, though " << name << " has opened something";
        EXPECT_FALSE(isThere() && isAnyOf(opened, inReach())) << "the back key leaves open what " << name << " has opened";
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, Panels, testing::ValuesIn(allSceneNames()), caseName);
