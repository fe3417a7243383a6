#include "rewards/play_world/play_world.h"

#include "core/drag/beside_buttons.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "rewards/play_world/drawer/dustbin.h"
#include "world/creature.h"
#include "world/world_camera.h"

namespace play_world {

void PlayWorld::started() {
    World::started();
    run(showHouse());
}

Routine PlayWorld::showHouse() {
    InputLock::Hold still(GameManager::instance->worldLock);
    while (!mainCamera()->get<WorldCamera>()->canScroll) co_await nextFrame();
}

// ---- What stands, lies and hangs

Wall::Wall() {
    takes = "wall";
    isWide = true;
    room = 99;
}

bool Wall::wants(const Movable& picture) const {
    if (!Spot::wants(picture) || wayFromButtons(*picture.get<Collider>()) != Vec2{}) return false;
    for (auto& one : collidersAt(picture.middle())) {
        if (&one->object() == &object()) break;
        auto thing = one->object().getAbove<Movable>();
        bool goesAway = one->get<Dustbin>() ||
                        (thing && (thing->get<Creature>() || takes.has(thing->object()) || thing->get<HangingThing>()));
        if (!goesAway) return false;
    }
    return true;
}

bool Furniture::fits(const Spot& spot) const { return dynamic_cast<const Dustbin*>(&spot); }

bool WideSeat::isLast(const Movable& thing) const { return !thing.get<Creature>(); }

namespace {

/// Those who can have a face, from left to right.
std::vector<Ref<Movable>> creaturesIn(const Spot& place) {
    auto all = place.content();
    std::erase_if(all, [](auto& one) { return !one->template get<Creature>(); });
    std::ranges::stable_sort(all, {}, [](auto& one) { return one->position().x; });
    return all;
}

void slideTo(const Spot& place, const Ref<Movable>& who, float x) {
    motion::moveLocal(&who->object(), place.object().world().inverse()({x, place.position().y}), 0.25f);
}

/// Nobody disappears behind who comes later: they move up, as far as `rim` from the ends of their place.
void moveUp(const Spot& place, float apart, float rim = 0) {
    auto all = creaturesIn(place);
    auto isTooNear = [&](auto& one, auto& next) { return next->position().x - one->position().x < apart; };
    if (World::instance->isQuiet() || std::ranges::adjacent_find(all, isTooNear) == all.end()) return;
    Rect area = place.get<Collider>()->bounds();
    for (size_t i = 0; i < all.size(); i++)
        slideTo(place, all[i],
                mix(area.min.x + rim, area.max.x - rim, static_cast<float>(i) / static_cast<float>(all.size() - 1)));
}

}  // namespace

void WideSeat::came(Movable& thing) {
    thing.get<Creature>() ? moveUp(*this, 1) : keepOffEdge(thing);
    seatLastOne();
}

void WideSeat::left(Movable&) { seatLastOne(); }

void WideSeat::seatLastOne() {
    if (auto all = creaturesIn(*this); all.size() == 1) keepOffEdge(*all[0]);
}

void WideSeat::keepOffEdge(Movable& thing) {
    constexpr float edge = 0.3f;
    Rect seat = get<Collider>()->bounds();
    float x = thing.position().x, well = std::clamp(x, seat.min.x + edge, seat.max.x - edge);
    if (well != x && !World::instance->isQuiet()) slideTo(*this, &thing, well);
}

float CupboardShelf::sizeOf(const Movable& thing) const {
    auto picture = thing.object().getBelow<Visual>();
    if (!picture) return size;
    Vec2 inside = get<Collider>()->bounds().size(), seen = picture->bounds().size();
    float ownSize = thing.ownSize() / std::abs(thing.object().scale().x);
    return std::min({size, inside.x / (seen.x * ownSize), inside.y / (seen.y * ownSize)});
}

void CupboardShelf::came(Movable& thing) {
    auto picture = thing.object().getBelow<Visual>();
    if (!picture) return;
    Rect inside = get<Collider>()->bounds(), seen = picture->bounds();
    float left = inside.min.x - seen.min.x, right = inside.max.x - seen.max.x;  // so far it can move
    float way = left < right ? std::clamp(0.f, left, right) : (left + right) / 2;
    thing.object().setPosition(thing.position() + Vec2{way, 0});
    if (thing.get<Creature>()) moveUp(*this, 0.7f, 0.65f);
}

void NightSwitch::answer() {
    TapProp::answer();
    isActive ? night->play("night") : night->reset();
}

void HiddenGlow::frame() {
    constexpr float pace = 0.2f;
    bool isHidden =
        std::ranges::any_of(collidersAt(position()), [](auto& one) { return bool(one->object().template getAbove<Movable>()); });
    object().setLocalScale(mix(object().localScale(), isHidden ? Vec2{} : Vec2{1, 1}, pace));
}

Vec2 Carpet::follow(Vec2 place) const {
    constexpr float highest = -2.69f;  // the lowest quarter of the screen
    Vec2 at = Movable::follow(place);
    return {at.x, std::min(at.y, highest)};
}

void Carpet::moved() {
    Movable::moved();
    if (!isCarried() && !isFalling()) object().setDepth(World::depthAt(0));
}

void HangingThing::tapped() {
    punchTurn(&object(), 12, 1.2f);
    World::soundFrom(soundOnTap ? soundOnTap : World::instance->touched, position());
}

/// From the finger it goes up beside the buttons in the corners; at the next visit it hangs where it was.
Routine HangingThing::missing(Vec2) {
    constexpr float ceiling = 0.42f, button = 3;
    Rect view = mainCamera()->view();
    Vec2 to{position().x, World::instance->to.y - ceiling};
    bool isThereAgain = World::instance->isQuiet();
    if (!isThereAgain && view.holds(middle())) to.x = std::clamp(to.x, view.min.x + button, view.max.x - button);
    co_await move(this, to, isThereAgain ? 0 : 0.5f).ease(Ease::backOut);
    land();
    punchTurn(&object(), 8, 1.2f);
}

void GuestThought::frame() {
    auto isGuest = [](auto& one) { return bool(one->template get<Creature>()); };
    bool isEmpty = chair && std::ranges::none_of(chair->content(), isGuest);
    if (isEmpty == isMissed) return;
    isMissed = isEmpty;
    scaleTo(this, isMissed ? full : Vec2{}, 0.35f).ease(isMissed ? Ease::backOut : Ease::backIn);
    if (!isMissed && chair && !World::instance->isQuiet()) run(celebrate());
}

Routine GuestThought::celebrate() {
    constexpr float sitsDown = 0.6f, party = 7;
    co_await seconds(sitsDown);
    if (isMissed || !chair) co_return;
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.5f});
    World::soundFrom("party-whistle", chair->position());
    for (auto& one : findAll<Creature>())
        if (distance(one->position(), chair->position()) < party) one->does("happy");
    co_await seconds(0.5f);
    World::soundFrom("cheer", position());
}

// ---- The tree

bool TreeHollow::wants(const Movable& thing) const {
    constexpr float smallest = 2.6f;  // all who live here; toys are smaller
    auto collider = thing.get<Collider>();
    Vec2 whole = collider ? collider->bounds().size() / std::abs(thing.object().scale().x) * thing.ownSize() : Vec2{};
    return Spot::wants(thing) && std::max(whole.x, whole.y) >= smallest;
}

void TreeHollow::came(Movable& thing) {
    if (World::instance->isQuiet()) return;
    punchScale(tree, {0.04f, -0.04f}, 0.6f);
    World::soundFrom("leaves-rustle", position());
    Ref<Movable> guest = &thing;
    after(0.5f, [this, guest] {
        auto who = guest && guest->spot() == this ? guest->get<Creature>() : nullptr;
        if (!who) return;
        who->does("happy");
        who->say("happy");
        World::effectAt(objectTemplate("core/effects/hearts"), who->middle() + Vec2{0, 0.8f});
    });
}

void TreeHollow::refused(Movable&) {
    punchTurn(tree, 2, 0.5f);
    World::soundFrom("bushes-rustle", position());
}

// ---- Wardrobe and shower

void SlidingDoors::slid() {
    for (auto& spot : left->opens) spot->open(left->isOpen && !right->isOpen);
    for (auto& spot : right->opens) spot->open(right->isOpen && !left->isOpen);
}

void BucketShower::answer() {
    Shower::answer();
    stopCalls();
    if (!isActive) return;
    every(0.4f, 3.2f, &BucketShower::tickle);
    if (auto who = place->first()) who->get<Creature>()->say("laugh");
}

void BucketShower::tickle() {
    if (auto who = place->first()) who->get<Creature>()->does("giggle");
}

}  // namespace play_world
