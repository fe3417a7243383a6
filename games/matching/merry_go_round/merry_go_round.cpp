#include "games/matching/merry_go_round/merry_go_round.h"

#include "core/game_frame/closing_circle.h"
#include "core/sound_manager/sound_manager.h"

namespace merry_go_round {

constexpr float waitingPlace = 6;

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
    waitHere();
}

void Rider::pressed() {
    Drag::pressed();
    MerryGoRoundGame::instance->hideHint();
    MerryGoRoundGame::instance->turnRide(false);
}

void Rider::released() {
    if (isLetGo())
        if (auto horse = horseMeant(); horse && fits(*horse)) mount(horse);
    Drag::released();
    if (auto& game = MerryGoRoundGame::instance) game->turnRide(true);  // none while the scene is left
}

Ref<Object> Rider::ownPlace() const {
    return *std::ranges::find_if(MerryGoRoundGame::instance->horses, [this](auto& horse) { return fits(*horse); });
}

/// Of horses that pass behind each other the one whose middle it was brought to. Its own counts as a little nearer: it may be
/// half hidden.
Ref<Horse> Rider::horseMeant() {
    constexpr float little = 0.5f, toSeat = 1;
    Rect body = get<Box>()->bounds();
    Ref<Horse> nearest;
    float least = 0;
    firstUnder<Horse>(
        [&](Horse& horse) {
            Vec2 back = horse.get<Box>()->bounds().middle();
            float away = distance(back, {body.middle().x, std::clamp(back.y, body.middle().y - toSeat, body.middle().y)});
            if (fits(horse)) away -= little;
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

void MerryGoRoundGame::turnRide(bool isTurning) {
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
    if (!areAllSeated()) return void(riders[seated]->run(riders[seated]->walkIn()));
    auto soonInFront = std::ranges::min_element(riders, {}, [](auto& one) { return one->position().x; });
    endCircle->get<ClosingCircle>()->closeOn(*soonInFront);
    after(2, [this] { hush(musicBoxSound); });  // as the circle closes
    gameOver();
}

}  // namespace merry_go_round
