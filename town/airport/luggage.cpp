#include "core/world/world.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/palette.h"
#include "engine/sprite.h"
#include "town/airport/airport.h"

namespace airport {

void LuggageBelt::ended(Spot& tray) {
    if (auto rider = tray.first(); rider && rider->get<Creature>()) tray.pushOut(*rider);
}

// ---- Looking through things

void XRay::started() {
    looks.resize(trays.size());
    for (auto& pupil : pupils) eyes.push_back(pupil->localPosition());
}

void XRay::frame() {
    Ref<Object> nearest;
    for (size_t i = 0; i < trays.size(); i++) {
        auto& look = looks[i];
        auto thing = trays[i]->first();
        bool isHere = thing && trays[i]->object().isActive() && std::abs(thing->position().x - position().x) < reach;
        if (!isHere) thing = nullptr;
        if (look.of != thing || (thing && look.load != thing->load().size())) show(look, thing);
        if (!look.seen) continue;
        look.seen->setPosition(thing->position());
        nearest = look.seen;
    }
    for (size_t i = 0; i < pupils.size(); i++) {
        Vec2 way = nearest ? nearest->position() - position() : Vec2{0, 0.3f};
        pupils[i]->setLocalPosition(mix(pupils[i]->localPosition(), eyes[i] + way.direction() * 0.12f, 0.1f));
    }
}

void XRay::show(Look& look, Ref<Movable> thing) {
    if (look.seen) look.seen->destroy();
    look = {thing, thing ? thing->load().size() : 0, nullptr};
    if (!thing) return;
    look.seen = copyLooks(thing, this);
    for (auto& sprite : look.seen->allBelow<Sprite>(true)) sprite->picture = through(sprite->picture);
    if (auto inside = look.seen->child("Inside")) inside->show();
    auto bodies = thing->object().allBelow<Figure>(true), seen = look.seen->allBelow<Figure>(true);
    for (size_t i = 0; i < bodies.size(); i++) {
        auto person = bodies[i]->get<Person>();
        if (!person) {
            seen[i]->colour = colour("sky-mid").faded(0.8f);
            continue;
        }
        seen[i]->become(bones->get<Figure>()->figureName());
        auto animator = seen[i]->object().add<Animator>();
        animator->raise(person->posture());
        animator->play(person->posture() + "_hello");
        person->does("hello");
    }
    World::soundFrom(hum, position());
}

/// As on glass: the darker it is, the brighter it shines.
Picture XRay::through(const Picture& picture) {
    if (!picture) return {};
    auto& made = known[picture.name()];
    if (made) return made;
    Texture pixels = picture.texture();
    Colour thin = colour("sea-mid"), dense = colour("sky-light");
    for (auto& pixel : pixels.paint()) {
        float light = (0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b) / 255, solid = pixel.a / 255.f;
        pixel = Pixel::of(mix(dense, thin, light).faded(solid * mix(0.95f, 0.5f, light)));
    }
    return made = Picture::from(pixels, picture.box());
}

}  // namespace airport
