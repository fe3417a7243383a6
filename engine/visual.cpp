#include "engine/visual.h"

#include <fstream>

#include "engine/content.h"

namespace {

/// The first layer has no name: it is where things lie that name none.
std::vector<std::string>& layers() {
    static std::vector<std::string> all = [] {
        std::vector<std::string> names{""};
        std::ifstream in(contentFolder() / "layers.txt");
        for (std::string line; std::getline(in, line);)
            if (!line.empty() && line[0] != '#') names.push_back(line);
        return names;
    }();
    return all;
}

}  // namespace

Layer::Layer(std::string_view name) {
    auto found = std::find(layers().begin(), layers().end(), name);
    if (found == layers().end()) throw std::invalid_argument("there is no layer " + std::string(name));
    index = static_cast<int>(found - layers().begin());
}
const std::string& Layer::name() const { return layers().at(index); }

void FieldType<Layer>::read(const FieldReader& from, Layer& to) { to = Layer(from.text()); }

const TypeInfo& Visual::type() {
    static const TypeInfo info{.name = "Visual", .fields = {FIELD_LIST(Visual, layer, order, colour, masked)}};
    return info;
}

DrawPlace drawPlace(const Visual& visual) {
    return {visual.layer.index, visual.order, -visual.object().depth(), treeOrder(visual.object())};
}

void shiftOrder(Ref<Object> object, int steps) {
    for (auto& one : object->allBelow<Visual>(true)) one->order += steps;
}
void moveToLayer(Ref<Object> object, Layer layer) {
    for (auto& one : object->allBelow<Visual>(true)) one->layer = layer;
}
