#include "engine/texture.h"

#include <gtest/gtest.h>
#include <jpeglib.h>

#include "engine/log.h"
#include "engine/test_folder.h"
#include "engine/texture_from_server.h"

namespace {

std::string jpegOf(int width, int height, uint8_t red, bool isProgressive = false) {
    jpeg_compress_struct image;
    jpeg_error_mgr errors;
    image.err = jpeg_std_error(&errors);
    jpeg_create_compress(&image);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&image, &bytes, &size);
    image.image_width = width;
    image.image_height = height;
    image.input_components = 3;
    image.in_color_space = JCS_RGB;
    jpeg_set_defaults(&image);
    if (isProgressive) jpeg_simple_progression(&image);
    jpeg_start_compress(&image, TRUE);
    std::vector<uint8_t> row(3 * width);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) row[3 * x] = y < height / 2 ? red : 0;
        uint8_t* start = row.data();
        jpeg_write_scanlines(&image, &start, 1);
    }
    jpeg_finish_compress(&image);
    std::string made(reinterpret_cast<char*>(bytes), size);
    jpeg_destroy_compress(&image);
    free(bytes);
    return made;
}

TEST(Textures, ComeFromFilesAndGoIntoThem) {
    TestFolder folder;
    Texture drawn(3, 2);
    drawn.set(0, 0, {255, 0, 0, 255});
    drawn.set(2, 1, {10, 20, 30, 40});
    ASSERT_TRUE(drawn.writePng(folder / "drawn.png"));
    Texture read = Texture::read(folder / "drawn.png");
    ASSERT_EQ(read.width(), 3);
    EXPECT_TRUE(std::equal(read.pixels().begin(), read.pixels().end(), drawn.pixels().begin()));
    EXPECT_THROW(read.at(3, 0), std::out_of_range);

    Texture photo = Texture::decode(jpegOf(16, 16, 200));
    ASSERT_TRUE(photo);
    EXPECT_NEAR(photo.at(8, 15).r, 200, 3) << "the upper row is the last";
    EXPECT_NEAR(photo.at(8, 0).r, 0, 3);
    EXPECT_NEAR(photo.scaled(1, 2).at(0, 1).r, 200, 6);
}

TEST(Textures, DamagedFilesGiveNone) {
    int lines = 0;
    setLogListener([&](auto) { lines++; });
    std::string png = Texture(50, 50, {9, 9, 9, 255}).png(), jpeg = jpegOf(64, 64, 90);
    for (auto& bytes : {std::string(), png.substr(0, png.size() / 2), jpeg.substr(0, 100), std::string("\xff\xd8 no picture"),
                        std::string("GIF89a")})
        EXPECT_FALSE(Texture::decode(bytes)) << bytes.size();
    EXPECT_EQ(lines, 5);
    EXPECT_FALSE(Texture::read("/there/is/none.png"));
    setLogListener({});
}

/// Each step costs the time of the whole picture, and next to no bytes.
TEST(Textures, APhotoInEndlessStepsIsGivenUp) {
    std::string fine = jpegOf(64, 64, 90, true), end = fine.substr(fine.size() - 2);
    fine.resize(fine.size() - 2);
    std::string lastStep = fine.substr(fine.rfind("\xff\xda"));
    EXPECT_TRUE(Texture::decode(fine + end));
    for (int i = 0; i < 500; i++) fine += lastStep;
    setLogListener([](auto) {});
    EXPECT_FALSE(Texture::decode(fine + end));
    setLogListener({});
}

TEST(Textures, FromAServerFitIntoTheMemory) {
    setLogListener([](auto) {});
    std::string photo = jpegOf(4000, 3000, 90);
    EXPECT_EQ(decodeFromServer(photo).width(), 4000);
    for (auto& large : {jpegOf(4200, 4200, 90), Texture(4200, 4200).png()}) {
        EXPECT_FALSE(decodeFromServer(large));
        EXPECT_TRUE(Texture::decode(large)) << "a family's own";
    }
    struct Case {
        int width, height;
        Vec2 seen;
    };
    for (auto& [width, height, seen] : {Case{1080, 540, {540, 270}}, Case{100, 200, {100, 200}}, Case{1, 8000, {1, 540}}}) {
        Texture card = decodeFromServer(Texture(width, height).png(), {5, 5});
        EXPECT_EQ((Vec2{float(card.width()), float(card.height())}), seen);
    }
    setLogListener({});
}

}  // namespace
