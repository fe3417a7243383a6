#include "world/movable.h"

#include "core/scene_state/saveable.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/original.h"
#include "engine/panel.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/in_sight.h"
#include "world/spot.h"
#include "world/tint.h"
#include "world/world.h"

namespace {

constexpr float gravity = 11, fastest = 16, throwStrength = 5, fastestThrow = 6, finger = 0.35f;

/// The spots on an object and below it that are found by touching it; other things below it have their own.
void collectSpots(const Object& at, bool isWhole, std::vector<Ref<Spot>>& found) {
    if (auto spot = at.get<Spot>()) found.push_back(spot);
    for (Object* one : at.children())
        if (one->isShown() && !one->isLeaving() && !one->get<Movable>() && (isWhole || !one->get<Collider>()))
            collectSpots(*one, isWhole, found);
}

/// What decides where the pictures of a spot's content lie.
Ref<Visual> pictureAbove(const Object& spot) { return spot.getAbove<Visual>(); }

}  // namespace

// ---- What is where

Ref<Spot> Movable::spot() const {
    auto above = object().parent();
    return above ? above->get<Spot>() : nullptr;
}

std::vector<Ref<Spot>> Movable::spots() const {
    std::vector<Ref<Spot>> found;
    collectSpots(object(), true, found);
    return found;
}

std::vector<Ref<Movable>> Movable::load() const {
    std::vector<Ref<Movable>> all;
    for (auto& spot : spots())
        for (auto& thing : spot->content()) all.push_back(thing);
    return all;
}

int Movable::height() const {
    for (auto& spot : spots())
        if (auto top = dynamic_cast<Top*>(spot.get()))
            if (auto next = top->first()) return 1 + next->height();
    return 1;
}

float Movable::wholeWeight() const {
    float sum = weight;
    for (auto& thing : load()) sum += thing->wholeWeight();
    return sum;
}

Vec2 Movable::middle() const {
    auto collider = get<Collider>();
    return collider && collider->isOn() ? collider->bounds().middle() : position();
}

// ---- Life

std::string Movable::mistakeInScene() const {
    int kinds = 0;
    for (auto& one : object().allComponents()) kinds += one->typeInfo().is(Movable::type());
    return kinds > 1 ? "it is carried as two kinds of things at once" : "";
}

void Movable::created() {
    if (own == Vec2{}) {
        own = object().localScale();
        lean = object().localTurn();
        auto from = originalOf(object()), above = object().parent();
        bool isPart = from && from->parent() && above && originalOf(*above) == from->parent();
        isMade = from && !isPart;
    }
    auto shadow = object().child("Shadow");
    if (auto sprite = shadow ? get<Sprite>() : nullptr) shadow->setLocalScale(sprite->box().size().x / 1.6f);
}

/// What was hidden in its fall goes on falling.
void Movable::enabled() {
    spinTo(0);
    if (isFalling()) letGo();
}

void Movable::started() {
    home = position();
    homeSpot = spot();
    if (!homeSpot && state == State::resting) rest();  // what lies in a spot was seated by it
}

void Movable::setOwnSize(float size) {
    Vec2 before = own;
    own = {size, size};
    Vec2 now = object().localScale();
    object().setLocalScale({now.x * own.x / before.x, now.y * own.y / before.y});
}

void Movable::face(bool isAsDrawn) {
    if ((own.x > 0) == isAsDrawn) return;
    own.x = -own.x;
    Vec2 now = object().localScale();
    object().setLocalScale({-now.x, now.y});
}

void Movable::setOwnTurn(float degrees) {
    lean = degrees;
    if (!spot()) object().setLocalTurn(lean);
}

// ---- Changing places

/// Out of whatever holds it: in its own size and turn, and touchable again.
void Movable::leave() {
    stopRoutines();
    motion::finishAll(&object());
    auto from = spot();
    standsAt.reset();
    if (from) {
        // It comes down where the thing stood that it was on, but not before the faces along the back of the street.
        Vec2 foot = position();
        for (auto at = object().parent(); at; at = at->parent())
            if (at->get<Movable>() || at->get<Stands>()) foot = at->position();
        if (auto ground = Ground::at(foot); ground && foot.y <= ground->area().max.y - ground->front) standsAt = foot.y;
    }
    if (object().parent()) object().setParent(nullptr);
    object().setLocalTurn(lean);
    object().setLocalScale(own);
    spinTo(0);
    show();
    setTouchable(true);
    if (from) from->tellLeft(*this);
}

void Movable::lift() {
    bool isOn = !spot() && !isCarried() && Ground::at(position());
    float height = position().y;
    leave();
    if (isOn) standsAt = height;
    state = State::carried;
    lieIn(Layer("layerondrag"), 0);
    if (auto shadow = object().child("Shadow")) shadow->hide();
    if (auto world = World::instance.get(); world && world->carriedSize != 1) scaleTo(&object(), own * world->carriedSize, 0.15f);
    moved();
}

void Movable::letGo(Vec2 speed) {
    bool wasFree = !spot();
    auto height = standsAt;
    beginFlight();
    if (wasFree) standsAt = height;
    run(missing(speed));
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

void Movable::beginFlight() {
    leave();
    state = State::falling;
    lieIn(Layer("layerondrag"), 0);
    if (auto shadow = object().child("Shadow")) shadow->hide();
    moved();
}

void Movable::flyTo(Spot& spot) {
    Ref<Spot> to = &spot;
    beginFlight();
    run(flight(to));
}

Routine Movable::flight(Ref<Spot> to) {
    Vec2 place = to->position();
    if (auto sprite = to->hangs && !to->isWide ? get<Sprite>() : nullptr)
        place.y -= sprite->box().max.y * object().scale().y * to->sizeOf(*this);
    co_await run(fly(place, 6));
    if (to && to->wants(*this)) co_return putInto(*to);
    letGo();
}

void Movable::lieAt(Vec2 place) {
    leave();
    setPosition(place);
    rest();
}

void Movable::rest() {
    state = State::resting;
    standsAt.reset();
    lieIn(Layer(), 0);
    object().setDepth(World::depthAt(position().y));
    showFeet();
    moved();
}

/// Above their shadow; in water behind a wave that is a little wider than that.
void Movable::showFeet() {
    constexpr float wider = 1.15f, inFront = -0.002f;
    auto shadow = object().child("Shadow");
    if (!shadow) return;
    auto ground = Ground::at(position());
    shadow->setShown(missed != Missed::rises && ground);
    Picture seen = ground ? ground->waveAtFeet() : Picture{};
    auto wave = shadow->child("Wave");
    if (wave) wave->setShown(bool(seen));
    if (!seen) return;
    if (!wave) {
        wave = createObject("Wave", shadow);
        wave->add<Sprite>();
        wave->setLocalDepth(inFront - shadow->localDepth());
    }
    wave->get<Sprite>()->picture = seen;
    wave->setLocalScale(wider * shadow->get<Sprite>()->box().size().x / seen.size().x);
}

void Movable::putInto(Spot& to) {
    if (isBelow(to.object(), object())) throw std::logic_error(object().path() + " cannot be put into itself");
    Ref<Spot> spot = &to;
    leave();
    if (to.pile == Pile::falls) dropLoad();
    for (auto inside = to.content(); static_cast<int>(inside.size()) >= to.room; inside = to.content()) to.pushOut(*inside[0]);
    settleIn(to);
    run(lookOut(this));
    auto world = World::instance.get();
    bool isPiled = dynamic_cast<Top*>(&to);
    if (isPiled && !(world && world->isQuiet())) comeForward(this);
    if (world) World::soundFrom(isPiled ? world->piled : world->dropped, to.position());
    to.came(*this);
    if (!spot || isLeaving()) return;
    to.onCame();
    if (!isLeaving() && this->spot() == spot) arrived(to);
    if (auto holder = spot ? spot->holder() : nullptr) holder->loadChanged();
}

/// Becomes the spot's child, its foot on it and as large as things are there. Nobody is told.
void Movable::settleIn(Spot& to) {
    state = State::resting;
    seat = &to;
    Vec2 before = position();
    object().setParent(&to.object(), false);
    object().setLocalDepth(0);
    object().setLocalTurn(0);
    // A holder that is smaller than by itself makes its load smaller, too.
    Vec2 around = to.object().scale();
    if (auto panel = to.object().getAbove<Panel>())  // the screen, where all is larger in the near view
        around = {around.x / panel->object().scale().x, around.y / panel->object().scale().y};
    float share = to.sizeOf(*this);
    if (auto holder = to.holder()) share *= std::abs(holder->object().scale().x / holder->own.x);
    auto size = [&](float mine, float scale) { return scale == 0 ? mine : mine * share / std::abs(scale); };
    object().setLocalScale({size(own.x, around.x), size(own.y, around.y)});
    if (to.isWide) {
        if (auto collider = to.get<Collider>()) before = collider->bounds().nearest(before);
        if (to.isBoard) before.y = to.position().y;
        setPosition(before);
    } else
        object().setLocalPosition({});
    auto picture = pictureAbove(to.object());
    picture ? lieIn(picture->layer, picture->order) : lieIn(Layer(), 0);
    if (auto shadow = object().child("Shadow")) shadow->hide();
    if (!to.isOpen) setTouchable(false);
    if (to.hides) hide();
    moved();
    // Clothes have unfolded by now.
    if (auto sprite = to.hangs && !to.isWide ? get<Sprite>() : nullptr)
        object().setLocalPosition({0, -sprite->box().max.y * object().localScale().y});
}

Ref<Movable> Movable::become(Ref<Object> other) {
    auto next = copyAt(other, position())->get<Movable>();
    if (!next) throw std::logic_error(other->name + " is nothing to carry");
    if (auto mine = get<Tint>(), its = next->get<Tint>(); mine && its) its->take(mine->colour);
    auto in = spot();
    State now = state;
    next->heirTo = isMade ? heirTo : ObjectFinder::instance().idOf(&object());
    next->litter = litter;
    next->mostAbout = mostAbout;
    next->madeAt = madeAt;
    dropLoad();
    object().destroy();
    if (in)
        next->settleIn(*in);
    else if (now == State::carried)
        next->takeFinger();
    else if (now == State::falling)
        next->letGo();
    else
        next->lieAt(position());
    return next;
}

Ref<Movable> Movable::inFinger() {
    auto held = draggedObject();
    auto thing = held ? held->get<Movable>() : nullptr;
    return thing && thing->isCarried() ? thing : nullptr;
}

/// A finger that rests at the edge throws nothing, though the view moves on under it.
static Vec2 inView(Vec2 finger) {
    auto camera = mainCamera();
    return camera ? finger - camera->position() : finger;
}

void Movable::takeFinger() {
    if (isPressed && isCarried()) return;  // by another finger
    handTouchTo(this);
    isPressed = true;
    Vec2 finger = touchingFinger().position();
    way.begin(inView(finger));
    lift();
    grip = position() - finger;
}

void Movable::destroy() {
    leave();
    dropLoad();
    for (auto& spot : spots())
        if (!dynamic_cast<Gulp*>(spot.get()))  // what he eats goes with him
            for (auto& thing : spot->content()) thing->letGo();
    object().destroy();
}

/// What lies right on it would come down there again at once.
void Movable::dropLoad() {
    for (auto& spot : spots())
        if (dynamic_cast<Top*>(spot.get())) {
            bool wasOpen = std::exchange(spot->isOpen, false);
            for (auto& thing : spot->content()) spot->pushOut(*thing);
            spot->isOpen = wasOpen;
        }
}

/// With all that it carries.
void Movable::lieIn(Layer layer, int to) {
    moveToLayer(&object(), layer);
    if (to != order) shiftOrder(&object(), to - order);
    for (auto& one : object().allBelow<Movable>(true)) one->order = to;
}

void Movable::setTouchable(bool isTouchable) {
    for (auto& collider : object().allBelow<Collider>(true)) collider->setOn(isTouchable);
    if (isTouchable) return;
    for (auto& one : object().allBelow<Movable>(true)) one->isPressed = false;  // a finger on it cannot pull it out, either
}

// ---- The finger

void Movable::pressed() {
    if (pressContent(object())) return;
    isPressed = true;
    Vec2 finger = touchingFinger().position();
    way.begin(inView(finger));
    punchScale(&object(), own * 0.1f, 0.25f);
    if (auto world = World::instance.get()) World::soundFrom(world->touched, position());
}

void Movable::dragged() {
    if (!isPressed) return leanBy({});
    Vec2 finger = touchingFinger().position();
    way.follow(inView(finger));
    if (!isCarried() && touchingFinger().hasStayed) leanToFinger();
    if (!isCarried() && !touchingFinger().hasStayed) {
        if (World::isRestingThumb()) return void(isPressed = false);
        object().setLocalPosition(object().localPosition() + leaning);
        leanBy({});
        lift();
        standsAt.reset();
        grip = position() - finger;
    }
    if (isCarried()) carry(finger);
}

/// As long as it may only be tapped, it leans towards the finger where it is.
void Movable::leanToFinger() {
    if (World::isRestingThumb()) return;
    const Finger& finger = touchingFinger();
    Vec2 way = mainCamera()->toWorld(finger.pushing()) - mainCamera()->toWorld(finger.start);
    leanBy(object().parent() ? object().parent()->world().inverse().direction(way) : way);
}

void Movable::leanBy(Vec2 to) {
    auto sway = object().sway();
    sway.place += to - std::exchange(leaning, to);
    object().setSway(sway);
}

/// Its middle comes to the finger within a moment.
void Movable::carry(Vec2 finger) {
    grip = mix(grip, position() - middle(), 0.25f);
    setPosition(follow(finger + grip));
}

Vec2 Movable::follow(Vec2 place) const {
    Vec2 up = middle() - position();
    Rect area{{-1e9f, -1e9f}, {1e9f, 1e9f}};
    if (auto camera = mainCamera()) area = camera->view();
    if (auto world = World::instance.get(); world && world->to != world->from)
        area = {{std::max(area.min.x, world->from.x), std::max(area.min.y, world->from.y)},
                {std::min(area.max.x, world->to.x), std::min(area.max.y, world->to.y)}};
    Vec2 at = area.shrunk(finger).nearest(place + up) - up;
    if (auto lowest = Ground::lowest(at.x); lowest && missed == Missed::falls) at.y = std::max(at.y, *lowest + 0.02f);
    return at;
}

void Movable::released() {
    leanBy({});
    if (!std::exchange(isPressed, false)) return;
    if (isTouchLost()) {
        if (isCarried()) letGo();
        return;
    }
    if (!isCarried()) return tapped();
    carry(touchingFinger().position());  // a slow device has shown less of its way
    drop(touchingFinger().position());
}

void Movable::tapped() {
    auto back = spot();
    if (back && back->tapped(*this)) return;
    lift();
    if (!back) tappedAt = position();
    if (!back || !back->wants(*this)) return letGo();
    putInto(*back);
    if (soundOnTap) World::soundFrom(soundOnTap, position());
}

void Movable::drop(Vec2 finger) {
    Ref<Spot> unwilling;
    for (auto& spot : spotsAt(finger)) {
        if (spot->wants(*this)) return putInto(*spot);
        if (!unwilling) unwilling = spot;
    }
    Vec2 speed = isThrown ? way.last(inView(finger)) * throwStrength : Vec2{};
    if (get<Creature>()) setPosition(Ground::intoWater(position(), finger));
    auto collider = get<Collider>();
    Vec2 foot{position().x, collider ? collider->bounds().min.y : position().y};
    if (Ground::at(position()))  // let go above the street, it comes down right there
        standsAt = position().y;
    else if (auto floor = Ground::rightAbove(foot); floor && *floor < middle().y && missed == Missed::falls)
        setPosition(position() + Vec2{0, *floor - foot.y + 0.01f});
    // What somebody does not take comes down before him, not out of sight behind him.
    auto who = unwilling && fits(*unwilling) ? unwilling->holder() : nullptr;
    if (standsAt && who && who->get<Creature>() && !who->spot())
        standsAt = std::min(*standsAt, std::max(who->position().y - 0.05f, Ground::lowest(position().x).value_or(-1e9f)));
    letGo(speed.length() > fastestThrow ? speed.direction() * fastestThrow : speed);
    if (unwilling) unwilling->refused(*this);
}

/// All that may take it, in the order in which they are asked.
std::vector<Ref<Spot>> Movable::spotsAt(Vec2 finger) const {
    std::vector<Ref<Spot>> found;
    auto add = [&](const Object& at, bool isWhole) {
        std::vector<Ref<Spot>> here;
        collectSpots(at, isWhole, here);
        // Of several seats a free one comes first, then the nearest one. Mouth and hand of somebody have their own order.
        if (!isWhole || std::ranges::all_of(here, [](auto& one) { return one->pose == Pose::sit; }))
            std::stable_sort(here.begin(), here.end(), [&](auto& a, auto& b) {
                auto rank = [&](auto& one) {
                    return std::pair(static_cast<int>(one->content().size()) >= one->room, distance(one->position(), finger));
                };
                return rank(a) < rank(b);
            });
        for (auto& spot : here)
            if (std::find(found.begin(), found.end(), spot) == found.end()) found.push_back(spot);
    };
    auto isOther = [&](const Collider& collider) { return !isBelow(collider.object(), object()); };

    for (auto& collider : collidersAt(finger, {.group = "UI"}))
        if (isOther(*collider)) add(collider->object(), false);
    if (!found.empty()) return found;  // nothing is put behind a panel
    // What it is held over counts before what its foot touches.
    for (auto [place, below] : {std::pair(middle(), finger), std::pair(position(), position())}) {
        for (auto& collider : collidersInBox(place, {0.1f, 0.3f}))
            if (isOther(*collider) && collider->get<Movable>()) add(collider->object(), true);
        for (auto& collider : collidersAt(below))
            if (isOther(*collider) && !collider->get<Movable>()) add(collider->object(), false);
    }
    std::stable_partition(found.begin(), found.end(), [&](auto& spot) { return !spot->isLast(*this); });
    return found;
}

// ---- On its own way

namespace {
/// Stands right before somebody else, also before one who sits low.
bool hidesSomebody(const Movable& thing) {
    return std::ranges::any_of(findAll<Creature>(), [&](auto& one) {
        return !isBelow(one->object(), thing.object()) && !one->isCarried() && !one->isFalling() &&
               distance(one->position(), thing.position()) < 0.4f;
    });
}
}  // namespace

Routine Movable::fall(Vec2 speed) {
    auto wasSeenAt = std::exchange(tappedAt, std::nullopt);
    while (true) {
        speed.y = std::max(speed.y - gravity * frameLength, -fastest);
        Vec2 from = position(), to = from + speed * frameLength;
        if (auto world = World::instance.get(); world && world->to != world->from) {
            bool isAtTop = speed.y > 0 && to.y > world->to.y - finger;
            if (isAtTop || to.x < world->from.x + finger || to.x > world->to.x - finger) co_return void(run(hopBack(isAtTop)));
            if (to.y < world->from.y) to = from = Ground::nearest(to) + Vec2{0, 0.01f};
        }
        if (auto catcher = speed.y < 0 ? catcherAt(to) : nullptr) co_return putInto(*catcher);
        auto landing = Ground::on(from, to, standsAt);
        if (landing.ground && !(wasSeenAt && distance(landing.place, *wasSeenAt) < 0.01f)) {
            float open = landing.ground->openPlace(*this, landing.place).y;
            if (open < landing.place.y) {  // a little further down, in front of what would hide it
                standsAt = open;
                landing.ground = nullptr;
            }
        }
        if (landing.ground) {
            setPosition(landing.place);
            if (get<Creature>() && hidesSomebody(*this)) {  // and hops on: all are seen who come out at the same place
                standsAt = landing.place.y;
                constexpr float farthest = 1.9f;
                float side = World::openSide(landing.place);
                if (!Ground::at(landing.place + Vec2{side * farthest, 0})) side = -side;  // or off the roof
                speed = {side * randomFloat(2, 4), 2.5f};
                co_await nextFrame();
                continue;
            }
            land();
            if (rolls && !isLeaving() && height() == 1) run(roll(speed.x));
            co_return;
        }
        setPosition(to);
        co_await nextFrame();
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
    constexpr float braking = 2.5f, slowest = 0.4f;
    auto sprite = get<Sprite>();
    float round = (sprite ? sprite->box().size().y : 1) * own.y * 3.1416f, side = speed < 0 ? -1.f : 1.f;
    if (std::abs(speed) < slowest) co_return;
    // In whole turns.
    float begin = position().x, length = std::max(1.f, std::round(speed * speed / (2 * braking * round))) * round;
    if (auto world = World::instance.get(); world && world->to != world->from)
        while (length > 0 && (begin + side * length < world->from.x + finger || begin + side * length > world->to.x - finger))
            length -= round;
    float time = 2 * length / std::abs(speed);
    for (float now = frameLength; now < time + frameLength; now += frameLength) {
        float left = std::max(0.f, 1 - now / time), way = length * (1 - left * left);
        Vec2 next{begin + side * way, position().y};
        if (!Ground::at(next)) {
            setPosition(next);
            co_return letGo({speed * left, 0});
        }
        setPosition(next);
        spinTo(-side * 360 * way / round);
        co_await nextFrame();
    }
    spinTo(0);
    comeForward(this);
}

/// What takes it there as if a finger had let it go.
Ref<Spot> Movable::catcherAt(Vec2 foot) const {
    constexpr float reach = 0.3f;  // above the place itself, farther than anything falls in a frame
    for (auto& one : collidersAt(foot)) {
        bool isThing = bool(one->get<Movable>());
        if (!isThing && standsAt) continue;  // it comes down in front of it
        std::vector<Ref<Spot>> here;
        collectSpots(one->object(), isThing, here);
        for (auto& spot : here)
            if (foot.y < spot->position().y + reach && spot->catches(*this) && spot->wants(*this)) return spot;
    }
    return nullptr;
}

/// The world ends here: it waits for a moment and hops back, from its upper edge down.
Routine Movable::hopBack(bool isAtTop) {
    float in = position().x < (World::instance->from.x + World::instance->to.x) / 2 ? 1.f : -1.f;
    co_await seconds(0.5f);
    run(fall(Vec2{in * 2.5f, isAtTop ? -3.f : 3.f}));
}

/// Up to where the world ends. There it stays within reach: beside the buttons that lie in the corners of the last view.
Routine Movable::rise(Vec2 speed) {
    constexpr float button = 3, pace = 1.6f;
    Vec2 at = position(), from{-1e9f, -1e9f}, to{1e9f, 1e9f};
    if (auto world = World::instance.get(); world && world->to != world->from) {
        from = world->from;
        to = {world->to.x, world->to.y - 0.5f - (middle().y - position().y) * 2};
    }
    for (float time = frameLength; position().y < to.y; time += frameLength) {
        speed = mix(speed, Vec2{0, pace}, 0.04f);
        at.x = std::clamp(at.x + speed.x * frameLength, from.x + finger, to.x - finger);
        setPosition({at.x + 0.12f * std::sin(time * 2.2f), std::min(to.y, position().y + speed.y * frameLength)});
        co_await nextFrame();
    }
    at = position();
    float aside = std::clamp(at.x, from.x + button, to.x - button) - at.x;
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
