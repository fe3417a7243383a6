#include <nlohmann/json.hpp>

#include "core/people/made_people.h"
#include "engine/device/photos.h"
#include "engine/interface/button.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "home/accounts/account.h"
#include "home/accounts/progress_backup.h"
#include "home/settings/grown_up_test.h"

namespace {

struct SignIn : testing::Test {
    static inline const std::string email = "anna.lange@example.org";
    std::map<std::string, std::string> mailbox;
    AccountService service{[this](auto& address, auto& password) { mailbox[address] = password; }};

    void askForPassword(GrownUp& parent, const std::string& address = email) {
        mailbox.clear();
        parent.tapOn("AccountTab");
        parent.tapOn("IAmAParent");
        parent.type("MailField", address);
        parent.tapOn("SendMail");
        parent.waitForAnswer([] { return GrownUp::isShown("PasswordDialog"); });
    }
    void signIn(GrownUp& parent) {
        askForPassword(parent);
        keyboard::onTyped(mailbox[email]);  // the dialog waits for it
        keyboard::onKey(keyboard::Key::enter);
        parent.waitForAnswer([] { return Account::isSignedIn(); });
    }
    /// The service accepts what is asked of it, or answers with another code, when the result is called.
    static std::function<void()> answeredLate(const std::function<void()>& ask, int code = 200) {
        std::function<void()> answer;
        auto post = std::exchange(AccountServer::post, [&](auto&, auto&, auto& done) {
            std::string text = R"({"code":)" + std::to_string(code) + R"(,"session":{"userId":"1"}})";
            answer = [done, text] { done({200, text, ""}); };
        });
        ask();
        AccountServer::post = post;
        return answer;
    }
    /// The secret in the session, which every quoting leaves as it is.
    static std::string sessionId() { return nlohmann::json::parse(Account::session())["userId"]; }
    std::string backup(const std::string& field) { return service.backupOf(email)[field]; }
};

/// All that the app writes where others could read it.
class Eavesdropper {
public:
    Eavesdropper() {
        setLogListener([this](std::string_view line) { log.append(line) += '\n'; });
    }
    ~Eavesdropper() { setLogListener({}); }

    void expectNothingAbout(const std::string& secret, const std::vector<std::string>& keptIn) const {
        ASSERT_FALSE(secret.empty());
        EXPECT_EQ(log.find(secret), log.npos) << "the log tells \"" << secret << "\"";
        finishWriting();
        for (auto& entry : std::filesystem::recursive_directory_iterator(dataFolder())) {
            std::string name = entry.path().filename();
            bool mayHold = std::ranges::any_of(keptIn, [&](auto& kept) { return name.starts_with(kept); });
            auto content = entry.is_regular_file() && !mayHold ? readFile(entry.path()) : std::nullopt;
            EXPECT_FALSE(content && content->find(secret) != content->npos) << name << " tells \"" << secret << "\"";
        }
    }

private:
    std::string log;
};

}  // namespace

TEST_F(SignIn, BringsTheChildsProgressToANewDevice) {
    Eavesdropper eavesdropper;
    std::string session, password;
    {
        GrownUp parent(&service);
        parent.tapOn("ProfileTab");
        parent.type("NameField", "Lotte");
        askForPassword(parent, " Anna.Lange@Example.org ");
        parent.type("PasswordField", "000");
        parent.tapOn("SendPassword");
        parent.waitForAnswer([] { return GrownUp::isShown("Failure"); });
        EXPECT_EQ(Account::mail() + Account::session(), "") << "a wrong password changes nothing";

        password = mailbox[email];
        keyboard::onTyped(password);
        parent.tapOn("SendPassword");
        parent.waitForAnswer([&] { return !backup("json").empty(); });
        session = sessionId();

        // The child plays on, makes a person and decorates a room. Then the tablet is put away.
        auto& game = *GameManager::instance;
        game.gameData.TotalSmiley = 77;
        game.gameData.language = 2;
        game.gameData.isMusicOn = false;
        writeFile(MadePeople::saveFolder() / "Character5.text", R"({"characterId":5,"imagePath":"/data/5character.png"})");
        writeFile(dataFolder() / "RewardedGame1.csv", "Name,ScaleX,PosX,PosY,sortingOrder\nlamp,1,2.5,0,3");
        writeFile(dataFolder() / "MotherNote.wav", "RIFF: a recording");
        game::pause(true);
        EXPECT_TRUE(waitForWeb(
            [&] { return !backup("audio_obj").empty() && !backup("csvjson").empty() && !backup("json_list").empty(); }));
        EXPECT_EQ(backup("json_list").find("/data"), std::string::npos) << "a folder tells who uses the computer";
        game::pause(false);

        parent.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
        parent.tapOn("SignOut");
        parent.tapOn("SignOutYes");
        parent.waitForAnswer([] { return !Account::isSignedIn(); });
        EXPECT_EQ(Account::mail() + Account::session(), "");
        EXPECT_TRUE(GrownUp::isShown("SignedOut"));
        parent.waitForAnswer([&] { return service.requests().back().path == "/logout/"; });
        parent.waitForAnswer([] { return protectedSettings->get("SIGNINGOUT").empty(); });
        for (auto& secret : {email, session, password}) eavesdropper.expectNothingAbout(secret, {});
        eavesdropper.expectNothingAbout("Lotte", {"savedGame.dat"});
    }
    GrownUp parent(&service);
    signIn(parent);
    auto& data = GameManager::instance->gameData;
    auto people = MadePeople::saveFolder();
    parent.waitForAnswer([&] {
        return data.TotalSmiley == 77 && exists(people / "Character0.text") && exists(dataFolder() / "MotherNote.wav") &&
               exists(dataFolder() / "RewardedGame1.csv");
    });
    EXPECT_EQ(data.playerName, "Lotte");
    EXPECT_EQ(data.language, 2);
    parent.waitFor([] { return !mixer.music().isPlaying(); }, 3);  // it was switched off on the other device
    EXPECT_EQ(readFile(dataFolder() / "RewardedGame1.csv"), "Name,ScaleX,PosX,PosY,sortingOrder\nlamp,1,2.5,0,3");
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav"), "RIFF: a recording");
    PersonRecord person;
    person.characterId = 0;
    person.imagePath = MadePeople::photoOf(0).string();
    EXPECT_EQ(readFile(people / "Character0.text"), person.toJson());
    EXPECT_EQ(settings.get("saveunique_id", 0), 1) << "the next person gets a number of its own";

    parent.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
    parent.tapOn("ProfileTab");
    EXPECT_EQ(findObject("NameText")->get<Text>()->text, "Lotte");
    for (auto& secret : {email, sessionId(), mailbox[email]}) eavesdropper.expectNothingAbout(secret, {"protected.json"});
    eavesdropper.expectNothingAbout("Lotte", {"savedGame.dat"});
}

TEST_F(SignIn, KeepsEverythingThoughTheChildStopsAtOnce) {
    GrownUp parent(&service);
    writeFile(dataFolder() / "MotherNote.wav", "a recording");
    signIn(parent);  // the account has not yet said what it has
    game::pause(true);
    EXPECT_TRUE(waitForWeb([&] { return !backup("audio_obj").empty() && !backup("json").empty(); }));
    game::pause(false);
}

TEST_F(SignIn, NobodyIsSignedOutBeforeAllIsKept) {
    GrownUp parent(&service);
    signIn(parent);
    parent.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
    auto& app = *GameManager::instance;
    app.gameData.TotalSmiley = 77;
    auto signOut = [&](AccountService::Mood mood) {
        service.setMood(mood);
        parent.tapOn("SignOut");
        parent.tapOn("SignOutYes");
    };
    signOut(AccountService::Mood::failing);
    parent.waitForAnswer([&] { return app.notificationPanel->isShown(); });
    EXPECT_TRUE(Account::isSignedIn());
    parent.waitFor([&] { return !app.notificationPanel->isShown(); }, 4);

    signOut(AccountService::Mood::good);
    parent.waitForAnswer([] { return !Account::isSignedIn(); });
    EXPECT_NE(backup("json").find("\"TotalSmiley\":77"), std::string::npos);
}

TEST_F(SignIn, AServiceThatFailsLeavesTheDialogAsItWas) {
    using Mood = AccountService::Mood;
    for (Mood mood : {Mood::failing, Mood::silent, Mood::nonsense}) {
        GrownUp parent(&service);
        web.patience = 0.5f;
        parent.tapOn("AccountTab");
        parent.tapOn("IAmAParent");
        parent.type("MailField", email);
        service.setMood(mood);
        parent.tapOn("SendMail");
        auto button = findObject("SendMail")->get<Button>();
        if (mood == Mood::silent) {
            EXPECT_FALSE(button->isOn()) << "a second tap would send it twice";
            EXPECT_TRUE(GrownUp::isShown("Working"));
        }
        parent.waitForAnswer([&] { return button->isOn(); });
        EXPECT_TRUE(GrownUp::isShown("Failure") && !GrownUp::isShown("Working"));
        EXPECT_TRUE(GrownUp::isShown("MailDialog"));
        service.setMood(Mood::good);
        parent.tapOn("SendMail");
        parent.waitForAnswer([] { return GrownUp::isShown("PasswordDialog"); });
        EXPECT_FALSE(GrownUp::isShown("Failure")) << "it no longer counts";
    }
}

TEST_F(SignIn, ADamagedBackupChangesNothingAndIsNotOverwritten) {
    // As a version with fewer things would have left it. What no device takes over does no harm.
    const std::string good =
        R"({"TotalSmiley":50,"isPresentInScene":[true],"isRewardAssetsDownloaded":false,"phaseDownloadCount":900,)"
        R"("inHouseFileId":"../../etc"})";
    for (std::string bad : {R"({"TotalSmiley":5)", R"({"TotalSmiley":-5})", R"({"TotalSmiley":"5"})",
                            R"({"TotalSmiley":5000000000})", R"({"language":7})", R"([])"}) {
        service.setBackup(email, {{"json", bad}, {"json_list", R"({"data":["{"]})"}, {"img_obj", "?"}, {"audio_obj", ""}});
        GrownUp parent(&service);
        parent.waitFor([] { return GameManager::instance->gameData.dontDownloadScene; });  // the last pack is open
        GameData before = GameManager::instance->gameData;
        signIn(parent);
        web.finishPosting(10);
        game::pause(true);
        game::pause(false);
        web.finishPosting(10);
        EXPECT_EQ(GameManager::instance->gameData, before) << bad;
        EXPECT_FALSE(exists(MadePeople::saveFolder()));
        EXPECT_FALSE(exists(dataFolder() / "ProfilePic.png"));
        EXPECT_EQ(backup("json"), bad);
        Account::signOut();
        web.finishPosting(10);
    }
    service.setBackup(email, {{"json", good}});
    GrownUp parent(&service);
    auto& data = GameManager::instance->gameData;
    data.isRewardAssetsDownloaded = true;
    signIn(parent);
    parent.waitForAnswer([&] { return data.TotalSmiley == 50; });
    EXPECT_EQ(data.inHouseFileId, "");
    EXPECT_TRUE(data.isRewardAssetsDownloaded) << "what the other device lacks is still here";
    EXPECT_LT(data.phaseDownloadCount, 900);
    EXPECT_TRUE(exists(dataFolder() / "before-restore/savedGame.dat")) << "what was here before is not lost";
    EXPECT_EQ(data.isPresentInScene.size(), 60) << "what the backup lacks stays";
}

TEST_F(SignIn, TeachersShowADocumentFirst) {
    auto chooser = std::exchange(choosePhoto, [](auto chosen) {
        chosen(Texture(8, 6, {255, 0, 0, 255}));
        return true;
    });
    GrownUp teacher(&service);
    teacher.tapOn("AccountTab");
    auto signIn = [&] {
        teacher.tapOn("IAmATeacher");
        teacher.type("NameField", "Anna Lange");
        teacher.type("MailField", email);
        teacher.tapOn("SendMail");
        teacher.waitForAnswer([] { return GrownUp::isShown("PasswordDialog"); });
        teacher.type("PasswordField", mailbox[email]);
        teacher.tapOn("SendPassword");
        teacher.waitForAnswer([] { return !GrownUp::isShown("PasswordDialog"); });
    };
    signIn();
    teacher.tapOn("ChooseDocument");
    auto answerLate = answeredLate([&] {
        teacher.tapOn("SendDocument");
        teacher.tapOn("ChooseDocument");
        EXPECT_FALSE(findObject("SendDocument")->get<Button>()->isOn()) << "another picture would go after the first";
    });
    teacher.tap(findObject("DocumentPage")->child("Close"));
    teacher.waitForAnswer([&] { return service.requests().back().path == "/logout/"; });
    EXPECT_EQ(Account::mail(), "") << "who has no document at hand can sign in elsewhere";
    answerLate();
    EXPECT_EQ(Account::teacher(), Account::Teacher::none) << "nobody is signed in";

    signIn();
    EXPECT_TRUE(GrownUp::isShown("DocumentPage"));
    EXPECT_FALSE(Account::isSignedIn());
    teacher.tapOn("ChooseDocument");
    teacher.tapOn("SendDocument");
    teacher.waitForAnswer([] { return GrownUp::isShown("ThanksNotice"); });
    teacher.tap(findObject("ThanksNotice")->child("Close"));
    choosePhoto = chooser;

    Account::forget();  // as on another device
    signIn();
    EXPECT_TRUE(GrownUp::isShown("ReviewNotice"));
    teacher.tap(findObject("ReviewNotice")->child("Close"));

    teacher.tapOn("CheckStatus");
    teacher.waitForAnswer([] { return GrownUp::isShown("ReviewNotice"); });
    teacher.tap(findObject("ReviewNotice")->child("Close"));
    service.judge(email, true);
    teacher.tapOn("CheckStatus");
    teacher.waitForAnswer([] { return Account::isSignedIn(); });

    Account::setTeacher(Account::Teacher::underReview);
    teacher.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
    service.judge(email, false);
    teacher.tapOn("CheckStatus");
    teacher.waitForAnswer([] { return GrownUp::isShown("AccessHoldNotice") && Account::mail().empty(); });
}

TEST_F(SignIn, WhoHasGoneOnIsNotCalledBackByALateAnswer) {
    GrownUp parent(&service);
    parent.tapOn("AccountTab");
    parent.tapOn("IAmAParent");
    parent.type("MailField", email);
    auto answerLate = answeredLate([&] { parent.tapOn("SendMail"); });
    parent.type("MailField", "x");
    answerLate();
    EXPECT_TRUE(GrownUp::isShown("MailDialog")) << "the password went to another address";
    answerLate = answeredLate([&] { parent.tapOn("SendMail"); });
    parent.tap(findObject("MailDialog")->child("Close"));
    answerLate();
    EXPECT_FALSE(GrownUp::isShown("PasswordDialog"));

    askForPassword(parent);
    answerLate = answeredLate([&] { parent.tapOn("SendPassword"); });
    parent.tap(findObject("PasswordDialog")->child("Close"));
    answerLate();
    EXPECT_FALSE(Account::isSignedIn());
    parent.waitForAnswer([&] { return service.requests().back().path == "/logout/"; });  // it can be opened elsewhere

    Account::remember(email, Session{"2", R"({"userId":"2"})"});
    Account::setTeacher(Account::Teacher::underReview);
    answerLate = answeredLate([&] { parent.tapOn("CheckStatus"); });
    parent.tapOn("SignOutWaiting");
    parent.tapOn("SignOutYes");
    answerLate();
    EXPECT_FALSE(Account::isSignedIn());
}

TEST_F(SignIn, ALateAnswerClosesNoAccountThatIsInUse) {
    GrownUp parent(&service);
    constexpr int openElsewhere = 202, wrongPassword = 401, accepted = 200;
    for (int code : {openElsewhere, wrongPassword, accepted}) {
        askForPassword(parent);
        auto answerLate = answeredLate([&] { parent.tapOn("SendPassword"); }, code);
        parent.tap(findObject("PasswordDialog")->child("Close"));
        if (code == accepted) {  // once more, and sooner
            Account::remember(email, Session{"1", R"({"userId":"1"})"});
            Account::setParent();
        }
        auto post = std::exchange(AccountServer::post, [&](auto& url, auto&, auto&) { ADD_FAILURE() << code << " " << url; });
        answerLate();
        AccountServer::post = post;
    }
    EXPECT_TRUE(Account::isSignedIn());
}

TEST_F(SignIn, AnAccountIsOpenOnOneDeviceOnly) {
    {
        GrownUp parent(&service);
        signIn(parent);
    }
    GrownUp parent(&service);
    parent.tapOn("AccountTab");
    parent.tapOn("IAmAParent");
    parent.type("MailField", email);
    parent.tapOn("SendMail");
    parent.waitForAnswer([] { return GrownUp::isShown("AlreadyOpenNotice"); });
    EXPECT_FALSE(GrownUp::isShown("MailDialog"));
}

TEST_F(SignIn, WithoutAServiceNoAccountIsOffered) {
    GrownUp parent;
    EXPECT_TRUE(GrownUp::isShown("ProfileTab"));
    EXPECT_FALSE(GrownUp::isShown("ContactTab")) << "nor a page without a single address";
    EXPECT_FALSE(GrownUp::isShown("AccountTab"));
}

TEST(AccountAnswers, ASessionIsAnObjectOrMissing) {
    EXPECT_EQ(AccountAnswer::from(R"({"code":200,"session":{"userId":"7"}})")->session->userId, "7");
    EXPECT_FALSE(AccountAnswer::from(R"({"code":200,"session":null})")->session);
    for (auto broken : {R"("7")", R"([{"userId":"7"}])", "7"})
        EXPECT_FALSE(AccountAnswer::from(std::string(R"({"code":200,"session":)") + broken + "}")) << broken;
}
