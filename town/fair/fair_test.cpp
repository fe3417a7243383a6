#include "town/fair/booths.h"
#include "town/fair/rides.h"
#include "world/creature.h"
#include "world/region_play.h"
#include "world/world.h"

using namespace fair;

namespace {

struct Fair : Region {
    Fair() : Region("citygame", "Fair") {}
    std::vector<Ref<Movable>> people() const {
        std::vector<Ref<Movable>> all;
        for (auto& one : findAll<Person>())
            if (std::abs(one->position().x - middle) < 19 && !one->spot()) all.push_back(one);
        return all;
    }
};

}  // namespace

TEST_F(Fair, TheCarouselTurnsAsLongAsSomebodyRides) {
    look(-9.5f);
    auto ride = game.first<FairCarousel>();
    auto first = ride->saddles[0]->first();
    ASSERT_TRUE(first);
    EXPECT_TRUE(World::instance->isTuneOf(ride->object())) << "from the start";
    Vec2 before = first->position();
    game.wait(2);
    EXPECT_GT(distance(first->position(), before), 0.5f);
    auto second = people()[0];
    auto size = [](auto& rider) { return std::abs(rider->object().localScale().x) / rider->ownSize(); };
    float usual = size(first);
    second->putInto(*ride->saddles[0]);
    EXPECT_FLOAT_EQ(size(second), usual) << "wherever the horse is";
    game.wait(1);
    EXPECT_FALSE(first->spot()) << "pushed off";
    EXPECT_EQ(ride->speed, 1) << "and it goes on";
    second->lieAt({middle - 6, -3});
    EXPECT_EQ(ride->speed, 0);
    EXPECT_FALSE(World::instance->isTuneOf(ride->object()));
}

TEST_F(Fair, WhereOneCupGoesTheOtherIsOpposite) {
    look(12.6f);
    auto cup = thing("Cups/Cup1"), other = thing("Cups/Cup2");
    Vec2 centre = (cup->position() + other->position()) / 2, start = cup->position();
    game.drag(start + Vec2{0, 0.8f}, start + Vec2{2, 1.5f});
    EXPECT_NEAR(cup->position().y, start.y, 0.01f) << "it never cuts across its track";
    for (Vec2 by : {Vec2{3, 0}, Vec2{2, 0.9f}, Vec2{-2.6f, 0}, Vec2{-2, -0.9f}}) {
        Vec2 grip = cup->position() + Vec2{0, 0.8f};
        game.drag(grip, grip + by);
        EXPECT_LT(distance((cup->position() + other->position()) / 2, centre), 0.02f);
        float track = thing("Cups")->depth();
        EXPECT_TRUE(cup->depth() < track && other->depth() < track) << "in front of their track";
    }
    constexpr int sister = 5;
    input::fingerDown(sister, mainCamera()->toScreen(other->position() + Vec2{0, 0.8f}));
    game.wait(0.1f);
    Vec2 from = cup->position(), grip = from + Vec2{0, 0.8f};
    game.drag(grip, grip + Vec2{from.x < centre.x ? 3.f : -3.f, 0});
    EXPECT_GT(std::abs(cup->position().x - from.x), 2) << "also while she only has a finger on hers";
    input::fingerUp(sister);
}

TEST_F(Fair, WhoJumpsIsReplacedByTheNext) {
    look(-4.5f, 5);
    auto trampoline = game.first<Trampoline>();
    auto first = people()[0], second = people()[1];
    first->putInto(*trampoline);
    float highest = 0, floor = trampoline->object().parent()->position().y;
    for (int i = 0; i < 60; i++) {
        game.wait(0.02f);
        highest = std::max(highest, first->position().y - floor);
    }
    EXPECT_GT(highest, 1);
    second->putInto(*trampoline);
    game.wait(2);
    EXPECT_FALSE(first->spot());
    EXPECT_EQ(trampoline->first(), second);
    for (auto& who : {first, second}) {
        who->lieAt(trampoline->position() + Vec2{0.6f, 4});
        who->letGo();
        game.wait(2);
        EXPECT_EQ(who->spot() == trampoline, who == second) << "thrown back onto it, the last one jumps on";
    }
}

TEST_F(Fair, TheSlideLeadsFromTheTerraceToTheStreet) {
    look(5, 3.5f);
    auto slide = game.first<Slide>();
    auto rider = people()[0], other = people()[1];
    rider->lieAt({middle + 2, 3.5f});
    game.drag(rider, slide->position() + Vec2{2.6f, -1.6f});
    EXPECT_EQ(rider->spot(), slide);
    EXPECT_FALSE(slide->wants(*other)) << "one at a time";
    game.wait(4);
    EXPECT_FALSE(rider->spot());
    EXPECT_LT(rider->position().y, -1);
    EXPECT_GT(rider->position().x, middle + 8);
    EXPECT_NEAR(rider->object().scale().x, rider->ownSize(), 0.01f);
    ASSERT_TRUE(slide->wants(*other));
    other->putInto(*slide);
    game.wait(5);
    EXPECT_GT(distance(other->position(), rider->position()), 0.4f) << "the next one does not hide him";
}

TEST_F(Fair, TheTargetDunksWhoSitsThereUntilHeIsTakenOut) {
    look(-1.5f);
    auto seat = game.first<DunkSeat>();
    auto target = game.first<DunkTarget>();
    auto first = people()[0], second = people()[1];
    game.tap(target);
    game.wait(0.5f);
    EXPECT_LT(seat->plank->localTurn(), -60) << "also with nobody on it";
    EXPECT_FALSE(seat->wants(*first)) << "who comes now would sit in the air";
    game.wait(2);
    EXPECT_NEAR(seat->plank->localTurn(), 0, 0.1f);
    first->putInto(*seat);
    float dry = first->position().y;
    game.tap(target);
    game.wait(1);
    EXPECT_LT(first->position().y, dry - 1);
    EXPECT_FALSE(seat->wants(*second));
    game.drag(first->middle(), Vec2{middle - 1.5f, -3});
    game.wait(2);
    EXPECT_FALSE(first->spot());
    EXPECT_TRUE(seat->wants(*second));
    EXPECT_NEAR(seat->position().y, dry, 0.01f);
}

TEST_F(Fair, OnlyABriskSwipeWinsAPresent) {
    look(-9, 5);
    auto wheel = game.first<PresentWheel>();
    auto presents = [] {
        return std::ranges::count_if(findAll<Surprise>(), [](auto& one) { return one->name().ends_with("Gift"); });
    };
    for (auto [step, won] : {std::pair{0.08f, 0}, {0.3f, 1}, {0.3f, 1}}) {
        auto before = presents();
        game.press(wheel->position() + Vec2{-1.4f, 0.6f});
        for (float x = -1.4f; x < 1.4f; x += step) {
            input::fingerMoved(0, mainCamera()->toScreen(wheel->position() + Vec2{x, 1.2f}));
            game.wait(frameLength);
        }
        game.lift();
        if (won) {
            float there = wheel->turned();
            game.press(wheel->position() + Vec2{-1.4f, 0});
            EXPECT_LT(std::abs(wheel->turned() - there), 90) << "no finger turns it while its shutter is open";
            game.lift();
        }
        game.wait(6);
        EXPECT_EQ(presents() - before, won) << "at " << step;
    }
    auto before = presents();
    game.tap(wheel);
    game.wait(0.5f);
    EXPECT_GT(std::abs(wheel->turned()), 0);
    game.tap(wheel);
    float there = wheel->turned();
    game.wait(3);
    EXPECT_EQ(wheel->turned(), there) << "a touch stops it";
    EXPECT_EQ(presents(), before) << "and a tap wins nothing";
}

TEST_F(Fair, OneWheelTurnsWithEachSwipeThatSeesIt) {
    auto lucky = thing("LuckyWheel/Wheel")->get<FortuneWheel>(), other = thing("PrizeWheel/Wheel")->get<FortuneWheel>();
    auto turnsBy = [&](const Ref<FortuneWheel>& wheel, float view, Vec2 way = {2, 0}) {
        look(view, 4);
        float before = wheel->turned();
        Vec2 sky{middle + view, 8};
        game.tap(sky);
        EXPECT_NEAR(wheel->turned(), before, 1) << "a tap means something else";
        game.drag(sky, sky + way);
        game.wait(6);
        return wheel->turned() - before;
    };
    EXPECT_LT(turnsBy(lucky, 13), -90);
    EXPECT_GT(turnsBy(lucky, 13, {-2, 0}), 90);
    EXPECT_LT(turnsBy(lucky, 13, {0, -2}), -90);
    float before = lucky->turned();
    game.press(Vec2{middle + 13, 8});
    game.wait(2);
    EXPECT_LT(lucky->turned(), before - 5) << "slowly, as long as a finger rests";
    game.lift();
    EXPECT_EQ(turnsBy(lucky, -9), 0);
    EXPECT_EQ(turnsBy(other, -9), 0);
}

TEST_F(Fair, ASwingThatIsLostByItsFingerHangsAgain) {
    look(12, 5);
    auto boat = thing("CornSwing/Boat")->get<CornSwing>();
    game.press(boat->position() + Vec2{0.3f, -2.9f});
    game.moveTo(boat->position() + Vec2{2.3f, -2});
    EXPECT_GT(boat->turned(), 20);
    input::allLost();
    game.wait(15);
    EXPECT_EQ(boat->turned(), 0);
}

TEST_F(Fair, EachCoinBuysATicket) {
    look(-5.4f);
    auto machine = game.first<TicketVendingMachine>();
    game.wait(3);
    for (int i = 1; i <= 4; i++) {
        game.waitFor([] { return bool(findFirst<town::Coin>()); }, 45);
        game.wait(0.6f);  // until it has grown
        game.drag(game.first<town::Coin>(), machine->position());
        game.wait(4);
        EXPECT_EQ(machine->coinCount, std::min(i, 3));
        EXPECT_EQ(machine->belly->children().size(), static_cast<size_t>(std::min(i, 3)));
        EXPECT_TRUE(machine->ticketSlot->first());
    }
    EXPECT_EQ(machine->ticketSlot->content().size(), 4u);
    auto ticket = machine->ticketSlot->content().back();
    EXPECT_FALSE(machine->wants(*ticket)) << "only coins";
    auto holder = people()[0];
    holder->lieAt({middle - 1.8f, -3});
    game.drag(ticket, holder->middle());
    game.wait(3);
    ASSERT_TRUE(ticket) << "it stays in a hand";
    EXPECT_EQ(ticket->spot()->holder(), holder);
    game.drag(ticket, Vec2{middle - 7, -3.4f});
    game.wait(3);
    EXPECT_FALSE(ticket) << "and is gone on the ground";
}

TEST_F(Fair, FoodComesOutOfTheCartAsIce) {
    look(-13);
    auto cart = game.first<IceCreamCart>();
    auto food = [this] { return copyAt(objectTemplate("world/food/carrot"), {middle - 12, -3})->get<Movable>(); };
    auto carrot = food();
    EXPECT_FALSE(cart->wants(*carrot)) << "its hatch is shut";
    game.drag(cart->position(), cart->position() + Vec2{0, 1.5f});
    EXPECT_FALSE(cart->isOpen) << "only a tap opens it";
    Ref<Movable> first;
    for (int i = 0; i < 2; i++) {
        for (Vec2 at : {Vec2{0.9f, 0.2f}, Vec2{0, 0.4f}}) {  // beside the hatch, and once more on it
            game.tap(cart->position() + at);
            game.wait(1);
            EXPECT_TRUE(cart->isOpen);
        }
        game.drag(carrot, i == 0 ? cart->position() : cart->iceCreamSpawnPoint->position());
        game.wait(3);
        EXPECT_FALSE(carrot) << "it takes food at its counter, too";
        EXPECT_FALSE(cart->isOpen);
        ASSERT_TRUE(cart->iceCreamSpawnPoint->first());
        if (i == 0) first = cart->iceCreamSpawnPoint->first();
        carrot = food();
    }
    EXPECT_FALSE(first->spot()) << "the second one has pushed it off";
}

TEST_F(Fair, ATappedDollDucksAndAnotherOneComes) {
    look(0, 5);
    auto machine = game.first<WhackDollMachine>();
    auto up = [&] {
        std::vector<Ref<WhackingDoll>> all;
        for (auto& doll : machine->dolls)
            if (doll->get<Collider>()->isOn()) all.push_back(doll);
        return all;
    };
    for (int i = 0; i < 4; i++) {
        game.waitFor([&] { return up().size() == 1; });
        auto doll = up()[0];
        game.tap(doll);
        EXPECT_TRUE(up().empty());
        game.waitFor([&] { return up().size() == 1; });
        EXPECT_NE(up()[0], doll);
    }
}
