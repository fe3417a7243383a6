#include "engine/pose_motion.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/scene_reader.h"

PoseMotion::PoseMotion(const Skeleton& skeleton, const Movement& movement)
    : length(movement.length), goesRound(movement.goesRound) {
    struct Read {
        const Movement::Key* key;
        Skeleton::Pose pose;
    };
    std::vector<Read> keys;
    // Joints that a key without a pose names have keys of their own.
    std::set<size_t> own;
    auto jointsNamed = [&](const Movement::Key& key) {
        std::set<size_t> named;
        for (auto& [word, value] : key.joints) {
            for (size_t i = 0; i < skeleton.joints().size(); i++)
                if (auto& joint = skeleton.joints()[i]; joint.name == word || joint.plain == word) named.insert(i);
            auto addLimbs = [&](auto& limbs, const std::string& before, size_t first) {
                for (size_t i = 0; i < limbs.size(); i++)
                    if (auto& end = skeleton.joints()[limbs[i].end]; word == before + end.name || word == before + end.plain)
                        named.insert(first + i);
            };
            addLimbs(skeleton.legs(), "step_", skeleton.legBend(0));
            addLimbs(skeleton.arms(), "mouth_", skeleton.armBend(0));
            if (word == "turn" || word == "seat") named.insert(skeleton.whole());
        }
        return named;
    };
    for (auto& key : movement.keys) try {
            keys.push_back({&key, skeleton.pose(movement, key)});
            if (key.poses.empty()) own.merge(jointsNamed(key));
        } catch (const std::exception& mistake) {
            onSceneMistake(movement.file + ":" + std::to_string(key.line) + ": " + mistake.what());
        }
    auto isPose = [](auto& one) { return !one.key || !one.key->poses.empty(); };
    bool hasPose = std::ranges::any_of(keys, isPose);
    if (!hasPose) keys.insert(keys.begin(), {nullptr, skeleton.pose({})});

    still = keys[0].pose.bends;
    for (size_t joint = 0; joint < still.size(); joint++)
        for (int part = 0; part < static_cast<int>(noBend.size()); part++) {
            std::vector<Curve::Key> values;
            for (auto& [key, pose] : keys)
                if (own.contains(joint) ? key && jointsNamed(*key).contains(joint) : !key || !key->poses.empty())
                    values.push_back({key ? key->time : 0, pose.bends[joint][part], key ? key->ease : std::nullopt});
            if (values.empty()) continue;
            still[joint][part] = values[0].value;
            Curve curve(values, length, goesRound);
            float late = joint < skeleton.joints().size() ? skeleton.joints()[joint].late : 0;
            if (!curve.isFlat()) tracks.push_back({joint, part, late / 60, std::move(curve)});
        }

    auto whole = skeleton.whole();
    turnsFace = std::abs(still[whole][0]) > 0.5f ||
                std::any_of(tracks.begin(), tracks.end(), [&](auto& track) { return track.joint == whole; });

    float before = 0;
    Face face = std::ranges::find_if(keys, isPose)->pose.face;  // what the first pose says holds from the beginning
    for (auto& [key, pose] : keys) {
        float time = key ? key->time : 0, gap = time - before;
        bool isWhole = !key || !key->poses.empty() || !hasPose;
        if (isWhole)
            face = pose.face;
        else
            for (auto& [word, _] : key->joints) {
                if (word == "eyes") face.eyes = pose.face.eyes;
                if (word == "mouth") face.mouth = pose.face.mouth;
                if (word == "with") face.with = pose.face.with;
            }
        if (faces.empty() || face != faces.back()) {
            faces.push_back(face);
            faceTimes.push_back(time - 0.7f * gap);
        }
        if (!isWhole) continue;
        if (arrangements.empty() || pose.arrangement != arrangements.back()) {
            arrangements.push_back(pose.arrangement);
            arrangementTimes.push_back(time - 0.5f * gap);
        }
        before = time;
    }
}

size_t PoseMotion::indexAt(const std::vector<float>& times, float time) {
    size_t next = std::upper_bound(times.begin(), times.end(), time) - times.begin();
    return next ? next - 1 : 0;
}

void PoseMotion::at(float time, std::vector<Bend>& bends) const {
    bends = still;
    for (auto& [joint, part, delay, curve] : tracks) {
        float late = time - delay;
        if (goesRound && late < 0) late += length;
        bends[joint][part] = curve.at(late);
    }
}
