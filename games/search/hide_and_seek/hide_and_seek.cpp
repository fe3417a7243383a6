#include "games/search/hide_and_seek/hide_and_seek.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace hide_and_seek {

namespace {
constexpr float hidden = -1.9f, peeking = -0.85f, out = 0.8f;  ///< how far an animal's feet are above the ground

HideAndSeekGame& game() { return *HideAndSeekGame::instance; }
}  // namespace

// ---- Hiding places

void HidingPlace::created() {
    std::vector<Ref<Object>> free;
    for (auto& one : containingPlayers)
        if (!game().isTaken(*one)) free.push_back(one);
    if (free.empty()) return hide();
    chosenPlayer = copy(randomOf(free), hideout)->get<Hider>();
    animal()->setLocalPosition(restPlace());
    game().activatedHiddenThings.push_back(this);
}

void HidingPlace::started() {
    if (chosenPlayer) run(giveAway());
}

std::string HidingPlace::playerName() const { return chosenPlayer->object().getBelow<Figure>()->figureName(); }

Vec2 HidingPlace::restPlace() const { return {0, chosenPlayer->animationType == Hider::STATIC ? peeking : hidden}; }

Routine HidingPlace::giveAway() {
    for (;;) {
        co_await seconds(randomFloat(3, 7));
        if (!isBusy) peek();
    }
}

void HidingPlace::peek() {
    bool isSought = game().itemToFind == this;
    if (isSought && game().isInView(this)) play(game().peekSound);
    shakeTurn(placeToHide, 4, 0.6f);
    moveLocal(animal(), {0, peeking}, 0.3f).ease(Ease::backOut);
    moveLocal(animal(), restPlace(), 0.3f).after(isSought ? 1.6f : 0.9f);
}

void HidingPlace::tapped() {
    if (!motion::isAnyRunning(placeToHide)) punchScale(placeToHide, {0, 0.15f}, 0.5f);
    if (game().worldLock || isBusy) return;
    bool isRight = game().itemToFind == this;
    if (isRight) game().found();
    run(show(isRight));
}

Routine HidingPlace::show(bool isRight) {
    isBusy = true;
    motion::stopAll(animal());
    if (chosenPlayer->animationType == Hider::DYNAMIC) {
        play(game().jumpSound, {.overlaps = true});
        co_await moveLocal(animal(), {0, out}, 0.4f).ease(Ease::backOut);
    }
    if (isRight)
        rightReaction();
    else
        wrongReaction();
    co_await seconds(1.5f);
    co_await moveLocal(animal(), restPlace(), 0.4f);
    isBusy = false;
}

void HidingPlace::rightReaction() {
    play(chosenPlayer->audioClip, {.overlaps = true});
    play(game().rightSound);
    animal()->getBelow<Animator>()->play("happy");
    copyAt(game().particle, position() + Vec2{0, 2});
}

void HidingPlace::wrongReaction() {
    play(game().wrongSound, {.overlaps = true});
    animal()->getBelow<Animator>()->play("no");
}

void Decoy::tapped() {
    play(game().decoySound, {.overlaps = true});
    play(audioClip);
    get<Animator>()->play("tap");
}

void MagnifyingGlass::tapped() {
    if (game().worldLock) return play(game().peekSound);
    punchScale(this, {0.1f, 0.1f}, 0.4f);
    play(game().lensSound);
    if (game().canTapOnMagnifyingGlass) game().searchItem();
}

// ---- The landscape

void HideAndSeekGame::started() {
    beginGame();
    lock(true);
    readyLevel();
    run(scrollBg());
}

void HideAndSeekGame::readyLevel() {
    float first = -xDiffBetweenTwoLevel * (std::ceil(static_cast<float>(levelsToAdd) / 2) - 1);
    shuffle(levels);
    for (int i = 0; i < levelsToAdd; i++) {
        Vec2 place{first + static_cast<float>(i) * xDiffBetweenTwoLevel, 0};
        copy(levels.at(i), levelParent)->setLocalPosition(place);
        if (i > 0) copy(border, levelParent)->setLocalPosition(place - Vec2{xDiffBetweenTwoLevel / 2, 0});
    }
}

bool HideAndSeekGame::isTaken(const Object& player) const {
    return std::ranges::any_of(activatedHiddenThings, [&](auto& one) { return one->chosenPlayer->name() == player.name; });
}

void HideAndSeekGame::lock(bool isLocked) { worldLock = strip->isLocked = isLocked; }

/// All of it passes by once.
Routine HideAndSeekGame::scrollBg() {
    constexpr float beyond = 1000;
    co_await seconds(0.3f);
    strip->scrollTo(-beyond, 0.9f);
    co_await seconds(0.95f);
    strip->scrollTo(beyond, 1.3f);
    co_await seconds(1.35f);
    strip->scrollTo(0, 0.5f);
    co_await seconds(0.5f);
    co_await choosePlayerToFind();
}

bool HideAndSeekGame::isInView(const Ref<Object>& place) const {
    Rect view = mainCamera()->view();
    return place->position().x > view.min.x + 1 && place->position().x < view.max.x - 1;
}

// ---- Who is looked for

Routine HideAndSeekGame::choosePlayerToFind() {
    lock(true);
    itemToFind = nullptr;
    if (counter == itemsToFind) {
        co_await endGame();
        co_return;
    }
    Vec2 corner = magnifyingGlass->localPosition(), size = magnifyingGlass->localScale();
    play(lensSound);
    scaleTo(magnifyingGlass, size * 2.2f, 0.4f);
    co_await moveLocal(magnifyingGlass, magnifyingGlassMovePlace, 0.4f);
    std::swap(activatedHiddenThings.at(counter),
              activatedHiddenThings.at(randomInt(counter, static_cast<int>(activatedHiddenThings.size()))));
    itemToFind = activatedHiddenThings[counter++];
    hintItem->become(itemToFind->playerName());
    hintItem->show();
    hintItem->get<Animator>()->play("wave");
    play(itemToFind->chosenPlayer->audioClip);
    co_await seconds(1.1f);
    play(lensSound);
    scaleTo(magnifyingGlass, size, 0.4f);
    co_await moveLocal(magnifyingGlass, corner, 0.4f);
    lock(false);
    showHintWork = run(doHintWork());
}

void HideAndSeekGame::found() {
    showHintWork.stop();
    hintCircle->hide();
    canTapOnMagnifyingGlass = false;
    lock(true);
    float share = static_cast<float>(counter) / static_cast<float>(itemsToFind);
    number(progressCircle->fill, share, 1, [this](float now) { progressCircle->fill = now; });
    party.at(counter - 1)->become(itemToFind->playerName());
    after(1.7f, [this] { run(choosePlayerToFind()); });
}

// ---- Hints

Routine HideAndSeekGame::doHintWork() {
    co_await seconds(delayToActiveHint);
    hintCircle->setParent(itemToFind, false);
    hintCircle->setLocalPosition({0, 0.9f});
    hintCircle->show();
    canTapOnMagnifyingGlass = true;
    searchItem();
}

void HideAndSeekGame::searchItem() {
    if (!isInView(itemToFind)) strip->scrollTo(strip->place() - itemToFind->position().x, 1.2f);
    itemToFind->peek();
}

/// First where to look, by and by also where it is.
HelpingHand::Move HideAndSeekGame::nextMove() {
    if (worldLock || !itemToFind || strip->isMoving()) return {};
    if (isInView(itemToFind)) return canTapOnMagnifyingGlass ? HelpingHand::Move{itemToFind, nullptr} : HelpingHand::Move{};
    float side = itemToFind->position().x > 0 ? 1 : -1;
    pushFrom->setPosition({2.5f * side, 2.5f});
    pushTo->setPosition({-2.5f * side, 2.5f});
    return {pushFrom, pushTo};
}

Routine HideAndSeekGame::endGame() {
    play(cheerSound);
    scaleTo(magnifyingGlass, 0, 0.4f);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    auto rise = [this](Ref<Object> thing, float delay) {
        Vec2 place = thing->localPosition();
        thing->setLocalPosition(place - Vec2{0, 8});
        thing->show();
        moveLocal(thing, place, 0.6f).after(delay).ease(Ease::backOut);
    };
    rise(lawn, 0);
    for (size_t i = 0; i < party.size(); i++) rise(party[i], 0.3f + 0.15f * static_cast<float>(i));
    co_await seconds(2);
    gameOver();
}

}  // namespace hide_and_seek
