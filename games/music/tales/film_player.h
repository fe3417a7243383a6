#pragma once
#include "engine/animator.h"
#include "engine/film/film.h"
#include "engine/interface/slider.h"
#include "engine/text.h"

namespace tales {

/// The screen on which a film runs. Its buttons hide themselves, and come back with a tap on the picture.
class FilmPlayer : public Component {
public:
    COMPONENT(FilmPlayer, Component, videoPlayer, playPauseButtonImage, lockImage, replayImage, buttonPictures, lockPictures,
              replayPictures, slider, currentTimeText, totalTimeText, allButton, lockButton, timeViewer, curtain, busy, audience)
    OPERATIONS(FilmPlayer, playPause, onLockButtonClick, replayOnOff)
    Ref<Film> videoPlayer;
    Ref<Sprite> playPauseButtonImage, lockImage, replayImage;
    std::vector<Picture> buttonPictures;  ///< while it plays, while it is paused
    std::vector<Picture> lockPictures;    ///< open, locked
    std::vector<Picture> replayPictures;  ///< goes on with the next film, repeats this one
    Ref<Slider> slider;
    Ref<Text> currentTimeText, totalTimeText;
    Ref<Object> allButton;   ///< what the lock hides
    Ref<Object> lockButton;  ///< which stays
    Ref<Object> timeViewer;
    Ref<Animator> curtain;  ///< opens when the first picture is there
    Ref<Object> busy;       ///< shown while the film waits for the network
    Ref<Object> audience;   ///< sits below the film, where a screen leaves room

    bool isPaused = false, isLocked = false;
    bool areButtonsHidden = false;
    bool playsNext = false;          ///< the next film follows
    bool isProgressStopped = false;  ///< the finger holds the slider

    void playPause();
    void onLockButtonClick();
    void replayOnOff();
    /// The finger takes hold of the slider (true) or lets it go.
    void stopProgress(bool enable);

    void created() override;
    void enabled() override;
    void disabled() override { busy->hide(); }
    void started() override { replayOnOff(); }
    void frame() override;

private:
    void checkSingleTap();
    void enableDisableButton(bool enable);
    void hideButtonsLater();
    Routine disableButton();
    void onVideoPrepared();
    void onVideoEnd();
    void seekComplete();
    Routine seekCompleteDelay();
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
