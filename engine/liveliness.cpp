#include "engine/liveliness.h"

#include <cmath>

#include "engine/game.h"

namespace {

constexpr float circle = 6.283185307f;
/// Frames in which new eyes or a new mouth open.
constexpr int opening = 4;
constexpr int longestLaugh = 33;

uint32_t figures = 0;

}  // namespace

Liveliness::Liveliness() : seed(++figures * 2654435761u) {
    breath = random(0, 1);
    sway = random(0, 1);
    untilBlink = static_cast<int>(random(20, 280));  // never all at once
}

/// Of its own, so that what a figure does by itself never changes what a game draws by lot.
float Liveliness::random(float from, float to) {
    seed = seed * 1664525u + 1013904223u;
    return from + (to - from) * static_cast<float>(seed >> 8) / (1 << 24);
}

float Liveliness::Soft::step(float to, float seconds) {
    float pace = 2 / seconds;
    speed += (pace * pace * (to - at) - 2 * pace * speed) * frameLength;
    return at += speed * frameLength;
}

void Liveliness::find(const Skeleton& skeleton) {
    if (known == &skeleton) return;
    known = &skeleton;
    hips = skeleton.find("hips");
    chest = skeleton.find("chest");
    neck = skeleton.find("neck");
    head = skeleton.find("head");
    jaw = skeleton.find("jaw");
    pupils = {skeleton.find("pupil_l"), skeleton.find("pupil_r")};
    eyes = {skeleton.find("eye_l"), skeleton.find("eye_r")};
    arms = {skeleton.find("upper_arm_l"), skeleton.find("upper_arm_r")};
    swings.clear();
    for (size_t i = 0; i < skeleton.joints().size(); i++)
        if (skeleton.joints()[i].swing != Vec2{}) swings.push_back({static_cast<int>(i)});
}

void Liveliness::add(const Skeleton& skeleton, std::vector<Bend>& bends, Face& face, std::optional<Vec2> target, bool isAtRest,
                     bool isTalking) {
    find(skeleton);
    for (auto& swing : swings) bends[swing.joint][turning] += swing.sense * swing.offset;
    bool sees = face.eyes == "open" || face.eyes == "wide";
    breathe(bends, face.eyes == "closed", isAtRest);
    look(bends, sees ? target : std::nullopt, isAtRest && sees);
    if (tickled > 0) laugh(bends, face);
    showFace(bends, face, isTalking);
}

void Liveliness::breathe(std::vector<Bend>& bends, bool isAsleep, bool isAtRest) {
    breath += frameLength / (isAsleep ? 3.4f : 2.6f);
    sway += frameLength / 7.3f;
    float air = std::sin(breath * circle) * (isAsleep ? 0.03f : 0.014f);
    bends[chest][length] *= 1 + air;
    bends[chest][width] *= 1 + air / 2;
    bends[neck][length] /= 1 + air;  // the head keeps its size
    bends[neck][width] /= 1 + air / 2;
    for (int arm : arms) bends[arm][turning] += air * 60;
    if (!isAtRest) return;
    // The weight goes from one foot to the other.
    float lean = std::sin(sway * circle) * 0.7f + std::sin(sway * circle * 1.7f) * 0.3f;
    bends[hips][movingX] += lean * 1.6f;
    bends[chest][turning] += lean * 0.7f;
    bends[neck][turning] -= lean * 1.4f;
}

/// Eyes go first, and the head follows.
void Liveliness::look(std::vector<Bend>& bends, std::optional<Vec2> target, bool isAtRest) {
    if (!target && isAtRest) {
        if (--untilGlance < 0) {
            bool isAhead = random(0, 1) < 0.45f;
            glance = isAhead ? Vec2{} : Vec2{random(-4, 4), random(-1.2f, 1.2f)};
            untilGlance = static_cast<int>(random(50, 170));
        }
        if (glance != Vec2{}) target = glance;
    }
    interest += ((target ? 1.f : 0.f) - interest) * 0.12f;
    Vec2 to = target.value_or(Vec2{});
    float far = std::max(1.f, to.length());
    Vec2 gaze = to / far;
    float face = facing.step(gaze.x * std::min(1.f, std::abs(to.x) / 2.5f), 0.3f) * interest;
    gazeX.step(gaze.x, 0.1f);
    gazeY.step(gaze.y, 0.1f);

    Bend& whole = bends.back();
    whole[0] = mix(whole[0], face * 0.9f, interest * 0.85f);
    bends[head][turning] += (face * 2 - gazeY.at * face * 5) * interest;
    for (int pupil : pupils) {
        bends[pupil][movingX] += gazeX.at * 4.5f * interest;
        bends[pupil][movingY] -= gazeY.at * 5 * interest;
    }
}

void Liveliness::tickle() { tickled = longestLaugh; }

/// Who sleeps or cries is only shaken a little.
void Liveliness::laugh(std::vector<Bend>& bends, Face& face) {
    float left = static_cast<float>(tickled--) / longestLaugh, shake = std::sin(left * circle * 2.5f) * left;
    bends[chest][length] *= 1 + shake * 0.06f;
    bends[head][turning] += shake * 7;
    if (face.eyes != "open" && face.eyes != "wide") return;
    face.eyes = "happy";
    face.mouth = "open";
}

void Liveliness::showFace(std::vector<Bend>& bends, Face& face, bool isTalking) {
    if (isTalking) {
        talk += frameLength * 7;
        if (face.mouth == "smile" || face.mouth == "flat" || face.mouth == "sad") face.mouth = "open";
        float wide = 0.65f + 0.35f * std::sin(talk * circle) * std::sin(talk * 1.9f);
        bends[jaw][length] *= wide;
    }
    if (--untilBlink < 0) {
        blinking = 7;
        untilBlink = static_cast<int>(random(0, 1) < 0.15f ? 14 : random(180, 300));
    }
    if (blinking > 0) {
        blinking--;
        if (face.eyes == "open") face.eyes = "closed";
    }
    // What is new opens, so that nothing jumps.
    sinceEyes = eyesBefore.empty() || face.eyes == eyesBefore ? sinceEyes + 1 : 0;
    sinceMouth = mouthBefore.empty() || face.mouth == mouthBefore ? sinceMouth + 1 : 0;
    eyesBefore = face.eyes;
    mouthBefore = face.mouth;
    if (sinceEyes < opening)
        for (int eye : eyes) bends[eye][length] *= 0.4f + 0.6f * static_cast<float>(sinceEyes + 1) / (opening + 1);
    if (sinceMouth < opening && !isTalking)
        bends[jaw][length] *= 0.5f + 0.5f * static_cast<float>(sinceMouth + 1) / (opening + 1);
}

void Liveliness::follow(const Skeleton& skeleton, const std::vector<Affine>& joints, const Affine& world) {
    constexpr float stiffness = 420, damping = 15;  // it swings three times a second and soon comes to rest
    constexpr float weight = 60, furthest = 32, fastestMove = 300;
    for (auto& swing : swings) {
        auto& joint = skeleton.joints()[swing.joint];
        Affine base = world * joints[joint.parent], own = world * joints[swing.joint];
        Vec2 place{own.tx, own.ty}, pace = (place - swing.place) / frameLength, pull = (pace - swing.pace) / frameLength;
        float turn = Vec2{base.a, base.b}.angle();
        bool isOutwards = joint.isPair && !(joint.isMirrored && joint.isLeft);
        swing.sense = (base.determinant() < 0 ? -1 : 1) * (isOutwards ? 1 : -1);
        if (std::exchange(swing.isKnown, true) && pull.length() < fastestMove) {
            // Weight stays behind when what it hangs on moves off, and goes on when that stops.
            float push = -cross(own.direction(joint.swing), pull) * weight;
            swing.offset -= std::remainder(turn - swing.turn, 360.f) * 0.5f * joint.swing.length();
            swing.speed += (push - stiffness * swing.offset - damping * swing.speed) * frameLength;
            swing.offset = std::clamp(swing.offset + swing.speed * frameLength, -furthest, furthest);
        }
        swing.place = place;
        swing.pace = pace;
        swing.turn = turn;
    }
}
