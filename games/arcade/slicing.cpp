#include "games/arcade/slicing.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/particles.h"
#include "engine/touch.h"

// ---- What is cut

void Sliceable::created() {
    if (kinds.empty()) return;
    kind = randomInt(0, static_cast<int>(kinds.size()));
    whole->get<Sprite>()->picture = kinds[kind].whole;
    face->picture = randomOf(faces);
    for (auto& half : halves) half->picture = kinds[kind].half;
}

void Sliceable::fly(Vec2 withSpeed, float withGravity) {
    speed = withSpeed;
    gravity = withGravity;
    age = randomFloat(0, 3);
}

void Sliceable::frame() {
    if (!isWhole) return;
    constexpr float gone = -7, tilt = 16;
    speed.y -= gravity * frameSeconds();
    setPosition(position() + speed * frameSeconds());
    age += frameSeconds();
    object().setTurn(tilt * std::sin(age * 3));
    if (speed.y < 0 && position().y < gone) destroy();
}

void Sliceable::beCut(Vec2 way) {
    if (!std::exchange(isWhole, false)) return;
    get<Collider>()->setOn(false);
    whole->hide();
    auto juice = copyAt(burst, position(), object().parent());
    auto splash = copyAt(stain, position(), object().parent());
    if (!isBomb) {
        for (auto& drops : juice->allBelow<Particles>()) drops->tints = {kinds[kind].juice};
        splash->get<Sprite>()->colour = kinds[kind].juice;
        // The cut runs as the blade went, but the faces stay upright enough to be read.
        float lean = std::remainder(way.angle() - 90, 180.f);
        object().setTurn(std::clamp(lean, -40.f, 40.f));
    }
    run(fallApart());
    onSliced(this);
}

/// The halves look at each other in surprise before they fall.
Routine Sliceable::fallApart() {
    for (size_t i = 0; i < halves.size(); i++) {
        float side = i == 0 ? -1 : 1;
        halves[i]->show();
        moveLocal(halves[i], {side * 0.4f, 0}, 0.15f).ease(Ease::backOut);
        turnTo(halves[i], object().turn() - side * 9, 0.15f);
    }
    co_await seconds(0.55f);
    moveLocal(this, object().localPosition() - Vec2{0, 13}, 1.2f).ease(Ease::quadIn);
    for (size_t i = 0; i < halves.size(); i++) {
        float side = i == 0 ? -1 : 1;
        moveLocal(halves[i], {side * randomFloat(1, 2), 0}, 1.2f).ease(Ease::linear);
        turnBy(halves[i], side * -200, 1.2f).ease(Ease::linear);
    }
    co_await seconds(1.2f);
    destroy();
}

// ---- Who throws

Ref<Sliceable> FruitThrower::throwFruit(Rect field, Ref<Object> holder) {
    constexpr float below = -6, edge = 1;
    auto& next = ++count % bombEvery == 0 ? bomb : fruit;
    float x = randomFloat(field.min.x + edge, field.max.x - edge), width = field.size().x;
    float inwards = x < field.middle().x ? 1 : -1, upwards = randomFloat(leastSpeed, mostSpeed);
    float time = 2 * upwards / gravity;
    float end = std::clamp(x + inwards * width / 4 * time, field.min.x + edge, field.max.x - edge);
    auto thrown = copyAt(next, {x, below}, holder)->get<Sliceable>();
    thrown->fly({(end - x) / time, upwards}, gravity);
    return thrown;
}

// ---- The blades

void Blades::begin(int finger, Vec2 place) {
    if (isPointerOverInterface()) return;
    blades.push_back({finger, place, isDrawnAt(place) ? copyAt(trail, place) : nullptr});
}

/// Of fingers that were lost when the app was put away.
void Blades::dropLost() {
    std::erase_if(blades, [](const Blade& blade) {
        bool isStillDown =
            std::ranges::any_of(fingers(), [&](auto& finger) { return finger.id == blade.finger && !finger.isNew; });
        if (!isStillDown && blade.trail) destroyTrail(blade.trail);
        return !isStillDown;
    });
}

void Blades::frame() {
    dropLost();
    bool isFirst = std::exchange(areNew, false);
    for (auto& finger : playingFingers()) {
        if (!isOn()) return;  // a cut can end the game, and all blades with it
        Vec2 place = finger.position();
        if (finger.isNew || isFirst) begin(finger.id, place);
        auto blade = std::ranges::find(blades, finger.id, &Blade::finger);
        if (blade == blades.end()) continue;
        if (blade->trail) {
            blade->trail->setPosition(place);
            constexpr float quick = 0.15f;
            if (distance(blade->last, place) > quick) play(swipeSound);
        }
        cutAlong(std::exchange(blade->last, place), place);
        if (!finger.isGone || !isOn()) continue;
        if (blade->trail) destroyTrail(blade->trail);
        blades.erase(blade);
    }
}

void Blades::cutAlong(Vec2 from, Vec2 to) {
    constexpr float least = 0.01f;  // a finger that rests is a blade, too
    Vec2 way = distance(from, to) > least ? to - from : Vec2{0, least};
    for (auto& hit : castRay(from, way.direction(), way.length())) {
        if (GameManager::instance->worldLock) return;  // what was cut before can end it all
        if (!hit.collider) continue;
        if (auto thing = hit.collider->get<Sliceable>(); thing && thing->isTouchable) thing->beCut(way);
    }
}

void Blades::disabled() {
    for (auto& blade : blades)
        if (blade.trail) destroyTrail(blade.trail);
    blades.clear();
}

void destroyTrail(Ref<Object> trail) {
    trail->get<Trail>()->after(1, [trail] { trail->destroy(); });
}
