#include "world/spot.h"

#include "engine/sprite.h"
#include "world/creature.h"
#include "world/world.h"

std::vector<Ref<Movable>> Spot::content() const {
    std::vector<Ref<Movable>> all;
    for (Object* one : object().children())
        if (auto thing = one->isLeaving() ? nullptr : one->get<Movable>()) all.push_back(thing);
    return all;
}

Ref<Movable> Spot::first() const {
    auto all = content();
    return all.empty() ? nullptr : all[0];
}

Ref<Movable> Spot::holder() const { return object().getAbove<Movable>(); }

bool Spot::isFor(const Movable& thing) const {
    return (takes.isEmpty() || takes.has(thing.object())) && !refuses.has(thing.object());
}

bool Spot::wants(const Movable& thing) const {
    if (!isOpen || isBusy() || !isFor(thing)) return false;
    if (whenFull == WhenFull::refuses && isFull()) return false;
    if (pile == Pile::refused && thing.height() > 1) return false;
    if ((thing.missed == Missed::fliesHome && thing.homeSpot != this) || !thing.fits(*this)) return false;
    for (auto at = &object(); at; at = at->parent().get())
        if (at == &thing.object()) return false;
    return true;
}

void Spot::open(bool toOpen) {
    isOpen = toOpen;
    for (auto& thing : content()) thing->setTouchable(isOpen && !isBusy());
    opened();
}

void Spot::pushOut(Movable& thing) {
    Vec2 speed = World::speedOf(push);
    thing.throwOut({speed.x * World::openSide(position()), speed.y});
}

void Spot::tellLeft(Movable& thing) {
    Ref<Spot> me = this;
    auto who = World::instance && World::instance->isQuiet() ? thing.get<Creature>() : nullptr;
    if (who && !does.empty()) who->does("idle");  // a stored world sets him down, and no landing wakes him
    left(thing);
    if (!me) return;
    onLeft();
    if (auto holder = me ? me->holder() : nullptr) holder->loadChanged();
}

/// What is written below it in the scene sits there from the start.
void Spot::started() {
    for (auto& thing : content()) {
        if (thing->seat == this) continue;
        thing->settleIn(*this);
        came(*thing);
        onCame();
        if (thing && !thing->isLeaving()) thing->arrived(*this);
    }
    if (auto holder = this->holder(); holder && !content().empty()) holder->loadChanged();
}

std::string Spot::mistakeInScene() const {
    for (auto kinds : {&takes, &refuses})
        if (auto name = kinds->unknown(); !name.empty()) return "there is no kind of thing called " + name;
    if (!does.empty() && !Creature::isAction(does)) return "nobody knows how to do " + does;
    int spots = 0;
    for (auto& one : object().allComponents()) spots += one->typeInfo().is(Spot::type());
    if (spots > 1) return "an object can be only one spot";
    if (content().size() > static_cast<size_t>(room)) return "there is no room for all that lies here";
    return "";
}

// ---- Everyone's own

Top::Top() {
    pile = Pile::stays;
    whenFull = WhenFull::refuses;
}

void Top::created() {
    Spot::created();
    if (object().localPosition() != Vec2{}) return;
    auto above = object().parent();
    if (!above) return;
    if (auto sprite = above->get<Sprite>()) return object().setLocalPosition({0, sprite->box().max.y * 0.9f});
    if (above->get<Visual>()) return;
    // It consists of parts.
    float height = 0;
    for (auto& part : above->allBelow<Sprite>())
        if (!part->object().getAbove<Spot>()) height = std::max(height, above->world().inverse()(part->bounds().max).y);
    object().setLocalPosition({0, height * 0.9f});
}

Ref<Movable> Top::bottom() const {
    auto below = holder();
    while (auto spot = below ? below->spot() : nullptr) {
        if (spot->pile != Pile::stays) return nullptr;  // nothing on what is held or seated
        auto next = spot->holder();
        if (!next) break;
        below = next;
    }
    return below;
}

namespace {
/// How far above the foot of a pile its last thing stands.
float riseOf(const Movable& pile) {
    for (auto& spot : pile.spots())
        if (auto next = dynamic_cast<Top*>(spot.get()) ? spot->first() : nullptr)
            return next->position().y - pile.position().y + riseOf(*next);
    return 0;
}

/// More than a pile can be, or so high that the last one of them would stand above the world, where nobody sees his face.
bool isTooHigh(const Top& top, const Movable& bottom, const Movable& thing) {
    if (bottom.height() + thing.height() > Top::highest) return true;
    float half = thing.middle().y - thing.position().y;
    return !bottom.isCarried() && top.position().y + riseOf(thing) + half > World::area().max.y;
}
}  // namespace

/// What somebody carries takes only what another finger puts there: a hat for the dog in a brother's hand.
bool Top::wants(const Movable& thing) const {
    auto below = bottom();
    return below && (!below->isCarried() || thing.isCarried()) && Spot::wants(thing) && !isTooHigh(*this, *below, thing);
}

bool Top::catches(const Movable&) const {
    auto below = holder();
    return below && dynamic_cast<Top*>(below->spot().get());
}

void Top::refused(Movable& thing) {
    if (auto below = bottom(); below && isTooHigh(*this, *below, thing)) pushOut(thing);
}

bool Top::isLast(const Movable& thing) const {
    auto world = World::instance.get();
    auto below = holder();
    auto place = below ? below->spot() : nullptr;
    bool isExchanged = place && place->whenFull == WhenFull::pushesOut && place->isFull();
    return thing.get<Food>() || isExchanged || (world && world->pilesLast);
}

Hand::Hand() {
    takes = "Handheld";
    size = 0.8f;
    pile = Pile::refused;
}

bool Hand::wants(const Movable& thing) const {
    auto held = first();
    return Spot::wants(thing) && !(held && held->missed == Missed::fliesHome);
}

Gulp::Gulp() {
    takes = "Food";
    room = 99;
}

bool Gulp::wants(const Movable& thing) const {
    auto food = thing.get<Food>();
    bool isLoaded = thing.height() > 1 && object().getAbove<Creature>();
    return Spot::wants(thing) && !isLoaded && !(food && food->isNonEdible);
}

void Gulp::came(Movable& thing) { run(swallow(&thing)); }

Routine Gulp::swallow(Ref<Movable> thing) {
    thing->setTouchable(false);
    swallowed(*thing);
    co_await scaleTo(thing, 0, seconds);
    if (thing) thing->destroy();
}

void Gulp::swallowed(Movable& thing) {
    if (auto creature = object().getAbove<Creature>()) creature->eat(thing);
}

/// While a bin or a slot is busy, what it takes comes down beside it: right before it, that would catch what comes next.
void Gulp::refused(Movable& thing) {
    if (auto creature = object().getAbove<Creature>())
        creature->does("annoyed");
    else if (isFor(thing))
        thing.throwOut({-3, 3});
}
