/*
 * Runs a match in which a bite at either animal scores a point for its side, counted by listeners
 * that started() sets up. A side played by a child opens its mouth by touch, while ComputerFeeder
 * works the other one by a timed loop that ends with isWon. beginPlay starts the thrower, and
 * endPlay stops it, closes both mouths and lets the side that reached the goal cheer.
 */
#include "games/arcade/party/feeding_animal/feeding_animal.h"

#include "core/hint_hand/unasked_help.h"
#include "core/sound_manager/sound_manager.h"

namespace feeding_animal {

void HungryAnimal::pressed() {
    auto& game = *FeedingAnimalParty::instance;
    if (game.isComputer(side)) game.refuse();
}

// ---- The computer

Routine ComputerFeeder::openNowAndThen() {
    Ref<FeedingAnimalParty> game = FeedingAnimalParty::instance;
    co_await seconds(1);
    while (!game->isWon) {
        if (computer->isFree) computer->animator->play("open");
        co_await seconds(pause);
        computer->fingerLeft();
        constexpr float longPause = 8;  // a child who is just halfway then gains a lead
        // The goal is 16, so this holds when side 0 has exactly 8 points at this moment. pause is
        // a field and is not set back: from then on the mouth stays open for 8 seconds and closed
        // for 8, a round of 16 seconds instead of 4.
        if (game->points[0] * 2 == static_cast<float>(game->goal())) pause = longPause;
        co_await seconds(pause);
    }
}

// ---- The game

void FeedingAnimalParty::started() {
    PartyManager::started();
    // The listeners outlive this loop, so side is captured by value: each animal keeps its own
    // number.
    for (int side : {0, 1}) animals.at(side)->onBite.listen(this, [this, side] { addPoint(side); });
    thrower->onThrow.listen(this, [this](int side) { playerFriends.at(side)->get<Animator>()->play("toss"); });
}

void FeedingAnimalParty::playersChosen() {
    for (auto& animal : animals)
        if (!isComputer(animal->side)) animal->animator->play("lesson");
}

void FeedingAnimalParty::getReady() {
    for (auto& animal : animals) {
        animal->animator->play("idle");
        animal->isTapOn = !isComputer(animal->side);
    }
}

void FeedingAnimalParty::beginPlay() {
    feeder->setShown(isAgainstComputer);
    screens->help->tap = holdingHand;
    screens->help->object().add<UnaskedHelp>();  // for who tries to catch the food with a finger
    thrower->begin();
}

/// Who holds it already needs no hand, which would hide its mouth.
std::vector<Ref<Object>> FeedingAnimalParty::toTouch(int side) const {
    auto& animal = animals.at(side);
    return animal->isDown ? std::vector<Ref<Object>>{} : std::vector<Ref<Object>>{animal};
}

void FeedingAnimalParty::endPlay() {
    thrower->stop();
    feeder->hide();
    for (auto& animal : animals) {
        animal->close();
        // endPlay is no coroutine, so beGlad goes on by itself after this returns.
        if (points.at(animal->side) >= static_cast<float>(goal())) run(beGlad(animal));
    }
}

Routine FeedingAnimalParty::beGlad(Ref<HungryAnimal> winner) {
    co_await seconds(0.1f);
    winner->animator->play("happy");
    play(cheerSound, {.overlaps = true});
}

}  // namespace feeding_animal
