#include "colouring_studio/studio_hopper/studio_hopper.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace colouring_studio {

namespace {
constexpr float hopSeconds = 0.5f, hopHeight = 2, climb = 1;
}

void PillerPosition::wobble(const AudioClip& note) {
    play(note, {.overlaps = true});
    auto pudding = object().getBelow<Animator>();
    pudding->reset();
    pudding->play("wobble");
}

void FoodHopperPlay::Initialize() {
    constexpr float size = 0.3f;
    RemovePlayerTypeFromQuickDrawCollection(fruits);
    shuffle(fruits);
    playerTransform = playerCharacter;
    playerTransform->setLocalScale(size);
    seatFruits();
    gameProgress = fillAmount = 1 / static_cast<float>(piller.size() - 1);
}

void FoodHopperPlay::seatFruits() {
    constexpr float size = 0.4f;
    for (size_t i = 1; i < piller.size(); i++)
        copyAt(randomOf(fruits), piller[i]->pillerPos->position(), npcElements)->setLocalScale(size);
}

void FoodHopperPlay::UpdateGame() {
    int last = static_cast<int>(piller.size());
    if (isPointerPressed() && !isTap) {
        if (isPointerOverInterface()) return;
        if (index < last) hop();
    }
    if (index == last && !std::exchange(isEnd, true)) hopToEnd();
}

void FoodHopperPlay::hop() {
    isTap = true;
    isPlay = !isPlay;
    play(isPlay ? jump1 : jump2);
    Vec2 goal = piller[index]->position();
    move(cameraMain, {cameraMain->position().x, goal.y}, climb);
    playerCharacter->model()->Play("Hopping");
    jump(playerTransform, goal + Vec2{0, 0.3f}, hopHeight, 1, hopSeconds).then([this] { land(); });
}

void FoodHopperPlay::land() {
    piller[index]->wobble(tune.at((index - 1) % tune.size()));
    copyAt(sprinkles, playerTransform->position());
    number(fillBer->fill, gameProgress, 0.5f, [this](float fill) { fillBer->fill = fill; });
    gameProgress += fillAmount;
    isTap = false;
    index++;
}

void FoodHopperPlay::hopToEnd() {
    OnEndGameRequested();
    move(cameraMain, {cameraMain->position().x, endPosition->position().y}, climb);
    playerCharacter->model()->Play("Hopping");
    jump(playerTransform, endPosition->position(), hopHeight, 1, hopSeconds).then([this] {
        play(tune.back(), {.overlaps = true});
        playerCharacter->model()->Play("Happy");
        for (auto& one : party) one->play("happy");
        after(2, [this] { OnGameWin(); });
    });
}

std::string FoodHopperPlay::mistakeInScene() const { return piller.size() < 2 ? "there is nothing to hop on" : ""; }

}  // namespace colouring_studio
