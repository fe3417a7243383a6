#include "games/kitchen/flying_food/flying_food.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace flying_food {

// ---- The boxes

void BoxTap::pressed() {
    auto& game = *FlyingFoodGame::instance;
    if (GameManager::instance->worldLock || !game.canTapOnBox) return;
    SoundManager::instance->playButtonSound(0);
    game.canTapOnBox = false;
    get<Collider>()->setOn(false);
    motion::stopAll(lid);
    turnTo(lid, 65, 0.2f).ease(Ease::linear);
    game.vendingFoodHolders.at(id)->get<Animator>()->play("hop");
    after(0.5f, &BoxTap::checkMatch);
}

void BoxTap::checkMatch() {
    auto& game = *FlyingFoodGame::instance;
    game.canTapOnBox = true;
    isOpened = true;
    auto first = std::exchange(game.previousBoxSelected, nullptr);
    if (!first) {
        game.previousBoxSelected = this;
        return;
    }
    isOpened = first->isOpened = false;
    if (!game.isPair(*this, *first)) {
        play(game.bounceSound);
        shut();
        return first->shut();
    }
    for (auto& box : {Ref<BoxTap>(this), first}) {
        box->isFound = true;
        box->turnTo(box->lid, 110, 0.3f);
    }
    game.pairFound();
}

/// It can be tapped at once, but its lid takes time to fall, so that a child can still look.
void BoxTap::shut() {
    get<Collider>()->setOn(true);
    turnTo(lid, 0, 1.1f).ease(Ease::quadIn);
}

// ---- The game

void FlyingFoodGame::started() {
    setFoodToVendingMachine();
    beginGame();
    for (auto& character : characters)
        character->onBite.listen(this, [this, side = character->characterId] { doProgress(side); });
}

/// Each food lies in two places.
void FlyingFoodGame::setFoodToVendingMachine() {
    shuffle(foodPictures);
    auto places = vendingFoodHolders;
    shuffle(places);
    for (size_t i = 0; i < places.size(); i++) places[i]->picture = foodPictures.at(i / 2);
    thrower->foodPictures = foodPictures;
}

bool FlyingFoodGame::isPair(const BoxTap& one, const BoxTap& other) const {
    return vendingFoodHolders.at(one.id)->picture == vendingFoodHolders.at(other.id)->picture;
}

void FlyingFoodGame::pairFound() {
    play(pairSound);
    vendingMachine->play("giggle");
    if (++matchCount * 2 == static_cast<int>(boxes.size())) run(onMatchComplete());
}

/// It swells and swells, and bursts.
Routine FlyingFoodGame::onMatchComplete() {
    vendingMachine->play("vending machine");
    play(machineSound);
    co_await seconds(2.2f);
    play(burstSound);
    transitCircle->show();
    transitCircle->setLocalScale({0, 0});
    co_await scaleTo(transitCircle, 4, 0.5f).ease(Ease::linear);
    memoryMatchPart->hide();
    foodEatingPart->show();
    isFeeding = true;
    help->tap = holdingHand;
    for (auto& character : characters) character->isTapOn = true;
    thrower->begin();
    co_await scaleTo(transitCircle, 0, 0.5f).ease(Ease::linear);
    transitCircle->hide();
}

void FlyingFoodGame::doProgress(int side) {
    int count = ++eaten.at(side);
    progressBars.at(side)->fill = static_cast<float>(count) / static_cast<float>(maxCollect);
    if (count < maxCollect) return;
    thrower->stop();
    isFeeding = false;
    for (auto& character : characters) character->close();
    run(feast());
    endCircle->setPosition(characters.at(side)->playerCollider->position());
    closeCircle(3.6f, 2);
}

/// The rest of the food is for everybody.
Routine FlyingFoodGame::feast() {
    shower->show();
    for (auto& character : characters) character->thisAnimator->play("happy");
    play(cheerSound);
    co_await seconds(1.5f);
    for (int bite = 0; bite < 3; bite++) {
        for (auto& character : characters) character->thisAnimator->play("eat");
        play(characters[0]->eatingSound);
        co_await seconds(1.3f);
    }
}

HelpingHand::Move FlyingFoodGame::nextMove() {
    if (isFeeding) {
        bool isHeld = std::ranges::any_of(characters, [](auto& one) { return one->isDown; });
        return isHeld ? HelpingHand::Move{} : HelpingHand::Move{characters[0]};
    }
    if (!canTapOnBox) return {};
    for (auto& box : boxes) {
        if (box->isFound || box->isOpened) continue;
        if (!previousBoxSelected || isPair(*box, *previousBoxSelected)) return {box};
    }
    return {};
}

}  // namespace flying_food
