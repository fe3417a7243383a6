#include "games/search/hide_and_seek/hide_and_seek.h"

#include "core/character/hop_off.h"
#include "core/motion/journey.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace hide_and_seek {

namespace {
/// Its feet above the ground.
constexpr float hidden = -1.9f, onlyEars = -1.15f, peeking = -0.75f, seen = -0.3f, standing = 0.3f, out = 0.8f;

SceneManagerHideAndSeek& game() { return *SceneManagerHideAndSeek::instance; }
}  // namespace

// ---- Hiding places

void HidingPlace::created() {
    std::vector<Ref<Object>> free;
    for (auto& one : containingPlayers)
        if (!game().isTaken(*one)) free.push_back(one);
    if (free.empty()) return hide();
    chosenPlayer = copy(randomOf(free), hideout)->get<Hider>();
    animal()->setLocalPosition({0, standing});
    game().activatedHiddenThings.push_back(this);
}

void HidingPlace::started() {
    if (chosenPlayer) run(giveAway());
}

std::string HidingPlace::playerName() const { return chosenPlayer->object().getBelow<Figure>()->figureName(); }

Vec2 HidingPlace::restPlace() const {
    if (isSeen) return {0, seen};
    return {0, chosenPlayer->animationType == Hider::STATIC ? peeking : onlyEars};
}

Routine HidingPlace::giveAway() {
    for (;;) {
        co_await seconds(randomFloat(1.5f, 4));
        if (!isBusy && !isFound) peek();
    }
}

void HidingPlace::duck() {
    if (!chosenPlayer) return;
    moveLocal(animal(), restPlace(), randomFloat(0.3f, 0.6f)).ease(Ease::backIn);
    shakeTurn(placeToHide, 4, 0.6f);
}

void HidingPlace::leave() {
    hasLeft = true;
    moveLocal(animal(), {0, hidden}, 0.3f);
}

void HidingPlace::peek() {
    bool isSought = game().itemToFind == this;
    if (isSought && game().isInView(this)) play(game().peekSound);
    shakeTurn(placeToHide, 4, 0.6f);
    moveLocal(animal(), {0, seen}, 0.3f).ease(Ease::backOut);
    moveLocal(animal(), restPlace(), 0.3f).after(isSought ? 1.6f : 0.9f);
}

void HidingPlace::tapped() {
    if (!motion::isAnyRunning(placeToHide)) punchScale(placeToHide, {0, 0.15f}, 0.5f);
    if (hasLeft) return play(game().rustleSound, {.overlaps = true});
    if (isFound && !isBusy) return rightReaction();
    if (game().disableClickOnScreen || isBusy) return play(game().rustleSound, {.overlaps = true});
    bool isRight = game().itemToFind == this;
    if (isRight) game().found();
    run(show(isRight));
}

Routine HidingPlace::show(bool isRight) {
    isBusy = true;
    motion::stopAll(animal());
    isFound = isRight;
    if (isFound || chosenPlayer->animationType == Hider::DYNAMIC) {
        play(game().jumpSound, {.overlaps = true});
        co_await moveLocal(animal(), {0, out}, 0.4f).ease(Ease::backOut);
    }
    if (isRight)
        rightReaction();
    else
        wrongReaction();
    co_await seconds(1.5f);
    if (!isFound) co_await moveLocal(animal(), restPlace(), 0.4f);
    isBusy = false;
}

void HidingPlace::rightReaction() {
    play(chosenPlayer->audioClip, {.overlaps = true});
    play(game().rightSound);
    animal()->getBelow<Animator>()->play("happy");
    copyAt(game().particle, position() + Vec2{0, 2});
}

/// It has dressed up, and has nothing to hide any more.
void HidingPlace::wrongReaction() {
    play(game().wrongSound, {.overlaps = true});
    auto figure = animal()->getBelow<Figure>();
    if (auto disguise = figure->object().child("Disguise"); !std::exchange(isSeen, true) && disguise) {
        disguise->show();
        punchScale(disguise, {0.4f, 0.4f}, 0.5f);
        play(chosenPlayer->audioClip, {.overlaps = true});
    }
    figure->get<Animator>()->play("no");
}

void Nest::pressed() {
    PlayfulFigure::pressed();
    if (std::exchange(isEmpty, true)) return;
    Vec2 from = position() + Vec2{0, 0.8f};
    hopOff(randomOf(dwellers), from, from + Vec2{from.x > 0 ? -1.9f : 1.9f, -1.4f});
}

void MagnifyingGlass::tapped() {
    if (game().disableClickOnScreen) return play(game().peekSound);
    punchScale(this, {0.1f, 0.1f}, 0.4f);
    play(game().lensSound);
    if (game().canTapOnMagnifyingGlass) game().searchItem();
}

// ---- The landscape

void SceneManagerHideAndSeek::started() {
    beginGame();
    lock(true);
    readyLevel();
    shuffle(activatedHiddenThings);
    for (auto& guest : party) partyPlaces.push_back(guest->object().localPosition());
    run(scrollBg());
}

void SceneManagerHideAndSeek::readyLevel() {
    float first = -xDiffBetweenTwoLevel * (std::ceil(static_cast<float>(numberOfLevelToAdd) / 2) - 1);
    shuffle(levels);
    for (int i = 0; i < numberOfLevelToAdd; i++) {
        Vec2 place{first + static_cast<float>(i) * xDiffBetweenTwoLevel, 0};
        copy(levels.at(i), levelParent)->setLocalPosition(place);
        if (i > 0) copy(border, levelParent)->setLocalPosition(place - Vec2{xDiffBetweenTwoLevel / 2, 0});
    }
}

bool SceneManagerHideAndSeek::isTaken(const Object& player) const {
    return std::ranges::any_of(activatedHiddenThings, [&](auto& one) { return one->chosenPlayer->name() == player.name; });
}

void SceneManagerHideAndSeek::lock(bool isLocked) { disableClickOnScreen = strip->isLocked = isLocked; }

/// All of it passes by once, for a child that has not been here yet. Then they hide before its eyes.
Routine SceneManagerHideAndSeek::scrollBg() {
    const float first = stops().first - levelParent->children().front()->localPosition().x;
    static bool isKnown = false;
    if (std::exchange(isKnown, true)) {
        strip->scrollTo(first, 0);
    } else {
        co_await seconds(0.3f);
        strip->scrollTo(first - xDiffBetweenTwoLevel * static_cast<float>(numberOfLevelToAdd - 1), 0.7f);
        co_await seconds(0.75f);
        strip->scrollTo(first, 1.3f);
        co_await seconds(1.3f);
    }
    co_await seconds(0.4f);
    for (auto& place : activatedHiddenThings) place->duck();
    play(rustleSound);
    co_await choosePlayerToFind();
}

void SceneManagerHideAndSeek::frame() {
    bool isHeld = strip->isHeld();
    if (isHeld && !wasHeld) heldFrom = strip->place();
    if (!isHeld && wasHeld && !strip->isLocked) glideOn();
    wasHeld = isHeld;
    if (std::exchange(isTravelling, strip->isMoving()) != strip->isMoving()) leadTheWay();
}

/// One push is enough: it glides on until the next hiding places are in view.
void SceneManagerHideAndSeek::glideOn() {
    constexpr float noPush = 0.5f;
    auto [first, apart] = stops();
    float place = (strip->place() - first) / apart, pushed = strip->place() - heldFrom;
    float stop = std::abs(pushed) < noPush ? std::round(place) : pushed > 0 ? std::ceil(place) : std::floor(place);
    strip->scrollTo(first + stop * apart, 0.6f);
}

/// All of a landscape is in view, or on a narrow screen first two of its hiding places and then the third.
SceneManagerHideAndSeek::Stops SceneManagerHideAndSeek::stops() const {
    constexpr float wide = 16, twoInView = 2.8f;
    bool isWide = mainCamera()->view().size().x > wide;
    return isWide ? Stops{0, xDiffBetweenTwoLevel} : Stops{twoInView, xDiffBetweenTwoLevel / 2};
}

/// Those who were found run along, and point as soon as they see who is still hiding.
void SceneManagerHideAndSeek::leadTheWay() {
    if (!itemToFind) return;
    for (int i = 0; i < counter - 1; i++)
        if (auto friendly = party[i]->get<Animator>(); friendly->knows("point"))
            friendly->play(isTravelling ? "run" : isInView(itemToFind) ? "point" : "idle");
}

bool SceneManagerHideAndSeek::isInView(const Ref<Object>& place) const {
    Rect view = mainCamera()->view();
    return place->position().x > view.min.x + 1 && place->position().x < view.max.x - 1;
}

// ---- Who is looked for

Routine SceneManagerHideAndSeek::choosePlayerToFind() {
    lock(true);
    if (itemToFind) {
        leapOut();
        hintItem->hide();
        itemToFind = nullptr;
        co_await seconds(0.5f);  // until the lens no longer comes between
    }
    if (counter == totalNumberOfItemsToFind) {
        co_await hideAgain();
        co_return;
    }
    Vec2 corner = magnifyingGlass->localPosition(), size = magnifyingGlass->localScale();
    play(lensSound);
    scaleTo(magnifyingGlass, size * 2.2f, 0.4f);
    co_await moveLocal(magnifyingGlass, magnifyingGlassMovePos, 0.4f);
    drawNext();
    itemToFind = activatedHiddenThings[counter++];
    hintItem->become(itemToFind->playerName());
    hintItem->show();
    hintItem->get<Animator>()->play("wave");
    play(itemToFind->chosenPlayer->audioClip);
    co_await seconds(1.1f);
    takePlaces();
    play(lensSound);
    scaleTo(magnifyingGlass, size, 0.4f);
    co_await moveLocal(magnifyingGlass, corner, 0.4f);
    lock(false);
    showHintWork = run(doHintWork());
}

void SceneManagerHideAndSeek::found() {
    showHintWork.stop();
    hintCircle->hide();
    canTapOnMagnifyingGlass = false;
    lock(true);
    float share = static_cast<float>(counter) / static_cast<float>(totalNumberOfItemsToFind);
    Journey::getAllOn(share);
    number(progressCircle->fill, share, 1, [this](float now) { progressCircle->fill = now; });
    after(1.3f, [this] { run(choosePlayerToFind()); });
}

/// Each search leads on to a landscape where nobody was found yet; the very first one ends where the child already looks.
void SceneManagerHideAndSeek::drawNext() {
    auto next = activatedHiddenThings.begin() + counter;
    auto effort = [&](const Ref<HidingPlace>& place) {
        constexpr float again = 100;
        auto landscape = place->object().parent();
        bool isKnown =
            std::any_of(activatedHiddenThings.begin(), next, [&](auto& one) { return one->object().parent() == landscape; });
        float away = isInView(place) ? 0 : 1 + std::round(std::abs(landscape->position().x) / xDiffBetweenTwoLevel);
        return isKnown ? again + away : away;
    };
    std::iter_swap(next, std::ranges::min_element(next, activatedHiddenThings.end(), {}, effort));
}

/// Out of its hiding place, in front of all the rest.
void SceneManagerHideAndSeek::leapOut() {
    constexpr Vec2 inFront{-3.6f, -4.6f};
    constexpr float small = 0.9f, large = 1.65f;
    itemToFind->leave();
    auto& guest = party.at(counter - 1);
    guest->become(itemToFind->playerName());
    guest->show();
    guest->object().setPosition(itemToFind->position());
    guest->object().setLocalScale(small);
    shiftOrder(guest, 10);
    scaleTo(guest, large, 0.5f);
    jump(guest, guest->object().parent()->world()(inFront), 2, 1, 0.5f);
    guest->get<Animator>()->play("happy");
}

/// All who were found look from the lower edge where the next one is.
void SceneManagerHideAndSeek::takePlaces() {
    constexpr float ground = -4.95f;
    bool isWide = isLongScreen();
    float size = isWide ? 0.95f : 0.7f, apart = 2.2f * size, margin = 1.5f * size;
    int found = counter - (itemToFind ? 1 : 0);
    for (int i = 0; i < found; i++) {
        Vec2 place{margin + apart * static_cast<float>(i) - 5 * screenWidth() / screenHeight, ground};
        if (itemToFind) party[i]->lookAt(itemToFind);
        if (distance(party[i]->object().localPosition(), place) < 0.1f) continue;
        shiftOrder(party[i], -10);
        scaleTo(party[i], size, 0.4f);
        jump(party[i], party[i]->object().parent()->world()(place), 1, 1, 0.4f);
        party[i]->get<Animator>()->play("idle");
    }
}

// ---- Hints

Routine SceneManagerHideAndSeek::doHintWork() {
    co_await seconds(delayToActiveHint);
    hintCircle->setParent(itemToFind, false);
    hintCircle->setLocalPosition({0, 0.9f});
    hintCircle->show();
    canTapOnMagnifyingGlass = true;
    searchItem();
}

void SceneManagerHideAndSeek::searchItem() {
    if (!isInView(itemToFind)) strip->scrollTo(strip->place() - itemToFind->position().x, 1.2f);
    itemToFind->peek();
}

/// First where to look, by and by also where it is.
HelpingHand::Move SceneManagerHideAndSeek::nextMove() {
    if (giant->isHiding) return {giant};
    if (disableClickOnScreen || !itemToFind || strip->isMoving()) return {};
    if (isInView(itemToFind)) return canTapOnMagnifyingGlass ? HelpingHand::Move{itemToFind, nullptr} : HelpingHand::Move{};
    float side = itemToFind->position().x > 0 ? 1 : -1;
    pushFrom->setPosition({2.5f * side, -1});
    pushTo->setPosition({-2.5f * side, -1});
    return {pushFrom, pushTo};
}

// ---- The last one

void Giant::beginHiding() {
    isHiding = true;
    show();
    hop();
}

void Giant::hop() {
    auto& cover = covers.at(hops);
    isHopping = true;
    cover->show();
    Vec2 size = cover->localScale();
    cover->setLocalScale(0);
    scaleTo(cover, size, 0.4f).after(0.3f).ease(Ease::backOut);
    jump(this, cover->position(), 1.6f, 1, 0.7f).then([this] {
        isHopping = false;
        punchScale(this, {0.12f, -0.15f}, 0.4f);
        get<Animator>()->play("peek");
        play(game().peekSound);
    });
}

void Giant::pressed() {
    if (!isHiding || isHopping) return play(game().rustleSound, {.overlaps = true});
    auto& cover = covers.at(hops);
    play(game().jumpSound, {.overlaps = true});
    copyAt(game().particle, cover->position() + Vec2{0, 2});
    cover->hide();
    get<Animator>()->play("scared");
    if (++hops < covers.size()) return hop();
    isHiding = false;
    game().caught();
}

/// Now the largest of all hides, behind the smallest things there are.
Routine SceneManagerHideAndSeek::hideAgain() {
    play(lensSound);
    scaleTo(magnifyingGlass, 0, 0.4f);
    co_await seconds(0.9f);
    takePlaces();
    for (auto& guest : party) {
        guest->get<Animator>()->play("no");
        guest->lookAt(giant);
    }
    giant->beginHiding();
    help->hurry();
}

void SceneManagerHideAndSeek::caught() {
    constexpr float size = 0.95f;
    constexpr Vec2 middle{0, -4.2f};
    play(cheerSound);
    play(rightSound, {.overlaps = true});
    jump(giant, giant->object().parent()->world()(middle), 1, 1, 0.7f).then([this] { giant->get<Animator>()->play("dance"); });
    for (size_t i = 0; i < party.size(); i++) {
        jump(party[i], party[i]->object().parent()->world()(partyPlaces[i]), 1.5f, 1, 0.6f);
        scaleTo(party[i], size, 0.6f);
        party[i]->get<Animator>()->play("dance");
    }
    gameOver();
}

}  // namespace hide_and_seek
