#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/player/game_data_json.h"
#include "core/player/saved_game.h"
#include "engine/device/device.h"
#include "home/accounts/account.h"
#include "home/accounts/progress_backup.h"
#include "home/settings/grown_up_test.h"

namespace {

using Mood = AccountService::Mood;

const std::string email = "anna.lange@example.org";

/// A family that has signed in and played opens its app again.
struct AppStart : testing::Test {
    std::string password;
    AccountService service{[this](auto&, auto& sent) { password = sent; }};
    Play family{"0_HomeScreen", [this] {
                    SavedGame::save({.timesPlayed = 1, .isSoundOn = true});
                    settings.set("BASEURL", service.address());
                }};
    ~AppStart() override { web.patience = Web().patience; }

    void signIn() {
        auto ask = [](const std::string& address, const Web::Form& form) {
            return AccountAnswer::from(waitFor(web.post(address, form)).body).value();
        };
        ask(Constant::SIGNIN(), {{"email", email}, {"phone_uid", device::id()}});
        auto answer = ask(Constant::OTPVERIFY(), {{"email", email}, {"otp", password}, {"phone_uid", device::id()}});
        Account::remember(email, answer.session);
    }
    static int& smileys() { return GameManager::instance->gameData.TotalSmiley; }
    int smileysThere() { return gameDataFromJson(service.backupOf(email)["json"]).TotalSmiley; }
    void playElsewhere(int smileys) {
        auto backup = service.backupOf(email);
        auto played = gameDataFromJson(backup["json"]);
        played.TotalSmiley = smileys;
        backup["json"] = toJson(played);
        service.setBackup(email, backup);
    }
    void open() {
        GameManager::gameLoadTimes = 0;
        openScene("0_HomeScreen");
        family.wait(0.1f);
        web.finishPosting(10);
    }
    static void putAway() {
        game::pause(true);
        web.finishPosting(10);
        game::pause(false);
    }
};

}  // namespace

TEST_F(AppStart, TheNewestProgressCountsWhereverItWasMade) {
    signIn();
    Account::setParent();
    smileys() = 10;
    ProgressBackup::getAllData();
    web.finishPosting(10);
    ASSERT_EQ(smileysThere(), 10);

    playElsewhere(20);
    open();
    EXPECT_EQ(smileys(), 20);
    EXPECT_EQ(SavedGame::load().TotalSmiley, 20);

    smileys() = 30;  // without a network
    open();
    EXPECT_EQ(smileys(), 30);
    EXPECT_EQ(smileysThere(), 30) << "it is safe from now on";

    smileys() = 41;
    playElsewhere(40);
    open();
    EXPECT_EQ(smileys(), 41) << "what was played here is not taken away";

    service.setBackup(email, {});
    open();
    EXPECT_EQ(smileysThere(), 41) << "what the account has lost it gets again";
}

TEST_F(AppStart, AServiceThatFailsLosesNothingOnEitherSide) {
    signIn();
    Account::setParent();
    ProgressBackup::getAllData();
    web.finishPosting(10);
    int newest = 0;
    for (Mood mood : {Mood::failing, Mood::silent, Mood::nonsense}) {
        int before = smileys();
        playElsewhere(newest += 10);
        service.setMood(mood);
        web.patience = 0.1f;
        open();
        EXPECT_EQ(smileys(), before);
        service.setMood(Mood::good);
        putAway();
        EXPECT_EQ(smileysThere(), newest) << "older progress was stored over it";
        EXPECT_EQ(smileys(), newest);
    }
}

TEST_F(AppStart, TeachersHearWhatBecameOfTheirDocument) {
    signIn();
    Account::setTeacher(Account::Teacher::underReview);
    {
        TestNetwork network(false);
        settings.set("BASEURL", "https://accounts.example.org");
        open();
        EXPECT_FALSE(GrownUp::isShown("NoInternet")) << "a child who is offline just plays";
    }
    settings.set("BASEURL", service.address());

    service.judge(email, false);
    open();
    EXPECT_TRUE(GrownUp::isShown("AccessHoldNotice"));
    EXPECT_EQ(Account::mail(), "");

    signIn();
    Account::setTeacher(Account::Teacher::underReview);
    service.judge(email, true);
    open();
    EXPECT_TRUE(GrownUp::isShown("SuccessNotice"));
    EXPECT_TRUE(Account::isSignedIn());
}

TEST_F(AppStart, ASignOutThatWasCutShortIsFinished) {
    signIn();
    Account::setParent();
    service.setMood(Mood::silent);
    Account::signOut();
    ASSERT_TRUE(Account::isSignedIn()) << "the last backup is on its way";
    Account::finishSigningOut();  // the app was ended meanwhile
    EXPECT_FALSE(Account::isSignedIn());
    EXPECT_EQ(Account::session(), "");

    Account::setParent();  // all that a full device has kept
    Account::finishSigningOut();
    EXPECT_FALSE(Account::isSignedIn());
}
