#pragma once
#include "world/grower.h"

namespace mud_room {

/// Gives its things one after the other. There is always more, so what is dropped is gone.
class Supply : public Grower {
public:
    COMPONENT(Supply, Grower)
    Ref<Movable> lastTaken() const { return taken; }

protected:
    void left(Movable& thing) override {
        taken = &thing;
        thing.missed = Missed::sinks;
        Grower::left(thing);
    }
    Ref<Object> next() override { return grows[count++ % grows.size()]; }

private:
    size_t count = 0;
    Ref<Movable> taken;
};

}  // namespace mud_room
