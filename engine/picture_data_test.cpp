#include "engine/picture_data.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/files.h"
#include "engine/test_folder.h"
#include "engine/test_mutations.h"

TEST(PictureData, IsReadAsWrittenOrNotAtAll) {
    TestFolder folder;
    PictureData picture{.width = 30, .height = 20, .density = 108, .origin = {-3, 7}, .isReadable = true};
    for (int i = 0; i < 4 * 30 * 20; i++) picture.rgba.push_back(i * i >> 4);
    auto expectSame = [&](const PictureData& read) {
        EXPECT_EQ(read.width, 30);
        EXPECT_EQ(read.height, 20);
        EXPECT_EQ(read.density, 108);
        EXPECT_EQ(read.origin, (Vec2{-3, 7}));
        EXPECT_TRUE(read.isReadable);
        EXPECT_EQ(read.rgba, picture.rgba);
    };

    auto file = folder / "cow.pix", damaged = folder / "damaged.pix";
    ASSERT_TRUE(writePicture(file, picture, 42));
    EXPECT_EQ(pictureSource(file), 42);
    auto read = readPicture(std::ifstream(file));
    ASSERT_TRUE(read);
    expectSame(*read);

    forMutations(*readFile(file), 300, [&](const std::string& content) {
        writeFile(damaged, content);
        if (auto survivor = readPicture(std::ifstream(damaged))) expectSame(*survivor);
    });
    EXPECT_FALSE(readPicture(std::ifstream(folder / "none.pix")));
    EXPECT_FALSE(writePicture(folder / "no folder/cow.pix", picture));
}
