#include "world/machine.h"

#include "engine/collider.h"
#include "world/region_play.h"

namespace {

/// A machine with a door before it, where the town's street is bare.
struct MachinesThatWait : InWorld {
    MachinesThatWait() : InWorld("citygame") {
        look({x, 0});
        auto object = createObject("Machine");
        object->setPosition({x, -1});
        object->add<Box>()->size = Vec2{2, 2};
        machine = object->add<Machine>();
        machine->change = Conversion::hot;
        machine->seconds = 2;
        auto leaf = createObject("Door");
        leaf->setPosition({x, -1});
        leaf->setDepth(-1);
        leaf->add<Box>()->size = Vec2{2, 2};
        door = leaf->add<Shutter>();
        door->opens = {machine};
        door->isOpen = true;
        machine->door = door;
        game.wait(1);
    }
    Ref<Movable> corn() {
        auto made = copyAt(objectTemplate("world/food/corn"), {x + 4, -3})->get<Movable>();
        game.wait(0.1f);
        return made;
    }
    static bool lies(const char* name) {
        auto all = findAll<Food>();
        return std::ranges::any_of(all, [&](auto& one) { return one->name() == name && distance(one->position(), {x, -2}) < 6; });
    }
    static constexpr float x = 202;
    Ref<Machine> machine;
    Ref<Shutter> door;
};

}  // namespace

TEST_F(MachinesThatWait, WorkOnWhatTheyHaveMadeOnceItWasTakenOut) {
    machine->throwsOut = false;
    auto food = corn();
    food->putInto(*machine);
    game.wait(3);
    auto made = machine->first();
    EXPECT_EQ(made->name(), "Popcorn");
    game.tap(made->middle());
    game.wait(0.1f);
    EXPECT_FALSE(machine->isWorking()) << "it was only tapped";
    made->lieAt({x + 4, -3});
    game.wait(0.1f);
    made->putInto(*machine);
    EXPECT_TRUE(machine->isWorking());
}

TEST_F(MachinesThatWait, WaitForTheirDoorAndKeepItShut) {
    machine->begins = Machine::Begins::whenShut;
    game.drag(corn(), machine->position());
    game.wait(1);
    EXPECT_FALSE(machine->isWorking());
    door->setOpen(false);
    EXPECT_TRUE(machine->isWorking());
    game.wait(1);
    game.tap(door);
    EXPECT_FALSE(door->isOpen) << "until it is done";
    game.wait(3);
    EXPECT_TRUE(door->isOpen);
    EXPECT_TRUE(lies("Popcorn"));
    EXPECT_FALSE(machine->first());
    door->setOpen(false);
    EXPECT_FALSE(machine->isWorking()) << "on nothing";
}
