// How does something move by itself, and where does it come down? It falls, rolls or flies until it lies where it is seen and can
// be taken up again. What is thrown out of something also stays dry, hides nothing that answers a finger and no free place, and
// does not look as if it lay in another one.
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/in_sight.h"
#include "world/spot.h"
#include "world/world.h"

namespace {

/// The way down, frame by frame.
struct Fall {
    const Movable& thing;
    Vec2 place, speed;
    std::optional<float>& standsAt;  ///< the height of the street where it comes down
    std::optional<Vec2> lay;         ///< a finger has just found it there, so it is seen
    Vec2 before, foot;               ///< where it was, and where it stands

    void move() {
        constexpr float gravity = 11, fastest = 16;
        speed.y = std::max(speed.y - gravity * frameLength, -fastest);
        before = std::exchange(place, place + speed * frameLength);
    }
    /// What it stands on now; none while it goes on falling.
    Ref<Ground> land() {
        auto [ground, at] = Ground::on(before, place, standsAt);
        if (!ground) return nullptr;
        float open = lay && distance(at, *lay) < 0.01f ? at.y : ground->openPlace(thing, at).y;
        if (open < at.y) {  // a little further down, in front of what would hide it
            standsAt = std::min(open, standsAt.value_or(open));
            return nullptr;
        }
        foot = at;
        return ground;
    }
};

/// Right before somebody else, also before one who sits low.
bool hidesSomebody(const Movable& thing, Vec2 place) {
    constexpr float near = 0.4f;
    return std::ranges::any_of(collidersInCircle(place, near), [&](auto& one) {
        auto who = one->template get<Creature>();
        return who && !isBelow(who->object(), thing.object()) && !who->isCarried() && !who->isFalling() &&
               distance(who->position(), place) < near;
    });
}

/// A plate hides nothing that is larger, nor does a door that is wound up.
bool isHiddenBy(const Ref<Collider>& one, Vec2 middle) {
    auto isBefore = [&](auto& picture) { return picture->bounds().holds(middle); };
    return std::ranges::any_of(one->object().allBelow<Visual>(), isBefore) && std::ranges::count(collidersAt(middle), one);
}

float girthOf(const Movable& ball) {
    auto sprite = ball.get<Sprite>();
    return (sprite ? sprite->box().size().y : 1) * ball.ownSize() * 3.1416f;
}

/// How far it rolls on from there: in whole turns, and not out of the world.
float rollOf(const Movable& thing, float from, float speed) {
    constexpr float braking = 2.5f, slowest = 0.4f;
    if (!thing.rolls || thing.height() > 1 || std::abs(speed) < slowest) return 0;
    float girth = girthOf(thing), side = speed < 0 ? -1.f : 1.f;
    float length = std::max(1.f, std::round(speed * speed / (2 * braking * girth))) * girth;
    Rect world = World::area().shrunk(Movable::rim);
    while (length > 0 && (from + side * length < world.min.x || from + side * length > world.max.x)) length -= girth;
    return side * std::max(0.f, length);
}

/// What two areas share; without size where they do not meet.
Rect shared(const Rect& one, const Rect& other) { return {one.nearest(other.min), one.nearest(other.max)}; }

/// How much of the whole that part is.
float shareOf(const Rect& part, const Rect& whole) { return part.size().x * part.size().y / (whole.size().x * whole.size().y); }

// What a throw can spoil. It adds up, and the throw that spoils least is taken: only what is worse than what counts.
constexpr float lost = 12;        // in the water, out of the world, or never down: hardly any place is as bad
constexpr float outOfSight = 8;   // the child has to look for it; whatever else is spoilt can at least be seen
constexpr float caught = 6;       // another place takes it out of the air, which nobody has asked for
constexpr float coversFixed = 4;  // all of what answers a finger, and cannot be carried out from behind it
constexpr float cutOff = 4;       // all of it by the edge of the view
constexpr float coversFace = 3;   // somebody's, who can be carried away
constexpr float behind = 3;       // it is covered itself, by what stands in front of it
constexpr float coversLoose = 2;  // all of a thing, which can be carried away
constexpr float blocksPlace = 2;  // a free one: it would get what is meant for that, until it is carried away
constexpr float nothing = 0.5f;   // a corner of something, which a finger still finds

/// How much is spoilt if it comes down there, with these places free for it.
float harmAt(const Movable& thing, Vec2 place, const std::vector<Ref<Spot>>& free) {
    constexpr float asIfInIt = 0.7f;
    Rect area = thing.get<Collider>()->bounds();
    area = {area.min + place - thing.position(), area.max + place - thing.position()};
    Rect view = mainCamera()->view();
    bool isInView = view.shrunk(Movable::rim).holds(area.middle());
    float harm = isInView && collidersAt(area.middle(), {.group = "UI"}).empty() ? 0 : outOfSight;
    harm += (1 - shareOf(shared(view, area), area)) * cutOff;
    if (hidesSomebody(thing, place)) harm += coversFace;
    for (auto& one : collidersInBox(area.middle(), area.size())) {
        if (isBelow(one->object(), thing.object())) continue;
        if (World::heightAt(one->object().depth()) < place.y && isHiddenBy(one, area.middle())) harm += behind;
        Rect hidden = shared(one->bounds(), area);
        float share = shareOf(hidden, one->bounds());
        if (one->get<Movable>())
            harm += share * coversLoose;  // also in a heap
        else if (auto answers = touchableAt(hidden.middle());
                 answers && (isBelow(one->object(), *answers) || isBelow(*answers, thing.object())))
            harm += share * coversFixed;
    }
    for (auto& spot : free) {
        auto wide = spot->isWide ? spot->get<Collider>() : nullptr;
        bool isBefore = distance(spot->position(), place) < asIfInIt || area.holds(spot->position());
        if (wide ? wide->bounds().holds(place) : isBefore) harm += blocksPlace;
    }
    return harm;
}

}  // namespace

// ---- Into the air

void Movable::letGo(Vec2 speed) {
    beginFlight();
    run(missing(speed));
}

void Movable::throwOut(Vec2 speed, Aim aim) {
    beginFlight();
    if (auto ground = Ground::at(position()))  // from there on it would come to rest in the air
        standsAt = Ground::before({position().x, standsAt.value_or(ground->area().max.y - ground->front)});
    run(missing(wayOut(speed, aim)));
}

/// The first of many throws, beginning with the usual one, that spoils nothing: shorter, farther, further in front, to the other
/// side. It comes down at the height that `standsAt` says then.
Vec2 Movable::wayOut(Vec2 speed, Aim aim) {
    if (missed != Missed::falls || !get<Collider>() || !mainCamera()) return speed;
    Rect world = World::area().shrunk(rim);
    auto free = findAll<Spot>();  // once: a world has a thousand
    std::erase_if(free, [&](auto& spot) { return spot->holder() || spot->isFull() || !spot->isFor(*this); });
    auto harmOf = [&](Fall& way) {
        for (float time = 0; time < 5; time += frameLength) {
            way.move();
            if (way.place.x < world.min.x || way.place.x > world.max.x) return lost;
            if (way.speed.y < 0 && catcherAt(way.place)) return way.foot = way.place, caught;
            if (auto ground = way.land()) {
                Vec2 end = way.foot + Vec2{rollOf(*this, way.foot.x, way.speed.x), 0};
                return dynamic_cast<Water*>(ground.get()) ? lost : harmAt(*this, end, free);
            }
        }
        return lost;
    };
    Vec2 best = speed;
    auto bestHeight = standsAt;
    float least = lost + 1;
    for (float way : {1.f,   0.8f,  1.2f,  0.6f,  1.4f, 0.4f, 1.6f, 0.2f, -1.f,  -0.8f, -1.2f, -0.6f,
                      -1.4f, -0.4f, -1.6f, -0.2f, 0.f,  1.8f, 2.f,  2.3f, -1.8f, -2.f,  -2.3f}) {
        if (way < 0 && aim == Aim::thatSide) continue;
        Vec2 thrown{speed.x * way, speed.y};
        auto height = standsAt;
        Fall fall{*this, position(), thrown, height};
        for (int further = 0; further < 4 && least > nothing; further++) {
            auto aimed = height;
            float harm = harmOf(fall);
            if (harm < least) least = harm, best = thrown, bestHeight = aimed;
            if (harm >= lost) break;
            Vec2 inFront = fall.foot - Vec2{0, 0.7f};
            if (Ground::at(inFront) != Ground::at(fall.foot)) break;
            height = inFront.y;  // and on from there
        }
    }
    standsAt = bestHeight;
    return best;
}

void Movable::comeDownBefore(Ref<Movable> who, Vec2 finger) {
    if (get<Creature>()) setPosition(Ground::intoWater(position(), finger));
    auto collider = get<Collider>();
    Vec2 foot{position().x, collider ? collider->bounds().min.y : position().y};
    if (Ground::at(position()))  // let go above the street, it comes down right there
        standsAt = position().y;
    else if (auto floor = Ground::rightAbove(foot); floor && *floor < middle().y && missed == Missed::falls)
        setPosition(position() + Vec2{0, *floor - foot.y + 0.01f});
    if (standsAt && who && who->get<Creature>() && !who->spot())
        standsAt = std::min(*standsAt, Ground::before({position().x, who->position().y}));
}

void Movable::beginFlight() {
    auto height = spot() ? std::nullopt : standsAt;
    leave();
    if (height) standsAt = height;
    state = State::falling;
    lieIn(Layer("layerondrag"), 0);
    if (auto shadow = object().child("Shadow")) shadow->hide();
    moved();
}

Routine Movable::missing(Vec2 speed) {
    switch (missed) {
        case Missed::falls:
            return fall(speed);
        case Missed::rises:
            return rise(speed);
        case Missed::fliesHome:
            return flyHome();
        case Missed::sinks:
            return sink(speed);
    }
    return fall(speed);
}

// ---- Down

Routine Movable::fall(Vec2 speed) {
    Fall way{*this, position(), speed, standsAt, std::exchange(tappedAt, std::nullopt)};
    Rect world = World::area();
    for (int hops = get<Creature>() ? 3 : 0;; co_await nextFrame()) {
        way.move();
        bool isAtTop = way.speed.y > 0 && way.place.y > world.max.y - rim;
        if (isAtTop || way.place.x < world.min.x + rim || way.place.x > world.max.x - rim) co_return void(run(hopBack(isAtTop)));
        if (auto catcher = way.speed.y < 0 ? catcherAt(way.place) : nullptr) co_return putInto(*catcher);
        auto ground = way.land();
        if (ground)
            way.place = way.foot;
        else if (way.place.y < world.min.y)
            way.place = Ground::nearest(way.place) + Vec2{0, 0.01f};
        setPosition(way.place);
        if (!ground) continue;
        if (hops-- > 0 && hidesSomebody(*this, way.place)) {  // all are seen who come out at the same place
            standsAt = way.place.y;
            way.speed = wayOut({World::openSide(way.place) * 3, 2.5f});
            continue;
        }
        land();
        if (rolls && !isLeaving()) run(roll(way.speed.x));
        co_return;
    }
}
Routine Movable::fallTo(float height) {
    standsAt = height;
    return fall({});
}

void Movable::land() {
    rest();
    punchScale(&object(), {own.x * 0.08f, own.y * -0.12f}, 0.3f);
    if (auto world = World::instance.get())
        World::soundFrom(soundOnTap && height() == 1 ? soundOnTap : world->dropped, position());
    auto ground = Ground::at(position());
    if (!ground) return;
    ground->caught(*this);
    if (!isLeaving() && ground) landed(*ground);
}

/// What is seen of it turns about its middle; its foot and its shadow stay.
void Movable::spinTo(float degrees) {
    if (degrees == spin) return;
    auto sprite = get<Sprite>();
    float radius = sprite ? sprite->box().middle().y * object().localScale().y : 0;
    auto shift = [&](float turn) { return Vec2{std::sin(turn * 0.01745329f), 1 - std::cos(turn * 0.01745329f)} * radius; };
    auto sway = object().sway();
    sway.turn += degrees - spin;
    sway.place = degrees == 0 ? Vec2{} : sway.place + shift(degrees) - shift(spin);
    object().setSway(sway);
    spin = degrees;
    if (auto shadow = object().child("Shadow")) {
        shadow->setLocalTurn(-degrees);
        shadow->setPosition(position() + Vec2{0, 0.1f * own.y});
    }
}

Routine Movable::roll(float speed) {
    float begin = position().x, length = rollOf(*this, begin, speed);
    if (length == 0) co_return;
    float time = 2 * length / speed;
    for (float now = frameLength; now < time + frameLength; now += frameLength) {
        float left = std::max(0.f, 1 - now / time), way = length * (1 - left * left);
        Vec2 next{begin + way, position().y};
        if (!Ground::at(next)) {
            setPosition(next);
            co_return letGo({speed * left, 0});
        }
        setPosition(next);
        spinTo(-360 * way / girthOf(*this));
        co_await nextFrame();
    }
    spinTo(0);
    comeForward();
}

/// The world ends here: it waits for a moment and hops back, from its upper edge down.
Routine Movable::hopBack(bool isAtTop) {
    float in = position().x < World::area().middle().x ? 1.f : -1.f;
    co_await seconds(0.5f);
    run(fall(Vec2{in * 2.5f, isAtTop ? -3.f : 3.f}));
}

Routine Movable::hopOff(std::vector<Ref<Collider>> panels) {
    Vec2 below = position();
    float height = 2 * (middle().y - position().y);
    for (auto& panel : panels) below.y = std::min(below.y, panel->bounds().min.y - height);
    co_await run(fly(below, 9));
    letGo();
}

/// Up to where the world ends. There it stays within reach: beside the buttons that lie in the corners of the last view.
Routine Movable::rise(Vec2 speed) {
    constexpr float button = 3, pace = 1.6f;
    Vec2 at = position();
    Rect world = World::area();
    float top = world.max.y - 0.5f - (middle().y - at.y) * 2;
    for (float time = frameLength; position().y < top; time += frameLength) {
        speed = mix(speed, Vec2{0, pace}, 0.04f);
        at.x = std::clamp(at.x + speed.x * frameLength, world.min.x + rim, world.max.x - rim);
        setPosition({at.x + 0.12f * std::sin(time * 2.2f), std::min(top, position().y + speed.y * frameLength)});
        co_await nextFrame();
    }
    at = position();
    float aside = std::clamp(at.x, world.min.x + button, world.max.x - button) - at.x;
    for (float gone = 0; gone < std::abs(aside);) {
        gone = std::min(gone + pace * frameLength, std::abs(aside));
        setPosition({at.x + std::copysign(gone, aside), at.y});
        co_await nextFrame();
    }
    rest();
}

Routine Movable::fly(Vec2 to, float pace) {
    Vec2 from = position();
    float length = std::max(0.5f, distance(from, to) / pace);
    for (float time = 0; time < length; time += frameLength) {
        float share = eased(Ease::sineInOut, time / length);
        setPosition(mix(from, to, share) + Vec2{0, std::sin(share * 3.1416f) * 0.8f});
        co_await nextFrame();
    }
    setPosition(to);
}

Routine Movable::flyHome() {
    if (soundOnTap) World::soundFrom(soundOnTap, position());
    co_await run(fly(home, std::max(9.f, distance(position(), home) / 1.6f)));
    bool isShut = homeSpot && !homeSpot->isOpen && !homeSpot->first();
    if (homeSpot && (isShut || homeSpot->wants(*this))) co_return putInto(*homeSpot);
    rest();
    if (auto ground = Ground::at(home)) landed(*ground);
}

Routine Movable::sink(Vec2 speed) {
    co_await run(fall(speed));
    while (isFalling()) co_await nextFrame();  // it hops back where the world ends
    co_await scaleTo(&object(), 0, 0.4f);
    destroy();
}

// ---- In front of what would hide it

void Movable::comeForward() {
    Ref<Movable> bottom = this;
    while (auto spot = bottom->spot()) {
        bottom = spot->holder();
        if (!bottom) return;
    }
    if (bottom->isCarried()) return;
    Vec2 foot = bottom->position();
    auto ground = bottom->missed == Missed::falls ? Ground::at(foot) : nullptr;
    if (ground && ground->openPlace(*bottom, foot).y < foot.y) bottom->letGo();
}

Vec2 Ground::openPlace(const Movable& thing, Vec2 place) const {
    Rect ground = area();
    bool isFromAbove = place.y == ground.max.y;
    if (isFromAbove) {
        place.y -= front;
        if (auto inner = at(place); inner && inner->front > 0) place.y = inner->area().max.y - inner->front;
    }
    auto pile = thing.object().allBelow<Movable>();
    auto collidersAbout = [&] {
        std::vector<Ref<Collider>> all;
        for (auto& one : pile)
            if (auto own = one->get<Collider>(); own && own->isOn())
                std::ranges::copy(collidersInBox(place + one->middle() - thing.position(), own->bounds().size() * 0.5f),
                                  std::back_inserter(all));
        return all;
    };
    for (bool isHidden = true; std::exchange(isHidden, false);)
        for (auto& one : collidersAbout()) {
            auto other = one->object().getAbove<Movable>();
            if (other && (other->isCarried() || other->isFalling())) continue;  // it is there only for now
            // What the child puts behind somebody stays there, but not behind what always comes back.
            if (other && (std::ranges::count(pile, other) || (!isFromAbove && other->missed != Missed::fliesHome))) continue;
            Vec2 before{place.x, World::heightAt(one->object().depth()) - 0.03f};
            auto there = at(before);
            bool isAnotherWater = there != this && dynamic_cast<Water*>(there.get());
            if (before.y >= place.y - 0.03f || !there || isAnotherWater) continue;
            bool isBelow = there->area().max.y < ground.min.y;  // it would fall off a roof, a stage or a counter
            if (isBelow && !isHiddenBy(one, place + thing.middle() - thing.position())) continue;
            place = before;
            isHidden = true;
        }
    return place;
}
