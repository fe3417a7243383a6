#include "petcare/kitchen/kitchen.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/seen_hand.h"
#include "engine/interface/scroll_view.h"
#include "engine/play.h"
#include "engine/window.h"
#include "petcare/shop/shop.h"

namespace kitchen {

struct Breakfast : Play {
    Kitchen& room = *Kitchen::instance;
    Breakfast() : Play("Kitchen") { wait(0.5f); }
    Vec2 mouth() const { return room.baby->get<Figure>()->point("mouth"); }
    void putOnBib() {
        drag(room.bibPanel->child(1), mouth());
        wait(0.5f);
    }
    /// The pet wishes for a dish of the menu, or for what is made at its button.
    void waitForWish(int made = -1) {
        waitFor(
            [&] {
                if (!room.wish || room.wish->parent() != room.menu) return false;
                return made < 0 ? bool(room.dish(room.wish->index())) : room.wish->index() == made;
            },
            12);
        wait(0.6f);
    }
    void feed(const Ref<Object>& food) {
        for (int bites = 0; bites < 4 && food->isShown(); bites++) {
            drag(food, mouth());
            wait(1.5f);
        }
    }
    void eatWish() {
        waitForWish();
        auto dish = room.dish(room.wish->index());
        tap(room.wish);
        wait(0.5f);
        EXPECT_GT(seenShareOf(dish->get<Sprite>()), 0.3f) << dish->name << " lies on the plate";
        EXPECT_FALSE(room.thoughtCloud->isShown()) << "it was understood";
        feed(dish);
    }
    /// Does what the hand shows.
    void follow() {
        auto move = room.help->next();
        if (move.goal)
            drag(move.thing, move.goal->position());
        else if (move.thing)
            tap(move.thing);
        if (room.table) wait(1);
    }
    /// Until something stands ready.
    void make(int button) {
        waitForWish(button);
        drag(room.wish, mouth());  // or tapped
        wait(0.5f);
        for (int moves = 0; moves < 30 && room.table; moves++) follow();
        ASSERT_FALSE(room.table);
    }
};

TEST(Kitchen, PlaysBreakfastToASmiley) {
    Breakfast game;
    auto& room = game.room;
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.putOnBib();
    EXPECT_TRUE(room.buttonPanel->isShown());
    game.eatWish();
    EXPECT_EQ(room.meals, 1);
    game.make(5);
    game.wait(0.5f);
    game.tap(game.first<Drink>()->position() + Vec2{0, 1.9f});
    EXPECT_TRUE(room.baby->plays("drink_milk")) << "its belly behind the table feels nothing";
    EXPECT_EQ(room.meals, 2);
    game.eatWish();
    game.waitFor([&] { return GameManager::instance->gameData.TotalSmiley == smileys + 1; }, 5);
    game.waitFor([&] { return room.coinPage->isShown(); }, 5);
    EXPECT_EQ(room.progressBar->fill, 0) << "the next one begins";
    game.waitFor([&] { return !room.coinPage->isShown(); }, 10);
    game.make(6);
    game.tap(game.first<Drink>());
    game.eatWish();
    game.make(7);
    game.feed(findObject("ToastFood"));
    EXPECT_EQ(room.meals, 0);
}

/// Without a bib it wants no dish, but a drink can be made.
TEST(Kitchen, TheMenuWorksBeforeTheFirstBib) {
    Breakfast game;
    auto& room = game.room;
    game.tap(room.bibHook);
    game.wait(0.5f);
    ASSERT_TRUE(room.buttonPanel->isShown());
    game.drag(room.menu->child(0), Vec2{0, -1});  // a hand pulls it onto the table
    game.wait(0.5f);
    game.drag(room.dish(0), game.mouth());
    game.wait(1);
    EXPECT_EQ(room.dish(0)->get<HeldMeal>()->bitesTaken, 0u);
    EXPECT_FALSE(room.wish);
    room.selectFood(5);
    game.wait(0.5f);
    for (int moves = 0; moves < 30 && room.table; moves++) game.follow();
    game.tap(game.first<Drink>());
    EXPECT_EQ(room.meals, 1);
    game.wait(1);
    while (room.help->next().thing != room.bibPanel->child(1)) game.follow();
    game.follow();
    game.waitForWish();
}

TEST(Kitchen, ThePetDrinksUpWhateverIsServedOrMadeMeanwhile) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.eatWish();
    game.make(5);
    auto onPlate = game.first<Drink>();
    float full = onPlate->level->fill;
    game.tap(onPlate);
    game.wait(1);
    auto inHand = room.onPet->getBelow<Drink>();
    for (int next : {0, 5}) {
        room.selectFood(next);
        game.wait(0.5f);
        ASSERT_TRUE(inHand);
        EXPECT_LT(distance(inHand->position() + inHand->spout, game.mouth()), 0.1f);
    }
    game.wait(3.5f);
    EXPECT_FALSE(inHand);
    EXPECT_EQ(onPlate->level->fill, full) << "for the next milk";
}

TEST(Kitchen, ATableOnItsWayOutComesBackForTheNextDrink) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.eatWish();
    game.make(5);
    room.selectFood(5);
    ASSERT_TRUE(room.table);
    game.wait(1.5f);
    EXPECT_TRUE(room.table->object().isShown());
    EXPECT_GT(room.table->position().x, -7) << "it stays out of the view";
}

TEST(Kitchen, WhoFoldsThePhoneFindsRobotAndTableInTheirPlaces) {
    Breakfast game;
    auto& room = game.room;
    auto open = [&](int screen) {
        setScreenWidth(static_cast<float>(screen));
        game.wait(0.1f);
        room.selectFood(5);
        game.wait(0.5f);
        return room.table->position();
    };
    auto finish = [&] {
        for (int moves = 0; moves < 30 && room.table; moves++) game.follow();
        game.wait(1.5f);
    };
    setScreenWidth(2400);
    game.putOnBib();
    Vec2 robot = room.robotTrans->position(), onTablet = open(1440);
    finish();
    open(2400);
    setScreenWidth(1440);
    finish();
    EXPECT_LT(distance(open(1440), onTablet), 0.1f);
    finish();
    game.tap(game.first<Drink>());
    game.wait(1);
    EXPECT_LT(distance(room.robotTrans->position(), robot), 0.1f);
}

TEST(Kitchen, ThePetWantsWhatItThinksOf) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.waitForWish();
    int other = room.wish->index() == 0 ? 1 : 0;
    room.selectFood(other);
    game.wait(0.5f);
    auto food = room.dish(other)->get<HeldMeal>();
    for (int times = 0; times < 4; times++) {
        EXPECT_FALSE(room.baby->plays("cry"));
        game.drag(food, game.mouth());
        game.wait(0.5f);
    }
    EXPECT_EQ(food->bitesTaken, 0u);
    EXPECT_TRUE(room.baby->plays("cry")) << "asked too often";
    EXPECT_TRUE(room.thoughtCloud->isShown()) << "it says why";

    room.selectFood(5);
    game.wait(0.5f);
    auto offers = room.table->step().panel->allBelow<Offer>();
    game.drag(room.wish == &offers[0]->object() ? offers[1] : offers[0], Vec2{-2, -3});
    game.wait(2);
    EXPECT_TRUE(room.table->step().panel->isShown());
    game.tap(findObject("BibHook"));
    game.wait(0.5f);
    EXPECT_FALSE(room.bibPanel->isShown()) << "the hook sleeps while something is made";
}

TEST(Kitchen, NobodyThinksWhileTheShopIsOpen) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    for (bool isOpen : {true, false}) {
        isOpen ? PetShop::instance->open() : PetShop::instance->close();
        game.waitForWish();
        EXPECT_EQ(room.thoughtCloud->isActive(), !isOpen);
    }
}

TEST(Kitchen, ADishThatWasBegunIsOutOfTheShopsWayAndStaysBegun) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.waitForWish();
    auto dish = room.dish(room.wish->index())->get<HeldMeal>();
    game.tap(room.wish);
    game.wait(0.5f);
    game.drag(dish, game.mouth());
    game.wait(1);
    PetShop::instance->open();
    game.wait(0.5f);
    EXPECT_EQ(dish->get<Sprite>()->bounds().size(), Vec2());
    PetShop::instance->close();
    game.wait(0.5f);
    EXPECT_GT(seenShareOf(dish->get<Sprite>()), 0.3f);
    EXPECT_EQ(dish->bitesTaken, 1u);
}

TEST(Kitchen, APetThatEatsHasNoPacifierInItsMouth) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    game.waitForWish();
    auto dish = room.dish(room.wish->index());
    game.tap(room.wish);
    game.wait(0.5f);
    game.tap(room.pacifier);
    EXPECT_TRUE(room.onPet->child("Pacifier")->isShown());
    game.drag(dish, game.mouth());
    EXPECT_FALSE(room.onPet->child("Pacifier")->isShown());
}

TEST(Kitchen, WhoTakesTheReadyMilkAwayHearsOfAnotherWish) {
    Breakfast game;
    game.putOnBib();
    game.eatWish();
    game.make(5);
    game.room.selectFood(0);
    EXPECT_TRUE(game.room.wish);
    EXPECT_TRUE(game.room.thoughtCloud->isShown());
}

TEST(Kitchen, ASecondJamIsSpreadOverTheFirst) {
    Breakfast game;
    auto& room = game.room;
    game.putOnBib();
    room.selectFood(7);
    game.wait(0.5f);
    Ref<Object> jams = room.buttonPanel->parent()->child("Jams"), table = room.table->objectPointer();
    for (int moves = 0; moves < 10 && !jams->isShown(); moves++) game.follow();
    auto offers = jams->allBelow<Offer>();
    for (int jam : {0, 1}) {
        game.drag(offers.at(jam), Vec2{-3, -3});
        game.wait(1);
        EXPECT_FALSE(room.table->isBusy) << "it waits for a tap";
        game.tap(table->child("JamJar"));
        game.wait(jam ? 1.5f : 4);
    }
    EXPECT_EQ(table->child("Slice/JamBelow")->get<Sprite>()->colour, offers[0]->colour);
    EXPECT_EQ(table->child("Slice/JamOnSlice")->get<Sprite>()->colour, offers[1]->colour);
}

TEST(Kitchen, TheMenuTakesATapAtAnyTimeWhileItShowsTheWish) {
    Breakfast game;
    game.putOnBib();
    game.waitForWish();
    auto view = game.room.menu->parent()->get<ScrollView>();
    for (int frames = 0; frames < 240; frames++) {
        game.wait(frameLength);
        ASSERT_FALSE(view->isMoving()) << frames;
    }
}

TEST(Kitchen, TheNapkinWipesTheCrumbsAway) {
    Breakfast game;
    game.putOnBib();
    game.eatWish();
    EXPECT_EQ(game.room.foodCrumbs.at(0)->colour.a, 1);
    EXPECT_FALSE(game.room.foodCrumbs.at(0)->get<ShopPicture>()) << "what the shop changes is no crumb";
    auto move = game.room.help->next();
    game.drag(move.thing, game.mouth());
    game.wait(1.1f);
    EXPECT_EQ(game.room.foodCrumbs.at(0)->colour.a, 0);
}

/// Wherever a child has got to: the hand comes soon, and who does what it shows gets there.
TEST(Kitchen, TheHandHelpsFromAnywhere) {
    for (int seed = 1; seed <= 4; seed++) {
        SCOPED_TRACE(seed);
        Breakfast game;
        auto& room = game.room;
        seedRandom(seed);
        auto anywhere = [] { return Vec2{randomFloat(-6, 6), randomFloat(-4, 3)}; };
        for (int i = 0; i < 40 * seed && !room.thought; i++) {
            game.press(anywhere());
            game.moveTo(anywhere());
            game.lift();
            game.wait(randomFloat(0, 1));
        }
        auto menu = room.menu->parent()->get<ScrollView>();
        for (int moves = 0; moves < 120 && !room.thought; moves++) {
            game.waitFor([&] { return room.thought || (room.help->isShown() && !menu->isMoving()); }, 12);
            auto move = room.help->next();
            if (move.goal)
                game.drag(move.thing, move.goal->position());
            else if (move.thing)
                game.tap(move.thing);
        }
        EXPECT_TRUE(room.thought);
    }
}

TEST(Kitchen, AnyChildCanPlayIt) { childPlays("Kitchen", 600); }

}  // namespace kitchen
