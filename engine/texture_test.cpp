#include "engine/texture.h"

#include <gtest/gtest.h>
#include <jpeglib.h>

#include "engine/log.h"
#include "engine/test_folder.h"
#include "engine/texture_from_server.h"
#include "engine/upright.h"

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

/// A photo 3 wide and 2 high with its first corner red and the next one green, as it lies in the file.
TEST(Textures, APhotoStandsAsTheCameraWasHeld) {
    enum Corner { upperLeft, upperRight, lowerLeft, lowerRight };
    constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255};
    Texture lying(3, 2);
    lying.set(0, 1, red);
    lying.set(2, 1, green);
    struct Case {
        int mark;
        Corner first, second;
    };
    for (auto [mark, first, second] :
         {Case{1, upperLeft, upperRight}, Case{2, upperRight, upperLeft}, Case{3, lowerRight, lowerLeft},
          Case{4, lowerLeft, lowerRight}, Case{5, upperLeft, lowerLeft}, Case{6, upperRight, lowerRight},
          Case{7, lowerRight, upperRight}, Case{8, lowerLeft, upperLeft}, Case{9, upperLeft, upperRight}})
        for (bool isLowFirst : {true, false}) {
            auto number = [&](int value, int size) {
                std::string bytes;
                for (int i = 0; i < size; i++) bytes += char(value >> 8 * (isLowFirst ? i : size - 1 - i));
                return bytes;
            };
            std::string exif = (isLowFirst ? "II" : "MM") + number(42, 2) + number(8, 4) + number(2, 2);
            exif += number(0x110, 2) + number(3, 2) + number(1, 4) + number(7, 2) + number(0, 2);
            exif += number(0x112, 2) + number(3, 2) + number(1, 4) + number(mark, 2) + number(0, 2);
            std::string jpeg = "\xff\xd8\xff\xe0" + std::string("\0\4ab\xff\xe1\0", 7) + char(exif.size() + 8) +
                               std::string("Exif\0\0", 6) + exif + "\xff\xda";
            Texture seen = upright(lying, jpeg);
            int right = seen.width() - 1, top = seen.height() - 1;
            Pixel corners[] = {seen.at(0, top), seen.at(right, top), seen.at(0, 0), seen.at(right, 0)};
            EXPECT_TRUE(corners[first] == red && corners[second] == green) << mark << (isLowFirst ? " low first" : " high first");
            for (size_t length = 0; length < jpeg.size(); length++) EXPECT_TRUE(upright(lying, jpeg.substr(0, length)));
        }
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
