#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "engine/sprite.h"
#include "petcare/mud_room/mud_pet.h"
#include "petcare/mud_room/tools.h"

namespace washing_corner {

/// Its water is hot, cold or off, and washes whoever stands below it.
class WallShower : public Component {
public:
    enum class Water { off, hot, cold };
    COMPONENT(WallShower, Component, jet, spray, steam, fog, hotWheel, coldWheel, width)
    OPERATIONS(WallShower, toggle)
    std::vector<Ref<Particles>> jet, steam;
    Ref<Particles> spray;  ///< splashes on whoever is below
    Ref<Object> fog;       ///< on the mirror, while the water is hot
    Ref<Object> hotWheel, coldWheel;
    float width = 3.2f;

    /// This wheel was turned: its water comes, or nothing does any more. Deaf while the wheels turn.
    void turn(Water to);
    /// Without a wheel: it runs cold, or no more.
    void toggle() { turn(runs == Water::off ? Water::cold : runs); }
    Water water() const { return runs; }
    void frame() override;

private:
    bool isBelow(const mud_room::MudPet& pet) const;
    Routine wash(Ref<mud_room::MudPet> pet);
    Water runs = Water::off;
    bool isTurning = false;
    std::vector<Ref<mud_room::MudPet>> wet;
};

class ShowerWheel : public SceneTap {
public:
    COMPONENT(ShowerWheel, SceneTap, shower, isHot)
    Ref<WallShower> shower;
    bool isHot = false;

protected:
    void answer() override;
};

/// Lathers pets, each time it is taken in another colour.
class Soap : public mud_room::PetTool {
public:
    COMPONENT(Soap, PetTool, colours, bar)
    std::vector<Colour> colours;
    Ref<Sprite> bar;
    void started() override;
    void released() override;

protected:
    void touches(Object& thing) override;

private:
    size_t next = 0;
};

/// Whoever sits here is busy. The chain flushes.
class Toilet : public Spot {
public:
    COMPONENT(Toilet, Spot, swirl)
    OPERATIONS(Toilet, flush)
    Ref<Particles> swirl;
    Toilet();
    void flush();

protected:
    void came(Movable& thing) override;
};

/// Shows where to go from the first touch of a pet until one of them comes there; while that is out of view, from the edge of
/// the screen.
class Invitation : public Component {
public:
    COMPONENT(Invitation, Component, arrow, range)
    Ref<Object> arrow;
    float range = 1.8f;
    void started() override;
    void frame() override;

private:
    Vec2 home;  ///< of the arrow
    bool wasTouched = false, isAccepted = false;
};

}  // namespace washing_corner
