#include "petcare/dress_decoration/dress_decoration.h"

#include <gtest/gtest.h>

#include "engine/files.h"
#include "engine/play.h"

namespace dress_decoration {

struct Workshop : Play {
    DressDecorationGame& room = *DressDecorationGame::instance;
    Workshop() : Play("DressDecoration") { wait(1); }
    Ref<Object> item(int index) const { return room.bottomPanels.at(static_cast<int>(room.step))->object().child(index + 1); }
    void choose(int index) {
        drag(item(index), room.dress);  // a hand pulls it to where it belongs
        wait(0.6f);
    }
    void goOn() {
        tap(room.nextButton);
        wait(0.6f);
    }
    void cut(int shape) {
        drag(item(shape), room.sheet);  // or tapped
        waitFor([this] { return room.step == DressStep::colours; }, 5);
        wait(1);
    }
    size_t decorations() const { return room.dress->data().data.size(); }
};

TEST(DressDecoration, PlaysToAPetInItsOwnDress) {
    Workshop game;
    game.cut(3);
    game.choose(1);
    EXPECT_FALSE(game.room.nextButton->isShown()) << "it comes with the second colour";
    game.choose(4);
    game.goOn();
    game.choose(0);
    game.goOn();
    for (int shelf = 0; shelf < 3; shelf++) {
        game.drag(game.item(shelf), game.room.dress->position() + Vec2{0, 0.8f - float(shelf) * 0.9f});
        game.wait(0.5f);
        game.drag(game.item(5), Vec2{-4.5f, 1});
        game.wait(2.2f);
        EXPECT_EQ(game.decorations(), size_t(shelf + 1)) << "what misses the dress falls down";
        game.goOn();
    }
    EXPECT_FALSE(game.room.nextButton->isShown());
    game.choose(2);
    Vec2 behindTheScreen = game.room.baby->position();
    game.goOn();
    game.tap(game.room.previousButton);  // it has hardly come out
    game.wait(2);
    EXPECT_EQ(game.room.baby->position(), behindTheScreen);
    EXPECT_FALSE(game.room.glow->isShown());
    game.goOn();
    game.wait(3);
    EXPECT_TRUE(game.room.glow->isShown());
    int pet = game.room.baby->number();
    game.tap(game.room.buttonPanel->child("Wear"));
    game.waitFor("Dressroom");
    game.wait(2);
    auto& worn = PetOutfits::instance->outfits.at(pet).garments;
    EXPECT_TRUE(worn.at(3).motif);
    EXPECT_EQ(worn.at(0).colour, DressBook::get().shoes.at(2).colour);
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
    EXPECT_EQ(game.room.step, DressStep::shapes);
    game.cut(2);
    game.wait(1);
    EXPECT_EQ(game.decorations(), 1u);
    game.tap(game.room.mirrorButton);
    game.wait(1);
    EXPECT_TRUE(game.room.wearer->clothes->child("Dress")->get<DressedPart>()->worn().motif);
    game.tap(game.room.help->next().thing);
    EXPECT_FALSE(game.room.mirror->isShown()) << "the hand leads out, too";
}

TEST(DressDecoration, AStickerThatStillFliesStaysWhenTheDressGoes) {
    Workshop game;
    game.cut(1);
    game.choose(0);
    game.choose(1);
    game.goOn();
    game.goOn();
    for (int i = 0; i < 3; i++) game.choose(i);
    game.goOn();
    EXPECT_TRUE(game.room.help->next().goal) << "glitters want to be tried, too";
    game.goOn();
    game.tap(game.item(0));
    game.tap(game.room.nextButton);
    game.wait(1);
    ASSERT_EQ(game.room.step, DressStep::shoes);
    EXPECT_EQ(game.decorations(), 4u);
}

TEST(DressDecoration, ItsWriterKeepsALevel) {
    Play game("DressDecorationLevelDesign");
    game.wait(1);
    auto& room = *DressDecorationGame::instance;
    room.dressSelect(4);
    game.waitFor([&] { return room.step == DressStep::colours; }, 5);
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
        room.playNext();
    }
    game.wait(0.6f);
    game.drag(room.bottomPanels.at(4)->object().child(2), room.dress->position());
    game.wait(0.5f);
    auto level = written();
    ASSERT_EQ(level.data.size(), 1u);
    EXPECT_EQ(level.data[0].itemType, OrnamentType::glitters);
    EXPECT_EQ(level.data[0].itemId, 1);
    EXPECT_LT(level.data[0].position.length(), 0.1f);
}

TEST(DressDecoration, AnyChildCanPlayIt) { childPlays("DressDecoration", 300); }

}  // namespace dress_decoration
