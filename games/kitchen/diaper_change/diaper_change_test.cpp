/*
 * Plays the diaper room with simulated fingers and checks it at its turning points. Most tests
 * open the pop-up and let playUntil follow the game's own helping hand to the state they need, so
 * they also show that the hints lead there. From that point they try one thing each, such as a
 * diaper dropped beside the bin or a colour held too long. One test pokes at random and checks
 * after each touch what must never be true together.
 */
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
        // The limit makes a stuck game fail instead of running forever: with no hint at all it
        // gives up after 400 times 0.35, or 140 seconds of game time.
        for (int tries = 0; tries < 400 && !isMet(); tries++) {
            auto move = room().help->next();
            // What the hint holds tells the gesture: nothing means waiting, a goal means dragging,
            // a flap is pulled down, and anything else is tapped.
            if (!move.thing)
                game.wait(0.25f);
            else if (move.goal)
                game.drag(move.thing, move.goal);
            else if (move.thing->template get<DiaperFlap>())
                game.drag(move.thing, move.thing->position() + Vec2{0, -1});  // a hand pulls it open
            else
                game.tap(move.thing);
            game.wait(0.1f);
        }
        ASSERT_TRUE(isMet());
    }
    void openPopUp() {
        // Either will do: at the start the pop-up opens by itself, later the button has to be
        // tapped.
        game.waitFor([] { return room().petsButton->isShown() || room().isPopUpOpen(); });
        if (!room().isPopUpOpen()) game.tap(room().petsButton);
        // Longer than the 0.35 seconds in which the pop-up grows.
        game.wait(0.5f);
    }

    Play game{"DiaperChange"};
};

TEST_F(DiaperChange, EveryPetGetsItsOwnDesign) {
    for (int i = 0; i < static_cast<int>(room().pets.size()); i++) {
        openPopUp();
        auto pet = room().pets[i];
        game.tap(pet->portrait->object().parent());
        game.tap(room().popUp->child("Tick"));
        playUntil([] { return room().readyButton->isShown(); });
        auto diaper = room().currentDiaper;
        // Each pet gets another colour. Nothing is coloured yet, so the tap goes to the first
        // part, which the check expects to be the front.
        game.tap(room().tools[0]->child(static_cast<size_t>(i)));
        EXPECT_NE(diaper->object().child("Front")->get<Sprite>()->picture, Picture("diaper/front"));
        game.tap(findObject("Tab3"));
        game.tap(room().tools[2]->child(size_t(0)));
        game.wait(1);
        EXPECT_EQ(diaper->object().allBelow<Topping>().size(), 1u);
        game.tap(room().readyButton);
        // The button comes back near the end of putOn, when the pet wears its design.
        game.waitFor([] { return room().petsButton->isShown(); });
        EXPECT_TRUE(pet->isChanged && pet->done->isShown());
        EXPECT_FALSE(pet->diaper->isShown() || pet->dirt->isShown());
    }

    // Who has one already gets another one at once.
    openPopUp();
    game.tap(room().pets[0]->portrait->object().parent());
    game.tap(room().popUp->child("Tick"));
    // Three seconds are enough only for comeBack, which takes 0.8; a whole change would take far
    // longer and wait for the child.
    game.waitFor([] { return room().petsButton->isShown(); }, 3);
    game.tap(room().drawers[2]);
    game.wait(1.2f);
    game.tap(room().drawers[2]->shownThing());
    game.waitFor([] { return room().readyButton->isShown(); }, 5);
    game.tap(room().readyButton);
    game.waitFor([] { return room().petsButton->isShown(); });
}

TEST_F(DiaperChange, ADirtyDiaperThatMissesTheBinIsOnThePetAgain) {
    openPopUp();
    // The first hint with a goal is the open diaper that belongs in the bin, as the pop-up and the
    // flaps come without one.
    playUntil([] { return room().help->next().goal; });
    auto worn = room().pet().diaper;
    Vec2 home = worn->position();
    for (Vec2 away : {Vec2{0, 0}, Vec2{-3, 3}}) {  // a mere tap, too
        game.drag(worn, home + away);
        // The diaper is spread out only on the pet, so this part tells whether it is being carried
        // or is back.
        EXPECT_FALSE(worn->child("Spread")->isShown());
        game.wait(1.5f);
        EXPECT_LT(distance(worn->position(), home), 0.1f);
        EXPECT_TRUE(worn->child("Spread")->isShown());
    }
    game.drag(worn, room().dustBin);
    game.waitFor([&] { return !worn->isShown(); }, 1);
    // The bin takes the diaper only; the dirt stays until a tissue touches the pet.
    EXPECT_TRUE(room().pet().dirt->isShown());
}

TEST_F(DiaperChange, ADrawerThenAlternatesBetweenTwoDiapers) {
    openPopUp();
    playUntil([] { return room().hasNewDiaper; });
    game.waitFor([] { return room().petsButton->isShown(); });
    auto& drawer = *room().drawers[2];
    // After a design the drawer is still open and holds only the diaper just worn, so the next tap
    // adds a second one.
    auto first = drawer.shownThing();
    game.tap(room().drawers[2]);
    // An open drawer slides in and out again, 0.4 seconds each way, before the other diaper lies
    // there.
    game.wait(1.2f);
    EXPECT_NE(drawer.shownThing(), first);
    game.drag(room().drawers[2], drawer.position() - Vec2{2, 0});  // a hand pulls at it
    game.wait(1.2f);
    EXPECT_EQ(drawer.shownThing(), first);
    EXPECT_EQ(drawer.things.size(), 2u);
}

TEST_F(DiaperChange, AColourLetGoAtTheLastMomentIsBackInItsPanel) {
    openPopUp();
    playUntil([] { return room().readyButton->isShown(); });
    auto patch = room().tools[0]->child(size_t(0));
    // Relative to the panel, which itself moves away and comes back before the place is compared.
    Vec2 place = patch->localPosition();
    game.drag(patch, room().currentDiaper->object().child("Front"));
    // Tapped right after the drop, when the patch may still be gliding home while its panel
    // leaves.
    game.tap(room().readyButton);
    game.waitFor([] { return room().petsButton->isShown(); });
    game.tap(room().drawers[2]->shownThing());
    game.waitFor([] { return room().readyButton->isShown(); });
    game.wait(1);
    EXPECT_EQ(patch->localPosition(), place);
    game.press(patch);
    // The finger holds the patch through the whole flight back, so it is let go when no design is
    // under way and has to glide home uncoloured.
    room().endDesign();  // by the device's key
    game.waitFor([] { return room().petsButton->isShown(); });
    game.lift();
    game.wait(1);
    EXPECT_EQ(patch->localPosition(), place);
}

/// A hasty child pokes at whatever is there, most of all at the pop-up's button, and now and then does what the hand shows.
TEST_F(DiaperChange, HastyFingersSpoilNoDesign) {
    auto poke = [](const Ref<Object>& thing) {
        if (!thing || !thing->isShown()) return;
        // Goes to the screen directly, with no wait for the thing to be ready, as a hasty child
        // would.
        input::fingerDown(0, mainCamera()->toScreen(thing->getBelow<Collider>()->bounds().middle()));
    };
    auto isChanged = [](auto& pet) { return pet->isChanged; };
    for (int i = 0; i < 4000; i++) {
        auto move = room().help->next();
        // The button of the pop-up stands here twice, which doubles its chance to be poked.
        std::vector<Ref<Object>> things{room().petsButton,           room().petsButton, room().readyButton,
                                        room().popUp->child("Tick"), room().drawers[2], room().drawers[2]->shownThing()};
        for (auto& pet : room().pets) things.push_back(pet->portrait->object().parent());
        bool isSensible = move.thing && randomInt(0, 2);
        poke(isSensible ? move.thing : randomOf(things));
        if (isSensible && move.goal) game.moveTo(move.goal);
        game.lift();
        game.wait(randomFloat(0, 0.5f));

        // Holds because design hides the button as it starts, and putOn clears the current diaper
        // before showing it again.
        ASSERT_FALSE(room().petsButton->isShown() && room().currentDiaper) << "a new pet in the middle of a design, " << i;
        ASSERT_TRUE(!room().currentDiaper || room().currentDiaper->object().isShown()) << "it designs what nobody sees, " << i;
        for (auto& pet : room().pets)
            ASSERT_FALSE(pet->isChanged && (pet->diaper->isShown() || pet->dirt->isShown())) << "two diapers, " << i;
    }
    // Among all the pokes the sensible moves must still have brought every pet to its new diaper.
    EXPECT_TRUE(std::ranges::all_of(room().pets, isChanged));
}

TEST_F(DiaperChange, AGuestComesInAndLeavesInItsOwnWay) {
    auto object = room().windowGuest;
    object->show();
    auto guest = object->get<WindowGuest>();
    object->hide();
    // Read after hiding, because a guest that is hidden is put back at its home.
    Vec2 home = object->position();
    for (bool slides : {false, true}) {
        guest->slides = slides;
        guest->onlyPassesBy = false;
        object->show();
        game.wait(0.1f);
        EXPECT_TRUE(slides || object->child("Bird")->position().x < home.x - 7) << "it comes from outside";
        game.wait(0.9f);
        // A slide takes two seconds, so after one it is still to the left. An animated guest keeps
        // its own position, and the comparison is false for it, as slides is.
        EXPECT_EQ(object->position().x < home.x, slides);
        EXPECT_FALSE(guest->get<Collider>()->isOn()) << "nobody taps it on its way";
        game.wait(1.5f);
        EXPECT_EQ(object->position(), home);
        EXPECT_TRUE(guest->get<Collider>()->isOn()) << "it waits to be tapped";
        guest->pressed();
        game.wait(1);
        EXPECT_EQ(object->position().x > home.x, slides);
        game.wait(1.5f);
        EXPECT_FALSE(object->isShown());
        guest->onlyPassesBy = true;
        object->show();
        // Nobody taps this time: it has to be gone by itself once it has come in.
        game.wait(2.5f);
        EXPECT_FALSE(object->isShown());
    }
}

TEST_F(DiaperChange, AnyChildCanPlayIt) { childPlays("DiaperChange", 400); }

}  // namespace

}  // namespace diaper_change
