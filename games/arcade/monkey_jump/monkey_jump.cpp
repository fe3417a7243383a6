#include "games/arcade/monkey_jump/monkey_jump.h"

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

SceneManagerMonkeyGame& game() { return *SceneManagerMonkeyGame::instance; }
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
    if (ismoveCharacter) return;
    game().hideHint();
    isAiming = true;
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
            goal = game().alltree.at(treeCount)->perch;
            break;
        }
        if (!tree || (tree->id != treeCount && tree->id != treeCount + 1)) continue;
        outcome = tree->id == treeCount ? Outcome::sameTree : Outcome::nextTree;
        goal = tree->perch;
        target = goal->position();
        least = 0.5f;
        break;
    }
    Vec2 way = target - position();
    leap = Leap::to(way, std::max(way.y + way.length() / 5, least));
    DrawPath();
}

void MonkeyJumpCharacter::DrawPath() {
    _Line->points.clear();
    for (float time = 0; time < leap.time; time += _Step) _Line->points.push_back(position() + leap.at(time));
    _Line->points.push_back(position() + leap.at(leap.time));
}

void MonkeyJumpCharacter::released() {
    if (!std::exchange(isAiming, false)) return;
    if (isTouchLost()) return _Line->points.clear();
    defualPos = position();
    lastSeat = std::exchange(seat, nullptr);
    ismoveCharacter = true;
    run(fly());
}

Routine MonkeyJumpCharacter::fly() {
    characterAnim->play("Monkey_Jump_Start");
    play(jumpSound);
    co_await seconds(0.2f);
    for (float time = 0; time < leap.time; time += frameLength) {
        setPosition(defualPos + leap.at(time));
        co_await nextFrame();
    }
    setPosition(defualPos + leap.at(leap.time));
    _Line->points.clear();
    if (outcome == Outcome::wrong) {
        WrongJump();
        co_return;
    }
    seat = goal;
    JumpEnd();
    if (outcome == Outcome::sameTree) {
        ismoveCharacter = false;
        co_return;
    }
    game().AfterCorrectJump(outcome == Outcome::nextTree);
    treeCount++;
}

void MonkeyJumpCharacter::JumpEnd() {
    if (outcome != Outcome::gift) play(landSound);
    characterAnim->play("Monkey_jump_end");
}

/// Into the river, and back to where it came from.
void MonkeyJumpCharacter::WrongJump() {
    constexpr float riverBed = -5.6f, surface = -4.3f;
    play(fallSound);
    characterAnim->play("Monkey_fall");
    float depth = std::max(0.f, position().y - riverBed);
    move(this, {position().x, riverBed}, std::sqrt(2 * depth / gravity)).ease(Ease::quadIn).then([this] {
        copyAt(objectTemplate("core/effects/splash"), {position().x, surface});
        play(splashSound);
    });
    after(3, &MonkeyJumpCharacter::ResetMOnkey);
}

void MonkeyJumpCharacter::ResetMOnkey() {
    ismoveCharacter = false;
    setPosition(defualPos);
    seat = lastSeat;
    characterAnim->play("Baby_Monkey_Idle");
    copyAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 1});
    play(appearSound);
}

void MonkeyJumpCharacter::contactBegan(Collider& other) {
    Ref<Object> banana = &other.object();
    if (!banana->name.starts_with("banana")) return;
    other.setOn(false);
    copyAt(game().paerticle, banana->position());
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

void MonkeyJumpCharacter::TapStart() { ismoveCharacter = false; }

void MonkeyJumpCharacter::EatFood() {
    characterAnim->play("Monkey_eat");
    play(eat);
}

void MonkeyJumpCharacter::HappyAnimPlay() {
    characterAnim->play("Monkey_happy");
    play(laugh);
}

void MonkeyJumpCharacter::JackInBox() { characterAnim->play("jackInBox"); }

void MonkeyJumpCharacter::LastJump(Ref<Object> target, std::function<void()> landed) {
    seat = nullptr;
    characterAnim->play("Monkey_Jump_Start");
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
    for (size_t i = 0; i < allBanana.size(); i++)
        allBanana[i]->setPosition(from + belly + leap.at(leap.time * (0.28f + 0.22f * static_cast<float>(i))));
}

Routine MonkeyGameTree::AppearGiftAndBanaan() {
    play(appearSound);
    co_await seconds(0.3f);
    co_await scaleTo(giftBox, 1, 0.3f).ease(Ease::backOut);
    co_await seconds(0.3f);
    for (auto& banana : allBanana) {
        play(appearSound, {.overlaps = true});
        co_await scaleTo(banana, 0.55f, 0.3f).ease(Ease::backOut);
        co_await seconds(0.1f);
    }
}

void MonkeyGameGiftBox::ActiveGiftBox(bool enableCollide) {
    if (!enableCollide) return GiftBoxOpen();
    game().giftHand->setPosition(position() + Vec2{0.2f, 0.5f});
    game().giftHand->show();
    anim->play("ready");
    canTap = true;
}

void MonkeyGameGiftBox::pressed() {
    if (!std::exchange(canTap, false)) return;
    SoundManager::instance->PlayButtonSound();
    GiftBoxOpen();
}

void MonkeyGameGiftBox::GiftBoxOpen() {
    game().giftHand->hide();
    get<Collider>()->setOn(false);
    float time = game().giftboxCOunt == 1 ? 2 : 1.2f;  // the first one is something new
    scaleTo(this, 2, time);
    shiftOrder(this, 1000);
    object().setParent(nullptr);
    move(this, mainCamera()->position() + onHippo, time).then([this] {
        play(opensound);
        anim->play("gift_box_blue_tap_bee");
        after(1, &MonkeyGameGiftBox::letOut);
    });
}

void MonkeyGameGiftBox::letOut() {
    play(popSound);
    copyAt(game().burst, position() + Vec2{0, 1.6f});
    monkeyGameSurpriseElement->show();
    monkeyGameSurpriseElement->ActiveSurprise();
    game().NextTreeAppear();
}

// ---- Surprises

void MonkeyGameSurpriseElement::ActiveSurprise() {
    auto& monkey = *game().monkeyJumpCharacter;
    game().after(2.3f, &SceneManagerMonkeyGame::ProgressFill);
    switch (types) {
        case FOOD:
            flyTo(monkey.mouthpos->position(), 0.4f).then([this, &monkey] {
                monkey.EatFood();
                hide();
            });
            break;
        case HAT:
            putOn(monkey.hatSp);
            break;
        case SUNGLASSES:
            putOn(monkey.sunGlassesSp);
            break;
        case JACKINBOX:
            play(audioSound, {.delay = 1});
            anim->play("show");
            monkey.JackInBox();
            break;
        default:
            play(audioSound, {.delay = types == BALLOON ? 3.f : types == WATERGUN ? 1.f : 0.f});
            after(0.5f, &MonkeyGameSurpriseElement::PlayAnimation);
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
        game().monkeyJumpCharacter->HappyAnimPlay();
        hide();
    });
}

void MonkeyGameSurpriseElement::PlayAnimation() {
    game().monkeyJumpCharacter->HappyAnimPlay();
    anim->play("show");
}

// ---- The journey

void SceneManagerMonkeyGame::started() { run(play()); }

Routine SceneManagerMonkeyGame::play() {
    enterGame();
    ::play(startingSound);
    dealSurprises();
    Vec2 from = monkeyJumpCharacter->position();
    for (auto& tree : alltree) {
        tree->hangBananas(from);
        from = tree->perch->position();
    }
    co_await seconds(transtime);
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    ::play(cameraMoveSound);
    co_await MoveCamera(0);
    fillbar->show();
    fillbar->setLocalScale(0);
    scaleTo(fillbar, 1, 0.5f).ease(Ease::backOut).then([this] { punchScale(fillbar, {0.1f, 0.1f}, 0.2f); });
    co_await alltree.at(0)->AppearGiftAndBanaan();
    monkeyJumpCharacter->TapStart();
    showHint(monkeyJumpCharacter, alltree.at(0)->perch);
}

void SceneManagerMonkeyGame::dealSurprises() {
    shuffle(allSurpriseElements);
    for (size_t i = 0; i < alltree.size(); i++) {
        auto& box = *alltree[i]->giftBox;
        auto surprise = copy(allSurpriseElements.at(i), &box.object());
        surprise->setLocalPosition({0, 1.3f});
        shiftOrder(surprise, 100);
        surprise->hide();
        box.monkeyGameSurpriseElement = surprise->get<MonkeyGameSurpriseElement>();
    }
}

Tween SceneManagerMonkeyGame::MoveCamera(float further) {
    camMoveAmount += further;
    return move(mainCamera(), {camMoveAmount, 0}, 1.5f).ease(Ease::sineInOut);
}

void SceneManagerMonkeyGame::AfterCorrectJump(bool enable) {
    MoveCamera(treeDistance);
    after(1.5f, [this, enable] { alltree.at(giftboxCOunt++)->giftBox->ActiveGiftBox(enable); });
}

void SceneManagerMonkeyGame::ProgressFill() {
    ::play(fillSound);
    float share = static_cast<float>(giftboxCOunt) / static_cast<float>(alltree.size());
    number(fiiiImage->fill, share, 0.3f, [this](float fill) { fiiiImage->fill = fill; }).then([this] { leapOn(); });
}

void SceneManagerMonkeyGame::NextTreeAppear() {
    if (++treeAppearCount < alltree.size()) run(alltree[treeAppearCount]->AppearGiftAndBanaan());
}

void SceneManagerMonkeyGame::leapOn() {
    if (treeAppearCount < alltree.size()) return monkeyJumpCharacter->TapStart();
    fillbar->hide();
    monkeyJumpCharacter->LastJump(lastJumpPoint, [this] { LastSceneTask(); });
}

/// The hand shows the next leap whenever the child has none in mind.
HelpingHand::Move SceneManagerMonkeyGame::nextMove() {
    auto& monkey = *monkeyJumpCharacter;
    if (monkey.ismoveCharacter || treeAppearCount >= alltree.size()) return {};
    return {&monkey.object(), alltree[treeAppearCount]->perch};
}

void SceneManagerMonkeyGame::LastSceneTask() {
    ::play(cameraMoveSound);
    MoveCamera(wayHome).then([this] {
        ::play(lastSound);
        lastSceneAnim->play("monkey_exit_scene");
        run(popUp());
    });
}

Routine SceneManagerMonkeyGame::popUp() {
    co_await seconds(5);
    ::play(popupSound);
    lastPopUp->show();
    for (int i = 0; i <= bananaCount; i++) {
        ::play(textSound, {.overlaps = true});
        BananText->text = std::to_string(i);
        co_await seconds(0.1f);
    }
    GameOver();
}

}  // namespace monkey_jump
