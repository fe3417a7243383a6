#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "engine/common_play.h"
#include "engine/window.h"

namespace {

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

}  // namespace

void playing::film() {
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
