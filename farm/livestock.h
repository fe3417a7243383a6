#pragma once
#include "world/creature.h"
#include "world/grower.h"

namespace farm {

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

/// Gives something for whatever it eats.
class GivingAnimal : public Animal {
public:
    COMPONENT(GivingAnimal, Animal, gives)
    std::vector<Ref<Object>> gives;  ///< one of these
    std::string mistakeInScene() const override;

protected:
    void fed(bool isWished) override;

private:
    Litter given{6};
};

}  // namespace farm
