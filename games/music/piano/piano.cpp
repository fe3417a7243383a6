#include "games/music/piano/piano.h"

#include "engine/figure.h"

namespace piano {

void PianoGame::started() {
    beginGame();
    buttonImage = animalChangeButton->child(0)->get<Sprite>();
    nextSelectedAnimalIndex = randomInt(0, static_cast<int>(animalButtonPictures.size()));
    showAnimal(nextSelectedAnimalIndex);
    chooseNextAnimal();
}

void PianoGame::showAnimal(int index) {
    selectedAnimalIndex = index;
    selectedAnimal = levelAnimals.at(index);
    selected = levelAnimalAnimators.at(index);
    selectedAnimal->show();
    selected->get<Figure>()->talkWhile([this] { return isSinging(); });
}

void PianoGame::chooseNextAnimal() {
    nextSelectedAnimalIndex = (selectedAnimalIndex + 1) % static_cast<int>(levelAnimals.size());
    buttonImage->picture = animalButtonPictures.at(nextSelectedAnimalIndex);
}

void PianoGame::onAnimalChangeButtonClick() {
    setToSelectedTune = true;
    changeAudio();
    changeAnimal();
    chooseNextAnimal();
}

void PianoGame::changeAnimal() {
    stopEyeAnimationCoroutine.stop();
    rest();
    selectedAnimal->hide();
    showAnimal(nextSelectedAnimalIndex);
}

void PianoGame::changeAudio() {
    auto& clips = setToSelectedTune ? selectedAnimalSounds : commonSounds;
    setToSelectedTune = !setToSelectedTune;
    for (size_t i = 0; i < selectedAnimalAudioSources.size(); i++) selectedAnimalAudioSources[i]->clip = clips.at(i);
    tuneImage->picture = tunePictures.at(setToSelectedTune);
}

/// Its mouth moves with its own voice alone.
bool PianoGame::isSinging() const {
    return !setToSelectedTune && std::ranges::any_of(selectedAnimalAudioSources, &AudioSource::isPlaying);
}

void PianoGame::doEyeRotateAnimation(Vec2 key) {
    auto figure = selected->get<Figure>();
    Vec2 eyes = figure->point("head");
    float angle = std::clamp(getAngle(eyes, key), -130.f, -60.f) * std::numbers::pi_v<float> / 180;
    figure->lookAt(eyes + Vec2{std::cos(angle), std::sin(angle)} * 4);
}

float PianoGame::getAngle(Vec2 from, Vec2 to) {
    return std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>;
}

void PianoGame::playEyeAnimation() {
    selected->play("default");
    for (auto& listener : listeners) listener->play("dance");
    stopEyeAnimationCoroutine.stop();
    stopEyeAnimationCoroutine = run(stopAnimation());
}

Routine PianoGame::stopAnimation() {
    co_await seconds(1.5f);
    rest();
}

void PianoGame::rest() {
    selected->reset();
    selected->get<Figure>()->lookAround();
    for (auto& listener : listeners) listener->reset();
}

}  // namespace piano
