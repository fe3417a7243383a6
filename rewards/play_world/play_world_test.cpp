#include "rewards/play_world/play_world.h"

#include <nlohmann/json.hpp>

#include "core/drag/beside_buttons.h"
#include "core/drag/corner_play.h"
#include "core/scene_state/json_data_service.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/files.h"
#include "engine/original.h"
#include "rewards/play_world/drawer/drawer.h"
#include "rewards/play_world/drawer/dustbin.h"
#include "world/creature.h"
#include "world/grower.h"
#include "world/region_play.h"

using namespace play_world;

namespace {

struct DollsHouse : InWorld {
    DollsHouse() : InWorld("PlayWorld") { game.wait(1); }
    Ref<Object> thing(const char* room, const char* path) const { return findObject(room)->child(path); }
    void lookAt(const Ref<Object>& at, float y = 0) {
        look({at->position().x, y});
        game.wait(0.1f);
    }
    /// At one of its lists.
    Ref<Drawer> openDrawer(int list) {
        auto drawer = findFirst<Drawer>();
        game.tap(drawer->tray->child("Handle"));
        game.wait(0.7f);
        game.tap(drawer->tabs[list]);
        game.wait(0.5f);
        return drawer;
    }
    void throwAway(const Ref<Movable>& thing) {
        game.press(thing->position() + Vec2{0, 0.4f});
        game.moveTo(findFirst<Dustbin>()->get<Collider>()->bounds().middle());
        game.wait(0.4f);
        game.lift();
        game.wait(1.5f);
    }
    /// Pulls a thing out of the drawer, to that place.
    Ref<Movable> pull(int list, const std::string& name, Vec2 to) {
        auto drawer = openDrawer(list);
        for (auto& giver : drawer->lists[list]->allBelow<Giver>()) {
            if (giver->gives[0]->name.find(name) == std::string::npos) continue;
            game.press(giver->position());
            for (int i = 1; i <= 10; i++) game.moveTo(mix(giver->position(), to, i / 10.f));
            auto thing = draggedObject() ? draggedObject()->get<Movable>() : nullptr;
            game.wait(0.3f);
            game.moveTo(to);
            game.lift();
            game.wait(0.5f);
            return thing;
        }
        return nullptr;
    }
};

}  // namespace

TEST_F(DollsHouse, TheGuestWhoWasMissingIsStillThereAtTheNextVisit) {
    auto chair = thing("LivingRoom", "EmptyChair");
    lookAt(chair);
    auto guest = pull(2, "Dara", chair->position() + Vec2{0, 1.6f});
    ASSERT_TRUE(guest);
    EXPECT_FALSE(findFirst<Drawer>()->isOpen()) << "it makes room for what was pulled out";
    EXPECT_EQ(guest->spot(), chair->child("Seat")->get<Spot>());
    auto mia = thing("LivingRoom", "ChairLeft/Seat/Mia")->get<Animator>();
    game.waitFor([&] { return mia->state().find("happy") != std::string::npos; }, 2);
    game.drag(thing("LivingRoom", "Cup")->get<Movable>()->middle(), guest->middle());
    auto glasses = pull(1, "Sunglasses", guest->get<Figure>()->point("face") + Vec2{0, 0.5f});
    ASSERT_TRUE(glasses);
    EXPECT_EQ(guest->load().size(), 2u) << "a cup and sunglasses";

    openScene("PlayWorld");
    game.wait(6);
    auto back = findObject("EmptyChair")->child("Seat")->get<Spot>()->first();
    ASSERT_TRUE(back);
    EXPECT_EQ(back->get<Figure>()->figureName(), "dara");
    EXPECT_EQ(back->load().size(), 2u);
}

TEST_F(DollsHouse, WhatNobodyHasTouchedIsWhereItWasAndAsLargeAtTheNextVisit) {
    constexpr float untilAllHaveSettled = 4;
    auto all = [] {
        std::map<int, std::pair<Vec2, float>> things;
        for (auto& one : findAll<Movable>())
            things[ObjectFinder::instance().idOf(&one->object())] = {one->position(), std::abs(one->object().scale().y)};
        return things;
    };
    auto before = all();
    openScene("PlayWorld");
    game.wait(6);
    for (auto room : {"LivingRoom", "KitchenAndBath", "DollsBedroom", "DollsGarden"}) {
        look(findObject(room)->position());
        game.wait(untilAllHaveSettled);
    }
    auto after = all();
    EXPECT_EQ(after.size(), before.size());
    for (auto& [id, was] : before) {
        auto thing = ObjectFinder::instance().objectWith(id);
        ASSERT_TRUE(thing);
        EXPECT_LT(distance(after[id].first, was.first), 0.1f) << thing->name;
        EXPECT_NEAR(after[id].second, was.second, 0.01f) << thing->name;
    }
}

TEST_F(DollsHouse, WhoWasTakenOutOfBedIsStillAwakeAtTheNextVisit) {
    auto bear = thing("DollsBedroom", "Bed/Place/Sleeper");
    auto sleeps = [&] { return bear->get<Animator>()->state().find("sleep") != std::string::npos; };
    int id = ObjectFinder::instance().idOf(bear);
    EXPECT_TRUE(sleeps());
    for (auto place : {Ref<Spot>(), thing("DollsBedroom", "Armchair/Seat")->get<Spot>()}) {
        place ? bear->get<Movable>()->putInto(*place) : bear->get<Movable>()->lieAt({34, -3.5f});
        openScene("PlayWorld");
        game.wait(6);
        bear = ObjectFinder::instance().objectWith(id);
        EXPECT_FALSE(sleeps()) << (place ? "in the armchair" : "on the floor");
    }
}

TEST_F(DollsHouse, WhatIsLetGoAtTheEdgeWhileTheViewMovesOnStaysInView) {
    look({45, 0});
    auto cup = copyAt(objectTemplate("rewards/play_world/things/cup"), Vec2{45, -3.5f})->get<Movable>();
    game.wait(0.1f);
    Vec2 edge{screenWidth() - 60, 900};
    float before = mainCamera()->position().x;
    game.press(cup);
    for (int i = 0; i < 60; i++) game.moveTo(mainCamera()->toWorld(edge));
    EXPECT_GT(mainCamera()->position().x, before + 2);
    float place = cup->middle().x;
    game.lift();
    game.wait(2);
    EXPECT_NEAR(cup->middle().x, place, 0.1f) << "it was not thrown";
}

/// What it gave meanwhile would lie in a room that the view has left.
TEST(DollsHouseOpening, TheDrawerComesWhenTheHouseHasBeenShown) {
    Play game("PlayWorld");
    auto isHandleSeen = [] {
        auto handle = findFirst<Drawer>()->tray->child("Handle")->get<Collider>();
        return mainCamera()->view().holds(handle->bounds().min);
    };
    for (int i = 0; i < 30; i++) {
        game.wait(0.1f);
        ASSERT_FALSE(isHandleSeen());
    }
    game.wait(3);
    EXPECT_TRUE(isHandleSeen());
}

TEST(DollsHouseFile, ASuddenEndTakesNoMoreThanTenSeconds) { playWithSuddenEnds("PlayWorld", 8); }

TEST_F(DollsHouse, WhatLiesBeforeOthersDoesSoAtTheNextVisit) {
    const char* row[] = {"PartyHat", "Teddy", "Egg", "Cup", "Duck"};
    for (auto name : row) findObject(name)->get<Movable>()->lieAt({-1, -3.6f});
    openScene("PlayWorld");
    game.wait(6);
    std::vector<int> places;
    for (auto name : row) places.push_back(findObject(name)->index());
    EXPECT_TRUE(std::ranges::is_sorted(places));
}

TEST_F(DollsHouse, TheBinTakesWhatItMakesSmallAndNothingElse) {
    auto present = thing("LivingRoom", "Present")->get<Movable>();
    lookAt(thing("LivingRoom", "EmptyChair"));
    auto bin = findFirst<Dustbin>();
    Vec2 mouth = bin->get<Collider>()->bounds().middle();
    game.press(present->middle());
    game.moveTo(mouth + Vec2{1.5f, 0});
    game.wait(0.5f);
    EXPECT_NEAR(present->object().localScale().x, 1.2f * present->ownSize(), 0.01f);
    game.lift();
    game.wait(2);
    ASSERT_TRUE(present) << "it was let go beside the bin";
    game.press(present->middle());
    game.moveTo(mouth);
    game.wait(0.5f);
    EXPECT_NEAR(present->object().localScale().x, 0.5f * present->ownSize(), 0.01f);
    game.lift();
    game.wait(1.5f);
    EXPECT_FALSE(present);

    openScene("PlayWorld");
    game.wait(6);
    EXPECT_TRUE(findObject("PartyHat"));
    EXPECT_FALSE(findObject("Present")) << "it does not come back";
}

TEST_F(DollsHouse, NobodyBehindTheBinTakesWhatIsMeantForIt) {
    Vec2 mouth = findFirst<Dustbin>()->get<Collider>()->bounds().middle();
    copyAt(objectTemplate("rewards/play_world/things/friend"), mouth)->get<Movable>()->lieAt(mouth - Vec2{0, 1.7f});
    auto cup = thing("LivingRoom", "Cup")->get<Movable>();
    game.drag(cup, mouth);
    game.wait(1.5f);
    EXPECT_FALSE(cup);
}

TEST_F(DollsHouse, WhatHangsWhereTheBinComesDownIsNotThrownAwayByANudge) {
    Vec2 place = findFirst<Dustbin>()->get<Collider>()->bounds().middle();
    for (auto what : {"picture", "bunting"}) {
        auto thing = copyAt(objectTemplate("rewards/play_world/things/" + std::string(what)), place)->get<Movable>();
        auto wall = this->thing("LivingRoom", "Wall")->get<Spot>();
        wall->wants(*thing) ? thing->putInto(*wall) : thing->letGo();
        game.wait(1);
        auto spot = thing->spot();
        game.press(thing->middle());
        game.moveTo(thing->middle() + Vec2{0.3f, 0});
        game.wait(0.6f);
        game.lift();
        game.wait(1.5f);
        ASSERT_TRUE(thing) << what;
        EXPECT_EQ(thing->spot(), spot) << what;
    }
}

TEST_F(DollsHouse, OnlyWhatTheDrawerHasIsGoneForGood) {
    lookAt(thing("LivingRoom", "EmptyChair"));
    auto find = [](const std::string& name) -> Ref<Movable> {
        for (auto& one : findAll<Movable>(true))
            if (one->name() == name && !one->isMadeInPlay()) return one;
        return nullptr;
    };
    const char* irreplaceable[] = {"Sleeper", "Duck", "Corn", "Egg", "Cookies", "Juice", "EmptyChair", "Ben"};
    for (auto name : irreplaceable) {
        auto one = find(name);
        one->lieAt({4.3f, -3.6f});
        throwAway(one);
        EXPECT_FALSE(one) << name;
    }
    for (auto name : {"Table", "ChairMiddle"}) throwAway(find(name));

    for (int visit = 0; visit < 2; visit++) {
        openScene("PlayWorld");
        game.wait(6);
        for (auto name : irreplaceable) EXPECT_TRUE(find(name)) << name;
        EXPECT_FALSE(find("Table") || find("ChairMiddle"));
        EXPECT_FALSE(find("Juice")->spot()) << "it fell off the table";
    }
    lookAt(findObject("EmptyChair"));
    auto thought = findFirst<GuestThought>();
    ASSERT_TRUE(thought);
    EXPECT_GT(thought->object().localScale().x, 0.5f) << "a guest is missing";
}

TEST_F(DollsHouse, AChairHoldsEverybody) {
    auto chair = thing("LivingRoom", "EmptyChair");
    lookAt(chair);
    for (const char* who : {"Dara", "Mia", "Ben"}) ASSERT_TRUE(pull(2, who, chair->position() + Vec2{0, 1.6f})) << who;
    auto guests = chair->get<Movable>()->load();
    ASSERT_EQ(guests.size(), 3u);
    for (auto& one : guests)
        for (auto& other : guests)
            EXPECT_TRUE(one == other || std::abs(one->position().x - other->position().x) > 0.6f) << "one of them is hidden";
}

TEST_F(DollsHouse, FriendsSitInBothHalvesOfTheSofa) {
    auto sofa = thing("LivingRoom", "Sofa");
    look({sofa->position().x + 2, 0});
    game.wait(0.1f);
    for (auto [who, aside] : {std::pair("ChairLeft/Seat/Mia", 1.f), {"ChairMiddle/Seat/Ben", -1.f}}) {
        auto guest = thing("LivingRoom", who)->get<Movable>();
        game.drag(guest, sofa->position() + Vec2{aside, 2.3f});
        EXPECT_NEAR(guest->position().x, sofa->position().x + aside, 0.3f) << who;
    }
}

TEST_F(DollsHouse, FurnitureTakesWhatComesBeforeWhatStandsOnIt) {
    auto table = thing("LivingRoom", "Table/Top")->get<Spot>();
    auto present = thing("LivingRoom", "Present")->get<Movable>(),
         ben = thing("LivingRoom", "ChairMiddle/Seat/Ben")->get<Movable>();
    auto chair = ben->spot();
    lookAt(thing("LivingRoom", "Table"));
    game.drag(present, table->position() + Vec2{1, 0.6f});
    EXPECT_EQ(present->spot(), table) << "not on the cupcake";
    for (float up : {0.7f, -0.5f}) {
        game.drag(ben, ben->middle() + Vec2{0, up});
        EXPECT_EQ(ben->spot(), chair) << "not on the cake, " << up;
    }
}

TEST_F(DollsHouse, APresentOnTheEmptyChairIsNoGuest) {
    thing("LivingRoom", "Present")->get<Movable>()->putInto(*thing("LivingRoom", "EmptyChair/Seat")->get<Spot>());
    game.wait(1);
    EXPECT_GT(findFirst<GuestThought>()->object().localScale().x, 0.5f);
}

TEST_F(DollsHouse, TheCakeIsPushedAlongTheTableAndNotOntoAGuest) {
    auto top = thing("LivingRoom", "Table/Top")->get<Spot>();
    auto cake = top->object().child("Cake")->get<Movable>();
    lookAt(thing("LivingRoom", "Table"));
    for (float way : {0.6f, -1.2f}) {
        game.drag(cake, cake->middle() + Vec2{way, 0});
        EXPECT_EQ(cake->spot(), top) << way;
    }
}

TEST_F(DollsHouse, AFriendForWhomAPileIsTooHighStandsBesideIt) {
    look({55, 0});
    Vec2 place{57, -3.4f};
    std::vector<Ref<Movable>> pile;
    for (int i = 0; i < 4; i++) {
        auto one = copyAt(objectTemplate("rewards/play_world/things/friend"), Vec2{54, -3.6f})->get<Movable>();
        game.wait(0.1f);
        game.drag(one, pile.empty() ? place : pile.back()->middle());
        game.wait(2);
        pile.push_back(one);
    }
    EXPECT_EQ(pile[0]->height(), 3);
    EXPECT_TRUE(mainCamera()->view().holds(pile[3]->middle())) << "nobody would see it on top";
}

TEST_F(DollsHouse, WhoSitsOnWhatIsThrownAwayGetsOff) {
    auto chair = thing("LivingRoom", "ChairLeft")->get<Movable>();
    auto mia = chair->load().at(0);
    lookAt(thing("LivingRoom", "Table"));
    game.press(chair->position() + Vec2{0, 0.3f});
    game.moveTo(findFirst<Dustbin>()->get<Collider>()->bounds().middle());
    game.wait(0.4f);
    game.lift();
    game.wait(2);
    EXPECT_FALSE(chair);
    ASSERT_TRUE(mia);
    EXPECT_FALSE(mia->spot());
}

TEST_F(DollsHouse, EverythingInTheDrawerFindsAPlace) {
    look({-1, 0});
    for (auto list : Catalogue::lists()) {
        EXPECT_GE(list->size(), 16u);
        for (auto& entry : *list) {
            auto thing = copyAt(entry.thing, Vec2{-8.5f, 1})->get<Movable>();
            ASSERT_TRUE(thing) << entry.thing->name;
            thing->letGo();
            game.wait(thing->missed == Missed::rises ? 6 : 1.5f);
            EXPECT_FALSE(thing->isFalling()) << entry.thing->name;
            EXPECT_GE(thing->get<Collider>()->bounds().size().x, 1.2f) << entry.thing->name;
            thing->destroy();
            game.wait(0.05f);
        }
    }
}

TEST_F(DollsHouse, AllThatTheChildTakesOutStays) {
    constexpr int many = 30;
    auto count = [] { return std::ranges::count(findAll<Movable>(), "Cup", [](auto& one) { return one->name(); }); };
    auto drawer = findFirst<Drawer>();
    lookAt(thing("LivingRoom", "Table"));
    game.tap(drawer->tray->child("Handle"));
    game.wait(0.7f);
    game.tap(drawer->tabs[1]);
    auto card = drawer->lists[1]->allBelow<Giver>().back();  // of cups
    auto before = count();
    for (int i = 0; i < many; i++) {
        look({i % 2 ? 30.f : 0.f, 0});
        game.wait(1.6f);
        card->give();
    }
    game.wait(2);
    EXPECT_EQ(count(), before + many);
    openScene("PlayWorld");
    game.wait(6);
    EXPECT_EQ(count(), before + many);
}

/// Other versions of the app read it, and houses from before it had this form still open.
TEST_F(DollsHouse, TheFileListsWhatCameOutOfTheDrawer) {
    auto make = [](const char* what) { return copyAt(objectTemplate(what), {-8, -3})->get<Movable>(); };
    auto table = make("rewards/play_world/things/table"), robot = make("rewards/play_world/things/robot");
    table->lieAt({-7, -3});
    robot->lieAt({-6.5f, -1});
    robot->putInto(*table->object().child("Top")->get<Spot>());
    Vec2 place = robot->position();
    auto file = dataFolder() / "play_world.json";
    auto expectAllBack = [&] {
        openScene("PlayWorld");
        game.wait(6);
        auto all = findAll<Movable>();
        auto back = std::ranges::find(all, "Robot", [](auto& one) { return one->name(); });
        ASSERT_NE(back, all.end());
        EXPECT_LT(distance((*back)->position(), place), 0.01f);
        EXPECT_TRUE((*back)->spot() && (*back)->spot()->holder()->isMadeInPlay());
    };
    expectAllBack();

    World::instance->keep();
    Json state = JSONDataService::loadData(file, false), layout;
    std::string house;
    for (auto& [id, entry] : state.items())
        if (entry.contains("DaraReward.SpawnableObjectsManager")) {
            house = id;
            layout = entry["DaraReward.SpawnableObjectsManager"]["collection"];
        }
    ASSERT_EQ(layout.size(), 1u);
    EXPECT_EQ(layout[0]["categoryType"], 0);
    EXPECT_EQ(layout[0]["prefabID"], 3);
    EXPECT_EQ(layout[0]["parentObject"]["instanceID"], 0);
    EXPECT_NEAR(layout[0]["localPosition"]["x"], -7, 0.01f);
    EXPECT_FALSE(layout[0]["sortingGroupData"]["sortingLayerName"].get<std::string>().empty());
    ASSERT_EQ(layout[0]["children"].size(), 1u);
    EXPECT_EQ(layout[0]["children"][0]["categoryType"], 1);

    // As it was written before, thing by thing.
    for (Json thing : {layout[0], layout[0]["children"][0]}) {
        bool isHeld = thing["categoryType"] == 1;
        thing["playerPosition"] = {{"x", isHeld ? place.x : -7}, {"y", isHeld ? place.y : -3}};
        for (auto later : {"localPosition", "categoryType", "prefabID", "sortingGroupData", "children"}) thing.erase(later);
        state[std::to_string(thing["id"].get<int>())]["CityGame.CitySaveableObject"] = thing;
    }
    state.erase(house);
    openScene("ToyStore");
    game.wait(1);
    JSONDataService::saveData(file, state, false);
    expectAllBack();
}

/// An older version of the app does not lose what a newer one has made.
TEST_F(DollsHouse, WhatTheDrawerNoLongerHasIsKeptInTheFile) {
    auto count = [] { return std::ranges::count(findAll<Movable>(), "Robot", [](auto& one) { return one->name(); }); };
    auto rename = [&](const std::string& from, const std::string& to) {
        std::string text = JSONDataService::loadData(dataFolder() / "play_world.json", false).dump();
        size_t at = text.find(from);
        ASSERT_NE(at, text.npos) << from;
        JSONDataService::saveData(dataFolder() / "play_world.json", Json::parse(text.replace(at, from.size(), to)), false);
    };
    auto robot = copyAt(objectTemplate("rewards/play_world/things/robot"), {-8, -3})->get<Movable>();
    robot->lieAt({-8, -3});
    game.wait(21);  // fingers have rested for so long that the world is not kept by itself
    World::instance->keep();
    robot->destroy();
    game.wait(0.1f);
    rename("things/robot", "things/rocket");
    World::instance->load();
    openScene("PlayWorld");
    game.wait(6);
    EXPECT_EQ(count(), 0);
    copyAt(objectTemplate("rewards/play_world/things/table"), {-8, -3})->get<Movable>()->lieAt({-8, -3});
    World::instance->keep();
    rename("things/rocket", "things/robot");
    World::instance->load();
    EXPECT_EQ(count(), 1);
}

TEST_F(DollsHouse, OfTwoSlidingDoorsOnlyOneMayStandOpen) {
    auto wardrobe = thing("DollsBedroom", "Wardrobe");
    lookAt(wardrobe);
    auto hider = wardrobe->child("BehindLeft")->get<Spot>();
    auto open = [&](const char* door) {
        wardrobe->child(door)->get<Shutter>()->toggle();
        game.wait(1.2f);
    };
    EXPECT_FALSE(hider->isOpen);
    open("LeftDoor");
    EXPECT_TRUE(hider->isOpen);
    open("RightDoor");
    EXPECT_FALSE(hider->isOpen) << "both doors open are a shut wardrobe";
    open("RightDoor");
    EXPECT_TRUE(hider->isOpen);
}

TEST_F(DollsHouse, TheTreeHidesOneAnimalAtATimeAndNoToys) {
    auto oak = thing("DollsGarden", "Oak");
    lookAt(oak);
    auto hollow = oak->child("Hollow")->get<Spot>();
    auto frog = thing("DollsGarden", "Frog")->get<Movable>(), cow = thing("DollsGarden", "Cow")->get<Movable>();
    Vec2 inside = hollow->position() + Vec2{0, 1.2f};
    game.drag(cow->middle(), inside);
    game.wait(0.2f);
    EXPECT_EQ(cow->spot(), hollow);
    EXPECT_NEAR(cow->object().scale().x, cow->ownSize() / 2, 0.01f);
    game.wait(1);
    game.drag(cow->middle(), inside + Vec2{3.5f, -2});
    game.wait(1.5f);
    EXPECT_FALSE(cow->spot());
    EXPECT_NEAR(cow->object().scale().x, cow->ownSize(), 0.01f);
    game.drag(cow->middle(), inside);
    game.wait(1);
    game.drag(frog->middle(), inside);
    game.wait(1.5f);
    EXPECT_EQ(frog->spot(), hollow);
    EXPECT_FALSE(cow->spot()) << "it made room";
    auto teddy = copyAt(objectTemplate("rewards/play_world/things/teddy"), inside - Vec2{0, 3})->get<Movable>();
    game.drag(teddy->middle(), inside);
    game.wait(1.5f);
    EXPECT_EQ(frog->spot(), hollow);
}

TEST_F(DollsHouse, ACardGivesOneThingToATapOrAPullIntoTheHouse) {
    lookAt(thing("LivingRoom", "Table"));
    auto count = [] { return findAll<Movable>().size(); };
    size_t before = count();
    auto drawer = openDrawer(0);
    onBackKey();
    EXPECT_FALSE(drawer->isOpen()) << "the device's back key closes it first";
    game.wait(0.5f);
    openDrawer(0);
    ASSERT_TRUE(drawer->isOpen());
    auto card = [&] { return drawer->lists[0]->allBelow<Giver>()[5]->position(); };
    for (Vec2 way : {Vec2{0, 2.5f}, Vec2{0, -2}, Vec2{0.7f, 0}, Vec2{0.6f, 0.6f}}) {
        game.drag(card(), card() + way);
        game.wait(1);
        EXPECT_EQ(count(), before);
    }
    EXPECT_TRUE(drawer->isOpen());
    Vec2 from = card();
    game.press(from);
    game.moveTo(from - Vec2{0.4f, 0});
    game.moveTo(from - Vec2{0.5f, 0});
    EXPECT_TRUE(Movable::inFinger()) << "it need not leave the drawer first";
    game.moveTo(from - Vec2{5, 0});
    game.lift();
    game.wait(1.6f);
    EXPECT_EQ(count(), before + 1);
    EXPECT_FALSE(drawer->isOpen());

    openDrawer(0);
    from = card();
    for (int i = 0; i < 3; i++) {
        game.tap(from);
        game.wait(0.1f);
    }
    EXPECT_EQ(count(), before + 2) << "hasty taps are one";
    game.wait(1);
    EXPECT_FALSE(drawer->isOpen()) << "it makes room for what has dropped";
}

TEST_F(DollsHouse, WhatIsTappedOutOfTheDrawerDoesNotLieInOneHeap) {
    lookAt(thing("LivingRoom", "Sofa"));
    std::vector<float> places;
    for (int i = 0; i < 3; i++) {
        game.wait(1);
        auto drawer = openDrawer(2);
        game.tap(drawer->lists[2]->allBelow<Giver>()[i]);
        game.wait(0.3f);
        auto all = findAll<Creature>();
        auto latest = std::ranges::find_if(all, [](auto& one) { return one->isFalling(); });
        ASSERT_NE(latest, all.end());
        for (float x : places) EXPECT_GT(std::abs(x - (*latest)->position().x), 0.8f);
        places.push_back((*latest)->position().x);
        EXPECT_LT(places.back(), drawer->tray->child("Plate")->position().x - 2) << "behind the drawer";
    }
}

TEST_F(DollsHouse, PicturesHangWhereTheyAreLetGoLampsUnderTheCeilingAndCarpetsLie) {
    look({-3, 0});
    game.wait(0.1f);
    auto letGoAt = [&](const char* what, Vec2 place) {
        auto thing = copyAt(objectTemplate(what), {-7, -3.4f})->get<Movable>();
        thing->lieAt({-7, -3.4f});
        game.drag(thing->middle(), place);
        game.wait(1.5f);
        return thing;
    };
    auto picture = letGoAt("rewards/play_world/things/picture", {-3, 2.5f});
    EXPECT_TRUE(picture->spot());
    EXPECT_NEAR(picture->middle().y, 2.5f, 0.3f);
    auto carpet = letGoAt("rewards/play_world/things/carpet", {-7, 2});
    EXPECT_LT(carpet->position().y, -1.8f);
    auto bunting = copyAt(objectTemplate("rewards/play_world/things/bunting"), {-3, -2})->get<Movable>();
    bunting->letGo();
    game.wait(1);
    EXPECT_GT(bunting->position().y, 4.4f);
    auto mia = thing("LivingRoom", "ChairLeft/Seat/Mia")->get<Movable>();
    letGoAt("rewards/play_world/things/stool", mia->middle());
    EXPECT_TRUE(mia->spot()) << "a stool takes nobody's seat";
}

/// At its ends the house can be pushed no further, and what stayed there behind a button would be out of reach for good.
TEST_F(DollsHouse, NoLampHangsBehindAButtonAndNoBalloonStopsThere) {
    auto kind = Catalogue::lists()[0]->at(4).thing;
    for (Vec2 end : {World::instance->from, World::instance->to}) {
        look(end);
        auto lamp = copyAt(kind, mainCamera()->position());
        lamp->get<Movable>()->letGo();
        game.wait(1);
        expectNothingStaysBehindButtons(game, lamp->get<Collider>());

        Vec2 corner = Rect{World::instance->from, World::instance->to}.shrunk(1).nearest({end.x, 5});
        auto balloon = copyAt(objectTemplate("world/balloons/red"), corner)->get<Movable>();
        balloon->letGo();
        game.waitFor([&] { return !balloon->isFalling(); }, 5);
        EXPECT_EQ(wayFromButtons(*balloon->get<Collider>()), Vec2{});
    }
}

TEST_F(DollsHouse, TheStoveFriesAnEgg) {
    lookAt(thing("KitchenAndBath", "Stove"));
    auto egg = thing("KitchenAndBath", "Egg")->get<Movable>();
    auto pan = thing("KitchenAndBath", "Stove/Pan")->get<Spot>();
    game.drag(egg->middle(), pan->position() + Vec2{0, 0.1f});
    game.waitFor([&] { return !egg; });
    ASSERT_TRUE(pan->first());
    EXPECT_EQ(originalName(pan->first()->object()), "world/food/fried_egg");
}

TEST_F(DollsHouse, TheGuestLaughsUnderTheBucketUntilItsRopeIsPulledAgain) {
    auto shower = thing("KitchenAndBath", "Shower")->get<BucketShower>();
    lookAt(shower->object().parent()->child("ShowerPlace"));
    auto guest = shower->place->first()->get<Animator>();
    auto isGiggling = [&] { return guest->state().find("giggle") != std::string::npos; };
    EXPECT_FALSE(isGiggling());
    auto pull = [&] { game.drag(shower->position(), shower->position() - Vec2{0, 1}); };
    pull();
    game.waitFor(isGiggling);
    pull();
    EXPECT_FALSE(shower->isActive);
    game.wait(2.5f);
    for (int i = 0; i < 40; i++) {
        game.wait(0.1f);
        ASSERT_FALSE(isGiggling());
    }
}

TEST_F(DollsHouse, TheLineSagsUnderWhoSlidesAlongIt) {
    auto basket = thing("DollsGarden", "Line/Basket");
    look({findObject("DollsGarden")->position().x + 4.95f, 0});
    game.wait(0.1f);
    Vec2 from = basket->position(), hold = from + Vec2{0, -2.6f};
    game.press(hold);
    for (int i = 1; i <= 10; i++) game.moveTo(hold + Vec2{0.34f * i, 0});
    game.wait(0.3f);
    EXPECT_NEAR(basket->position().x, from.x + 3.4f, 0.2f);
    EXPECT_NEAR(basket->position().y, from.y - 0.65f, 0.05f);
    game.lift();
    EXPECT_TRUE(basket->child("Seat")->get<Spot>()->first());
}

TEST_F(DollsHouse, HoldsWhateverAChildDoes) {
    findFirst<Dustbin>()->hide();  // what goes there is meant to be missing
    playAtRandom(500, {"Present"});
}

TEST_F(DollsHouse, LetsEverybodyOutAgain) { takeEverybodyOut(); }
TEST_F(DollsHouse, TheViewIsPushedFromAnywhere) { pushTheViewFromEachDoor(); }

TEST_F(DollsHouse, OnlyWhoIsTooSmallForTheBedComesUpToLookOut) {
    auto bed = thing("DollsBedroom", "Bed/Place")->get<Spot>();
    lookAt(&bed->object());
    for (auto [name, isSmall] : {std::pair("chick", true), {"bear", false}}) {
        auto sleeper = copyAt(objectTemplate("world/animal"), bed->position())->get<Movable>();
        sleeper->get<Figure>()->become(name);
        sleeper->putInto(*bed);
        game.wait(3);
        EXPECT_EQ(sleeper->position().y > bed->position().y + 0.3f, isSmall) << name;
    }
}

TEST_F(DollsHouse, WhoeverIsLetGoOnTheCupboardsShelfStandsWholeInIt) {
    thing("KitchenAndBath", "Cupboard/Doors")->get<Shutter>()->setOpen(true);
    auto shelf = thing("KitchenAndBath", "Cupboard/Upper");
    auto cat = thing("DollsBedroom", "Wardrobe/BehindLeft/Hider")->get<Movable>();
    Rect inside = shelf->get<Collider>()->bounds();
    for (float edge : {inside.min.x, inside.max.x}) {
        cat->lieAt({edge, inside.min.y});
        cat->putInto(*shelf->get<Spot>());
        Rect seen = cat->get<Figure>()->bounds();
        EXPECT_TRUE(seen.min.x > inside.min.x - 0.01f && seen.max.x < inside.max.x + 0.01f && seen.max.y < inside.max.y + 0.01f);
    }
}

TEST_F(DollsHouse, GivesBackWhateverAChildPutsAway) { takeAllThatIsSeen(60); }
