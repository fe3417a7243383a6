#include "games/matching/magic_hat/magic_hat.h"

#include "core/drag/drag.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace magic_hat {

constexpr int heldInFront = 200, presents = 4;
// Places in the draw list. The hat has 20 and its brim 40; Zaz, who has 5, comes up behind the table.
constexpr int tableBehindHat = 20, clothBehindHat = 25, shapeBehindBrim = 20, shapeSinking = 35, tableAtRest = 42,
              clothAtRest = 50, shapeAboveHat = 180, outOfHat = 45;

// ---- Shapes

void Shape::created() {
    shape = get<Group>();
    shapeCollider = get<Collider>();
}

bool Shape::canMove() const { return !upperShape && MagicHatGame::instance->boxTapCount == presents; }

void Shape::pressed() {
    if (!canMove()) return;
    isHeld = true;
    MagicHatGame::instance->shapeTaken();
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
        auto twin = MagicHatGame::instance->shapeInHat();
        if (isTouchLost() || !twin || &collider->object() != MagicHatGame::instance->hat.get() || twin->name() != name())
            continue;
        shape->order -= heldInFront;
        Drag::onAccepted(this);
        hide();
        return MagicHatGame::instance->matched();
    }
    MagicHatGame::instance->wrongShape();
    Drag::onRefused(this);
    move(this, startPlace, 1).then([this] {
        shape->order -= heldInFront;
        shapeCollider->setOn(true);
    });
}

// ---- Presents

void Present::boxAnimation() {
    auto& show = *MagicHatGame::instance;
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
    object().setLocalPosition(firstBoxPlace);
    show();
    punchScale(this, {0.2f, -0.2f}, 0.5f);
}

void ShowButton::pressed() { MagicHatGame::instance->buttonTap(); }

void ZazTap::answer() { MagicHatGame::instance->tickle(); }

// ---- The show begins

Tween MagicHatGame::moveTo(Ref<Object> what, float height, float seconds) {
    return move(what, {what->position().x, height}, seconds);
}

void MagicHatGame::started() {
    beginGame();
    help->tap = boxHandTap;
    introPanel->show();
    zazIntroAni->play("intro");
    play(introSound, {.overlaps = true});
    after(6.19f, &MagicHatGame::showGamePanel);
}

void MagicHatGame::showGamePanel() {
    loader->show();
    scaleTo(loader, 0, 1).then([this] {
        introChild->hide();
        gamePanel->show();
        scaleTo(loader, 35, 1).then([this] {
            loader->hide();
            play(curtainOpenSound, {.overlaps = true});
            moveTo(curtain, 20, 4).then([this] {
                introPanel->hide();
                zazAni->play("leohat_peek");
                zazPeekAnimation();
                isEndGame = true;
                handTap->show();
            });
        });
    });
}

void MagicHatGame::zazPeekAnimation() {
    auto sound = [this] { play(zazPeekSound, {.overlaps = true}); };
    peek = moveTo(zaz, -5.4f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this, sound] {
        peek = moveTo(zaz, -4.2f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this] { zazPeekAnimation(); });
    });
}

void MagicHatGame::buttonTap() {
    if (!isEndGame || std::exchange(isButtonTapped, true)) return;
    play(buttonSound, {.overlaps = true});
    handTap->hide();
    peek.stop();
    buttonOff->show();
    buttonOn->hide();
    zazMove();
}

void MagicHatGame::zazMove() {
    moveTo(zaz, -2.5f, 1).after(0.5f).onStart([this] { play(zazAppearSound, {.overlaps = true}); }).then([this] {
        table->order = tableBehindHat;
        cloth->order = clothBehindHat;
        run(zazHatOpenAnimation());
        shapeObjectShuffle();
    });
}

/// The first shape after the shuffle is the one in the hat, so it lies on the table, too. None comes twice.
void MagicHatGame::shapeObjectShuffle() {
    shuffle(shapeList);
    auto isNew = [this](auto& shape) {
        auto one = alive(shape->name);
        return one && !one->isShown();
    };
    if (auto next = std::ranges::find_if(shapeList, isNew); next != shapeList.end()) std::iter_swap(shapeList.begin(), next);
    shuffle(boxPlaces);
    for (size_t i = 0; i < boxPlaces.size(); i++) {
        auto shape = copyAt(shapeList.at(i), boxPlaces[i]->position(), boxPlaces[i]);
        shape->get<Shape>()->shape->order *= static_cast<int>(i) + 1;
    }
}

Routine MagicHatGame::zazHatOpenAnimation() {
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

Ref<Shape> MagicHatGame::shapeInHat() const { return hat->getBelow<Shape>(true); }

void MagicHatGame::hatObjectCreate() {
    auto shape = copyAt(shapeList[0], hat->position(), hat)->get<Shape>();
    shape->upperShape = true;
    shape->shapeCollider->setOn(false);
    shape->shape->order = shapeBehindBrim;
    shape->object().setLocalScale({-0.8f, 0.8f});
    play(particleEffect, {.overlaps = true});
    scaleTo(shape, {-1.2f, 1.2f}, 1);
    moveTo(shape, hat->position().y + 2.5f, 1).then([this, shape] {
        shape->shape->order = shapeAboveHat;
        isGamePanelOn = true;
        if (!std::exchange(isBoxTap, true)) boxHandTap->show();
        play(shapeAppear, {.overlaps = true});
    });
}

// ---- The child looks for the twin

void MagicHatGame::boxOpened() {
    boxHandTap->hide();
    if (++boxTapCount < presents) return;
    showNextMove();
}

HelpingHand::Move MagicHatGame::nextMove() {
    if (!isGamePanelOn) return {};
    for (auto& box : boxes)
        if (box->isClosed()) return {box, nullptr};
    for (auto& place : boxPlaces)
        if (auto shape = place->getBelow<Shape>(); shape && shape->name() == shapeInHat()->name()) return {shape, shapeInHat()};
    return {};
}

/// His hat stands on the table, so afterwards he has none on.
void MagicHatGame::react(const std::string& state) {
    zazAni->play(state);
    stopCalls(&MagicHatGame::stayBareheaded);
    after(1.45f, &MagicHatGame::stayBareheaded);
}

void MagicHatGame::stayBareheaded() {
    if (hat->isActive()) zazAni->play("hatoff_idle");
}

void MagicHatGame::wrongShape() {
    play(notMatch, {.overlaps = true});
    react("no");
}

void MagicHatGame::tickle() {
    if (hat->isActive()) return react("giggle");
    if (!isEndGame || isButtonTapped) return;
    play(zazHi);
    zazAni->play("devire_welcome2");
    after(1.1f, [this] {
        if (isEndGame && !isButtonTapped) zazAni->play("leohat_peek");
    });
}

void MagicHatGame::matched() {
    play(matchSound, {.overlaps = true});
    matchCount++;
    copyAt(objectTemplate("core/effects/right_move"), shapeInHat()->position());
    shapeInHat()->shape->order = shapeSinking;
    shapeInHat()->shapeAnimator->play("touch");
    react("zaz happy");
    play(randomOf(monsterSound), {.overlaps = true});
    resetGame();
}

void MagicHatGame::resetGame() {
    auto shape = shapeInHat();
    scaleTo(shape, {-0.5f, 0.5f}, 0.5f).after(0.7f).onStart([this] { cloth->order = clothAtRest; });
    moveTo(shape, shape->position().y - 2, 0.5f).after(0.7f).then([this, shape] {
        shape->hide();
        comeAlive(shape->name());
    });
}

/// None for a shape that stays a shape.
Ref<Object> MagicHatGame::alive(const std::string& shape) const {
    auto found = std::ranges::find(company, "Live" + shape, [](auto& one) { return one->name; });
    return found == company.end() ? nullptr : *found;
}

/// It leaps out of the hat, to its place on the stage.
void MagicHatGame::comeAlive(const std::string& shape) {
    constexpr float places[] = {-5.2f, 5, -3.6f, 3.4f}, floor = -1.75f;
    float apart = isLongScreen() ? 1.09f : 1;
    auto one = alive(shape);
    if (!one) return closeHat();
    float size = one->localScale().y;
    one->setPosition(hat->position() + Vec2{0, 0.6f});
    one->setLocalScale(size * 0.3f);
    one->show();
    shiftOrder(one, outOfHat);
    one->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/success"), hat->position() + Vec2{0, 1.5f});
    play(particleEffect, {.overlaps = true});
    scaleTo(one, size, 0.7f);
    jump(one, {places[(matchCount - 1) % std::size(places)] * apart, floor}, 3, 1, 1).then([this, one] {
        shiftOrder(one, -outOfHat);
        one->get<Animator>()->play("happy");
        closeHat();
    });
}

void MagicHatGame::closeHat() {
    shapeInHat()->destroy();
    for (auto& place : boxPlaces)
        if (auto shape = place->getBelow<Shape>(true)) shape->destroy();
    isGamePanelOn = isEndGame = false;
    hat->hide();
    zazAni->play("HatbacktoHead");
    run(soundDelay());
    if (matchCount < restartCount)
        zazSinks();
    else
        run(bow());
}

/// Behind the table he waits for the next trick, which has new presents.
void MagicHatGame::zazSinks() {
    table->order = tableAtRest;
    moveTo(zaz, -6, 1).after(1.3f).then([this] {
        isButtonTapped = false;
        boxTapCount = 0;
        for (auto& box : boxes) box->comeBack();
        buttonOff->hide();
        buttonOn->show();
        handTap->show();
        zazAni->play("leohat_peek");
        zazPeekAnimation();
        isEndGame = true;
    });
}

/// The table goes, and all who had a part in the show come to the front.
Routine MagicHatGame::bow() {
    constexpr int inFront = 60;
    buttonOff->hide();
    moveTo(table, -9, 0.8f);
    moveTo(cloth, -9, 0.8f);
    co_await seconds(1.3f);
    play(introSound, {.overlaps = true});
    move(zaz, {0, -3.1f}, 0.6f);
    scaleTo(zaz, 1.35f, 0.6f);
    zazAni->play("devire_dance");
    float side = -1;
    for (auto& one : friends) {
        shiftOrder(one, inFront);
        one->get<Animator>()->play("happy");
        scaleTo(one, 1.1f, 1);
        jump(one, {side * 3, -2.7f}, 1.2f, 2, 1).then([one] { one->get<Animator>()->play("dance"); });
        side = 1;
    }
    float place = -4.6f;
    for (auto& one : company)
        if (one->isShown()) {
            shiftOrder(one, 2 * inFront);
            scaleTo(one, one->localScale().y * 1.15f, 0.9f);
            jump(one, {std::exchange(place, place + 3.1f), -4.5f}, 1, 2, 0.9f);
        }
    co_await seconds(1.1f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(matchSound, {.overlaps = true});
    for (auto& one : company)
        if (one->isShown()) one->get<Animator>()->play("happy");
    gameOver();
}

Routine MagicHatGame::soundDelay() {
    co_await seconds(1);
    play(glitterSound, {.overlaps = true});
    co_await seconds(0.8f);
    play(matchSound, {.overlaps = true});
}

}  // namespace magic_hat
