#include <fstream>

#include "core/people/character_save_system.h"
#include "core/player/constant.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "home/accounts/account.h"
#include "home/accounts/grown_up_test.h"
#include "home/accounts/store_and_get_data.h"

namespace {

const std::string email = "anna.lange@example.org";

struct SignIn : testing::Test {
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
        parent.type("PasswordField", mailbox[email]);
        parent.tapOn("SendPassword");
        parent.waitForAnswer([] { return Account::isSignedIn(); });
    }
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

        parent.tapOn("PasswordField");
        for (int i = 0; i < 3; i++) keyboard::onKey(keyboard::Key::erase);
        password = mailbox[email];
        keyboard::onTyped(password);
        parent.tapOn("SendPassword");
        parent.waitForAnswer([&] { return !backup("json").empty(); });
        session = Account::session();

        // The child plays on, makes a person and decorates a room. Then the tablet is put away.
        auto& game = *GameManager::instance;
        game.gameData.TotalSmiley = 77;
        game.gameData.language = 2;
        writeFile(CharacterSaveSystem::save_folder() / "Character5.text", R"({"characterId":5,"imagePath":"/data/5character.png"})");
        writeFile(dataFolder() / "RewardedGame1.csv", "Name,ScaleX,PosX,PosY,sortingOrder\nlamp,1,2.5,0,3");
        writeFile(dataFolder() / "MotherNote.wav", "a recording");
        game::pause(true);
        EXPECT_TRUE(waitForWeb([&] { return !backup("audio_obj").empty() && !backup("csvjson").empty() && !backup("json_list").empty(); }));
        game::pause(false);

        parent.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
        parent.tapOn("SignOut");
        parent.tapOn("SignOutYes");
        parent.waitForAnswer([] { return !Account::isSignedIn(); });
        EXPECT_EQ(Account::mail() + Account::session(), "");
        EXPECT_TRUE(GrownUp::isShown("SignedOut"));
        parent.waitForAnswer([&] { return service.requests().back().path == "/logout/"; });
        for (auto& secret : {email, session, password}) eavesdropper.expectNothingAbout(secret, {});
        eavesdropper.expectNothingAbout("Lotte", {"savedGame.dat"});
    }
    GrownUp parent(&service);
    signIn(parent);
    auto& data = GameManager::instance->gameData;
    auto people = CharacterSaveSystem::save_folder();
    parent.waitForAnswer([&] { return data.TotalSmiley == 77 && exists(people / "Character0.text") && exists(dataFolder() / "MotherNote.wav") && exists(dataFolder() / "RewardedGame1.csv"); });
    EXPECT_EQ(data.playerName, "Lotte");
    EXPECT_EQ(data.language, 2);
    EXPECT_EQ(readFile(dataFolder() / "RewardedGame1.csv"), "Name,ScaleX,PosX,PosY,sortingOrder\nlamp,1,2.5,0,3");
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav"), "a recording");
    EXPECT_EQ(readFile(people / "Character0.text"), R"({"characterId":0,"imagePath":")" + (people / "0character.png").string() + R"("})");
    EXPECT_EQ(settings.get("saveunique_id", 0), 1) << "the next person gets a number of its own";

    parent.waitFor([] { return !GrownUp::isShown("SuccessNotice"); }, 3);
    parent.tapOn("ProfileTab");
    EXPECT_EQ(findObject("NameText")->get<Text>()->text, "Lotte");
    for (auto& secret : {email, Account::session(), mailbox[email]}) eavesdropper.expectNothingAbout(secret, {"protected.json"});
    eavesdropper.expectNothingAbout("Lotte", {"savedGame.dat"});
}
