#include "games/matching/merry_go_round/merry_go_round.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace merry_go_round {

constexpr int seats = 4;
constexpr float waitingPlace = 6;

void Cloth::dye(Colour to) {
    colour = to;
    get<Figure>()->tintLayer(layer, to);
}

// ---- Animals

void MarryGoRoundDrag::walkIn(float delay, std::function<void()> arrived) {
    auto figure = shirtColor->get<Animator>();
    moveLocal(this, {waitingPlace, object().localPosition().y}, 2)
        .after(delay)
        .onStart([figure] { figure->play("walk"); })
        .then([this, figure, arrived] {
            figure->play("wave");
            setCollider(true);
            defaultPosition = position();
            if (arrived) arrived();
        });
}

void MarryGoRoundDrag::pressed() {
    Drag::pressed();
    SceneManagerMarryGoRound::instance->turnRide(false);
}

void MarryGoRoundDrag::released() {
    if (isLetGo()) {
        // Its horse may be half hidden behind another one, or right below the finger.
        auto fits = [this](auto& horse) { return horse.horseColor->colour == shirtColor->colour; };
        auto horse = firstUnder<MarryGoRoundDrop>(fits, {1, 2});
        if (dropObject) SceneManagerMarryGoRound::instance->hideHint();
        if (horse) mount(horse);
    }
    Drag::released();
    if (auto& game = SceneManagerMarryGoRound::instance) game->turnRide(true);  // none while the scene is left
}

void MarryGoRoundDrag::mount(Ref<MarryGoRoundDrop> horse) {
    auto& game = *SceneManagerMarryGoRound::instance;
    play(randomOf(game.audioClips), {.overlaps = true});
    accept();
    game.BringNextAnimal();
    get<Box>()->remove();
    horse->get<Box>()->remove();
    object().setParent(horse);
    motion::stopAll(this);
    moveLocal(this, {-1, -1.3f}, 0.2f);
    scaleTo(this, 0.5f, 0.2f);
    shirtColor->get<Animator>()->play("ride");
    shirtColor->get<Onlooker>()->right = "riding_happy";
    shirtColor->get<Onlooker>()->wrong = "riding_no";
    horse->dragItemRef = this;
    horse->DropComplete();
    // Right in front of its horse.
    object().setLocalDepth(0);
    shiftOrder(this, horse->horseColor->get<Figure>()->order - shirtColor->get<Figure>()->order);
}

// ---- The game

void SceneManagerMarryGoRound::started() {
    enterGame();
    merryGoRound->speed = 0;
    shuffle(characterColor);
    shuffle(animals);
    shuffle(allAnimals);
    for (int i = 0; i < seats; i++) {
        animals.at(i)->dye(characterColor.at(i));
        horses.at(i)->dye(characterColor.at(i));
    }
    allAnimals[0]->walkIn(0, [this] {
        turnRide(true);
        showNextMove();
    });
}

HelpingHand::Move SceneManagerMarryGoRound::nextMove() {
    if (totalAnimalMatch == seats) return {};
    auto& waiting = allAnimals[totalAnimalMatch];
    for (auto& horse : horses)
        if (waiting->get<Box>()->isWorking() && horse->colour == waiting->shirtColor->colour)
            return {waiting, horse->object().parent()};
    return {};
}

void SceneManagerMarryGoRound::turnRide(bool isTurning) {
    merryGoRound->speed = isTurning ? 1.f : 0.f;
    if (isTurning) {
        play(musicBoxSound, {.loops = true});
        notes->play();
    } else {
        hush(musicBoxSound);
        notes->stop();
    }
}

void SceneManagerMarryGoRound::BringNextAnimal() {
    if (++totalAnimalMatch == seats) {
        log("get win result here");
        after(2, &SceneManagerMarryGoRound::GameOver);
    } else
        allAnimals[totalAnimalMatch]->walkIn(1, {});
}

void SceneManagerMarryGoRound::GameOver() {
    hush(musicBoxSound);
    MiniGameManager::GameOver();
}

}  // namespace merry_go_round
