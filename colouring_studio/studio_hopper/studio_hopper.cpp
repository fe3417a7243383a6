#include "colouring_studio/studio_hopper/studio_hopper.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace colouring_studio {

namespace {
constexpr float hopSeconds = 0.5f, hopHeight = 2, climb = 1;
}

void Pudding::wobble(const AudioClip& note) {
    play(note, {.overlaps = true});
    auto pudding = object().getBelow<Animator>();
    pudding->reset();
    pudding->play("wobble");
}

void FoodHopperPlay::initialize() {
    constexpr float size = 0.3f;
    removePlayerTypeFromQuickDrawCollection(fruits);
    shuffle(fruits);
    player = playerCharacter;
    player->setLocalScale(size);
    seatFruits();
    gameProgress = fillAmount = 1 / static_cast<float>(pillar.size() - 1);
}

void FoodHopperPlay::seatFruits() {
    constexpr float size = 0.4f;
    for (size_t i = 1; i < pillar.size(); i++)
        copyAt(randomOf(fruits), pillar[i]->pillarPlace->position(), npcElements)->setLocalScale(size);
}

void FoodHopperPlay::updateGame() {
    int last = static_cast<int>(pillar.size());
    if (isPointerPressed() && !isInAir) {
        if (isPointerOverInterface()) return;
        if (index < last) hop();
    }
    if (index == last && !std::exchange(isEnd, true)) hopToEnd();
}

void FoodHopperPlay::hop() {
    isInAir = true;
    wasJump1 = !wasJump1;
    play(wasJump1 ? jump1 : jump2);
    Vec2 goal = pillar[index]->position();
    move(cameraMain, {cameraMain->position().x, goal.y}, climb);
    playerCharacter->model()->play("Hopping");
    jump(player, goal + Vec2{0, 0.3f}, hopHeight, 1, hopSeconds).then([this] { land(); });
}

void FoodHopperPlay::land() {
    pillar[index]->wobble(tune.at((index - 1) % tune.size()));
    copyAt(sprinkles, player->position());
    number(fillBar->fill, gameProgress, 0.5f, [this](float fill) { fillBar->fill = fill; });
    gameProgress += fillAmount;
    isInAir = false;
    index++;
}

void FoodHopperPlay::hopToEnd() {
    onEndGameRequested();
    move(cameraMain, {cameraMain->position().x, endPosition->position().y}, climb);
    playerCharacter->model()->play("Hopping");
    jump(player, endPosition->position(), hopHeight, 1, hopSeconds).then([this] {
        play(tune.back(), {.overlaps = true});
        playerCharacter->model()->play("Happy");
        for (auto& one : party) one->play("happy");
        after(2, [this] { onGameWin(); });
    });
}

std::string FoodHopperPlay::mistakeInScene() const { return pillar.size() < 2 ? "there is nothing to hop on" : ""; }

}  // namespace colouring_studio
