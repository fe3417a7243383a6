#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace guitar {

/// The guitar by itself, in its own scene.
class GuitarGame : public MiniGameManager {
public:
    MANAGER(GuitarGame, MiniGameManager, guitar)
    OPERATIONS(GuitarGame, playGuitarAnimation, stopGuitarAnimation)
    Ref<Animator> guitar;

    void started() override;
    void playGuitarAnimation(std::string stateName) { guitar->play(stateName); }
    void stopGuitarAnimation() { guitar->play("Idle"); }
};

}  // namespace guitar
