#include "games/search/picture_jigsaw/picture_jigsaw.h"

#include <gtest/gtest.h>

#include <array>
#include <numeric>

#include "core/drag/corner_play.h"

namespace picture_jigsaw {

namespace {

Ref<Object> withName(const std::string& name) { return findObject(name); }

/// Carries a piece so that it ends `off` its place on the board.
void carry(Play& game, Ref<LoosePiece> piece, Vec2 off = {}) {
    Vec2 place = piece->object().parent()->world()(piece->ownPlace) + off;
    game.press(piece);
    game.moveTo(pointer().position() + place - piece->position());
    game.lift();
}

bool canMove(Play& game) {
    auto pieces = game.all<LoosePiece>();
    return !pieces.empty() && std::ranges::all_of(pieces, [](auto& piece) { return piece->isOn(); });
}

/// A tab that is a plain block, 4 wide and 3 high, so that its shape can be counted. Below it is the empty rim of all pictures.
Tab plainTab() {
    Texture picture(4, 4, {0, 0, 0, 255});
    for (int x = 0; x < 4; x++) picture.set(x, 0, {});
    return Tab(picture);
}

}  // namespace

TEST(PictureJigsaw, EvenASmallPieceStaysWithinReach) {
    Play game("PictureJigsaw");
    game.tap(withName("16"));
    game.tap(game.first<GalleryPicture>());
    game.waitFor([&] { return canMove(game); }, 3);
    auto board = game.first<JigsawBoard>();
    expectNothingStaysBehindButtons(game, board->nextPiece().thing->parent()->get<Collider>());
}

TEST(PictureJigsaw, ALargePieceHeldByItsRimComesBackIntoView) {
    Play game("PictureJigsaw");
    game.tap(withName("4"));
    game.tap(game.first<GalleryPicture>());
    game.waitFor([&] { return canMove(game); }, 3);
    auto piece = game.first<LoosePiece>()->get<Collider>();
    Rect view = mainCamera()->view();
    for (float y : {-3.f, 0.f, 3.5f}) {
        Rect area = piece->bounds();
        game.drag(Vec2{area.min.x + 0.3f, area.middle().y}, Vec2{view.max.x - 0.7f, y});
        game.wait(0.5f);
        EXPECT_TRUE(view.holds(piece->bounds().middle())) << y;
    }
}

TEST(PictureJigsaw, AllPiecesComeIntoViewWhenAPhoneIsFolded) {
    Play game("PictureJigsaw", [] { setScreenWidth(2400); });
    game.tap(withName("16"));
    game.tap(game.first<GalleryPicture>());
    game.waitFor([&] { return canMove(game); }, 3);
    setScreenWidth(1440);
    game.wait(1);
    for (auto& piece : game.all<LoosePiece>()) EXPECT_TRUE(mainCamera()->view().holds(piece->get<Collider>()->bounds().middle()));
}

TEST(PictureJigsaw, PicturesArePutTogetherWithoutAnEnd) {
    Play game("PictureJigsaw");
    auto& jigsaw = *game.first<PictureJigsawGame>();
    auto all = game.all<GalleryPicture>();
    ASSERT_EQ(all.size(), jigsaw.pictures.size());
    game.tap(withName("4"));
    game.tap(all[0]);
    EXPECT_EQ(jigsaw.piecesLeft, 4);
    game.tap(Vec2{-2, 2});  // nobody can move a piece yet, and nothing breaks
    game.waitFor([&] { return canMove(game); }, 3);

    auto first = game.first<LoosePiece>();
    carry(game, first, {1, 0});
    EXPECT_FALSE(first->isFixed) << "too far from its place, it stays where it was let go";
    for (auto& piece : game.all<LoosePiece>()) {
        carry(game, piece, {0.3f, -0.2f});
        game.wait(0.3f);
    }
    EXPECT_EQ(jigsaw.piecesLeft, 0);
    EXPECT_TRUE(game.all<LoosePiece>().empty()) << "the whole picture is seen";
    game.wait(1);
    EXPECT_FALSE(jigsaw.nextPanel->isActive());
    game.waitFor([&] { return jigsaw.nextPanel->isActive(); }, 2);
    EXPECT_EQ(jigsaw.nextPicture->picture, jigsaw.pictures[1]);
    game.tap(withName("Former"));
    game.tap(withName("Former"));
    EXPECT_EQ(jigsaw.nextPicture->picture, jigsaw.pictures.back()) << "before the first comes the last";
    game.tap(withName("Later"));
    EXPECT_EQ(jigsaw.number, 0);
    game.tap(withName("Start"));
    EXPECT_EQ(jigsaw.piecesLeft, 4) << "the difficulty stays";
}

class PictureJigsawScreens : public testing::TestWithParam<int> {};

TEST_P(PictureJigsawScreens, HaveRoomForAllPiecesAroundTheBoard) {
    Play game("PictureJigsaw", [] { setScreenWidth(GetParam()); });
    game.wait(0.1f);
    auto& jigsaw = *game.first<PictureJigsawGame>();
    for (int level = 0; level < 4; level++) {
        jigsaw.setLevel(level);
        jigsaw.begin(0);
        game.waitFor([&] { return canMove(game); }, 3);
        for (auto& piece : game.all<LoosePiece>()) {
            Vec2 middle = piece->object().child("Picture")->position();
            EXPECT_TRUE(touchableAt(middle) == &piece->object()) << "level " << level;
            EXPECT_FALSE(jigsaw.wholePicture->bounds().holds(middle)) << "level " << level;
            Rect body = piece->get<Collider>()->bounds();
            for (Vec2 corner : {Vec2{0.1f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.1f}, {0.9f, 0.9f}})
                EXPECT_TRUE(touchableAt(body.min + body.size() * corner) == &piece->object()) << "level " << level;
        }
        jigsaw.piecesLeft = 1;
        jigsaw.pieceLaid();
        game.wait(1);  // the finished picture is large, and the next one begins
    }
}

INSTANTIATE_TEST_SUITE_P(Tablet, PictureJigsawScreens, testing::Values(1440));
INSTANTIATE_TEST_SUITE_P(Phone, PictureJigsawScreens, testing::Values(2100, 2400));

TEST(PictureJigsaw, AnotherPictureTakesThePlaceOfAFinishedOne) {
    Play game("PictureJigsaw");
    game.wait(0.1f);
    auto& jigsaw = *game.first<PictureJigsawGame>();
    jigsaw.begin(2);
    EXPECT_EQ(jigsaw.piecesLeft, 9) << "nine pieces unless the child chooses";
    jigsaw.piecesLeft = 1;
    jigsaw.pieceLaid();
    game.wait(1);
    jigsaw.showGallery();
    game.tap(game.all<GalleryPicture>()[1]);
    game.wait(3);
    EXPECT_FALSE(jigsaw.nextPanel->isActive()) << "the finished one no longer proposes the next";
    EXPECT_EQ(game.all<LoosePiece>().size(), 9);

    game.tap(withName("Hint"));
    EXPECT_FALSE(jigsaw.wholePicture->object().isActive());
    jigsaw.begin(3);
    EXPECT_FALSE(jigsaw.wholePicture->object().isActive()) << "the hint stays off";
}

TEST(PictureJigsaw, EachLevelHasItsPiecesAndTabsMeetBlanks) {
    Play game("PictureJigsaw");
    auto& board = *game.first<JigsawBoard>();
    for (auto [level, rows, columns] : {std::array{0, 2, 2}, {1, 2, 3}, {2, 3, 3}, {3, 4, 4}, {7, 3, 3}}) {
        board.level = level;
        board.begin(Picture("postcard:farm"));
        ASSERT_EQ(board.shapes.size(), rows * columns) << level;
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++) {
                auto& piece = board.shapes[row * columns + column];
                EXPECT_EQ(piece.bottom == 0, row == rows - 1);
                EXPECT_EQ(piece.right == 0, column == columns - 1);
                EXPECT_EQ(piece.top, row == 0 ? 0 : -board.shapes[(row - 1) * columns + column].bottom);
                EXPECT_EQ(piece.left, column == 0 ? 0 : -board.shapes[row * columns + column - 1].right);
            }
    }
}

TEST(PictureJigsaw, TabsAndBlanksChangeTheShapeOfAPiece) {
    struct {
        int top, left, bottom, right, width, height, solid;
    } cases[] = {
        {0, 0, 0, 0, 10, 10, 100},   {0, 0, 1, 1, 13, 13, 124}, {0, 0, -1, -1, 10, 10, 76},
        {1, -1, -1, 1, 13, 13, 100}, {1, 1, 1, 1, 16, 16, 148},
    };
    for (auto& one : cases) {
        PieceShape piece(one.top, one.left, one.bottom, one.right, 10, plainTab());
        EXPECT_EQ(piece.maskWidth, one.width);
        EXPECT_EQ(piece.maskHeight, one.height);
        EXPECT_EQ(std::accumulate(piece.mask.begin(), piece.mask.end(), 0.f), one.solid)
            << one.top << one.left << one.bottom << one.right;
    }
}

/// Laid side by side, the pieces are the picture again.
TEST(PictureJigsaw, PiecesShowThePictureWhereTheyBelong) {
    Texture picture(80, 60);
    for (int y = 0; y < 60; y++)
        for (int x = 0; x < 80; x++) picture.set(x, y, {uint8_t(x), uint8_t(y), 0, 255});
    PieceShape piece(0, -1, 0, 0, 20, plainTab());  // the lower right one of 2 x 2
    piece.cutOut(picture, 1, 1, 2, 2);
    EXPECT_EQ(piece.texture.width(), 40);
    EXPECT_EQ(piece.texture.height(), 30);
    EXPECT_EQ(piece.texture.at(39, 0), (Pixel{79, 0, 0, 255}));
    EXPECT_EQ(piece.texture.at(39, 29), (Pixel{79, 29, 0, 255}));
    EXPECT_EQ(piece.texture.at(1, 15).a, 0) << "the blank";
    EXPECT_EQ(piece.pivot, (Vec2{0, 1}));
}

TEST(PictureJigsaw, AnyChildCanPlayIt) { childPlays("PictureJigsaw", 600); }

}  // namespace picture_jigsaw
