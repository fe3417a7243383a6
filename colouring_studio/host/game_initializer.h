#pragma once
#include "colouring_studio/host/game_scene_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "engine/until_closed.h"

namespace colouring_studio {

/// Starts the studio: its sounds, what the child has coloured on earlier days, and the first scene.
class GameInitializer : public Manager {
public:
    MANAGER(GameInitializer, Manager, menuMusic, drawMusic, sounds, splashScreen, version, opening)
    AudioClip menuMusic, drawMusic;
    Ref<Object> sounds;
    Ref<Animator> splashScreen;  ///< a box of paints that opens
    Ref<Text> version;           ///< of the app
    AudioClip opening;

    /// For the managers of the other scenes: whether the host is there. Where one is opened alone, the host comes, and then opens
    /// that scene with the first figure of the category.
    static bool isHosting(GameMode mode, GameCategory category = GameCategory::animal);

    void created() override;
    void destroyed() override;
    void started() override;

private:
    void changeMusic(GameMode mode) const;
    void showBanner(GameMode mode) const;
    Routine openBox();
    void chooseFirstFigure() const;

    static inline UntilClosed<std::optional<GameMode>> firstMode;  ///< where a scene was opened alone
    static inline UntilClosed<GameCategory> firstCategory{GameCategory::animal};
};

}  // namespace colouring_studio
