#include "games/kitchen/flying_food/flying_food.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"

namespace flying_food {

constexpr Vec2 placesAtFountain[] = {{-4.2f, -4.3f}, {4.2f, -4.3f}};
constexpr float sizeAtFountain = 1.62f;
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
    auto& looks = side == 0 ? pandaLooks : bearLooks;
    auto eater = allCharacters.at(side);
    eater->get<Figure>()->figure = looks.at(indexOf(food));
    toppings.at(side)->picture = food;
    toppings[side]->object().show();
    punchScale(toppings[side], {0.5f, 0.5f}, 0.5f);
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
        jump(eater, placesAtFountain[eater->characterId], 1, 1, 0.5f);
        scaleTo(eater, sizeAtFountain, 0.5f);
    }
    co_await seconds(0.5f);
    isFeeding = true;
    help->tap = holdingHand;
    help->hurry();
    thrower->begin();
}

void SceneManagerFlyingFood::doProgress(int side) {
    int count = ++eaten.at(side);
    float share = static_cast<float>(count) / static_cast<float>(maxCollect);
    progressBars.at(side)->fill = share;
    progressBars[side]->object().parent()->show();
    Journey::getAllOn(0.5f + share / 2);
    if (count == maxCollect) return shine(side);
    auto& taste = allCharacters.at(side)->taste;
    becomeLike(side, taste);
    constexpr Vec2 belly{0.5f, 0.1f};  // what it wears still fits below the sky
    scaleTo(allCharacters[side], sizeAtFountain * (Vec2{1, 1} + belly * share) * shapes.at(indexOf(taste)), 0.4f)
        .ease(Ease::backOut);
    Vec2 place = placesAtFountain[side], inward{place.x < 0 ? share : -share, 0};  // it needs room
    move(allCharacters[side], place + inward, 0.4f);
    move(fountain, Vec2{0, fountain->position().y} + inward * 0.7f, 0.4f);
    if (auto other = allCharacters[1 - side]; !other->isDown) other->thisAnimator->play(count % 2 ? "clap" : "giggle");
    if (count == maxCollect - 1) run(dropMoon(side));
}

/// No food is left but the moon. From a shut mouth it bounces back into the sky.
Routine SceneManagerFlyingFood::dropMoon(int side) {
    thrower->stop();
    hungriest = side;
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

/// It has the moon in its belly, and floats over the clouds in its place.
void SceneManagerFlyingFood::shine(int side) {
    constexpr Vec2 middle{0, -4.7f}, rise{0, 0.6f};
    isFeeding = false;
    for (auto& character : allCharacters) character->close();
    auto eater = allCharacters.at(side);
    eater->get<Figure>()->figure = (side == 0 ? pandaLooks : bearLooks).back();
    toppings.at(side)->object().hide();
    glows.at(side)->show();
    for (auto& bar : progressBars) bar->object().parent()->hide();
    shiftOrder(eater, inFront);
    scaleTo(eater, sizeAtFountain * Vec2{1.6f, 1.25f}, 0.6f).ease(Ease::backOut);
    jump(fountain, placesAtFountain[side], 0.6f, 1, 0.7f);  // they change places
    jump(eater, middle, 1, 1, 0.7f).then([this, eater, middle = middle, rise = rise] {
        move(eater, middle + rise, 1.3f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        for (auto& one : allCharacters) one->thisAnimator->play("dance");
        play(cheerSound);
    });
    circleMaskForGameEndTransition->setPosition(middle + Vec2{0, 3.6f});
    closeCircle(3, 2);
}

HelpingHand::Move SceneManagerFlyingFood::nextMove() {
    if (isFeeding) {
        bool isHeld = std::ranges::any_of(allCharacters, [](auto& one) { return one->isDown; });
        return isHeld ? HelpingHand::Move{} : HelpingHand::Move{allCharacters[std::max(hungriest, 0)]};
    }
    if (!canTapOnBox) return {};
    for (auto& box : boxes) {
        if (box->isFound || box->isOpened) continue;
        if (!previousBoxSelected || isPair(*box, *previousBoxSelected)) return {box};
    }
    return {};
}

}  // namespace flying_food
