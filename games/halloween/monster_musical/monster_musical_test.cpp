#include <gtest/gtest.h>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/group.h"
#include "engine/play.h"
#include "games/halloween/monster_musical/props.h"

namespace monster_musical {

struct MonsterMusical : testing::Test {
    Play game{"MonsterMusical"};
    MonsterMusicalGame& street = *MonsterMusicalGame::instance;

    Ref<Monster> who(const std::string& name) { return findObject(name)->get<Monster>(); }
    void waitForTheView() {
        game.waitFor([&] { return street.isOpen(); }, 8);
    }
    void goTo(float x) {
        street.view->lookAt({x, 0});
        game.wait(0);
    }
    void goTo(Ref<Component> thing) { goTo(thing->position().x); }
    void settle(Ref<Monster> monster) {
        game.waitFor([&] { return !monster->isMoving; }, 5);
        game.wait(0.1f);
    }
    /// Out of a window or a hole, which cuts off whoever stays below.
    static bool looksOut(Ref<Object> who) { return !isCutOff(*who, boundsOf(*who).middle()); }
    /// Its parts of the band that are heard now.
    std::string heard() {
        std::string all;
        for (auto& source : findAll<AudioSource>())
            if (source->isPlaying() && source->isLooping) all += source->clip.name() + " ";
        return all;
    }
};

TEST_F(MonsterMusical, TheFirstTapWakesTheNextOnePlaysAndOnTheStageItSings) {
    auto toot = who("Toot"), gong = who("Gong");
    Vec2 home = toot->position();
    waitForTheView();
    EXPECT_TRUE(street.hintArrows[0]->isShown());
    game.tap(toot);
    EXPECT_EQ(heard(), "") << "it only wakes";
    EXPECT_FALSE(street.hintArrows[0]->isShown());

    game.tap(toot);
    settle(toot);
    EXPECT_EQ(heard(), "monster-trumpet ");
    EXPECT_EQ(toot->animator->state(), toot->tapState) << "whoever is heard is seen playing";
    game.tap(toot);
    settle(toot);
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(toot->animator->state(), "idle");

    game.drag(toot, street.stage);
    game.wait(0.5f);
    EXPECT_EQ(heard(), "song-of-toot ");
    EXPECT_EQ(toot->animator->state(), "sing");
    EXPECT_EQ(street.moon->state(), "tap");
    game.tap(toot);
    EXPECT_EQ(heard(), "song-of-toot ") << "a tap on the stage does not send it away";

    game.tap(gong);
    game.drag(gong, street.stage->position());  // the finger on its boards, the feet below
    EXPECT_EQ(heard(), "song-of-gong ") << "there is one singer";
    settle(toot);
    EXPECT_EQ(toot->position(), home);
    EXPECT_EQ(street.singer, gong);
    game.drag(gong, Vec2{-4, 2});
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(street.moon->state(), "idle");
    settle(gong);
    EXPECT_EQ(gong->animator->state(), "idle");
}

TEST_F(MonsterMusical, WhoLeavesTheStageHidesNobodyThere) {
    waitForTheView();
    auto toot = who("Toot"), gong = who("Gong");
    auto place = [](auto& one) { return drawPlace(*one->template get<Figure>()); };
    DrawPlace home = place(gong);
    EXPECT_TRUE(place(toot) < home);
    for (auto& one : {gong, toot}) {
        game.tap(one);
        game.drag(one, street.stage);
    }
    EXPECT_TRUE(gong->isMoving);
    EXPECT_TRUE(place(gong) < place(toot));
    settle(gong);
    EXPECT_TRUE(place(gong) == home);
}

TEST_F(MonsterMusical, WhoeverJoinsIsInStepForGood) {
    waitForTheView();
    auto band = game.all<Monster>();
    EXPECT_EQ(band.size(), 9u);
    for (auto& one : band) {
        one->isAsleep = false;
        EXPECT_NEAR(std::remainder(one->music.length(), 2.f), 0, 0.0001f) << one->name() << " plays whole bars";
        EXPECT_NEAR(std::remainder(one->song.length(), 2.f), 0, 0.002f) << one->name() << " sings whole bars";
    }
    goTo(findObject("Door")->position().x);
    game.tap(findObject("Door"));
    game.wait(3);
    for (auto& one : band) {
        goTo(one);
        game.tap(one);
        game.wait(randomFloat(0.2f, 3));
    }
    game.wait(180);
    int loops = 0;
    for (auto& source : findAll<AudioSource>()) {
        if (!source->isPlaying() || !source->isLooping) continue;
        loops++;
        EXPECT_NEAR(std::remainder(source->time() - mixer.music().position(), 16.f), 0, 0.005f)
            << source->clip.name() << " has the chords of the night's music";
    }
    EXPECT_EQ(loops, 9);
    for (auto& one : band) EXPECT_EQ(one->animator->state(), one->tapState) << one->name();
}

TEST_F(MonsterMusical, TheStreetFollowsTheFingerButNotOneThatHoldsAMonsterOrAKey) {
    auto& view = *street.view;
    auto push = [&](Vec2 from) {
        float before = view.position().x;
        Vec2 finger = mainCamera()->toScreen(from);
        input::fingerDown(0, finger);
        game.wait(0.05f);
        input::fingerMoved(0, finger - Vec2{216, 0});
        game.wait(0.05f);
        game.lift();
        return view.position().x - before;
    };
    push({view.position().x, 4.6f});
    waitForTheView();
    EXPECT_NEAR(view.position().x, -7.96f, 0.001f);
    EXPECT_NEAR(push({-6, 4.6f}), 2, 0.1f);
    auto toot = who("Toot");
    goTo(toot);
    EXPECT_NEAR(push(toot->position() + Vec2{0, 1}), 2, 0.1f) << "one that sleeps is in nobody's way";
    goTo(toot);
    EXPECT_EQ(push(toot->position() + Vec2{0, 1}), 0);
    goTo(street.piano);
    auto key = street.piano->colliders.at(4);
    EXPECT_EQ(push(key->bounds().middle()), 0);

    goTo(toot);
    game.press(toot);
    Vec2 glass = pointer().screen;
    game.moveTo(Vec2{view.position().x + mainCamera()->view().size().x / 2 - 0.1f, -2});
    game.wait(10);
    EXPECT_NEAR(view.position().x, 28 - mainCamera()->view().size().x / 2, 0.01f)
        << "carried to the edge it takes the view along";
    game.moveTo(mainCamera()->toWorld(glass));
    game.lift();
    EXPECT_FALSE(toot->isPlaying()) << "that was no tap, though the finger is where it came down";
}

TEST_F(MonsterMusical, TheDoorWaitsForTheCrocodile) {
    waitForTheView();
    auto crocodile = who("Crocodile");
    auto door = game.first<CrocodileDoor>();
    goTo(door);
    Vec2 inside = crocodile->position();
    game.tap(door);
    game.wait(2.2f);
    EXPECT_EQ(crocodile->animator->state(), "peek");
    Vec2 outside = crocodile->position();
    EXPECT_EQ(outside, door->outside->position());

    game.drag(crocodile, outside + Vec2{5, 3});
    EXPECT_TRUE(crocodile->isMoving);
    door->pressed();
    settle(crocodile);
    EXPECT_EQ(crocodile->position(), outside) << "it comes back to the street, not behind the door";
    EXPECT_TRUE(door->isOpen);
    door->pressed();
    game.wait(2.2f);
    EXPECT_EQ(crocodile->position(), inside);
    EXPECT_FALSE(door->isOpen);
    EXPECT_FALSE(crocodile->get<Collider>()->isOn());
}

TEST_F(MonsterMusical, ThingsAnswerOnceUntilTheyHaveMoved) {
    auto hole = game.first<Manhole>();
    hole->pressed();
    game.wait(1);
    EXPECT_TRUE(looksOut(hole->object().child("Hole/Monster"))) << "it does not wait for the view";
    waitForTheView();
    auto balloon = game.first<FaceBalloon>();
    goTo(balloon);
    for (int i = 0; i < 5; i++) {
        Picture before = balloon->body->picture;
        game.tap(balloon);
        EXPECT_NE(balloon->body->picture, before);
        game.wait(0.2f);
    }
    auto window = game.first<WindowTap>();
    goTo(window);
    game.tap(window);
    game.wait(0.5f);
    EXPECT_TRUE(looksOut(window->object().child("Inside/Guest")));
    EXPECT_FALSE(window->get<Collider>()->isOn());
    game.wait(1);
    EXPECT_FALSE(window->object().child(0)->isShown());
    EXPECT_TRUE(window->get<Collider>()->isOn());

    auto dancer = game.first<CarpetDancer>();
    goTo(dancer);
    for (auto& dance : std::vector(dancer->dances)) {
        dancer->dances = {dance};
        game.tap(dancer);
        game.wait(2.8f);
        EXPECT_EQ(dancer->animator->state(), dance) << "as long as its floor is lit";
        game.wait(0.3f);
        EXPECT_EQ(dancer->animator->state(), "idle") << "as soon as it is dark";
    }

    auto pumpkin = game.first<GhostPumpkin>();
    Vec2 home = pumpkin->ghost->position(), size = pumpkin->ghost->localScale();
    goTo(pumpkin);
    game.tap(pumpkin);
    game.wait(1);
    game.tap(pumpkin->position() + Vec2{0, 1});
    game.wait(1.8f);
    EXPECT_GT(pumpkin->ghost->position().y, 6);
    game.wait(0.3f);
    EXPECT_EQ(pumpkin->ghost->position(), home) << "a tap while it flew changed nothing";
    EXPECT_EQ(pumpkin->ghost->localScale(), size);
    EXPECT_TRUE(pumpkin->get<Collider>()->isOn());
}

TEST(MonsterMusicalScene, AnyChildCanPlayIt) { childPlays("MonsterMusical", 600); }

}  // namespace monster_musical
