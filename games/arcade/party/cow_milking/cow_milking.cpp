#include "games/arcade/party/cow_milking/cow_milking.h"

#include "core/sound_manager/sound_manager.h"

namespace cow_milking {

constexpr int perBucket = 100;

// ---- A teat

void Teat::pressed() {
    auto& game = *CowMilkingParty::instance;
    auto& stall = *object().getAbove<CowStall>();
    if (game.isComputers(stall)) return game.refuse();
    if (stall.canTap) game.press(stall, *this);
}

void Teat::released() {
    auto& stall = *object().getAbove<CowStall>();
    if (CowMilkingParty::instance->isComputers(stall)) return;
    stall.currentTimeWithoutClick = 0;
    letGo();
}

void Teat::stretch() {
    motion::stopAll(this);
    scaleTo(this, {0.92f, 1.4f}, 0.07f).ease(Ease::linear).then([this] { squirt(CowMilkingParty::instance->smallDrop); });
}

void Teat::letGo() {
    if (object().localScale() == Vec2{1, 1}) return;
    motion::stopAll(this);
    scaleTo(this, 1, 0.07f).ease(Ease::linear).then([this] { squirt(CowMilkingParty::instance->bigDrop); });
}

/// Into the pail, wherever the teat hangs.
void Teat::squirt(Ref<Object> drop) {
    auto& stall = *object().getAbove<CowStall>();
    if (!stall.canTap) return;
    constexpr float length = 1.7f;
    Vec2 tip = position() - Vec2{0, length}, pail = stall.bucket->position();
    auto falling = copyAt(drop, tip, stall.object().parent());
    move(falling, {mix(tip.x, pail.x, 0.6f), pail.y + 0.5f}, 0.22f).ease(Ease::quadIn).then([falling] { falling->destroy(); });
}

// ---- A cow

Routine CowStall::exchange() {
    auto& game = *CowMilkingParty::instance;
    Vec2 place = bucket->localPosition();
    constexpr Vec2 below{0, -4};
    play(game.barFillingSound, {.overlaps = true});
    play(game.bucketMovingSound, {.overlaps = true});
    cow->get<Animator>()->play("milked");
    co_await moveLocal(bucket, place + below, 0.5f).ease(Ease::quadIn);
    play(game.slurp, {.overlaps = true});
    level->fill = 0;
    co_await seconds(0.3f);
    auto drinker = drinkers.at(pails++);
    if (pails == drinkers.size()) co_return co_await run(gather());
    co_await run(drink(drinker));
    level->picture = milks.at(pails);
    play(game.bucketMovingSound, {.overlaps = true});
    co_await moveLocal(bucket, place, 0.4f).ease(Ease::backOut);
}

/// It looks up with a moustache of milk.
Routine CowStall::drink(Ref<Object> one) {
    Vec2 home = one->localPosition();
    one->show();
    one->get<Animator>()->play("happy");
    moveLocal(one, home + Vec2{0, 2.7f}, 0.3f).ease(Ease::backOut);
    co_await seconds(1.1f);
    co_await moveLocal(one, home, 0.2f).ease(Ease::quadIn);
    one->hide();
}

/// After the last pail all of them look up.
Routine CowStall::gather() {
    float place = -2.4f;
    for (auto& one : drinkers) {
        one->setLocalPosition({std::exchange(place, place + 1.6f), one->localPosition().y});
        one->show();
        one->get<Animator>()->play("happy");
        moveLocal(one, one->localPosition() + Vec2{0, 2.7f}, 0.3f).ease(Ease::backOut);
        co_await seconds(0.12f);
    }
}

void CowStall::spawnHint() {
    if (hint) return;
    hint = copy(CowMilkingParty::instance->arrowTemplate, randomOf(hintArrowPlaces));
    hint->setLocalPosition({0, 0});
}

void CowStall::destroyHint() {
    if (hint) hint->destroy();
    hint = nullptr;
}

void CowStall::frame() {
    auto& game = *CowMilkingParty::instance;
    if (!canTap || hint || game.isComputers(*this)) return;
    currentTimeWithoutClick += frameSeconds();
    if (currentTimeWithoutClick < game.maxTimeWithoutClick) return;
    currentTimeWithoutClick = 0;
    spawnHint();
}

// ---- The game

void CowMilkingParty::beginPlay() {
    for (auto& stall : stalls) {
        stall->canTap = true;
        if (!isComputers(*stall)) stall->spawnHint();
    }
}

void CowMilkingParty::press(CowStall& stall, Teat& teat) {
    if (stall.isHinting()) {
        stall.destroyHint();
        // The computer wakes up with the child, and milks faster each time that the child has rested.
        if (isAIOn && stall.side == 0) automateCowMilking();
    }
    teat.stretch();
    // The fuller the pail, the higher the sound.
    play(AudioClip("milk-squirt-" + std::to_string(1 + stall.score * 8 / perBucket)));
    motion::finishAll(halves.at(stall.side));
    punch(halves[stall.side], {0.05f, 0.05f}, 0.1f);
    stall.score++;
    stall.level->fill = static_cast<float>(stall.score) / perBucket;
    percentages.at(stall.side)->text = std::to_string(stall.score) + "%";
    if (stall.score >= perBucket) run(increaseProgressBar(stall.side));
}

Routine CowMilkingParty::increaseProgressBar(int side) {
    auto& stall = *stalls.at(side);
    stall.canTap = false;
    stall.score = 0;
    if (isComputer(side)) stopCalls(&CowMilkingParty::autoCowMilkTap);
    progressBarFill(side);
    percentages.at(side)->text = "";
    co_await stall.exchange();
    if (isWon) co_return;
    percentages.at(side)->text = "0%";
    stall.canTap = true;
    if (isComputer(side)) automateCowMilking();
}

void CowMilkingParty::endPlay() {
    stopCalls(&CowMilkingParty::autoCowMilkTap);
    for (auto& stall : stalls) {
        stall->canTap = false;
        stall->destroyHint();
    }
}

// ---- The computer

void CowMilkingParty::automateCowMilking() { every(1, randomFloat(0.4f, 0.8f), &CowMilkingParty::autoCowMilkTap); }

void CowMilkingParty::autoCowMilkTap() {
    auto& stall = *stalls.at(1);
    if (!stall.canTap) return;
    auto teat = randomOf(stall.cowMilk);
    press(stall, *teat);
    after(0.1f, [teat] { teat->letGo(); });
}

}  // namespace cow_milking
