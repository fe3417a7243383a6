#include "games/kitchen/diaper_change/diaper_change.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace diaper_change {

namespace {

class DiaperChange : public testing::Test {
protected:
    static DiaperChangeGame& room() { return *DiaperChangeGame::instance; }
    /// Does what the hand shows, until that is so.
    template <class Condition>
    void playUntil(Condition isMet) {
        for (int tries = 0; tries < 400 && !isMet(); tries++) {
            auto move = room().help->next();
            if (!move.thing)
                game.wait(0.25f);
            else if (move.goal)
                game.drag(move.thing, move.goal);
            else
                game.tap(move.thing);
            game.wait(0.1f);
        }
        ASSERT_TRUE(isMet());
    }
    void openPopUp() {
        game.waitFor([] { return room().characterButton->isShown() || room().isPopUpOpen(); });
        if (!room().isPopUpOpen()) game.tap(room().characterButton);
        game.wait(0.5f);
    }

    Play game{"DiaperChange"};
};

TEST_F(DiaperChange, EveryPetGetsItsOwnDesign) {
    for (int i = 0; i < static_cast<int>(room().characters.size()); i++) {
        openPopUp();
        auto pet = room().characters[i];
        game.tap(pet->portrait->object().parent());
        game.tap(room().popUp->child("Tick"));
        playUntil([] { return room().designTickButton->isShown(); });
        auto diaper = room().currentDiaper;
        game.tap(room().secondaryObject[0]->child(static_cast<size_t>(i)));
        EXPECT_NE(diaper->object().child("Front")->get<Sprite>()->picture, Picture("diaper/front"));
        game.tap(findObject("Tab3"));
        game.tap(room().secondaryObject[2]->child(size_t(0)));
        game.wait(1);
        EXPECT_EQ(diaper->object().allBelow<Topping>().size(), 1u);
        game.tap(room().designTickButton);
        game.waitFor([] { return room().characterButton->isShown(); });
        EXPECT_TRUE(pet->isChanged && pet->done->isShown());
        EXPECT_FALSE(pet->diaper->isShown() || pet->dirt->isShown());
    }

    // Who has one already gets another one at once.
    openPopUp();
    game.tap(room().characters[0]->portrait->object().parent());
    game.tap(room().popUp->child("Tick"));
    game.waitFor([] { return room().characterButton->isShown(); }, 3);
    game.tap(room().cabinets[2]);
    game.wait(1.2f);
    game.tap(room().cabinets[2]->shownThing());
    game.waitFor([] { return room().designTickButton->isShown(); }, 5);
    game.tap(room().designTickButton);
    game.waitFor([] { return room().characterButton->isShown(); });
}

TEST_F(DiaperChange, ADrawerThenAlternatesBetweenTwoDiapers) {
    openPopUp();
    playUntil([] { return room().isDesign; });
    game.waitFor([] { return room().characterButton->isShown(); });
    auto& drawer = *room().cabinets[2];
    auto first = drawer.shownThing();
    game.tap(room().cabinets[2]);
    game.wait(1.2f);
    EXPECT_NE(drawer.shownThing(), first);
    game.tap(room().cabinets[2]);
    game.wait(1.2f);
    EXPECT_EQ(drawer.shownThing(), first);
    EXPECT_EQ(drawer.childGameObject.size(), 2u);
}

/// A hasty child pokes at whatever is there, most of all at the pop-up's button, and now and then does what the hand shows.
TEST_F(DiaperChange, HastyFingersSpoilNoDesign) {
    auto poke = [](const Ref<Object>& thing) {
        if (!thing || !thing->isShown()) return;
        input::fingerDown(0, mainCamera()->toScreen(thing->getBelow<Collider>()->bounds().middle()));
    };
    auto isChanged = [](auto& pet) { return pet->isChanged; };
    for (int i = 0; i < 4000; i++) {
        auto move = room().help->next();
        std::vector<Ref<Object>> things{room().characterButton,      room().characterButton, room().designTickButton,
                                        room().popUp->child("Tick"), room().cabinets[2],     room().cabinets[2]->shownThing()};
        for (auto& pet : room().characters) things.push_back(pet->portrait->object().parent());
        bool isSensible = move.thing && randomInt(0, 2);
        poke(isSensible ? move.thing : randomOf(things));
        if (isSensible && move.goal) game.moveTo(move.goal);
        game.lift();
        game.wait(randomFloat(0, 0.5f));

        ASSERT_FALSE(room().characterButton->isShown() && room().currentDiaper) << "a new pet in the middle of a design, " << i;
        ASSERT_TRUE(!room().currentDiaper || room().currentDiaper->object().isShown()) << "it designs what nobody sees, " << i;
        for (auto& pet : room().characters)
            ASSERT_FALSE(pet->isChanged && (pet->diaper->isShown() || pet->dirt->isShown())) << "two diapers, " << i;
    }
    EXPECT_TRUE(std::ranges::all_of(room().characters, isChanged));
}

TEST_F(DiaperChange, AnyChildCanPlayIt) { childPlays("DiaperChange", 400); }

}  // namespace

}  // namespace diaper_change
