/*
 * Lays out pictures, places and palettes on one sheet and writes it as a PNG. Each word of a row
 * is turned into views, which carry a box of the drawing and a function that writes it.
 * `showSheet` then breaks the views into lines, scales each line to the width and calls those
 * functions inside nested views of one Svg. The height of the sheet is known only after the last
 * line.
 */
#include "tools/workshop/pictures/sheet.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>

#include "engine/picture_name.h"
#include "tools/workshop/pictures/figure.h"
#include "tools/workshop/pictures/place.h"
#include "tools/workshop/pictures/postcard.h"
#include "tools/workshop/pictures/render.h"
#include "tools/workshop/pictures/things.h"
#include "tools/workshop/project.h"

namespace pictures {

namespace {

/// A window onto something drawn.
struct View {
    std::string name;
    Rect box;  ///< in units of the drawing, y down
    std::function<void(Svg&)> write;
    // Defaults to the size of the box, so only views that want another size on the sheet have to
    // name one.
    Vec2 size = box.size();  ///< on the sheet, in proportion to the others of its row
    Vec2 units = {};         ///< how large it is in a scene; none for what has no fixed size
};

Rect boxAt(float left, float top, float width, float height) { return {{left, top}, {left + width, top + height}}; }

std::vector<View> palette() {
    std::vector<View> views;
    // The names and their order come from the text, the three tones from the library, drawn as
    // stripes 50 wide beside each other.
    for (auto& line : readLines(readText(projectFolder() / "content/palette.txt")))
        views.push_back({line.name, boxAt(0, 0, 150, 60), [&tones = library().palette.find(line.name)->second](Svg& svg) {
                             for (int i : {0, 1, 2})
                                 svg.elements += "<rect x=\"" + std::to_string(50 * i) + R"(" width="50" height="60" fill=")" +
                                                 inHex(tones[i]) + "\"/>";
                         }});
    return views;
}

std::vector<View> place(const std::filesystem::path& file) {
    std::string text = readText(file), name = file.string();
    auto items = readPlace(text, name);
    // A place without a page is shown twice, in the shapes 7:3 and 4:3, both 10 high; a `page`
    // line replaces them with its single size. The views have no name, by which `showSheet` knows
    // to cut them at their edges and to leave out the caption.
    std::vector<Vec2> sizes = {{23.33f, 10}, {13.33f, 10}};
    if (auto lines = readLines(text); !lines.empty() && lines[0].name == "page")
        sizes = {{lines[0].numberAt(0, 20), lines[0].numberAt(1, 10)}};
    std::vector<View> views;
    for (Vec2 size : sizes)
        views.push_back({"", boxAt(-50 * size.x, -50 * size.y, 100 * size.x, 100 * size.y),
                         [=](Svg& svg) { writePlace(svg, library(), items, size.x, name); }});
    return views;
}

// Draws into an Svg that is thrown away, just to measure what is visible of it.
Rect boxOf(const std::function<void(Svg&)>& write) {
    Svg svg;
    write(svg);
    return inkOf(svg.document(everything));
}

// Finds a box for any named picture: from the drawing itself if it has a viewBox, by measuring, or
// fixed by the kind of name.
View picture(const std::string& name, Vec2 figureSize) {
    auto line = readLines(canonicalName(name))[0];
    // `reduced=2` halves the size noted below the picture. A missing, zero or unreadable number
    // divides by 1.
    float scale = line.numberAt(0, 1) / float(std::max(1, std::atoi(line.get("reduced", "1").c_str())));
    line.numbers.clear();  // which is written below it
    std::erase_if(line.options, [](auto& option) { return option.first == "readable" || option.first == "reduced"; });
    auto drawing = library().drawings.find(line.name);
    // Copies the line, so the number and options have to be removed before this point.
    auto write = [=](Svg& svg) { writePicture(svg, library(), line); };
    if (!drawing) {
        if (line.name.starts_with("icon:")) return {name, boxAt(-170, -190, 340, 360), write};
        if (line.name.starts_with("postcard:")) {
            Vec2 size = readPostcard(library(), line.name.substr(9)).size * 100;
            return {name, boxAt(-size.x / 2, -size.y / 2, size.x, size.y), write};
        }
        if (line.name.starts_with("page:") || line.name == "text") return {name, boxOf(write), write};
        if (line.name.starts_with("noto:")) return {name, boxAt(-50, -100, 100, 100), write, {100, 100}, Vec2{1, 1} * scale};
        if (line.name.ends_with("head")) return {name, boxAt(-150, -150, 300, 270), write};
        // Leaves 20 units below the feet: a size of 3.6 by 4.7 gives a box from -180 -450 to 180
        // 20.
        return {name, boxAt(-50 * figureSize.x, 20 - 100 * figureSize.y, 100 * figureSize.x, 100 * figureSize.y), write};
    }
    if (auto box = drawing->viewBox()) {
        // With `size` the viewBox no longer tells the extent, so what is drawn gets measured.
        if (line.has("size")) box = boxOf(write);
        // Drawings share one size on the sheet, however large they are; the true one is written in
        // units, so 300 across at scale 0.5 reads 1.5.
        return {name, *box, write, {200, 200}, box->size() / 100 * scale};
    }
    // A part of a figure, with the joint it turns about.
    return {name, boxAt(-130, -190, 260, 260), [=](Svg& svg) {
                pictures::write(svg, *drawing, library().palette, partColours(), {});
                // Drawn last, at 0 0, so that it lies on top of the part.
                svg.elements += R"(<circle r="4" fill="red"/>)";
            }};
}

std::vector<View> allOf(const std::string& file) {
    std::vector<View> views;
    for (auto& [id, drawing] : library().drawings.all()) {
        auto box = drawing.viewBox();
        // Drawings wider than `widestThing` are left out. One without a viewBox is kept.
        if (drawing.file->name.ends_with(file) && !(box && box->size().x > widestThing)) views.push_back(picture(id, {}));
    }
    // Orders by the position in the parsed text, so the sheet follows the file. The lookup works
    // because `picture` keeps the id as the view's name.
    std::sort(views.begin(), views.end(), [](auto& a, auto& b) {
        auto placeOf = [](auto& view) { return library().drawings.find(view.name)->symbol.offset_debug(); };
        return placeOf(a) < placeOf(b);
    });
    if (views.empty()) throw ContentError(file + " holds no drawings");
    return views;
}

// `palette.txt` has to be asked for first, as it would also pass for the text of a place. A path
// that exists goes before one of the same name in `content`.
std::vector<View> viewsOf(const std::string& thing, Vec2 figureSize) {
    if (thing == "palette.txt") return palette();
    if (thing.ends_with(".svg")) return allOf(thing);
    if (thing.ends_with(".txt"))
        return place(std::filesystem::exists(thing) ? std::filesystem::path(thing) : projectFolder() / "content" / thing);
    return {picture(thing, figureSize)};
}

std::string inUnits(Vec2 size) {
    auto rounded = [](float number) { return shortest(std::round(number * 10) / 10); };
    return rounded(size.x) + " x " + rounded(size.y);
}

bool isSize(const std::string& word) { return word.find('x') != word.npos && readSize(word); }

}  // namespace

void showSheet(const std::filesystem::path& file, const std::vector<Words>& rows, float width) {
    constexpr float gap = 16, mostBesideEachOther = 14;
    Svg svg;
    float y = gap;
    for (auto& row : rows) {
        // Sizes are gathered before any view is made, so a size applies to its whole row wherever
        // it stands; of several the last one counts.
        Vec2 figureSize{3.6f, 4.7f};
        std::vector<View> views;
        for (auto& word : row)
            if (isSize(word)) figureSize = {readSize(word)->first, readSize(word)->second};
        for (auto& word : row)
            if (!isSize(word))
                for (auto& view : viewsOf(word, figureSize)) views.push_back(std::move(view));
        if (views.empty()) continue;

        // Spreads the views evenly instead of filling lines up: 15 need two lines, so they stand 8
        // and 7, not 14 and 1.
        size_t count = std::ceil(views.size() / std::ceil(views.size() / mostBesideEachOther));
        for (size_t begin = 0; begin < views.size(); begin += count) {
            auto some = std::span(views).subspan(begin, std::min(count, views.size() - begin));
            Vec2 all;
            for (auto& view : some) all = Vec2{all.x + view.size.x, std::max(all.y, view.size.y)};
            // Takes the average width times a full line, so a shorter last line is not blown up.
            // For 15 views of 200 on a sheet of 1960 both lines get (1960 - 9 * 16) / 1600 =
            // 1.135.
            float scale = (width - gap * (count + 1)) / (all.x / some.size() * count), x = gap;
            for (auto& [name, box, write, size, units] : some) {
                svg.beginView(boxAt(x, y, size.x * scale, size.y * scale), box, !name.empty());
                write(svg);
                svg.endView();
                // Measured from the tallest view of the line, so that the captions share one
                // height.
                Vec2 below{x + size.x * scale / 2, y + all.y * scale + 22};
                svg.writeText(below, 19, "#4a5775", name);
                if (units != Vec2{}) svg.writeText(below + Vec2{0, 20}, 16, "#4a5775", inUnits(units));
                x += size.x * scale + gap;
            }
            // Whether the line needs room for captions is decided by its first view.
            y += all.y * scale + (some[0].name.empty() ? 0 : 50) + gap;
        }
    }
    if (svg.elements.empty()) throw ContentError("there is nothing to show");
    // Has to come first to lie behind everything, and after the check above, which it would
    // otherwise always satisfy.
    svg.elements = R"(<rect width="100%" height="100%" fill="#ccedfd"/>)" + svg.elements;
    renderPng(svg, boxAt(0, 0, width, y), file);
}

}  // namespace pictures
