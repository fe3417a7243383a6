#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/audio_source.h"
#include "engine/particles.h"

namespace tap_tap_colouring {

class TapTapColouringGame;

/// A white region of a page. One tap colours it.
class Region : public Component {
public:
    COMPONENT(Region, Component, colourImage, nextImage, imagePlace)
    Ref<Object> colourImage;
    std::vector<Ref<Object>> nextImage;  ///< what the tap reveals besides, such as more regions
    Ref<Object> imagePlace;              ///< where the bird comes to show it; in its middle unless said otherwise
    bool isTouched = false;

    void started() override;
    void pressed() override;
    Vec2 place() const;
};

/// One page, from its first white region to the last.
class TapTapColouringPage : public Component {
public:
    COMPONENT(TapTapColouringPage, Component)
    std::vector<Ref<Region>> colouringItems;  ///< all of them, in the order in which the bird shows them
    static inline int waitTime = 0;           ///< idle seconds, also those of the page before
    int itemsTouchedCounter = 0;
    Ref<TapTapColouringGame> game;

    void created() override;
    void started() override;
    void onColourItemTouched();
    Routine startCounter();
    void appearHint();
};

/// Pages on which every tap colours something. When one is finished, two buttons offer the next one or the same again.
class TapTapColouringGame : public MiniGameManager {
public:
    MANAGER(TapTapColouringGame, MiniGameManager, bird, sound, sounds, pageTemplates, buttons, buttonsPlace, audioSource,
            endParticle)
    OPERATIONS(TapTapColouringGame, playNext, playAgain, playGameOverSound, playShowSound, playCheerSound, gameOver)
    Ref<Object> bird;
    Ref<AudioSource> birdSound;
    Ref<AudioSource> sound;         ///< for what movements call
    std::vector<AudioClip> sounds;  ///< a page is finished, the buttons come, cheers
    int coloringPageNumber = 0;
    std::vector<Ref<Object>> pageTemplates;
    Ref<Object> buttons, buttonsPlace;
    Vec2 buttonsHome;
    Ref<Object> newColouringPage;
    static inline Event<> onTapTapColouringOver;
    bool areButtonsLocked = true;
    RoutineHandle buttonAnimation;
    AudioClip audioSource;  ///< each tap
    Ref<Particles> endParticle;
    Vec2 defaultButtonScale;

    void created() override;
    void started() override;
    void playNext();
    void playAgain();
    void loadNextColouringPage();
    void finishPage();
    void hideBird();
    Routine animateButtons();
    void stopButtonsAnimation();
    void playGameOverSound();
    void playShowSound();
    void playCheerSound();
    void gameOver();

private:
    void leavePage();
    void pulse(int button);
    void playUnlessBusy(const AudioClip& clip);
};

}  // namespace tap_tap_colouring
