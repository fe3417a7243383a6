/*
 * Turns the text of a place into a flat list of pictures, one line after another. A `layer` line
 * replaces the layer that the following lines are read with, a `page` line is passed over, and
 * other lines become items that take name, drift and air from the current layer. So the order of
 * lines matters, and a picture before the first `layer` gets a default one.
 */
#include "tools/workshop/pictures/place.h"

#include "engine/lines.h"
#include "engine/picture_name.h"
#include "tools/workshop/pictures/svg.h"

namespace pictures {

namespace {

PlaceItem readItem(const Line& line, const SceneryLayer& layer) {
    if (line.numbers.size() < 2) throw ContentError(line.name + " needs a place: x and y");
    PlaceItem item{.layer = layer.name, .spec = line.name + layer.air, .line = line.number};
    if (!layer.drift.empty()) item.drift = std::stof(layer.drift);
    std::string x = line.numbers[0];
    if (x[0] == '<' || x[0] == '>') {
        item.edge = x[0] == '<' ? PlaceItem::Edge::left : PlaceItem::Edge::right;
        x.erase(0, 1);
    }
    item.at = {std::stof(x), std::stof(line.numbers[1])};
    item.scale = line.numberAt(2, 1);
    // Words that describe the placing go into fields; the rest belongs to the picture and joins
    // its name, so `leaf=sun` is appended as `leaf="sun"`. The sign of `turn` changes here:
    // `turn=20` is stored as -20.
    for (auto& [word, value] : line.options)
        if (word == "turn")
            item.turn = -std::stof(value);
        else if (word == "flip")
            item.flip = true;
        else if (word == "fade")
            item.fade = std::stof(value);
        else if (word == "original" || word == "changed")
            item.version = word;
        else if (word == "state")
            item.state = value;
        else
            item.spec += " " + word + (value.empty() ? "" : "=\"" + value + "\"");
    item.spec = canonicalName(item.spec);
    return item;
}

}  // namespace

std::string PlaceItem::specAtScale() const { return canonicalName(spec + " " + shortest(scale)); }

std::vector<PlaceItem> readPlace(std::string_view text, const std::string& file) {
    std::vector<PlaceItem> items;
    SceneryLayer layer;
    // The try is the body of the loop, so that the handler still knows `line`; what `readLines`
    // itself throws passes by without a line number.
    for (auto& line : readLines(text)) try {
            if (line.name == "layer")
                layer = readLayer(line);
            else if (line.name != "page")
                items.push_back(readItem(line, layer));
        } catch (const std::exception& error) {
            throw ContentError(file, line.number, error.what());
        }
    return items;
}

}  // namespace pictures
