/*
 * Lets a child mend things: a patch closes the hole with its picture, a hammer drives nails place
 * by place, and a brush paints a surface while it is held. `ColourTab` hands its colour to the
 * brush through `take`; `pressed` then switches the surface's collider on and `rest` switches it
 * off. Events tell listeners when a step is done.
 */
#include "core/repair/repair.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/particles.h"
#include "engine/while.h"

static void stars(Vec2 place) { copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.6f); }

bool Patch::fits(const Hole& hole) const { return hole.get<Sprite>()->picture == get<Sprite>()->picture; }

void Patch::placed(Ref<Hole> hole) {
    // Has to come before the hole is destroyed, as its position is needed.
    setPosition(hole->position());
    hole->destroy();
    onFixed(this);
}

void NailHammer::begin(std::vector<Ref<Object>> all) {
    places = std::move(all);
    driven = 0;
    // `at` throws for an empty list, so there must be at least one place.
    setPosition(places.at(0)->position());
    show();
}

Routine NailHammer::strike() {
    While striking(isStriking);
    playUnlessAnswered("whoosh");
    co_await turnTo(this, 50, 0.15f);
    co_await turnTo(this, 0, 0.1f);
    play(hammerSound, {.overlaps = true});
    auto place = places.at(driven);
    copyAt(nail, place->position(), place);
    copyAt(objectTemplate("core/effects/spark"), place->position());
    punchScale(place, {0.15f, 0.15f}, 0.3f);
    // After the last nail `driven` equals the number of places, so there is none left to move to.
    if (++driven == places.size()) {
        hide();
        onDone();
    } else {
        co_await move(this, places[driven]->position(), 0.6f);
    }
}

void RepairBrush::take(Colour colour) {
    this->colour = colour;
    show();
    object().child("Tip")->get<Sprite>()->colour = colour;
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
