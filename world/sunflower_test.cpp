#include "world/sunflower.h"

#include "world/region_play.h"

namespace {

struct Flowers : InWorld {
    Flowers() : InWorld("Picnic") {}
};

}  // namespace

TEST_F(Flowers, LoseAPetalThatHasJustGrownAgain) {
    look({-8, 0});
    auto flower = copyAt(objectTemplate("world/sunflower"), {-8, -3})->get<Sunflower>();
    Vec2 face{-8, -0.6f};
    game.wait(0.1f);
    game.tap(face);
    game.waitFor([&] { return flower->count() == 12; });
    game.tap(face);
    game.wait(0.9f);
    EXPECT_EQ(flower->count(), 11u);
    EXPECT_EQ(flower->petals->child(size_t{0})->localScale().x, 0);
}
