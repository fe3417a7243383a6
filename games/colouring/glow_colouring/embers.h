#pragma once
#include "engine/picture.h"
#include "engine/visual.h"

namespace glow_colouring {

/// The sparks of all fireworks. They fly out to the places of a picture, shine there for a while and rain down; some of them glow
/// on in the grass.
class Embers : public Visual {
public:
    COMPONENT(Embers, Visual, picture, grass)
    Picture picture;  ///< of one, in white
    Vec2 grass;       ///< from its lower to its upper edge

    struct Spark {
        Vec2 place;  ///< in the picture that they make
        Colour colour;
        float size = 1;
    };
    using Sparks = std::vector<Spark>;

    void burst(const Sparks& sparks, Vec2 middle, float size, float shining = 1.4f);
    bool isFlying() const { return !flying.empty(); }
    void putOut();

    void frame() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    struct Ember {
        Vec2 from, to, place, speed;
        Colour colour;
        float age, shining, ground, size;
    };
    void advance(Ember& one) const;
    void draw(Canvas& canvas, const Ember& one) const;

    std::vector<Ember> flying, fallen;
};

// What sparks make, 1 high.
Embers::Sparks sphereOf(const std::vector<Colour>& colours);
Embers::Sparks heartOf(const std::vector<Colour>& colours);

}  // namespace glow_colouring
