/*
 * Lets a finger pick up a sticker, carry it, and leave it on the page or in a bin. A press brings
 * up the pad's bin and lifts the sticker over the others, and a drag keeps its middle under the
 * finger. Letting go asks the bin first, and the pad puts down what the bin did not take.
 */
#include "games/colouring/pads/stickers.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/touch.h"
#include "games/colouring/pads/colouring_pad.h"

namespace {
ColouringPad& pad() { return *ColouringPad::instance; }
}  // namespace

void PageSticker::created() { pad().letStickersMove.listen(this, &PageSticker::letMove); }

void PageSticker::show(const Picture& picture) {
    get<Sprite>()->picture = picture;
    get<Box>()->size = picture.size();
    get<Box>()->offset = picture.box().middle();
}

void PageSticker::letMove(bool isOn) { get<Collider>()->setOn(isOn); }

void PageSticker::pressed() {
    pad().dustbin->get<Sprite>()->order = pad().stickerLayer++;  // over all that lie there, below the one in the hand
    pad().dustbin->show();
    pad().putOnTop(*this);
    play(AudioClip("boing-small"), {.overlaps = true});
    get<Animator>()->playAnew("tap");
    // Without this, several quick taps would each leave a swing waiting, and they would cut into
    // later taps.
    stopCalls(&PageSticker::swing);
    after(0.8f, &PageSticker::swing);
}

void PageSticker::swing() { get<Animator>()->play("swing"); }

Vec2 PageSticker::middle() const { return get<Collider>()->bounds().middle(); }

/// Its middle comes under the finger that carries it away; a tap leaves it where it lies.
void PageSticker::dragged() {
    if (!touchingFinger().hasStayed) setPosition(position() + touchingFinger().position() - middle());
}

void PageSticker::released() {
    bool isThrownAway = StickerBin::takes(object(), middle());
    pad().dustbin->hide();
    if (!isThrownAway) pad().putDown(*this);
}

bool StickerBin::takes(Object& sticker, Vec2 middle) {
    auto isBin = [](auto& one) { return bool(one->template get<StickerBin>()); };
    if (isTouchLost() || touchingFinger().hasStayed) return false;
    // A box around the sticker's middle is tested, so an edge that touches the bin is not enough.
    if (std::ranges::none_of(collidersInBox(middle, {1, 1}), isBin)) return false;
    copyAt(objectTemplate("core/effects/puff"), middle);
    play(AudioClip("pop"));
    sticker.destroy();
    return true;
}

void StickerBin::enabled() {
    // The beat changes the scale, so disabled() gives this size back; otherwise the next showing
    // would measure a shrunken bin.
    size = object().localScale();
    scaleTo(this, size * 0.8f, 0.3f).loops(0, Loop::backAndForth);
}

void StickerBin::disabled() {
    motion::stopAll(this);
    object().setLocalScale(size);
}
