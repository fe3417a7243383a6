#include "games/arcade/party/feeding_animal/feeding_animal.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace feeding_animal {

// ---- An animal

void FeedingAnimalPlayerControl::MouseEnter() {
    isDown = true;
    if (canInteractWithChar) thisAnimator->play("Mopen");
}

void FeedingAnimalPlayerControl::MouseExit() {
    isDown = false;
    if (thisAnimator->state() == "Mopen") thisAnimator->play("idle");  // it finishes what it chews
}

void FeedingAnimalPlayerControl::meet(Ref<FeedingAnimalFood> item) {
    if (!canInteractWithChar) return;
    auto state = thisAnimator->state();
    if (state == "Mopen") {
        run(item->isBomb ? DoSpicyAnim(item) : DoEatingAnim(item));
    } else if (state == "idle" || state == "drop") {
        thisAnimator->play("drop");
        item->DoDropWork();
    }
}

Routine FeedingAnimalPlayerControl::DoEatingAnim(Ref<FeedingAnimalFood> item) {
    auto& game = *FeedingAnimalSceneManager::instance;
    item->flyInto(playerCollider->position());
    thisAnimator->play("eating");
    game.ProgressBarFill(characterId);
    co_await seconds(0.3f);
    play(game.eatingSound, {.overlaps = true});
    co_await seconds(0.3f);
    if (canInteractWithChar) rest();
}

Routine FeedingAnimalPlayerControl::DoSpicyAnim(Ref<FeedingAnimalFood> item) {
    play(FeedingAnimalSceneManager::instance->chilliSound, {.overlaps = true});
    canInteractWithChar = false;
    item->flyInto(playerCollider->position());
    thisAnimator->play("spicy");
    co_await seconds(0.7f);
    if (FeedingAnimalSceneManager::instance->isWinPopUpOn) co_return;
    canInteractWithChar = true;
    rest();
}

void FeedAnimalTouchManager::pressed() {
    auto& game = *FeedingAnimalSceneManager::instance;
    if (game.isAIOn && get<FeedingAnimalPlayerControl>()->characterId == 1) game.refuse();
}

bool FeedAnimalTouchManager::isFingerHere() const {
    auto collider = get<Collider>();
    return std::ranges::any_of(fingers(), [&](auto& one) { return !one.isGone && collider->holds(one.position()); });
}

void FeedAnimalTouchManager::frame() {
    auto& game = *FeedingAnimalSceneManager::instance;
    auto& animal = *get<FeedingAnimalPlayerControl>();
    if (!game.isTapOn || (game.isAIOn && animal.characterId == 1)) return;
    bool isHere = isFingerHere();
    if (std::exchange(isOnMouseDown, isHere) == isHere) return;
    isHere ? animal.MouseEnter() : animal.MouseExit();
}

// ---- What flies

void FeedingAnimalFood::MoveItem(Vec2 target) {
    turnBy(this, target.x < position().x ? 300.f : -300.f, 3).ease(Ease::linear);
    jump(this, target, 5, 1, 3).ease(Ease::linear).then([this] { sink(); });
}

void FeedingAnimalFood::contactBegan(Collider& other) {
    auto& animal = FeedingAnimalSceneManager::instance->allCharacters.at(targetCharacterId);
    if (&other == &*animal->playerCollider) animal->meet(this);
}

void FeedingAnimalFood::stopFlight() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
}

void FeedingAnimalFood::flyInto(Vec2 mouth) {
    stopFlight();
    move(this, mouth, 0.2f);
    scaleTo(this, 0.3f, 0.2f).ease(Ease::quadIn).then([this] { destroy(); });
}

void FeedingAnimalFood::DoDropWork() {
    stopFlight();
    play(FeedingAnimalSceneManager::instance->bounceSound, {.overlaps = true});
    float aside = randomFloat(1.6f, 2.1f) * (randomInt(0, 2) ? 1.f : -1.f);
    turnBy(this, aside * -200, 1).ease(Ease::linear);
    jump(this, {position().x + aside, -4.6f}, 2.4f, 1, 1).ease(Ease::linear).then([this] { sink(); });
}

void FeedingAnimalFood::sink() {
    copyAt(objectTemplate("core/effects/splash"), position());
    play(AudioClip("splash"), {.overlaps = true});
    destroy();
}

// ---- The computer

Routine FeedAnimalAi::openNowAndThen() {
    auto& game = *FeedingAnimalSceneManager::instance;
    co_await seconds(1);
    while (!game.isWinPopUpOn) {
        if (computer->canInteractWithChar) computer->thisAnimator->play("Mopen");
        co_await seconds(tapSpeed);
        computer->MouseExit();
        if (game.fillbarIncreseValue[0] * 2 == static_cast<float>(game.highestScore)) tapSpeed = 8;
        co_await seconds(tapSpeed);
    }
}

// ---- The game

void FeedingAnimalSceneManager::playersChosen() {
    for (auto& animal : allCharacters)
        if (!isComputer(animal->characterId)) animal->thisAnimator->play("lesson");
}

void FeedingAnimalSceneManager::getReady() {
    for (auto& animal : allCharacters) animal->thisAnimator->play("idle");
    isTapOn = true;
}

void FeedingAnimalSceneManager::beginPlay() {
    aiSensor->setShown(isAIOn);
    flyingItemSpawn = run(InstantiateFlyingItem());
}

Routine FeedingAnimalSceneManager::InstantiateFlyingItem() {
    for (int i = 1;; i++) {
        throwTo(0, i % 9 == 0);
        co_await seconds(0.2f);
        throwTo(1, i % 7 == 0);
        co_await seconds(1);
    }
}

void FeedingAnimalSceneManager::throwTo(int side, bool isChilli) {
    auto item = copyAt(isChilli ? bombItem : foodItem, spawnPoses.at(side))->get<FeedingAnimalFood>();
    if (!isChilli) item->get<Sprite>()->picture = randomOf(allFoodSprites);
    item->targetCharacterId = side;
    item->MoveItem(targetPoses.at(side));
    playerFriends.at(side)->get<Animator>()->play("toss");
    allCharacters.at(side)->get<Figure>()->lookAt(item);
}

void FeedingAnimalSceneManager::endPlay() {
    flyingItemSpawn.stop();
    isTapOn = false;
    aiSensor->hide();
    for (auto& animal : allCharacters) {
        animal->canInteractWithChar = false;
        if (fillbarIncreseValue.at(animal->characterId) >= static_cast<float>(highestScore))
            run(PlayYay(animal));
        else
            animal->thisAnimator->play("idle");
    }
}

Routine FeedingAnimalSceneManager::PlayYay(Ref<FeedingAnimalPlayerControl> winner) {
    co_await seconds(0.1f);
    winner->thisAnimator->play("happy");
    play(cheerSound, {.overlaps = true});
}

}  // namespace feeding_animal
