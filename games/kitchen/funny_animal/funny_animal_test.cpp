#include "games/kitchen/funny_animal/funny_animal.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace funny_animal {

struct Jungle : Play {
    SceneManagerFunnyAnimal& jungle = *SceneManagerFunnyAnimal::instance;
    Jungle() : Play("FunnyAnimal") { wait(2); }

    void pick(int animal) {
        jungle.callAnimals();
        wait(1);
        tap(jungle.characterAnimals[animal]->position() + Vec2{0, 1});
        wait(2);
        EXPECT_EQ(jungle.characterAnimalInstantiated, jungle.characterAnimals[animal]);
    }
    /// All of its face at once, and the show for it.
    void finish(int animal) {
        pick(animal);
        for (auto& spot : jungle.animal()->spots())
            spot->wear((spot->objectType == ThingKind::circle ? jungle.roundThings : jungle.longThings).at(0).picture);
        jungle.admire();
        waitFor([&] { return !jungle.touchEach->waiting().empty(); });
        for (auto& performer : jungle.touchEach->waiting())
            EXPECT_TRUE(mainCamera()->view().holds(performer->position())) << performer->parent()->name << " cannot be touched";
        touchAll(*this);
        waitFor([&] { return jungle.isQueueOpen; });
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
    for (int i : {0, 1, 3}) {
        size_t shelf = i == 0 ? 0 : 2;  // a face of its own for each
        if (i == 3) jungle.nextThings();
        game.pick(i);
        for (auto& spot : jungle.animal()->spots()) {
            auto offer = jungle.offers[shelf + (spot->objectType == ThingKind::circle ? 0 : 1)];
            game.drag(offer, spot->position());
            game.wait(0.9f);
            EXPECT_TRUE(spot->isFilled()) << spot->name() << " of " << jungle.characterAnimals[i]->name;
            if (std::ranges::all_of(jungle.animal()->spots(), &ThingSpot::isFilled)) break;  // now comes the show
            game.tap(findFirst<LeverWork>());
            game.wait(0.9f);
        }
        game.waitFor([&] { return !jungle.touchEach->waiting().empty(); });
        EXPECT_EQ(jungle.touchEach->waiting().size(), i == 0 ? 1u : i == 1 ? 2u : 6u) << "to the third come all";
        while (!jungle.touchEach->waiting().empty()) {
            game.tap(jungle.touchEach->waiting().back()->position() + Vec2{0, 0.8f});
            game.wait(1.2f);
        }
        for (auto& body : game.all<AnimalBody>())
            EXPECT_TRUE(std::ranges::all_of(body->spots(), &ThingSpot::isFilled)) << "nobody is left out";
        game.waitFor([&] { return jungle.isQueueOpen; });
        game.wait(1);
    }
}

TEST(FunnyAnimal, AFinishedFaceIsAdmiredOnce) {
    Jungle game;
    auto& jungle = game.jungle;
    for (int animal : {0, 1}) game.finish(animal);
    game.pick(0);
    jungle.admire();
    game.wait(2);
    EXPECT_TRUE(jungle.touchEach->waiting().empty());
}

TEST(FunnyAnimal, GuestsOfTheShowKeepTheirFacesUntilItIsTheirTurn) {
    Jungle game;
    for (int animal : {0, 1, 3}) game.finish(animal);
    auto isDressed = [&](int animal) {
        auto body = game.jungle.characterAnimals[animal]->getBelow<AnimalBody>(true);
        return std::ranges::all_of(body->object().allBelow<ThingSpot>(true), &ThingSpot::isFilled);
    };
    EXPECT_TRUE(isDressed(2) && isDressed(4));
    game.pick(2);
    EXPECT_FALSE(isDressed(2)) << "the child dresses it itself";
    EXPECT_TRUE(isDressed(4));
    EXPECT_TRUE(isDressed(0));
    game.finish(2);
}

TEST(FunnyAnimal, EveryAnimalCanWearSomethingEverywhere) {
    Jungle game;
    for (int i = 0; i < 6; i++) {
        game.pick(i);
        for (auto& spot : game.jungle.animal()->spots()) {
            game.drag(game.jungle.offers[spot->objectType == ThingKind::circle ? 0 : 1], spot->position());
            EXPECT_TRUE(spot->isFilled()) << spot->name() << " of " << game.jungle.characterAnimals[i]->name;
            spot->get<Sprite>()->picture = {};  // no show yet
            game.wait(1.5f);
        }
    }
}

TEST(FunnyAnimal, AThingOfAnotherKindFallsAndAnotherOneReplaces) {
    Jungle game;
    auto& jungle = game.jungle;
    game.pick(0);
    auto eye = game.spot("eye_r");
    game.drag(jungle.offers[1], eye);
    EXPECT_FALSE(eye->isFilled()) << "a long thing is no eye";

    game.drag(jungle.offers[0], eye);
    auto first = eye->get<Sprite>()->picture;
    game.wait(0.5f);
    game.drag(jungle.offers[2], eye);
    EXPECT_FALSE(eye->get<Sprite>()->picture == first);

    game.pick(0);
    EXPECT_TRUE(eye->isFilled()) << "it comes back as it was";
    jungle.onResetPopupTickButtonClick();
    game.wait(4.5f);
    for (auto& spot : jungle.animal()->spots()) EXPECT_FALSE(spot->isFilled()) << "clean again";
}

TEST(FunnyAnimal, AnyChildCanPlayIt) { childPlays("FunnyAnimal", 600); }

}  // namespace funny_animal
