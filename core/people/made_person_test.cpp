#include "core/people/made_person.h"

#include <gtest/gtest.h>

#include "core/test_app.h"

namespace {

struct MadeCharacter : testing::Test {
    TestFolder folder;
    MadeCharacter() { game::reset(); }
    ~MadeCharacter() override { game::reset(); }
    static Ref<MadePerson> person() {
        auto made = copyAt(objectTemplate("core/people/person"), {});
        game::step();
        return made->get<MadePerson>();
    }
    /// All that is seen of it.
    static std::string look(const Ref<MadePerson>& person) {
        auto figure = person->get<Figure>();
        std::set<std::string> all{figure->figureName()};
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
        made->changeRandom();
        made->characterId = id;
        ASSERT_TRUE(made->saveCharacterData());
        auto again = person();
        again->changeRandom();  // nothing of what it wore before may stay
        again->loadIdData(id);
        EXPECT_EQ(look(again), look(made)) << made->saveCharacter.toJson();
        EXPECT_EQ(again->saveCharacter, made->saveCharacter);
        looks.insert(look(made));
    }
    EXPECT_GT(looks.size(), 25u);
}

TEST_F(MadeCharacter, KeepsItsLookWhenARecordIsDamagedOrNamesWhatIsNotThere) {
    auto made = person();
    made->changeRandom();
    auto before = look(made);
    made->loadCharacterData("{\"hairId\":");
    made->loadCharacterData({});
    for (int index : {-1, 1000}) {
        for (int type = 0; type < 20; type++) made->changeSprite(static_cast<PersonPart>(type), index);
        made->changeWhiteShirtColour(index);
        made->changeWhitePantColour(index);
        made->changeEyeColour(index);
    }
    EXPECT_EQ(look(made), before);
    constexpr int ofNewerVersion = 100'000'000;
    made->loadCharacterData(R"({"whiteshirtId":100000000,"whiteshirtColorId":1,"whitepantid":100000000,"whitepantColorId":1})");
    EXPECT_EQ(made->saveCharacter.whiteshirtId, ofNewerVersion);
    EXPECT_EQ(made->saveCharacter.whitepantid, ofNewerVersion);
}

TEST_F(MadeCharacter, ShowsThePhotoBesideItsRecordWhereverThePathLeads) {
    auto made = person();
    made->loadCharacterData(R"({"characterId":4,"imagePath":"/elsewhere.png"})");
    EXPECT_FALSE(made->photoTransform->isShown()) << "without its photo the drawn face stays";
    ASSERT_TRUE(Texture(40, 40, {255, 0, 0, 255}).writePng(MadePeople::photoOf(4)));
    made->loadCharacterData(R"({"characterId":4,"imagePath":"/elsewhere.png","imageScale":2})");
    EXPECT_TRUE(made->photoTransform->isShown());
    made->loadCharacterData(R"({"characterId":5})");
    EXPECT_FALSE(made->photoTransform->isShown());
}
