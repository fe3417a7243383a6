/*
 * Checks how a figure answers to fingers, where it looks, how far it reaches, and that damaged
 * content is refused. The tests with a scene start from `aloneInScene`, which clears the game and
 * sets up a camera and one idle figure. Nothing moves by itself: a change shows only after the
 * game has been stepped, so they wait some frames between an input and the question.
 */
#include "engine/figure.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/interface/tappable.h"
#include "engine/pose_motion.h"
#include "engine/puppet.h"
#include "engine/touch.h"

namespace figure_test {

// Does nothing when tapped; it is there to want the finger, so that a touch has a taker.
class Lid : public Tappable {
public:
    COMPONENT(Lid, Tappable)
    void tapped() override {}
};

/// In an empty scene, at rest.
Ref<Object> aloneInScene(const char* name) {
    game::reset();
    createObject("Camera")->add<Camera>();
    auto who = createObject(name);
    who->add<Figure>()->become(name);
    who->add<Animator>()->play("idle");
    // One frame, so that the figure is posed before a test asks for its points or bounds.
    game::step();
    return who;
}

void wait(int frames) {
    while (frames-- > 0) game::step();
}

TEST(Figure, WhoIsTouchedInTheFaceLaughsIfNobodyElseWantsTheFinger) {
    auto dara = aloneInScene("dara");
    int laughs = 0;
    Figure::onTickled.listen(mainCamera().get(), [&](Ref<Object>) { laughs++; });
    auto laughsWhenTouched = [&] {
        wait(60);
        Vec2 face = dara->get<Figure>()->faceArea().middle();
        input::fingerDown(0, mainCamera()->toScreen(face));
        wait(5);
        input::fingerUp(0);
        wait(5);
        // Sets the count back to zero, so that each call reports the laughs of its own touch
        // alone.
        return std::exchange(laughs, 0);
    };
    EXPECT_EQ(laughsWhenTouched(), 1);
    auto lid = createObject("Lid");
    lid->add<Box>()->size = Vec2{20, 20};
    lid->add<Lid>();
    EXPECT_EQ(laughsWhenTouched(), 0);
    lid->hide();
    EXPECT_EQ(laughsWhenTouched(), 1);
    game::reset();
}

TEST(Figure, AnswersAtItsEarsThoughItsColliderIsOnlyAsWideAsItsBody) {
    auto tuvo = aloneInScene("tuvo");
    auto body = tuvo->add<Box>();
    tuvo->add<Lid>();
    game::step();
    Vec2 ear = tuvo->get<Figure>()->point("ear_r");
    Rect all = tuvo->get<Figure>()->bounds();
    // The ear lies outside the box, so the next line can only find him by what is painted there.
    EXPECT_FALSE(body->holds(ear));
    EXPECT_EQ(touchableAt(ear), tuvo);
    EXPECT_EQ(touchableAt({all.min.x, all.min.y}), nullptr) << "beside its feet nobody is seen";
    auto neighbour = createObject("Neighbour");
    neighbour->setPosition(ear);
    neighbour->add<Box>();
    neighbour->add<Lid>();
    // Both could answer at the ear now; the one whose own collider holds the place wins.
    EXPECT_EQ(touchableAt(ear), neighbour);
    neighbour->hide();
    body->setOn(false);
    EXPECT_EQ(touchableAt(ear), nullptr);
    game::reset();
}

TEST(Figure, LooksAtWhatItIsToldToAndAtTheFingerOnceThatIsGone) {
    auto dara = aloneInScene("dara");
    auto figure = dara->get<Figure>();
    auto looksRight = [&] {
        wait(60);
        // Both are measured in the object's space, so a larger x means that the pupil has moved to
        // the right.
        return figure->pointSpace("pupil_l").tx > figure->pointSpace("eye_l").tx;
    };
    auto thing = createObject("Thing");
    thing->setPosition({6, 2});
    figure->lookAt(thing);
    // The finger is on the other side, so looking right proves that the thing comes first.
    input::fingerDown(0, mainCamera()->toScreen({-6, 2}));
    EXPECT_TRUE(looksRight());
    thing->destroy();
    EXPECT_FALSE(looksRight());
    input::fingerMoved(0, mainCamera()->toScreen({6, 2}));
    EXPECT_TRUE(looksRight());
    game::reset();
}

TEST(Figure, ItsBoundsReachAsFarAsItsTail) {
    auto crocodile = aloneInScene("crocodile")->get<Figure>();
    Rect bounds = crocodile->bounds();
    for (float x = -5; x < 5; x += 0.1f)
        for (float y = 0.1f; y < 3; y += 0.1f)
            ASSERT_TRUE(!crocodile->isPaintedAt({x, y}) || bounds.holds({x, y})) << x << " " << y;
    game::reset();
}

TEST(Figure, AMovementCanBeginWithAKeyThatOnlyNamesJoints) {
    // The key at 0 names the eyes alone, so its mouth has to come from `happy` at 0.5.
    MovementList list("wink", "wink 1\n    0     eyes=closed\n    0.5   happy\n");
    PoseMotion wink(Puppet::named("dara")->skeleton(), *list.find("wink"));
    EXPECT_EQ(wink.faceAt(0).eyes, "closed");
    EXPECT_EQ(wink.faceAt(0).mouth, "open") << "the first pose says the rest";
    EXPECT_EQ(wink.faceAt(1).eyes, "happy");
}

TEST(Figure, ADamagedOneIsRefused) {
    for (auto text : {"", "picture head head 0 part:1", "set brows brow_l part:1", "body chain\nplace head 5",
                      "body chain\npicture head head 1 part:1"})
        EXPECT_THROW(Puppet("one", text), ContentError) << text;
    // Arm and hand hang on each other: a walk up the parents, as in `partOf`, would never end.
    for (auto text : {"arm 0 0 on=hand\nhand 0 0 on=arm", "foot 0 0 stands"})
        EXPECT_THROW(Skeleton({{"body", text}}, ""), ContentError) << text;
}

}  // namespace figure_test
