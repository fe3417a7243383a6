#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "core/people/made_people.h"
#include "core/player/constant.h"
#include "core/player/first_rewards.h"
#include "core/player/game_data_json.h"
#include "core/player/saved_game.h"
#include "engine/device/device.h"
#include "engine/log.h"
#include "home/accounts/account.h"
#include "home/accounts/progress_backup.h"
#include "home/settings/grown_up_test.h"

namespace {

using Things = std::set<std::string>;
namespace fs = std::filesystem;

/// Two families with an account each share some devices for months, in a few milliseconds. Children win, buy, build, make people
/// and throw things away; grown-ups sign in and out; apps are put away, closed and killed; and the account service answers late,
/// twice, never or with an error. Chance leads, by a seed.
class Months {
public:
    Months(AccountService& service, const std::string& password, int seed)
        : random(static_cast<uint64_t>(seed)), service(service), password(password) {
        for (auto& one : families) one.mail += std::to_string(seed) + "@example.org";
        for (int i = 0; i < 3; i++) devices.push_back({folder / ("device" + std::to_string(i))});
        AccountServer::post = [this](auto& url, auto& form, auto& done) { send(url, form, done); };
    }
    ~Months() {
        AccountServer::post = before;
        keep();
    }

    /// What went wrong; empty if nothing did.
    std::string pass() {
        open(0);
        for (int i = 0; i < 80 && wrong.empty(); i++) {
            something();
            goOn();
        }
        if (wrong.empty()) comeBack();
        if (wrong.empty()) return "";
        std::string all = wrong + "\n";
        for (auto& step : steps) all += "  " + step + "\n";
        return all;
    }

private:
    struct Device {
        fs::path folder;
        int owner = -1;          ///< whose account was opened last
        bool isPure = true;      ///< has nothing of another family
        bool isUpToDate = true;  ///< nobody has played elsewhere since
        Things loose;            ///< what was made here since, signed out
        int smileys = 0;         ///< that were won here since, but for those that were spent
        std::map<std::string, std::string> chosen;
    };
    struct Family {
        std::string mail;
        Things has;   ///< must be there
        Things gone;  ///< was thrown away, or may have come from a device that another family had before
        Things thrown;
        int smileys = firstSmileys;  ///< all that were won, but for those that were spent
        int debt = 0;                ///< at most: two devices that were apart have spent the same smileys
        std::map<std::string, Things> mayHaveChosen;
        std::set<int> homes;
        int leaving = 0;  ///< sign-outs that have not failed
    };

    // ---- Chance

    int upTo(int count) { return static_cast<int>(random() % static_cast<uint64_t>(count)); }
    bool oneIn(int count) { return upTo(count) == 0; }
    void note(const std::string& step) {
        steps.push_back(std::to_string(now) + " " + (current < 0 ? "-" : std::to_string(current)) +
                        (Account::isSignedIn() ? "@" + Account::mail().substr(0, 1) : "") + " " + step);
    }
    void fail(const std::string& what) {
        if (wrong.empty()) wrong = what;
    }

    void something() {
        if (isAway) return oneIn(2) ? resume() : oneIn(4) ? open(upTo(3)) : void();
        switch (upTo(20)) {
            case 0:
            case 1:
                return putAway();
            case 2:
                return open(upTo(3));
            case 3:
                return signIn(upTo(2));
            case 4:
                return signOut();
            case 5:
                return changeService();
            case 6:
                return oneIn(4) ? calmDown() : void();
            default:
                return play();
        }
    }

    // ---- The service, and the way there

    enum Mood { good, slow, failing };

    void changeService() {
        mood = static_cast<Mood>(upTo(3));
        note(mood == good ? "the service is well" : mood == slow ? "the service is slow" : "the service fails");
    }

    void later(int steps, std::function<void()> what) { due.emplace(now + steps, std::move(what)); }

    void send(const std::string& url, const Web::Form& form, const Web::Done& done) {
        auto path = url.substr(service.address().size() - 1);
        auto isTold = std::make_shared<bool>(false);
        auto tell = [this, isTold, done, visit = visit](const WebAnswer& answer) {
            if (visit == this->visit && !std::exchange(*isTold, true)) done(answer);
        };
        auto arrive = [this, path, form, tell](bool isHeard) {
            auto answer = service.replyTo(path, {form.begin(), form.end()});
            if (isHeard) tell({200, answer, ""});
        };
        if (mood == good) return later(1, [arrive] { arrive(true); });
        constexpr int patience = 8, longest = 30;
        later(patience, [tell] { tell({}); });
        if (mood == failing) return later(1, [tell] { tell({500, "", ""}); });
        int delay = 1 + upTo(longest), again = 1 + upTo(longest);
        bool isHeard = !oneIn(4), isTwice = oneIn(4);
        if (oneIn(5)) return;
        // One thing no app can help: an old backup that is kept just between the last one and the end of the sign-out.
        auto arriveLate = [arrive, from = family()](bool isHeard) {
            if (!from || from->leaving == 0) arrive(isHeard);
        };
        later(delay, [arriveLate, isHeard] { arriveLate(isHeard); });
        if (isTwice) later(delay + again, [arriveLate] { arriveLate(false); });
    }

    /// A frame, and the time until the next thing happens.
    void goOn() {
        now++;
        auto isAnyDue = [&] { return !due.empty() && due.begin()->first <= now; };
        bool isLastFrame = isAnyDue() && current >= 0 && oneIn(20);
        if (isLastFrame) keep();
        while (isAnyDue()) {
            auto what = std::move(due.begin()->second);
            due.erase(due.begin());
            what();
        }
        if (isLastFrame) endWithinFrame();
    }
    /// The app is killed when answers have just come, and before it keeps its settings.
    void endWithinFrame() {
        note("is killed");
        finishWriting();
        int number = std::exchange(current, -1);
        setDataFolder(folder / "nowhere");
        settings.has("");  // forgets all others
        open(number);
    }
    void calmDown() {
        mood = good;
        while (!due.empty()) goOn();
        putAway();
        while (!due.empty()) goOn();
        resume();
        note("all is calm");
        if (Account::isSignedIn()) device().isPure = device().isUpToDate = true;
    }

    // ---- The app

    Device& device() { return devices.at(current); }
    static GameData& record() { return GameManager::instance->gameData; }

    /// What was open on another device, or on this one, is killed.
    void open(int number) {
        if (current >= 0) keep();
        visit++;
        resume();
        current = number;
        setDataFolder(device().folder);
        settings.set("BASEURL", service.address());
        record() = SavedGame::load();
        if (!record().dataIsSavedForPhase4) {
            giveFirstRewards(record());
            record().TotalSmiley = firstSmileys;
        }
        record().timesPlayed++;
        note("opens the app");
        Account::finishSigningOut();
        ProgressBackup::getAllData();
    }
    /// Any app does so after each change, and would need more time than all else here.
    static void keep() {
        GameManager::instance->saveGameData();
        settings.save();
        finishWriting();
    }
    void putAway() {
        note("puts it away");
        game::pause(true);
        isAway = true;
    }
    void resume() {
        game::pause(false);
        isAway = false;
    }

    // ---- Grown-ups

    void signIn(int family) {
        if (Account::isSignedIn() || !Account::mail().empty()) return;
        Family& own = families[family];
        auto ask = [&](const std::string& path, std::map<std::string, std::string> form) {
            form.insert({{"email", own.mail}, {"phone_uid", device::id()}});
            return AccountAnswer::from(service.replyTo(path, form)).value();
        };
        bool isNew = !service.backupOf(own.mail).contains("json");
        if (ask("/signin", {}).code != 200) return note(own.mail + " is open elsewhere");
        auto answer = ask("/otp", {{"otp", password}});

        Device& here = device();
        bool isOther = here.owner >= 0 && here.owner != family;
        if (isOther && isNew) {
            Family& former = families[here.owner];
            for (auto* all : {&former.has, &former.gone, &here.loose}) own.gone.insert(all->begin(), all->end());
            for (auto what : {"name", "photo", "recording"}) own.mayHaveChosen[what].insert(chosenHere(what));
            own.smileys = record().TotalSmiley;
        }
        if (!isOther) {
            own.has.insert(here.loose.begin(), here.loose.end());
            for (auto& [what, value] : here.chosen) own.mayHaveChosen[what].insert(value);
            own.smileys += here.smileys;
            own.debt = std::max(own.debt, -own.smileys);
        }
        here.isPure = !isOther && here.isPure;
        here.isUpToDate = false;
        here.owner = family;
        here.loose.clear();
        here.smileys = 0;
        here.chosen.clear();
        own.homes.insert(current);

        own.leaving = 0;
        Account::remember(own.mail, answer.session);
        Account::setParent();
        note("signs in");
        ProgressBackup::getAllData();
    }
    void signOut() {
        if (!Account::isSignedIn()) return;
        note("signs out");
        family()->leaving++;
        Account::signOut([one = family()] { one->leaving--; });
    }

    // ---- Children

    Family* family() { return Account::isSignedIn() ? &families[device().owner] : nullptr; }
    void won(const std::string& thing) {
        note("has " + thing);
        (family() ? family()->has : device().loose).insert(thing);
    }
    void chose(const std::string& what, const std::string& value) {
        note("chooses " + what + " " + std::to_string(std::hash<std::string>()(value) % 10000));
        if (!family()) return void(device().chosen[what] = value);
        auto& all = family()->mayHaveChosen[what];
        if (device().isUpToDate) all.clear();
        all.insert(value);
    }
    static std::string chosenHere(const std::string& what) {
        if (what == "name") return record().playerName;
        return readFile(dataFolder() / (what == "photo" ? "ProfilePic.png" : "MotherNote.wav")).value_or("");
    }
    void threwAway(const std::string& thing) {
        note("throws away " + thing);
        device().loose.erase(thing);
        for (auto& one : families) {
            if (one.has.erase(thing)) one.gone.insert(thing);
            if (family() == &one && one.homes.size() == 1 && device().isPure) one.thrown.insert(thing);
        }
    }

    static constexpr int hats = 16, hatPrice = 3, nailPrice = 4;
    void win(int smileys) {
        record().TotalSmiley += smileys;
        (family() ? family()->smileys : device().smileys) += smileys;
        if (family()) family()->debt = std::max(family()->debt, -family()->smileys);
    }
    bool pay(int price) {
        bool canPay = record().TotalSmiley >= price;
        if (canPay) win(-price);
        return canPay;
    }

    static fs::path roomFile() { return dataFolder() / "RewardedGame1.csv"; }
    static std::vector<std::string> room() {
        std::vector<std::string> lines;
        std::istringstream text(readFile(roomFile()).value_or(""));
        for (std::string line; std::getline(text, line);) lines.push_back(line);
        if (lines.empty()) lines.push_back("Name,ScaleX,PosX,PosY,sortingOrder");
        return lines;
    }
    static void keepRoom(const std::vector<std::string>& lines) {
        std::string text;
        for (auto& line : lines) text += (text.empty() ? "" : "\n") + line;
        writeFile(roomFile(), text);
    }
    static std::string nameIn(const std::string& line) { return line.substr(0, line.find(',')); }

    void play() {
        std::string fresh = std::to_string(++last);
        switch (upTo(12)) {
            case 0:
            case 1:
                win(5);
                break;
            case 2: {
                if (!record().isDataUpdatedForPhase2) {
                    record().hatIsLocked.resize(hats, true);
                    std::fill_n(record().hatIsLocked.begin(), 10, false);
                    record().isDataUpdatedForPhase2 = true;
                }
                int hat = 10 + upTo(6);
                if (!record().hatIsLocked[hat] || !pay(hatPrice)) return;
                record().hatIsLocked[hat] = false;
                won("hat" + std::to_string(hat));
                break;
            }
            case 3: {
                std::string nail = "Gems" + std::to_string(upTo(5));
                if (settings.has(nail) || !pay(nailPrice)) return;
                settings.set(nail, 1);
                won(nail);
                break;
            }
            case 4:
            case 5: {
                auto lines = room();
                lines.push_back("thing" + fresh + ",1,0.5,2,3");
                keepRoom(lines);
                won("thing" + fresh);
                break;
            }
            case 6: {
                auto lines = room();
                if (lines.size() < 2) return;
                auto& line = lines[1 + upTo(static_cast<int>(lines.size()) - 1)];
                if (oneIn(2)) {
                    note("moves " + nameIn(line));
                    line = nameIn(line) + ",1," + fresh + ".5,2,3";
                    if (family()) family()->gone.insert(nameIn(line));  // whoever had it, if the account has not answered yet
                } else {
                    threwAway(nameIn(line));
                    std::erase(lines, std::string(line));
                }
                keepRoom(lines);
                break;
            }
            case 7: {
                MadePeople::init();
                PersonRecord person;
                person.characterId = MadePeople::nextId();
                person.hairId = last;
                MadePeople::save(person.toJson(), person.characterId);
                won("person" + fresh);
                break;
            }
            case 8: {
                auto people = MadePeople::loadAllData();
                if (people.empty()) return;
                auto& person = people[upTo(static_cast<int>(people.size()))];
                MadePeople::deleteFile(person.characterId);
                threwAway("person" + std::to_string(person.hairId));
                break;
            }
            case 9:
                record().playerName = "name" + fresh;
                chose("name", record().playerName);
                break;
            case 10: {
                auto byte = [&](int shift) { return static_cast<uint8_t>(last >> shift); };
                std::string picture = Texture(1, 1, {byte(0), byte(8), 7, 255}).png();
                writeFile(dataFolder() / "ProfilePic.png", picture);
                chose("photo", picture);
                break;
            }
            default:
                writeFile(dataFolder() / "MotherNote.wav", "RIFF" + fresh);
                chose("recording", "RIFF" + fresh);
        }
    }

    // ---- In the end

    /// The service is well, and each family opens its account once more on each of its devices, and then on a new one.
    void comeBack() {
        note("in the end");
        mood = good;
        for (int i = 0; i < 3; i++) {
            open(i);
            calmDown();
            signOut();
            calmDown();
            if (Account::isSignedIn()) return fail("nobody can sign out");
        }
        for (int i = 0; i < 3; i++) {
            if (devices[i].owner < 0) continue;
            open(i);
            signIn(devices[i].owner);
            calmDown();
            if (!Account::isSignedIn()) return fail("nobody can sign in");
            record().rewardCollectCount += 100;
            putAway();
            while (!due.empty()) goOn();
            auto kept = gameDataFromJson(service.backupOf(family()->mail)["json"]);
            if (kept.rewardCollectCount != record().rewardCollectCount) return fail("the device keeps nothing any more");
            signOut();
            calmDown();
        }
        for (int i = 0; i < 2; i++) {
            devices.push_back({folder / ("new" + std::to_string(i))});
            open(3 + i);
            signIn(i);
            calmDown();
            check(families[i]);
            signOut();
            calmDown();
        }
    }

    void check(const Family& own) {
        Things here;
        for (auto& line : room()) here.insert(nameIn(line));
        here.erase("Name");
        for (auto& person : MadePeople::loadAllData()) here.insert("person" + std::to_string(person.hairId));
        for (auto& thing : here)
            if (!own.has.contains(thing) && !own.gone.contains(thing)) fail(own.mail + " has got another family's " + thing);
        for (auto& thing : own.thrown)
            if (here.contains(thing)) fail(own.mail + " has thrown away " + thing + ", and it is back");
        for (int i = 0; i < static_cast<int>(record().hatIsLocked.size()); i++)
            if (!record().hatIsLocked[i]) here.insert("hat" + std::to_string(i));
        for (int i = 0; i < 5; i++)
            if (settings.has("Gems" + std::to_string(i))) here.insert("Gems" + std::to_string(i));
        for (auto& thing : own.has)
            if (!here.contains(thing)) fail(own.mail + " has lost " + thing);
        int smileys = record().TotalSmiley;
        if (smileys < own.smileys || smileys > own.smileys + own.debt)
            fail(own.mail + " has " + std::to_string(smileys) + " smileys in place of " + std::to_string(own.smileys));
        for (auto& [what, values] : own.mayHaveChosen) {
            if (!values.contains(chosenHere(what))) fail(own.mail + " has another " + what);
        }
    }

    std::mt19937_64 random;
    TestFolder folder;
    AccountService& service;
    const std::string& password;
    std::string wrong;
    std::function<void(const std::string&, const Web::Form&, const Web::Done&)> before = AccountServer::post;
    std::vector<Device> devices;
    Family families[2]{{"anna"}, {"bob"}};
    std::multimap<int, std::function<void()>> due;
    std::vector<std::string> steps;
    Mood mood = good;
    int current = -1, visit = 0, now = 0, last = 0;
    bool isAway = false;
};

/// Nothing here has to outlive a power cut, and a real disk would take minutes for it.
class DiskInMemory {
public:
    DiskInMemory() {
        if (fs::is_directory("/dev/shm")) setenv("TMPDIR", "/dev/shm", 1);
    }
    ~DiskInMemory() { setenv("TMPDIR", usual.c_str(), 1); }

private:
    std::string usual = fs::temp_directory_path();
};

}  // namespace

/// `RUNS=100000 SEED=7` before the tests lets more of them live, and others.
TEST(Families, LoseNothingWhateverHappens) {
    auto number = [](const char* name, int usual) {
        const char* text = std::getenv(name);
        return text ? std::stoi(text) : usual;
    };
    setLogListener([](auto) {});
    DiskInMemory disk;
    GrownUp app;
    std::string password;
    AccountService service([&](auto&, auto& sent) { password = sent; });
    int first = number("SEED", 1), runs = number("RUNS", 200);
    for (int seed = first; seed < first + runs; seed++) {
        std::string wrong = Months(service, password, seed).pass();
        if (wrong.empty()) continue;
        ADD_FAILURE() << "SEED=" << seed << ": " << wrong;
        break;
    }
    setLogListener({});
}
