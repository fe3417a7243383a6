#include "farm/vet/vet.h"

#include "world/props.h"
#include "world/region_play.h"

using namespace vet;

namespace {

struct Vet : Region {
    Vet() : Region("Farm", "Vet") { look(0); }
    Ref<Animal> patient = thing("Table/Place/Patient")->get<Animal>();
    Ref<Movable> tool(const char* peg) { return thing("Cabinet")->child(peg)->get<Spot>()->first(); }
    void openCabinet() {
        game.tap(thing("Cabinet/Door")->position() + Vec2{0, 1});
        game.wait(1);
    }
    std::string state() { return patient->get<Animator>()->state(); }
};

}  // namespace

TEST_F(Vet, MedicineHealsAndGrowsAgain) {
    look(2.5f);
    auto branch = thing("MedicineTree/Branch1")->get<Spot>();
    game.waitFor([&] { return bool(branch->first()); });
    game.wait(0.6f);
    auto bottle = branch->first();
    game.drag(bottle, patient->get<Figure>()->point("mouth"));
    game.wait(1);
    EXPECT_TRUE(patient->get<farm::Healing>());
    game.wait(1);
    EXPECT_FALSE(bottle);
    EXPECT_FALSE(patient->get<farm::Healing>());
    EXPECT_NE(state().find("happy"), std::string::npos) << state();
    game.wait(42);
    EXPECT_TRUE(branch->first());
}

TEST_F(Vet, EachToolActsOnTheAnimalOnTheTableAndFliesHome) {
    auto shut = tool("Peg1");
    game.drag(shut->middle(), patient->middle());
    EXPECT_TRUE(shut->spot()) << "behind the door, which this has opened or not";
    if (!thing("Cabinet/Door")->get<Shutter>()->isOpen) openCabinet();
    look(0);
    auto sheep = thing("Sheep")->get<Animal>();
    for (auto [peg, does] : {std::pair("Peg2", "giggle"), {"Peg3", "idle"}, {"Peg1", "scared"}}) {
        auto one = tool(peg);
        game.press(one->middle());
        game.moveTo(sheep->middle());
        game.wait(0.5f);
        auto doesNow = sheep->get<Animator>()->state();
        EXPECT_TRUE(doesNow.find("giggle") == std::string::npos && doesNow.find("scared") == std::string::npos)
            << "not on the street";
        game.moveTo(patient->middle() + Vec2{0, 0.7f});
        game.wait(0.4f);
        EXPECT_NE(state().find(does), std::string::npos) << peg << ": " << state();
        EXPECT_EQ(!!findObject("Heart"), peg == std::string("Peg3")) << "what the stethoscope hears is seen";
        game.lift();
        EXPECT_EQ(bool(patient->get<farm::Healing>()), peg == std::string("Peg1")) << "the injection helps";
        game.wait(3);
        EXPECT_EQ(tool(peg), one);
    }
}

TEST_F(Vet, BonesGiggleAlong) {
    auto glass = thing("Stand/Peg")->get<Spot>()->first();
    auto screen = glass->object().child("Screen");
    auto seen = [&] {
        std::set<std::string> names;
        for (auto& one : screen->allBelow<Figure>()) names.insert(one->figureName());
        return names;
    };
    game.press(glass->middle());
    for (auto name : {"Patient", "Sheep", "Dog"}) {
        Ref<Object> who = name == std::string("Patient") ? &patient->object() : thing(name).get();
        game.moveTo(who->get<Movable>()->middle());
        game.wait(2.2f);
        EXPECT_TRUE(seen().contains(who->get<Animal>()->bones.puppet->name()));
    }
    game.lift();
    game.wait(3);
    EXPECT_TRUE(glass->spot());
    EXPECT_TRUE(seen().empty());

    auto sheep = thing("Sheep")->get<Animal>();
    game.drag(sheep->middle(), screen->position());
    game.wait(4);
    EXPECT_TRUE(seen().contains(sheep->bones.puppet->name())) << "on its stand it shows who is in front of it";
    EXPECT_EQ(sheep->get<Animator>()->state().find("giggle"), std::string::npos) << "and leaves him in peace";
}

TEST_F(Vet, OnlyAnimalsLieOnTheTable) {
    auto place = thing("Table/Place")->get<Spot>();
    auto person = copyAt(objectTemplate("world/person"), Vec2{middle + 2, -3})->get<Movable>();
    EXPECT_FALSE(place->wants(*person));
    EXPECT_TRUE(place->wants(*thing("Dog")->get<Movable>()));
}
