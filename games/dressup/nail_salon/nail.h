#pragma once
#include "core/paint/paint_surface.h"
#include "engine/group.h"
#include "engine/until_closed.h"

namespace nail_salon {

/// The guest whose nails are painted, as the main menu has it.
inline UntilClosed<int> chosenGuest;

/// Where photographs of painted nails are kept.
inline constexpr const char* nailGallery = "/nailartGallery";

/// What can lie on a nail.
enum class DecorationType { pattern, gem, sticker, whiteSticker, diamond };

/// A new thing lies where a hand has pulled it out of its palette, or as near as there is room around its parent's middle. False
/// after a tap.
bool layWherePulled(Component& made, Vec2 room);
inline constexpr Vec2 onNail{2, 3.6f};

/// A nail under the brush. While a stencil lies on it, paint only comes through the holes.
class NailSurface : public PaintSurface {
public:
    COMPONENT(NailSurface, PaintSurface)
    Texture stencil;
    /// All of it at once.
    void fill(const Texture& tile);

protected:
    Pixel paintedOver(Pixel there, int x, int y) const override;
};

/// Something on a nail. The finger that touches it chooses it and moves it about; beside the nail it is gone. A pattern stays.
class Decoration : public Component {
public:
    COMPONENT(Decoration, Component, itemType)
    DecorationType itemType{};
    int index = 0;    ///< in its palette
    int column = -1;  ///< column of the colour bar, once the child has chosen a colour there
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 offset;
};

/// One nail: small on the hand, where a tap opens it, and large on a finger, where it is painted.
class Nail : public Component {
public:
    COMPONENT(Nail, Component, shape, rim, surface, laid)
    Ref<Mask> shape;
    Ref<Sprite> rim;
    Ref<NailSurface> surface;
    Ref<Object> laid;
    /// What it was painted with last: "color" or "gradent", and which one. Glitters follow the gradients.
    std::string colorType;
    int colorIndex = 0;

    std::vector<Ref<Decoration>> things(DecorationType type) const;
    bool isDecorated() const { return surface->hasPainted || !laid->children().empty(); }
    void pressed() override;
    void dragged() override;
    void released() override;
};

}  // namespace nail_salon
