#include "petcare/mud_room/playing_corner/playing_corner.h"

#include "core/pictures/gallery.h"
#include "engine/touch.h"
#include "petcare/board/board.h"
#include "petcare/mud_room/in_mud_room.h"

namespace playing_corner {
namespace {

struct PlayingCorner : mud_room::InMudRoom {
    PlayingCorner() : InMudRoom("PlayingCorner") {}
};

}  // namespace

TEST_F(PlayingCorner, APetPlaysWithWhatItGets) {
    bring(-1.6f, 2);
    for (auto [name, state] : {std::pair{"Shelf/Place1/Ball", "ball"},
                               {"Shelf/Place2/Teddy", "teddy"},
                               {"Shelf/Place3/Stacker", "stack_rings"},
                               {"Shelf/Place4/Racer", "car"}}) {
        auto toy = thing(name);
        game.drag(toy, pet);
        game.wait(0.7f);
        EXPECT_EQ(pet->reaction(), state);
        game.waitFor([&] { return pet->isFree(); }, 8);
        game.wait(0.2f);
        EXPECT_TRUE(toy->get<Movable>()->isFalling()) << name << " hops away";
        game.wait(2);
        EXPECT_FALSE(toy->get<Movable>()->isFalling()) << name;  // beside the pet
    }
}

TEST_F(PlayingCorner, APetThatIsLiftedDropsItsTeddy) {
    bring(-1.6f, 2);
    auto teddy = thing("Shelf/Place2/Teddy")->get<Movable>();
    game.drag(teddy, pet);
    game.waitFor([&] { return pet->reaction() == "teddy"; }, 2);
    game.wait(0.5f);
    game.press(pet->position() + Vec2{0, 2.3f});
    game.moveTo(Vec2{middle + 3, 2});
    EXPECT_EQ(pet->reaction(), "");
    game.wait(2);
    EXPECT_FALSE(teddy->isFalling());
    EXPECT_LT(teddy->position().y, -1.2f) << "on the floor";
    game.lift();
    game.waitFor([&] { return pet->isFree(); }, 3);
}

TEST_F(PlayingCorner, AToyThatComesTooLateIsNotPlayedWith) {
    bring(-1.6f, 2);
    for (auto name : {"Shelf/Place1/Ball", "Shelf/Place2/Teddy"}) {
        game.drag(thing(name), pet);
        game.press(pet->position() + Vec2{0.6f, 0.5f});
        game.moveTo(pet->position() + Vec2{3.5f, 1});
        game.lift();
        game.wait(1.2f);
        EXPECT_EQ(pet->reaction(), "") << name;
    }
}

TEST_F(PlayingCorner, NoToyHopsBehindTheRadio) {
    auto racer = thing("Shelf/Place4/Racer")->get<Movable>();
    bring(thing("MusicNook/Radio")->position().x - middle - 1.6f, -5);
    racer->lieAt(pet->position() + Vec2{5, -1});
    game.wait(0.1f);
    game.drag(racer, pet);
    game.waitFor([&] { return pet->reaction() == "car"; }, 3);
    game.waitFor([&] { return pet->isFree(); }, 8);
    game.wait(2);
    EXPECT_EQ(touchableAt(racer->middle()), Ref<Object>(&racer->object()));
}

TEST_F(PlayingCorner, APetRidesInTheCarUntilItsLaneEnds) {
    bring(3, 2);
    auto car = thing("Car");
    game.drag(pet, thing("Car/Seat"));
    ASSERT_TRUE(pet->spot());
    game.drag(thing("Shelf/Place1/Ball"), pet);
    game.wait(0.7f);
    EXPECT_EQ(pet->reaction(), "ball") << "it plays on its seat, too";
    game.waitFor([&] { return !pet->isBusy(); }, 8);
    float lane = car->position().y;
    auto bonnet = [&] { return car->position() + Vec2{1, 1}; };
    for (int i = 0; i < 6; i++) {
        look(car->position().x - middle);
        game.press(bonnet());
        game.moveTo(bonnet() + Vec2{2.5f, 0.8f});
        game.lift();
        game.wait(1.5f);
    }
    EXPECT_NEAR(car->position().x, middle + 13, 0.1f);
    EXPECT_EQ(car->position().y, lane);
    EXPECT_TRUE(pet->spot());
    game.drag(pet, findObject("SleepingCorner")->child("Bed/Place"));
    EXPECT_EQ(pet->spot(), findObject("SleepingCorner")->child("Bed/Place")->get<Spot>());
}

TEST_F(PlayingCorner, TheViewGoesWithTheCarAndNoFurther) {
    look(2);
    auto car = thing("Car");
    float before = mainCamera()->position().x;
    game.press(car->position() + Vec2{1, 1});
    game.moveTo(mainCamera()->view().min + Vec2{0.8f, 1.5f});
    game.wait(4);
    EXPECT_NEAR(car->position().x, middle - 2.6f, 0.1f) << "the left end of its lane";
    EXPECT_LT(mainCamera()->position().x, before);
    EXPECT_TRUE(mainCamera()->view().holds(car->position()));
    game.lift();
}

TEST_F(PlayingCorner, APlaceOnTheShelfTakesOneToy) {
    look(2);
    auto rings = thing("Shelf/Place3/Stacker")->get<Movable>(), teddy = thing("Shelf/Place2/Teddy")->get<Movable>();
    game.drag(rings, thing("Shelf/Place2"));
    game.wait(1);
    EXPECT_FALSE(rings->spot());
    game.drag(teddy, Vec2{middle + 1, -3.8f});
    game.wait(1);
    game.drag(rings, thing("Shelf/Place2"));
    EXPECT_EQ(rings->spot(), thing("Shelf/Place2")->get<Spot>());
}

TEST_F(PlayingCorner, TheTelevisionShowsItsFilmsInTurn) {
    look(2);
    auto television = thing("Television/Glass")->get<Television>();
    auto shown = [&] { return std::ranges::count_if(television->films, [](auto& film) { return film->isShown(); }); };
    for (size_t film : {1, 2, 3, 0}) {
        game.tap(television);
        game.wait(0.5f);
        EXPECT_TRUE(television->films.at(film)->isShown());
        EXPECT_EQ(shown(), 1);
    }
}

TEST_F(PlayingCorner, APhotographHasTheFaceOfWhoeverStandsFurtherInFront) {
    auto eye = thing("Camera/Eye")->get<Camera>();
    look(-2);
    for (float foot : {-3.9f, -1.8f}) {
        pet->lieAt({middle - 2, foot});
        game.tap(thing("Camera")->position() + Vec2{0, 1.6f});
        Rect seen = eye->view().shrunk(0.3f);
        for (auto part : {"mouth", "eye_l", "eye_r"}) EXPECT_TRUE(seen.holds(pet->get<Figure>()->point(part))) << part << foot;
        game.wait(2);
    }
}

TEST_F(PlayingCorner, TheMuddyPetHangsOnTheWall) {
    bring(-2, 2);
    pet->getDirty();
    game.wait(0.5f);
    auto camera = thing("Camera")->position() + Vec2{0, 1.6f};
    std::vector<Ref<Photo>> taken;
    for (int i = 0; i < 4; i++) {
        game.tap(camera);
        game.wait(0.5f);
        game.tap(camera);  // a second one would be too early
        game.wait(4);
        taken = findAll<Photo>();
        EXPECT_EQ(taken.size(), std::min<size_t>(i + 1, 3));
    }
    for (auto place : {"Cord/Place1", "Cord/Place2", "Cord/Place3"}) EXPECT_TRUE(thing(place)->get<Spot>()->first());
    EXPECT_EQ(taken[0]->photograph().width(), 300);

    auto photo = taken[0]->get<Movable>();
    Vec2 wall{middle - 3.2f, 3.4f};
    game.drag(photo, wall);
    game.wait(2);
    EXPECT_FALSE(photo->spot());
    EXPECT_LT(distance(photo->middle(), wall), 1) << "it sticks there";
    game.drag(photo, thing("MusicNook/Stand/Holder/Microphone")->get<Movable>()->middle() + Vec2{0, 0.3f});
    game.wait(1);
    EXPECT_EQ(touchableAt(photo->middle()), Ref<Object>(&photo->object())) << "not behind the microphone";
    photo->lieAt({middle - 3.2f, 5.1f});  // on top of a tall pile
    photo->letGo();
    game.wait(1);
    EXPECT_TRUE(mainCamera()->view().holds(photo->middle())) << "it can still be reached";
}

TEST_F(PlayingCorner, WhatAChildHasColouredHangsOnTheBoard) {
    look(2);
    auto wall = thing("Board/LastDrawing")->get<Sprite>();
    auto before = wall->picture;
    game.tap(thing("Board"));
    game.wait(0.5f);
    auto view = mainCamera()->position();
    auto board = findFirst<ColouringBoard>();
    game.tap(board->cards->child(1));
    game.wait(0.5f);
    for (float y : {2.5f, 1.5f, 0.5f}) game.drag(view + Vec2{-3, y}, view + Vec2{3, y - 0.5f});
    game.wait(0.3f);
    EXPECT_TRUE(board->colouringArea->hasPainted);
    game.tap(findObject("Ready"));
    game.wait(0.5f);
    game.tap(findObject("Keep"));
    game.wait(2);
    EXPECT_FALSE(ColouringBoard::isAnyOpen());
    EXPECT_FALSE(wall->picture == before);
    EXPECT_EQ(mainCamera()->position(), view) << "strokes do not push the view";

    game.tap(thing("Board"));
    game.wait(0.5f);
    game.tap(view - Vec2{0, 3.4f});
    game.wait(1);
    EXPECT_EQ(findAll<WallPicture>().size(), 1u) << "and in the gallery";
}

TEST_F(PlayingCorner, HoldsWhateverAChildDoes) {
    look(2);
    playAtRandom(300);
    takeEverybodyOut();
    game.wait(mud_room::longestSong);
    EXPECT_EQ(mud_room::whoIsStuck(), "");
}

}  // namespace playing_corner
