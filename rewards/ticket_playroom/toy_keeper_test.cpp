#include "rewards/ticket_playroom/toy_keeper.h"

#include "core/game_manager/game_manager.h"
#include "engine/body.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/test_device.h"
#include "rewards/gifts/visit.h"
#include "rewards/ticket_playroom/tower_visit.h"

namespace ticket_playroom {

namespace {

void expectAllWithinReach() {
    for (int id = 0; id < AllToys::owned(); id++) {
        ASSERT_TRUE(toy(id)) << id;
        Vec2 middle = toy(id)->middle();
        EXPECT_TRUE(middle.x > -22.5f && middle.x < 239.5f && middle.y > -8 && middle.y < 9.5f)
            << id << " is at " << middle.x << " " << middle.y;
    }
}

}  // namespace

TEST(Toys, StandInTheTableAsTheyAreGivenAway) {
    Play game("TicketPlayroom");
    auto& all = AllToys::get();
    auto& presents = allGifts()->toyPictures;
    ASSERT_EQ(all.size(), presents.size() + AllToys::everyones);
    for (size_t i = 0; i < presents.size(); i++) EXPECT_EQ(all[i + AllToys::everyones].picture, presents[i]) << i;

    using Floats = Throwable::Floats;
    std::vector own(all.begin(), all.begin() + AllToys::everyones);
    for (auto ability : {&ToyKind::isRound, &ToyKind::isMagnetic, &ToyKind::fitsCannon, &ToyKind::ridesTrain, &ToyKind::swells})
        EXPECT_TRUE(std::ranges::any_of(own, ability)) << "every machine has something to play with at the first visit";
    for (auto water : {Floats::floats, Floats::hovers, Floats::sinks})
        EXPECT_TRUE(std::ranges::any_of(own, [&](auto& kind) { return kind.water == water; }));
}

TEST(TicketPlayroom, AThrownToyFliesAndStaysInTheTower) {
    TowerVisit child(0, 0);
    auto ball = toy(0);
    EXPECT_FALSE(toy(7)) << "it is still to be won";
    ball->lieAt({48, -7.6f});  // with nothing above it
    child.look(ball->position().x);
    child.wait(2);
    float floor = ball->position().y;
    child.press(ball);
    child.moveTo(ball->middle() + Vec2{0, 5});
    EXPECT_TRUE(ball->isCarried());
    child.moveTo(ball->middle() + Vec2{6, 3});
    child.lift();
    float highest = -10;
    for (int frames = 0; frames < 600; frames++) {
        child.wait(1 / 60.f);
        highest = std::max(highest, ball->position().y);
        ASSERT_LT(ball->middle().y, 10);
    }
    EXPECT_GT(highest, floor + 5);
    EXPECT_NEAR(ball->middle().y, floor + 1.4f, 1.5f);
    EXPECT_FALSE(ball->isFalling()) << "it has come to rest";
    child.look(ball->position().x);
    child.press(ball);
    child.moveTo(ball->middle() + Vec2{1, 3});
    child.wait(0.5f);
    EXPECT_NEAR(ball->object().turn(), 0, 0.1f) << "in the hand it comes upright";
    child.moveTo(Vec2{ball->position().x, -9.5f});
    child.lift();
    child.wait(2);
    EXPECT_NEAR(ball->position().y, floor, 0.5f) << "no finger presses it into the floor";

    ball->shoot({45, 20});
    child.wait(12);
    EXPECT_LT(ball->position().x, 105) << "a wall stops it";
    EXPECT_GT(ball->position().y, -9);
}

TEST(TicketPlayroom, ToysAreFoundWhereTheyWereLeft) {
    TestDevice tablet;
    auto ball = [] { return ToyKeeper::instance->others.at(2)->get<Movable>(); };
    auto train = [] { return ToyKeeper::instance->others.at(0); };
    auto fromRack = [](int fromEnd) { return (ToyKeeper::instance->others.end() - fromEnd)->get()->get<Movable>(); };
    Vec2 left, ballLeft;
    float turn = 0;
    {
        TowerVisit child(0, 56);
        child.wait(5);
        expectAllWithinReach();
        auto thrown = toy(monkey);
        thrown->shoot({3, 8});  // not into the ladder, whose bars shut for the next visit
        ball()->lieAt({52, 3});
        ball()->letGo();
        train()->setPosition({100, train()->position().y});
        fromRack(1)->lieAt({36, -7});
        child.wait(8);
        ballLeft = ball()->position();
        EXPECT_LT(ballLeft.x, 60);
        left = thrown->position();
        turn = thrown->object().turn();
        tablet.close();
        auto& file = tablet.files.at("gamestate.json");
        EXPECT_EQ(Json::parse(file).at("toyStateArray").size(), 1000u) << "as every version of the app has read it";
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(0.1f);
    EXPECT_LT(distance(toy(monkey)->position(), left), 0.3f);
    EXPECT_NEAR(std::cos((toy(monkey)->object().turn() - turn) * 0.01745f), 1, 0.02f);
    EXPECT_LT(distance(ball()->position(), ballLeft), 0.3f);
    EXPECT_NEAR(train()->position().x, 100, 0.3f);
    again.wait(3);
    EXPECT_LT(fromRack(1)->position().y, -5) << "it was taken out of its rack";
    EXPECT_GT(fromRack(4)->position().y, 0.5f);
}

TEST(TicketPlayroom, APileOfToysLiesInFrontOfTheTrainAtTheNextVisit) {
    TestDevice tablet;
    std::map<int, std::pair<Vec2, float>> pile;
    {
        TowerVisit child(0, 20);
        for (int id = 12; id >= 0; id--) {
            letFall(id, {46 + static_cast<float>(id % 3), 2});
            child.wait(1);
        }
        child.wait(6);
        for (int id = 0; id <= 12; id++)
            if (toy(id)->get<Collider>()->bounds().min.y > -6) pile[id] = {toy(id)->position(), toy(id)->object().depth()};
        tablet.close();
    }
    ASSERT_FALSE(pile.empty()) << "some lie on top of others";
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(1);
    for (auto& [id, before] : pile) {
        bool hasToppled = distance(toy(id)->position(), before.first) > 0.3f;
        EXPECT_TRUE(hasToppled || std::abs(toy(id)->object().depth() - before.second) < 0.01f) << id;
    }
}

TEST(TicketPlayroom, AShelfThatTheFileDoesNotNameIsFoundByItsPlace) {
    TestDevice tablet;
    auto shelf = [] { return findAll<ShelfPlace>().at(3); };
    {
        TowerVisit child(0, 0);
        toy(monkey)->putInto(*shelf());
        tablet.close();
    }
    auto& file = tablet.files.at("gamestate.json");
    Json state = Json::parse(file);
    state.at("toyStateArray").at(3).erase("attachedToCannon");
    file = state.dump();
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(0.1f);
    EXPECT_EQ(toy(monkey)->spot(), shelf());
}

TEST(TicketPlayroom, AShelfKeepsAToyUntilItIsTakenOrShot) {
    TowerVisit child(0, 0);
    auto shelf = createObject("Shelf");
    shelf->setPosition({40, 2});
    auto area = shelf->add<Box>();
    area->size = Vec2{4, 4};
    area->isTrigger = true;
    auto spot = shelf->add<Spot>();
    auto bell = toy(2);
    child.look(40);
    child.drag(bell, Vec2{40, 3});
    child.wait(2);
    EXPECT_EQ(bell->spot(), spot);
    EXPECT_EQ(bell->position(), Vec2(40, 2));
    child.drag(toy(monkey), Vec2{40, 3});
    child.wait(6);
    EXPECT_EQ(spot->first(), toy(monkey)) << "the new one pushes the old one out";
    EXPECT_LT(bell->position().y, -2);

    toy(monkey)->shoot({-20, 5});
    child.wait(0.5f);
    EXPECT_FALSE(spot->first());
    EXPECT_LT(toy(monkey)->position().x, 36);
}

TEST(TicketPlayroom, ANewToyPushesNobodyOffTheShelf) {
    TestDevice tablet;
    auto shelf = [] { return findAll<ShelfPlace>().at(3); };  // where the first toy to be won would sit
    {
        TowerVisit child(0, 0);
        toy(monkey)->putInto(*shelf());
        tablet.close();
    }
    Play again("TicketPlayroom", [&] {
        tablet.open();
        auto data = SavedGame::load();
        data.totalNumberOfActiveToy = 1;
        SavedGame::save(data);
    });
    again.wait(3);
    EXPECT_EQ(toy(monkey)->spot(), shelf());
    ASSERT_TRUE(toy(7));
    EXPECT_FALSE(toy(7)->spot());
}

TEST(TicketPlayroom, NoToyIsThrownOutOfReach) {
    TowerVisit child(0, 56);
    for (int throws = 0; throws < 400; throws++) {
        auto thrown = toy(randomInt(0, AllToys::owned()));
        child.look(thrown->middle().x);
        Vec2 from = thrown->middle();
        if (from.y > 5 || !mainCamera()->view().holds(from)) continue;  // behind the buttons
        child.press(from);
        Rect view = mainCamera()->view();
        child.moveTo(Vec2{randomFloat(view.min.x + 7, view.max.x - 7), randomFloat(-7, 7)});
        child.lift();
        child.wait(randomFloat(0, 0.6f));
    }
    child.wait(5);
    expectAllWithinReach();
}

TEST(TicketPlayroom, WaterBrakesAndCarries) {
    TowerVisit child(0, 0);
    auto water = createObject("Water");
    water->setPosition({35, -4.6f});
    auto area = water->add<Box>();
    area->size = Vec2{40, 6};
    area->isTrigger = true;
    water->add<Pool>();
    auto ball = toy(0), bell = toy(2), monkey = toy(3);
    for (auto& toy : {ball, bell, monkey}) toy->shoot({0, 9});
    child.wait(10);
    float surface = area->bounds().max.y;
    EXPECT_NEAR(ball->middle().y, surface, 1.5f);
    EXPECT_LT(ball->get<Body>()->speed.length(), 0.6f) << "it no longer leaps";
    EXPECT_LT(bell->position().y, -7) << "it lies on the ground";
    EXPECT_GT(monkey->middle().y, bell->middle().y + 0.5f);
    EXPECT_LT(monkey->middle().y, ball->middle().y - 0.5f);
}

}  // namespace ticket_playroom
