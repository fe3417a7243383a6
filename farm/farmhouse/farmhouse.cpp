#include "farm/farmhouse/farmhouse.h"

#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/while.h"
#include "world/creature.h"
#include "world/tint.h"
#include "world/world.h"

namespace farmhouse {

namespace {
constexpr Vec2 besideMouth{1.05f, 1};  // where a bucket pours onto what it stands on

/// Animals on four legs have their face beside their feet: a frame would cut it in half.
void bringFaceToMiddle(Movable& thing) {
    auto figure = thing.get<Figure>();
    if (!figure) return;
    constexpr float beside = 0.2f;  // more than a head that is held aside
    float step = thing.position().x - figure->faceArea().middle().x;
    if (std::abs(step) > beside) thing.object().setPosition(thing.position() + Vec2{step, 0});
}
}  // namespace

// ---- Windows and the hut

void HouseWindow::came(Movable& thing) {
    Window::came(thing);
    bringFaceToMiddle(thing);
}

void HutSeat::came(Movable& thing) { bringFaceToMiddle(thing); }

// ---- The top of the stove

/// A tap puts it back at once, and it begins to hop anew.
void HotPlate::came(Movable& thing) {
    stopRoutines();
    if (!World::instance->isQuiet()) run(hop(&thing));
}

Routine HotPlate::hop(Ref<Movable> thing) {
    for (int i = 0; thing && first() == thing && i < 40; i++) {
        bool isFirst = i % 4 == 0;
        if (isFirst) World::soundFrom("sizzle", position());
        float height = isFirst ? 0.34f : 0.16f;
        constexpr int frames = 16;
        for (int frame = 1; frame <= frames && thing && first() == thing; frame++) {
            float share = static_cast<float>(frame) / frames;
            thing->object().setLocalPosition({0, 4 * height * share * (1 - share)});
            co_await nextFrame();
        }
        co_await ::seconds(i % 4 == 3 ? 0.9f : 0.05f);
    }
}

// ---- The beds

Bed::Bed() {
    takes = "Creature";
    does = "sleep";
    size = 0.85f;
}

void Bed::came(Movable&) {
    stopCalls();
    if (World::instance->isQuiet()) return;
    for (float second : {1.f, 4.f, 7.f}) after(second, [this] { World::soundFrom("snore", position()); });
}

// ---- The barbecue

Barbecue::Barbecue() {
    refuses = "Creature";
    change = Conversion::hot;
    throwsOut = false;
    seconds = 1.6f;
    sound = "fire";
    push = {8, 4};  // below the upper floor
}

void Barbecue::came(Movable& thing) {
    if (auto vessel = thing.get<Vessel>(); vessel && !vessel->isBottle && !vessel->isEmpty()) return void(run(douse(&thing)));
    World::soundFrom("sizzle", position());
    Machine::came(thing);
}

Routine Barbecue::douse(Ref<Movable> bucket) {
    auto animator = object().getAbove<Animator>();
    co_await run(pourOut(bucket, besideMouth, {}, [this, animator] {
        animator->play("water");
        World::soundFrom("steam", position());
    }));
    if (animator->state() == "water") animator->reset();
}

void Barbecue::done(Ref<Movable> food) {
    World::effectAt(objectTemplate("core/effects/puff"), food->middle());
    World::soundFrom("sizzle", position());
}

// ---- The juicer

Juicer::Juicer() {
    takes = "Food";
    size = 0.8f;
    push = {10, 4};
    room = 2;  // for a moment: what comes takes the place of what was pressed before
}

Ref<Animator> Juicer::animator() const { return object().getAbove<Animator>(); }

void Juicer::came(Movable& food) {
    for (auto& one : content())
        if (one != &food) one->destroy();
    light(false);
    stopRoutines();
    run(press(&food));
}

/// Robbed in the middle of its work, it begins anew.
void Juicer::left(Movable&) {
    if (first()) return;
    if (isAtWork) {
        stopRoutines();
        World::endLoop("motor", object());
        get<Vessel>()->pour(10);
        animator()->reset();
    }
    light(false);
}

void Juicer::light(bool isLit) {
    for (auto& one : lights) one->setShown(isLit);
}

Routine Juicer::press(Ref<Movable> food) {
    While pressing(isAtWork);
    open(isOpen);
    auto vessel = get<Vessel>();
    vessel->pour(10);
    vessel->colour = food->get<Tint>() ? food->get<Tint>()->colour : Colour{1, 0.94f, 0.78f};
    animator()->play("press");
    World::soundFrom("gulp", position());
    co_await moveLocal(food, {0, -1.05f}, 0.35f).ease(Ease::quadIn);
    World::loop("motor", object());
    turnBy(food, 720, 5);
    scaleTo(food, 0, 5).ease(Ease::quadIn);
    co_await number(0, 10, 5, [vessel](float level) { vessel->fill(vessel->colour, level - vessel->level); }).ease(Ease::linear);
    World::endLoop("motor", object());
    food->hide();
    pressing.end();
    open(isOpen);
    light(true);
    animator()->play("ready");
    World::soundFrom("burp", position());
}

/// Empty, or busy, it only shakes its head.
void Juicer::make(Conversion change, const std::vector<Ref<Object>>& others) {
    if (isReady()) {
        run(serve(change, others));
        return;
    }
    if (isAtWork) return;
    animator()->play("no");
    World::soundFrom("uh-oh", position());
}

Routine Juicer::serve(Conversion change, const std::vector<Ref<Object>>& others) {
    While serving(isAtWork);
    auto vessel = get<Vessel>();
    auto product = convert(*first(), change, others);
    product->show();
    open(isOpen);
    animator()->play("serve");
    World::soundFrom("slide-whistle-up", position());
    // It comes up out of the glass, and over its rim.
    Vec2 full = product->object().localScale();
    product->object().setLocalScale(full * 0.2f);
    product->object().setLocalPosition({0, -1.1f});
    scaleTo(product, full, 0.9f).ease(Ease::backOut);
    moveLocal(product, {0, -0.45f}, 0.9f);
    co_await number(10, 0, 1, [vessel](float level) { vessel->pour(vessel->level - level); }).ease(Ease::linear);
    serving.end();
    World::soundFrom("pop", position());
    if (product && product->spot() == this) pushOut(*product);
    light(false);
}

// ---- The toaster

Toaster::Toaster() {
    every = {3, 6};
    isOpen = false;
    push = {7, 9};
}

void Toaster::toast() {
    if (!isAtWork && first()) run(holdBreath());
}

Routine Toaster::holdBreath() {
    While toasting(isAtWork);
    auto animator = object().getAbove<Animator>();
    animator->play("breath");
    World::soundFrom("inflate", position());
    co_await seconds(0.9f);
    if (auto bread = first()) bread->become(toasted);
    co_await seconds(0.6f);
    toasting.end();
    animator->play("phew");
    World::soundFrom("pop", position());
    if (auto bread = first()) pushOut(*bread);
}

// ---- The wardrobe

void Wardrobe::started() { openShelves(); }

void Wardrobe::answer() {
    step = (step + 1) % 3;
    openShelves();
    World::soundFrom("door", position());
    turn(leftDoor, step == 1);
    turn(rightDoor, step == 2);
}

void Wardrobe::turn(const Ref<Object>& door, bool isOpen) {
    bool hangsLeft = door == leftDoor;
    scaleTo(door, {(hangsLeft ? 1 : -1) * (isOpen ? -0.3f : 1), 1}, 0.45f);
}

void Wardrobe::openShelves() {
    for (auto& shelf : leftShelves) shelf->open(step == 1);
    for (auto& shelf : rightShelves) shelf->open(step == 2);
    isOpen = step != 0;
    opens = step == 1 ? leftShelves : rightShelves;
}

// ---- The wood stove

void FireBox::started() {
    Spot::started();
    burn(false);
}

bool FireBox::wants(const Movable& thing) const {
    auto bucket = thing.get<Vessel>();
    return Spot::wants(thing) && !(bucket && bucket->isEmpty());
}

void FireBox::came(Movable& thing) {
    if (!thing.get<Vessel>()) return void(run(take(&thing)));
    run(pourOut(&thing, besideMouth * size, {}, [this] {
        burn(false);
        World::soundFrom("sizzle", position());
        World::effectAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 0.4f});
    }));
}

void FireBox::refused(Movable& thing) {
    if (!isOpen) door->rattle();
    thing.throwOut({-2, 3});
}

void FireBox::burn(bool toBurn) {
    burns = toBurn;
    for (auto& part : {flames, smoke}) part->setShown(burns);
    burns ? World::loop("fire", object()) : World::endLoop("fire", object());
}

Routine FireBox::take(Ref<Movable> log) {
    co_await scaleTo(log, log->object().localScale() * 0.5f, 0.3f);
    if (log) log->destroy();
    World::soundFrom("whoosh", position());
    burn(true);
    punchScale(flames, Vec2{0.5f, 0.5f}, 0.6f);
}

// ---- The crow

void OldCrow::started() {
    dropping->hide();
    splash->get<Visual>()->colour.a = 0;
}

Ref<Creature> OldCrow::victim() const {
    auto inside = hut->first();
    return inside ? inside->get<Creature>() : nullptr;
}

void OldCrow::lookInnocent() {
    get<Animator>()->play("look_innocent");
    World::soundFrom("whistling", position());
}

void OldCrow::answer() { isAtWork ? lookInnocent() : void(run(fall())); }

/// Who is hit is decided when it lands.
Routine OldCrow::fall() {
    While aiming(isAtWork);
    get<Animator>()->play("press");
    World::soundFrom("caw", position());
    co_await seconds(0.7f);
    Vec2 from = position() + Vec2{0, 0.1f};
    dropping->setPosition(from);
    dropping->show();
    dropping->setLocalScale({0.2f, 0.2f});
    co_await scaleTo(dropping, Vec2{0.9f, 1.3f}, 0.35f);
    World::soundFrom("slide-whistle-down", from);
    lookInnocent();
    Ref<Creature> who;
    for (float height = from.y;;) {
        height -= 5 * frameLength;
        who = victim();
        float goal = who ? who->get<Figure>()->point("hat").y : ground->position().y;
        if (height <= goal) break;
        dropping->setPosition({from.x, height});
        co_await nextFrame();
    }
    dropping->hide();
    World::soundFrom("splat", dropping->position());
    if (who) {
        copyAt(splat, who->position(), &who->object());
        who->does("annoyed");
        who->say("surprised");
    } else {
        co_await fade(splash->get<Visual>(), 1, 0.1f);
        punchScale(splash, Vec2{0.3f, -0.2f}, 0.4f);
    }
    co_await seconds(1.2f);
    fade(splash->get<Visual>(), 0, 1);
}

}  // namespace farmhouse
