#include "games/kitchen/funny_animal/funny_animal.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/camera.h"
#include "engine/play.h"

namespace funny_animal {

struct Jungle : Play {
    FunnyAnimalGame& jungle = *FunnyAnimalGame::instance;
    Jungle() : Play("FunnyAnimal") { wait(1.2f); }

    void close() {
        tap(jungle.tickButton);
        wait(1.2f);
    }
    Ref<ThingSpot> spot(const std::string& joint) {
        for (auto& one : jungle.animal()->spots())
            if (one->replaces == joint) return one;
        return nullptr;
    }
};

TEST(FunnyAnimal, PlaysWithEveryAnimal) {
    Jungle game;
    auto& jungle = game.jungle;
    for (int i = 0; i < 6; i++) {
        game.drag(jungle.drawer->child("Panel/Animal" + std::to_string(i + 1)), jungle.pickedPlace);
        game.wait(0.4f);
        game.close();
        ASSERT_EQ(jungle.standing, jungle.animals[i]);
        for (auto& spot : jungle.animal()->spots()) {
            auto offer = jungle.offers[spot->kind == ThingKind::circle ? 0 : 1];
            game.drag(offer, spot->position());
            game.wait(0.6f);
            EXPECT_TRUE(spot->isFilled()) << spot->name() << " of " << jungle.animals[i]->name;
            game.tap(findFirst<Lever>());
            game.wait(0.9f);
        }
        jungle.laugh();
        game.wait(2.5f);
        jungle.openDrawer();
        game.wait(1.2f);
    }
}

TEST(FunnyAnimal, WhoWatchesIsWholeOrOutOfView) {
    for (float width : {1440.f, 1728.f, 1920.f, 2160.f, 2400.f}) {
        Jungle game;
        setScreenWidth(width);
        for (int i = 0; i < 6; i++) {
            game.tap(game.jungle.drawer->child("Panel/Animal" + std::to_string(i + 1)));
            game.wait(0.4f);
            game.close();
            game.jungle.openDrawer();
            game.wait(1.2f);
        }
        Rect view = mainCamera()->view();
        for (auto& one : game.jungle.animals) {
            Rect seen = boundsOf(*one);
            for (float edge : {view.min.x, view.max.x})
                EXPECT_FALSE(seen.min.x < edge && edge < seen.max.x)
                    << one->name << " at " << width << ", from " << seen.min.x << " to " << seen.max.x;
        }
    }
}

TEST(FunnyAnimal, AThingOfAnotherKindFallsAndAnotherOneReplaces) {
    Jungle game;
    auto& jungle = game.jungle;
    game.close();
    EXPECT_TRUE(jungle.picked) << "who came by chance counts as picked";
    auto eye = game.spot("eye_r");
    game.drag(jungle.offers[1], eye);
    EXPECT_FALSE(eye->isFilled()) << "a long thing is no eye";

    jungle.laugh();
    game.press(jungle.offers[0]);
    game.wait(0.3f);
    Vec2 place = eye->position();
    game.wait(0.5f);
    EXPECT_LT(distance(eye->position(), place), 0.05f) << "it holds still for what is carried there";
    game.moveTo(eye);
    game.lift();
    auto first = eye->get<Sprite>()->picture;
    game.wait(0.5f);
    game.drag(jungle.offers[2], eye);
    EXPECT_FALSE(eye->get<Sprite>()->picture == first);

    jungle.openDrawer();
    game.wait(1.2f);
    EXPECT_TRUE(jungle.pickedPlace->getBelow<AnimalBody>()) << "the drawer shows it as it is now";
    game.close();
    jungle.resetAnimal();
    game.wait(4.5f);
    for (auto& spot : jungle.animal()->spots()) EXPECT_FALSE(spot->isFilled()) << "clean again";
}

TEST(FunnyAnimal, QuickTapsFillOneSpotAfterTheOther) {
    Jungle game;
    auto& jungle = game.jungle;
    game.close();
    for (auto& offer : jungle.offers) game.tap(offer);
    game.wait(1);
    EXPECT_EQ(std::ranges::count_if(jungle.animal()->spots(), [](auto& spot) { return spot->isFilled(); }), 4);
}

TEST(FunnyAnimal, WhoWatchesIsSurprisedByWhatItGets) {
    Jungle game;
    auto& jungle = game.jungle;
    for (int i : {0, 1}) {
        jungle.pickAnimal(i);
        game.close();
        if (i == 0) jungle.openDrawer();
        game.wait(1.5f);
    }
    auto watcher = jungle.animals[0]->getBelow<AnimalBody>();
    game.drag(jungle.offers[0], watcher->spots()[1]->position());
    EXPECT_EQ(watcher->get<Animator>()->state(), "surprise");
    EXPECT_NE(jungle.animal()->get<Animator>()->state(), "surprise");
}

TEST(FunnyAnimal, AnyChildCanPlayIt) { childPlays("FunnyAnimal", 600); }

}  // namespace funny_animal
