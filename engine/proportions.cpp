#include "engine/proportions.h"

#include <algorithm>
#include <cmath>

namespace {

Vec2 placeOf(const Affine& way) { return {way.tx, way.ty}; }

/// The same joint, but reaching from one place to another.
Affine reaching(const Affine& joint, Vec2 from, Vec2 to, float restLength) {
    float wide = std::hypot(joint.a, joint.b), high = std::hypot(joint.c, joint.d);
    return Affine::of(from, (to - from).angle() + 90,
                      {joint.determinant() < 0 ? -wide : wide, restLength > 0 ? high * distance(from, to) / restLength : high});
}

/// How much higher a foot of that size is when it stands on its heel or its toes. Feet are 0.18 high below the ankle.
float liftOf(float degrees, Vec2 size) {
    float lowest = -0.18f * size.y;
    for (float edge : {-0.2f, 0.22f}) lowest = std::min(lowest, turned(Vec2{edge, -0.16f} * size, -degrees).y);
    return -0.18f * size.y - lowest;
}

}  // namespace

Proportions::Proportions(const Skeleton& skeleton, const std::map<std::string, Vec2, std::less<>>& sizes,
                         const std::map<std::string, std::vector<float>, std::less<>>& places)
    : skeleton(&skeleton), carried(skeleton.joints().size()), mouth(skeleton.find("jaw")) {
    auto sizeOf = [&](const std::string& group) {
        auto size = sizes.find(group);
        return size == sizes.end() ? Vec2{1, 1} : size->second;
    };
    for (auto& joint : skeleton.joints()) {
        int index = static_cast<int>(bones.size());
        this->sizes.push_back(sizeOf(joint.group));
        for (int on = joint.parent; on >= 0; on = skeleton.joints()[on].parent) carried[on].push_back(index);
        if (joint.parent < 0) {
            float size = sizeOf("all").x;
            bones.push_back({.unit = Vec2{size, -size} / 100, .scale = {size, size}});
            continue;
        }
        auto said = places.find(joint.plain);
        auto place = said == places.end() ? std::vector{joint.place.x, joint.place.y} : said->second;
        Vec2 size = sizeOf(joint.parent ? skeleton.joints()[joint.parent].group : joint.group);
        float direction = joint.isLeft ? -1 : 1, mirror = joint.isMirrored ? direction : 1;
        float slideDirection = joint.isPair && !joint.isMirrored ? direction : 1;
        bones.push_back({
            .at = Vec2{(mirror * place[0] + joint.far.x) * size.x, -(place[1] + joint.far.y) * size.y} / 100,
            .unit = Vec2{mirror * size.x, -size.y} / 100,
            .scale = Vec2{mirror, 1} * (place.size() > 2 ? place[2] : 1),
            .slide = joint.slide * slideDirection * size.x / 100,
            .sense = joint.isPair ? mirror : -1,
            .isRaised = joint.parent == 0 && said == places.end(),
        });
    }

    // The root is so high that the soles are on the ground.
    height = 0.18f * sizeOf("end").y;
    for (int joint = skeleton.find("foot_r"); joint > 0 && skeleton.joints()[joint].parent > 0;
         joint = skeleton.joints()[joint].parent)
        height -= bones[joint].at.y;
    std::vector<Bend> rest(skeleton.whole() + 1, noBend);
    rest[skeleton.whole()] = {0, 0, 1, 0, 0};
    std::vector<Affine> joints;
    place(rest, joints);
    for (auto& leg : skeleton.legs())
        feet.push_back({joints[0].inverse()(placeOf(joints[leg.end])), sizeOf(skeleton.joints()[leg.end].group)});
}

void Proportions::place(const std::vector<Bend>& bends, std::vector<Affine>& joints) const {
    joints.resize(bones.size());
    auto [face, seat, standing, _, __] = bends[skeleton->whole()];
    for (size_t i = 0; i < bones.size(); i++) {
        const Bone& bone = bones[i];
        const Bend& bend = bends[i];
        Vec2 at = bone.at + bone.unit * Vec2{bend[movingX], bend[movingY]};
        at.x += bone.slide * face;
        if (bone.isRaised) at.y += standing * height - seat * bone.unit.y;
        Affine own = Affine::of(at, bone.sense * bend[turning], bone.scale * Vec2{bend[width], bend[length]});
        joints[i] = i ? joints[skeleton->joints()[i].parent] * own : own;
    }
    stand(bends, joints);
    eat(bends, joints);
}

/// Legs reach from where the body holds them to where their soles stand. Seen from the front they only look shorter when the
/// body sinks; seen from the side the knee bends.
void Proportions::stand(const std::vector<Bend>& bends, std::vector<Affine>& joints) const {
    float face = bends[skeleton->whole()][0];
    for (size_t i = 0; i < feet.size(); i++) {
        auto [upper, lower, end] = skeleton->legs()[i];
        const Bend& step = bends[skeleton->legBend(i)];
        float stands = std::clamp(step[width], 0.f, 1.f);
        if (stands <= 0) continue;
        Vec2 hip = placeOf(joints[upper]), knee = placeOf(joints[lower]), ankle = placeOf(joints[end]);
        float thigh = distance(hip, knee), shin = distance(knee, ankle), whole = thigh + shin;

        // Steps are told for legs 40 long, so that all builds take the same ones. A foot that rolls stays on the ground.
        float size = (-bones[lower].at.y - bones[end].at.y) / 0.4f;
        Vec2 sole = feet[i].ankle + Vec2{bones[upper].unit.x * bends[upper][movingX], 0} +
                    Vec2{step[movingX], -step[movingY]} * (size / 100);
        sole.y += liftOf(step[turning], feet[i].size);
        Vec2 foot = mix(ankle, joints[0](sole), stands), way = foot - hip;
        float length = way.length(), longest = 1.08f * whole;
        if (length > longest) {
            foot = hip + way * (longest / length);
            way = foot - hip;
            length = longest;
        }
        float bent = length + std::max(0.f, whole - length) * face * face;
        float forward = 0.5f * std::sqrt(std::max(0.f, bent * bent - length * length)) * (face < 0 ? -1 : 1);
        knee = hip + way * (thigh / whole);
        if (length > 0) knee += Vec2{-way.y, way.x} * (forward / length);

        Vec2 down = -Vec2{joints[end].c, joints[end].d};
        float turn = down.angle() + 90, level = -step[turning] + Vec2{joints[0].a, joints[0].b}.angle();
        turn += std::remainder(level - turn, 360.f) * stands;
        joints[upper] = reaching(joints[upper], hip, knee, thigh);
        joints[lower] = reaching(joints[lower], knee, foot, shin);
        Affine before = joints[end];
        joints[end] = reaching(before, foot, foot + turned({0, -1}, turn), 1);
        if (carried[end].empty()) continue;
        Affine moved = joints[end] * before.inverse();
        for (int other : carried[end]) joints[other] = moved * joints[other];
    }
}

/// Hands come to the mouth, wherever the head and the length of the arms have it.
void Proportions::eat(const std::vector<Bend>& bends, std::vector<Affine>& joints) const {
    for (size_t i = 0; i < skeleton->arms().size(); i++) {
        auto [upper, lower, end] = skeleton->arms()[i];
        const Bend& bite = bends[skeleton->armBend(i)];
        float share = std::clamp(bite[width], 0.f, 1.f);
        if (share <= 0) continue;
        Vec2 shoulder = placeOf(joints[upper]), elbow = placeOf(joints[lower]), hand = placeOf(joints[end]);
        float side = skeleton->joints()[end].isLeft ? -1 : 1;
        Vec2 target = mix(hand, joints[mouth]({0, 0}) + Vec2{side * bite[movingX], -bite[movingY]} / 100, share);

        float high = distance(shoulder, elbow), low = distance(elbow, hand);
        Vec2 way = target - shoulder;
        float length = way.length(), longer = std::max(1.f, 1.02f * length / (high + low));
        high *= longer;
        low *= longer;
        float along = (length * length + high * high - low * low) / (2 * length);
        float aside = std::sqrt(std::max(0.f, high * high - along * along));
        // The elbow points outwards and down.
        Vec2 across = Vec2{way.y, -way.x} / length;
        if (across.x * side - across.y * 0.5f < 0) across = -across;
        Vec2 bent = shoulder + way * (along / length) + across * aside;

        Affine turning =
            Affine::of(bent, (target - bent).angle() - (hand - elbow).angle(), {1, 1}) * Affine::of(-elbow, 0, {1, 1});
        joints[upper] = reaching(joints[upper], shoulder, bent, high / longer);
        joints[lower] = turning * joints[lower];
        for (int other : carried[lower]) joints[other] = turning * joints[other];
    }
}
