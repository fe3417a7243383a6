#include "engine/collider.h"

#include <gtest/gtest.h>

#include "engine/group.h"
#include "engine/panel.h"
#include "engine/sprite.h"

namespace engine_test {

class Drawing : public Visual {
public:
    COMPONENT(Drawing, Visual)
    Rect bounds() const override { return Rect::around(position(), {1, 1}); }
    void draw(Canvas&) const override {}
};

struct Colliders : testing::Test {
    void TearDown() override { game::reset(); }

    template <class T = Box>
    static Ref<T> make(const std::string& name, Vec2 place, Ref<Object> parent = nullptr) {
        auto object = createObject(name, parent);
        object->setPosition(place);
        return object->add<T>();
    }
    static std::string names(const std::vector<Ref<Collider>>& all) {
        std::string text;
        for (auto& one : all) text += (text.empty() ? "" : " ") + one->name();
        return text;
    }
    static std::string at(Vec2 place, const Query& query = {}) { return names(collidersAt(place, query)); }
};

TEST_F(Colliders, EveryShapeHoldsWhatLiesInIt) {
    auto box = make("box", {0, 0});
    box->size = {4, 1};
    box->object().setLocalTurn(90);
    auto circle = make<Circle>("circle", {10, 0});
    circle->radius = 1;
    circle->object().setLocalScale({-2, 1});
    auto capsule = make<Capsule>("capsule", {20, 0});
    capsule->size = {4, 2};
    auto letterL = make<Outline>("L", {30, 0});
    letterL->points = std::vector<Vec2>{{0, 0}, {0, 3}, {1, 3}, {1, 1}, {3, 1}, {3, 0}};
    letterL->object().setLocalScale({-1, 1});
    auto line = make<Edge>("line", {40, 0});
    line->points = std::vector<Vec2>{{-1, 0}, {0, 0}, {1, 1}};
    struct {
        Vec2 place;
        const char* found;
    } cases[] = {
        {{0.4f, 1.9f}, "box"},   {{1.9f, 0.4f}, ""},      {{11.9f, 0}, "circle"}, {{11.5f, 1.5f}, ""},  {{20, 0.9f}, "capsule"},
        {{21.9f, 0}, "capsule"}, {{21.8f, 0.8f}, ""},     {{29.5f, 2.5f}, "L"},   {{27.5f, 0.5f}, "L"}, {{28.5f, 1.5f}, ""},
        {{30.5f, 0.5f}, ""},     {{40.5f, 0.5f}, "line"}, {{40.5f, 0.6f}, ""},
    };
    for (auto& [place, found] : cases) EXPECT_EQ(at(place), found) << place.x << " " << place.y;
}

TEST_F(Colliders, AnOutlineFollowsThePicture) {
    // A ring with a gap on the right, like a C, and a speck beside it.
    Texture ring(100, 100);
    for (int y = 0; y < 100; y++)
        for (int x = 0; x < 100; x++) {
            float away = distance({x + 0.5f, y + 0.5f}, {50, 50});
            if (away > 30 && away < 48 && !(x > 50 && std::abs(y - 50) < 15)) ring.set(x, y, {0, 0, 0, 255});
        }
    ring.set(99, 99, {0, 0, 0, 255});
    auto outline = make<Outline>("C", {5, 0});
    outline->object().add<Sprite>()->picture = Picture::from(ring);
    outline->fit();
    EXPECT_EQ(at({4.6f, 0}), "C");
    EXPECT_EQ(at({5, 0.4f}), "C");
    EXPECT_EQ(at({5, 0}), "") << "through the middle";
    EXPECT_EQ(at({5.4f, 0}), "") << "through the gap";
    EXPECT_EQ(at({5.495f, 0.495f}), "") << "a speck is nothing to touch";
}

TEST_F(Colliders, ChangesTakeEffectAtOnce) {
    auto door = make("door", {0, 0});
    Ref<Object> house = createObject("house");
    door->object().setParent(house);
    auto isFoundAfter = [&](auto change) {
        change();
        return !collidersAt({5, 5}).empty();
    };
    EXPECT_FALSE(isFoundAfter([] {}));
    EXPECT_TRUE(isFoundAfter([&] { house->setPosition({5, 5}); }));
    EXPECT_FALSE(isFoundAfter([&] { door->setOn(false); }));
    EXPECT_TRUE(isFoundAfter([&] { door->setOn(true); }));
    EXPECT_FALSE(isFoundAfter([&] { house->hide(); }));
    EXPECT_TRUE(door->holds({5, 5})) << "who asks it by name gets an answer all the same";
    EXPECT_TRUE(isFoundAfter([&] { house->show(); }));
    EXPECT_FALSE(isFoundAfter([&] { house->setLocalScale(0); })) << "scaled to nothing";
    EXPECT_TRUE(isFoundAfter([&] { house->setLocalScale(1); }));
    EXPECT_FALSE(isFoundAfter([&] { door->offset = {3, 0}; }));
    EXPECT_TRUE(isFoundAfter([&] { door->size = {8, 1}; }));
    EXPECT_FALSE(isFoundAfter([&] { house->setFlip(0, 90); })) << "seen from the side";
    EXPECT_TRUE(isFoundAfter([&] { house->setFlip(0, 0); }));
    EXPECT_FALSE(isFoundAfter([&] { house->destroy(); }));
}

TEST_F(Colliders, HitsAtAPlaceComeFrontMostFirst) {
    auto picture = [](Ref<Box> on, int order) {
        on->object().add<Drawing>()->order = order;
        return on;
    };
    auto back = picture(make("back", {}), 0), front = picture(make("front", {}), 5), middle = picture(make("middle", {}), 0);
    EXPECT_EQ(at({}), "front middle back") << "of equal ones the later sibling lies in front";
    back->object().setDepth(-1);
    EXPECT_EQ(at({}), "front back middle") << "then the nearer one";

    // Its front-most picture counts, but not one below a nearer collider.
    auto hat = createObject("hat", middle);
    hat->add<Drawing>()->order = 7;
    EXPECT_EQ(at({}), "middle front back");
    hat->add<Box>();
    EXPECT_EQ(at({}), "hat front back middle");

    make("spot", {}, front);
    EXPECT_EQ(at({}), "hat spot front back middle") << "without a picture, it lies where its parent lies";
}

TEST_F(Colliders, APanelLiftsNothingOutOfTheGroupAroundIt) {
    auto group = createObject("group"), panel = createObject("panel", group);
    group->add<Group>();
    panel->add<Panel>()->order = 50;
    make("inside", {}, panel)->object().add<Drawing>();
    make("front", {})->object().add<Drawing>()->order = 10;
    EXPECT_EQ(at({}), "front inside") << "as they are seen";
}

TEST_F(Colliders, AScrollViewCutsOffWhatItHolds) {
    auto list = createObject("list");
    list->setPosition({3, 0});
    list->add<Group>()->window = {2, 2};
    make("picture", {4, 0}, list);
    EXPECT_EQ(at({3.9f, 0}), "picture");
    EXPECT_EQ(at({4.1f, 0}), "");
}

TEST_F(Colliders, AreasAndGroups) {
    make("near", {1, 0});
    auto far = make("far", {4, 0});
    far->object().group = "fruit";
    EXPECT_EQ(names(collidersInCircle({0, 0}, 0.4f)), "");
    EXPECT_EQ(names(collidersInCircle({0, 0}, 0.6f)), "near");
    EXPECT_EQ(names(collidersInBox({2.5f, 1.5f}, {4, 1.9f})), "");
    EXPECT_EQ(names(collidersInBox({2.5f, 1.5f}, {4, 1.9f}, 45)), "near") << "turned, it reaches down";
    EXPECT_EQ(names(collidersInBox({2, 0}, {6, 1}, 0, {.group = "fruit"})), "far");
}

TEST_F(Colliders, HitsOnAWayComeNearestFirst) {
    make("cloud", {0, 4});
    make<Circle>("ball", {0, 1});
    auto ground = make<Edge>("ground", {0, -3});
    ground->points = std::vector<Vec2>{{-9, 0}, {9, 0}};
    make("aside", {3, 0});

    auto hits = castRay({0, 4}, {0, -2}, 10);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider->name(), "cloud") << "the shape that it starts in";
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[1].collider->name(), "ball");
    EXPECT_NEAR(hits[1].distance, 2.5f, 1e-4);
    EXPECT_NEAR(distance(hits[1].point, {0, 1.5f}), 0, 1e-4);
    EXPECT_NEAR(distance(hits[1].normal, {0, 1}), 0, 1e-4);
    EXPECT_NEAR(hits[2].distance, 7, 1e-4);
    EXPECT_EQ(castRay({0, 4}, {0, -1}, 2).size(), 1u) << "no further than asked";

    hits = castBox({3, 4}, {1, 1}, 0, {0, -1}, 10);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].collider->name(), "aside");
    EXPECT_NEAR(hits[0].distance, 3, 0.03);
    hits = castBox({0, 1}, {1, 1}, 0, {}, 0);
    ASSERT_EQ(hits.size(), 1u) << "a way without length finds what lies there";
    EXPECT_EQ(hits[0].collider->name(), "ball");
}

}  // namespace engine_test
