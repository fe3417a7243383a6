#include "tools/workshop/pictures/figure.h"

#include <algorithm>

#include "engine/figure_parts.h"
#include "tools/workshop/pictures/things.h"

namespace pictures {

const Tints& partColours() {
    static const Tints colours{{"fur", "honey"},    {"skin", "butter"},     {"paw", "fur-side"}, {"pad", "coral-light"},
                               {"lid", "fur-side"}, {"cheek", "coral-mid"}, {"beak", "apricot"}, {"wing", "fur-side"},
                               {"cloth", "sea"},    {"trim", "milk"},       {"whisker", "milk"}, {"wink", "ink-dark"}};
    return colours;
}

bool isColour(const Library& library, std::string_view name) {
    return name == "all" || library.palette.contains(name) || partColours().contains(name);
}

namespace {

Tints changed(Tints colours, const Tints& by) {
    for (auto& [name, colour] : by) colours[name] = colour;
    return colours;
}

/// What a figure's text says of a part, or of all of them as `colours`.
void check(const Library& library, const std::string& part, const Options& colours) {
    auto& drawings = library.drawings.all();
    auto first = drawings.lower_bound(part + "/");
    bool isDrawn = first != drawings.end() && first->first.starts_with(part + "/");
    if (!isDrawn && !library.bodies.contains(part) && part != "colours") throw ContentError("figures have no " + part);
    for (auto& [name, colour] : colours) {
        if (!isColour(library, name)) throw ContentError(part + " has no " + name);
        if (!isColour(library, colour.substr(0, colour.find('-')))) throw ContentError("there is no colour " + colour);
    }
}

/// Whether builds make some joints larger or smaller by that name.
bool isGroup(const Library& library, std::string_view name) {
    return std::ranges::any_of(library.bodies, [&](auto& body) {
        return std::ranges::any_of(body.second.at("").joints(), [&](auto& joint) { return joint.group == name; });
    });
}

}  // namespace

/// `blank`: white wherever a figure can have any colour, and ready to be painted.
static Tints withoutColours(Tints changes, std::set<std::string, std::less<>>& used) {
    if (!changes.erase("blank")) return changes;
    used.insert("blank");
    changes.insert({{"fur", "milk"},
                    {"skin", "milk"},
                    {"paw", "fur-side"},
                    {"pad", "fur-side"},
                    {"lid", "fur-side"},
                    {"beak", "milk"},
                    {"wing", "fur-side"},
                    {"cloth", "milk"},
                    {"trim", "milk"},
                    {"whisker", "slate"},
                    {"wink", "ink-dark"},
                    {"cheek", "berry-light"}});
    return changes;
}

Figure::Figure(const Library& library, std::string_view name, const Tints& wanted, std::set<std::string, std::less<>>& used)
    : library(library), name(name), tints(partColours()) {
    Tints changes = withoutColours(wanted, used);
    auto text = library.cast.find(name);
    if (text == library.cast.end()) throw ContentError("nothing is called " + std::string(name));

    texts = {"cast/" + this->name};
    std::string cut;
    auto resize = [&](const Options& groups) {
        for (auto& [group, size] : groups) {
            if (group == "cut") {
                cut = size;
                continue;
            }
            if (!isGroup(library, group)) throw ContentError("figures have no " + group + " to resize");
            auto read = readSize(size);
            if (!read) throw ContentError(size + " is no size");
            Vec2& own = ownSizes.try_emplace(group, Vec2{1, 1}).first->second;
            own = own * Vec2{read->first, read->second};
        }
    };
    for (auto& line : text->second.lines) try {
            Options words(line.options.begin(), line.options.end());
            if (line.name == "colours") {
                check(library, line.name, words);
                tints = changed(tints, words);
            } else if (line.name == "size")
                resize(words);
            else if (line.name == "build") {
                auto build = line.options.empty() ? library.builds.end() : library.builds.find(line.options[0].first);
                if (build == library.builds.end()) throw ContentError("there is no such build");
                resize(build->second);
            } else if (line.name == "moves")
                for (auto& [kind, _] : line.options) texts.push_back("cast/" + kind);
            else if (line.has("at"))
                held.push_back({{.thing = line.name, .size = line.numberAt(0, 1), .up = line.numberAt(1, 0)}, line.get("at")});
            else if (auto change = changes.find(line.name); change != changes.end() && change->second == "off")
                used.insert(line.name);
            else {
                bool isOff = words.erase("off"), isLoose = words.erase("loose") || isOff;
                check(library, line.name, words);
                if (isLoose) allLayers.push_back({line.name, !isOff});
                sets.push_back({line.name, words, isLoose ? allLayers.size() - 1 : 0});
            }
            if (ownBody.empty() && library.bodies.contains(line.name)) ownBody = line.name;
        } catch (const ContentError& error) {
            throw ContentError(text->second.file, line.number, error.what());
        }
    if (ownBody.empty()) throw ContentError(text->second.file + ": a figure needs a body");
    texts.push_back("parts/" + ownBody);
    bones = &library.bodies.find(ownBody)->second.at(cut);

    for (auto& set : sets) set.tints = changed(changed(tints, set.tints), changes);
    tints = changed(tints, changes);
    for (auto& set : sets)
        for (auto& joint : bones->joints())
            if (auto drawing = part(set.name, joint.plain))
                for (auto& [place, numbers] : drawing->places) ownPlaces[place] = numbers;
    ownProportions.emplace(*bones, ownSizes, ownPlaces);
}

const Drawing* Figure::part(std::string_view set, std::string_view picture) const {
    std::string id = std::string(set) + "/" + std::string(picture);
    auto own = bones->cut().empty() ? nullptr : library.drawings.find(id + "-" + bones->cut());
    return own ? own : library.drawings.find(id);
}

std::string Figure::ofSide(int joint, std::string_view picture) const {
    auto& known = bones->joints()[joint];
    return std::string(picture) + known.name.substr(known.plain.size());
}

/// An empty drawing stands for nothing at all, where another cut shows something.
static bool isSeen(const Drawing* drawing) { return drawing && drawing->symbol.first_child(); }

JointPictures Figure::worn(int joint, std::string_view picture, size_t layer) const {
    JointPictures found{.stretch = ownProportions->sizeOf(joint)};
    std::string own = ofSide(joint, picture);
    bool hasSide = std::ranges::any_of(sets, [&](auto& set) { return part(set.name, own) != nullptr; });
    // A dress falls in another way when somebody sits, and what is worn below or above it stays as it is.
    bool isSeated = picture.ends_with("_seated");
    for (auto& set : sets) {
        if (set.layer != layer) continue;
        auto drawing = part(set.name, hasSide ? own : picture);
        if (!drawing && isSeated) drawing = part(set.name, bones->joints()[joint].plain);
        if (isSeen(drawing)) found.all.push_back({.drawing = drawing, .tints = set.tints});
    }
    for (auto& [thing, at] : held)
        if (layer == 0 && (at == bones->joints()[joint].plain || at == bones->joints()[joint].name)) found.all.push_back(thing);
    return found;
}

JointPictures Figure::added(int joint, std::string_view picture, std::string_view set) const {
    JointPictures found{.stretch = ownProportions->sizeOf(joint)};
    std::string side = ofSide(joint, picture);
    // Who has a single eye says so with an empty drawing for the other one.
    auto isWithout = [&](auto& worn) {
        auto drawing = side == picture ? nullptr : part(worn.name, side);
        return drawing && !isSeen(drawing);
    };
    if (std::ranges::any_of(sets, isWithout)) return found;
    auto own = part(set, side);
    if (auto drawing = own ? own : part(set, picture); isSeen(drawing)) found.all.push_back({.drawing = drawing, .tints = tints});
    for (auto& [thing, at] : held)
        if (at == set && bones->joints()[joint].name == "hold_r") found.all.push_back(thing);
    return found;
}

void Figure::write(Svg& svg, std::string_view poses, const Air& air, std::string_view parts) const {
    auto isWanted = [&, wanted = split(parts, '+')](int joint) {
        auto part = partOf(*bones, bones->joints()[joint].name);
        return parts.empty() || (!part.empty() && (parts == "all" || std::ranges::count(wanted, part) > 0));
    };
    Skeleton::Pose pose;
    try {
        pose = bones->pose(split(poses, '+'));
    } catch (const ContentError& error) {
        throw ContentError(name + ": " + error.what());
    }
    std::vector<Affine> joints;
    ownProportions->place(pose.bends, joints);
    // A head alone hangs in the middle.
    Affine all =
        pose.arrangement.only < 0 ? Affine() : Affine::of({0, -0.84f}, 0, {1, 1}) * joints[pose.arrangement.only].inverse();
    bool isSeen = false;
    for (int joint : pose.arrangement.order) {
        if (!isWanted(joint)) continue;
        std::string_view picture = pose.arrangement.pictures[joint];
        bool isTurned = picture.starts_with('-');
        if (isTurned) picture.remove_prefix(1);
        Affine way = all * joints[joint];
        if (isTurned) way = way * Affine{-1, 0, 0, 1};
        std::vector<JointPictures> shown;
        for (size_t layer = 0; layer < allLayers.size(); layer++)
            if (allLayers[layer].isWorn) shown.push_back(worn(joint, picture, layer));
        if (parts.empty())
            for (auto& set : setsOf(pose.face)) shown.push_back(added(joint, picture, set));
        if (std::all_of(shown.begin(), shown.end(), [](auto& one) { return one.all.empty(); })) continue;
        svg.beginGroup("transform=\"matrix(" + shortest({way.a, -way.b, -way.c, way.d, 100 * way.tx, -100 * way.ty}) + ")\"");
        for (auto& one : shown) pictures::write(svg, library, one, air);
        svg.endGroup();
        isSeen = true;
    }
    if (!isSeen) throw ContentError(name + " has no " + std::string(parts));
}

std::vector<std::string> setsOf(const Face& face) {
    std::vector<std::string> all{"eyes-" + face.eyes, "mouth-" + face.mouth};
    if (face.hasBrows) all.push_back("brows");
    all.insert(all.end(), face.with.begin(), face.with.end());
    return all;
}

void checkCast() {
    std::string mistakes;
    for (auto& [name, _] : library().cast) try {
            std::set<std::string, std::less<>> used;
            Figure(library(), name, {}, used);
        } catch (const ContentError& error) {
            mistakes += (mistakes.empty() ? "" : "\n") + std::string(error.what());
        }
    if (!mistakes.empty()) throw ContentError(mistakes);
}

void write(Svg& svg, const Library& library, const JointPictures& pictures, const Air& air) {
    if (pictures.all.empty()) return;
    svg.beginGroup("transform=\"scale(" + shortest({pictures.stretch.x, pictures.stretch.y}) + ")\"");
    for (auto& [drawing, tints, thing, size, up] : pictures.all)
        if (drawing)
            write(svg, *drawing, library.palette, tints, air);
        else {
            svg.beginGroup("transform=\"scale(" + shortest(size) + ") translate(0 " + shortest(50 - 100 * up) + ")\"");
            writeThing(svg, library, thing, {}, air);
            svg.endGroup();
        }
    svg.endGroup();
}

}  // namespace pictures
