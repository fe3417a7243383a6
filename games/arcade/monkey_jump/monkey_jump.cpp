#include "games/arcade/monkey_jump/monkey_jump.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/body.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace monkey_jump {

namespace {
constexpr float gravity = -usualGravity.y;
constexpr float treeDistance = 9, wayHome = 18;
constexpr Vec2 onHippo{0.6f, -2.2f};  // who carries each gift on its head while it opens

MonkeyJumpGame& game() { return *MonkeyJumpGame::instance; }
}  // namespace

// ---- Leaps

Leap Leap::to(Vec2 target, float height) {
    float rise = std::sqrt(2 * gravity * height);
    float time = (rise + std::sqrt(rise * rise - 2 * gravity * target.y)) / gravity;
    return {{target.x / time, rise}, time};
}

Vec2 Leap::at(float time) const { return speed * time - Vec2{0, gravity * time * time / 2}; }

// ---- The monkey

void MonkeyJumpCharacter::pressed() {
    if (isCharacterMoving) return;
    game().hideHint();
    isAiming = true;
    Drag::onHeld(this);
    aim();
}

void MonkeyJumpCharacter::dragged() {
    if (isAiming) aim();
}

/// Over a tree the monkey aims at its perch, so that small fingers need not be exact.
void MonkeyJumpCharacter::aim() {
    Vec2 target = touchingFinger().position();
    float least = 0.01f;
    outcome = Outcome::wrong;
    for (auto& under : collidersAt(target)) {
        auto tree = under->get<MonkeyGameTree>();
        if (auto gift = under->get<MonkeyGameGiftBox>()) {
            outcome = Outcome::gift;
            target = gift->position();
            goal = game().trees.at(treeCount)->perch;
            break;
        }
        if (!tree || (tree->id != treeCount && tree->id != treeCount + 1)) continue;
        outcome = tree->id == treeCount ? Outcome::sameTree : Outcome::nextTree;
        goal = tree->perch;
        target = goal->position();
        least = 0.5f;
        break;
    }
    leap = Leap::onto(target - position(), least);
    drawPath();
}

void MonkeyJumpCharacter::drawPath() {
    line->points.clear();
    for (float time = 0; time < leap.time; time += step) line->points.push_back(position() + leap.at(time));
    line->points.push_back(position() + leap.at(leap.time));
}

void MonkeyJumpCharacter::released() {
    if (!std::exchange(isAiming, false)) return;
    if (isTouchLost()) return line->points.clear();
    startPlace = position();
    lastSeat = std::exchange(seat, nullptr);
    isCharacterMoving = true;
    run(fly());
}

Routine MonkeyJumpCharacter::fly() {
    animator->play("Monkey_Jump_Start");
    play(jumpSound);
    co_await seconds(0.2f);
    for (float time = 0; time < leap.time; time += frameLength) {
        setPosition(startPlace + leap.at(time));
        co_await nextFrame();
    }
    setPosition(startPlace + leap.at(leap.time));
    line->points.clear();
    if (outcome == Outcome::wrong) {
        wrongJump();
        co_return;
    }
    seat = goal;
    jumpEnd();
    if (outcome == Outcome::sameTree) {
        isCharacterMoving = false;
        co_return;
    }
    game().afterCorrectJump(outcome == Outcome::nextTree);
    treeCount++;
}

void MonkeyJumpCharacter::jumpEnd() {
    if (outcome != Outcome::gift) play(landSound);
    animator->play("Monkey_jump_end");
}

/// Into the river, and back to where it came from.
void MonkeyJumpCharacter::wrongJump() {
    constexpr float riverBed = -5.6f, surface = -4.3f;
    play(fallSound);
    animator->play("Monkey_fall");
    float depth = std::max(0.f, position().y - riverBed);
    move(this, {position().x, riverBed}, std::sqrt(2 * depth / gravity)).ease(Ease::quadIn).then([this] {
        copyAt(objectTemplate("core/effects/splash"), {position().x, surface});
        play(splashSound);
    });
    after(3, &MonkeyJumpCharacter::resetMonkey);
}

void MonkeyJumpCharacter::resetMonkey() {
    isCharacterMoving = false;
    setPosition(startPlace);
    seat = lastSeat;
    animator->play("Baby_Monkey_Idle");
    copyAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 1});
    play(appearSound);
}

void MonkeyJumpCharacter::contactBegan(Collider& other) {
    Ref<Object> banana = &other.object();
    if (!banana->name.starts_with("banana")) return;
    other.setOn(false);
    copyAt(game().particle, banana->position());
    soundCount = (soundCount + 1) % bananaCollectSounds.size();
    play(bananaCollectSounds[soundCount]);
    scaleTo(banana, 0, 0.2f).then([banana] {
        game().bananaCount++;
        banana->hide();
    });
}

/// It sways with the board it stands on.
void MonkeyJumpCharacter::frame() {
    constexpr float slide = 0.1f;
    if (seat) setPosition(towards(position(), seat->position(), slide));
}

void MonkeyJumpCharacter::tapStart() { isCharacterMoving = false; }

void MonkeyJumpCharacter::eatFood() {
    animator->play("Monkey_eat");
    play(eat);
}

void MonkeyJumpCharacter::happyAnimPlay() {
    animator->play("Monkey_happy");
    play(laugh);
}

void MonkeyJumpCharacter::jackInBox() { animator->play("jackInBox"); }

void MonkeyJumpCharacter::lastJump(Ref<Object> target, std::function<void()> landed) {
    seat = nullptr;
    animator->play("Monkey_Jump_Start");
    play(jumpSound);
    jump(this, target->position(), 4.5f, 1, 2.5f).then([this, landed] {
        play(landSound);
        landed();
        hide();
    });
}

// ---- Trees and gifts

void MonkeyGameTree::hangBananas(Vec2 from) {
    constexpr Vec2 belly{0, 1.1f};
    Leap leap = Leap::onto(perch->position() - from);
    for (size_t i = 0; i < bananas.size(); i++)
        bananas[i]->setPosition(from + belly + leap.at(leap.time * (0.28f + 0.22f * static_cast<float>(i))));
}

Routine MonkeyGameTree::appearGiftAndBanana() {
    play(appearSound);
    co_await seconds(0.3f);
    co_await scaleTo(giftBox, 1, 0.3f).ease(Ease::backOut);
    co_await seconds(0.3f);
    for (auto& banana : bananas) {
        play(appearSound, {.overlaps = true});
        co_await scaleTo(banana, 0.55f, 0.3f).ease(Ease::backOut);
        co_await seconds(0.1f);
    }
}

void MonkeyGameGiftBox::activateGiftBox(bool enableCollide) {
    if (!enableCollide) return giftBoxOpen();
    game().giftHand->setPosition(position() + Vec2{0.2f, 0.5f});
    game().giftHand->show();
    anim->play("ready");
    canTap = true;
}

void MonkeyGameGiftBox::pressed() {
    if (!std::exchange(canTap, false)) return;
    SoundManager::instance->playButtonSound();
    giftBoxOpen();
}

void MonkeyGameGiftBox::giftBoxOpen() {
    game().giftHand->hide();
    get<Collider>()->setOn(false);
    float time = game().giftBoxCount == 1 ? 1.2f : 0.7f;  // the first one is something new
    scaleTo(this, 2, time);
    shiftOrder(this, 1000);
    object().setParent(nullptr);
    move(this, mainCamera()->position() + onHippo, time).then([this] {
        play(openSound);
        anim->play("gift_box_blue_tap_bee");
        after(0.7f, &MonkeyGameGiftBox::letOut);
    });
}

void MonkeyGameGiftBox::letOut() {
    play(popSound);
    copyAt(game().burst, position() + Vec2{0, 1.6f});
    monkeyGameSurpriseElement->show();
    monkeyGameSurpriseElement->activateSurprise();
}

// ---- Surprises

void MonkeyGameSurpriseElement::activateSurprise() {
    auto& monkey = *game().monkeyJumpCharacter;
    game().after(2, &MonkeyJumpGame::progressFill);
    switch (types) {
        case FOOD:
            flyTo(monkey.mouthPlace->position(), 0.4f).then([this, &monkey] {
                monkey.eatFood();
                hide();
            });
            break;
        case HAT:
            putOn(monkey.hatSprite);
            break;
        case SUNGLASSES:
            putOn(monkey.sunglassesSprite);
            break;
        case JACKINBOX:
            play(audioSound, {.delay = 1});
            anim->play("show");
            monkey.jackInBox();
            break;
        default:
            play(audioSound, {.delay = types == BALLOON ? 3.f : types == WATERGUN ? 1.f : 0.f});
            after(0.5f, &MonkeyGameSurpriseElement::playAnimation);
    }
}

Tween MonkeyGameSurpriseElement::flyTo(Vec2 place, float scale) {
    scaleTo(this, scale, 1).after(1);
    return move(this, place, 1).after(1).onStart([this] {
        shiftOrder(this, 200);
        play(audioSound);
    });
}

void MonkeyGameSurpriseElement::putOn(const std::vector<Ref<Sprite>>& worn) {
    flyTo(worn.at(0)->position(), 0.5f).then([this, &worn] {
        for (auto& one : worn) one->picture = get<Sprite>()->picture;
        game().monkeyJumpCharacter->happyAnimPlay();
        hide();
    });
}

void MonkeyGameSurpriseElement::playAnimation() {
    game().monkeyJumpCharacter->happyAnimPlay();
    anim->play("show");
}

// ---- The journey

void MonkeyJumpGame::started() { run(play()); }

Routine MonkeyJumpGame::play() {
    enterGame();
    ::play(startingSound);
    dealSurprises();
    Vec2 from = monkeyJumpCharacter->position();
    for (auto& tree : trees) {
        tree->hangBananas(from);
        from = tree->perch->position();
    }
    co_await seconds(transitionTime);
    SoundManager::instance->playMusic(music, true);
    ::play(cameraMoveSound);
    co_await moveCamera(0);
    fillBar->show();
    fillBar->setLocalScale(0);
    scaleTo(fillBar, 1, 0.5f).ease(Ease::backOut).then([this] { punchScale(fillBar, {0.1f, 0.1f}, 0.2f); });
    co_await trees.at(0)->appearGiftAndBanana();
    monkeyJumpCharacter->tapStart();
    showHint(monkeyJumpCharacter, trees.at(0)->perch);
}

void MonkeyJumpGame::dealSurprises() {
    shuffle(surpriseElements);
    for (size_t i = 0; i < trees.size(); i++) {
        auto& box = *trees[i]->giftBox;
        auto surprise = copy(surpriseElements.at(i), &box.object());
        surprise->setLocalPosition({0, 1.3f});
        shiftOrder(surprise, 100);
        surprise->hide();
        box.monkeyGameSurpriseElement = surprise->get<MonkeyGameSurpriseElement>();
    }
}

Tween MonkeyJumpGame::moveCamera(float further) {
    camMoveAmount += further;
    return move(mainCamera(), {camMoveAmount, 0}, 1.5f).ease(Ease::sineInOut);
}

void MonkeyJumpGame::afterCorrectJump(bool enable) {
    moveCamera(treeDistance);
    after(1.5f, [this, enable] { trees.at(giftBoxCount++)->giftBox->activateGiftBox(enable); });
}

void MonkeyJumpGame::progressFill() {
    ::play(fillSound);
    float share = static_cast<float>(giftBoxCount) / static_cast<float>(trees.size());
    number(fillImage->fill, share, 0.3f, [this](float fill) { fillImage->fill = fill; }).then([this] { run(nextTreeAppear()); });
}

Routine MonkeyJumpGame::nextTreeAppear() {
    if (++treeAppearCount < trees.size()) {
        co_await run(trees[treeAppearCount]->appearGiftAndBanana());
        monkeyJumpCharacter->tapStart();
        co_return;
    }
    fillBar->hide();
    monkeyJumpCharacter->lastJump(lastJumpPoint, [this] { lastSceneTask(); });
}

/// The hand shows the next leap whenever the child has none in mind.
HelpingHand::Move MonkeyJumpGame::nextMove() {
    auto& monkey = *monkeyJumpCharacter;
    if (monkey.isCharacterMoving || treeAppearCount >= trees.size()) return {};
    return {&monkey.object(), trees[treeAppearCount]->perch};
}

void MonkeyJumpGame::lastSceneTask() {
    ::play(cameraMoveSound);
    moveCamera(wayHome).then([this] {
        ::play(lastSound);
        lastScene->play("monkey_exit_scene");
        run(popUp());
    });
}

Routine MonkeyJumpGame::popUp() {
    co_await seconds(4);
    ::play(popupSound);
    lastPopUp->show();
    for (int i = 0; i <= bananaCount; i++) {
        ::play(textSound, {.overlaps = true});
        bananaText->text = std::to_string(i);
        co_await seconds(0.1f);
    }
    gameOver();
}

}  // namespace monkey_jump
