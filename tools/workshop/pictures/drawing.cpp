/*
 * Turns a picture's name into pixels in two steps. compose makes the SVG document and settles
 * density and view; draw renders that and reduces it if asked. Between them drawInto compares the
 * document with the source kept in the picture's file, so that pixels are made only when something
 * changed.
 */
#include "tools/workshop/pictures/drawing.h"

#include "engine/picture_name.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/pictures/colouring_page.h"
#include "tools/workshop/pictures/render.h"
#include "tools/workshop/pictures/things.h"

namespace pictures {

namespace {

struct Composed {
    std::string document;
    bool isReadable;
    int reduction;
    float density;  ///< what has no edges needs few pixels
    Rect view = everything;
};

Composed compose(std::string_view name, float density) {
    // Parts of figures have names of their own and are asked for first, as the words below do not
    // apply to them.
    if (auto part = figures::partNamed(name)) return {part->document(everything), false, 1, density};
    Line line = readLines(canonicalName(name))[0];
    // Words about the finished pixels are taken out before writePicture sees the line.
    bool isReadable = std::erase_if(line.options, [](auto& option) { return option.first == "readable"; });
    // A word that is no number gives 0 in atoi, which becomes 1: not reduced.
    int reduction = std::max(1, std::atoi(line.get("reduced", "1").c_str()));
    std::erase_if(line.options, [](auto& option) { return option.first == "reduced"; });
    Svg svg;
    writePicture(svg, library(), line);
    Rect view = everything;
    // The document is already written with all words; makePlain then changes the line, so what
    // follows writes the same picture in its colours, just to measure it. The density stays as it
    // was asked for.
    if (colouring_page::makePlain(line)) {  // its lines are fine, however soft the coloured picture is
        Svg plain;
        writePicture(plain, library(), line);
        view = inkOf(plain.document(everything));  // masks and filters are slow where they have much room
    } else {
        auto drawing = library().drawings.find(line.name);
        auto own = drawing ? drawing->place("density") : nullptr;
        float share = own ? own->at(0) : 1;
        constexpr float far = 0.4f, blurred = 0.5f;  // a little out of focus, as far things are
        bool isFar = line.has("haze") && std::stof(line.get("haze")) >= far;
        // With haze=0.5 and no density of its own, a picture asked for at 108 gets 54; with
        // haze=0.3 it keeps 108.
        density *= isFar ? std::min(share, blurred) : share;
    }
    return {svg.document(view), isReadable, reduction, density, view};
}

/// So many times smaller, each pixel the mean of those it replaces.
PictureData reduced(const PictureData& from, int times) {
    // The density stays, so the picture covers less of the world. Columns and rows that do not
    // fill a whole block are dropped: 100 pixels reduced 3 times become 33.
    PictureData picture{.width = from.width / times,
                        .height = from.height / times,
                        .density = from.density,
                        .origin = from.origin / static_cast<float>(times)};
    picture.rgba.resize(size_t(4) * picture.width * picture.height);
    for (size_t i = 0; i < picture.rgba.size(); i++) {
        // Bytes run through the channels, then along the row: with a width of 33, byte 133 is
        // channel 1 of the first pixel in row 1.
        size_t channel = i % 4, column = i / 4 % picture.width, row = i / 4 / picture.width;
        int sum = 0;
        for (int y = 0; y < times; y++)
            for (int x = 0; x < times; x++) sum += from.rgba[((row * times + y) * from.width + column * times + x) * 4 + channel];
        picture.rgba[i] = static_cast<uint8_t>(sum / (times * times));
    }
    return picture;
}

PictureData draw(const Composed& composed) {
    PictureData picture = render(composed.document, composed.density, composed.view);
    if (composed.reduction > 1) picture = reduced(picture, composed.reduction);
    picture.isReadable = composed.isReadable;
    return picture;
}

}  // namespace

PictureData draw(std::string_view name, float density) { return draw(compose(name, density)); }

bool drawInto(const std::filesystem::path& folder, std::string_view name, float density) {
    auto file = folder / pictureFile(name);
    Composed composed = compose(name, density);
    // The reduction is not in the document, so it goes in through the density: 108 reduced 3 times
    // counts as 36.
    uint64_t source = sourceOf(composed.document, composed.density / static_cast<float>(composed.reduction));
    if (pictureSource(file) == source) return false;
    if (!writePicture(file, draw(composed), source)) throw ContentError(file.string() + " cannot be written");
    return true;
}

}  // namespace pictures
