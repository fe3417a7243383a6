// What a child's fingers meet in the app: a line "SCENE: THING | GESTURE | OUTCOME" for each trial. `tools/hands` plays this and
// compares two versions by it, so it also has to compile in somewhat older ones.
#include <cstdlib>
#include <map>
#include <numeric>
#include <set>

#include "core/game_frame/every_scene_play.h"
#include "core/motion/scroll_cam.h"
#include "core/player/saved_game.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "world/region_play.h"
#include "world/world.h"

namespace {

struct Hands : EveryScene {};

void tell(const std::string& thing, const std::string& gesture, const std::string& outcome) {
    printf("%s | %s | %s\n", thing.c_str(), gesture.c_str(), outcome.c_str());
    fflush(stdout);  // the app's log would land in the middle of a line
}

/// The finger goes there in so many frames.
void pushTo(Play& game, Vec2 from, Vec2 to, int frames) {
    for (int i = 1; i <= frames; i++) {
        input::fingerMoved(1, mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        game.wait(1 / 60.f);
    }
}

// ---- What answers

/// Somebody who has been here before: a new device would greet the grown-ups first.
void knowTheApp() {
    GameData data;
    data.timesPlayed = 3;
    data.isMusicOn = data.isSoundOn = true;
    SavedGame::save(data);
}

/// A scene some seconds after it has opened, in a world with the view there, and what is heard from then on.
struct Visit {
    using View = std::optional<Vec2>;

    Visit(const std::string& scene, View view) : game(scene, knowTheApp) {
        game.wait(4);
        if (view) look(*view);
        mixer.setListener([this](const AudioClip& clip) {
            std::string name = clip.name();
            heard.insert(name.substr(0, name.find_last_not_of("-0123456789") + 1));  // one of several barks is a bark
        });
    }
    ~Visit() { mixer.setListener({}); }

    void look(Vec2 middle) {
        mainCamera()->get<ScrollCam>()->lookAt(middle);
        game.wait(0.3f);
    }

    Play game;
    std::set<std::string> heard;
};

/// From one end of a world to the other; elsewhere the view that there is.
std::vector<Visit::View> views() {
    auto world = World::instance;
    if (!world || !mainCamera()->get<ScrollCam>() || world->to.x <= world->from.x) return {std::nullopt};
    std::vector<Visit::View> all;
    for (float x = world->from.x; x < world->to.x; x += 9)
        for (float y : {0.f, 7.f}) all.push_back(Vec2{x, y});
    return all;
}

/// Where on the screen each thing in view answers a finger: amid all such places.
std::map<std::string, Vec2> thingsInView() {
    constexpr float step = 30;
    std::map<std::string, std::vector<Vec2>> places;
    for (float y = step / 2; y < screenHeight; y += step)
        for (float x = step / 2; x < screenWidth(); x += step)
            if (auto thing = touchableAt(mainCamera()->toWorld({x, y}))) places[thing->path()].push_back({x, y});
    std::map<std::string, Vec2> things;
    for (auto& [thing, all] : places) {
        Vec2 middle = std::accumulate(all.begin(), all.end(), Vec2{}) / static_cast<float>(all.size());
        things[thing] = *std::ranges::min_element(all, {}, [&](Vec2 at) { return distance(at, middle); });
    }
    return things;
}

void touch(const std::string& scene, Visit::View view, const std::string& thing, Vec2 at, const std::set<std::string>& unasked) {
    std::map<std::string, Vec2> gestures{{"tap", {}},
                                         {"tap twice", {}},
                                         {"push", {at.x > screenWidth() / 2 ? -320.f : 320.f, 0}},
                                         {"pull up", {0, at.y > screenHeight / 2 ? -260.f : 260.f}}};
    for (auto& [gesture, way] : gestures) {
        Visit visit(scene, view);
        Vec2 before = mainCamera()->position();
        auto tap = [&] {
            input::fingerDown(1, at);
            visit.game.wait(0.08f);
            if (way != Vec2{}) pushTo(visit.game, at, at + way, 15);
        };
        tap();
        bool isMoved = mainCamera() && distance(mainCamera()->position(), before) > 0.7f;
        input::fingerUp(1);
        if (gesture == "tap twice") {
            visit.game.wait(0.5f);
            tap();
            input::fingerUp(1);
        }
        visit.game.wait(1.2f);
        bool isAnswered = !std::ranges::includes(unasked, visit.heard);
        tell(thing, gesture,
             std::string(isAnswered ? "answers" : "nothing") + (isMoved ? ", view moves" : "") +
                 (activeScene() != scene ? ", opens " + activeScene() : ""));
    }
}

TEST_P(Hands, Touch) {
    const std::string& scene = GetParam();
    std::vector<std::pair<Visit::View, std::map<std::string, Vec2>>> all;
    {
        Visit visit(scene, {});
        if (!mainCamera() || activeScene() != scene) return;  // it leads on by itself
        std::set<std::string> seen;
        for (auto& view : views()) {
            if (view) visit.look(*view);
            auto things = thingsInView();
            std::erase_if(things, [&](auto& thing) { return !seen.insert(thing.first).second; });
            all.emplace_back(view, things);
        }
    }
    for (auto& [view, things] : all) {
        if (things.empty()) continue;
        std::set<std::string> unasked;
        {
            Visit visit(scene, view);
            visit.game.wait(1.6f);
            unasked = visit.heard;
        }
        for (auto& [thing, at] : things) touch(scene, view, thing, at, unasked);
    }
}

// ---- What becomes of what is let go over a place

struct WorldVisit : InWorld {
    using InWorld::InWorld;
    void TestBody() override {}
};

Ref<Movable> make(const std::string& kind, Vec2 at) {
    static const std::map<std::string, std::string> templates{
        {"person", "world/person"}, {"dog", "world/animal"}, {"apple", "world/food/apple"}, {"teddy", "town/toys/teddy"}};
    auto thing = copyAt(objectTemplate(templates.at(kind)), at)->get<Movable>();
    if (kind == "dog") thing->get<Figure>()->become("puppy");
    return thing;
}

bool isPlace(const Spot& spot) {
    return spot.object().isActive() && spot.object().wholeGroup() != "UI" && !spot.holder() && !dynamic_cast<const Top*>(&spot);
}

std::string whereIs(const Ref<Movable>& thing, Vec2 goal) {
    if (!thing) return "gone";
    if (auto spot = thing->spot()) return spot->holder() ? "on " + spot->holder()->name() : "in " + spot->object().path();
    if (thing->isFalling()) return "falling";
    constexpr float near = 1.2f;
    Vec2 off = thing->position() - goal;
    if (off.length() < near) return "there";
    return off.x < -near ? "left" : off.x > near ? "right" : off.y < 0 ? "below" : "above";
}

void letGoOver(const std::string& scene, const std::string& place, const std::string& kind, const std::string& how) {
    WorldVisit visit(scene);
    Play& game = visit.game;
    game.wait(0.5f);
    auto spots = findAll<Spot>();
    auto found = std::ranges::find_if(spots, [&](auto& one) { return one->object().path() == place; });
    if (found == spots.end() || !(*found)->get<Collider>()) return;
    Spot& spot = **found;
    InWorld::look(spot.position());
    game.wait(0.2f);
    Vec2 goal = spot.get<Collider>()->bounds().middle();
    Rect view = mainCamera()->view();
    if (!view.holds(goal)) return;

    Ref<Movable> first;
    if (how == "onto a taken place") {
        first = make(kind, goal);
        if (!spot.wants(*first)) return;
        first->putInto(spot);
        game.wait(0.3f);
    } else if (how == "onto one before it") {
        first = make(kind, goal);
        game.wait(1.5f);
        if (!first || first->spot()) return;
        goal = first->position() + Vec2{0, first->get<Collider>()->bounds().size().y};
    }

    auto thing = make(kind, {std::clamp(goal.x + 2.5f, view.min.x + 1, view.max.x - 1), std::min(goal.y + 2, view.max.y - 1)});
    Vec2 from = mainCamera()->toScreen(thing->middle());
    input::fingerDown(1, from);
    game.wait(0.02f);
    pushTo(game, from, mainCamera()->toScreen(goal), 20);
    game.wait(0.25f);  // it is let go, not thrown
    input::fingerUp(1);
    game.wait(2.5f);
    tell(place, kind + " " + how, whereIs(thing, goal) + (how == "onto it" ? "" : "; the first: " + whereIs(first, goal)));
}

TEST_P(Hands, LetGo) {
    std::set<std::string> places;
    {
        WorldVisit visit(GetParam());
        visit.game.wait(1);
        if (World::instance)
            for (auto& spot : findAll<Spot>())
                if (isPlace(*spot)) places.insert(spot->object().path());
    }
    for (auto& place : places)
        for (auto kind : {"person", "dog", "apple", "teddy"})
            for (auto how : {"onto it", "onto a taken place", "onto one before it"}) letGoOver(GetParam(), place, kind, how);
}

/// It judges nothing, so it is no part of the tests.
std::vector<std::string> askedScenes() { return std::getenv("HANDS") ? allSceneNames() : std::vector<std::string>{}; }

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(Hands);
INSTANTIATE_TEST_SUITE_P(Scenes, Hands, testing::ValuesIn(askedScenes()), caseName);

}  // namespace
