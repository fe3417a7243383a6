#include "tools/workshop/templates.h"

#include <algorithm>
#include <sstream>

#include "engine/files.h"
#include "engine/lines.h"
#include "engine/puppet.h"
#include "engine/repertoire.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/svg.h"
#include "tools/workshop/project.h"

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
    fs::path file = folder / (path + ".template.xml");
    written.insert(file);
    std::error_code error;
    if (!fs::exists(file, error) || readText(file) != out.str()) writeFile(file, out.str());
}

void Writer::clear(const std::function<bool(const std::string& folder)>& isOwn) const {
    std::error_code error;
    for (auto& own : fs::directory_iterator(folder)) {
        if (!isOwn(own.path().filename().string())) continue;
        for (auto it = fs::recursive_directory_iterator(own, error); !error && it != fs::recursive_directory_iterator();
             it.increment(error))
            if (it->is_regular_file() && !written.contains(it->path())) fs::remove(it->path());
    }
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
