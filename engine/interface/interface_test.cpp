/*
 * Plays the interface's components through whole frames: touches, wheel and keys go in, game::step
 * runs the frames, and the tests then read places, values and what listeners were told. Interface
 * brings the camera, the helpers and the clean-up. Scrolling and Typing build on it with a row of
 * items in a scroll view and with a text field that was already tapped. Both wait a few frames
 * before they measure or tap, since the components settle in those.
 */
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/content.h"
#include "engine/interface/blocker.h"
#include "engine/interface/drop_down.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/text_field.h"
#include "engine/interface/toggle.h"
#include "engine/panel.h"
#include "engine/touch.h"
#include "tools/workshop/fonts/fonts.h"

namespace {

// Writes down the touches that reach it: `+-` is a whole tap, `+lost` one that something else took
// over before the finger went up.
class Item : public Component {
public:
    COMPONENT(Item, Component)
    void pressed() override { felt += "+"; }
    void released() override { felt += isTouchLost() ? "lost" : "-"; }
    std::string felt;
};

struct Interface : testing::Test {
    // GoogleTest runs this once for each suite, before its first test, so that the texts find
    // their fonts.
    static void SetUpTestSuite() { prepareFonts(contentFolder() / "fonts"); }
    // The constructor runs before SetUp, so the fixtures built on this one have a camera there
    // without calling anything.
    Interface() { createObject("Camera")->add<Camera>(); }
    void TearDown() override { game::reset(); }

    template <class T>
    static Ref<T> make(Vec2 place, Vec2 size, Ref<Object> parent = nullptr) {
        // The box goes on before the component, which may look for a collider when it is enabled,
        // as Blocker does.
        auto object = createObject(std::string(T::typeName()), parent);
        object->setLocalPosition(place);
        object->template add<Box>()->size = size;
        return object->template add<T>();
    }
    // The world's origin is the middle of the screen and a unit is 108 pixels, so {2, 0} lies 216
    // to the right of the middle.
    static Vec2 screen(Vec2 world) { return Vec2{screenWidth() / 2, screenHeight / 2} + world * 108; }
    static void wait(float seconds) {
        // Sixty steps count as a second: 0.1 makes 6 of them, 0.05 makes 3.
        for (int i = 0; i < std::lround(seconds * 60); i++) game::step();
    }
    // A swipe that stays in its place: one frame for the press and three more, with the finger
    // lifted in the last.
    static void tap(Vec2 at) { swipe(at, at, 3); }
    /// Evenly, in so many frames.
    static void swipe(Vec2 from, Vec2 to, int frames) {
        input::fingerDown(0, screen(from));
        game::step();
        for (int i = 1; i <= frames; i++) {
            input::fingerMoved(0, screen(mix(from, to, float(i) / float(frames))));
            // Lifted before the last step and not after it, so that no frame without movement
            // comes between the swipe and its release.
            if (i == frames) input::fingerUp(0);
            game::step();
        }
    }
};

/// A window of 6 to 2 with ten items of 1 by 1 in it, 2 apart.
struct Scrolling : Interface {
    void SetUp() override {
        view = createObject("View")->add<ScrollView>();
        view->window = {6, 2};
        view->content = createObject("Content", view);
        view->margin = 0.5f;
        for (int i = 0; i < 10; i++) items.push_back(make<Item>({i * 2.f, 0}, {1, 1}, view->content));
        wait(0.1f);
        // Where the view rests by itself; the tests measure from here.
        first = view->place();
    }
    Ref<ScrollView> view;
    std::vector<Ref<Item>> items;
    float first = 0;
};

TEST_F(Scrolling, ATapTapsAndADragScrolls) {
    // The window begins at -3; the margin of 0.5 and half an item bring the middle of the first
    // one to -2.
    EXPECT_FLOAT_EQ(first, -2) << "the first item stands a margin behind the edge";
    // With the view at -2, item 1, which lies at 2 in the content, stands at 0.
    tap({0, 0});
    EXPECT_EQ(items[1]->felt, "+-");
    EXPECT_EQ(view->place(), first);
    struct Case {
        Vec2 to;
        int frames;
        const char* felt;
    };
    // A long drag along the row scrolls, and so does a short one within a single frame. One that
    // goes mostly across stays a tap, although it also goes 0.3 sideways.
    for (auto& [to, frames, felt] :
         {Case{{-1.5f, 0.3f}, 12, "+lost"}, Case{{-0.3f, 0}, 1, "+lost"}, Case{{0.3f, 1.5f}, 12, "+-"}}) {
        // The glide of the case before has to end first, or it would carry the view away from
        // where it is put.
        view->stop();
        view->setPlace(first);
        items[1]->felt.clear();
        swipe({0, 0}, to, frames);
        EXPECT_EQ(items[1]->felt, felt) << "to " << to.x << " " << to.y;
        // The view has moved exactly when the item lost its touch.
        EXPECT_EQ(view->place() < first - 0.1f, items[1]->felt == "+lost");
    }
}

TEST_F(Scrolling, BeginsAtItsStartEvenIfSentOnAtOnce) {
    auto content = createObject("Others", view);
    Ref<Item> last;
    for (int i = 0; i < 10; i++) last = make<Item>({i * 2.f, 0}, {1, 1}, content);
    auto other = createObject("Other")->add<ScrollView>();
    other->window = view->window;
    other->margin = view->margin;
    other->content = content;
    // Sent off before the view had a single frame. Ten seconds for the way mean that three frames
    // hardly move it, so its place still tells where it began.
    other->scrollTo(last, 10);
    wait(0.05f);
    EXPECT_NEAR(other->place(), first, 0.2f);
}

TEST_F(Scrolling, CodeBringsAThingIntoTheMiddleOrAsNearAsTheEndsAllow) {
    // Item 4 needs the place -8 for this, which lies between the ends, -16 and -2.
    view->scrollTo(items[4], 0.2f);
    wait(0.3f);
    EXPECT_NEAR(items[4]->position().x, 0, 0.01f);
    view->scrollTo(items[9], 0.2f);
    wait(0.3f);
    EXPECT_NEAR(items[9]->position().x, 2, 0.01f) << "half of it and the margin from the edge";
    // The middle would need the place 0, which is beyond the start at -2, so the view stops there.
    view->scrollTo(items[0], 0.2f);
    wait(0.3f);
    EXPECT_FLOAT_EQ(view->place(), first);
}

TEST_F(Scrolling, WhatIsHiddenAtTheEndLeavesNoEmptyWindow) {
    view->scrollTo(items[9], 0.2f);
    wait(0.3f);
    // Item 5, at 10 in the content, is now the last one. To stand at 2, a margin before the edge,
    // it needs the place -8, so the view has to come back from -16.
    for (int i = 6; i < 10; i++) items[i]->hide();
    wait(3);
    EXPECT_NEAR(items[5]->position().x, 2, 0.05f);
}

TEST_F(Scrolling, ARowThatGrowsBitByBitStaysInTheMiddle) {
    view->content = createObject("Row", view);
    view->content->add<Row>();
    for (int i = 0; i < 3; i++) view->after(0.2f * i, [this] { make<Item>({}, {1, 1}, view->content); });
    wait(3);
    // The second of three equal items is in the middle only if the view has followed the row as it
    // grew, not just placed its first item.
    EXPECT_NEAR(view->content->child(1)->position().x, 0, 0.05f);
}

TEST_F(Scrolling, WhatLiesOutsideOfTheWindowIsNotTouched) {
    // Item 3 stands at -2 + 6 = 4, while the window ends at 3. Two units further on it is at 2 and
    // feels the tap.
    tap({4, 0});
    EXPECT_EQ(items[3]->felt, "");
    EXPECT_TRUE(collidersAt({4, 0}).empty());
    view->setPlace(first - 2);
    tap({2, 0});
    EXPECT_EQ(items[3]->felt, "+-");
}

TEST_F(Scrolling, WhatLiesBehindThePanelsOfTheInterfaceKeepsStill) {
    auto button = make<Button>({0, -2}, {1, 1});
    int taps = 0;
    button->onTap.add(button.get(), [&] { taps++; });
    auto shade = make<Blocker>({}, {20, 10});
    shade->object().group = "UI";
    // The same swipe as in the test of gliding, where it does scroll, so only the shade can be
    // what keeps the view still.
    swipe({2, 0.8f}, {0, 0.8f}, 10);
    tap({0, -2});
    EXPECT_EQ(view->place(), first);
    EXPECT_EQ(taps, 0);
    shade->hide();
    wait(0.5f);  // a quick second tap was meant for the shade
    tap({0, -2});
    EXPECT_EQ(taps, 1);
}

TEST_F(Scrolling, ItGlidesOnAndComesToRestWithinItsEnds) {
    swipe({2, 0.8f}, {0, 0.8f}, 10);  // beside the items
    float released = view->place(), speed = view->speed;
    // Two units in ten frames are about 12 a second, and negative, as the content goes to the
    // left; the bound leaves plenty of room.
    EXPECT_LT(speed, -5);
    wait(3);
    EXPECT_LT(view->place(), released - 1);
    EXPECT_EQ(view->speed, 0);
    // Far more than the way that is left, so that only the end can stop it.
    view->speed = -1000;
    wait(3);
    EXPECT_FLOAT_EQ(view->place(), 3 - 0.5f - 18.5f) << "the last item stands a margin before the edge";
    // Pulls the view off its end before it is sent back to the start.
    swipe({-2, 0.8f}, {2.5f, 0.8f}, 10);
    view->speed = 1000;
    wait(3);
    EXPECT_FLOAT_EQ(view->place(), first);
}

TEST_F(Scrolling, AWheelRollsWhatLiesBelowThePointer) {
    // Gives how far the content went on, positive towards its end, once two seconds have let it
    // come to rest.
    auto roll = [&](Vec2 at, Vec2 notches) {
        float before = view->place();
        ScrollView::roll(screen(at), notches);
        wait(2);
        return before - view->place();
    };
    // A notch moves 1.5 here, so two of them make 3.
    EXPECT_NEAR(roll({0, 0}, {0, -2}), 3, 0.01f) << "towards the hand is onwards";
    EXPECT_NEAR(roll({0, 0}, {1, 0}), 1.5f, 0.01f);
    EXPECT_EQ(roll({0, 2}, {0, -1}), 0) << "beside it";
    // The rolls before went 3 + 1.5 = 4.5 onwards, so nine notches back get no further than these
    // 4.5.
    EXPECT_NEAR(roll({0, 0}, {0, 9}), -4.5f, 0.01f) << "no further than to its end";
    view->step = 2;
    roll({0, 0}, {0, -0.5f});
    // Half a notch moves nothing yet but is remembered: the next half makes it whole, and the view
    // goes on by one step of 2.
    EXPECT_FLOAT_EQ(view->place(), first);
    EXPECT_NEAR(roll({0, 0}, {0, -0.5f}), 2, 0.01f) << "a touchpad tells parts of a notch";
    make<Blocker>({}, {20, 10})->object().group = "UI";
    EXPECT_EQ(roll({0, 0}, {0, -1}), 0) << "a panel lies over it";
}

TEST_F(Scrolling, ItRestsAtWholeSteps) {
    view->step = 2;
    swipe({1, 0.8f}, {0.4f, 0.8f}, 30);
    wait(3);
    // std::remainder gives the distance to the nearest multiple of 2, on either side, so a place
    // just below one passes as well.
    EXPECT_NEAR(std::remainder(view->place(), 2), 0, 1e-5);
    view->step = 6;
    view->setPlace(-6);
    // The first round goes from -6 to -12, and the second starts there and comes back to -6.
    for (float way : {-1.f, 1.f}) {
        float before = view->place();
        // One unit in a second, only a sixth of the page.
        swipe({-way / 2, 0.8f}, {way / 2, 0.8f}, 60);
        wait(3);
        EXPECT_NEAR(view->place(), before + 6 * way, 0.01f) << "a slow hand turns a whole page, too";
    }
}

TEST_F(Scrolling, ATouchStopsAFastGlideAndNothingElse) {
    view->speed = -20;
    wait(0.1f);
    tap({0, 0});
    // The touch was used up by stopping the glide, so not even a press arrives.
    for (auto& item : items) EXPECT_EQ(item->felt, "");
    float stopped = view->place();
    wait(1);
    EXPECT_EQ(view->place(), stopped);
}

/// Three panels of 2 by 2 in a window of the same size.
TEST_F(Interface, OneOfThePanelsAlwaysComesToRest) {
    for (auto way : {ScrollView::Way::sideways, ScrollView::Way::upright}) {
        bool isUpright = way == ScrollView::Way::upright;
        Vec2 onwards = isUpright ? Vec2{0, 1} : Vec2{-1, 0};  // the finger's way to the next panel
        auto view = createObject("Reel")->add<ScrollView>();
        view->window = {2, 2};
        view->way = way;
        view->isEndless = view->hasPanels = true;
        view->content = createObject("Panels", view);
        auto row = view->content->add<EndlessRow>();
        row->spacing = 0;
        row->isUpright = isUpright;
        for (int i = 0; i < 3; i++) make<PanelTap>({}, {2, 2}, view->content);
        // Called by hand once the panels are there, as it measures and copies the children it
        // finds at that moment.
        row->arrange();
        // Which panel stands in the middle, or -1 between two. Copies would follow in whole
        // rounds, so the index modulo 3 names the panel.
        auto seen = [&] {
            for (Object* one : view->content->children())
                if (one->position().length() < 0.01f) return one->index() % 3;
            return -1;
        };
        std::vector<std::pair<int, int>> told;
        view->onRest.listen(view.get(), [&](int now, int before) { told.push_back({now, before}); });
        wait(0.5f);
        EXPECT_EQ(view->panel(), 0);
        EXPECT_EQ(seen(), 0);

        // The second call counts from panel 1, where the first one was heading, and so leads to 2.
        // The view never rests at 1, which is why {2, 0} is told first; two further on from 2 is 4
        // % 3 = 1, told as {1, 2}.
        view->goOn();
        view->goOn(1, 0.1f);  // from where it was sent, not from where it is
        wait(0.2f);
        view->goOn(2);
        wait(0.1f);
        EXPECT_TRUE(view->isMoving());
        wait(0.5f);
        EXPECT_FALSE(view->isMoving());
        EXPECT_EQ(told, (std::vector<std::pair<int, int>>{{2, 0}, {1, 2}}));
        EXPECT_EQ(seen(), 1);

        told.clear();
        // A push of 1.5 units, yet it leads only to the next panel, from 1 to 2.
        swipe(onwards * -0.6f, onwards * 0.9f, 20);
        EXPECT_TRUE(told.empty()) << "it still moves";
        wait(1);
        swipe(onwards * 0.3f, onwards * -0.3f, 40);  // too little
        wait(1);
        // The slow push back has changed nothing and told nothing, so it is this tap that leads
        // from 2 to 0.
        tap({0, 0});
        wait(1);
        EXPECT_EQ(told, (std::vector<std::pair<int, int>>{{2, 1}, {0, 2}}));
        EXPECT_EQ(seen(), 0);

        told.clear();
        for (int push = 0; push < 3; push++) {
            swipe(onwards * -0.6f, onwards * 0.9f, 20);
            wait(0.4f);
        }
        EXPECT_EQ(told.size(), 3) << "each has stopped in the middle, although the next push came soon";
        wait(1);

        int before = seen();
        for (int taps = 0; taps < 2; taps++) {
            tap({0, 0});
            wait(0.05f);
        }
        wait(1);
        EXPECT_EQ(seen(), (before + 1) % 3) << "a quick second tap does not hold it back";
        // Has to be gone before the next round builds its own reel in the same place.
        view->object().destroy();
        wait(0.1f);
    }
}

TEST_F(Interface, RowsAndGridsCloseTheirGaps) {
    auto row = createObject("Row")->add<Row>();
    row->spacing = 0.5f;
    row->isCentred = true;
    auto wide = make<Item>({}, {3, 1}, row), narrow = make<Item>({}, {1, 1}, row), last = make<Item>({}, {1, 1}, row);
    auto grid = createObject("Grid")->add<Grid>();
    grid->columns = 2;
    grid->cell = {2, 3};
    std::vector<Ref<Item>> cells;
    for (int i = 0; i < 4; i++) cells.push_back(make<Item>({}, {1, 1}, grid));
    wait(0.1f);
    // Widths of 3, 1 and 1 with two gaps of 0.5 make 6, so the row begins at -3 and the wide one
    // has its middle at -1.5.
    EXPECT_FLOAT_EQ(wide->object().localPosition().x, -1.5f);
    EXPECT_FLOAT_EQ(last->object().localPosition().x, 2.5f);
    EXPECT_EQ(cells[3]->object().localPosition(), (Vec2{2, -3}));
    narrow->hide();
    cells[0]->hide();
    wait(0.1f);
    // Without the narrow one the row is 4.5 long and begins at -2.25, so the last one reaches from
    // 1.25 to 2.25.
    EXPECT_FLOAT_EQ(last->object().localPosition().x, 1.75f);
    // Now the third of those shown, so it moves to the first column of the second row.
    EXPECT_EQ(cells[3]->object().localPosition(), (Vec2{0, -3}));
    grid->isCentred = true;
    cells[0]->show();
    cells[1]->hide();
    wait(0.1f);
    // Alone in a last row of two columns, it is moved by half a cell, 0.5 * 2 = 1.
    EXPECT_EQ(cells[3]->object().localPosition(), (Vec2{1, -3}));
}

TEST_F(Interface, AGridThatComesLateInAFrameIsNeverSeenInAHeap) {
    Ref<Item> second;
    // `after` makes the grid in the midst of a running frame, when it may be too late for the
    // grid's own `frame`.
    make<Item>({}, {1, 1})->after(0.1f, [&] {
        auto grid = createObject("Grid")->add<Grid>();
        make<Item>({}, {1, 1}, grid);
        second = make<Item>({}, {1, 1}, grid);
    });
    while (!second) game::step();
    // The loop ends with the very step in which the grid came, so this is what that frame would
    // show.
    EXPECT_EQ(second->object().localPosition(), (Vec2{2, 0}));
}

TEST_F(Interface, OfAGroupOfTogglesOneIsOn) {
    auto group = createObject("Group")->add<ToggleGroup>();
    std::vector<Ref<Toggle>> toggles;
    int changes = 0;
    for (int i = 0; i < 3; i++) {
        toggles.push_back(make<Toggle>({i * 2.f, 0}, {1, 1}, group));
        toggles[i]->onChanged.add(group.get(), [&] { changes++; });
    }
    auto single = make<Toggle>({0, 3}, {1, 1});
    EXPECT_EQ(group->ticked(), -1);
    tap({2, 0});
    tap({4, 0});
    // In a group, a tap on the one that is on changes nothing; the toggle without a group goes off
    // again below.
    tap({4, 0});
    EXPECT_EQ(group->ticked(), 2);
    EXPECT_EQ(changes, 3) << "on, off and on";
    tap({0, 3});
    EXPECT_TRUE(single->isTicked);
    tap({0, 3});
    EXPECT_FALSE(single->isTicked);
}

TEST_F(Interface, ASliderFollowsTheFingerBetweenItsEnds) {
    auto slider = make<Slider>({1, 0}, {5, 1});
    swipe({1, 0}, {2, 0}, 5);
    // One unit to the right of the middle gives 0.75, which fits a range of 4 units and not the
    // box's whole 5, where it would be 0.7.
    EXPECT_NEAR(slider->value, 0.75f, 0.01f);
    // The finger leaves the slider on two sides and still holds it, and the value stops at 1.
    swipe({1, 0}, {6, 2}, 5);
    EXPECT_EQ(slider->value, 1);
}

TEST_F(Interface, ADropDownShowsWhatWasChosen) {
    auto drop = make<DropDown>({}, {3, 1});
    drop->label = createObject("Label", drop)->add<Text>();
    drop->list = createObject("List", drop);
    drop->list->setLocalPosition({0, -1});
    auto words = createObject("Words", drop->list)->add<Grid>();
    words->columns = 1;
    words->cell = {3, 1};
    // The drop-down hides this one when it starts, so its copies alone take up the cells: at -1,
    // -2 and -3, counted from the drop-down.
    drop->entry = make<Button>({}, {3, 1}, words);
    createObject("Word", drop->entry)->add<Text>();
    drop->options = {"English", "Español", "Deutsch"};
    int changes = 0;
    drop->onChanged.add(drop.get(), [&] { changes++; });
    wait(0.1f);
    EXPECT_EQ(drop->label->text, "English");
    tap({0, -3});
    EXPECT_EQ(drop->chosen, 0) << "the list is closed";
    tap({0, 0});
    // Gives the grid time to place the words that have only now been shown.
    wait(0.1f);
    tap({0, -3});
    EXPECT_EQ(drop->label->text, "Deutsch");
    EXPECT_EQ(changes, 1);
    EXPECT_FALSE(drop->list->isShown());
    tap({0, 0});
    tap({5, 3});
    EXPECT_FALSE(drop->list->isShown()) << "a tap elsewhere closes it";
    tap({0, 0});
    EXPECT_TRUE(drop->list->isShown());
    // Hiding calls `disabled`, which closes the list, so that it does not come back open.
    drop->object().hide();
    drop->object().show();
    EXPECT_FALSE(drop->list->isShown()) << "its page was closed meanwhile";
}

struct Typing : Interface {
    void SetUp() override {
        field = make<TextField>({}, {6, 1});
        field->text = createObject("Letters", field)->add<Text>();
        wait(0.1f);
        // Begins the typing, so each test can send letters at once.
        tap({0, 0});
    }
    void press(keyboard::Key key, int times = 1) {
        while (times--) keyboard::onKey(key);
    }
    Ref<TextField> field;
};

TEST_F(Typing, LettersGoWhereTheCaretStands) {
    keyboard::onTyped("Zoé");
    // Takes away a whole letter, although `é` has two bytes in UTF-8.
    press(keyboard::Key::erase);
    keyboard::onTyped("ë");
    press(keyboard::Key::begin);
    press(keyboard::Key::right);
    // The caret stands behind the `Z`, and the line break is dropped, as a field has one line.
    keyboard::onTyped("a\n");
    EXPECT_EQ(field->value(), "Zaoë");
    // More often than there are letters: at either end of the text the key does nothing.
    press(keyboard::Key::eraseNext, 5);
    EXPECT_EQ(field->value(), "Za");
    press(keyboard::Key::erase, 5);
    EXPECT_EQ(field->value(), "");
    keyboard::onTyped("Li");
    // Left of the letters, so the caret goes before the `L`.
    tap({-2, 0});
    keyboard::onTyped("O");
    EXPECT_EQ(field->value(), "OLi") << "a tap puts the caret down";
    tap({0, 4});
    keyboard::onTyped("x");
    EXPECT_EQ(field->value(), "OLi") << "a tap elsewhere ends it";
}

TEST_F(Typing, AKeyboardOnTheScreenCoversNoField) {
    // Pretends that the keyboard takes up a part of the screen. The function is shared by all
    // tests, so the old one is kept.
    auto before = std::exchange(keyboard::isOnScreen, [] { return true; });
    auto panel = createObject("Panel")->add<Panel>();
    auto low = make<TextField>({0, -3}, {6, 1}, panel);
    low->text = createObject("Letters", low)->add<Text>();
    wait(0.1f);
    tap({0, -3});
    wait(0.5f);
    // The field has come up from -3 along with its panel, but is still on the screen.
    EXPECT_GT(low->position().y, 1);
    EXPECT_LT(low->position().y, 4);
    int sent = 0;
    low->onEnter.add(low.get(), [&] { sent++; });
    press(keyboard::Key::enter);
    wait(1);
    // Enter has ended the typing, and the panel went back to its place.
    EXPECT_FLOAT_EQ(low->position().y, -3);
    EXPECT_EQ(sent, 1);
    // Put back for the tests after this one. EXPECT goes on after a failure, so this line is
    // reached even then.
    keyboard::isOnScreen = before;
}

TEST_F(Typing, AFieldThatIsNotSeenOpensNoKeyboard) {
    // Ends the typing that SetUp began, so that only beginTyping can start it again.
    tap({0, 4});
    field->object().hide();
    field->beginTyping();
    EXPECT_FALSE(field->isTyping());
    field->object().show();
    field->beginTyping();
    EXPECT_TRUE(field->isTyping());
}

TEST_F(Typing, JapaneseIsShownWhileItIsBeingChosen) {
    keyboard::onTyped("は");
    // Text that is still being composed is shown behind the value but is no part of it.
    keyboard::onComposed("なk");
    EXPECT_EQ(field->text->text, "はなk");
    press(keyboard::Key::erase);
    EXPECT_EQ(field->value(), "は") << "the key belongs to the choice";
    // The choice ends with an empty composition, and its result then comes as typed letters.
    keyboard::onComposed("");
    keyboard::onTyped("なこ");
    EXPECT_EQ(field->text->text, "はなこ");
}

TEST_F(Typing, ItIsNoLongerThanAllowedAndCanBeSecret) {
    field->most = 3;
    keyboard::onTyped("äb");
    // Both would make four letters, so neither is taken, while the single one after them still
    // fits.
    keyboard::onTyped("cd");
    keyboard::onTyped("ç");
    // Letters count and not bytes, of which these three have five in UTF-8.
    EXPECT_EQ(field->value(), "äbç");
    field->isSecret = true;
    press(keyboard::Key::left);
    EXPECT_EQ(field->text->text, "•••");
    // The caret stands before the `ç`, so the `b` goes, although only dots are shown.
    press(keyboard::Key::erase);
    EXPECT_EQ(field->value(), "äç");
}

}  // namespace
