#include "tools/workshop/pictures/package_drawings.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>

#include "engine/lines.h"
#include "tools/workshop/project.h"

namespace pictures {

const std::map<std::string_view, std::string_view>& PackageDrawings::all() const {
    std::call_once(isRead, [this] {
        text = readText(file);
        // Each entry has lines of its own, set in by two tabs: its name, what it holds, a closing brace.
        constexpr std::string_view begin = "\n\t\t\"", end = "\n\t\t}";
        std::string_view icons = text;
        icons = icons.substr(0, icons.find("\n\t\"aliases\""));
        for (size_t at = icons.find(begin); at != icons.npos; at = icons.find(begin, at)) {
            at += begin.size();
            size_t quote = icons.find('"', at), close = icons.find(end, quote);
            if (close == icons.npos) break;
            std::string_view name = icons.substr(at, quote - at);
            at = icons.find('{', quote);
            entries.emplace_hint(entries.end(), name, icons.substr(at, close + end.size() - at));
            at = close;
        }
        if (entries.empty()) throw ContentError(file.string() + " holds no drawings");
    });
    return entries;
}

std::string_view PackageDrawings::find(std::string_view name) const {
    auto found = all().find(name);
    return found == all().end() ? std::string_view() : found->second;
}

namespace {

class Painter {
public:
    Painter(Svg& svg, bool isFlat, const Palette& palette, const Tints& tints, const Air& air)
        : svg(svg), isFlat(isFlat), palette(palette), tints(tints), air(air) {}

    void write(pugi::xml_node node) {
        if (node.type() != pugi::node_element) return;
        (svg.elements += '<') += node.name();
        for (auto attribute : node.attributes()) {
            std::string_view name = attribute.name();
            if (name == "xlink:href") name = "href";
            (((svg.elements += ' ') += name) += "=\"") += changed(name, attribute.value()) + "\"";
        }
        svg.elements += '>';
        for (auto child : node) write(child);
        ((svg.elements += "</") += node.name()) += '>';
    }

private:
    std::string changed(std::string_view name, std::string_view value) {
        if (name == "id") return ids + std::string(value);
        if (value.starts_with("url(#")) return "url(#" + ids + std::string(value.substr(5));
        if (!value.starts_with('#')) return escaped(value);
        if (name == "href") return "#" + ids + std::string(value.substr(1));
        return paint(value, name == "fill");
    }

    std::string paint(std::string_view written, bool isFilled) {
        Tone colour = readTone(written);
        if (auto tint = tintOf(inHex(colour))) {
            if (*tint == "none") return "none";
            size_t dash = tint->find('-');
            auto tones = palette.find(tint->substr(0, dash));
            auto flat =
                tones == palette.end() ? "" : svg.paint(tones->second, dash == tint->npos ? "mid" : tint->substr(dash + 1), {});
            if (!flat.starts_with('#')) throw ContentError("there is no flat colour " + std::string(*tint));
            colour = readTone(flat);
        }
        if (!isFilled || !isFlat || std::max({colour.r, colour.g, colour.b}) < 90) return inHex(air(colour));
        Tone shade{colour.r * colour.r / 255 * 0.93f, colour.g * colour.g / 255 * 0.88f, colour.b * colour.b / 255 * 0.97f};
        return svg.paint({mix(colour, readTone("#fffae1"), 0.35f), colour, mix(colour, shade, 0.8f)}, "deep", air);
    }

    const std::string* tintOf(const std::string& colour) {
        auto tint = tints.find("all");
        if (tint == tints.end()) tint = tints.find(colour);
        if (tint == tints.end()) return nullptr;
        svg.usedTints.insert(tint->first);
        return &tint->second;
    }

    Svg& svg;
    bool isFlat;
    const Palette& palette;
    const Tints& tints;
    const Air& air;
    std::string ids = svg.idsOfItsOwn();
};

}  // namespace

void writePackageDrawing(Svg& svg, std::string_view entry, const Palette& palette, const Tints& tints, const Air& air) {
    auto drawing = nlohmann::json::parse(entry);
    std::string body = drawing["body"];
    float width = drawing.value("width", 128.f), height = drawing.value("height", 128.f);
    bool isFlat = body.find("Gradient") == body.npos;
    pugi::xml_document document;
    document.load_buffer_inplace(body.data(), body.size(), pugi::parse_default | pugi::parse_fragment);
    bool isCentred = tints.contains("centred");
    if (isCentred) svg.usedTints.insert("centred");
    svg.beginGroup("transform=\"scale(" + shortest(100 / height) + ") translate(" +
                   shortest({-width / 2, isCentred ? -height / 2 : -height}) + ")\"");
    Painter painter(svg, isFlat, palette, tints, air);
    for (auto node : document) painter.write(node);
    svg.endGroup();
}

}  // namespace pictures
