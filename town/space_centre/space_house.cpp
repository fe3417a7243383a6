#include "town/space_centre/space_house.h"

#include "core/people/made_person.h"
#include "engine/figure.h"
#include "engine/palette.h"
#include "world/world.h"

namespace space_centre {

namespace {

/// Whatever somebody has on below the neck, in white, with coloured boots and gloves. What was dark becomes white, too.
Picture suited(const std::string& joint, const Picture& own) {
    auto isOn = [&](const char* part) { return joint.starts_with(part); };
    bool isEnd = isOn("hand") || isOn("foot");
    if (!isEnd && !isOn("hips") && !isOn("chest") && !isOn("neck") && !isOn("upper_") && !isOn("lower_")) return own;
    Texture pixels = own.texture();
    auto light = [](const Pixel& pixel) { return 0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b; };
    float most = 1;
    for (auto& pixel : pixels.pixels())
        if (pixel.a > 200) most = std::max(most, light(pixel));
    Colour dark = colour(isEnd ? "apricot-dark" : "milk-dark"), bright = colour(isEnd ? "apricot-light" : "milk-light");
    for (auto& pixel : pixels.paint()) {
        float share = std::clamp((light(pixel) / most - 0.55f) / 0.45f, 0.f, 1.f);
        pixel = Pixel::of(mix(dark, bright, share).faded(pixel.a / 255.f));
    }
    return Picture::from(pixels, own.box());
}

}  // namespace

WeightlessRoom::WeightlessRoom() {
    takes = "Person";
    does = "floating";
}

void WeightlessRoom::came(Movable& person) {
    auto made = person.get<MadePerson>();
    if (!made || made->characterId < 0) {  // whom the child has made keeps the clothes that it chose
        worn = copy(spaceSuit, &person.object());
        worn->show();
        person.get<Figure>()->repaint(suited);
    }
    after(0, [who = person.get<Creature>()] {  // before it floats
        if (who && who->spot()) who->does("drop");
    });
}

void WeightlessRoom::left(Movable& person) {
    if (worn) worn->destroy();
    person.get<Figure>()->repaint({});
    turning = 0;
    pivot->setLocalTurn(0);
}

void WeightlessRoom::spin(float degrees) {
    if (!first()) return;
    turning = degrees;
    World::soundFrom("boing-low", position());
}

void WeightlessRoom::frame() {
    if (turning != 0) pivot->setLocalTurn(pivot->localTurn() + turning);
}

}  // namespace space_centre
