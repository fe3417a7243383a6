#pragma once
#include "engine/audio_source.h"
#include "engine/interface/slider.h"
#include "engine/sprite.h"
#include "engine/text.h"

class PermissionPopup;

/// Records what the child hears each time the app opens: a few words from a grown-up, twenty seconds at most.
class AudioRecorder : public Component {
public:
    COMPONENT(AudioRecorder, Component, face, startPicture, stopPicture, caption, player, progress, voice, permissions)
    OPERATIONS(AudioRecorder, askToRecord, keep, recordAgain, close)
    Ref<Sprite> face;  ///< of the button, and its two faces
    Picture startPicture, stopPicture;
    Ref<Text> caption;
    Ref<Object> player;  ///< plays it back
    Ref<Slider> progress;
    Ref<AudioSource> voice;
    Ref<PermissionPopup> permissions;

    void askToRecord();
    /// Who leaves the page has said enough. True if a message waits for a grown-up to decide what becomes of it.
    bool finish();
    void keep();
    void recordAgain();
    void close();
    void enabled() override;
    void disabled() override;
    void appPaused(bool isPaused) override;

private:
    void start();
    void stop();
    void listenNoMore();
    void showButton();
    Routine playBack();

    bool isRecording = false;
    std::vector<float> recorded;
};
