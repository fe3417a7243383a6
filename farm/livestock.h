#pragma once
#include "core/world/creature.h"
#include "core/world/grower.h"
#include "engine/sprite.h"

namespace farm {

/// A thought beside somebody's head: what he would like to have. Hidden until then; `scale="-1 1"` lets it hang to the left.
class Wish : public Component {
public:
    COMPONENT(Wish, Component, picture)
    Ref<Sprite> picture;
    void appear(const Object& of);  ///< a thing, or its template
    void vanish();
    void started() override;

private:
    bool isSeen = false;
    Vec2 full;
};

/// A coat of wool on a figure that has a `fleece`. Shorn, it grows again while the child looks.
class Fleece : public Component {
public:
    COMPONENT(Fleece, Component, wool)
    Ref<Object> wool;
    /// A tuft of it falls off.
    void shear();

private:
    Litter tufts{8};
};

/// Gives something for whatever it eats, and some time later is hungry again.
class GivingAnimal : public Animal {
public:
    COMPONENT(GivingAnimal, Animal, gives, wish, likes)
    std::vector<Ref<Object>> gives;  ///< one of these
    Ref<Wish> wish;
    std::vector<Ref<Object>> likes;  ///< it thinks of one of these when it is hungry
    void eat(Movable& food) override;
    void started() override;
    std::string mistakeInScene() const override;

private:
    void beHungry() { wish->appear(*randomOf(likes)); }
    void give();
    Litter given{6};
};

}  // namespace farm
