#include "home/accounts/progress_backup.h"

#include <algorithm>
#include <list>
#include <memory>

#include "core/game_manager/game_manager.h"
#include "core/helpers/foreign_json.h"
#include "core/people/made_people.h"
#include "core/player/constant.h"
#include "core/player/game_data_json.h"
#include "core/player/saved_form.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/base64.h"
#include "engine/device/device.h"
#include "engine/files.h"
#include "engine/fingerprint.h"
#include "engine/log.h"
#include "engine/texture_from_server.h"
#include "home/accounts/account.h"

namespace {

namespace fs = std::filesystem;
using OrderedJson = nlohmann::ordered_json;
using Done = std::function<void()>;

/// Codes of the service. With any other it says that it has no copy.
constexpr int good = 200, firstFailure = 500;

const bool isKeptWhenPaused = [] {
    game::at(game::Phase::paused, [] { ProgressBackup::storeAllGameSpecificData(); });
    return true;
}();

fs::path roomFile() { return dataFolder() / "RewardedGame1.csv"; }
fs::path pictureFile() { return dataFolder() / "ProfilePic.png"; }
fs::path recordingFile() { return dataFolder() / "MotherNote.wav"; }

void check(bool isRight) {
    if (!isRight) throw std::runtime_error("the backup is damaged");
}

using File = std::pair<fs::path, std::string>;

/// All of them or, on a full device, none. What they replace can still be found in a folder of its own.
void replaceFiles(const std::vector<File>& files) {
    std::list<NewFile> coming;
    for (auto& [file, content] : files) {
        if (auto before = readFile(file)) check(writeFile(dataFolder() / "before-restore" / file.filename(), *before));
        check(coming.emplace_back(file).write(content));
    }
    for (auto& file : coming) check(file.finish());
}

// ---- The player's record

Web::Form packRecord() { return {{"json", toJson(GameManager::instance->gameData)}}; }

/// An older record may lack rows that this device has; and what has been downloaded here says nothing about elsewhere.
void keepOwnFacts(const GameData& own, GameData& restored) {
    auto keepRow = [](auto& from, auto& to) {
        if (to.empty()) to = from;
    };
    keepRow(own.numberOfStickerToShow, restored.numberOfStickerToShow);
    keepRow(own.isPresentInScene, restored.isPresentInScene);
    keepRow(own.selectedItemNo, restored.selectedItemNo);
    keepRow(own.avalableDressCount, restored.avalableDressCount);
    keepRow(own.showRewardNotification, restored.showRewardNotification);
    restored.dataIsSavedForPhase4 = own.dataIsSavedForPhase4;
    restored.isRewardAssetsDownloaded = own.isRewardAssetsDownloaded;
    restored.dontDownloadScene = own.dontDownloadScene;
    restored.phaseDownloadCount = own.phaseDownloadCount;
}

/// The record without what every start of the app changes, though nobody has played.
uint64_t stateOfRecord() {
    GameData data = GameManager::instance->gameData, fresh;
    keepOwnFacts(fresh, data);
    data.timesPlayed = data.inHouseAdNumber = 0;
    data.inHouseFileId = data.inHouseAdURL = "";
    data.isInHouseAdClicked = false;
    return fingerprint(toJson(data));
}

bool unpackRecord(const BackupAnswer::Data& data) {
    check(!data.json.empty());
    GameManager& game = *GameManager::instance;
    GameData restored = gameDataFromJson(data.json[0]);
    check(restored.inHouseFileId.empty() || isPlainFileName(restored.inHouseFileId));
    keepOwnFacts(game.gameData, restored);
    game.saveGameData();
    replaceFiles({{dataFolder() / "savedGame.dat", toSavedForm(restored)}});
    bool hadMusic = std::exchange(game.gameData, restored).isMusicOn;
    ProgressBackup::onRecordReplaced();
    game.setLanguageFile();
    if (restored.isMusicOn != hadMusic) SoundManager::instance->musicSwitched();
    return true;
}

// ---- The decorated room

Web::Form packRoom() {
    auto text = readFile(roomFile());
    return text ? Web::Form{{"csvjson", *text}} : Web::Form();
}
bool unpackRoom(const BackupAnswer::Data& data) {
    constexpr size_t longest = 100'000;  // some thousand things
    check(data.csvjson.size() <= longest);
    if (!data.csvjson.empty()) replaceFiles({{roomFile(), data.csvjson}});
    return true;
}

// ---- The people that were made

/// The folder of their photos says who uses this computer, and counts on no other device.
Web::Form packPeople() {
    if (!fs::is_directory(MadePeople::saveFolder())) return {};
    OrderedJson all{{"data", OrderedJson::array()}};
    for (auto& person : MadePeople::loadAllData()) {
        person.imagePath = fs::path(person.imagePath).filename().string();
        all["data"].push_back(person.toJson());
    }
    return {{"json_list", all.dump(-1, ' ', false, OrderedJson::error_handler_t::replace)}};
}

/// Sorted, and without the numbers, which differ from device to device.
std::vector<std::string> looksOf(std::vector<PersonRecord> people) {
    std::vector<std::string> looks;
    for (auto& person : people) {
        person.characterId = -1;
        person.imagePath.clear();
        looks.push_back(person.toJson());
    }
    std::ranges::sort(looks);
    return looks;
}

/// Puts them into a folder beside the real one, which is still empty and gives way when they are complete.
void writePeople(std::vector<PersonRecord> people) {
    fs::path folder = MadePeople::saveFolder(), coming = dataFolder() / "restored-people";
    fs::remove_all(coming);
    fs::create_directories(coming);
    bool isComplete = true;
    for (size_t i = 0; i < people.size() && isComplete; i++) {
        PersonRecord& person = people[i];
        person.characterId = static_cast<int>(i);
        if (!person.imagePath.empty()) person.imagePath = MadePeople::photoOf(person.characterId).string();
        isComplete = writeFile(coming / MadePeople::fileOf(person.characterId).filename(), person.toJson());
    }
    if (isComplete) fs::rename(coming, folder);
    fs::remove_all(coming);
    check(isComplete);
    if (!people.empty()) MadePeople::useId(people.back().characterId);
}

/// People never make room for others: where this device has some of its own, both sides keep what they have.
bool unpackPeople(const BackupAnswer::Data& data) {
    constexpr size_t most = 1000;
    std::vector<PersonRecord> people;
    for (auto& record : parseForeign(data.json_list).at("data").get<std::vector<std::string>>()) {
        check(people.size() < most);
        people.push_back(PersonRecord::fromJson(record));
    }
    finishWriting();
    if (!fs::exists(MadePeople::saveFolder()) || fs::is_empty(MadePeople::saveFolder())) {
        writePeople(people);
        return true;
    }
    bool isKnown = std::ranges::includes(looksOf(MadePeople::loadAllData()), looksOf(people));
    if (!isKnown) log("this device has people of its own, and they stay");
    check(isKnown);
    return false;
}

// ---- The profile picture and the recorded welcome

Web::Form packPicture() {
    return {{"img_obj", toBase64(readFile(pictureFile()).value_or(""))},
            {"audio_obj", toBase64(readFile(recordingFile()).value_or(""))},
            {"pic_name", device::id() + "ProfilePic.png"},
            {"aud_name", device::id() + "MotherNote.wav"}};
}
bool unpackPicture(const BackupAnswer::Data& data) {
    auto picture = fromBase64(data.img_obj), recording = fromBase64(data.audio_obj);
    check(picture && recording);
    check(picture->empty() || decodeFromServer(*picture));
    constexpr size_t longest = 10'000'000;  // twenty seconds in the finest form; it is unpacked at each start
    check(recording->empty() || (recording->starts_with("RIFF") && recording->size() <= longest));
    std::vector<File> files;
    if (!picture->empty()) files.push_back({pictureFile(), *picture});
    if (!recording->empty()) files.push_back({recordingFile(), *recording});
    replaceFiles(files);
    ProgressBackup::onPictureReplaced();
    return true;
}

// ---- All four in the same way

/// Names of files are not handed back.
uint64_t printOf(const Web::Form& packed) {
    uint64_t print = fingerprint("");
    for (auto& [field, value] : packed)
        if (!field.ends_with("_name")) print = fingerprint(value, print);
    return print;
}
uint64_t printOf(const BackupAnswer::Data& data) {
    uint64_t print = fingerprint(data.json.empty() ? "" : data.json[0]);
    for (auto* text : {&data.csvjson, &data.json_list, &data.img_obj, &data.audio_obj}) print = fingerprint(*text, print);
    return print;
}
template <auto pack>
uint64_t stateOf() {
    return printOf(pack());
}

struct Part {
    const char* agreed;  ///< the setting that tells what the account and this device held when they were last the same
    std::string (*storeAddress)();
    std::string (*getAddress)();
    Web::Form (*pack)();  ///< empty if there is nothing to keep
    uint64_t (*state)();  ///< of what is here
    /// Throws if it cannot be taken over, and then changes nothing. False if this device has all of it already, and maybe more.
    bool (*unpack)(const BackupAnswer::Data&);
    bool isSessionFirst;   ///< in the form
    bool fillsNewAccount;  ///< right after the sign-in
    const char *stored, *notStored, *restored, *notRestored;
};

const Part parts[] = {
    {"AGREEDRECORD", Constant::STOREGAMEDATA, Constant::GETGAMEDATA, packRecord, stateOfRecord, unpackRecord, false, true,
     "Congrats:- Gamedata successfully fetch to server", "woho:-Gamedata not fetch to server",
     "Congrats:-Get Gamedata successfully", "woho:-Not Getting Gamedata "},
    {"AGREEDPEOPLE", Constant::STORECHARACTERDATA, Constant::GETCHARACTERDATA, packPeople, stateOf<packPeople>, unpackPeople,
     false, true, "Congrats:- CharacterData successfully fetch to server", "woho:-CharacterData not fetch to server",
     "Congrats:- Get characterData successfully fetch to server", "woho:-Not Getting CharacterData "},
    {"AGREEDPICTURE", Constant::STOREPROFILEPIC_AUDIO, Constant::GETPROFILEPIC_AUDIO, packPicture, stateOf<packPicture>,
     unpackPicture, true, false, "Congrats:-Store ProfilePic And Audio successfully fetch to server",
     "woho:-StoreProfilePic And Audio not fetch to server", "Congrats:-Get ProfilePic And Audio successfully",
     "woho:-Get ProfilePic And Audio not fetch to server"},
    {"AGREEDROOM", Constant::STOREREWARDDATA, Constant::GETREWARDDATA, packRoom, stateOf<packRoom>, unpackRoom, false, true,
     "Congrats:- Store RewardData successfully fetch to server", "woho:- Store RewardData not fetch to server",
     "Congrats:- Get RewardData successfully ", "woho:-Not Getting RewardData "},
};

/// Parts of which this run of the app has heard what the account holds, one bit each.
int heardOf = 0;
int bitOf(const Part& part) { return 1 << (&part - parts); }
bool isHeardOf(const Part& part) { return (heardOf & bitOf(part)) != 0; }

/// The setting that tells whose account that was. Its address does not stand there.
constexpr std::string_view agreedWith = "AGREEDWITH";
std::string thisAccount() { return inHex(fingerprint(device::id() + Account::mail())); }

/// How often the app had been started then. A damaged record gives way to a new one, which knows of fewer starts.
constexpr std::string_view agreedAtStart = "AGREEDATSTART";
int starts() { return GameManager::instance->gameData.timesPlayed; }

void agree(const Part& part, uint64_t theirs, uint64_t ours) {
    settings.set(part.agreed, inHex(theirs) + inHex(ours));
    if (part.pack == packRecord) settings.set(agreedAtStart, starts());
}
/// The account still has it, and what has begun here since must not take its place.
bool isLostHere(const Part& part) {
    return part.pack == packRecord ? starts() < settings.get(agreedAtStart, 0) : part.pack().empty();
}
bool isAgreed(const Part& part) { return settings.has(part.agreed); }
bool hasChangedThere(const Part& part, uint64_t theirs) { return !settings.get(part.agreed, "").starts_with(inHex(theirs)); }
bool hasChangedHere(const Part& part) { return !settings.get(part.agreed, "").ends_with(inHex(part.state())); }
/// Who signs in again finds what was done with the account elsewhere since. If that is nothing, what the child has played here
/// meanwhile stays. So only what the account held is remembered.
void comeBack(const Part& part) { settings.set(part.agreed, settings.get(part.agreed, "").substr(0, inHex(0).size())); }
bool isBack(const Part& part) { return settings.get(part.agreed, "").size() == inHex(0).size(); }
/// Whether the account's copy comes before what is here. What the child has played counts more than news from elsewhere, but
/// even new people do not replace others.
bool isNews(const Part& part, const BackupAnswer::Data& data) {
    if (!isAgreed(part) || isLostHere(part)) return true;
    return hasChangedThere(part, printOf(data)) && (part.unpack == unpackPeople || isBack(part) || !hasChangedHere(part));
}

/// Asks about the account that is signed in now; who answers too late, after it was left, is not heard.
void ask(const std::string& address, const Web::Form& packed, bool isSessionFirst, const char* ifFailed, const Done& done,
         const std::function<void(const BackupAnswer&)>& answered) {
    std::string mail = Account::mail(), session = Account::session();
    Web::Form form{{"email", mail}};
    if (isSessionFirst) form.push_back({"session", session});
    form.insert(form.end(), packed.begin(), packed.end());
    if (!isSessionFirst) form.push_back({"session", session});
    auto fail = [ifFailed, done] {
        log(ifFailed);
        done();
    };
    AccountServer::postAPICall<BackupAnswer>(address, form, fail, [session, fail, answered](const BackupAnswer& answer) {
        session == Account::session() ? answered(answer) : fail();
    });
}

/// Keeps with the account what has changed since it was last kept.
void store(const Part& part, bool isMissingThere, const Done& done) {
    Web::Form packed = part.pack();
    if (packed.empty() || (isAgreed(part) && !hasChangedHere(part) && !isMissingThere)) return done();
    ask(part.storeAddress(), packed, part.isSessionFirst, part.notStored, done,
        [&part, done, theirs = printOf(packed), ours = part.state()](const BackupAnswer& answer) {
            if (answer.code == good) agree(part, theirs, ours);
            log(answer.code == good ? part.stored : part.notStored);
            done();
        });
}

/// What failed is not said in detail: it would quote the child's data.
bool restore(const Part& part, const BackupAnswer::Data& data) try {
    uint64_t theirs = printOf(data);
    agree(part, theirs, part.unpack(data) ? part.state() : theirs);
    log(part.restored);
    return true;
} catch (const std::exception&) {
    log(part.notRestored);
    return false;
}

/// Takes what the account has, unless it is old or the child has played on here since. Then the account gets what is here, as
/// it does if it has nothing and `storesIfNone`.
void get(const Part& part, bool storesIfNone, const Done& done) {
    ask(part.getAddress(), {}, false, part.notRestored, done, [&part, storesIfNone, done](const BackupAnswer& answer) {
        // Of two questions on their way the first answer counts: the other may bring back what was stored since.
        if (isHeardOf(part)) return store(part, false, done);
        bool hasCopy = answer.code == good;
        if (answer.code >= firstFailure || (hasCopy && !answer.data)) {
            log(part.notRestored);
            return done();
        }
        if (hasCopy && isNews(part, *answer.data) && !restore(part, *answer.data)) return done();
        heardOf |= bitOf(part);
        hasCopy || storesIfNone ? store(part, !hasCopy, done) : done();
    });
}

}  // namespace

void ProgressBackup::getAllData() {
    if (settings.get(agreedWith, "") != thisAccount()) forgetWhatWasAgreed();
    for (auto& part : parts)
        if (isAgreed(part)) comeBack(part);
    getWhatIsNewer();
}

void ProgressBackup::getWhatIsNewer() {
    heardOf = 0;
    if (!Account::isSignedIn() || !AccountServer::isReachable()) return;
    settings.set(agreedWith, thisAccount());
    for (int i : {0, 3, 1, 2}) get(parts[i], parts[i].fillsNewAccount || isAgreed(parts[i]), [] {});
}

void ProgressBackup::storeAllGameSpecificData(std::function<void()> whenDone) {
    auto left = std::make_shared<size_t>(1);
    Done done = [left, whenDone] {
        if (--*left == 0 && whenDone) whenDone();
    };
    if (Account::isSignedIn() && AccountServer::isReachable()) {
        *left += std::size(parts);
        for (auto& part : parts) isHeardOf(part) ? store(part, false, done) : get(part, true, done);
    }
    done();
}

void ProgressBackup::forgetWhatWasAgreed() {
    settings.remove(agreedWith);
    for (auto& part : parts) settings.remove(part.agreed);
}
