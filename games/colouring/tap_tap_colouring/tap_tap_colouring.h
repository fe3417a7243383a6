#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/audio_source.h"
#include "engine/particles.h"

namespace tap_tap_colouring {

class SceneManagerTapTapColoring;

/// A white region of a page. One tap colours it.
class ColoringObject : public Component {
public:
    COMPONENT(ColoringObject, Component, colorImage, nextImage, imagePosition)
    Ref<Object> colorImage;
    std::vector<Ref<Object>> nextImage;  ///< what the tap reveals besides, such as more regions
    Ref<Object> imagePosition;           ///< where the bird comes to show it; in its middle unless said otherwise
    bool isTouched = false;

    void started() override;
    void pressed() override;
    Vec2 place() const;
};

/// One page, from its first white region to the last.
class ColoringPage : public Component {
public:
    COMPONENT(ColoringPage, Component)
    std::vector<Ref<ColoringObject>> coloringItems;  ///< all of them, in the order in which the bird shows them
    static inline int waitTime = 0;                  ///< idle seconds, also those of the page before
    int itemsTouchedCounter = 0;
    Ref<SceneManagerTapTapColoring> obj;

    void created() override;
    void started() override;
    void OnColorItemTouched();
    Routine StartCounter();
    void AppearHint();
};

/// Pages on which every tap colours something. When one is finished, two buttons offer the next one or the same again.
class SceneManagerTapTapColoring : public MiniGameManager {
public:
    MANAGER(SceneManagerTapTapColoring, MiniGameManager, bird, sound, sounds, coloringPagesPrefabs, buttons, buttonsMovePos,
            audioSource, endParticle)
    OPERATIONS(SceneManagerTapTapColoring, NextButtonClick, RestartButtonClick, PlayGameOverSound, PlayShowSound, PlayCheerSound,
               GameOver)
    Ref<Object> bird;
    Ref<AudioSource> birdSound;
    Ref<AudioSource> sound;         ///< for what movements call
    std::vector<AudioClip> sounds;  ///< a page is finished, the buttons come, cheers
    int coloringPageNumber = 0;
    std::vector<Ref<Object>> coloringPagesPrefabs;
    Ref<Object> buttons, buttonsMovePos;
    Vec2 buttonsDefaultPos;
    Ref<Object> newColoringPage;
    static inline Event<> OnTapTapColoringOver;
    bool disableButtonClick = true;
    RoutineHandle buttonAnimation;
    AudioClip audioSource;  ///< each tap
    Ref<Particles> endParticle;
    Vec2 defaultButtonScale;

    void created() override;
    void started() override;
    void NextButtonClick();
    void RestartButtonClick();
    void LoadNextColoringPage();
    void finishPage();
    void hideBird();
    Routine AnimateButtons();
    void StopButtonsAnimation();
    void PlayGameOverSound();
    void PlayShowSound();
    void PlayCheerSound();
    void GameOver();

private:
    void leavePage();
    void pulse(int button);
    void playUnlessBusy(const AudioClip& clip);
};

}  // namespace tap_tap_colouring
