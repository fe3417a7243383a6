#include "petcare/dress_decoration_matching/dress_decoration_matching.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "petcare/dress/levels.h"

namespace dress_decoration_matching {

struct Shop : Play {
    DressMatchingGame* room = DressMatchingGame::instance.get();
    Shop() : Play("DressDecorationMatching") { wait(1); }
    void reopen() {
        openScene("DressDecorationMatching");
        wait(1);
        room = DressMatchingGame::instance.get();
    }
    Ref<Object> item(int index) const { return room->bottomPanels.at(static_cast<int>(room->step))->object().child(index + 1); }
    /// Does what the helping hand would show.
    void follow() {
        auto move = room->help->next();
        if (move.goal)
            drag(move.thing, move.goal->position());
        else if (move.thing)
            tap(move.thing);
        wait(1.2f);
    }
    void win() {
        for (int moves = 0; moves < 40 && room->step != DressStep::done; moves++) follow();
        EXPECT_EQ(room->step, DressStep::done);
    }
};

TEST(DressDecorationMatching, PlaysToACopiedDressAndASmiley) {
    Shop game;
    auto& data = GameManager::instance->gameData;
    int smileys = data.TotalSmiley;
    game.win();
    game.waitFor([&] { return data.TotalSmiley == smileys + 1; }, 12);
    game.waitFor([&] { return game.room->coinPage->isShown(); }, 12);
    EXPECT_EQ(data.levelNumberDressMatchingForGirl, 1);
    EXPECT_EQ(data.levelNumberDressMatchingForBoy, 0);
    EXPECT_TRUE(PetOutfits::instance->outfits.at(0).garments.at(3).motif);
    game.waitFor([&] { return !game.room->coinPage->isShown(); }, 12);
    game.tap(findObject("Again"));
    game.wait(1);
    game.waitFor("DressDecorationMatching");
}

TEST(DressDecorationMatching, OnlyTheRightThingsCount) {
    Shop game;
    auto& level = dress_levels::next(0);
    game.tap(game.item((level.dressId + 1) % 6));
    game.wait(2.5f);
    EXPECT_EQ(game.room->step, DressStep::shapes);
    game.tap(game.item(level.dressId));
    game.tap(game.item(level.dressId));
    game.wait(2.5f);
    EXPECT_EQ(game.room->step, DressStep::colours);
    game.tap(game.item((level.dressColorId + 1) % 6));
    game.wait(1);
    EXPECT_EQ(game.room->step, DressStep::colours);
    EXPECT_EQ(game.room->dress->data().dressColorId, (level.dressColorId + 1) % 6) << "the dress has that colour all the same";
    while (game.room->step < DressStep::props) game.follow();
    auto move = game.room->help->next();
    int wrong = (game.room->help->next().thing->index() + 1) % 6;
    game.drag(game.item(wrong), move.goal->position());
    game.wait(1);
    EXPECT_EQ(game.room->help->next().goal, move.goal);
}

TEST(DressDecorationMatching, ThePetGetsTwoDecorationsThatCameAtOnce) {
    Shop game;
    GameManager::instance->gameData.levelNumberDressMatchingForGirl = 3;  // two of one kind
    game.reopen();
    while (game.room->step < DressStep::props) game.follow();
    for (auto& one : dress_levels::next(0).data) game.tap(game.item(one.itemId));
    game.waitFor([&] { return game.room->step == DressStep::done; }, 5);
    for (Object* slot : game.room->dress->decorations->children()) EXPECT_TRUE(slot->get<Sprite>()->isOn());
}

TEST(DressDecorationMatching, ASecondQuickTapChoosesNothingFromTheNextShelf) {
    Shop game;
    GameManager::instance->gameData.levelNumberDressMatchingForGirl = 1;  // colour and pattern lie in the same place
    game.reopen();
    while (game.room->step < DressStep::colours) game.follow();
    auto colour = game.item(dress_levels::next(0).dressColorId);
    Vec2 finger = mainCamera()->toScreen(colour->position());
    game.tap(colour);
    game.wait(0.2f);
    input::fingerDown(0, finger);
    game.wait(0.1f);
    input::fingerUp(0);
    game.wait(0.5f);
    EXPECT_EQ(game.room->step, DressStep::patterns);
}

/// All forty are read, can be won, and leave room for small fingers.
TEST(DressDecorationMatching, EveryLevelCanBeWon) {
    constexpr float paceOfPlaces = 1.2f;
    Shop game;
    for (int pet : {0, 1}) {
        ASSERT_EQ(dress_levels::of(pet).size(), 20u);
        chosenPet = pet;
        for (int i = 0; i < 20; i++) {
            SCOPED_TRACE("pet " + std::to_string(pet) + ", level " + std::to_string(i));
            ASSERT_EQ(dress_levels::number(pet), i);
            auto& level = dress_levels::next(pet);
            ASSERT_FALSE(level.data.empty());
            game.reopen();
            game.win();
            auto cloth = game.room->dress->dress->get<Outline>();
            for (auto& one : level.data) {
                Vec2 place = game.room->dress->object().world()(one.position);
                EXPECT_TRUE(cloth->holds(place)) << place.x << " " << place.y;
                for (auto& other : level.data)
                    EXPECT_TRUE(&one == &other || distance(one.position, other.position) >= paceOfPlaces);
            }
            game.wait(0.2f);
        }
        EXPECT_EQ(dress_levels::number(pet), 0) << "then they begin again";
    }
}

TEST(DressDecorationMatching, AnyChildCanPlayIt) { childPlays("DressDecorationMatching", 300); }

}  // namespace dress_decoration_matching
