#include "world/costume.h"

#include <gtest/gtest.h>

#include "core/people/made_person.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "engine/sprite.h"
#include "world/movable.h"

TEST(Costume, FitsEverybodyAndComesOffAgain) {
    Play game("AppleBaskets");
    for (std::string who : {"cow", "mia"}) {
        auto wearer = copyAt(objectTemplate("world/animal"), {0, -2});
        auto figure = wearer->get<Figure>();
        figure->become(who);
        auto highest = [&] {
            game.wait(0.5f);
            return figure->bounds().max.y;
        };
        float bare = highest();

        auto tailcoat = copyAt(objectTemplate("farm/dresses/tailcoat"), {4, -3})->get<Movable>();
        tailcoat->get<Costume>()->hat = Picture("cob-tower 0.95");  // higher than any comb, and than anybody jumps
        auto look = tailcoat->object().child("Look");
        auto outfit = wearer->getBelow<CostumeWearer>();
        game.wait(0.1f);
        game.drag(tailcoat->middle(), wearer->get<Movable>()->middle());
        ASSERT_EQ(tailcoat->spot(), outfit) << who;
        EXPECT_GT(highest(), bare + 1) << who << " has a hat";
        EXPECT_FALSE(look->isShown()) << "and no second coat hangs there";
        tailcoat->lieAt({4, -3});
        EXPECT_LT(highest(), bare + 1) << who;
        EXPECT_TRUE(look->isShown());

        auto glasses = copyAt(objectTemplate("world/thing"), {4, -3});
        glasses->add<Glasses>();
        glasses->add<Sprite>()->picture = Picture("glasses/star");
        glasses->get<Movable>()->putInto(*wearer->getBelow<Eyes>());
        game.wait(0.1f);
        float apart = distance(figure->point("eye_l"), figure->point("eye_r"));
        EXPECT_NEAR(glasses->get<Sprite>()->bounds().size().x, 2.3f * apart, 0.25f * apart) << who;
        EXPECT_EQ(touchableAt(glasses->get<Sprite>()->bounds().middle()), glasses);
        EXPECT_EQ(touchableAt(figure->point("mouth") - Vec2{0, 0.1f}), wearer) << who << " is taken by the rest of the face";
        glasses->get<Movable>()->lieAt({4, -3});
        EXPECT_GT(glasses->get<Collider>()->bounds().size().y, 1.5f) << "easy to pick up";
        wearer->destroy();
    }
}

TEST(Costume, AnswersWhereItsHatIsSeenAndNotInTheAirAbove) {
    Play game("AppleBaskets");
    auto cow = copyAt(objectTemplate("world/animal"), {0, -3});
    auto tailcoat = copyAt(objectTemplate("farm/dresses/tailcoat"), {4, -3});
    game.wait(0.1f);
    tailcoat->get<Movable>()->putInto(*cow->getBelow<CostumeWearer>());
    game.wait(0.1f);
    Vec2 head = cow->get<Figure>()->point("hat");
    EXPECT_EQ(touchableAt(head + Vec2{0, 0.3f}), tailcoat);
    EXPECT_NE(touchableAt(head + Vec2{0, 1.3f}), tailcoat);
    tailcoat->get<Movable>()->lieAt({4, -3});
    EXPECT_GT(tailcoat->get<Collider>()->bounds().size().y, 1.5f) << "easy to pick up";
}

TEST(Costume, IsNotLostWithItsWearer) {
    Play game("AppleBaskets");
    auto chick = copyAt(objectTemplate("world/animal"), {0, -2});
    auto tailcoat = copyAt(objectTemplate("farm/dresses/tailcoat"), {4, -3})->get<Movable>();
    auto glasses = copyAt(objectTemplate("world/spectacles/round"), {4, -3})->get<Movable>();
    game.wait(0.1f);
    tailcoat->putInto(*chick->getBelow<CostumeWearer>());
    glasses->putInto(*chick->getBelow<Eyes>());
    chick->get<Movable>()->destroy();  // mud does that to chicks from an egg
    game.wait(0.1f);
    EXPECT_TRUE(tailcoat && glasses);
}

TEST(Costume, BirdsPushADressAwayAndTakeAHatAsAnyThing) {
    Play game("AppleBaskets");
    auto hen = copyAt(objectTemplate("farm/animals/hen"), {0, -2})->get<Movable>();
    for (auto [what, stays] : {std::pair{"farm/dresses/tailcoat", false}, {"rewards/play_world/things/party_hat", true}}) {
        auto costume = copyAt(objectTemplate(what), {4, -3})->get<Movable>();
        game.wait(0.1f);
        game.drag(costume->middle(), hen->middle());
        EXPECT_EQ(bool(costume->spot()), stays) << what;
        EXPECT_EQ(costume->isFalling(), !stays) << what;
        costume->object().destroy();
    }
}

TEST(Costume, OneEyeIsEnoughForGlasses) {
    Play game("AppleBaskets");
    auto gong = copyAt(objectTemplate("world/person"), {0, -2});
    gong->get<Figure>()->become("gong");
    auto glasses = copyAt(objectTemplate("world/spectacles/round"), {4, -3})->get<Movable>();
    game.wait(0.1f);
    glasses->putInto(*gong->getBelow<Eyes>());
    game.wait(0.5f);
    EXPECT_GT(glasses->get<Sprite>()->bounds().size().x, 0.8f);
    game.drag(glasses, Vec2{4, -3});
    EXPECT_FALSE(glasses->spot());
}

TEST(Costume, TheGlassesOfAMadePersonComeOff) {
    Play game("AppleBaskets");
    auto person = copyAt(objectTemplate("world/made_person"), {0, -2});
    auto looks = person->get<MadePerson>();
    auto who = person->get<Movable>();
    auto eyes = person->getBelow<MadeEyes>();
    auto worn = [&] { return looks->getItemIndex(PersonPart::glasses); };
    looks->changeSprite(PersonPart::glasses, 3);
    game.wait(0.5f);
    game.press(eyes->position());
    game.moveTo(Vec2{4, -2});
    auto pair = Movable::inFinger();
    ASSERT_TRUE(pair && pair->get<Glasses>());
    game.lift();
    EXPECT_EQ(worn(), 0);
    EXPECT_FALSE(who->isFalling());

    looks->changeSprite(PersonPart::glasses, 1);
    pair->putInto(*eyes);
    EXPECT_EQ(worn(), 0) << "not two pairs";
    pair->lieAt({4, -3});
    game.wait(0.5f);
    game.press(eyes->position());
    game.moveTo(Vec2{-3, -2});
    EXPECT_EQ(Movable::inFinger(), who) << "a bare face is a part of him";
    game.lift();
}
