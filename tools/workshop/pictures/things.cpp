/*
 * Turns the words of a picture's name into SVG. `writePicture` takes out the words that it handles
 * itself, such as `turn` and `haze`, opens a group for them and hands the rest to `writeThing`,
 * which picks a writer by what stands before the colon. A page goes through `writePlace`, which
 * calls `writePicture` for each of its items, so the path can run in a circle. `svg.usedTints` is
 * shared along the way: `writePicture` empties it, the writers note the words that they have used,
 * and at the end a word that nobody noted may be refused.
 */
#include "tools/workshop/pictures/things.h"

#include "tools/workshop/pictures/colouring_page.h"
#include "tools/workshop/pictures/figure.h"
#include "tools/workshop/pictures/icon.h"
#include "tools/workshop/pictures/postcard.h"

namespace pictures {

namespace {

// A word is noted as used only if it was given; the values that stand in for a missing one are not
// noted.
void writeText(Svg& svg, const Palette& palette, const Tints& words, const Air& air) {
    auto word = [&](std::string_view key, const char* otherwise) {
        auto found = words.find(key);
        if (found == words.end()) return std::string(otherwise);
        svg.usedTints.insert(found->first);
        return found->second;
    };
    std::string colour = word("colour", "bark-dark"), say = word("say", "");
    if (say.empty()) throw ContentError("a text says something: text say=\"...\"");
    // The first dash parts the colour from the way: `bark-dark` gives `bark` and `dark`. Without a
    // dash, `substr` takes the whole word as the colour, and the way stays empty, which is a way
    // of its own for `paint`. An unknown colour and an unknown way both end as an empty paint and
    // so in the same error.
    size_t dash = colour.find('-');
    auto tones = palette.find(colour.substr(0, dash));
    std::string way = dash == colour.npos ? "" : colour.substr(dash + 1);
    std::string paint = tones == palette.end() ? "" : svg.paint(tones->second, way, air);
    if (paint.empty()) throw ContentError("there is no colour " + colour);
    svg.writeText({}, 100, paint, say);
}

/// Scenery as wide as a view ends where its viewBox does; more of it would never be seen.
bool cutToView(Svg& svg, const Drawing& drawing) {
    auto box = drawing.viewBox();
    if (!box || box->size().x < widestThing) return false;
    // The same box as place and as part cuts without stretching. The caller has to call `endView`
    // when this returns true, and must not when it returns false.
    svg.beginView(*box, *box, false);
    return true;
}

float readNumber(const std::string& text) {
    auto number = readSize(text);
    if (!number) throw ContentError(text + " is no number");
    return number->first;
}

/// A sheet to be coloured, `NAME.page.txt`: a place 19.2 wide and 7.8 high, of which the screen shows as much as it has room for.
/// It is drawn a little beyond, so that the line around it is not seen. `page:NAME middle` is what every screen shows. One that
/// hangs in a frame has `width=14.2`: whom the frame would cut in half stays outside.
void writePage(Svg& svg, const Library& library, std::string_view name, const Tints& words) {
    auto text = library.pages.find(name);
    if (text == library.pages.end()) throw ContentError("there is no " + std::string(name) + ".page.txt");
    constexpr float wide = 19.4f, middle = 9.2f, high = 8;
    bool isMiddle = words.contains("middle");
    auto framed = words.find("width");
    // `middle` goes before `width`, and a page with neither has the full 19.4.
    float width = isMiddle ? middle : framed == words.end() ? wide : readNumber(framed->second);
    Rect sheet = Rect::around({}, Vec2{width, high} * 100);
    svg.beginView(sheet, sheet, false);
    auto items = readPlace(text->second.text, text->second.file);
    // Items are placed as on the full sheet, however narrow the view is, so only the edge moves.
    // With `width=14.2` the edge is at 7.1: an item at 6 or -6 is 1.1 from it and goes, one at 5
    // is 2.1 away and stays. One at 9.2 stays in the list, too, but lies beyond the view.
    if (framed != words.end())
        std::erase_if(items, [&](auto& item) {
            constexpr float halfThing = 1.8f;
            return std::abs(std::abs(item.x(wide)) - width / 2) < halfThing;
        });
    writePlace(svg, library, items, wide, text->second.file);
    svg.endView();
    // This has to come after `writePlace`: each item empties the set and leaves its own words in
    // it, which say nothing about the words of the page.
    svg.usedTints = {"middle", "width"};
}

// Gives the value and removes the word, so that later writers and the last check in `writePicture`
// do not meet it. An option without a value is still told apart from a missing one. The value is
// copied first, as `erase` destroys it.
std::optional<std::string> take(Tints& words, std::string_view key) {
    auto found = words.find(key);
    if (found == words.end()) return {};
    std::string value = found->second;
    words.erase(found);
    return value;
}

const Tones& tonesOf(const Library& library, const std::string& colour) {
    auto tones = library.palette.find(colour);
    if (tones == library.palette.end()) throw ContentError("there is no colour " + colour);
    return tones->second;
}

}  // namespace

// The fixed kinds come first, then a drawing by its whole name, colon included, and what is left
// is taken for a figure: `dara:wave` is the figure `dara` with `wave`. Without a colon the second
// half is `rest`.
void writeThing(Svg& svg, const Library& library, std::string_view name, const Tints& words, const Air& air) {
    size_t colon = name.find(':');
    auto first = name.substr(0, colon), second = colon == name.npos ? "rest" : name.substr(colon + 1);
    if (first == "noto") {
        auto entry = library.package.find(second);
        if (entry.empty()) throw ContentError("the package has no drawing noto:" + std::string(second));
        writePackageDrawing(svg, entry, library.palette, words, air);
    } else if (first == "text")
        writeText(svg, library.palette, words, air);
    else if (first == "icon")
        writeIcon(svg, library, second, words, air);
    else if (first == "page")
        writePage(svg, library, second, words);
    else if (first == "postcard")
        writePostcard(svg, library, second, words);
    else if (auto drawing = library.drawings.find(name)) {
        std::optional<Vec2> stretched;
        if (auto size = words.find("size"); size != words.end()) {
            auto read = readSize(size->second);
            if (!read) throw ContentError(size->second + " is no size");
            stretched = {read->first, read->second};
            svg.usedTints.insert("size");
        }
        // The view is opened before the drawing and closed after it only if `cutToView` did open
        // one.
        bool isCut = cutToView(svg, *drawing);
        write(svg, *drawing, library.palette, words, air, stretched);
        if (isCut) svg.endView();
    } else {
        // `words` cannot be changed, so `part` is taken out of a copy. It is noted by hand,
        // because the figure never sees it and the caller still has it among its words.
        Tints changes = words;
        auto parts = take(changes, "part").value_or("");
        if (!parts.empty()) svg.usedTints.insert("part");
        Figure(library, first, changes, svg.usedTints).write(svg, second, air, parts);
    }
}

void writePlace(Svg& svg, const Library& library, const std::vector<PlaceItem>& items, float width, const std::string& file) {
    for (auto& item : items) try {
            // The world's y goes up and that of the SVG down, hence the minus before y and the
            // turn: an item at height 1.5 is moved by -150. SVG applies the last transform first,
            // so an item is mirrored, then turned, then moved; in another order a flip would also
            // mirror its place.
            svg.beginGroup("transform=\"translate(" + shortest({100 * item.x(width), -100 * item.at.y}) + ") rotate(" +
                           shortest(-item.turn) + ") scale(" + (item.flip ? "-1 1" : "1") + ")\" opacity=\"" +
                           shortest(item.fade) + "\"");
            writePicture(svg, library, readLines(item.specAtScale())[0]);
            svg.endGroup();
        } catch (const ContentError& error) {
            // Adds the file and the line of the item to an error that knows neither. The group
            // stays open then, so the text of `svg` is of no use after a throw.
            throw ContentError(file, item.line, error.what());
        }
}

// What `take` removes here is never checked for use; what stays in `words` goes on to `writeThing`
// as tints and options.
void writePicture(Svg& svg, const Library& library, const Line& name) {
    Tints words(name.options.begin(), name.options.end());
    float size = name.numberAt(0, 1), turn = readNumber(take(words, "turn").value_or("0"));
    bool isFlipped = take(words, "flip").has_value();
    Air air{readNumber(take(words, "haze").value_or("0"))};
    air.colour = tonesOf(library, take(words, "air").value_or("sky"))[0];

    // Words noted for an earlier picture in the same `svg` would otherwise count for this one and
    // hide a mistake.
    svg.usedTints.clear();
    // A function, as the writers of colouring pages get it to call for themselves. A flip turns
    // only the width negative: size 2 becomes `scale(-2 2)`.
    auto write = [&] {
        svg.beginGroup("transform=\"rotate(" + shortest(turn) + ") scale(" + shortest({isFlipped ? -size : size, size}) + ")\"");
        writeThing(svg, library, name.name, words, air);
        svg.endGroup();
    };
    auto part = take(words, "only");
    if (part) colouring_page::beginPart(svg, tonesOf(library, *part), write);
    if (take(words, "uncoloured"))
        colouring_page::writeUncoloured(svg, write);
    else if (auto pencil = take(words, "lines"))
        colouring_page::writeLines(svg, write,
                                   pencil->empty() ? colouring_page::usualPencil : inHex(tonesOf(library, *pencil)[0]));
    else
        write();
    // Closes the group that `beginPart` has left open around whatever was written since.
    if (part) svg.endGroup();
    // A figure is painted piece by piece, and a button is also drawn pressed and switched off: some of these pictures may know
    // nothing of a colour that exists.
    bool isWhole = library.drawings.find(name.name) && !name.name.ends_with("/down") && !name.name.ends_with("/off");
    // For a whole drawing each unused word is an error. For anything else an unused word passes if
    // it is a colour, so a misspelt option is still found.
    for (auto& [word, _] : words)
        if (!svg.usedTints.contains(word) && (isWhole || !isColour(library, word)))
            throw ContentError(name.name + " has no " + word);
}

}  // namespace pictures
