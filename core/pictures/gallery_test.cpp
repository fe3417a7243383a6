/*
 * Checks the names and order of picture files, then the gallery as a child and a grown-up use it.
 * The gallery tests lay files into its folder before the app starts, since `loadImages` lists them
 * only once, and then wait for what other threads read. The long test is one story: each step
 * relies on what the steps before it deleted, opened or shared.
 */
#include "core/pictures/gallery.h"

#include <gtest/gtest.h>

#include "core/grown_ups/grown_up_popup.h"
#include "engine/device/share.h"
#include "engine/files.h"
#include "engine/interface/button.h"
#include "engine/interface/scroll_view.h"
#include "engine/play.h"
#include "engine/test_folder.h"

namespace fs = std::filesystem;

namespace {

// `std::tm` counts months from 0 and years from 1900: March 2024 is month 2 of year 124.
std::tm timeOf(int year, int month, int day, int hour, int minute, int second) {
    return {.tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = day, .tm_mon = month - 1, .tm_year = year - 1900};
}

TEST(PictureFolder, NamesGoByTheLocalTimeAndAreNeverGivenTwice) {
    TestFolder folder;
    setDataFolder(folder / "data");
    EXPECT_EQ(newPictureFile("/Pictures", timeOf(2024, 3, 3, 14, 7, 9)), folder / "data/Pictures/2024-03-3-14-07-09.png");
    EXPECT_EQ(newPictureFile("/Nails", timeOf(2024, 3, 9, 14, 7, 9), PictureNames::dayFirst).filename(), "09-03-24-14-07-09.png");
    // By default the day stands before the month, and the month has no leading zero, so 9 December
    // gives "2025-09-12".
    fs::path first = newPictureFile("/Pictures", timeOf(2025, 12, 9, 8, 5, 3));
    EXPECT_EQ(first.filename(), "2025-09-12-08-05-03.png");
    // A name counts as taken only when its file exists, so it is written before the same second is
    // asked for again.
    ASSERT_TRUE(Texture(2, 2).writePng(first));
    EXPECT_EQ(newPictureFile("/Pictures", timeOf(2025, 12, 9, 8, 5, 3)).filename(), "2025-09-12-08-05-03-2.png");
}

TEST(PictureFolder, TheLatestComesFirstThoughTheClockWasSetBack) {
    TestFolder folder;
    setDataFolder(folder / "data");
    std::vector<fs::path> files;
    // The files are made in the order that is expected back: first the one from the past, then
    // those from the future, the later one before the earlier.
    for (int hoursAhead : {-1, 200, 100}) {
        files.push_back(folder / "data/Pictures" / (std::to_string(hoursAhead) + ".png"));
        writeFile(files.back(), "a picture");
        fs::last_write_time(files.back(), fs::file_time_type::clock::now() + std::chrono::hours(hoursAhead));
    }
    writeFile(folder / "data/Pictures/half.png.new", "a pic");  // the app was ended while it wrote
    EXPECT_EQ(savedPictures("/Pictures"), files);
}

fs::path fileOf(int i) { return dataFolder() / "GlowGalleryImage" / (std::to_string(i) + ".png"); }

/// Three pictures from earlier hours, of different widths, and something that is none.
void layDownPictures() {
    // The files are 9, 8 and 7 hours old, so number 3 is the latest and hangs first.
    for (int i = 1; i <= 3; i++) {
        ASSERT_TRUE(Texture(100 * i, 100, {255, 0, 0, 255}).writePng(fileOf(i)));
        fs::last_write_time(fileOf(i), fs::file_time_type::clock::now() - std::chrono::hours(10 - i));
    }
    // `savedPictures` lists this file too, for it leaves out only ".new"; `loadImages` has to drop
    // it for having no picture size.
    writeFile(dataFolder() / "GlowGalleryImage/notes.txt", "no picture");
}

// Finds a button by how the name of a picture on it begins. Inactive buttons are passed over, and
// null comes back if none fits.
Ref<Button> buttonOf(const PictureGallery& gallery, const std::string& picture) {
    for (auto& button : gallery.wall->allBelow<Button>())
        if (button->object().isActive())
            for (auto& sprite : button->object().allBelow<Sprite>())
                if (sprite->picture.name().starts_with(picture)) return button;
    return nullptr;
}

TEST(Gallery, ShowsDeletesAndSharesWhatTheChildHasSaved) {
    Play app("ShapeClock", layDownPictures);
    copy(objectTemplate("core/grown_ups/gate"));
    auto gallery = copy(objectTemplate("core/pictures/gallery"))->get<PictureGallery>();
    app.wait(0.1f);
    app.waitFor([&] { return !gallery->loading->isShown(); });
    ASSERT_EQ(gallery->pictures.size(), 3u) << "and nothing for the damaged file";
    EXPECT_EQ(gallery->pictures[0]->imagePath, fileOf(3)) << "the latest comes first";

    gallery->show();
    app.wait(0.2f);
    app.tap(gallery->pictures[1]);
    EXPECT_EQ(gallery->selected->imagePath, fileOf(2));
    app.tap(buttonOf(*gallery, "icon/bin"));
    // The bin only opens the question; the file goes when the button there is tapped.
    EXPECT_TRUE(fs::exists(fileOf(2)));
    app.tap(gallery->deleteConfirmation->getBelow<Button>());
    EXPECT_FALSE(fs::exists(fileOf(2)));
    EXPECT_FALSE(gallery->previewPanel->isShown());
    app.wait(0.2f);

    // The deleted picture stays in the list, hidden, so index 2 still means the oldest one.
    app.tap(gallery->pictures[2]);
    EXPECT_EQ(gallery->selected->imagePath, fileOf(1)) << "the others keep their pictures";
    Sharing shared;
    auto former = std::exchange(share, [&](const Sharing& what, auto) { shared = what; });
    app.tap(buttonOf(*gallery, "icon/share"));
    app.wait(1);
    EXPECT_TRUE(shared.picture.empty()) << "only a grown-up shares";
    // The summands are single digits at places 0 and 4 of the text. Their sum is typed digit by
    // digit: 7 and 8 make 15, so 1 and then 5.
    auto& sum = GrownUpPopup::instance->viewEquation->text;
    for (char digit : std::to_string(sum[0] - '0' + sum[4] - '0')) GrownUpPopup::instance->typeDigit(digit - '0');
    app.wait(1);
    EXPECT_EQ(shared.picture, fileOf(1));
    share = former;
    // `shareImage` blocks closing for two seconds after the grown-up's answer. One has passed
    // here, and the wait below outlasts the rest.
    gallery->closePreview();
    EXPECT_TRUE(gallery->previewPanel->isShown()) << "it stays while it is being shared";
    app.wait(2);
    app.tap(buttonOf(*gallery, "icon/check"));
    EXPECT_FALSE(gallery->previewPanel->isShown());

    // These two are left after index 1 was deleted. The text for an empty wall may appear only
    // when the second is gone.
    for (int left : {0, 2}) {
        EXPECT_FALSE(gallery->emptyText->isShown());
        gallery->showLarge(gallery->pictures[left]);
        gallery->deleteSelectedImage();
    }
    EXPECT_TRUE(gallery->emptyText->isShown());
    app.tap(gallery->emptyText);
    EXPECT_FALSE(gallery->wall->isShown()) << "there is something to paint first";
    gallery->addToGallery(Texture(900, 700), savePicture(Texture(900, 700)));
    EXPECT_FALSE(gallery->emptyText->isShown());
    EXPECT_EQ(gallery->screenshotContainer->child(0), Ref<Object>(gallery->pictures.back())) << "what is new hangs first";
    // `show` hides pictures whose file does not exist, so one that is still waiting to be written
    // has to count as existing.
    gallery->show();
    EXPECT_TRUE(gallery->pictures.back()->object().isShown()) << "also while its file is still being written";
}

TEST(Gallery, HoldsThePixelsOnlyOfWhatHangsNearTheView) {
    constexpr size_t many = 60;
    Play app("ShapeClock", [] {
        for (size_t i = 0; i < many; i++) ASSERT_TRUE(Texture(100, 60).writePng(fileOf(static_cast<int>(i))));
    });
    auto gallery = copy(objectTemplate("core/pictures/gallery"))->get<PictureGallery>();
    app.waitFor([&] { return gallery->pictures.size() == many; });
    gallery->show();
    app.wait(0.2f);
    auto isRead = [](auto& one) { return bool(one->image->picture); };
    // The last one hung is at the far end. Going there and back makes the gallery drop pixels and
    // read them again.
    for (auto& one : {gallery->pictures.back(), gallery->pictures.front()}) {
        gallery->wall->getBelow<ScrollView>()->scrollTo(Ref<Object>(one), 0.3f);
        app.wait(0.5f);
        app.waitFor([&] {
            // Only what lies within 9 units of the middle has to be read. The limit of 20 below
            // leaves some slack over the twelve that `readNear` keeps.
            return std::ranges::all_of(gallery->pictures, [&](auto& it) { return std::abs(it->position().x) > 9 || isRead(it); });
        });
        EXPECT_LT(std::ranges::count_if(gallery->pictures, isRead), 20);
    }
}

}  // namespace
