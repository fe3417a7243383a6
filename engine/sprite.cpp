/*
 * Draws a picture at the place of its object: in tiles, stretched, filled in part or plain, the
 * first of these that applies. `box` is in the sprite's own measure and already mirrored, `bounds`
 * brings it into the world, and `isPaintedAt` goes back from the world to a spot of the picture. A
 * change of the layout in `draw` thus concerns these too.
 */
#include "engine/sprite.h"

#include "engine/canvas.h"

namespace {

/// What of a square of size 1 a hand has passed that goes round from the top, as triangles around the middle.
template <class Call>
void eachSlice(float fill, Call&& call) {
    Vec2 middle{0.5f, 0.5f}, last{0.5f, 1};
    auto at = [&](float share) {
        Vec2 way = turned({0, 1}, -360 * share);
        // Draws the direction out to the edge: at an eighth, (0.71, 0.71) becomes (0.5, 0.5),
        // which from the middle is the corner (1, 1).
        return middle + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    // Stops at each corner, as a slice has one straight outer edge. A fill of 0.5 makes three
    // slices, which end at 0.125, 0.375 and 0.5.
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
        Vec2 next = at(std::min(fill, corner));
        call(std::array{middle, last, next, next});
        if (fill <= corner) return;
        last = next;
    }
}

}  // namespace

Rect Sprite::box() const {
    if (!picture) return {};
    Rect box = tiles == Vec2{} ? picture.box() : Rect::around({0, 0}, tiles);
    box = {box.min - stretch / 2, box.max + stretch / 2};
    // The ends swap along with their signs, so that min stays the lower one: -1 to 3 becomes -3 to
    // 1.
    if (mirrorX) box = {{-box.max.x, box.min.y}, {-box.min.x, box.max.y}};
    if (mirrorY) box = {{box.min.x, -box.max.y}, {box.max.x, -box.min.y}};
    return box;
}

Rect Sprite::bounds() const { return picture ? object().world().around(box()) : Rect{}; }

bool Sprite::isPaintedAt(Vec2 place) const {
    Affine world = object().world();
    if (colour.a < 0.5f || world.determinant() == 0) return false;
    Vec2 at = world.inverse()(place);
    if (!picture || !box().holds(at)) return false;
    // The box is mirrored already, so this comes after the look into it and leads back to the
    // picture as it is stored.
    at = at * Vec2{mirrorX ? -1.f : 1.f, mirrorY ? -1.f : 1.f};
    Rect whole = picture.box();
    if (tiles != Vec2{}) {
        Vec2 size = whole.size();
        at += tiles / 2;
        return picture.isPaintedAt({std::fmod(at.x, size.x) / size.x, std::fmod(at.y, size.y) / size.y});
    }
    // The line in the middle fills all that is drawn out.
    Vec2 drawnOut = Rect::around({}, stretch).nearest(at - whole.middle());
    return picture.isPaintedAt(whole.shareOf(at - drawnOut));
}

void Sprite::draw(Canvas& canvas) const {
    if (!picture || fill <= 0) return;
    Affine place = object().world();
    if (mirrorX || mirrorY) place = place * Affine{mirrorX ? -1.f : 1.f, 0, 0, mirrorY ? -1.f : 1.f, 0, 0};
    if (tiles != Vec2{}) {
        Vec2 size = picture.size();
        // A size of 0 would keep the loops below from moving on.
        if (size.x <= 0 || size.y <= 0) return;
        for (float y = 0; y < tiles.y; y += size.y)
            for (float x = 0; x < tiles.x; x += size.x) {
                // The last ones are cut: 5 in tiles of 2 gives 2, 2 and 1, which shows half the
                // picture.
                Vec2 piece{std::min(size.x, tiles.x - x), std::min(size.y, tiles.y - y)}, low = Vec2{x, y} - tiles / 2;
                canvas.part(picture, {{0, 0}, {piece.x / size.x, piece.y / size.y}}, {low, low + piece}, place, colour);
            }
        return;
    }
    if (stretch != Vec2{}) return drawStretched(canvas, place);
    if (fill >= 1) return canvas.picture(picture, place, colour);
    Rect whole = picture.box();
    if (fillWay == Way::round)
        return eachSlice(fill, [&](std::array<Vec2, 4> spots) {
            auto corners = spots;
            for (auto& corner : corners) corner = place(whole.min + corner * whole.size());
            canvas.piece(picture, corners, spots, colour);
        });
    Rect shares{{0, 0}, {1, 1}};
    if (fillWay == Way::right) shares.max.x = fill;
    if (fillWay == Way::left) shares.min.x = 1 - fill;
    if (fillWay == Way::up) shares.max.y = fill;
    if (fillWay == Way::down) shares.min.y = 1 - fill;
    canvas.part(picture, shares, {whole.min + shares.min * whole.size(), whole.min + shares.max * whole.size()}, place, colour);
}

/// In nine parts, of which the ones in the middle are as thin as a line in the picture.
void Sprite::drawStretched(Canvas& canvas, const Affine& place) const {
    constexpr float line = 0.005f;
    Rect whole = picture.box();
    // The middle line takes up the whole stretch, so the corners keep their scale: 2 wide with a
    // stretch of 4 is cut at -3, -2.01, 2.01 and 3, and the outer 0.99 is 0.495 of 2.
    Vec2 middle = whole.middle(), half = stretch / 2 + whole.size() * line;
    struct Cut {
        float share;  ///< of the picture
        Vec2 at;
    };
    std::array<Cut, 4> cuts{
        {{0, whole.min - stretch / 2}, {0.5f - line, middle - half}, {0.5f + line, middle + half}, {1, whole.max + stretch / 2}}};
    for (size_t x = 0; x < 3; x++)
        for (size_t y = 0; y < 3; y++)
            canvas.part(picture, {{cuts[x].share, cuts[y].share}, {cuts[x + 1].share, cuts[y + 1].share}},
                        {{cuts[x].at.x, cuts[y].at.y}, {cuts[x + 1].at.x, cuts[y + 1].at.y}}, place, colour);
}
