/*
 * Carries a round from the mazes through the workshop to the ice. Leaving a maze puts four car
 * parts ahead of the stickers in `found` and stands a black copy of the car in the garage, where
 * Slot and StickersOnCar take what is dropped on them. The order of `cars`, shuffled once at the
 * start, ties it together: `built[i]` is the garage copy of `cars[i]`, and the ice scene dresses
 * its cars by the same index. On the ice, `field` has to be laid before the bumper cars are
 * placed, because they steer and clamp themselves by it.
 */
#include "games/mazes/bumpy_car/bumpy_car.h"

#include "core/drag/onlooker.h"
#include "core/motion/rolling.h"
#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/group.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"
#include "games/mazes/tile_maze/walker.h"

namespace bumpy_car {

namespace {
// Slots and parts hold these as a plain int. Code here sets a kind on built parts alone, so
// stickers depend on coming with the kind 0, which is `sticker`.
enum PartId { sticker, body, wheel, driver };
// Scale of the car in the garage and also of a part in the hand, so that a carried part has the
// size of its slot.
constexpr float builtSize = 1.25f;
constexpr Colour black{0.05f, 0.04f, 0.1f, 1};
constexpr Colour white{1, 1, 1, 1};
constexpr float underCar = 0.98f;  // the floor of a lift
}  // namespace

// ---- A car that is built

void StickersOnCar::makePlaces(const std::vector<Vec2>& places, const Ref<Object>& disc) {
    for (Vec2 place : places) {
        auto spot = copy(disc, &object());  // last, so in front of all that belongs to the car
        spot->setLocalPosition(place);
        spot->get<Sprite>()->colour = black;
        // Only the inner motif is kept. Its disc is reached as the parent of the motif, so the
        // template needs a child "Motif" directly below the disc.
        motifs.push_back(spot->child("Motif")->get<Sprite>());
    }
}

bool StickersOnCar::takes(const FoundThing& item) const {
    return item.kind == sticker && std::ranges::any_of(motifs, [](auto& one) { return !one->picture; });
}

// Needs a free place, which `takes` has checked; with none, `nearest` would stay null and be
// dereferenced.
void StickersOnCar::take(FoundThing& item) {
    Ref<Sprite> nearest;
    auto awayFrom = [&](const Ref<Sprite>& one) { return distance(one->position(), item.position()); };
    for (auto& one : motifs)
        if (!one->picture && (!nearest || awayFrom(one) < awayFrom(nearest))) nearest = one;
    nearest->picture = item.get<Sprite>()->picture;
    auto spot = nearest->object().parent();
    spot->get<Sprite>()->colour = white;
    // The place is read before the disc jumps to where the sticker was dropped. From there the
    // disc glides home, so the sticker seems to slide into place.
    Vec2 place = spot->position();
    spot->setPosition(item.position());
    move(spot, place, 0.2f);
    punchScale(spot, {0.3f, 0.3f}, 0.5f);
}

void StickersOnCar::finish() {
    for (auto& one : motifs) one->object().parent()->setShown(!!one->picture);
}

void StickersOnCar::wearSameAs(const StickersOnCar& other) {
    // Places are matched by index, so both cars must have had `makePlaces` called with the same
    // list.
    for (size_t i = 0; i < motifs.size(); i++) {
        motifs[i]->picture = other.motifs.at(i)->picture;
        motifs[i]->object().parent()->get<Sprite>()->colour = white;
    }
    finish();
}

void Slot::take(FoundThing&) {
    isFull = true;
    // With its collider off, a filled slot no longer covers the area in which the whole car takes
    // stickers.
    get<Collider>()->setOn(false);
    for (auto& one : sprites) one->colour = white;
    auto seen = sprites.front();
    if (kind != driver) return void(punchScale(seen, {0.2f, -0.2f}, 0.5f));
    Vec2 seat = seen->object().localPosition();
    // The driver appears 1.6 above his seat and falls into it. His seat was read before, as the
    // goal of the fall; the horn waits until he has landed.
    seen->object().setLocalPosition(seat + Vec2{0, 1.6f});
    moveLocal(seen, seat, 0.5f).ease(Ease::bounceOut).then([seen] {
        seen->get<Animator>()->play("drive_happy");
        play(BumpyCar::instance->horn, {.overlaps = true});
    });
}

// Half the travel, read from the first point of the drawn line. A line that starts at y = -3 gives
// 3, so the lift goes from -3 to 3 around its middle.
float Lift::way() const { return std::abs(get<LineDrawing>()->points.front().y); }

void Lift::started() {
    // From here on `platform` is this lift's own floor and no longer the template, so lifts that
    // share a template move apart from each other.
    platform = copy(platform, &object());
    platform->setLocalPosition({0, -way() - underCar});
}

void Lift::frame() {
    constexpr float speed = 8;
    auto car = BumpyCar::instance->character;
    // A car more than 1.2 to the side leaves the floor where it is, and so does the time before
    // there is a character.
    if (!car || std::abs(car->position().x - position().x) > 1.2f) return;
    // The car's height is limited to the travel before the floor is put 0.98 below it. With a
    // travel of 3, a car 5 above the middle gives 3 - 0.98 = 2.02.
    float goal = std::clamp(car->position().y - position().y, -way(), way()) - underCar;
    platform->setLocalPosition(towards(platform->localPosition(), {0, goal}, speed * frameSeconds()));
}

// ---- The mazes and what is built after them

void BumpyCar::started() {
    beginGame();
    // Must come before the first level and not again: level numbers, `cars` and `built` all rely
    // on this order.
    shuffle(cars);
    startLevel();
}

std::vector<Ref<Object>> BumpyCar::itemsOf(int level) {
    // A copy, so shuffling leaves the list in `cars` as it was.
    auto stickers = cars.at(level).stickers;
    shuffle(stickers);
    return stickers;
}

/// The first maze is driven with the car that is never built, each other one with the car that was built before it.
void BumpyCar::levelOpened() {
    // The first maze takes the last of the shuffled cars. With four cars and three levels that is
    // index 3, while levels 1 and 2 take index 0 and 1.
    auto car = copy((levelNumber == 0 ? cars.back() : cars[levelNumber - 1]).car, level->character->look);
    car->setLocalPosition({0, -0.95f});
    car->setLocalScale(0.52f);
    car->add<Group>()->order = 20;
    for (auto& rolling : car->allBelow<Rolling>(true)) rolling->setOn(true);
    level->character->animator = car->child("Driver")->get<Animator>();
}

void BumpyCar::mazeLeft() {
    packParts(cars[levelNumber]);
    standShadow(cars[levelNumber]);
}

/// Before the stickers. The driver comes last and drops into his seat.
void BumpyCar::packParts(const Car& car) {
    // Parts left from the previous car go with the old store.
    if (store) store->destroy();
    store = createObject("Store");
    store->setPosition({0, 100});  // nobody looks there
    auto pattern = copy(car.car, store);
    pattern->setLocalPosition({});
    std::vector<Ref<Object>> parts{
        makePart(body, {pattern->child("Back"), pattern->child("Body"), pattern->child("Front")}, {0, 0.9f}),
        makePart(wheel, {pattern->child("Wheel1")}, pattern->child("Wheel1")->localPosition()),
        makePart(wheel, {pattern->child("Wheel2")}, pattern->child("Wheel2")->localPosition()),
        makePart(driver, {pattern->child("Driver")}, pattern->child("Driver")->localPosition() + Vec2{0, 1.1f}),
    };
    // Inserted as one range, so they keep their order: body, two wheels, driver, and then the
    // stickers that were already there.
    found.insert(found.begin(), parts.begin(), parts.end());
    pattern->hide();
}

/// The whole car in black, until its parts and stickers come.
void BumpyCar::standShadow(const Car& car) {
    // Starts as a full copy of the car. Slots then blacken the sprites they are given and turn
    // them white again when the part comes, so a part itself is never attached to the car.
    auto made = copy(car.car, garage);
    made->setLocalPosition({});
    made->setLocalScale(builtSize);
    made->add<Group>()->order = 12;
    auto stickers = made->add<StickersOnCar>();
    auto addSlot = [&](int id, std::vector<Ref<Visual>> sprites, Vec2 middle, Vec2 size) {
        auto slot = createObject("Slot", made);
        slot->setLocalPosition(middle);
        slot->add<Box>()->size = size;
        auto place = slot->add<Slot>();
        place->kind = id;
        place->sprites = sprites;
        for (auto& one : sprites) one->colour = black;
    };
    auto look = [&](std::string_view name) -> Ref<Visual> { return made->child(name)->get<Visual>(); };
    addSlot(body, {look("Body"), look("Back"), look("Front")}, {0, 0.9f}, {4.6f, 1.5f});
    // Both wheel slots have the same kind, so either wheel fits on either side.
    for (auto name : {"Wheel1", "Wheel2"}) addSlot(wheel, {look(name)}, made->child(name)->localPosition(), {1.2f, 1.2f});
    addSlot(driver, {look("Driver")}, made->child("Driver")->localPosition() + Vec2{0, 1.5f}, {2.6f, 3});
    stickers->makePlaces(car.places, disc);
    // The area of the sticker component, which sits on the car itself and not on a slot.
    auto whole = made->add<Box>();
    whole->size = {4.6f, 2.6f};
    whole->offset = {0, 1.2f};
    // One entry for each maze that is left, which keeps the indices of `built` in step with
    // `cars`.
    built.push_back(stickers);
}

// Gathers copies of the looks around `middle`, which becomes the point that the part is held by. A
// wheel's middle is its own position, so it lands at 0; the driver's lies 1.1 above his position,
// so he hangs at -1.1.
Ref<Object> BumpyCar::makePart(int id, std::vector<Ref<Object>> looks, Vec2 middle) {
    auto made = copy(part, store);
    made->get<Collider>()->setOn(false);
    auto item = made->get<FoundThing>();
    item->kind = id;
    item->atRest = id == body ? 0.6f : 0.9f;
    item->inHand = builtSize;
    for (auto& look : looks) copyLooks(look, made)->setLocalPosition(look->localPosition() - middle);
    Rect seen = boundsOf(*made);
    auto box = made->get<Box>();
    // Grows the touch area to what is seen but never below the template's size, so that small
    // parts stay easy to grab.
    box->size = Vec2{std::max(box->size->x, seen.size().x), std::max(box->size->y, seen.size().y)};
    box->offset = seen.middle() - made->position();
    return made;
}

/// The car is gone when the child comes by here again.
Routine BumpyCar::driveOff() {
    built.back()->finish();
    co_await seconds(1.5f);
    // The finished car stays in view for 1.5 seconds before the game goes on, and is hidden 4
    // seconds later.
    goOn();
    co_await seconds(4);
    built.back()->hide();
}

// ---- On the ice

/// Until the child has found out that the cars can be taken.
HelpingHand::Move BumpyCar::nextMove() {
    if (!arena->isShown()) return MazeGameManager::nextMove();
    return knowsCars ? HelpingHand::Move{} : HelpingHand::Move{findFirst<BumperCar>()};
}

Routine BumpyCar::lastScene() {
    built.back()->finish();
    co_await seconds(1.5f);
    // Comes before `layRink`, which takes the middle of the walls from where the ice now lies.
    arena->setPosition(workshop->position() + Vec2{24, 0});
    arena->show();
    letEachFingerHold();  // a car in each hand
    inventory->hide();
    layRink();
    // A new screen shape changes the width of the view, so walls and field are laid again.
    onNewShape.listen(this, &BumpyCar::layRink);
    placeCars();
    Vec2 place{arena->position().x, mainCamera()->position().y};
    move(mainCamera(), place, 4).ease(Ease::sineInOut);
}

/// As wide as the device shows.
void BumpyCar::layRink() {
    constexpr float thick = 3, radius = 1.5f, bumpers = 0.7f;  // so far a car reaches beyond its circle, in front and behind
    Vec2 middle = ice->position(), rink{mainCamera()->view().size().x - 1.2f, 6.6f};
    ice->stretch = rink - Vec2{2, 2};
    Vec2 size = rink - Vec2{2 * bumpers, 0};
    // `out` is how far a wall's middle lies from the rink's middle. A view 20 wide gives a rink of
    // 18.8 and a size of 17.4, so the side walls stand at (17.4 + 3) / 2 = 10.2 and their inner
    // faces at 8.7. `all` makes them long enough to overlap at the corners.
    Vec2 out = (size + Vec2{thick, thick}) / 2, all = size + Vec2{thick, thick} * 2;
    if (walls) walls->destroy();
    walls = createObject("Walls", arena);
    for (Vec2 side : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
        auto wall = createObject("Wall", walls);
        wall->setPosition(middle + side * out);
        wall->add<Box>()->size = side.x != 0 ? Vec2{thick, all.y} : Vec2{all.x, thick};
    }
    // Smaller than the walls by a car's radius on each side: 17.4 wide becomes 14.4, which keeps a
    // middle 1.5 away from the wall.
    field = Rect::around(middle, size - Vec2{2, 2} * radius);
}

/// One in each quarter of the ice; those that were built wear their stickers.
void BumpyCar::placeCars() {
    for (size_t i = 0; i < cars.size(); i++) {
        // Index 0 is upper left, 1 upper right, 2 lower left, 3 lower right.
        Vec2 corner{i % 2 == 0 ? -3.f : 3.f, i < 2 ? 1.4f : -1.4f};
        auto bumper = copyAt(arenaCar, field.middle() + corner, arena);
        auto car = copy(cars[i].car, bumper->get<BumperCar>()->look);
        car->setLocalPosition({0, -1.25f});
        car->setLocalScale(0.74f);
        car->add<Group>()->order = 12;
        if (i >= built.size()) continue;
        auto stickers = car->add<StickersOnCar>();
        stickers->makePlaces(cars[i].places, disc);
        stickers->wearSameAs(*built[i]);
    }
}

/// Anywhere, but not into a wall right beside it.
void BumperCar::setOut(float slowest, float fastest) {
    Rect free = BumpyCar::instance->field;
    Vec2 way = turned({1, 0}, randomFloat(0, 360)), middle = free.middle(), place = position();
    // Within 0.3 of the edge, the direction is turned towards the middle while its steepness
    // stays. In a field 14.4 wide this begins 6.9 from the middle.
    if (std::abs(place.x - middle.x) > free.size().x / 2 - 0.3f) way.x = std::copysign(way.x, middle.x - place.x);
    if (std::abs(place.y - middle.y) > free.size().y / 2 - 0.3f) way.y = std::copysign(way.y, middle.y - place.y);
    get<Body>()->speed = way * randomFloat(slowest, fastest);
}

void BumperCar::frame() {
    constexpr float asleep = 0.6f;
    auto slides = get<Body>();
    Rect free = BumpyCar::instance->field;
    Vec2 place = position(), inside{std::clamp(place.x, free.min.x, free.max.x), std::clamp(place.y, free.min.y, free.max.y)};
    // Done before the return for held and still cars, so that they too come back inside when the
    // field has shrunk.
    if (distance(place, inside) > 0.1f) setPosition(inside);
    if (isHeld || isStill) return;
    if (slides->speed.length() < asleep) setOut();
    // Below 0.3 the car keeps its side, or it would flip to and fro while sliding almost straight
    // up or down.
    if (std::abs(slides->speed.x) > 0.3f) look->setLocalScale({slides->speed.x > 0 ? 1.f : -1.f, 1});
    object().setDepth(place.y / 100);  // who is nearer lies in front
}

void BumperCar::contactBegan(Collider& other) {
    if (isStill || (isPointerDown() && isPointerOverInterface())) return;
    if (auto car = other.get<BumperCar>())
        bump(*car);
    else
        setOut();
}

void BumperCar::bump(BumperCar& other) {
    static const std::array<std::string, 4> faces{"drive_giggle", "drive_scared", "drive_happy", "drive_hit"};
    // Stillness spreads: a car that runs into a held or waiting one stops as well, until the next
    // shake-up. This lets cars gather around the one in the hand.
    if (other.isStill) {
        isStill = true;
        get<Body>()->speed = {};
        return;
    }
    star->setPosition((position() + other.position()) / 2);
    star->show();
    after(0.5f, [this] { star->hide(); });
    play(sound);
    look->getBelow<Animator>()->play(faces[randomInt(0, 4)]);
    other.get<Body>()->kick((other.position() - position()) * randomFloat(1, 3));
    for (auto& fan : object().parent()->allBelow<Onlooker>()) fan->cheer();
}

void BumperCar::pressed() {
    isHeld = isStill = true;
    BumpyCar::instance->knowsCars = true;
    play(BumpyCar::instance->horn, {.overlaps = true});
    look->getBelow<Animator>()->playAnew("drive_giggle");
    get<Body>()->speed = {};
    offset = position() - touchingFinger().position();
    // While one car is held, the others that came to rest against it are sent off again every two
    // seconds.
    shaking = every(2, 2, [this] { shakeUp(); });
}

/// Only as far as the walls.
void BumperCar::dragged() {
    Rect free = BumpyCar::instance->field;
    Vec2 place = touchingFinger().position() + offset;
    setPosition({std::clamp(place.x, free.min.x, free.max.x), std::clamp(place.y, free.min.y, free.max.y)});
    get<Body>()->speed = {};
}

void BumperCar::released() {
    // Cleared before the shake-up, since `goOnSliding` skips held cars and this one would stay
    // still.
    isHeld = false;
    shaking.stop();
    shakeUp();
}

void BumperCar::shakeUp() {
    for (auto& car : findAll<BumperCar>()) car->goOnSliding();
}

void BumperCar::goOnSliding() {
    if (isHeld) return;
    isStill = false;
    setOut();
}

}  // namespace bumpy_car
