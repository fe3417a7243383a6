/*
 * Holds what visuals have in common: layers found by name, the fields that data can set, tests for
 * what is seen or lies at a place, and changes to whole object trees. Layer names turn into
 * positions in a list that is loaded once. Questions about order go to the draw list, those about
 * visibility to the cameras.
 */
#include "engine/visual.h"

#include <fstream>

#include "engine/content.h"
#include "engine/draw_list.h"
#include "engine/group.h"

namespace {

/// The first layer is where things lie that name none.
std::vector<std::string>& layers() {
    // Read at the first use and kept from then on. If the file can't be opened, only `Default` is
    // left.
    static std::vector<std::string> all = [] {
        std::vector<std::string> names{"Default"};
        std::ifstream in(contentFolder() / "layers.txt");
        for (std::string line; std::getline(in, line);)
            if (!line.empty() && line[0] != '#') names.push_back(line);
        return names;
    }();
    return all;
}

}  // namespace

Layer::Layer(std::string_view name) {
    // The position is the index, so comparing layers compares their order in the file: `Default`
    // is 0, the first name read is 1.
    auto found = std::find(layers().begin(), layers().end(), name);
    if (found == layers().end()) throw std::invalid_argument("there is no layer " + std::string(name));
    index = static_cast<int>(found - layers().begin());
}
const std::string& Layer::name() const { return layers().at(index); }

void FieldType<Layer>::read(const FieldReader& from, Layer& to) { to = Layer(from.text()); }

const TypeInfo& Visual::type() {
    static const auto fields = [] {
        std::vector<FieldInfo> fields = {FIELD_LIST(Visual, layer, order, masked)};
        // A colour that says nothing about alpha leaves it as it is.
        auto copyColour = FieldOf<&Visual::colour>::copy;
        auto readColour = [](void* holder, const FieldReader& from) {
            Colour& colour = FieldOf<&Visual::colour>::of(holder)->colour;
            Colour read = fields::toColour(from);
            // A read alpha of 1 counts as unsaid. With 0.5 in place, reading alpha 1 keeps 0.5,
            // while reading 0.2 sets 0.2.
            colour = read.a < 1 ? read : read.faded(colour.a);
        };
        auto readAlpha = [](void* holder, const FieldReader& from) {
            FieldOf<&Visual::colour>::of(holder)->colour.a = static_cast<float>(fields::toNumber(from));
        };
        fields.push_back({"colour", readColour, copyColour});
        fields.push_back({"alpha", readAlpha, copyColour});
        return fields;
    }();
    static const TypeInfo info{.name = "Visual", .fields = fields};
    return info;
}

DrawPlace drawPlace(const Visual& visual) { return DrawList::all().placeOf(visual); }

std::vector<Ref<Visual>> visualsAt(Vec2 place) {
    std::vector<Ref<Visual>> found;
    // Visuals that depend on a mask are left out. Only the bounds are tested, not the painted
    // pixels.
    for (auto& [where, one, panel] : DrawList::all().sorted())
        if (one->masked == Masked::always && one->bounds().holds(place) && one->isSeen() && !isCutOff(one->object(), place))
            found.emplace_back(one);
    return found;
}

bool Visual::isSeen() const {
    Rect place = bounds();
    if (!isWorking() || !takesPart(object()) || colour.a <= 0 || place == Rect{}) return false;
    auto& cameras = allCameras();
    // One drawing camera whose view meets the bounds is enough; being covered by other visuals
    // makes no difference.
    return std::any_of(cameras.begin(), cameras.end(), [&](Camera* one) { return one->isDrawing() && one->view().meets(place); });
}

void shiftOrder(Ref<Object> object, int steps) {
    for (auto& one : object->allBelow<Visual>(true)) one->lift(steps);
}

Rect boundsOf(const Object& object) {
    constexpr float far = 1e9f;
    // Starts inside out, so the first box with a width replaces both corners. If none comes, min.x
    // stays above max.x and the result is empty.
    Rect all{{far, far}, {-far, -far}};
    for (auto& one : object.allBelow<Visual>())
        if (Rect box = one->bounds(); box.size().x > 0) all = all.with(box);
    return all.min.x < all.max.x ? all : Rect{};
}

void moveToLayer(Ref<Object> object, Layer layer) {
    for (auto& one : object->allBelow<Visual>(true)) one->setLayer(layer);
}
