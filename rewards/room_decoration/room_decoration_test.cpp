#include "rewards/room_decoration/room_decoration.h"

#include <gtest/gtest.h>

#include "core/drag/corner_play.h"
#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "engine/files.h"
#include "engine/play.h"
#include "engine/window.h"

namespace room_decoration {

namespace {

const std::string header = RoomFile::header;
std::filesystem::path file() { return dataFolder() / "RewardedGame1.csv"; }

struct House : Play {
    explicit House(const std::string& stored = "")
        : Play("RoomDecoration", [&] {
              if (!stored.empty()) writeFile(file(), stored);
          }) {
        beIn();
    }
    void beIn() {
        wait(1);
        waitFor([] { return !GameManager::instance->worldLock; });
    }
    static RoomDecorationGame& house() { return *RoomDecorationGame::instance; }
    Ref<Gift> item(int id) const { return house().barThings->gifts.at(id); }
    /// What is in the file once the child has left.
    std::string leave() {
        GameManager::instance->goToScene("0_HomeScreen");
        waitFor("0_HomeScreen");
        wait(1);
        return readFile(file()).value_or("none");
    }
    void comeBack() {
        GameManager::instance->goToScene("RoomDecoration");
        waitFor("RoomDecoration");
        beIn();
    }
};

}  // namespace

TEST(RoomDecoration, WhatComesFromTheAccountJoinsWhatIsThere) {
    House child;
    child.tap(child.item(1));
    child.wait(1);
    auto own = child.first<RoomThing>();
    kept::keepAll();
    std::string room = *readFile(file());
    writeFile(file(), room + "\n" + child.house().scrollPictures[2].name() + ",1,2,0,7");
    arrivals::onRoom();
    child.wait(0.1f);
    EXPECT_TRUE(own) << "the child may hold it";
    EXPECT_EQ(child.all<RoomThing>().size(), 2u);
    own->turnRound();
    std::string left = child.leave();
    EXPECT_EQ(std::ranges::count(left, '\n'), 2) << left;
    EXPECT_NE(left.find(",-1,"), left.npos) << left;
}

TEST(RoomDecoration, ThingsAreWhereTheChildHasPutThem) {
    House child;
    EXPECT_EQ(readFile(file()), "") << "a first visit makes an empty file";
    child.tap(child.item(1));
    child.tap(child.item(5));
    EXPECT_EQ(child.all<RoomThing>().size(), 1u) << "the sixth is still to be won";
    child.wait(1);
    child.press(child.item(2));
    for (float y : {-2.5f, -1.5f, -0.5f, 0.5f}) child.moveTo(Vec2{child.item(2)->position().x, y});
    child.moveTo(mainCamera()->position() + Vec2{-2, 1});
    child.lift();
    auto things = child.all<RoomThing>();
    ASSERT_EQ(things.size(), 2u);
    EXPECT_LT(distance(things[1]->position(), mainCamera()->position() + Vec2{-2, 1}), 1.5f) << "the same finger carries it on";
    child.tap(things[1]->buttons->child(0));
    child.wait(0.5f);
    EXPECT_TRUE(child.house().isBarUp) << "the next thing can come out";
    Vec2 place = things[1]->position();
    std::string stored = child.leave();
    EXPECT_NE(stored.find("\nnoto:framed-picture,-1,"), stored.npos) << stored;
    child.comeBack();
    things = child.all<RoomThing>();
    ASSERT_EQ(things.size(), 2u);
    EXPECT_LT(distance(things[1]->position(), place), 0.01f);
    child.tap(things[1]);
    child.tap(things[1]->buttons->child(1));
    child.wait(0.2f);
    EXPECT_EQ(child.all<RoomThing>().size(), 1u);
}

TEST(RoomDecoration, TheBarGivesNothingToRoomsThatFlyPast) {
    Play child("RoomDecoration");
    child.wait(1);
    ASSERT_TRUE(GameManager::instance->worldLock);
    for (float pull : {0.f, 200.f}) {
        Vec2 couch = mainCamera()->toScreen(child.first<GiftList>()->gifts[0]->position());
        input::fingerDown(0, couch);
        child.wait(0.1f);
        input::fingerMoved(0, couch + Vec2{0, pull});
        child.wait(0.1f);
        input::fingerUp(0);
        child.wait(0.1f);
    }
    EXPECT_TRUE(child.all<RoomThing>().empty());
}

TEST(RoomDecoration, NothingIsLetGoBehindTheBar) {
    House child(header + "\nnoto:tulip,1,10,0,1");
    auto tulip = child.first<RoomThing>();
    child.press(tulip);
    child.moveTo(Vec2{10, mainCamera()->view().min.y + 0.2f});
    child.lift();
    child.house().moveBar();
    child.wait(1);
    EXPECT_GT(tulip->get<Collider>()->bounds().max.y, child.house().bar->get<Sprite>()->bounds().max.y);
}

TEST(RoomDecoration, ASmallThingStaysWithinReach) {
    House child(header + "\nnoto:tulip,1,1,0,1");
    auto tulip = child.first<RoomThing>();
    tulip->setPosition(mainCamera()->position());
    expectNothingStaysBehindButtons(child, tulip->get<Collider>());
}

TEST(RoomDecoration, TwoQuickTapsThrowNothingAway) {
    House child(header + "\nnoto:couch-and-lamp,1,1,0,1");
    auto couch = child.first<RoomThing>();
    child.house().lowerBar();
    mainCamera()->size = child.house().scrollCam->nearest;
    mainCamera()->setPosition(couch->position());
    child.house().select(couch->buttons);
    child.wait(0.5f);
    Vec2 bin = mainCamera()->toScreen(couch->buttons->child(1)->position());
    child.house().select(nullptr);
    child.wait(1);
    for (int i = 0; i < 2; i++) {
        input::fingerDown(0, bin);
        child.wait(0.1f);
        input::fingerUp(0);
        child.wait(0.1f);
    }
    EXPECT_TRUE(couch);
    EXPECT_TRUE(child.house().shownButtons) << "the first one has brought the bin";
}

TEST(RoomDecoration, OneThingAfterTheOtherAnswersQuickTaps) {
    House child(header + "\nnoto:bed,1,-2,0,3\nnoto:couch-and-lamp,1,2,0,4");
    child.house().lowerBar();
    mainCamera()->setPosition({});
    child.wait(1);
    for (auto& thing : child.all<RoomThing>()) {
        input::fingerDown(0, mainCamera()->toScreen(thing->position()));
        child.wait(0.1f);
        input::fingerUp(0);
        child.wait(0.1f);
        EXPECT_EQ(child.house().shownButtons, thing->buttons);
    }
}

TEST(RoomDecoration, LooksTheSameAfterLeavingAlsoWithDamagedLines) {
    std::string stored = header + "\nnoto:bed,1,oops,0,3\nnoto:bed,1,nan,0,3\nnoto:spaceship,1,2,0,4";
    for (int i = 0; i < 60; i++)
        stored += "\nnoto:" + std::string(i % 2 ? "chair" : "television") + "," + (i % 3 ? "1" : "-1") + "," +
                  std::to_string(4 + i % 12) + ".5," + std::to_string(i % 5 - 2) + "," + std::to_string(100 - i);
    House child(stored);
    auto room = [] {
        for (auto other : {"Interface", "Help", "HomeButton"}) findObject(other)->hide();
        return screenshot(480, 360);
    };
    Texture before = room();
    EXPECT_EQ(child.leave(), stored);
    child.comeBack();
    EXPECT_TRUE(std::ranges::equal(before.pixels(), room().pixels()));
}

TEST(RoomDecoration, TappedThingsFindRoomBesideEachOther) {
    House child;
    for (int i = 0; i < 4; i++) child.tap(child.item(i));
    child.wait(1);
    auto things = child.all<RoomThing>();
    ASSERT_EQ(things.size(), 4u);
    EXPECT_GT(things[2]->position().y, things[0]->position().y + 1) << "the picture hangs on the wall";
    for (auto& one : things)
        for (auto& other : things) EXPECT_TRUE(one == other || distance(one->position(), other->position()) > 1.8f);

    child.house().scrollCam->lookAt(mainCamera()->position() + Vec2{0, 2});
    child.wait(0.1f);
    child.tap(child.item(0));
    child.wait(0.5f);
    EXPECT_GT(child.all<RoomThing>().back()->get<Collider>()->bounds().min.y,
              child.house().bar->get<Sprite>()->bounds().max.y - 0.1f)
        << "it stands behind the bar";
}

TEST(RoomDecoration, IsWrittenWhenTheAppGoesToTheBackgroundAndWithinTenSeconds) {
    for (bool isPaused : {true, false}) {
        House child;
        child.tap(child.item(0));
        isPaused ? game::pause(true) : child.wait(9);
        EXPECT_TRUE(readFile(file())->starts_with(header + "\nnoto:couch-and-lamp,1,")) << isPaused;
        game::pause(false);
    }
}

TEST(RoomDecoration, WhoOnlyLooksKeepsTheRoomThatComesFromTheAccountMeanwhile) {
    const std::string bed = header + "\nnoto:bed,1,2,0,3", chair = header + "\nnoto:chair,1,2,0,3";
    for (bool changesIt : {false, true}) {
        House child(bed);
        writeFile(file(), chair);
        if (changesIt) child.tap(child.item(0));
        std::string left = child.leave();
        EXPECT_EQ(left == chair, !changesIt) << left;
        EXPECT_EQ(left.starts_with(bed), changesIt) << left;
    }
}

TEST(RoomDecorationByChance, AnyChildCanPlayIt) { childPlays("RoomDecoration", 200); }

}  // namespace room_decoration
