/*
 * Checks the stored form of people and the rules for their numbers, on files in a test folder. The
 * exact text of a default record is pinned down, then reading with unknown or damaged content, and
 * at last how files and counter together keep numbers from coming back.
 */
#include "core/people/made_people.h"

#include <gtest/gtest.h>

#include "engine/settings.h"
#include "engine/test_folder.h"

namespace {

struct People : testing::Test {
    TestFolder folder;
    static std::vector<int> ids() {
        std::vector<int> all;
        for (auto& person : MadePeople::loadAllData()) all.push_back(person.characterId);
        return all;
    }
    // Saves without calling useId(), so the number is held by the file alone.
    static int make() {
        PersonRecord person;
        person.characterId = MadePeople::nextId();
        EXPECT_TRUE(MadePeople::save(person.toJson(), person.characterId));
        return person.characterId;
    }
};

}  // namespace

TEST_F(People, AreWrittenAsAccountsKnowThem) {
    // Compares the whole text, so a renamed, moved or added member or a changed default fails
    // here.
    EXPECT_EQ(
        PersonRecord().toJson(),
        R"({"characterId":-1,"eyeBrowId":-1,"hairId":0,"shirtId":0,"whiteshirtId":0,"whiteshirtColorId":-1,"whitepantid":0,)"
        R"("whitepantColorId":-1,"pantId":0,"bodyId":-1,"glassesid":0,"hatid":0,"beardid":0,"tatooId":0,"bracletId":0,)"
        R"("shoeId":0,"neckItemId":0,"facialId":0,"eyeId":-1,"eyeColorId":-1,"earingId":0,"colortopexit":0,)"
        R"("colorpantexit":0,"imagePath":"","imageangle":0.0,"imageScale":1.0,"isNormalCharacter":false})");
    // Holds an unknown member, a whole number for a float and a letter beyond ASCII; none of them
    // may disturb the rest.
    auto some = PersonRecord::fromJson(R"({"hairId":3,"tail":[1],"imageScale":2,"imagePath":"/é","isNormalCharacter":true})");
    PersonRecord expected;
    expected.hairId = 3;
    expected.imageScale = 2;
    expected.imagePath = "/é";
    expected.isNormalCharacter = true;
    EXPECT_EQ(some, expected);
    EXPECT_EQ(PersonRecord::fromJson(some.toJson()), some);
}

TEST_F(People, AreSortedByTheirFilesAndADamagedOneHarmsNobody) {
    EXPECT_TRUE(ids().empty()) << "without a folder";
    // Saved out of order and all with 77 in the text, to show that the numbers come from the file
    // names and are sorted.
    for (int id : {10, 2, 0}) MadePeople::save(R"({"characterId":77})", id);
    // Four kinds of damage: cut off, empty, no object, and a value of the wrong type.
    for (auto damaged : {R"({"characterId":3,"hai)", "", "[]", R"({"hairId":"long"})"}) {
        MadePeople::save(damaged, 3);
        EXPECT_EQ(ids(), (std::vector{0, 2, 10})) << damaged;
        EXPECT_FALSE(MadePeople::load(3)) << "it was put aside";
    }
    // Begins like a person's file but has no digits after it.
    writeFile(MadePeople::saveFolder() / "Characters.text", "{}");
    EXPECT_EQ(ids(), (std::vector{0, 2, 10}));
}

TEST_F(People, NeverGetANumberTwice) {
    EXPECT_EQ(make(), 0);
    EXPECT_EQ(make(), 1) << "the first one has its file, though its number does not count yet";
    MadePeople::useId(1);
    writeFile(MadePeople::photoOf(1), "a photo");
    MadePeople::deleteFile(1);
    EXPECT_FALSE(std::filesystem::exists(MadePeople::photoOf(1)));
    EXPECT_EQ(ids(), std::vector{0});
    // The highest file is 0 again, which alone would give 1; the counter stands at 2 and wins.
    EXPECT_EQ(make(), 2);
    MadePeople::useId(0);
    EXPECT_EQ(settings.get("saveunique_id", 0), 2) << "an older person that is saved again changes nothing";
}
