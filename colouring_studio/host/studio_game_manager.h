#pragma once
#include "colouring_studio/host/painting.h"
#include "colouring_studio/host/quick_draw.h"

namespace colouring_studio {

/// The root of whom the child plays with. A game adds its own component and a collider; `Model` below it has a `CharacterModel`.
class PlayerCharacter : public Component {
public:
    COMPONENT(PlayerCharacter, Component)
    Ref<CharacterModel> model() const { return object().getBelow<CharacterModel>(); }
};

/// A game that is played with who was just coloured. It begins when the player stands there, waits while the child draws
/// something in between, and ends with a trophy and the way back to the menu.
class StudioGameManager : public Manager {
public:
    COMPONENT(StudioGameManager, Manager, playerTemplate, playerHolder, sceneElement, winEffect, gameWinSound)
    static constexpr float momentToLook = 0.8f;  ///< after a quick draw, until moving things answer the finger again

    static inline Event<> onEndGameRequested;  ///< its last scene begins: nothing can be drawn any more
    static inline Event<colouring_studio::GameCategory> onMiniGameComplete;  ///< won
    Ref<Object> playerTemplate;                                              ///< with a `PlayerCharacter`
    Ref<Object> playerHolder;                                                ///< where the player comes
    Ref<Object> sceneElement;                                                ///< all else of the game
    Ref<Object> winEffect;
    AudioClip gameWinSound;
    Ref<PlayerCharacter> playerCharacter;
    bool isPaused = false;

    virtual colouring_studio::GameCategory gameCategory() const = 0;
    virtual void onGameWin();
    /// So that nobody meets itself as something to colour.
    static void removePlayersTwins(std::vector<Ref<QuickDrawItem>>& items);

    void created() override;
    void started() override;
    void frame() override;

protected:
    virtual void initialize() = 0;  ///< the player is there
    virtual void updateGame() = 0;  ///< each frame that is not paused
    virtual void onPause() = 0;
    virtual void onResume() = 0;

private:
    void pauseGameplay();
    void resumeGameplay();
};

}  // namespace colouring_studio
