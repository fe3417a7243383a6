#include "games/arcade/party/fruit_slicing/fruit_slicing.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace fruit_slicing {

bool FruitNinjaArea::isDrawnAt(Vec2 place) const {
    return !FruitNinjaSceneManagerTwoplayer::instance->isAIOn || partyField(0).holds(place);
}

void FruitNinjaAi::contactBegan(Collider& other) {
    if (auto thing = other.get<FruitNinjaFruits>()) FruitNinjaSceneManagerTwoplayer::instance->swipeAt(thing);
}

// ---- The game

void FruitNinjaSceneManagerTwoplayer::started() {
    PartyManager::started();
    FruitNinjaFruits::onSliced.listen(this, &FruitNinjaSceneManagerTwoplayer::sliced);
    area->setOn(false);
}

void FruitNinjaSceneManagerTwoplayer::beginPlay() {
    area->setOn(true);
    for (auto& one : sensorList) one->setShown(isAIOn);
    aiPointer->setShown(isAIOn);
    every(0, 1, &FruitNinjaSceneManagerTwoplayer::CreateWatermelonBaloon);
}

void FruitNinjaSceneManagerTwoplayer::CreateWatermelonBaloon() {
    for (int side : {0, 1}) {
        auto thrown = thrower->Throw(partyField(side), halves.at(side));
        thrown->foodSideId = side;
        thrown->isTouchable = !isComputer(side);
        playerFriends.at(side)->lookAt(thrown);
    }
}

void FruitNinjaSceneManagerTwoplayer::sliced(Ref<FruitNinjaFruits> thing) {
    int side = thing->foodSideId;
    bird->lookAt(thing);
    bird->get<Animator>()->play(thing->isBomb ? "scared" : "happy");
    if (thing->isBomb) {
        play(bombSound, {.overlaps = true});
        shake(halves.at(side), {0.3f, 0.14f}, 0.8f);
        ProgressBarLower(side, 2);
        pour(side, juice.at(side)->colour);
        return;
    }
    play(sliceSound, {.overlaps = true});
    ProgressBarFill(side);
    pour(side, thing->kinds[thing->kind].juice);
}

void FruitNinjaSceneManagerTwoplayer::pour(int side, Colour colour) {
    auto& drink = juice.at(side);
    number(drink->fill, fillbarIncreseValue[side] / static_cast<float>(maxFruitToCut), 0.4f,
           [drink](float fill) { drink->fill = fill; });
    tint(drink, mix(drink->colour, colour, 0.6f), 0.4f);
    punchScale(drink->object().parent(), {0.06f, -0.06f}, 0.4f);
}

std::vector<Ref<Object>> FruitNinjaSceneManagerTwoplayer::toTouch() const {
    std::vector<Ref<Object>> fruits;
    for (auto& fruit : findAll<FruitNinjaFruits>())
        if (fruit->foodSideId == 0 && fruit->cut && !fruit->isBomb && fruit->position().y > -2.5f) fruits.push_back(fruit);
    return fruits;
}

void FruitNinjaSceneManagerTwoplayer::endPlay() {
    stopCalls(&FruitNinjaSceneManagerTwoplayer::CreateWatermelonBaloon);
    area->setOn(false);
    for (auto& one : sensorList) one->hide();
    aiPointer->hide();
}

// ---- The computer

void FruitNinjaSceneManagerTwoplayer::swipeAt(Ref<FruitNinjaFruits> target) {
    if (!isWinPopUpOn && target->cut && !std::exchange(isAiHit, true)) run(swipe(target));
}

Routine FruitNinjaSceneManagerTwoplayer::swipe(Ref<FruitNinjaFruits> target) {
    auto trail = copyAt(aiTrail, aiPointer->position());
    Vec2 place = target->position(), way = place - aiPointer->position();
    move(aiPointer, place, 0.2f);
    co_await move(trail, place, 0.2f);
    DestroyTrail(trail);
    isAiHit = false;
    if (target && !isWinPopUpOn) target->MouseEnterWork(way);
}

}  // namespace fruit_slicing
