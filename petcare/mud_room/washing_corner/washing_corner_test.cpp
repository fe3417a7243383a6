/*
 * Turns the wheels, rubs with soap and towel and seats the pet in the washing corner, each through
 * touches on the scene. The waits are chosen against the times in the code: a wheel is deaf for
 * one second, and a wash takes two. Shorter ones would have touches ignored or the pet still
 * dirty.
 */
#include "petcare/mud_room/washing_corner/washing_corner.h"

#include "core/paint/paint_surface.h"
#include "engine/animator.h"
#include "petcare/mud_room/in_mud_room.h"

namespace washing_corner {
namespace {

struct WashingCorner : mud_room::InMudRoom {
    WashingCorner() : InMudRoom("WashingCorner") {}
    // Base classes are made before members, so the scene is there when this looks for the shower.
    Ref<WallShower> shower = thing("Shower")->get<WallShower>();
    // Each colour once, and only of foam that is still there, so an empty list means that the pet
    // is wiped clean.
    std::vector<Colour> foam() const {
        std::vector<Colour> colours;
        for (auto& one : pet->object().allBelow<Foam>())
            if (one->isThere() && std::ranges::find(colours, one->get<Sprite>()->colour) == colours.end())
                colours.push_back(one->get<Sprite>()->colour);
        return colours;
    }
};

}  // namespace

TEST_F(WashingCorner, EachWheelIsOnOrOffWhateverTheOtherOneDid) {
    look(0);
    auto hot = thing("HotWheel"), cold = thing("ColdWheel");
    auto turn = [&](const Ref<Object>& wheel) {
        game.drag(wheel, wheel->position() + Vec2{0.9f, -0.9f});
        // Longer than the second in which the shower is deaf, so the next turn is heard.
        game.wait(1.2f);
        return shower->water();
    };
    game.tap(hot);
    game.wait(0.4f);
    // Only 0.4 seconds after the tap, this turn falls into the deaf time. If it counted, it would
    // be hot on hot, and the water would be off.
    EXPECT_EQ(turn(hot), WallShower::Water::hot) << "a quick second tap does not end it";
    EXPECT_TRUE(thing("Mirror/Fog")->isShown());
    EXPECT_EQ(turn(cold), WallShower::Water::cold);
    EXPECT_EQ(turn(hot), WallShower::Water::hot);
    EXPECT_EQ(turn(hot), WallShower::Water::off);
    for (auto water : {WallShower::Water::cold, WallShower::Water::off}) {
        game.tap(thing("Shower")->position());
        // `runs` changes at the touch itself; only the wheels take their time, hence the wait
        // after the check and not before it.
        EXPECT_EQ(shower->water(), water) << "its face is a switch, too";
        game.wait(1);
    }
}

TEST_F(WashingCorner, TheFogIsWipedAndTheViewStays) {
    for (float x : {0.f, -5.f}) {  // also with the mirror at the edge of the screen
        look(x);
        game.tap(thing("HotWheel"));
        game.wait(2.5f);
        auto fog = thing("Mirror/Fog")->get<PaintSurface>();
        int before = fog->cleared;
        float view = mainCamera()->position().x;
        game.drag(fog->position() + Vec2{-1, 0.5f}, fog->position() + Vec2{0.5f, -0.5f});  // from the frame
        EXPECT_GT(fog->cleared, before);
        EXPECT_NEAR(mainCamera()->position().x, view, 0.01f);
        // Turns the water off again; otherwise the tap in the next round would end it and bring no
        // new fog.
        game.tap(thing("HotWheel"));
        game.wait(1);
    }
}

TEST_F(WashingCorner, TheArrowIsSeenFromTheMudToo) {
    look(-16);
    game.press(pet);
    // The arrow is placed by `Invitation::frame`, so at least one frame has to pass while the pet
    // is held.
    game.wait(0.1f);
    ASSERT_TRUE(thing("Arrow")->isShown());
    EXPECT_TRUE(mainCamera()->view().holds(thing("Arrow")->position()));
    game.lift();
}

TEST_F(WashingCorner, WaterTakesMudAndFoamOffWhoeverStandsBelow) {
    bring(-4);
    pet->getDirty();
    // Longer than a whole wash, to show that without water the mud stays.
    game.wait(2.5f);
    EXPECT_TRUE(pet->isDirty());
    game.tap(thing("ColdWheel"));
    game.wait(3);
    EXPECT_FALSE(pet->isDirty());
    EXPECT_EQ(pet->reaction(), "wash");
    game.tap(thing("ColdWheel"));
    game.wait(0.5f);
    // With the water off, the next `frame` takes the pet off the list and ends its reaction.
    EXPECT_EQ(pet->reaction(), "");
}

TEST_F(WashingCorner, TheSoapHasAnotherColourEachTimeAndTheTowelWipesAllOfThem) {
    bring(-1);
    auto soap = thing("Soap"), towel = thing("Towel");
    auto rub = [&](const Ref<Object>& what, std::vector<Vec2> way) {
        Vec2 home = what->position();
        game.press(what);
        for (auto& place : way) {
            game.moveTo(pet->position() + place);
            game.wait(0.3f);
        }
        // Away from the pet before letting go, so the tool has left it and has to find its own way
        // home.
        game.moveTo(Vec2{middle + 3, -1});
        game.lift();
        game.wait(1.5f);
        EXPECT_LT(distance(what->position(), home), 0.1f) << what->name << " is back on the shelf";
    };
    rub(soap, {{-0.9f, 0.6f}, {-0.9f, 1.4f}});
    auto first = foam();
    rub(soap, {{0.9f, 0.6f}, {0.9f, 1.4f}});
    // The bar got its new colour when the first rub ended. `at` also makes the test fail if that
    // rub left no foam at all.
    EXPECT_NE(foam().back(), first.at(0));
    EXPECT_EQ(pet->reaction(), "");
    // Up one side, over the head and down the other, since the two rubs put foam on both sides.
    rub(towel, {{-1.1f, 0.2f}, {-1.1f, 0.9f}, {-1.1f, 1.7f}, {0, 2}, {1.1f, 1.7f}, {1.1f, 0.9f}, {1.1f, 0.2f}});
    EXPECT_EQ(foam().size(), 0u);
}

TEST_F(WashingCorner, ThePlacesTakeOnePetEachAndTheArrowRestsOnceOneHasCome) {
    look(0);
    EXPECT_FALSE(thing("Arrow")->isShown());
    bring(2);
    game.press(pet);
    game.moveTo(thing("Toilet/Bowl")->position() + Vec2{0, 0.6f});
    // Holding the pet is enough to show the arrow, and over the bowl it is not yet within `range`
    // of the place the arrow belongs to.
    EXPECT_TRUE(thing("Arrow")->isShown());
    game.lift();
    game.wait(0.5f);
    EXPECT_EQ(pet->spot(), thing("Toilet/Bowl")->get<Spot>());
    EXPECT_EQ(pet->get<Animator>()->state(), "sit_potty");
    game.drag(thing("Chain"), thing("Chain")->position() - Vec2{0, 3});
    EXPECT_EQ(pet->reaction(), "giggle") << "it flushes";
    game.drag(pet, thing("Duck/Sway/Saddle"));
    game.wait(4);
    game.press(thing("Towel"));
    game.moveTo(pet->middle());
    EXPECT_EQ(pet->reaction(), "bath") << "the rider can be dried";
    game.lift();
    // Drying must not lift the rider out of the saddle.
    EXPECT_EQ(pet->spot(), thing("Duck/Sway/Saddle")->get<Spot>());
    EXPECT_NEAR(thing("Duck/Sway")->turn(), 0, 0.5f);
    game.drag(pet, Vec2{middle - 4, -1});
    game.wait(1);
    // The pet has been held several times since, but once `isAccepted` is set no touch brings the
    // arrow back.
    EXPECT_FALSE(thing("Arrow")->isShown());
}

}  // namespace washing_corner
