/*
 * Dresses three different figures in a coat with a hat and in glasses, and checks that both fit
 * and that the coat comes off. Fit is measured from the figure's bounds and eye points, so the
 * same checks serve every body. Each wearer is destroyed before the next is made at the same
 * place.
 */
#include "core/world/costume.h"

#include <gtest/gtest.h>

#include "engine/figure.h"
#include "engine/play.h"
#include "engine/sprite.h"

TEST(Costume, FitsEverybodyAndComesOffAgain) {
    Play game("AppleBaskets");
    for (std::string who : {"cow", "hen", "mia"}) {
        auto wearer = copyAt(objectTemplate("core/world/animal"), {0, -2});
        auto figure = wearer->get<Figure>();
        figure->become(who);
        auto highest = [&] {
            // Gives the figure time to take on a change before it is measured.
            game.wait(0.5f);
            return figure->bounds().max.y;
        };
        float bare = highest();

        auto tailcoat = copyAt(objectTemplate("farm/dresses/tailcoat"), {4, -3})->get<Movable>();
        tailcoat->get<Costume>()->hat = Picture("cob-tower 0.95");  // higher than any comb, and than anybody jumps
        auto look = tailcoat->object().child("Look");
        auto outfit = wearer->getBelow<CostumeWearer>();
        game.wait(0.1f);
        game.drag(tailcoat->middle(), wearer->get<Movable>()->middle());
        // Stops here if the drag missed, since what follows needs the coat to be worn.
        ASSERT_EQ(tailcoat->spot(), outfit) << who;
        EXPECT_GT(highest(), bare + 1) << who << " has a hat";
        EXPECT_FALSE(look->isShown()) << "and no second coat hangs there";
        tailcoat->lieAt({4, -3});
        // The hat has to go with the coat, which brings the height back under the same mark.
        EXPECT_LT(highest(), bare + 1) << who;
        EXPECT_TRUE(look->isShown());

        auto glasses = copyAt(objectTemplate("core/world/thing"), {4, -3});
        glasses->add<Glasses>();
        glasses->add<Sprite>()->picture = Picture("glasses/star");
        glasses->get<Movable>()->putInto(*wearer->getBelow<Eyes>());
        game.wait(0.1f);
        float apart = distance(figure->point("eye_l"), figure->point("eye_r"));
        // The width follows the distance of the eyes: with 0.4 between them, the glasses should be
        // 0.92 wide, give or take 0.1.
        EXPECT_NEAR(glasses->get<Sprite>()->bounds().size().x, 2.3f * apart, 0.25f * apart) << who;
        wearer->destroy();
    }
}
