#pragma once
#include "core/game_frame/mini_game_manager.h"

namespace nail_salon {

/// All pictures of painted nails, and the way back to the hands that can be copied.
class Gallery : public MiniGameManager {
public:
    MANAGER(Gallery, MiniGameManager)
    OPERATIONS(Gallery, leave)
    void leave();
    void started() override;
};

}  // namespace nail_salon
