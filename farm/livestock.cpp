#include "farm/livestock.h"

#include "core/world/world.h"

namespace farm {

void Wish::started() {
    full = object().localScale();
    hide();
}

void Wish::appear(const Object& of) {
    picture->picture = of.get<Sprite>()->picture;
    isSeen = true;
    show();
    object().setLocalScale(0);
    scaleTo(this, full, 0.4f).ease(Ease::backOut);
    World::soundFrom("pop", position());
}

void Wish::vanish() {
    if (!std::exchange(isSeen, false)) return;
    scaleTo(this, 0, 0.2f).then([this] { hide(); });
}

void Fleece::shear() {
    auto figure = get<Figure>();
    Vec2 back = get<Movable>()->middle();
    auto tuft = copyAt(wool, back)->get<Movable>();
    tufts.add(tuft);
    tuft->letGo({World::openSide(back) * randomFloat(1.6f, 3), 4});
    World::soundFrom("pop", back);
    figure->takeOff("fleece");
    stopCalls();
    after(0.9f, [this, figure] {
        figure->wear("fleece");
        World::soundFrom("boing-small", position());
        punchScale(&object(), Vec2{0.16f, 0.16f} * object().localScale(), 0.5f);
    });
}

std::string GivingAnimal::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&gives, &likes});
    return mistake.empty() ? Animal::mistakeInScene() : mistake;
}

void GivingAnimal::started() {
    Animal::started();
    if (wish) after(3, &GivingAnimal::beHungry);
}

void GivingAnimal::eat(Movable& food) {
    Animal::eat(food);
    if (wish) {
        stopCalls(&GivingAnimal::beHungry);
        wish->vanish();
        after(15, &GivingAnimal::beHungry);
    }
    after(1.4f, &GivingAnimal::give);
}

void GivingAnimal::give() {
    Vec2 place = position() + Vec2{0, 0.9f * object().scale().y};
    auto thing = copyAt(randomOf(gives), place)->get<Movable>();
    if (!thing->get<Spare>()) thing->object().add<Spare>();
    given.add(thing);
    thing->letGo({World::openSide(place) * 2.6f, 3.6f});
    punchScale(thing, thing->object().localScale() * 0.25f, 0.5f);
    World::soundFrom("pop", place);
}

}  // namespace farm
