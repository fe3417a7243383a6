/*
 * Checks made people on the real template: that a saved person looks the same when loaded, that
 * bad input leaves the look alone, and that a photo is found by its number. The comparisons rest
 * on look(), which boils a figure down to sorted text, so that two persons can be compared and a
 * difference can be read in the failure message.
 */
#include "core/people/made_character.h"

#include <gtest/gtest.h>

#include "core/test_app.h"

namespace {

struct MadeCharacter : testing::Test {
    TestFolder folder;
    // Reset before and after, so that no test finds objects of another one.
    MadeCharacter() { game::reset(); }
    ~MadeCharacter() override { game::reset(); }
    static Ref<CharacterMakerCharacter> person() {
        auto made = copyAt(objectTemplate("core/people/person"), {});
        game::step();
        return made->get<CharacterMakerCharacter>();
    }
    /// All that is seen of it.
    static std::string look(const Ref<CharacterMakerCharacter>& person) {
        auto figure = person->get<Figure>();
        // A set, so the order in which things were put on makes no difference to the text.
        std::set<std::string> all{figure->figureName()};
        // The colour goes in with the name, otherwise a lost tint would go unnoticed.
        for (auto& one : figure->clothes.all)
            if (one.isWorn)
                all.insert(one.name + " " + std::to_string(one.colour.r) + " " + std::to_string(one.colour.g) + " " +
                           std::to_string(one.colour.b));
        for (auto& part : person->object().allBelow<DressedPart>())
            if (auto sprite = part->get<Sprite>(); sprite && sprite->picture) all.insert(sprite->picture.name());
        std::string text;
        for (auto& one : all) text += one + "\n";
        return text;
    }
};

}  // namespace

TEST_F(MadeCharacter, LooksTheSameAfterItWasSaved) {
    auto made = person();
    std::set<std::string> looks;
    for (int id = 0; id < 30; id++) {
        made->ChangeRandom();
        made->characterId = id;
        ASSERT_TRUE(made->SaveCharacterData());
        auto again = person();
        again->ChangeRandom();  // nothing of what it wore before may stay
        again->LoadIdData(id);
        EXPECT_EQ(look(again), look(made)) << made->saveCharacter.toJson();
        EXPECT_EQ(again->saveCharacter, made->saveCharacter);
        looks.insert(look(made));
    }
    // Chance may repeat a look now and then, but at least 26 of the 30 have to differ; if
    // ChangeRandom() did nothing, the comparisons above would prove little.
    EXPECT_GT(looks.size(), 25u);
}

TEST_F(MadeCharacter, KeepsItsLookWhenARecordIsDamagedOrNamesWhatIsNotThere) {
    auto made = person();
    made->ChangeRandom();
    auto before = look(made);
    made->LoadCharacterData("{\"hairId\":");
    // An empty optional, which is what stands for a file that could not be read.
    made->LoadCharacterData({});
    for (int index : {-1, 1000}) {
        // The last kind is number 16, so 17 to 19 try kinds that do not exist.
        for (int type = 0; type < 20; type++) made->ChanegeSprite(static_cast<ChaterSpriteType>(type), index);
        made->ChangeWhiteShirtColor(index);
        made->ChangeWhitePantColor(index);
        made->ChangeEyeColor(index);
    }
    EXPECT_EQ(look(made), before);
}

TEST_F(MadeCharacter, ShowsThePhotoBesideItsRecordWhereverThePathLeads) {
    auto made = person();
    // The path is set but "4character.png" has not been written yet.
    made->LoadCharacterData(R"({"characterId":4,"imagePath":"/elsewhere.png"})");
    EXPECT_FALSE(made->phototrans->isShown()) << "without its photo the drawn face stays";
    ASSERT_TRUE(Texture(40, 40, {255, 0, 0, 255}).writePng(CharacterSaveSystem::photoOf(4)));
    made->LoadCharacterData(R"({"characterId":4,"imagePath":"/elsewhere.png","imageScale":2})");
    EXPECT_TRUE(made->phototrans->isShown());
    // The same object showed a photo just before, and a record without a path has to take it away
    // again.
    made->LoadCharacterData(R"({"characterId":5})");
    EXPECT_FALSE(made->phototrans->isShown());
}
