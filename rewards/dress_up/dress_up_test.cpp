#include "rewards/dress_up/dress_up.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "rewards/gifts/visit.h"

namespace dress_up {

namespace {

struct DressingRoom : Play {
    DressingRoom() : Play("DressUp") { wait(3); }
    static DressUpGame& room() { return *DressUpGame::instance; }
    static std::vector<int> kept() { return SavedGame::load().selectedItemNo; }
    Ref<Gift> dress(int kind, int serialNo) const { return room().lists.at(kind)->gifts.at(serialNo); }
    void put(int kind, int serialNo) {
        tap(dress(kind, serialNo));
        wait(1);
    }
    const Garment& worn(const char* part) const { return room().tuvo->object().child(part)->get<DressedPart>()->worn(); }
};
enum { hats, shirts, trousers, shoes, wings, costumes };

}  // namespace

TEST(DressUp, TuvoWearsWhatTheChildChooses) {
    DressingRoom child;
    EXPECT_GT(child.dress(hats, 1)->position().y, child.dress(hats, 0)->position().y) << "what is new hangs first";
    EXPECT_GT(child.dress(hats, 0)->position().y, child.dress(hats, 2)->position().y);
    child.put(hats, 1);
    child.drag(child.dress(shirts, 0), DressingRoom::room().body);  // a hand pulls it to him
    child.wait(1);
    child.put(shirts, 2);
    EXPECT_EQ(DressingRoom::kept(), (std::vector<int>{1, 0, -1, -1, -1, -1})) << "the third shirt is still to be won";
    EXPECT_EQ(child.worn("Shirt").layer, "shirt");
    child.tap(DressingRoom::room().rope);
    child.waitFor([&] { return DressingRoom::room().canChangeRack; });
    child.put(costumes, 1);
    EXPECT_EQ(DressingRoom::kept(), (std::vector<int>{-1, -1, -1, -1, -1, 1}));
    EXPECT_TRUE(child.worn("Shirt").isEmpty() && child.worn("Dress").layer == "dress");
    child.tap(DressingRoom::room().rope);
    child.waitFor([&] { return DressingRoom::room().canChangeRack; });
    child.put(hats, 0);
    EXPECT_EQ(child.worn("Dress").layer, "dress") << "a hat goes with a costume";
    DressingRoom::room().undress();
    EXPECT_TRUE(child.worn("Dress").isEmpty() && child.worn("Hat").isEmpty());
    EXPECT_EQ(DressingRoom::kept(), std::vector<int>(6, -1));
}

TEST(DressUp, TheHandShowsTheRopeAfterTheFirstDress) {
    DressingRoom child;
    auto& room = DressingRoom::room();
    child.tap(child.dress(hats, 1));
    child.waitFor([&] { return room.help->isShown(); }, 2);
    EXPECT_TRUE(room.rope->get<Collider>()->holds(room.help->tap->position()));
}

TEST(DressUp, ANewCostumeShowsItself) {
    Play child("DressUp", [] {
        GameData data{.loadingMainmenuNotForVeryFirstTime = true};
        giveFirstRewards(data);
        data.avalableDressCount[costumes] = 3;
        data.showRewardNotification.at(static_cast<size_t>(Badge::dresses)) = true;
        SavedGame::save(data);
        settings.set(newestDressKey, static_cast<int>(costumes));
    });
    child.wait(4);
    child.tap(DressingRoom::room().lists.at(costumes)->gifts.at(2));
    EXPECT_EQ(GameManager::instance->gameData.selectedItemNo[costumes], 2);
}

TEST(DressUp, WhatOnlyANewerAppHasDoesNotKeepOthersOff) {
    DressingRoom child;
    GameManager::instance->gameData.selectedItemNo[wings] = 99;
    child.put(hats, 1);
    EXPECT_FALSE(child.worn("Hat").isEmpty());
}

TEST(DressUp, ThreeLightsOutAndTheFirefliesGoHome) {
    DressingRoom child;
    auto& room = DressingRoom::room();
    auto pull = [&] {
        child.drag(room.rope, room.rope->position() - Vec2{0, 1.5f});
        child.waitFor([&] { return room.canChangeRack; }, 5);
    };
    pull();
    child.tap(room.jarCollider);
    child.wait(3);
    EXPECT_EQ(room.beesOut, 0) << "they sleep while costumes hang there";
    pull();
    for (int bee = 0; bee < 3; bee++) {
        child.tap(room.jarCollider);
        child.tap(room.rope);
        EXPECT_FALSE(room.isCostumeRackOn);
        child.waitFor([&] { return room.beesOut == bee + 1; }, 5);
    }
    child.tap(room.flyingBees[0]);
    child.wait(0.5f);
    child.tap(room.flyingBees[0]);
    EXPECT_EQ(room.lightsOff, 0) << "on again";
    for (auto& bee : room.flyingBees) {
        child.wait(0.5f);
        child.tap(bee);
    }
    EXPECT_GT(room.night->colour.a, 0.3f);
    child.waitFor([&] { return room.beesOut == 0 && room.jarCollider->isOn(); }, 8);
    EXPECT_LT(room.night->colour.a, 0.1f);
}

TEST(DressUp, APhotoGoesIntoItsOwnAlbum) {
    DressingRoom child;
    auto camera = findObject("Buttons")->child(0), album = findObject("Buttons")->child(1);
    child.tap(camera);
    child.tap(album);
    child.wait(1);
    EXPECT_TRUE(PictureGallery::instance->wall->isShown() && !DressingRoom::room().photo->isOpen()) << "one page at a time";
    PictureGallery::instance->close();
    child.wait(1);
    child.tap(camera);
    child.waitFor([&] { return DressingRoom::room().photo->isOpen(); }, 2);
    child.tap(findObject("Keep"));
    child.waitFor([&] { return !DressingRoom::room().photo->isOpen(); }, 3);
    auto files = savedPictures("/DressupGalleryImage");
    ASSERT_EQ(files.size(), 1u);
    EXPECT_EQ(PictureGallery::instance->pictures.size(), 1u);
}

TEST(DressUpByChance, AnyChildCanPlayIt) { childPlays("DressUp", 200); }

}  // namespace dress_up
