#include "engine/play.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <sstream>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/device/share.h"
#include "engine/ear.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/window.h"

namespace {

std::vector<std::string> mistakes;

[[noreturn]] void fail(const std::string& what, Play::Here here) {
    throw std::runtime_error(std::string(here.file) + ":" + std::to_string(here.line) + ": " + what);
}

int watchedFrames = 0;

/// Ends the test program when a frame never ends. To ask for the alarm takes as long as some frames, so it is set now and then.
void watch() {
    constexpr int nowAndThen = 60, longest = 300;  // frames, and seconds on a busy machine
    if (watchedFrames++ % nowAndThen) return;
    signal(SIGALRM, [](int) {
        std::string text = "A frame of the scene " + activeScene() + " did not end within five minutes.\n";
        [[maybe_unused]] auto written = write(STDERR_FILENO, text.data(), text.size());
        _exit(1);
    });
    alarm(longest);
}

void endWatch() {
    alarm(0);
    watchedFrames = 0;
}

/// Where the child's fingers were since the last picture of a film but one.
class FingerMarks {
public:
    void follow() {
        for (auto& finger : fingers()) places.push_back(finger.screen);
    }
    /// Each place as a white disc with a dark rim, on a picture of the whole screen.
    void drawOn(Texture& picture) {
        float scale = static_cast<float>(picture.height()) / screenHeight;
        for (auto [radius, colour] : {std::pair{28.f, Pixel{60, 40, 90, 255}}, {20.f, Pixel{255, 255, 255, 255}}})
            for (auto& half : {earlier, places})
                for (Vec2 place : half) drawDisc(picture, place * scale, radius * scale, colour);
        earlier = std::exchange(places, {});
    }

private:
    static void drawDisc(Texture& picture, Vec2 middle, float radius, Pixel colour) {
        auto from = [](float least) { return std::max(0, static_cast<int>(std::ceil(least))); };
        for (int y = from(middle.y - radius); y < std::min<float>(middle.y + radius, picture.height()); y++)
            for (int x = from(middle.x - radius); x < std::min<float>(middle.x + radius, picture.width()); x++)
                if (std::hypot(x - middle.x, y - middle.y) < radius) picture.set(x, y, colour);
    }
    std::vector<Vec2> earlier, places;
};

/// With `FILM=folder` in the environment it keeps a picture of every half second, in which one sees where fingers were.
void film() {
    static const char* folder = std::getenv("FILM");
    static int frame = 0;
    static FingerMarks marks;
    if (!folder) return;
    marks.follow();
    if (frame++ % 30 != 0) return;
    auto name = std::to_string(100000 + frame) + "-" + activeScene() + ".png";
    auto picture = screenshot(static_cast<int>(screenWidth() / 2), static_cast<int>(screenHeight / 2));
    marks.drawOn(picture);
    picture.writePng(std::filesystem::path(folder) / name);
}

/// With `EAR=file` in the environment it writes down what is heard: `file.wav` has the words on its left and all else on its
/// right, `file.txt` a line for each sound and touch, which `workshop listen` reads.
class Ear {
public:
    static Ear* listening() {
        static auto ear = std::getenv("EAR") ? std::make_unique<Ear>(std::getenv("EAR")) : nullptr;
        return ear.get();
    }
    explicit Ear(const std::string& file) : notes(file + ".txt"), sound(file + ".wav", std::ios::binary) { writeHeader(); }

    void beginPlay() {
        begun = samples;
        auto test = testing::UnitTest::GetInstance()->current_test_info();
        note("begin", test->test_suite_name() + std::string(".") + test->name());
        setEar([this](const Heard& heard) {
            for (auto& one : heard.starts) noteStart(one);
            hear(heard);
        });
    }
    void endPlay() {
        note("end", activeScene());
        writeHeader();
    }
    void note(const std::string& what, const std::string& more, double later = 0) {
        notes << std::fixed << std::setprecision(2) << static_cast<double>(samples) / rate + later << " " << what << " " << more
              << std::endl;
    }

private:
    static constexpr int rate = 44100, frameSize = 4;
    static constexpr size_t longestPlay = 900 * rate;

    void noteStart(const Heard::Start& one) {
        static constexpr const char* groups[] = {"music", "effect", "word"};
        std::ostringstream more;
        more << one.recording << " " << one.seconds << (one.isLooping ? " loops" : "");
        note(groups[static_cast<int>(one.group)], more.str(), one.delay);
    }
    void hear(const Heard& heard) {
        for (size_t i = 0; i < heard.samples.size(); i++)
            for (float side : {heard.words[i], heard.samples[i] - heard.words[i]})
                write(static_cast<int>(std::clamp(side, -1.f, 1.f) * 32767), 2);
        samples += heard.samples.size();
        if (samples - begun > longestPlay) throw std::runtime_error("a quarter of an hour was heard, and the play does not end");
    }
    void writeHeader() {
        auto size = static_cast<int>(samples * frameSize);
        sound.seekp(0);
        sound << "RIFF", write(36 + size, 4);
        sound << "WAVEfmt ", write(16, 4), write(1, 2), write(2, 2), write(rate, 4), write(rate * frameSize, 4);
        write(frameSize, 2), write(16, 2);
        sound << "data", write(size, 4);
        sound.seekp(0, std::ios::end).flush();
    }
    void write(int value, int bytes) {
        for (int i = 0; i < bytes; i++) sound.put(static_cast<char>(value >> 8 * i));
    }

    std::ofstream notes, sound;
    size_t samples = 0, begun = 0;
};

/// What a finger reaches first, for the ear's notes.
std::string reached(Vec2 screen) {
    auto thing = mainCamera() ? touchableAt(mainCamera()->toWorld(screen)) : nullptr;
    return thing ? " " + thing->name : "";
}

/// With `FACES=folder` in the environment it keeps a picture of everybody whose face is covered or cut off, or who is cut by a
/// side of the screen, as long as it is no passing moment. Many are meant to be so: who drinks, hides or looks over a fence.
class FaceWatch {
public:
    static void look() {
        static const char* folder = std::getenv("FACES");
        static FaceWatch watch;
        static int frame = 0;
        if (folder && mainCamera() && frame++ % 30 == 0) watch.lookAtAll(folder);
    }

private:
    enum Fault { covered, cutOff, cutBySide, faults };
    static constexpr int scale = 4;  // of the screen to the pictures that are compared
    struct Seen {
        Vec2 place;
        std::array<int, faults> times{};  ///< in a row
    };

    void lookAtAll(const std::filesystem::path& folder) {
        int width = static_cast<int>(screenWidth() / scale), height = static_cast<int>(screenHeight / scale);
        auto picture = screenshot(width, height);
        std::map<std::string, Seen> now;
        for (auto& figure : findAll<Figure>()) {
            std::string path = activeScene() + "-" + figure->object().path();
            Rect face = onScreen(figure->faceArea());
            if (!figure->isSeen() || face.size().x < 3 || now.contains(path)) continue;
            Seen one{face.middle()};
            auto before = seen.find(path);
            bool rests = before != seen.end() && distance(before->second.place, one.place) < 6;
            auto is = faultsOf(*figure, face, picture);
            for (int fault = 0; fault < faults; fault++) {
                if (rests && is[fault]) one.times[fault] = before->second.times[fault] + 1;
                if (one.times[fault] == 4) keep(folder, fault, path, face);
            }
            now[path] = one;
        }
        seen = std::move(now);
    }

    static Rect onScreen(const Rect& area) {
        return {mainCamera()->toScreen(area.min) / scale, mainCamera()->toScreen(area.max) / scale};
    }

    /// What changes when somebody is darkened is seen of him.
    static std::array<bool, faults> faultsOf(Figure& figure, const Rect& face, const Texture& picture) {
        auto colour =
            std::exchange(figure.colour, Colour{figure.colour.r / 3, figure.colour.g / 3, figure.colour.b / 3, figure.colour.a});
        auto darkened = screenshot(picture.width(), picture.height());
        figure.colour = colour;
        int all = 0, inView = 0, free = 0;
        for (int y = static_cast<int>(face.min.y); y <= face.max.y; y++)
            for (int x = static_cast<int>(face.min.x); x <= face.max.x; x++, all++) {
                if (x < 0 || y < 0 || x >= picture.width() || y >= picture.height()) continue;
                Pixel one = picture.at(x, y), other = darkened.at(x, y);
                inView++;
                free += std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) > 12;
            }
        Rect body = onScreen(figure.bounds());
        float outside = std::max(-body.min.x, body.max.x - static_cast<float>(picture.width())) / std::max(1.f, body.size().x);
        bool isBehindAll = free * 12 < inView;
        if (isBehindAll) return {};
        bool isWhole = inView == all, isCovered = isWhole && free * 5 < all * 4;
        return {isCovered, inView > 0 && !isWhole, outside > 0.12f && outside < 0.85f};
    }

    static void keep(const std::filesystem::path& folder, int fault, std::string path, const Rect& face) {
        constexpr const char* names[] = {"covered", "cut-off", "side"};
        auto picture = screenshot(static_cast<int>(screenWidth() / 2), static_cast<int>(screenHeight / 2));
        constexpr float larger = scale / 2.f;
        for (int y = 0; y < picture.height(); y++)
            for (int x = 0; x < picture.width(); x++) {
                Vec2 at{static_cast<float>(x), static_cast<float>(y)};
                Rect frame{face.min * larger, face.max * larger};
                if (frame.shrunk(-8).holds(at) && !frame.shrunk(-5).holds(at)) picture.set(x, y, Pixel{230, 0, 0, 255});
            }
        std::ranges::replace_if(
            path, [](char one) { return !std::isalnum(one) && one != '_'; }, '-');
        picture.writePng(folder / (std::string(names[fault]) + "-" + path.substr(0, 150) + ".png"));
    }

    std::map<std::string, Seen> seen;
};

void frames(int count) {
    for (int i = 0; i < count; i++) {
        watch();
        game::step();
        film();
        FaceWatch::look();
    }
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
    frames(1);
}

/// With `THINK=seconds` in the environment the child looks for so long before each touch.
void think() {
    static const char* seconds = std::getenv("THINK");
    if (seconds) frames(static_cast<int>(std::atof(seconds) * 60));
}

void begin() {
    game::reset();
    if (const char* phone = std::getenv("PHONE"); phone && *phone) {
        int width = std::atoi(phone);  // 1 stands for the longest ones
        setScreenWidth(static_cast<float>(width > 1 ? width : 2400));
    }
    mistakes.clear();
    setMistakeListener([](std::string_view line) { mistakes.emplace_back(line); });
    if (auto ear = Ear::listening()) ear->beginPlay();
}

void end() {
    if (auto ear = Ear::listening()) ear->endPlay();
    endWatch();
    game::reset();
    setMistakeListener({});
    for (auto& mistake : mistakes) ADD_FAILURE() << "The game logged: " << mistake;
}

void open(const std::string& scene, Play::Here here) {
    auto load = openScene(scene);
    if (load.hasFailed()) fail("there is no scene called " + scene, here);
    while (!load.isDone()) frames(1);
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

/// The place on the screen where a thing can be touched; else `problem` says why not.
std::optional<Vec2> touchable(Object& thing, std::string& problem) {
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

}  // namespace

Play::Play(const std::string& scene, const std::function<void()>& before, Here here) {
    begin();
    seedRandom(1);
    if (before) before();
    open(scene, here);
    restThumb();
}

Play::~Play() { end(); }

Vec2 Play::touchableSpot(const Target& target, Here here) const {
    if (!target.isThing) return spotOf(target, here);
    if (!target.thing) fail("what should be touched is not there", here);
    std::string problem;
    auto spot = touchable(*target.thing, problem);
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
    while (areQuickTapsPassedOver()) frames(1);  // it looks first at what has just opened
    Vec2 spot = touchableSpot(at, here);
    if (auto ear = Ear::listening()) ear->note("touch", activeScene() + reached(spot));
    input::fingerDown(0, spot);
    frames(2);
}

void Play::moveTo(const Target& to, Here here) {
    if (auto ear = Ear::listening()) ear->note("move", activeScene());
    constexpr int steps = 12;
    for (int i = 1; i <= steps; i++) {
        auto finger = std::ranges::find(fingers(), 0, &Finger::id);
        Vec2 from = finger == fingers().end() ? pointer().screen : finger->screen;
        input::fingerMoved(0, mix(from, spotOf(to, here), 1.f / static_cast<float>(steps + 1 - i)));
        frames(1);
    }
    frames(2);
}

void Play::lift() {
    if (auto ear = Ear::listening()) ear->note("lift", activeScene());
    input::fingerUp(0);
    frames(2);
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

void Play::wait(float seconds) { frames(std::max(1, static_cast<int>(std::lround(seconds * 60)))); }

void Play::waitFor(const std::function<bool()>& condition, float most, Here here) {
    for (int left = static_cast<int>(most * 60); !condition(); left--) {
        if (left <= 0) fail("waited in vain, in the scene " + activeScene(), here);
        frames(1);
    }
}

void Play::waitFor(const std::string& scene, float most, Here here) {
    for (int left = static_cast<int>(most * 60); !isOpen(scene); left--) {
        if (left <= 0) fail("waited in vain for the scene " + scene + ", still in " + activeScene(), here);
        frames(1);
    }
}

// ---- The child that plays at random

namespace {

class RandomChild {
public:
    explicit RandomChild(uint64_t seed) : luck(seed) {}

    /// One tap or drag; returns how many frames it took.
    int act() {
        auto things = touchables();
        Vec2 from = things.empty() || below(4) == 0 ? anywhere() : things[below(things.size())];
        bool isDrag = below(3) > 0;
        Vec2 to = things.empty() || below(3) == 0 ? anywhere() : things[below(things.size())];
        int length = isDrag ? 4 + below(40) : 1 + below(6);
        input::fingerDown(0, from);
        for (int i = 1; i <= length; i++) {
            if (isDrag) input::fingerMoved(0, mix(from, to, static_cast<float>(i) / static_cast<float>(length)));
            frames(1);
        }
        input::fingerUp(0);
        int rest = below(30);
        frames(1 + rest);
        framesWithout = things.empty() ? framesWithout + length + 1 + rest : 0;
        return length + 1 + rest;
    }
    int framesWithout = 0;  ///< since there was something to touch

private:
    int below(size_t count) { return static_cast<int>(luck() % count); }
    Vec2 anywhere() { return {static_cast<float>(below(static_cast<size_t>(screenWidth()))), static_cast<float>(below(1080))}; }
    std::vector<Vec2> touchables() {
        std::vector<Vec2> spots;
        std::string problem;
        for (auto& collider : findAll<Collider>())
            if (touchableAt(collider->bounds().middle()))
                if (auto spot = touchable(collider->object(), problem)) spots.push_back(*spot);
        return spots;
    }
    std::mt19937_64 luck;
};

}  // namespace

void childPlays(const std::string& scene, float seconds, uint64_t seed) {
    TestFolder folder;
    begin();
    seedRandom(seed);
    open(scene, Play::Here::current());
    RandomChild child(seed);
    // It may guess the sum that keeps children out, and must leave no pictures among those of who runs the test.
    auto former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
    for (int left = static_cast<int>(seconds * 60); left > 0; left -= child.act())
        if (child.framesWithout > 60 * 60) {
            ADD_FAILURE() << "For a minute there was nothing to touch in " << activeScene() << ", which began as " << scene;
            break;
        }
    share = former;
    end();
}
