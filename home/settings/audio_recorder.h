#pragma once
#include "engine/audio_source.h"
#include "engine/interface/slider.h"
#include "engine/text.h"
#include "home/settings/settings_panel.h"

class PermissionPopup;

/// Records what the child hears each time the app opens: a few words from a grown-up, twenty seconds at most.
class AudioRecorder : public Component {
public:
    COMPONENT(AudioRecorder, Component, recordingImage, startPicture, stopPicture, recordingText, audioPanel, audioSlider,
              audioSource, permissions)
    OPERATIONS(AudioRecorder, onRecordButtonClick, recordingSaveButtonClick, cancelAndRecordAgainButton, closeRecordingPopup)
    Ref<Sprite> recordingImage;  ///< of the button, and its two faces
    Picture startPicture, stopPicture;
    Ref<Text> recordingText;
    Ref<Object> audioPanel;  ///< plays it back
    Ref<Slider> audioSlider;
    Ref<AudioSource> audioSource;
    Ref<PermissionPopup> permissions;

    void onRecordButtonClick();
    void recordingSaveButtonClick();
    void cancelAndRecordAgainButton();
    void closeRecordingPopup();
    void enabled() override;
    void disabled() override;

private:
    void toggle();
    void start();
    void stop();
    void listenNoMore();
    void showButton();
    void say(const std::string& key) const;
    Routine playBack();

    bool isRecording = false;
    std::vector<float> recorded;
};
