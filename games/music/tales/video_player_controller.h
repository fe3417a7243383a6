#pragma once
#include "engine/animator.h"
#include "engine/film/film.h"
#include "engine/interface/slider.h"
#include "engine/text.h"

namespace tales {

/// The screen on which a film runs. Its buttons hide themselves, and come back with a tap on the picture.
class VideoPlayerController : public Component {
public:
    COMPONENT(VideoPlayerController, Component, videoPlayer, playPauseButtonImg, lockImage, replayImg, buttonSprite, lockSprite,
              replaySprite, slider, currentTimetext, totalTimetext, allButton, lockbutton, timeViewer, curtain, busy, audience)
    OPERATIONS(VideoPlayerController, PlayPause, OnLockBtnClick, ReplayOnOff)
    Ref<Film> videoPlayer;
    Ref<Sprite> playPauseButtonImg, lockImage, replayImg;
    std::vector<Picture> buttonSprite;  ///< while it plays, while it is paused
    std::vector<Picture> lockSprite;    ///< open, locked
    std::vector<Picture> replaySprite;  ///< goes on with the next film, repeats this one
    Ref<Slider> slider;
    Ref<Text> currentTimetext, totalTimetext;
    Ref<Object> allButton;   ///< what the lock hides
    Ref<Object> lockbutton;  ///< which stays
    Ref<Object> timeViewer;
    Ref<Animator> curtain;  ///< opens when the first picture is there
    Ref<Object> busy;       ///< shown while the film waits for the network
    Ref<Object> audience;   ///< sits below the film, where a screen leaves room

    bool isPaused = false, islock = false;
    bool toggle = false;        ///< the buttons are hidden
    bool replay = false;        ///< the next film follows
    bool stopprogress = false;  ///< the finger holds the slider

    void PlayPause();
    void OnLockBtnClick();
    void ReplayOnOff();
    /// The finger takes hold of the slider (true) or lets it go.
    void StopProgress(bool enable);

    void created() override;
    void enabled() override;
    void disabled() override { busy->hide(); }
    void started() override { ReplayOnOff(); }
    void frame() override;

private:
    void CheckSingleTap();
    void EnableDiasableButton(bool enable);
    void hideButtonsLater();
    Routine DisableButtton();
    void OnVideoPrepared();
    void OnVideoEnd();
    void SeekComplete();
    Routine SeekCompleteDelay();
    void showProgress(bool isShown);
    void fillView();

    RoutineHandle hiding, returning;
};

/// A slider that the player follows, and that follows the player.
class SeekBar : public Slider {
public:
    COMPONENT(SeekBar, Slider, player)
    Ref<VideoPlayerController> player;
    void pressed() override;
    void released() override;
};

}  // namespace tales
