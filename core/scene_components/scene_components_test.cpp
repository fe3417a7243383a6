#include <gtest/gtest.h>

#include "core/button/button.h"
#include "core/button/pull_out.h"
#include "core/drag/drag.h"
#include "core/loading/loading.h"
#include "core/motion/parallax.h"
#include "core/motion/sprite_animation.h"
#include "core/scene_components/animated.h"
#include "core/scene_components/screen.h"
#include "core/scene_components/sounds.h"
#include "core/scene_components/taps.h"
#include "core/test_app.h"
#include "core/unused/layers.h"
#include "core/unused/screens.h"
#include "core/unused/sounds.h"
#include "core/unused/touches.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace scene_components_test {

class CountingTap : public SceneTap {
public:
    COMPONENT(CountingTap, SceneTap)
    int count = 0;
    void answer() override { count++; }
};

class Toy : public PlayfulThing {
public:
    COMPONENT(Toy, PlayfulThing)
    int count = 0;
    void stir() override { count++; }
};

struct SceneComponents : testing::Test {
    TestApp app;
    void SetUp() override {
        createObject("Camera")->add<Camera>();
        TestApp::wait(0.1f);
    }
    static Ref<Object> thing(Vec2 place, const char* group = "") {
        auto made = createObject("Thing");
        made->group = group;
        made->setPosition(place);
        made->add<Box>()->size = Vec2{2, 2};
        auto sprite = made->add<Sprite>();
        sprite->picture = Picture::from(Texture(200, 200));
        return made;
    }
    static void tap(Vec2 from, Vec2 to) {
        input::fingerDown(0, mainCamera()->toScreen(from));
        game::step();
        input::fingerMoved(0, mainCamera()->toScreen(to));
        input::fingerUp(0);
        game::step();
        game::step();
    }
    static void tap(Vec2 at) { tap(at, at); }
};

TEST_F(SceneComponents, AButtonActsWhenTheFingerLiftsOnIt) {
    auto button = thing({0, 0}, "UI")->add<Button>();
    int taps = 0;
    button->onTap.add(button.get(), [&] { taps++; });
    tap({0.5f, 0}, {-0.5f, 0});
    EXPECT_EQ(taps, 1);
    tap({0, 0}, {3, 0});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(button->object().localScale(), (Vec2{1, 1}));
    input::fingerDown(0, mainCamera()->toScreen({0, 0}));
    game::step();
    EXPECT_LT(button->object().localScale().x, 1) << "gives way";
    button->hide();
    game::step();
    EXPECT_EQ(taps, 1);
}

TEST_F(SceneComponents, WhatIsPulledOutOfATrayIsChosenOnce) {
    auto card = thing({0, 0});
    createObject("Look", card);
    auto button = card->add<Button>();
    card->add<PullOut>();
    card->get<Box>()->size = Vec2{3, 3};
    int count = 0;
    button->onTap.add(button.get(), [&] { count++; });
    for (Vec2 end : {Vec2{4, 0}, Vec2{1.3f, 1.3f}, Vec2{0, 0}}) {
        count = 0;
        input::fingerDown(0, mainCamera()->toScreen({0, 0}));
        game::step();
        for (Vec2 way : {Vec2{3, 0}, end}) {
            input::fingerMoved(0, mainCamera()->toScreen(way));
            game::step();
        }
        input::fingerUp(0);
        game::step();
        EXPECT_EQ(count, 1) << end.x;
    }
}

TEST_F(SceneComponents, TapsCountOnceAndOnlyWhileTheSceneIsOpen) {
    auto cow = thing({0, 0})->add<CountingTap>();
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(cow->count, 1) << "a burst";
    TestApp::wait(0.4f);
    tap({0, 0});
    EXPECT_EQ(cow->count, 2);
    TestApp::wait(0.4f);
    for (int i = 0; i < 10; i++) {
        tap({0, 0});
        TestApp::wait(0.1f);
    }
    EXPECT_GE(cow->count, 5) << "it answers a child that never stops tapping, too";
    cow->count = 1;
    TestApp::wait(0.4f);
    tap({0, 0}, {3, 0});
    EXPECT_EQ(cow->count, 2) << "a hand that pulls at it";
    TestApp::wait(0.4f);
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        tap({0, 0});
    }
    TestApp::wait(0.4f);
    thing({0, 0}, "UI");
    tap({0, 0});
    EXPECT_EQ(cow->count, 2) << "something of the interface lies over it";
}

TEST_F(SceneComponents, AThingAnswersAtOnceAndThenTakesAMoment) {
    auto toy = thing({0, 0})->add<Toy>();
    toy->animDuration = 0.5f;
    game::step();
    auto isTouchable = [&] { return toy->get<Collider>()->isOn(); };
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        tap({0, 0});
        EXPECT_EQ(toy->count, 0);
    }
    input::fingerDown(0, mainCamera()->toScreen({0, 0}));
    game::step();
    EXPECT_EQ(toy->count, 1);
    EXPECT_FALSE(isTouchable());
    input::fingerUp(0);
    toy->hide();  // what ends its routines
    TestApp::wait(0.6f);
    toy->show();
    EXPECT_TRUE(isTouchable());
}

TEST_F(SceneComponents, WhatIsHeldLiesInFrontUntilItIsLetGo) {
    auto cup = thing({0, 0});
    cup->add<LayerChangeOnTap>();
    auto sprite = cup->get<Sprite>();
    sprite->order = 3;
    input::fingerDown(0, mainCamera()->toScreen({0, 0}));
    game::step();
    EXPECT_EQ(sprite->order, 503);
    game::pause(true);
    game::pause(false);
    EXPECT_EQ(sprite->order, 3);
}

TEST_F(SceneComponents, TheHighlightBelongsToAGroup) {
    auto nest = createObject("Nest"), tree = createObject("Tree");
    auto egg = thing({-2, 0}), apple = thing({2, 0}), glow = thing({0, 3});
    egg->setParent(nest);
    glow->setParent(nest);
    apple->setParent(tree);
    glow->add<TouchFeedback>();
    auto alphaWhilePressed = [&](Vec2 at) {
        input::fingerDown(0, mainCamera()->toScreen(at));
        game::step();
        float alpha = glow->get<Sprite>()->colour.a;
        input::fingerUp(0);
        game::step();
        EXPECT_EQ(glow->get<Sprite>()->colour.a, 0);
        return alpha;
    };
    game::step();
    EXPECT_EQ(alphaWhilePressed({-2, 0}), 0.2f);
    EXPECT_EQ(alphaWhilePressed({2, 0}), 0);
}

TEST_F(SceneComponents, APictureFillsEveryScreen) {
    for (float width : {1440.f, 2400.f}) {
        setScreenWidth(width);
        auto sky = thing({1, 1});
        sky->add<AutoStretchSprite>();
        game::step();
        Rect box = sky->get<Sprite>()->bounds(), view = mainCamera()->view();
        EXPECT_NEAR(distance(box.min, view.min), 0, 0.001f);
        EXPECT_NEAR(distance(box.max, view.max), 0, 0.001f);
    }
}

TEST_F(SceneComponents, SoundsAreRepeatedWithTheirPauses) {
    auto clock = createObject("Clock");
    clock->add<AudioSource>()->clip = AudioClip::fromSamples(std::vector<float>(4410, 0.1f));
    auto sounds = clock->add<PlaySoundOnAnimation>();
    game::step();
    sounds->sounds.at(0).playCount = 3;
    sounds->sounds.at(0).pauseTime = 0.2f;
    int heard = 0;
    mixer.setListener([&](auto&) { heard++; });
    sounds->startSound(0);
    EXPECT_EQ(heard, 1);
    TestApp::wait(0.4f);
    EXPECT_EQ(heard, 2);
    TestApp::wait(1);
    EXPECT_EQ(heard, 3);
}

TEST_F(SceneComponents, AListClicksWhileItIsScrolled) {
    auto list = createObject("List")->add<PlayScrollSound>();
    list->audioClip = AudioClip::fromSamples(std::vector<float>(441, 0.1f));
    game::step();
    int heard = 0;
    mixer.setListener([&](auto&) { heard++; });
    for (float place : {0.6f, 1.2f, 1.8f, 4.5f}) {
        list->object().setLocalPosition({0, place});
        TestApp::wait(0.2f);
    }
    EXPECT_EQ(heard, 2) << "once on a long way, too";
}

TEST_F(SceneComponents, PicturesTakeTurnsInBothDirections) {
    auto lamp = thing({0, 0});
    std::vector<Picture> pictures;
    for (int i = 0; i < 3; i++) pictures.push_back(Picture::from(Texture(4, 4)));
    auto animation = lamp->add<SpriteAnimation>();
    animation->pictures = pictures;
    animation->animationSequence = SpriteAnimation::reverse;
    animation->setOn(false);
    for (bool isReversed : {true, false}) {
        animation->setOn(true);
        std::vector<Picture> shown;
        for (int i = 0; i < 3; i++) {
            TestApp::wait(0.1f);
            shown.push_back(lamp->get<Sprite>()->picture);
        }
        if (isReversed) std::reverse(shown.begin(), shown.end());
        EXPECT_EQ(shown, pictures);
        animation->setOn(false);
    }
}

TEST_F(SceneComponents, PanelsComeInAndArriveAtOnceWhenTheyAreClosed) {
    auto panel = createObject("Panel"), sign = createObject("Sign", panel);
    sign->setLocalPosition({1, 2});
    panel->hide();
    auto animator = panel->add<PanelEntrance>();
    animator->elements = {{.animationType = PanelEntrance::Kind::positionAndScale, .element = sign, .fromScale = {0.5f, 0.5f}}};
    panel->show();
    EXPECT_EQ(sign->localPosition(), (Vec2{-14, 2}));
    EXPECT_EQ(sign->localScale(), (Vec2{0.5f, 0.5f}));
    TestApp::wait(0.2f);
    panel->hide();
    EXPECT_EQ(sign->localPosition(), (Vec2{1, 2}));
    EXPECT_EQ(sign->localScale(), (Vec2{1, 1}));
}

TEST_F(SceneComponents, SceneryNeverEnds) {
    for (float direction : {-1.f, 1.f}) {
        auto row = createObject("Row");
        row->hide();
        for (int i = 0; i < 5; i++) {
            auto piece = createObject("Piece", row);
            piece->setPosition({-10 + 5.f * static_cast<float>(i), 0});
            piece->add<Sprite>()->picture = Picture::from(Texture(480, 100));  // a little narrower than their gap
        }
        auto scenery = row->add<Parallax>();
        scenery->direction.x = direction;
        row->show();
        for (int second = 0; second < 10; second++) {
            setScreenWidth(1440);
            TestApp::wait(1);
            setScreenWidth(1900);  // a phone that is opened
            TestApp::wait(0.1f);
            float left = 0, right = 0;
            for (Object* piece : row->children()) {
                Rect box = piece->get<Sprite>()->bounds();
                left = std::min(left, box.min.x);
                right = std::max(right, box.max.x);
            }
            Rect view = mainCamera()->view();
            EXPECT_LE(left, view.min.x);
            EXPECT_GE(right, view.max.x);
            EXPECT_NEAR(right - left, 24.8f, 0.01f) << "as far apart as ever";
        }
        row->destroy();
    }
}

TEST_F(SceneComponents, TheBeeIsSilentOnceItsSceneIsLeft) {
    auto flower = thing({0, 0}), bee = createObject("Bee"), far = createObject("Far");
    bee->add<Animator>()->setOn(false);
    far->setPosition({6, 0});
    auto tap = flower->add<BeeTap>();
    tap->bee = bee;
    tap->beePlace = far;
    tap->clip2 = AudioClip::fromSamples(std::vector<float>(44100, 0.1f));
    TestApp::wait(0.1f);
    auto isHumming = [&] {
        return std::ranges::any_of(findAll<AudioSource>(), [](auto& source) { return source->isPlaying(); });
    };
    tap->pressed();
    TestApp::wait(1.5f);
    EXPECT_NEAR(bee->position().x, 3, 0.1f);
    EXPECT_TRUE(isHumming());
    TestApp::wait(1.6f);
    EXPECT_EQ(bee->position(), (Vec2{0, 0}));
    EXPECT_FALSE(isHumming());
    tap->pressed();
    flower->destroy();
    TestApp::wait(0.1f);
    EXPECT_FALSE(isHumming());
}

TEST_F(SceneComponents, TheLoadingScreenShowsOneOfItsPictures) {
    auto screen = createObject("Loading");
    screen->hide();
    std::vector<Ref<Object>> pictures;
    for (int i = 0; i < 3; i++) {
        pictures.push_back(createObject("Picture", screen));
        pictures.back()->hide();
    }
    screen->add<Loading>()->loadingTemplates = pictures;
    auto shown = [&] { return std::count_if(pictures.begin(), pictures.end(), [](auto& one) { return one->isShown(); }); };
    for (int i = 0; i < 10; i++) {
        screen->show();
        EXPECT_EQ(shown(), 1);
        screen->hide();
        EXPECT_EQ(shown(), 0);
    }
}

TEST_F(SceneComponents, AThingHasAnotherPlaceOnALongPhone) {
    auto board = createObject("Board");
    board->setLocalPosition({1, 2});
    auto wide = board->add<OnWideScreen>();
    wide->place = {3, 0};
    wide->size = 1.5f;
    for (auto [width, place, size] : {std::tuple{2400.f, Vec2{3, 0}, 1.5f}, {1440.f, Vec2{1, 2}, 1.f}}) {
        setScreenWidth(width);
        TestApp::wait(0.1f);
        EXPECT_EQ(board->localPosition(), place);
        EXPECT_EQ(board->localScale(), (Vec2{size, size}));
    }
    board->setLocalPosition({11, 2});
    for (auto [width, place] : {std::pair{2400.f, Vec2{13, 0}}, {1440.f, Vec2{11, 2}}}) {
        setScreenWidth(width);
        TestApp::wait(0.1f);
        EXPECT_EQ(board->localPosition(), place) << "it has travelled on meanwhile";
    }
}

TEST_F(SceneComponents, AThingThatHasLeftItsPlaceIsOnlyShiftedWhenAPhoneOpens) {
    setScreenWidth(1440);
    auto truck = createObject("Truck");
    truck->setLocalPosition({-30, -3});
    truck->add<OnWideScreen>()->place = {-30, -4};
    TestApp::wait(0.1f);
    truck->setLocalPosition({5, -3});
    setScreenWidth(2400);
    TestApp::wait(0.1f);
    EXPECT_EQ(truck->localPosition(), (Vec2{5, -4}));
}

TEST_F(SceneComponents, ATargetPulsesAsLargeAsItIsNow) {
    setScreenWidth(1440);
    auto box = createObject("Box");
    auto target = box->add<Drop>();
    auto wide = box->add<OnWideScreen>();
    wide->size = 1.5f;
    for (auto [width, size] : {std::pair{2400.f, 1.5f}, {1440.f, 1.f}}) {
        setScreenWidth(width);
        TestApp::wait(0.1f);
        target->dropComplete();
        TestApp::wait(1);
        EXPECT_EQ(box->localScale(), (Vec2{size, size}));
    }
}

TEST_F(SceneComponents, WhatIsCarriedGoesHomeToWhereItsTrayIsNow) {
    setScreenWidth(1440);
    auto tray = createObject("Tray");
    tray->setLocalPosition({4, 0});
    auto wide = tray->add<OnWideScreen>();
    wide->place = {6, -1};
    wide->size = 1.5f;
    std::vector<Ref<Drag>> things;
    for (float x : {-1.f, 1.f}) {
        auto one = createObject("Thing", tray);
        one->setLocalPosition({x, 0});
        things.push_back(one->add<Drag>());
    }
    TestApp::wait(0.1f);
    things[1]->setPosition({-3, 2});  // in the child's hand
    setScreenWidth(2400);
    TestApp::wait(0.1f);
    EXPECT_LT(distance(things[0]->homePlace, things[0]->position()), 0.01f);
    EXPECT_LT(distance(things[1]->homePlace, {7.5f, -1}), 0.01f);
}

TEST_F(SceneComponents, NoEdgeOfTheViewCutsAFriendInHalf) {
    createObject("Camera")->add<Camera>();
    auto friendly = createObject("Friend");
    friendly->add<Sprite>()->picture = Picture::from(Texture(100, 100));
    float half = mainCamera()->view().size().x / 2, wide = boundsOf(*friendly).size().x;
    for (auto [stands, moved] :
         {std::pair{half - 0.4f * wide, 0.1f}, {half + 0.4f * wide, -0.1f}, {half - wide, 0.f}, {-half, 0.5f}}) {
        friendly->setPosition({stands, 0});
        EXPECT_NEAR(viewBeside(0, *friendly), moved * wide, 0.01f) << stands;
    }
}

TEST_F(SceneComponents, WhoStandsBesideTheGameIsWholeInViewOrNotAtAll) {
    auto stand = [](float x, float middle) {
        auto one = createObject("Friend");
        one->setPosition({x, 0});
        one->add<Sprite>()->picture = Picture::from(Texture(200, 200));
        one->add<StaysWhole>()->middle = middle;
        return one;
    };
    auto left = stand(-8.8f, 0), atNextStop = stand(26.8f, 18);
    for (auto [width, place] : {std::pair{2400.f, 8.8f}, {1920.f, 7.81f}, {1728.f, 9.08f}, {1440.f, 8.8f}, {2400.f, 8.8f}}) {
        setScreenWidth(width);
        TestApp::wait(0.1f);
        EXPECT_NEAR(left->position().x, -place, 0.01f) << width;
        EXPECT_NEAR(atNextStop->position().x, 18 + place, 0.01f) << width;
    }
    auto world = createObject("World");
    atNextStop->setParent(world);
    TestApp::wait(0.1f);
    world->setPosition({-18, 0});
    for (auto [width, place] : {std::pair{1920.f, 7.81f}, {2400.f, 8.8f}}) {
        setScreenWidth(width);
        TestApp::wait(0.1f);
        EXPECT_NEAR(atNextStop->position().x, place, 0.01f) << "the world has glided on to it";
    }
}

}  // namespace scene_components_test
