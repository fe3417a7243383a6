#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/player/game_data_json.h"
#include "core/player/saved_game.h"
#include "engine/device/device.h"
#include "engine/device/key_ring.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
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

    void signIn(const std::string& email = ::email) {
        auto ask = [](const std::string& address, const Web::Form& form) {
            return AccountAnswer::from(waitFor(web.post(address, form)).body).value();
        };
        ask(Constant::SIGNIN(), {{"email", email}, {"phone_uid", device::id()}});
        auto answer = ask(Constant::OTPVERIFY(), {{"email", email}, {"otp", password}, {"phone_uid", device::id()}});
        Account::remember(email, answer.session);
    }
    void openAccount(const std::string& email = ::email) {
        signIn(email);
        Account::setParent();
        ProgressBackup::getAllData();
        web.finishPosting(10);
    }
    static int& smileys() { return GameManager::instance->gameData.TotalSmiley; }
    int smileysThere(const std::string& email = ::email) { return gameDataFromJson(service.backupOf(email)["json"]).TotalSmiley; }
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

/// A desktop whose key ring is open at some starts of the app, and closed at others.
struct Desktop : AppStart {
    enum Ring { isOpen, isClosed, seemsEmpty };  ///< closed ones answer in two ways
    Ring ring = isOpen;
    std::map<std::string, std::string> secrets;

    Desktop() {
        startWith(isOpen);
        openAccount();
        play(10);
    }
    ~Desktop() override { protectedSettings = std::move(file); }

    void startWith(Ring now) {
        ring = now;
        protectedSettings = std::make_unique<File>(*file);
        useKeyRing(std::make_unique<StandIn>(*this));
        open();
    }
    auto signOuts() { return std::ranges::count(service.requests(), "/logout/", &TestServer::Request::path); }
    static void play(int smileys) {
        AppStart::smileys() = smileys;
        putAway();
    }

private:
    struct StandIn : KeyRing {
        explicit StandIn(Desktop& desktop) : desktop(desktop) {}
        std::optional<std::string> get(const std::string& name, bool) override {
            auto found = desktop.secrets.find(name);
            if (found == desktop.secrets.end() || desktop.ring == seemsEmpty) return "";
            return desktop.ring == isOpen ? std::optional(found->second) : std::nullopt;
        }
        bool set(const std::string& name, const std::string& secret) override {
            if (desktop.ring == isOpen) desktop.secrets[name] = secret;
            return desktop.ring == isOpen;
        }
        bool remove(const std::string& name) override { return desktop.ring == isOpen && desktop.secrets.erase(name); }
        Desktop& desktop;
    };
    /// What the app keeps by itself stays from start to start.
    struct File : ProtectedSettings {
        explicit File(ProtectedSettings& real) : real(real) {}
        std::string get(std::string_view key) override { return real.get(key); }
        void set(std::string_view key, std::string_view value) override { real.set(key, value); }
        void remove(std::string_view key) override { real.remove(key); }
        ProtectedSettings& real;
    };
    std::unique_ptr<ProtectedSettings> file = std::move(protectedSettings);
};

}  // namespace

TEST_F(AppStart, TheNewestProgressCountsWhereverItWasMade) {
    smileys() = 10;
    openAccount();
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
    playElsewhere(20);
    open();
    EXPECT_EQ(smileys(), 31) << "11 were won here, and 10 spent there";

    service.setBackup(email, {});
    open();
    EXPECT_EQ(smileysThere(), 31) << "what the account has lost it gets again";
}

TEST_F(AppStart, WhatAnEarlierVersionHasKeptOfThisDeviceCountsOnce) {
    GameData kept = GameManager::instance->gameData;
    kept.TotalSmiley = 23;
    for (bool isOtherDevices : {false, true}) {
        Account::forget();
        settings.remove("AGREEDWITH");
        kept.timesPlayed += isOtherDevices ? 100 : 0;
        service.setBackup(email, {{"json", toJson(kept)}});
        smileys() = 80;
        openAccount();
        EXPECT_EQ(smileys(), isOtherDevices ? 93 : 80) << "a child begins with ten";
        EXPECT_EQ(smileysThere(), smileys());
    }
}

TEST_F(AppStart, AServiceThatFailsLosesNothingOnEitherSide) {
    openAccount();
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

TEST_F(AppStart, WhoComesBackToAnAccountFindsTheNewestProgress) {
    auto playSignedOut = [](int to) {
        Account::signOut();
        web.finishPosting(10);
        smileys() = to;
    };
    openAccount();
    playSignedOut(60);
    openAccount();
    EXPECT_EQ(smileys(), 60) << "nobody has played elsewhere since";
    EXPECT_EQ(smileysThere(), 60);

    playSignedOut(70);
    playElsewhere(53);
    openAccount();
    EXPECT_EQ(smileys(), 63);
}

TEST_F(AppStart, ALostRecordComesBackFromTheAccount) {
    openAccount();
    open();
    smileys() = 60;
    putAway();
    for (auto file : {"savedGame.dat", "savedGame.dat.last"}) writeFile(dataFolder() / file, "damaged");
    setLogListener([](auto) {});
    GameManager::instance->gameData = SavedGame::load();
    ASSERT_EQ(smileys(), 0);
    open();
    setLogListener({});
    EXPECT_EQ(smileys(), 60);
    EXPECT_EQ(smileysThere(), 60) << "nothing took its place";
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
    service.setMood(Mood::good);
    Account::finishSigningOut();  // the app was ended meanwhile
    web.finishPosting(10);
    EXPECT_FALSE(Account::isSignedIn());
    EXPECT_EQ(Account::session(), "");

    Account::setParent();  // all that a full device has kept
    Account::finishSigningOut();
    EXPECT_FALSE(Account::isSignedIn());
}

TEST_F(Desktop, AnAccountInAClosedKeyRingIsNotForgotten) {
    for (auto closed : {isClosed, seemsEmpty}) {
        int before = smileys();
        startWith(closed);
        EXPECT_FALSE(Account::isSignedIn()) << "nobody knows whose account it is";
        play(before + 50);
        EXPECT_EQ(smileysThere(), before);

        startWith(isOpen);
        EXPECT_TRUE(Account::isSignedIn());
        EXPECT_EQ(smileys(), before + 50);
        EXPECT_EQ(smileysThere(), before + 50);
    }
}

TEST_F(Desktop, WhoSignsInAgainWhileItIsClosedLosesNothing) {
    for (auto meanwhile : {isClosed, isOpen}) {
        ASSERT_FALSE(secrets.empty());
        startWith(isClosed);
        int played = smileys() + 50;
        play(played);
        ring = meanwhile;
        openAccount();
        EXPECT_EQ(smileys(), played) << "the account's older record came instead";
        EXPECT_EQ(smileysThere(), played);

        startWith(isOpen);
        play(played + 10);
        EXPECT_EQ(smileysThere(), played + 10) << "the former login counts again";
        EXPECT_TRUE(secrets.empty()) << "it is cleared away";
        openAccount();
    }
}

TEST_F(Desktop, AnotherAccountThatIsOpenedMeanwhileGetsAllAndTheFormerNothing) {
    const std::string other = "bob.lange@example.org";
    startWith(isClosed);
    openAccount(other);
    play(60);
    startWith(isClosed);
    EXPECT_EQ(Account::mail(), other);

    startWith(isOpen);
    EXPECT_EQ(Account::mail(), other);
    play(70);
    EXPECT_EQ(smileysThere(other), 70);
    EXPECT_EQ(smileysThere(), 10);
    EXPECT_EQ(signOuts(), 1) << "the former can be opened elsewhere now";
}

TEST_F(Desktop, ASignOutHoldsThoughTheKeyRingHasClosed) {
    ring = isClosed;
    Account::signOut();
    web.finishPosting(10);
    for (auto now : {isClosed, isOpen}) {
        startWith(now);
        EXPECT_FALSE(Account::isSignedIn());
        EXPECT_EQ(Account::mail() + Account::session(), "");
    }
    EXPECT_EQ(secrets.size(), 0);
    EXPECT_EQ(signOuts(), 1) << "it would end what another device has opened since";
}

TEST_F(Desktop, WithoutAKeyRingTheAppKeepsTheAccountItself) {
    Account::forget();
    ring = seemsEmpty;
    openAccount();
    startWith(seemsEmpty);
    play(20);
    EXPECT_EQ(smileysThere(), 20);
    Account::forget();
    startWith(seemsEmpty);
    EXPECT_EQ(Account::mail() + Account::session(), "");
}
