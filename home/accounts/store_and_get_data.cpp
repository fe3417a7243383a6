/*
 * Keeps copies of four parts of the player's data in the account and brings them back: the game
 * record, the made people, the picture with the recording, and the decorated room. Each part is a
 * row of one table, whose functions pack it into a form and unpack it from an answer, so storing
 * and fetching are written once for all four. A bit for each part in the settings tells that the
 * account's side has been dealt with. While it is unset, saving fetches first, so that this device
 * does not write over a copy it has not taken in.
 */
#include "home/accounts/store_and_get_data.h"

#include <algorithm>
#include <charconv>
#include <memory>
#include <nlohmann/json.hpp>

#include "core/game_manager/game_manager.h"
#include "core/people/character_save_system.h"
#include "core/player/constant.h"
#include "core/player/game_data_json.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/base64.h"
#include "engine/device/device.h"
#include "engine/files.h"
#include "engine/log.h"
#include "home/accounts/account.h"

namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;
using Done = std::function<void()>;

constexpr int hasCopy = 200, hasNoCopy = 404;
constexpr const char* restoredParts = "RESTOREDPARTS";  ///< one bit each

const bool isKeptWhenPaused = [] {
    game::at(game::Phase::paused, [] { StoreAndGetData::StoreAllGameSpecificData(); });
    return true;
}();

fs::path roomFile() { return dataFolder() / "RewardedGame1.csv"; }
fs::path pictureFile() { return dataFolder() / "ProfilePic.png"; }
fs::path recordingFile() { return dataFolder() / "MotherNote.wav"; }

void check(bool isRight) {
    if (!isRight) throw std::runtime_error("the backup is damaged");
}

/// What a restored file replaces can still be found here.
void replaceFile(const fs::path& file, std::string_view content) {
    // The old content is copied before the new is written. If that copy fails, the throw leaves
    // the file itself untouched; a file that does not exist yet needs none.
    if (auto before = readFile(file)) check(writeFile(dataFolder() / "before-restore" / file.filename(), *before));
    check(writeFile(file, content));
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

void unpackRecord(const GetJsondata::Data& data) {
    if (data.json.empty()) return;
    GameManager& game = *GameManager::instance;
    GameData restored = gameDataFromJson(data.json[0]);
    // Parsing and this check come before the first change, so a damaged record leaves the running
    // game as it was.
    check(restored.inHouseFileId.empty() || isPlainFileName(restored.inHouseFileId));
    keepOwnFacts(game.gameData, restored);
    // Writes the running state out first, so that the copy made below holds it and not an earlier
    // saving.
    game.SaveGameData();
    if (auto before = readFile(dataFolder() / "savedGame.dat"))
        check(writeFile(dataFolder() / "before-restore/savedGame.dat", *before));
    game.gameData = restored;
    game.SaveGameData();
    StoreAndGetData::getAndsetName();
    game.SetLanguageFile();
    SoundManager::instance->FollowSwitches();
}

// ---- The decorated room

Web::Form packRoom() {
    auto text = readFile(roomFile());
    return text ? Web::Form{{"csvjson", *text}} : Web::Form();
}
void unpackRoom(const GetJsondata::Data& data) {
    if (!data.csvjson.empty()) replaceFile(roomFile(), data.csvjson);
}

// ---- The people that were made

int numberOf(const fs::path& file) {
    std::string name = file.stem().string();
    int number = -1;
    // Parses what follows the nine letters of "Character": Character10 gives 10 and so sorts after
    // Character9. Other names, or no digits, keep -1 and come first.
    if (name.starts_with("Character")) std::from_chars(name.data() + 9, name.data() + name.size(), number);
    return number;
}

Web::Form packPeople() {
    fs::path folder = CharacterSaveSystem::save_folder();
    finishWriting();
    if (!fs::is_directory(folder)) return {};
    std::vector<fs::path> files;
    for (auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".text") files.push_back(entry.path());
    // The place in this list becomes the person's number on restoring, so files 0, 2 and 5 come
    // back as 0, 1 and 2.
    std::ranges::sort(files, {}, numberOf);
    Json all{{"data", Json::array()}};
    for (auto& file : files) all["data"].push_back(readFile(file).value_or(""));
    return {{"json_list", all.dump(-1, ' ', false, Json::error_handler_t::replace)}};
}

/// A person keeps its number in its file's name and in its record, which also names a photo beside it.
std::string numbered(const std::string& record, size_t number) {
    Json person = Json::parse(record);
    check(person.is_object());
    person["characterId"] = number;
    // The path in the record may come from another device, so it is built anew: person 3 gets
    // 3character.png in this device's folder. A person without a photo stays without.
    if (!person.value("imagePath", "").empty())
        person["imagePath"] = (CharacterSaveSystem::save_folder() / (std::to_string(number) + "character.png")).string();
    return person.dump();
}

void unpackPeople(const GetJsondata::Data& data) {
    fs::path folder = CharacterSaveSystem::save_folder();
    if (data.json_list.empty()) return;
    finishWriting();
    // Anything in the folder is enough to keep it. This is a normal return, so the part counts as
    // restored and later savings send this device's people.
    if (fs::exists(folder) && !fs::is_empty(folder)) return log("this device has people of its own, and they stay");
    auto people = Json::parse(data.json_list).at("data").get<std::vector<std::string>>();
    check(people.size() <= 1000);
    // All records are parsed and renumbered before the first is written, so one broken record
    // stops the restoring while the folder is still empty.
    for (size_t i = 0; i < people.size(); i++) people[i] = numbered(people[i], i);
    for (size_t i = 0; i < people.size(); i++) check(writeFile(folder / ("Character" + std::to_string(i) + ".text"), people[i]));
    constexpr const char* nextNumber = "saveunique_id";
    // Raised but never lowered: three people take 0 to 2, so the next number is at least 3, while
    // a setting of 7 stays 7.
    settings.set(nextNumber, std::max(settings.get(nextNumber, 0), static_cast<int>(people.size())));
}

// ---- The profile picture and the recorded welcome

Web::Form packPicture() {
    return {{"img_obj", toBase64(readFile(pictureFile()).value_or(""))},
            {"audio_obj", toBase64(readFile(recordingFile()).value_or(""))},
            {"pic_name", device::id() + "ProfilePic.png"},
            {"aud_name", device::id() + "MotherNote.wav"}};
}
void unpackPicture(const GetJsondata::Data& data) {
    auto picture = fromBase64(data.img_obj), recording = fromBase64(data.audio_obj);
    check(picture && recording);
    if (!picture->empty()) replaceFile(pictureFile(), *picture);
    if (!recording->empty()) replaceFile(recordingFile(), *recording);
    StoreAndGetData::getAndsetImg();
}

// ---- All four in the same way

struct Part {
    std::string (*storeAddress)();
    std::string (*getAddress)();
    Web::Form (*pack)();  ///< empty if there is nothing to keep
    void (*unpack)(const GetJsondata::Data&);
    bool isSessionFirst;   ///< in the form
    bool fillsNewAccount;  ///< right after the sign-in
    const char *stored, *notStored, *restored, *notRestored;
};

const Part parts[] = {
    {Constant::STOREGAMEDATA, Constant::GETGAMEDATA, packRecord, unpackRecord, false, true,
     "Congrats:- Gamedata successfully fetch to server", "woho:-Gamedata not fetch to server",
     "Congrats:-Get Gamedata successfully", "woho:-Not Getting Gamedata "},
    {Constant::STORECHARACTERDATA, Constant::GETCHARACTERDATA, packPeople, unpackPeople, false, true,
     "Congrats:- CharacterData successfully fetch to server", "woho:-CharacterData not fetch to server",
     "Congrats:- Get characterData successfully fetch to server", "woho:-Not Getting CharacterData "},
    {Constant::STOREPROFILEPIC_AUDIO, Constant::GETPROFILEPIC_AUDIO, packPicture, unpackPicture, true, false,
     "Congrats:-Store ProfilePic And Audio successfully fetch to server", "woho:-StoreProfilePic And Audio not fetch to server",
     "Congrats:-Get ProfilePic And Audio successfully", "woho:-Get ProfilePic And Audio not fetch to server"},
    {Constant::STOREREWARDDATA, Constant::GETREWARDDATA, packRoom, unpackRoom, false, true,
     "Congrats:- Store RewardData successfully fetch to server", "woho:- Store RewardData not fetch to server",
     "Congrats:- Get RewardData successfully ", "woho:-Not Getting RewardData "},
};

// The place in the table gives the bit: record 1, people 2, pictures 4, room 8. It needs a
// reference into the table itself, not to a copy. The bits stay in the settings, so moving a row
// would hand its bit to another part.
int bitOf(const Part& part) { return 1 << (&part - parts); }
bool isRestored(const Part& part) { return settings.get(restoredParts, 0) & bitOf(part); }
void noteRestored(const Part& part) { settings.set(restoredParts, settings.get(restoredParts, 0) | bitOf(part)); }

void store(const Part& part, const Done& done) {
    Web::Form packed = part.pack();
    // On each path done is called once: here, or by whichever callback runs.
    // StoreAllGameSpecificData counts on that.
    if (packed.empty()) return done();
    Web::Form form{{"email", Account::mail()}};
    std::pair<std::string, std::string> session{"session", Account::session()};
    if (part.isSessionFirst) form.push_back(session);
    form.insert(form.end(), packed.begin(), packed.end());
    if (!part.isSessionFirst) form.push_back(session);
    APIManager::PostAPIcall<GetJsondata>(
        part.storeAddress(), form,
        [&part, done] {
            log(part.notStored);
            done();
        },
        [&part, done](const GetJsondata& answer) {
            log(answer.code == hasCopy ? part.stored : part.notStored);
            done();
        });
}

/// What failed is not said in detail: it would quote the child's data.
void restore(const Part& part, const GetJsondata::Data& data) try {
    // The bit is set only once unpacking has gone through; after a throw it stays unset, and the
    // next saving asks again instead of storing.
    part.unpack(data);
    noteRestored(part);
    log(part.restored);
} catch (const std::exception&) {
    log(part.notRestored);
}

/// Asks what the account has, and takes it. What it lacks it gets, if `storesIfNone`.
void get(const Part& part, bool storesIfNone, const Done& done) {
    // Remembered to compare when the answer arrives. If the session has changed by then, the
    // answer belongs to an earlier sign-in and is dropped.
    std::string session = Account::session();
    APIManager::PostAPIcall<GetJsondata>(
        part.getAddress(), {{"email", Account::mail()}, {"session", session}},
        [&part, done] {
            log(part.notRestored);
            done();
        },
        [&part, storesIfNone, done, session](const GetJsondata& answer) {
            bool isStillSignedIn = session == Account::session();
            // Of two questions on their way the first answer counts: the other may bring back what was stored since.
            if (isStillSignedIn && (answer.code == hasNoCopy || isRestored(part))) {
                noteRestored(part);
                // From here store takes care of done; falling through would call it twice.
                if (storesIfNone) return store(part, done);
            } else if (isStillSignedIn && answer.code == hasCopy)
                restore(part, answer.data);
            else
                log(part.notRestored);
            done();
        });
}

}  // namespace

void StoreAndGetData::GetAllData() {
    // Comes before the test for a connection, so that even offline the next saving asks the
    // account again before storing.
    forgetWhatWasRestored();
    if (!APIManager::isReachable()) return;
    for (int i : {0, 3, 1, 2}) get(parts[i], parts[i].fillsNewAccount, [] {});
}

void StoreAndGetData::StoreAllGameSpecificData(std::function<void()> whenDone) {
    // The 1 stands for this function and is given back by its last line. Signed in and connected,
    // the count is 1 + 4 = 5 and reaches 0 with the last part; otherwise it goes from 1 to 0 at
    // once, so whenDone runs in both cases.
    auto left = std::make_shared<size_t>(1);
    Done done = [left, whenDone] {
        if (--*left == 0 && whenDone) whenDone();
    };
    if (Account::isSignedIn() && APIManager::isReachable()) {
        *left += std::size(parts);
        // A part not yet restored is fetched instead; if the account has a copy, that one is taken
        // in and this device's is not sent this time.
        for (auto& part : parts) isRestored(part) ? store(part, done) : get(part, true, done);
    }
    done();
}

void StoreAndGetData::forgetWhatWasRestored() { settings.remove(restoredParts); }
