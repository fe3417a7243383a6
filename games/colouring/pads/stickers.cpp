#include "games/colouring/pads/stickers.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/colouring/pads/pad_controller.h"

namespace {
PadController& pad() { return *PadController::instance; }
}  // namespace

void MoveStickerNormal::created() { pad().OnClicked.listen(this, &MoveStickerNormal::EnableDisableColider); }

void MoveStickerNormal::show(const Picture& picture) {
    get<Sprite>()->picture = picture;
    get<Box>()->size = picture.size();
    get<Box>()->offset = picture.box().middle();
}

void MoveStickerNormal::EnableDisableColider(bool isOn) { get<Collider>()->setOn(isOn); }

void MoveStickerNormal::pressed() {
    pad().dustbin->show();
    pad().putOnTop(*this);
}

Vec2 MoveStickerNormal::middle() const { return get<Collider>()->bounds().middle(); }

void MoveStickerNormal::dragged() { setPosition(position() + touchingFinger().position() - middle()); }

void MoveStickerNormal::released() {
    auto isDustbin = [](auto& one) { return one->template get<ColoringGameDustbin>().get() != nullptr; };
    bool isThrownAway = !isTouchLost() && std::ranges::any_of(collidersInBox(middle(), {1, 1}), isDustbin);
    pad().dustbin->hide();
    if (!isThrownAway) return pad().putDown(*this);
    copyAt(objectTemplate("core/effects/puff"), middle());
    play(AudioClip("pop"));
    pad().throwAway(*this);
}

void ColoringGameDustbin::enabled() {
    size = object().localScale();
    scaleTo(this, size * 0.8f, 0.3f).loops(0, Loop::backAndForth);
}

void ColoringGameDustbin::disabled() {
    motion::stopAll(this);
    object().setLocalScale(size);
}
