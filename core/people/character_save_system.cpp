/*
 * Turns the records of people into JSON text and back, and keeps each as a numbered file in one
 * folder, with its photo beside it. The folder is its own index: numbers() reads the numbers from
 * the file names, and both LoadAllData() and nextId() build on that list. A counter in the
 * settings remembers numbers whose files are gone, so a new number has to clear the files and the
 * counter alike.
 */
#include "core/people/character_save_system.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/settings.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {

constexpr const char* nextNumber = "saveunique_id";

/// Calls `member(name, value)` for all of them, in the order of the file.
template <class Record, class Call>
void eachMember(Record& of, Call member) {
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
    if (!name.starts_with("Character")) return {};
    // Without digits, or with more than an int holds, `number` stays at -1 and the next test turns
    // the file away.
    std::from_chars(name.data() + 9, name.data() + name.size(), number);
    // Building the name again from the number catches what from_chars lets pass:
    // "Character7b.text" also gives 7, but is not the file of number 7.
    if (number < 0 || file.filename() != CharacterSaveSystem::fileOf(number).filename()) return {};
    return number;
}

std::vector<int> numbers() {
    finishWriting();
    std::vector<int> all;
    // With an error code a folder that does not exist gives an empty list instead of an exception.
    std::error_code missing;
    for (auto& entry : fs::directory_iterator(CharacterSaveSystem::save_folder(), missing))
        if (auto number = numberOf(entry.path())) all.push_back(*number);
    // A folder is listed in no particular order, and nextId() takes the last number for the
    // highest.
    std::ranges::sort(all);
    return all;
}

}  // namespace

std::string SaveCharacter::toJson() const {
    Json json;
    eachMember(*this, [&](const char* name, auto& value) { json[name] = value; });
    // Text that is not valid UTF-8, perhaps in a path, gets replacement characters; by default
    // dump() would throw.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

SaveCharacter SaveCharacter::fromJson(const std::string& text) {
    SaveCharacter record;
    auto json = Json::parse(text);
    if (!json.is_object()) throw std::runtime_error("a person's record is not an object");
    eachMember(record, [&](const char* name, auto& value) {
        if (json.contains(name)) json[name].get_to(value);
    });
    return record;
}

fs::path CharacterSaveSystem::fileOf(int id) { return save_folder() / ("Character" + std::to_string(id) + ".text"); }
fs::path CharacterSaveSystem::photoOf(int id) { return save_folder() / (std::to_string(id) + "character.png"); }

void CharacterSaveSystem::init() {
    std::error_code failure;
    fs::create_directories(save_folder(), failure);
    if (failure) log("no folder for people: " + failure.message());
}

bool CharacterSaveSystem::Save(const std::string& saveString, int id) { return writeFile(fileOf(id), saveString); }
std::optional<std::string> CharacterSaveSystem::Load(int id) { return readFile(fileOf(id)); }

void CharacterSaveSystem::deleteFile(int id) {
    // Comes before the files go: once 7 is deleted the counter is at least 8, even if 7 was the
    // highest file.
    useId(id);
    finishWriting();
    for (auto& file : {fileOf(id), photoOf(id)}) {
        std::error_code failure;
        fs::remove(file, failure);
        if (failure) log(file.filename().string() + " stays: " + failure.message());
    }
}

std::vector<SaveCharacter> CharacterSaveSystem::LoadAllData() {
    std::vector<SaveCharacter> people;
    for (int id : numbers())
        loadFile(fileOf(id), [&](const std::string& text) {
            auto person = SaveCharacter::fromJson(text);
            // The name of the file decides, whatever number the text holds.
            person.characterId = id;
            people.push_back(person);
        });
    return people;
}

int CharacterSaveSystem::nextId() {
    auto taken = numbers();
    // With files 0, 2 and 7 and a counter of 5 this gives 8; with a counter of 9 it gives 9.
    return std::max(settings.get(nextNumber, 0), taken.empty() ? 0 : taken.back() + 1);
}

void CharacterSaveSystem::useId(int id) { settings.set(nextNumber, std::max(settings.get(nextNumber, 0), id + 1)); }
