#include "rewards/pizza_making/pizza_making.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace pizza_making {

namespace {

/// A child that does what the hand shows, one thing after the other.
struct Cook : Play {
    explicit Cook(const std::function<void(GameData&)>& owned = {}) : Play("PizzaMaking") {
        if (owned) owned(player());
    }
    static GameData& player() { return GameManager::instance->gameData; }
    static SceneManagerPizzaMaking& kitchen() { return *SceneManagerPizzaMaking::instance; }
    static int stickers() {
        int sum = 0;
        for (int count : player().numberOfStickerToShow) sum += count;
        return sum;
    }
    /// Nothing that the kitchen does by itself takes longer.
    HelpingHand::Move awaited() {
        constexpr float longest = 13;  // with the seven seconds on the grill, whose button answers
        waitFor([] { return kitchen().help->next().thing != nullptr; }, longest);
        return kitchen().help->next();
    }
    void rub(Ref<Object> tool, Vec2 from, Vec2 to, const std::function<bool()>& until) {
        press(tool);
        for (int i = 0; i < 80 && !until(); i++) moveTo(i % 2 ? from : to);
        lift();
    }
    void doNext() {
        auto [thing, goal] = awaited();
        if (thing->get<Rolling_pin_drag>())
            rub(thing, {0, -3.3f}, {0, 0.5f}, [&] { return !thing->get<Rolling_pin_drag>()->canDrag; });
        else if (thing->get<Spoon>())
            rub(thing, goal->position() - Vec2{1.8f, 0.5f}, goal->position() + Vec2{1.8f, 0.5f},
                [&] { return !thing->get<Spoon>()->candrag; });
        else if (thing->get<Pizza>())
            tap(thing->position() + Vec2{randomFloat(-1.4f, 1.4f), randomFloat(-1.4f, 1.4f)});
        else
            tap(thing);
        wait(0.3f);
    }
    void goOnUntil(const std::function<bool()>& until) {
        while (!until()) doNext();
    }
    void pickSticker() {
        goOnUntil([] { return kitchen().book->isOpen(); });
        tap(kitchen().book->allStickerPanels.at(0)->gifts.at(0));
    }
};

}  // namespace

TEST(PizzaMaking, PlaysFromTheOrderToANewSticker) {
    Cook child;
    int before = Cook::stickers();
    child.pickSticker();
    child.goOnUntil([] { return bool(GameManager::instance->disableClickOnScreen); });
    child.waitFor([&] { return Cook::stickers() == before + 1; }, 14);
    Ref<Object> old = &Cook::kitchen().object();
    child.waitFor([&] { return !old && SceneManagerPizzaMaking::instance; }, 10);
    child.waitFor([] { return Cook::kitchen().help->next().thing == Cook::kitchen().pizzaFull; }, 3);
}

}  // namespace pizza_making
