#include "games/matching/magic_hat/magic_hat.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace magic_hat {

constexpr int heldInFront = 200, presents = 4;
// Places in the draw list. The hat has 20 and its brim 40; Zaz, who has 5, comes up behind the table.
constexpr int tableBehindHat = 20, clothBehindHat = 25, shapeBehindBrim = 20, shapeSinking = 35, tableAtRest = 42,
              clothAtRest = 50, shapeAboveHat = 180;

// ---- Shapes

void ShapeMatch::created() {
    shape = get<Group>();
    shapeCollider = get<Collider>();
}

bool ShapeMatch::canMove() const { return !upperShape && MagicHatManager::instance->boxTapCount == presents; }

void ShapeMatch::pressed() {
    if (!canMove()) return;
    isHeld = true;
    MagicHatManager::instance->shapeTaken();
    offset = position() - touchingFinger().position();
    shapeCollider->setOn(false);
    shape->order += heldInFront;
    Drag::onHeld(this);
}

void ShapeMatch::dragged() {
    if (isHeld) setPosition(touchingFinger().position() + offset);
}

void ShapeMatch::released() {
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

void BoxTapMagicHat::BoxAnimation() {
    auto& show = *MagicHatManager::instance;
    if (!show.isGamePanelOn || std::exchange(isFlying, true)) return;
    show.boxOpened();
    turnBy(this, static_cast<float>(randomInt(-360, 360)), 1);
    move(this, {static_cast<float>(randomInt(-20, 20)), 15}, 1)
        .ease(Ease::linear)
        .onStart([&show] { play(show.boxflySound, {.overlaps = true}); })
        .then([this] { hide(); });
}

void BoxTapMagicHat::comeBack() {
    isFlying = false;
    object().setLocalTurn(0);
    object().setLocalPosition(defaultBoxPos);
    show();
}

void ShowButton::pressed() { MagicHatManager::instance->ButtonTap(); }

void ZazTap::answer() { MagicHatManager::instance->tickle(); }

// ---- The show begins

Tween MagicHatManager::moveTo(Ref<Object> what, float height, float seconds) {
    return move(what, {what->position().x, height}, seconds);
}

void MagicHatManager::started() {
    beginGame();
    help->tap = boxHandTap;
    introPanel->show();
    bool isBrief = std::exchange(hasIntroduced, true);
    zazIntroAni->play(isBrief ? "devire_welcome2" : "intro");
    play(introSound, {.overlaps = true});
    after(isBrief ? 1.5f : 6.19f, &MagicHatManager::GamePanel);
}

void MagicHatManager::GamePanel() {
    loader->show();
    scaleTo(loader, 0, 1).then([this] {
        introChild->hide();
        gamePanel->show();
        scaleTo(loader, 35, 1).then([this] {
            loader->hide();
            moveTo(curtain, 20, 4).onStart([this] { play(curtainOpenSound, {.overlaps = true}); }).then([this] {
                introPanel->hide();
                zazAni->play("leohat_peek");
                ZazPeekAnimation();
                isEndGame = true;
                handTap->show();
            });
        });
    });
}

void MagicHatManager::ZazPeekAnimation() {
    auto sound = [this] { play(zazPeekSound, {.overlaps = true}); };
    peek = moveTo(zaz, -5.4f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this, sound] {
        peek = moveTo(zaz, -4.2f, 1).ease(Ease::linear).after(0.5f).onStart(sound).then([this] { ZazPeekAnimation(); });
    });
}

void MagicHatManager::ButtonTap() {
    if (!isEndGame || std::exchange(isBtnTapped, true)) return;
    play(btnSound, {.overlaps = true});
    handTap->hide();
    peek.stop();
    btnOff->show();
    btnOn->hide();
    ZazMove();
}

void MagicHatManager::ZazMove() {
    moveTo(zaz, -2.5f, 1).after(0.5f).onStart([this] { play(zazAppearSound, {.overlaps = true}); }).then([this] {
        table->order = tableBehindHat;
        cloth->order = clothBehindHat;
        run(ZazHatOpenAni());
        ShapeObjectSuffle();
    });
}

/// The first shape after the shuffle is the one in the hat, so it lies on the table, too.
void MagicHatManager::ShapeObjectSuffle() {
    shuffle(shapeList);
    shuffle(boxPosList);
    for (size_t i = 0; i < boxPosList.size(); i++) {
        auto shape = copyAt(shapeList.at(i), boxPosList[i]->position(), boxPosList[i]);
        shape->get<ShapeMatch>()->shape->order *= static_cast<int>(i) + 1;
    }
}

Routine MagicHatManager::ZazHatOpenAni() {
    zazAni->play("devire_welcome2");
    play(zazHi, {.overlaps = true});
    co_await seconds(1.1f);
    zazAni->play("leohat_open");
    co_await seconds(0.3f);
    play(glitterSound, {.overlaps = true});
    co_await seconds(1);
    zazAni->play("hatoff_idle");
    hat->show();
    HatObjCreate();
}

Ref<ShapeMatch> MagicHatManager::shapeInHat() const { return hat->getBelow<ShapeMatch>(true); }

void MagicHatManager::HatObjCreate() {
    auto shape = copyAt(shapeList[0], hat->position(), hat)->get<ShapeMatch>();
    shape->upperShape = true;
    shape->shapeCollider->setOn(false);
    shape->shape->order = shapeBehindBrim;
    shape->object().setLocalScale({-0.8f, 0.8f});
    play(particleEffect, {.overlaps = true});
    scaleTo(shape, {-1.2f, 1.2f}, 1);
    moveTo(shape, hat->position().y + 2.5f, 1).then([this, shape] {
        shape->shape->order = shapeAboveHat;
        isGamePanelOn = true;
        if (!std::exchange(isboxTap, true)) boxHandTap->show();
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
    if (!isGamePanelOn) return {};
    for (auto& box : boxList)
        if (box->isClosed()) return {box, nullptr};
    for (auto& place : boxPosList)
        if (auto shape = place->getBelow<ShapeMatch>(); shape && shape->name() == shapeInHat()->name())
            return {shape, shapeInHat()};
    return {};
}

void MagicHatManager::wrongShape() {
    play(notmatch, {.overlaps = true});
    zazAni->play("no");
}

void MagicHatManager::tickle() {
    if (isGamePanelOn) return zazAni->play("giggle");
    if (!isEndGame || isBtnTapped) return;
    play(zazHi);
    zazAni->play("devire_welcome2");
    after(1.1f, [this] {
        if (isEndGame && !isBtnTapped) zazAni->play("leohat_peek");
    });
}

void MagicHatManager::matched() {
    play(matchSound, {.overlaps = true});
    matchCount++;
    copyAt(GameManager::instance->particleEffect, shapeInHat()->position());
    shapeInHat()->shape->order = shapeSinking;
    shapeInHat()->shapeAnimator->play("touch");
    zazAni->play("zaz happy");
    play(randomOf(monsterSound), {.overlaps = true});
    ResetGame();
}

void MagicHatManager::ResetGame() {
    auto shape = shapeInHat();
    scaleTo(shape, {-0.5f, 0.5f}, 1).after(2.5f).onStart([this] { cloth->order = clothAtRest; });
    moveTo(shape, shape->position().y - 1.5f, 1).after(2.5f).then([this] { zazSinks(); });
}

void MagicHatManager::zazSinks() {
    hat->hide();
    isEndGame = false;
    zazAni->play("HatbacktoHead");
    run(SoundDelay());
    for (auto& place : boxPosList)
        if (auto shape = place->getBelow<ShapeMatch>(true)) shape->destroy();
    table->order = tableAtRest;
    moveTo(zaz, -6, 1).after(1.3f).then([this] {
        btnOn->show();
        btnOff->hide();
        isBtnTapped = isGamePanelOn = false;
        boxTapCount = 0;
        handTap->show();
        for (auto& box : boxList) box->comeBack();
        shapeInHat()->destroy();
        RestartGame();
    });
}

Routine MagicHatManager::SoundDelay() {
    co_await seconds(1);
    play(glitterSound, {.overlaps = true});
    co_await seconds(0.8f);
    play(matchSound, {.overlaps = true});
}

void MagicHatManager::RestartGame() {
    if (matchCount >= restartCount) {
        handTap->hide();
        return GameOver();
    }
    zazAni->play("leohat_peek");
    ZazPeekAnimation();
    isEndGame = true;
}

}  // namespace magic_hat
