#include "tools/workshop/pictures/icon.h"

#include <algorithm>

#include "tools/workshop/pictures/things.h"

namespace pictures {

Icon readIcon(const Library& library, std::string_view name) {
    auto text = library.icons.find(name);
    if (text == library.icons.end()) throw ContentError("there is no " + std::string(name) + ".icon.txt");
    Icon icon{readPlace(text->second.text, text->second.file), {}, text->second.file};
    if (auto first = readLines(text->second.text); !first.empty() && first[0].name == "page")
        icon.frame = first[0].get("frame", "milk");
    auto front = std::stable_partition(icon.behind.begin(), icon.behind.end(), [](auto& item) { return item.layer != "front"; });
    icon.front.assign(front, icon.behind.end());
    icon.behind.erase(front, icon.behind.end());
    return icon;
}

void writeIcon(Svg& svg, const Library& library, std::string_view name, const Tints& words, const Air& air) {
    auto says = [&](std::string_view word) {
        if (!words.contains(word)) return false;
        svg.usedTints.emplace(word);
        return true;
    };
    Icon icon = readIcon(library, name);
    auto frame = library.drawings.find(says("round") ? "frame/round" : "frame");
    bool isWhole = !says("behind");
    write(svg, *frame, library.palette, {{"milk", icon.frame}}, air);
    auto tints = svg.usedTints;  // those of the place are its own
    auto writeItems = [&](const std::vector<PlaceItem>& items) {
        svg.beginGroup("transform=\"scale(" + shortest(iconScale) + ")\"");
        writePlace(svg, library, items, 4, icon.file);
        svg.endGroup();
    };
    auto& window = *frame->place("window");
    svg.beginRound({{window[0], window[1]}, {window[0] + window[2], window[1] + window[3]}}, window[4]);
    writeItems(icon.behind);
    svg.endGroup();
    if (isWhole) writeItems(icon.front);
    svg.usedTints = std::move(tints);
}

}  // namespace pictures
