#include "games/colouring/car_colouring/car.h"

#include "core/drag/beside_buttons.h"
#include "core/motion/rolling.h"
#include "core/paint/cell_grid.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/touch.h"
#include "games/colouring/car_colouring/car_colouring.h"

namespace car_colouring {

namespace {

/// The same with its windows closed, so that a sticker can lie on them.
Texture withoutHoles(const Texture& picture) {
    Texture whole(picture.width(), picture.height(), {255, 255, 255, 255});
    CellGrid grid{picture.width(), picture.height()};
    auto there = picture.pixels();
    auto pixels = whole.paint();
    grid.flood(
        0, [&](size_t at) { return pixels[at].a > 0 && there[at].a < 128; }, [&](size_t at) { pixels[at].a = 0; });
    whole.changed();
    return whole;
}

}  // namespace

// ---- The car

void Car::created() {
    auto part = [&](const char* name) { return object().child(name)->get<PaintSurface>(); };
    body = part("Body");
    wheel1 = part("Wheel1");
    wheel2 = part("Wheel2");
    driver = object().child("Driver")->get<Animator>();
    carAnimator = get<Animator>();
    auto ground = body->get<ToppingGround>();
    ground->holder = stickers;
    ground->coveredBy = {wheel1->get<Collider>(), wheel2->get<Collider>()};

    auto look = body->get<Sprite>()->picture;
    createObject("Shape", stickers)->add<Mask>()->picture = Picture::from(withoutHoles(look.texture()), look.box());
    for (auto& area : areas())
        area->onStrokeEnd.listen(this, [this] {
            constexpr int ticklish = 3;
            if (strokes++ % ticklish > 0) return;
            cheer("drive_giggle");
            play(AudioClip("giggle"));
        });
}

float Car::sizeInYard() const { return std::clamp(roomInYard().x / leastRoom, 1.f, largest); }

void Car::setDriving(bool isDriving) {
    for (auto& wheel : object().allBelow<Rolling>()) wheel->setOn(isDriving);
    smoke->setShown(isDriving);
    carAnimator->play(isDriving ? "engine" : "greet");
    isDriving ? play(motor, {.loops = true}) : hush(motor);
}

void Car::cheer(const std::string& how) { driver->play(how); }

void CarEye::frame() {
    constexpr float reach = 0.1f, far = 4, open = 3.5f, closed = 0.14f;
    Vec2 way = isPointerDown() ? object().world().inverse()(pointer().position()) : Vec2{far, 0};
    Vec2 look = way * (reach / std::max(far, way.length()));
    pupil->setLocalPosition(mix(pupil->localPosition(), look, 0.25f));
    untilBlink -= frameSeconds();
    lid->setShown(untilBlink < closed);
    if (untilBlink < 0) untilBlink = open;
}

// ---- Stickers

/// All are of one size, however large the car.
void StickerOnCar::created() {
    if (auto& car = CarColouringGame::instance->car) stuckSize = 1 / car->sizeInYard();
}

void StickerOnCar::pressed() {
    Topping::pressed();
    CarColouringGame::instance->dustbin->show();
}

/// Its middle comes under the finger that carries it away, so that it meets the dustbin.
void StickerOnCar::dragged() {
    if (!touchingFinger().hasStayed) grip = {};
    Topping::dragged();
}

void StickerOnCar::released() {
    Topping::released();
    CarColouringGame::instance->dustbin->hide();
}

void StickerOnCar::letGo() {
    if (StickerBin::takes(object(), position())) return;
    Topping::letGo();
    bool isOnPage = isDropped && !CarColouringGame::instance->car;
    if (isOnPage) setPosition(position() + wayFromButtons(*get<Collider>()));  // the arrows lie on the page
}

}  // namespace car_colouring
