#pragma once
#include "world/world.h"

namespace mud_room {

/// The house where pets may be as dirty as they like.
class MudRoom : public World {
public:
    MANAGER(MudRoom, World)
    void started() override;

private:
    void letPetsIn();
};

}  // namespace mud_room
