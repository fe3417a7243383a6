#include "games/matching/shape_clock/shape_clock.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace shape_clock {

// ---- Hollows and shapes

void ShapeMatchClockDropItem::started() {
    Drop::started();
    spriteRenderer = get<Sprite>();
    defaultColor = spriteRenderer->colour;
    spriteRenderer->colour = {0.5f, 0.5f, 0.5f};
    hide();
}

void ShapeMatchClockDropItem::fill(Ref<Drag> shape) {
    dragItemRef = shape;
    spriteRenderer->colour = defaultColor;
    spriteRenderer->picture = sprite;
    DropComplete();
}

void ShapeMatchClockDragItem::released() {
    if (isLetGo()) {
        Picture picture = get<Sprite>()->picture;
        if (auto hollow = firstUnder<ShapeMatchClockDropItem>([&](auto& one) { return one.sprite == picture; })) {
            accept();
            hollow->fill(this);
            after(0.5f, &ShapeMatchClockDragItem::OnCompleteDrag);
            hide();
        }
    }
    Drag::released();
}

void ShapeMatchClockDragItem::OnCompleteDrag() { SceneManagerShapeMAtchClock::instance->DropComplete(); }

// ---- Who sleeps

void ClockTap::answer() {
    play(sound, {.overlaps = true});
    SceneManagerShapeMAtchClock::instance->disturb(state);
}

void Sleeper::wakeUp() {
    right = "bed_cheer";
    wrong = "bed_no";
    touched = "bed_giggle";
    laugh = awakeLaugh;
    get<Animator>()->play("bed_wakes");
}

// ---- The clock

void SceneManagerShapeMAtchClock::started() { run(story()); }

Routine SceneManagerShapeMAtchClock::story() {
    beginGame();
    Drag::onRefused.listen(this, [this](Ref<Object>) { disturb("yuck"); });
    run(PlaySnoringSound());
    for (auto& set : {allDropItemsSet_1, allDropItemsSet_2, allDropItemsSet_3}) swapPlaces(set, gameElementCountPerRound);
    co_await reveal(allDropItemsSet_1, allDragItemsSet_1);
    if (auto next = nextMove(); next.thing) showHint(next.thing, next.goal);  // the child may have been quicker
}

Routine SceneManagerShapeMAtchClock::reveal(Hollows hollows, Shapes shapes) {
    co_await popIn({hollows.begin(), hollows.begin() + gameElementCountPerRound}, balloonPopSound);
    co_await seconds(0.5f);
    co_await popIn({shapes.begin(), shapes.begin() + gameElementCountPerRound}, balloonPopSound);
}

void SceneManagerShapeMAtchClock::disturb(const std::string& state) {
    if (!isSoundOff) animator->play(state);
}

HelpingHand::Move SceneManagerShapeMAtchClock::nextMove() {
    for (auto& shape : findAll<ShapeMatchClockDragItem>())
        for (auto& hollow : findAll<ShapeMatchClockDropItem>())
            if (!hollow->dragItemRef && hollow->sprite == shape->get<Sprite>()->picture) return {shape, hollow};
    return {};
}

void SceneManagerShapeMAtchClock::DropComplete() {
    if (!countDrop(gameElementCountPerRound)) return disturb("smile");
    wake();
    fade(night, 1 - static_cast<float>(roundCount) / static_cast<float>(gameRound), 1.5f);
    sleepers.at(roundCount - 1)->wakeUp();
    if (roundCount == gameRound) {
        play(santaHOHOSound, {.overlaps = true});
        after(2, &SceneManagerShapeMAtchClock::sayGoodbye);
    } else if (roundCount == 1)
        run(reveal(allDropItemsSet_2, allDragItemsSet_2));
    else
        run(reveal(allDropItemsSet_3, allDragItemsSet_3));
}

void SceneManagerShapeMAtchClock::wake() {
    run(SoundOnOff());
    animator->play("monster_clock_happy");
    play(tickTockSound);
}

/// Still awake, so that the circle closes on a happy face.
void SceneManagerShapeMAtchClock::sayGoodbye() {
    animator->play("monster_clock_happy");
    GameOver();
}

Routine SceneManagerShapeMAtchClock::SoundOnOff() {
    isSoundOff = true;
    hush(sleepSnoringSound);
    co_await seconds(2);
    if (roundCount == gameRound) co_return;
    isSoundOff = false;
    run(PlaySnoringSound());
}

Routine SceneManagerShapeMAtchClock::PlaySnoringSound() {
    while (!isSoundOff) {
        co_await seconds(5);
        if (!isSoundOff) play(sleepSnoringSound);
    }
}

}  // namespace shape_clock
