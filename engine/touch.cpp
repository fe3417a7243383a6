#include "engine/touch.h"

#include <deque>
#include <map>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/finger_holds.h"
#include "engine/interface/tappable.h"
#include "engine/tree.h"
#include "engine/visual.h"

namespace {

constexpr float wristHeight = screenHeight / 10;
// In frames, which go on while game time stands still.
constexpr uint64_t isNewFor = 30, staysNewFor = 24, isNewAtMost = 90, longestTap = 60, longestThought = 180;

struct Change {
    enum Kind { down, move, up } kind;
    int id;
    Vec2 screen;
};
std::deque<Change> changes;
int framesToCome = 1;  ///< that share them
std::vector<Finger> all;
std::vector<int> cameIn;  ///< left the edge in this frame

/// Where a finger keeps still, and since which frame.
struct Rest {
    Vec2 place;
    uint64_t since;
};
std::map<int, Rest> rests;

/// What a finger holds until it lifts.
struct Hold {
    int finger;
    Ref<Object> object;
    bool hasMoved = false;   ///< things above it were asked whether they take the finger
    bool isPushed = false;   ///< it has taken the finger from something else
    bool wasLocked = false;  ///< when the finger came
    uint64_t since = frameCount();
};
std::vector<Hold> holds;
std::vector<int> loosened;  ///< fingers that lie on what they have let go
std::vector<Ref<Object>> hoveredObjects;
Finger last;  ///< the pointer as it was when it lifted
int pointerId = -1;
std::vector<int> tapping;  ///< fingers that tap beside the pointer
bool isLost = false, eachHolds = false;
std::vector<int> wereOverInterface;          ///< before anybody has heard of this frame's presses and releases
uint64_t openedAt = 0, passedOverUntil = 0;  ///< the frame from which quick taps count again
const Finger* touching = nullptr;
Ref<Object> told;  ///< whose handlers are running

/// What closes with its scene is no news to the next one.
const bool beginsAnew = [] {
    game::at(game::Phase::closed, [] { passedOverUntil = 0; });
    return true;
}();

Finger* find(int id) {
    for (auto& finger : all)
        if (finger.id == id) return &finger;
    return nullptr;
}

/// Where hands lie that hold the glass; at the sides a centimetre.
bool isAtEdge(Vec2 screen) {
    float thumbWidth = tapReach() * 3;
    return screen.y < wristHeight || std::min(screen.x, screenWidth() - screen.x) < thumbWidth;
}

enum class Who { all, whoAlwaysAnswer, theOthers };

void tell(Object& object, void (Component::*handler)(), uint32_t flag, Who who = Who::all) {
    Ref<Object> target = &object, before = std::exchange(told, &object);
    for (size_t i = 0; target && i < target->allComponents().size(); i++) {
        Component& one = *target->allComponents()[i];
        if (!(one.typeInfo().handlers & flag) || !one.isOn() || (!isLost && one.isLeaving())) continue;
        if (who != Who::all && one.answersAlways() != (who == Who::whoAlwaysAnswer)) continue;
        guarded(&one, [&] { (one.*handler)(); });
    }
    told = before;
}

bool handles(const Object& object, uint32_t flag) {
    for (auto& one : object.allComponents())
        if (one->typeInfo().handlers & flag && one->isOn()) return true;
    return false;
}

/// It goes with the finger, which a thing that is only tapped does not.
bool isCarriedBy(const Component& one) {
    auto& type = one.typeInfo();
    return type.handlers & handlesDrag && one.isOn() && !type.is(Tappable::type());
}

bool isAtRest(const Finger& finger) { return frameCount() - rests[finger.id].since >= longestTap; }

/// A hand has come to lie on it. Who has taken up a thing may look for its place for a while, and what was carried somewhere is
/// meant to be there.
bool isOnlyLyingThere(const Finger& finger, const Hold& hold) {
    uint64_t since = frameCount() - hold.since;
    if (since < longestTap || !isAtRest(finger)) return false;
    if (hold.isPushed) return true;
    return std::ranges::all_of(hold.object->allComponents(), [&](auto& one) {
        if (!(one->typeInfo().handlers & handlesTouch) || !one->isOn()) return true;
        if (one->isToBeHeld()) return false;
        return !isCarriedBy(*one) || (finger.hasStayed && since >= longestThought);
    });
}

bool isLocked(const Object& object) { return object.wholeGroup() != "UI" && isWorldLocked(); }

void release(const Hold& hold, bool lost, Who who) {
    if (!hold.object) return;
    bool before = std::exchange(isLost, lost);
    tell(*hold.object, &Component::released, handlesTouch, who);
    isLost = before;
}

/// While the world is locked nobody in it gets a tap or a drop, but for those who always answer.
void release(const Hold& hold, bool lost) {
    bool isCut = !lost && !hold.wasLocked && hold.object && isLocked(*hold.object);
    release(hold, lost, isCut || hold.wasLocked ? Who::whoAlwaysAnswer : Who::all);
    if (isCut) release(hold, true, Who::theOthers);
}

void releaseThose(const std::function<bool(const Hold&)>& isOver, bool lost) {
    std::vector<Hold> ended;
    std::erase_if(holds, [&](Hold& hold) {
        if (!isOver(hold)) return false;
        ended.push_back(hold);
        return true;
    });
    for (auto& hold : ended) release(hold, lost);
}

void releaseAll(int finger, bool lost) {
    releaseThose([&](auto& hold) { return hold.finger == finger; }, lost);
}

/// Thumb and forefinger would pull at the same thing.
bool isPulledByOther(const Object& object, int finger) {
    return handles(object, handlesDrag) &&
           std::ranges::any_of(holds, [&](auto& hold) { return hold.finger != finger && hold.object == &object; });
}

/// Who has only laid a finger on a thing for a while leaves it to the next one that takes hold of it.
bool takeFromResting(const Object& object) {
    auto rests = [&](auto& hold) {
        Finger* finger = hold.object == &object ? find(hold.finger) : nullptr;
        return finger && finger->hasStayed && frameCount() - hold.since >= longestTap;
    };
    auto place = std::ranges::find_if(holds, rests);
    if (place == holds.end()) return false;
    Hold hold = *place;
    holds.erase(place);
    release(hold, true);
    return true;
}

/// What takes the finger away from an object; none if it keeps it.
Ref<Object> takerAbove(const Object& object) {
    for (auto above = object.parent(); above; above = above->parent())
        for (auto& one : above->allComponents()) {
            bool takes = false;
            if (one->isWorking()) guarded(one.get(), [&] { takes = one->takesTouch(); });
            if (takes) return above;
        }
    return nullptr;
}

bool isInterfaceUnder(const Finger& finger) { return !collidersAt(finger.position(), {.group = "UI"}).empty(); }

void press(const Finger& finger) {
    auto touched = touchableAt(finger.position());
    if (Finger* own = find(finger.id)) own->isForNobody = !touched && !isWorldLocked() && !isInterfaceUnder(finger);
    if (!touched) return;
    touched = whoIsMeant(touched, finger.position());
    auto taker = takerAbove(*touched);
    Ref<Object> object = taker ? taker : touched;
    if (isPulledByOther(*object, finger.id) && !takeFromResting(*object)) return;
    bool wasLocked = isLocked(*object);
    if (wasLocked && std::ranges::none_of(object->allComponents(), [](auto& one) { return one->answersAlways(); })) return;
    holds.push_back({.finger = finger.id,
                     .object = object,
                     .hasMoved = object == taker,
                     .isPushed = object == taker,
                     .wasLocked = wasLocked});
    tell(*object, &Component::pressed, handlesTouch, wasLocked ? Who::whoAlwaysAnswer : Who::all);
}

/// A finger that has left its place can be taken away, which turns a touch into a drag of something larger.
void passOn(const Finger& finger) {
    for (size_t i = 0; i < holds.size(); i++) {
        Hold hold = holds[i];
        if (hold.finger != finger.id || hold.hasMoved || !hold.object) continue;
        holds[i].hasMoved = true;
        auto taker = takerAbove(*hold.object);
        if (!taker || isPulledByOther(*taker, finger.id)) continue;
        holds[i].object = taker;
        holds[i].isPushed = true;
        release(hold, true);
        tell(*taker, &Component::pressed, handlesTouch);
    }
}

/// A thumb that holds the device does not keep what it lies on. If it moves on after all, it takes that up again.
void loosen(Finger finger) {
    auto isLoose = [&](auto& hold) {
        return hold.finger == finger.id && hold.object && handles(*hold.object, handlesDrag) &&
               frameCount() - hold.since >= longestThought && isOnlyLyingThere(finger, hold);
    };
    if (finger.holdsGlass && finger.hasStayed && std::ranges::any_of(holds, isLoose)) {
        loosened.push_back(finger.id);
        releaseAll(finger.id, true);
    } else if (!finger.hasStayed && std::erase(loosened, finger.id)) {
        finger.screen = finger.start;
        press(finger);
    }
}

/// A finger that rests trembles by a pixel or more. Within a third of a millimetre its place stays; beyond that it follows as if
/// drawn by a short string.
Vec2 drawnAlong(Vec2 place, Vec2 finger) {
    float way = distance(place, finger), slack = tapReach() / 10;
    return way <= slack ? place : mix(place, finger, 1 - slack / way);
}

/// Takes back a touch that waits to be felt. A finger that goes on tapping has not looked yet.
bool passOver(std::deque<Change>& waiting, int finger) {
    auto isDown = [&](auto& one) { return one.id == finger && one.kind == Change::down; };
    auto begin = std::ranges::find_if(waiting, isDown);
    if (begin == waiting.end()) return false;
    waiting.erase(std::remove_if(begin, waiting.end(), [&](auto& one) { return one.id == finger; }), waiting.end());
    passedOverUntil = std::max(passedOverUntil, std::min(frameCount() + staysNewFor, openedAt + isNewAtMost));
    return true;
}

/// What this frame hears of.
std::deque<Change> takeShare() {
    auto frames = static_cast<size_t>(framesToCome);
    auto end = changes.begin() + static_cast<long>((changes.size() + frames - 1) / frames);
    framesToCome = std::max(1, framesToCome - 1);
    std::deque<Change> share(changes.begin(), end);
    changes.erase(changes.begin(), end);
    return share;
}

/// One change for each finger and frame, so that everybody sees a short tap come and go. A finger that comes right after
/// the pointer has lifted waits for the next frame, too, and one that comes while quick taps are passed over until they count.
void takeEvents() {
    std::erase_if(all, [](Finger& finger) { return finger.isGone; });
    for (auto& finger : all) finger.isNew = false;
    cameIn.clear();
    std::vector<int> changed;
    auto mustWait = [&](const Change& change) {
        if (std::find(changed.begin(), changed.end(), change.id) != changed.end()) return true;
        if (change.kind == Change::down && areQuickTapsPassedOver()) return true;
        Finger* pointer = eachHolds ? nullptr : find(pointerId);
        return change.kind == Change::down && pointer && pointer->isGone;
    };
    std::deque<Change> later;
    for (auto& change : takeShare()) {
        if (change.kind == Change::up && areQuickTapsPassedOver() && passOver(later, change.id)) continue;
        if (mustWait(change)) {
            changed.push_back(change.id);
            later.push_back(change);
            continue;
        }
        Finger* finger = find(change.id);
        if (change.kind == Change::down) {
            if (finger) continue;
            all.push_back({.id = change.id,
                           .screen = change.screen,
                           .start = change.screen,
                           .isNew = true,
                           .holdsGlass = isAtEdge(change.screen)});
            rests[change.id] = {change.screen, frameCount()};
            std::erase(loosened, change.id);
            changed.push_back(change.id);
        } else if (finger) {
            finger->screen = drawnAlong(finger->screen, change.screen);
            if (distance(change.screen, finger->start) >= tapReach()) finger->hasStayed = false;
            if (distance(finger->screen, rests[change.id].place) >= tapReach() / 2)
                rests[change.id] = {change.screen, frameCount()};
            if (finger->holdsGlass && !finger->hasStayed && !isAtEdge(change.screen)) {
                finger->holdsGlass = false;
                cameIn.push_back(finger->id);
            }
            if (change.kind == Change::up) {
                finger->isGone = true;
                changed.push_back(change.id);
            }
        }
    }
    changes.insert(changes.begin(), later.begin(), later.end());
}

bool findsSomething(const Finger& finger) { return touchableAt(finger.position()) != nullptr; }

/// Of two that come at once the one counts that finds something, and not the one at the edge. One that has come to rest gives way
/// to the next, but who has something in his hand or has drawn a line up to there loses that to no finger that finds nothing.
bool givesWay(const Finger& now, const Finger& next) {
    if (now.isNew) {
        bool isFurtherIn = now.holdsGlass && !next.holdsGlass;
        return findsSomething(next) ? isFurtherIn || !findsSomething(now) : now.holdsGlass && !findsSomething(now);
    }
    bool holdsSomething = std::ranges::any_of(holds, [&](auto& hold) {
        return hold.finger == now.id && hold.object &&
               std::ranges::any_of(hold.object->allComponents(), [](auto& one) { return isCarriedBy(*one); });
    });
    bool hasDrawn = !now.hasStayed && !isAtEdge(now.start);
    return isResting(now) && (now.holdsGlass || !(holdsSomething || hasDrawn) || findsSomething(next));
}

/// The thing of the world that it is about to tap; none if that also follows a finger.
Ref<Object> tappedBy(const Finger& finger) {
    if (isResting(finger)) return nullptr;
    auto hold = std::ranges::find(holds, finger.id, &Hold::finger);
    auto object = finger.isNew ? touchableAt(finger.position()) : hold != holds.end() ? hold->object : nullptr;
    return object && object->wholeGroup() != "UI" && !handles(*object, handlesDrag) ? object : nullptr;
}

/// A tap that has hit nothing; one that goes on to draw is none.
bool hasMissed(const Finger& finger) {
    return finger.isForNobody && finger.hasStayed && !isResting(finger) &&
           std::ranges::find(holds, finger.id, &Hold::finger) == holds.end();
}

/// One finger presses and drags. As long as it only taps, others tap beside it, each a thing of its own.
void choosePointer() {
    for (auto& finger : all) {
        if (!finger.isNew) continue;
        Finger* now = find(pointerId);
        auto first = now ? tappedBy(*now) : nullptr, second = now ? tappedBy(finger) : nullptr;
        if (second && second != first && (first || hasMissed(*now))) {
            tapping.push_back(finger.id);
            continue;
        }
        if (now && !givesWay(*now, finger)) continue;
        if (now && !eachHolds) releaseAll(now->id, true);
        pointerId = finger.id;
    }
}

void hover() {
    std::vector<Ref<Object>> now;
    for (auto& finger : all) {
        if (finger.isGone || (!eachHolds && finger.id != pointerId)) continue;
        for (auto& collider : collidersAt(finger.position()))
            if (handles(collider->object(), handlesHover) && std::find(now.begin(), now.end(), &collider->object()) == now.end())
                now.push_back(&collider->object());
    }
    for (auto& one : std::exchange(hoveredObjects, now))
        if (one && std::find(now.begin(), now.end(), one) == now.end()) tell(*one, &Component::hoverEnded, handlesHover);
    for (auto& one : now)
        if (one) tell(*one, &Component::hovered, handlesHover);
}

}  // namespace

void steps::touches() {
    checkHolds();
    takeEvents();
    choosePointer();
    bool hasNews = std::ranges::any_of(all, [](auto& finger) { return finger.isNew || finger.isGone; });
    wereOverInterface.clear();
    for (auto& finger : all)
        if (hasNews && isInterfaceUnder(finger)) wereOverInterface.push_back(finger.id);
    for (size_t i = 0; i < all.size(); i++) {
        Finger finger = all[i];
        if (!eachHolds && finger.id != pointerId && std::ranges::find(tapping, finger.id) == tapping.end()) continue;
        touching = &finger;
        if (finger.isNew) press(finger);
        loosen(finger);
        if (!finger.hasStayed) passOn(finger);
        for (auto& hold : std::vector(holds))
            if (hold.finger == finger.id && hold.object && !finger.isNew && !finger.isGone)
                tell(*hold.object, &Component::dragged, handlesTouch,
                     hold.wasLocked || isLocked(*hold.object) ? Who::whoAlwaysAnswer : Who::all);
        if (finger.isGone) {
            releaseAll(finger.id, false);
            std::erase(tapping, finger.id);
        }
        touching = nullptr;
    }
    hover();
    if (Finger* finger = find(pointerId)) {
        last = *finger;
        if (finger->isGone) pointerId = -1;
    } else
        last.isNew = last.isGone = false;
}

void steps::shareTouches(int frames) { framesToCome = frames; }

void steps::checkHolds() {
    releaseThose([](auto& hold) { return !hold.object || !takesPart(*hold.object); }, true);
}

void steps::loseHoldsIn(const Scene& scene) {
    releaseThose([&](auto& hold) { return hold.object && &hold.object->scene() == &scene; }, true);
}

void steps::forgetTouches() {
    for (auto& hold : std::exchange(holds, {})) release(hold, true);
    for (auto& one : std::exchange(hoveredObjects, {}))
        if (one) tell(*one, &Component::hoverEnded, handlesHover);
    changes.clear();
    tapping.clear();
    framesToCome = 1;
    all.clear();
    pointerId = -1;
    last.isNew = last.isGone = false;
    wereOverInterface.clear();
}

void steps::endFingerHolds() { eachHolds = false; }

const std::vector<Finger>& fingers() { return all; }
std::vector<Finger> playingFingers() {
    std::vector<Finger> playing;
    for (auto& finger : all) {
        if (finger.holdsGlass) continue;
        playing.push_back(finger);
        playing.back().isNew |= std::ranges::find(cameIn, finger.id) != cameIn.end();
    }
    return playing;
}
const Finger& pointer() {
    Finger* finger = find(pointerId);
    return finger ? *finger : last;
}
bool isResting(const Finger& finger) {
    if (finger.holdsGlass) return true;
    if (finger.isNew || (!finger.hasStayed && !isAtRest(finger))) return false;
    return std::ranges::none_of(
        holds, [&](auto& hold) { return hold.finger == finger.id && hold.object && !isOnlyLyingThere(finger, hold); });
}
bool isPointerDown() { return find(pointerId) && !pointer().isGone; }
bool isPointerPressed() { return pointer().isNew; }
bool isPointerReleased() { return pointer().isGone; }
bool isTouchLost() { return isLost; }
void letEachFingerHold() { eachHolds = true; }
const Finger& touchingFinger() { return touching ? *touching : pointer(); }

Ref<Object> draggedObject() { return pointerId < 0 ? nullptr : draggedBy(pointer()); }
Ref<Object> draggedBy(const Finger& finger) {
    for (auto& hold : holds)
        if (hold.finger == finger.id && hold.object && handles(*hold.object, handlesDrag)) return hold.object;
    return nullptr;
}

void takeFromWrist(const Finger& finger) {
    Finger* now = find(pointerId);
    if (eachHolds || !now || now->id == finger.id || finger.holdsGlass) return;
    auto isOnButton = [&](auto& hold) {
        return hold.finger == now->id && hold.object && hold.object->wholeGroup() == "UI" &&
               hold.object->template get<Tappable>();
    };
    if (std::ranges::none_of(holds, isOnButton)) return;
    releaseAll(now->id, true);
    pointerId = finger.id;
}

void handTouchTo(Ref<Object> object) {
    const Finger& finger = touchingFinger();
    if (!find(finger.id) || finger.isGone || (object && isPulledByOther(*object, finger.id))) return;
    auto isHandedOn = [&](const Hold& hold) { return hold.finger == finger.id && (!told || hold.object == told); };
    auto place =
        std::ranges::find_if(holds, isHandedOn) - holds.begin();  // what lies in front is dragged before what lies behind
    std::erase_if(holds, isHandedOn);
    holds.insert(holds.begin() + place, {finger.id, object});
}

/// Whoever a finger on that picture means.
static Object* ownerOf(const Visual& seen) {
    Object* who = &seen.object();
    while (who && !handles(*who, handlesTouch)) who = who->parent().get();
    auto collider = who ? who->get<Collider>() : nullptr;
    return collider && collider->isWorking() ? who : nullptr;
}

/// Ears, hats and flags stick out of most colliders: there whoever is seen answers if nobody else does. Scenery behind all of
/// them changes nothing, so its pixels are not read.
static Object* paintedAt(Vec2 place) {
    Object* answers = nullptr;
    for (auto& one : visualsAt(place))
        if (Object* owner = ownerOf(*one); owner != answers && one->isPaintedAt(place)) answers = owner;
    return answers;
}

/// Also a button that is switched off covers the world.
Ref<Object> touchableAt(Vec2 place) {
    Ref<Object> inWorld;
    bool isCovered = false;
    for (auto& collider : collidersAt(place)) {
        Object& object = collider->object();
        bool answers = handles(object, handlesTouch), isInterface = object.wholeGroup() == "UI";
        if (answers && isInterface) return &object;
        if (answers && !inWorld) inWorld = &object;
        isCovered |= isInterface;
    }
    return isCovered ? nullptr : inWorld ? inWorld : paintedAt(place);
}

bool isPointerOverInterface() {
    const Finger& finger = touchingFinger();
    return std::ranges::find(wereOverInterface, finger.id) != wereOverInterface.end() || isInterfaceUnder(finger);
}

void passOverQuickTaps() {
    openedAt = frameCount();
    passedOverUntil = openedAt + isNewFor;
}
bool areQuickTapsPassedOver() { return frameCount() < passedOverUntil; }

std::function<bool()> isWorldLocked = [] { return false; };
Ref<Object> (*whoIsMeant)(const Ref<Object>&, Vec2) = [](auto& touched, Vec2) { return touched; };

float tapReach() {
    constexpr float slide = 3.2f, phone = 65, tablet = 150;  // millimetres; the glass is so high
    bool isPhone = screenWidth() > screenHeight * 1.7f;
    float height = input::glassHeight > 0 ? input::glassHeight : isPhone ? phone : tablet;
    return slide / std::clamp(height, phone, tablet) * screenHeight;
}

Vec2 Finger::pushing() const {
    float gone = distance(screen, start), reach = tapReach();
    return gone < reach       ? mix(start, screen, gone / reach / 2)
           : gone < reach * 2 ? mix(start, screen, 1.5f - reach / gone)
                              : screen;
}

Vec2 Finger::position() const {
    auto camera = mainCamera();
    return camera ? camera->toWorld(screen) : Vec2{screen.x - screenWidth() / 2, screen.y - screenHeight / 2} / 108;
}

void input::fingerDown(int id, Vec2 screen) { changes.push_back({Change::down, id, screen}); }
void input::fingerMoved(int id, Vec2 screen) { changes.push_back({Change::move, id, screen}); }
void input::fingerUp(int id) {
    Vec2 at;
    if (Finger* finger = find(id)) at = finger->screen;
    for (auto& change : changes)
        if (change.id == id) at = change.screen;
    changes.push_back({Change::up, id, at});
}
void input::allLost() { steps::forgetTouches(); }
