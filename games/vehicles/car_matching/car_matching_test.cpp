#include "games/vehicles/car_matching/car_matching.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/files.h"
#include "engine/interface/button.h"
#include "engine/palette.h"
#include "engine/play.h"

namespace car_matching {

namespace {

class Twins : public testing::Test {
protected:
    Twins() { game.wait(1); }
    static CarMatchingGame& cinema() { return *CarMatchingGame::instance; }
    void waitForTray() {
        game.waitFor([] { return cinema().isPlayable; }, 20);
        game.wait(0.4f);  // the tray comes up
    }
    /// In the tray that lies open.
    static Ref<Object> card(int id) { return cinema().trays.at(cinema().level)->child(static_cast<size_t>(id)); }
    void goBackToList() {
        auto button = cinema().listButton->getBelow<Button>();
        game.tap(button);
        EXPECT_FALSE(cinema().list->isShown()) << "a single tap throws no car away";
        game.tap(button);
    }
    /// To and fro over the whole car.
    void scribble() {
        Vec2 painted = cinema().car->object().world()(Vec2{-1.5f, 1});
        game.press(painted + Vec2{-1, -1});
        for (int row = 0; row < 8; row++) game.moveTo(painted + Vec2{row % 2 ? 4.4f : -1.2f, row * 0.42f - 1});
        game.lift();
        game.wait(0.1f);
    }
    /// Does what the hand shows, until the part is done.
    void playPart() {
        int part = cinema().level, car = cinema().roundCount;
        for (int tries = 0; tries < 12 && cinema().level == part && cinema().roundCount == car && cinema().isPlayable; tries++) {
            auto move = cinema().help->next();
            if (!move.thing) break;
            if (part == CarMatchingGame::painting && move.goal)
                scribble();
            else if (move.goal)
                game.drag(move.thing, move.goal);
            else
                game.tap(move.thing);
            game.wait(0.5f);
        }
        EXPECT_FALSE(cinema().isPlayable) << "part " << part;
    }

    Play game{"CarMatching"};
};

TEST_F(Twins, AreDressedAlikeThreeTimes) {
    game.tap(cinema().films.at(0)->object().parent());
    waitForTray();
    game.tap(cinema().box->colourButton.at(3));
    scribble();
    EXPECT_TRUE(cinema().isPlayable) << "another colour than its twin's";
    playPart();
    waitForTray();
    EXPECT_EQ(cinema().level, CarMatchingGame::props);
    game.tap(card(0));
    EXPECT_EQ(cinema().level, CarMatchingGame::props);
    playPart();
    waitForTray();
    playPart();
    waitForTray();
    ASSERT_EQ(cinema().level, CarMatchingGame::stickers);
    for (int i = 0; i < 3; i++) game.tap(card(3));  // more than belong there
    for (auto& place : game.all<StickerPlace>()) {
        game.tap(card(place->get<CarSticker>()->spriteId));
        game.wait(1);
    }
    for (auto& sticker : game.all<Sticker>()) EXPECT_FALSE(sticker->isPlaced) << "the child carries it there";
    EXPECT_TRUE(cinema().help->next().thing->get<Sticker>()) << "the hand carries what lies on the car already";
    playPart();
    while (cinema().roundCount < 3) {
        game.waitFor([] { return cinema().isPlayable || cinema().roundCount == 3; }, 30);
        game.wait(0.4f);
        bool areWheelsNew = cinema().isPlayable && cinema().level == CarMatchingGame::wheels;
        for (Object* wheel : cinema().trays[CarMatchingGame::wheels]->children())
            EXPECT_FALSE(areWheelsNew && wheel->child("Chosen")->isShown()) << "only the last car has it";
        if (cinema().isPlayable) playPart();
    }
    game.waitFor("MiniGame");
}

TEST_F(Twins, GoingBackToTheListEndsWhatIsOnItsWay) {
    game.tap(cinema().films.at(2)->object().parent());
    game.wait(1);
    goBackToList();
    game.wait(0.2f);
    game.tap(cinema().films.at(1)->object().parent());
    waitForTray();
    EXPECT_EQ(game.all<OwnCar>().size(), 1u);
    EXPECT_EQ(cinema().car->look.texPattern, 0);
    goBackToList();
    game.wait(5);
    EXPECT_TRUE(game.all<OwnCar>().empty());
    EXPECT_TRUE(cinema().list->isShown());
    EXPECT_LT(cinema().tray->localPosition().y, -2);
}

TEST_F(Twins, TheToolsRestWhileTheChildLooksAtTheScreen) {
    game.tap(cinema().films.at(0)->object().parent());
    waitForTray();
    for (bool isLooking : {true, false}) {
        game.tap(cinema().board);
        game.wait(0.5f);
        EXPECT_EQ(cinema().curtain->state(), isLooking ? "open" : "closed");
        EXPECT_EQ(cinema().isPlayable, !isLooking);
        EXPECT_EQ(cinema().car->paper->get<Collider>()->isOn(), !isLooking);
    }
    playPart();
}

TEST_F(Twins, TheLastStickerCountsAlsoWhileTheChildLooksAtTheScreen) {
    game.tap(cinema().films.at(0)->object().parent());
    while (waitForTray(), cinema().level != CarMatchingGame::stickers) playPart();
    auto places = game.all<StickerPlace>();
    for (size_t i = 1; i < places.size(); i++) {
        auto move = cinema().help->next();
        game.drag(move.thing, move.goal);
        game.wait(0.5f);
    }
    auto [card, place] = cinema().help->next();
    float aside = place->position().x > cinema().car->position().x ? -1.5f : 1.5f;
    game.drag(card, place->position() + Vec2{aside, 0});
    game.wait(1);
    game.tap(cinema().board);
    game.wait(0.5f);
    ASSERT_EQ(cinema().curtain->state(), "open");
    for (auto& sticker : game.all<Sticker>()) {
        if (sticker->isPlaced) continue;
        game.drag(sticker, place->position() + Vec2{aside, 0.4f});
        EXPECT_TRUE(sticker->isDropped) << "it stays on the car";
        game.drag(sticker, place);
    }
    game.wait(0.5f);
    game.tap(cinema().board);
    game.wait(0.5f);
    EXPECT_FALSE(cinema().isPlayable);
    game.waitFor([] { return cinema().roundCount == 1; }, 5);
}

TEST_F(Twins, ADesignIsKeptInAFileAndReplacesAnother) {
    game.tap(cinema().films.at(0)->object().parent());
    waitForTray();
    auto& car = *cinema().car;
    cinema().box->selectColour(4);
    car.setProps(2);
    car.setWheel(3);
    cinema().saveDesign();
    auto text = readFile(dataFolder() / "GameData_CarMatchDefault/GameData_CarMatch1.json");
    EXPECT_EQ(text, R"({"texColor":4,"texPattern":-1,"texGlitter":-1,"stickerDatas":[],"propsId":2,"wheelId":3})");
    car.setWheel(0);
    cinema().loadDesign();
    EXPECT_EQ(car.selectedWheelId, 3);
    EXPECT_EQ(car.look.propsId, 2);
    EXPECT_TRUE(car.look.stickerDatas.empty());
    cinema().checkMatch();
    game.wait(0.1f);
    EXPECT_FALSE(cinema().isPlayable) << "its paint is what is asked for now";
    waitForTray();
    EXPECT_EQ(cinema().twin->selectedPropsId, 2) << "and its prop";
}

TEST(CarMatching, AnyChildCanPlayIt) { childPlays("CarMatching", 300); }

}  // namespace

}  // namespace car_matching
