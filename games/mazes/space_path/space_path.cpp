#include "games/mazes/space_path/space_path.h"

#include "core/drag/beside_buttons.h"
#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace space_path {

namespace {

constexpr int behindAll = -1000;                      ///< in the draw list
constexpr float farthest = 4.8f, besideEarth = 4.2f;  ///< from the middle, and what lies beyond it on a long phone
constexpr float mostStretched = 1.4f;
constexpr float halfBall = 0.9f;   ///< what can bump into things
constexpr float seenBall = 1.35f;  ///< half of all that is seen of it

}  // namespace

// ---- The astronaut

void Astronaut::started() {
    startPlace = position();
    fullSize = object().localScale();
    collider = get<Collider>();
}

void Astronaut::pressed() {
    auto& space = *SpacePathGame::instance;
    if (!space.isReady) return;
    isDown = true;
    Drag::onHeld(this);
    space.drawingHand->leave();
    dragged();
}

void Astronaut::dragged() {
    if (isDown) SpacePathGame::instance->drawTo(touchingFinger().position(), this, 0.1f);
}

void Astronaut::released() {
    if (!std::exchange(isDown, false) || !SpacePathGame::instance) return;
    auto& space = *SpacePathGame::instance;
    if (!isTouchLost()) return space.fly();
    space.removeLine();
    space.awaitFinger();
}

void Astronaut::contactBegan(Collider& other) {
    auto& space = *SpacePathGame::instance;
    Ref<Object> met = &other.object();
    if (other.isTrigger) {
        if (met->get<StarBlink>()) collect(met);
        return;
    }
    if (space.isReady || met->wholeGroup() == "UI") return;
    space.endFlight();
    motion::stopAll(this);
    motion::stopAll(&mainCamera()->object());  // only after the last thing it meets the child can draw again
    met->get<Animator>()->play("tap");
    if (met->getBelow<BlackHole>())
        run(fallThrough(met));
    else if (met == space.earth())
        landOn(met);
    else
        bumpInto(other);
}

/// What it touched while it waited has its say as soon as it would fly through.
void Astronaut::contactStays(Collider& other) {
    constexpr float deep = 1;
    if (SpacePathGame::instance->drawn && distance(position(), other.position()) < deep) contactBegan(other);
}

void Astronaut::collect(Ref<Object> star) {
    auto& space = *SpacePathGame::instance;
    play(space.starSound, {.overlaps = true});
    copyAt(space.trail, star->position(), star);
    star->get<Collider>()->setOn(false);
    space.starsCaught++;
    move(star, space.starPlace->position(), 0.5f).then([this, star] {
        SpacePathGame::instance->starText->text = GameManager::instance->getLocalizedNumber(++starsOnBoard);
        punchScale(SpacePathGame::instance->starPlace, {0.3f, 0.3f}, 0.4f);
        star->destroy();
    });
}

/// In it goes, turning, and out again where it came from.
Routine Astronaut::fallThrough(Ref<Object> blackHole) {
    play(SpacePathGame::instance->holeSound);
    pilot->play("scared");
    collider->setOn(false);
    co_await move(this, blackHole->position(), 0.2f).ease(Ease::linear);
    scaleTo(this, 0, 1);
    co_await turnBy(this, 1080, 1);
    setPosition(startPlace);
    object().setTurn(0);
    scaleTo(this, fullSize, 1);
    co_await turnBy(this, 1080, 1);
    collider->setOn(true);
    SpacePathGame::instance->awaitFinger();
}

void Astronaut::landOn(Ref<Object> earth) {
    auto& space = *SpacePathGame::instance;
    play(space.landingSound);
    Drag::onAccepted(this);
    space.starPlace->hide();
    collider->setOn(false);  // no meteor can hit it any more
    scaleTo(this, object().localScale() / 3, 1).ease(Ease::linear);
    move(this, earth->position(), 1).ease(Ease::linear);
    space.after(1, &SpacePathGame::land);
}

/// It bounces off a little, so that the next flight can bump into the same thing.
void Astronaut::bumpInto(const Collider& obstacle) {
    play(SpacePathGame::instance->bumpSound);
    Drag::onRefused(this);
    pilot->play("hit");
    spin();
    moveBy(this, (position() - obstacle.position()).direction() * 0.5f, 0.2f);
    punch(mainCamera(), {0.5f, 0.5f}, 0.5f).then([] { SpacePathGame::instance->awaitFinger(); });
}

// ---- The flight

int& SpacePathGame::savedLevel() { return GameManager::instance->gameData.currentLevelIndex; }

void SpacePathGame::started() {
    beginGame();
    chooseLevel(levels.size());
    sky = copy(skies.at(levelId % skies.size()));
    shiftOrder(sky, behindAll);
    level = copy(levels[levelId]);
    useWidth();
    onNewShape.listen(this, [this] {
        useWidth();
        if (!isReady || astronaut->isDown) return;
        drawingHand->leave();
        awaitFinger();
    });
    drawingHand->way = [this] { return wayHome(); };
    if (levelId == 0)
        drawingHand->showAt(astronaut);
    else
        awaitFinger();
}

void SpacePathGame::awaitFinger() {
    astronaut->get<Circle>()->radius = 0.9f;  // all that is seen of it
    isReady = true;
    comeIntoReach();
    if (!drawingHand->object().isShown()) drawingHand->waitAt(astronaut);
}

/// Past everything that one could bump into, and not half out of the view. Away from a meteor that has come upon who waits there,
/// any way is free.
std::vector<Vec2> SpacePathGame::wayHome() const {
    Rect view = mainCamera()->view();
    Vec2 start = astronaut->position();
    auto isInTheWay = [&](const Collider& one, Vec2 place) {
        return !one.isTrigger && one.objectPointer() != earth().get() && one.objectPointer() != astronaut->objectPointer() &&
               one.object().wholeGroup() != "UI" && distance(place, one.position()) <= distance(start, one.position());
    };
    return wayThrough(start, earth()->position(), [&](Vec2 place, float room) {
        Rect seen = Rect::around(view.middle(), view.size() - Vec2{2, 2} * (halfBall + room));
        return seen.holds(place) && std::ranges::none_of(collidersInCircle(place, halfBall + room),
                                                         [&](auto& one) { return isInTheWay(*one, place); });
    });
}

/// On a long phone the way is longer.
void SpacePathGame::useWidth() {
    float now = std::clamp((mainCamera()->view().size().x / 2 - besideEarth) / farthest, 1.f, mostStretched);
    Vec2 longer{now / std::exchange(stretch, now), 1};
    auto place = [longer](Ref<Object> thing) { thing->setLocalPosition(thing->localPosition() * longer); };
    place(earth());
    for (Object* thing : level->child(1)->children()) place(thing);
    place(astronaut);
    astronaut->startPlace = astronaut->startPlace * longer;
}

void SpacePathGame::fly() {
    bool isMereTap = touchingFinger().hasStayed;
    isReady = false;
    astronaut->get<Circle>()->radius = 0.6f;  // what can bump into things
    motion::stopAll(astronaut);
    astronaut->spin();
    astronaut->pilot->play("fly");
    play(flightSound, {.loops = true});
    walk(astronaut).then([this, isMereTap] {
        endFlight();
        if (isMereTap) drawingHand->showAt(astronaut);
        awaitFinger();
    });
}

/// From behind a button, or from an edge that hides a part of the ball.
void SpacePathGame::comeIntoReach() {
    Vec2 way = wayFromButtons(*astronaut->collider);
    if (way == Vec2{}) {
        Rect view = mainCamera()->view();
        Vec2 place = astronaut->position();
        way = Rect::around(view.middle(), view.size() - Vec2{2, 2} * seenBall).nearest(place) - place;
    }
    if (way == Vec2{}) return;
    moveBy(astronaut, way, 0.2f);
    drawingHand->leave();  // it would show the way from where the ball was
}

void SpacePathGame::endFlight() {
    astronaut->pilot->play("idle");
    hush(flightSound);
    removeLine();
}

// ---- The end of a level

/// The earth comes close, and its people come to who has landed.
void SpacePathGame::land() {
    constexpr float approach = 0.7f;
    Vec2 place = endPanel->position();
    auto landing = landings.at(levelId % landings.size());
    landing->show();
    bool isLast = isLastLevel();
    endPanel->show();
    endPanel->setPosition(earth()->position());
    endPanel->setLocalScale(0.1f);
    move(endPanel, place, approach);
    scaleTo(endPanel, 1, approach);
    after(approach, [=, this] {
        if (isLast) inviteAll(landing);
        JoinsIn::call();
    });
    run(countStars());
    level->hide();
    sky->child("People")->hide();
    astronaut->object().hide();
}

/// At the end those from the other landings come, too, and stand in a half circle before her.
void SpacePathGame::inviteAll(Ref<Object> party) {
    constexpr Vec2 places[] = {{-5.05f, -4.7f}, {-2.8f, -4.8f}, {2.7f, -4.8f}, {5.3f, -4.7f}};
    constexpr float outside = 14;
    size_t next = 0;
    for (auto& other : landings) {
        if (other == party) continue;
        for (auto& guest : other->allBelow<JoinsIn>(true)) {
            if (next == std::size(places)) return;
            guest->object().setParent(party, false);
            guest->object().setLocalPosition({next % 2 ? outside : -outside, -3.4f});
            guest->place = places[next++];
            guest->front = 40;
            guest->size = 0.7f;
        }
    }
}

Routine SpacePathGame::countStars() {
    for (int i = 1; i <= starsCaught; i++) {
        co_await seconds(0.2f);
        scoreText->text = GameManager::instance->getLocalizedNumber(i);
        auto star = scoreStars->child(i - 1);
        star->setLocalPosition(turned({0, 3.4f}, ((starsCaught + 1) / 2.0f - i) * 28));
        star->show();
    }
    co_await showEnd(2.5f, buttonsSound);
}

}  // namespace space_path
