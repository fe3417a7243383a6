/*
 * Reads a postcard as a place with a fixed size, keeps the pictures of one version and writes them
 * into a view that cuts at the edges. Writing goes through reading, so both refuse a text without
 * a `page` line.
 */
#include "tools/workshop/pictures/postcard.h"

#include "tools/workshop/pictures/things.h"

namespace pictures {

Postcard readPostcard(const Library& library, std::string_view name, bool isChanged) {
    auto text = library.postcards.find(name);
    if (text == library.postcards.end()) throw ContentError("there is no " + std::string(name) + ".postcard.txt");
    auto& [file, words] = text->second;
    auto lines = readLines(words);
    if (lines.empty() || lines[0].name != "page" || lines[0].numbers.size() != 2)
        throw ContentError(file, 1, "a postcard begins with its size: page 8 6");
    Postcard card{{lines[0].numberAt(0, 0), lines[0].numberAt(1, 0)}, readPlace(words, file), file};
    // Pictures without a version match neither word and stay in both postcards.
    std::erase_if(card.items, [&](auto& item) { return item.version == (isChanged ? "original" : "changed"); });
    return card;
}

void writePostcard(Svg& svg, const Library& library, std::string_view name, const Tints& words) {
    Postcard card = readPostcard(library, name, words.contains("changed"));
    // A `page 4 3` becomes 400 by 300 units around 0 0.
    Rect box = Rect::around({}, card.size * 100);
    svg.beginView(box, box, false);
    writePlace(svg, library, card.items, card.size.x, card.file);
    svg.endView();
    svg.usedTints = {"changed"};
}

}  // namespace pictures
