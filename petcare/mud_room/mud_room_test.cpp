#include "petcare/mud_room/mud_room.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/motion/scroll_cam.h"
#include "core/pet/chosen_pet.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "petcare/mud_room/in_mud_room.h"

namespace mud_room {

namespace {

struct Visit : Play {
    Visit() : Play("MudRoom") { wait(3); }
    Ref<MudPet> pet = all<MudPet>().at(0);
    bool isSnoring() const {
        auto& sources = pet->object().allComponents();
        return std::ranges::any_of(sources, [](auto& one) {
            auto source = dynamic_cast<AudioSource*>(one.get());
            return source && source->isPlaying();
        });
    }
};

}  // namespace

TEST(MudRoom, APetSitsInTheMudUntilItIsWashed) {
    Visit child;
    auto& pet = *child.pet;
    EXPECT_FALSE(pet.isDirty());
    child.press(child.pet);
    child.moveTo(child.first<MudHole>()->position() + Vec2{0, 2});
    child.lift();
    child.waitFor([&] { return !pet.isFalling(); });
    EXPECT_TRUE(pet.isDirty());
    EXPECT_EQ(pet.posture(), "sit");
    EXPECT_LT(pet.position().y, -2.2f) << "in the mud, not on its far edge";

    child.press(child.pet);
    child.moveTo(Vec2{-3, -1});
    EXPECT_NE(pet.posture(), "sit");
    child.lift();
    child.wait(2);
    EXPECT_TRUE(pet.isDirty()) << "mud stays on whoever leaves it";
    pet.wash();
    EXPECT_FALSE(pet.isDirty());

    child.press(child.pet);
    child.moveTo(child.first<MudHole>()->position());
    child.lift();
    child.waitFor([&] { return !pet.isFalling(); });
    EXPECT_TRUE(pet.isDirty()) << "with the finger in the mud its feet are before it";
}

TEST(MudRoom, TheChosenPetIsTheOneInViewWhenTheVisitBegins) {
    Visit child;
    chosenPet = 3;
    openScene("MudRoom");
    child.wait(3);
    std::vector<std::string> seen;
    for (auto& pet : child.all<MudPet>())
        if (mainCamera()->view().holds(pet->middle())) seen.push_back(pet->get<Figure>()->figureName());
    EXPECT_EQ(seen, std::vector<std::string>{"cub"});
}

TEST(MudRoom, OfTwoReactionsTheNewerOneWins) {
    Visit child;
    auto& pet = *child.pet;
    pet.beginReaction("giggle", AudioClip("giggles"));
    child.wait(4);
    EXPECT_EQ(pet.reaction(), "giggle") << "as long as the feather is there";
    pet.react("dancing", {}, 5);
    pet.endReaction("giggle");
    child.wait(3);
    EXPECT_EQ(pet.reaction(), "dancing") << "the end of the old one does not break into it";
    child.wait(4);
    EXPECT_TRUE(pet.isFree());

    pet.sleep();
    child.wait(2.5f);
    EXPECT_TRUE(child.isSnoring());
    EXPECT_TRUE(pet.dream->isShown());
    child.press(child.pet);
    child.moveTo(pet.position() + Vec2{1, 3});
    EXPECT_EQ(pet.reaction(), "");
    EXPECT_FALSE(child.isSnoring());
    EXPECT_FALSE(pet.dream->isShown());
    child.lift();
    child.wait(8);
    EXPECT_TRUE(pet.isFree());
}

TEST(MudRoom, APetGetsDirtyAndCleanAndDressedAndFedAndGoesToBed) {
    Visit child;
    auto& pet = *child.pet;
    auto in = [](const char* region, const char* path) { return findObject(region)->child(path); };
    auto carry = [&](Ref<Object> to) {
        child.press(child.pet);
        child.moveTo(pet.middle() + Vec2{0, 0.6f});
        mainCamera()->get<ScrollCam>()->lookAt({to->position().x, 0});
        child.wait(0.1f);
        child.moveTo(to->position() + Vec2{0, 1.5f});
        child.lift();
        child.waitFor([&] { return !pet.isFalling(); }, 3);
    };
    carry(in("MudGarden", "Mud"));
    EXPECT_TRUE(pet.isDirty());
    carry(in("WashingCorner", "Shower"));
    child.tap(in("WashingCorner", "ColdWheel"));
    child.waitFor([&] { return !pet.isDirty(); }, 8);
    child.tap(in("WashingCorner", "ColdWheel"));
    carry(in("DressingCorner", "Booth/Place"));
    child.tap(in("DressingCorner", "BoothCord"));
    child.waitFor([&] { return pet.costume() == 0; }, 8);
    child.wait(3);
    carry(in("SnackKitchen", "Plate"));
    child.drag(findObject("Egg")->get<Spot>()->first(), child.pet);
    EXPECT_EQ(pet.get<Animator>()->state(), "idle_eating");
    child.wait(3);
    carry(in("SleepingCorner", "Bed/Place"));
    child.tap(in("SleepingCorner", "Bell"));
    child.waitFor([&] { return pet.isSleeping(); }, 3);
    child.wait(10);
    EXPECT_EQ(whoIsStuck(), "");
    EXPECT_EQ(pet.posture(), "idle");
    EXPECT_EQ(pet.costume(), 0) << "it sleeps in it";
}

TEST(MudRoom, HoldsWhateverAChildDoes) {
    struct Child : InWorld {
        Child() : InWorld("MudRoom") {}
        void TestBody() override {}
    } child;
    child.pushTheViewFromEachDoor();
    child.playAtRandom(300);
    child.takeEverybodyOut();
    child.game.wait(longestSong);
    EXPECT_EQ(whoIsStuck(), "");
}

}  // namespace mud_room
