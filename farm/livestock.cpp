/*
 * Lets animals yield things to the child: a shorn fleece drops a tuft and grows again, and a fed
 * animal throws out one of its gifts. Both make the thing from a template through a Litter and
 * throw it towards the open side.
 */
#include "farm/livestock.h"

#include "world/world.h"

namespace farm {

void Fleece::shear() {
    auto figure = get<Figure>();
    Vec2 back = get<Movable>()->middle();
    auto tuft = tufts.make(wool, back);
    tuft->throwOut({World::openSide(back) * 2, 4});
    World::soundFrom("pop", back);
    figure->takeOff("fleece");
    // Shearing again before the wool is back starts the 0.9 seconds anew, instead of leaving two
    // regrowths pending.
    stopCalls();
    after(0.9f, [this, figure] {
        figure->wear("fleece");
        World::soundFrom("boing-small", position());
        punchScale(&object(), Vec2{0.16f, 0.16f} * object().localScale(), 0.5f);
    });
}

std::string GivingAnimal::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&gives});
    return mistake.empty() ? Animal::mistakeInScene() : mistake;
}

void GivingAnimal::fed(bool) {
    Vec2 place = position() + Vec2{0, 0.9f * object().scale().y};
    auto thing = given.make(randomOf(gives), place);
    thing->throwOut({World::openSide(place) * 2, spot() ? 3.6f : 7});  // below a ceiling
    punchScale(thing, thing->object().localScale() * 0.25f, 0.5f);
    World::soundFrom("pop", place);
}

}  // namespace farm
