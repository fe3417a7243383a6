#include "engine/collider.h"
#include "engine/figure.h"
#include "world/costume.h"
#include "world/creature.h"
#include "world/grower.h"
#include "world/region_play.h"

namespace {

struct GivenThings : InWorld {
    GivenThings() : InWorld("Picnic") {
        look({1, 0});
        for (auto& one : findAll<Creature>()) one->destroy();
    }
    Ref<Movable> put(const char* what, Vec2 at) {
        auto made = copyAt(objectTemplate(what), at)->get<Movable>();
        game.wait(0.1f);
        made->lieAt(at);
        return made;
    }
    void give(const Ref<Movable>& thing, Vec2 to) {
        game.press(thing->position() + Vec2{0, 0.15f});
        game.moveTo(to);
        game.wait(0.5f);  // it comes to the finger
        game.lift();
        game.wait(2.5f);
    }
    static bool isReached(const Movable& thing) {
        Rect area = thing.get<Collider>()->bounds();
        for (int i = 0; i < 81; i++)
            if (touchableAt(area.min + area.size() * Vec2{(i % 9 + 0.5f) / 9, (i / 9 + 0.5f) / 9}) == &thing.object())
                return true;
        return false;
    }
};

}  // namespace

TEST_F(GivenThings, AreNotLostBehindWhoeverGetsTwoOfThem) {
    for (auto who : {"world/person", "world/animal"})
        for (float height : {-1.5f, -2.6f, -3.8f}) {
            auto friendOfAll = put(who, {1, height});
            auto drum = put("town/toys/drum", {4, -3.8f}), robot = put("town/toys/robot", {-2, -3.8f});
            for (auto& toy : {drum, robot}) give(toy, friendOfAll->middle());
            for (auto& toy : {drum, robot}) {
                EXPECT_TRUE(isReached(*toy)) << toy->name() << " of " << who << " at " << height;
                toy->destroy();
            }
            friendOfAll->destroy();
        }
}

TEST_F(GivenThings, AreNeitherHeldNorEatenWithSomethingOnThem) {
    auto mia = put("world/person", {1, -2.6f});
    for (auto what : {"town/toys/drum", "world/food/apple"}) {
        auto below = put(what, {4, -3.8f}), above = put("town/toys/duck", {-2, -3.8f});
        auto top = below->object().getBelow<Top>();
        above->putInto(*top);
        give(below, mia->middle());
        ASSERT_TRUE(below) << what;
        EXPECT_FALSE(below->spot() && below->spot()->get<Hand>()) << what;
        EXPECT_EQ(above->spot(), top) << what;
        above->destroy();
        below->destroy();
    }
}

/// Not on the head of the one before.
TEST_F(GivenThings, TakeTheirPlaceWhereOnlyOneHasRoom) {
    auto pan = createObject("Pan");
    pan->setPosition({1, -1});
    pan->add<Box>()->size = Vec2{2, 2};
    auto place = pan->add<Spot>();
    place->pile = Pile::stays;
    auto first = put("world/person", {4, -3.6f}), second = put("world/person", {-2, -3.6f});
    for (auto& who : {first, second}) {
        give(who, pan->position() + Vec2{0, 0.5f});
        EXPECT_EQ(who->spot(), place);
    }
}

TEST_F(GivenThings, FlyAsideWhenTheyAreOnlyTappedOut) {
    auto basket = createObject("Basket");
    basket->setPosition({1, -3});
    basket->add<Box>()->size = Vec2{1.6f, 1.6f};
    auto giver = basket->add<Giver>();
    giver->gives = {objectTemplate("town/toys/drum")};
    giver->intoFinger = true;
    game.tap(basket->position());
    game.wait(2);
    float aside = 0;
    for (auto& one : findAll<Movable>())
        if (one->isMadeInPlay() && one->name() == "Drum") aside = std::abs(one->position().x - basket->position().x);
    EXPECT_GT(aside, 1) << "the next tap would meet it";
}

/// The upper ones' areas reach below their feet.
TEST_F(GivenThings, AreMeantWhereTheyAreSeenInAStack) {
    auto mia = put("world/person", {1, -3});
    auto figure = mia->get<Figure>();
    std::vector<Ref<Movable>> tower{mia};
    for (auto what : {"farm/animals/chick", "farm/animals/chick"}) {
        auto next = put(what, {4, -3});
        next->putInto(*tower.back()->object().getBelow<Top>());
        tower.push_back(next);
    }
    auto glasses = put("world/spectacles/round", {-2, -3.8f});
    give(glasses, mix(figure->point("eye_l"), figure->point("eye_r"), 0.5f));
    EXPECT_EQ(glasses->spot(), mia->object().getBelow<Eyes>()) << "and not whoever stands on her";
    game.drag(figure->point("eye_l"), Vec2{-2, -3.8f});
    EXPECT_FALSE(glasses->spot());

    for (auto& one : tower) {
        game.press(one->get<Figure>()->point("eye_l"));
        game.moveTo(Vec2{-2, 0});
        EXPECT_EQ(Movable::inFinger(), one);
        EXPECT_EQ(one->height(), &one == &tower[0] ? 3 : &one == &tower[1] ? 2 : 1) << "with all who stand on him";
        game.lift();
        game.wait(2);
        if (&one != &tower[0]) one->putInto(*(&one - 1)->get()->object().getBelow<Top>());
        game.wait(0.2f);
    }
}
