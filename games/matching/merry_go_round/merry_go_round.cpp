#include "games/matching/merry_go_round/merry_go_round.h"

#include "core/sound_manager/sound_manager.h"

namespace merry_go_round {

constexpr int seats = 4;
constexpr float waitingPlace = 6, fastest = 5;

void Cloth::dye(Colour to) {
    colour = to;
    get<Figure>()->tintLayer(layer, to);
}

// ---- Animals

void Rider::walkIn(float delay, std::function<void()> arrived) {
    auto figure = shirtColour->get<Animator>();
    moveLocal(this, {waitingPlace, object().localPosition().y}, 1.4f)
        .after(delay)
        .onStart([figure] { figure->play("walk"); })
        .then([this, figure, arrived] {
            figure->play("wave");
            setCollider(true);
            homePlace = position();
            if (arrived) arrived();
        });
}

void Rider::pressed() {
    Drag::pressed();
    MerryGoRoundGame::instance->hideHint();
    MerryGoRoundGame::instance->turnRide(false);
}

void Rider::released() {
    if (isLetGo()) {
        // Its horse may be half hidden behind another one, or right below the finger.
        auto fits = [this](auto& horse) { return horse.horseColour->colour == shirtColour->colour; };
        auto horse = firstUnder<Horse>(fits, {1, 2});
        if (dropObject) MerryGoRoundGame::instance->hideHint();
        if (horse) mount(horse);
    }
    Drag::released();
    if (auto& game = MerryGoRoundGame::instance) game->turnRide(true);  // none while the scene is left
}

void Rider::mount(Ref<Horse> horse) {
    auto& game = *MerryGoRoundGame::instance;
    play(randomOf(game.audioClips), {.overlaps = true});
    accept();
    game.bringNextAnimal();
    get<Box>()->remove();
    horse->get<Box>()->remove();
    object().setParent(horse);
    motion::stopAll(this);
    moveLocal(this, {-1, -1.3f}, 0.2f);
    scaleTo(this, 0.5f, 0.2f);
    shirtColour->get<Animator>()->play("ride");
    shirtColour->get<Onlooker>()->right = "riding_happy";
    shirtColour->get<Onlooker>()->wrong = "riding_no";
    horse->ownItem = this;
    horse->dropComplete();
    // Right in front of its horse.
    object().setLocalDepth(0);
    shiftOrder(this, horse->horseColour->get<Figure>()->order - shirtColour->get<Figure>()->order);
}

// ---- The game

void MerryGoRoundGame::started() {
    enterGame();
    merryGoRound->speed = 0;
    shuffle(characterColour);
    shuffle(animals);
    shuffle(allAnimals);
    for (int i = 0; i < seats; i++) {
        animals.at(i)->dye(characterColour.at(i));
        horses.at(i)->dye(characterColour.at(i));
    }
    allAnimals[0]->walkIn(0, [this] {
        turnRide(true);
        showNextMove();
    });
}

HelpingHand::Move MerryGoRoundGame::nextMove() {
    if (totalAnimalMatch == seats) return {};
    auto& waiting = allAnimals[totalAnimalMatch];
    for (auto& horse : horses)
        if (waiting->get<Box>()->isWorking() && horse->colour == waiting->shirtColour->colour)
            return {waiting, horse->object().parent()};
    return {};
}

void MerryGoRoundGame::turnRide(bool isTurning) {
    if (totalAnimalMatch == seats) return;  // now it turns for all of them
    merryGoRound->speed = isTurning ? 1.f : 0.f;
    if (isTurning) {
        play(musicBoxSound, {.loops = true});
        notes->play();
    } else {
        hush(musicBoxSound);
        notes->stop();
    }
}

void MerryGoRoundGame::bringNextAnimal() {
    if (++totalAnimalMatch == seats) {
        run(rideTogether());
    } else
        allAnimals[totalAnimalMatch]->walkIn(0.2f, {});
}

/// What they came for: evening falls, the lights go on, and round it goes in the middle of it all.
Routine MerryGoRoundGame::rideTogether() {
    constexpr int laughing = 2;
    merryGoRound->speed = 1;
    play(musicBoxSound, {.loops = true});
    co_await seconds(1);
    move(merryGoRound, {0, merryGoRound->position().y}, 1.2f).ease(Ease::sineInOut);
    hush(musicBoxSound);
    SoundManager::instance->playMusic(rideMusic, true);
    for (auto& part : {evening, lights}) {
        part->colour.a = 0;
        part->object().show();
        fade(part, 1, 1.5f);
    }
    notes->rate *= 3;
    push->setOn(true);
    for (int i = 0; i < laughing; i++) {
        merryGoRound->speed = std::min(merryGoRound->speed + 0.5f, fastest);
        allAnimals.at(i % seats)->shirtColour->get<Onlooker>()->cheer();
        play(laughs.at(i % seats), {.overlaps = true});
        co_await seconds(1.1f);
    }
    gameOver();
}

void MerryGoRoundGame::pushRide() {
    merryGoRound->speed = std::min(merryGoRound->speed + 1, fastest);
    cheerAll();
    punchScale(merryGoRound, {0.03f, -0.03f}, 0.4f);
    play(randomOf(laughs), {.overlaps = true});
}

}  // namespace merry_go_round
