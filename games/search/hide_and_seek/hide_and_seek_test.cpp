#include "games/search/hide_and_seek/hide_and_seek.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace hide_and_seek {

struct HideAndSeek : testing::Test {
    Play game{"HideAndSeek"};
    HideAndSeekGame& land = *game.first<HideAndSeekGame>();

    /// Pushes the landscape until a place is well in view.
    void bringIntoView(Ref<HidingPlace> place) {
        for (int pushes = 0; !land.isInView(place); pushes++) {
            ASSERT_LT(pushes, 40) << place->animalName() << " is out of reach";
            float side = place->position().x > 0 ? 1 : -1;
            game.drag(Vec2{2.5f * side, 1.4f}, Vec2{-1.5f * side, 1.4f});
            game.waitFor([&] { return !land.strip->isMoving(); }, 4);
        }
    }
    void tap(Ref<HidingPlace> place) { game.tap(place->position() + Vec2{0, 0.7f}); }
};

TEST_F(HideAndSeek, PlaysToItsReward) {
    std::vector<std::string> asked;
    for (int i = 0; i < land.animalsToFind; i++) {
        game.waitFor([&] { return !land.isLocked; }, 15);
        auto sought = land.sought;
        EXPECT_EQ(std::ranges::count(asked, sought->animalName()), 0);
        asked.push_back(sought->animalName());
        auto other = land.places.back();
        if (i == 1 && other != sought) {
            bringIntoView(other);
            tap(other);
            game.wait(0.5f);
            EXPECT_FALSE(land.isLocked) << "another animal is not the right one";
        }
        bringIntoView(sought);
        tap(sought);
        game.wait(0.3f);
        EXPECT_TRUE(land.isLocked);
    }
    game.waitFor("MiniGame", 15);
}

TEST_F(HideAndSeek, EveryAnimalHidesOnceAndCanBeReached) {
    game.waitFor([&] { return !land.isLocked; }, 15);
    EXPECT_EQ(land.places.size(), 12u);
    std::vector<std::string> names;
    for (auto& place : land.places) {
        EXPECT_EQ(std::ranges::count(names, place->animalName()), 0);
        names.push_back(place->animalName());
        bringIntoView(place);
    }
}

TEST_F(HideAndSeek, WhoLooksOutIsSeenOverEachCover) {
    game.waitFor([&] { return !land.isLocked; }, 15);
    for (auto& place : land.places) place->peek();
    game.wait(0.6f);
    for (auto& place : land.places) {
        auto& animal = place->hider->object().getBelow<Figure>()->object();
        EXPECT_GT(boundsOf(animal).max.y, boundsOf(*place->cover).max.y + 0.3f) << place->animalName();
    }
}

TEST_F(HideAndSeek, APlaceAnswersWhereTheViewCutsItOff) {
    game.waitFor([&] { return !land.isLocked; }, 15);
    float place = land.sought->position().x, edge = std::copysign(mainCamera()->view().max.x, place - land.strip->place());
    land.strip->scrollTo(land.strip->place() + edge * 1.05f - place, 0.1f);
    game.wait(0.5f);
    game.tap(Vec2{edge * 0.95f, land.sought->position().y + 0.7f});
    EXPECT_TRUE(land.isLocked) << "found";
}

TEST_F(HideAndSeek, AHintBringsTheAnimalIntoViewAndTheLensRepeatsIt) {
    game.waitFor([&] { return !land.isLocked; }, 15);
    game.waitFor([&] { return land.hintCircle->isShown(); }, 30);
    game.wait(1.5f);
    EXPECT_TRUE(land.isInView(land.sought));
    land.strip->scrollTo(land.sought->position().x > 0 ? 1000 : -1000, 0.5f);
    game.wait(1);
    if (land.isInView(land.sought)) land.strip->scrollTo(land.strip->place() > 0 ? -1000 : 1000, 0.5f);
    game.wait(1);
    game.tap(land.lens);
    game.wait(1.5f);
    EXPECT_TRUE(land.isInView(land.sought));
    tap(land.sought);
    game.wait(0.3f);
    EXPECT_FALSE(land.hintCircle->isShown());
}

TEST(HideAndSeekAtRandom, AnyChildCanPlayIt) { childPlays("HideAndSeek", 400); }

}  // namespace hide_and_seek
