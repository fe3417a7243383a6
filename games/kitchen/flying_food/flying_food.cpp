#include "games/kitchen/flying_food/flying_food.h"

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/mouths/takes_after.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"

namespace flying_food {

constexpr float ground = -4.3f, besideFountain = 4.2f, sizeAtFountain = 1.62f;
constexpr int inFront = 60;

// ---- The boxes

void BoxTap::pressed() {
    auto& game = *SceneManagerFlyingFood::instance;
    if (GameManager::instance->disableClickOnScreen) return;
    if (!game.canTapOnBox) return playApart(AudioClip("boing-small"), 0.2f);  // the last lid is still on its way
    SoundManager::instance->playButtonSound(0);
    game.canTapOnBox = false;
    get<Collider>()->setOn(false);
    motion::stopAll(lid);
    turnTo(lid, 65, 0.2f).ease(Ease::linear);
    game.vendingFoodHolders.at(id)->get<Animator>()->play("hop");
    after(0.5f, &BoxTap::checkMatch);
}

void BoxTap::checkMatch() {
    auto& game = *SceneManagerFlyingFood::instance;
    game.canTapOnBox = true;
    isOpened = true;
    auto first = std::exchange(game.previousBoxSelected, nullptr);
    if (!first) {
        game.previousBoxSelected = this;
        return;
    }
    isOpened = first->isOpened = false;
    if (!game.isPair(*this, *first)) {
        play(game.bounceSound);
        shut();
        return first->shut();
    }
    for (auto& box : {Ref<BoxTap>(this), first}) {
        box->isFound = true;
        box->turnTo(box->lid, 110, 0.3f);
    }
    game.pairFound(*first, *this);
}

/// It can be tapped at once, but its lid takes time to fall, so that a child can still look.
void BoxTap::shut() {
    get<Collider>()->setOn(true);
    turnTo(lid, 0, 1.1f).ease(Ease::quadIn);
}

// ---- The game

void SceneManagerFlyingFood::started() {
    setFoodToVendingMachine();
    beginGame();
    for (auto& character : allCharacters) {
        character->isTapOn = true;
        character->onBite.listen(this, [this, side = character->characterId] { doProgress(side); });
    }
    thrower->onThrow.listen(this, &SceneManagerFlyingFood::giveTurnTo);
}

/// Each food lies in two places.
void SceneManagerFlyingFood::setFoodToVendingMachine() {
    auto foods = allFoodSprites;
    shuffle(foods);
    auto places = vendingFoodHolders;
    shuffle(places);
    for (size_t i = 0; i < places.size(); i++) places[i]->picture = foods.at(i / 2);
    thrower->allFoodSprites = foods;
}

bool SceneManagerFlyingFood::isPair(const BoxTap& one, const BoxTap& other) const {
    return vendingFoodHolders.at(one.id)->picture == vendingFoodHolders.at(other.id)->picture;
}

/// One for each friend.
void SceneManagerFlyingFood::pairFound(const BoxTap& one, const BoxTap& other) {
    play(pairSound);
    vendingMachineAnimator->play("giggle");
    bool isInOrder = one.position().x < other.position().x;
    run(serve(0, vendingFoodHolders.at(isInOrder ? one.id : other.id)));
    run(serve(1, vendingFoodHolders.at(isInOrder ? other.id : one.id)));
    Journey::getAllOn(0.1f * static_cast<float>(++matchCount));
    if (matchCount * 2 == static_cast<int>(boxes.size())) run(onMatchComplete());
}

Routine SceneManagerFlyingFood::serve(int side, Ref<Sprite> food) {
    auto eater = allCharacters.at(side);
    co_await seconds(0.25f);
    eater->thisAnimator->play("Mopen");
    food->order = inFront;
    co_await jump(food, eater->playerCollider->position(), 1.2f, 1, 0.6f);
    food->object().hide();
    eater->thisAnimator->play("eating");
    play(eater->eatingSound, {.overlaps = true});
    becomeLike(side, food->picture);
    co_await seconds(0.6f);
    if (eater->isDown) eater->rest();  // a finger holds it already
}

size_t SceneManagerFlyingFood::indexOf(const Picture& food) const {
    return std::ranges::find(allFoodSprites, food) - allFoodSprites.begin();
}

/// It takes on the colours of its food, and wears it.
void SceneManagerFlyingFood::becomeLike(int side, const Picture& food) {
    allCharacters.at(side)->get<TakesAfter>()->taste(indexOf(food));
    toppings.at(side)->picture = food;
    toppings[side]->object().show();
    punchScale(toppings[side], {0.5f, 0.5f}, 0.5f);
}

void SceneManagerFlyingFood::becomeMoon(int side) {
    allCharacters.at(side)->get<TakesAfter>()->taste(allFoodSprites.size());
    toppings.at(side)->object().hide();
}

/// It swells and swells, and bursts.
Routine SceneManagerFlyingFood::onMatchComplete() {
    co_await seconds(0.9f);  // until the last bite is eaten
    vendingMachineAnimator->play("vending machine");
    play(machineSound);
    co_await seconds(1.5f);
    play(burstSound);
    copyAt(objectTemplate("core/effects/confetti"), vendingMachineAnimator->position() + Vec2{0, 5});
    memoryMatchPart->hide();
    foodEatingPart->show();
    Journey::getAllOn(0.5f);
    for (auto& eater : allCharacters) {
        jump(eater, {sideOf(eater->characterId, besideFountain, sizeAtFountain), ground}, 1, 1, 0.5f);
        scaleTo(eater, sizeAtFountain, 0.5f);
    }
    co_await seconds(0.5f);
    isFeeding = true;
    std::swap(help->tap, holdingHand);
    help->hurry();
    thrower->begin();
}

/// So far from the middle, or as far as somebody of that width is still seen whole.
float SceneManagerFlyingFood::sideOf(int side, float away, float width) const {
    constexpr float half = 1.3f;
    float x = std::min(away, mainCamera()->view().size().x / 2 - half * width);
    return side == 0 ? -x : x;
}

/// It shines, so that the child changes over.
void SceneManagerFlyingFood::giveTurnTo(int side) {
    if (std::exchange(turn, side) != side) play(AudioClip("pop"), {.overlaps = true});
    for (size_t i = 0; i < glows.size(); i++) glows[i]->setShown(static_cast<int>(i) == side);
}

void SceneManagerFlyingFood::doProgress(int side) {
    auto eater = allCharacters.at(side);
    auto bar = progressBars.at(side);
    if (eater->taste == fallingMoon->get<Sprite>()->picture) {
        bar->fill = 1;
        return shine(side);
    }
    int count = std::min(eater->eaten, maxCollect - 1);  // the last one is the moon
    float share = static_cast<float>(count) / static_cast<float>(maxCollect);
    bar->fill = share;
    bar->object().parent()->show();
    Journey::getAllOn(0.5f + share / 2);
    becomeLike(side, eater->taste);
    constexpr Vec2 belly{0.32f, 0.08f};  // what it wears still fits below the sky
    constexpr float room = 1.3f, emptier = 0.35f;
    Vec2 size = sizeAtFountain * (Vec2{1, 1} + belly * share) * shapes.at(indexOf(eater->taste));
    scaleTo(eater, size, 0.4f).ease(Ease::backOut);
    float x = sideOf(side, besideFountain + room * share, size.x);
    move(eater, {x, ground}, 0.4f);
    auto frame = bar->object().parent();
    move(frame, {x - 1.5f, frame->position().y}, 0.4f);
    scaleTo(fountain, std::min(fountain->localScale().x, 1 - emptier * share), 0.4f);
    if (auto other = allCharacters[1 - side]; !other->isDown) other->thisAnimator->play("clap");
    if (count == maxCollect - 1 && std::exchange(isMoonUp, false)) run(dropMoon(side));
}

/// No food is left but the moon. From a shut mouth it bounces back into the sky.
Routine SceneManagerFlyingFood::dropMoon(int side) {
    thrower->stop();
    giveTurnTo(side);
    co_await seconds(0.8f);
    while (isFeeding) {
        play(AudioClip("whoosh"));
        moon->hide();
        auto falling = copyAt(fallingMoon, moon->position())->get<FlyingBite>();
        falling->moveItem(allCharacters.at(side), 0.8f);
        co_await until([falling] { return !falling; });
        if (isFeeding) moon->show();
        co_await seconds(0.5f);
    }
}

/// It has the moon in its belly, and floats over the clouds in its place, with its friend beside it.
void SceneManagerFlyingFood::shine(int side) {
    constexpr Vec2 middle{0, -4.7f}, rise{0, 0.6f};
    constexpr float friendly = 1.25f, aside = 6.2f;
    isFeeding = false;
    for (auto& character : allCharacters) character->close();
    auto eater = allCharacters.at(side), other = allCharacters.at(1 - side);
    becomeMoon(side);
    giveTurnTo(side);
    for (auto& bar : progressBars) bar->object().parent()->hide();
    shiftOrder(eater, inFront);
    scaleTo(fountain, 0, 0.4f).ease(Ease::backIn);
    scaleTo(other, friendly, 0.5f);
    move(other, {sideOf(1 - side, aside, friendly), ground}, 0.5f);
    scaleTo(eater, sizeAtFountain * Vec2{1.45f, 1.2f}, 0.6f).ease(Ease::backOut);
    jump(eater, middle, 1, 1, 0.7f).then([this, eater, side, middle = middle, rise = rise] {
        move(eater, middle + rise, 1.3f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        eater->thisAnimator->play("dance");
        play(cheerSound);
        run(shareMoon(side));
    });
    circleMaskForGameEndTransition->setPosition(middle + Vec2{0, 3.6f});
}

/// Its friend would like some, too: a touch, and both shine.
Routine SceneManagerFlyingFood::shareMoon(int side) {
    auto other = allCharacters.at(1 - side);
    other->thisAnimator->play("hungry");
    other->get<Figure>()->lookAt(allCharacters[side]);
    std::vector<Ref<Object>> friends{other};
    std::swap(help->tap, holdingHand);
    help->hurry();
    auto sharing = run(get<TouchEach>()->go(friends, [this, side](Ref<Object>) { giveHalf(side); }));
    co_await sharing;
    co_await seconds(1.2f);
    for (auto& one : allCharacters) one->thisAnimator->play("dance");
    play(cheerSound);
    closeCircle(1.5f, 2);
}

void SceneManagerFlyingFood::giveHalf(int side) {
    constexpr float small = 0.6f, flight = 0.5f, larger = 1.5f;
    auto other = allCharacters.at(1 - side);
    auto half = copyAt(fallingMoon, allCharacters[side]->playerCollider->position());
    half->setLocalScale(small);
    shiftOrder(half, 2 * inFront);
    play(AudioClip("whoosh"));
    other->thisAnimator->play("Mopen");
    jump(half, other->playerCollider->position(), 1.5f, 1, flight).then([this, half, other, side] {
        half->destroy();
        other->thisAnimator->play("eating");
        play(other->eatingSound, {.overlaps = true});
        becomeMoon(1 - side);
        glows.at(1 - side)->show();
        scaleTo(other, larger, 0.5f).ease(Ease::backOut);
        copyAt(objectTemplate("core/effects/success"), other->playerCollider->position());
    });
}

HelpingHand::Move SceneManagerFlyingFood::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    if (isFeeding) {
        // Not to whoever has its turn: that changes before a hand has come.
        bool isHeld = std::ranges::any_of(allCharacters, [](auto& one) { return one->isDown; });
        auto fullest = std::ranges::max_element(allCharacters, {}, [](auto& one) { return one->eaten; });
        return isHeld ? HelpingHand::Move{} : HelpingHand::Move{*fullest};
    }
    if (!canTapOnBox) return {};
    for (auto& box : boxes) {
        if (box->isFound || box->isOpened) continue;
        if (!previousBoxSelected || isPair(*box, *previousBoxSelected)) return {box};
    }
    return {};
}

}  // namespace flying_food
