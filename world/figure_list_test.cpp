#include "world/figure_list.h"

#include <gtest/gtest.h>

#include "core/people/made_person.h"
#include "core/people/maker_visit.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "engine/sprite.h"
#include "world/costume.h"
#include "world/creature.h"
#include "world/world_camera.h"

namespace {

void savePerson(int id) {
    PersonRecord record;
    record.characterId = id;
    record.isNormalCharacter = true;
    MadePeople::init();
    ASSERT_TRUE(MadePeople::save(record.toJson(), id));
}

struct FigureLists : testing::Test {
    Play game{"citygame"};
    Ref<FigureList> list = findFirst<FigureList>();
    void open(float x = 202) {  // where the street is bare
        mainCamera()->setPosition({x, 0});
        game.wait(0.1f);
        list->toggle();
        game.wait(1);
    }
    static Ref<Movable> person(int id) {
        for (auto& one : findAll<MadePerson>())
            if (one->saveCharacter.characterId == id) return one->get<Movable>();
        return nullptr;
    }
    /// Out of a present: nothing brings it back if it is lost.
    static Ref<Movable> makeYoYo() {
        auto made = copyAt(objectTemplate("town/toys/yo_yo"), {202, -3})->get<Movable>();
        made->lieAt({202, -3});
        return made;
    }
    static Ref<Movable> madeYoYo() {
        for (auto& one : findAll<Movable>())
            if (one->isMadeInPlay() && one->name() == "YoYo") return one;
        return nullptr;
    }
};

}  // namespace

TEST_F(FigureLists, ComeOutOfTheListAndGoBackIntoIt) {
    savePerson(3);
    open();
    auto mine = person(3);
    ASSERT_TRUE(mine);
    int all = list->tray->count();
    for (float place : {201.2f, 207.5f}) {  // straight down, and aside, which first scrolls
        game.drag(mine->middle(), Vec2{place, -2});
        game.wait(1);
        EXPECT_FALSE(mine->spot()) << place;
        EXPECT_FLOAT_EQ(mine->object().localScale().x, mine->ownSize());
        EXPECT_EQ(list->tray->count(), all - 1);
        game.press(mine->middle());
        game.moveTo(list->tray->people()[1]->middle() + Vec2{0.5f, 0});
        EXPECT_LT(drawPlace(*list->tray->get<Sprite>()), drawPlace(*mine->get<Figure>())) << "seen all the way";
        game.lift();
        game.wait(1);
        ASSERT_TRUE(mine->spot() && dynamic_cast<FigureCell*>(mine->spot().get()));
        EXPECT_EQ(list->tray->count(), all);
        EXPECT_EQ(list->tray->people()[2], mine) << "beside whom the child has put them";
        EXPECT_NEAR(mine->object().scale().x, mine->ownSize() * mine->spot()->size, 0.01f) << "as large as the others";
    }
    game.tap(mine->middle());
    game.wait(2);
    EXPECT_FALSE(mine->spot()) << "a tap drops them into the middle of the view";
    EXPECT_NEAR(mine->position().x, 202, 0.5f);
    Vec2 end = list->tray->get<Collider>()->bounds().max - Vec2{0.5f, 1};
    game.drag(mine->middle(), end);
    game.wait(1);
    EXPECT_TRUE(mine->spot());
    EXPECT_LT(mine->middle().x, end.x) << "who comes last is seen, too";
}

TEST_F(FigureLists, WhatTheyDoNotTakeFallsBackIntoTheWorld) {
    auto window = findObject("Bakery")->child("InMiddle")->get<Spot>();
    window->open(true);
    open(window->position().x);
    auto hat = findObject("MainStreet")->child("Hat")->get<Movable>();
    game.drag(hat, window->position() + Vec2{0, 1});
    EXPECT_FALSE(hat->spot()) << "and not into the window behind the list";

    list->toggle();
    open(84);
    Rect panel = list->tray->get<Collider>()->bounds();
    auto cat = findObject("RoofCat")->get<Movable>();
    cat->lieAt({86, -3});
    game.drag(cat, panel.middle() + Vec2{0, 0.9f});
    game.wait(3);
    EXPECT_LT(cat->middle().y, panel.min.y) << "nor onto the terrace behind it";
}

TEST_F(FigureLists, PeopleFitTheirCardsInTheNearViewToo) {
    auto camera = findFirst<WorldCamera>();
    camera->zoom();
    game.wait(1.2f);
    open();
    auto somebody = list->tray->people()[0];
    float near = somebody->object().scale().x;
    camera->zoom();
    game.wait(1.2f);
    EXPECT_NEAR(somebody->object().scale().x, somebody->ownSize() * somebody->spot()->size, 0.01f);
    EXPECT_NEAR(near / somebody->object().scale().x, camera->nearSize / camera->farSize, 0.01f);
}

TEST_F(FigureLists, WhoLivesInTheWorldIsNotInTheListAsWell) {
    savePerson(3);
    open();
    auto strangers = [&] {
        std::vector<PersonRecord> all;
        for (auto& who : list->tray->people())
            if (auto made = who->get<MadePerson>(); made->characterId < 0) all.push_back(made->saveCharacter);
        return all;
    };
    auto before = strangers();
    person(3)->lieAt({202, -3});
    openScene("citygame");
    game.wait(1);
    list = findFirst<FigureList>();
    open();
    EXPECT_FALSE(person(3)->spot());
    EXPECT_EQ(std::ranges::count(findAll<MadePerson>(), 3, [](auto& one) { return one->characterId; }), 1);
    EXPECT_EQ(strangers(), before) << "and the others are who they were";
}

TEST_F(FigureLists, WhatSomebodyOnACardHoldsIsInViewAtTheNextVisit) {
    savePerson(3);
    open();
    auto toy = makeYoYo();
    game.drag(toy->middle(), person(3)->middle());
    ASSERT_EQ(toy->spot()->holder(), person(3));
    openScene("citygame");
    game.wait(3);
    ASSERT_TRUE(madeYoYo());
    EXPECT_TRUE(mainCamera()->view().holds(madeYoYo()->middle()));
}

TEST_F(FigureLists, WhatADeletedPersonHadOnStaysInTheWorld) {
    for (int id : {3, 4}) savePerson(id);
    open();
    person(3)->lieAt({202, -3});
    makeYoYo()->putInto(*person(3)->object().getBelow<Hand>());
    person(4)->putInto(*person(3)->object().getBelow<Top>());
    openScene("ToyStore");
    game.wait(1);
    MadePeople::deleteFile(3);
    openScene("citygame");
    game.wait(3);
    EXPECT_FALSE(person(3));
    for (auto& one : {madeYoYo(), person(4)}) {
        ASSERT_TRUE(one);
        EXPECT_NEAR(one->position().x, 202, 1);
    }
}

/// Each would bring one more pair at the next visit.
TEST_F(FigureLists, GlassesThatWereTakenOffStayOff) {
    PersonRecord record;
    record.characterId = 3;
    record.glassesid = 2;
    MadePeople::save(record.toJson(), 3);
    auto worn = [] { return person(3)->get<MadePerson>()->getItemIndex(PersonPart::glasses); };
    open();
    person(3)->lieAt({202, -3});
    game.drag(person(3)->object().getBelow<MadeEyes>()->position(), Vec2{205, -3});
    ASSERT_EQ(worn(), 0);
    auto her = person(3);
    for (bool isShown : {false, true}) {  // a door was shut and opened
        her->object().setShown(isShown);
        game.wait(0.1f);
    }
    game.wait(0.1f);
    EXPECT_EQ(worn(), 0);
    for (int visit = 0; visit < 2; visit++) {
        openScene("citygame");
        game.wait(1);
        EXPECT_EQ(worn(), 0);
        EXPECT_EQ(std::ranges::count(game.all<Glasses>(), "Spectacles", [](auto& one) { return one->name(); }), 1);
    }
    record.glassesid = 1;  // in the character maker
    MadePeople::save(record.toJson(), 3);
    openScene("citygame");
    game.wait(1);
    EXPECT_EQ(worn(), 1);
}

TEST_F(FigureLists, WhoComesAlongFromTheMakerIsInView) {
    savePerson(5);
    arrivingPerson = 5;
    openScene("citygame");
    game.wait(3);
    ASSERT_TRUE(person(5));
    EXPECT_TRUE(mainCamera()->view().holds(person(5)->middle()));
}

TEST_F(FigureLists, ALongScreenShowsMoreOfThem) {
    for (int id = 3; id < 10; id++) savePerson(id);
    auto seen = [&](float width) {
        setScreenWidth(width);
        open();
        Rect row = list->tray->get<Collider>()->bounds();
        auto people = findAll<MadePerson>();
        auto count = std::ranges::count_if(people, [&](auto& one) { return row.holds(one->template get<Movable>()->middle()); });
        list->toggle();
        game.wait(1);
        return count;
    };
    EXPECT_GE(seen(2400), 7);
    EXPECT_LE(seen(1440), 5) << "clear of the buttons";
}

TEST_F(FigureLists, WhoWasMadeMeanwhileComesOnce) {
    open();
    int before = list->tray->count();
    savePerson(7);
    onMakerDone();
    onMakerDone();
    EXPECT_EQ(list->tray->count(), before + 1);
    EXPECT_TRUE(person(7));
}

/// The town stands still behind it, and goes on as it was.
TEST_F(FigureLists, TheCharacterMakerOpensOnTopAndLeadsBack) {
    std::string music;  // the carousel's, then the maker's
    mixer.setListener([&](auto& clip) {
        for (auto name : {"party", "fair"})
            if (clip.name() == name) music = name;
    });
    open(35);
    auto egg = findObject("Egg");
    game.tap(list->newCard->position());
    game.waitFor([] { return activeScene() == "CharacterMaker"; });
    game.wait(2);
    EXPECT_TRUE(list->object().scene().isAside) << "the town waits";
    EXPECT_EQ(music, "party");
    savePerson(9);
    returnToWorld();
    game.wait(1);
    EXPECT_EQ(activeScene(), "citygame");
    EXPECT_TRUE(person(9));
    ASSERT_TRUE(egg);
    game.drag(egg->get<Movable>(), Vec2{37.8f, -2.4f});
    game.wait(1);
    EXPECT_NEAR(egg->position().x, 37.8f, 0.5f) << "the child plays on";
    auto isCarousel = [](auto& source) { return source->clip == AudioClip("fair") && source->isPlaying(); };
    EXPECT_TRUE(std::ranges::any_of(findAll<AudioSource>(), isCarousel) && !mixer.music().isPlaying());
    mixer.setListener({});
}
