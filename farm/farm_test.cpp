#include "farm/farm.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/people/made_person.h"
#include "core/people/maker_visit.h"
#include "engine/keyboard.h"
#include "farm/barn/barn.h"
#include "farm/bunny_shop/bunny_shop.h"
#include "farm/car_yard/car_yard.h"
#include "farm/farmhouse/farmhouse.h"
#include "farm/fields/fields.h"
#include "farm/garden/garden.h"
#include "farm/green/green.h"
#include "farm/water_yard/water_yard.h"
#include "world/bird.h"
#include "world/creature.h"
#include "world/figure_list.h"
#include "world/ground.h"
#include "world/machine.h"
#include "world/rail.h"
#include "world/region_play.h"
#include "world/wish.h"
#include "world/world_camera.h"

/// What stands on its door in the menu is what the child sees first.
TEST(Farm, OpensWhereTheCowStandsInFrontOfTheWindmill) {
    Play game("Farm");
    Rect view = mainCamera()->view();
    EXPECT_FLOAT_EQ(view.size().y, 8);
    for (auto name : {"Cow", "Windmill"}) EXPECT_TRUE(view.holds(findObject(name)->position())) << name;
    EXPECT_EQ(GameManager::instance->selectedSubmenuName, "0_SubMenuCityGame");
}

TEST(Farm, TheViewNeverLeavesIt) {
    Play game("Farm");
    auto camera = findFirst<WorldCamera>();
    auto zoom = [&] {
        camera->zoom();
        game.wait(1.2f);
    };
    zoom();
    EXPECT_FLOAT_EQ(mainCamera()->size, 3.5f);
    camera->lookAt({999, 999});
    zoom();
    Rect view = mainCamera()->view();
    EXPECT_FLOAT_EQ(view.size().y, 8);
    EXPECT_NEAR(view.max.x, 218, 0.1f);
    EXPECT_NEAR(view.max.y, 12, 0.1f);
}

TEST(Farm, WaitsForWhoeverIsMadeInTheCharacterMaker) {
    Play game("Farm");
    auto list = findFirst<FigureList>();
    list->toggle();
    game.wait(1);
    game.tap(list->newCard->position());
    game.waitFor([] { return activeScene() == "CharacterMaker"; });
    EXPECT_TRUE(isOnTopOfWorld());
    game.wait(1);
    returnToWorld();
    game.wait(1);
    EXPECT_EQ(activeScene(), "Farm");
}

TEST(Farm, TheMeadowSparklesUnderAFinger) {
    Play game("Farm");
    size_t before = findAll<Particles>().size();
    game.tap(mainCamera()->position() - Vec2{2, 3});
    EXPECT_EQ(findAll<Particles>().size(), before + 1);
}

TEST(Farm, TheTrainTakesTheCowAlong) {
    Play game("Farm");
    auto cow = findObject("Cow")->get<Movable>();
    auto train = findObject("Train");
    cow->lieAt({110, -2.9f});
    mainCamera()->setPosition({114, 0});
    game.wait(1);
    game.drag(cow, train->child("Load1")->position() + Vec2{0, 0.8f});
    game.wait(1.5f);
    ASSERT_TRUE(cow->spot()) << "it stands on the second wagon";
    float ahead = cow->position().x - train->position().x, before = train->position().x;
    game.drag(train->position() + Vec2{-3.4f, 0.4f}, train->position() + Vec2{0.6f, 0.4f});
    game.wait(3);
    EXPECT_GT(train->position().x, before + 3);
    EXPECT_NEAR(cow->position().x - train->position().x, ahead, 0.01f);
}

TEST(Farm, WhoWasMadeInTheMakerRidesOnACloudSingsAndTakesTheTrainHome) {
    Play game("Farm");
    constexpr int id = 5;
    PersonRecord record;
    record.characterId = id;
    record.isNormalCharacter = true;
    MadePeople::init();
    ASSERT_TRUE(MadePeople::save(record.toJson(), id));
    arrivingPerson = id;
    openScene("Farm");
    game.wait(3);
    Ref<Movable> mine;
    for (auto& one : findAll<MadePerson>())
        if (one->saveCharacter.characterId == id) mine = one->get<Movable>();
    ASSERT_TRUE(mine);
    auto goTo = [&](Vec2 place) {
        mine->lieAt(place);
        mainCamera()->setPosition({place.x, 0});
        game.wait(0.5f);
    };

    auto stage = game.first<green::DjStage>();
    goTo({stage->position().x, -2.9f});
    auto cloud =
        copyAt(objectTemplate("farm/water_yard/cloud"), mine->position() + Vec2{2.5f, 4.5f})->get<water_yard::WhiteCloud>();
    game.wait(1);
    game.drag(mine->middle(), cloud->middle());
    EXPECT_EQ(cloud->seat->first(), mine);
    game.wait(1);
    game.drag(mine->middle() + Vec2{0, 0.7f}, stage->position() + Vec2{0, 1});
    EXPECT_EQ(stage->first(), mine);
    game.wait(0.5f);
    game.press(findObject("Microphone")->get<Collider>()->bounds().middle());
    game.moveTo(mine->middle());
    game.wait(0.3f);
    EXPECT_TRUE(stage->isSinging());
    game.lift();

    auto train = findObject("Train");
    goTo({train->position().x, -3.2f});
    game.drag(mine->middle(), train->child("Seat3")->position() + Vec2{0, 0.6f});
    ASSERT_TRUE(mine->spot());
    float before = mine->position().x;
    game.drag(train->position() + Vec2{-3.4f, 0.4f}, train->position() + Vec2{0.6f, 0.4f});
    game.wait(3);
    EXPECT_GT(mine->position().x, before + 3);

    mainCamera()->setPosition({mine->position().x, 0});
    auto list = findFirst<FigureList>();
    list->toggle();
    game.wait(1);
    game.drag(mine->middle(), list->tray->position() + Vec2{-1, 0});
    game.wait(1);
    EXPECT_TRUE(dynamic_cast<FigureCell*>(mine->spot().get()));
}

TEST(Farm, RainComesWithATapAndGoesByItself) {
    Play game("Farm");
    mainCamera()->setPosition({28, 0});
    game.wait(1);
    auto cloud = game.first<farm::RainCloud>();
    float home = cloud->position().x;
    for (bool isLeftAlone : {true, false}) {
        game.tap(cloud);
        game.wait(0.8f);
        EXPECT_FALSE(cloud->rain->isPlaying()) << "it is still on its way";
        game.wait(2);
        EXPECT_TRUE(cloud->rain->isPlaying());
        EXPECT_NEAR(cloud->position().x, cloud->sun->position().x, 0.01f);
        EXPECT_TRUE(findFirst<WorldCamera>()->shade->object().isShown());
        if (isLeftAlone)
            game.wait(20);
        else
            game.tap(cloud);
        game.wait(2);
        EXPECT_NEAR(cloud->position().x, home, 0.01f);
        EXPECT_FALSE(findFirst<WorldCamera>()->shade->object().isShown());
    }
}

TEST(Farm, MedicineMakesNobodySadWhoThinksOfSomethingElse) {
    Play game("Farm");
    auto cow = findObject("Cow")->get<Creature>();
    game.waitFor([&] { return cow->object().getBelow<Wish>()->isThinking(); });
    auto bottle = copyAt(objectTemplate("farm/goods/medicine"), cow->position() + Vec2{2, -0.3f});
    game.drag(bottle, cow->get<Figure>()->point("mouth"));
    game.waitFor([&] { return !cow->isEating(); });
    game.wait(0.1f);
    EXPECT_EQ(cow->get<Animator>()->state(), "happy");
}

TEST(Farm, TheKeyLSwitchesALight) {
    Play game("Farm");
    auto light = game.first<farm::KeyLight>()->light;
    EXPECT_FALSE(light->isShown());
    for (auto [key, isOn] : {std::pair('k', false), {'l', true}, {'l', false}}) {
        keyboard::onLetter(key);
        EXPECT_EQ(light->isShown(), isOn);
    }
}

TEST(Farm, TheBirdsSitSomewhereElseEachTime) {
    auto seats = [] {
        std::string all;
        for (auto& bird : findAll<Bird>()) {
            EXPECT_TRUE(bird->spot());
            all += bird->spot() ? bird->spot()->object().path() + " " : "";
        }
        return all;
    };
    seedRandom(1);
    Play game("Farm");
    auto first = seats();
    openScene("Farm");
    game.wait(0.1f);
    EXPECT_NE(seats(), first);
}

TEST(Farm, ATissueTicklesWhoSitsAndIsBlownAway) {
    Play game("Farm");
    auto cow = findObject("Cow")->get<Creature>();
    auto tissue = copyAt(objectTemplate("world/props/tissue"), Vec2{109, -3})->get<Movable>();
    cow->putInto(*findObject("Train")->child("Load1")->get<Spot>());
    mainCamera()->setPosition({112, 0});
    game.wait(1);
    auto animator = cow->get<Animator>();
    game.press(tissue->middle());
    game.moveTo(cow->middle());
    game.wait(0.2f);
    EXPECT_NE(animator->state().find("giggle"), std::string::npos) << animator->state();
    game.wait(9);
    EXPECT_TRUE(tissue) << "as long as it is held";
    game.lift();
    game.wait(6);
    EXPECT_FALSE(tissue);
}

TEST(Farm, TheMagicBushGrowsATreatWheneverItGlitters) {
    Play game("Farm");
    mainCamera()->setPosition({79, 0});
    game.wait(5);
    auto twig = game.first<farm::MagicTwig>();
    auto tapBush = [&] {
        game.tap(twig->object().parent()->position() + Vec2{0, 0.7f});
        game.wait(1);
    };
    tapBush();
    auto treat = twig->first();
    ASSERT_TRUE(treat);
    tapBush();
    EXPECT_EQ(twig->first(), treat) << "one at a time";
    treat->destroy();
    tapBush();
    EXPECT_FALSE(twig->first()) << "the magic has to come back";
    game.wait(30);
    tapBush();
    EXPECT_TRUE(twig->first());
}

struct WholeFarm : InWorld {
    WholeFarm() : InWorld("Farm") {}

    /// What makes something by a way of its own. Nothing is touched here, because anything can lie in front of it by now.
    void answersWithSomething() {
        auto put = [&](const char* what, const Ref<Spot>& spot) {
            for (auto& there : spot->content()) there->destroy();
            auto thing = copyAt(objectTemplate(what), spot->position())->get<Movable>();
            game.wait(0.1f);
            thing->putInto(*spot);
        };
        // Taps a thing, whoever stands before it by now.
        auto tap = [&](const Component& thing, float height) {
            look(thing.position());
            Vec2 place = thing.position() + Vec2{0, height};
            for (auto front = touchableAt(place); front && front != &thing.object(); front = touchableAt(place))
                front->get<Collider>()->setOn(false);
            game.tap(place);
        };
        auto mixer = findFirst<car_yard::PaintMachine>();
        mixer->mix(2);
        game.wait(2.5f);
        EXPECT_TRUE(mixer->first()) << "the paint mixer";

        auto juicer = findFirst<farmhouse::Juicer>();
        put("world/food/apple", juicer);
        game.wait(6);
        juicer->makeJuice();
        game.wait(2);
        EXPECT_FALSE(juicer->first()) << "the juicer";

        auto toaster = findFirst<farmhouse::Toaster>();
        EXPECT_TRUE(toaster->first());
        toaster->toast();
        game.wait(2.5f);
        EXPECT_FALSE(toaster->first()) << "the toaster";

        auto whale = findFirst<water_yard::CloudMaker>();
        whale->tank->fill({}, Vessel::full);
        auto clouds = [] { return findAll<water_yard::WhiteCloud>(); };
        auto before = clouds();
        whale->makeCloud();
        game.wait(5);
        EXPECT_FALSE(std::ranges::count(before, clouds().back())) << "the whale";

        auto egg = findFirst<barn::HatchingEgg>();
        egg->openLid();
        game.wait(0.5f);
        put("farm/goods/egg_1", egg);
        game.wait(4);
        EXPECT_FALSE(findAll<barn::Pterosaur>().empty()) << "the giant egg";

        auto crow = findFirst<farmhouse::OldCrow>();
        tap(*crow, 0.6f);
        game.wait(0.3f);
        EXPECT_EQ(crow->get<Animator>()->state(), "press");

        auto goods = findFirst<bunny_shop::ShopWindow>();
        goods->shut();
        game.waitFor([&] { return goods->wish->isThinking(); });
        copyAt(goods->wish->wished(), goods->wish->position())->get<Movable>()->putInto(*goods->wish);
        game.wait(5);
        EXPECT_TRUE(goods->isOpen) << "the bunny";

        auto plane = findFirst<fields::WateringPlane>();
        game.waitFor([&] { return plane->isHome(); });
        game.wait(4);
        tap(*findFirst<fields::PlanePhone>(), 0.5f);
        game.waitFor([&] { return plane->shower->isPlaying(); }, 9);
    }
};

/// Wherever the child looks, also on a tablet.
TEST_F(WholeFarm, EachPlaceHasSomebodyAliveAndThreeThingsThatAnswer) {
    game.wait(3);
    constexpr float halfTablet = 5.33f, edge = 0.4f;
    for (float x = halfTablet; x < 218 - halfTablet; x += 2) {
        look({x, 0});
        game.wait(0.02f);
        Rect view{{x - halfTablet + edge, -4 + edge}, {x + halfTablet - edge, 4 - edge}};
        auto isHere = [&](auto& one) {
            auto collider = one->template get<Collider>();
            return collider && collider->bounds().meets(view) && one->object().wholeGroup() != "UI";
        };
        auto isAtHome = [&](auto& one) { return !one->template get<Bird>() && isHere(one); };
        EXPECT_TRUE(std::ranges::any_of(findAll<Creature>(), isAtHome)) << "nobody at " << x << " but a bird";
        auto answering = std::ranges::count_if(findAll<Tappable>(), isHere) + std::ranges::count_if(findAll<Stands>(), isHere) +
                         std::ranges::count_if(findAll<Spot>(), isHere);
        EXPECT_GE(answering, 3) << "hardly anything to tap at " << x;
    }
}

TEST_F(WholeFarm, KeepsAllThatARandomChildCarriesAbout) { playAtRandom(600); }

/// Nothing is worn out by an hour of play: what answered at the beginning does so at the end.
TEST_F(WholeFarm, AnHourOfARandomChildWearsNothingOut) {
    seedRandom(7 + testing::GTEST_FLAG(random_seed));
    game.wait(3);
    auto answers = [](auto& one) {
        auto collider = one ? one->template get<Collider>() : nullptr;
        return collider && collider->isOn();
    };
    auto props = findAll<Tappable>();
    std::erase_if(props, [&](auto& one) { return one->template get<Movable>() || !answers(one); });
    std::erase_if(props, [](auto& one) { return one->object().wholeGroup() == "UI"; });
    for (int round = 0; round < 20; round++) {
        playAtRandom(150);
        for (int taps = 0; taps < 40; taps++) {
            auto prop = randomOf(props);
            if (!prop) continue;
            Vec2 at = prop->get<Collider>()->bounds().middle();
            look(at);
            constexpr float buttons = 2.3f;
            Rect view = mainCamera()->view();
            if (!Rect{view.min + Vec2{buttons, 0.2f}, view.max - Vec2{buttons, 0.2f}}.holds(at)) continue;
            game.tap(at);
            game.wait(randomFloat(0.05f, 1));
        }
    }
    game.wait(40);
    for (auto& one : props) EXPECT_TRUE(answers(one)) << (one ? one->name() : "something") << " is dead";

    for (auto& one : findAll<TapProp>()) {
        auto animator = one->get<Animator>();
        EXPECT_FALSE(one->way == TapProp::Way::each && animator->state() == one->does && !animator->hasEnded())
            << one->object().path() << " never ends";
    }
    for (auto& one : findAll<Grower>()) {
        auto seed = one->get<farm::Seed>();
        auto forKeeper = dynamic_cast<bunny_shop::WishGrower*>(one.get());
        bool waits = one->beginsBare || dynamic_cast<farm::MagicTwig*>(one.get()) || (seed && seed->isGrowing()) ||
                     (forKeeper && !forKeeper->wish->wished());
        EXPECT_TRUE(one->first() || waits) << one->object().path() << " grows nothing";
    }
    for (auto& machine : findAll<Machine>()) {
        auto name = machine->object().path();
        if (auto there = machine->first()) there->destroy();
        machine->door ? machine->door->setOpen(true) : machine->open(true);
        game.wait(0.6f);
        bool works = false;
        for (auto what : {"world/food/corn", "farm/goods/wool", "farm/goods/shirt"}) {
            auto thing = copyAt(objectTemplate(what), machine->position())->get<Movable>();
            game.wait(0.1f);
            if (!machine->wants(*thing)) {
                thing->destroy();
                continue;
            }
            thing->putInto(*machine);
            if (machine->begins == Machine::Begins::whenShut) machine->door->setOpen(false);
            game.wait(0.2f);
            works = machine->isWorking();
            break;
        }
        EXPECT_TRUE(works) << name;
    }
    answersWithSomething();

    auto scarecrow = findFirst<garden::Scarecrow>();
    for (auto& place : scarecrow->places)
        for (auto& piece : findAll<Movable>())
            if (!place->first() && (!piece->spot() || dynamic_cast<Top*>(piece->spot().get())) && place->wants(*piece))
                piece->putInto(*place);
    EXPECT_TRUE(scarecrow->isWhole());
    for (auto& bird : findAll<Bird>()) {
        bird->flyAway();
        game.wait(6);
        EXPECT_TRUE(bird->spot()) << "it finds a perch";
    }
}

TEST_F(WholeFarm, LetsEverybodyOut) { takeEverybodyOut(); }
TEST_F(WholeFarm, TheViewIsPushedFromAnywhere) { pushTheViewFromEachDoor(); }
TEST_F(WholeFarm, ThrowsNobodyOutOfSightOrIntoTheWay) { throwEverybodyOut("DormerRight/Opening/In"); }

TEST_F(WholeFarm, GivesBackWhateverAChildPutsAway) { takeAllThatIsSeen(150); }
