#include "games/vehicles/car_decoration/parts.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/garages.h"

namespace car_decoration {

void GarageSkin::enabled() { get<Sprite>()->picture = looks.at(CarHandOver::selectedGarageId); }

// ---- Wheels and props

void WheelStation::selectWheel(int id) {
    if (!canTapOnPlayableUI) return;
    understood();
    car->setWheel(id);
    showTick();
    enjoy();
}

void WheelStation::showTick() {
    for (int i = 0; i < static_cast<int>(allWheelButtons.size()); i++)
        allWheelButtons[i]->child("Chosen")->setShown(i == car->selectedWheelId);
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

void StickerStation::selectSticker(int id) {
    if (!canTapOnPlayableUI) return;
    understood();
    Rect body = car->colouringArea->box();
    Vec2 spread{randomFloat(-0.18f, 0.18f), randomFloat(-0.16f, -0.04f)};
    auto sticker = car->addSticker(id, body.middle() + spread * body.size());
    sticker->order = nextLayer();
    letMove(sticker);
    punchScale(sticker, {0.4f, 0.4f}, 0.4f);
    copyAt(GameManager::instance->particleEffect, sticker->position());
    enjoy();
}

void MovableSticker::pressed() {
    isHeld = true;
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
    constexpr float width = 1, depth = 15, height = 4;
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
    get<Collider>()->setOn(false);
    turnBy(this, -200, 1.2f);
    jump(this, position() + Vec2{2, -depth}, height, 1, 1.2f).ease(Ease::linear).then([this] { destroy(); });
}

}  // namespace car_decoration
