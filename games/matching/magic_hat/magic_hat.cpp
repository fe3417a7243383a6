#include "games/matching/magic_hat/magic_hat.h"

#include <iterator>

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"

namespace magic_hat {

constexpr int heldInFront = 200, presents = 4;
// Places in the draw list. The hat has 20 and its brim 40; Zaz, who has 5, comes up behind the table.
constexpr int tableBehindHat = 20, clothBehindHat = 25, shapeBehindBrim = 20, shapeSinking = 35, clothAtRest = 50,
              shapeAboveHat = 180, outOfHat = 45;
constexpr float rising = 0.7f;  // seconds until a shape is above the hat

// ---- Shapes

void Shape::created() {
    shape = get<Group>();
    shapeCollider = get<Collider>();
}

void Shape::hideFace(bool isHidden) {
    for (auto part : {"Rim", "Outline"}) object().child(part)->setShown(isHidden);
    for (auto part : {"Picture", "Face"}) object().child(part)->setShown(!isHidden);
}

bool Shape::canMove() const { return !upperShape && MagicHatManager::instance->boxTapCount == presents; }

void Shape::pressed() {
    if (!canMove()) return;
    isHeld = true;
    MagicHatManager::instance->shapeTaken();
    offset = position() - touchingFinger().position();
    shapeCollider->setOn(false);
    shape->order += heldInFront;
    Drag::onHeld(this);
}

void Shape::dragged() {
    if (isHeld) setPosition(touchingFinger().position() + offset);
}

void Shape::released() {
    if (!std::exchange(isHeld, false)) return;
    for (auto& collider : collidersInBox(position(), {1, 1})) {
        auto twin = MagicHatManager::instance->shapeInHat();
        if (isTouchLost() || !twin || &collider->object() != MagicHatManager::instance->hat.get() || twin->name() != name())
            continue;
        shape->order -= heldInFront;
        Drag::onAccepted(this);
        hide();
        return MagicHatManager::instance->matched();
    }
    MagicHatManager::instance->wrongShape();
    Drag::onRefused(this);
    move(this, defaultPos, 1).then([this] {
        shape->order -= heldInFront;
        shapeCollider->setOn(true);
    });
}

// ---- Presents

void Present::boxAnimation() {
    auto& show = *MagicHatManager::instance;
    if (!show.isGamePanelOn || std::exchange(isFlying, true)) return;
    show.boxOpened();
    turnBy(this, static_cast<float>(randomInt(-360, 360)), 1);
    move(this, {static_cast<float>(randomInt(-20, 20)), 15}, 1)
        .ease(Ease::linear)
        .onStart([&show] { play(show.boxFlySound, {.overlaps = true}); })
        .then([this] { hide(); });
}

void Present::comeBack() {
    isFlying = false;
    object().setLocalTurn(0);
    object().setLocalPosition(defaultBoxPos);
    show();
    punchScale(this, {0.2f, -0.2f}, 0.5f);
}

// ---- The wand

void Wand::offer() {
    waved = 0;
    if (object().isShown()) return;  // still in the child's hand
    show();
    object().setLocalScale(0);
    scaleTo(this, 1, 0.4f).ease(Ease::backOut);
}

void Wand::pressed() {
    constexpr float smallWave = 1.5f;
    Tool::pressed();
    last = position();
    waved += smallWave;
}

void Wand::work() {
    constexpr float between = 0.35f;
    float way = distance(position(), std::exchange(last, position()));
    if (way == 0) return;
    waved += way;
    if (!stars->isPlaying()) stars->play();
    playApart(sound, between);
}

void Wand::arrivedHome() {
    Tool::arrivedHome();
    if (!hasWorked()) return;
    scaleTo(this, 0, 0.3f).then([this] {
        hide();
        if (!hasWorked()) offer();  // it was asked for again meanwhile
    });
}

void MixedCreature::wear(const std::vector<Picture>& pictures) {
    for (size_t i = 0; i < shapes.size(); i++) shapes[i]->picture = pictures.at(i);
}

void ShowButton::pressed() { MagicHatManager::instance->buttonTap(); }

void ZazTap::answer() { MagicHatManager::instance->tickle(); }

// ---- The show begins

Tween MagicHatManager::moveTo(Ref<Object> what, float height, float seconds) {
    return move(what, {what->position().x, height}, seconds);
}

void MagicHatManager::started() {
    beginGame();
    help->tap = boxHandTap;
    run(beginShow());
}

/// He waits before the curtain for a touch, and is gone.
Routine MagicHatManager::beginShow() {
    constexpr float patience = 6;
    introPanel->show();
    zazIntroAni->play("devire_welcome2");
    play(introSound, {.overlaps = true});
    help->hurry();
    co_await nextTouch(patience);
    hasBegun = true;
    copyAt(objectTemplate("core/effects/puff"), zazIntroAni->position() + Vec2{0, 2});
    play(glitterSound, {.overlaps = true});
    gamePanel->show();
    introPanel->hide();
    play(curtainOpenSound, {.overlaps = true});
    moveTo(curtain, 12, 1);
    zazAni->play("leohat_peek");
    zazPeekAnimation();
    isEndGame = true;
    co_await seconds(1);
    handTap->setShown(!isButtonTapped);
}

void MagicHatManager::zazPeekAnimation() {
    auto sound = [this] { play(zazPeekSound, {.overlaps = true}); };
    peek = moveTo(zaz, -5.4f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this, sound] {
        peek = moveTo(zaz, -4.2f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this] { zazPeekAnimation(); });
    });
}

void MagicHatManager::buttonTap() {
    if (!isEndGame || std::exchange(isButtonTapped, true)) return;
    play(buttonSound, {.overlaps = true});
    handTap->hide();
    peek.stop();
    buttonOff->show();
    buttonOn->hide();
    hat->isShown() ? nextTrick() : zazMove();
}

constexpr float largestHat = 1.4f;

/// His hat is on the table already.
void MagicHatManager::nextTrick() {
    react("zaz happy");
    if (isLastTrick()) scaleTo(hat, largestHat, 0.6f).ease(Ease::backOut);  // the greatest trick is the last
    cloth->order = clothBehindHat;
    shapeObjectShuffle();
    hatObjectCreate();
}

void MagicHatManager::zazMove() {
    moveTo(zaz, -2.5f, 0.8f).onStart([this] { play(zazAppearSound, {.overlaps = true}); }).then([this] {
        table->order = tableBehindHat;
        cloth->order = clothBehindHat;
        run(zazHatOpenAnimation());
        shapeObjectShuffle();
    });
}

/// The first shape after the shuffle is the one in the hat, so it lies on the table, too. None comes twice.
void MagicHatManager::shapeObjectShuffle() {
    inHat.clear();
    shuffle(shapeList);
    auto isNew = [this](auto& shape) {
        auto one = alive(shape->name);
        return one && !one->isShown();
    };
    if (auto next = std::ranges::find_if(shapeList, isNew); next != shapeList.end()) std::iter_swap(shapeList.begin(), next);
    shuffle(boxPosList);
    for (size_t i = 0; i < boxPosList.size(); i++) {
        auto shape = copyAt(shapeList.at(i), boxPosList[i]->position(), boxPosList[i]);
        shape->get<Shape>()->shape->order *= static_cast<int>(i) + 1;
    }
}

Routine MagicHatManager::zazHatOpenAnimation() {
    zazAni->play("devire_welcome2");
    play(zazHi, {.overlaps = true});
    co_await seconds(1.1f);
    zazAni->play("leohat_open");
    co_await seconds(0.3f);
    play(glitterSound, {.overlaps = true});
    co_await seconds(1);
    zazAni->play("hatoff_idle");
    hat->show();
    hatObjectCreate();
}

Ref<Shape> MagicHatManager::shapeInHat() const { return hat->getBelow<Shape>(true); }

float MagicHatManager::hoveringHeight() const { return hat->position().y + 2.5f * (isLastTrick() ? largestHat : 1); }

void MagicHatManager::hatObjectCreate() {
    auto shape = copyAt(shapeList.at(inHat.size()), hat->position(), hat)->get<Shape>();
    shape->upperShape = true;
    shape->shapeCollider->setOn(false);
    shape->shape->order = shapeBehindBrim;
    shape->object().setLocalScale({-0.8f, 0.8f});
    if (matchCount > 0) shape->hideFace(true);
    play(particleEffect, {.overlaps = true});
    scaleTo(shape, {-1.2f, 1.2f}, rising);
    moveTo(shape, hoveringHeight(), rising).then([this, shape] {
        shape->shape->order = shapeAboveHat;
        isGamePanelOn = true;
        if (!std::exchange(isBoxTap, true)) {
            boxHandTap->setPosition(boxList.at(1)->position() + Vec2{0, 0.35f});
            boxHandTap->show();
        }
        play(shapeAppear, {.overlaps = true});
    });
}

// ---- The child looks for the twin

void MagicHatManager::boxOpened() {
    boxHandTap->hide();
    if (++boxTapCount < presents) return;
    showNextMove();
}

HelpingHand::Move MagicHatManager::nextMove() {
    if (!hasBegun) return {zazIntroAni};
    if (wand->isOffered()) return {wand, hat};
    if (!isGamePanelOn) return {};
    for (auto& box : boxList)
        if (box->isClosed()) return {box, nullptr};
    for (auto& place : boxPosList)
        if (auto shape = place->getBelow<Shape>(); shape && shape->name() == shapeInHat()->name()) return {shape, shapeInHat()};
    return {};
}

/// His hat stands on the table, so afterwards he has none on.
void MagicHatManager::react(const std::string& state) {
    zazAni->play(state);
    stopCalls(&MagicHatManager::stayBareheaded);
    after(1.45f, &MagicHatManager::stayBareheaded);
}

void MagicHatManager::stayBareheaded() {
    if (hat->isActive()) zazAni->play("hatoff_idle");
}

void MagicHatManager::wrongShape() {
    play(notMatch, {.overlaps = true});
    react("no");
}

void MagicHatManager::tickle() {
    if (hat->isActive()) return react("giggle");
    if (!isEndGame || isButtonTapped) return;
    play(zazHi);
    zazAni->play("devire_welcome2");
    after(1.1f, [this] {
        if (isEndGame && !isButtonTapped) zazAni->play("leohat_peek");
    });
}

void MagicHatManager::matched() {
    auto shape = shapeInHat();
    play(matchSound, {.overlaps = true});
    copyAt(GameManager::instance->particleEffect, shape->position());
    shape->hideFace(false);
    shape->shapeAnimator->play("touch");
    react("zaz happy");
    play(randomOf(monsterSound), {.overlaps = true});
    inHat.push_back(shape->object().child("Picture")->get<Sprite>()->picture);
    if (isLastTrick() && inHat.size() < giant->shapes.size()) return sinkIntoHat([this] { letNextRise(); });
    sinkIntoHat([this] { run(conjure()); });
    matchCount++;
}

/// Once it is up: a quick child has found its twin before.
void MagicHatManager::sinkIntoHat(std::function<void()> then) {
    auto shape = shapeInHat();
    scaleTo(shape, {-0.5f, 0.5f}, 0.5f).after(rising).onStart([this, shape] {
        shape->shape->order = shapeSinking;
        cloth->order = clothAtRest;
    });
    moveTo(shape, hoveringHeight() - 2, 0.5f).after(rising).then([shape, then] {
        shape->hide();
        then();
    });
}

/// The hat is not full yet.
void MagicHatManager::letNextRise() {
    shapeInHat()->destroy();
    cloth->order = clothBehindHat;
    hatObjectCreate();
}

/// The hat trembles until the child has waved the wand.
Routine MagicHatManager::conjure() {
    constexpr float tremble = 0.6f, near = 3.7f, wide = 5, coming = 0.5f;
    constexpr Vec2 aboveHat{0, 2.4f};
    Vec2 seat = mainCamera()->position();
    zoomTo(mainCamera(), near, coming);
    move(mainCamera(), hat->position() + aboveHat, coming);
    wand->offer();
    help->hurry();
    while (!wand->hasWorked()) {
        punchTurn(hat, 5, tremble);
        for (float waited = 0; waited < tremble && !wand->hasWorked(); waited += frameSeconds()) co_await nextFrame();
    }
    zoomTo(mainCamera(), wide, coming);
    move(mainCamera(), seat, coming);
    comeAlive(inHat.size() > 1 ? &giant->object() : alive(shapeInHat()->name()));
}

/// None for a shape that stays a shape.
Ref<Object> MagicHatManager::alive(const std::string& shape) const {
    auto found = std::ranges::find(company, "Live" + shape, [](auto& one) { return one->name; });
    return found == company.end() ? nullptr : *found;
}

/// It leaps out of the hat, to its place on the stage.
void MagicHatManager::comeAlive(Ref<Object> one) {
    constexpr float places[] = {-5.6f, 5.1f, -3.5f, 2.8f}, floor = -1.75f;
    if (!one) return closeHat();
    if (one == giant->objectPointer()) giant->wear(inHat);
    float size = one->localScale().y;
    one->setPosition(hat->position() + Vec2{0, 0.6f});
    one->setLocalScale(size * 0.3f);
    one->show();
    shiftOrder(one, outOfHat);
    one->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/success"), hat->position() + Vec2{0, 1.5f});
    play(particleEffect, {.overlaps = true});
    scaleTo(one, size, 0.7f);
    jump(one, {places[(matchCount - 1) % std::size(places)], floor}, 3, 1, 1).then([this, one] {
        shiftOrder(one, -outOfHat);
        one->get<Animator>()->play("happy");
        closeHat();
    });
}

void MagicHatManager::closeHat() {
    shapeInHat()->destroy();
    for (auto& place : boxPosList)
        if (auto shape = place->getBelow<Shape>(true)) shape->destroy();
    isGamePanelOn = false;
    get<Journey>()->getOn(static_cast<float>(matchCount) / static_cast<float>(restartCount));
    if (matchCount < restartCount) return invite();
    isEndGame = false;
    hat->hide();
    zazAni->play("HatbacktoHead");
    run(soundDelay());
    run(bow());
}

/// New presents, and the button for the next trick.
void MagicHatManager::invite() {
    isButtonTapped = false;
    boxTapCount = 0;
    for (auto& box : boxList) box->comeBack();
    buttonOff->hide();
    buttonOn->show();
    handTap->show();
}

void MagicHatManager::letFloat() {
    constexpr float low = 0.3f, high = 1.3f, swing = 0.45f;
    auto all = friends;
    all.push_back(zaz);
    size_t behind = all.size();
    std::ranges::copy_if(company, std::back_inserter(all), &Object::isShown);
    all.push_back(&giant->object());
    for (size_t i = 0; i < all.size(); i++) {
        auto& one = all[i];
        float up = i < behind ? high : low;  // nobody hides a face
        copyAt(objectTemplate("core/effects/success"), one->position() + Vec2{0, 1});
        moveBy(one, {0, up}, 1).ease(Ease::backOut).then([this, one] {
            moveBy(one, {0, -swing}, 0.9f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        });
    }
}

/// The table goes, and all who had a part in the show come to the front.
Routine MagicHatManager::bow() {
    constexpr int inFront = 60;
    buttonOff->hide();
    moveTo(table, -9, 0.8f);
    moveTo(cloth, -9, 0.8f);
    co_await seconds(1.3f);
    play(introSound, {.overlaps = true});
    shiftOrder(zaz, inFront);
    move(zaz, {-3.3f, -3.3f}, 0.6f);
    zazAni->play("devire_dance");
    float side = -5.6f;
    for (auto& one : friends) {
        shiftOrder(one, inFront);
        one->get<Animator>()->play("happy");
        scaleTo(one, 0.92f, 1);
        jump(one, {std::exchange(side, 3.9f), -3.1f}, 1.2f, 2, 1).then([one] { one->get<Animator>()->play("dance"); });
    }
    scaleTo(giant, giant->object().localScale().y * 1.25f, 0.9f);
    jump(giant, {0.2f, -3.3f}, 1, 2, 0.9f).then([this] { giant->get<Animator>()->play("dance"); });
    float place = -1.7f;
    for (auto& one : company)
        if (one->isShown()) {
            shiftOrder(one, 2 * inFront);
            scaleTo(one, one->localScale().y * 1.25f, 0.9f);
            jump(one, {std::exchange(place, place + 3.5f), -4.6f}, 1, 2, 0.9f);
        }
    co_await seconds(1.1f);
    wand->offer();
    help->hurry();
    co_await until([this] { return wand->hasWorked(); });
    letFloat();
    play(matchSound, {.overlaps = true});
    gameOver();
}

Routine MagicHatManager::soundDelay() {
    co_await seconds(1);
    play(glitterSound, {.overlaps = true});
    co_await seconds(0.8f);
    play(matchSound, {.overlaps = true});
}

}  // namespace magic_hat
