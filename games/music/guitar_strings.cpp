#include "games/music/guitar_strings.h"

#include "core/sound_manager/sound_manager.h"

constexpr float buttonSize = 1.15f;

void MusicRoomGuiter::PlayPiano(Key key) {
    SoundManager::instance->PlaySFX(key->get<AudioSource>());
    auto index = std::ranges::find(colliders, key) - colliders.begin();
    swing(key, 0.07f - 0.012f * static_cast<float>(index));
    Vec2 place = touchedPlace(key);
    GenerateNotePrefab(place, 1, key->object().parent()->parent());
    copyAt(sparkPrefab, place);
}

void GuiterButtonOnClick::started() {
    PressedColliders::started();
    SoundManager::instance->PlayBackgroundMusic(bgMusic, true);
}

void GuiterButtonOnClick::disabled() { SoundManager::instance->SetMusicVolume(1); }

void GuiterButtonOnClick::OnRhymesButtonClick(int i) {
    Ref<Object> button = colliders.at(i)->objectPointer();
    if (isScaleButton(*button)) {
        SoundManager::instance->PlaySFX(audioSource.at(1), audioClips.at(i));
        AnimateKey(button);
        if (currentButtonId < 0) guitarAnimator->play("guitar_nod");
        return;
    }
    bool isSame = i == currentButtonId;
    playing.stop();
    endRhyme();
    if (!isSame) playing = run(playRhyme(i));
}

/// It lasts as long as its music, also when that is not heard.
Routine GuiterButtonOnClick::playRhyme(int i) {
    currentButtonId = i;
    SoundManager::instance->SetMusicVolume(0);
    SoundManager::instance->PlaySFX(audioSource.at(0), audioClips.at(i));
    guitarAnimator->play("guitar_head");
    for (float rest = audioClips.at(i).length(); rest > 0; rest -= 0.5f) {
        AnimateKey(colliders.at(i)->objectPointer());
        co_await seconds(0.5f);
    }
    endRhyme();
}

void GuiterButtonOnClick::endRhyme() {
    if (currentButtonId < 0) return;
    SoundManager::instance->StopSfx(audioSource.at(0));
    SoundManager::instance->SetMusicVolume(1);
    guitarAnimator->play("Idle");
    currentButtonId = -1;
}

void GuiterButtonOnClick::AnimateKey(Ref<Object> button) {
    scaleTo(button, 1, 0.1f);
    scaleTo(button, buttonSize, 0.1f).after(0.1f);
}
