#pragma once
#include "core/drag/drag.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace number_farming {

constexpr int noKind = 100;

/// A fruit, or a vegetable among them: on its plant, in the cart, on the truck, in the box. They differ in who takes them.
class Crop : public Drag {
public:
    COMPONENT(Crop, Drag, id)
    int id = noKind;          ///< the kind of fruit; vegetables have none
    bool wasInCart = false;   ///< has been put into the cart,
    bool wasOnTruck = false;  ///< and onto the truck

    void created() override;
    void started() override;
    void pressed() override;
    void released() override;
    /// Out of the heap, to be taken from there.
    void comeOut(Vec2 place);

private:
    void fall();
};

/// Where one crop grows. When it is taken, the next one grows at once.
class GrowingPlace : public Component {
public:
    COMPONENT(GrowingPlace, Component, order)
    int order = 8;                   ///< of what hangs here, in the draw list
    std::vector<Ref<Object>> kinds;  ///< one of these
    void grow(std::vector<Ref<Object>> kinds);
    void grow();
};

/// Takes crops and carries them in a heap that everybody sees growing.
class Load : public Drop {
public:
    COMPONENT(Load, Drop, heap, perRow, most, popUp, sign)
    Ref<Object> heap;  ///< the middle of its ground
    int perRow = 4;    ///< in the lowest row
    int most = 27;     ///< further ones sink into the heap
    Ref<Object> popUp;
    Ref<Text> sign;
    std::vector<Ref<Crop>> fruits;

    virtual bool takes(const Crop& crop) const = 0;
    /// A crop that it takes has been let go over it.
    virtual void add(Ref<Crop> crop);
    /// The next one that is not out yet; none if there is none.
    bool handOut();
    int left() const { return static_cast<int>(fruits.size()) - out; }
    /// Until there is something to count again.
    void hideSign();

protected:
    void say(int number);

private:
    Vec2 slot(int number) const;
    int out = 0;
};

}  // namespace number_farming
