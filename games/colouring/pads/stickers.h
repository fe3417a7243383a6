#pragma once
#include "engine/collider.h"
#include "engine/sprite.h"

/// A sticker on a page, where it swings gently. While the stickers are out, the finger moves it, and throws it away over the
/// dustbin.
class PageSticker : public Component {
public:
    COMPONENT(PageSticker, Component)
    void created() override;
    void show(const Picture& picture);
    void letMove(bool isOn);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void swing();
    Vec2 middle() const;
};

/// The dustbin for stickers: shown while one is held, and beating like a heart.
class StickerBin : public Component {
public:
    COMPONENT(StickerBin, Component)
    /// Throws a sticker away that the finger has carried until its middle is over a bin. False, and nothing has happened, beside
    /// it. One that was only tapped stays, though the bin may have come up right there.
    static bool takes(Object& sticker, Vec2 middle);
    void enabled() override;
    void disabled() override;

private:
    Vec2 size;
};
