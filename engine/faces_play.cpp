#include <array>
#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "engine/camera.h"
#include "engine/common_play.h"
#include "engine/figure.h"
#include "engine/window.h"

namespace {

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

}  // namespace

void playing::watchFaces() { FaceWatch::look(); }
