#pragma once
#include <optional>
#include <vector>

#include "engine/files.h"

/// What a made person looks like: numbers of things in its catalogues. Below 0 stands for what the figure shows anyway.
/// Accounts keep these records for years, so members stay as they are called, and in this order.
struct PersonRecord {
    int characterId = -1;
    int eyeBrowId = -1, hairId = 0, shirtId = 0;
    int whiteshirtId = 0, whiteshirtColorId = -1;
    int whitepantid = 0, whitepantColorId = -1;
    int pantId = 0, bodyId = -1, glassesid = 0, hatid = 0, beardid = 0, tatooId = 0, bracletId = 0, shoeId = 0, neckItemId = 0,
        facialId = 0;
    int eyeId = -1, eyeColorId = -1;
    int earingId = 0;
    int colortopexit = 0;   ///< 1: wears `shirtId`, else the tinted white shirt
    int colorpantexit = 0;  ///< the same for trousers
    std::string imagePath;  ///< has a photo for a face. It is always the file beside the record, wherever this leads
    float imageangle = 0;   ///< in degrees
    float imageScale = 1;
    bool isNormalCharacter = false;  ///< drawn, without a photo

    bool operator==(const PersonRecord&) const = default;
    std::string toJson() const;
    /// Members that are missing keep their defaults. Throws if the text is damaged.
    static PersonRecord fromJson(const std::string& text);
};

/// Where the people are that the child has made: "Character7.text" is number 7, "7character.png" its photo.
struct MadePeople {
    static constexpr size_t most = 20;  ///< people; then one has to leave before another can be made

    static std::filesystem::path saveFolder() { return dataFolder() / "AllCharacterData"; }
    static std::filesystem::path fileOf(int id);
    static std::filesystem::path photoOf(int id);

    /// Makes the folder.
    static void init();
    /// False if it could not be written; then the old record is still there.
    static bool save(const std::string& saveString, int id);
    static std::optional<std::string> load(int id);
    static void deleteFile(int id);
    /// All people that can be read, the oldest first, by the numbers of their files. Damaged records are put aside.
    static std::vector<PersonRecord> loadAllData();

    /// A number that nobody has or had.
    static int nextId();
    /// The person has been saved: its number is not given again.
    static void useId(int id);
};
