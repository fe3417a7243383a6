#include "world/movable.h"

#include "core/scene_state/saveable.h"
#include "engine/collider.h"
#include "engine/original.h"
#include "engine/panel.h"
#include "engine/sprite.h"
#include "world/ground.h"
#include "world/in_sight.h"
#include "world/spot.h"
#include "world/tint.h"
#include "world/world.h"

// ---- What is where

Ref<Spot> Movable::spot() const {
    auto above = object().parent();
    return above ? above->get<Spot>() : nullptr;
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
    constexpr float drawnWidth = 1.6f;  // of a shadow
    auto shadow = object().child("Shadow");
    if (auto sprite = shadow ? get<Sprite>() : nullptr) shadow->setLocalScale(sprite->box().size().x / drawnWidth);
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
    float growth = size / ownSize();
    own = own * growth;
    object().setLocalScale(object().localScale() * growth);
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
    while (to.isFull()) to.pushOut(*to.first());
    settleIn(to);
    run(lookOut(this));
    auto world = World::instance.get();
    bool isPiled = dynamic_cast<Top*>(&to);
    if (isPiled && !(world && world->isQuiet())) comeForward();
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
    auto picture = to.object().getAbove<Visual>();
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
