#include "games/vehicles/car_decoration/parts.h"

#include "core/button/pull_out.h"
#include "core/cars/tray.h"
#include "core/sound_manager/sound_manager.h"
#include "core/toppings/pile.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/car_decoration/painting.h"
#include "games/vehicles/garages.h"

namespace car_decoration {

void GarageSkin::enabled() { get<Sprite>()->picture = looks.at(CarHandOver::selectedGarageId); }

// ---- Wheels and props

void WheelStation::created() {
    fillTray(*this, row, card, CarDecorations::instance->wheelPictures, [this](int id) { selectWheel(id); });
    first = row->child(2);
}

void WheelStation::selectWheel(int id) {
    if (!isPlayable) return;
    understood();
    car->setWheel(id);
    showTick();
    enjoy();
}

void WheelStation::showTick() {
    for (int i = 0; Object * one : row->children()) one->child("Chosen")->setShown(i++ == car->selectedWheelId);
}

/// The card that takes off what is there stands last.
void PropStation::created() {
    auto none = row->child(0);
    fillTray(*this, row, card, CarDecorations::instance->props, [this](int id) { attachProps(id + 1); });
    none->setIndex(static_cast<int>(row->children().size()) - 1);
    first = row->child(1);
}

void PropStation::attachProps(int id) {
    understood();
    car->setProps(id);
    if (car->currentProps) copyAt(objectTemplate("core/effects/success"), car->currentProps->position());
    enjoy();
}

// ---- Stickers

bool StickerStation::staysAt(Vec2 place) const {
    constexpr float mostlyHidden = -0.25f;
    return car->isOnBody(place, {1, 1}) && car->wayToWheel(place) > mostlyHidden;
}

/// Those of the car's own garage come first.
void StickerStation::created() {
    constexpr int own = 3;
    fillTray(*this, row, card, CarDecorations::instance->stickerPictures, [this](int id) { selectSticker(id); });
    for (int i = 0; i < own; i++) row->child(std::to_string(ownStickers.at(CarHandOver::selectedGarageId) + i))->setIndex(i);
    first = row->child(0);
}

void StickerStation::arrived() {
    for (auto& sticker : car->stickerParent->allBelow<CarSticker>()) letMove(sticker);
}

void StickerStation::departing() {
    for (auto& sticker : car->stickerParent->allBelow<MovableSticker>()) sticker->get<Collider>()->setOn(false);
}

void StickerStation::letMove(Ref<CarSticker> sticker) {
    constexpr float reach = 0.55f;
    stickerLayer = std::max(stickerLayer, sticker->order);
    if (!sticker->get<MovableSticker>()) {
        sticker->object().add<Circle>()->radius = reach;
        sticker->object().add<MovableSticker>();
    }
    sticker->get<Collider>()->setOn(true);
}

/// After a tap it goes where the others leave most room; the finger can also pull it there out of the tray.
void StickerStation::selectSticker(int id) {
    if (!isPlayable) return;
    understood();
    knowsDrag |= PullOut::place.has_value();
    Vec2 place = PullOut::place.value_or(freePlace());
    auto sticker = car->addSticker(id, {});
    sticker->setPosition(place);
    sticker->order = nextLayer();
    letMove(sticker);
    if (!staysAt(place)) return sticker->get<MovableSticker>()->fallOff();
    punchScale(sticker, {0.4f, 0.4f}, 0.4f);
    copyAt(objectTemplate("core/effects/success"), place);
    for (auto& hidden : hiddenInPile(car->stickerParent->allBelow<CarSticker>())) hidden->destroy();
    enjoy();
}

/// Where it can be seen as a whole, away from the car's face and from the others, as long as there is room for that.
Vec2 StickerStation::freePlace() {
    constexpr Vec2 size{1.1f, 1.6f};
    std::vector<Object*> others;
    for (auto& one : car->stickerParent->allBelow<CarSticker>()) others.push_back(&one->object());
    Vec2 place;
    float face = car->object().child("Wheel2")->position().x, nose = face + 10;
    struct {
        float share, apart, end;
    } wishes[]{{1, 1.1f, face},    {0.85f, 1.1f, face}, {0.7f, 1.1f, face},
               {0.5f, 1.1f, face}, {0.5f, 0.8f, nose},  {0.5f, 0, nose}};  // small cars have little room
    for (auto [share, apart, end] : wishes) {
        auto isFree = [&](Vec2 at) {
            return at.x < end && car->wayToWheel(at) >= size.x / 2 && car->shareOnBody(at, size) >= share &&
                   std::ranges::none_of(others, [&](auto* one) { return distance(at, one->position()) < apart; });
        };
        place = free.on(*PaintStation::instance->colouringArea->get<Collider>(), others, isFree)->position();
        if (isFree(place)) break;
    }
    return place;
}

HelpingHand::Move StickerStation::nextMove() {
    auto sticker = car->stickerParent->getBelow<CarSticker>();
    if (isUnderstood && !knowsDrag && sticker) return {sticker, sticker};
    return Station::nextMove();
}

void MovableSticker::pressed() {
    isHeld = StickerStation::instance->knowsDrag = true;
    home = position();
    offset = home - touchingFinger().position();
    object().setParent(nullptr);
    auto sprite = get<Sprite>();
    sprite->masked = Masked::always;
    moveToLayer(this, Layer("layerondrag"));
    motion::finishAll(this);
}

void MovableSticker::dragged() {
    if (isHeld) setPosition(touchingFinger().position() + offset);
}

void MovableSticker::released() {
    if (!std::exchange(isHeld, false)) return;
    auto& stickers = *StickerStation::instance;
    if (isTouchLost()) setPosition(home);
    if (stickers.staysAt(position())) {
        object().setParent(stickers.car->stickerParent);
        auto sprite = get<Sprite>();
        sprite->masked = Masked::inside;
        sprite->order = stickers.nextLayer();
        moveToLayer(this, Layer());
        playRight();
        return;
    }
    fallOff();
}

void MovableSticker::fallOff() {
    constexpr float depth = 15, height = 4;
    object().setParent(nullptr);
    get<Sprite>()->masked = Masked::always;
    moveToLayer(this, Layer("layerondrag"));
    get<Collider>()->setOn(false);
    turnBy(this, -200, 1.2f);
    jump(this, position() + Vec2{2, -depth}, height, 1, 1.2f).ease(Ease::linear).then([this] { destroy(); });
}

}  // namespace car_decoration
