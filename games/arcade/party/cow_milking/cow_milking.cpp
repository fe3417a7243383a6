/*
 * Counts squirts into each side's pail until one side has filled enough of them. A finger on a
 * teat and the computer's repeated call both go through press, which stretches the teat, raises
 * the milk and, at the hundredth squirt, starts the change of pails. Until that change is over the
 * stall is not ready, and this one flag keeps presses and drops away from the pail. The falling
 * drops are only for show: the count rises with the press, not when a drop lands.
 */
#include "games/arcade/party/cow_milking/cow_milking.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"

namespace cow_milking {

constexpr int perPail = 100;

// ---- A teat

void Teat::pressed() {
    auto& game = *CowMilkingParty::instance;
    auto& stall = *object().getAbove<CowStall>();
    if (game.isComputer(stall.side)) return;
    if (stall.isReady) return game.press(stall, *this);
    // Here the stall is not ready. After the win the teat stays silent, otherwise it just bounces.
    if (game.isWon) return;
    play(AudioClip("boing-small"));  // there is no pail now
    punchScale(this, {-0.08f, 0.15f}, 0.2f);
}

void Teat::released() {
    auto& stall = *object().getAbove<CowStall>();
    if (CowMilkingParty::instance->isComputer(stall.side)) return;
    stall.hint()->endRest();
    letGo();
}

void Teat::stretch() {
    motion::stopAll(this);
    scaleTo(this, {0.92f, 1.4f}, 0.07f).ease(Ease::linear).then([this] { squirt(CowMilkingParty::instance->smallDrop); });
}

void Teat::letGo() {
    // A teat at its normal size was not pulled, or is back already, so this release gives no drop.
    if (object().localScale() == Vec2{1, 1}) return;
    motion::stopAll(this);
    scaleTo(this, 1, 0.07f).ease(Ease::linear).then([this] { squirt(CowMilkingParty::instance->bigDrop); });
}

/// Into the pail, wherever the teat hangs.
void Teat::squirt(Ref<Object> drop) {
    auto& stall = *object().getAbove<CowStall>();
    // The teat has moved for 0.07 seconds since the press, and the stall may have changed. After
    // the hundredth squirt, for example, the pail is already on its way out.
    if (!stall.isReady) return;
    constexpr float length = 1.7f;
    Vec2 tip = position() - Vec2{0, length}, pail = stall.pail->position();
    auto from = [&](float inwards) { return mix(tip.x, pail.x, inwards); };  // the outer teats hang above the pail's rim
    // The drop starts 15 percent of the way from the tip to the middle of the pail and ends at 60
    // percent. From a teat 1 unit to the side it falls from 0.85 to 0.4 beside the middle.
    auto falling = copyAt(drop, {from(0.15f), tip.y}, stall.object().parent());
    falling->get<Sprite>()->colour = stall.milk->colour;
    move(falling, {from(0.6f), pail.y + 0.5f}, 0.22f).ease(Ease::quadIn).then([falling] { falling->destroy(); });
}

// ---- A cow

void CowStall::created() {
    if (side == 1) percent->object().setLocalScale({-1, 1});  // this stall is a mirror image
}

void CowStall::frame() { percent->text = std::to_string(std::lround(milk->fill * perPail)) + "%"; }

Routine CowStall::changePail() {
    Ref<CowMilkingParty> game = CowMilkingParty::instance;
    // Kept before the pail moves, since it has to come back to exactly this place.
    Vec2 place = pail->localPosition();
    constexpr Vec2 below{0, -4};
    play(game->fullSound, {.overlaps = true});
    play(game->pailSound, {.overlaps = true});
    cow->get<Animator>()->play("milked");
    co_await moveLocal(pail, place + below, 0.5f).ease(Ease::quadIn);
    play(game->drinkSound, {.overlaps = true});
    // Emptied only when the pail is down, so the text says 100% until then.
    milk->fill = 0;
    co_await seconds(0.3f);
    // The old count picks the drinker, the new one the next milk. There must be a drinker for each
    // full pail; after the last one the pail stays below.
    auto drinker = drinkers.at(pails++);
    if (pails == drinkers.size()) co_return co_await run(gather());
    co_await run(drink(drinker));
    milk->colour = milks.at(pails);
    play(game->pailSound, {.overlaps = true});
    co_await moveLocal(pail, place, 0.4f).ease(Ease::backOut);
}

/// It looks up with a moustache of milk.
Routine CowStall::drink(Ref<Object> one) {
    Vec2 home = one->localPosition();
    one->show();
    one->get<Animator>()->play("happy");
    moveLocal(one, home + Vec2{0, 2.7f}, 0.3f).ease(Ease::backOut);
    // The rise is not awaited, so its 0.3 seconds are part of these 1.1.
    co_await seconds(1.1f);
    co_await moveLocal(one, home, 0.2f).ease(Ease::quadIn);
    one->hide();
}

/// After the last pail all of them look up, close together, as the child's friend stands beside them.
Routine CowStall::gather() {
    float place = 2.2f;
    for (auto& one : drinkers) {
        // Places them from right to left, 1.08 apart: four would stand at 2.2, 1.12, 0.04 and
        // -1.04.
        one->setLocalPosition({std::exchange(place, place - 1.08f), one->localPosition().y});
        one->setLocalScale(one->localScale() * 0.78f);
        one->show();
        one->get<Animator>()->play("happy");
        moveLocal(one, one->localPosition() + Vec2{0, 2.7f}, 0.3f).ease(Ease::backOut);
        co_await seconds(0.12f);
    }
}

// ---- The game

void CowMilkingParty::beginPlay() {
    for (auto& stall : stalls) {
        stall->isReady = true;
        if (!isComputer(stall->side)) stall->hint()->begin();
    }
}

void CowMilkingParty::press(CowStall& stall, Teat& teat) {
    // The computer wakes up with the child, and milks faster each time that the child has rested.
    if (stall.hint()->touched() && isAgainstComputer) startComputer();
    teat.stretch();
    constexpr int sounds = 9;  // the fuller the pail, the higher
    // The squirt is counted only further down, so the number runs from 0 to 99 here and the sound
    // from 1 to 9: 11 squirts still give sound 1, 12 give sound 2, and 99 give 9.
    play(AudioClip("milk-squirt-" + std::to_string(1 + stall.squirts * sounds / perPail)), {.overlaps = true});
    // Brings the last tremble to its end first, so that quick presses do not add up and leave the
    // half at a wrong size.
    motion::finishAll(halves.at(stall.side));
    punch(halves[stall.side], {0.05f, 0.05f}, 0.1f);
    stall.squirts++;
    stall.milk->fill = static_cast<float>(stall.squirts) / perPail;
    if (stall.squirts >= perPail) run(pailIsFull(stall.side));
}

Routine CowMilkingParty::pailIsFull(int side) {
    auto stall = stalls.at(side);
    // Closed and set back to 0 before the first wait, so presses during the change neither count
    // nor start a second one.
    stall->isReady = false;
    stall->squirts = 0;
    if (isComputer(side)) stopCalls(&CowMilkingParty::computerMilks);
    addPoint(side);
    co_await stall->changePail();
    // The point above may have decided the game. The pail is still drunk then, but the stall must
    // not open again.
    if (isWon) co_return;
    stall->isReady = true;
    if (isComputer(side)) startComputer();
}

void CowMilkingParty::endPlay() {
    stopCalls(&CowMilkingParty::computerMilks);
    for (auto& stall : stalls) {
        stall->isReady = false;
        stall->hint()->end();
    }
}

// ---- The computer

void CowMilkingParty::startComputer() { every(1, randomFloat(0.4f, 0.8f), &CowMilkingParty::computerMilks); }

void CowMilkingParty::computerMilks() {
    auto& stall = *stalls.at(1);
    if (!stall.isReady) return;
    auto teat = randomOf(stall.teats);
    press(stall, *teat);
    // Later than the 0.07 seconds of the stretch, so the small drop falls before the teat is let
    // go.
    after(0.1f, [teat] { teat->letGo(); });
}

}  // namespace cow_milking
