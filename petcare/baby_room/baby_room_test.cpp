#include "petcare/baby_room/baby_room.h"

#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "core/game_frame/obedient_play.h"
#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "engine/play.h"

namespace baby_room {

struct Garden : Play {
    BabyRoom& now() const { return *BabyRoom::instance; }
    GameData& data = GameManager::instance->gameData;
    Garden() : Play("BabyRoom") { wait(4); }
    void visit(int henSize) {
        data.henSize = henSize;
        openScene("BabyRoom");
        wait(4);
    }
    void feed() {
        waitFor([&] { return !now().isBusy() && seenWorm(); });
        drag(seenWorm(), forehead());
        waitFor([&] { return !now().isHenGrowing; }, 10);
    }
    Ref<Worm> seenWorm() const {
        for (auto& worm : all<Worm>())
            if (std::abs(worm->position().x) < 6) return worm;
        return nullptr;
    }
    Vec2 forehead() const { return now().hen->position() + Vec2{0, height() - 0.5f}; }
    float height() const { return boundsOf(now().hen->object()).size().y; }
};

TEST(BabyRoom, PlaysUntilTheEighthWormIsAnEggWithASmiley) {
    Garden game;
    int smileys = game.data.TotalSmiley;
    float before = game.now().hen->object().scale().x;
    game.feed();
    EXPECT_EQ(game.data.henSize, 1);
    EXPECT_GT(game.now().hen->object().scale().x, before);
    game.visit(7);
    EXPECT_EQ(game.now().bird->get<Figure>()->figureName(), "hen-big");
    game.feed();
    EXPECT_EQ(game.data.henSize, 0);
    EXPECT_EQ(game.data.TotalSmiley, smileys + 1) << "saved with the last worm, whatever happens to the app";
    ASSERT_TRUE(game.now().egg->isShown());
    game.tap(game.now().egg);
    game.waitFor([&] { return !game.now().isEggPanelOn; }, 20);
    EXPECT_EQ(game.data.TotalSmiley, smileys + 1);
    EXPECT_EQ(game.now().bird->get<Figure>()->figureName(), "hen-small");
    game.feed();
    EXPECT_EQ(game.data.henSize, 1);
}

TEST(BabyRoom, TheHenIsTallerWithEveryWorm) {
    Garden game;
    float before = 0;
    for (int eaten : {0, 1, 3, 4, 6, 7}) {
        game.visit(eaten);
        EXPECT_GT(game.height(), before + 0.2f) << eaten;
        before = game.height();
    }
}

TEST(BabyRoom, AWormThatIsTakenWhileTheHenEatsWaitsInTheHand) {
    Garden game;
    game.waitFor([&] { return bool(game.seenWorm()); });
    game.drag(game.seenWorm(), game.forehead());
    game.press(copyAt(game.now().worm, {-4, -3}, game.now().worms));
    game.waitFor([&] { return !game.now().isBusy(); });
    game.moveTo(game.forehead());
    game.lift();
    EXPECT_EQ(game.data.henSize, 2);
}

TEST(BabyRoom, TheHandLeadsToAnEgg) {
    Garden game;
    ObedientChild child(game, "BabyRoom");
    for (double begin = gameSeconds(); !game.now().isEggPanelOn && gameSeconds() - begin < 180;) {
        child.follow();
        game.wait(0.1f);
    }
    EXPECT_TRUE(game.now().isEggPanelOn) << "the hen has eaten " << game.data.henSize;
}

TEST(BabyRoom, AHenThatCannotBeStartsAnew) {
    Garden game;
    game.visit(8);
    EXPECT_EQ(game.now().eaten, 0);
    game.feed();
    EXPECT_EQ(game.data.henSize, 1);
}

TEST(BabyRoom, AWormBesideTheHenIsGoneAndTheHenFallsAsleep) {
    Garden game;
    game.waitFor([&] { return bool(game.seenWorm()); });
    auto worm = game.seenWorm();
    game.drag(worm, Vec2{4.5f, -2.5f});
    game.wait(2.2f);
    EXPECT_FALSE(worm);
    EXPECT_EQ(game.data.henSize, 0);
    game.wait(14);
    EXPECT_EQ(game.now().bird->state(), "sleep");
    game.tap(game.now().hen);
    EXPECT_EQ(game.now().bird->state(), "shake");
}

TEST(BabyRoom, AButterflyThatIsTouchedFliesOnToItsPlaceAndThenAway) {
    Garden game;
    auto butterfly = game.first<Butterfly>();
    game.tap(butterfly);
    game.waitFor([&] { return distance(butterfly->position(), {0, 3.7f}) < 0.1f; }, 3);
    game.waitFor([&] { return std::abs(butterfly->position().x) > 8; }, 3);
}

TEST(BabyRoom, APetLeadsWhereItWantsToGo) {
    Garden game;
    game.wait(5);
    for (auto& pet : game.all<WishingPet>()) {
        std::string room = pet->sceneName;
        int number = pet->get<Pet>()->number();
        game.tap(pet);
        game.waitFor(room);
        EXPECT_EQ(chosenPet, number);
        break;
    }
}

TEST(BabyRoom, TheHenSnoresInItsOwnRoomOnly) {
    auto isHeard = [] {
        return std::ranges::any_of(findAll<AudioSource>(),
                                   [](auto& one) { return one->isPlaying() && one->clip == AudioClip("snore"); });
    };
    Garden game;
    game.wait(16);
    ASSERT_TRUE(isHeard());
    game.tap(findFirst<DoubleTapToBack>());
    game.tap(findFirst<DoubleTapToBack>());
    game.waitFor("Menu");
    EXPECT_FALSE(isHeard());
}

TEST(BabyRoom, AnyChildCanPlayIt) { childPlays("BabyRoom", 400); }

}  // namespace baby_room
