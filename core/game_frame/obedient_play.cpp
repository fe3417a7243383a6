#include "core/game_frame/obedient_play.h"

bool ObedientChild::follow() {
    auto hand = shownHand();
    if (!hand) return false;
    if (auto tapping = hand->object().getAbove<TappingHand>()) return followTap(tapping);
    if (auto way = hand->object().getAbove<SlidingHand>(); way && way->thing && !pointsFromBeside(*way)) return followWay(way);
    return followMovement(hand);
}

bool ObedientChild::isSeen(const Ref<Sprite>& hand) {
    return hand && hand->isWorking() && hand->object().isActive() && mainCamera()->view().holds(hand->position());
}

Ref<Sprite> ObedientChild::shownHand() {
    for (auto& one : findAll<Sprite>())
        if ((one->picture.name() == "hand" || one->picture.name().starts_with("hand ")) && isSeen(one) &&
            !one->object().getAbove<Tappable>())
            return one;
    return nullptr;
}

bool ObedientChild::pointsFromBeside(const SlidingHand& hand) {
    return distance(hand.endPlace - hand.startPlace, {-0.5f, 0.7f}) < 0.01f;
}

bool ObedientChild::watch(const Ref<Object>& hand, float seconds) {
    for (int frames = static_cast<int>(seconds * 60); frames > 0; frames--) {
        if (!hand || !hand->isActive() || hasFinished()) return false;
        hands.wait(1 / 60.f);
    }
    return hand && hand->isActive() && !hasFinished();
}

std::string ObedientChild::spot(Vec2 at) {
    return std::to_string(static_cast<int>(std::lround(at.x * 2))) + "," +
           std::to_string(static_cast<int>(std::lround(at.y * 2)));
}

bool ObedientChild::isTouched(const Ref<Object>& thing, Vec2 at) {
    auto touched = touchableAt(at);
    const Object *above = touched.get(), *below = thing.get();
    while (above && above != thing.get()) above = above->parent().get();
    while (below && below != touched.get()) below = below->parent().get();
    return above || (touched && below);
}

Ref<Object> ObedientChild::twinInView(const Object& thing) {
    for (auto& one : findAll<Drag>())
        if (Vec2 at = pointedAt(one->object());
            one->object().name == thing.name && mainCamera()->view().holds(at) && touchableAt(at) == &one->object())
            return &one->object();
    return nullptr;
}

void ObedientChild::note(const std::string& what) {
    inVain = what == done ? inVain + 1 : 0;
    done = what;
}

bool ObedientChild::followTap(Ref<TappingHand> hand) {
    if (!watch(&hand->object(), 0.6f)) return true;
    Vec2 at = hand->position();
    bool isLong = hand->isHolding();
    note((isLong ? "hold " : "tap ") + spot(at));
    hands.tap(at, isLong);
    return true;
}

bool ObedientChild::followWay(Ref<SlidingHand> hand) {
    if (!watch(&hand->object(), std::min(1.f, hand->animationDelay + hand->animationTime))) return true;
    Ref<Object> thing = hand->thing, goal = hand->goal;
    if (!thing) return true;
    Ref<Object> taken = thing;
    if (auto twin = isTouched(thing, pointedAt(*thing)) ? nullptr : twinInView(*thing)) taken = twin;
    Vec2 from = pointedAt(*taken), end = hand->endPlace;
    note("carry " + thing->path() + " to " +
         (goal == thing ? "above"
          : goal        ? goal->path()
                        : "?") +
         " at " + spot(end) + " from " + spot(from) + (isTouched(thing, from) ? "" : ", where it is not touched"));
    auto way = [&](float share) {
        if (goal && goal != thing && goal->isActive()) end = pointedAt(*goal);
        return mix(from, end, share);
    };
    auto where = [&](Vec2 lost) { return taken && taken->isActive() ? pointedAt(*taken) : lost; };
    hands.carry(way, 72, where);
    return true;
}

bool ObedientChild::followMovement(Ref<Sprite> hand) {
    std::vector<Vec2> way;
    bool hasBegun = false;
    for (int frames = 0; frames < 16 * 60; frames++) {
        if (hasFinished()) return true;
        if (!isSeen(hand)) break;
        if (way.size() > 10 && distance(way.back(), hand->position()) > 0.3f) {
            if (std::exchange(hasBegun, true)) break;
            way.clear();
        }
        if (!hasBegun && way.size() > 6 * 60) break;  // it only taps
        way.push_back(hand->position());
        hands.wait(1 / 60.f);
    }
    if (way.size() < 20 || hasFinished()) return true;
    Vec2 first = way.front(), last = way.back();
    float reach = 0;
    for (Vec2 at : way) reach = std::max(reach, distance(first, at));
    if (reach < 1) {
        note("tap at " + spot(last));
        hands.tap(last, false);
    } else {
        note("draw from " + spot(first) + " to " + spot(last));
        auto along = [&](float share) {
            return way.at(static_cast<size_t>(std::lround(share * static_cast<float>(way.size() - 1))));
        };
        hands.carry(along, static_cast<int>(way.size()));
    }
    return true;
}
