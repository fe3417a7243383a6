#include "core/repair/repair.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/particles.h"
#include "engine/while.h"

static void stars(Vec2 place) { copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.6f); }

void Patch::released() {
    if (isLetGo()) {
        Picture picture = get<Sprite>()->picture;
        if (auto hole =
                firstUnder<Hole>([&](auto& one) { return one.template get<Sprite>()->picture == picture; }, {1.2f, 1.2f})) {
            accept();
            setPosition(hole->position());
            hole->destroy();
            onFixed(this);
        }
    }
    Drag::released();
}

void NailHammer::begin(std::vector<Ref<Object>> patches) {
    places = std::move(patches);
    counter = 0;
    setPosition(places.at(0)->position());
    show();
}

Routine NailHammer::strike() {
    While striking(isStriking);
    playUnlessAnswered("whoosh");
    co_await turnTo(this, 50, 0.15f);
    co_await turnTo(this, 0, 0.1f);
    play(hammerSound, {.overlaps = true});
    auto place = places.at(static_cast<size_t>(counter));
    copyAt(nail, place->position(), place);
    copyAt(objectTemplate("core/effects/spark"), place->position());
    punchScale(place, {0.15f, 0.15f}, 0.3f);
    if (++counter == static_cast<int>(places.size())) {
        hide();
        onDone();
    } else {
        co_await move(this, places[static_cast<size_t>(counter)]->position(), 0.6f);
    }
}

void RepairBrush::take(Colour colour) {
    this->colour = colour;
    show();
    for (auto& sprite : object().allBelow<Sprite>())
        if (sprite->name() == "Tip") sprite->colour = colour;
    onTaken();
}

void RepairBrush::pressed() {
    Tool::pressed();
    surface->get<Collider>()->setOn(true);
    auto spray = object().getBelow<Particles>(true);
    spray->tints = {colour};
    spray->play();
}

void RepairBrush::rest() {
    surface->get<Collider>()->setOn(false);
    object().getBelow<Particles>(true)->stop();
    stars(position());
    onRest();
}

void ColourTab::tapped() {
    playRight();
    stars(position());
    punchScale(this, {0.3f, 0.3f}, 0.3f);
    tick->show();
    tick->setPosition(position() + Vec2{0.5f, -0.5f});
    brush->take(colour);
}
