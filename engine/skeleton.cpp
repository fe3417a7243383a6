/*
 * Turns texts of joints and poses into the numbers and pictures that a figure is drawn by. The
 * constructor takes lines with numbers for joints and the others for poses, and `addJoints` makes
 * a tree of the joints. `pose` gathers the words of several poses in a `Reading`, and `read` makes
 * bends, face and arrangement of them. Bends are found by index, joints first, then legs, arms and
 * the whole, so the joints have to be complete before a pose is read.
 */
#include "engine/skeleton.h"

#include <algorithm>

#include "engine/content.h"

namespace {

std::vector<float> numbersIn(const std::string& text) {
    std::vector<float> numbers;
    for (auto& word : split(text, ',')) {
        char* end = nullptr;
        numbers.push_back(std::strtof(word.c_str(), &end));
        // `end` stays at the first character that is no part of the number, so `3x` throws, and so
        // does an empty word, which would read as 0.
        if (word.empty() || *end) throw ContentError("\"" + text + "\" should be numbers");
    }
    return numbers;
}

Bend readBend(const std::string& text) {
    auto numbers = numbersIn(text);
    // Must come before the copy, which would run past the end of the array. Fewer numbers are
    // fine: `24,3` becomes 24, 3, 0, 1, 1.
    if (numbers.size() > noBend.size()) throw ContentError("\"" + text + "\" has too many numbers");
    Bend bend = noBend;
    std::copy(numbers.begin(), numbers.end(), bend.begin());
    return bend;
}

/// `hand:palm,foot:sole`
std::vector<std::pair<std::string, std::string>> readPairs(const std::string& text) {
    std::vector<std::pair<std::string, std::string>> pairs;
    for (auto& word : split(text, ',')) {
        size_t colon = word.find(':');
        pairs.emplace_back(word.substr(0, colon), colon == word.npos ? "" : word.substr(colon + 1));
    }
    return pairs;
}

std::string plainName(const Line& line) { return line.name.substr(0, line.name.find('*')); }

}  // namespace

/// What poses have said so far.
struct Skeleton::Reading {
    std::map<std::string, std::string, std::less<>> words;
    std::map<std::string, std::string, std::less<>> use;
    // These pile up over all poses, while in `words` and `use` a later value replaces the earlier
    // one.
    std::vector<std::pair<std::string, std::string>> hide, front;

    void add(const Words& more) {
        for (auto& [word, value] : more) {
            if (word == "use")
                for (auto& [joint, picture] : readPairs(value)) use[joint] = picture;
            else if (word == "hide" || word == "front")
                for (auto& pair : readPairs(value)) (word == "hide" ? hide : front).push_back(pair);
            else
                words[word] = value;
        }
    }
    /// What a posture says of a joint holds for both of its sides, and who sits takes no steps.
    void insist(const Words& more) {
        // `ofJoint` looks for `hand_l` before `hand`, so a side left over from a pose would win
        // over the posture.
        for (auto& [word, _] : more)
            for (auto side : {"_l", "_r"}) words.erase(word + side);
        // A step that stayed would put the leg back on its sole in `bendLimbs` in spite of the
        // seat.
        if (std::any_of(more.begin(), more.end(), [](auto& word) { return word.first == "seat"; }))
            std::erase_if(words, [](auto& word) { return word.first.starts_with("step_"); });
        add(more);
    }
    const std::string* find(std::string_view word) const {
        auto found = words.find(word);
        return found == words.end() ? nullptr : &found->second;
    }
    Face face() const {
        auto text = [&](std::string_view word) { return find(word) ? *find(word) : std::string(); };
        auto with = find("with");
        return {text("eyes"), text("mouth"), find("brow") != nullptr, with ? split(*with, ',') : std::vector<std::string>()};
    }
    /// What is said of one side goes before what is said of both.
    template <class Map>
    static const std::string* ofJoint(const Map& words, const Joint& joint, std::string_view before = "") {
        auto found = words.find(std::string(before) + joint.name);
        if (found == words.end()) found = words.find(std::string(before) + joint.plain);
        return found == words.end() ? nullptr : &found->second;
    }
};

// Both `emplace` and the look through `jointLines` keep what came first. Joints are made after all
// texts are read, as one may hang on a joint from another text.
Skeleton::Skeleton(const std::vector<std::pair<std::string, std::string>>& filesAndTexts, std::string cut)
    : ownCut(std::move(cut)) {
    std::vector<Line> jointLines;
    for (auto& [file, text] : filesAndTexts)
        for (auto& line : readLines(text)) {
            if (line.numbers.empty())
                poses.emplace(line.name, line.options);
            else if (std::none_of(jointLines.begin(), jointLines.end(), [&](auto& one) { return one.name == line.name; }))
                jointLines.push_back(line);
        }
    addJoints(jointLines, filesAndTexts.at(0).first);
}

void Skeleton::addJoints(const std::vector<Line>& lines, const std::string& file) {
    // Must be done before `addJoint`, which calls itself for the parent and would not come back
    // from a circle. A way up with more steps than there are lines has passed some line twice.
    for (auto& line : lines) {
        size_t above = 0;
        for (auto at = std::ranges::find(lines, line.name, &Line::name); at != lines.end() && at->has("on");
             at = std::ranges::find(lines, at->get("on"), plainName))
            if (++above > lines.size()) throw ContentError(file, line.number, line.name + " hangs on itself");
    }
    // Index 0, on which every line without `on` hangs; its own parent stays -1, which ends each
    // way up.
    allJoints.push_back({.name = "all", .plain = "all", .group = "all"});
    // Pairs are added for left and right, other joints once. `addJoint` may add parents earlier
    // than their lines, but only this loop fills `backToFront`, which thus keeps the order of the
    // lines.
    for (auto& line : lines)
        for (std::string_view side : {"_l", "_r"})
            if (line.name.ends_with('*') || side == "_r") backToFront.push_back(addJoint(line, side, lines, file));
}

int Skeleton::addJoint(const Line& line, std::string_view side, const std::vector<Line>& lines, const std::string& file) {
    bool isPair = line.name.ends_with('*');
    std::string name = plainName(line) + (isPair ? std::string(side) : "");
    if (int known = find(name); known >= 0) return known;
    Joint joint{.name = name,
                .plain = plainName(line),
                .parent = 0,
                .isPair = isPair,
                .isLeft = isPair && side == "_l",
                .place = {line.numberAt(0, 0), line.numberAt(1, 0)},
                .group = line.get("size")};
    // Decides on `isMirrored` below: without `far`, a pair on a single joint is mirrored (false ==
    // false) and a pair on a pair is not (true == false). With `far` it is the other way round.
    bool isOnPair = false;
    if (line.has("on")) {
        auto parent = std::ranges::find(lines, line.get("on"), plainName);
        if (parent == lines.end()) throw ContentError(file, line.number, "there is no joint " + line.get("on"));
        // Called before `joint` is added, so parents get lower indexes. The side is passed on: a
        // left hand hangs on the left arm.
        joint.parent = addJoint(*parent, side, lines, file);
        isOnPair = allJoints[joint.parent].isPair;
    }
    // What hangs on a mirrored joint is mirrored with it already; `far` turns that around.
    joint.isMirrored = isPair && isOnPair == line.has("far");
    if (joint.isLeft && line.has("far")) {
        auto far = numbersIn(line.get("far"));
        joint.far = {far.at(0), far.at(1)};
    }
    if (line.has("slide")) joint.slide = std::stof(line.get("slide"));
    if (line.has("late")) joint.late = std::stof(line.get("late"));
    if (line.has("swing")) {
        auto weight = numbersIn(line.get("swing"));
        joint.swing = Vec2{weight.at(0), -weight.at(1)};
    }
    allJoints.push_back(joint);
    int index = static_cast<int>(allJoints.size()) - 1;
    // The end comes last, before it what it hangs on, and first what that hangs on. A joint right
    // on `all` gets -1 as its upper part and is refused.
    Limb limb{allJoints[joint.parent].parent, joint.parent, index};
    if ((line.has("stands") || line.has("eats")) && limb.upper < 0)
        throw ContentError(file, line.number, name + " ends no arm and no leg");
    if (line.has("stands")) allLegs.push_back(limb);
    if (line.has("eats")) allArms.push_back(limb);
    return index;
}

int Skeleton::find(std::string_view joint) const {
    for (size_t i = 0; i < allJoints.size(); i++)
        if (allJoints[i].name == joint) return static_cast<int>(i);
    return -1;
}

bool Skeleton::hangsOn(int joint, std::string_view branch) const {
    // Starts with the joint itself, so a branch holds its own root. A plain name means both sides.
    for (; joint >= 0; joint = allJoints[joint].parent)
        if (allJoints[joint].name == branch || allJoints[joint].plain == branch) return true;
    return false;
}

/// Poses hide branches, or raise them in front of something.
Arrangement Skeleton::arrange(const Reading& said) const {
    Arrangement made{.order = backToFront};
    if (auto only = said.find("only")) made.only = find(*only);
    std::erase_if(made.order, [&](int joint) {
        auto isHidden = [&](auto& branch) { return hangsOn(joint, branch.first); };
        return (made.only >= 0 && !hangsOn(joint, allJoints[made.only].name)) ||
               std::any_of(said.hide.begin(), said.hide.end(), isHidden);
    });
    for (auto& [branch, covered] : said.front) {
        auto& order = made.order;
        // Moves the branch to the end, then back to just in front of what it covers. With
        // `arm:head`, the order arm, hand, body, head, hat first becomes body, head, hat, arm,
        // hand, and the rotation makes it body, head, arm, hand, hat.
        auto raised = std::stable_partition(order.begin(), order.end(), [&](int joint) { return !hangsOn(joint, branch); });
        auto after = std::find_if(std::reverse_iterator(raised), order.rend(), [&](int joint) {
            return allJoints[joint].plain == covered || allJoints[joint].name == covered;
        });
        std::rotate(after.base(), raised, order.end());
    }
    for (auto& joint : allJoints) {
        auto other = Reading::ofJoint(said.use, joint);
        made.pictures.push_back(other ? *other : joint.plain);
    }
    return made;
}

std::vector<std::string> Skeleton::poseNames() const {
    std::vector<std::string> names;
    for (auto& [name, _] : poses) names.push_back(name);
    return names;
}

void Skeleton::say(Reading& said, std::string_view pose, void (Reading::*how)(const Words&)) const {
    auto found = poses.find(pose);
    if (found == poses.end()) throw ContentError("there is no pose " + std::string(pose));
    (said.*how)(found->second);
    // What the cut says comes second and so wins: with the cut `slim`, `rest` is followed by
    // `rest-slim`, if there is one.
    auto own = poses.find(std::string(pose) + "-" + ownCut);
    if (own != poses.end()) (said.*how)(own->second);
}
void Skeleton::say(Reading& said, std::string_view pose) const { say(said, pose, &Reading::add); }

/// A misspelt joint would be left out without a word.
void Skeleton::checkWords(const Reading& said) const {
    static const std::string_view others[] = {"turn", "seat", "eyes", "mouth", "with", "only"};
    for (auto& [word, _] : said.words) {
        std::string_view joint = word;
        for (std::string_view limb : {"step_", "mouth_"})
            if (joint.starts_with(limb)) joint.remove_prefix(limb.size());
        auto isIt = [&](auto& one) { return one.name == joint || one.plain == joint; };
        if (std::ranges::find(others, word) == std::end(others) && std::ranges::none_of(allJoints, isIt))
            throw ContentError("there is no joint " + word);
    }
}

void Skeleton::bendLimbs(const Reading& said, Pose& pose) const {
    for (size_t i = 0; i < allLegs.size(); i++) {
        auto& [upper, lower, end] = allLegs[i];
        Bend& bend = pose.bends[legBend(i)];
        bool goesItsOwnWay = said.find("seat");
        for (int joint : {upper, lower, end}) goesItsOwnWay |= Reading::ofJoint(said.words, allJoints[joint]) != nullptr;
        if (auto step = Reading::ofJoint(said.words, allJoints[end], "step_")) {
            bend = readBend(*step);
            goesItsOwnWay = false;
        }
        // 1 lets the sole lead the leg. A seat or a word for one of its three joints makes it 0,
        // but a step makes it 1 again, whatever width the text of the step gives.
        bend[width] = goesItsOwnWay ? 0 : 1;
    }
    for (size_t i = 0; i < allArms.size(); i++) {
        auto bite = Reading::ofJoint(said.words, allJoints[allArms[i].end], "mouth_");
        // The last 0 leaves the arm to its joints. A bite of `2,1` is read as 2, 1, 0, 1, 1 and so
        // leads the hand.
        pose.bends[armBend(i)] = bite ? readBend(*bite) : Bend{0, 0, 0, 1, 0};
    }
}

Skeleton::Pose Skeleton::read(const Reading& said) const {
    checkWords(said);
    Pose pose{std::vector<Bend>(whole() + 1, noBend), said.face(), arrange(said)};
    for (size_t i = 0; i < allJoints.size(); i++)
        if (auto text = Reading::ofJoint(said.words, allJoints[i])) pose.bends[i] = readBend(*text);
    auto turn = said.find("turn"), seat = said.find("seat");
    // The slots mean other things here: a seat of 3 without a turn gives 0, 3, 0, 0, 0, and
    // standing gives 0, 0, 1, 0, 0.
    pose.bends[whole()] = {turn ? std::stof(*turn) : 0, seat ? std::stof(*seat) : 0, seat ? 0.f : 1.f, 0, 0};
    bendLimbs(said, pose);
    return pose;
}

Skeleton::Pose Skeleton::pose(const std::vector<std::string>& names, const Words& own) const {
    Reading said;
    say(said, "rest");
    for (auto& name : names) say(said, name);
    said.add(own);
    return read(said);
}

Skeleton::Pose Skeleton::pose(const Movement& movement, const Movement::Key& key) const {
    Reading said;
    say(said, "rest");
    for (auto& name : key.poses) say(said, name);
    said.add(key.joints);
    // After the key, as a posture replaces what the key said of the same joints. Of `a+b`, b has
    // the last word.
    if (!movement.posture.empty())
        for (auto& posture : split(movement.posture, '+')) say(said, posture, &Reading::insist);
    Pose pose = read(said);
    if (movement.feeling.empty()) return pose;

    Reading felt;
    say(felt, movement.feeling);
    Pose feeling = read(felt);
    // Only turns and moves are added: 10 and 5 degrees make 15. Length and width are 1 at rest and
    // would add up to 2.
    for (size_t i = 0; i < allJoints.size(); i++)
        for (int part : {turning, movingX, movingY}) pose.bends[i][part] += feeling.bends[i][part];
    said.add({felt.words.begin(), felt.words.end()});
    // `insert` keeps pictures that are there already, so those of the movement go before those of
    // the feeling, whereas the words just added replace earlier ones.
    said.use.insert(felt.use.begin(), felt.use.end());
    // Read again for face and arrangement only. Its bends are dropped, as in them the feeling
    // replaces the movement instead of adding to it.
    Pose both = read(said);
    pose.face = both.face;
    pose.arrangement = both.arrangement;
    return pose;
}

std::vector<std::string> Skeleton::textsOf(const std::string& body) {
    std::vector<std::string> texts{"parts/skeleton.txt", "parts/poses.txt"};
    if (body != "body") texts.insert(texts.begin(), "parts/" + body + ".txt");
    return texts;
}

const Skeleton& Skeleton::named(const std::string& body, const std::string& cut) {
    static std::map<std::string, std::unique_ptr<Skeleton>> all;
    // The folder is part of the key, so another content folder gets skeletons of its own. Nothing
    // is taken out again, so references handed out stay valid. If the constructor throws, the
    // entry stays empty and the next call tries again.
    auto& made = all[(contentFolder() / body / cut).string()];
    if (!made) {
        std::vector<std::pair<std::string, std::string>> texts;
        for (auto& file : textsOf(body)) {
            texts.emplace_back(file, readContent(file).value_or(""));
        }
        made = std::make_unique<Skeleton>(texts, cut);
    }
    return *made;
}
