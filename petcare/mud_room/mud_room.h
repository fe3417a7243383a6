#pragma once
#include "core/world/world.h"

namespace mud_room {

/// The house where pets may be as dirty as they like.
class SceneManagerMudRoom : public World {
public:
    MANAGER(SceneManagerMudRoom, World, bgSound)
    AudioClip bgSound;
    void started() override;

private:
    void letPetsIn();
};

}  // namespace mud_room
