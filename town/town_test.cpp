#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/game_manager/game_manager.h"
#include "core/people/made_person.h"
#include "core/scene_state/json_data_service.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/interface/tappable.h"
#include "engine/play.h"
#include "world/crank.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/grower.h"
#include "world/props.h"
#include "world/region_play.h"
#include "world/spot.h"
#include "world/world.h"
#include "world/world_camera.h"

namespace {

struct Town : InWorld {
    Town() : InWorld("citygame") { look({27, 0}); }
    template <class T = Movable>
    static Ref<T> thing(const char* name) {
        return findObject(name)->get<T>();
    }

    static bool isHeard(const char* name) {
        return std::ranges::any_of(findAll<AudioSource>(),
                                   [&](auto& one) { return one->isPlaying() && one->clip == AudioClip(name); });
    }
};

}  // namespace

TEST_F(Town, APersonSitsEatsAndHoldsWhatItIsGiven) {
    auto people = findAll<Person>();
    auto mia = *std::ranges::find(people, "mia", [](auto& one) { return one->template get<Figure>()->figureName(); });
    auto seat = findObject("SeatLeft")->get<Spot>();
    look({24, 0});
    game.drag(mia, seat->position() + Vec2{0, 0.3f});
    EXPECT_EQ(mia->spot(), seat);
    EXPECT_EQ(mia->posture(), "sit");
    game.drag(thing("Umbrella"), mia->middle());
    EXPECT_EQ(mia->posture(), "sitHold");
    game.wait(3);
    auto apple = findObject("Branch1")->get<Spot>()->first();
    game.drag(apple, mia->middle());
    game.wait(2);
    EXPECT_FALSE(apple) << "eaten";
    game.drag(mia->middle() + Vec2{0, 0.7f}, Vec2{18.6f, -2.4f});
    game.wait(2);
    EXPECT_FALSE(mia->spot());
    EXPECT_EQ(mia->posture(), "hold") << "and she takes her umbrella along";
}

/// The ride or the open window is painted in front of both. Who is touched in the face comes himself.
TEST_F(Town, AToyIsTakenOutOfTheHandOfWhoeverRides) {
    for (std::string path : {"MainStreet/Car/Seat", "Fair/Cups/Cup1/Seat", "MainStreet/Cafe/InDoor"}) {
        size_t slash = path.find('/');
        auto seat = findObject(path.substr(0, slash))->child(path.substr(slash + 1))->get<Spot>();
        for (auto& shutter : findAll<Shutter>())
            if (std::ranges::count(shutter->opens, seat)) shutter->setOpen(true);
        auto who = copyAt(objectTemplate("world/person"), seat->position())->get<Movable>();
        auto teddy = copyAt(objectTemplate("town/toys/teddy"), seat->position())->get<Movable>();
        game.wait(0.1f);
        who->putInto(*seat);
        look(seat->position());
        for (auto& taken : {teddy, who}) {
            teddy->putInto(*who->object().getBelow<Hand>());
            game.wait(3);
            game.press(taken == who ? who->get<Figure>()->point("mouth") : teddy->middle());
            game.moveTo(mainCamera()->position() + Vec2{3, 1});
            EXPECT_EQ(Movable::inFinger(), taken) << path;
            game.lift();
        }
    }
}

/// Whoever does not know it would stand stiffly on the stage.
TEST_F(Town, WhoeverIsTakenKnowsWhatIsDoneThere) {
    int places = 0;
    for (auto& spot : findAll<Spot>()) {
        if (spot->does.empty()) continue;
        places++;
        for (auto& who : findAll<Creature>(true)) {
            bool isTaken = spot->takes.isEmpty() || spot->takes.has(who->object());
            EXPECT_TRUE(!isTaken || who->get<Animator>()->knows(spot->does)) << who->object().path() << " in " << spot->does;
        }
    }
    EXPECT_GT(places, 2);
}

/// A tap on somebody who does not move looks like a broken toy.
TEST_F(Town, EverybodyKnowsHowToAnswerTheFinger) {
    for (auto& one : findAll<Creature>(true))
        for (auto state : {"drag", "drop", "hello", "happy", "dance", "excited", "annoyed", "tickle", "eating"})
            EXPECT_TRUE(one->get<Animator>()->knows(state)) << one->get<Figure>()->figureName() << " " << state;
    for (auto pet : {"puppy", "kitten", "calf", "lamb", "cub", "fox-cub"}) {
        auto person = copyAt(objectTemplate("world/person"), {});
        person->get<Figure>()->become(pet);
        for (auto posture : {"sit", "hold", "sitHold", "stack", "stackHold", "sit_eating", "hold_happy"})
            EXPECT_TRUE(person->get<Animator>()->knows(posture)) << pet << " " << posture;
    }
}

/// Small children tap whatever looks at them.
TEST_F(Town, FacesAndPlacesAnswerATap) {
    struct Case {
        const char *region, *place;
        Vec2 at;
        const char* state = nullptr;
    };
    for (Case one : {Case{"FireStation", "BurningHouse/Fire", {0, 0.9f}, "giggle"},
                     {"FireStation", "Ladder", {}},
                     {"MainStreet", "Bench", {0, 0.6f}},
                     {"Fair", "Tickets", {0, 2.2f}},
                     {"Fair", "Carousel/Seat1/Horse", {-0.2f, -1}},
                     {"Fair", "DunkTank", {0, 1}},
                     {"Fair", "Trampoline", {0, 0.5f}, "Play"},
                     {"Beach", "Castle", {0, 2}},
                     {"Fields", "Mole", {0, 0.8f}, "duck"},
                     {"Fields", "Scarecrow", {0, 2.6f}},
                     {"Airport", "Luggage/XRay", {0.4f, 2.8f}},
                     {"Airport", "Tower", {0, 2.4f}},
                     {"SpaceCentre", "Ship", {0, 0.5f}}}) {
        SCOPED_TRACE(one.place);
        auto place = findObject(one.region)->child(one.place);
        Vec2 at = place->position() + one.at;
        look(at);
        game.wait(0.5f);
        game.tap(at);
        game.wait(0.1f);
        EXPECT_FALSE(place->sway() == Object::Sway{});
        if (!one.state) continue;
        EXPECT_EQ(place->get<Animator>()->state(), one.state);
    }
}

/// Small children pull at faces, too.
TEST_F(Town, WhoIsTallIsTakenByHisEyes) {
    constexpr Vec2 bareStreet{202, -3};
    look({bareStreet.x, 0});
    for (std::string name : {"ada", "boom", "frog", "fox", "panda"})
        for (auto eye : {"eye_l", "eye_r"}) {
            SCOPED_TRACE(name + " " + eye);
            auto all = findAll<Creature>(true);
            auto found = std::ranges::find(all, name, [](auto& one) { return one->template get<Figure>()->figureName(); });
            ASSERT_NE(found, all.end());
            auto who = *found;
            Vec2 home = who->position();
            who->lieAt(bareStreet);
            game.wait(0.5f);
            game.press(who->get<Figure>()->point(eye));
            game.moveTo(bareStreet + Vec2{2, 2});
            EXPECT_EQ(Movable::inFinger(), who);
            game.lift();
            who->lieAt(home);
        }
}

TEST_F(Town, WhatStandsTogetherInTheCafeIsTouchedWhereItIsSeen) {
    look({40.5f, 0});
    for (auto name : {"Kettle", "Mixer", "Croissant"}) {
        auto all = findObject("Cafe")->allBelow<Movable>();
        auto found = std::ranges::find(all, name, [](auto& one) { return one->name(); });
        ASSERT_NE(found, all.end());
        Rect seen = boundsOf((*found)->object());
        for (float side : {-0.3f, 0.f, 0.3f})
            EXPECT_EQ(touchableAt(seen.middle() + Vec2{seen.size().x * side, 0}), &(*found)->object()) << name << " " << side;
    }
}

TEST_F(Town, AWheelTurnsAtATap) {
    for (auto [region, wheel] : {std::pair{"Fair", "PrizeWheel/Wheel"},
                                 {"Fair", "LuckyWheel/Wheel"},
                                 {"PaintGarage", "Warehouse/Wheel"},
                                 {"PaintGarage", "Jack/Plate/Handle"}}) {
        auto crank = findObject(region)->child(wheel)->get<Crank>();
        look(crank->position());
        game.wait(0.1f);
        game.tap(crank->position() + Vec2{0.4f, 0.4f});
        game.wait(0.5f);
        EXPECT_GT(std::abs(crank->turned()), 90) << wheel;
    }
    game.wait(3);
    EXPECT_TRUE(findObject("PaintGarage")->child("Warehouse/Inside")->get<Spot>()->isOpen) << "its wheel has wound up the door";
}

TEST_F(Town, AnHourOfARandomChildBreaksNothing) {
    seedRandom(7 + testing::GTEST_FLAG(random_seed));
    playAtRandom(3800, {"Charged"});  // rockets use batteries up
}

TEST(TownFiles, ASuddenEndTakesNoMoreThanTenSeconds) { playWithSuddenEnds("citygame", 8); }

TEST_F(Town, EverythingIsWhereTheChildLeftIt) {
    seedRandom(3);
    auto world = World::instance.get();
    game.wait(21);  // the world no longer keeps itself
    for (int visit = 0; visit < 50; visit++) {
        std::vector<std::pair<Ref<Movable>, std::pair<Ref<Spot>, Vec2>>> places;
        auto things = findAll<Movable>(true);
        std::erase_if(things, [](auto& one) { return one->template get<Spare>() || one->missed == Missed::fliesHome; });
        auto spots = findAll<Spot>();  // what stands on something that is not kept falls from there
        std::erase_if(spots, [](auto& one) {
            return one->object().wholeGroup() == "UI" || (one->holder() && one->holder()->template get<Spare>());
        });
        auto throwAbout = [&] {
            for (auto& one : things) {
                auto& spot = randomOf(spots);
                if (randomInt(0, 2) && spot->wants(*one))
                    one->putInto(*spot);
                else
                    one->lieAt({randomFloat(20, 50), randomFloat(-3.9f, -1.3f)});
            }
            game.wait(3);
        };
        throwAbout();
        for (auto& one : things) places.push_back({one, {one->spot(), one->position()}});
        world->keep();
        throwAbout();
        world->load();
        for (auto& [one, place] : places) {
            EXPECT_EQ(one->spot(), place.first)
                << one->object().path() << " was in " << (place.first ? place.first->object().path() : "none");
            float away = place.first ? 0 : distance(one->position(), place.second);
            EXPECT_LT(away, 0.01f) << one->name();
        }
        if (HasFailure()) break;
    }
}

TEST_F(Town, StaysAsItIsWhenTheChildLeavesAndComesBack) {
    thing("Teddy")->putInto(*findObject("SeatLeft")->get<Spot>());
    thing("Ball")->lieAt({30, -2});
    thing("Ball")->setOwnSize(0.5f);
    openScene("citygame");
    game.wait(1);
    EXPECT_EQ(thing("Teddy")->spot(), findObject("SeatLeft")->get<Spot>());
    EXPECT_FLOAT_EQ(thing("Ball")->position().x, 30);
    EXPECT_FLOAT_EQ(thing("Ball")->object().scale().x, 0.5f) << "whom magic has shrunk stays small";
}

/// Also if the child leaves while it has them in its hand, or while they fly.
TEST_F(Town, WhatFliesHomeIsThereAtTheNextVisit) {
    auto all = [] {
        std::map<std::string, Ref<Movable>> found;
        for (auto& one : findAll<Movable>())
            if (one->missed == Missed::fliesHome) found[one->name()] = one;
        return found;
    };
    std::map<std::string, Vec2> home;
    for (auto& [name, one] : all()) home[name] = one->position();
    EXPECT_GE(home.size(), 6u);
    for (bool isFlying : {false, true}) {
        for (auto& [name, one] : all()) {
            one->lift();
            one->object().setPosition(one->position() + Vec2{-6, 1.8f});
            if (isFlying) one->letGo();
        }
        game.wait(0.1f);
        openScene("citygame");
        game.wait(5);
        for (auto& [name, one] : all()) EXPECT_LT(distance(one->position(), home[name]), 0.01f) << name;
    }
}

TEST_F(Town, WhatWasMadeInPlayIsThereAgain) {
    auto seat = [] { return findObject("SeatLeft")->get<Spot>(); };
    auto all = [](Vec2 at) {
        std::vector<Ref<Movable>> found;
        for (auto& one : findAll<Movable>())
            if (distance(one->position(), at) < 0.01f) found.push_back(one);
        return found;
    };
    auto looks = copyAt(objectTemplate("world/made_person"), {27, -3})->get<MadePerson>();
    looks->changeRandom();
    auto record = looks->saveCharacter;
    auto person = looks->get<Movable>();
    person->putInto(*seat());
    game.wait(0.1f);
    auto hand = person->object().child("Hand")->get<Spot>();
    thing("Umbrella")->putInto(*hand);
    auto apple = copyAt(objectTemplate("world/food/apple"), {30, -2})->get<Movable>();
    apple->lieAt({30, -2});
    apple->setOwnSize(0.6f);
    size_t others = findAll<Movable>(true).size();
    for (int visit = 0; visit < 3; visit++) {
        openScene("citygame");
        game.wait(1);
        auto sitting = seat()->first();
        ASSERT_TRUE(sitting && sitting->get<MadePerson>()) << visit;
        EXPECT_EQ(sitting->get<MadePerson>()->saveCharacter, record);
        EXPECT_EQ(thing("Umbrella")->spot()->holder(), sitting);
        ASSERT_EQ(all({30, -2}).size(), 1u);
        EXPECT_FLOAT_EQ(all({30, -2})[0]->ownSize(), 0.6f);
        EXPECT_NEAR(static_cast<double>(findAll<Movable>(true).size()), static_cast<double>(others), 25) << "nothing multiplies";
    }
}

/// After some visits more lies about than is kept.
TEST_F(Town, WhoCameInPlayStaysAtHome) {
    auto attic = [] { return findObject("Cafe")->child("InAttic")->get<Spot>(); };
    copyAt(objectTemplate("town/fire_station/rubbish/raccoon"), {30, -2})->get<Movable>()->putInto(*attic());
    copyAt(objectTemplate("town/toys/robot"), {30, -2})
        ->get<Movable>()
        ->putInto(*thing("Bob")->object().child("Top")->get<Spot>());
    for (int i = 0; i < 100; i++) copyAt(objectTemplate("town/toys/duck"), {20 + 0.1f * static_cast<float>(i), -3});
    game.wait(0.1f);
    openScene("citygame");
    game.wait(1);
    ASSERT_TRUE(attic()->first());
    EXPECT_EQ(attic()->first()->name(), "Raccoon");
    EXPECT_EQ(thing("Bob")->load().size(), 1u) << "and what he has on his head";
    EXPECT_LT(std::ranges::count(findAll<Movable>(), "Duck", [](auto& one) { return one->name(); }), 90);
}

/// Trees and machines have left more than is kept.
TEST_F(Town, WhatAChildHasBuiltAndUnwrappedIsThereAgain) {
    auto make = [](const Ref<Object>& what, size_t mostAbout) { return Litter(mostAbout).make(what, {30, -2}); };
    make(objectTemplate("town/toys/doll"), 12)->lieAt({31, -3});
    constexpr int high = 7;
    auto top = thing("Drum");
    for (int i = 0; i < high; i++) {
        auto apple = make(objectTemplate("world/food/apple"), 4);
        i == 0 ? apple->lieAt({30, -3}) : apple->putInto(*top->object().child("Top")->get<Spot>());
        top = apple;
    }
    thing("Ball")->putInto(*top->object().child("Top")->get<Spot>());
    for (auto& food : freshFoods())
        for (int i = 0; i < 8; i++) make(food, 8)->lieAt({randomFloat(20, 40), -3.5f});
    game.wait(0.1f);
    openScene("citygame");
    game.wait(1);
    int below = 0;
    for (auto spot = thing("Ball")->spot(); spot; spot = spot->holder()->spot()) below++;
    EXPECT_EQ(below, high);
    EXPECT_EQ(std::ranges::count(findAll<Movable>(), "Doll", [](auto& one) { return one->name(); }), 1);
}

/// From region to region in the child's hand.
TEST_F(Town, TuvoSeesTheWholeTownAndComesHomeAsHeWas) {
    auto people = findAll<Person>();
    auto tuvo = *std::ranges::find(people, "tuvo", [](auto& one) { return one->template get<Figure>()->figureName(); });
    Vec2 home = tuvo->position();
    float size = tuvo->object().scale().x;
    size_t parts = tuvo->object().allBelow<Visual>(true).size();
    auto carryTo = [&](const char* region, const char* place) {
        auto spot = findObject(region)->child(place)->get<Spot>();
        look({spot->position().x, std::clamp(spot->position().y, 0.f, 5.f)});
        tuvo->lieAt({spot->position().x + 3, spot->position().y < 3 ? -3.f : 3.5f});
        game.wait(0.3f);
        game.drag(tuvo, spot->position() + Vec2{0, 0.6f});
        EXPECT_EQ(tuvo->spot(), spot) << region << " " << place;
        return spot;
    };
    carryTo("MainStreet", "Bench/SeatLeft");
    auto apple = copyAt(objectTemplate("world/food/apple"), tuvo->position() + Vec2{-2, -1.5f})->get<Movable>();
    game.wait(1);
    game.drag(apple, tuvo->middle());
    game.wait(3);
    EXPECT_FALSE(apple) << "he has eaten";
    carryTo("Fair", "Cups/Cup1/Seat");
    carryTo("ShowSquare", "Stage/Left");
    EXPECT_TRUE(tuvo->get<Animator>()->state().starts_with("idle_singing"));
    findObject("ShowSquare")->child("MagicHouse/Curtain")->get<Shutter>()->setOpen(true);
    for (bool isSmall : {true, false}) {
        carryTo("ShowSquare", "MagicHouse/Room");
        game.wait(4);
        EXPECT_EQ(tuvo->ownSize() < size - 0.1f, isSmall);
    }
    carryTo("Fields", "Jetty/Place");
    EXPECT_EQ(tuvo->posture(), "sitHold") << "he fishes";
    auto helicopter = findObject("Airport")->child("Helicopter");
    carryTo("Airport", "Helicopter/Seat");
    Vec2 ground = tuvo->position();
    game.press(helicopter);
    game.moveTo(helicopter->position() + Vec2{-2, 3});
    EXPECT_GT(tuvo->position().y, ground.y + 1) << "he flies";
    game.lift();
    game.wait(3);
    tuvo->putInto(*findObject("Airport")->child("Luggage/Tray1")->get<Spot>());
    game.waitFor([] { return std::ranges::any_of(findAll<Figure>(), [](auto& one) { return one->figureName() == "skeleton"; }); },
                 20);
    carryTo("SpaceCentre", "SpaceHouse/Pivot/Place");
    tuvo->lieAt(home);
    game.wait(1);
    EXPECT_FLOAT_EQ(tuvo->object().scale().x, size);
    EXPECT_EQ(tuvo->object().allBelow<Visual>(true).size(), parts) << "without a helmet";
}

/// Also on a tablet, and not below the buttons at the edges.
TEST_F(Town, EachDoorOpensBeforeWhatItsPictureShows) {
    std::multimap<std::string, Vec2> seen;
    for (auto [area, region, thing] : {std::tuple{"fireStation", "FireStation", "Engine"},
                                       {"seabeach", "Beach", "Shade1"},
                                       {"seabeach", "Beach", "Shade2"},
                                       {"airport", "Airport", "Plane"},
                                       {"farm", "Fields", "Field"}})
        seen.emplace(area, findObject(region)->child(thing)->position());
    for (auto& start : findFirst<WorldCamera>()->starts) {
        auto [from, to] = seen.equal_range(start.area);
        if (from == to) continue;
        EXPECT_TRUE(std::any_of(from, to, [&](auto& one) { return std::abs(one.second.x - start.at.x) < 5; }))
            << start.area << " at " << start.at.x;
    }
}

/// Wherever the child looks in a region that is built, something can be carried off, and something answers a tap.
TEST_F(Town, EveryScreenHasSomethingToDo) {
    game.wait(3);
    auto things = findAll<Movable>();
    auto props = findAll<Tappable>();
    for (float x = 6.7f; x < 215; x += 6.5f)
        for (float y : {0.f, 5.f}) {
            look({x, y});
            Rect view = mainCamera()->view();
            auto isHere = [&](auto& one) {
                auto collider = one->template get<Collider>();
                return collider && collider->bounds().meets(view) && one->object().wholeGroup() != "UI";
            };
            auto stands = [&](auto& one) { return std::abs(one->position().x - x) < 6; };
            if (std::ranges::none_of(findAll<Stands>(), stands)) continue;  // still to be built
            EXPECT_TRUE(std::ranges::any_of(things, isHere)) << "nothing to carry at " << x << " " << y;
            EXPECT_TRUE(std::ranges::any_of(props, isHere)) << "nothing to tap at " << x << " " << y;
        }
}

/// Nothing falls behind a house, a machine or somebody, where the finger would not reach it.
TEST_F(Town, WhatFallsCanBeTakenUpAgain) {
    game.wait(3);
    for (float height : {9.f, 2.f, -1.3f})
        for (float x = 3; x < 220; x += 1.9f) {
            auto carrot = copyAt(objectTemplate("world/food/carrot"), {x, height})->get<Movable>();
            carrot->letGo();
            game.wait(2.5f);
            if (!carrot) continue;  // a stream has it
            look({std::clamp(x, 7.f, 214.f), carrot->position().y > 2 ? 5.f : 0.f});
            game.wait(0.05f);
            Rect area = carrot->get<Collider>()->bounds();
            bool isReached = false;
            for (int i = 0; i < 81 && !isReached; i++) {
                Vec2 share{(i % 9 + 0.5f) / 9, (i / 9 + 0.5f) / 9};
                isReached = touchableAt(area.min + area.size() * share) == &carrot->object();
            }
            EXPECT_TRUE(isReached) << "from " << x << " " << height << " to " << carrot->position().x << " "
                                   << carrot->position().y;
            carrot->destroy();
        }
}

/// Whatever happens to it in the middle of its work.
TEST_F(Town, EachMachineTakesTheNextThing) {
    struct Case {
        const char *machine, *takes, *door = nullptr;
    };
    auto world = World::instance.get();
    game.wait(1);
    for (Case one : {Case{"MainStreet/Bakery/Oven/Inside", "world/food/carrot", "MainStreet/Bakery/Oven/Hatch"},
                     {"Fair/IceCreams/Inside", "world/food/carrot", "Fair/IceCreams/Hatch"},
                     {"Fair/Tickets/Mouth", "town/coin"},
                     {"Fair/Slide/Start/Sled", "world/person"},
                     {"Fair/DunkTank/Platform/Seat", "world/person"},
                     {"Fair/Trampoline/Top/Jumper", "world/person"},
                     {"Fair/Circus/Seal/Nose/Toss", "town/toys/duck"},
                     {"ShowSquare/MagicHouse/Room", "world/person", "ShowSquare/MagicHouse/Curtain"},
                     {"ShowSquare/Hat/Inside", "town/toys/duck"},
                     {"FireStation/Mailbox", "town/fire_station/letters/star"},
                     {"FireStation/Bin", "world/food/carrot"}}) {
        std::string path = one.machine, region = path.substr(0, path.find('/'));
        auto below = [&](std::string name) { return findObject(region)->child(name.substr(region.size() + 1)); };
        auto spot = below(path)->get<Spot>();
        auto next = [&] { return copyAt(objectTemplate(one.takes), {spot->position().x, -3.8f})->get<Movable>(); };
        auto isReady = [&](const Movable& thing) {
            if (one.door) below(one.door)->get<Shutter>()->setOpen(true);
            return spot->wants(thing);
        };
        for (std::string what : {"robbed", "saved", "put aside"}) {
            auto thing = next();
            game.wait(0.1f);
            int seconds = 0;
            for (; seconds < 30 && !isReady(*thing); seconds++) game.wait(1);
            ASSERT_LT(seconds, 30) << path << " before it is " << what;
            thing->putInto(*spot);
            game.wait(0.7f);
            if (what == "robbed" && thing)
                thing->destroy();
            else if (what == "saved") {
                world->keep();
                world->load();
            } else if (what == "put aside") {
                putAside("");
                game.wait(5);
                takeBack("");
            }
            thing = next();
            game.wait(0.1f);
            for (seconds = 0; seconds < 30 && !isReady(*thing); seconds++) game.wait(1);
            EXPECT_LT(seconds, 30) << path << " after it was " << what;
            thing->destroy();
        }
    }
}

TEST_F(Town, WhoSitsSomewhereCanBeTakenUpAgain) { takeEverybodyOut(); }
TEST_F(Town, ThrowsNobodyOutOfSightOrIntoTheWay) { throwEverybodyOut("Octopus/Beam/Left"); }

TEST_F(Town, GivesBackWhateverAChildPutsAway) { takeAllThatIsSeen(150); }

TEST_F(Town, NobodyStandsBeforeAPlace) { letGoOverEachPlace(); }
TEST_F(Town, TheViewIsPushedFromAnywhere) { pushTheViewFromEachDoor(); }

TEST_F(Town, AThingAnswersATapWithItsOwnSound) {
    look({27, 0});
    game.wait(1);
    game.tap(thing("Drum")->middle());
    EXPECT_FALSE(isHeard("squeak"));
    game.waitFor([&] { return isHeard("drums-45"); }, 1);
}

TEST_F(Town, ACarStartsAndThenRunsAsLongAsItIsHeld) {
    auto car = findObject("MainStreet")->child("Car");
    look(car->position() + Vec2{0, 3});
    game.wait(1);
    game.press(car);
    game.wait(0.5f);
    EXPECT_TRUE(isHeard("engine-starts") && !isHeard("engine"));
    game.wait(0.8f);
    EXPECT_TRUE(isHeard("engine") && !isHeard("engine-starts"));
    game.lift();
    game.tap(car);
    EXPECT_TRUE(isHeard("horn") && car->sway() != Object::Sway{}) << "who has a face answers";
    game.wait(1.5f);
    EXPECT_FALSE(isHeard("engine") || isHeard("engine-starts"));
}

TEST_F(Town, APileTakesWhatFallsOnItUntilItIsTooHigh) {
    look({27, 0});
    auto ball = [&](Vec2 at) {
        auto one = copyAt(objectTemplate("town/toys/ball"), at)->get<Movable>();
        one->setOwnSize(0.35f);
        return one;
    };
    auto top = ball({30, -2.6f});
    top->lieAt({30, -2.6f});
    auto letFall = [&] {
        auto one = ball(top->position() + Vec2{0, 1.2f});
        one->letGo();
        game.wait(2);
        return one;
    };
    EXPECT_FALSE(letFall()->spot()) << "one thing alone is no pile";
    for (int height = 2; height <= Top::highest; height++) {
        auto next = ball({30, 3});
        height == 2 ? next->putInto(*top->spots()[0]) : next->letGo();
        game.wait(1.5f);
        ASSERT_TRUE(next->spot()) << height;
        EXPECT_EQ(next->spot()->holder(), top);
        top = next;
    }
    auto last = ball({28, -3});
    game.wait(0.1f);
    game.drag(last, top->middle());
    game.wait(2);
    EXPECT_FALSE(last->spot());
    EXPECT_GT(std::abs(last->position().x - 30), 0.7f) << "it tumbles down beside the pile";
}

TEST_F(Town, BrothersAndSistersCarryThingsAtOnce) {
    game.wait(1);
    auto drum = thing("Drum"), ball = thing("Ball");
    auto screen = [](const Ref<Movable>& one) { return mainCamera()->toScreen(one->middle()); };
    int finger = 0;
    for (auto& one : {drum, ball}) {
        Vec2 at = screen(one);
        input::fingerDown(finger, at);
        game.wait(0.05f);
        input::fingerMoved(finger++, at + Vec2{0, 250});
        game.wait(0.1f);
    }
    EXPECT_TRUE(drum->isCarried() && ball->isCarried());
    input::fingerUp(0);
    game.wait(2);
    EXPECT_TRUE(!drum->isCarried() && ball->isCarried());
    float view = mainCamera()->position().x;
    input::fingerMoved(1, {screenWidth() - 20, 500});
    game.wait(1);
    EXPECT_GT(mainCamera()->position().x, view + 1) << "at the edge it takes the view along";
    input::fingerUp(1);
}

/// The plane takes off under one finger, while another one rests on its pilot.
TEST_F(Town, WhatIsShutInStaysThereUnderAFingerThatWasThereBefore) {
    game.wait(3);
    auto apple = findObject("Branch1")->get<Spot>()->first();
    auto seat = apple->spot();
    game.press(apple);
    seat->open(false);
    game.moveTo(apple->middle() + Vec2{1, 1});
    game.lift();
    EXPECT_EQ(apple->spot(), seat);
}

TEST_F(Town, OneDrivesAndAnotherTakesTheDriverOut) {
    auto car = findObject("MainStreet")->child("Car");
    look(car->position());
    auto who = copyAt(objectTemplate("world/person"), car->position())->get<Movable>();
    who->putInto(*car->getBelow<Spot>());
    game.wait(1);
    Vec2 head = who->get<Figure>()->point("face");
    game.press(car);
    input::fingerDown(1, mainCamera()->toScreen(head));
    game.wait(0.05f);
    input::fingerMoved(1, mainCamera()->toScreen(head + Vec2{0, 1.5f}));
    game.wait(0.05f);
    EXPECT_TRUE(who->isCarried());
    float place = car->position().x;
    game.moveTo(car->position() + Vec2{2, 0});
    EXPECT_GT(std::abs(car->position().x - place), 0.5f) << "and the car still follows its own finger";
    input::fingerUp(1);
    game.lift();
}

/// Its foot is then in the grass before the street.
TEST_F(Town, WhoIsLetGoAtTheLowerEdgeStaysThere) {
    auto drum = findObject("Drum")->get<Movable>();
    look({27, 0});
    game.drag(drum, Vec2{30.3f, -4.6f});
    game.wait(2);
    EXPECT_LT(drum->position().y, -3.9f);
}

/// The hand hides their feet. Who comes to stand before the bird hops aside, but not off the roof.
TEST_F(Town, WhoeverIsPutOnARoofStaysThere) {
    auto station = findObject("Station");
    Rect roof = station->child("Roof")->get<Collider>()->bounds();
    float bird = station->child("Perch")->position().x;
    look({station->position().x, roof.max.y});
    for (Vec2 feet : {Vec2{roof.min.x + 1, roof.max.y - 0.5f}, {bird, roof.max.y + 0.3f}}) {
        auto guest = copyAt(objectTemplate("world/person"), station->position() + Vec2{0, 4})->get<Movable>();
        game.wait(0.05f);
        game.drag(guest, feet + guest->middle() - guest->position());
        game.wait(3);
        EXPECT_FLOAT_EQ(guest->position().y, roof.max.y);
    }
}

/// A place that takes only one kind of thing has such a thing near.
TEST_F(Town, WhatAPlaceTakesIsNear) {
    game.wait(3);
    auto things = findAll<Movable>(true);
    for (auto& spot : findAll<Spot>()) {
        if (spot->takes.isEmpty() || spot->holder() || spot->name() == "Slot") continue;  // the machine prints its tickets
        auto isMet = [&](auto& one) {
            return spot->takes.has(one->object()) && std::abs(one->position().x - spot->position().x) < 16;
        };
        EXPECT_TRUE(std::ranges::any_of(things, isMet)) << spot->object().path();
    }
}

/// They counted twins by their order, and kept neither size nor turn.
TEST(TownFiles, OfOlderVersionsAreUnderstood) {
    Play game("citygame", [] {
        Json place = {{"playerPosition", {{"x", 31}, {"y", -2}}}, {"parentObject", {{"instanceID", 0}}}};
        JSONDataService::saveData(dataFolder() / "town.json", {{"-2082877228", {{"CityGame.CitySaveableObject", place}}}}, false);
    });
    game.wait(1);
    EXPECT_LT(distance(findObject("Ball")->position(), Vec2{31, -2}), 0.01f);
}

TEST_F(Town, ItsOwnMusicComesBackWhereATuneIsNotHeard) {
    std::string heard;
    mixer.setListener([&](auto& clip) {
        if (clip.name() == "party" || clip.name() == "calm") heard = clip.name();
    });
    auto world = World::instance.get();
    world->music = "calm";
    auto radio = createObject("Radio");
    radio->setPosition(mainCamera()->position());
    world->playTune("party", radio);
    game.wait(0.1f);
    EXPECT_TRUE(heard == "party" && !mixer.music().isPlaying());
    radio->setPosition(mainCamera()->position() + Vec2{60, 0});
    game.wait(0.1f);
    EXPECT_EQ(heard, "calm");
    mixer.setListener({});
}

/// It holds the tablet; the other hand pushes the view on.
TEST_F(Town, AThumbTakesNothingAlongThatItRestsOn) {
    auto street = findObject("MainStreet");
    for (auto& thing : {street->child("Car"), findObject("Teddy")}) {
        Vec2 hold = thing->get<Collider>()->bounds().middle();
        look({hold.x + mainCamera()->view().size().x / 2 - 0.3f, 0});
        game.wait(0.1f);
        ASSERT_EQ(touchableAt(hold), thing);
        Vec2 place = thing->position();
        Vec2 thumb = mainCamera()->toScreen(hold);
        input::fingerDown(1, thumb);
        game.wait(0.1f);
        float from = mainCamera()->position().x;
        game.drag(mainCamera()->position() + Vec2{3, 4.4f}, mainCamera()->position() + Vec2{0, 4.4f});
        EXPECT_GT(mainCamera()->position().x, from + 1);
        from = mainCamera()->position().x;
        input::fingerMoved(1, thumb + Vec2{15, 0});  // no hand keeps quite still
        game.wait(2);
        EXPECT_LT(distance(thing->position(), place), 0.2f) << thing->name;
        EXPECT_FLOAT_EQ(mainCamera()->position().x, from) << "and the view stays where the child wants it";
        input::fingerUp(1);
        game.wait(0.1f);
    }
}
