#include "tools/workshop/templates.h"

#include <algorithm>
#include <sstream>

#include "engine/lines.h"
#include "engine/puppet.h"
#include "engine/repertoire.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/svg.h"

namespace fs = std::filesystem;

namespace templates {

pugi::xml_node add(pugi::xml_node parent, const char* kind, Attributes attributes) {
    auto made = parent.append_child(kind);
    for (auto& [name, value] : attributes) made.append_attribute(name) = value.c_str();
    return made;
}

std::string number(float value) { return pictures::shortest(value); }
std::string place(float x, float y) { return pictures::shortest({x, y}); }

void Writer::write(const std::string& path, const pugi::xml_document& text) {
    std::ostringstream out;
    text.save(out, "  ", pugi::format_indent | pugi::format_no_declaration);
    folder.write(path + ".template.xml", out.str());
}

void Writer::clear(const std::function<bool(const std::string& folder)>& isOwn) const {
    for (auto& one : fs::directory_iterator(folder.path))
        if (std::string name = one.path().filename().string(); isOwn(name)) folder.removeOthers(name);
}

std::optional<Live> liveFigure(const pictures::PlaceItem& item) {
    std::string name = item.spec.substr(0, item.spec.find(' ')), colours = item.spec.substr(name.size()), pose = "idle";
    if (size_t colon = name.find(':'); colon != name.npos) {
        pose = name.substr(colon + 1);
        name.resize(colon);
    }
    bool isHeadAlone = std::ranges::count(split(pose, '+'), "head") > 0;
    if (!pictures::library().cast.contains(name) || isHeadAlone) return {};
    pose.resize(std::min(pose.find('+'), pose.size()));
    auto& states = Repertoire::of(Puppet::named(name + colours)->movementTexts());
    return Live{name + colours, states.find(pose) ? pose : "idle"};
}

}  // namespace templates
