/*
 * Taps and drags through the kitchen scene as a child would and then looks at which thing lies in
 * which spot. The tests count on `Supply` handing out its things in a fixed order from the first
 * one, so the names they expect depend on how often something was taken before. Most steps are
 * followed by a wait, because lids, doors, mouse and machine need time before the next touch finds
 * them ready.
 */
#include "petcare/mud_room/snack_kitchen/snack_kitchen.h"

#include "petcare/mud_room/in_mud_room.h"

namespace snack_kitchen {
namespace {

struct SnackKitchen : mud_room::InMudRoom {
    SnackKitchen() : InMudRoom("SnackKitchen") {
        look(0);
        game.wait(3);
    }
    // Gives an empty reference while nothing lies there, so a test that can meet an empty place
    // checks it before it asks for the name.
    Ref<Movable> in(const char* place) const { return thing(place)->get<Spot>()->first(); }
    Ref<Movable> egg() const { return findObject("Egg")->get<Spot>()->first(); }
};

}  // namespace

TEST_F(SnackKitchen, AFridgeIsShutByATapOrByWhatIsCarriedAwayAndThenItIsFullAgain) {
    auto door = thing("Cold/Lower/Door")->get<Shutter>();
    auto tapDoor = [&] {
        game.tap(door->position() + Vec2{-0.2f, 1});  // where it stands when it is open
        game.wait(0.6f);
        return door->isOpen;
    };
    // An odd number of taps on a door that begins shut: it ends open, as the drag of the apple
    // below needs it.
    for (bool isOpen : {true, false, true}) EXPECT_EQ(tapDoor(), isOpen);
    auto apple = in("Cold/Lower/Left");
    ASSERT_EQ(apple->name(), "Apple");
    // Let go over no place, the apple is missed, and `Supply::left` has set that to sinking. That
    // is why the reference to it is empty at the end.
    game.drag(apple->middle(), Vec2{middle + 4, -2});
    game.wait(1.5f);
    EXPECT_FALSE(door->isOpen);
    ASSERT_TRUE(in("Cold/Lower/Left"));
    EXPECT_EQ(in("Cold/Lower/Left")->name(), "Banana") << "one after the other";
    EXPECT_FALSE(apple) << "what nobody eats is gone";
}

TEST_F(SnackKitchen, TheDishServesOneMealAfterTheOther) {
    bring(3);
    for (auto meal : {"Spaghetti", "Pizza"}) {
        ASSERT_TRUE(in("Counter/Dish/Meal"));
        EXPECT_EQ(in("Counter/Dish/Meal")->name(), meal);
        Vec2 knob = thing("Counter/Dish")->position() + Vec2{0, 1.7f};
        game.drag(knob, knob + Vec2{0, 1});
        game.wait(0.4f);
        // This comes 0.4 seconds after the lid was touched. It must not disturb the meal, which
        // the drag half a second later still has to find in its place.
        game.tap(in("Counter/Dish/Meal")->position() + Vec2{0, 0.4f});  // still meant for the lid
        game.wait(0.5f);
        game.drag(in("Counter/Dish/Meal"), pet->middle());
        EXPECT_EQ(pet->reaction(), "eating");
        game.wait(3.5f);
    }
}

TEST_F(SnackKitchen, TheMouseFetchesWhatLiesOnItsPlateAndEatsWhateverElseItGets) {
    auto mouse = thing("Mouse")->get<PantryMouse>();
    auto plate = thing("Plate")->get<MousePlate>();
    Vec2 home = mouse->position();
    game.drag(egg(), plate);
    EXPECT_TRUE(plate->isMouseOut());
    // The plate sends the mouse out at once, but it eats only when it has got there, so this waits
    // for the state, with 3 seconds as the limit.
    game.waitFor([&] { return mouse->isEating(); }, 3);
    EXPECT_FALSE(plate->first());
    game.waitFor([&] { return !plate->isMouseOut(); }, 4);
    EXPECT_LT(distance(mouse->position(), home), 0.05f);

    auto eggs = findAll<Movable>();
    std::erase_if(eggs, [](auto& one) { return one->name() != "Egg"; });
    // A wrong count would let the loop below prove too little: it takes two eggs in a row to show
    // that the second is accepted while the first is being chewed.
    ASSERT_EQ(eggs.size(), 2u);
    for (auto& one : eggs) {
        game.drag(one, mouse);
        EXPECT_EQ(one->spot(), thing("Mouse/Mouth")->get<Spot>()) << "with the last one still in its cheek";
        EXPECT_TRUE(mouse->isEating());
    }
    game.wait(1.6f);
    EXPECT_FALSE(mouse->isEating());
}

TEST_F(SnackKitchen, TheMachineFillsOneConeOrCupAtATime) {
    auto fill = [&](const char* bin) {
        game.drag(thing(bin), thing("Treats/Face")->position());
        game.wait(3);
        return in("Treats/Niche") ? in("Treats/Niche")->name() : "";
    };
    EXPECT_EQ(fill("Treats/Cones"), "Cone");
    // The niche still holds the cone of the first call, so the name that comes back is that of the
    // old treat.
    EXPECT_EQ(fill("Treats/Cups"), "Cone") << "it is still there, and the cup is thrown away";
    // Feeding the cone to the mouse frees the niche, without which the next cup would be refused,
    // too.
    game.drag(in("Treats/Niche"), thing("Mouse"));
    EXPECT_EQ(fill("Treats/Cups"), "Juice");
}

}  // namespace snack_kitchen
