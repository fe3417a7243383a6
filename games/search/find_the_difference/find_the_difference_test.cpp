#include "games/search/find_the_difference/find_the_difference.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace find_the_difference {

namespace {

/// Where one of the differences that are left lies in the second picture, in the world.
Vec2 remaining(const DifferenceImages& images) {
    auto& detector = *images.differentiator;
    Rect box = images.image2->box();
    for (int x = 0; x < detector.image1.width(); x++)
        for (int y = 0; y < detector.image1.height(); y++)
            if (detector.isMismatch(x, y)) {
                Vec2 share{float(x) / float(detector.image1.width()), float(y) / float(detector.image1.height())};
                return images.image2->object().world()(box.min + share * box.size());
            }
    return {};
}

/// Far from all differences, in the second picture.
Vec2 nothing(const DifferenceImages& images) {
    auto& detector = *images.differentiator;
    Rect box = images.image2->box();
    constexpr int reach = 160, step = 20;
    auto isNear = [&](int x, int y) {
        for (int i = x - reach; i <= x + reach; i++)
            for (int j = y - reach; j <= y + reach; j++)
                if (detector.isMismatch(i, j)) return true;
        return false;
    };
    for (int x = step; x < detector.image1.width(); x += step)
        for (int y = step; y < detector.image1.height(); y += step) {
            Vec2 share{float(x) / float(detector.image1.width()), float(y) / float(detector.image1.height())};
            Vec2 place = images.image2->object().world()(box.min + share * box.size());
            if (!isNear(x, y) && touchableAt(place).size() == 1) return place;
        }
    return {};
}

void choose(Play& game, int id) {
    game.wait(0.1f);
    game.tap(game.all<ListedPair>().at(id));
    game.wait(0.1f);
}

}  // namespace

TEST(FindTheDifference, PairsFollowEachOtherWithoutAnEnd) {
    Play game("FindTheDifference");
    auto& manager = *game.first<FindTheDifferenceGame>();
    auto& images = *manager.diffImage;
    choose(game, 0);
    game.tap(nothing(images));
    EXPECT_EQ(images.currentLives, 2);
    game.wait(0.5f);
    for (int found = 1; found <= 5; found++) {
        game.tap(remaining(images));
        EXPECT_EQ(images.currentProgress, found + 1);
        game.wait(0.5f);
    }
    game.waitFor([&] { return manager.nextPanel->isActive(); }, 4);
    game.wait(0.5f);
    EXPECT_EQ(manager.nextImage->picture, manager.image1Textures[1]);
    game.tap(findObject("GoOn"));
    game.wait(0.3f);
    EXPECT_EQ(manager.levelNo, 1);
    EXPECT_EQ(images.currentProgress, 1);
    EXPECT_EQ(images.currentLives, 2) << "lives are carried on";
    EXPECT_TRUE(manager.object().scene().name == "FindTheDifference" && findObject("Marks")->children().empty());

    for (int miss = 0; miss < 2; miss++) {
        game.tap(nothing(images));
        game.wait(0.3f);
    }
    EXPECT_TRUE(manager.reTry->isActive());
    EXPECT_EQ(manager.retryImage->picture, manager.image1Textures[1]);
    game.tap(findObject("Again"));
    EXPECT_EQ(images.currentLives, 3);

    game.tap(remaining(images));
    game.tap(findObject("ToList"));
    manager.touchResponse(11);
    EXPECT_EQ(images.currentProgress, 1) << "another pair begins anew";
    for (int i = 0; i < 5; i++) {
        game.tap(findObject("Hint"));
        game.wait(0.3f);
    }
    game.wait(3);
    EXPECT_EQ(manager.nextImage->picture, manager.image1Textures[0]) << "after the last pair comes the first";
}

TEST(FindTheDifference, EachPairHasFiveDifferences) {
    Play game("FindTheDifference");
    auto& manager = *game.first<FindTheDifferenceGame>();
    auto& detector = *manager.diffImage->differentiator;
    manager.objectOnOff(true);
    manager.diffImage->check = false;
    for (size_t i = 0; i < manager.image1Textures.size(); i++) {
        detector.image1 = manager.image1Textures[i].texture();
        detector.image2 = manager.image2Textures[i].texture();
        detector.circle.clear();
        detector.compareImage();
        for (int hints = 0; hints < 9; hints++) detector.searchMismatchForHint();
        std::string places;
        for (auto& one : detector.circle)
            places +=
                " (" + std::to_string(one.centreX) + " " + std::to_string(one.centreY) + " r" + std::to_string(one.radius) + ")";
        EXPECT_EQ(detector.circle.size(), 5) << manager.image1Textures[i].name() << places;
    }
}

TEST(FindTheDifference, BlocksThatDifferMakeOneRegionWithTheirNeighbours) {
    Play game("FindTheDifference");
    auto& manager = *game.first<FindTheDifferenceGame>();
    auto& detector = *manager.diffImage->differentiator;
    manager.objectOnOff(true);
    detector.subsquare = 7;
    detector.expandMisMatch = 2;
    struct {
        uint8_t grey;
        std::vector<Vec2> changed;  ///< blocks, by column and row
        size_t regions;
    } cases[] = {
        {255, {}, 0},
        {30, {{5, 5}}, 0},  // 30 / 255 is within the tolerance
        {31, {{5, 5}}, 1},
        {255, {{3, 3}, {8, 3}}, 1},  // their grown patches touch
        {255, {{3, 3}, {9, 3}}, 2},
    };
    for (auto& one : cases) {
        Texture plain(105, 105, {0, 0, 0, 255}), other = plain.copy();
        for (Vec2 block : one.changed)
            for (int x = 0; x < 7; x++)
                for (int y = 0; y < 7; y++) other.set(int(block.x) * 7 + x, int(block.y) * 7 + y, {one.grey, 0, 0, 255});
        detector.image1 = plain;
        detector.image2 = other;
        detector.circle.clear();
        detector.compareImage();
        for (int i = 0; i < 4; i++) detector.searchMismatchForHint();
        EXPECT_EQ(detector.circle.size(), one.regions) << int(one.grey) << " " << one.changed.size();
    }
    EXPECT_EQ(detector.circle[0].centreX, 3 * 7 + 3);
    EXPECT_EQ(detector.circle[0].radius, 28);
}

TEST(FindTheDifference, AnyChildCanPlayIt) { childPlays("FindTheDifference", 600); }

}  // namespace find_the_difference
