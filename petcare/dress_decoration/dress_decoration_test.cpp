#include "petcare/dress_decoration/dress_decoration.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/files.h"
#include "engine/play.h"

namespace dress_decoration {

struct Workshop : Play {
    SceneManagerDressDecoration& room = *SceneManagerDressDecoration::instance;
    Workshop() : Play("DressDecoration") { wait(1); }
    Ref<Object> item(int index) const { return room.bottomPanels.at(static_cast<int>(room.step))->object().child(index + 1); }
    void choose(int index) {
        tap(item(index));
        wait(0.6f);
    }
    void goOn() {
        tap(room.nextButton);
        wait(0.6f);
    }
    void cut(int shape) {
        tap(item(shape));
        wait(0.6f);
        Vec2 there = room.scissors->position();
        wait(0.5f);
        EXPECT_EQ(room.scissors->position(), there) << "they wait for the child";
        press(room.scissors);
        while (room.step == DressStep::Shapes) moveTo(room.scissors->position());
        lift();
        wait(1);
    }
    void makePlainDress() {
        cut(0);
        choose(0);
        choose(1);
        for (int i = 0; i < 5; i++) goOn();
        choose(2);  // shoes
    }
    size_t decorations() const { return room.dress->data().data.size(); }
};

TEST(DressDecoration, PlaysToAPetInItsOwnDress) {
    Workshop game;
    game.cut(1);
    game.choose(1);
    EXPECT_FALSE(game.room.nextButton->isShown()) << "it comes with the second colour";
    game.choose(4);
    game.goOn();
    game.choose(0);
    game.goOn();
    for (int shelf = 0; shelf < 3; shelf++) {
        constexpr Vec2 places[] = {{0.35f, 0.7f}, {-1.1f, -0.6f}, {1.1f, -0.6f}};
        game.drag(game.item(shelf), game.room.dress->position() + places[shelf]);
        game.wait(1);
        EXPECT_EQ(game.decorations(), size_t(shelf + 1));
        if (shelf == 0) {
            game.drag(game.item(5), Vec2{-4.5f, 1});
            game.wait(2);
            EXPECT_EQ(game.decorations(), 1u) << "what misses the dress falls down";
        }
        game.goOn();
    }
    EXPECT_FALSE(game.room.nextButton->isShown());
    game.choose(2);
    game.wait(1);
    game.goOn();
    steerToAll(game);
    EXPECT_EQ(game.decorations(), 3u) << "the finger that leads it takes nothing off";
    auto others = game.all<Admirer>();
    ASSERT_EQ(others.size(), 3u);
    for (auto& one : others) {
        game.tap(one);
        EXPECT_EQ(one->object().allBelow<DressOrnament>().size(), 3u) << "each got the dress with all that lies on it";
        EXPECT_EQ(one->dancer->state(), game.room.dancer->state()) << "they dance together";
        game.wait(1.4f);
    }
    game.waitFor([&] { return game.room.buttonPanel->isShown(); }, 6);
    game.tap(game.room.dress);
    game.wait(2);
}

TEST(DressDecoration, ThePetKeepsItsDressOn) {
    Workshop game;
    game.makePlainDress();
    game.goOn();
    int pet = game.room.baby->number();
    game.waitFor([&] { return game.room.buttonPanel->isShown(); }, 30);
    game.wait(1);
    game.tap(game.room.buttonPanel->child("Wear"));
    game.waitFor("Dressroom");
    game.wait(2);
    auto& worn = PetOutfits::instance->outfits.at(pet).garments;
    EXPECT_TRUE(worn.at(3).motif);
    EXPECT_EQ(worn.at(0).colour, DressBook::get().allShoeSprites.at(2).colour);
    EXPECT_FALSE(findObject("Designed"));
    game.tap(findObject("Undress"));
    EXPECT_TRUE(findObject("Designed")) << "it can be put on again";
}

TEST(DressDecoration, AnotherShapeKeepsWhatStillFits) {
    Workshop game;
    game.cut(0);
    game.choose(0);
    game.choose(1);
    game.goOn();
    game.goOn();
    game.drag(game.item(0), game.room.dress->position() + Vec2{0, 0.3f});
    game.drag(game.item(1), game.room.dress->position() + Vec2{2, -1.2f});
    game.wait(0.6f);
    ASSERT_EQ(game.decorations(), 2u);
    for (int i = 0; i < 3; i++) {
        game.tap(game.room.previousButton);
        game.wait(0.6f);
    }
    EXPECT_EQ(game.room.step, DressStep::Shapes);
    game.cut(2);
    game.wait(1);
    EXPECT_EQ(game.decorations(), 1u);
    game.tap(game.room.babyTryButton);
    game.wait(1);
    EXPECT_TRUE(game.room.wearer->clothes->child("Dress")->get<DressedPart>()->worn().motif);
    game.room.closeBabyPopup();
}

TEST(DressDecoration, TheClothIsReadyForWhoGoesBackAtOnce) {
    Workshop game;
    game.room.dressSelect(0);
    game.waitFor([&] { return game.room.step == DressStep::Colours; });
    game.wait(0.52f);
    game.room.previousButtonClick();
    ASSERT_EQ(game.room.step, DressStep::Shapes);
    game.wait(0.3f);
    auto& dance = game.room.dancer->object().sway();
    EXPECT_NEAR(dance.scale.x, 0, 0.001f) << "it does not turn round any more";
    game.wait(0.5f);
    EXPECT_TRUE(game.room.sheet->isShown());
}

TEST(DressDecoration, ComesBackFromTheStageForAnotherPairOfShoes) {
    Workshop game;
    game.makePlainDress();
    Vec2 home = game.room.model->position();
    auto place = game.room.places->object().child("Winter");
    EXPECT_TRUE(place->isShown());
    game.goOn();
    EXPECT_FALSE(place->isShown());
    game.tap(game.room.previousButton);  // it has hardly come out
    game.wait(2);
    EXPECT_EQ(game.room.model->position(), home);
    EXPECT_FALSE(game.room.glow->isShown());
    EXPECT_TRUE(game.all<Admirer>().empty());
    EXPECT_TRUE(place->isShown()) << "the stage is gone with the show";
    game.choose(3);
    EXPECT_EQ(game.room.selectedShoeId, 3);

    game.goOn();
    steerToAll(game);
    game.waitFor([&] { return game.room.buttonPanel->isShown(); }, 6);
    game.tap(game.room.buttonPanel->child("Back"));
    game.wait(1);
    EXPECT_EQ(game.room.model->position(), home) << "also after the whole show";
    EXPECT_TRUE(game.all<Admirer>().empty());
}

TEST(DressDecoration, ItsWriterKeepsALevel) {
    Play game("DressDecorationLevelDesign");
    game.wait(1);
    auto& room = *SceneManagerDressDecoration::instance;
    room.dressSelect(4);
    game.waitFor([&] { return room.step == DressStep::Colours; }, 5);
    room.colourSelect(2);
    auto written = [&] {
        game.tap(findObject("Save"));
        return DressData::list("[" + readFile(dataFolder() / "leveldata.txt").value_or("") + "]").at(0);
    };
    auto plain = written();
    EXPECT_EQ(plain.dressId, 4);
    EXPECT_EQ(plain.dressColorId, 2);
    EXPECT_EQ(plain.dressPatternId, -1);
    EXPECT_TRUE(plain.data.empty());
    for (int i = 0; i < 3; i++) {
        game.wait(0.6f);
        room.nextButtonClick();
    }
    game.wait(0.6f);
    game.drag(room.bottomPanels.at(4)->object().child(2), room.dress->position());
    game.wait(0.5f);
    auto level = written();
    ASSERT_EQ(level.data.size(), 1u);
    EXPECT_EQ(level.data[0].itemType, OrnamentType::Glitters);
    EXPECT_EQ(level.data[0].itemId, 1);
    EXPECT_LT(level.data[0].position.length(), 0.1f);
}

TEST(DressDecoration, AnyChildCanPlayIt) { childPlays("DressDecoration", 300); }

}  // namespace dress_decoration
