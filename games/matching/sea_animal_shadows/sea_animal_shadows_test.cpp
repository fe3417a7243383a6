#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace sea_animal_shadows {

TEST(SeaAnimalShadows, PlaysToItsReward) {
    Play game("SeaAnimalShadows");
    auto& reef = *game.first<SeaAnimalShadowsGame>();
    for (int round = 1; round <= 3; round++) {
        game.waitFor([&] { return game.all<Drop>().size() == 5; });
        EXPECT_EQ(reef.hand->object().isShown(), round == 1) << "the hand shows it once";
        for (int i = 0; i < 5; i++) {
            EXPECT_EQ(reef.animals[i]->object().localScale(), reef.shadows[i]->object().localScale());
            std::string animal = reef.animals[i]->object().getBelow<Figure>()->figureName();  // "eel fur=leaf"
            std::string shadow = reef.shadows[i]->object().getBelow<Sprite>()->picture.name();
            EXPECT_EQ(shadow.substr(0, shadow.find(' ')), animal.substr(0, animal.find(' ')));
        }
        if (round == 1) {
            auto animal = reef.animals[0];
            Vec2 home = animal->position();
            game.tap(animal);
            game.wait(1);
            game.drag(animal, reef.shadows[3]);
            game.waitFor([&] { return !animal->isMoving && distance(animal->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(reef.dropCount, 0);
        }
        auto animals = reef.animals;
        for (int i = 0; i < 5; i++) {
            game.drag(animals[i], reef.shadows[i]);
            EXPECT_EQ(animals[i]->object().getBelow<Animator>()->state(), "match");
        }
        EXPECT_EQ(reef.roundCount, round);
        game.wait(3.2f);
        if (round == 3) break;
        for (auto& animal : animals) EXPECT_FALSE(animal) << "it has swum away";
    }
    game.waitFor("MiniGame");
}

TEST(SeaAnimalShadows, AnyChildCanPlayIt) { childPlays("SeaAnimalShadows", 600); }

}  // namespace sea_animal_shadows
