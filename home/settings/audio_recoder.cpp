#include "home/settings/audio_recoder.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/permissions/permission_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/microphone.h"
#include "engine/files.h"

namespace {

constexpr float longest = 20;
bool isLocked() { return GameManager::instance->disableClickOnUI; }

}  // namespace

void AudioRecoder::enabled() {
    SettingsPanel::onPageChanged.listen(this, [this] {
        if (isRecording) stop();
    });
    LocalizationManager::onLanguageChanged.listen(this, &AudioRecoder::showButton);
    audioPanel->hide();
    showButton();
}

void AudioRecoder::disabled() {
    if (isRecording) listenNoMore();
    SettingsPanel::onPageChanged.forget(this);
    LocalizationManager::onLanguageChanged.forget(this);
}

void AudioRecoder::OnRecordButtonClick() {
    if (isLocked()) return;
    SoundManager::instance->PlayButtonSound(0);
    permissions->ask({"android.permission.RECORD_AUDIO", "microphone Permission required", "enable microphone permission",
                      [this] { toggle(); }});
}

void AudioRecoder::toggle() { isRecording ? stop() : start(); }

void AudioRecoder::start() {
    if (!microphone->start()) return permissions->say("No microphone found");
    isRecording = true;
    mixer.setMuted(SoundGroup::music, true);
    showButton();
    say("Recording started");
    after(longest, &AudioRecoder::stop);
}

void AudioRecoder::listenNoMore() {
    stopCalls(&AudioRecoder::stop);
    isRecording = false;
    recorded = microphone->stop();
    mixer.setMuted(SoundGroup::music, false);
    showButton();
}

void AudioRecoder::stop() {
    listenNoMore();
    say("Recording stopped");
    if (!recorded.empty()) run(playBack());
}

void AudioRecoder::showButton() {
    recordingImage->picture = isRecording ? stopImage : startImage;
    recordingText->text = LocalizationManager::instance->GetLocalizedValue(
        isRecording ? "STOP RECORDING" : "RECORD A WELCOME MESSAGE", recordingText);
}

void AudioRecoder::say(const std::string& key) const {
    if (auto settings = object().getAbove<SettingsPanel>()) settings->confirm(key);
}

Routine AudioRecoder::playBack() {
    audioPanel->show();
    audioSlider->value = 0;
    audioSource->clip = AudioClip::fromSamples(recorded, Microphone::rate);
    SoundManager::instance->PlaySFX(audioSource);
    float length = audioSource->clip.length();
    for (float played = 0; played < length; played += frameLength) {
        audioSlider->value = played / length;
        co_await nextFrame();
    }
    audioSlider->value = 1;
}

void AudioRecoder::RecordingSaveButtonClick() {
    if (isLocked()) return;
    CloseRecordingPopup();
    writeWav(dataFolder() / "MotherNote.wav", recorded, Microphone::rate);
}

void AudioRecoder::CancelAndRecordAgainButton() {
    if (isLocked()) return;
    CloseRecordingPopup();
    start();
}

void AudioRecoder::CloseRecordingPopup() {
    if (isLocked()) return;
    SoundManager::instance->PlayButtonSound(0);
    stopRoutines();
    audioSource->stop();
    audioPanel->hide();
}
