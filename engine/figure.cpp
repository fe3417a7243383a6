#include "engine/figure.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas.h"
#include "engine/log.h"
#include "engine/touch.h"

void FieldType<FigureName>::read(const FieldReader& from, FigureName& to) {
    to.puppet = Puppet::named(from.text());
    if (!to.puppet) from.complain("there is no figure called " + from.text());
}

Clothes::One& Clothes::find(std::string_view name, bool isWorn) {
    for (auto& one : all)
        if (one.name == name) return one;
    return all.emplace_back(One{std::string(name), isWorn, {}});
}

void FieldType<Clothes>::read(const FieldReader& from, Clothes& to) {
    for (auto& entry : from.entries()) {
        bool isOff = entry->text().starts_with('-');
        to.find(entry->text().substr(isOff), !isOff);
    }
    from.whenAllAreRead([](const FieldReader& field) {
        auto& figure = static_cast<Figure&>(field.holder());
        for (auto& one : figure.clothes.all)
            if (figure.figure.puppet && !figure.figure.puppet->hasLayer(one.name) &&
                figure.puppet().skeleton().find(one.name) < 0)
                field.complain(figure.figureName() + " cannot change its " + one.name);
    });
}

const Puppet& Figure::puppet() const {
    if (!figure.puppet) throw std::logic_error("a figure was not told which one it is");
    return *figure.puppet;
}

void Figure::become(std::string_view name) {
    auto next = Puppet::named(name);
    if (!next) return logMistake("there is no figure called " + std::string(name));
    figure.puppet = next;
    paintings.clear();
    if (!joints.empty()) created();
}

/// Stands there until something moves it.
void Figure::created() {
    if (!figure.puppet) return;
    auto pose = puppet().skeleton().pose({});
    puppet().proportions().place(pose.bends, joints);
    face = pose.face;
    arrangement = pose.arrangement;
    showParts();
    dress();
}

// ---- Moving

void Figure::move(const PoseMotion& motion, float time, float ahead, bool isNew, float blend) {
    bool isOther = std::exchange(shown, &puppet()) != &puppet();
    motion.at(time, bends);
    if (isOther) {
        before = bends;
        speeds.assign(bends.size(), {});
        parts.clear();
        dress();
    }
    takeOver(isNew || isOther, blend);
    bends[0][movingX] += 100 * ahead;

    Face nextFace = motion.faceAt(time);
    if (!joints.empty() && !life.isTickled() && isTouched()) {
        life.tickle();
        if (nextFace.eyes != "closed") onTickled(&object());  // who sleeps or cries does not giggle
    }
    life.add(puppet().skeleton(), bends, nextFace, target(), motion.isRest(), isTalking && isTalking());
    puppet().proportions().place(bends, joints);
    life.follow(puppet().skeleton(), joints, object().world());

    // Limbs go on lying where they lay until they are half way to their new place.
    auto& nextArrangement = motion.arrangementAt(time);
    bool isLimbDue = parts.empty() || sinceNew * blendPace > 1;
    if (parts.empty() || nextFace != face || (isLimbDue && nextArrangement != arrangement)) {
        face = std::move(nextFace);
        if (isLimbDue) arrangement = nextArrangement;
        showParts();
    }
}

bool Figure::isTouched() const {
    return std::ranges::any_of(fingers(), [&](auto& finger) {
        if (!finger.isNew || !finger.isForNobody || !isSeen()) return false;
        Rect face = faceArea();
        Vec2 round = face.size() / 2;
        return Rect{face.min - round, face.max + round}.holds(finger.position());
    });
}

void Figure::showParts() {
    parts = puppet().parts(face, arrangement);
    for (auto& one : clothing) putOn(one);
    if (!repainted) return;
    for (auto& part : parts) {
        auto [painting, isNew] = paintings.try_emplace({part.joint, part.picture.shared()});
        if (isNew) painting->second = repainted(puppet().skeleton().joints()[part.joint].name, part.picture);
        if (painting->second) part.picture = painting->second;
    }
}

/// In front of all that hangs on the joint, or where that would be.
void Figure::putOn(const Clothing& one) {
    auto& order = arrangement.order;
    auto place = [&](int joint) { return std::ranges::find(order, joint) - order.begin(); };
    int joint = puppet().skeleton().find(one.joint);
    auto own = place(joint);
    if (own == std::ssize(order)) return;
    auto next = std::ranges::find_if(parts, [&](auto& part) { return place(part.joint) > own; });
    parts.insert(next, {.joint = joint, .picture = one.picture, .size = one.size * puppet().proportions().sizeOf(joint)});
}

/// What was moving goes on for a moment and then comes round to the new movement, so that nothing jumps.
void Figure::takeOver(bool isNew, float blend) {
    size_t count = bends.size();
    if (isNew) {
        offsets.assign(count, {});
        offsetSpeeds.assign(count, {});
        sinceNew = 0;
        blendPace = 3 / std::max(blend, frameLength);
        for (size_t i = 0; i < count; i++)
            for (size_t part = 0; part < noBend.size(); part++) {
                float offset = before[i][part] - bends[i][part], fastest = 1.5f * blendPace * std::abs(offset);
                offsets[i][part] = offset;
                offsetSpeeds[i][part] = std::clamp(speeds[i][part], -fastest, fastest);
            }
    }
    sinceNew += frameLength;
    if (float x = blendPace * sinceNew; x < 9) {
        float fade = std::exp(-x);
        for (size_t i = 0; i < count; i++)
            for (size_t part = 0; part < noBend.size(); part++) {
                float offset = offsets[i][part];
                if (offset != 0) bends[i][part] += (offset + (offsetSpeeds[i][part] + blendPace * offset) * sinceNew) * fade;
            }
    }
    for (size_t i = 0; i < count; i++)
        for (size_t part = 0; part < noBend.size(); part++) speeds[i][part] = (bends[i][part] - before[i][part]) / frameLength;
    before = bends;
}

// ---- Looking and talking

void Figure::lookAt(Ref<Object> thing) {
    looking = Looking::thing;
    lookedAt = thing;
}
void Figure::lookAt(Vec2 place) {
    looking = Looking::place;
    lookedTo = place;
}
void Figure::lookAtFinger() { looking = Looking::finger; }
void Figure::lookAround() { looking = Looking::around; }
void Figure::talkWhile(std::function<bool()> talks) { isTalking = std::move(talks); }

std::optional<Vec2> Figure::target() const {
    std::optional<Vec2> at;
    if (looking == Looking::place)
        at = lookedTo;
    else if (looking == Looking::thing && lookedAt)
        at = lookedAt->position();
    else if (isPointerDown())  // whoever has nothing better to do looks at what the child does
        at = pointer().position();
    if (!at || joints.empty()) return {};
    int head = puppet().skeleton().find("head");
    return object().world().inverse()(*at) - joints[head]({0, 0.8f});
}

// ---- Clothes

void Figure::dress() {
    layers.clear();
    for (auto& layer : puppet().layers()) layers.push_back({layer.name, layer.isWorn, {}});
    for (auto& one : clothes.all)
        for (auto& layer : layers)
            if (layer.name == one.name) layer = one;
    looks.clear();
    for (auto& joint : puppet().skeleton().joints()) {
        auto& look = looks.emplace_back(Clothes::One{joint.name, true, {}});
        for (auto& one : clothes.all)
            if (one.name == joint.name) look = one;
        if (joint.parent >= 0) look.isWorn = look.isWorn && looks[joint.parent].isWorn;
    }
}

void Figure::wear(std::string_view layer, bool isWorn) {
    clothes.find(layer, isWorn).isWorn = isWorn;
    if (figure.puppet) dress();
}
void Figure::tintLayer(std::string_view layer, const Colour& colour) {
    auto isSeen = [&](auto& one) { return one.name == layer && one.isWorn; };
    bool isWorn = figure.puppet && (std::ranges::any_of(layers, isSeen) || std::ranges::any_of(looks, isSeen));
    clothes.find(layer, isWorn).colour = colour;
    if (figure.puppet) dress();
}

void Figure::cover(std::string_view joint, const Picture& picture, const Colour& colour) {
    std::erase_if(covers, [&](auto& one) { return one.joint == joint; });
    if (picture) covers.push_back({std::string(joint), picture, colour});
}

void Figure::clothe(std::string_view joint, const Picture& picture, Vec2 size) {
    std::erase_if(clothing, [&](auto& one) { return one.joint == joint; });
    if (picture) clothing.push_back({std::string(joint), picture, size});
    if (figure.puppet && !parts.empty()) showParts();
}

void Figure::repaint(Repaint with) {
    repainted = std::move(with);
    paintings.clear();
    if (figure.puppet && !parts.empty()) showParts();
}

// ---- Points

const Affine& Figure::pointSpace(std::string_view name) const {
    static const std::pair<std::string_view, std::string_view> others[] = {
        {"mouth", "jaw"}, {"hand_r", "hold_r"}, {"hand_l", "hold_l"}, {"seat", "hips"}};
    for (auto& [point, joint] : others)
        if (point == name) name = joint;
    int joint = puppet().skeleton().find(name);
    if (joint < 0) throw std::invalid_argument(figureName() + " has no point " + std::string(name));
    return joints.at(joint);
}

Vec2 Figure::point(std::string_view name) const {
    auto& space = pointSpace(name);
    return object().world()({space.tx, space.ty});
}

Rect Figure::faceArea() const {
    Vec2 eye = point("eye_l");
    Rect all{eye, eye};
    for (auto other : {"eye_r", "mouth"}) all = all.with({point(other), point(other)});
    return all;
}

/// The middle between both eyes, on the line through them.
static Affine betweenEyes(const Figure& figure) {
    auto &right = figure.pointSpace("eye_r"), &left = figure.pointSpace("eye_l");
    Vec2 from{left.tx, left.ty}, to{right.tx, right.ty};
    return Affine::of(mix(from, to, 0.5f), (to - from).angle(), {1, 1});
}

void OnPoint::created() {
    if (std::exchange(isPlaced, true)) return;
    if (offset == Vec2{}) offset = object().localPosition();
    if (turn == 0) turn = object().localTurn();
}

void OnPoint::lateFrame() {
    auto figure = object().getAbove<Figure>();
    if (!figure) return;
    Affine space = point == "eyes" ? betweenEyes(*figure) : figure->pointSpace(point);
    object().setLocalPosition(space(offset));
    object().setLocalTurn(Vec2{space.c, space.d}.angle() - 90 + turn);
}

// ---- Drawing

/// From a part's picture to its joint.
static Affine onJoint(const Puppet::Part& part) { return {part.isTurned ? -part.size.x : part.size.x, 0, 0, part.size.y}; }

bool Figure::isPaintedAt(Vec2 place) const {
    return std::ranges::any_of(parts, [&](auto& part) {
        Affine way = object().world() * joints[part.joint] * onJoint(part);
        return isShown(part) && way.determinant() != 0 &&
               part.picture.isPaintedAt(part.picture.box().shareOf(way.inverse()(place)));
    });
}

Rect Figure::bounds() const {
    Rect all;
    for (auto& part : parts) {
        if (!isShown(part)) continue;
        Rect box = (object().world() * joints[part.joint] * onJoint(part)).around(part.picture.box());
        all = all == Rect{} ? box : all.with(box);
    }
    return all;
}

void Figure::draw(Canvas& canvas) const {
    // What was painted is seen in its own colours, whatever its layer is tinted with.
    auto isPainted = [&](const Puppet::Part& part) {
        return std::ranges::any_of(paintings, [&](auto& one) {
            return one.first.first == part.joint && one.second.shared() == part.picture.shared() &&
                   one.first.second != part.picture.shared();
        });
    };
    canvas.asOne(colour.a, [&] {
        bool isJointSeen = false;
        for (size_t i = 0; i < parts.size(); i++) {
            auto& part = parts[i];
            Affine way = object().world() * joints[part.joint];
            if (part.isTurned) way = way * Affine{-1, 0, 0, 1};
            if (isShown(part)) {
                Colour tint = isPainted(part) ? Colour() : layers[part.layer].colour * looks[part.joint].colour;
                canvas.picture(part.picture, way * Affine{part.size.x, 0, 0, part.size.y}, colour.faded(1) * tint);
                isJointSeen = true;
            }
            if (i + 1 < parts.size() && parts[i + 1].joint == part.joint) continue;
            for (auto& cover : covers)
                if (isJointSeen && puppet().skeleton().find(cover.joint) == part.joint)
                    canvas.picture(cover.picture, way, colour.faded(1) * cover.colour);
            isJointSeen = false;
        }
    });
}
