#include "games/search/find_the_difference/find_the_difference.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace find_the_difference {

namespace {

/// Far from all differences, in the second picture.
Vec2 nothing(const Album& album) {
    constexpr float reach = 160, step = 20;
    const Texture& texture = album.second->picture.texture();
    Rect box = album.second->box();
    for (float x = step; x < float(texture.width()); x += step)
        for (float y = step; y < float(texture.height()); y += step) {
            auto left = album.differences;
            Vec2 share{x / float(texture.width()), y / float(texture.height())};
            Vec2 place = album.second->object().world()(box.min + share * box.size());
            auto there = touchableAt(place);
            if (!left.take({x, y}, reach) && there && there->wholeGroup() != "UI") return place;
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
    auto& album = *manager.album;
    choose(game, 0);
    game.tap(nothing(album));
    EXPECT_EQ(album.lives, 2);
    game.wait(0.5f);
    for (int found = 1; found <= 5; found++) {
        Vec2 place = album.clue->position();
        game.tap(place);
        EXPECT_EQ(album.foundCount, found);
        game.tap(place);
        EXPECT_EQ(album.lives, 2) << "a double tap is no mistake";
        game.wait(0.5f);
    }
    game.waitFor([&] { return manager.nextPanel->isActive(); }, 1);
    game.wait(0.5f);
    EXPECT_EQ(manager.nextPicture->picture, manager.pictures[1]);
    game.tap(findObject("GoOn"));
    game.wait(0.3f);
    EXPECT_EQ(manager.pair, 1);
    EXPECT_EQ(album.foundCount, 0);
    EXPECT_EQ(album.lives, 2) << "lives are carried on";
    EXPECT_TRUE(album.marks->children().empty());

    for (int miss = 0; miss < 2; miss++) {
        game.tap(nothing(album));
        game.wait(4);
        EXPECT_FALSE(manager.help->isShown()) << "with one heart it comes as late as with three";
    }
    EXPECT_TRUE(manager.retryPanel->isActive());
    EXPECT_EQ(manager.retryPicture->picture, manager.pictures[1]);
    game.tap(findObject("Again"));
    EXPECT_EQ(album.lives, 3);

    game.tap(album.clue->position());
    EXPECT_EQ(album.foundCount, 1);
    game.tap(findObject("ToList"));
    manager.open(11);
    EXPECT_EQ(album.foundCount, 0) << "another pair begins anew";
    for (int i = 0; i < 5; i++) {
        game.tap(findObject("Hint"));
        game.wait(0.3f);
    }
    game.wait(3);
    EXPECT_EQ(manager.nextPicture->picture, manager.pictures[0]) << "after the last pair comes the first";

    game.tap(findObject("ToList"));
    EXPECT_TRUE(manager.list->isActive()) << "or any other";
    EXPECT_FALSE(manager.nextPanel->isShown());
    EXPECT_FALSE(album.marks->isActive());
    choose(game, 2);
    onBackKey();
    game.wait(0.5f);
    EXPECT_TRUE(manager.list->isActive());
}

TEST(FindTheDifference, ACircleFindsWhatIsInItAndAPullWhereItBegan) {
    Play game("FindTheDifference");
    auto& album = *game.first<FindTheDifferenceGame>()->album;
    choose(game, 7);
    Vec2 middle = album.clue->position(), radius{0, -0.7f};  // a snail at the lower edge: the circle begins below the picture
    game.press(middle + radius);
    for (float way = 0; way <= 360; way += 20) game.moveTo(middle + turned(radius, way));
    game.lift();
    EXPECT_EQ(album.foundCount, 1);
    game.wait(1);
    game.drag(album.clue->position(), album.second->position());
    EXPECT_EQ(album.foundCount, 2) << "a hand that pulls at it";
    EXPECT_EQ(album.lives, 3);
    game.tap(album.second->object().world()(Vec2{2.6f, -1.6f}));  // an egg, in both pictures
    EXPECT_EQ(album.lives, 2) << "however soon it comes";
}

TEST(FindTheDifference, EachPairHasFiveDifferences) {
    Play game("FindTheDifference");
    auto& manager = *game.first<FindTheDifferenceGame>();
    for (size_t i = 0; i < manager.pictures.size(); i++) {
        Differences differences(manager.pictures[i].texture(), manager.changedPictures[i].texture());
        int count = 0;
        std::string places;
        while (auto place = differences.takeAny()) {
            count++;
            places += " (" + std::to_string(int(place->x)) + " " + std::to_string(int(place->y)) + ")";
        }
        EXPECT_EQ(count, 5) << manager.pictures[i].name() << places;
    }
}

TEST(Differences, BlocksThatDifferMakeOneRegionWithTheirNeighbours) {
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
        Differences differences(plain, other);
        std::vector<Vec2> found;
        while (auto place = differences.takeAny()) found.push_back(*place);
        EXPECT_EQ(found.size(), one.regions) << int(one.grey) << " " << one.changed.size();
        if (one.regions == 2) {
            EXPECT_EQ(found[0], Vec2(3 * 7 + 3, 3 * 7 + 3));
        }
    }
}

TEST(FindTheDifference, AnyChildCanPlayIt) { childPlays("FindTheDifference", 600); }

}  // namespace find_the_difference
