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
    float density;  ///< what has no edges needs few pixels
    Rect view = everything;
};

Composed compose(std::string_view name, float density) {
    if (auto part = figures::partNamed(name)) return {part->document(everything), false, density};
    Line line = readLines(canonicalName(name))[0];
    bool isReadable = std::erase_if(line.options, [](auto& option) { return option.first == "readable"; });
    Svg svg;
    writePicture(svg, library(), line);
    auto drawing = library().drawings.find(line.name);
    if (auto share = drawing ? drawing->place("density") : nullptr) density *= share->at(0);
    constexpr float far = 0.4f;
    if (line.has("haze") && std::stof(line.get("haze")) >= far) density /= 2;  // a little out of focus, as far things are
    Rect view = everything;
    if (colouring_page::makePlain(line)) {
        Svg plain;
        writePicture(plain, library(), line);
        view = inkOf(plain.document(everything));  // masks and filters are slow where they have much room
    }
    return {svg.document(view), isReadable, density, view};
}

PictureData draw(const Composed& composed) {
    PictureData picture = render(composed.document, composed.density, composed.view);
    picture.isReadable = composed.isReadable;
    return picture;
}

}  // namespace

PictureData draw(std::string_view name, float density) { return draw(compose(name, density)); }

bool drawInto(const std::filesystem::path& folder, std::string_view name, float density) {
    auto file = folder / pictureFile(name);
    Composed composed = compose(name, density);
    uint64_t source = sourceOf(composed.document, composed.density);
    if (pictureSource(file) == source) return false;
    if (!writePicture(file, draw(composed), source)) throw ContentError(file.string() + " cannot be written");
    return true;
}

}  // namespace pictures
