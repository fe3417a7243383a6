#include "engine/picture.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/picture_name.h"
#include "engine/picture_store.h"
#include "engine/sprite.h"
#include "engine/test_folder.h"
#include "engine/window.h"

namespace {

/// A wall of 12 by 12 units, of which only the part that is seen takes memory.
struct LargePictures : testing::Test {
    LargePictures() {
        setContentFolder(folder.path);
        std::filesystem::create_directories(folder / "pictures");
        PictureData data{.width = 1200, .height = 1200, .origin = {600, 600}};
        for (int i = 0; i < 4 * data.width * data.height; i++) data.rgba.push_back(static_cast<uint8_t>(i * i >> 4));
        writePicture(file, data);
    }
    ~LargePictures() override {
        setMistakeListener({});
        game::reset();
        pictures::finishReading();
        pictures::makeRoom();
        pictures::forgetUnused();
        setContentFolder(before);
    }
    TestFolder folder;
    std::filesystem::path file = folder / "pictures" / pictureFile("mural"), before = contentFolder();
};

TEST_F(LargePictures, AreReadAheadAgainWhenTheirSceneCameToNothing) {
    gpu::need();
    for (const char* visit : {"first", "second"}) {
        Picture wall("mural");
        wall.size();
        pictures::prepare(*wall.shared(), {{-1, -1}, {1, 1}});
        pictures::readWanted();
        EXPECT_TRUE(wall.shared()->coming.valid()) << visit;
        wall = {};
        pictures::makeRoom();
        pictures::forgetUnused();
    }
}

TEST_F(LargePictures, ADamagedOneIsToldOnceAndNotReadForEachFrame) {
    std::string bytes = *readFile(file);
    bytes[bytes.size() / 2] ^= 1;
    writeFile(file, bytes);
    int mistakes = 0;
    setMistakeListener([&](std::string_view) { mistakes++; });
    createObject("Camera")->add<Camera>();
    createObject("Wall")->add<Sprite>()->picture = Picture("mural");
    screenshot(480, 360);
    int told = mistakes;
    EXPECT_GT(told, 0);
    for (int i = 0; i < 3; i++) screenshot(480, 360);
    EXPECT_EQ(mistakes, told);
}

TEST_F(LargePictures, ATurnedOneThatIsNotYetInViewIsWholeWhenItComes) {
    createObject("Camera")->add<Camera>();
    auto wall = createObject("Wall");
    wall->add<Sprite>()->picture = Picture("mural");
    wall->setPosition({11, 11});  // its corners lie around that of the view
    wall->setTurn(45);
    screenshot(480, 360);
    wall->setPosition({0, 0});
    screenshot(480, 360);
    EXPECT_GT(wall->get<Sprite>()->picture.shared()->own.width, 1000);
}

}  // namespace
