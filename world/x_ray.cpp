/*
 * Builds a see-through double of a thing: sprites are recoloured by brightness, and figures turn
 * into bones that greet, or just get a tint. Recoloured pictures are kept in `known` for later
 * looks. The pupils' resting places are recorded at start, and later eye movement is measured from
 * them.
 */
#include "world/x_ray.h"

#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/palette.h"
#include "engine/sprite.h"
#include "world/creature.h"
#include "world/world.h"

void XRay::started() {
    for (auto& pupil : pupils) pupilsAtRest.push_back(pupil->localPosition());
}

void XRay::lookTowards(Vec2 way) {
    // Each call covers 12% of the way left, so the pupils glide; `pupils` must not grow after
    // `started`, since both lists share the index.
    for (size_t i = 0; i < pupils.size(); i++)
        pupils[i]->setLocalPosition(mix(pupils[i]->localPosition(), pupilsAtRest[i] + way.direction() * 0.13f, 0.12f));
}

Ref<Object> XRay::lookThrough(Movable& thing) {
    auto look = copyLooks(&thing, this);
    for (auto& sprite : look->allBelow<Sprite>(true)) sprite->picture = through(sprite->picture);
    auto inside = look->child("Inside");
    if (inside) inside->show();
    // Paired by index, so the copy must list its figures in the same order as the original.
    auto bodies = thing.object().allBelow<Figure>(true), seen = look->allBelow<Figure>(true);
    for (size_t i = 0; i < bodies.size(); i++) {
        auto somebody = bodies[i]->get<Creature>();
        auto own = somebody ? somebody->bones.puppet : nullptr;
        if (!own && !bodies[i]->get<Person>()) {
            seen[i]->colour = colour("sky-mid").faded(0.8f);
            continue;
        }
        // A creature's own puppet wins over the shared `bones`.
        seen[i]->become(own ? own->name() : bones->get<Figure>()->figureName());
        auto animator = seen[i]->object().add<Animator>();
        auto greeting = somebody->posture() + "_hello";
        animator->raise(somebody->posture());
        animator->play(animator->knows(greeting) ? greeting : "hello");
        somebody->does("hello");
    }
    if (!inside) World::soundFrom(hum, position());  // bags go by all day
    return look;
}

/// As on glass: the darker it is, the brighter it shines.
Picture XRay::through(const Picture& picture) {
    if (!picture) return {};
    auto seen = std::ranges::find(known, picture, &Seen::picture);
    if (seen != known.end()) return seen->through;
    Texture pixels = picture.texture();
    Colour thin = colour("sea-mid"), dense = colour("sky-light");
    for (auto& pixel : pixels.paint()) {
        float light = (0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b) / 255, solid = pixel.a / 255.f;
        // Opaque black gets `dense` at 0.95 opacity, opaque white `thin` at 0.5; clear pixels stay
        // clear.
        pixel = Pixel::of(mix(dense, thin, light).faded(solid * mix(0.95f, 0.5f, light)));
    }
    return known.emplace_back(picture, Picture::from(pixels, picture.box())).through;
}
