#include "engine/puppet.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>

#include "engine/content.h"
#include "engine/fingerprint.h"
#include "engine/log.h"

namespace {

std::map<std::string, std::unique_ptr<Puppet>, std::less<>>& puppets() {
    static std::map<std::string, std::unique_ptr<Puppet>, std::less<>> all;
    return all;
}

Vec2 placeOf(const Affine& way) { return {way.tx, way.ty}; }

/// The same joint, but reaching from one place to another.
Affine reaching(const Affine& joint, Vec2 from, Vec2 to, float restLength) {
    float wide = std::hypot(joint.a, joint.b), high = std::hypot(joint.c, joint.d);
    return Affine::of(from, (to - from).angle() + 90,
                      {joint.determinant() < 0 ? -wide : wide, restLength > 0 ? high * distance(from, to) / restLength : high});
}

}  // namespace

std::function<std::optional<std::string>(const std::string& name)> onMissingPuppet;

std::string puppetFile(std::string_view name) { return "figures/" + inHex(fingerprint(name)) + ".txt"; }

const Puppet* Puppet::named(std::string_view name) {
    auto known = puppets().find(name);
    if (known != puppets().end()) return known->second.get();
    std::string key(name);
    std::optional<std::string> text;
    if (std::ifstream in(contentFolder() / puppetFile(key), std::ios::binary); in) {
        std::ostringstream whole;
        whole << in.rdbuf();
        text = whole.str();
    } else if (onMissingPuppet)
        text = onMissingPuppet(key);
    if (!text) log("there is no figure called " + key);
    return (puppets()[key] = text ? std::make_unique<Puppet>(key, *text) : nullptr).get();
}

std::vector<std::string> Puppet::allNamed() {
    std::vector<std::string> names;
    for (auto& [name, _] : puppets()) names.push_back(name);
    return names;
}

Puppet::Puppet(std::string name, std::string_view text) : ownName(std::move(name)), allLayers{{""}} {
    std::map<std::string, Vec2> sizes;
    std::map<std::string, std::vector<float>> places;
    std::istringstream lines{std::string(text)};
    for (std::string line, word; std::getline(lines, line);) {
        std::istringstream words(line);
        words >> word;
        auto readPart = [&](Part part) {
            std::string joint, picture;
            words >> joint >> std::ws;
            part.joint = bones->find(joint);
            std::getline(words, picture);
            part.picture = Picture(picture);
            return part;
        };
        if (word == "body") {
            std::string body, cut;
            words >> body >> cut;
            bones = &Skeleton::named(body, cut);
            texts = {"cast/" + ownName.substr(0, ownName.find(' ')), "parts/" + body};
        } else if (word == "size") {
            words >> word;
            words >> sizes[word].x >> sizes[word].y;
        } else if (word == "place") {
            words >> word;
            for (float number; words >> number;) places[word].push_back(number);
        } else if (word == "layer") {
            std::string layer, state;
            words >> layer >> state;
            allLayers.push_back({layer, state != "off"});
        } else if (word == "picture") {
            Part part;
            words >> word >> part.layer;
            Part read = readPart(part);
            pictures[bones->joints()[read.joint].name + " " + word].push_back(read);
        } else if (word == "set") {
            words >> word;
            sets[word].push_back(readPart({}));
        }
    }

    auto sizeOf = [&](const std::string& group) { return sizes.contains(group) ? sizes[group] : Vec2{1, 1}; };
    auto placeOn = [&](const Skeleton::Joint& joint) {
        auto said = places.find(joint.plain);
        return said == places.end() ? std::vector{joint.place.x, joint.place.y} : said->second;
    };
    for (auto& joint : bones->joints()) {
        if (joint.parent < 0) {
            all.push_back({.scale = Vec2{1, 1} * sizeOf("all").x});
            continue;
        }
        auto& parent = bones->joints()[joint.parent];
        Vec2 size = sizeOf(joint.parent ? parent.group : joint.group);
        auto place = placeOn(joint);
        float direction = joint.isLeft ? -1 : 1, mirror = joint.isMirrored ? direction : 1;
        float scale = place.size() > 2 ? place[2] : 1;
        Bone bone{.unit = Vec2{mirror * size.x, -size.y} / 100, .scale = Vec2{mirror, 1} * scale};
        bone.at = Vec2{(mirror * place[0] + joint.far.x) * size.x, -(place[1] + joint.far.y) * size.y} / 100;
        bone.slide = joint.slide * (joint.isPair && !joint.isMirrored ? direction : 1) * size.x / 100;
        bone.sense = joint.isPair ? mirror : -1;
        bone.isRaised = joint.parent == 0 && !places.contains(joint.plain);
        all.push_back(bone);
    }

    // The root is so high that the soles are on the ground.
    height = 0.18f * sizeOf("end").y;
    for (int joint = bones->find("foot_r"); joint > 0 && !all[joint].isRaised; joint = bones->joints()[joint].parent)
        height -= all[joint].at.y;
    std::vector<Bend> rest(bones->whole() + 1, noBend);
    rest[bones->whole()] = {0, 0, 1, 0, 0};
    std::vector<Affine> joints;
    place(rest, joints);
    for (auto& leg : bones->legs()) ankles.push_back(joints[0].inverse()(placeOf(joints[leg.end])));
}

void Puppet::place(const std::vector<Bend>& bends, std::vector<Affine>& joints) const {
    joints.resize(all.size());
    auto [face, seat, standing, _, __] = bends[bones->whole()];
    for (size_t i = 0; i < all.size(); i++) {
        const Bone& bone = all[i];
        const Bend& bend = bends[i];
        Vec2 at = bone.at + bone.unit * Vec2{bend[movingX], bend[movingY]};
        at.x += bone.slide * face;
        if (bone.isRaised) at.y += standing * height - seat * bone.unit.y;
        Affine own = Affine::of(at, bone.sense * bend[turning], bone.scale * Vec2{bend[width], bend[length]});
        joints[i] = i ? joints[bones->joints()[i].parent] * own : own;
    }
    if (!ankles.empty()) standOn(bends, joints);
}

/// Legs reach from where the body holds them to where their soles stand. Seen from the front they only look shorter when the
/// body sinks; seen from the side the knee bends.
void Puppet::standOn(const std::vector<Bend>& bends, std::vector<Affine>& joints) const {
    float face = bends[bones->whole()][0];
    for (size_t i = 0; i < ankles.size(); i++) {
        auto [upper, lower, end] = bones->legs()[i];
        const Bend& step = bends[bones->legBend(i)];
        float stands = step[width];
        if (stands <= 0) continue;
        Vec2 hip = placeOf(joints[upper]), knee = placeOf(joints[lower]), ankle = placeOf(joints[end]);
        float thigh = distance(hip, knee), shin = distance(knee, ankle), whole = thigh + shin;

        // Steps are told for legs 40 long, so that all builds take the same ones.
        float size = (-all[lower].at.y - all[end].at.y) / 0.4f;
        Vec2 sole = ankles[i] + Vec2{all[upper].unit.x * bends[upper][movingX], 0} + Vec2{step[movingX], -step[movingY]} * (size / 100);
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
        joints[end] = reaching(joints[end], foot, foot + turned({0, -1}, turn), 1);
    }
}

std::vector<Puppet::Part> Puppet::parts(const Choice& face, const Choice& body) const {
    std::vector<Part> found;
    std::vector<const std::vector<Part>*> added;
    auto add = [&](const std::string& set) {
        if (auto one = sets.find(set); one != sets.end()) added.push_back(&one->second);
    };
    add("eyes-" + face.eyes);
    add("mouth-" + face.mouth);
    if (face.hasBrows) add("brows");
    for (auto& with : face.with) add(with);

    auto& arrangement = bones->arrangement(body.arrangement);
    for (int joint : arrangement.order) {
        std::string_view picture = arrangement.pictures[joint];
        bool isTurned = picture.starts_with('-');
        if (isTurned) picture.remove_prefix(1);
        if (auto own = pictures.find(bones->joints()[joint].name + " " + std::string(picture)); own != pictures.end())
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
