/*
 * Builds small scenes and checks what comes to the screen, mostly by reading single pixels of a
 * screenshot and naming their colour. The fixture gives each test a camera on white ground and
 * clears the game afterwards; its `add` makes coloured squares, and `seenAt` draws the whole scene
 * anew and turns a place into a pixel. Many tests look, change something and look again, so they
 * also cover what drawing keeps from one picture to the next. Where game logic has to react,
 * `game::step` must run before the next look. A second fixture writes picture files into a folder
 * of its own and follows when their pixels are read, moved and dropped.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <set>
#include <thread>

#include "engine/content.h"
#include "engine/game.h"
#include "engine/group.h"
#include "engine/keyboard.h"
#include "engine/line_drawing.h"
#include "engine/log.h"
#include "engine/panel.h"
#include "engine/particles.h"
#include "engine/picture_name.h"
#include "engine/picture_store.h"
#include "engine/sprite.h"
#include "engine/test_folder.h"
#include "engine/touch.h"
#include "engine/window.h"

namespace {

const Colour red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, white{1, 1, 1};

/// A plain square, 2 units wide.
Picture square() {
    // Static, so all squares share one texture: 20 pixels at 10 to the unit make 2 units. A square
    // at the origin thus covers -1 to 1 both ways, which the places in the tests rely on.
    static const Texture texture(20, 20, {255, 255, 255, 255});
    return Picture::from(texture, 10);
}

// An exact match gives the name; anything else gives its red, green and blue as numbers, so a
// failed check shows what was really seen. Alpha counts for the match but is not printed.
std::string nameOf(Pixel pixel) {
    struct Named {
        const char* name;
        Pixel pixel;
    };
    for (auto& [name, known] : {Named{"red", {255, 0, 0, 255}}, Named{"green", {0, 255, 0, 255}}, Named{"blue", {0, 0, 255, 255}},
                                Named{"white", {255, 255, 255, 255}}})
        if (pixel == known) return name;
    return std::to_string(pixel.r) + " " + std::to_string(pixel.g) + " " + std::to_string(pixel.b);
}

struct Drawing : testing::Test {
    void SetUp() override {
        camera = createObject("Camera")->add<Camera>();
        // Where a test reads "white", nothing was drawn over the ground, unless it shows a white
        // picture.
        camera->background = white;
    }
    void TearDown() override {
        game::reset();
        // A test may leave a listener that refers to its own local variables, which are gone by
        // now, so it must not stay set.
        setMistakeListener({});
    }

    // Without a place, squares lie exactly on one another at the origin, and the one added last is
    // in front as long as nothing else decides.
    Ref<Sprite> add(const Colour& colour, Vec2 place = {}, Ref<Object> parent = nullptr) {
        auto sprite = createObject("Square", parent)->add<Sprite>();
        sprite->picture = square();
        sprite->colour = colour;
        sprite->setPosition(place);
        return sprite;
    }
    /// What the tablet shows at a place of the world.
    static Pixel pixelAt(Vec2 place, int width = 480) {
        // The view is 10 units high, so 360 pixels make 36 to the unit, counted from the middle
        // and upwards. {1, 0} at a width of 480 is pixel 276, 180. The place must lie on the
        // picture: at that width x stays within about 6.6 and y within 5. If the camera has moved,
        // places count from the middle of its view.
        Texture seen = screenshot(width, 360);
        return seen.at(int(width / 2 + place.x * 36), int(180 + place.y * 36));
    }
    static std::string seenAt(Vec2 place, int width = 480) { return nameOf(pixelAt(place, width)); }

    Ref<Camera> camera;
};

TEST_F(Drawing, LayerThenOrderThenDepthThenTreeDecide) {
    struct Case {
        const char* why;
        std::function<void(Sprite& first, Sprite& second)> change;
        const char* front;
    };
    // Each case starts with a new pair, red first and green second, so green is in front until the
    // change. Several changes also push the other square the opposite way, so that only the
    // stronger rule can explain the result.
    for (auto& [why, change, front] : std::initializer_list<Case>{
             {"the last sibling lies in front", [](Sprite&, Sprite&) {}, "green"},
             {"a later place in the tree", [](Sprite&first, Sprite&) { first.object().setIndex(100); }, "red"},
             {"nearer beats the tree", [](Sprite&first, Sprite&) { first.object().setDepth(-1); }, "red"},
             {"so does a nearer parent",
              [](Sprite&first, Sprite&) {
                  auto parent = createObject("Near");
                  // As the first in the tree, the parent would put red behind by its place alone;
                  // only its depth can bring red to the front.
                  parent->setIndex(0);
                  parent->setDepth(-1);
                  first.object().setParent(parent);
              },
              "red"},
             {"order beats depth",
              [](Sprite&first, Sprite&second) {
                  first.order = 1;
                  second.object().setDepth(-5);
              },
              "red"},
             {"steps lift all below", [](Sprite&first, Sprite&) { shiftOrder(&first, 70000); }, "red"},
             {"layer beats order",
              [](Sprite&first, Sprite&second) {
                  first.layer.index = 1;
                  second.order = INT_MAX;
              },
              "red"}}) {
        auto first = add(red), second = add(green);
        // This look also sorts the list before the change, so the next one tests a change to a
        // list that is already in order.
        EXPECT_EQ(seenAt({}), "green") << "before: " << why;
        change(*first, *second);
        EXPECT_EQ(seenAt({}), front) << why;
        // The lesser place is drawn earlier and lies further back, so green must come before red
        // exactly when red is seen.
        EXPECT_EQ(drawPlace(*second) < drawPlace(*first), front == std::string("red")) << why;
        first->destroy();
        second->destroy();
        game::step();
    }
}

TEST_F(Drawing, AGroupIsSortedAsOnePicture) {
    auto figure = createObject("Figure");
    auto group = figure->add<Group>();
    auto back = add(blue, {}, figure), front = add(red, {}, figure);
    // 500 would beat the order 0 of the green square if both were compared directly. Inside the
    // group it only ranks red against blue, while the group itself stands at 0 and earlier in the
    // tree than green.
    front->order = 500;
    auto other = add(green);
    EXPECT_EQ(seenAt({}), "green") << "orders count only inside the group";
    EXPECT_TRUE(drawPlace(*front) < drawPlace(*other));
    group->order = 1;
    EXPECT_EQ(seenAt({}), "red");
    EXPECT_TRUE(drawPlace(*other) < drawPlace(*back));
    // One more than the red square has, so blue comes to the front inside the group.
    back->order = 501;
    EXPECT_EQ(seenAt({}), "blue");

    // It fades as one: the red square below the blue one does not shine through.
    group->colour.a = 0.5f;
    other->hide();
    Pixel seen = pixelAt({});
    // Blue at half strength over white gives 128, 128, 255. If each square faded by itself, red
    // would first leave 255, 128, 128 and blue over it about 128, 64, 191, so green tells the two
    // ways apart.
    EXPECT_NEAR(seen.r, 128, 1);
    EXPECT_NEAR(seen.g, 128, 1);
    EXPECT_EQ(seen.b, 255);

    // Now 501, 500 and 0 are compared directly, and blue wins. The fading must be gone as well, or
    // the colour would not be pure.
    group->setOn(false);
    other->show();
    EXPECT_EQ(seenAt({}), "blue") << "without the group, each for itself";
    group->setOn(true);
    group->colour.a = 1;
    // One unit wide around the middle, the window reaches to 0.5, so 0.4 is inside and 0.6
    // outside, although the squares go on to 1.
    group->window = {1, 1};
    EXPECT_EQ(seenAt({0.4f, 0.4f}), "blue");
    EXPECT_EQ(seenAt({0.6f, 0}), "green") << "the window cuts the group off";
    EXPECT_EQ(visualsAt({0.6f, 0}).back(), Ref<Visual>(other)) << "for a finger, too";
    // Blue keeps its order of 501 and now competes with green directly; no window holds it back,
    // so it reaches to 1 again.
    back->object().setParent(nullptr);
    EXPECT_TRUE(drawPlace(*other) < drawPlace(*back));
    EXPECT_EQ(seenAt({0.6f, 0}), "blue") << "taken out, it is whole again";
}

TEST_F(Drawing, MasksActOnTheirRangeAndInTheirGroup) {
    auto hole = createObject("Hole")->add<Mask>();
    hole->picture = square();
    // The mask covers -1 to 1 and both squares 0 to 2. At 0.5 all three overlap, at 1.5 only the
    // squares, at -0.5 only the mask.
    auto inside = add(red, {1, 0}), outside = add(green, {1, 0});
    inside->masked = Masked::inside;
    outside->masked = Masked::outside;
    EXPECT_EQ(seenAt({0.5f, 0}), "red");
    EXPECT_EQ(seenAt({1.5f, 0}), "green");
    EXPECT_EQ(seenAt({-0.5f, 0}), "white") << "a mask is not seen itself";

    // The range now begins at order 10 and the squares have 0, so no mask acts on them: what needs
    // to be inside vanishes, and what needs to be outside is seen whole.
    hole->from.order = 10;
    EXPECT_EQ(seenAt({0.5f, 0}), "green") << "both lie before its range";
    inside->order = outside->order = 10;
    EXPECT_EQ(seenAt({0.5f, 0}), "red");
    // The range moves on to 11, so the squares at 10 lie before it once more.
    shiftOrder(hole, 1);
    EXPECT_EQ(seenAt({0.5f, 0}), "green") << "its range is lifted with it";
    hole->from.order = 0;

    auto group = createObject("Group");
    group->add<Group>();
    inside->object().setParent(group);
    outside->object().setParent(group);
    EXPECT_EQ(seenAt({0.5f, 0}), "green") << "a mask outside does not reach into a group";
    hole->object().setParent(group);
    EXPECT_EQ(seenAt({0.5f, 0}), "red");
    EXPECT_EQ(seenAt({1.5f, 0}), "green");
    auto free = add(blue, {0, 0});
    free->masked = Masked::outside;
    EXPECT_EQ(seenAt({0.5f, 0}), "blue") << "nor one in a group out of it";

    // The group as a whole now obeys masks beside it, while its squares still obey the one within.
    // The frame covers 1 to 3 across and -0.5 to 1.5 upwards: {1.5, 0} is in the frame and out of
    // the hole, {0.5, 0} misses the frame at the side, and {1.5, -0.7} misses it below.
    group->get<Group>()->masked = Masked::inside;
    auto frame = createObject("Frame")->add<Mask>();
    frame->picture = square();
    frame->setPosition({2, 0.5f});
    // Blue would cover {0.5, 0}, where the white ground has to show.
    free->hide();
    EXPECT_EQ(seenAt({1.5f, 0}), "green") << "both masks at once";
    EXPECT_EQ(seenAt({0.5f, 0}), "white");
    EXPECT_EQ(seenAt({1.5f, -0.7f}), "white");
}

/// What fades is drawn on an image of its own first, which holds only its part of the screen.
TEST_F(Drawing, AFadingGroupStaysInPlaceWithItsMasksAndGroups) {
    auto outer = createObject("Outer"), inner = createObject("Inner", outer);
    outer->add<Group>()->colour.a = 0.5f;
    inner->add<Group>()->colour.a = 0.5f;
    add(red, {-4, 2}, outer);
    add(blue, {4, -3}, inner)->masked = Masked::inside;
    auto hole = createObject("Hole", inner)->add<Mask>();
    hole->picture = square();
    hole->setPosition({5, -3});
    auto other = createObject("Other");
    other->add<Group>()->colour.a = 0.5f;
    add(green, {0, 4}, other);
    // One fading group leaves half of the white: 128. Blue fades twice, in the inner group and
    // again in the outer one, so a quarter remains and red and green are 255 * 0.75 = 191. Most
    // places lie 0.1 from an edge, so an image put back slightly out of place would show. The
    // margin allows for rounding at each step.
    auto expect = [](Vec2 place, int r, int g, int b) {
        Pixel seen = pixelAt(place);
        EXPECT_TRUE(std::abs(seen.r - r) < 3 && std::abs(seen.g - g) < 3 && std::abs(seen.b - b) < 3)
            << place.x << " " << place.y << ": " << nameOf(seen);
    };
    expect({-4.9f, 2.9f}, 255, 128, 128);
    expect({-3.1f, 1.1f}, 255, 128, 128);
    expect({-2.9f, 1.1f}, 255, 255, 255);
    expect({4.1f, -3.9f}, 191, 191, 255);
    expect({4.9f, -2.1f}, 191, 191, 255);
    expect({3.9f, -3}, 255, 255, 255);
    expect({0.9f, 4.9f}, 128, 255, 128);
    expect({0, 2.9f}, 255, 255, 255);
}

TEST_F(Drawing, AlphaAndFillAreExact) {
    auto sprite = add(red);
    for (float alpha : {0.f, 0.25f, 0.5f, 1.f}) {
        sprite->colour.a = alpha;
        // Red over white keeps its red at 255 whatever the alpha, so only the other channels tell:
        // an alpha of 0.25 leaves 191 of green.
        EXPECT_NEAR(pixelAt({}).g, 255 * (1 - alpha), 1) << alpha;
    }
    struct Case {
        Sprite::Way way;
        float fill;
        Vec2 there, missing;
    };
    using enum Sprite::Way;
    // A quarter of 2 units is 0.5, so filling to the right ends at -0.5, between the places -0.6
    // and -0.4. The round way starts at the top and runs clockwise: the left side is reached at
    // 0.75 and is seen at 0.8, while {-0.2, 0.8} lies at about 0.96 and is missing.
    for (auto& [way, fill, there, missing] :
         {Case{right, 0.25f, {-0.6f, 0.9f}, {-0.4f, 0.9f}}, Case{left, 0.25f, {0.6f, 0}, {0.4f, 0}},
          Case{up, 0.25f, {0.9f, -0.6f}, {0.9f, -0.4f}}, Case{down, 0.25f, {0, 0.6f}, {0, 0.4f}},
          Case{round, 0.25f, {0.5f, 0.2f}, {0.5f, -0.2f}}, Case{round, 0.8f, {-0.8f, 0}, {-0.2f, 0.8f}}}) {
        sprite->fillWay = way;
        sprite->fill = fill;
        EXPECT_EQ(seenAt(there), "red") << int(way);
        EXPECT_EQ(seenAt(missing), "white") << int(way);
    }
}

TEST_F(Drawing, PanelsStayOnTheScreenAndAnchorsInTheirCorner) {
    auto panel = createObject("Panel");
    panel->add<Panel>()->order = 100;
    auto button = add(red, {}, panel);
    button->object().setLocalPosition({1, 4});
    button->object().add<Anchor>();
    // It lies in the world just where the button will appear at 4 to 3, one order below the panel,
    // so seeing red there shows that the panel's order counts.
    auto tree = add(green, {30 - 5 * 4 / 3.f + 1, 4});
    tree->order = 99;
    camera->setPosition({30, 0});
    // The panel and the anchor follow the camera and the screen in a step, so the button's
    // position is right only after it.
    game::step();
    EXPECT_NEAR(button->position().x, 30 - 5 * 4 / 3.f + 1, 1e-4) << "it has a place in the world";
    for (int width : {480, 840}) {
        float left = -5.f * float(width) / 360;
        // The button's middle is 1 unit from the left edge and the button 2 wide, so it ends at 2
        // units, whatever the width of the screen.
        EXPECT_EQ(seenAt({left + 1.9f, 4}, width), "red") << width;
        EXPECT_NE(seenAt({left + 2.1f, 4}, width), "red") << width;
    }
    auto friendly = createObject("Friend");
    friendly->setLocalPosition({2, 0});
    friendly->hide();
    friendly->add<Anchor>()->nearest = 5.4f;
    friendly->show();
    // Half the screen is 11.11, 6.67 and 5.56 units wide. Two units in from the edge is -9.11 on
    // the first; on the second it would be -4.67, closer to the middle than 5.4 allows, so it is
    // held at -5.4. On the third even that leaves only 0.16 to the edge, and the object goes 2
    // units beyond it, to -7.56.
    for (auto [width, place] : {std::pair{2400.f, 2 - 5 * 2400 / 1080.f}, {1440.f, -5.4f}, {1200.f, -2 - 5 * 1200 / 1080.f}}) {
        setScreenWidth(width);
        game::step();
        EXPECT_NEAR(friendly->localPosition().x, place, 1e-4) << "beside the game on a screen " << width << " wide, or outside";
    }
    friendly->setLocalPosition({1, 0});
    setScreenWidth(2400);
    game::step();
    EXPECT_EQ(friendly->localPosition().x, 1) << "who has come to the middle meanwhile stays there";
    setScreenWidth(1440);
    camera->size = 10;
    game::step();
    EXPECT_EQ(seenAt({-5 * 4 / 3.f + 1.9f, 4}), "red") << "as large as before";
    camera->object().setLocalScale(0.25f);
    game::step();
    EXPECT_EQ(seenAt({-5 * 4 / 3.f + 1.9f, 4}), "red") << "also for a camera that has come closer";
    // The size is half the height of the view, and the camera's scale shrinks it: 2 * 10 * 0.25 =
    // 5.
    EXPECT_NEAR(camera->view().size().y, 5, 1e-4);
    auto inner = createObject("Inner", panel)->add<Panel>();
    game::step();
    // The outer panel's scale must not be applied a second time to the inner one.
    EXPECT_EQ(inner->object().scale(), panel->scale()) << "also a panel in another";
    auto twin = copy(Ref<Object>(button), panel);
    // The copy takes the place that the anchor has already worked out; it must not be moved by the
    // edge again.
    EXPECT_EQ(twin->localPosition(), button->object().localPosition());
}

TEST_F(Drawing, BoundsGoAroundAllThatIsSeenBelow) {
    auto tree = createObject("Tree");
    EXPECT_EQ(boundsOf(*tree), Rect());
    add(red, {3, 0}, tree);
    add(green, {0, -2}, tree);
    add(blue, {9, 9}, tree)->object().hide();
    // Red spans 2 to 4 across and -1 to 1 upwards, green -1 to 1 and -3 to -1. The hidden blue
    // square would have stretched this to 10.
    EXPECT_EQ(boundsOf(*tree), (Rect{{-1, -3}, {4, 1}}));
}

TEST_F(Drawing, EachCameraShowsItsGroupsInItsPartOfTheScreen) {
    camera->viewport = {0, 0, 0.5f, 1};
    auto second = createObject("Second")->add<Camera>();
    second->viewport = {0.5f, 0, 0.5f, 1};
    second->background = blue;
    second->groups = {"right"};
    auto both = add(red, {0, 0});
    auto right = add(green, {0, 0});
    right->object().group = "right";
    Texture seen = screenshot(480, 360);
    // Both squares stand at the origin, which each camera shows in the middle of its half: pixel
    // 120 on the left and 360 on the right.
    EXPECT_EQ(nameOf(seen.at(120, 180)), "red") << "what another camera claims is not shown here";
    EXPECT_EQ(nameOf(seen.at(360, 180)), "green");
    EXPECT_EQ(nameOf(seen.at(360, 20)), "blue");
    // The right half of a screen 1440 wide runs from 720 to 1440, so its middle is 1080.
    EXPECT_NEAR(distance(second->toWorld({1080, 540}), {}), 0, 1e-4);

    // One that draws into a texture, which another thing shows.
    second->viewport = {};
    second->target = Texture(40, 40);
    both->picture = Picture::from(second->target, 20);
    // The tint has to be white, or it would colour what the other camera drew.
    both->colour = white;
    camera->viewport = {};
    // The first camera does not show the green square itself, since the second claims its group;
    // green can only come by way of the texture. There the square fills 8 of 40 pixels, so 0.9
    // already shows the blue ground.
    EXPECT_EQ(seenAt({0, 0}), "green");
    EXPECT_EQ(seenAt({0, 0.9f}), "blue");
    EXPECT_EQ(nameOf(second->target.at(20, 20)), "green");
    EXPECT_EQ(nameOf(photograph(*camera, 100, 100).at(50, 50)), "green");
}

TEST_F(Drawing, AMissingPictureIsToldOnceAndLooksSoft) {
    int lines = 0;
    // Adds 1 for each line that names the picture. Two sprites ask for it, and the count must
    // still be 1.
    setMistakeListener([&](std::string_view line) { lines += line.find("there is no picture unheard-of") != line.npos; });
    for (float x : {-2.f, 2.f}) {
        auto sprite = add(white, {x, 0});
        sprite->picture = Picture("unheard-of 2 leaf=sun");
        // The parts of a name may come in another order and still mean the same picture.
        EXPECT_TRUE(sprite->picture == Picture("unheard-of leaf=sun 2"));
    }
    Pixel seen = pixelAt({2, 0});
    // Not white, as if nothing were there, and not a strong colour either.
    EXPECT_LT(seen.g, 250);
    EXPECT_GT(seen.g, 150);
    EXPECT_EQ(lines, 1);
}

TEST_F(Drawing, LinesAreEvenRoundAndDashed) {
    auto line = createObject("Line")->add<LineDrawing>();
    line->colour = {1, 0, 0, 0.5f};
    line->width = 1;
    // The second place is only 0.05 from the first and is dropped. The line runs from {-3, 0} to a
    // corner at the origin and on up to {0, 3}.
    for (Vec2 place : {Vec2{-3, 0}, Vec2{-2.95f, 0}, Vec2{0, 0}, Vec2{0, 3}}) line->growTo(place);
    EXPECT_EQ(line->points.size(), 3u) << "short steps are left out";
    Pixel inside = pixelAt({-2, 0});
    EXPECT_NEAR(inside.g, 128, 1);
    // The line reaches 0.5 to each side and past its ends. {0.3, -0.3} is 0.42 from the corner and
    // inside. All must have the same colour: where the pieces overlap at the corner, half-clear
    // red must not be laid on twice.
    for (Vec2 place : {Vec2{-3.4f, 0}, Vec2{-2, 0.4f}, Vec2{0, 0}, Vec2{0.3f, -0.3f}, Vec2{0, 3.4f}})
        EXPECT_TRUE(pixelAt(place) == inside) << place.x << " " << place.y;
    // {-3.4, 0.4} is 0.57 from the end and {0.45, -0.45} 0.64 from the corner: square ends or a
    // pointed corner would cover them.
    for (Vec2 place : {Vec2{-3.4f, 0.4f}, Vec2{-2, 0.6f}, Vec2{0.45f, -0.45f}, Vec2{-3.6f, 0}})
        EXPECT_EQ(seenAt(place), "white") << place.x << " " << place.y;
    line->width = 0.2f;
    // One unit of line and one of gap alternate along the whole way. {-1.5, 0} is 1.5 from the
    // start, in the first gap; {0, 1.5} is 3 + 1.5 = 4.5 along, in the third dash.
    line->dash = 1;
    EXPECT_TRUE(pixelAt({-2.5f, 0}) == inside);
    EXPECT_EQ(seenAt({-1.5f, 0}), "white");
    EXPECT_TRUE(pixelAt({0, 1.5f}) == inside) << "dashes go on round the corner";
}

TEST_F(Drawing, TheWindowTellsWhereFingersAre) {
    window::openUnseen();
    // The hidden window is 16 x 16, of which the game fills 16 x 12 in the middle.
    auto finger = [](uint32_t type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.tfinger.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    };
    int backKeys = 0;
    onBackKey.listen(camera.get(), [&] { backKeys++; });
    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_AC_BACK;
    SDL_PushEvent(&key);
    std::string letters;
    keyboard::onLetter.listen(camera.get(), [&](char letter) { letters += letter; });
    keyboard::close();
    key.key.keysym.sym = SDLK_l;
    SDL_PushEvent(&key);
    finger(SDL_FINGERDOWN, 700, 0.5f, 0.5f);
    // 0.125 of 16 pixels is 2, just the bar above the game, so this finger is at the game's upper
    // left corner. Window places count downwards and the game's upwards, hence 1080.
    finger(SDL_FINGERDOWN, 701, 0, 0.125f);
    EXPECT_TRUE(window::takeEvents());
    game::step();
    ASSERT_EQ(fingers().size(), 2u);
    EXPECT_EQ(fingers()[0].screen, (Vec2{720, 540}));
    EXPECT_EQ(fingers()[1].screen, (Vec2{0, 1080}));
    EXPECT_EQ(backKeys, 1);
    // The back key must not arrive as a letter too.
    EXPECT_EQ(letters, "l");
    finger(SDL_FINGERUP, 700, 0.5f, 0.5f);
    finger(SDL_FINGERUP, 701, 0, 0.125f);
    window::takeEvents();
    game::step();
    game::step();
    EXPECT_TRUE(fingers().empty());
}

TEST_F(Drawing, ParticlesPlayAndTakeTheirObjectAlong) {
    auto play = [] {
        // Seeded anew for each play, so that both take the same random numbers.
        seedRandom(7);
        auto stars = createObject("Stars")->add<Particles>();
        stars->pictures = {square()};
        stars->tints = {red};
        stars->burst = 10;
        stars->rate = 30;
        stars->seconds = 0.5f;
        stars->speed = {2, 4};
        stars->removes = true;
        return stars;
    };
    auto stars = play();
    for (int i = 0; i < 30; i++) game::step();
    // Thirty steps are half a second: 10 at once and 30 * 0.5 = 15 after them.
    EXPECT_NEAR(float(stars->count()), 25, 1);
    Rect place = stars->bounds();
    EXPECT_GT(place.size().x, 3);
    stopTime();
    for (int i = 0; i < 100; i++) game::step();
    EXPECT_EQ(stars->bounds(), place) << "they stand still with the game";
    startTime();
    for (int i = 0; i < 58; i++) game::step();
    EXPECT_TRUE(stars);
    for (int i = 0; i < 5; i++) game::step();
    // Without the stopped time, the object is still there after 88 steps and gone after 93, so it
    // leaves at about 1.5 seconds. Its reference turns false by itself.
    EXPECT_FALSE(stars);
    auto again = play();
    for (int i = 0; i < 30; i++) game::step();
    EXPECT_EQ(again->bounds(), place) << "the same luck gives the same picture";
}

/// Pictures 2 high in files, their upper half red: a small one, one that is too large for a page, and one as high as a page.
struct DrawingFiles : Drawing {
    DrawingFiles() {
        setContentFolder(folder.path);
        std::filesystem::create_directories(folder / "pictures");
        struct Size {
            const char* name;
            int width, height;
        };
        for (auto [name, width, height] : {Size{"ball", 20, 20}, Size{"wall", 1200, 1200}, Size{"tower", 255, 1020}}) {
            // The density follows from the height, so each picture is 2 units high however many
            // pixels it has; the tower is only 0.5 wide.
            PictureData data{.width = width, .height = height, .density = height / 2.f, .origin = {width / 2.f, height / 2.f}};
            data.rgba.assign(size_t(4) * width * height, 255);
            // The rows of a file begin at the top, so the first half of the bytes is the upper
            // half; without green and blue, white turns red.
            for (size_t i = 0; i < data.rgba.size() / 2; i += 4) data.rgba[i + 1] = data.rgba[i + 2] = 0;
            writePicture(folder / "pictures" / pictureFile(name), data);
        }
    }
    ~DrawingFiles() override {
        // Pixels outlive one reset in case the next scene shows them, so it takes two rounds, each
        // with a drawing, to let go of what came from this folder.
        for (int i = 0; i < 2; i++) {
            game::reset();
            screenshot(16, 12);
        }
        setContentFolder(before);
    }
    TestFolder folder;
    // Set before the constructor's body runs, so it holds the folder from before the change.
    std::filesystem::path before = contentFolder();
};

TEST_F(DrawingFiles, OnlyWhatIsSeenOrNearTakesMemory) {
    Picture ball("ball"), wall("wall");
    // Either the pixels are there or they are on their way; both count as taking memory.
    auto isRead = [](const Picture& picture) { return picture.shared()->image || picture.shared()->coming.valid(); };
    writeFile(folder / "scenes/pond/Pond.xml", R"(<scene>
        <object name="Shelf"><object name="Hidden" picture="ball" shown="no"/></object>
        <object name="Far" picture="wall" at="40 0"/>
        <template name="Copied" picture="ball"/>
    </scene>)");
    openScene("Pond");
    game::step();
    screenshot(480, 360);
    EXPECT_FALSE(isRead(ball) || isRead(wall));
    // The wall now spans 8 to 10, while the view ends at about 6.7: not seen yet, but near.
    findObject("Far")->setPosition({9, 0});
    screenshot(480, 360);
    EXPECT_TRUE(isRead(wall)) << "it may come into view soon";
    findObject("Shelf")->child("Hidden")->show();
    // The first picture after it is shown must already have it, so drawing cannot leave it out
    // while its file is read.
    EXPECT_EQ(seenAt({0, 0.5f}), "red") << "no picture is ever missing";
}

/// Where the right end of a panorama is seen, the left one takes no memory; and it is read once, whatever its size rounds to.
TEST_F(DrawingFiles, OfALargePictureTheSeenPartIsReadOnce) {
    for (int width = 2001; width < 2040; width += 3) {
        PictureData data{.width = width, .height = 8, .density = 54, .origin = {width / 2.f, 4}};
        data.rgba.assign(size_t(4) * width * 8, 255);
        std::string name = "panorama" + std::to_string(width);
        writePicture(folder / "pictures" / pictureFile(name), data);
        Picture panorama(name);
        // The right end lies at 2 and the view begins at about -6.7, so less than 9 of some 37
        // units are seen.
        auto shown = add({1, 1, 1}, {-panorama.size().x / 2 + 2, 0});
        shown->picture = panorama;
        screenshot(480, 360);
        uint32_t first = panorama.shared()->image;
        screenshot(480, 360);
        // Another image would mean that the part was read again although nothing had moved.
        EXPECT_EQ(panorama.shared()->image, first) << width;
        EXPECT_LT(panorama.shared()->held.size().x, panorama.size().x * 0.6f) << width;
        shown->object().hide();
    }
}

TEST_F(DrawingFiles, WhatWillComeIntoViewCanBeReadAhead) {
    auto far = add({1, 1, 1}, {80, 0});
    far->picture = Picture("ball");
    screenshot(480, 360);
    EXPECT_FALSE(far->picture.shared()->coming.valid());
    // At 80 it is far out of view, so only this request can start the reading.
    readAhead(far);
    EXPECT_TRUE(far->picture.shared()->coming.valid());
}

/// Only some are on their way at a time; each that arrives lets the next ones begin.
TEST_F(DrawingFiles, ManyLargePicturesAreReadAheadInTurn) {
    std::vector<Ref<Sprite>> all;
    auto hall = createObject("Hall");
    screenshot(16, 12);
    for (int i = 0; i < 8; i++) {
        PictureData data{.width = 1001, .height = 2, .density = 1, .origin = {500, 1}};
        data.rgba.assign(size_t(4) * data.width * data.height, 255);
        std::string name = "curtain" + std::to_string(i);
        writePicture(folder / "pictures" / pictureFile(name), data);
        all.push_back(add(white, {5000, 0}, hall));
        all.back()->picture = Picture(name);
    }
    readAhead(hall);
    auto isThere = [](auto& one) { return one->picture.shared()->image != 0; };
    // Drawing goes on between short waits. It ends as soon as all have arrived, or after 1000
    // rounds, so a picture that never comes fails the count below and does not hang the test.
    for (int i = 0; i < 1000 && !std::ranges::all_of(all, isThere); i++) {
        screenshot(16, 12);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(std::ranges::count_if(all, isThere), 8);
}

TEST_F(DrawingFiles, PixelsGoWithTheScenesThatShowThem) {
    Picture ball("ball"), wall("wall");
    // The size is known before anything has been drawn.
    EXPECT_EQ(ball.size(), (Vec2{2, 2}));
    add({1, 1, 1}, {-2, 0})->picture = ball;
    add({1, 1, 1}, {2, 0})->picture = wall;
    add({1, 1, 1}, {0, 0})->picture = Picture("tower");
    EXPECT_EQ(seenAt({0, 0.5f}), "red");
    EXPECT_EQ(seenAt({0, -0.5f}), "white");
    EXPECT_EQ(seenAt({-2, 0.5f}), "red");
    EXPECT_EQ(seenAt({2, 0.5f}), "red");
    EXPECT_EQ(seenAt({2, -0.5f}), "white");
    EXPECT_TRUE(ball.shared()->image && wall.shared()->image);
    game::reset();
    screenshot(16, 12);
    EXPECT_TRUE(ball.shared()->image) << "the next scene may show it again";
    game::reset();
    screenshot(16, 12);
    EXPECT_FALSE(ball.shared()->image || wall.shared()->image);
}

/// Every fifth of them stays, and lies on fewer pages then.
TEST_F(DrawingFiles, WhatIsStillSeenMovesTogetherWhenRoomIsNeeded) {
    pictures::makeRoom();
    screenshot(16, 12);  // gaps among what was drawn before would take them in
    std::vector<Ref<Sprite>> all;
    for (int i = 0; i < 40; i++) {
        PictureData data{.width = 150, .height = 100 + i, .density = 150, .origin = {75, 50}};
        // Each tile has a colour of its own, and i * 6 is at most 234, so it fits into a byte. A
        // tile that was moved wrongly would show the colour of another.
        for (int pixel = 0; pixel < data.width * data.height; pixel++)
            for (int channel : {i * 6, 255 - i * 6, 100, 255}) data.rgba.push_back(static_cast<uint8_t>(channel));
        std::string name = "tile" + std::to_string(i);
        writePicture(folder / "pictures" / pictureFile(name), data);
        all.push_back(add({1, 1, 1}, {float(i % 8) * 1.5f - 5, float(i / 8) * 1.5f - 3}));
        all.back()->picture = Picture(name);
    }
    // Counts the different images that hold the eight tiles that stay.
    auto pages = [&] {
        std::set<uint32_t> images;
        for (size_t i = 0; i < all.size(); i += 5) images.insert(all[i]->picture.shared()->image);
        return images.size();
    };
    screenshot(480, 360);
    size_t before = pages();
    for (size_t i = 0; i < all.size(); i++)
        if (i % 5) all[i]->object().hide();
    pictures::makeRoom();
    screenshot(480, 360);
    EXPECT_FALSE(all[1]->picture.shared()->image);
    EXPECT_LT(pages(), before);
    // The middle of each tile must show its own colour, so its pixels have moved along with its
    // place on the page.
    for (int i = 0; i < 40; i += 5)
        EXPECT_EQ(pixelAt(all[i]->position()), (Pixel{uint8_t(i * 6), uint8_t(255 - i * 6), 100, 255})) << i;
}

TEST_F(Drawing, PaintedTexturesAreSeenAtOnce) {
    Texture sheet(20, 20, {255, 0, 0, 255});
    add(white)->picture = Picture::from(sheet, 10);
    // Drawn once before the changes, so the texture is already in use when its pixels are set.
    EXPECT_EQ(seenAt({-0.9f, -0.9f}), "red");
    // The place looked at falls where the four lowest pixels on the left meet; all of them are
    // set, so mixing neighbours cannot blur the colour.
    sheet.set(0, 0, {0, 0, 255, 255});
    sheet.set(1, 1, {0, 0, 255, 255});
    sheet.set(0, 1, {0, 0, 255, 255});
    sheet.set(1, 0, {0, 0, 255, 255});
    EXPECT_EQ(seenAt({-0.9f, -0.9f}), "blue") << "rows count from below";
    EXPECT_EQ(seenAt({0.9f, 0.9f}), "red");

    // Reaches each of the 400 pixels once. Twenty steps visit all columns, as 7 and 20 share no
    // factor; each further twenty move a column's row by 211, that is by 11 of 20, which runs
    // through all rows.
    for (int i = 0; i < 400; i++) sheet.set(i * 7 % 20, i * 211 / 20 % 20, {0, 0, 255, 255});  // all of it, here and there
    for (float i : {-0.9f, -0.3f, 0.4f, 0.9f}) EXPECT_EQ(seenAt({i, -i}), "blue") << i;
}

TEST_F(Drawing, ATextureCanLieWhereAnotherPictureLay) {
    // The texture is a temporary, so the picture has to keep its pixels alive. The rectangle, not
    // the pixel size, sets where it lies: 4 wide and 2 high, with its corner at {0, 1}.
    add(blue)->picture = Picture::from(Texture(20, 20, {255, 255, 255, 255}), {{0, 1}, {4, 3}});
    EXPECT_EQ(seenAt({3.9f, 2.9f}), "blue");
    EXPECT_EQ(seenAt({-0.1f, 1.1f}), "white");
}

TEST_F(Drawing, AStretchedPictureKeepsItsSides) {
    Texture stripes(30, 10, {0, 255, 0, 255});
    for (int y = 0; y < 10; y++)
        for (int x = 0; x < 10; x++) {
            stripes.set(x, y, {255, 0, 0, 255});
            stripes.set(20 + x, y, {0, 0, 255, 255});
        }
    auto sprite = add(white);
    sprite->picture = Picture::from(stripes, 10);  // three stripes, each 1 wide
    sprite->stretch = {4, 2};
    // The stretch is added to the size of 3 by 1. The middle takes up all the extra width, so the
    // red side still ends at -2.5 and the blue one begins at 2.5.
    EXPECT_EQ(sprite->bounds(), Rect::around({}, {7, 3}));
    EXPECT_EQ(seenAt({-3.4f, 1.4f}), "red");
    EXPECT_EQ(seenAt({-2.6f, 0}), "red");
    EXPECT_EQ(seenAt({-2.4f, 0}), "green");
    EXPECT_EQ(seenAt({2.4f, -1.4f}), "green");
    EXPECT_EQ(seenAt({2.6f, 0}), "blue");
}

}  // namespace
