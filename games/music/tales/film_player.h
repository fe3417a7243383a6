#pragma once
#include "engine/animator.h"
#include "engine/film/film.h"
#include "engine/interface/slider.h"
#include "engine/text.h"

namespace tales {

/// The screen on which a film runs. Its buttons hide themselves, and come back with a tap on the picture.
class FilmPlayer : public Component {
public:
    COMPONENT(FilmPlayer, Component, film, playSign, lockSign, replaySign, playPictures, lockPictures, replayPictures, slider,
              now, whole, buttons, lock, times, curtain, busy, audience)
    OPERATIONS(FilmPlayer, playPause, toggleLock, toggleReplay)
    Ref<Film> film;
    Ref<Sprite> playSign, lockSign, replaySign;
    std::vector<Picture> playPictures;    ///< while it plays, while it is paused
    std::vector<Picture> lockPictures;    ///< open, locked
    std::vector<Picture> replayPictures;  ///< goes on with the next film, repeats this one
    Ref<Slider> slider;
    Ref<Text> now, whole;
    Ref<Object> buttons;  ///< what the lock hides
    Ref<Object> lock;     ///< which stays
    Ref<Object> times;
    Ref<Animator> curtain;  ///< opens when the first picture is there
    Ref<Object> busy;       ///< shown while the film waits for the network
    Ref<Object> audience;   ///< sits below the film, where a screen leaves room

    bool isPaused = false, isLocked = false;
    bool areButtonsHidden = false;
    bool playsNext = false;  ///< the next film follows
    bool isSliderHeld = false;

    void playPause();
    void toggleLock();
    void toggleReplay();
    /// The finger takes hold of the slider (true) or lets it go.
    void holdSlider(bool isHeld);

    void created() override;
    void enabled() override;
    void disabled() override { busy->hide(); }
    void started() override { toggleReplay(); }
    void frame() override;

private:
    void toggleButtons();
    void showButtons(bool areShown);
    void hideButtonsLater();
    Routine waitToHide();
    void begin();
    void end();
    void showProgressLater();
    Routine bringProgressBack();
    void showProgress(bool isShown);
    void fillView();

    RoutineHandle hiding, returning;
};

/// A slider that the player follows, and that follows the player.
class SeekBar : public Slider {
public:
    COMPONENT(SeekBar, Slider, player)
    Ref<FilmPlayer> player;
    void pressed() override;
    void released() override;
};

}  // namespace tales
