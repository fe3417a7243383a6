#include "games/music/guitar_strings.h"

#include "core/sound_manager/sound_manager.h"

constexpr float buttonSize = 1.15f;

void GuitarStrings::playKey(Key key) {
    SoundManager::instance->playSFX(key->get<AudioSource>());
    auto index = std::ranges::find(colliders, key) - colliders.begin();
    swing(key, 0.07f - 0.012f * static_cast<float>(index));
    Vec2 place = touchedPlace(key);
    generateNotePrefab(place, 1, key->object().parent()->parent());
    copyAt(sparkPrefab, place);
}

void GuitarButtons::started() {
    PressedColliders::started();
    SoundManager::instance->playBackgroundMusic(bgMusic, true);
}

void GuitarButtons::disabled() { SoundManager::instance->setMusicVolume(1); }

void GuitarButtons::onRhymesButtonClick(int i) {
    Ref<Object> button = colliders.at(i)->objectPointer();
    if (isScaleButton(*button)) {
        SoundManager::instance->playSFX(audioSource.at(1), audioClips.at(i));
        animateKey(button);
        if (currentButtonId < 0) guitarAnimator->play("guitar_nod");
        return;
    }
    bool isSame = i == currentButtonId;
    playing.stop();
    endRhyme();
    if (!isSame) playing = run(playRhyme(i));
}

/// It lasts as long as its music, also when that is not heard.
Routine GuitarButtons::playRhyme(int i) {
    currentButtonId = i;
    SoundManager::instance->setMusicVolume(0);
    SoundManager::instance->playSFX(audioSource.at(0), audioClips.at(i));
    guitarAnimator->play("guitar_head");
    for (float rest = audioClips.at(i).length(); rest > 0; rest -= 0.5f) {
        animateKey(colliders.at(i)->objectPointer());
        co_await seconds(0.5f);
    }
    endRhyme();
}

void GuitarButtons::endRhyme() {
    if (currentButtonId < 0) return;
    SoundManager::instance->stopSfx(audioSource.at(0));
    SoundManager::instance->setMusicVolume(1);
    guitarAnimator->play("Idle");
    currentButtonId = -1;
}

void GuitarButtons::animateKey(Ref<Object> button) {
    scaleTo(button, 1, 0.1f);
    scaleTo(button, buttonSize, 0.1f).after(0.1f);
}
