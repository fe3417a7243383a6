#pragma once
#include "core/game_frame/mini_game_manager.h"

namespace guitar {

/// The guitar by itself, in its own scene.
class GuitarGame : public MiniGameManager {
public:
    MANAGER(GuitarGame, MiniGameManager)

    void started() override;
};

}  // namespace guitar
