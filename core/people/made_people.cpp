/*
 * Keeps the people as numbered JSON files in one folder, each photo beside its record, and hands
 * out their numbers. Records are written and read through eachMember(), so both directions share
 * one list of names. A new person takes nextId(), is saved under it and is then reported with
 * useId(); until then only the file holds the number. After a deletion only the counter in the
 * settings does.
 */
#include "core/people/made_people.h"

#include <algorithm>
#include <charconv>

#include "core/helpers/foreign_json.h"
#include "engine/log.h"
#include "engine/settings.h"

namespace fs = std::filesystem;
using OrderedJson = nlohmann::ordered_json;

namespace {

constexpr const char* nextNumber = "saveunique_id";
// Its length also tells numberOf() where the digits begin.
constexpr std::string_view fileBegin = "Character";

/// Calls `member(name, value)` for all of them, in the order of the file.
template <class Record, class Call>
void eachMember(Record& of, Call member) {
    // These names are the keys in the stored files: a renamed key would no longer be found in old
    // records, and its member would silently keep the default.
    member("characterId", of.characterId);
    member("eyeBrowId", of.eyeBrowId);
    member("hairId", of.hairId);
    member("shirtId", of.shirtId);
    member("whiteshirtId", of.whiteshirtId);
    member("whiteshirtColorId", of.whiteshirtColorId);
    member("whitepantid", of.whitepantid);
    member("whitepantColorId", of.whitepantColorId);
    member("pantId", of.pantId);
    member("bodyId", of.bodyId);
    member("glassesid", of.glassesid);
    member("hatid", of.hatid);
    member("beardid", of.beardid);
    member("tatooId", of.tatooId);
    member("bracletId", of.bracletId);
    member("shoeId", of.shoeId);
    member("neckItemId", of.neckItemId);
    member("facialId", of.facialId);
    member("eyeId", of.eyeId);
    member("eyeColorId", of.eyeColorId);
    member("earingId", of.earingId);
    member("colortopexit", of.colortopexit);
    member("colorpantexit", of.colorpantexit);
    member("imagePath", of.imagePath);
    member("imageangle", of.imageangle);
    member("imageScale", of.imageScale);
    member("isNormalCharacter", of.isNormalCharacter);
}

/// Of a record's file; none for other files, also for "Character07.text".
std::optional<int> numberOf(const fs::path& file) {
    std::string name = file.stem().string();
    int number = -1;
    if (!name.starts_with(fileBegin)) return {};
    std::from_chars(name.data() + fileBegin.size(), name.data() + name.size(), number);
    // The number has to lead back to the very same name, which also rules out other endings, such
    // as "Character7.png".
    if (number < 0 || file.filename() != MadePeople::fileOf(number).filename()) return {};
    return number;
}

std::vector<int> numbers() {
    // Has to come before the listing, which sees only what is in the folder by then.
    finishWriting();
    std::vector<int> all;
    std::error_code missing;
    for (auto& entry : fs::directory_iterator(MadePeople::saveFolder(), missing))
        if (auto number = numberOf(entry.path())) all.push_back(*number);
    // loadAllData() returns people in this order, and nextId() relies on the highest being last.
    std::ranges::sort(all);
    return all;
}

}  // namespace

std::string PersonRecord::toJson() const {
    OrderedJson json;
    eachMember(*this, [&](const char* name, auto& value) { json[name] = value; });
    // Invalid UTF-8 is replaced rather than thrown at the caller, so one odd path cannot keep a
    // person from being saved.
    return json.dump(-1, ' ', false, OrderedJson::error_handler_t::replace);
}

PersonRecord PersonRecord::fromJson(const std::string& text) {
    PersonRecord record;
    auto json = parseForeign(text);
    // "[]" is valid JSON without a single member; it would otherwise pass as a person made of
    // defaults.
    if (!json.is_object()) throw std::runtime_error("a person's record is not an object");
    eachMember(record, [&](const char* name, auto& value) {
        // A value of the wrong type, such as text for `hairId`, throws here. Keys that
        // eachMember() does not name are ignored.
        if (json.contains(name)) json[name].get_to(value);
    });
    return record;
}

fs::path MadePeople::fileOf(int id) { return saveFolder() / (std::string(fileBegin) + std::to_string(id) + ".text"); }
fs::path MadePeople::photoOf(int id) { return saveFolder() / (std::to_string(id) + "character.png"); }

void MadePeople::init() {
    std::error_code failure;
    fs::create_directories(saveFolder(), failure);
    if (failure) log("no folder for people: " + failure.message());
}

bool MadePeople::save(const std::string& saveString, int id) { return writeFile(fileOf(id), saveString, {.byChild = true}); }
std::optional<std::string> MadePeople::load(int id) { return readFile(fileOf(id)); }

void MadePeople::deleteFile(int id) {
    // Once the file is gone, the counter alone keeps the number from being given again.
    useId(id);
    for (auto& file : {fileOf(id), photoOf(id)}) removeFile(file);
}

std::vector<PersonRecord> MadePeople::loadAllData() {
    std::vector<PersonRecord> people;
    for (int id : numbers())
        loadFile(fileOf(id), [&](const std::string& text) {
            // If this throws, the person has not been added yet, so the list holds only whole
            // records.
            auto person = PersonRecord::fromJson(text);
            person.characterId = id;
            people.push_back(person);
        });
    return people;
}

int MadePeople::nextId() {
    auto taken = numbers();
    // Both sides are needed: the files cover people saved but not yet reported to useId(), the
    // counter those deleted since.
    return std::max(settings.get(nextNumber, 0), taken.empty() ? 0 : taken.back() + 1);
}

// Never lowers the counter: at 5, useId(2) leaves 5 and useId(5) makes it 6.
void MadePeople::useId(int id) { settings.set(nextNumber, std::max(settings.get(nextNumber, 0), id + 1)); }
