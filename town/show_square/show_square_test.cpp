#include "town/show_square/instruments.h"
#include "town/show_square/magic.h"
#include "world/creature.h"
#include "world/places.h"
#include "world/region_play.h"
#include "world/world.h"

using namespace show_square;

namespace {

struct ShowSquare : Region {
    ShowSquare() : Region("citygame", "ShowSquare") {}
};

}  // namespace

TEST_F(ShowSquare, RhythmsShareOneBeatAndEndWhenTheChildGoesAway) {
    look(-2);
    std::vector<Ref<Drum>> rhythms = game.all<Drum>();
    std::erase_if(rhythms, [](auto& drum) { return !drum->band; });
    ASSERT_GE(rhythms.size(), 2u);
    auto band = rhythms[0]->band;
    game.tap(rhythms[0]);
    game.wait(0.4f);
    game.tap(rhythms[1]);
    EXPECT_TRUE(band->isPlaying(rhythms[0]->audioClip) && band->isPlaying(rhythms[1]->audioClip));
    game.tap(rhythms[0]);
    EXPECT_FALSE(band->isPlaying(rhythms[0]->audioClip));
    look(-60);
    game.wait(1);
    EXPECT_FALSE(rhythms[1]->isPlaying);
}

TEST_F(ShowSquare, WhoStandsOnTheStageSings) {
    look(2);
    auto stage = game.first<SingingPlace>();
    auto singer = game.first<Person>();
    singer->putInto(*stage);
    game.wait(1);
    EXPECT_TRUE(World::instance->isTuneOf(stage->object()));
    int begun = 0;
    mixer.setListener([&](auto& clip) { begun += std::ranges::count(stage->songs, clip); });
    look(-60);
    game.wait(12);
    EXPECT_EQ(begun, 0) << "for nobody";
    mixer.setListener({});
    look(2);
    singer->lieAt({middle + 2, -3});
    EXPECT_FALSE(World::instance->isTuneHeard());
}

TEST_F(ShowSquare, WhoHoldsAToyOnTheStageSingsAtTheNextVisitToo) {
    auto stage = [] { return findFirst<SingingPlace>(); };
    auto song = [&] { return stage()->first()->get<Animator>()->state(); };
    auto singer = game.first<Person>();
    auto maracas = [] { return findObject("Maracas")->get<Movable>(); };
    maracas()->putInto(*singer->object().getBelow<Hand>());
    singer->putInto(*stage());
    openScene("citygame");
    game.wait(1);
    EXPECT_TRUE(song().starts_with("hold_singing")) << song();
    maracas()->lieAt({middle, -3});
    EXPECT_TRUE(song().starts_with("idle_singing")) << song();
}

TEST_F(ShowSquare, TwoFingersPlayTwoStrings) {
    look(-2.7f, 4);
    auto strings = game.all<GuitarString>();
    auto screen = [&](size_t string) { return mainCamera()->toScreen(strings[string]->position()); };
    auto isSwinging = [&](size_t string) { return strings[string]->get<Sprite>()->picture.name() != "guitar-string"; };
    input::fingerDown(0, screen(0));
    input::fingerDown(1, screen(2));
    game.wait(0.1f);
    EXPECT_TRUE(isSwinging(0) && isSwinging(2));
    EXPECT_FALSE(isSwinging(1));
    input::fingerMoved(0, screen(1));
    game.wait(0.1f);
    EXPECT_TRUE(isSwinging(1));
    Vec2 view = mainCamera()->position();
    input::fingerUp(0);
    input::fingerUp(1);
    game.wait(1);
    EXPECT_EQ(mainCamera()->position(), view) << "who plays does not push the view";
}

TEST_F(ShowSquare, APipeAlwaysTakesAnotherHeight) {
    look(-2.3f, 5);
    auto organ = game.first<OrganPipe>();
    game.wait(1);  // it takes its first height
    for (int i = 0; i < 8; i++) {
        float before = organ->pipe->localScale().y;
        game.tap(organ);
        game.wait(0.8f);
        EXPECT_GT(std::abs(organ->pipe->localScale().y - before), 0.9f);
    }
}

TEST_F(ShowSquare, TheHatGivesBackTheLastThingFirst) {
    look(4.5f, 4);
    auto hat = game.first<MagicHat>();
    std::vector<Ref<Movable>> toys;
    for (int i = 0; i < 11; i++) {
        auto toy = copyAt(objectTemplate("town/toys/duck"), {middle + 2.6f, 4})->get<Movable>();
        game.wait(0.1f);
        EXPECT_EQ(hat->wants(*toy), i < 10);
        if (i < 10) toy->putInto(*hat);
        game.wait(0.8f);
        toys.push_back(toy);
    }
    EXPECT_FALSE(toys[9]->object().isShown());
    for (size_t i : {9, 8}) {
        game.tap(hat);
        game.wait(2);
        EXPECT_FALSE(toys[i]->spot());
        EXPECT_TRUE(toys[i]->object().isActive());
        EXPECT_NEAR(toys[i]->object().scale().x, 1, 0.01f);
        EXPECT_TRUE(toys[i - 1]->spot());
    }
}

TEST_F(ShowSquare, LargePeopleGetSmallAndSmallOnesLarge) {
    look(5);
    auto room = game.first<MagicRoom>();
    std::vector<Ref<Person>> people = game.all<Person>();
    auto visit = [&](auto& person) {
        person->putInto(*room);
        game.wait(3);
        return person->ownSize();
    };
    EXPECT_FALSE(room->wants(*people[0])) << "behind its curtain";
    game.tap(room->curtain);
    game.wait(1);
    EXPECT_TRUE(room->wants(*people[0]));
    EXPECT_LT(visit(people[0]), 0.55f);
    EXPECT_LT(visit(people[1]), 0.55f) << "whoever came before";
    EXPECT_FALSE(people[0]->spot());
    EXPECT_NEAR(visit(people[0]), 0.65f, 0.001f);
}
