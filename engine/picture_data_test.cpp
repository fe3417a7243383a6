#include "engine/picture_data.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <cstring>
#include <fstream>

#include "engine/files.h"
#include "engine/fingerprint.h"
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
    auto readers = std::filesystem::perms::group_read | std::filesystem::perms::others_read;
    EXPECT_EQ(std::filesystem::status(file).permissions() & readers, readers) << "all users of the computer see it";
    auto read = readPicture(std::ifstream(file));
    ASSERT_TRUE(read);
    expectSame(*read);

    // Pixels 10 to 14 from the left and 3 to 5 from below.
    auto part = readPicture(std::ifstream(file), {{13.01f / 108, -3.99f / 108}, {17.5f / 108, -1.5f / 108}});
    ASSERT_TRUE(part);
    auto expectSamePart = [&](const PictureData& read) {
        ASSERT_EQ(read.width, 5);
        ASSERT_EQ(read.height, 3);
        EXPECT_EQ(read.origin, (Vec2{-13, 4}));
        for (int row = 0; row < 3; row++)
            for (int i = 0; i < 20; i++) EXPECT_EQ(read.rgba[row * 20 + i], picture.rgba[(14 + row) * 120 + 40 + i]);
    };
    expectSamePart(*part);

    forMutations(*readFile(file), 300, [&](const std::string& content) {
        writeFile(damaged, content);
        if (auto survivor = readPicture(std::ifstream(damaged))) expectSame(*survivor);
        if (auto survivor = readPicture(std::ifstream(damaged), part->box())) expectSamePart(*survivor);
    });
    // A head with the right checksum that claims 4 GB.
    std::string boaster = *readFile(file);
    constexpr size_t packedSize = 28, check = 40;
    boaster.replace(packedSize, 4, "\xff\xff\xff\xff");
    uint64_t ownCheck = fingerprint(std::string_view(boaster).substr(0, check));
    std::memcpy(&boaster[check], &ownCheck, sizeof ownCheck);
    writeFile(damaged, boaster);
    ASSERT_TRUE(measurePicture(std::ifstream(damaged)));
    auto memory = [] {
        rusage used;
        getrusage(RUSAGE_SELF, &used);
        return used.ru_maxrss >> 10;
    };
    long before = memory();
    EXPECT_FALSE(readPicture(std::ifstream(damaged)));
    EXPECT_LT(memory() - before, 500) << "megabytes";

    EXPECT_FALSE(readPicture(std::ifstream(folder / "none.pix")));
    EXPECT_FALSE(writePicture(folder / "no folder/cow.pix", picture));
}
