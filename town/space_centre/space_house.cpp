#include "town/space_centre/space_house.h"

#include "core/world/world.h"

namespace space_centre {

SpaceHouseController::SpaceHouseController() {
    takes = "Person";
    does = "floating";
}

void SpaceHouseController::came(Movable& person) {
    worn = copy(spaceSuit, &person.object());
    worn->show();
}

void SpaceHouseController::left(Movable&) {
    if (worn) worn->destroy();
    turning = 0;
    pivot->setLocalTurn(0);
}

void SpaceHouseController::spin(float degrees) {
    if (!first()) return;
    turning = degrees;
    World::soundFrom(tapBtn, position());
}

void SpaceHouseController::frame() {
    if (turning != 0) pivot->setLocalTurn(pivot->localTurn() + turning);
}

}  // namespace space_centre
