#include "core/links/links.h"
#include "core/permissions/permissions.h"
#include "engine/audio.h"
#include "engine/device/microphone.h"
#include "engine/device/photos.h"
#include "engine/interface/text_field.h"
#include "engine/test_disk.h"
#include "engine/text.h"
#include "home/settings/calendar_panel.h"
#include "home/settings/grown_up_test.h"
#include "home/settings/our_story_panel.h"
#include "home/settings/settings_panel.h"

namespace {

std::string textOf(const std::string& object) { return findObject(object)->getBelow<Text>()->text; }
GameData& data() { return GameManager::instance->gameData; }

/// Sees a wide picture, red at its left and green from there on.
class PaintedCamera : public PhotoCamera {
public:
    bool open() override { return isOpen = true; }
    Texture see() override {
        Texture seen(80, 40, {0, 200, 0, 255});
        for (int y = 0; y < 40; y++)
            for (int x = 0; x < 10; x++) seen.set(x, y, {200, 0, 0, 255});
        return seen;
    }
    void close() override { isOpen = false; }
    bool isOpen = false;
};

/// Hears a hum as long as it listens.
class HummingMicrophone : public Microphone {
public:
    bool start() override { return isListening = isThere; }
    std::vector<float> stop() override {
        isListening = false;
        return std::vector<float>(rate / 2, 0.25f);
    }
    bool isThere = true, isListening = false;
};

struct WelcomeMessage : testing::Test {
    HummingMicrophone* humming = new HummingMicrophone;
    std::unique_ptr<Microphone> own = std::exchange(microphone, std::unique_ptr<Microphone>(humming));
    ~WelcomeMessage() override { microphone = std::move(own); }
};

}  // namespace

TEST(GrownUpSettings, SwitchesAndLanguageWorkAtOnceAndAreKept) {
    GrownUp parent;
    parent.tapOn("SoundSwitch");
    EXPECT_FALSE(data().isSoundOn);
    EXPECT_EQ(textOf("Confirmation"), "Sound Off");
    parent.tapOn("HoldSwitch");
    EXPECT_TRUE(data().isPressHoldOff);
    EXPECT_EQ(textOf("Confirmation"), "Long press to exit Disabled");
    parent.wait(4);
    EXPECT_FALSE(GrownUp::isShown("Confirmation"));

    parent.tapOn("Languages");
    parent.tap(findObject("LanguageList")->allBelow<Button>().at(2));
    EXPECT_EQ(textOf("ProfileTab"), "Profil");
    EXPECT_EQ(SavedGame::load().language, 2);
}

TEST(GrownUpSettings, OpenForWhoCanAdd) {
    for (bool hasKeyboard : {false, true}) {
        Play child("VehicleStart");
        child.tap(findObject("Settings"));
        EXPECT_FALSE(findObject("SettingsPanel"));
        std::string question = textOf("Equation"), sum = std::to_string(question[0] - '0' + question[4] - '0');
        if (hasKeyboard) keyboard::onTyped(sum);
        for (char digit : hasKeyboard ? "" : sum)
            for (auto& key : findObject("Question")->allBelow<Button>())
                if (auto caption = key->object().getBelow<Text>(); caption && caption->text == std::string(1, digit))
                    child.tap(key);
        EXPECT_TRUE(findObject("SettingsPanel"));
    }
}

TEST(GrownUpSettings, LeadToTheStoreWhereverTheyAreOpened) {
    std::vector<std::string> opened;
    auto opener = std::exchange(linkOpener, [&](auto& address) { return opened.push_back(address), true; });
    for (auto scene : {"0_HomeScreen", "VehicleStart"}) {
        opened.clear();
        Play parent(scene, [] {
            SavedGame::save({.timesPlayed = 1});
            settings.set("STOREPAGE", "https://store.example.org/app");
        });
        parent.tap(findObject("Settings"));
        answerGate();
        parent.wait(0.1f);  // until the tabs have closed their gaps
        bool isWorldLocked = GameManager::instance->worldLock;
        parent.tap(findObject("ContactTab"));
        parent.tap(findObject("Rate"));
        answerGate();
        parent.wait(1);
        EXPECT_EQ(opened, std::vector<std::string>{"https://store.example.org/app"}) << scene;
        EXPECT_EQ(GameManager::instance->worldLock, isWorldLocked) << scene << ": the settings are still open";
    }
    linkOpener = opener;
}

TEST(GrownUpSettings, TheStoryGoesToTheSectionThatIsAskedFor) {
    GrownUp parent(nullptr, [] { settings.set("CONTACTUS", "https://example.org/letters"); });
    parent.tapOn("StoryTab");
    auto& story = *parent.first<OurStoryPanel>();
    float start = story.scroll->place();
    parent.tap(findObject("Caption3")->parent());
    parent.wait(1);
    EXPECT_NEAR(story.scroll->place(), start + story.textHeights[2], 0.1f);
    EXPECT_EQ(story.selected, 2);
    parent.drag(story.scroll->position() + Vec2{0, -2}, story.scroll->position() + Vec2{0, 1.5f});
    parent.wait(2);
    EXPECT_EQ(story.selected, 3) << "the finger has pushed the text on";
    parent.tapOn("ProfileTab");
    EXPECT_NEAR(story.scroll->place(), start, 0.1f);
}

TEST(GrownUpSettings, TheStoryInvitesToWriteWhereThereIsAWay) {
    for (auto way : {"", "SUPPORTMAIL"}) {
        GrownUp parent(nullptr, [&] { settings.set(way, "hello@example.org"); });
        parent.tapOn("StoryTab");
        EXPECT_EQ(GrownUp::isShown("SayHello") && GrownUp::isShown("Hello"), *way != 0) << way;
    }
}

TEST(GrownUpSettings, TheBirthDateIsTypedOrPicked) {
    GrownUp parent;
    parent.tapOn("ProfileTab");
    parent.type("BirthField", "29/2/2020");
    EXPECT_EQ(data().playerNameDateOfBirth, "29/2/2020");
    parent.tapOn("OpenCalendar");
    EXPECT_EQ(textOf("Year") + " " + textOf("Month"), "2020 February");
    EXPECT_FALSE(findObject("BirthField")->getBelow<TextField>()->isTyping()) << "the keyboard would cover the days";
    parent.tapOn("NextMonth");
    parent.tap(Vec2{-6, 4.8f});
    EXPECT_FALSE(GrownUp::isShown("Calendar")) << "a tap beside it closes it";
    EXPECT_EQ(data().playerNameDateOfBirth, "29/2/2020");

    parent.tapOn("OpenCalendar");
    parent.tapOn("NextMonth");
    parent.tap(Ref<Object>(findObject("Days")->children().at(7)));
    EXPECT_EQ(data().playerNameDateOfBirth, "7/3/2020");
    EXPECT_EQ(textOf("BirthField"), "7/3/2020");
}

TEST(GrownUpSettings, TheFirstStartLeadsFromTheProfileIntoTheGame) {
    GrownUp parent(nullptr, [] { SavedGame::save({.playerNameDateOfBirth = "1/8/2020"}); });
    parent.first<SettingsPanel>()->begin();
    parent.tapOn("OpenCalendar");
    parent.tap(Ref<Object>(findObject("Days")->children().at(31)));
    EXPECT_EQ(data().playerNameDateOfBirth, "31/8/2020") << "the large button lies in front of the last week";
    parent.tapOn("StoryTab");
    EXPECT_FALSE(GrownUp::isShown("Beginning"));
    parent.tapOn("ProfileTab");
    parent.tapOn("Beginning");
    EXPECT_FALSE(GrownUp::isShown("ProfilePage"));
}

TEST(GrownUpSettings, APictureTakesThePlaceOfThePhoto) {
    GrownUp parent(nullptr, [] { Texture(40, 30, {0, 200, 0, 255}).writePng(dataFolder() / "ProfilePic.png"); });
    parent.tapOn("ProfileTab");
    EXPECT_TRUE(GrownUp::isShown("PhotoFrame"));
    parent.tapOn("ChoosePicture");
    parent.tap(findObject("PictureDialog")->allBelow<Button>().at(3));
    EXPECT_FALSE(GrownUp::isShown("PhotoFrame"));
    EXPECT_FALSE(exists(dataFolder() / "ProfilePic.png"));
    EXPECT_EQ(data().playerChosenIconId, 3);
}

TEST(GrownUpSettings, APhotoIsTheMiddleOfWhatTheCameraSees) {
    auto camera = new PaintedCamera;
    photoCamera.reset(camera);
    GrownUp parent;
    parent.tapOn("ProfileTab");
    parent.tapOn("TakePhoto");
    EXPECT_TRUE(camera->isOpen);
    game::pause(true);
    EXPECT_FALSE(camera->isOpen) << "it sees nobody while the app is put away";
    game::pause(false);
    EXPECT_TRUE(camera->isOpen);
    parent.tapOn("TakeSnapshot");
    {
        FullDisk full(100);
        parent.tapOn("UseSnapshot");
    }
    EXPECT_TRUE(GrownUp::isShown("DeviceFull"));
    EXPECT_FALSE(GrownUp::isShown("PhotoFrame"));
    findObject("DeviceFull")->hide();
    parent.tapOn("TakePhoto");
    parent.tapOn("TakeSnapshot");
    parent.tapOn("UseSnapshot");
    EXPECT_FALSE(camera->isOpen);
    EXPECT_TRUE(GrownUp::isShown("PhotoFrame"));
    Texture photo = Texture::read(dataFolder() / "ProfilePic.png");
    photoCamera.reset();
    ASSERT_EQ(photo.width(), 400);
    ASSERT_EQ(photo.height(), 400);
    EXPECT_EQ(photo.at(2, 200), (Pixel{0, 200, 0, 255}));
}

TEST_F(WelcomeMessage, IsRecordedHeardAndSaved) {
    GrownUp parent;
    parent.tapOn("ProfileTab");
    parent.tapOn("Record");
    EXPECT_TRUE(humming->isListening);
    parent.wait(15);
    parent.tapOn("Record");
    EXPECT_TRUE(GrownUp::isShown("PlaybackDialog"));
    parent.tapOn("RecordAgain");
    parent.wait(19);
    EXPECT_TRUE(humming->isListening) << "the end of the first recording must not cut the second one short";
    parent.wait(1.2f);
    EXPECT_FALSE(humming->isListening) << "twenty seconds are enough";
    {
        FullDisk full(100);
        parent.tapOn("SaveRecording");
    }
    EXPECT_TRUE(GrownUp::isShown("DeviceFull"));
    findObject("DeviceFull")->hide();
    EXPECT_TRUE(GrownUp::isShown("PlaybackDialog")) << "it can be saved once there is room";
    parent.tapOn("SaveRecording");
    EXPECT_NEAR(AudioClip::fromFile(dataFolder() / "MotherNote.wav").length(), 0.3f, 0.01f) << "without the click of the button";

    parent.tapOn("Record");
    parent.tapOn("ProfileTab");
    EXPECT_TRUE(humming->isListening);
    parent.tapOn("SettingsTab");
    EXPECT_FALSE(humming->isListening) << "nobody is recorded unseen";
    parent.wait(0.1f);
    EXPECT_TRUE(GrownUp::isShown("PlaybackDialog")) << "what was said is not lost";
}

TEST_F(WelcomeMessage, IsSpokenInSilence) {
    GrownUp parent;
    writeWav(dataFolder() / "MotherNote.wav", std::vector<float>(20 * Microphone::rate, 0.25f), Microphone::rate);
    SoundManager::instance->welcome();
    parent.tapOn("ProfileTab");
    auto speaks = [](auto& source) { return source->isPlaying() && source->clip.length() > 10; };
    ASSERT_TRUE(std::ranges::any_of(findAll<AudioSource>(), speaks));
    parent.tapOn("Record");
    EXPECT_TRUE(std::ranges::none_of(findAll<AudioSource>(), speaks)) << "the former message";
    EXPECT_TRUE(SoundManager::instance->buttonSource->isPlaying()) << "its button clicks like all others";
}

TEST_F(WelcomeMessage, IsOfferedToWhoClosesThePageWhileItRuns) {
    for (auto way : {"SettingsClose", "Beginning", "the back key"}) {
        GrownUp parent;
        findFirst<SettingsPanel>()->begin();
        parent.tapOn("Record");
        parent.wait(2);
        way == std::string("the back key") ? onBackKey() : parent.tapOn(way);
        parent.wait(0.6f);
        ASSERT_TRUE(GrownUp::isShown("PlaybackDialog")) << way;
        onBackKey();
        parent.wait(0.6f);
        EXPECT_FALSE(GrownUp::isShown("PlaybackDialog")) << way;
        ASSERT_TRUE(findFirst<SettingsPanel>()) << way;
        onBackKey();
        EXPECT_FALSE(findFirst<SettingsPanel>()) << way;
    }
}

TEST_F(WelcomeMessage, EndsWhenTheAppIsPutAway) {
    GrownUp parent;
    parent.tapOn("ProfileTab");
    parent.tapOn("Record");
    parent.wait(3);
    game::pause(true);
    EXPECT_FALSE(humming->isListening);
    game::pause(false);
    parent.wait(0.1f);
    parent.tapOn("SaveRecording");
    EXPECT_TRUE(exists(dataFolder() / "MotherNote.wav")) << "what was said until then can be kept";
}

TEST_F(WelcomeMessage, WithoutAMicrophoneNothingIsSaidToHaveStarted) {
    GrownUp parent;
    humming->isThere = false;
    parent.tapOn("ProfileTab");
    parent.tapOn("Record");
    EXPECT_EQ(textOf("Reason"), "No microphone found");
    EXPECT_FALSE(GrownUp::isShown("Confirmation"));
}

TEST_F(WelcomeMessage, NeedsThePermission) {
    std::vector<Permission> answers{Permission::denied, Permission::deniedForGood};
    auto asker = std::exchange(requestPermission, [&](auto&, auto answered) {
        answered(answers.front());
        answers.erase(answers.begin());
    });
    GrownUp parent;
    parent.tapOn("ProfileTab");
    parent.tapOn("Record");
    EXPECT_EQ(textOf("Reason"), "Microphone permission required");
    parent.tapOn("AskAgain");
    EXPECT_FALSE(GrownUp::isShown("AskAgain")) << "it would be in vain";
    EXPECT_TRUE(GrownUp::isShown("OpenSettings"));
    EXPECT_FALSE(humming->isListening);
    requestPermission = asker;
}

TEST(GrownUpSettings, LinksAreThereWhenTheirAddressesAre) {
    std::vector<std::string> opened;
    auto opener = std::exchange(linkOpener, [&](auto& address) { return opened.push_back(address), true; });
    GrownUp parent(nullptr, [] {
        settings.set("INSTAGRAM", "https://example.org/pictures");
        settings.set("CHATSERVICE", "https://chat.example.org");
        settings.set("SUPPORTNUMBER", "+49 1");
        settings.set("SUPPORTMAIL", "hello@example.org");
    });
    parent.tapOn("ContactTab");
    auto links = findObject("Pages")->allBelow<Button>();
    EXPECT_EQ(links.size(), 3);
    for (auto& link : links) parent.tap(link);
    EXPECT_EQ(opened, (std::vector<std::string>{
                          "https://example.org/pictures",
                          "https://chat.example.org/send?phone=%2B49%201&text=Hi%20from%20Wumblet%20Nibbleton%20Games",
                          "mailto:hello@example.org"}));
    linkOpener = opener;
}

TEST(Calendar, KnowsMonthsAndWeekdays) {
    EXPECT_EQ(CalendarPanel::daysIn(2, 2000), 29);
    EXPECT_EQ(CalendarPanel::daysIn(2, 1900), 28);
    EXPECT_EQ(CalendarPanel::daysIn(2, 2024), 29);
    EXPECT_EQ(CalendarPanel::daysIn(11, 2021), 30);
    EXPECT_EQ(CalendarPanel::dayOfWeek(1, 3, 2021), 1);
    EXPECT_EQ(CalendarPanel::dayOfWeek(29, 2, 2020), 6);
    EXPECT_EQ(CalendarPanel::dayOfWeek(1, 1, 2023), 0);
}
