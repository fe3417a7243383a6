#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace guitar {

/// The guitar by itself, in its own scene.
class SceneManagerGuitar : public MiniGameManager {
public:
    MANAGER(SceneManagerGuitar, MiniGameManager, guitar)
    OPERATIONS(SceneManagerGuitar, playGuitarAnimation, stopGuitarAnimation)
    Ref<Animator> guitar;

    void started() override;
    void playGuitarAnimation(std::string stateName) { guitar->play(stateName); }
    void stopGuitarAnimation() { guitar->play("Idle"); }
};

}  // namespace guitar
