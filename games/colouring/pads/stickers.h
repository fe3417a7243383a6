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
    void enableDisableCollider(bool isOn);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void swing();
    Vec2 middle() const;
};

/// Shown while a sticker is held, and beating like a heart.
class ColouringGameDustbin : public Component {
public:
    COMPONENT(ColouringGameDustbin, Component)
    /// Whether it takes what is dropped there.
    static bool isAt(Vec2 place);
    void enabled() override;
    void disabled() override;

private:
    Vec2 size;
};
