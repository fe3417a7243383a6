#include "colouring_studio/studio_hopper/studio_hopper.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"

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
    removePlayersTwins(fruits);
    shuffle(fruits);
    player = playerCharacter;
    player->setLocalScale(size);
    seatFruits();
}

void FoodHopperPlay::seatFruits() {
    constexpr float size = 0.4f;
    for (size_t i = 1; i < puddings.size(); i++)
        copyAt(randomOf(fruits), puddings[i]->seat->position(), passing)->setLocalScale(size);
}

void FoodHopperPlay::updateGame() {
    int last = static_cast<int>(puddings.size());
    if (isTappedAnywhere() && !isInAir && !isPointerOverInterface() && index < last) hop();
    if (index == last && !std::exchange(isEnd, true)) hopToEnd();
}

void FoodHopperPlay::hop() {
    isInAir = true;
    play(hops.at((index - 1) % hops.size()));
    Vec2 goal = puddings[index]->position();
    move(camera, {camera->position().x, goal.y}, climb);
    playerCharacter->model()->play("hop");
    jump(player, goal + Vec2{0, 0.3f}, hopHeight, 1, hopSeconds).then([this] { land(); });
}

void FoodHopperPlay::land() {
    puddings[index]->wobble(tune.at((index - 1) % tune.size()));
    copyAt(sprinkles, player->position());
    float share = static_cast<float>(index) / static_cast<float>(puddings.size() - 1);
    number(fillBar->fill, share, 0.5f, [this](float fill) { fillBar->fill = fill; });
    isInAir = false;
    index++;
}

void FoodHopperPlay::hopToEnd() {
    onEndGameRequested();
    move(camera, {camera->position().x, tip->position().y}, climb);
    playerCharacter->model()->play("hop");
    jump(player, tip->position(), hopHeight, 1, hopSeconds).then([this] {
        play(tune.back(), {.overlaps = true});
        playerCharacter->model()->play("happy");
        for (auto& one : party) one->play("happy");
        after(2, [this] { onGameWin(); });
    });
}

std::string FoodHopperPlay::mistakeInScene() const { return puddings.size() < 2 ? "there is nothing to hop on" : ""; }

}  // namespace colouring_studio
