#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "engine/camera.h"
#include "engine/common_play.h"
#include "engine/visual.h"
#include "engine/window.h"

namespace {

class TouchWatch {
public:
    static void look() {
        static const char* folder = std::getenv("TOUCH");
        static TouchWatch watch;
        static int frame = 0;
        if (folder && mainCamera() && frame++ % 30 == 0 && fingers().empty() && !isWorldLocked()) watch.lookAtAll(folder);
    }

private:
    static constexpr int scale = 8;  // of the screen to the pictures that are compared
    /// How wide the largest square is on a thing's picture where something else answers a finger, or nobody; by who does.
    using DeadSpots = std::map<Object*, int>;
    struct Kept {
        int size = 5;  ///< smaller ones do not matter
        std::filesystem::path file;
    };

    void lookAtAll(const std::filesystem::path& folder) {
        auto picture = screenshot(static_cast<int>(screenWidth() / scale), static_cast<int>(screenHeight / scale));
        answers.clear();
        for (int y = 0; y < picture.height(); y++)
            for (int x = 0; x < picture.width(); x++)
                answers.push_back(touchableAt(mainCamera()->toWorld(Vec2{x + 0.5f, y + 0.5f} * scale)).get());
        std::map<Object*, std::vector<Ref<Visual>>> looks;  // of each thing, without those of things on it
        for (Object* thing : answers)
            if (thing) looks[thing];
        for (auto& visual : findAll<Visual>()) {
            Object* owner = &visual->object();
            while (owner && !looks.contains(owner)) owner = owner->parent().get();
            if (owner && visual->isSeen()) looks[owner].push_back(visual);
        }
        std::map<Object*, DeadSpots> now;
        for (auto& [thing, visuals] : looks) {
            if (visuals.empty()) continue;
            now[thing] = deadSpots(*thing, visuals, picture);
            for (auto [answer, size] : now[thing]) {
                size = std::min(size, before[thing][answer]);  // a passing moment does not count
                std::string name = thing->path() + "-" + (answer ? answer->name : "nobody");
                if (auto& worst = kept[name]; size > worst.size) keep(folder, name, answer, worst = {size, worst.file});
            }
        }
        before = std::move(now);
    }

    /// What gets much darker when a thing does is seen of it; its glow is not.
    DeadSpots deadSpots(Object& thing, const std::vector<Ref<Visual>>& visuals, const Texture& picture) {
        std::vector<Colour> colours;
        for (auto& visual : visuals) {
            Colour& colour = visual->colour;
            colours.push_back(std::exchange(colour, Colour{colour.r / 3, colour.g / 3, colour.b / 3, colour.a}));
        }
        auto darkened = screenshot(picture.width(), picture.height());
        for (size_t i = 0; i < visuals.size(); i++) visuals[i]->colour = colours[i];

        DeadSpots largest;
        auto row = static_cast<size_t>(picture.width());
        dead.assign(answers.size(), 0);
        for (size_t i = row + 1; i < answers.size(); i++) {
            Pixel one = picture.pixels()[i], other = darkened.pixels()[i];
            int light = one.r + one.g + one.b, left = other.r + other.g + other.b;
            bool isSeen = (light - left) * 3 > light;
            if (!isSeen || answers[i] == &thing) continue;
            auto sizeAt = [&](size_t at) { return answers[at] == answers[i] ? dead[at] : 0; };
            dead[i] = 1 + std::min({sizeAt(i - 1), sizeAt(i - row), sizeAt(i - row - 1)});
            largest[answers[i]] = std::max(largest[answers[i]], dead[i]);
        }
        return largest;
    }

    void keep(const std::filesystem::path& folder, std::string name, const Object* answer, Kept& worst) const {
        auto picture = screenshot(static_cast<int>(screenWidth() / 2), static_cast<int>(screenHeight / 2));
        constexpr int larger = scale / 2;
        int row = static_cast<int>(screenWidth() / scale);
        for (int y = 0; y < picture.height(); y++)
            for (int x = 0; x < picture.width(); x++) {
                auto place = static_cast<size_t>(y / larger * row + std::min(x / larger, row - 1));
                if ((x + y) % 2 == 0 && dead[place] && answers[place] == answer) picture.set(x, y, Pixel{230, 0, 0, 255});
            }
        std::ranges::replace_if(
            name, [](char one) { return !std::isalnum(one) && one != '_'; }, '-');
        std::string size =
            std::to_string(1000 + worst.size * scale * 100 / static_cast<int>(screenHeight)).substr(1);  // in tenths of a unit
        std::filesystem::remove(worst.file);
        worst.file = folder / (size + "-" + name.substr(0, 150) + ".png");
        picture.writePng(worst.file);
    }

    std::vector<Object*> answers;  ///< to a finger at each place of the picture
    std::vector<int> dead;         ///< how wide a dead square has its upper right corner there
    std::map<Object*, DeadSpots> before;
    std::map<std::string, Kept> kept;
};

}  // namespace

void playing::watchTouches() { TouchWatch::look(); }
