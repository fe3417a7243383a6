/*
 * Moves an object through a short trick and back to its rest. The name picks the trick, and
 * perform() runs a share from 0 to 1 over it. For each share poseAt() gives a pose relative to the
 * rest: a shift, a turn in degrees and a scale. That pose is laid over the place, turn and size
 * measured at the start, so nothing adds up from frame to frame. Particles in the object's colour
 * travel along as a sibling.
 */
#include "games/colouring/pads/tricks.h"

#include <numbers>

#include "engine/motion.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace {

/// Somewhere on the way, against its usual place.
struct Pose {
    Vec2 away;
    float turn = 0;
    Vec2 scale{1, 1};
};

// A full swing: 0 at shares 0, 0.5 and 1. Whole multiples of the share end at 0 too, which brings
// the poses back to rest.
float wave(float share) { return std::sin(2 * std::numbers::pi_v<float> * share); }
// A hill: 0 at both ends and 1 in the middle.
float arc(float share) { return 4 * share * (1 - share); }

/// High, and a little one after it.
Pose leaping(float share, float reach) {
    constexpr float first = 0.6f, second = 0.3f, lean = 14;
    bool isFirst = share < first;
    // Both jumps have their own run from 0 to 1 and meet on the ground. With a reach of 1.6, share
    // 0.3 is 1.6 high, and share 0.8 is 0.48 high.
    float done = isFirst ? share / first : (share - first) / (1 - first), height = isFirst ? 1 : second;
    return {{0, reach * height * arc(done)},
            lean * height * wave(done),
            {1 + 0.06f * height * arc(done), 1 + 0.16f * height * arc(done)}};
}

/// In a loop, and larger where it is nearest.
Pose flying(float share, const TrickRoom& room) {
    constexpr float lean = 18;
    float done = eased(Ease::sineInOut, share);
    // The sideways way runs from 0 to 2 and back. Halfway, with a reach of 2, the object is 4
    // units aside and 2.2 up.
    Vec2 way{1 - std::cos(2 * std::numbers::pi_v<float> * done), 1.1f * arc(done) + 0.35f * wave(2 * done)};
    return {way * room.reach * room.towards, -lean * room.towards.x * wave(done),
            Vec2{1, 1} * (1 + 0.12f * room.reach * arc(done))};
}

/// There and back, without slipping.
Pose rolling(float share, const TrickRoom& room, float radius) {
    constexpr float degrees = 180 / std::numbers::pi_v<float>;
    float way = room.reach * room.towards.x * (1 - std::cos(2 * std::numbers::pi_v<float> * share));
    // Way divided by radius is the angle in radians, so the rim covers just the ground it passes.
    // With radius 1, 4 units to the right are about -229 degrees, and the way back undoes them.
    return {{way, 0}, -way / radius * degrees};
}

Pose launching(float share, float reach) {
    constexpr float crouching = 0.2f;
    // It squats before it rises: at share 0.1 it is 1.15 wide and 0.8 high, and at 0.2 it has its
    // own shape again, where the flight begins.
    if (share < crouching) return {{}, 0, {1 + 0.15f * arc(share / crouching), 1 - 0.2f * arc(share / crouching)}};
    float done = (share - crouching) / (1 - crouching);
    return {
        {0.12f * wave(done * 5), reach * 1.3f * arc(done)}, 4 * wave(done * 4), {1 - 0.06f * arc(done), 1 + 0.12f * arc(done)}};
}

/// On its foot, and taller.
Pose swaying(float share, float reach) {
    // The swinging fades out with this, while the foot stays put because no shift is given.
    float rest = 1 - share;
    return {{}, 13 * wave(share * 2) * rest, {1 + 0.06f * wave(share * 3) * rest, 1 + 0.12f * reach * arc(share)}};
}

Pose twirling(float share, const TrickRoom& room) {
    // One whole turn, so the end looks like the start although the angle is -360. It drifts up or
    // down but not sideways.
    return {{0, 0.4f * room.reach * room.towards.y * arc(share)},
            -360 * eased(Ease::sineInOut, share),
            Vec2{1, 1} * (1 + 0.4f * arc(share))};
}

Pose poseAt(Trick trick, float share, const TrickRoom& room, float radius) {
    switch (trick) {
        case Trick::leap:
            return leaping(share, room.reach);
        case Trick::fly:
            return flying(share, room);
        case Trick::roll:
            return rolling(share, room, radius);
        case Trick::launch:
            return launching(share, room.reach);
        case Trick::sway:
            return swaying(share, room.reach);
        case Trick::rain:
            return {{0.4f * wave(share), 0}, 5 * wave(share * 2), {1 + 0.25f * arc(share), 1 + 0.12f * arc(share)}};
        case Trick::twirl:
            return twirling(share, room);
    }
    return {};
}

}  // namespace

Trick trickOf(const std::string& name) {
    static const std::vector<std::pair<std::string, Trick>> known{
        {"air-balloon", Trick::launch}, {"alien", Trick::fly},
        {"angelfish", Trick::fly},      {"balloon", Trick::launch},
        {"barn", Trick::sway},          {"bat", Trick::fly},
        {"bed", Trick::sway},           {"bird", Trick::fly},
        {"boat", Trick::sway},          {"bubble", Trick::launch},
        {"butterfly", Trick::fly},      {"castle", Trick::sway},
        {"cloud", Trick::rain},         {"fish", Trick::fly},
        {"flower", Trick::sway},        {"ghost", Trick::fly},
        {"haunted", Trick::sway},       {"house", Trick::sway},
        {"moon", Trick::twirl},         {"noto:bat", Trick::fly},
        {"noto:butterfly", Trick::fly}, {"noto:full-moon", Trick::twirl},
        {"noto:jack", Trick::roll},     {"noto:owl", Trick::fly},
        {"noto:star", Trick::twirl},    {"noto:sun", Trick::twirl},
        {"octopus", Trick::fly},        {"bee", Trick::fly},
        {"palm", Trick::sway},          {"planet", Trick::twirl},
        {"poplar", Trick::sway},        {"pumpkin", Trick::roll},
        {"rocket", Trick::launch},      {"sun", Trick::twirl},
        {"tree", Trick::sway},          {"tub", Trick::sway}};
    // The first entry that begins the name wins, so "fish-2" flies. A new entry that starts like
    // an existing one, such as "bathtub" after "bat", has to stand before it.
    for (auto& [who, trick] : known)
        if (name.starts_with(who)) return trick;
    return Trick::leap;
}

Tween perform(Ref<Object> who, Trick trick, const TrickRoom& room, Colour own) {
    constexpr float seconds = 1.5f, light = 0.5f;
    auto scattered = trick == Trick::rain ? "own_drops" : trick == Trick::sway ? "own_leaves" : "own_sparks";
    // The rest is read here, so the object must not be in the midst of another trick, or that pose
    // would become its home.
    Vec2 home = who->localPosition(), size = who->localScale();
    float turn = who->localTurn();
    // Bounds are in world places, but position and hub are counted in the parent, so the box is
    // brought there first.
    Affine toParent = who->parent()->world().inverse();
    Rect box = toParent.around(boundsOf(*who));
    Vec2 middle = box.middle() - home;
    bool isOnFoot = trick == Trick::sway || trick == Trick::launch;
    // The point that turning and scaling leave in place: the foot for swaying and launching,
    // otherwise the middle.
    Vec2 hub = isOnFoot ? Vec2{middle.x, box.min.y - home.y} : middle;
    // Keeps rolling from dividing by zero, and very flat objects from spinning wildly.
    float radius = std::max(0.3f, box.size().y / 2);
    auto trail = copy(objectTemplate(std::string("games/colouring/pads/") + scattered), who->parent());
    Vec2 source = trick == Trick::sway ? Vec2{middle.x, box.max.y - home.y} : middle;
    trail->setLocalPosition(home + source);
    auto sprites = who->allBelow<Sprite>();
    // Sparks go with the rearmost sprite. The object needs at least one sprite, since the smallest
    // of none is undefined.
    trail->get<Particles>()->order = std::ranges::min(sprites, {}, [](auto& one) { return one->order; })->order;
    trail->setLocalDepth(who->localDepth() + 0.005f);  // it never hides the face
    trail->get<Particles>()->tints = {own, mix(own, {1, 1, 1}, light)};

    return motion::number(who, 0, 1, seconds,
                          [=](float share) {
                              Pose pose = poseAt(trick, share, room, radius);
                              // Shifts the object so that the hub stays where it was, apart from
                              // the pose's own way. With a hub 1 below and a height of 1.2, it
                              // rises by 0.2 and the foot stays on the ground.
                              who->setLocalPosition(home + pose.away + hub - turned(hub * pose.scale, pose.turn));
                              who->setLocalTurn(turn + pose.turn);
                              who->setLocalScale(size * pose.scale);
                              // The trail may be destroyed before the trick ends, as
                              // WakingPage::settle() does.
                              if (trail) trail->setLocalPosition(home + pose.away + source);
                          })
        .ease(Ease::linear);
}
