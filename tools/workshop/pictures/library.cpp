#include "tools/workshop/pictures/library.h"

#include <algorithm>

#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace pictures {

namespace {

Options wordsOf(const Line& line) { return {line.options.begin(), line.options.end()}; }

Vec2 readPlace(std::string_view text) {
    auto numbers = split(text, ',');
    return {std::stof(numbers.at(0)), std::stof(numbers.at(1))};
}

Joint readJoint(const Line& line, const std::string& file) {
    if (line.numbers.size() != 2) throw ContentError(file, line.number, "a joint has one place");
    Joint joint{
        .name = line.name, .on = line.get("on"), .group = line.get("size"), .place = {line.numberAt(0, 0), line.numberAt(1, 0)}};
    joint.isPair = joint.name.ends_with('*');
    if (joint.isPair) joint.name.pop_back();
    if (line.has("slide")) joint.slide = std::stof(line.get("slide"));
    if (line.has("far")) joint.far = readPlace(line.get("far"));
    return joint;
}

/// Joints and poses; of several texts the first one that says something wins.
Body readBody(const fs::path& parts, const std::vector<std::string>& texts) {
    Body body;
    for (auto& text : texts) {
        std::string file = text + ".txt";
        for (auto& line : readLines(readText(parts / file))) {
            if (line.numbers.empty())
                body.poses.emplace(line.name, wordsOf(line));
            else if (Joint joint = readJoint(line, file); !body.find(joint.name))
                body.joints.push_back(std::move(joint));
        }
    }
    for (auto& joint : body.joints)
        if (!joint.on.empty() && !body.find(joint.on)) throw ContentError(texts[0] + " has no joint " + joint.on);
    return body;
}

std::vector<fs::path> allFiles(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.path().extension() == ending) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

}  // namespace

const Joint* Body::find(std::string_view name) const {
    auto found = std::find_if(joints.begin(), joints.end(), [&](auto& joint) { return joint.name == name; });
    return found == joints.end() ? nullptr : &*found;
}

Library::Library(const fs::path& project)
    : palette(readPalette(readText(project / "content/palette.txt"))),
      package(project / "node_modules/@iconify-json/noto/icons.json") {
    for (auto folder : sourceFolders) {
        for (auto& file : allFiles(project / folder, ".svg"))
            drawings.read(file.lexically_relative(project).string(), readText(file));
        for (auto& file : allFiles(project / folder, ".txt")) {
            if (file.parent_path().filename() != "cast") continue;
            FigureText text{file.lexically_relative(project).string(), readLines(readText(file))};
            auto [there, isNew] = cast.emplace(file.stem(), std::move(text));
            if (!isNew) throw ContentError(file.string() + ": this figure stands already in " + there->second.file);
        }
    }

    fs::path parts = project / "content/parts";
    bodies["body"] = readBody(parts, {"skeleton", "poses"});
    for (std::string body : {"four-legged", "winged", "chain"}) bodies[body] = readBody(parts, {body, "skeleton", "poses"});
    for (auto& line : readLines(readText(parts / "builds.txt"))) builds[line.name] = wordsOf(line);
}

const Library& library() {
    static const Library ours(projectFolder());
    return ours;
}

}  // namespace pictures
