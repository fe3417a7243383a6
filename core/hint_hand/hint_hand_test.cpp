#include <gtest/gtest.h>

#include <map>

#include "core/back/back_key.h"
#include "core/drag/drag.h"
#include "core/game_frame/every_scene_play.h"
#include "core/hint_hand/line_hand.h"
#include "core/hint_hand/seen_hand.h"
#include "core/hint_hand/sliding_hand.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/hint_hand/unasked_help.h"
#include "core/scene_components/taps.h"
#include "engine/collider.h"
#include "engine/interface/blocker.h"
#include "engine/interface/button.h"
#include "engine/interface/scroll_view.h"
#include "engine/play.h"

namespace {

struct HintHands : testing::TestWithParam<std::string> {
    static std::vector<Ref<Object>> shownHands() {
        std::vector<Ref<Object>> all;
        for (auto& one : findAll<SlidingHand>()) all.push_back(one);
        for (auto& one : findAll<TappingHand>()) all.push_back(one);
        return all;
    }
};

}  // namespace

TEST_P(HintHands, AreSeenOnEveryScreen) {
    constexpr float enough = 0.5f;
    for (float width : {1440.f, 2400.f}) {
        Play game(GetParam(), [&] { setScreenWidth(width); });
        std::map<std::string, float> best;
        for (int i = 0; i < 50; i++) {
            game.wait(0.5f);
            for (auto& hand : shownHands())
                if (float& share = best[hand->path()]; share < enough) share = std::max(share, seenShare(hand));
        }
        for (auto& [hand, share] : best) EXPECT_GT(share, enough) << hand << ", on a screen " << width << " wide";
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, HintHands, testing::ValuesIn(allSceneNames()), caseName);

static Ref<HelpingHand> handInAnEmptyScene() {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto help = createObject("Help")->add<HelpingHand>();
    help->way = createObject("Way", help)->add<SlidingHand>();
    help->tap = createObject("Tap", help);
    help->way->hide();
    help->tap->hide();
    return help;
}

TEST(HelpingHands, TakeAFigureWhereAFingerFindsIt) {
    game::reset();
    auto figure = createObject("Figure");
    auto body = figure->add<Box>();
    for (Vec2 offset : {Vec2{0, 1}, Vec2{0, -1}, Vec2{1.5f, 1}, Vec2{0, 3}, Vec2{0, 0}}) {
        body->size = {3, 2};
        body->offset = offset;  // its place is in the middle, on a rim, in a corner, or outside
        Vec2 finger = pointedAt(*figure);
        for (Vec2 slip : {Vec2{0.2f, 0}, Vec2{-0.2f, 0}, Vec2{0, 0.2f}, Vec2{0, -0.2f}})
            EXPECT_TRUE(body->holds(finger + slip)) << offset.x << ' ' << offset.y;
    }
    game::reset();
}

TEST(HelpingHands, ReachAChildThatStandsStillWhereThingsComeAndGo) {
    auto help = handInAnEmptyScene();
    help->takeTime();
    Ref<Object> alien = createObject("Alien");
    // It looks out of its hole for three seconds, and is gone for two.
    help->next = [alien] { return frameCount() % 300 < 180 ? HelpingHand::Move{alien} : HelpingHand::Move{}; };
    input::fingerDown(0, {700, 50});  // its wrist
    int pointed = 0;
    for (int frame = 0; frame < 600; frame++) {
        game::step();
        pointed += help->isShown();
    }
    EXPECT_GT(pointed, 0);
    while (!help->isShown()) game::step();
    alien->destroy();
    for (int frame = 0; frame < 3; frame++) game::step();
    EXPECT_FALSE(help->isShown()) << "nobody is there any more";
    game::reset();
}

TEST(HelpingHands, ShowSoonWhatATapHasBrought) {
    auto help = handInAnEmptyScene();
    Ref<Object> bell = createObject("Bell");
    help->next = [=] {
        if (isPointerPressed()) help->hurry();
        return HelpingHand::Move{bell};
    };
    input::fingerDown(0, mainCamera()->toScreen({4, 0}));
    game::step();
    input::fingerUp(0);
    double lifted = gameSeconds();
    while (!help->isShown() && gameSeconds() < lifted + 10) game::step();
    EXPECT_NEAR(gameSeconds() - lifted, 1.5, 0.1);
    game::reset();
}

/// Games pass over what the child holds, and some answer a tap for a moment.
TEST(HelpingHands, ComeBackSoonAfterAMereTapOnWhatIsToBeCarried) {
    struct Case {
        const char* what;
        bool hasCollider;
        Vec2 finger;
        float answer, comes;  // seconds since the finger was lifted
    };
    for (auto& [what, hasCollider, finger, answer, comes] :
         {Case{"a thing", true, {0.8f, 0}, 0, 1.5f}, Case{"a thing that hops", true, {}, 0.7f, 1.5f},
          Case{"a place to push from", false, {0.8f, 0}, 0, 1.5f}, Case{"the beginning of a story", true, {}, 3, 4.5f},
          Case{"something else", true, {4, 0}, 0, 5}}) {
        auto help = handInAnEmptyScene();
        help->takeTime();
        auto apple = createObject("Apple"), basket = createObject("Basket");
        if (hasCollider) apple->add<Box>()->size = Vec2{2, 2};
        double free = 0;
        help->next = [&] {
            return isPointerDown() || gameSeconds() < free ? HelpingHand::Move{} : HelpingHand::Move{apple, basket};
        };
        game::step();
        input::fingerDown(0, mainCamera()->toScreen(finger));
        game::step();
        input::fingerUp(0);
        game::step();
        double lifted = gameSeconds();
        free = lifted + answer;
        while (!help->isShown() && gameSeconds() < lifted + 10) game::step();
        EXPECT_NEAR(gameSeconds() - lifted, comes, 0.1) << what;
    }
    game::reset();
}

TEST(HelpingHands, ReachAChildWhoseThumbRestsOnTheGlass) {
    auto help = handInAnEmptyScene();
    auto alien = createObject("Alien");
    help->next = [alien] { return HelpingHand::Move{alien}; };
    input::fingerDown(0, {10, 500});
    for (int frame = 0; frame < 600; frame++) game::step();
    EXPECT_TRUE(help->isShown());
    auto press = [] {
        input::fingerUp(0);
        game::step();
        input::fingerDown(0, {10, 500});
        game::step();
    };
    press();
    EXPECT_TRUE(help->isShown());
    auto button = createObject("Button");
    button->group = "UI";
    button->add<Box>()->size = {24, 10};
    press();
    EXPECT_FALSE(help->isShown()) << "it plays";
    game::reset();
}

TEST(HelpingHands, ReachAChildThatPlaysOnInVain) {
    auto help = handInAnEmptyScene();
    help->object().add<UnaskedHelp>();
    auto alien = createObject("Alien"), ufo = createObject("Ufo"), done = createObject("Done");
    alien->add<Box>()->size = Vec2{2, 2};
    alien->add<Drag>();
    done->add<Button>();
    help->next = [=] { return HelpingHand::Move{alien, ufo}; };
    bool getsOn = true;
    /// Taps there once a second, and says for how many seconds the hand was shown.
    auto tapFor = [&](int seconds, Vec2 place) {
        int shown = 0;
        for (int frame = 0; frame < seconds * 60; frame++) {
            if (frame % 60 == 0) input::fingerDown(0, mainCamera()->toScreen(place));
            if (frame % 60 == 10) input::fingerUp(0);
            if (frame % 600 == 300 && getsOn) Drag::onAccepted(alien);
            game::step();
            shown += help->isShown();
        }
        return shown / 60;
    };
    EXPECT_EQ(tapFor(60, {4, 3}), 0) << "she needs no help";
    getsOn = false;
    EXPECT_GT(tapFor(20, {4, 3}), 2) << "she taps on, and still sees it";
    while (!help->isShown()) tapFor(1, {4, 3});
    tapFor(1, {0, 0});
    EXPECT_FALSE(help->isShown()) << "she has understood";
    help->next = [alien] { return HelpingHand::Move{alien}; };
    EXPECT_GT(tapFor(20, {4, 3}), 2) << "also what is only to be tapped";
    while (!help->isShown()) tapFor(1, {4, 3});
    alien->setPosition({-3, 1});
    tapFor(1, {4, 3});
    EXPECT_EQ(help->tap->position(), alien->position()) << "and has gone on";
    help->next = [done] { return HelpingHand::Move{done}; };
    EXPECT_EQ(tapFor(60, {4, 3}), 0) << "she may go on with what she does";
    game::reset();
}

TEST(HelpingHands, BringBackWhatTheChildHasScrolledAway) {
    auto help = handInAnEmptyScene();
    auto view = createObject("View")->add<ScrollView>();
    view->window = {6, 2};
    view->content = createObject("Content", view);
    std::vector<Ref<Object>> hats;
    for (int i = 0; i < 9; i++) {
        hats.push_back(createObject("Hat", view->content));
        hats.back()->setLocalPosition({static_cast<float>(i) * 2, 0});
        hats.back()->add<Box>()->size = Vec2{1.5f, 1.5f};
    }
    help->next = [&] { return HelpingHand::Move{hats[0]}; };
    for (int frame = 0; frame < 5; frame++) game::step();
    view->setPlace(-12);
    while (!help->isShown()) game::step();
    EXPECT_LT(std::abs(help->tap->position().x), 3);
    game::reset();
}

TEST(HelpingHands, DoNotPointAtWhatAPageLiesOver) {
    auto help = handInAnEmptyScene();
    auto dress = createObject("Dress");
    dress->add<Box>()->size = Vec2{1, 1};
    help->next = [dress] { return HelpingHand::Move{dress}; };
    auto page = createObject("Page");
    page->add<PopUp>();
    auto shade = createObject("Shade", page);
    shade->add<Box>()->size = Vec2{20, 20};
    shade->add<Blocker>();
    for (int frame = 0; frame < 600; frame++) game::step();
    EXPECT_FALSE(help->isShown());
    page->hide();
    while (!help->isShown()) game::step();
    game::reset();
}

TEST(HelpingHands, LeadToWhereAFigureCanBeTouched) {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto biscuit = createObject("Biscuit"), dog = createObject("Dog");  // whose place is its foot
    auto body = dog->add<Box>();
    body->size = Vec2{2, 2};
    body->offset = Vec2{0, 3};
    auto hand = createObject("Way")->add<SlidingHand>();
    hand->showWay(biscuit, dog);
    EXPECT_TRUE(body->holds(hand->endPlace));
    game::reset();
}

TEST(HelpingHands, StayUprightOnWhatBobs) {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto hand = createObject("Tap");
    auto look = createObject("Look", hand);
    hand->add<TappingHand>();
    int turns = 0;
    for (int frame = 0; frame < 200; frame++) {
        float before = look->localScale().y;
        hand->setPosition({0, -2.5f + 0.1f * std::sin(static_cast<float>(frame) / 10)});
        game::step();
        turns += before * look->localScale().y < 0;
    }
    EXPECT_LE(turns, 1);
    game::reset();
}

TEST(HelpingHands, AreNoLargerFromNear) {
    game::reset();
    createObject("Camera")->add<Camera>()->size = 2;
    auto hand = createObject("Way")->add<SlidingHand>();
    auto look = createObject("Hand", hand);
    hand->hide();
    hand->show();
    EXPECT_FLOAT_EQ(std::abs(look->scale().y), 0.4f);
    mainCamera()->size = 5;
    hand->hide();
    hand->show();
    EXPECT_FLOAT_EQ(std::abs(look->scale().y), 1);
    game::reset();
}

TEST(HelpingHands, LeaveALineThatIsDrawnForTheNextOne) {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto hand = createObject("Line")->add<LineHand>();
    hand->handObject = createObject("Finger", hand);
    hand->animSpeed = 1;
    auto show = [&](float height, int frames) {
        hand->followLine({{-1, height}, {1, height}});
        while (frames--) game::step();
    };
    show(0, 75);  // it rests at the end
    show(3, 45);
    EXPECT_EQ(hand->handObject->position().y, 3);
    game::reset();
}

TEST(TapInvitation, ItsHandGoesAlongWithWhatFliesOn) {
    Play game("AppleBaskets");
    auto thing = createObject("Balloon");
    thing->add<Circle>();
    auto invitation = thing->add<TapInvitation>();
    invitation->hand = copyAt(objectTemplate("core/hint_hand/hand"), {})->get<SlidingHand>();
    for (Vec2 place : {Vec2{-3, 1}, Vec2{3, 2}}) {
        thing->setPosition(place);
        game.wait(invitation->patience + 1);
        EXPECT_LT(distance(invitation->hand->position(), place), 1);
    }
}

TEST(SlidingHand, ItsWayBeginsWhereTheThingHasCrawledTo) {
    Play game("AppleBaskets");
    auto hand = copyAt(objectTemplate("core/hint_hand/hand"), {})->get<SlidingHand>();
    auto worm = createObject("Worm");
    hand->showWay(worm, findObject("RedBasket"));
    worm->setPosition({3, 2});
    game.wait(2);
    EXPECT_EQ(hand->startPlace, worm->position());
}

TEST(SlidingHand, CarriesACopyOutOfAMaskedPlace) {
    Play game("AppleBaskets");
    auto hand = copyAt(objectTemplate("core/hint_hand/hand"), {})->get<SlidingHand>();
    auto apple = findObject("Apple");
    apple->get<Sprite>()->masked = Masked::inside;
    hand->showWay(apple, findObject("RedBasket"));
    EXPECT_GT(seenShareOf(hand->object().child("Carried")->getBelow<Sprite>()), 0.3f);
}
