#include "engine/interface/scroll_view.h"

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/blocker.h"
#include "engine/touch.h"

namespace {
constexpr float gliding = 4;        ///< the share of its speed that a glide loses in a second, were it to lose it evenly
constexpr float clicking = 8;       ///< the same with panels, which fall into place
constexpr float fast = 4;           ///< a touch only stops what is faster than this
constexpr float steadiness = 0.6f;  ///< how much of the finger's speed comes from its earlier frames
constexpr float still = 0.005f;
constexpr float centred = 0.1f;  ///< a panel so near its place rests for the eye, also if it is pushed on at once

size_t shownBelow(const Object& content) {
    return std::ranges::count_if(content.children(), [](Object* one) { return one->isShown(); });
}
}  // namespace

float ScrollView::place() const { return way == Way::sideways ? content->localPosition().x : content->localPosition().y; }

void ScrollView::setPlace(float to) {
    Vec2 at = content->localPosition();
    (way == Way::sideways ? at.x : at.y) = to;
    content->setLocalPosition(at);
}

/// Behind everything it holds lies a ground that the finger can take hold of.
void ScrollView::created() {
    auto object = this->object().child("Ground");  // a copy has it already
    if (!object) {
        object = createObject("Ground", this);
        object->setLocalPosition({});
        object->setIndex(0);
        object->add<Blocker>();
    }
    ground = object->get<Box>() ? object->get<Box>() : object->add<Box>();
}

void ScrollView::started() {
    if (!hasPanels || !content || going.isRunning() || !row().count()) return;
    restingPanel = row().middle();
    setPlace(row().placeFor(restingPanel));
}

void ScrollView::disabled() {
    held = false;
    nearFinger = -1;
    if (going.isRunning()) going.finish();
    speed = 0;
}

/// A row gives what is new its place only in the next frame, so that is when it is measured again.
void ScrollView::lateFrame() {
    if (isEndless || !content || *ground->size != window) return;  // from its first frame on
    bool hasChanged = shownBelow(*content) != measuredCount || window != measuredWindow;
    if (!hasChanged && !wasChanged) return;
    wasChanged = hasChanged;
    measure();
}

/// What is new begins where it can rest, and does so again on a screen that is folded before anybody has pushed it on.
void ScrollView::measure() {
    constexpr float near = 0.1f;
    bool isNew = measuredCount == 0;
    bool showsBeginning = !isNew && window != measuredWindow && std::abs(place() - restNear(0)) < near;
    measuredCount = shownBelow(*content);
    measuredWindow = window;
    Rect box;
    auto add = [&](const Rect& one) {
        if (one != Rect{}) box = box == Rect{} ? one : box.with(one);
    };
    for (auto& one : content->allBelow<Visual>()) {
        auto group = one->object().getAbove<Group>();
        bool isCutOff = group && group != Ref<Group>(this) && group->window != Vec2{};  // seen through a window of its own
        if (!isCutOff) add(one->bounds());
    }
    for (auto& one : content->allBelow<Collider>()) add(one->bounds());
    if (box == Rect{}) return;
    box = object().world().inverse().around(box);
    if (way == Way::sideways && box.size().x < window.x - 2 * margin)
        ends.first = ends.last = place() - box.middle().x;
    else if (way == Way::sideways) {
        ends.first = place() - window.x / 2 + margin - box.min.x;
        ends.last = place() + window.x / 2 - margin - box.max.x;
    } else {
        ends.first = place() + window.y / 2 - margin - box.max.y;
        ends.last = std::max(ends.first, place() - window.y / 2 + margin - box.min.y);
    }
    if (isNew || showsBeginning) setPlace(restNear(isNew ? place() : 0));
}

float ScrollView::restNear(float place) const {
    if (hasPanels) return row().placeFor(row().middleAt(place), place);
    if (step > 0) place = std::round(place / step) * step;
    return within(place);
}

float ScrollView::within(float place) const {
    return isEndless ? place : std::clamp(place, std::min(ends.first, ends.last), std::max(ends.first, ends.last));
}

/// So that nobody feels how far a tap may slide.
bool ScrollView::givesWay() {
    auto finger = std::ranges::find(fingers(), nearFinger, &Finger::id);
    if (isLocked || finger == fingers().end() || finger->isGone || !finger->hasStayed) {
        nearFinger = -1;
        return false;
    }
    float now = along(finger->pushing());
    if (now != nearPlace) setPlace(within(place() + now - std::exchange(nearPlace, now)));
    return true;
}

/// It glides so that it loses its speed just where it has to rest.
void ScrollView::frame() {
    if (isAsWideAsView) window.x = viewWidth();
    if (*ground->size != window) ground->size = window;
    if (isLocked) held = false;
    if (!content || givesWay() || held || going.isRunning() || (!isEndless && !measuredCount)) return;
    const float fading = hasPanels ? clicking : gliding;
    float now = place(), way = restNear(now + speed / fading) - now;
    if (way == 0) {
        speed = 0;
        return rest();
    }
    float moved = std::abs(way) < still ? way : way * (1 - std::exp(-fading * frameLength));
    if (now + moved == now) moved = way;  // far from 0 the smallest steps are lost, and it would never rest
    setPlace(now + moved);
    speed = (way - moved) * fading;
    if (std::abs(way) < centred) rest();
}

void ScrollView::goOn(int panels, float seconds) {
    float from = going.isRunning() ? aim : restNear(place());
    int count = row().count(), panel = row().middleAt(from);
    float to = from;
    for (int i = 0; i < std::abs(panels); i++) {
        int next = (panel + (panels > 0 ? 1 : count - 1)) % count;
        float half = (row().width(panel) + row().width(next)) / 2 + row().spacing;
        to += (panels > 0) == (way == Way::upright) ? half : -half;
        panel = next;
    }
    scrollTo(to, seconds);
}

void ScrollView::goTo(int panel, float seconds) { scrollTo(row().placeFor(panel), seconds); }

void ScrollView::scrollTo(float place, float seconds) {
    if (!isEndless) measure();
    held = false;
    speed = 0;
    aim = restNear(place);
    going.stop();
    Vec2 to = content->localPosition();
    (way == Way::sideways ? to.x : to.y) = aim;
    going = moveLocal(content, to, seconds).inRealTime().then([this] { rest(); });
}

void ScrollView::scrollTo(Ref<Object> thing, float seconds) {
    Vec2 at = object().world().inverse()(thing->position());
    scrollTo(place() - (way == Way::sideways ? at.x : at.y), seconds);
}

void ScrollView::roll(Vec2 screen, Vec2 notches) {
    auto under = mainCamera() ? touchableAt(mainCamera()->toWorld(screen)) : nullptr;
    auto view = under ? under->getAbove<ScrollView>() : nullptr;
    if (!view || (isWorldLocked() && view->object().wholeGroup() != "UI")) return;
    view->rollOn(view->way == Way::sideways && notches.x != 0 ? notches.x : -notches.y);
}

void ScrollView::rollOn(float notches) {
    constexpr float usual = 1.5f;  // units
    if (isLocked || held) return;
    rolled += notches;
    float now = hasPanels || step > 0 ? std::trunc(rolled) : rolled;
    rolled -= now;
    if (hasPanels) return now == 0 ? void() : goOn(static_cast<int>(now));
    going.stop();
    speed += now * (step > 0 ? step : usual) * gliding * (way == Way::upright ? 1.f : -1.f);
}

void ScrollView::rest() {
    if (!hasPanels) return;
    if (int before = std::exchange(restingPanel, row().middle()); before != restingPanel) onRest(restingPanel, before);
}

float ScrollView::along(Vec2 screen) const {
    Vec2 at = object().world().inverse()(mainCamera()->toWorld(screen));
    return way == Way::sideways ? at.x : at.y;
}

/// What is caught goes with the finger at once, and what is pushed along once that is no tap.
float ScrollView::fingerPlace() const {
    const Finger& finger = touchingFinger();
    return along(isCaught ? finger.screen : finger.pushing());
}

bool ScrollView::takesTouch() {
    if (isLocked) return false;
    const Finger& finger = touchingFinger();
    if (finger.isNew) {
        wasSent = going.isRunning();
        bool wasFast = std::abs(speed) > fast || wasSent;
        speed = 0;
        going.stop();
        nearFinger = finger.id;
        nearPlace = along(finger.start);
        return wasFast;
    }
    Vec2 moved = finger.screen - finger.start;
    if (way == Way::upright) std::swap(moved.x, moved.y);
    return std::abs(moved.x) > std::abs(moved.y) * (isTray ? 2 : 1);
}

void ScrollView::pressed() {
    if (!isEndless) measure();
    held = true;
    speed = 0;
    isCaught = touchingFinger().isNew;
    grip = place() - (touchingFinger().id == nearFinger ? nearPlace : along(touchingFinger().start));
    nearFinger = -1;
    heldFrom = place();
}

/// A page as wide as the view is turned by a slow short push, too, and not only once half of it is gone.
void ScrollView::turnPage() {
    constexpr float meant = 0.12f;  // of a step
    float from = restNear(heldFrom), pushed = place() - heldFrom;
    bool isTakenBack = speed * pushed < 0 && std::abs(speed) > fast;
    if (isTakenBack || std::abs(pushed) < meant * step || restNear(place() + speed / gliding) != from) return;
    speed = (restNear(from + std::copysign(step, pushed)) - place()) * gliding;
}

void ScrollView::released() {
    // A flick can begin and end within a frame.
    if (!isTouchLost() && fingerPlace() + grip != place()) dragged();
    held = false;
    if (step > 0) turnPage();
    if (std::exchange(wasSent, false) && touchingFinger().hasStayed)
        scrollTo(aim, 0.2f);  // a second tap keeps nothing from its way
}

void ScrollView::dragged() {
    if (!held) return;
    float before = place(), wanted = fingerPlace() + grip;
    float inside = within(wanted);
    setPlace(inside + (wanted - inside) / 3);  // beyond its ends it only gives way a little
    speed = mix((place() - before) / frameLength, speed, steadiness);
}

void PanelTap::tapped() {
    auto view = object().getAbove<ScrollView>();
    if (view->isLocked) return;
    int own = object().index() % object().getAbove<EndlessRow>()->count();
    if (own == view->panel())
        view->goOn();
    else
        view->goTo(own);
}
