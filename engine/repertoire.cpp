#include "engine/repertoire.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/palette.h"
#include "engine/scene_reader.h"

namespace {

/// A movement and those that it is another name for; the last one has the keys. None if one is missing.
std::vector<const Movement*> namesOf(const std::vector<const MovementList*>& lists, std::string name) {
    std::vector<const Movement*> chain;
    for (size_t i = 0; i < lists.size();) {
        const Movement* said = lists[i++]->find(name);
        if (!said) continue;
        if (std::ranges::count(chain, said)) return {};  // they are names for each other
        chain.push_back(said);
        if (said->of.empty()) return chain;
        if (said->of != name) i = 0;  // else it is what later texts call so
        name = said->of;
    }
    return {};
}

/// What a movement is in the end.
Movement joined(const std::vector<const Movement*>& chain) {
    Movement found = *chain.back();
    if (chain.size() > 1) found.of = found.name;
    for (size_t i = chain.size() - 1; i--;) {
        const Movement& said = *chain[i];
        found.name = said.name;
        if (said.seconds > 0) found.seconds = said.seconds;
        if (said.goesRound) found.goesRound = true;
        if (said.stays) found.stays = true;
        if (said.drift != 0) found.drift = said.drift;
        for (auto field : {&Movement::next, &Movement::flag, &Movement::posture, &Movement::feeling})
            if (!(said.*field).empty()) found.*field = said.*field;
    }
    return found;
}

constexpr std::pair<std::string_view, ObjectTrack::Part> parts[] = {
    {"at", ObjectTrack::atX},      {"turn", ObjectTrack::turn},   {"scale", ObjectTrack::scaleX},
    {"fade", ObjectTrack::fade},   {"tint", ObjectTrack::red},    {"fill", ObjectTrack::fill},
    {"shown", ObjectTrack::shown}, {"order", ObjectTrack::order}, {"picture", ObjectTrack::picture},
};

struct Values {
    std::vector<float> numbers;
    bool isStepped = false;
};
Values valuesOf(ObjectTrack::Part part, const std::string& text, std::vector<std::string>& pictures) {
    if (part == ObjectTrack::picture) {
        pictures.push_back(text);
        return {{static_cast<float>(pictures.size() - 1)}, true};
    }
    if (part == ObjectTrack::shown) {
        if (text != "yes" && text != "no") throw ContentError("shown=" + text + " should be yes or no");
        return {{text == "yes" ? 1.f : 0.f}, true};
    }
    if (part == ObjectTrack::red) {
        auto colour = colourNamed(text);
        if (!colour) throw ContentError("there is no colour " + text);
        return {{colour->r, colour->g, colour->b}};
    }
    Values values{.isStepped = part == ObjectTrack::order};
    for (auto& word : split(text, part == ObjectTrack::scaleX ? 'x' : ',')) {
        char* end = nullptr;
        values.numbers.push_back(std::strtof(word.c_str(), &end));
        if (word.empty() || *end) throw ContentError("\"" + text + "\" should be numbers");
    }
    size_t count = part == ObjectTrack::atX || part == ObjectTrack::scaleX ? 2 : 1;
    if (count == 2 && values.numbers.size() == 1 && part == ObjectTrack::scaleX) values.numbers.push_back(values.numbers[0]);
    if (values.numbers.size() != count) throw ContentError("\"" + text + "\" has the wrong count of numbers");
    return values;
}

/// As the scene has it: what a track starts from whose first key comes later.
float neutral(ObjectTrack::Part part) {
    if (part == ObjectTrack::shown || part == ObjectTrack::picture) return -1;
    return part >= ObjectTrack::scaleX && part <= ObjectTrack::fill ? 1 : 0;
}

ObjectTracks tracksOf(const Movement& movement, std::vector<std::string>& pictures) {
    struct Found {
        std::vector<Curve::Key> keys;
        bool isStepped;
    };
    std::map<std::pair<std::string, int>, Found> found;
    for (auto& key : movement.keys)
        for (auto& [word, text] : key.objects) try {
                size_t dot = word.rfind('.');
                auto part = std::find_if(std::begin(parts), std::end(parts),
                                         [&](auto& one) { return one.first == word.substr(dot + 1); });
                if (part == std::end(parts))
                    throw ContentError("nothing can change the " + word.substr(dot + 1) + " of an object");
                Values values = valuesOf(part->second, text, pictures);
                for (size_t i = 0; i < values.numbers.size(); i++) {
                    auto& track = found[{word.substr(0, dot), part->second + static_cast<int>(i)}];
                    track.isStepped = values.isStepped;
                    track.keys.push_back({key.time, values.numbers[i], key.ease});
                }
            } catch (const std::exception& mistake) {
                onSceneMistake(movement.file + ":" + std::to_string(key.line) + ": " + mistake.what());
            }
    ObjectTracks tracks;
    for (auto& [what, track] : found) {
        auto part = static_cast<ObjectTrack::Part>(what.second);
        if (track.keys[0].time > 0) track.keys.insert(track.keys.begin(), {0, neutral(part), {}});
        tracks.push_back(
            {what.first, part,
             Curve(track.keys, movement.length, movement.goesRound, track.isStepped ? Curve::Way::stepped : Curve::Way::soft)});
    }
    return tracks;
}

}  // namespace

Repertoire::Repertoire(std::vector<const MovementList*> from) : lists(std::move(from)) {
    std::set<std::string_view> known;
    std::vector<std::string> flagged;
    for (auto list : lists)
        for (auto& movement : list->all()) {
            if (movement.name.ends_with('*')) {
                postures.push_back(movement);
                postures.back().name.pop_back();
            } else if ((!movement.flag.empty() || !movement.of.empty()) && known.insert(movement.name).second) {
                auto chain = namesOf(lists, movement.name);
                if (chain.empty())
                    onSceneMistake(movement.file + ":" + std::to_string(movement.line) + ": there is no movement " + movement.of);
                else if (std::ranges::any_of(chain, [](auto one) { return !one->flag.empty(); }))
                    flagged.push_back(movement.name);
            }
        }
    for (auto& name : flagged) withFlag.push_back(find(name));
}

const Repertoire& Repertoire::of(const std::vector<std::string>& texts) {
    static std::map<std::vector<const MovementList*>, std::unique_ptr<Repertoire>> all;
    std::vector<const MovementList*> lists;
    for (auto& text : texts)
        if (auto& list = MovementList::of(text); !list.all().empty()) lists.push_back(&list);  // most figures have no own text
    auto& made = all[lists];
    if (!made) made.reset(new Repertoire(lists));
    return *made;
}

const Repertoire::State* Repertoire::find(std::string_view name) const {
    auto found = states.find(name);
    if (found != states.end()) return &found->second;
    auto chain = namesOf(lists, std::string(name));
    return chain.empty() ? inPosture(name) : make(chain);
}

const Repertoire::State* Repertoire::make(const std::vector<const Movement*>& chain) const {
    State& state = states[chain[0]->name];
    state.movement = joined(chain);
    state.objects = tracksOf(state.movement, state.pictures);
    for (auto& key : state.movement.keys) {
        if (key.does.empty()) continue;
        if (auto part = find(key.does); part && part != &state)
            state.story.emplace_back(key.time, part);
        else
            onSceneMistake(state.movement.file + ":" + std::to_string(key.line) + ": there is no movement " + key.does);
    }
    return &state;
}

const Repertoire::State* Repertoire::inPosture(std::string_view name) const {
    for (auto& posture : postures) {
        if (!name.starts_with(posture.name)) continue;
        std::string_view rest = name.substr(posture.name.size());
        if (namesOf(lists, std::string(rest)).empty()) continue;
        auto plain = find(rest);
        State& made = states[std::string(name)];
        made.movement = plain->movement;
        made.movement.name = name;
        if (made.movement.of.empty()) made.movement.of = plain->movement.name;
        made.movement.posture = posture.posture;
        made.objects = plain->objects;
        made.pictures = plain->pictures;
        made.story = plain->story;
        return &made;
    }
    return nullptr;
}

const Repertoire::State* Repertoire::flagged(const std::vector<std::string>& flags) const {
    for (auto state : withFlag) {
        std::string_view flag = state->movement.flag;
        bool isWanted = flag[0] != '-';
        if (!isWanted) flag.remove_prefix(1);
        if ((std::find(flags.begin(), flags.end(), flag) != flags.end()) == isWanted) return state;
    }
    return nullptr;
}

std::vector<std::string> Repertoire::names() const {
    for (auto list : lists)
        for (auto& movement : list->all())
            if (!movement.name.ends_with('*')) find(movement.name);
    std::vector<std::string> all;
    for (auto& [name, state] : states) all.push_back(name);
    return all;
}

/// Figures of several cuts share a movement, and each cut takes poses of its own: birds fold their wings, bees spread them.
const PoseMotion& Repertoire::State::poses(const Skeleton& skeleton) const {
    static std::map<std::pair<const State*, const Skeleton*>, std::unique_ptr<PoseMotion>> ofCuts;
    auto& own = skeleton.cut().empty() ? made : ofCuts[{this, &skeleton}];
    if (!own) own = std::make_unique<PoseMotion>(skeleton, movement);
    return *own;
}
