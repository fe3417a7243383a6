/*
 * Changes properties of objects evenly over counted frames and runs delayed calls for components.
 * `start` puts a shared state into `tweens`; a pass of `steps::tweens` takes those that are due
 * through `step`, which reads the start value once and then shows an eased share of the way.
 * Callbacks raised in a pass wait in `toCall` until everything has moved, and `clear` then drops
 * what is over. `latest` notes which tween began last on a property, so that a later one hides an
 * earlier one. A `Tween` handle shares its state with the list, so stopping only marks it.
 */
#include <algorithm>
#include <map>

#include "engine/log.h"
#include "engine/on_its_way.h"
#include "engine/tree.h"
#include "engine/visual.h"

// ---- Easing

float eased(Ease ease, float t) {
    // Joins an easing-in with its own mirror image. With `quad`, t = 0.75 takes the second branch
    // and gives 1 - quad(0.5) / 2 = 0.875; the halves meet at 0.5.
    auto both = [&](auto&& in) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; };
    auto sine = [](float x) { return 1 - std::cos(x * 1.570796327f); };
    auto quad = [](float x) { return x * x; };
    auto cubic = [](float x) { return x * x * x; };
    // Is below 0 until x reaches about 0.63, so shares can leave the range from 0 to 1: `backOut`
    // goes past the target and returns. Whatever takes a share must bear that.
    auto back = [](float x) { return x * x * (2.70158f * x - 1.70158f); };
    auto bounce = [](float x) {
        // The pieces below describe a fall with rebounds that ends at 1; turning both x and the
        // result round makes an easing-in of it. For a given x of 0 the last piece yields 0.015625
        // + 0.984375 = 1, hence 0.
        x = 1 - x;
        constexpr float n = 7.5625f, d = 2.75f;
        if (x < 1 / d) return 1 - n * x * x;
        float shift = x < 2 / d      ? 1.5f
                      : x < 2.5f / d ? 2.25f
                                     : 2.625f,
              low = x < 2 / d      ? 0.75f
                    : x < 2.5f / d ? 0.9375f
                                   : 0.984375f;
        x -= shift / d;
        return 1 - (n * x * x + low);
    };
    switch (ease) {
        case Ease::linear:
            return t;
        case Ease::sineIn:
            return sine(t);
        case Ease::sineOut:
            // Each easing-out is its easing-in run from the other end: `quadOut` at t = 0.25 gives
            // 1 - 0.75 * 0.75 = 0.4375.
            return 1 - sine(1 - t);
        case Ease::sineInOut:
            return both(sine);
        case Ease::quadIn:
            return quad(t);
        case Ease::quadOut:
            return 1 - quad(1 - t);
        case Ease::quadInOut:
            return both(quad);
        case Ease::cubicIn:
            return cubic(t);
        case Ease::cubicOut:
            return 1 - cubic(1 - t);
        case Ease::cubicInOut:
            return both(cubic);
        case Ease::backIn:
            return back(t);
        case Ease::backOut:
            return 1 - back(1 - t);
        case Ease::backInOut:
            return both(back);
        case Ease::bounceIn:
            return bounce(t);
        case Ease::bounceOut:
            return 1 - bounce(1 - t);
        case Ease::bounceInOut:
            return both(bounce);
    }
    return t;
}

// ---- Delayed calls

struct Call::State {
    // Empty once the component is gone; `steps::calls` then skips the call and removes it.
    Ref<Component> owner;
    std::function<void()> call;
    std::string key;
    // The frame in which the call was made, which does not count towards `left`.
    uint64_t begun;
    int left, interval;  ///< frames; an interval of 0 calls once
    bool isStopped = false;
};

enum class Changes { other, place, turn, scale, colour, alpha };

struct Tween::State {
    Ref<Object> target;
    Ref<Component> owner;
    // `isOwned` is kept apart from `owner` because an owner that is gone leaves an empty
    // reference, which would look like a tween that never had one; `callBack` must tell the two
    // apart.
    bool isOwned = false, isRealTime = false;
    /// Reads the start when the delay is over, then shows any share of the way; `round` counts loops that add up.
    std::function<void()> begin;
    std::function<void(float share, int round)> show;
    std::function<void()> started, ended;
    uint64_t begun = 0;
    // All but the rounds are frames. `at` goes from 0 to `length` within a round, `round` counts
    // from 0, and `rounds` of 0 means without end.
    int delay = 0, length = 0, at = 0, rounds = 1, round = 0;
    Loop loop = Loop::again;
    Ease ease = defaultEase;
    bool hasBegun = false, isPaused = false, isOver = false;
    // Key into `latest`: the object, or one part of it, together with the property.
    std::pair<const Thing*, Changes> changes{};  ///< only one tween at a time shows there
    bool isCovered = false;                      ///< by one that began later: runs on unseen
    bool isSwing = false;                        ///< ends where it began

    bool isAlive() const { return !isOver && target; }
    /// Leaves things as they are, but without what a shake or a punch has added.
    void cutShort() {
        // A share of 1 makes a swing subtract the offset it added last. This needs the target,
        // hence the test for being alive before `isOver` is set.
        if (isSwing && isAlive()) show(1, 0);
        isOver = true;
    }
};

namespace {

// Counts at 60 frames to the second, rounded to the nearest: 1.5 s is 90 frames, and 0.005 s is 0,
// which makes a tween instant.
int frames(float seconds) { return static_cast<int>(std::lround(seconds * 60)); }

std::vector<std::shared_ptr<Call::State>> calls;
std::vector<std::shared_ptr<Tween::State>> tweens;

using State = Tween::State;

// An unowned tween calls back regardless; an owned one only while its owner exists and is not
// leaving.
void callBack(const State& tween, const std::function<void()>& call) {
    if (!call || (tween.isOwned && (!tween.owner || tween.owner->isLeaving()))) return;
    guarded(tween.owner.get(), call);
}

/// Calls wait until all tweens of the frame have moved.
std::vector<std::pair<std::shared_ptr<State>, std::function<void()>>> toCall;
// A setter gets only a share and a round, so `follow` looks here for the tween to which its
// reports belong.
std::shared_ptr<State> stepping;  ///< the one that is moving now
// Lets the extra pass of `steps::tweens` return at once when there is nothing for it to do.
bool hasInstant = false;          ///< one without length has begun since they last moved

void callAll() {
    // The list is taken out first, so that a function which queues more, as `finish` does, cannot
    // disturb this loop. The target is tested before each call, since an earlier one may have
    // removed it.
    for (auto& [tween, call] : std::exchange(toCall, {}))
        if (tween->target && !tween->target->isLeaving()) callBack(*tween, call);
}

float shareOf(const State& tween) {
    // Without length there is nothing to divide by, and the whole way is shown at once.
    float share = tween.length ? eased(tween.ease, static_cast<float>(tween.at) / tween.length) : 1;
    return tween.loop == Loop::backAndForth && tween.round % 2 ? 1 - share : share;
}

/// The latest tween that has begun on each thing.
std::map<std::pair<const Thing*, Changes>, State*> latest;

/// From now on this one is seen, and no earlier one.
void cover(State& tween) {
    tween.isCovered = false;
    if (tween.changes.second == Changes::other) return;
    State*& before = latest[tween.changes];
    // An endless tween is not covered and keeps writing; the later one stands behind it in
    // `tweens` and so usually overwrites it in the same frame.
    if (before && before != &tween && before->rounds) before->isCovered = true;  // an endless one shows again afterwards
    before = &tween;
}

void begin(State& tween) {
    if (tween.hasBegun) return;
    // Set before the start is read, so that a failing read is not repeated in the next frame.
    tween.hasBegun = true;
    if (tween.begin) tween.begin();
    cover(tween);
}

void show(const State& tween) {
    // Only `Loop::adding` hands on its round; the other kinds start each round from the same
    // values.
    if (!tween.isCovered) tween.show(shareOf(tween), tween.loop == Loop::adding ? tween.round : 0);
}

void clear() {
    std::erase_if(tweens, [](auto& tween) {
        if (tween->isAlive()) return false;
        auto shown = latest.find(tween->changes);
        // The entry is a bare pointer and must go before the state does, but only if no later
        // tween has taken it over.
        if (shown != latest.end() && shown->second == tween.get()) latest.erase(shown);
        return true;
    });
}

/// One frame; true when it has come to its end.
bool step(const std::shared_ptr<State>& state) {
    State& tween = *state;
    bool isWaiting = tween.delay > 0;
    // A delay of 2 gives 1 in the first frame and returns; in the second it gives 0, and the start
    // is read in that frame.
    if (isWaiting && --tween.delay > 0) return false;
    if (!tween.hasBegun && tween.started) toCall.emplace_back(state, tween.started);
    begin(tween);
    if (isWaiting && tween.length > 0) return false;  // it moves from the next frame on
    // Advanced before showing, so the first visible frame of 4 is at a quarter, and a setter that
    // throws does not hold time up. For a length of 0 it stays 0.
    tween.at = std::min(tween.at + 1, tween.length);
    stepping = state;
    show(tween);
    if (tween.at < tween.length) return false;
    // The next round begins at 0 but shows that only as its first step onwards: two frames over a
    // distance of 2 give 1 2 1 2.
    if (tween.rounds == 0 || tween.round + 1 < tween.rounds) {
        tween.round++;
        tween.at = 0;
        return false;
    }
    return true;
}

// Every motion here comes through this function. `begin` may be empty if there is no start to
// read; `part` replaces the object in the key, so that tweens on two parts of one object do not
// cover each other.
Tween start(Ref<Object> target, Changes what, float seconds, std::function<void()> begin, std::function<void(float, int)> show,
            const Thing* part = nullptr) {
    auto state = std::make_shared<State>();
    state->changes = {part ? part : target.get(), what};
    state->target = target;
    state->begin = std::move(begin);
    state->show = std::move(show);
    state->length = frames(seconds);
    // A delay can still be set on it afterwards; `steps::tweens` tests for that itself.
    hasInstant |= state->length == 0;
    state->begun = frameCount();
    tweens.push_back(state);
    return Tween(state);
}

/// From the value at the start to another one.
template <class Value, class Get, class Set>
Tween change(Ref<Object> what, Changes changes, float seconds, Value to, Get get, Set set, const Thing* part = nullptr) {
    if (!what) throw GoneError(typeid(Object));
    // Shared because the two functions below capture copies, yet the second must see what the
    // first has read.
    auto from = std::make_shared<Value>();
    return start(
        what, changes, seconds, [=] { *from = get(); },
        [=](float share, int round) {
            Value a = *from, b = to;
            if (round) {
                // Moves both ends on by whole ways: from 2 to 5 in round 2 the step is 3, so the
                // round leads from 8 to 11.
                Value step = b + a * -1.f;
                a = a + step * static_cast<float>(round);
                b = b + step * static_cast<float>(round);
            }
            set(share == 1 ? b : mix(a, b, share));
        },
        part);
}

}  // namespace

void Call::stop() {
    if (auto call = state.lock()) call->isStopped = true;
}
bool Call::isWaiting() const {
    // The handle does not keep the call alive, so `lock` gives nothing once the call has been
    // removed.
    auto call = state.lock();
    return call && !call->isStopped && call->owner;
}

// The first wait is at least one frame. A repeating interval is raised to 1 as well: 0.001 s
// rounds to 0, which would mean calling only once.
Call Component::addCall(float first, float interval, std::function<void()> function, std::string key) {
    auto state =
        std::make_shared<Call::State>(Call::State{this, std::move(function), std::move(key), frameCount(),
                                                  std::max(1, frames(first)), interval > 0 ? std::max(1, frames(interval)) : 0});
    calls.push_back(state);
    return Call(state);
}

// An empty key stops all calls of this component. They are only marked, so this may be used from
// within a called function.
void Component::stopCalls(const std::string& key) {
    for (auto& call : calls)
        if (call->owner == this && (key.empty() || call->key == key)) call->isStopped = true;
}

void steps::calls() {
    // The count is taken beforehand, so calls added by a called function wait for the next frame.
    // The shared pointer is copied, as adding may move the list's storage.
    for (size_t i = 0, count = ::calls.size(); i < count; i++) {
        auto call = ::calls[i];
        if (call->isStopped || !call->owner || call->begun == frameCount() || !Tree::isHeard(*call->owner)) continue;
        if (--call->left > 0) continue;
        // Rearmed or marked before the function runs, so a single call no longer counts as waiting
        // inside its own function, and a failure does not repeat it.
        if (call->interval)
            call->left = call->interval;
        else
            call->isStopped = true;
        guarded(call->owner.get(), call->call);
    }
    std::erase_if(::calls, [](auto& call) { return call->isStopped || !call->owner; });
}

// The full pass moves everything that is due. With `onlyInstant` it serves tweens without length
// or delay that were made after that pass, and leaves the others alone so that they do not move
// twice in a frame.
void steps::tweens(bool onlyInstant) {
    // The flag is cleared in both kinds of pass, before moving, so an instant tween made during
    // the pass raises it anew.
    if (!std::exchange(hasInstant, false) && onlyInstant) return;
    for (size_t i = 0, count = ::tweens.size(); i < count; i++) {
        auto tween = ::tweens[i];
        bool isInstant = tween->length == 0 && tween->delay == 0;
        // Instant tweens act even in the frame in which they are made; the others start with the
        // next one.
        if (!tween->isAlive() || tween->isPaused || (isInstant ? false : onlyInstant || tween->begun == frameCount())) continue;
        if (tween->target->isLeaving() || tween->target->scene().isAside) continue;
        if (isTimeStopped() && !tween->isRealTime) continue;
        // Stays true only if `step` throws, as the line that clears it is then skipped.
        bool hasFailed = true;
        guarded(tween->owner.get(), [&] {
            bool isAtEnd = step(tween);
            hasFailed = false;
            if (!isAtEnd) return;
            tween->isOver = true;
            if (tween->ended) toCall.emplace_back(tween, tween->ended);
        });
        // Being covered keeps the failing setter from running again, while `step` goes on counting
        // to the end.
        if (hasFailed) tween->isCovered = true;  // what waits for its end still gets there
    }
    stepping = nullptr;
    callAll();
    clear();
}

void steps::forgetMotions() {
    ::calls.clear();
    ::tweens.clear();
    // Its pointers lead to states that the list has just let go.
    latest.clear();
}

// ---- Tweens

Tween& Tween::after(float delay) {
    // This and the other settings need a handle that came from a motion, while `stop`, `pause` and
    // `goOn` also accept an empty one.
    state->delay = frames(delay);
    return *this;
}
Tween& Tween::ease(Ease ease) {
    state->ease = ease;
    return *this;
}
Tween& Tween::loops(int count, Loop kind) {
    state->rounds = count;
    state->loop = kind;
    return *this;
}
Tween& Tween::onStart(std::function<void()> call) {
    state->started = std::move(call);
    return *this;
}
Tween& Tween::then(std::function<void()> call) {
    state->ended = std::move(call);
    return *this;
}
Tween& Tween::inRealTime() {
    state->isRealTime = true;
    return *this;
}
Tween& Tween::ownedBy(Component* owner) {
    state->owner = owner;
    state->isOwned = true;
    return *this;
}
void Tween::stop() {
    if (state) state->cutShort();
}
void Tween::finish() {
    if (!isRunning()) return;
    // What others have queued in this frame is set aside and put back at the end, so that only
    // this tween's functions run now.
    auto before = std::exchange(toCall, {});
    // An empty function may be queued here, since `callBack` skips it.
    if (!state->hasBegun) toCall.emplace_back(state, state->started);
    begin(*state);
    state->at = state->length;
    // The last round decides where it ends: two rounds back and forth finish at the start. An
    // endless tween finishes its round 0.
    state->round = std::max(0, state->rounds - 1);
    stepping = state;
    show(*state);
    stepping = nullptr;
    // Set before the functions run, so that inside them the tween is no longer running and
    // finishing it again does nothing.
    state->isOver = true;
    toCall.emplace_back(state, state->ended);
    callAll();
    toCall = std::move(before);
}
void Tween::pause() {
    if (state) state->isPaused = true;
}
void Tween::goOn() {
    if (!state || !std::exchange(state->isPaused, false)) return;
    // A tween begun during the pause may have covered this one. Taking the place back makes it
    // visible again and hides the other, unless that is endless.
    if (state->hasBegun && state->isAlive()) cover(*state);
}
bool Tween::isRunning() const { return state && state->isAlive(); }

// ---- Motions

namespace motion {

Tween move(Ref<Object> what, Vec2 to, float seconds) {
    return change(
        what, Changes::place, seconds, to, [=] { return what->position(); }, [=](Vec2 at) { what->setPosition(at); });
}
// Shares the key of `move`, so the two cover each other although they use different coordinates.
Tween moveLocal(Ref<Object> what, Vec2 to, float seconds) {
    return change(
        what, Changes::place, seconds, to, [=] { return what->localPosition(); }, [=](Vec2 at) { what->setLocalPosition(at); });
}
// Adds the round to the share: with `by` of 2, half way through round 1 of `Loop::adding` it
// stands 3 from the start.
Tween moveBy(Ref<Object> what, Vec2 by, float seconds) {
    auto from = std::make_shared<Vec2>();
    return start(
        what, Changes::place, seconds, [=] { *from = what->position(); },
        [=](float share, int round) { what->setPosition(*from + by * (share + static_cast<float>(round))); });
}
Tween turnBy(Ref<Object> what, float degrees, float seconds) {
    auto from = std::make_shared<float>();
    return start(
        what, Changes::turn, seconds, [=] { *from = what->localTurn(); },
        [=](float share, int round) { what->setLocalTurn(*from + degrees * (share + static_cast<float>(round))); });
}
// The remainder lies between -180 and 180: from 350 to 10 the difference of -340 becomes 20. The
// end sets the given angle itself, so 10 and not 370.
Tween turnTo(Ref<Object> what, float degrees, float seconds) {
    auto from = std::make_shared<float>(), way = std::make_shared<float>();
    return start(
        what, Changes::turn, seconds,
        [=] {
            *from = what->turn();
            *way = std::remainder(degrees - *from, 360.f);
        },
        [=](float share, int) { what->setTurn(share == 1 ? degrees : *from + *way * share); });
}
Tween scaleTo(Ref<Object> what, Vec2 scale, float seconds) {
    return change(
        what, Changes::scale, seconds, scale, [=] { return what->localScale(); }, [=](Vec2 at) { what->setLocalScale(at); });
}
Tween scaleTo(Ref<Object> what, float scale, float seconds) { return scaleTo(what, Vec2{scale, scale}, seconds); }

Tween jump(Ref<Object> what, Vec2 to, float height, int hops, float seconds) {
    auto from = std::make_shared<Vec2>();
    hops = std::max(1, hops);
    return start(
               what, Changes::place, seconds, [=] { *from = what->position(); },
               [=](float share, int) {
                   // The share within the current hop. `4 * hop * (1 - hop)` is 0 at both ends and
                   // 1 in the middle, so a share of 0.25 with two hops is at the full height.
                   float hop = std::fmod(share * static_cast<float>(hops), 1.f);
                   what->setPosition(share == 1 ? to : mix(*from, to, share) + Vec2{0, 4 * height * hop * (1 - hop)});
               })
        .ease(Ease::linear);
}

namespace {
/// A place between b and c on the soft curve through a, b, c and d.
Vec2 curve(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    // A Catmull-Rom curve: t = 0 gives b, t = 1 gives c, and a and d only shape the bend.
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

/// A way through places, cut into short steps so that its length is known everywhere.
struct Way {
    std::vector<Vec2> points;
    std::vector<float> lengths;   ///< from the start to each point
    std::vector<float> placesAt;  ///< from the start to each given place

    // Needs at least one place; `follow` ensures it by putting the current position first.
    Way(const std::vector<Vec2>& places, bool isSmooth) {
        const int steps = isSmooth ? 24 : 1, last = static_cast<int>(places.size()) - 1;
        // The curve needs a neighbour beyond each end, so the nearest place but one is mirrored
        // there: places at 0 and 2 give -2 before the start.
        auto place = [&](int i) {
            if (i < 0) return places[0] * 2 - places[std::min(1, last)];
            if (i > last) return places[last] * 2 - places[std::max(0, last - 1)];
            return places[i];
        };
        add(places[0]);
        placesAt.push_back(0);
        for (int i = 0; i < last; i++) {
            for (int s = 1; s < steps; s++)
                add(curve(place(i - 1), place(i), place(i + 1), place(i + 2), static_cast<float>(s) / static_cast<float>(steps)));
            add(places[i + 1]);
            placesAt.push_back(lengths.back());
        }
    }
    void add(Vec2 point) {
        lengths.push_back(points.empty() ? 0 : lengths.back() + distance(points.back(), point));
        points.push_back(point);
    }
    // Finds the first point at or beyond the wanted length and mixes it with the one before. With
    // lengths 0, 2, 4 and 8, a share of 0.375 is 3, half way from the second point to the third.
    // Shares outside 0 to 1 stay at the ends.
    Vec2 at(float share) const {
        float length = share * lengths.back();
        size_t i = std::lower_bound(lengths.begin(), lengths.end(), length) - lengths.begin();
        if (i == 0) return points[0];
        if (i >= points.size()) return points.back();
        float step = lengths[i] - lengths[i - 1];
        return mix(points[i - 1], points[i], step > 0 ? (length - lengths[i - 1]) / step : 1);
    }
};
}  // namespace

Tween follow(Ref<Object> what, std::vector<Vec2> places, float seconds, bool isSmooth, std::function<void(int)> reached) {
    auto way = std::make_shared<std::unique_ptr<Way>>();
    auto next = std::make_shared<int>(0);
    auto last = std::make_shared<float>(0.f);
    return start(
               what, Changes::place, seconds,
               [=] {
                   // Built only when the delay is over, as the way leads from where the object is
                   // then.
                   auto all = places;
                   all.insert(all.begin(), what->position());
                   *way = std::make_unique<Way>(all, isSmooth);
               },
               [=](float share, int) {
                   what->setPosition((*way)->at(share));
                   if (share < *last) *next = 0;  // a new round
                   *last = share;
                   auto& marks = (*way)->placesAt;
                   // The first mark is the start, so given place 0 is mark 1. One frame may pass
                   // several marks; each is queued in order with its own number, and a share of 1
                   // takes the rest whatever rounding did to the lengths.
                   while (reached && *next + 1 < static_cast<int>(marks.size()) &&
                          (share == 1 || share * marks.back() >= marks[*next + 1]))
                       toCall.emplace_back(stepping, [=, place = (*next)++] { reached(place); });
               })
        .ease(Ease::linear);
}

// Keyed by the visual and not by its object, so each visual can fade by itself.
Tween fade(Ref<Visual> what, float alpha, float seconds) {
    return change(
        what, Changes::alpha, seconds, alpha, [=] { return what->colour.a; }, [=](float at) { what->colour.a = at; }, what.get());
}
Tween tint(Ref<Visual> what, Colour to, float seconds) {
    auto from = std::make_shared<Colour>();
    return start(
        what, Changes::colour, seconds, [=] { *from = what->colour; },
        [=](float share, int) { what->colour = share == 1 ? to : mix(*from, to, share); }, what.get());
}
Tween number(Ref<Object> what, float from, float to, float seconds, std::function<void(float)> set) {
    // `Changes::other` takes no part in covering, so several of these run side by side on one
    // object.
    return start(what, Changes::other, seconds, {}, [=](float share, int) { set(share == 1 ? to : mix(from, to, share)); });
}

namespace {
bool isNothing(float value) { return std::abs(value) < 1e-4f; }
bool isNothing(Vec2 value) { return isNothing(value.x) && isNothing(value.y); }

/// Adds to what others add at the same time, and takes its own share back at the end.
template <class Value, class Part>
Tween swing(Ref<Object> what, float seconds, Part part, std::function<Value(float)> offset) {
    // What this swing has in the sum at present; it begins at nothing.
    auto last = std::make_shared<Value>();
    auto tween = start(what, Changes::other, seconds, {}, [=](float share, int) {
                     auto sway = what->sway();
                     Value now = share == 1 ? Value{} : offset(share);
                     // Replaces only its own share: if others add 5 and this one goes from 2 to 3,
                     // the sum goes from 7 to 8.
                     sway.*part = sway.*part + now - *last;
                     *last = now;
                     if (share == 1 && isNothing(sway.*part)) sway.*part = {};  // without what rounding has left
                     what->setSway(sway);
                 }).ease(Ease::linear);
    // `start` has just put the new tween at the end of the list. The mark makes `cutShort` take
    // the offset back.
    tweens.back()->isSwing = true;
    return tween;
}
/// Ten swings to both sides, dying away.
float dying(float share) { return std::sin(share * 31.41592654f) * (1 - share); }
}  // namespace

// Draws a new offset for each frame, so it jitters; `punch` and its kin follow a fixed wave
// instead.
Tween shake(Ref<Object> what, Vec2 strength, float seconds) {
    return swing<Vec2>(what, seconds, &Object::Sway::place, [=](float share) {
        return Vec2{randomFloat(-1, 1), randomFloat(-1, 1)} * strength * (1 - share);
    });
}
Tween shakeTurn(Ref<Object> what, float degrees, float seconds) {
    return swing<float>(what, seconds, &Object::Sway::turn,
                        [=](float share) { return randomFloat(-degrees, degrees) * (1 - share); });
}
Tween punch(Ref<Object> what, Vec2 by, float seconds) {
    return swing<Vec2>(what, seconds, &Object::Sway::place, [=](float share) { return by * dying(share); });
}
Tween punchScale(Ref<Object> what, Vec2 by, float seconds) {
    return swing<Vec2>(what, seconds, &Object::Sway::scale, [=](float share) { return by * dying(share); });
}
Tween punchTurn(Ref<Object> what, float degrees, float seconds) {
    return swing<float>(what, seconds, &Object::Sway::turn, [=](float share) { return degrees * dying(share); });
}

void stopAll(Ref<Object> what) {
    for (auto& tween : tweens)
        if (tween->target == what) tween->cutShort();
}
void finishAll(Ref<Object> what) {
    // Goes by index up to a count taken beforehand, since finishing runs callbacks that may add
    // tweens; those are left running.
    for (size_t i = 0, count = tweens.size(); i < count; i++)
        if (tweens[i]->target == what) Tween(tweens[i]).finish();
}
void stopEverything() {
    for (auto& tween : tweens) tween->cutShort();
}
bool isAnyRunning(Ref<Object> what) {
    // Tweens that are delayed or paused count as well.
    for (auto& tween : tweens)
        if (tween->isAlive() && tween->target == what) return true;
    return false;
}
bool isOnItsWay(Ref<Object> what) {
    // Counts only changes of place whose delay is over and whose rounds are limited; an endless
    // hovering or a shake does not count.
    return std::ranges::any_of(tweens, [&](auto& tween) {
        return tween->isAlive() && tween->target == what && tween->changes.second == Changes::place && tween->delay == 0 &&
               tween->rounds;
    });
}

}  // namespace motion
