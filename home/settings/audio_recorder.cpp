#include "home/settings/audio_recorder.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/packs/device_full.h"
#include "core/permissions/permission_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/microphone.h"
#include "engine/files.h"

namespace {

constexpr float longest = 20;
bool isLocked() { return GameManager::instance->buttonLock; }

}  // namespace

void AudioRecorder::enabled() {
    SettingsPanel::onPageChanged.listen(this, [this] {
        if (isRecording) stop();
    });
    LocalizationManager::onLanguageChanged.listen(this, &AudioRecorder::showButton);
    audioPanel->hide();
    showButton();
}

void AudioRecorder::disabled() {
    if (isRecording) listenNoMore();
    SettingsPanel::onPageChanged.forget(this);
    LocalizationManager::onLanguageChanged.forget(this);
}

void AudioRecorder::onRecordButtonClick() {
    if (isLocked()) return;
    SoundManager::instance->playButtonSound(0);
    permissions->ask({"android.permission.RECORD_AUDIO", "microphone Permission required", "enable microphone permission",
                      [this] { toggle(); }});
}

void AudioRecorder::toggle() { isRecording ? stop() : start(); }

void AudioRecorder::start() {
    if (!microphone->start()) return permissions->say("No microphone found");
    isRecording = true;
    mixer.setMuted(SoundGroup::music, true);
    showButton();
    say("Recording started");
    after(longest, &AudioRecorder::stop);
}

void AudioRecorder::listenNoMore() {
    stopCalls(&AudioRecorder::stop);
    isRecording = false;
    recorded = microphone->stop();
    mixer.setMuted(SoundGroup::music, false);
    showButton();
}

void AudioRecorder::stop() {
    listenNoMore();
    say("Recording stopped");
    if (!recorded.empty()) run(playBack());
}

void AudioRecorder::showButton() {
    recordingImage->picture = isRecording ? stopPicture : startPicture;
    recordingText->text = LocalizationManager::instance->getLocalizedValue(
        isRecording ? "STOP RECORDING" : "RECORD A WELCOME MESSAGE", recordingText);
}

void AudioRecorder::say(const std::string& key) const {
    if (auto settings = object().getAbove<SettingsPanel>()) settings->confirm(key);
}

Routine AudioRecorder::playBack() {
    audioPanel->show();
    audioSlider->value = 0;
    audioSource->clip = AudioClip::fromSamples(recorded, Microphone::rate);
    SoundManager::instance->playOn(audioSource);
    float length = audioSource->clip.length();
    for (float played = 0; played < length; played += frameLength) {
        audioSlider->value = played / length;
        co_await nextFrame();
    }
    audioSlider->value = 1;
}

void AudioRecorder::recordingSaveButtonClick() {
    if (isLocked()) return;
    bool isKept = writeWav(dataFolder() / "MotherNote.wav", recorded, Microphone::rate);
    isKept ? closeRecordingPopup() : sayDeviceIsFull();
}

void AudioRecorder::cancelAndRecordAgainButton() {
    if (isLocked()) return;
    closeRecordingPopup();
    start();
}

void AudioRecorder::closeRecordingPopup() {
    if (isLocked()) return;
    SoundManager::instance->playButtonSound(0);
    stopRoutines();
    audioSource->stop();
    audioPanel->hide();
}
