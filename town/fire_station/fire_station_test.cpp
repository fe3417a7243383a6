#include "town/fire_station/fire_station.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "world/crank.h"
#include "world/creature.h"
#include "world/fire.h"

using namespace fire_station;

namespace {
struct TownFireStation : testing::Test {
    Play game{"citygame"};
    TownFireStation() { mainCamera()->setPosition({10, 0}); }
    static Ref<Movable> thing(const char* name) { return findObject(name)->get<Movable>(); }
};
}  // namespace

TEST_F(TownFireStation, FoamPutsOutAFireForTenSecondsAndStaysOnPeopleForFive) {
    auto can = thing("FoamCan");
    auto fire = findAll<Fire>().back();
    can->lieAt({15.5f, -3.6f});
    game.drag(can, fire->position() + Vec2{0, 0.8f});  // right over it, and its foam comes down beside
    EXPECT_FALSE(fire->isBurning());
    game.wait(5);
    auto tuvo = findFirst<Person>();
    auto isFoamed = [&] { return bool(tuvo->object().getBelow<Coating>()); };
    game.drag(can, tuvo->middle() + Vec2{-1.2f, 0});
    EXPECT_TRUE(isFoamed());
    game.wait(4);
    EXPECT_TRUE(isFoamed());
    EXPECT_FALSE(fire->isBurning());
    game.wait(3);
    EXPECT_FALSE(isFoamed());
    EXPECT_TRUE(fire->isBurning());
}

TEST_F(TownFireStation, NoFoamGoesBeforeTheCanIsLetGo) {
    auto tuvo = findFirst<Person>();
    auto isFoamed = [&] { return bool(tuvo->object().getBelow<Coating>()); };
    game.press(thing("FoamCan"));
    game.moveTo(tuvo->middle() + Vec2{-1.2f, 0});
    game.moveTo(tuvo->middle() + Vec2{4, 0});
    game.wait(8);
    EXPECT_TRUE(isFoamed());
    game.lift();
    game.wait(6);
    EXPECT_FALSE(isFoamed());
}

TEST_F(TownFireStation, WhoRidesCanGetOffAgain) {
    auto engine = findObject("Engine");
    auto tuvo = findFirst<Person>();
    for (auto seat : {"Driver", "Roof"}) {
        auto spot = engine->child(seat)->get<Spot>();
        tuvo->putInto(*spot);
        game.wait(1);
        Vec2 before = engine->position(), head = tuvo->middle() + Vec2{0, 0.3f};
        game.drag(head, head + Vec2{3, -1});
        EXPECT_NE(tuvo->spot(), spot) << seat;
        EXPECT_EQ(engine->position(), before);
    }
}

TEST_F(TownFireStation, WhoLandsInAFireJumpsOutOfIt) {
    auto tuvo = findFirst<Person>();
    tuvo->putInto(*findFirst<Fire>());
    EXPECT_TRUE(tuvo->isFalling());
    game.wait(3);
    EXPECT_FALSE(tuvo->spot());
}

/// It stands on the end that the finger is farther from, and goes with the finger.
TEST_F(TownFireStation, TheLadderWalksEndOverEnd) {
    auto ladder = findFirst<EndOverEnd>();
    findFirst<Person>()->lieAt({16, -3});  // out of the way
    Vec2 foot = ladder->left->position(), tip = ladder->right->position();
    Vec2 aside = foot + turned(tip - foot, -80);
    game.drag(tip + (foot - tip) * 0.1f, aside + (foot - aside) * 0.1f);
    EXPECT_LT(distance(ladder->left->position(), foot), 0.01f);
    EXPECT_LT(distance(ladder->right->position(), aside), 0.3f);
    game.drag(mix(foot, aside, 0.3f), foot + Vec2{1, 3});
    EXPECT_GT(distance(ladder->left->position(), foot), 1);
}

TEST_F(TownFireStation, TheMailboxEatsTheLettersThatItThrowsOut) {
    findFirst<Letter>()->get<Movable>()->destroy();  // the one that lies there
    auto box = findFirst<MailBox>();
    for (int i = 0; i < 6; i++) {
        game.tap(box->position() + Vec2{0, 1});
        game.wait(3);
    }
    auto thrown = findAll<Letter>();
    ASSERT_EQ(thrown.size(), 6u);
    for (auto& one : thrown) EXPECT_LT(one->position().x, box->position().x) << "always to the left";
    auto letter = thrown[0];
    game.drag(letter->get<Movable>(), box->position() + Vec2{0, 1});
    game.wait(1);
    EXPECT_FALSE(letter);
}

/// In a pile right before it, they would catch the next one.
TEST_F(TownFireStation, LettersThatCameTooFastAreNotInTheWayOfTheMailbox) {
    auto box = findFirst<MailBox>();
    Ref<Movable> letter;
    for (float pause : {0.7f, 0.7f, 0.7f, 0.7f, 5.f}) {
        letter = copyAt(box->letterList[0], box->position() + Vec2{-5, -2.2f})->get<Movable>();
        game.wait(pause);
        game.drag(letter, box->position() + Vec2{0, 0.7f});
    }
    game.wait(1);
    EXPECT_FALSE(letter);
}
