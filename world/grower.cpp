#include "world/grower.h"

#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/finger_holds.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/world.h"

namespace {

/// Above the emptiest place about the middle of the view that no panel covers, so that what a child taps out of a drawer does not
/// lie in one heap.
Vec2 freePlaceInView() {
    constexpr int places = 9;
    constexpr float reach = 4.4f, width = 2.4f;
    Rect view = mainCamera()->view();
    Vec2 middle = view.middle(), best = middle;
    float least = 1e9f;
    auto things = findAll<Movable>();
    for (int i = 0; i < places; i++) {
        Vec2 place{middle.x + mix(-reach, reach, i / (places - 1.f)), middle.y};
        auto isCovered = [&](float x) { return !collidersAt({x, place.y}, {.group = "UI"}).empty(); };
        if (isCovered(place.x - width / 2) || isCovered(place.x + width / 2)) continue;
        float crowd = std::abs(place.x - middle.x) * 0.05f;
        for (auto& thing : things) {
            Rect area = thing->get<Collider>() ? thing->get<Collider>()->bounds() : Rect{thing->position(), thing->position()};
            if (thing->object().wholeGroup() == "UI" || area.min.y > middle.y || area.max.y < view.min.y) continue;
            float shared = std::min(area.max.x, place.x + width / 2) - std::max(area.min.x, place.x - width / 2);
            crowd += std::max(0.f, shared) * (thing->isMadeInPlay() ? 1.f : 0.3f);  // above all not onto the one before
        }
        if (crowd < least) least = crowd, best = place;
    }
    return best;
}

}  // namespace

bool liesAbout(const Movable& thing) {
    for (auto spot = thing.spot(); spot; spot = spot->holder()->spot())
        if (!spot->get<Top>() || !spot->holder() || spot->holder()->get<Creature>()) return false;
    return true;
}

Ref<const Movable> towerOf(const Movable& thing) {
    constexpr int least = 3;
    auto bottom = &thing;
    while (auto spot = bottom->spot()) bottom = spot->holder().get();
    auto isOwn = [](auto& one) { return !one->isMadeInPlay(); };
    bool isBuilt = bottom->height() >= least || std::ranges::any_of(thing.object().allBelow<Movable>(true), isOwn);
    return isBuilt ? bottom : nullptr;
}

Ref<Movable> Litter::make(Ref<Object> original, Vec2 place) {
    auto thing = copyAt(original, place)->get<Movable>();
    if (!thing) throw std::logic_error(original->name + " is nothing to carry");
    if (!thing->get<Spare>()) thing->object().add<Spare>();
    add(thing);
    return thing;
}

void Litter::add(Ref<Movable> thing) {
    thing->litter = number;
    thing->mostAbout = static_cast<int>(most);
    if (!most) return;
    // No chick goes because the child opens presents.
    auto isAlike = [&](auto& one) {
        return one->litter == number && bool(one->template get<Creature>()) == bool(thing->get<Creature>());
    };
    std::vector<Ref<Movable>> about;
    for (auto& one : findAll<Movable>(true))
        if (isAlike(one) && one != thing && !one->isCarried() && liesAbout(*one)) about.push_back(one);
    if (about.size() < most) return;
    // Of a tower not before all others, and from its top.
    std::ranges::sort(about, {}, [](auto& one) { return std::tuple(bool(towerOf(*one)), one->height(), one->madeAt); });
    auto isHidden = [](auto& one) {
        auto picture = one->object().template getBelow<Visual>();
        return !picture || !picture->isSeen();
    };
    auto goes = std::ranges::find_if(about, isHidden);
    if (goes != about.end()) return (*goes)->destroy();
    if (about.size() < 2 * most) return;
    copyAt(objectTemplate("core/effects/puff"), about[0]->middle());
    about[0]->destroy();
}

// ---- Growing

void Grower::started() {
    Spot::started();
    if (!first() && !beginsBare) after(randomFloat(0, 2), &Grower::grow);
}

std::string Grower::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&grows});
    return mistake.empty() ? Spot::mistakeInScene() : mistake;
}

void Grower::left(Movable&) {
    if (!beginsBare) after(randomFloat(every.x, every.y), &Grower::grow);
}

void Grower::grow() {
    if (first() || isBusy()) return;
    auto original = next();
    if (!original) return;
    auto thing = grown.make(original, position());
    thing->putInto(*this);
    Vec2 full = thing->object().localScale();
    thing->object().setLocalScale(0);
    scaleTo(thing, full, growth).ease(Ease::backOut);
}

// ---- Opening

void Surprise::tapped() {
    if (effect) World::effectAt(effect, middle());
    World::soundFrom(sound, position());
    auto inside = become(randomOf(hides));
    if (!inside->get<Spare>()) inside->object().add<Spare>();
    static Litter opened{0};  // of all boxes
    opened.most = static_cast<size_t>(most);
    opened.add(inside);
    if (auto place = inside->spot()) {  // as if it had been put there: a stream carries it on, a stage lets it sing
        inside->lift();
        place->wants(*inside) ? inside->putInto(*place) : place->pushOut(*inside);
    }
    punchScale(inside, inside->object().localScale() * 0.3f, 0.5f);
}

// ---- Giving

std::string Giver::mistakeInScene() const {
    if (auto mistake = mistakeInTemplates(object(), {&gives}); !mistake.empty()) return mistake;
    auto animator = get<Animator>();
    return does.empty() || (animator && animator->knows(does)) ? "" : "there is no animator that knows " + does;
}

void Giver::pressed() {
    if (intoFinger && !isPointerOverInterface()) hand();
}

void Giver::released() {
    if (isTap() && (isOnScreen() || !intoFinger)) give();
}

/// A pull at a card gives at once.
void Giver::hand() {
    if (isOnScreen()) readyAt = 0;
    if (auto thing = make()) {
        handTouchTo(thing);
        thing->takeFinger();
        run(tossIfTapped(thing));
        gave(*thing);
    }
}

/// Else it would lie right before the giver, and the next tap would meet that.
Routine Giver::tossIfTapped(Ref<Movable> thing) {
    bool isTapped = false;
    while (thing && thing->isCarried()) {
        for (auto& finger : fingers())
            if (draggedBy(finger) == &thing->object()) isTapped = finger.hasStayed;
        co_await nextFrame();
    }
    if (!isTapped || !thing || thing->spot()) co_return;
    thing->lieAt(position());
    thing->lift();  // so that it comes down as far in front as the giver stands
    thing->setPosition(object().world()(from));
    toss(*thing);
}

void Giver::toss(Movable& thing) {
    Vec2 speed = World::speedOf(push);
    thing.throwOut({speed.x * (from.x == 0 ? World::openSide(position()) : from.x < 0 ? -1 : 1), speed.y});
}

void Giver::give() {
    auto thing = make();
    if (!thing) return;
    if (isOnScreen()) {
        thing->lieAt(freePlaceInView() + Vec2{randomFloat(-0.4f, 0.4f), 0});
        thing->letGo();
        return gave(*thing);
    }
    Vec2 full = thing->object().localScale();
    toss(*thing);
    thing->object().setLocalScale(full * 0.2f);
    scaleTo(thing, full, 0.3f);
    gave(*thing);
}

Ref<Object> Giver::next() { return randomOf(gives); }

Ref<Movable> Giver::make() {
    if (auto animator = get<Animator>(); animator && !does.empty()) animator->play(does);
    World::soundFrom(sound, position());
    if (gameSeconds() < readyAt) return nullptr;
    readyAt = gameSeconds() + busy;
    given.most = static_cast<size_t>(most);
    return given.make(next(), object().world()(from));
}
