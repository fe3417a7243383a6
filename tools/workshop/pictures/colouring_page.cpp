/*
 * Turns a painted picture into a line drawing by painting it once more in flat colours and letting
 * an SVG filter draw lines where colours meet, where it is dark and around the outline. The same
 * trick of swapping the paint also makes a mask that leaves one colour of the picture. All of it
 * is appended to `svg.elements`, each filter or mask before the group that refers to it.
 */
#include "tools/workshop/pictures/colouring_page.h"

namespace pictures::colouring_page {

namespace {

/// Neither light nor shade, which would get lines of their own. What grows out of a face gets its line where it has left it.
std::string flatPaint(Svg& svg, const Tones& tones, std::string_view way) {
    if (way == "glow") return "none";
    Tone side = mix(tones[1], tones[2], 0.3f);
    if (way == "melt") return svg.usualPaint({side, side, side}, way, {});
    // The side differs from the front, so the filter finds an edge between them; other ways share
    // one tone and get no line within a face.
    return inHex(way == "side" ? side : tones[1]);
}

// The second swap puts back whatever paint was set before, so calls can be nested.
void paintedAs(Svg& svg, Svg::OwnPaint paint, const Write& write) {
    std::swap(svg.ownPaint, paint);
    write();
    std::swap(svg.ownPaint, paint);
}

/// Two colours meet where it makes a difference whether the picture grows or shrinks. It does so first to the sides, then up
/// and down: all at once looks the same and takes three times as long.
constexpr std::string_view findLines = R"svg(
    <feMorphology in="SourceGraphic" operator="dilate" radius="1.6 0"/>
    <feMorphology operator="dilate" radius="0 1.6" result="grown"/>
    <feMorphology in="SourceGraphic" operator="erode" radius="1.6 0"/>
    <feMorphology operator="erode" radius="0 1.6"/>
    <feColorMatrix values="-1 0 0 0 1  0 -1 0 0 1  0 0 -1 0 1  0 0 0 1 0"/>
    <feComposite in="grown" operator="arithmetic" k2=".5" k3=".5"/>
    <feColorMatrix values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  90 90 90 0 -138.1" result="meeting"/>
    <feColorMatrix in="SourceGraphic" values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  -18 -54 -9 0 22" result="dark"/>
    <feMorphology operator="dilate" radius="3 0"/>
    <feMorphology operator="dilate" radius="0 3" result="near-dark"/>
    <feComposite in="meeting" in2="near-dark" operator="out" result="between"/>
    <feMorphology in="SourceAlpha" operator="erode" radius="3.4 0"/>
    <feMorphology operator="erode" radius="0 3.4" result="core"/>
    <feComposite in="SourceAlpha" in2="core" operator="out" result="around"/>
    <feMerge result="lines"><feMergeNode in="dark"/><feMergeNode in="between"/><feMergeNode in="around"/></feMerge>
    <feFlood flood-color=")svg";

// Begins by closing the quote that `findLines` leaves open after `flood-color=`, so the pencil's
// colour has to stand between these two.
constexpr std::string_view withPencil = R"svg("/>
    <feComposite in2="lines" operator="in" result="pencil"/>)svg";

// The blur softens the lines but also spreads them, so the last step cuts everything back to the
// picture's own shape.
constexpr std::string_view drawThem = R"svg(
    <feMerge><feMergeNode in="paper"/><feMergeNode in="pencil"/></feMerge>
    <feGaussianBlur stdDeviation=".6"/>
    <feComposite in2="SourceAlpha" operator="in"/>)svg";

// In opaque areas half the grown picture plus half the inverted shrunk one gives 0.5 per channel
// where the colour is even, so 90 × 1.5 − 138.1 is below zero and there is no line. If the
// channels differ by D in sum, the result is 45 D − 3.1: a line begins at D of about 0.07 and is
// full at about 0.09. Beside dark parts these lines are left out, as those are drawn as lines
// themselves.
void writeOn(std::string_view paper, std::string_view pencil, Svg& svg, const Write& write) {
    std::string id = svg.idsOfItsOwn() + "lines";
    // Filters calculate in linear light by default; the thresholds are meant for the colours as
    // written, hence sRGB.
    svg.elements +=
        "<filter id=\"" + id + R"(" x="-40%" y="-40%" width="180%" height="180%" color-interpolation-filters="sRGB">)";
    // `paper` has to name its result `paper`, because `drawThem` lays the pencil over it by that
    // name.
    for (auto piece : {findLines, pencil, withPencil, paper, drawThem}) svg.elements += piece;
    svg.elements += "</filter>";
    svg.beginGroup("filter=\"url(#" + id + ")\"");
    paintedAs(
        svg, [&svg](auto& tones, auto way) { return flatPaint(svg, tones, way); }, write);
    svg.endGroup();
}

}  // namespace

// True if there was anything to remove.
bool makePlain(Line& name) {
    return std::erase_if(name.options, [](auto& option) {
        return option.first == "uncoloured" || option.first == "lines" || option.first == "only";
    });
}

void writeLines(Svg& svg, const Write& write, std::string_view pencil) {
    writeOn(R"(<feFlood flood-opacity="0" result="paper"/>)", pencil, svg, write);
}

void writeUncoloured(Svg& svg, const Write& write) {
    writeOn(R"(<feFlood flood-color="#fff" result="paper"/>)", usualPencil, svg, write);
}

// Paints the picture as a mask, white where the tones equal `colour` and black elsewhere, so what
// lies in front of the part cuts it off as in the picture. A glow is left out, or it would black
// out what it shines over. The group stays open: the caller draws into it and has to end it.
void beginPart(Svg& svg, const Tones& colour, const Write& write) {
    std::string id = svg.idsOfItsOwn() + "part";
    svg.elements += "<mask id=\"" + id + "\">";
    paintedAs(
        svg, [&](auto& tones, auto way) { return way == "glow"     ? "none"
                                                 : tones == colour ? "#fff"
                                                                   : "#000"; }, write);
    svg.elements += "</mask>";
    svg.beginGroup("mask=\"url(#" + id + ")\"");
}

}  // namespace pictures::colouring_page
