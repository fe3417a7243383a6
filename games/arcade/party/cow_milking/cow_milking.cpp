#include "games/arcade/party/cow_milking/cow_milking.h"

#include <cmath>

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "engine/touch.h"

namespace cow_milking {

constexpr int perBucket = 100;
constexpr const char* dances[] = {"rock", "wave", "drum", "whirl"};  ///< of the cow, for each bucket

// ---- A teat

void Teat::pressed() {
    auto& game = *MilkingCowManager::instance;
    auto& stall = *object().getAbove<CowStall>();
    if (game.isComputers(stall)) return game.refuse();
    grip = touchingFinger().position();
    if (stall.canTap) return game.press(stall, *this);
    playApart(AudioClip("boing-small"), 0.3f);  // the pail is away
    punchScale(this, {0.1f, 0.15f}, 0.2f);
}

void Teat::dragged() {
    constexpr float longest = 1.6f, stretch = 0.75f, swing = 14, begins = 0.3f;
    if (!isPulled) return;
    Vec2 way = touchingFinger().position() - grip;
    pulled = std::clamp(-way.y, 0.f, longest);
    if (pulled < begins) return;
    motion::stopAll(this);
    object().setLocalScale(Vec2{0.92f, 1.5f + stretch * pulled} * size());
    object().setTurn(swing * std::clamp(way.x, -longest, longest));
}

void Teat::released() {
    auto& stall = *object().getAbove<CowStall>();
    if (MilkingCowManager::instance->isComputers(stall)) return;
    stall.currentTimeWithoutClick = 0;
    letGo();
}

void Teat::frame() {
    constexpr float flow = 0.14f;
    if (!isPulled) return;
    auto& stall = *object().getAbove<CowStall>();
    if ((held += frameSeconds()) < flow || !stall.canTap || MilkingCowManager::instance->isComputers(stall)) return;
    held = 0;
    squirt();
    stall.dance();
    MilkingCowManager::instance->fill(stall);
}

void Teat::stretch() {
    isPulled = true;
    held = -0.15f;  // a tap is over by then
    motion::stopAll(this);
    scaleTo(this, Vec2{0.92f, 1.5f} * size(), 0.07f).ease(Ease::linear);
    squirt();
}

void Teat::ripen(bool isFull) {
    if (std::exchange(ripe, isFull) == isFull || isPulled) return;
    motion::stopAll(this);
    scaleTo(this, size(), 0.25f).ease(Ease::backOut);
}

void Teat::letGo() {
    if (!std::exchange(isPulled, false)) return;
    motion::stopAll(this);
    scaleTo(this, size(), 0.07f).ease(Ease::linear);
    auto& stall = *object().getAbove<CowStall>();
    object().setTurn(0);
    constexpr float perSquirt = 0.4f;
    int more = static_cast<int>(std::exchange(pulled, 0.f) / perSquirt);
    if (!stall.canTap) return;
    squirt();
    if (more > 0) {
        stall.spout(0.5f);
        play(AudioClip("boing"), {.overlaps = true});
    }
    MilkingCowManager::instance->fill(stall, 1 + more);
}

/// It reaches down to the milk, and then its upper end falls, too.
void Teat::squirt() {
    constexpr float length = 0.8f;
    auto& game = *MilkingCowManager::instance;
    auto& stall = *object().getAbove<CowStall>();
    auto half = stall.object().parent();
    float aim = stall.isDrinkingStraight() ? 0.9f : 0.25f;
    Vec2 tip = position() - Vec2{0, length}, goal{mix(tip.x, stall.bucket()->position().x, aim), stall.surface()};
    auto stream = copyAt(game.stream, tip, half);
    stream->get<Sprite>()->colour = stall.milk;
    constexpr int beforeGuest = 32;
    if (stall.isDrinkingStraight()) stream->get<Sprite>()->order = beforeGuest;
    stream->setLocalScale({1, 0.1f});
    copyAt(stall.splash, goal, half);
    scaleTo(stream, {1, tip.y - goal.y}, 0.08f).then([=, crown = game.crown, colour = stall.milk] {
        auto splash = copyAt(crown, goal, half);
        splash->get<Sprite>()->colour = colour;
        splash->setLocalScale({0.6f, 0.2f});
        motion::scaleTo(splash, 1, 0.09f).loops(2, Loop::backAndForth).then([splash] { splash->destroy(); });
        motion::move(stream, goal, 0.14f).ease(Ease::quadIn);
        motion::scaleTo(stream, {1, 0}, 0.14f).ease(Ease::quadIn).then([stream] { stream->destroy(); });
    });
}

// ---- A cow

void CowStall::begin() {
    canTap = true;
    callNext();
}

/// Somebody hungry comes to the bench.
void CowStall::callNext() {
    if (full >= drinkers.size()) return;
    auto& next = drinkers[full]->object();
    Vec2 place = next.position();
    if (!buckets[full]->child("Milk")) place = buckets[full]->position();
    next.setPosition(place - Vec2{0, 5});
    next.show();
    jump(&next, place, 2, 1, 0.5f);
}

Routine CowStall::exchange() {
    auto& game = *MilkingCowManager::instance;
    play(game.barFillingClip, {.overlaps = true});
    cow->get<Animator>()->play("milked");
    spout(1);
    for (auto& teat : cowMilk) teat->ripen(false);
    if (full + 1 == buckets.size()) co_return co_await run(bathe());
    feeding = run(feed(full));
    if (isDrinkingStraight()) co_await seconds(0.9f);  // until it has made room for the fruit
    co_await run(eat(full++));
    auto next = bucket();
    Vec2 place = next->localPosition();
    next->setLocalPosition(place - Vec2{0, 4});
    next->show();
    play(game.bucketMovingSound, {.overlaps = true});
    co_await moveLocal(next, place, 0.4f).ease(Ease::backOut);
    if (isDrinkingStraight()) {
        auto isThere = [guest = drinkers[full]] { return guest->object().isShown() && !motion::isAnyRunning(guest); };
        co_await until(isThere);
        slim = drinkers[full]->object().localScale();
    }
    ripenNext();
}

void CowStall::ripenNext() {
    if (full == 0) return;
    size_t now = std::ranges::find_if(cowMilk, [](auto& teat) { return teat->isRipe(); }) - cowMilk.begin();
    size_t next = (now + static_cast<size_t>(randomInt(1, static_cast<int>(cowMilk.size())))) % cowMilk.size();
    for (size_t i = 0; i < cowMilk.size(); i++) cowMilk[i]->ripen(i == next);
}

void CowStall::spout(float size) {
    auto& game = *MilkingCowManager::instance;
    auto one = copyAt(game.fountain, {bucket()->position().x, surface()}, object().parent());
    one->setLocalScale(size);
    one->get<Particles>()->tints = {milk};
}

/// As soon as it is deep enough a toy floats on it.
void CowStall::setLevel(float fill) {
    constexpr float deep = 0.2f, sunk = 0.25f, rocks = 10;
    if (isDrinkingStraight()) {
        constexpr Vec2 round{1.5f, 1.04f};
        auto& drinker = drinkers[full];
        const std::string& fat = fullDrinkers[full].puppet->name();
        if (fill > 0.4f && drinker->figureName() != fat) drinker->become(fat);
        drinker->object().setLocalScale(slim * mix(Vec2{1, 1}, round, fill));
        return;
    }
    bucket()->child("Milk")->get<Sprite>()->fill = fill;
    bucket()->child("Milk")->get<Sprite>()->colour = milk;
    auto toy = bucket()->child("Toy");
    toy->setShown(fill > deep);
    toy->setPosition({toy->position().x, surface() - sunk});
    toy->setTurn(rocks * std::sin(fill * 40));
}

float CowStall::surface() const {
    if (isDrinkingStraight()) return drinkers.at(full)->point("mouth").y;
    auto& inside = *bucket()->child("Milk")->get<Sprite>();
    Rect box = inside.picture.box();
    return inside.object().position().y + inside.object().scale().y * mix(box.min.y, box.max.y, inside.fill);
}

/// It drinks everything, gets as round as the cow, and dances from then on.
Routine CowStall::feed(size_t which) {
    auto pail = buckets.at(which);
    auto drinker = drinkers.at(which);
    Colour drunk = milk;
    if (pail->child("Milk")) co_await run(carry(pail, drinker));
    pail->hide();
    copyAt(objectTemplate("core/effects/hearts"), drinker->point("hat"), object().parent());
    drinker->become(fullDrinkers.at(which).puppet->name());
    drinker->object().child(0)->show();
    drinker->object().child(0)->get<Sprite>()->colour = drunk;
    drinker->get<Animator>()->play("happy");
    punchScale(drinker, {0.3f, 0.1f}, 0.5f);
    play(AudioClip("boing-small"), {.overlaps = true});
    co_await seconds(0.6f);
    auto& seat = seats.at(which);
    scaleTo(drinker, seat->localScale().x, 0.5f);
    co_await jump(drinker, seat->position(), 1.5f, 1, 0.5f);
    drinker->get<Animator>()->play("dance");
    callNext();
}

Routine CowStall::carry(Ref<Object> pail, Ref<Figure> drinker) {
    constexpr float small = 0.45f, drinking = 0.8f;
    auto& game = *MilkingCowManager::instance;
    shiftOrder(pail, 50);
    play(game.bucketMovingSound, {.overlaps = true});
    scaleTo(pail, small, 0.45f);
    co_await jump(pail, drinker->position(), 2, 1, 0.45f);
    play(game.slurp, {.overlaps = true});
    drinker->get<Animator>()->play("drink");
    punchScale(drinker, {0.12f, -0.06f}, drinking);
    auto inside = pail->child("Milk")->get<Sprite>();
    co_await number(inside->fill, 0, drinking, [inside](float fill) { inside->fill = fill; });
}

void Fruit::pressed() {
    auto& stall = *object().getAbove<CowStall>();
    if (MilkingCowManager::instance->isComputers(stall)) return MilkingCowManager::instance->refuse();
    isHeld = true;
    scaleTo(this, 1.3f, 0.15f);
}

void Fruit::dragged() {
    if (isHeld) setPosition(touchingFinger().position());
}

void Fruit::released() {
    if (std::exchange(isHeld, false)) object().getAbove<CowStall>()->choose(kind);
}

/// Three that it has not had yet. If nobody chooses, the cow does.
Routine CowStall::offer() {
    constexpr float patience = 3, quick = 0.8f;
    constexpr Vec2 places[] = {{-2.3f, -3.2f}, {-0.45f, -2.9f}, {1.4f, -3.2f}};
    std::vector<int> kinds;
    for (int kind = 0; kind < static_cast<int>(treats.size()); kind++)
        if (std::ranges::find(eaten, kind) == eaten.end()) kinds.push_back(kind);
    for (size_t i = 0; i < std::size(places); i++) {
        auto one = copy(fruit, objectPointer())->get<Fruit>();
        one->kind = kinds.at(i);
        one->get<Sprite>()->picture = treats.at(kinds[i]);
        one->object().setLocalPosition(places[i]);
        one->object().setLocalScale(0.2f);
        scaleTo(one, 1, 0.3f).ease(Ease::backOut);
        fruits.push_back(one);
    }
    play(AudioClip("pop"), {.overlaps = true});
    float waits = MilkingCowManager::instance->isComputers(*this) ? quick : patience;
    for (; !treat && waits > 0; waits -= frameSeconds()) co_await nextFrame();
    if (treat || fruits.empty()) co_return;
    auto held = std::ranges::find_if(fruits, [](auto& one) { return one->isHeld; });
    choose((held == fruits.end() ? randomOf(fruits) : *held)->kind);
}

void CowStall::choose(int kind) {
    auto place = std::ranges::find(fruits, kind, [](auto& one) { return one->kind; });
    if (place == fruits.end()) return;  // they are gone already, and a finger has kept this one
    eaten.push_back(kind);
    auto chosen = *place;
    chosen->isHeld = false;
    treat = &chosen->object();
    fruits.erase(place);
    treat->get<Collider>()->setOn(false);
    clearFruits();
}

void CowStall::clearFruits() {
    for (auto& one : fruits) {
        one->get<Collider>()->setOn(false);
        scaleTo(one, 0, 0.2f).then([one] { one->destroy(); });
    }
    fruits.clear();
}

/// Strawberries make strawberry milk, and a pink cow.
Routine CowStall::eat(size_t which) {
    co_await run(offer());
    if (!treat) co_return;  // the great bath has begun
    play(AudioClip("whoosh"), {.overlaps = true});
    co_await jump(treat, cow->point("mouth"), 1.2f, 1, 0.5f);
    if (!treat) co_return;
    treat->destroy();
    treat = nullptr;
    play(AudioClip("munch"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), cow->point("chest"), object().parent());
    int kind = eaten.back();
    milk = flavours.at(kind);
    splash = splashes.at(kind);
    cow->become(coats.at(kind).puppet->name());
    if (which > 0) finery.at(which - 1)->hide();
    finery.at(which)->show();
    cow->get<Animator>()->play("milked");
}

/// Nobody is thirsty any more: the last bucket grows, and all of them bathe in it, the cow first.
Routine CowStall::bathe() {
    constexpr float largest = 1.55f, leap = 0.55f, small = 0.8f;
    const float growth = std::min(largest, mainCamera()->view().size().x * 0.09f);  // half of a tablet is narrow
    const float room = growth / largest;
    constexpr int intoTheTub = 7, belowMilk = -11;
    auto tub = bucket();
    udder->hide();
    tub->child("Toy")->hide();
    scaleTo(tub, tub->localScale() * growth, leap).ease(Ease::backOut);
    jump(cow, tub->position() + Vec2{0, 2.5f} * room, 1.2f, 1, leap).then([this] {
        shiftOrder(cow, intoTheTub);
        cow->get<Animator>()->play("whirl");
        spout(1.2f);
    });
    play(AudioClip("boing-small"), {.overlaps = true});
    co_await seconds(leap);
    constexpr Vec2 places[] = {{-1.75f, 2.15f}, {1.75f, 2.15f}, {0, 2.1f}};  // only their heads look out
    bench->hide();                                                           // all of them leap at once
    for (size_t i = 0; i < drinkers.size(); i++) {
        auto& one = drinkers[i];
        one->object().show();
        scaleTo(one, small, leap);
        jump(one, tub->position() + places[i] * room, 2.5f, 1, leap).then([one] {
            shiftOrder(one, belowMilk);
            one->get<Animator>()->play("bath");
            play(MilkingCowManager::instance->slurp, {.overlaps = true});
        });
    }
    co_await seconds(leap);
}

void CowStall::batheToo() {
    exchanging.stop();
    feeding.stop();
    clearFruits();
    if (treat) treat->destroy();
    for (auto& teat : cowMilk) teat->ripen(false);
    for (auto& pail : buckets) pail->hide();
    full = buckets.size() - 1;
    bucket()->show();
    motion::finishAll(bucket());  // it may just have been on its way
    setLevel(1);
    run(bathe());
}

void CowStall::dance() {
    stillness = 0;
    auto animator = cow->get<Animator>();
    if (animator->state() != dances[full]) animator->play(dances[full]);
    if (!motion::isAnyRunning(udder)) punchTurn(udder, 7, 0.3f);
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
    constexpr float rest = 0.8f;
    auto& game = *MilkingCowManager::instance;
    stillness += frameSeconds();
    if (canTap && stillness > rest && cow->get<Animator>()->state() == dances[full]) cow->get<Animator>()->play("idle");
    if (!canTap || hint || game.isComputers(*this)) return;
    currentTimeWithoutClick += frameSeconds();
    if (currentTimeWithoutClick < game.maxTimeWithoutClick) return;
    currentTimeWithoutClick = 0;
    spawnHint();
}

// ---- The game

void MilkingCowManager::beginPlay() {
    for (auto& one : playerFriends) one->hide();  // the guests take their place
    for (auto& stall : stalls) {
        stall->begin();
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
    stall.dance();
    // The fuller the pail, the higher the sound: eight notes, each in five versions that take turns.
    int note = stall.score * 8 / perBucket, version = stall.score % 5;
    play(AudioClip("milk-squirt-" + std::to_string(1 + note * 5 + version)), {.overlaps = true});
    motion::finishAll(halves.at(stall.side));
    punch(halves[stall.side], {0.05f, 0.05f}, 0.1f);
    constexpr int fullTeat = 6;
    if (!teat.isRipe()) return fill(stall);
    stall.spout(0.5f);
    if (!isComputers(stall)) stall.ripenNext();
    fill(stall, isComputers(stall) ? 1 : fullTeat);
}

void MilkingCowManager::fill(CowStall& stall, int squirts) {
    stall.score = std::min(stall.score + squirts * squirtOf(stall), perBucket);
    float share = static_cast<float>(stall.score) / perBucket;
    stall.setLevel(share);
    get<Journey>()->getOn((fillBarIncreaseValue[stall.side] + share) / static_cast<float>(goal()));
    if (stall.score >= perBucket) run(increaseProgressBar(stall.side));
}

int MilkingCowManager::squirtOf(const CowStall& stall) const {
    if (isComputers(stall)) return 1;
    auto pailsBehind = static_cast<int>(fillBarIncreaseValue.at(1 - stall.side) - fillBarIncreaseValue.at(stall.side));
    return 1 + 4 * std::max(0, pailsBehind);
}

Routine MilkingCowManager::increaseProgressBar(int side) {
    auto& stall = *stalls.at(side);
    stall.canTap = false;
    stall.score = 0;
    if (isComputer(side)) stopCalls(&MilkingCowManager::autoCowMilkTap);
    progressBarFill(side);
    stall.exchanging = run(stall.exchange());
    co_await stall.exchanging;
    if (isWinPopUpOn) co_return;
    stall.canTap = true;
    if (isComputer(side)) automateCowMilking();
}

void MilkingCowManager::endPlay() {
    stopCalls(&MilkingCowManager::autoCowMilkTap);
    for (auto& stall : stalls) {
        stall->destroyHint();
        stall->canTap = false;
        if (fillBarIncreaseValue[stall->side] < static_cast<float>(goal())) stall->batheToo();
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
