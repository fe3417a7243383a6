#include "world/hand_on.h"

#include "engine/touch.h"

void pressInstead(Ref<Object> thing) {
    handTouchTo(thing);
    for (size_t i = 0; thing && i < thing->allComponents().size(); i++)
        if (Component& one = *thing->allComponents()[i]; one.isOn() && !one.isLeaving()) one.pressed();
}
