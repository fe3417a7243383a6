#include "games/music/piano/scene_manager_piano.h"

#include "engine/figure.h"

namespace piano {

void SceneManagerPiano::started() {
    beginGame();
    buttonImage = animalChangeButton->child(0)->get<Sprite>();
    nextSelectedAnimalIndex = randomInt(0, static_cast<int>(animalButtonImages.size()));
    showAnimal(nextSelectedAnimalIndex);
    chooseNextAnimal();
}

void SceneManagerPiano::showAnimal(int index) {
    selectedAnimalIndex = index;
    selectedAnimal = levelAnimals.at(index);
    selectedAnimator = levelAnimalAnimators.at(index);
    selectedAnimal->show();
    selectedAnimator->get<Figure>()->talkWhile([this] { return isSinging(); });
}

void SceneManagerPiano::chooseNextAnimal() {
    nextSelectedAnimalIndex = (selectedAnimalIndex + 1) % static_cast<int>(levelAnimals.size());
    buttonImage->picture = animalButtonImages.at(nextSelectedAnimalIndex);
}

void SceneManagerPiano::onAnimalChangeButtonClick() {
    setToSelectedTune = true;
    changeAudio();
    changeAnimal();
    chooseNextAnimal();
}

void SceneManagerPiano::changeAnimal() {
    stopEyeAnimationCoroutine.stop();
    rest();
    selectedAnimal->hide();
    showAnimal(nextSelectedAnimalIndex);
}

void SceneManagerPiano::changeAudio() {
    auto& clips = setToSelectedTune ? selectedAnimalAudioClipList : commonAudioClipList;
    setToSelectedTune = !setToSelectedTune;
    for (size_t i = 0; i < selectedAnimalAudioSources.size(); i++) selectedAnimalAudioSources[i]->clip = clips.at(i);
    tuneImage->picture = tuneImages.at(setToSelectedTune);
}

/// Its mouth moves with its own voice alone.
bool SceneManagerPiano::isSinging() const {
    return !setToSelectedTune && std::ranges::any_of(selectedAnimalAudioSources, &AudioSource::isPlaying);
}

void SceneManagerPiano::doEyeRotateAnimation(Vec2 key) {
    auto figure = selectedAnimator->get<Figure>();
    Vec2 eyes = figure->point("head");
    float angle = std::clamp(getAngle(eyes, key), -130.f, -60.f) * std::numbers::pi_v<float> / 180;
    figure->lookAt(eyes + Vec2{std::cos(angle), std::sin(angle)} * 4);
}

float SceneManagerPiano::getAngle(Vec2 from, Vec2 to) {
    return std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>;
}

void SceneManagerPiano::playEyeAnimation() {
    selectedAnimator->play("default");
    for (auto& listener : listeners) listener->play("dance");
    stopEyeAnimationCoroutine.stop();
    stopEyeAnimationCoroutine = run(stopAnimation());
}

Routine SceneManagerPiano::stopAnimation() {
    co_await seconds(1.5f);
    rest();
}

void SceneManagerPiano::rest() {
    selectedAnimator->reset();
    selectedAnimator->get<Figure>()->lookAround();
    for (auto& listener : listeners) listener->reset();
}

}  // namespace piano
