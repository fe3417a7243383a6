/*
 * Plays the workshop as a child would, with taps, drags and waits, and checks what becomes of the
 * car. Child opens the scene and holds the usual steps: takeCar comes first where a car is needed,
 * goOn moves to another station, and rub works with a washing tool. The tests cover the whole way
 * from garage to road, saving and resetting, damaged files, stickers, pulling things out of trays,
 * and choosing cars and garages. Many waits are tied to times in the game, such as the 3 seconds
 * before the buttons appear.
 */
#include "games/vehicles/car_decoration/car_decoration.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/seen_hand.h"
#include "engine/files.h"
#include "engine/play.h"
#include "games/vehicles/car_decoration/painting.h"
#include "games/vehicles/car_decoration/parts.h"
#include "games/vehicles/car_decoration/washing.h"

namespace car_decoration {

/// A child in the workshop.
struct Child {
    Play game;
    // Has to stand after game: members are set up in the order they are declared, and this one is
    // looked up in the running game.
    CarDecorationGame& workshop = *game.first<CarDecorationGame>();

    // Tests use before to write files or set the screen width that the scene must find when it
    // opens.
    explicit Child(const std::function<void()>& before = {}) : game("CarDecoration", before) {}

    // Leaves the car at the paint station, where the crane brings it first. The 15 seconds cover
    // the drive and the first carry.
    DecoratedCar& takeCar() {
        auto& garages = *workshop.garages;
        game.waitFor([&] { return garages.isReady; }, 3);
        game.tap(garages.garages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
        game.waitFor([&] { return isAt(CarDecorationGame::colour); }, 15);
        return *workshop.car;
    }
    // All three are needed: atStation alone still names the old station during a journey, and a
    // station may not be playable yet when the car arrives.
    bool isAt(int level) const { return !workshop.isOnItsWay && workshop.atStation == level && station().isPlayable; }
    Station& station() const { return *workshop.stations.at(workshop.atStation); }
    void goOn(Ref<Object> button, int to) {
        // The buttons come up 3 seconds after the car has arrived, so 4 seconds are enough.
        game.waitFor([&] { return button->isShown(); }, 4);
        game.tap(button);
        game.tap(station().position() + Vec2{0, -4});  // impatient: the tools are on their way out
        game.waitFor([&] { return isAt(to); }, 15);
    }
    /// A child that does nothing is shown what to do.
    void seeHint() {
        game.waitFor([&] { return workshop.help->isShown(); }, 15);
        game.wait(0.5f);
        EXPECT_GT(seenShare(workshop.help->tap->isShown() ? workshop.help->tap : Ref<Object>(workshop.help->way)), 0.5f)
            << station().name();
    }
    void tapTool(const std::string& path) { game.tap(station().object().child(path)); }
    // Takes a place in the car's own measure. The car is scaled to 1.6 in the workshop, so {1,
    // 0.5} lies 1.6 to the right of it and 0.8 above.
    Vec2 onCar(Vec2 place) const { return workshop.car->position() + place * 1.6f; }
    void rub(Ref<Object> tool, const std::function<bool()>& enough) {
        game.press(tool);
        // Each round sweeps over the car and back, a little slanted. The height climbs from 0.4 to
        // 1.4 in five rounds and then starts again. enough is asked only between rounds, and after
        // 14 of them the rubbing ends either way, so the caller has to check what came of it.
        for (int round = 0; round < 14 && !enough(); round++)
            for (float x : {-2.2f, 2.2f}) {
                float y = 0.4f + 0.25f * static_cast<float>(round % 5);
                game.moveTo(onCar({x, y}));
                game.wait(0.3f);
                game.moveTo(onCar({-x, y + 0.12f}));
            }
        game.lift();
        game.wait(1);
    }
};

// The whole way in one go: paint, wheels, stickers, props, wash and road. The order matters, as
// each station is reached by the button of the one before, and the wheel chosen early on is looked
// for at the very end.
TEST(CarDecoration, TheChildDecoratesAndWashesItsCar) {
    Child child;
    auto& [game, workshop] = child;
    auto& car = child.takeCar();
    child.seeHint();
    Texture before = car.colouringArea->picture.texture();
    child.tapTool("Paints/Colours/Colour2");
    game.press(child.onCar({-1.6f, 0.8f}));
    game.moveTo(child.onCar({1.6f, 0.9f}));
    game.wait(0.2f);
    game.lift();
    game.tap(child.station().object().child("PatternTab"));
    game.press(child.onCar({-1.6f, 1.2f}));
    game.moveTo(child.onCar({1.2f, 1.2f}));
    game.wait(0.2f);
    game.lift();
    EXPECT_FALSE(std::ranges::equal(before.pixels(), car.colouringArea->picture.texture().pixels()));

    child.goOn(workshop.nextButton, CarDecorationGame::wheels);
    child.seeHint();
    int factoryWheel = car.selectedWheelId;
    child.tapTool("Row/4");
    game.waitFor([&] { return workshop.resetButton->isShown(); }, 4);
    // The first tap arms the button, and the second comes within 36 frames and is ignored.
    for (int taps = 0; taps < 2; taps++) game.tap(workshop.resetButton);
    // Long enough for the next tap to count, yet short of the 3 seconds after which the button
    // would be disarmed.
    game.wait(1);
    EXPECT_EQ(car.selectedWheelId, 4) << "a tap loses nothing, nor do two quick ones";
    game.tap(workshop.resetButton);
    EXPECT_EQ(car.selectedWheelId, factoryWheel);
    // The reset took wheel 4 away, so another is chosen. It is the one that has to arrive on the
    // road.
    child.tapTool("Row/5");
    EXPECT_EQ(car.selectedWheelId, 5);

    child.goOn(workshop.nextButton, CarDecorationGame::stickers);
    child.seeHint();
    child.tapTool("StickerRow/Row/1");
    game.wait(1);
    child.goOn(workshop.nextButton, CarDecorationGame::props);
    child.seeHint();
    child.tapTool("PropsRow/Row/4");
    game.wait(1);
    child.goOn(workshop.carWashButton, CarDecorationGame::wash);
    child.seeHint();
    auto& wash = *WashStation::instance;
    // Nothing has been washed yet, so the tap must leave the child without a tool.
    game.tap(wash.toolButtons[2]->position());
    EXPECT_FALSE(wash.currentTool) << "the dryer waits for the water";
    child.rub(wash.toolButtons[0], [&] { return wash.step == 1; });  // pulled out of its tray, it works at once
    child.tapTool("Step2");
    auto wheel = car.object().child("Wheel1");
    game.press(wash.washTools[1]);
    game.moveTo(wheel);
    game.wait(0.5f);
    game.lift();
    // Looks for foam on the lower half of the wheel: below its middle, and with a negative
    // wayToWheel, which counts here as lying on it.
    auto isLowOnWheel = [&](Object* bubble) {
        return bubble->position().y < wheel->position().y && car.wayToWheel(bubble->position()) < 0;
    };
    EXPECT_TRUE(std::ranges::any_of(wash.foam->children(), isLowOnWheel));
    child.rub(wash.washTools[1], [&] { return wash.isSoapDone; });
    game.wait(1);
    child.rub(wash.shower, [&] { return wash.isRinsed; });
    // The shower is held on after the rinsing is done, and this is what makes the car float.
    game.press(wash.shower);
    game.wait(3.2f);
    // A second finger comes down while the first still holds the shower. It must not take the
    // shower out of the hand.
    input::fingerDown(7, {screenWidth() / 2, 50});
    game.wait(0.5f);
    EXPECT_TRUE(wash.shower->isHeld) << "whatever other hand comes to lie on the glass";
    input::fingerUp(7);
    EXPECT_GT(car.position().y, wash.carPlace.y + 0.3f) << "it floats";
    EXPECT_FALSE(workshop.nextButton->isShown()) << "nobody goes on from the water";
    game.lift();
    child.tapTool("Step2");
    EXPECT_EQ(wash.currentTool, wash.washTools[1]) << "the car can be soaped again";
    child.tapTool("Step3");
    // Gives the water time to run off. Only then is the car back at exactly carPlace and the way
    // on open again.
    game.wait(3);
    EXPECT_FALSE(wash.shower->water->isShown()) << "the water runs off";
    EXPECT_EQ(car.position(), wash.carPlace);
    EXPECT_TRUE(workshop.nextButton->isShown());
    child.rub(wash.washTools[2], [&] { return wash.step == 3; });
    child.tapTool("Step4");
    child.rub(wash.washTools[3], [&] { return wash.isComplete; });
    EXPECT_TRUE(wash.isComplete);
    EXPECT_GT(wash.washTools[3]->get<Collider>()->bounds().size().x, 2) << "small as it is by now, a finger finds it";

    // The number is taken before the scene changes, because the car on the road is another object
    // and can be found only by its id.
    int carId = car.carId;
    game.tap(workshop.carDashButton);
    game.waitFor("CarDash");
    game.wait(2);
    for (auto& one : findAll<DecoratedCar>())
        if (one->carId == carId) {
            EXPECT_EQ(one->selectedWheelId, 5) << "the child drives what it has decorated";
            return;
        }
    // Reached only if no car with this id was found, so an empty road cannot pass as a success.
    ADD_FAILURE() << "the decorated car is not on the road";
}

// Changes every part of the look that is saved, opens the scene anew and compares. Afterwards the
// reset must bring back the body as it was before the first stroke.
TEST(CarDecoration, TheCarStaysAsItWasLeft) {
    std::vector<Pixel> painted;
    int carId = 0;
    auto bodyOf = [](DecoratedCar& car) {
        // The pixels are copied into a vector of their own, so that they can still be compared
        // after the car is repainted or its scene is gone.
        auto pixels = car.colouringArea->picture.texture();
        return std::vector<Pixel>(pixels.pixels().begin(), pixels.pixels().end());
    };
    Child child;
    auto& [game, workshop] = child;
    auto& car = child.takeCar();
    carId = car.carId;
    auto factory = bodyOf(car);
    child.tapTool("Paints/Colours/Colour2");
    game.press(child.onCar({-1.6f, 0.8f}));
    game.moveTo(child.onCar({1.6f, 0.9f}));
    game.lift();
    car.setWheel(4);
    car.setProps(7);
    car.addSticker(3, {-0.5f, 0.9f})->order = 12;
    painted = bodyOf(car);
    EXPECT_NE(painted, factory);

    // Nothing here asks for a save, so leaving the scene has to do it. From now on car and
    // workshop belong to the old scene, and the test looks everything up again.
    openScene("CarDecoration");
    game.wait(1);
    auto again = [&] {
        for (auto& one : findAll<DecoratedCar>(true))
            if (one->carId == carId) return one;
        return Ref<DecoratedCar>();
    }();
    // The car may stand in a garage that has not been opened yet, so the garages are opened in
    // turn, 0, 1, 2 and 0 again, until its picture is there.
    for (int garage = 0; !again->colouringArea; garage++) {  // a garage loads its cars when it first comes up
        game.waitFor([&] { return again->colouringArea || game.first<Garages>()->isReady; }, 4);
        game.first<Garages>()->openGarage(garage % 3);
    }
    EXPECT_EQ(bodyOf(*again), painted);
    EXPECT_EQ(again->selectedWheelId, 4);
    EXPECT_EQ(again->selectedPropsId, 7);
    auto sticker = again->stickerParent->getBelow<CarSticker>();
    ASSERT_TRUE(sticker);
    EXPECT_EQ(sticker->spriteId, 3);
    EXPECT_EQ(sticker->order, 12);
    EXPECT_NEAR(sticker->object().localPosition().x, -0.5f, 1e-4f);

    // The reset must also reach back over the reopening: the first look comes from a file and not
    // from what this scene has loaded.
    again->resetData();
    game.wait(0.1f);
    EXPECT_EQ(bodyOf(*again), factory);
    EXPECT_FALSE(again->stickerParent->getBelow<CarSticker>());
    EXPECT_FALSE(again->currentProps);
}

TEST(CarDecoration, ACarGetsItsFirstLookBack) {
    Child child;
    auto& car = child.takeCar();
    auto kept = CarFiles::read(CarFiles::defaultFolder(), car.carId);
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->wheelId, car.selectedWheelId);
    // The stored first look is changed by hand to tell the cases apart: the car wears 5, the file
    // says 3. If the second saveDefaultCarData wrote over the file, the reset would give 5.
    kept->propsId = 3;
    CarFiles::write(CarFiles::defaultFolder(), car.carId, *kept);
    car.setProps(5);
    car.saveDefaultCarData();  // it is there
    car.resetData();
    EXPECT_EQ(car.selectedPropsId, 3);
}

TEST(CarDecoration, OnlyAChangedCarIsSaved) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    auto folder = CarFiles::folder();
    // Saves, looks whether a file has appeared and removes the folder, so that each question
    // starts with nothing on the disk.
    auto isSaved = [&] {
        car.saveCarData();
        bool isThere = CarFiles::read(folder, car.carId).has_value();
        std::filesystem::remove_all(folder);
        return isThere;
    };
    // A car that was only taken in has nothing to save.
    EXPECT_FALSE(isSaved());
    auto sticker = car.addSticker(3, {-0.5f, 0.9f});
    child.tapTool("Paints/Colours/Colour2");
    // Each of these must count as a change by itself. The reset stands last, when there is
    // something for it to undo.
    const std::function<void()> changes[]{
        [&] {
            game.press(child.onCar({-1.6f, 0.8f}));
            game.moveTo(child.onCar({1.6f, 0.9f}));
            game.lift();
        },
        [&] {
            car.paintColour({1, 0.8f, 0});
        },
        [&] { car.setWheel((car.selectedWheelId + 1) % 6); },
        [&] { car.setProps(2); },
        [&] {
            // The sticker is moved directly through its object and the car is not told, so saving
            // has to notice the new place by itself.
            sticker->object().setLocalPosition({0, 1});
        },
        [&] { car.resetData(); },
    };
    for (auto& change : changes) {
        change();
        // The difference of the two addresses is the place in the list, so a failure tells which
        // change was missed.
        EXPECT_TRUE(isSaved()) << &change - changes;
        // Nothing has changed since the last save, so no file may be written, although the folder
        // has just been removed.
        EXPECT_FALSE(isSaved()) << &change - changes;
    }
    car.setProps(3);
    // isSaved removed the folder, so whatever lies in it now was written by the pause.
    game::pause(true);
    EXPECT_FALSE(std::filesystem::is_empty(folder)) << "the app may be ended while it sleeps";
    game::pause(false);
}

TEST(CarDecoration, ADamagedFileLeavesTheCarAsItWasBuilt) {
    // Three kinds of damage: nothing at all, text that breaks off, and text that can be read but
    // holds a single colour, a sticker 99, props -3 and a wheel 77.
    for (auto text : {"", "{\"carDatas\":",
                      "{\"carDatas\":{\"textuteColor\":[{\"r\":1,\"g\":2,\"b\":3,\"a\":4}],\"stickerDatas\":[{\"spriteId\":99,"
                      "\"sortingOrder\":1,\"position\":{\"x\":0,\"y\":0,\"z\":0}}],\"propsId\":-3,\"wheelId\":77}}"}) {
        Child child([&] {
            // The files are there before the scene opens, and under each id from 1 to 8, so it
            // does not matter which car is taken.
            for (int id = 1; id <= 8; id++)
                writeFile(CarFiles::folder() / ("GameData_CarDecoration" + std::to_string(id) + ".json"), text);
        });
        auto& car = child.takeCar();
        EXPECT_EQ(car.selectedPropsId, 0) << text;
        // Wheel numbers go from 0 to 5, so the 77 must not get through.
        EXPECT_LT(car.selectedWheelId, 6) << text;
        EXPECT_FALSE(car.stickerParent->getBelow<CarSticker>()) << text;
    }
}

// Follows two stickers: first their order on the car, then saving while one is held, and at last
// how each falls off, one beside the car and one on a wheel.
TEST(CarDecoration, AStickerStaysOnTheCarOrFallsOff) {
    Child child;
    auto& [game, workshop] = child;
    auto& car = child.takeCar();
    child.goOn(workshop.nextButton, CarDecorationGame::wheels);
    child.goOn(workshop.nextButton, CarDecorationGame::stickers);
    auto& row = child.station().object().child("StickerRow/Row")->children();
    EXPECT_EQ(row.size(), CarDecorations::instance->stickerPictures.size()) << "all are there for every car,";
    // Each garage has three stickers of its own from number 12 on: for garage 2 the row starts
    // with 18.
    EXPECT_EQ(row.at(0)->name, std::to_string(12 + 3 * workshop.garages->selectedGarageId)) << "its own ones first";
    child.tapTool("StickerRow/Row/1");
    child.tapTool("StickerRow/Row/2");
    game.wait(1);
    auto stickers = car.stickerParent->allBelow<CarSticker>();
    ASSERT_EQ(stickers.size(), 2u);
    auto lower = stickers[0];
    game.drag(stickers[1], child.onCar({1.2f, 0.9f}));
    // The lower one is moved last, so its order has to rise above that of the other.
    game.drag(lower, child.onCar({-1.2f, 0.9f}));
    EXPECT_GT(lower->order, stickers[1]->order) << "what was moved last lies above";
    EXPECT_EQ(lower->object().parent(), car.stickerParent);
    workshop.keep();
    game.press(lower);
    // The first keep wrote both stickers. This one comes while a sticker is held and must leave
    // that file alone.
    workshop.keep();
    auto kept = CarFiles::read(CarFiles::folder(), car.carId);
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->stickers.size(), 2u) << "what is in the child's hand is not lost, however the app ends";
    game.lift();
    // Far up and to the right, beyond the body, so the sticker finds nothing to hold on to.
    game.drag(lower, child.onCar({3.2f, 2.6f}));
    game.wait(2);
    EXPECT_EQ(car.stickerParent->allBelow<CarSticker>().size(), 1u);
    game.drag(stickers[1], car.object().child("Wheel1"));
    game.wait(2);
    EXPECT_FALSE(car.stickerParent->getBelow<CarSticker>()) << "nobody would find it behind the wheel";
}

// A tap is one way to use a tray, and this is the other: the thing is dragged out and let go over
// the car.
TEST(CarDecoration, WhatLiesInATrayCanBePulledOntoTheCar) {
    Child child;
    auto& [game, workshop] = child;
    auto& car = child.takeCar();
    auto pull = [&](const std::string& path, Vec2 place) {
        game.drag(child.station().object().child(path), child.onCar(place));
        game.wait(0.5f);
    };
    child.goOn(workshop.nextButton, CarDecorationGame::wheels);
    // Picks a wheel the car does not have yet, otherwise the check would pass without any pull.
    int other = car.selectedWheelId == 5 ? 4 : 5;
    pull("Row/" + std::to_string(other), {1.2f, 0.5f});
    EXPECT_EQ(car.selectedWheelId, other);
    child.goOn(workshop.nextButton, CarDecorationGame::stickers);
    Vec2 place{-0.6f, 0.9f};
    pull("StickerRow/Row/1", place);
    auto sticker = car.stickerParent->getBelow<CarSticker>();
    ASSERT_TRUE(sticker);
    EXPECT_LT(distance(sticker->position(), child.onCar(place)), 0.1f) << "it stays where it was let go";
    auto row = child.station().object().child("StickerRow/Row");
    // Goes out over the car and back to the tray before the finger is lifted. Only the sticker
    // from the first pull may remain.
    game.press(row->child("0"));
    game.moveTo(child.onCar(place));
    game.moveTo(row->child("2"));
    game.lift();
    EXPECT_EQ(car.stickerParent->allBelow<CarSticker>().size(), 1u) << "it was put back into the tray";
}

TEST(CarDecoration, ANeighbourComesIntoTheMiddleByATapOrASwipe) {
    // On a wide screen the neighbours of the middle car can be seen and tapped.
    Child child([] { setScreenWidth(2400); });
    auto& [game, workshop] = child;
    auto& garages = *workshop.garages;
    game.waitFor([&] { return garages.isReady; }, 3);
    CarRow& row = *garages.garages.at(garages.selectedGarageId);
    game.wait(1);
    size_t middle = row.cars.size() / 2;
    auto first = row.chosen();
    EXPECT_EQ(first, row.cars[middle]) << "there are cars on both sides";
    game.tap(row.cars.at(middle - 1)->position() + Vec2{0, 1});
    EXPECT_EQ(row.chosen(), row.cars[middle - 1]);
    game.wait(1);
    // Starts above the cars and goes left by 8 units, which brings back the car that was in the
    // middle at first.
    game.press(Vec2{4, 2});
    game.moveTo(Vec2{-4, 2});
    game.lift();
    EXPECT_EQ(row.chosen(), first) << "pushed to the left, the next one comes";
    game.wait(1);
    // This swipe starts on the car in the middle, where a tap could also be meant. The row must
    // move on by one and still be there.
    game.press(Vec2{2, 0});
    game.moveTo(Vec2{-2, 0});
    game.lift();
    EXPECT_EQ(row.chosen(), row.cars.at(middle + 1)) << "also by the car itself, which is not taken";
    EXPECT_TRUE(row.object().isShown());
}

// The garage is changed straight after the tap on next, while the cars still slide. When it comes
// back, the slide must not have left them halfway.
TEST(CarDecoration, AGarageThatTurnsAwayWhileItsCarsSlideIsInOrderAfterwards) {
    Child child;
    auto& [game, workshop] = child;
    auto& garages = *workshop.garages;
    game.waitFor([&] { return garages.isReady; }, 3);
    game.wait(1);
    int first = garages.selectedGarageId;
    auto& row = *garages.garages.at(first);
    game.tap(row.next);
    for (int garage : {(first + 1) % 5, first}) {
        game.tap(garages.garageButtons->child(garage));
        game.wait(2);
    }
    // The chosen car belongs in the middle, at x = 0.
    EXPECT_NEAR(row.chosen()->position().x, 0, 0.01f);
}

TEST(CarDecorationAtRandom, AnyChildCanPlayIt) { childPlays("CarDecoration", 600); }

}  // namespace car_decoration
