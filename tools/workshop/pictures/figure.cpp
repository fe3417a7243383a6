#include "tools/workshop/pictures/figure.h"

#include <algorithm>

#include "tools/workshop/pictures/things.h"

namespace pictures {

const Tints& partColours() {
    static const Tints colours{{"fur", "honey"},    {"skin", "butter"},     {"paw", "fur-side"}, {"pad", "coral-light"},
                               {"lid", "fur-side"}, {"cheek", "coral-mid"}, {"beak", "apricot"}, {"wing", "fur-side"},
                               {"cloth", "sea"},    {"trim", "milk"}};
    return colours;
}

namespace {

Tints changed(Tints colours, const Tints& by) {
    for (auto& [name, colour] : by) colours[name] = colour;
    return colours;
}

/// What a pose says of a joint: `24,0,-4,0.9`.
struct Move {
    float angle = 0;
    Vec2 by;
    float length = 1;
};
Move readMove(const std::string& text) {
    Move move;
    float* numbers[] = {&move.angle, &move.by.x, &move.by.y, &move.length};
    auto words = split(text, ',');
    for (size_t i = 0; i < std::min(words.size(), std::size(numbers)); i++) *numbers[i] = std::stof(words[i]);
    return move;
}

using Pairs = std::vector<std::pair<std::string, std::string>>;
/// `hand:palm,foot:sole`
Pairs readPairs(const std::string& text) {
    Pairs pairs;
    for (auto& word : split(text, ',')) {
        size_t colon = word.find(':');
        pairs.emplace_back(word.substr(0, colon), colon == word.npos ? "" : word.substr(colon + 1));
    }
    return pairs;
}

}  // namespace

struct Figure::Pose {
    Options words;
    Options use;  ///< other pictures for joints
    Pairs hide, front;
    std::vector<Set> sets;  ///< eyes, mouth and what else the pose adds

    const std::string* find(std::string_view word) const {
        auto found = words.find(word);
        return found == words.end() ? nullptr : &found->second;
    }
    float number(std::string_view word) const {
        auto text = find(word);
        return text ? std::stof(*text) : 0;
    }
    /// The only branch that is seen.
    std::string_view only() const {
        auto branch = find("only");
        return branch ? std::string_view(*branch) : "";
    }
    Move moveOf(const PosedJoint& joint) const {
        auto text = ofSide(words, joint);
        return text ? readMove(*text) : Move();
    }
    /// What is said of one side goes before what is said of both.
    static const std::string* ofSide(const Options& words, const PosedJoint& joint) {
        auto found = words.find(joint.name);
        if (found == words.end()) found = words.find(joint.joint->name);
        return found == words.end() ? nullptr : &found->second;
    }
};

Figure::Figure(const Library& library, std::string_view name, const Tints& changes, std::set<std::string, std::less<>>& used)
    : library(library), name(name), tints(partColours()) {
    auto text = library.cast.find(name);
    if (text == library.cast.end()) throw ContentError("nothing is called " + std::string(name));

    auto resize = [&](const Options& groups) {
        for (auto& [group, size] : groups) {
            if (group == "cut") {
                ownCut = size;
                continue;
            }
            auto read = readSize(size);
            if (!read) throw ContentError(size + " is no size");
            sizes[group] = sizeOf(group) * Vec2{read->first, read->second};
        }
    };
    for (auto& line : text->second.lines) try {
            Options words(line.options.begin(), line.options.end());
            if (line.name == "colours")
                tints = changed(tints, words);
            else if (line.name == "size")
                resize(words);
            else if (line.name == "build") {
                auto build = line.options.empty() ? library.builds.end() : library.builds.find(line.options[0].first);
                if (build == library.builds.end()) throw ContentError("there is no such build");
                resize(build->second);
            } else if (line.has("at"))
                held.push_back({{.thing = line.name, .size = line.numberAt(0, 1), .up = line.numberAt(1, 0)}, line.get("at")});
            else if (auto change = changes.find(line.name); change != changes.end() && change->second == "off")
                used.insert(line.name);
            else
                worn.push_back({line.name, words});
            if (auto body = library.bodies.find(line.name); !ownBody && body != library.bodies.end()) ownBody = &body->second;
        } catch (const ContentError& error) {
            throw ContentError(text->second.file, line.number, error.what());
        }
    if (!ownBody) throw ContentError(text->second.file + ": a figure needs a body");

    for (auto& set : worn) set.tints = changed(changed(tints, set.tints), changes);
    tints = changed(tints, changes);
    for (auto& set : worn)
        for (auto& joint : ownBody->joints)
            if (auto drawing = part(set.name, joint.name))
                for (auto& [place, numbers] : drawing->places) places[place] = numbers;
}

const Drawing* Figure::part(std::string_view set, std::string_view picture) const {
    std::string id = std::string(set) + "/" + std::string(picture);
    auto own = ownCut.empty() ? nullptr : library.drawings.find(id + "-" + ownCut);
    return own ? own : library.drawings.find(id);
}

Vec2 Figure::sizeOf(const std::string& group) const {
    auto size = sizes.find(group);
    return size == sizes.end() ? Vec2{1, 1} : size->second;
}

Figure::Pose Figure::readPose(std::string_view names) const {
    Pose pose;
    auto add = [&](const Options& words) {
        for (auto& [word, value] : words) pose.words[word] = value;
        if (auto use = words.find("use"); use != words.end())
            for (auto& [joint, picture] : readPairs(use->second)) pose.use[joint] = picture;
        for (auto [list, word] : {std::pair{&pose.hide, "hide"}, {&pose.front, "front"}})
            if (auto found = words.find(word); found != words.end())
                for (auto& pair : readPairs(found->second)) list->push_back(pair);
    };
    std::vector<std::string> all = split(names, '+');
    all.insert(all.begin(), "rest");
    for (auto& one : all) {
        auto found = ownBody->poses.find(one);
        if (found == ownBody->poses.end()) throw ContentError(name + " knows no pose " + one);
        add(found->second);
        if (auto own = ownBody->poses.find(one + "-" + ownCut); own != ownBody->poses.end()) add(own->second);
    }

    auto addSet = [&](std::string set) { pose.sets.push_back({std::move(set), tints}); };
    if (auto eyes = pose.find("eyes")) addSet("eyes-" + *eyes);
    if (auto mouth = pose.find("mouth")) addSet("mouth-" + *mouth);
    if (pose.find("brow")) addSet("brows");
    if (auto with = pose.find("with")) addSet(*with);
    return pose;
}

std::vector<float> Figure::placeOf(const Joint& joint) const {
    auto said = places.find(joint.name);
    return said == places.end() ? std::vector{joint.place.x, joint.place.y} : said->second;
}

/// The root is so high that the soles are on the ground.
float Figure::heightOfRoot(const Joint& root) const {
    float height = 18 * sizeOf(ownBody->find("foot")->group).y;
    for (auto name : {"foot", "lower_leg", "upper_leg"}) {
        auto& leg = *ownBody->find(name);
        height += placeOf(leg)[1] * sizeOf(ownBody->find(leg.on)->group).y;
    }
    return height / sizeOf(root.group).y;
}

PosedJoint Figure::place(const Joint& joint, std::string_view side, const Pose& pose,
                         const std::vector<PosedJoint>& before) const {
    PosedJoint posed{.joint = &joint, .name = joint.name + std::string(side)};
    auto parent = ownBody->find(joint.on);
    if (joint.name == pose.only()) {
        posed.at = {0, 84};
        posed.inFigure = Affine::of(posed.at, 0, {1, 1});
        return posed;
    }
    for (size_t i = 0; parent && i < before.size(); i++)
        if (before[i].joint == parent && (!parent->isPair || before[i].name.ends_with(side))) posed.parent = i;

    auto place = placeOf(joint);
    if (!parent && !places.contains(joint.name)) {
        float seat = pose.number("seat");
        place = {0, -(seat ? seat : heightOfRoot(joint))};
    }
    float scale = place.size() > 2 ? place[2] : 1;
    Move move = pose.moveOf(posed);

    float direction = side == "_l" ? -1 : 1;
    bool isMirrored = joint.isPair && (parent && parent->isPair) == joint.far.has_value();
    float mirror = isMirrored ? direction : 1;
    Vec2 far = side == "_l" && joint.far ? *joint.far : Vec2();
    float slide = pose.number("turn") * joint.slide * (joint.isPair && !isMirrored ? direction : 1);
    posed.at = Vec2{mirror * (place[0] + move.by.x) + far.x + slide, place[1] + move.by.y + far.y} *
               sizeOf(parent ? parent->group : joint.group);
    posed.turn = mirror * (joint.isPair ? -move.angle : move.angle);
    posed.scale = {mirror * scale, scale * move.length};
    if (!parent) {
        float all = sizeOf("all").x;
        posed.at *= all;
        posed.scale *= all;
    }
    posed.inFigure = Affine::of(posed.at, posed.turn, posed.scale);
    if (posed.parent >= 0) posed.inFigure = before[posed.parent].inFigure * posed.inFigure;
    return posed;
}

void Figure::dress(PosedJoint& joint, const Pose& pose) const {
    const std::string* other = Pose::ofSide(pose.use, joint);
    std::string_view picture = other ? *other : joint.joint->name;
    bool isTurned = picture.starts_with('-');
    if (isTurned) picture.remove_prefix(1);
    joint.stretch = sizeOf(joint.joint->group) * Vec2{isTurned ? -1.f : 1.f, 1};

    // Some parts have a picture for each side.
    std::string ofSide = std::string(picture) + joint.name.substr(joint.joint->name.size());
    auto hasSide = [&](auto& set) { return part(set.name, ofSide) != nullptr; };
    if (std::any_of(worn.begin(), worn.end(), hasSide) || std::any_of(pose.sets.begin(), pose.sets.end(), hasSide))
        picture = ofSide;
    for (auto sets : {&worn, &pose.sets})
        for (auto& set : *sets)
            if (auto drawing = part(set.name, picture)) joint.pictures.push_back({.drawing = drawing, .tints = set.tints});
    auto with = pose.find("with");
    for (auto& [thing, at] : held)
        if (at == joint.joint->name || at == joint.name || (with && at == *with && joint.name == "hold_r"))
            joint.pictures.push_back(thing);
}

PosedFigure Figure::posed(std::string_view poses) const {
    Pose pose = readPose(poses);
    PosedFigure figure;
    // Parents come before what hangs on them, in whatever order the text lists them.
    std::vector<int> indices(2 * ownBody->joints.size(), -1);
    auto indexOf = [&](const Joint& joint, bool isLeft) -> int& {
        return indices[2 * (&joint - ownBody->joints.data()) + isLeft];
    };
    auto add = [&](auto& add, const Joint& joint, bool isLeft) {
        int& index = indexOf(joint, isLeft);
        if (index >= 0) return;
        if (auto parent = ownBody->find(joint.on)) add(add, *parent, isLeft && parent->isPair);
        figure.joints.push_back(place(joint, !joint.isPair ? "" : isLeft ? "_l" : "_r", pose, figure.joints));
        index = figure.joints.size() - 1;
    };
    for (auto& joint : ownBody->joints)
        for (bool isLeft : {true, false})
            if (isLeft <= joint.isPair) {
                add(add, joint, isLeft);
                figure.order.push_back(indexOf(joint, isLeft));
            }

    auto hangsOn = [&](int index, std::string_view branch) {
        for (; index >= 0; index = figure.joints[index].parent)
            if (figure.joints[index].name == branch || figure.joints[index].joint->name == branch) return true;
        return false;
    };
    std::erase_if(figure.order, [&](int index) {
        return (!pose.only().empty() && !hangsOn(index, pose.only())) ||
               std::any_of(pose.hide.begin(), pose.hide.end(), [&](auto& branch) { return hangsOn(index, branch.first); });
    });
    for (auto& [branch, covered] : pose.front) {
        auto& order = figure.order;
        auto raised = std::stable_partition(order.begin(), order.end(), [&](int index) { return !hangsOn(index, branch); });
        auto after = std::find_if(std::reverse_iterator(raised), order.rend(),
                                  [&](int index) { return figure.joints[index].joint->name == covered; });
        std::rotate(after.base(), raised, order.end());
    }
    for (int index : figure.order) dress(figure.joints[index], pose);
    return figure;
}

void write(Svg& svg, const Library& library, const PosedJoint& joint, const Air& air) {
    if (joint.pictures.empty()) return;
    svg.beginGroup("transform=\"scale(" + shortest({joint.stretch.x, joint.stretch.y}) + ")\"");
    for (auto& [drawing, tints, thing, size, up] : joint.pictures)
        if (drawing)
            write(svg, *drawing, library.palette, tints, air);
        else {
            svg.beginGroup("transform=\"scale(" + shortest(size) + ") translate(0 " + shortest(50 - 100 * up) + ")\"");
            writeThing(svg, library, thing, {}, air);
            svg.endGroup();
        }
    svg.endGroup();
}

void write(Svg& svg, const Library& library, const PosedFigure& figure, const Air& air) {
    for (int index : figure.order) {
        auto& joint = figure.joints[index];
        if (joint.pictures.empty()) continue;
        auto& way = joint.inFigure;
        svg.beginGroup("transform=\"matrix(" + shortest({way.a, way.b, way.c, way.d, way.tx, way.ty}) + ")\"");
        write(svg, library, joint, air);
        svg.endGroup();
    }
}

}  // namespace pictures
