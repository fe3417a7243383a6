#include "games/kitchen/monkey_bath/monkey_bath.h"

#include <gtest/gtest.h>

#include "core/effects/soap_bubble.h"
#include "core/game_manager/game_manager.h"
#include "engine/audio_source.h"
#include "engine/play.h"

namespace monkey_bath {

struct Bath : Play {
    MonkeyBathGame& bath = *MonkeyBathGame::instance;
    explicit Bath(int animal) : Play("MonkeyBath") {
        waitFor([&] { return bath.muddyAnimals.at(animal)->object().isShown() && !GameManager::instance->worldLock; });
        wait(0.5f);
        tap(bath.muddyAnimals.at(animal));
        waitFor([&] { return bath.character && isOpen(0); }, 5);
    }
    bool isOpen(int step) const { return bath.buttons.at(step)->isOn(); }
    Ref<Object> tool(int step) const { return bath.tools->child(step); }
    void take(int step) {
        tap(bath.buttons.at(step));
        wait(1.5f);
    }
    /// Holds a tool and goes to and fro with it, from the top down.
    void rub(int step, Rect over) {
        press(tool(step));
        for (float y = over.max.y; y > over.min.y; y -= 0.6f) {
            moveTo(Vec2{over.min.x, y});
            moveTo(Vec2{over.max.x, y});
        }
        lift();
        wait(1);
    }
    void drop(int step) {
        press(tool(step));
        lift();
        wait(0.5f);
    }
};
const Rect head{{-3, 0.6f}, {0.8f, 2.2f}}, wholeAnimal{{-3, -2.6f}, {0.8f, 2.2f}};

TEST(MonkeyBath, PlaysToItsReward) {
    Bath game(0);
    auto& bath = game.bath;
    EXPECT_FALSE(game.isOpen(1));
    game.drag(bath.buttons[0], Vec2{1, 1.5f});
    EXPECT_GT(bath.blownAway, 0) << "pulled out of its tray, it works at once";
    game.wait(1);
    game.rub(0, {{-1, 1}, {1.6f, 2.4f}});
    EXPECT_FALSE(game.isOpen(1)) << "leaves are left, " << bath.blownAway << " are gone";
    game.rub(0, {{-1, -2.5f}, {1.6f, 2.4f}});
    EXPECT_EQ(bath.blownAway, 7);

    game.take(1);
    game.tap(game.tool(1));
    game.tap(game.tool(1));
    EXPECT_TRUE(bath.marks().lather[0]->isShown());

    game.take(2);
    game.rub(2, head);
    EXPECT_FALSE(game.isOpen(3)) << "there is not enough foam yet";
    game.waitFor([&] { return bath.toolHand->object().isShown(); }, 6);  // whoever stops too early is shown where to go on
    for (float lower : {0.f, 0.3f}) game.rub(2, {wholeAnimal.min, wholeAnimal.max - Vec2{0, lower}});
    EXPECT_FALSE(bath.marks().lather[0]->isShown());

    game.take(3);
    game.drop(3);
    EXPECT_TRUE(bath.marks().dirt[0]->isShown()) << "no water has touched it";
    game.rub(3, {{-2.8f, 3}, {-2.4f, 3.5f}});
    EXPECT_FALSE(game.isOpen(4)) << "foam is left";
    EXPECT_TRUE(bath.marks().drops[0]->isShown());
    game.rub(3, {{-3.4f, 3}, {1, 4}});

    game.take(4);
    game.drop(4);
    EXPECT_TRUE(game.isOpen(4)) << "it is still wet";
    game.rub(4, wholeAnimal);
    EXPECT_FALSE(game.isOpen(4));
    game.waitFor("MiniGame", 15);
}

TEST(MonkeyBath, FoamCoversTheAnimalButNotItsFace) {
    Bath game(2);
    game.bath.callButton(2);
    game.take(2);
    game.rub(2, wholeAnimal);
    game.rub(2, wholeAnimal);
    auto foam = game.all<Foam>();
    Vec2 nose = game.bath.character->get<Figure>()->point("nose");
    EXPECT_GT(foam.size(), 15u);
    EXPECT_LT(foam.size(), 60u) << "none comes where there is some";
    for (auto& one : foam) EXPECT_GT(distance(one->position(), nose), 0.7f);

    auto bubble = game.first<SoapBubble>();
    ASSERT_TRUE(bubble) << "some rise while it is scrubbed";
    game.tap(bubble->position());
    EXPECT_FALSE(bubble);
}

TEST(MonkeyBath, TheHandAloneLeadsToEnoughFoam) {
    Bath game(3);
    game.bath.callButton(2);
    game.take(2);
    for (int moves = 0; moves < 20 && !game.isOpen(3); moves++) {
        auto [sponge, bareSpot] = game.bath.help->next();
        game.drag(sponge, bareSpot);
        game.wait(1);
    }
    EXPECT_TRUE(game.isOpen(3));
}

TEST(MonkeyBath, TheAnimalLaughsOnceWhenWaterReachesIt) {
    Bath game(0);
    auto isLaughing = [&] {
        return std::ranges::any_of(game.all<AudioSource>(),
                                   [&](auto& source) { return source->isPlaying() && source->clip == game.bath.bathHappySound; });
    };
    game.bath.callButton(3);
    game.take(3);
    game.press(game.tool(3));
    game.moveTo(Vec2{-1.2f, 3.5f});
    EXPECT_TRUE(isLaughing());
    game.wait(2);
    EXPECT_FALSE(isLaughing());
}

TEST(MonkeyBath, AnyChildCanPlayIt) { childPlays("MonkeyBath", 600); }

}  // namespace monkey_bath
