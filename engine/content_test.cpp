#include "engine/content.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/audio.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/picture_data.h"
#include "engine/picture_name.h"
#include "engine/sprite.h"
#include "engine/test_folder.h"
#include "tools/workshop/sounds/ogg.h"

namespace {

struct Bag : ContentSource {
    std::map<std::string, std::string, std::less<>> files;
    std::vector<std::string> names() const override {
        std::vector<std::string> all;
        for (auto& [name, text] : files) all.push_back(name);
        return all;
    }
    bool has(std::string_view name) const override { return files.contains(name); }
    std::string read(std::string_view name) const override { return files.find(name)->second; }
};

struct AddedContent : testing::Test {
    AddedContent() { setContentFolder(folder / "content"); }
    ~AddedContent() override {
        game::reset();
        setContentFolder({});
    }
    TestFolder folder;
};

}  // namespace

TEST_F(AddedContent, IsFoundLikeThatOfTheFolder) {
    PictureData picture{.width = 300, .height = 100, .rgba = PixelBytes(4 * 300 * 100, 0)};
    ASSERT_TRUE(writePicture(folder / "cow.pix", picture));
    auto bag = std::make_shared<Bag>();
    bag->files = {{"scenes/yard/Farm.xml", "<scene><object name='Cow' from='yard/cow'/></scene>"},
                  {"scenes/yard/cow.template.xml", "<template name='Cow' picture='from the bag'/>"},
                  {"pictures/" + pictureFile(canonicalName("from the bag")), *readFile(folder / "cow.pix")},
                  {"sounds/effects/moo.ogg", toOgg(std::vector<float>(44100))}};
    EXPECT_FALSE(sceneExists("Farm"));
    EXPECT_FALSE(templateExists("yard/cow"));
    EXPECT_FALSE(AudioClip("moo").exists());
    addContent(bag);
    openScene("Farm");
    game::step();
    EXPECT_EQ(findFirst<Sprite>()->picture.size(), (Vec2{3, 1}));
    EXPECT_EQ(AudioClip("moo").length(), 1);

    writeFile(folder / "content/scenes/yard/Farm.xml", "<scene><object name='Horse'/></scene>");
    openScene("Farm");
    game::step();
    EXPECT_TRUE(findObject("Horse")) << "nothing that was added replaces what the app has itself";

    auto other = std::make_shared<Bag>();
    other->files = {{"scenes/attic/Farm.xml", "<scene><object name='Ghost'/></scene>"}};
    addContent(other);
    openScene("Farm");
    game::step();
    EXPECT_TRUE(findObject("Horse")) << "from another folder neither";

    writeFile(folder / "content/scenes/yard/Farm.xml", "<scene isAsleep=\"yes\"><object name='Owl'/></scene>");
    EXPECT_FALSE(sceneExists("Farm")) << "it is still being built";
    openScene("Farm");
    game::step();
    EXPECT_TRUE(findObject("Owl"));
}
