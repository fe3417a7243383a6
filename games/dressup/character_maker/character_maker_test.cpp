#include "games/dressup/character_maker/character_maker.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "core/people/maker_visit.h"
#include "engine/camera.h"
#include "engine/device/photos.h"
#include "engine/play.h"

namespace character_maker {

namespace {

struct Maker {
    Play& game;
    SceneManagerCharacterMaker& scene = *SceneManagerCharacterMaker::instance;

    void tap(std::string_view name) {
        game.tap(findObject(name));
        game.wait(0.7f);
    }
    void makeSomebody() {
        tap(findObject("Newcomer") ? "Newcomer" : "AnotherOne");
        game.wait(1);
    }
    /// From the part of the body that it belongs to, or on from the panel that is open.
    void open(const Ref<ChoicePanel>& panel) {
        auto isNear = [&](Ref<ChoicePanel> first) {
            for (auto one = first->next; one != first; one = one->next)
                if (one == panel) return true;
            return first == panel;
        };
        auto shown = std::ranges::find_if(scene.allPanel, [](auto& one) { return one->object().isShown(); });
        if (shown == scene.allPanel.end() || !isNear(*shown)) {
            if (findObject("ToKinds")) tap("ToKinds");
            for (auto& button : scene.menuItems)
                if (isNear(button->get<PanelButton>()->panel->get<ChoicePanel>())) {
                    game.tap(button);
                    break;
                }
            game.wait(0.6f);
        }
        while (!panel->object().isShown()) tap("MoreKinds");
    }
    /// One of these to which the menu leads that looks like what the person thinks of.
    Ref<ChoicePanel> wishedPanel(const std::vector<Ref<ChoicePanel>>& panels) const {
        for (auto& menu : scene.menuItems) {
            if (!scene.wish->isShown() || menu->children().back()->get<Sprite>()->picture != scene.wished->picture) continue;
            auto first = menu->get<PanelButton>()->panel->get<ChoicePanel>(), one = first;
            do {
                if (std::ranges::count(panels, one) > 0) return one;
                one = one->next;
            } while (one != first);
        }
        return nullptr;
    }
    /// A tablet shows only the first ones of a row.
    void reach(const Ref<Choice>& thing) {
        thing->object().getAbove<ScrollView>()->scrollTo(thing, 0.1f);
        game.wait(0.3f);
    }
    PersonRecord& record() const { return scene.currentCharacter->saveCharacter; }
};

}  // namespace

TEST(CharacterMaker, PlaysThroughAllPanels) {
    Play game("CharacterMaker");
    Maker maker{game};
    auto left = maker.scene.allPanel;
    for (size_t visit = 0; visit < 4; visit++) {
        maker.makeSomebody();
        for (size_t gift = 0; visit > 0 && gift < 3; gift++) {
            game.waitFor([&] { return maker.scene.gifts->isShown(); }, 3);
            game.wait(0.8f);
            auto one = maker.scene.gifts->child(static_cast<int>(gift))->get<Gift>();
            game.tap(one);
            EXPECT_EQ(maker.scene.currentCharacter->getItemIndex(one->kind), one->imageIndex);
            EXPECT_FALSE(maker.scene.wish->isShown() || maker.scene.gifts->isShown());
        }
        game.waitFor([&] { return maker.scene.menuContent->isShown(); }, 3);
        game.wait(0.6f);
        for (int change = 0; change < 6 && !left.empty(); change++) {
            auto panel = maker.wishedPanel(left);
            if (!panel && change % 2 == 0) panel = maker.wishedPanel(maker.scene.allPanel);
            if (!panel) panel = left.front();
            std::erase(left, panel);
            maker.open(panel);
            auto things = panel->allItem;
            ASSERT_GT(things.size(), 2u) << panel->name();
            size_t choice = std::min(visit + 1, things.size() - 1);
            maker.reach(things[choice]);
            game.tap(things[choice]);
            EXPECT_EQ(maker.scene.currentCharacter->getItemIndex(panel->kind), static_cast<int>(choice)) << panel->name();
            EXPECT_TRUE(things[choice]->selectBoard->isShown()) << panel->name();
            game.wait(0.8f);
            if (!panel->wheel) continue;
            Vec2 to = panel->kind == PersonPart::whitePant ? Vec2{-2, 0} : Vec2{1.6f, 1.2f};
            game.drag(panel->wheel->position() + Vec2{0, 2}, panel->wheel->position() + to);
            game.wait(0.5f);
            auto& record = maker.record();
            EXPECT_GT(record.whiteshirtColorId + record.whitepantColorId + record.eyeColorId, 0) << panel->name();
        }
        if (visit == 1) {
            maker.tap("ToKinds");
            maker.tap("Random");
        }
        auto made = maker.record();
        made.characterId = static_cast<int>(visit);
        maker.tap("Done");
        game.wait(1);
        ASSERT_EQ(maker.scene.photo->characterCount(), static_cast<int>(visit) + 1);
        EXPECT_EQ(maker.scene.photo->all().back()->character->saveCharacter, made);
        if (visit == 0) {
            game.wait(1);
            game.tap(maker.scene.photo->all()[0]);
            game.wait(2);
            continue;
        }
        steerToAll(game);
        game.waitFor([&] { return !maker.scene.outing->isOn(); });
        game.wait(1);
    }
    EXPECT_TRUE(left.empty());
    EXPECT_FALSE(maker.scene.currentCharacter);
}

TEST(CharacterMaker, WishesComeTrueWithAnythingForThatPartOfTheBody) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    for (int wish = 0; wish < 3; wish++) {
        game.waitFor([&] { return maker.scene.wish->isShown(); }, 3);
        auto panel = maker.wishedPanel(maker.scene.allPanel)->next;
        maker.open(panel);
        game.tap(panel->allItem.at(1));
        EXPECT_FALSE(maker.scene.wish->isShown());
    }
    game.wait(3);
    EXPECT_FALSE(maker.scene.wish->isShown()) << "it has all it wants";
}

TEST(CharacterMaker, TwentyAreAsManyAsCanBe) {
    Play game("CharacterMaker", [] {
        for (int id = 1; id < 20; id++) MadePeople::save(R"({"isNormalCharacter":true})", id);
    });
    Maker maker{game};
    maker.makeSomebody();
    maker.tap("Done");
    game.wait(1);
    EXPECT_EQ(maker.scene.photo->characterCount(), 20);
    EXPECT_FALSE(findObject("Newcomer") || findObject("AnotherOne"));
}

TEST(CharacterMaker, SomebodyWhoHopsInANewDressCanLeave) {
    Play game("CharacterMaker");
    Maker maker{game};
    for (int visit = 0; visit < 3; visit++) {
        maker.makeSomebody();
        maker.scene.changeSprite(PersonPart::shirt, 1);
        maker.scene.leave();
        game.wait(1);
    }
    game.wait(2);
    game.waitFor([&] { return !maker.scene.outing->isOn(); }, 60);
    game.wait(7);
    game.tap(maker.scene.photo->all()[1]);
    EXPECT_TRUE(maker.scene.currentCharacter) << "after the welcome a touch leads back to the clothes";
}

TEST(CharacterMaker, TheWelcomeCanBeInterrupted) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    maker.tap("Done");
    game.wait(1);
    auto who = maker.scene.photo->all().at(0);
    float ground = who->rider->object().localPosition().y;
    game.tap(who);
    game.wait(0.6f);
    ASSERT_GT(who->rider->object().localPosition().y, ground + 0.3f);
    maker.makeSomebody();
    maker.tap("Done");
    game.wait(1);
    EXPECT_NEAR(who->rider->object().localPosition().y, ground, 0.01f) << "nobody stays in the air";
    EXPECT_FALSE(who->rider->toy->object().isShown());

    maker.scene.onBinClick();
    auto people = maker.scene.photo->all();
    for (auto& one : people) {
        maker.scene.onDeleteButtonClick(one);
        maker.scene.onDeleteYesClick();
    }
    EXPECT_EQ(maker.scene.photo->characterCount(), 0);
    game.wait(7);  // nobody is left to be pointed at
}

TEST(CharacterMaker, SendsNobodyAwayWithoutAsking) {
    Play game("CharacterMaker", [] {
        for (int id : {3, 5}) MadePeople::save(R"({"isNormalCharacter":true})", id);
        MadePeople::save("{\"hair", 7);
    });
    Maker maker{game};
    auto people = maker.scene.photo->all();
    ASSERT_EQ(people.size(), 2u) << "a damaged record harms nobody else";
    maker.tap("Bin");
    game.tap(people[1]->cross);
    game.wait(0.5f);
    game.tap(findObject("DeleteQuestion")->child("No"));
    EXPECT_TRUE(MadePeople::load(5));
    game.tap(people[1]->cross);
    game.wait(0.5f);
    game.tap(findObject("DeleteQuestion")->child("Yes"));
    game.wait(1);
    EXPECT_FALSE(MadePeople::load(5));
    EXPECT_EQ(maker.scene.photo->characterCount(), 1);
    maker.tap("Bin");
    maker.makeSomebody();
    EXPECT_EQ(maker.scene.currentCharacter->characterId, 6) << "a number is never given twice";
    onBackKey();
    game.wait(1);
    EXPECT_TRUE(MadePeople::load(6)) << "the back key loses nobody";
}

TEST(CharacterMaker, WhoStandsBehindOthersCanLeaveToo) {
    for (size_t count : {size_t{8}, MadePeople::most}) {
        Play game("CharacterMaker", [&] {
            for (size_t id = 1; id <= count; id++) MadePeople::save(R"({"isNormalCharacter":true})", static_cast<int>(id));
        });
        Maker maker{game};
        maker.tap("Bin");
        game.wait(0.1f);
        for (auto& one : maker.scene.photo->all()) {
            auto touched = touchableAt(one->cross->get<Collider>()->bounds().middle());
            ASSERT_FALSE(touched.empty());
            EXPECT_EQ(touched[0], one->cross) << "of " << count << " people, number " << one->character->characterId;
        }
    }
}

TEST(CharacterMaker, MakesAPersonForAWorldThatWaits) {
    for (bool isByKey : {false, true}) {
        Play game("AppleBaskets");
        int newPeople = 0;
        onMakerDone.listen(mainCamera().get(), [&] { newPeople = static_cast<int>(MadePeople::loadAllData().size()); });
        openCharacterMaker(isByKey ? FarmVisit::isFromFarmGame : TownVisit::isFromCityGame);
        game.waitFor("CharacterMaker");
        game.wait(2);
        Maker maker{game};
        EXPECT_FALSE(findObject("Done")) << "the only way leads back";
        if (isByKey)
            onBackKey();
        else
            maker.tap("WorldBack");
        game.wait(1);
        EXPECT_EQ(newPeople, 1);
        EXPECT_FALSE(isOpen("CharacterMaker"));
        EXPECT_FALSE(isOnTopOfWorld());
        EXPECT_EQ(activeScene(), "AppleBaskets");
    }
}

TEST(CharacterMaker, TakesThePersonOnTheStageAlongIntoTown) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    maker.tap("Random");
    game.tap(findObject("ToTown"));
    game.waitFor("citygame");
    EXPECT_EQ(MadePeople::loadAllData().size(), 1u);
    EXPECT_EQ(MadePeople::nextId(), 1);
}

TEST(CharacterMaker, LeadsHomeWhenTheWorldWasLeftMeanwhile) {
    Play game("AppleBaskets");
    TownVisit::isFromCityGame = true;
    openScene("CharacterMaker");
    game.waitFor("CharacterMaker");
    EXPECT_FALSE(isOnTopOfWorld());
    TownVisit::isFromCityGame = false;
}

TEST(CharacterMaker, PutsAPhotoInPlaceOfTheFace) {
    struct Camera : PhotoCamera {
        bool open() override { return true; }
        Texture see() override { return Texture(320, 240, {200, 120, 90, 255}); }
        void close() override {}
    };
    photoCamera = std::make_unique<Camera>();
    {
        Play game("CharacterMaker");
        Maker maker{game};
        maker.tap("Newcomer");
        maker.tap("Photographed");
        onBackKey();
        game.wait(0.5f);
        ASSERT_TRUE(findObject("Photographed")) << "without a picture the question comes again";
        maker.tap("Photographed");
        maker.tap("TakeSnapshot");
        maker.tap("UseSnapshot");
        game.drag(findObject("SizeKnob")->position(), findObject("SizeKnob")->position() + Vec2{1, 0});
        game.drag(findObject("TurnKnob")->position(), findObject("TurnKnob")->position() + Vec2{1, 0});
        game.wait(0.5f);
        maker.tap("KeepPhoto");
        game.wait(0.5f);
        EXPECT_FALSE(findObject("Random"));
        game.tap(maker.scene.menuItems.at(1));
        EXPECT_TRUE(findObject("Glasses")) << "a photo has its own skin and eyes";
        game.wait(1);
        auto hats = *std::ranges::find(maker.scene.allPanel, PersonPart::hat, [](auto& one) { return one->kind; });
        maker.open(hats);
        maker.reach(hats->allItem.at(2));
        game.tap(hats->allItem.at(2));
        game.wait(1);
        maker.tap("Done");
        game.wait(1);
        auto kept = maker.scene.photo->all().at(0)->character;
        EXPECT_TRUE(kept->photoTransform->isShown());
        EXPECT_NEAR(kept->saveCharacter.imageScale, 1.41f, 0.02f);
        EXPECT_NEAR(kept->saveCharacter.imageangle, -30, 0.5f);
        Texture photo = Texture::read(MadePeople::photoOf(0));
        EXPECT_EQ(photo.width(), 400);
        EXPECT_EQ(photo.height(), 400);
    }
    photoCamera.reset();
}

TEST(CharacterMaker, AnyChildCanPlayIt) { childPlays("CharacterMaker", 100); }

}  // namespace character_maker
