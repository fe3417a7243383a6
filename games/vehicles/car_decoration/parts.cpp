#include "games/vehicles/car_decoration/parts.h"

#include "core/button/pull_out.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/car_decoration/painting.h"
#include "games/vehicles/garages.h"

namespace car_decoration {

void GarageSkin::enabled() { get<Sprite>()->picture = looks.at(CarHandOver::selectedGarageId); }

// ---- Wheels and props

void WheelStation::selectWheel(int id) {
    if (!isPlayable) return;
    understood();
    car->setWheel(id);
    showTick();
    enjoy();
}

void WheelStation::showTick() {
    for (int i = 0; i < static_cast<int>(wheelButtons.size()); i++)
        wheelButtons[i]->child("Chosen")->setShown(i == car->selectedWheelId);
}

void PropStation::attachProps(int id) {
    understood();
    car->setProps(id);
    if (car->currentProps) copyAt(GameManager::instance->particleEffect, car->currentProps->position());
    enjoy();
}

// ---- Stickers

void StickerStation::arrived() {
    auto garage = "garage" + std::to_string(CarHandOver::selectedGarageId);
    for (Object* card : row->children()) card->setShown(card->tag.empty() || card->tag == garage);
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
    if (!car->isOnBody(place, {1, 1})) return sticker->get<MovableSticker>()->fallOff();
    punchScale(sticker, {0.4f, 0.4f}, 0.4f);
    copyAt(GameManager::instance->particleEffect, place);
    enjoy();
}

Vec2 StickerStation::freePlace() {
    std::vector<Object*> others;
    for (auto& one : car->stickerParent->allBelow<CarSticker>()) others.push_back(&one->object());
    auto isOnPaint = [this](Vec2 place) { return car->isOnBody(place, {0.3f, 0.3f}); };
    return free.on(*PaintStation::instance->colouringArea->get<Collider>(), others, isOnPaint)->position();
}

HelpingHand::Move StickerStation::nextMove() {
    auto sticker = car->stickerParent->getBelow<CarSticker>();
    if (isUnderstood && !knowsDrag && sticker) return {sticker, sticker};
    if (isUnderstood) return {};
    for (Object* card : row->children())
        if (card->isShown()) return {card};
    return {};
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
    constexpr float width = 1;
    if (!std::exchange(isHeld, false)) return;
    auto& stickers = *StickerStation::instance;
    if (isTouchLost()) setPosition(home);
    if (stickers.car->isOnBody(position(), {width, width})) {
        object().setParent(stickers.car->stickerParent);
        auto sprite = get<Sprite>();
        sprite->masked = Masked::inside;
        sprite->order = stickers.nextLayer();
        moveToLayer(this, Layer());
        SoundManager::instance->playButtonSound(1);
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
