/*
 * Plays the colouring board through whole rooms: it taps and drags objects found by name, then
 * looks at the saved files, the picture on the wall and the brush. `Room` loads a scene, and its
 * paint() goes from the wall picture up to the question whether to keep the result, which the test
 * answers with Keep or NotNow. The waits let panels and routines catch up before the next step.
 */
#include "petcare/board/board.h"

#include <gtest/gtest.h>

#include "core/pictures/gallery.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/play.h"

namespace {

struct Room : Play {
    explicit Room(const std::string& scene) : Play(scene) { wait(1); }
    ColouringBoard& board() const { return *findFirst<ColouringBoard>(); }
    void paint() {
        tap(findObject("WallPicture"));
        wait(0.5f);
        tap(board().cards->child(1));
        wait(0.5f);
        drag(Vec2{-3, 2}, Vec2{3, 0});
        wait(0.2f);
        // A detour through the gallery between the stroke and Ready, as the stroke has to survive
        // it.
        tap(findObject("BoardGallery"));
        wait(0.2f);
        PictureGallery::instance->close();  // leads back to the painting
        wait(0.2f);
        EXPECT_TRUE(board().colouringArea->hasPainted);
        tap(findObject("Ready"));
        wait(0.5f);
    }
    size_t files(const char* folder) const { return savedPictures(folder).size(); }
};

TEST(PetsBoard, AKeptPictureHangsOnTheWallAndFiveStay) {
    Room game("Bedroom");
    // A copy, so it still holds the bare wall after the board has changed its own picture.
    auto empty = game.board().wallInsidePicture->picture;
    game.paint();
    game.tap(findObject("NotNow"));
    game.wait(0.5f);
    EXPECT_EQ(game.files("/GalleryImage"), 0u);
    EXPECT_EQ(game.board().colouringArea->hasPainted, false);
    // Six rounds against a limit of five: the counts go 1, 2, 3, 4, 5, 5, so the sixth picture has
    // to push one out.
    for (size_t i = 1; i <= 6; i++) {
        game.paint();
        game.tap(findObject("Keep"));
        game.wait(2);
        EXPECT_EQ(game.files("/GalleryImage"), std::min<size_t>(i, 5));
    }
    EXPECT_FALSE(game.board().wallInsidePicture->picture == empty);
    PictureGallery::instance->show();
    game.wait(0.2f);
    EXPECT_EQ(game.all<WallPicture>().size(), 5u);
    auto picture = Texture::read(savedPictures("/GalleryImage").front());
    // 938 by 528 is about 1.78 to 1, the shape of the board's default `wallSize` of 2 by 1.125.
    EXPECT_EQ(picture.width(), 938);
    EXPECT_EQ(picture.height(), 528);
    // board() searches anew on each call, so the check below reaches the board of the freshly
    // opened scene.
    openScene("Bedroom");
    game.wait(2);
    EXPECT_FALSE(game.board().wallInsidePicture->picture == empty) << "it hangs there at the next visit";
}

TEST(PetsBoard, AThrownAwayPictureHangsThereNoMore) {
    Room game("Bedroom");
    // A reference, while `bare` is a copy: one follows what hangs there, the other keeps the first
    // state.
    auto& wall = game.board().wallInsidePicture->picture;
    auto bare = wall;
    game.paint();
    game.tap(findObject("Keep"));
    game.wait(2);
    ASSERT_FALSE(wall == bare);
    game.tap(findObject("WallPicture"));
    game.wait(0.5f);
    // The file goes while the board is open, so leaving has to notice that and bring the bare wall
    // back.
    std::filesystem::remove(savedPictures("/GalleryImage").front());
    game.board().leave();
    game.wait(0.5f);
    EXPECT_EQ(wall, bare);
}

TEST(PetsBoard, TheGalleryLeadsToTheSheetAndTheBrushIsKept) {
    Room game("Bedroom");
    game.tap(findObject("WallPicture"));
    game.wait(0.5f);
    game.tap(findObject("ChoiceGallery"));
    game.wait(0.3f);
    // No wait comes before the next check: the key has to close the gallery at once, while the
    // sheet may take a moment.
    onBackKey();
    EXPECT_FALSE(PictureGallery::instance->wall->isShown());
    game.wait(0.2f);
    EXPECT_TRUE(game.board().colourActivityPanel->isShown());
    // Chosen here and checked in the last line, so the brush has to outlast NotNow and the choice
    // of another picture.
    game.tap(findObject("Eraser"));
    game.tap(findObject("Ready"));
    game.wait(0.5f);
    EXPECT_TRUE(game.board().savePanel->isOpen()) << "an empty sheet can be kept, too";
    game.tap(findObject("NotNow"));
    game.wait(0.5f);
    game.tap(findObject("WallPicture"));
    game.wait(0.5f);
    game.tap(game.board().cards->child(2));
    EXPECT_TRUE(game.board().colourActivityPanel->isShown()) << "the room does not flash up in between";
    game.wait(0.5f);
    EXPECT_FALSE(game.board().colouringArea->hasPainted) << "the finger that has chosen leaves no dot";
    EXPECT_EQ(game.board().colouringArea->brushKind, PaintSurface::BrushKind::eraser);
}

TEST(PetsBoard, TheToyroomHasOneOfItsOwn) {
    Room game("Toyroom");
    game.paint();
    game.tap(findObject("Keep"));
    game.wait(2);
    // This board saves into the default folder and the Bedroom's into another, so their pictures
    // are counted apart.
    EXPECT_EQ(game.files("/GalleryNormalImage"), 1u);
    EXPECT_FALSE(game.board().colourActivityPanel->isShown());
}

}  // namespace
