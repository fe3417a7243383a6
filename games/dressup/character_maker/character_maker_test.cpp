/*
 * Plays the maker through its own scene with simulated taps, drags and waits, and then reads what
 * the stage, the class photo and the device hold. Each test starts its own Play, and a Maker finds
 * the running scene and adds the usual steps. Where people or a state must exist beforehand, a
 * function given to Play prepares them for the scene to find. The cases follow a person from the
 * newcomer's place through panels and questions to being kept, sent away or taken along, also with
 * a full disk, a closed app or a waiting world.
 */
#include "games/dressup/character_maker/character_maker.h"

#include <gtest/gtest.h>

#include <set>

#include "core/people/maker_visit.h"
#include "engine/camera.h"
#include "engine/device/photos.h"
#include "engine/log.h"
#include "engine/play.h"
#include "engine/test_device.h"
#include "engine/test_disk.h"

namespace character_maker {

namespace {

// The scene is looked up when a Maker is constructed, so one may be made only once the maker scene
// runs. Where a world opens it on top, that means after waitFor.
struct Maker {
    Play& game;
    CharacterMakerGame& scene = *CharacterMakerGame::instance;

    void tap(std::string_view name) {
        game.tap(findObject(name));
        game.wait(0.7f);
    }
    void makeSomebody() {
        tap("Newcomer");
        game.wait(1);
    }
    // Buttons beyond the edge of the row cannot be touched, so the row is first scrolled by the
    // button's own distance: a button at x = 6 puts the row at -6.
    void open(const Ref<ChoicePanel>& panel) {
        auto button = findObject(panel->name() + "Button");
        auto row = findObject("Kinds")->parent()->get<ScrollView>();
        row->setPlace(-button->localPosition().x);
        game.wait(1.5f);  // it glides back where there is no more
        game.tap(button);
        game.wait(0.6f);
    }
    PersonRecord& record() const { return scene.person->saveCharacter; }
};

}  // namespace

// Choices with number 1 are taken, because a new person may well wear number 0 already and the
// check would then prove nothing.
TEST(CharacterMaker, PlaysThroughAllPanels) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    for (auto& panel : maker.scene.panels) {
        maker.open(panel);
        auto things = panel->choices;
        ASSERT_GT(things.size(), 2u) << panel->name();
        panel->wheel ? game.tap(things[1]) : game.drag(things[1], maker.scene.person);  // a row scrolls along
        EXPECT_EQ(maker.scene.person->getItemIndex(panel->kind), 1) << panel->name();
        EXPECT_TRUE(things[1]->mark->isShown()) << panel->name();
        game.wait(0.8f);
        if (panel->wheel) {
            // From straight above the middle to the right and slightly up is a turn of about 72
            // degrees clockwise. That brings another colour than the first to the top, which is
            // why the three colour numbers below must be greater than 0.
            game.drag(panel->wheel->position() + Vec2{0, 2}, panel->wheel->position() + Vec2{1.9f, 0.6f});
            game.wait(0.5f);
        }
    }
    auto made = maker.record();
    // The first person is expected under number 0 in the photo. Everything else in the record must
    // come back from the stage unchanged.
    made.characterId = 0;
    EXPECT_GT(made.whiteshirtColorId, 0);
    EXPECT_GT(made.whitepantColorId, 0);
    EXPECT_GT(made.eyeColorId, 0);
    maker.tap("Done");
    game.wait(1);
    ASSERT_EQ(maker.scene.photo->count(), 1);
    EXPECT_EQ(maker.scene.photo->all()[0]->person->saveCharacter, made);

    // Nineteen more join the one from above, which makes twenty and closes the gap for newcomers.
    for (int i = 1; i < 20; i++) {
        maker.makeSomebody();
        maker.tap("Random");
        maker.tap("Done");
    }
    game.wait(1);
    EXPECT_FALSE(findObject("Newcomer")) << "twenty are as many as can be";
}

// No time passes between the new shirt and leaving, so the person goes while its answer to the
// shirt may still be running. The last wait lets anything left over from that come due.
TEST(CharacterMaker, SomebodyWhoTurnsRoundInANewDressCanLeave) {
    Play game("CharacterMaker");
    Maker maker{game};
    for (int visit = 0; visit < 3; visit++) {
        maker.makeSomebody();
        maker.scene.wear(PersonPart::shirt, 1);
        maker.scene.leave();
        game.wait(1);
    }
}

TEST(CharacterMaker, OneTapTooManyOnDoneLeadsNowhere) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    // The place is read while the button is still there. The second tap then goes to the same spot
    // on the screen, whatever lies there by now.
    Vec2 done = findObject("Done")->position();
    maker.tap("Done");
    game.tap(done);
    game.wait(1);
    EXPECT_EQ(activeScene(), "CharacterMaker");
    EXPECT_FALSE(maker.scene.person);
}

TEST(CharacterMaker, WhoIsSentBackInTheMiddleOfAHopStaysOnTheFloor) {
    Play game("CharacterMaker");
    Maker maker{game};
    maker.makeSomebody();
    Vec2 place = maker.scene.person->position();
    for (int i = 0; i < 3; i++) {
        // A tenth of a second is too short for a movement to end, so Random comes in the middle of
        // it. Were the person left wherever it was interrupted, the error would show against the
        // first place, and three rounds would add it up.
        game.tap(maker.scene.menuButtons[0]);
        game.wait(0.1f);
        maker.tap("Random");
        game.wait(0.5f);
        EXPECT_EQ(maker.scene.person->position(), place);
    }
}

TEST(CharacterMaker, SendsNobodyAwayWithoutAsking) {
    // Numbers 3 and 5 are whole records, and 7 breaks off in the middle of its text. Only the
    // first two may appear in the photo.
    Play game("CharacterMaker", [] {
        for (int id : {3, 5}) MadePeople::save(R"({"isNormalCharacter":true})", id);
        MadePeople::save("{\"hair", 7);
    });
    Maker maker{game};
    // This is a copy of the list, so people[1] still means the same classmate after the photo has
    // changed its own.
    auto people = maker.scene.photo->all();
    ASSERT_EQ(people.size(), 2u) << "a damaged record harms nobody else";
    game.tap(people[1]->bin);
    game.wait(0.5f);
    game.tap(findObject("DeleteQuestion")->child("No"));
    EXPECT_TRUE(MadePeople::load(5));
    game.tap(people[1]->bin);
    game.wait(0.5f);
    game.tap(findObject("DeleteQuestion")->child("Yes"));
    game.wait(1);
    EXPECT_FALSE(MadePeople::load(5));
    EXPECT_EQ(maker.scene.photo->count(), 1);
    // Number 5 has just become free and 7 could not be read. The newcomer must still get 6, the
    // one after the highest number that was in use, and not the freed one.
    maker.makeSomebody();
    EXPECT_EQ(maker.scene.person->characterId, 6) << "a number is never given twice";
    onBackKey();
    game.wait(1);
    EXPECT_TRUE(MadePeople::load(6)) << "the back key loses nobody";
}

// Done is never tapped here. Shirt 2 can only be found again if the person was written while still
// on the stage.
TEST(CharacterMaker, SomebodyHalfDressedIsStillThereAfterTheDeviceHasEndedTheApp) {
    TestDevice device;
    {
        Play game("CharacterMaker");
        Maker maker{game};
        maker.makeSomebody();
        maker.scene.wear(PersonPart::shirt, 2);
        device.close();
    }
    Play game("CharacterMaker", [&] { device.open(); });
    Maker maker{game};
    ASSERT_EQ(maker.scene.photo->count(), 1);
    EXPECT_EQ(maker.scene.photo->all()[0]->person->saveCharacter.shirtId, 2);
}

// Both rounds start with a failed attempt to keep the person. If room is made, the next Done keeps
// them and the photo counts one; if the disk stays full, the second Done lets them go unkept and
// it counts none.
TEST(CharacterMaker, WhoHasNoPlaceOnTheDeviceWaitsOnTheStageUntilThereIsRoom) {
    for (bool isRoomMade : {true, false}) {
        Play game("CharacterMaker");
        Maker maker{game};
        maker.makeSomebody();
        setLogListener([](auto) {});
        // Writing has to be over before the file is removed, or a late write could bring it back
        // and the count at the end would be wrong.
        finishWriting();
        removeFile(MadePeople::fileOf(maker.scene.person->characterId));  // what came onto the stage may be kept already
        {
            // The disk is full only within this block. With isRoomMade the second Done comes after
            // it, otherwise still inside.
            FullDisk full(100);
            maker.tap("Done");
            EXPECT_TRUE(maker.scene.person);
            onBackKey();  // closes what says so
            game.wait(1);
            if (!isRoomMade) maker.tap("Done");
        }
        setLogListener({});
        if (isRoomMade) maker.tap("Done");
        EXPECT_FALSE(maker.scene.person) << "nobody is caught there";
        EXPECT_EQ(maker.scene.photo->count(), isRoomMade);
    }
}

TEST(CharacterMaker, WhoStandsBehindOthersCanLeaveToo) {
    // With the gap, 8 and 11 people take 9 and 12 places, the latter being the most that two rows
    // hold. The last two counts need three rows, and 30 is more than a child can make but may
    // still lie on the device.
    for (size_t count : {size_t{8}, size_t{11}, MadePeople::most, size_t{30}}) {
        Play game("CharacterMaker", [&] {
            for (size_t id = 1; id <= count; id++) MadePeople::save(R"({"isNormalCharacter":true})", static_cast<int>(id));
        });
        Maker maker{game};
        game.wait(0.1f);
        for (auto& one : maker.scene.photo->all()) {
            // The middle of each bin is where a child would tap. What is touched there must be
            // that bin and not somebody who stands in front of it.
            auto touched = touchableAt(one->bin->get<Collider>()->bounds().middle());
            EXPECT_EQ(touched, one->bin) << "of " << count << " people, number " << one->person->characterId;
            EXPECT_LT(boundsOf(*one->bin).max.x, mainCamera()->view().max.x) << "of " << count << " people";
        }
    }
}

// Nobody taps the newcomer's place here: the maker puts a person on the stage by itself when it
// opens on top of a world. The button and the back key must both keep that person and return.
TEST(CharacterMaker, MakesAPersonForAWorldThatWaits) {
    for (bool isByKey : {false, true}) {
        Play game("AppleBaskets");
        int newPeople = 0;
        // The people are counted at the moment of the event, so 1 also proves that the record was
        // written before the world was told.
        onMakerDone.listen(mainCamera().get(), [&] { newPeople = static_cast<int>(MadePeople::loadAllData().size()); });
        openCharacterMaker();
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
    // Done is left out on purpose: the way into town has to keep the person itself. A next number
    // of 1 shows that this did not use up a second one.
    game.tap(findObject("ToTown"));
    game.waitFor("citygame");
    EXPECT_EQ(MadePeople::loadAllData().size(), 1u);
    EXPECT_EQ(MadePeople::nextId(), 1);
}

TEST(CharacterMaker, LeadsHomeWhenTheWorldWasLeftMeanwhile) {
    Play game("AppleBaskets");
    // No time passes between the two calls, so the maker opened as a scene of its own takes over
    // before the world can get it on top.
    openCharacterMaker();
    openScene("CharacterMaker");
    game.waitFor("CharacterMaker");
    EXPECT_FALSE(isOnTopOfWorld());
}

// Goes through the whole way of a photo: giving up without a picture, an impatient second tap, a
// second picture that is given up, then size, turn and keeping. The camera is replaced by one that
// opens at once and shows a single colour.
TEST(CharacterMaker, PutsAPhotoInPlaceOfTheFace) {
    struct Camera : PhotoCamera {
        bool open() override { return true; }
        Texture see() override { return Texture(320, 240, {200, 120, 90, 255}); }
        void close() override {}
    };
    // The camera is shared by the whole program. The inner block ends the game before the camera
    // is taken away again, so that later tests do not meet it.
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
        maker.scene.photographPerson();
        EXPECT_EQ(findAll<MadePerson>().size(), 1u) << "a second tap came before the device had asked for the camera";
        maker.tap("TakeSnapshot");
        maker.tap("UseSnapshot");
        // Asks for another picture while one is there already. The back key then has to lead to
        // the first one instead of back to the question.
        maker.scene.takeFace();
        game.wait(0.5f);
        onBackKey();
        game.wait(0.5f);
        ASSERT_TRUE(findObject("KeepPhoto")) << "the first picture stays";
        game.drag(findObject("SizeKnob")->position(), findObject("SizeKnob")->position() + Vec2{1, 0});
        game.drag(findObject("TurnKnob")->position(), findObject("TurnKnob")->position() + Vec2{1, 0});
        game.wait(0.5f);
        maker.tap("KeepPhoto");
        game.wait(0.5f);
        EXPECT_FALSE(findObject("EyesButton")) << "a photo has its own eyes";
        EXPECT_FALSE(findObject("Random"));
        maker.open(maker.scene.panels.at(4));
        game.tap(maker.scene.panels.at(4)->choices.at(2));
        game.wait(1);
        maker.tap("Done");
        game.wait(1);
        auto kept = maker.scene.photo->all().at(0)->person;
        EXPECT_TRUE(kept->photoTransform->isShown());
        EXPECT_NEAR(kept->saveCharacter.imageScale, 1.41f, 0.02f);
        EXPECT_NEAR(kept->saveCharacter.imageangle, -30, 2);
        // The camera gave 320 by 240, but the kept face must be a square of 400.
        Texture photo = Texture::read(MadePeople::photoOf(0));
        EXPECT_EQ(photo.width(), 400);
        EXPECT_EQ(photo.height(), 400);
    }
    photoCamera.reset();
}

TEST(CharacterMaker, AnyChildCanPlayIt) { childPlays("CharacterMaker", 100); }

}  // namespace character_maker
