#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace guitar {

/// The guitar by itself, in its own scene.
class SceneManagerGuiter : public MiniGameManager {
public:
    MANAGER(SceneManagerGuiter, MiniGameManager, guiter)
    OPERATIONS(SceneManagerGuiter, PlayGuiterAnimation, StopGuiterAnimation)
    Ref<Animator> guiter;

    void started() override;
    void PlayGuiterAnimation(std::string stateName) { guiter->play(stateName); }
    void StopGuiterAnimation() { guiter->play("Idle"); }
};

}  // namespace guitar
