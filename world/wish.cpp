#include "world/wish.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/touch.h"
#include "world/creature.h"
#include "world/finger_takes.h"
#include "world/world.h"

namespace {

/// Without its size: a small carrot is one, too.
std::string_view drawingOf(const Object& thing) {
    auto sprite = thing.get<Sprite>();
    if (!sprite) return "";
    std::string_view name = sprite->picture.name();
    return name.substr(0, name.find(' '));
}

}  // namespace

void Wish::started() {
    Gulp::started();
    bubble->hide();
    forget();
    every(0.1f, 0.5f, &Wish::think);
}

std::string Wish::mistakeInScene() const {
    if (foods.empty()) return "it needs foods to think of";
    return Gulp::mistakeInScene();
}

void Wish::forget() {
    food = nullptr;
    thinksAt = gameSeconds() + randomFloat(pause.x, pause.y);
    if (bubble->isShown()) scaleTo(bubble, 0, 0.25f).ease(Ease::backIn).then([this] { bubble->hide(); });
}

void Wish::think() {
    auto who = object().getAbove<Movable>();
    auto in = who ? who->spot() : nullptr;
    bool isCutOff = bool(object().getAbove<Group>());  // by the window he looks out of
    bool mayThink = (!onlySeated || in) && !isCutOff, canBeFed = !in || in->isOpen;
    if (!mayThink) forget();
    if (!food && mayThink && canBeFed && gameSeconds() >= thinksAt) {
        food = randomOf(foods);
        picture->picture = food->get<Sprite>()->picture;
        motion::stopAll(bubble);
        bubble->show();
        bubble->setLocalScale(0);
        scaleTo(bubble, 1, 0.5f).ease(Ease::backOut);
        if (auto thinker = object().getAbove<Creature>(); thinker && thinker->get<Animator>()->state() == "idle")
            thinker->feel("think");
    }
    if (food) {
        bubble->setShown(canBeFed);
        if (in) moveToLayer(bubble, Layer("Character"));  // not behind the wall or the door of where he sits
    }
    get<Collider>()->setOn(food && canBeFed);  // putting somebody down makes all of him touchable
}

std::optional<bool> Wish::taste(const Movable& thing, float mealSeconds) {
    if (!food) return std::nullopt;
    if (drawingOf(thing.object()) != drawingOf(*food)) {
        punchScale(bubble, {0.2f, 0.2f}, 0.5f);
        return false;
    }
    forget();
    thinksAt += rests ? 1e9 : 2;
    after(mealSeconds, &Wish::grant);
    return true;
}

void Wish::grant() {
    World::effectAt(objectTemplate("core/effects/hearts"), position());
    onGranted();
}

// ---- A finger and a meal on the bubble

void Wish::pressed() {
    punchScale(bubble, {0.15f, 0.15f}, 0.4f);
    if (auto who = object().getAbove<Movable>())
        pressInstead(who);
    else
        World::soundFrom("boing-small", position());
}

void Wish::swallowed(Movable& thing) {
    if (auto who = object().getAbove<Creature>())
        who->eat(thing);
    else if (auto keeper = object().getAbove<Keeper>())
        keeper->eat(thing);
}

bool Keeper::wants(const Movable& food) const {
    auto wish = object().getBelow<Wish>();
    return (!wish || wish->isThinking()) && Gulp::wants(food);
}

void Keeper::eat(Movable& food) {
    constexpr float joy = 1;  // before he grants anything
    move(&food, get<Figure>()->point("mouth"), 0.15f);
    auto wish = object().getBelow<Wish>();
    meal.stop();
    meal = run(savour(wish ? wish->taste(food, bites + joy) : std::nullopt));
}

Routine Keeper::savour(std::optional<bool> isWished) {
    auto animator = get<Animator>();
    for (int bite = 0; bite < bites; bite++) {
        World::soundFrom("munch", position());
        animator->playAnew("eating");
        co_await ::seconds(1);
    }
    bool isGlad = isWished.value_or(true);
    animator->play(isGlad ? "happy" : "sad");
    World::soundFrom(isGlad ? "pet-happy" : "pet-sad", position());
    if (isGlad) co_return;
    co_await ::seconds(1.5f);
    animator->reset();
}
