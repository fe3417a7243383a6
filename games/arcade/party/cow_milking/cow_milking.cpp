#include "games/arcade/party/cow_milking/cow_milking.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"

namespace cow_milking {

constexpr int perBucket = 100;
constexpr const char* gaits[] = {"pulse", "surge", "float"};  ///< the cow after each treat

// ---- A teat

void Teat::pressed() {
    auto& game = *MilkingCowManager::instance;
    auto& stall = *object().getAbove<CowStall>();
    if (game.isComputers(stall)) return game.refuse();
    if (stall.canTap) return game.press(stall, *this);
    playApart(AudioClip("boing-small"), 0.3f);  // the pail is away
    punchScale(this, {0.1f, 0.15f}, 0.2f);
}

void Teat::released() {
    auto& stall = *object().getAbove<CowStall>();
    if (MilkingCowManager::instance->isComputers(stall)) return;
    stall.currentTimeWithoutClick = 0;
    letGo();
}

void Teat::stretch() {
    motion::stopAll(this);
    scaleTo(this, {0.92f, 1.4f}, 0.07f).ease(Ease::linear).then([this] { squirt(MilkingCowManager::instance->smallDrop); });
}

void Teat::letGo() {
    if (object().localScale() == Vec2{1, 1}) return;
    motion::stopAll(this);
    scaleTo(this, 1, 0.07f).ease(Ease::linear).then([this] { squirt(MilkingCowManager::instance->bigDrop); });
}

/// Into the pail, wherever the teat hangs.
void Teat::squirt(Ref<Object> drop) {
    auto& stall = *object().getAbove<CowStall>();
    if (!stall.canTap) return;
    constexpr float length = 1.7f;
    Vec2 pail = stall.bucket()->position(), tip{mix(position().x, pail.x, 0.25f), position().y - length};
    auto falling = copyAt(drop, tip, stall.object().parent());
    move(falling, {mix(tip.x, pail.x, 0.5f), pail.y + 0.5f}, 0.22f).ease(Ease::quadIn).then([falling] { falling->destroy(); });
}

// ---- A cow

Routine CowStall::exchange() {
    auto& game = *MilkingCowManager::instance;
    auto last = bucket();
    Vec2 place = last->localPosition();
    constexpr Vec2 below{0, -4};
    play(game.barFillingClip, {.overlaps = true});
    play(game.bucketMovingSound, {.overlaps = true});
    cow->get<Animator>()->play("milked");
    co_await moveLocal(last, place + below, 0.5f).ease(Ease::quadIn);
    play(game.slurp, {.overlaps = true});
    last->hide();
    co_await seconds(0.3f);
    auto drinker = drinkers.at(full);
    if (full + 1 == drinkers.size()) co_return co_await run(gather());
    run(eat(full++));
    co_await run(drink(drinker));
    auto next = bucket();
    next->setLocalPosition(place + below);
    next->show();
    play(game.bucketMovingSound, {.overlaps = true});
    co_await moveLocal(next, place, 0.4f).ease(Ease::backOut);
}

void CowStall::setLevel(float fill) { bucket()->child("Milk")->get<Sprite>()->fill = fill; }

/// Strawberries make strawberry milk, and a pink cow that cannot stand still.
Routine CowStall::eat(size_t which) {
    treat->picture = treats.at(which);
    treat->object().show();
    treat->object().setPosition(bucket()->position() + Vec2{0, 2});
    play(AudioClip("whoosh"), {.overlaps = true});
    co_await jump(treat, cow->point("mouth"), 2, 1, 0.7f);
    treat->object().hide();
    play(AudioClip("munch"), {.overlaps = true});
    cow->get<Animator>()->play("milked");
    for (auto& part : coat) tint(part, coats.at(which), 0.5f);
    if (which > 0) finery.at(which - 1)->hide();
    finery.at(which)->show();
    get<Animator>()->play(gaits[which]);
}

/// It looks up with a moustache of milk, and climbs onto the cow.
Routine CowStall::drink(Ref<Object> one) {
    lookUp(one);
    co_await seconds(1.1f);
    climb(one);
}

void CowStall::lookUp(Ref<Object> one) {
    one->show();
    one->getBelow<Animator>()->play("happy");
    moveLocal(one, one->localPosition() + Vec2{0, 2.7f}, 0.3f).ease(Ease::backOut);
}

void CowStall::climb(Ref<Object> one) {
    constexpr Vec2 neck{-0.45f, 1.85f};
    constexpr float apart = 1, small = 0.5f;
    Vec2 place = neck + Vec2{apart * static_cast<float>(riders++), 0};
    jump(one, one->parent()->world()(place), 1.2f, 1, 0.6f);
    scaleTo(one, small, 0.6f);
}

/// After the last pail all of them dance up there.
Routine CowStall::gather() {
    lookUp(drinkers.back());
    co_await seconds(0.4f);
    climb(drinkers.back());
    for (auto& one : drinkers) one->getBelow<Animator>()->play("dance");
}

void CowStall::spawnHint() {
    if (hint) return;
    hint = copy(MilkingCowManager::instance->hintArrowPrefab, randomOf(hintArrowPos));
    hint->setLocalPosition({0, 0});
}

void CowStall::destroyHint() {
    if (hint) hint->destroy();
    hint = nullptr;
}

void CowStall::frame() {
    auto& game = *MilkingCowManager::instance;
    if (!canTap || hint || game.isComputers(*this)) return;
    currentTimeWithoutClick += frameSeconds();
    if (currentTimeWithoutClick < game.maxTimeWithoutClick) return;
    currentTimeWithoutClick = 0;
    spawnHint();
}

// ---- The game

void MilkingCowManager::beginPlay() {
    for (auto& stall : stalls) {
        stall->canTap = true;
        if (!isComputers(*stall)) stall->spawnHint();
    }
}

void MilkingCowManager::press(CowStall& stall, Teat& teat) {
    if (stall.isHinting()) {
        stall.destroyHint();
        // The computer wakes up with the child, and milks faster each time that the child has rested.
        if (isAIOn && stall.side == 0) automateCowMilking();
    }
    teat.stretch();
    // The fuller the pail, the higher the sound: eight notes, each in five versions that take turns.
    int note = stall.score * 8 / perBucket, version = stall.score % 5;
    play(AudioClip("milk-squirt-" + std::to_string(1 + note * 5 + version)), {.overlaps = true});
    motion::finishAll(halves.at(stall.side));
    punch(halves[stall.side], {0.05f, 0.05f}, 0.1f);
    stall.score++;
    float fill = static_cast<float>(stall.score) / perBucket;
    stall.setLevel(fill);
    get<Journey>()->getOn((fillBarIncreaseValue[stall.side] + fill) / static_cast<float>(goal()));
    if (stall.score >= perBucket) run(increaseProgressBar(stall.side));
}

Routine MilkingCowManager::increaseProgressBar(int side) {
    auto& stall = *stalls.at(side);
    stall.canTap = false;
    stall.score = 0;
    if (isComputer(side)) stopCalls(&MilkingCowManager::autoCowMilkTap);
    progressBarFill(side);
    co_await stall.exchange();
    if (isWinPopUpOn) co_return;
    stall.canTap = true;
    if (isComputer(side)) automateCowMilking();
}

void MilkingCowManager::endPlay() {
    stopCalls(&MilkingCowManager::autoCowMilkTap);
    for (auto& stall : stalls) {
        stall->canTap = false;
        stall->destroyHint();
    }
}

// ---- The computer

void MilkingCowManager::automateCowMilking() { every(1, randomFloat(0.4f, 0.8f), &MilkingCowManager::autoCowMilkTap); }

void MilkingCowManager::autoCowMilkTap() {
    auto& stall = *stalls.at(1);
    if (!stall.canTap) return;
    auto teat = randomOf(stall.cowMilk);
    press(stall, *teat);
    after(0.1f, [teat] { teat->letGo(); });
}

}  // namespace cow_milking
