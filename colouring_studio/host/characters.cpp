#include "colouring_studio/host/characters.h"

#include <sstream>

#include "colouring_studio/host/paint_store.h"

namespace colouring_studio {

static const std::string catalogue = "colouring_studio/host/characters";

Ref<StudioCharacter> StudioCharacter::named(std::string_view name) {
    size_t slash = name.rfind('/');
    auto list = objectTemplate(slash == name.npos ? catalogue : std::string(name.substr(0, slash)));
    auto found = list ? list->child(name.substr(slash + 1)) : nullptr;
    if (!found) throw std::invalid_argument("nobody to colour is called " + std::string(name));
    return found->get<StudioCharacter>();
}

std::vector<Ref<StudioCharacter>> StudioCharacter::all() { return objectTemplate(catalogue)->allBelow<StudioCharacter>(true); }

bool StudioCharacter::isColoured() const {
    return std::ranges::any_of(parts, [&](auto& part) { return PaintStore::instance().holds(key(part)); });
}

}  // namespace colouring_studio

using namespace colouring_studio;

namespace {

std::string number(float value) {
    std::ostringstream text;
    text << value;
    return text.str();
}

Picture named(const std::string& words, const FieldReader& from) {
    Picture picture(words);
    if (onPictureNamed) onPictureNamed(from.file(), picture.name());
    return picture;
}

/// Lines for the dark are light.
std::string linesOf(const StudioCharacter& character) { return character.isGlowable ? " lines=sky" : " lines"; }

/// The pictures of a figure's part follow from the figure.
void findFigureParts(const FieldReader& from) {
    auto& character = static_cast<StudioCharacter&>(from.holder());
    if (!character.figure.puppet) return;
    std::string figure = character.figure.puppet->name();
    for (auto& part : character.parts) {
        if (part.paper) continue;
        std::string words = figure + " part=" + part.name + " " + number(DrawablePart::detail);
        part.paper = named(words + " readable", from);
        part.lines = named(words + linesOf(character), from);
    }
}

}  // namespace

/// `head`, or of a sprite `<part name="Body" picture="car/bug" white="coral=milk" size="1"/>`.
void FieldType<DrawablePart>::read(const FieldReader& from, DrawablePart& to) {
    auto word = [&](std::string_view name, const std::string& otherwise) {
        auto field = from.field(name);
        return field ? field->text() : otherwise;
    };
    if (from.fieldNames().empty()) {
        to.name = from.text();
        return from.whenAllAreRead(findFigureParts);
    }
    to.name = word("name", "");
    std::string picture = word("picture", ""), white = " " + word("white", "uncoloured");
    float size = std::stof(word("size", "1"));
    std::string detailed = " " + number(size * DrawablePart::detail);
    to.blank = named(picture + white + " " + number(size), from);
    to.paper = named(picture + white + detailed + " readable", from);
    to.lines = named(picture + detailed + " lines", from);
}
