#include "games/colouring/car_colouring/car.h"

#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/touch.h"
#include "games/colouring/car_colouring/car_colouring.h"

namespace car_colouring {

namespace {

/// The same with its windows closed, so that a sticker can lie on them.
Texture withoutHoles(const Texture& picture) {
    int width = picture.width(), height = picture.height();
    Texture whole(width, height);
    for (Pixel& pixel : whole.paint()) pixel = {255, 255, 255, 255};
    std::vector<int> outside{0};
    auto pixels = whole.paint();
    pixels[0].a = 0;
    while (!outside.empty()) {
        int at = outside.back(), x = at % width, y = at / width;
        outside.pop_back();
        for (auto [nextX, nextY] : {std::pair{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
            if (nextX < 0 || nextY < 0 || nextX >= width || nextY >= height || picture.at(nextX, nextY).a > 127) continue;
            int next = nextY * width + nextX;
            if (std::exchange(pixels[next].a, 0) > 0) outside.push_back(next);
        }
    }
    whole.changed();
    return whole;
}

}  // namespace

// ---- The car

void Car::created() {
    auto area = [&](const char* name) { return object().child(name)->get<PaintSurface>(); };
    carBodyColouringArea = area("Body");
    carWheel1ColouringArea = area("Wheel1");
    carWheel2ColouringArea = area("Wheel2");
    driver = object().child("Driver")->get<Animator>();
    carAnimator = get<Animator>();
    carBodyColouringArea->get<ToppingGround>()->holder = stickers;

    auto body = carBodyColouringArea->get<Sprite>()->picture;
    createObject("Shape", stickers)->add<Mask>()->picture = Picture::from(withoutHoles(body.texture()), body.box());
    for (auto& area : areas())
        area->onStrokeEnd.listen(this, [this] {
            constexpr int ticklish = 3;
            if (strokes++ % ticklish > 0) return;
            cheer("drive_giggle");
            play(AudioClip("giggle"));
        });
}

float Car::sizeInYard() const { return std::clamp(roomInYard().x / leastRoom, 1.f, largest); }

void Car::letPaint(bool isAllowed) {
    for (auto& area : areas()) area->setOn(isAllowed);
}

void Car::letMoveStickers(bool isAllowed) {
    for (auto& one : stickers->allBelow<StickerOnCar>()) one->get<Collider>()->setOn(isAllowed);
}

void Car::setDriving(bool isDriving) {
    for (auto& wheel : object().allBelow<Rolling>()) wheel->setOn(isDriving);
    particleEffect->setShown(isDriving);
    carAnimator->play(isDriving ? "car_coloring_idle" : "car_coloring_2");
    isDriving ? play(carSound, {.loops = true}) : hush(carSound);
}

void Car::cheer(const std::string& how) { driver->play(how); }

bool Car::isPainted() const {
    return std::ranges::any_of(areas(), [](auto& area) { return area->hasPainted; });
}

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
void StickerOnCar::created() { stuckSize = 1 / CarColouringGame::instance->carObject->sizeInYard(); }

void StickerOnCar::pressed() {
    Topping::pressed();
    CarColouringGame::instance->dustbin->show();
}

void StickerOnCar::released() {
    Topping::released();
    CarColouringGame::instance->dustbin->hide();
}

void StickerOnCar::letGo() {
    auto hits = collidersInBox(position(), {1, 1});
    auto isDustbin = [](auto& one) { return one->template get<ColouringGameDustbin>().get() != nullptr; };
    if (!std::ranges::any_of(hits, isDustbin)) return Topping::letGo();
    copyAt(objectTemplate("core/effects/puff"), position());
    play(AudioClip("pop"));
    destroy();
}

}  // namespace car_colouring
