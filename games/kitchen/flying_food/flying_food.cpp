#include "games/kitchen/flying_food/flying_food.h"

#include "core/sound_manager/sound_manager.h"

namespace flying_food {

// ---- The boxes

void SnackBox::pressed() {
    auto& game = *FlyingFoodGame::instance;
    if (!game.canOpen) {  // one after the other
        play(AudioClip("rattle"));
        shake(this, {0.07f, 0}, 0.3f);
        return;
    }
    playClick();
    game.canOpen = false;
    get<Collider>()->setOn(false);
    motion::stopAll(lid);
    turnTo(lid, 65, 0.2f).ease(Ease::linear);
    food->get<Animator>()->play("hop");
    after(0.5f, &SnackBox::checkMatch);
}

void SnackBox::checkMatch() {
    auto& game = *FlyingFoodGame::instance;
    game.canOpen = true;
    auto first = std::exchange(game.openBox, nullptr);
    if (!first) {
        game.openBox = this;
        return;
    }
    if (!hidesTheSameAs(*first)) {
        play(game.bounceSound);
        shut();
        return first->shut();
    }
    for (auto& box : {Ref<SnackBox>(this), first}) {
        box->isFound = true;
        box->turnTo(box->lid, 110, 0.3f);
    }
    game.pairFound();
}

/// It can be tapped at once, but its lid takes time to fall, so that a child can still look.
void SnackBox::shut() {
    get<Collider>()->setOn(true);
    turnTo(lid, 0, 1.1f).ease(Ease::quadIn);
}

// ---- The game

void FlyingFoodGame::started() {
    fillMachine();
    beginGame();
    for (auto& character : eaters) character->onBite.listen(this, [this, side = character->side] { bitten(side); });
}

/// Each food lies in two places.
void FlyingFoodGame::fillMachine() {
    shuffle(foodPictures);
    auto mixed = boxes;
    shuffle(mixed);
    for (size_t i = 0; i < mixed.size(); i++) mixed[i]->food->picture = foodPictures.at(i / 2);
    thrower->foodPictures = foodPictures;
}

void FlyingFoodGame::pairFound() {
    play(pairSound);
    machine->play("giggle");
    if (++pairs * 2 == static_cast<int>(boxes.size())) run(burst());
}

/// It swells and swells, and bursts.
Routine FlyingFoodGame::burst() {
    machine->play("sell");
    play(machineSound);
    co_await seconds(2.2f);
    play(burstSound);
    wipe->show();
    wipe->setLocalScale({0, 0});
    co_await scaleTo(wipe, 4, 0.5f).ease(Ease::linear);
    matching->hide();
    feeding->show();
    co_await nextFrame();  // until the mouths are in place
    beginFeeding();
    co_await scaleTo(wipe, 0, 0.5f).ease(Ease::linear);
    wipe->hide();
}

void FlyingFoodGame::beginFeeding() {
    isFeeding = true;
    for (auto& character : eaters) character->isTapOn = true;
    thrower->begin();
    help->tap = holdingHand;
    help->hurry();
}

void FlyingFoodGame::bitten(int side) {
    int count = ++eaten.at(side);
    bars.at(side)->fill = static_cast<float>(count) / static_cast<float>(enough);
    if (count == enough) run(end(eaters.at(side)));
}

Routine FlyingFoodGame::end(Ref<Mouth> winner) {
    thrower->stop();
    isFeeding = false;
    for (auto& character : eaters) character->close();
    endCircle->setPosition(winner->playerCollider->position());
    gameOver();
    co_await seconds(1);  // it finishes its last bite
    winner->animator->play("dance");
    play(cheerSound);
    shower->show();
}

HelpingHand::Move FlyingFoodGame::nextMove() {
    if (isFeeding) {
        bool isHeld = std::ranges::any_of(eaters, [](auto& one) { return one->isDown; });
        return isHeld ? HelpingHand::Move{} : HelpingHand::Move{eaters[0]};
    }
    if (!canOpen) return {};
    for (auto& box : boxes) {
        if (box->isFound || box == openBox) continue;
        if (!openBox || box->hidesTheSameAs(*openBox)) return {box};
    }
    return {};
}

}  // namespace flying_food
