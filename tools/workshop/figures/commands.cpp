#include <algorithm>
#include <cmath>
#include <iostream>

#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/content.h"
#include "engine/figure.h"
#include "engine/picture_data.h"
#include "engine/scene_reader.h"
#include "tools/workshop/command.h"
#include "tools/workshop/figures/content.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/pictures/drawing.h"

namespace figures {

namespace {

/// A stage for one figure, and its photographs.
class Stage {
public:
    Stage(const std::string& name, int height) : height(height) {
        copyTexts(contentFolder());
        game::reset();
        object = createObject("Figure");
        auto puppet = Puppet::named(name);
        if (!puppet) throw ContentError("there is no figure called " + name);
        object->add<Figure>()->figure.puppet = puppet;
        animator = object->add<Animator>();
        camera = createObject("Camera")->add<Camera>();
        camera->background = Colour::bytes(205, 237, 253);
        game::step();
        Rect box = object->get<Figure>()->bounds();
        // Room for raised arms and jumps
        view = {{box.min.x - 0.45f, -0.25f}, {box.max.x + 0.45f, box.max.y + 0.75f}};
        camera->object().setPosition(view.middle());
        camera->size = view.size().y / 2;
    }
    Texture photo() const {
        // Who runs out of the picture takes the camera along.
        float ahead = object->get<Figure>()->point("all").x;
        camera->object().setPosition(view.middle() + Vec2{std::abs(ahead) > 1 ? ahead : 0, 0});
        return photograph(*camera, width(), height);
    }
    int width() const { return static_cast<int>(height * view.size().x / view.size().y); }

    /// Frames of a state, evenly spread over it; the first ones are still on their way from rest.
    std::vector<Texture> play(const std::string& state, int count, bool isSettled) {
        animator->play(state);
        float length = animator->length();
        int frames = std::max(count, static_cast<int>(std::lround(length * 60)));
        if (isSettled)
            for (int i = 0; i < frames; i++) game::step();
        std::vector<Texture> photos;
        for (int frame = 0, next = 0; next < count; frame++) {
            if (frame * count >= next * frames) {
                photos.push_back(photo());
                next++;
            }
            game::step();
        }
        return photos;
    }
    bool goesRound(const std::string& state) const { return animator->repertoire().find(state)->movement.goesRound; }
    /// Each movement once, with all its names.
    std::vector<std::pair<std::string, std::string>> states() const {
        std::vector<std::pair<std::string, std::string>> all;
        std::map<std::tuple<std::string, std::string, std::string, float, float>, size_t> known;
        for (auto& name : animator->repertoire().names()) {
            auto& movement = animator->repertoire().find(name)->movement;
            std::string own = movement.of.empty() ? name : movement.of;
            auto [there, isNew] =
                known.emplace(std::tuple(own, movement.posture, movement.feeling, movement.seconds, movement.drift), all.size());
            if (isNew)
                all.emplace_back(name, name);
            else
                all[there->second].second += ", " + name;
        }
        return all;
    }

    Ref<Object> object;
    Ref<Animator> animator;

private:
    Ref<Camera> camera;
    Rect view;
    int height;
};

void put(Texture& sheet, const Texture& picture, int left, int top) {
    int low = sheet.height() - top - picture.height();
    for (int y = std::max(0, -low); y < picture.height() && low + y < sheet.height(); y++)
        std::copy_n(picture.pixels().begin() + long(y) * picture.width(), std::min(picture.width(), sheet.width() - left),
                    sheet.paint().begin() + long(low + y) * sheet.width() + left);
}

void write(Texture& sheet, const std::string& words, int left, int top, int right) {
    auto text = pictures::draw("text say=\"" + words + "\" colour=slate-dark", 22);
    for (int y = 0; y < text.height; y++)
        for (int x = 0; x < text.width; x++) {
            const uint8_t* ink = &text.rgba[4 * (size_t(y) * text.width + x)];
            int column = left + x, row = sheet.height() - 1 - top - y;
            if (!ink[3] || column >= right || row < 0) continue;
            auto under = sheet.at(column, row);
            auto over = [&](uint8_t ink, uint8_t under, uint8_t alpha) { return uint8_t(ink + under * (255 - alpha) / 255); };
            sheet.set(column, row,
                      {over(ink[0], under.r, ink[3]), over(ink[1], under.g, ink[3]), over(ink[2], under.b, ink[3]), 255});
        }
}

void save(const Texture& sheet, const std::string& file) {
    if (!sheet.writePng(file)) throw std::runtime_error(file + " could not be written");
}

const Command strip("strip", "FIGURE STATE out.png [COUNT]", "shows a movement as a strip of pictures", [](const Words& words) {
    if (words.size() < 3 || words.size() > 4) throw WrongWords();
    int count = words.size() > 3 ? int(toNumber(words[3])) : 12;
    if (count < 1) throw WrongWords();
    Stage stage(words[0], 360);
    if (!stage.animator->knows(words[1])) throw ContentError(words[0] + " has no state " + words[1]);
    auto photos = stage.play(words[1], count, stage.goesRound(words[1]));
    int perRow = std::min(count, 9), rows = (count + perRow - 1) / perRow;
    Texture sheet(perRow * (stage.width() + 4), rows * 364, {255, 255, 255, 255});
    for (int i = 0; i < count; i++) put(sheet, photos[i], i % perRow * (stage.width() + 4), i / perRow * 364);
    save(sheet, words[2]);
});

const Command states("states", "FIGURE out.png", "shows all states of a figure on one sheet", [](const Words& words) {
    if (words.size() != 2) throw WrongWords();
    constexpr int moments = 4, columns = 3, gap = 12, margin = 26, high = 170;
    Stage stage(words[0], high);
    auto names = stage.states();
    int wide = moments * stage.width() + gap, rows = (int(names.size()) + columns - 1) / columns;
    Texture sheet(columns * wide, rows * (high + margin), {255, 255, 255, 255});
    for (size_t i = 0; i < names.size(); i++) {
        auto& [state, label] = names[i];
        int left = int(i) % columns * wide, top = int(i) / columns * (high + margin);
        stage.animator->reset();
        for (int frame = 0; frame < 30; frame++) game::step();
        auto photos = stage.play(state, moments, stage.goesRound(state));
        for (int moment = 0; moment < moments; moment++) put(sheet, photos[moment], left + moment * stage.width(), top + margin);
        write(sheet, label, left + 4, top + 2, left + wide - gap);
    }
    save(sheet, words[1]);
});

}  // namespace

}  // namespace figures
