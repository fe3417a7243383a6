#include "home/settings/audio_recorder.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/packs/device_full.h"
#include "core/permissions/permission_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/microphone.h"
#include "engine/files.h"
#include "home/settings/settings_panel.h"

void AudioRecorder::enabled() {
    LocalizationManager::onLanguageChanged.listen(this, &AudioRecorder::showButton);
    player->hide();
    showButton();
}

void AudioRecorder::disabled() {
    if (isRecording) listenNoMore();
    LocalizationManager::onLanguageChanged.forget(this);
}

/// What was said until then is not lost.
void AudioRecorder::appPaused(bool isPaused) {
    if (isPaused) finish();
}

void AudioRecorder::askToRecord() {
    if (SettingsPanel::isLocked()) return;
    SoundManager::instance->stopSounds();  // the former message may still be speaking
    playClick();
    permissions->ask({"android.permission.RECORD_AUDIO", "microphone Permission required", "enable microphone permission",
                      [this] { isRecording ? stop() : start(); }});
}

void AudioRecorder::start() {
    constexpr float longest = 20;
    if (!microphone->start()) return permissions->say("No microphone found");
    isRecording = true;
    mixer.setMuted(SoundGroup::music, true);
    showButton();
    get<SettingsPanel>()->confirm("Recording started");
    after(longest, &AudioRecorder::stop);
}

void AudioRecorder::listenNoMore() {
    constexpr size_t click = Microphone::rate / 5;  // the button that began it is heard, too
    stopCalls(&AudioRecorder::stop);
    isRecording = false;
    recorded = microphone->stop();
    recorded.erase(recorded.begin(), recorded.begin() + std::min(click, recorded.size()));
    mixer.setMuted(SoundGroup::music, false);
    showButton();
}

void AudioRecorder::stop() {
    listenNoMore();
    get<SettingsPanel>()->confirm("Recording stopped");
    if (!recorded.empty()) run(playBack());
}

bool AudioRecorder::finish() {
    if (isRecording) stop();
    return player->isShown();
}

void AudioRecorder::showButton() {
    face->picture = isRecording ? stopPicture : startPicture;
    caption->text =
        LocalizationManager::instance->getLocalizedValue(isRecording ? "STOP RECORDING" : "RECORD A WELCOME MESSAGE", caption);
}

Routine AudioRecorder::playBack() {
    player->show();
    progress->value = 0;
    voice->clip = AudioClip::fromSamples(recorded, Microphone::rate);
    SoundManager::instance->playOn(voice);
    float length = voice->clip.length();
    for (float played = 0; played < length; played += frameLength) {
        progress->value = played / length;
        co_await nextFrame();
    }
    progress->value = 1;
}

void AudioRecorder::keep() {
    if (SettingsPanel::isLocked()) return;
    bool isKept = writeWav(dataFolder() / "MotherNote.wav", recorded, Microphone::rate);
    isKept ? close() : sayDeviceIsFull();
}

void AudioRecorder::recordAgain() {
    if (SettingsPanel::isLocked()) return;
    close();
    start();
}

void AudioRecorder::close() {
    if (SettingsPanel::isLocked()) return;
    playClick();
    stopRoutines();
    voice->stop();
    player->hide();
}
