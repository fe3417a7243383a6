/*
 * Lets wagons follow the car along the very way it took, and lets stranded riders join them.
 * Caravan keeps that way as a queue of steps with the newest in front; each late frame it adds to
 * the queue, measures along it from the car to find a place for each wagon, and then corrects the
 * gaps from front to back. Stranded floats ahead of the car until a lifted car comes close enough,
 * then couples a new wagon to the Caravan and moves its rider there.
 */
#include "games/vehicles/car_dash/caravan.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/visual.h"
#include "games/vehicles/car_dash/car_dash.h"
#include "games/vehicles/car_dash/road_side.h"

namespace car_dash {

// ---- The wagons

constexpr float first = 4, apart = 2.95f;  ///< from the car to the first one, and from each to the next

void Caravan::couple(Ref<Object> wagon) {
    wagons.push_back(wagon);
    if (way.empty()) beginWay();
}

/// In the ring the car is on its way, too.
Caravan::Step Caravan::now() const {
    // Steps made while the car is carried are not marked as in the air, so comeDown() leaves them
    // where they are.
    auto car = get<Car>();
    return {position(), object().turn(), !car->isCarGrounded && !car->isCarried};
}

/// Wherever the car was in the air, the wagons roll along below.
void Caravan::comeDown() {
    constexpr float highest = 14;
    for (auto& step : way) {
        if (!step.isInAir) continue;
        step.isInAir = false;
        // The ray starts 0.4 above the step, so that ground right at the step is still hit.
        // Triggers and the car itself are passed over. If nothing is found within 14, the step
        // keeps its place and is not tried again.
        for (auto& hit : castRay(step.place + Vec2{0, 0.4f}, {0, -1}, highest)) {
            if (hit.collider->isTrigger || hit.collider->object().getAbove<Car>()) continue;
            step.place = hit.point;
            // Level ground has a normal of 90 degrees and gives a turn of 0. A normal of 110 gives
            // 20, and one of 150 would give 60 but is held at 40.
            step.turn = std::clamp(std::remainder(hit.normal.angle() - 90, 360.f), -40.f, 40.f);
            break;
        }
    }
}

/// As if it had always come along a level road.
void Caravan::beginWay() {
    constexpr float apart = 0.5f;
    constexpr int steps = 50;
    way.clear();
    for (int i = 0; i < steps; i++) way.push_back({position() - Vec2{apart * static_cast<float>(i), 0}, 0});
}

// Driving back takes steps away instead of adding some. With steps at 10 and 9.8 and the car back
// at 9.9, the car is nearer to the second step than the first one is, so the first is dropped. A
// jump of more than 4 counts as being put elsewhere, and the way begins anew.
void Caravan::remember() {
    constexpr float apart = 0.15f, thrown = 4;
    constexpr size_t most = 300;
    if (way.empty() || distance(position(), way.front().place) > thrown) beginWay();
    while (way.size() > 2 && distance(position(), way[1].place) < distance(way[0].place, way[1].place)) way.pop_front();
    if (distance(position(), way.front().place) > apart) way.push_front(now());
    if (way.size() > most) way.pop_back();
    if (get<Car>()->isCarGrounded && std::ranges::any_of(way, &Step::isInAir)) comeDown();
}

/// None stays behind, and the bar between them is seen.
void Caravan::join(Ref<Object> wagon, Ref<Object> ahead) const {
    constexpr float slack = 0.4f;
    constexpr Vec2 carsHitch{-1.9f, 0.6f}, rear{-1.9f, 0.7f}, front{1.9f, 0.7f};
    bool isFirst = ahead == &object();
    Vec2 between = wagon->position() - ahead->position();
    float length = isFirst ? first : apart, longest = length + slack;
    auto holds = [&](auto& ring) { return distance(ring->position(), wagon->position()) < ring->radius + 1; };
    if (std::ranges::none_of(findAll<RollerCoaster>(), holds)) {  // never above the one ahead, when that was lifted and put down
        // Keeps the wagon to the left of what it follows, by at least 3 behind the car and about
        // 2.2 behind a wagon. Within a ring this would tear it off its round.
        between.x = std::min(between.x, -length * 0.75f);
        wagon->setPosition(ahead->position() + between);
    }
    if (between.length() > longest) wagon->setPosition(ahead->position() + between.direction() * longest);
    Vec2 hitch = ahead->world()(isFirst ? carsHitch : rear);
    // The bar is drawn in the wagon's own coordinates, so the hitch of the one ahead is brought
    // over from the world.
    wagon->getBelow<LineDrawing>()->points = {front, wagon->world().inverse()(hitch)};
}

void Caravan::lateFrame() {
    constexpr float smooth = 0.4f;
    remember();
    float along = 0;
    // Measuring begins at the car itself, since the newest step may lie up to 0.15 behind it.
    Step before = now();
    size_t next = 0;
    for (auto& step : way) {
        float length = distance(before.place, step.place);
        while (next < wagons.size() && along + length >= first + apart * static_cast<float>(next)) {
            // With 3.9 measured so far and a step 0.3 long, the first wagon, due at 4, stands a
            // third of the way along that step.
            float share = length > 0 ? (first + apart * static_cast<float>(next) - along) / length : 0;
            auto& wagon = wagons[next];
            wagon->setPosition(mix(wagon->position(), mix(before.place, step.place, share), smooth));
            wagon->setTurn(wagon->turn() + std::remainder(step.turn - wagon->turn(), 360.f) * smooth);
            next++;
        }
        along += length;
        before = step;
    }
    // The way was too short for these, so they line up to the left of its end.
    for (; next < wagons.size(); next++)
        wagons[next]->setPosition(before.place - Vec2{first + apart * static_cast<float>(next) - along, 0});
    // From front to back, because each wagon is set by the corrected place of the one ahead.
    for (size_t i = 0; i < wagons.size(); i++) join(wagons[i], i == 0 ? Ref<Object>(&object()) : wagons[i - 1]);
}

// ---- Who wants to come along

void Stranded::frame() {
    constexpr float reach = 2.2f, patience = 4;
    auto& car = *DrivingControls::instance->carController;
    if (isSaved) return;
    bool isLeft = car.position().x > position().x + 1 || DrivingControls::instance->ringAtCar();
    // It stays put while the child drags the car, so that it can be reached, unless the car has
    // passed it or is at a ring without being lifted.
    if (!car.isCarDragging || (isLeft && !car.isLifted)) hover();
    if ((sinceCall += frameLength) > patience) {
        sinceCall = 0;
        play(calls);
        punchTurn(this, 14, 0.8f);
    }
    constexpr Vec2 roof{0, 2}, belly{0, 1};
    if (!car.isLifted || distance(car.position() + roof, position() + belly) > reach) return;
    // Set before the routine starts, or the next frame would start a second one.
    isSaved = true;
    run(climbAboard(car.get<Caravan>()));
}

/// Nobody has fetched it.
void Stranded::flyOff() {
    isSaved = true;
    moveBy(this, {2, 11}, 2.5f).ease(Ease::quadIn);
}

/// Ahead of the car and just below the upper edge, whatever the road does, but not within a ring.
void Stranded::hover() {
    constexpr float ahead = 3.4f, belowEdge = 4.6f, smooth = 0.06f;
    auto camera = mainCamera();
    auto& controls = *DrivingControls::instance;
    Vec2 home{controls.carController->position().x + ahead, camera->view().max.y - belowEdge};
    if (auto ring = controls.ringAtCar()) home.x = std::max(home.x, ring->position().x + ring->radius + 2 * ahead);
    setPosition(mix(position(), home, smooth));
}

Routine Stranded::climbAboard(Ref<Caravan> caravan) {
    constexpr float leaping = 0.6f, high = 1.6f;
    auto& game = *SceneManagerCarDash::instance;
    auto wagon = copyAt(game.wagon, position());
    caravan->couple(wagon);
    copyAt(objectTemplate("core/effects/puff"), wagon->position());
    auto seat = wagon->child("Seat");
    // The rider changes parents before the balloons fly off, or it would go with them. Its local
    // position below is then measured from the seat.
    rider->setParent(seat);
    moveToLayer(rider, Layer("Character"));
    auto animator = rider->getBelow<Animator>();
    animator->play("drive_happy");
    ::play(game.giftSound, {.overlaps = true});
    game.saved();
    moveBy(this, {1.5f, 9}, 2).ease(Ease::quadIn);  // the balloons are free
    Vec2 from = rider->localPosition();
    scaleTo(rider, {-0.95f, 0.95f}, leaping);
    co_await number(0, 1, leaping, [this, from](float share) {
        rider->setLocalPosition(mix(from, {}, share) + Vec2{0, 4 * high * share * (1 - share)});
    });
    copyAt(objectTemplate("core/effects/hearts"), rider->position() + Vec2{0, 2});
    // Together with the leap this makes 2.1 seconds, just longer than the balloons' flight of 2.
    co_await seconds(1.5f);
    destroy();
}

}  // namespace car_dash
