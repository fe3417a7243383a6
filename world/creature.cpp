#include "world/creature.h"

#include "engine/animator.h"
#include "engine/collider.h"
#include "world/ground.h"
#include "world/wish.h"
#include "world/world.h"

namespace {
constexpr float biting = 1.3f, joy = 1.6f;
}

void Creature::created() {
    Movable::created();
    auto figure = get<Figure>();
    if (figure) reachEyes();
    if (voice.empty() && figure) voice = figure->figureName().substr(0, figure->figureName().find(' '));
    if (!AudioClip(voice + "-hello").exists() && !AudioClip(voice).exists()) voice = "pet";
}

/// Children touch faces first: whoever has his eyes higher or farther apart than most can be touched there, too.
void Creature::reachEyes() {
    constexpr float eye = 0.35f;
    auto box = get<Box>();
    if (!box) return;
    Rect whole = Rect::around(box->offset, box->size);
    for (auto one : {"eye_l", "eye_r"}) {
        auto& at = get<Figure>()->pointSpace(one);
        whole = whole.with(Rect::around({at.tx, at.ty}, {2 * eye, 2 * eye}));
    }
    box->offset = whole.middle();
    box->size = whole.size();
}

std::string Creature::mistakeInScene() const {
    if (!get<Figure>()) return "whoever lives here needs a figure";
    return Movable::mistakeInScene();
}

void Creature::does(const std::string& action) {
    felt.clear();
    auto animator = get<Animator>();
    auto name = action == "idle" ? posture() : posture() + "_" + action;  // at rest it goes along with that
    if (!animator->knows(name)) name = action;
    if (!animator->knows(name)) return;
    animator->play(name);
    auto in = spot();
    bool goesRound = animator->repertoire().find(name)->movement.goesRound;
    if (!in || in->does.empty() || in->does == action || goesRound) return;
    feeling.stop();
    feeling = after(animator->length(), &Creature::goOn);
}

bool Creature::isAction(const std::string& name) {
    static const std::vector<std::vector<std::string>> all{
        {"cast/people", "parts/body"}, {"cast/pet", "parts/body"}, {"parts/four-legged"}, {"parts/winged"}, {"parts/chain"}};
    return std::ranges::any_of(all, [&](auto& texts) { return Repertoire::of(texts).find(name) != nullptr; });
}

void Creature::say(const std::string& mood) const {
    auto world = World::instance.get();
    if (!world) return;
    AudioClip clip(voice + "-" + mood);
    world->say(clip.exists() ? clip : AudioClip(voice), position());
}

void Creature::laugh() {
    does("giggle");
    say("laugh");
}

/// Who is taken up says no more of what he was saying.
void Creature::moved() {
    if (auto world = World::instance.get(); world && isCarried()) world->hush();
    takePosture();
}

void Creature::takePosture() {
    auto animator = get<Animator>();
    if (!animator) return;
    auto next = isCarried() || isFalling() ? "drag" : posture();
    if (next == taken) return;
    if (!taken.empty()) animator->lower(taken);
    if (!next.empty()) animator->raise(next);
    taken = next;
}

void Creature::feel(const std::string& action) {
    does(action);
    auto animator = get<Animator>();
    felt = animator->state();
    feeling.stop();
    feeling = after(std::max(joy, animator->length()), &Creature::goOn);
}

void Creature::goOn() {
    if (isBusy()) return;
    auto in = spot();
    if (in && !in->does.empty())
        does(in->does);
    else if (get<Animator>()->state() == felt)  // a dance goes round, and so does grief
        does("idle");
}

/// One of these actions that its figure knows, with the voice that fits to it.
void Creature::react(std::vector<const char*> actions) {
    if (auto world = World::instance.get(); world && world->isQuiet()) return goOn();
    std::erase_if(actions, [animator = get<Animator>()](auto& one) { return !animator->knows(one); });
    if (actions.empty()) return say("happy");
    std::string action = randomOf(actions);
    feel(action);
    say(action == "annoyed" ? "no" : action == "hello" ? "hello" : action == "tickle" || action == "excited" ? "laugh" : "happy");
}

void Creature::landed(Ground&) {
    if (height() > 1)
        does("drop");
    else if (!isBusy())
        react({"hello", "dance", "excited", "annoyed"});
}

void Creature::arrived(Spot& spot) {
    if (!spot.does.empty())
        does(spot.does);
    else if (!isBusy())
        react({"happy", "tickle"});
}

void Creature::loadChanged() {
    takePosture();
    auto all = load();
    bool had =
        std::exchange(wearsGlasses, std::ranges::any_of(all, [](auto& one) { return bool(one->template get<Glasses>()); }));
    if (isBusy()) return;
    if (all.empty()) return goOn();
    wearsGlasses && !had ? react({"hello", "dance", "excited", "annoyed"}) : react({"happy"});
}

void Creature::eat(Movable& food) {
    auto wish = object().getBelow<Wish>();
    auto isWished = wish ? wish->taste(food) : std::nullopt;
    after(biting, [this, isWished] { fed(isWished.value_or(false)); });
    meal.stop();
    meal = run(chew(isWished));
}

/// With a face that says whether it was what he wished for.
Routine Creature::chew(std::optional<bool> isWished) {
    does("eating");
    get<Animator>()->playAnew(get<Animator>()->state());  // also with the mouth still full
    say("yum");
    co_await seconds(biting);
    int taste = isWished ? (*isWished ? 1 : 2) : randomInt(0, 3);
    feel(taste == 0 ? "happy" : taste == 1 ? "eating_happy" : "sad");
    say(taste == 2 ? "sad" : "happy");
}

std::string Person::posture() const {
    bool isSitting = false, isInPile = false, isHolding = false;
    if (auto in = spot()) {
        isSitting = in->pose == Pose::sit;
        isInPile = in->pile == Pile::stays && in->holder();
    }
    for (auto& own : spots())
        if (own->first()) {
            if (own->get<Hand>()) isHolding = true;
            if (own->get<Top>()) isInPile = true;
        }
    if (isSitting) return isHolding ? "sitHold" : "sit";
    if (isInPile) return isHolding ? "stackHold" : "stack";
    return isHolding ? "hold" : "idle";
}
