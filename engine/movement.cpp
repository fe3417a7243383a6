/*
 * Reads a text of movements into a list that is searched by state. The text is cut into rows: one
 * at the margin is the head of a movement, and those set in below it are its keys. Both go through
 * readLines(), then readHead() and readKey() sort the options of a line into fields. A mistake in
 * one line is reported and the lines after it are still read. Lists of built content are kept by
 * path for later calls.
 */
#include "engine/movement.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/content.h"
#include "engine/files.h"
#include "engine/lines.h"
#include "engine/scene_reader.h"

namespace {

// strtof stops at the first character that does not fit, so `0.2s` ends at the `s` and is no
// number. An empty word would end at its terminator too, so it is refused separately.
bool isNumber(const std::string& word) {
    char* end = nullptr;
    std::strtof(word.c_str(), &end);
    return !word.empty() && !*end;
}

// The place of a name in the table is taken as the value of the Ease, so both must keep the same
// order.
std::optional<Ease> easeNamed(const std::string& name) {
    static const auto names = FieldType<Ease>::names(std::make_index_sequence<16>());
    auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? std::nullopt : std::optional(static_cast<Ease>(found - names.begin()));
}

Movement readHead(const Line& line) {
    Movement movement{.name = line.name, .line = line.number, .seconds = line.numberAt(0, 0)};
    for (auto& [word, value] : line.options) {
        // Fixed words are tried first; another word without a value is the movement that this one
        // renames, so `hurray cheer 1.2` puts `cheer` into `of`. A second such word is refused.
        // `while` and `unless` share one field, where the later one wins.
        if (word == "loop")
            movement.goesRound = true;
        else if (word == "stay")
            movement.stays = true;
        else if (word == "next")
            movement.next = value;
        else if (word == "blend")
            movement.blend = std::stof(value);
        else if (word == "drift")
            movement.drift = std::stof(value);
        else if (word == "while")
            movement.flag = value;
        else if (word == "unless")
            movement.flag = "-" + value;
        else if (word == "in")
            movement.posture = value;
        else if (word == "feeling")
            movement.feeling = value;
        else if (value.empty() && movement.of.empty())
            movement.of = word;
        else
            throw ContentError("a movement has no " + word);
    }
    return movement;
}

/// `leftLater` is set to the seconds by which left joints come later.
Movement::Key readKey(const Line& line, float& leftLater) {
    if (!isNumber(line.name)) throw ContentError("a key begins with its time, not with " + line.name);
    Movement::Key key{.time = std::stof(line.name), .line = line.number};
    // Operations gather in one string: `Dara.state=wave Bell.sound=ding` becomes
    // `Dara/Animator.play(wave), Bell/AudioSource.playAlso(ding)`.
    auto call = [&](const std::string& operation, const std::string& argument) {
        key.call += (key.call.empty() ? "" : ", ") + operation + "(" + argument + ")";
    };
    for (auto& [word, value] : line.options) {
        // The endings `.state` and `.sound` must be tried before the search for a dot, or they
        // would be taken for movements of objects.
        if (word == "ease") {
            key.ease = easeNamed(value);
            if (!key.ease) throw ContentError("there is no ease called " + value);
        } else if (word == "call")
            key.call += (key.call.empty() ? "" : ", ") + value;
        else if (word == "do")
            key.does = value;
        else if (word == "left")
            leftLater = std::stof(value);
        else if (word.ends_with(".state"))
            call(word.substr(0, word.size() - 6) + "/Animator.play", value);
        else if (word.ends_with(".sound"))
            call(word.substr(0, word.size() - 6) + "/AudioSource.playAlso", value);
        else if (word.find('.') != word.npos)
            key.objects.emplace_back(word, value);
        else if (value.empty())
            for (auto& pose : split(word, '+')) key.poses.push_back(pose);
        else
            key.joints.emplace_back(word, value);
    }
    return key;
}

// A blank row has its whole length as indent, by which isSaid() knows it.
size_t indentOf(std::string_view line) { return std::min(line.find_first_not_of(' '), line.size()); }

}  // namespace

MovementList::MovementList(const std::string& file, std::string_view text) {
    std::vector<std::string> rows;
    for (size_t at = 0; at <= text.size();) {
        size_t end = std::min(text.find('\n', at), text.size());
        rows.emplace_back(text.substr(at, end - at));
        at = end + 1;
    }
    // Heads stand at the margin; what is set in further than the first key goes on with the line before.
    auto read = [&](size_t from, size_t to, size_t indent, auto&& use) {
        std::string block;
        // With the first key set in by 4, a row set in by 8 keeps 4 spaces and so still shows as a
        // continuation. Rows set in less lose just their own spaces, not text.
        for (size_t i = from; i < to; i++) block += rows[i].substr(std::min(indent, indentOf(rows[i]))) + "\n";
        for (Line& line : readLines(block)) try {
                line.number += static_cast<int>(from);
                use(line);
            } catch (const std::exception& mistake) {
                onSceneMistake(file + ":" + std::to_string(line.number) + ": " + mistake.what());
            }
    };
    auto isSaid = [&](size_t i) { return indentOf(rows[i]) < rows[i].size() && rows[i][indentOf(rows[i])] != '#'; };
    for (size_t i = 0; i < rows.size();) {
        size_t head = i++;
        if (!isSaid(head)) continue;
        size_t keys = 0;
        // Blank rows and remarks at the margin do not end a movement. `keys` can use 0 for none,
        // since row 0 is at best a head.
        while (i < rows.size() && (!isSaid(i) || indentOf(rows[i]) > 0)) {
            if (!keys && isSaid(i)) keys = i;
            i++;
        }
        read(head, head + 1, 0, [&](const Line& line) {
            movements.push_back(readHead(line));
            movements.back().file = file;
        });
        if (!keys || movements.empty()) continue;
        Movement& movement = movements.back();
        read(keys, i, indentOf(rows[keys]), [&](const Line& line) {
            float leftLater = 0;
            Movement::Key key = readKey(line, leftLater);
            // A key beyond the seconds of the head lengthens the movement: `cheer 1.5` with a key
            // at 2 lasts 2.
            movement.seconds = std::max(movement.seconds, key.time);
            if (leftLater > 0) {
                Movement::Key left = key;
                // The copy must be made before the names get their endings, so that `arm` becomes
                // `arm_l` in one key and `arm_r` in the other.
                for (auto& [joint, _] : left.joints) joint += "_l";
                for (auto& [joint, _] : key.joints) joint += "_r";
                // The left key wraps round the end: in 0.8 seconds, a key at 0.6 with `left=0.4`
                // comes at 0.2. Keys therefore need not stand in order of time.
                left.time = std::fmod(key.time + leftLater, movement.seconds);
                movement.keys.push_back(left);
            }
            movement.keys.push_back(key);
        });
        movement.length = movement.seconds;
    }
}

const Movement* MovementList::find(std::string_view state) const {
    for (auto& movement : movements)
        if (movement.name == state) return &movement;
    return nullptr;
}

const MovementList& MovementList::of(const std::string& path) {
    static std::map<std::filesystem::path, std::unique_ptr<MovementList>> all;
    auto file = contentFolder() / (path + ".movements.txt");
    // Missing content gives an empty list, which is kept like the others and not sought again.
    auto& list = all[file];
    if (!list) list = std::make_unique<MovementList>(path + ".movements.txt", readContent(path + ".movements.txt").value_or(""));
    return *list;
}
