/*
 * Keeps a car's look in the scene and carries it to and from files. `created` builds the parts
 * that decoration needs and loads what was saved; `dress` puts a look from a file onto the car,
 * while `parts` and `withPaint` gather it again for saving. `ownBody` stays the undecorated
 * picture, from which new paint starts and by which places on the body are measured. Whoever
 * changes the body's pixels goes through `showBody` or the paint surface, because `saveCarData`
 * learns of new paint from their flags.
 */
#include "core/cars/decorated_car.h"

#include <algorithm>

#include "core/motion/rolling.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/outline.h"

static const std::vector<const char*> wheels{"Wheel1", "Wheel2"};

// `setProps` uses one index for both lists, so their lengths must agree.
std::string CarDecorations::mistakeInScene() const { return props.size() == propsPlaces.size() ? "" : "each prop needs a place"; }

void DecoratedCar::created() {
    auto body = object().child("Body");
    colouringArea = body->get<Sprite>();
    stickerParent = body->child("Stickers");
    if (stickerParent) return;  // the copy of a car that is dressed already
    ownBody = colouringArea->picture;
    stickerParent = createObject("Stickers", body);
    stickerParent->add<Group>()->layer = colouringArea->layer;
    createObject("Shape", body->child("Stickers"))->add<Mask>()->picture = ownBody;

    auto& all = CarDecorations::instance->wheelPictures;
    // A wheel whose picture is not in the list counts as number 0, and `setWheel` then shows that
    // one.
    auto own = std::ranges::find(all, object().child(wheels[0])->get<Sprite>()->picture);
    ownWheel = own == all.end() ? 0 : static_cast<int>(own - all.begin());
    setWheel(ownWheel);
    if (!isNew) loadCarData();
    // Taken after loading, so that a car nobody touches is not written again. `showBody` may have
    // raised the flag while the file was applied, so it is lowered here.
    keptParts = parts();
    isBodyChanged = false;
}

// ---- Its file

void DecoratedCar::loadCarData() {
    auto kept = CarFiles::read(CarFiles::folder(), carId);
    hasFile = kept.has_value();
    if (kept) dress(*kept);
}

// Numbers from the file are checked against the lists, and what does not fit is passed over while
// the rest still applies. Stickers are added to those already there, and a prop of 0 leaves the
// present one on: `resetData` clears both beforehand.
void DecoratedCar::dress(const CarData& data) {
    Texture pixels = ownBody.texture();
    // The paint has no width or height of its own, so the count decides: 131072 pixels of a 512 x
    // 256 picture are not laid on a body of 256 x 256, which has 65536.
    if (data.paint.size() == pixels.pixels().size()) {
        std::ranges::copy(data.paint, pixels.paint().begin());
        pixels.changed();
        showBody(pixels);
    }
    auto& all = *CarDecorations::instance;
    for (auto& one : data.stickers)
        if (one.spriteId >= 0 && one.spriteId < static_cast<int>(all.stickerPictures.size()))
            addSticker(one.spriteId, one.position)->order = one.sortingOrder;
    if (data.propsId > 0 && data.propsId <= static_cast<int>(all.props.size())) setProps(data.propsId);
    if (data.wheelId >= 0 && data.wheelId < static_cast<int>(all.wheelPictures.size())) setWheel(data.wheelId);
}

CarData DecoratedCar::parts() const {
    CarData car{.propsId = selectedPropsId, .wheelId = selectedWheelId};
    // The `Shape` object with the mask lies here too, but has no `CarSticker` and is skipped.
    for (Object* one : stickerParent->children())  // also while the scene closes
        if (auto sticker = one->get<CarSticker>())
            car.stickers.push_back({sticker->spriteId, sticker->order, one->localPosition()});
    return car;
}

void DecoratedCar::saveCarData() {
    auto surface = colouringArea->get<PaintSurface>();
    CarData car = parts();
    // `parts` leaves out the paint, so two flags speak for it: `isBodyChanged` for the body as a
    // whole, `hasPainted` for fingers. Both are lowered below, and a second call without changes
    // writes nothing.
    if (!isBodyChanged && !(surface && surface->hasPainted) && car == keptParts) return;
    keptParts = car;
    isBodyChanged = false;
    hasFile = true;
    if (surface) surface->hasPainted = false;
    CarFiles::write(CarFiles::folder(), carId, withPaint(std::move(car)));
}

CarData DecoratedCar::withPaint(CarData car) const {
    auto surface = colouringArea->get<PaintSurface>();
    // Once there is a surface, `showBody` gives new pixels to it and no longer to the sprite, so
    // they are read from there.
    Texture body = surface ? surface->seenTexture : colouringArea->picture.texture();
    car.paint.assign(body.pixels().begin(), body.pixels().end());
    return car;
}

void DecoratedCar::saveDefaultCarData() {
    // Must come before the first `saveCarData`, which sets `hasFile` and so closes this way.
    if (hasFile || CarFiles::isThere(CarFiles::defaultFolder(), carId)) return;
    CarFiles::write(CarFiles::defaultFolder(), carId, withPaint(parts()));
}

void DecoratedCar::resetData() {
    removeStickers();
    showBody(ownPixels().copy());
    setProps(0);
    setWheel(ownWheel);
    if (isNew) return;
    if (auto first = CarFiles::read(CarFiles::defaultFolder(), carId)) dress(*first);
}

// ---- Its looks

const Texture& DecoratedCar::ownPixels() {
    if (!known) known = ownBody.texture();
    return known;
}

void DecoratedCar::showBody(const Texture& pixels) {
    isBodyChanged = true;
    if (auto surface = colouringArea->get<PaintSurface>())
        surface->setPixels(pixels);
    else
        colouringArea->picture = Picture::from(pixels, ownBody.box());
}

void DecoratedCar::paintAll(const std::function<Pixel(int x, int y)>& paint) {
    // A copy, since `known` has to keep the undecorated pixels for the next coat.
    Texture pixels = ownPixels().copy();
    auto one = pixels.paint().begin();
    for (int y = 0; y < pixels.height(); y++)
        for (int x = 0; x < pixels.width(); x++, ++one) {
            // The colour is new, but the alpha stays that of the own body: red on a pixel with
            // alpha 0 remains invisible, and the car keeps its shape.
            Pixel pixel = paint(x, y);
            *one = {pixel.r, pixel.g, pixel.b, one->a};
        }
    showBody(pixels);
}

void DecoratedCar::paintColour(Colour colour) {
    paintAll([pixel = Pixel::of(colour)](int, int) { return pixel; });
}

void DecoratedCar::paintPattern(const Texture& tile) {
    // With a tile 64 wide, x = 130 reads column 2.
    paintAll([&](int x, int y) { return tile.at(x % tile.width(), y % tile.height()); });
}

Ref<PaintSurface> DecoratedCar::letPaint() {
    auto body = Ref<Object>(colouringArea);
    auto box = body->add<Box>();
    box->size = ownBody.box().size();
    box->offset = ownBody.box().middle();
    auto surface = body->add<PaintSurface>();
    surface->keepsShape = true;
    surface->original = ownPixels();
    return surface;
}

Ref<ToppingGround> DecoratedCar::letStick() {
    auto area = createObject("StickerArea", colouringArea);
    std::vector<Vec2> points = outlinesOf(ownPixels()).at(0);
    Rect box = ownBody.box();
    // The size of one pixel on the body: a box 4 wide with 400 pixels across gives 0.01, so an
    // outline point at x = 100 lies 1 to the right of the box's left edge.
    Vec2 pixel{box.size().x / static_cast<float>(ownPixels().width()), box.size().y / static_cast<float>(ownPixels().height())};
    for (Vec2& point : points) point = box.min + point * pixel;
    area->add<Outline>()->points = points;
    auto ground = area->add<ToppingGround>();
    ground->holder = stickerParent;
    ground->cutsOff = true;
    return ground;
}

// Tests a grid of 5 x 5 points from edge to edge of the box against the undecorated body; 10 hits
// make 10 / 25 = 0.4. Points beside the picture count as misses.
float DecoratedCar::shareOnBody(Vec2 place, Vec2 size) {
    constexpr int steps = 4;
    int covered = 0;
    Rect box = ownBody.box();
    Affine toBody = colouringArea->object().world().inverse();
    for (int row = 0; row <= steps; row++)
        for (int column = 0; column <= steps; column++) {
            Vec2 share{static_cast<float>(column) / steps - 0.5f, static_cast<float>(row) / steps - 0.5f};
            Vec2 at = toBody(place + share * size) - box.min;
            int x = static_cast<int>(at.x / box.size().x * ownPixels().width());
            int y = static_cast<int>(at.y / box.size().y * ownPixels().height());
            if (x < 0 || y < 0 || x >= ownPixels().width() || y >= ownPixels().height()) continue;
            if (ownPixels().at(x, y).a > 0) covered++;
        }
    return static_cast<float>(covered) / ((steps + 1) * (steps + 1));
}

float DecoratedCar::wayToWheel(Vec2 place) const {
    auto way = [&](const char* name) {
        auto wheel = object().child(name);
        // The radius is scaled to the world: 2 away from the middle of a wheel with radius 0.8 and
        // scale 0.5, the way is 2 - 0.4 = 1.6.
        return distance(place, wheel->position()) - wheel->get<Rolling>()->radius * wheel->scale().y;
    };
    return std::min(way(wheels[0]), way(wheels[1]));
}

Ref<CarSticker> DecoratedCar::addSticker(int id, Vec2 localPosition) {
    auto sticker = createObject("Sticker", stickerParent);
    sticker->setLocalPosition(localPosition);
    auto sprite = sticker->add<CarSticker>();
    sprite->spriteId = id;
    // `at` throws for an unknown number, which is why `dress` checks it first.
    sprite->picture = CarDecorations::instance->stickerPictures.at(id);
    sprite->masked = Masked::inside;
    return sprite;
}

void DecoratedCar::removeStickers() {
    for (auto& sticker : stickerParent->allBelow<CarSticker>()) sticker->destroy();
}

void DecoratedCar::setWheel(int id) {
    selectedWheelId = id;
    for (auto name : wheels) object().child(name)->get<Sprite>()->picture = CarDecorations::instance->wheelPictures.at(id);
}

void DecoratedCar::setProps(int id) {
    selectedPropsId = id;
    if (currentProps) currentProps->destroy();
    // Cleared here because number 0 leaves without a new prop.
    currentProps = nullptr;
    if (id == 0) return;
    auto& all = *CarDecorations::instance;
    // Props count from 1 and the lists from 0, so prop 2 takes entry 1 of both.
    currentProps = createObject("Props", object().child(all.propsPlaces.at(id - 1)));
    auto sprite = currentProps->add<Sprite>();
    sprite->picture = all.props.at(id - 1);
    sprite->layer = colouringArea->layer;
}
