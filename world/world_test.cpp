/*
 * Plays short scenes with the pieces of a world and checks where things come to rest, which of
 * them stands in front and which are still there. The fixture gives each test an app of its own,
 * with the layers file in its content folder, and `make` builds an object with a box and one
 * component. Where something has to move or settle, `app.wait` lets time pass before the check, so
 * the waits belong to the numbers that are expected after them.
 */
#include "world/world.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/belt.h"
#include "world/crank.h"
#include "world/follow_hen.h"
#include "world/ground.h"
#include "world/grower.h"
#include "world/world_camera.h"
#include "world/x_ray.h"

namespace {

/// Glides down to the middle of the street.
class Feather : public Movable {
public:
    COMPONENT(Feather, Movable)
    int landings = 0;

protected:
    // Goes down 0.1 a frame for as long as it is above 0, so from 4 it needs about 40 frames.
    // `land` has to follow the loop: without it the thing would still count as falling, and no
    // landing would be counted.
    Routine missing(Vec2) override {
        while (position().y > 0) {
            setPosition(position() - Vec2{0, 0.1f});
            co_await nextFrame();
        }
        land();
    }
    void landed(Ground&) override { landings++; }
};

// Has nothing of its own, but makes `lookThrough` public for the test.
class Scanner : public XRay {
public:
    COMPONENT(Scanner, XRay)
    using XRay::lookThrough;
};

struct WorldPieces : testing::Test {
    // Declared before `app`, and so read before the constructor sets the content folder to that of
    // the app.
    std::string layers = readFile(contentFolder() / "layers.txt").value();  // read once for all tests
    TestApp app;
    WorldPieces() {
        app.writeText("layers.txt", layers);
        setContentFolder(app.folder / "content");
    }
    // The place is set and the box is there before `T` is added, so the component finds both from
    // its first moment. Tests change the box afterwards through `get<Box>()`.
    template <class T>
    Ref<T> make(Vec2 at = {}, Ref<Object> parent = nullptr) {
        auto object = createObject("Thing", parent);
        object->setPosition(at);
        object->add<Box>();
        return object->add<T>();
    }
};

}  // namespace

TEST_F(WorldPieces, AScaleSinksWhereMoreIs) {
    auto beam = createObject("Beam");
    auto left = make<Spot>({-2, 0}, beam), right = make<Spot>({2, 0}, beam);
    auto scale = createObject("Scale")->add<Tilt>();
    scale->beam = beam;
    scale->left = left;
    scale->right = right;
    // The first angle is for more at one end, the second for an empty other end. One against none
    // gives 10, one against one 0, two against one 5, and two against none 10 again.
    scale->angles = {5, 10};
    // Room for `three` beside `one`, so that neither is pushed out and the left end really holds
    // two.
    left->room = 2;
    auto one = make<Movable>(), two = make<Movable>(), three = make<Movable>();
    // Without a spot the thing is destroyed, which has to lighten its end just as well.
    auto turnAfter = [&](Ref<Movable> thing, Ref<Spot> to) {
        to ? thing->putInto(*to) : thing->destroy();
        app.wait(1);
        return beam->localTurn();
    };
    app.wait(0.1f);
    EXPECT_FLOAT_EQ(turnAfter(one, left), 10) << "all the way, with nothing at the other end";
    EXPECT_NEAR(turnAfter(two, right), 0, 0.01f);
    EXPECT_FLOAT_EQ(turnAfter(three, left), 5);
    EXPECT_FLOAT_EQ(turnAfter(two, nullptr), 10);
}

TEST_F(WorldPieces, AKindOfOnesOwnEndsItsFlightAsItLikes) {
    auto street = createObject("Street")->add<Ground>();
    street->object().add<Box>()->size = Vec2{40, 1};
    auto feather = make<Feather>({0, 4});
    feather->setOwnTurn(30);
    auto shelf = make<Spot>({5, 3});
    feather->putInto(*shelf);
    EXPECT_EQ(feather->object().localTurn(), 0) << "upright where it is put";
    feather->lieAt({0, 4});
    EXPECT_EQ(feather->object().localTurn(), 30) << "and leans again when it is loose";
    feather->letGo();
    app.wait(1);
    EXPECT_FALSE(feather->isFalling());
    // A step is 0.1 and the last one may begin just above 0, so it can end almost that far below.
    EXPECT_NEAR(feather->position().y, 0, 0.11f);
    EXPECT_EQ(feather->landings, 1);
}

TEST_F(WorldPieces, ABallRollsOnAndComesToRestUpright) {
    auto street = createObject("Street")->add<Ground>();
    street->object().add<Box>()->size = Vec2{40, 1};
    // Both balls get the same throw. Only the way after the landing is returned, so what they
    // cover in the air does not count: the one that rolls must get more than 1 further, the other
    // must not move at all.
    auto roll = [&](bool rolls) {
        auto ball = make<Movable>({0, 2});
        ball->rolls = rolls;
        ball->letGo({3, 0});
        while (ball->isFalling()) app.wait(0.02f);
        float landed = ball->position().x;
        app.wait(4);
        // No turn or shift may be left over from the rolling, once it lies still.
        EXPECT_EQ(ball->object().sway(), Object::Sway{});
        return ball->position().x - landed;
    };
    EXPECT_GT(roll(true), 1);
    EXPECT_EQ(roll(false), 0);
}

/// Also as long as it may only be tapped.
TEST_F(WorldPieces, AThingFollowsTheFingerFromTheFirstMomentOn) {
    createObject("Camera")->add<Camera>();
    auto thing = make<Movable>();
    app.wait(0.1f);
    Vec2 middle = mainCamera()->toScreen({});
    input::fingerDown(0, middle);
    app.wait(0.1f);
    float last = 0;
    // The finger is 0.2 of `tapReach` away in the first frame, at the full reach in the ninth and
    // at 2.1 in the last. The thing must move on in each frame, also in those where this could
    // still become a tap.
    for (int frame = 1; frame <= 20; frame++) {
        input::fingerMoved(0, middle + Vec2{tapReach() * 0.1f * static_cast<float>(frame + 1), 0});
        app.wait(1 / 60.f);
        float now = thing->object().world()({}).x;
        EXPECT_GT(now, last) << frame;
        last = now;
    }
    EXPECT_TRUE(thing->isCarried());
    // Once it is carried, its own position has taken over the whole way, and no shift is left
    // beside it.
    EXPECT_EQ(thing->object().sway().place, Vec2{});
}

TEST_F(WorldPieces, WhoeverStandsInAPondHasWetFeetUntilHeLeavesIt) {
    auto street = make<Ground>();
    street->get<Box>()->size = Vec2{40, 2};
    auto pond = make<Water>({5, 0});
    auto walker = make<Movable>();
    auto shadow = createObject("Shadow", walker);
    shadow->add<Sprite>()->picture = pond->wave = Picture::from(Texture(8, 2));
    // In and out twice, so that the wave must also go away and come back.
    for (float x : {0.f, 5.f, 0.f, 5.f}) {
        walker->lieAt({x, 0});
        EXPECT_TRUE(shadow->isActive());
        // On the first dry place there may be no `Wave` yet, later there may be a hidden one; both
        // count as dry feet.
        EXPECT_EQ(shadow->child("Wave") && shadow->child("Wave")->isActive(), x == 5) << x;
    }
}

TEST_F(WorldPieces, APileComesForwardBeforeItGrowsBehindSomething) {
    auto street = createObject("Street")->add<Ground>();
    street->object().add<Box>()->size = Vec2{40, 2};
    auto sign = make<Stands>({0, 0.5f});
    sign->get<Box>()->offset = Vec2{0, 1.5f};
    // Further up than the sign at 0.5, and so behind it.
    auto below = make<Movable>({0, 0.7f});
    createObject("Top", below)->add<Top>()->object().setLocalPosition({0, 1.2f});
    app.wait(0.1f);
    make<Movable>({0, 3})->putInto(*below->spots()[0]);
    app.wait(1);
    // Having begun at 0.7, it must now stand below 0.5, in front of the sign. Its height is 2 as
    // it counts itself and the one on top.
    EXPECT_LT(below->position().y, sign->position().y);
    EXPECT_EQ(below->height(), 2);
}

/// A shop's floor on the way does not catch it behind them.
TEST_F(WorldPieces, WhatComesOutOfAShopLandsBeforeWhoeverStandsThere) {
    auto street = make<Ground>();
    street->get<Box>()->size = Vec2{40, 2};
    auto floor = make<Ground>({0, 1.1f});
    floor->get<Box>()->size = Vec2{4, 0.4f};
    auto guest = make<Movable>();
    guest->get<Box>()->size = Vec2{2, 3};
    app.wait(0.1f);
    // Let go above the floor at 1.1, it has to fall past that to the street. A smaller y than the
    // guest's means that it lies in front of him.
    auto present = make<Movable>({0, 2});
    present->letGo();
    app.wait(2);
    EXPECT_LT(present->position().y, guest->position().y);
}

/// The place of a driver below reaches up there, too.
TEST_F(WorldPieces, WhatIsPutOnARoofStaysThereUnlessSomethingHidesIt) {
    auto street = make<Ground>();
    street->get<Box>()->size = Vec2{40, 2};
    auto roof = make<Ground>({0, 4});
    roof->get<Box>()->size = Vec2{4, 0.4f};
    auto place = make<Stands>({0, 0.5f});
    place->get<Box>()->size = Vec2{3, 12};
    // The same fall twice. While the tall box has no picture, the kitten stays up on the roof at
    // 4; with one that reaches from 0.5 to 6.5 it would be hidden there, and so it has to end at 3
    // or lower.
    for (bool isPainted : {false, true}) {
        if (isPainted) place->object().add<Sprite>()->picture = Picture::from(Texture(10, 10), Rect{{-1, 0}, {1, 6}});
        auto kitten = make<Movable>({0, 6});
        kitten->letGo();
        app.wait(3);
        EXPECT_EQ(kitten->position().y > 3, !isPainted);
        // The next round must begin with an empty roof.
        kitten->destroy();
    }
}

/// Also when all of it lies on one heap.
TEST_F(WorldPieces, WhatIsPushedOutDoesNotHideWhatCameBefore) {
    createObject("Camera")->add<Camera>();
    auto street = make<Ground>();
    street->get<Box>()->size = Vec2{40, 2};
    auto shelf = make<Spot>({0, 3});
    std::vector<Ref<Movable>> all;
    for (int i = 0; i < 5; i++) {
        all.push_back(make<Movable>());
        // There is room for one, so each newcomer pushes out the one before it.
        all.back()->putInto(*shelf);
        app.wait(2);
    }
    // The fifth still lies on the shelf and is left out. The four that were pushed out are
    // compared each with those before it, six pairs in all.
    for (int i = 0; i < 4; i++)
        for (int k = 0; k < i; k++) EXPECT_GT(distance(all[i]->position(), all[k]->position()), 0.5f) << i << " and " << k;
}

TEST_F(WorldPieces, WhatAMachineMakesNeverPilesUp) {
    Litter litter{3};
    Ref<Movable> last;
    for (int i = 0; i < 9; i++) {
        auto one = make<Movable>({0, 5});
        createObject("Top", one)->add<Top>();
        // Each goes on top of the one before, which would make a tower of nine if nothing were
        // cleared away. A `Ref` is empty once its thing is destroyed, and then the next one lies
        // free like the first.
        last ? one->putInto(*last->spots()[0]) : one->lieAt({0, 5});
        litter.add(one);
        last = one;
        app.wait(0.1f);
    }
    EXPECT_EQ(findAll<Movable>().size(), 3u);
}

TEST_F(WorldPieces, AMachineLeavesATowerStanding) {
    Litter litter{4};
    std::vector<Ref<Movable>> tower;
    for (int i = 0; i < 4; i++) {
        tower.push_back(make<Movable>({0, 5}));
        createObject("Top", tower[i])->add<Top>();
        i == 0 ? tower[i]->lieAt({0, 5}) : tower[i]->putInto(*tower[i - 1]->spots()[0]);
        litter.add(tower[i]);
    }
    // The fifth is one too many for a litter of four. The oldest carries all the others, so it is
    // the uppermost that has to go, and three are left standing.
    litter.add(make<Movable>({4, 5}));
    app.wait(0.1f);
    EXPECT_FALSE(tower[3]);
    EXPECT_EQ(tower[0]->height(), 3);
}

TEST_F(WorldPieces, ACoatHangsByItsUpperEdge) {
    auto hook = make<Spot>({2, 3});
    hook->hangs = true;
    auto coat = make<Movable>();
    coat->object().add<Sprite>()->picture = Picture::from(Texture(10, 10), Rect{{-1, 0}, {1, 2}});
    coat->putInto(*hook);
    // The picture reaches 2 above the coat's own place, so with the upper edge at the hook's 3 the
    // coat is at 1.
    EXPECT_NEAR(coat->position().y, 1, 0.01f);
}

/// Blocks for the child to build with.
TEST_F(WorldPieces, ACardOfTheScreenGivesThings) {
    app.writeScene("Tower", R"(
      <object><World from="-10 -5" to="10 5"/></object>
      <object name="Camera"><Camera/></object>
      <object at="0 -3.5"><Box size="40 1"/><Ground/></object>
      <template name="Block"><Movable/><Box size="1 1" offset="0 0.5"/></template>
      <object layer="UI" group="UI"><Panel/><object at="0 3.8"><CardRow window="8 2" content="Cards"/>
        <object name="Cards"><Row/><object name="Card"><Box size="2 2"/><Giver gives="Block"/></object></object>
      </object></object>)");
    openScene("Tower");
    app.wait(0.5f);
    auto screen = [](Vec2 at) { return mainCamera()->toScreen(at); };
    Vec2 card = findObject("Card")->position();
    input::fingerDown(0, screen(card));
    app.wait(0.1f);
    input::fingerUp(0);
    app.wait(2);
    ASSERT_EQ(findAll<Movable>().size(), 1u) << "a tap drops one into the middle of the view";
    EXPECT_NEAR(findFirst<Movable>()->position().x, 0, 1);
    // The street's middle is at -3.5 and its box 1 high, so its upper edge is at -3.
    EXPECT_NEAR(findFirst<Movable>()->position().y, -3, 0.5f);
    input::fingerDown(0, screen(card));
    // Each step is 0.5 long, down and to the right, so after ten of them the finger is 5 away from
    // the middle of a card that is only 2 wide.
    for (int i = 1; i <= 10; i++) {
        app.wait(0.05f);
        input::fingerMoved(0, screen(card + Vec2{0.3f, -0.4f} * static_cast<float>(i)));
    }
    app.wait(0.3f);
    auto things = findAll<Movable>();
    ASSERT_EQ(things.size(), 2u) << "and the finger pulls one out";
    // Either of the two may be the new one, so the order of the list does not matter.
    EXPECT_TRUE(things[0]->isCarried() || things[1]->isCarried());
    input::fingerUp(0);
}

TEST_F(WorldPieces, ABeltBringsBackWhatItCarries) {
    auto belt = createObject("Belt")->add<Belt>();
    auto slot = make<Spot>();
    belt->slots = {slot};
    belt->to = {10, 0};
    // One round is 2 seconds of way and 1 of gap. After 1 second the bag is halfway, at 5; after
    // 2.5 it is in the gap and hidden; after 3.5 it is half a second into the next round, at 2.5.
    belt->seconds = 2;
    belt->gap = 1;
    auto bag = make<Movable>();
    bag->putInto(*slot);
    app.wait(1);
    EXPECT_NEAR(bag->position().x, 5, 0.2f);
    app.wait(1.5f);
    EXPECT_FALSE(bag->object().isActive());
    app.wait(1);
    EXPECT_TRUE(bag->object().isActive());
    EXPECT_NEAR(bag->position().x, 2.5f, 0.2f);
}

TEST_F(WorldPieces, SoundsFadeWithTheWayToTheView) {
    createObject("Camera")->add<Camera>();
    float width = mainCamera()->view().size().x;
    // The edge of the view is half a width from its middle, and up to there a sound is at its full
    // loudness. A whole width away leaves half of it, 1.6 widths nothing.
    EXPECT_FLOAT_EQ(World::loudness({width / 2, 0}), 1);
    EXPECT_NEAR(World::loudness({width, 0}), 0.5f, 0.01f);
    EXPECT_FLOAT_EQ(World::loudness({width * 1.6f, 0}), 0);
}

TEST_F(WorldPieces, AChickRunsAfterItsHenWhileSheIsCarried) {
    createObject("Street")->add<Ground>()->object().add<Box>()->size = Vec2{40, 1};
    auto hen = make<Movable>({-2, 3}), chick = make<Movable>();
    auto follows = chick->object().add<FollowHen>();
    follows->hen = hen;
    follows->gap = 0.5f;
    app.wait(0.5f);
    EXPECT_FLOAT_EQ(chick->position().x, 0);
    // Until she is lifted, the chick stays at 0. In the next half second it gets to -1, which is 2
    // a second, and then it stops at -1.5, the gap of 0.5 before the hen at -2.
    hen->lift();
    app.wait(0.5f);
    EXPECT_NEAR(chick->position().x, -1, 0.05f);
    EXPECT_FLOAT_EQ(chick->position().y, 0);
    EXPECT_LT(chick->object().localScale().x, 0) << "faces her";
    app.wait(3);
    EXPECT_NEAR(chick->position().x, -1.5f, 0.01f);
    hen->lieAt({-8, 3});
    // From -1.5 to -7.5 are 6, or 3 seconds at its pace; the rest is to spare.
    app.wait(5);
    EXPECT_NEAR(chick->position().x, -7.5f, 0.01f) << "she was carried away too fast for it";
    auto head = make<Spot>({-0.4f, 1});
    head->object().setParent(&chick->object(), false);
    // On its head she goes wherever the chick goes, so it could run after her without ever getting
    // nearer.
    hen->putInto(*head);
    float looks = chick->object().localScale().x;
    for (int frames = 0; frames < 5; frames++) {
        app.wait(frameLength);
        EXPECT_EQ(chick->object().localScale().x, looks) << "with her on its head it does not turn round and round";
    }
    hen->lieAt({-8, 3});
    // The hen is loose and far away again, but a chick that was put into a spot must not leave it
    // to run to her.
    chick->putInto(*make<Spot>({5, 0}));
    app.wait(1);
    EXPECT_NEAR(chick->position().x, 5, 0.01f) << "sits";
}

/// Photographs and paintings have no names.
TEST_F(WorldPieces, AnXRayShowsEachPhotographAsItIs) {
    auto scanner = make<Scanner>();
    auto seen = [&](Pixel colour) {
        auto photo = make<Movable>();
        photo->object().add<Sprite>()->picture = Picture::from(Texture(4, 4, colour));
        return scanner->lookThrough(*photo)->get<Sprite>()->picture.texture().at(2, 2);
    };
    // Black and white must come out differently. If the results were kept by the picture's name,
    // the second photograph would get the x-ray of the first, since neither has one.
    EXPECT_NE(seen({0, 0, 0, 255}).r, seen({255, 255, 255, 255}).r);
}

TEST_F(WorldPieces, TheViewDarkensForRain) {
    // Has to be there before the camera starts, which takes its corners from `World::instance`.
    createObject("World")->add<World>();
    auto camera = createObject("Camera");
    camera->add<Camera>();
    auto view = camera->add<WorldCamera>();
    view->shade = createObject("Rain", camera)->add<Sprite>();
    view->shade->hide();
    view->darken(true);
    // A little longer than the fade, which takes 1 second.
    app.wait(1.1f);
    EXPECT_TRUE(view->shade->object().isShown());
    EXPECT_FLOAT_EQ(view->shade->colour.a, 0.5f);
    view->darken(false);
    app.wait(1.1f);
    // The shade is hidden only when the fade to 0 has ended, so a shorter wait would still find it
    // shown.
    EXPECT_FALSE(view->shade->object().isShown());
}
