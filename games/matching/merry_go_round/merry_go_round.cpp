#include "games/matching/merry_go_round/merry_go_round.h"

#include "core/sound_manager/sound_manager.h"

namespace merry_go_round {

constexpr float waitingPlace = 6, fastest = 5;

void Cloth::dye(Colour to) {
    colour = to;
    get<Figure>()->tintLayer(layer, to);
}

// ---- Animals

void Rider::created() {
    Drag::created();
    shirt = object().getBelow<Cloth>();
}

Routine Rider::walkIn() {
    auto figure = shirt->get<Animator>();
    figure->play("walk");
    co_await moveLocal(this, {waitingPlace, object().localPosition().y}, 1.4f);
    figure->play("wave");
    setCollider(true);
    homePlace = position();
}

void Rider::pressed() {
    Drag::pressed();
    MerryGoRoundGame::instance->hideHint();
    MerryGoRoundGame::instance->turnRide(false);
}

void Rider::released() {
    if (isLetGo()) {
        auto horse = horseMeant();
        if (dropObject) MerryGoRoundGame::instance->hideHint();
        if (horse && horse->plumes->colour == shirt->colour) mount(horse);
    }
    Drag::released();
    if (auto& game = MerryGoRoundGame::instance) game->turnRide(true);  // none while the scene is left
}

/// Of horses that pass behind each other the one whose middle it was brought to. Its own counts as a little nearer: it may be
/// half hidden.
Ref<Horse> Rider::horseMeant() {
    constexpr float little = 0.5f;
    Vec2 place = get<Box>()->bounds().middle();
    Ref<Horse> nearest;
    float least = 0;
    firstUnder<Horse>(
        [&](Horse& horse) {
            float away = distance(horse.get<Box>()->bounds().middle(), place);
            if (horse.plumes->colour == shirt->colour) away -= little;
            if (!nearest || away < least) nearest = &horse, least = away;
            return false;
        },
        {1, 2});
    return nearest;
}

void Rider::mount(Ref<Horse> horse) {
    auto& game = *MerryGoRoundGame::instance;
    play(randomOf(game.praise), {.overlaps = true});
    accept();
    game.riderSeated();
    get<Box>()->remove();
    horse->get<Box>()->remove();
    object().setParent(horse);
    motion::stopAll(this);
    moveLocal(this, {-1, -1.3f}, 0.2f);
    scaleTo(this, 0.5f, 0.2f);
    shirt->get<Animator>()->play("ride");
    shirt->get<Onlooker>()->right = "riding_happy";
    shirt->get<Onlooker>()->wrong = "riding_no";
    horse->ownItem = this;
    horse->dropComplete();
    // Right in front of its horse.
    object().setLocalDepth(0);
    shiftOrder(this, horse->plumes->get<Figure>()->order - shirt->get<Figure>()->order);
}

// ---- The game

void MerryGoRoundGame::started() {
    beginGame();
    ride->speed = 0;
    shuffle(colours);
    shuffle(riders);
    shuffle(horses);
    for (size_t i = 0; i < riders.size(); i++) {
        riders[i]->shirt->dye(colours.at(i));
        horses.at(i)->plumes->dye(colours[i]);
    }
    run(begin());
}

Routine MerryGoRoundGame::begin() {
    co_await riders.at(0)->walkIn();
    turnRide(true);
    showNextMove();
}

HelpingHand::Move MerryGoRoundGame::nextMove() {
    if (areAllSeated()) return {};
    auto& waiting = riders[seated];
    for (auto& horse : horses)
        if (waiting->get<Box>()->isWorking() && horse->plumes->colour == waiting->shirt->colour) return {waiting, horse};
    return {};
}

void MerryGoRoundGame::turnRide(bool isTurning) {
    if (areAllSeated()) return;  // now it turns for all of them
    ride->speed = isTurning ? 1.f : 0.f;
    if (isTurning) {
        play(musicBoxSound, {.loops = true});
        notes->play();
    } else {
        hush(musicBoxSound);
        notes->stop();
    }
}

void MerryGoRoundGame::riderSeated() {
    seated++;
    if (areAllSeated())
        run(rideTogether());
    else
        riders[seated]->run(riders[seated]->walkIn());
}

/// What they came for: evening falls, the lights go on, and round it goes in the middle of it all.
Routine MerryGoRoundGame::rideTogether() {
    constexpr int laughing = 2;
    ride->speed = 1;
    play(musicBoxSound, {.loops = true});
    co_await seconds(1);
    move(ride, {0, ride->position().y}, 1.2f).ease(Ease::sineInOut);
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
        ride->speed = std::min(ride->speed + 0.5f, fastest);
        riders.at(i)->shirt->get<Onlooker>()->cheer();
        play(laughs.at(i), {.overlaps = true});
        co_await seconds(1.1f);
    }
    gameOver();
}

void MerryGoRoundGame::pushRide() {
    ride->speed = std::min(ride->speed + 1, fastest);
    cheerAll();
    punchScale(ride, {0.03f, -0.03f}, 0.4f);
    play(randomOf(laughs), {.overlaps = true});
}

}  // namespace merry_go_round
