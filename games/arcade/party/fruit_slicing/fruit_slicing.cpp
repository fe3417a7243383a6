#include "games/arcade/party/fruit_slicing/fruit_slicing.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/particles.h"

namespace fruit_slicing {

constexpr int blenders = 4;  ///< that a side fills on its way

bool FruitSlicingArea::isDrawnAt(Vec2 place) const {
    return !FruitSlicingSceneManagerTwoPlayer::instance->isAIOn || partyField(0).holds(place);
}

// ---- Fruit in disguise

/// The stroke that has freed it does it no harm.
void spare(Ref<Sliceable> fruit) {
    constexpr float unharmed = 0.25f;
    if (std::exchange(fruit->isTouchable, false)) fruit->after(unharmed, [fruit] { fruit->isTouchable = true; });
}

/// From far away it comes close.
void LavaRock::started() {
    Vec2 size = object().localScale();
    object().setLocalScale(size * 0.2f);
    scaleTo(this, size, 0.8f);
}

void LavaRock::fly(Vec2, float) {
    constexpr float aside = 0.3f, upwards = 4.4f, lightly = 5.5f;
    setPosition({std::copysign(crater.x, position().x), crater.y});
    copyAt(objectTemplate("core/effects/puff"), position(), object().parent());
    Sliceable::fly({randomFloat(-aside, aside), upwards}, lightly);
}

void LavaRock::mouseEnterWork(Vec2) {
    constexpr float aside = 1, upwards = 3;
    if (!std::exchange(cut, false)) return;
    play(crack, {.overlaps = true});
    copyAt(burst, position(), object().parent());
    for (int way : {-1, 1}) {
        float beside = aside * static_cast<float>(way);
        auto one = copyAt(fruit, position() + Vec2{beside, 0}, object().parent())->get<Sliceable>();
        one->foodSideId = foodSideId;
        one->pot = pot;
        one->isTouchable = isTouchable;
        spare(one);
        one->fly({beside / 2, upwards}, 7);
    }
    destroy();
}

void BubbleFruit::mouseEnterWork(Vec2 way) {
    if (!bubble) return Sliceable::mouseEnterWork(way);
    play(pop, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), position(), object().parent());
    std::exchange(bubble, nullptr)->destroy();
    fly({0, 2.5f}, 4);
    spare(this);
}

void WatchedZone::contactBegan(Collider& other) {
    if (auto thing = other.get<Sliceable>()) FruitSlicingSceneManagerTwoPlayer::instance->swipeAt(thing);
}

// ---- The game

void FruitSlicingSceneManagerTwoPlayer::started() {
    PartyManager::started();
    Sliceable::onSliced.listen(this, &FruitSlicingSceneManagerTwoPlayer::sliced);
    area->setOn(false);
    giant->isTouchable = false;  // by blades
    thrower = throwers.front();
    copy(fountains, screens->winParticle);
}

/// Nobody has to wait for the whistle: what flies during the count-down is for practice, and there are no bombs in it.
void FruitSlicingSceneManagerTwoPlayer::getReady() {
    isPractice = true;
    area->setOn(true);
    every(0.2f, 1, &FruitSlicingSceneManagerTwoPlayer::createWatermelonBalloon);
}

void FruitSlicingSceneManagerTwoPlayer::beginPlay() {
    isPractice = false;
    thrower->fruitCounter = 0;
    stopCalls(&FruitSlicingSceneManagerTwoPlayer::createWatermelonBalloon);
    for (auto& one : sensorList) one->setShown(isAIOn);
    aiPointer->setShown(isAIOn);
    every(0, 1, &FruitSlicingSceneManagerTwoPlayer::createWatermelonBalloon);
}

/// With whoever leads. A bomb takes nobody back.
void FruitSlicingSceneManagerTwoPlayer::travel() {
    float share = std::ranges::max(fillBarIncreaseValue) / static_cast<float>(maxFruitToCut);
    size_t reached = std::min(throwers.size() - 1, static_cast<size_t>(share * static_cast<float>(throwers.size())));
    if (reached <= stop) return;
    stop = reached;
    throwers[stop]->fruitCounter = thrower->fruitCounter;
    thrower = throwers[stop];
    for (auto& rock : findAll<LavaRock>()) {  // they hiss as the sea puts them out
        copyAt(objectTemplate("core/effects/puff"), rock->position(), rock->object().parent());
        rock->destroy();
    }
}

/// In the air beside the middle, away from the friend's face, and the larger, the fuller the glass.
void FruitSlicingSceneManagerTwoPlayer::createWatermelonBalloon() {
    constexpr float inner = 0.5f, outer = 5.2f, growth = 0.6f;
    if (isPractice) thrower->fruitCounter = 0;
    travel();
    int first = randomInt(0, 2);  // so that bombs are fair
    for (int side : {first, 1 - first}) {
        Rect field = partyField(side);
        field.min.x = side == 0 ? -outer : inner;
        field.max.x = side == 0 ? -inner : outer;
        auto thrown = thrower->throwFruit(field, halves.at(side));
        float share = fillBarIncreaseValue[side] / static_cast<float>(maxFruitToCut);
        thrown->object().setLocalScale(thrown->object().localScale() * (1 + growth * share));
        thrown->foodSideId = side;
        thrown->pot = juice.at(side)->object().parent()->child("Rim");
        thrown->isTouchable = !isComputer(side);
        playerFriends.at(side)->lookAt(thrown);
    }
}

void FruitSlicingSceneManagerTwoPlayer::sliced(Ref<Sliceable> thing) {
    if (thing == giant) return;
    int side = thing->foodSideId;
    bird->lookAt(thing);
    bird->get<Animator>()->play(thing->isBomb ? "scared" : "happy");
    if (thing->isBomb) {
        play(bombSound, {.overlaps = true});
        shake(halves.at(side), {0.3f, 0.14f}, 0.8f);
        progressBarLower(side, 2);
        pour(side, juice.at(side)->colour);
        return;
    }
    play(sliceSound, {.overlaps = true});
    if (isPractice) return;
    screens->drinkColours[side] = thing->kinds[thing->kind].juice;
    float before = fillBarIncreaseValue[side];
    progressBarFill(side);
    pour(side, thing->kinds[thing->kind].juice);
    if (fillBarIncreaseValue[side] > before && level(side) == 0 && !isDrinking[side]) run(drink(side));
}

float FruitSlicingSceneManagerTwoPlayer::level(int side) const {
    int one = maxFruitToCut / blenders;
    return static_cast<float>(static_cast<int>(fillBarIncreaseValue[side]) % one) / static_cast<float>(one);
}

void FruitSlicingSceneManagerTwoPlayer::pour(int side, Colour colour) {
    if (isDrinking[side]) return;
    auto& drink = juice.at(side);
    number(drink->fill, level(side), 0.4f, [drink](float fill) { drink->fill = fill; });
    tint(drink, colour, 0.4f);
}

/// With a loop, as funny straws have; beside the glass, so that it leaves the face free.
std::vector<Vec2> FruitSlicingSceneManagerTwoPlayer::wayToMouth(int side) const {
    constexpr int pieces = 90;
    constexpr float height = 0.3f, loop = 0.45f, turn = 6.2831853f;
    Vec2 from = juice.at(side)->object().parent()->position() + Vec2{0, 1.5f}, to = playerFriends.at(side)->point("mouth");
    std::vector<Vec2> way;
    for (int i = 0; i <= pieces; i++) {
        float share = static_cast<float>(i) / pieces, round = std::clamp((share - 0.12f) / 0.22f, 0.f, 1.f) * turn;
        Vec2 aside{loop * std::sin(round) * (side == 0 ? -1.f : 1.f), loop * (1 - std::cos(round))};
        way.push_back(mix(from, to, share) + Vec2{0, height * std::sin(share * turn / 2)} + aside);
    }
    return way;
}

/// The friend empties the blender through a straw, takes on the juice's colour and grows, and something comes out again.
Routine FruitSlicingSceneManagerTwoPlayer::drink(int side) {
    static constexpr const char* answers[] = {"giggle", "spicy", "dance", "happy"};
    static const std::vector<AudioClip> sounds{AudioClip("soap-burp"), AudioClip("hiccup"), AudioClip("giant-burp")};
    constexpr float sucking = 1.1f, growth = 1.06f;
    isDrinking[side] = true;
    auto glass = juice.at(side);
    auto guest = playerFriends.at(side);
    number(glass->fill, 1, 0.3f, [glass](float fill) { glass->fill = fill; });
    co_await seconds(0.35f);
    Colour colour = screens->drinkColours[side];
    auto tube = copyAt(straw, {0, 0}, this);
    auto way = wayToMouth(side);
    auto flow = tube->child(0)->get<LineDrawing>();
    tube->get<LineDrawing>()->points = way;
    flow->colour = colour;
    guest->get<Animator>()->play("drink");
    play(AudioClip("gulps"));
    number(0, 1, sucking / 2, [flow, way](float share) {
        flow->points.assign(way.begin(), way.begin() + 1 + static_cast<int>(share * static_cast<float>(way.size() - 1)));
    });
    number(1, 0, sucking, [glass](float fill) { glass->fill = fill; }).after(0.2f);
    co_await seconds(sucking + 0.25f);
    tube->destroy();
    Colour dyed{(1 + colour.r) / 2, (1 + colour.g) / 2, (1 + colour.b) / 2};
    tint(guest, dyed, 0.2f);
    scaleTo(guest, guest->object().localScale() * growth, 0.4f).ease(Ease::backOut);
    guest->get<Animator>()->play(answers[drunk[side] % std::size(answers)]);
    play(sounds[drunk[side] % sounds.size()], {.overlaps = true});
    copyAt(burps[drunk[side]++ % burps.size()], guest->point("mouth"));
    isDrinking[side] = false;
    pour(side, colour);
    co_await seconds(1.6f);
    tint(guest, {1, 1, 1}, 0.6f);
}

std::vector<Ref<Object>> FruitSlicingSceneManagerTwoPlayer::toTouch() const {
    std::vector<Ref<Object>> fruits;
    for (auto& fruit : findAll<Sliceable>())
        if (fruit->foodSideId == 0 && fruit->cut && !fruit->isBomb && fruit->position().y > -2.5f) fruits.push_back(fruit);
    return fruits;
}

void FruitSlicingSceneManagerTwoPlayer::endPlay() {
    stopCalls(&FruitSlicingSceneManagerTwoPlayer::createWatermelonBalloon);
    area->setOn(false);
    for (auto& one : sensorList) one->hide();
    aiPointer->hide();
}

/// Each finger squeezes juice out of the melon, until it falls apart and fills both blenders at once.
Routine FruitSlicingSceneManagerTwoPlayer::feast() {
    constexpr int cuts = 6;
    co_await seconds(0.7f);
    for (auto& late : findAll<Sliceable>())
        if (late != giant) scaleTo(late, 0, 0.3f).then([late] { late->destroy(); });
    giant->show();
    Vec2 size = giant->object().localScale();
    giant->object().setLocalScale(0);
    play(AudioClip("boing-low"));
    co_await scaleTo(giant, size, 0.5f).ease(Ease::backOut);
    std::vector<Ref<Object>> melon{giant};
    for (int i = 0; i < cuts; i++) {
        std::function<void(Ref<Object>)> part = [this](Ref<Object>) { play(sliceSound, {.overlaps = true}); };
        co_await get<TouchEach>()->go(melon, part);
        Vec2 place = giant->position() + Vec2{randomFloat(-1.6f, 1.6f), randomFloat(-1.4f, 1.4f)};
        auto drops = copyAt(giant->burst, place);
        drops->setLocalScale(1.8f);
        for (auto& one : drops->allBelow<Particles>()) one->tints = {giant->kinds[0].juice};
        punchScale(giant, {0.14f, -0.1f}, 0.3f);
        co_await seconds(0.12f);
    }
    giant->mouseEnterWork();
    for (int side : {0, 1}) {
        screens->drinkColours[side] = giant->kinds[0].juice;
        tint(juice.at(side), giant->kinds[0].juice, 0.4f);
        if (!isDrinking[side]) run(drink(side));
    }
    co_await seconds(3);
}

// ---- The computer

void FruitSlicingSceneManagerTwoPlayer::swipeAt(Ref<Sliceable> target) {
    if (!isWinPopUpOn && target->cut && !std::exchange(isAiHit, true)) run(swipe(target));
}

Routine FruitSlicingSceneManagerTwoPlayer::swipe(Ref<Sliceable> target) {
    auto trail = copyAt(aiTrail, aiPointer->position());
    Vec2 place = target->position(), way = place - aiPointer->position();
    constexpr float hesitates = 0.4f, rests = 1.2f;
    move(aiPointer, place, 0.2f);
    co_await move(trail, place, 0.2f);
    destroyTrail(trail);
    while (target && target->cut && !isWinPopUpOn) {  // a second time, if there was a bubble around it
        target->mouseEnterWork(way);
        if (target->cut) co_await seconds(hesitates);
    }
    if (target && !target->get<LavaRock>()) co_await seconds(rests);  // but it is quick to catch what was in a rock
    isAiHit = false;
}

}  // namespace fruit_slicing
