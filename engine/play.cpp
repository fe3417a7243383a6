#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <cstring>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/common_play.h"
#include "engine/log.h"
#include "engine/window.h"

namespace {

std::vector<std::string> mistakes;

[[noreturn]] void fail(const std::string& what, Play::Here here) {
    throw std::runtime_error(std::string(here.file) + ":" + std::to_string(here.line) + ": " + what);
}

volatile sig_atomic_t runningFrame = 0, seenFrame = 0;  ///< 0 between frames
std::array<char, 200> ending;                           ///< what is said of the running one if it never ends

/// Ends the test program when a frame never ends. It comes in the middle of anything, so it only writes what lies ready.
void watch(int) {
    constexpr int longest = 300;  // seconds, on a busy machine
    if (runningFrame && runningFrame == seenFrame) {
        [[maybe_unused]] auto written = write(STDERR_FILENO, ending.data(), strlen(ending.data()));
        _exit(1);
    }
    seenFrame = runningFrame;
    alarm(longest);
}

/// What a finger reaches first, for the ear's notes.
std::string reached(Vec2 screen) {
    auto thing = mainCamera() ? touchableAt(mainCamera()->toWorld(screen)) : nullptr;
    return thing ? " " + thing->name : "";
}

/// With `THUMB=left`, `right` or `lower` in the environment a second finger rests on that edge of the screen all the time.
void restThumb() {
    constexpr int thumb = 9;
    static const char* edge = std::getenv("THUMB");
    if (!edge) return;
    float middle = screenHeight / 2;
    Vec2 at = std::string_view(edge) == "left" ? Vec2{12, middle} : Vec2{screenWidth() - 12, middle};
    if (std::string_view(edge) == "lower") at = {screenWidth() * 0.6f, 20};
    input::fingerDown(thumb, at);
}

/// With `SLIDE=1` in the environment a tap slides as far as one may, each time in another direction.
void slide() {
    static const char* slides = std::getenv("SLIDE");
    static int taps = 0;
    auto finger = std::ranges::find(fingers(), 0, &Finger::id);
    if (!slides || finger == fingers().end()) return;
    constexpr float next = 100;  // degrees
    input::fingerMoved(0, finger->start + turned({tapReach() * 0.9f, 0}, next * static_cast<float>(taps++)));
    playing::frames(1);
}

/// With `THINK=seconds` in the environment the child looks for so long before each touch.
void think() {
    static const char* seconds = std::getenv("THINK");
    if (seconds) playing::frames(static_cast<int>(std::atof(seconds) * 60));
}

bool isOnScreen(Vec2 screen) { return screen.x >= 0 && screen.y >= 0 && screen.x <= screenWidth() && screen.y <= screenHeight; }

bool isWithin(const Object* thing, const Object& whole) {
    while (thing && thing != &whole) thing = thing->parent().get();
    return thing;
}

/// The middle first, then spots all over it.
std::vector<Vec2> spotsOn(const Collider& collider) {
    Rect area = collider.bounds();
    std::vector<Vec2> spots{area.middle()};
    constexpr int steps = 8;
    for (int y = 1; y < steps; y++)
        for (int x = 1; x < steps; x++) spots.push_back(area.min + area.size() * Vec2{x / 8.f, y / 8.f});
    std::erase_if(spots, [&](Vec2 spot) { return !collider.holds(spot); });
    return spots;
}

}  // namespace

void playing::frames(int count) {
    static int frame = 0;
    for (int i = 0; i < count; i++) {
        snprintf(ending.data(), ending.size(), "A frame of the scene %s did not end within minutes.\n", activeScene().c_str());
        runningFrame = ++frame;
        game::step();
        film();
        watchFaces();
        watchTouches();
    }
    runningFrame = 0;
}

void playing::begin() {
    signal(SIGALRM, watch);
    watch(0);
    game::reset();
    if (const char* phone = std::getenv("PHONE"); phone && *phone) {
        int width = std::atoi(phone);  // 1 stands for the longest ones
        setScreenWidth(static_cast<float>(width > 1 ? width : 2400));
    }
    mistakes.clear();
    setMistakeListener([](std::string_view line) { mistakes.emplace_back(line); });
    beginListening();
}

void playing::end() {
    endListening();
    alarm(0);
    game::reset();
    setMistakeListener({});
    for (auto& mistake : mistakes) ADD_FAILURE() << "The game logged: " << mistake;
}

void playing::open(const std::string& scene, Play::Here here) {
    auto load = openScene(scene);
    if (load.hasFailed()) fail("there is no scene called " + scene, here);
    while (!load.isDone()) frames(1);
}

std::optional<Vec2> playing::touchable(Object& thing, std::string& problem) {
    if (!takesPart(thing)) return problem = "is hidden", std::nullopt;
    auto camera = mainCamera();
    if (!camera) return problem = "is seen by no camera", std::nullopt;
    problem = "has no collider that is switched on";
    for (auto& collider : thing.allBelow<Collider>()) {
        if (!collider->isWorking()) continue;
        problem = "is outside of the screen";
        for (Vec2 spot : spotsOn(*collider)) {
            Vec2 screen = camera->toScreen(spot);
            if (!isOnScreen(screen)) continue;
            auto reached = touchableAt(spot);
            if (!reached || isWithin(reached.get(), thing) || isWithin(&thing, *reached)) return screen;
            problem = "lies behind " + reached->path();
        }
    }
    return std::nullopt;
}

Play::Play(const std::string& scene, const std::function<void()>& before, Here here) {
    playing::begin();
    seedRandom(1);
    if (before) before();
    playing::open(scene, here);
    restThumb();
}

Play::~Play() { playing::end(); }

Vec2 Play::touchableSpot(const Target& target, Here here) const {
    if (!target.isThing) return spotOf(target, here);
    if (!target.thing) fail("what should be touched is not there", here);
    std::string problem;
    auto spot = playing::touchable(*target.thing, problem);
    if (!spot) fail(target.thing->path() + " cannot be touched: it " + problem, here);
    return *spot;
}

Vec2 Play::spotOf(const Target& target, Here here) const {
    if (target.isThing && !target.thing) fail("the place to go to is not there", here);
    Vec2 place = target.place;
    if (target.isThing) {
        auto collider = target.thing->getBelow<Collider>();
        place = collider ? collider->bounds().middle() : target.thing->position();
    }
    auto camera = mainCamera();
    if (!camera) fail("no camera shows the scene", here);
    Vec2 screen = camera->toScreen(place);
    if (!isOnScreen(screen))
        fail((target.isThing ? target.thing->path() : "the place to go to") + " is outside of the screen", here);
    return screen;
}

void Play::press(const Target& at, Here here) {
    think();
    while (areQuickTapsPassedOver()) playing::frames(1);  // it looks first at what has just opened
    Vec2 spot = touchableSpot(at, here);
    playing::noteForEar("touch", activeScene() + reached(spot));
    input::fingerDown(0, spot);
    playing::frames(2);
}

void Play::moveTo(const Target& to, Here here) {
    playing::noteForEar("move", activeScene());
    constexpr int steps = 12;
    for (int i = 1; i <= steps; i++) {
        auto finger = std::ranges::find(fingers(), 0, &Finger::id);
        Vec2 from = finger == fingers().end() ? pointer().screen : finger->screen;
        input::fingerMoved(0, mix(from, spotOf(to, here), 1.f / static_cast<float>(steps + 1 - i)));
        playing::frames(1);
    }
    playing::frames(2);
}

void Play::lift() {
    playing::noteForEar("lift", activeScene());
    input::fingerUp(0);
    playing::frames(2);
}

void Play::tap(const Target& at, Here here) {
    press(at, here);
    slide();
    lift();
}

void Play::drag(const Target& thing, const Target& to, Here here) {
    press(thing, here);
    moveTo(to, here);
    lift();
}

void Play::wait(float seconds) { playing::frames(std::max(1, static_cast<int>(std::lround(seconds * 60)))); }

void Play::waitFor(const std::function<bool()>& condition, float most, Here here) {
    for (int left = static_cast<int>(most * 60); !condition(); left--) {
        if (left <= 0) fail("waited in vain, in the scene " + activeScene(), here);
        playing::frames(1);
    }
}

void Play::waitFor(const std::string& scene, float most, Here here) {
    for (int left = static_cast<int>(most * 60); !isOpen(scene); left--) {
        if (left <= 0) fail("waited in vain for the scene " + scene + ", still in " + activeScene(), here);
        playing::frames(1);
    }
}
