#include "tools/workshop/figures/prepare.h"

#include <mutex>
#include <set>
#include <sstream>

#include "engine/fingerprint.h"
#include "engine/puppet.h"
#include "engine/repertoire.h"
#include "tools/workshop/pictures/figure.h"

namespace figures {

namespace {

std::mutex guard;
std::map<std::string, pictures::Svg, std::less<>> parts;

std::string nameOf(const pictures::JointPictures& shown) {
    pictures::Svg svg;
    pictures::write(svg, pictures::library(), shown, {});
    std::string name = "part:" + inHex(fingerprint(svg.document({})));
    std::lock_guard lock(guard);
    parts.emplace(name, std::move(svg));
    return name;
}

/// All that poses and movements can choose.
struct Choices {
    std::set<std::pair<int, std::string>> pictures;  ///< of joints
    std::set<std::string> sets{"eyes-closed", "mouth-open"};

    void add(const Skeleton::Pose& pose) {
        for (int joint : pose.arrangement.order) {
            auto& picture = pose.arrangement.pictures[joint];
            pictures.emplace(joint, picture.substr(picture.starts_with('-')));
        }
        for (auto& set : pictures::setsOf(pose.face)) sets.insert(set);
    }
};

Choices choicesOf(const pictures::Figure& figure) {
    Choices choices;
    auto& skeleton = figure.skeleton();
    for (auto& pose : skeleton.poseNames()) choices.add(skeleton.pose({pose}));
    auto& repertoire = Repertoire::of(figure.movementTexts());
    for (auto& state : repertoire.names()) {
        auto& movement = repertoire.find(state)->movement;
        for (auto& key : movement.keys) try {
                choices.add(skeleton.pose(movement, key));
            } catch (const ContentError&) {
                // Told when the movement is read.
            }
    }
    return choices;
}

}  // namespace

std::string prepare(const std::string& name) {
    auto lines = readLines(name);
    if (lines.empty()) throw ContentError("a figure has a name");
    const Line& line = lines[0];
    std::set<std::string, std::less<>> used;
    pictures::Figure figure(pictures::library(), line.name, {line.options.begin(), line.options.end()}, used);
    for (auto& [word, _] : line.options)
        if (!used.contains(word) && !pictures::isColour(pictures::library(), word))
            throw ContentError(line.name + " has no " + word);

    std::ostringstream text;
    text << "body " << figure.body() << " " << figure.skeleton().cut() << "\n";
    for (auto& movements : figure.movementTexts()) text << "moves " << movements << "\n";
    for (auto& [group, size] : figure.sizes()) text << "size " << group << " " << size.x << " " << size.y << "\n";
    for (auto& [joint, place] : figure.places()) {
        text << "place " << joint;
        for (float number : place) text << " " << number;
        text << "\n";
    }
    for (size_t i = 1; i < figure.layers().size(); i++)
        text << "layer " << figure.layers()[i].name << (figure.layers()[i].isWorn ? "" : " off") << "\n";

    auto& joints = figure.skeleton().joints();
    Choices choices = choicesOf(figure);
    for (auto& [joint, picture] : choices.pictures)
        for (size_t layer = 0; layer < figure.layers().size(); layer++)
            if (auto shown = figure.worn(joint, picture, layer); !shown.all.empty())
                text << "picture " << picture << " " << joints[joint].name << " " << layer << " " << nameOf(shown) << "\n";
    for (auto& set : choices.sets)
        for (size_t joint = 0; joint < joints.size(); joint++)
            if (auto shown = figure.added(static_cast<int>(joint), joints[joint].plain, set); !shown.all.empty())
                text << "set " << set << " " << joints[joint].name << " " << nameOf(shown) << "\n";
    return text.str();
}

const pictures::Svg* partNamed(std::string_view name) {
    std::lock_guard lock(guard);
    auto found = parts.find(name);
    return found == parts.end() ? nullptr : &found->second;
}

}  // namespace figures
