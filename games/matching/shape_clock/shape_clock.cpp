#include "games/matching/shape_clock/shape_clock.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/group.h"

namespace shape_clock {

// ---- Hollows and shapes

void Hollow::started() {
    Drop::started();
    ownSprite = get<Sprite>();
    defaultColour = ownSprite->colour;
    ownSprite->colour = {0.5f, 0.5f, 0.5f};
    hide();
}

void Hollow::fill(Ref<Drag> shape) {
    ownItem = shape;
    ownSprite->colour = defaultColour;
    ownSprite->picture = whole;
    dropComplete();
}

void Shape::placed(Ref<Hollow> hollow) {
    hollow->fill(this);
    after(0.5f, [] { ShapeClockGame::instance->dropComplete(); });
    hide();
}

void SidePanel::started() {
    Vec2 below = object().parent()->localScale();
    object().setLocalScale({1 / below.x, 1 / below.y});
}

// ---- Who sleeps

void ClockTap::answer() {
    play(sound, {.overlaps = true});
    ShapeClockGame::instance->disturb(state);
}

void Sleeper::wakeUp() {
    right = "bed_cheer";
    wrong = "bed_no";
    touched = "bed_giggle";
    laugh = awakeLaugh;
    get<Animator>()->play("bed_wakes");
}

void Sleeper::getUp(Ref<Object> place) {
    constexpr int inFront = 300;
    shiftOrder(this, inFront);
    right = "dance";
    touched = "giggle";
    get<Animator>()->play("jump");
    scaleTo(this, place->localScale(), 0.7f);
    jump(this, place->position(), 2, 1, 0.7f).then([this] { cheer(); });
}

// ---- The clock

void ShapeClockGame::started() { run(story()); }

Routine ShapeClockGame::story() {
    beginGame();
    Drag::onRefused.listen(this, [this](Ref<Object>) { disturb("yuck"); });
    snoring = run(snore());
    for (auto& set : {hollows1, hollows2, hollows3}) swapPlaces(set, shapesPerRound);
    co_await reveal(hollows1, shapes1);
    showNextMove();
}

Routine ShapeClockGame::reveal(Hollows hollows, Shapes shapes) {
    co_await popIn({hollows.begin(), hollows.begin() + shapesPerRound}, popSound);
    co_await seconds(0.3f);
    tray->show();
    tray->setLocalScale(0);
    co_await scaleTo(tray, 1, 0.2f).ease(Ease::backOut);
    co_await popIn({shapes.begin(), shapes.begin() + shapesPerRound}, popSound);
    hours.at(roundCount + 1)->show();  // behind the hour that is seen, to be there when that one ends
}

void ShapeClockGame::disturb(const std::string& state) {
    if (!isAwake) animator->playAnew(state);
}

void ShapeClockGame::dropComplete() {
    if (!countDrop(shapesPerRound)) return disturb("smile");
    wake();
    fade(hours.at(roundCount - 1)->get<Group>(), 0, 1.5f);
    scaleTo(tray, 0, 0.3f);
    sleepers.at(roundCount - 1)->wakeUp();
    if (roundCount == gameRound) {
        play(laughSound, {.overlaps = true});
        run(dance());
    } else if (roundCount == 1)
        run(reveal(hollows2, shapes2));
    else
        run(reveal(hollows3, shapes3));
}

void ShapeClockGame::wake() {
    run(stayAwake());
    animator->play(roundCount == gameRound ? "awake" : "monster_clock_happy");
    play(tickTockSound);
}

/// All get up and dance around the clock, whose shapes hop one after another.
Routine ShapeClockGame::dance() {
    for (size_t i = 0; i < sleepers.size(); i++) {
        sleepers[i]->getUp(floor.at(i));
        co_await seconds(0.2f);
    }
    float delay = 0;
    for (auto& shape : findAll<Hollow>()) after(delay += 0.12f, [this, shape] { punch(shape, {0, 0.35f}, 0.5f); });
    gameOver();
}

Routine ShapeClockGame::stayAwake() {
    isAwake = true;
    snoring.stop();
    hush(snoringSound);
    co_await seconds(2);
    if (roundCount == gameRound) co_return;
    isAwake = false;
    snoring = run(snore());
}

Routine ShapeClockGame::snore() {
    for (;;) {
        co_await seconds(5);
        play(snoringSound);
    }
}

}  // namespace shape_clock
