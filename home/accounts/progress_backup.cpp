#include "home/accounts/progress_backup.h"

#include <algorithm>
#include <memory>

#include "core/game_manager/game_manager.h"
#include "core/helpers/foreign_json.h"
#include "core/people/made_people.h"
#include "core/player/arrivals.h"
#include "core/player/bought_nails.h"
#include "core/player/constant.h"
#include "core/player/first_rewards.h"
#include "core/player/game_data_json.h"
#include "core/player/joined.h"
#include "core/player/saved_form.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/base64.h"
#include "engine/device/device.h"
#include "engine/files.h"
#include "engine/fingerprint.h"
#include "engine/kept.h"
#include "engine/lines.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/texture_from_server.h"
#include "home/accounts/account.h"

namespace {

namespace fs = std::filesystem;
using OrderedJson = nlohmann::ordered_json;
using Copy = BackupAnswer::Copy;
using Things = std::vector<std::string>;
using Done = std::function<void(bool isAnswered)>;

/// Codes of the service. With any other it says that it has no copy.
constexpr int granted = 200, firstFailure = 500;

void check(bool isRight) {
    if (!isRight) throw std::runtime_error("the backup is damaged");
}

/// What was here before can still be found in a folder of its own.
void replaceFile(const fs::path& file, const std::string& content) {
    if (auto before = readFile(file)) check(writeFile(dataFolder() / "before-restore" / file.filename(), *before));
    check(content.empty() ? removeFile(file) : writeFile(file, content));
}

// ---- What this device has in common with its account

constexpr std::string_view owner = "AGREEDWITH";           ///< whose account it is; its address does not stand there
constexpr std::string_view known = "KNOWNTOACCOUNT";       ///< prints of things
constexpr std::string_view others = "OTHERSPARTS";         ///< that were made here with another account, one bit each
constexpr std::string_view othersPeople = "OTHERSPEOPLE";  ///< by their numbers; they stay here, but go nowhere else

/// The record as the account had it when it was last heard of.
fs::path lastRecord() { return dataFolder() / "savedGame.dat.account"; }

/// Whether this device has sent the thing to the account or got it from there. What comes back of that is no news: a backup that
/// was kept late, or something that was thrown away or changed here since.
bool isKnown(const std::string& thing) { return settings.get(known, "").find(inHex(fingerprint(thing))) != std::string::npos; }
void know(const Things& things) {
    constexpr size_t most = 5000, length = 17;
    std::string all = settings.get(known, "");
    for (auto& thing : things)
        if (std::string print = inHex(fingerprint(thing)) + " "; all.find(print) == all.npos) all += print;
    if (all.size() > most * length) all.erase(0, all.size() - most * length);
    settings.set(known, all);
}

// ---- The player's record, and what was bought in the nail salon

GameData& record() { return GameManager::instance->gameData; }

struct Progress {
    GameData record;
    Things nails;
    bool isOlder = true;  ///< an earlier version has made it
};
Progress progressIn(const std::string& json) {
    Progress all{gameDataFromJson(json), {}};
    if (auto members = parseForeign(json); members.contains("nails")) {
        members["nails"].get_to(all.nails);
        all.isOlder = false;
    }
    // An older version knows fewer things.
    all.record.dataIsSavedForPhase4 ? refillRows(all.record) : giveFirstRewards(all.record);
    return all;
}

Copy packRecord() {
    OrderedJson all = OrderedJson::parse(toJson(record()));
    all["nails"] = bought_nails::all();  // other versions pass over it
    return {{"json", all.dump()}};
}

Things recordIn(const Copy& copy) { return {copy.at("json")}; }

void joinRecord(const Copy& copy, bool isOthers) {
    Progress theirs = progressIn(copy.at("json")), last;
    if (!loadFile(lastRecord(), [&](auto& json) { last = progressIn(json); })) last.record = record();
    bool isLost = record().timesPlayed < last.record.timesPlayed;  // the former one was damaged
    if (isKnown(copy.at("json")) && !isOthers && !isLost) return writeFileSoon(lastRecord(), copy.at("json"));
    // What an earlier version has kept before this one first heard of the account is mostly a former state of this very record,
    // so what both have counts once. Where less was played, it is another device's.
    bool isFormerState = theirs.isOlder && last.isOlder && theirs.record.timesPlayed <= record().timesPlayed;
    if (isFormerState && !isOthers)
        for (auto count : {&GameData::TotalSmiley, &GameData::avalableTicketCount})
            last.record.*count = std::min(record().*count, theirs.record.*count);
    GameData all = joined(isLost ? record() : last.record, record(), theirs.record, isOthers);
    GameManager::instance->saveGameData();
    // Both files change together: with one of them alone, what was won would count twice or not at all.
    fs::path next = lastRecord() += ".next";
    check(writeFile(next, copy.at("json")));
    replaceFile(dataFolder() / "savedGame.dat", toSavedForm(all));
    fs::rename(next, lastRecord());
    if (isOthers)
        for (auto& nail : last.nails) settings.remove(nail);
    for (auto& nail : theirs.nails) bought_nails::add(nail);
    bool hadMusic = std::exchange(record(), all).isMusicOn;
    arrivals::onRecord();
    GameManager::instance->setLanguageFile();
    if (all.isMusicOn != hadMusic) SoundManager::instance->musicSwitched();
}

// ---- The decorated room

fs::path roomFile() { return dataFolder() / "RewardedGame1.csv"; }

Copy packRoom() {
    auto text = readFile(roomFile());
    return text ? Copy{{"csvjson", *text}} : Copy();
}

Things thingsIn(const Copy& copy) { return thingsInRoom(copy.at("csvjson")); }

void joinRoom(const Copy& copy, bool isOthers) {
    constexpr size_t longest = 100'000;  // some thousand things
    check(copy.at("csvjson").size() <= longest);
    std::string before = readFile(roomFile()).value_or("");
    std::string all = joinedRoom(before, copy.at("csvjson"), isKnown, isOthers);
    if (all == before) return;
    replaceFile(roomFile(), all);
    arrivals::onRoom();
}

// ---- The people that were made

std::string listed(const PersonRecord& person) { return "," + std::to_string(person.characterId) + ","; }

/// Without their numbers and the folders of their photos, which differ from device to device. Twins are counted.
Things looksOf(std::vector<PersonRecord> people) {
    Things looks;
    std::map<std::string, int> count;
    for (auto& person : people) {
        person.characterId = -1;
        person.imagePath = person.imagePath.empty() ? "" : "photo";
        std::string look = person.toJson();
        looks.push_back(look + std::to_string(++count[look]));
    }
    return looks;
}

std::vector<PersonRecord> peopleIn(const Copy& copy) {
    constexpr size_t most = 1000;
    std::vector<PersonRecord> people;
    if (copy.at("json_list").empty()) return people;
    for (auto& text : parseForeign(copy.at("json_list")).at("data").get<Things>()) {
        check(people.size() < most);
        people.push_back(PersonRecord::fromJson(text));
    }
    return people;
}
Things looksIn(const Copy& copy) { return looksOf(peopleIn(copy)); }

/// The folder of their photos says who uses this computer, and counts on no other device.
Copy packPeople() {
    if (!fs::is_directory(MadePeople::saveFolder())) return {};
    std::string strangers = settings.get(othersPeople, "");
    OrderedJson all{{"data", OrderedJson::array()}};
    for (auto& person : MadePeople::loadAllData()) {
        if (strangers.find(listed(person)) != strangers.npos) continue;
        person.imagePath = fs::path(person.imagePath).filename().string();
        all["data"].push_back(person.toJson());
    }
    return {{"json_list", all.dump(-1, ' ', false, OrderedJson::error_handler_t::replace)}};
}

/// Nobody has to leave.
void joinPeople(const Copy& copy, bool isOthers) {
    auto theirs = peopleIn(copy), ours = MadePeople::loadAllData();
    Things theirLooks = looksOf(theirs), ourLooks = looksOf(ours);
    bool isLost = !fs::is_directory(MadePeople::saveFolder());
    std::string strangers = settings.get(othersPeople, "");
    for (size_t i = 0; i < ours.size(); i++)
        if (isOthers && isKnown(ourLooks[i])) strangers += listed(ours[i]);
    for (size_t i = 0; i < theirs.size(); i++) {
        PersonRecord& person = theirs[i];
        if (auto same = std::ranges::find(ourLooks, theirLooks[i]); same != ourLooks.end()) {
            std::string number = listed(ours[same - ourLooks.begin()]);
            for (size_t at; (at = strangers.find(number)) != strangers.npos;) strangers.erase(at, number.size());
        } else if (isLost || isOthers || !isKnown(theirLooks[i])) {
            person.characterId = MadePeople::nextId();
            if (!person.imagePath.empty()) person.imagePath = MadePeople::photoOf(person.characterId).string();
            check(writeFile(MadePeople::fileOf(person.characterId), person.toJson()));
            MadePeople::useId(person.characterId);
        }
    }
    settings.set(othersPeople, strangers);
}

// ---- The profile picture and the recorded welcome

struct Medium {
    const char *field, *file;
    bool canBeRemoved;  ///< by the family. If it cannot, one that is missing got lost
};
constexpr Medium picture{"img_obj", "ProfilePic.png", true}, recording{"audio_obj", "MotherNote.wav", false};

Copy packMedia() {
    Copy copy;
    for (auto& one : {picture, recording}) copy[one.field] = toBase64(readFile(dataFolder() / one.file).value_or(""));
    copy["pic_name"] = device::id() + picture.file;
    copy["aud_name"] = device::id() + recording.file;
    return copy;
}

Things mediaIn(const Copy& copy) {
    Things all{copy.at(picture.field), copy.at(recording.field)};
    std::erase(all, "");
    return all;
}

void joinMedia(const Copy& copy, bool isOthers) {
    constexpr size_t longest = 10'000'000;  // twenty seconds in the finest form; it is unpacked at each start
    auto image = fromBase64(copy.at(picture.field)), sound = fromBase64(copy.at(recording.field));
    check(image && (image->empty() || decodeFromServer(*image)));
    check(sound && (sound->empty() || (sound->starts_with("RIFF") && sound->size() <= longest)));
    bool hasChanged = false;
    for (auto& [one, file] : {std::pair{picture, *image}, {recording, *sound}}) {
        const std::string ours = packMedia().at(one.field), &theirs = copy.at(one.field);
        bool isNews = isOthers || !isKnown(theirs) || (ours.empty() && !one.canBeRemoved);
        bool isNewHere = !ours.empty() && !isKnown(ours);
        if (isNewHere || !isNews || ours == theirs || (theirs.empty() && !isOthers)) continue;
        replaceFile(dataFolder() / one.file, file);
        hasChanged = true;
    }
    if (hasChanged) arrivals::onPicture();
}

// ---- All four in the same way

struct Part {
    const char* fields;  ///< of the form
    std::string (*storeAddress)();
    std::string (*getAddress)();
    Copy (*pack)();                 ///< empty if there is nothing to keep
    Things (*things)(const Copy&);  ///< throws if the copy is damaged
    /// Takes the account's copy in. Throws if it is damaged, and then changes nothing.
    /// `isOthers`: what is here and known was made with another account, and gives way.
    void (*join)(const Copy&, bool isOthers);
    bool isSessionFirst;   ///< in the form
    bool fillsNewAccount;  ///< right after the sign-in
    const char *stored, *notStored, *restored, *notRestored;
};

const Part parts[] = {
    {"json", Constant::STOREGAMEDATA, Constant::GETGAMEDATA, packRecord, recordIn, joinRecord, false, true,
     "Congrats:- Gamedata successfully fetch to server", "woho:-Gamedata not fetch to server",
     "Congrats:-Get Gamedata successfully", "woho:-Not Getting Gamedata "},
    {"csvjson", Constant::STOREREWARDDATA, Constant::GETREWARDDATA, packRoom, thingsIn, joinRoom, false, true,
     "Congrats:- Store RewardData successfully fetch to server", "woho:- Store RewardData not fetch to server",
     "Congrats:- Get RewardData successfully ", "woho:-Not Getting RewardData "},
    {"json_list", Constant::STORECHARACTERDATA, Constant::GETCHARACTERDATA, packPeople, looksIn, joinPeople, false, true,
     "Congrats:- CharacterData successfully fetch to server", "woho:-CharacterData not fetch to server",
     "Congrats:- Get characterData successfully fetch to server", "woho:-Not Getting CharacterData "},
    {"img_obj audio_obj pic_name aud_name", Constant::STOREPROFILEPIC_AUDIO, Constant::GETPROFILEPIC_AUDIO, packMedia, mediaIn,
     joinMedia, true, false, "Congrats:-Store ProfilePic And Audio successfully fetch to server",
     "woho:-StoreProfilePic And Audio not fetch to server", "Congrats:-Get ProfilePic And Audio successfully",
     "woho:-Get ProfilePic And Audio not fetch to server"},
};
const Part& recordPart = parts[0];

int bitOf(const Part& part) { return 1 << (&part - parts); }
bool isOthers(const Part& part) { return (settings.get(others, 0) & bitOf(part)) != 0; }

/// Names of files are not handed back.
uint64_t printOf(const Part& part, const Copy& copy) {
    uint64_t print = fingerprint("");
    for (auto& field : split(part.fields, ' '))
        if (auto found = copy.find(field); found != copy.end() && !field.ends_with("_name"))
            print = fingerprint(found->second, print);
    return print;
}

/// Prints of what the account holds, as far as this run of the app has heard. None for what one side cannot take in: it stays
/// where it is.
std::map<const Part*, std::optional<uint64_t>> there;

bool isKept(const Part& part, const Copy& packed) {
    auto found = there.find(&part);
    return found != there.end() && (packed.empty() || !found->second || *found->second == printOf(part, packed));
}

/// Asks about the account that is signed in now; who answers too late, after it was left, is not heard.
void ask(const std::string& address, const Part& part, Copy packed, const char* ifFailed, const Done& done,
         const std::function<void(const BackupAnswer&)>& answered) {
    std::string session = Account::session();
    Web::Form form{{"email", Account::mail()}};
    for (auto& field : split(part.fields, ' '))
        if (packed.contains(field)) form.push_back({field, packed[field]});
    form.insert(part.isSessionFirst ? form.begin() + 1 : form.end(), {"session", session});
    AccountServer::post(address, form, [session, &part, ifFailed, done, answered](const WebAnswer& reply) {
        auto answer = reply.isGood() ? BackupAnswer::from(reply.body) : std::nullopt;
        bool isLater = reply.status == 408 || reply.status == 429;
        bool isHeard = session == Account::session(), isRefused = isHeard && reply.status / 100 == 4 && !isLater;
        if (isHeard && answer && answer->code < firstFailure) return answered(*answer);
        log(ifFailed);
        if (isRefused) there[&part].reset();  // for good, such as a recording that is too long: it stays here
        done(isRefused);
    });
}

/// Keeps with the account what it does not hold yet.
void store(const Part& part, const Done& done) {
    Copy packed = part.pack();
    if (isKept(part, packed)) return done(true);
    know(part.things(packed));
    settings.save();   // should the app end now, what comes back is still no news
    there[&part] = 0;  // nobody knows until the answer has come
    ask(part.storeAddress(), part, packed, part.notStored, done, [&part, packed, done](const BackupAnswer& answer) {
        there[&part] = printOf(part, packed);
        if (answer.code == granted && &part == &recordPart) writeFileSoon(lastRecord(), packed.at("json"));
        log(answer.code == granted ? part.stored : part.notStored);
        done(true);
    });
}

/// What failed is not said in detail: it would quote the child's data.
bool join(const Part& part, const Copy& copy) try {
    kept::keepAll();
    Things things = part.things(copy);
    part.join(copy, isOthers(part));
    know(things);
    settings.set(others, settings.get(others, 0) & ~bitOf(part));
    log(part.restored);
    return true;
} catch (const std::exception&) {
    log(part.notRestored);
    return false;
}

/// Joins what the account has to what is here. Then the account gets what it lacks, if it has a copy or `storesIfNone`.
void get(const Part& part, bool storesIfNone, const Done& done) {
    ask(part.getAddress(), part, {}, part.notRestored, done, [&part, storesIfNone, done](const BackupAnswer& answer) {
        bool hasCopy = answer.code == granted;
        if (hasCopy && !answer.data) {
            log(part.notRestored);
            return done(false);
        }
        Copy copy = answer.data.value_or(Copy());
        for (auto& field : split(part.fields, ' ')) copy[field];
        // A new account takes over all that is here, whoever has made it.
        if (!hasCopy && &part == &recordPart) settings.set(others, 0);
        if ((hasCopy || isOthers(part)) && !join(part, copy)) {
            there[&part].reset();
            return done(true);
        }
        there[&part] = hasCopy ? printOf(part, copy) : 0;
        hasCopy || storesIfNone ? store(part, done) : done(true);
    });
}

/// Brings all four parts together with the account, or keeps there what has changed since that was done.
void meet(bool storesAll, const Done& done) {
    if (!AccountServer::isReachable()) return done(false);
    // Only an account that has a record has a room and people of its own, too, be it none.
    if (isOthers(recordPart))
        return get(recordPart, true,
                   [storesAll, done](bool isAnswered) { isOthers(recordPart) ? done(isAnswered) : meet(storesAll, done); });
    struct Answers {
        size_t missing = std::size(parts);
        bool areGood = true;
    };
    Done one = [answers = std::make_shared<Answers>(), done](bool isAnswered) {
        answers->areGood = answers->areGood && isAnswered;
        if (--answers->missing == 0) done(answers->areGood);
    };
    for (auto& part : parts) there.contains(&part) ? store(part, one) : get(part, storesAll || part.fillsNewAccount, one);
}

/// What is chosen here from now on counts more than what the account has, and what was chosen before counts less.
void beginWith(const std::string& account) {
    std::string former = settings.get(owner, "");
    if (former == account) return;
    settings.set(owner, account);
    settings.set(known, "");
    for (auto& part : parts)
        if (Copy copy = part.pack(); !copy.empty() && (!former.empty() || part.join == joinMedia)) know(part.things(copy));
    OrderedJson last = OrderedJson::parse(packRecord().at("json"));
    if (former.empty()) {  // all that was won and spent since the first day is new to the account
        last["TotalSmiley"] = firstSmileys;
        last["avalableTicketCount"] = 0;
        last.erase("nails");  // nothing is agreed yet
    }
    writeFileSoon(lastRecord(), last.dump());
    settings.set(others, former.empty() ? 0 : (1 << std::size(parts)) - 1);
}

/// The child may play on meanwhile.
void storeUntilAllIsKept(const Done& done) {
    meet(true, [done](bool isAnswered) {
        bool isAll = isOthers(recordPart) || std::ranges::all_of(parts, [](auto& part) { return isKept(part, part.pack()); });
        isAnswered && !isAll ? storeUntilAllIsKept(done) : done(isAnswered);
    });
}

const bool isStoredWhenPaused = [] {
    game::at(game::Phase::paused, [] {
        std::erase_if(there, [](auto& one) { return !one.second; });
        if (Account::isSignedIn()) meet(true, [](bool) {});
    });
    return true;
}();

}  // namespace

void ProgressBackup::getAllData() {
    there.clear();
    if (!Account::isSignedIn()) return;
    beginWith(inHex(fingerprint(device::id() + Account::mail())));
    meet(false, [](bool) {});
}

/// An older backup may have been kept late, so the account is asked what it has.
void ProgressBackup::storeAllGameSpecificData(const Done& whenDone) {
    there.clear();
    Account::isSignedIn() ? storeUntilAllIsKept(whenDone) : whenDone(true);
}
