#include "engine/puppet.h"

#include <algorithm>
#include <sstream>

#include "engine/content.h"
#include "engine/fingerprint.h"

std::function<std::string(const std::string&)> preparePuppet;

namespace {
std::map<std::string, std::string> prepared;
}

std::string puppetFile(std::string_view name) { return "figures/" + inHex(fingerprint(name)) + ".txt"; }
const std::map<std::string, std::string>& preparedPuppets() { return prepared; }

const Puppet* Puppet::named(std::string_view name) {
    static std::map<std::filesystem::path, std::unique_ptr<Puppet>> all;
    std::string key(name);
    auto& made = all[contentFolder() / puppetFile(key)];
    if (made) return made.get();
    auto text = preparePuppet ? preparePuppet(key) : readContent(puppetFile(key));
    if (!text) return nullptr;
    prepared[key] = *text;
    made = std::make_unique<Puppet>(key, *text);
    return made.get();
}

Puppet::Puppet(std::string name, std::string_view text) : ownName(std::move(name)) {
    auto check = [this](bool isRight) {  // packs bring figures, too
        if (!isRight) throw ContentError("the figure " + ownName + " is damaged");
    };
    std::map<std::string, Vec2, std::less<>> sizes;
    std::map<std::string, std::vector<float>, std::less<>> places;
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind, word, joint, picture;
        words >> kind >> word;
        if (kind == "body") {
            std::string cut;
            words >> cut;
            bones = &Skeleton::named(word, cut);
        } else if (kind == "moves")
            texts.push_back(word);
        else if (kind == "size")
            words >> sizes[word].x >> sizes[word].y;
        else if (kind == "place") {
            for (float number; words >> number;) places[word].push_back(number);
            check(places[word].size() >= 2);
        } else if (kind == "layer") {
            std::string state;
            words >> state;
            allLayers.push_back({word, state != "off"});
        } else if (kind == "picture") {
            Part part{};
            words >> joint >> part.layer >> picture;
            check(bones && part.layer < allLayers.size());
            part.joint = bones->find(joint);
            part.picture = Picture(picture);
            pictures[{part.joint, word}].push_back(part);
        } else if (kind == "set") {
            words >> joint >> picture;
            check(bones);
            sets[word].push_back({.joint = bones->find(joint), .picture = Picture(picture)});
        }
    }
    check(bones);
    ownProportions.emplace(*bones, sizes, places);
}

bool Puppet::hasLayer(std::string_view name) const {
    return std::any_of(allLayers.begin(), allLayers.end(), [&](auto& layer) { return layer.name == name; });
}

std::vector<Puppet::Part> Puppet::parts(const Face& face, const Arrangement& arrangement) const {
    std::vector<const std::vector<Part>*> added;
    auto add = [&](const std::string& set) {
        if (auto one = sets.find(set); one != sets.end()) added.push_back(&one->second);
    };
    add("eyes-" + face.eyes);
    add("mouth-" + face.mouth);
    if (face.hasBrows) add("brows");
    for (auto& with : face.with) add(with);

    std::vector<Part> found;
    for (int joint : arrangement.order) {
        std::string picture = arrangement.pictures[joint];
        bool isTurned = picture.starts_with('-');
        if (isTurned) picture.erase(0, 1);
        if (auto own = pictures.find({joint, picture}); own != pictures.end())
            for (Part part : own->second) {
                part.isTurned = isTurned;
                found.push_back(part);
            }
        for (auto set : added)
            for (auto& part : *set)
                if (part.joint == joint) found.push_back(part);
    }
    return found;
}
