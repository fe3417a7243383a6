#include "farm/barn/barn.h"

#include "core/helpers/centred.h"
#include "engine/while.h"
#include "farm/clothing.h"
#include "world/tint.h"
#include "world/vessel.h"
#include "world/world.h"

namespace barn {

namespace {

const Picture& pictureOf(const Object& thing) { return thing.getBelow<Sprite>()->picture; }

/// Of one kind, wherever they come from: an apple and an apple, but no cherry ice and lemon ice.
bool areAlike(const Object& one, const Object& other) {
    if (!one.getBelow<Sprite>() || !other.getBelow<Sprite>() || pictureOf(one) != pictureOf(other)) return false;
    auto tint = one.get<Tint>(), otherTint = other.get<Tint>();
    return !tint || !otherTint || tint->colour == otherTint->colour;
}

}  // namespace

// ---- Hens

void LayingHen::fed(bool isWished) {
    if (!isWished) return;
    after(0, [this] { does("lay"); });  // instead of the joy that the last bite brings
    after(1.2f, &LayingHen::lay);
}

/// On a perch it slides down into the nest, from where it pushes out the one that lies there.
void LayingHen::lay() {
    auto laid = eggs.make(egg, position());
    auto perch = dynamic_cast<HenPerch*>(spot().get());
    if (!perch) return laid->throwOut({World::openSide(position()) * 2, 3.6f});
    float height = position().y - perch->nest->position().y;
    laid->putInto(*perch->nest);
    laid->object().setLocalPosition({0, height});
    moveLocal(laid, {}, 0.5f).ease(Ease::quadIn);
}

// ---- The door of their house

void LoftDoor::started() {
    bottom = door->localPosition().y;
    openPlaces();
}

void LoftDoor::turn() {
    step = (step + 1) % 4;
    constexpr float heights[] = {0, 0.5f, 1, 0.5f}, lasts = 1;
    moveLocal(door, {door->localPosition().x, bottom + rise * heights[step]}, lasts).ease(Ease::sineInOut);
    motion::finishAll(&object());
    turnBy(&object(), -180, lasts);
    World::soundFrom(sound, position());
    openPlaces();
}

void LoftDoor::openPlaces() {
    for (auto& perch : perches) perch->open(step == 0);
    for (auto& nest : nests) nest->open(step == 2);
}

// ---- Two become one

void EggMerger::started() { showSum(0); }

int EggMerger::stageOf(const Movable& thing) const {
    auto found = std::ranges::find_if(stages, [&](auto& egg) { return areAlike(*egg, thing.object()); });
    return found == stages.end() ? -1 : static_cast<int>(found - stages.begin());
}

/// What two of them become; of the last ones nothing comes, and it begins anew.
void EggMerger::showSum(int stage) {
    if (stage + 1 >= static_cast<int>(stages.size())) stage = 0;
    shownStage = stage;
    one->picture = other->picture = pictureOf(*stages[stage]);
    sum->picture = pictureOf(*stages[stage + 1]);
    punchScale(one->object().parent(), Vec2{0.15f, 0.15f}, 0.5f);
}

bool EggMerger::isPair() const {
    auto first = left->first(), second = right->first();
    if (!first || !second || !areAlike(first->object(), second->object())) return false;
    return std::abs(first->ownSize() - second->ownSize()) < 0.01f && stageOf(*first) + 1 < static_cast<int>(stages.size());
}

void EggMerger::look() {
    if (isAtWork) return;
    if (isPair())
        run(merge());
    else if (left->first() && right->first())
        get<Animator>()->play("wonder");
}

void EggMerger::openCups(bool isOpen) {
    left->open(isOpen);
    right->open(isOpen);
}

/// Two eggs make one of the next stage; two foods a larger one, which grows no more after that.
Ref<Movable> EggMerger::unite() {
    constexpr float growth = 1.2f;
    auto made = left->first();
    right->first()->destroy();
    int stage = stageOf(*made);
    if (stage >= 0) {
        auto next = stages[stage + 1];
        made = made->become(next);
        made->get<Tint>()->take(next->get<Tint>()->colour);  // by which it is known, not that of the one before
        merged.add(made);
    } else if (made->ownSize() < growth) {
        made->setOwnSize(made->ownSize() * growth);
        made->weight *= growth;
    }
    return made;
}

Routine EggMerger::merge() {
    constexpr float brooding = 2.9f, rising = 1;  // as long as the hen takes for it
    While merging(isAtWork);
    openCups(false);
    get<Animator>()->play("brood");
    World::soundFrom(sound, position());
    co_await seconds(brooding);
    if (!isPair()) {  // one of them has left after all
        get<Animator>()->reset();
        openCups(true);
        co_return;
    }
    auto made = unite();
    moveLocal(made, (right->position() - left->position()) / 2 / left->object().scale().x, 0.3f);
    co_await seconds(rising);
    World::effectAt(objectTemplate("core/effects/hearts"), made->middle());
    World::soundFrom("star", position());
    co_await seconds(0.6f);
    left->pushOut(*made);
    if (stageOf(*made) > shownStage) showSum(shownStage + 1);
    openCups(true);
}

// ---- What hatches

void Pterosaur::rise(Vec2 to) {
    get<Animator>()->play("fly");
    move(this, to, 1);
    scaleTo(&object(), object().localScale() * 2, 1);
}

void Pterosaur::flyAway() {
    if (std::exchange(isAway, true)) return;
    motion::stopAll(&object());
    get<Animator>()->play("fly");
    World::soundFrom("pterosaur", position());
    Vec2 from = position(), size = object().localScale();
    float side = World::openSide(from);
    object().setLocalScale({side * std::abs(size.x), size.y});
    follow(this, {from, from + Vec2{side * 3, -0.6f}, from + Vec2{side * 8, 3}, from + Vec2{side * 16, 10}}, 5)
        .ease(Ease::sineIn)
        .then([this] { destroy(); });
}

HatchingEgg::HatchingEgg() {
    takes = "Food";
    isOpen = false;
}

void HatchingEgg::openLid() {
    if (isOpen || isAtWork) return;
    object().getAbove<Animator>()->play("open");
    World::soundFrom("egg-crack", position());
    open(true);
}

void HatchingEgg::came(Movable& egg) { run(hatch(&egg)); }

Routine HatchingEgg::hatch(Ref<Movable> egg) {
    auto animator = object().getAbove<Animator>();
    While hatching(isAtWork);
    open(false);
    if (last) last->flyAway();
    animator->play("hatch");
    co_await seconds(0.5f);
    if (egg) egg->destroy();
    for (int crack = 0; crack < 3; crack++) {
        World::soundFrom("egg-crack", position());
        co_await seconds(0.6f);
    }
    World::soundFrom("gift", position());
    World::effectAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 1.2f});
    last = copyAt(hatches, position())->get<Pterosaur>();
    last->object().setDepth(World::depthAt(-1.4f));
    last->rise(position() + Vec2{0, 1.5f});
    World::soundFrom("pterosaur", position());
    co_await seconds(1.2f);
    animator->play("close");
    World::soundFrom("egg-crack", position());
}

// ---- Wool

/// On its way neither the lever nor a finger moves it.
void GroomingSeat::pullLever() {
    auto grip = get<Collider>();
    if (isHeld || !grip->isOn()) return;
    grip->setOn(false);
    auto arrive = [grip] { grip->setOn(true); };
    number(travelled(), goesUp ? length() : 0, 1, [this](float to) { travel(to); }).ease(Ease::sineInOut).then(arrive);
    goesUp = !goesUp;
    World::soundFrom("steam", position());
}

void GroomingSeat::pressed() {
    Rail::pressed();
    punchScale(&object(), Vec2{0.05f, -0.15f}, 0.4f);
    World::soundFrom("boing-small", position());
}

void GroomingSeat::released() {
    Rail::released();
    if (travelled() >= length()) goesUp = false;
    if (travelled() <= 0) goesUp = true;
}

void Trimmer::pressed() {
    HangingTool::pressed();
    if (isHeld) World::loop(hum, object());
}

void Trimmer::released() {
    HangingTool::released();
    World::endLoop(hum, object());
}

void Trimmer::began(Creature& who) {
    get<Animator>()->play("trim");
    hair->play();
    Ref<Creature> one = &who;
    every(0, 1.2f, [one] { one->laugh(); });
    if (auto fleece = who.get<farm::Fleece>()) every(1.5f, 1.5f, [fleece] { fleece->shear(); });
}

void Trimmer::ended() {
    stopCalls();
    get<Animator>()->reset();
    hair->stop();
}

Knitter::Knitter() {
    takes = "wool";
    change = Conversion::none;  // it holds the garment from the start
    hides = true;
}

void Knitter::came(Movable& thing) {
    constexpr float length = 1.3f;
    auto made = convert(thing, Conversion::clothing);
    Machine::came(*made);
    auto garment = made->get<farm::Clothing>();
    if (!garment || !isWorking()) return;
    auto show = [this](const Picture& picture) {
        showWhole(shown, picture, length);
        shown->object().show();
        punchScale(shown, {0.2f, 0.2f}, 0.4f);
    };
    show(garment->hung);
    after(seconds * 0.7f, [show, folded = made->get<Sprite>()->picture] { show(folded); });
}

void Knitter::left(Movable& thing) {
    stopCalls();
    shown->object().hide();
    Machine::left(thing);
}

// ---- The wheelbarrow

void Wheelbarrow::pressed() {
    PushCar::pressed();
    if (isHeld) turnTo(tray, -12, 0.4f);
}

void Wheelbarrow::released() {
    PushCar::released();
    turnTo(tray, 0, 0.4f).ease(Ease::bounceOut);
}

// ---- The milk barrel

void BarrelTap::answer() {
    if (!object().getAbove<Vessel>()->isEmpty()) return TapProp::answer();
    showBusy(*this);
    World::soundFrom("boing-low", position());
}

}  // namespace barn
