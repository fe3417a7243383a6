/*
 * Runs a journey over a row of trees, one leap at a time. Holding the monkey aims and draws a
 * leap, letting go flies it, and landing on the next tree or its gift box moves the camera on and
 * leads to the opening of the box. The surprise inside then plays out, the progress bar fills, and
 * the next tree appears or the monkey jumps home. The monkey's isBusy bars new leaps from release
 * until the next tree is shown, and treesPassed is both the number of trees reached and the index
 * of the next one.
 */
#include "games/arcade/monkey_jump/monkey_jump.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/body.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace monkey_jump {

namespace {
constexpr float gravity = -usualGravity.y;
constexpr float treeDistance = 8.2f, wayHome = 18;
constexpr Vec2 onHippo{0.6f, -2.2f};  // who carries each gift on its head while it opens

MonkeyJumpGame& game() { return *MonkeyJumpGame::instance; }
}  // namespace

// ---- Leaps

Leap Leap::to(Vec2 target, float height) {
    // The rise is the upward speed that just reaches the height, and the time is the later moment
    // at which the arc passes target.y, on its way down. With a gravity of 10, a height of 5 and a
    // target of {4, 0}, the rise is 10, the time 2 and the sideways speed 2. The height must not
    // be below target.y, or the root is of a negative number.
    float rise = std::sqrt(2 * gravity * height);
    float time = (rise + std::sqrt(rise * rise - 2 * gravity * target.y)) / gravity;
    return {{target.x / time, rise}, time};
}

// The result is relative to where the leap began, so callers add the starting position.
Vec2 Leap::at(float time) const { return speed * time - Vec2{0, gravity * time * time / 2}; }

// ---- The monkey

void Monkey::pressed() {
    // In the air and in the river seat is empty, so a press there does nothing; on a perch a busy
    // monkey laughs.
    if (!isBusy) return beginToAim();
    if (seat) laugh();
}

void Monkey::beginToAim() {
    game().hideHint();
    isAiming = true;
    Drag::onHeld(this);
    aim(touchingFinger().position());
}

/// A finger that has waited on it for the next tree goes on, too.
void Monkey::dragged() {
    if (isAiming) return aim(touchingFinger().position());
    if (!isBusy) beginToAim();
}

Monkey::Outcome Monkey::outcomeAt(Vec2 place) const {
    // The first collider that matches decides. Tree ids are one ahead of their index: with
    // treesPassed at 2, the monkey's own tree has id 2 and the next one, trees[2], has id 3. Other
    // trees are passed over.
    for (auto& under : collidersAt(place)) {
        if (under->get<GiftBox>()) return Outcome::gift;
        auto tree = under->get<Tree>();
        if (tree && tree->id == treesPassed) return Outcome::sameTree;
        if (tree && tree->id == treesPassed + 1) return Outcome::nextTree;
    }
    return Outcome::wrong;
}

/// Over a tree the monkey aims at its perch, so that small fingers need not be exact. Over its own one the line still follows the
/// finger, and only the leap goes there.
void Monkey::aim(Vec2 finger) {
    constexpr float hop = 0.5f;
    outcome = outcomeAt(finger);
    // This stays in range because isBusy is cleared only while a tree is left to reach.
    auto& next = *game().trees.at(treesPassed);
    Ref<Object> perch;
    if (outcome == Outcome::nextTree) perch = next.perch;
    if (outcome == Outcome::sameTree && touchingFinger().isGone) perch = seat;
    Vec2 target = perch ? perch->position() : outcome == Outcome::gift ? next.giftBox->position() : finger;
    leap = Leap::onto(target - position(), perch ? hop : 0.01f);
    drawPath();
}

void Monkey::drawPath() {
    constexpr float step = 0.03f;  // seconds
    line->points.clear();
    for (float time = 0; time < leap.time; time += step) line->points.push_back(position() + leap.at(time));
    // The steps seldom end exactly on the landing: a leap of 0.1 seconds gets points at 0, 0.03,
    // 0.06 and 0.09, and this one at 0.1.
    line->points.push_back(position() + leap.at(leap.time));
}

void Monkey::released() {
    if (!std::exchange(isAiming, false)) return;
    // A lost touch drops the aim without a leap, and the monkey keeps its seat.
    if (isTouchLost()) return line->points.clear();
    // Aiming once more must come before seat is emptied, since a leap onto its own tree takes its
    // target from there.
    aim(tappedPlace());
    from = position();
    // Without a seat, frame() no longer pulls the monkey to the perch while it flies; lastSeat
    // keeps the way back.
    lastSeat = std::exchange(seat, nullptr);
    isBusy = true;
    run(fly());
}

Routine Monkey::fly() {
    animator->play("take_off");
    play(jumpSound);
    co_await seconds(0.2f);
    for (float time = 0; time < leap.time; time += frameLength) {
        setPosition(from + leap.at(time));
        co_await nextFrame();
    }
    // The last frame of the loop falls short of the end, so the exact landing place is set here.
    setPosition(from + leap.at(leap.time));
    line->points.clear();
    if (outcome == Outcome::wrong) {
        co_await fallIn();
        co_return;
    }
    // A leap onto the gift also takes the next tree's perch as its seat, and frame() then draws
    // the monkey over to it.
    seat = outcome == Outcome::sameTree ? lastSeat : game().trees.at(treesPassed)->perch;
    if (outcome != Outcome::gift) play(landSound);
    animator->play("land");
    if (outcome == Outcome::sameTree) {
        isBusy = false;
        co_return;
    }
    // Counted before landed(), which finds the tree just reached at treesPassed - 1. The monkey
    // stays busy until showNextTree() frees it.
    treesPassed++;
    game().landed(outcome == Outcome::gift);
}

/// Into the river, and back to where it came from.
Routine Monkey::fallIn() {
    constexpr float riverBed = -5.6f, surface = -4.3f;
    play(fallSound);
    animator->play("fall");
    // The time of a free fall from here to the river bed, which quadIn matches by speeding up
    // evenly. The max keeps the root valid if the monkey is already below the bed.
    float time = std::sqrt(2 * std::max(0.f, position().y - riverBed) / gravity);
    co_await move(this, {position().x, riverBed}, time).ease(Ease::quadIn);
    moveToLayer(copyAt(objectTemplate("core/effects/splash"), {position().x, surface}), Layer());  // behind it
    play(splashSound);
    // Fall and wait together last three seconds, however high the fall began.
    co_await seconds(3 - time);
    isBusy = false;
    setPosition(from);
    seat = lastSeat;
    animator->play("idle");
    copyAt(objectTemplate("core/effects/puff"), position() + Vec2{0, 1});
    play(appearSound);
}

void Monkey::contactBegan(Collider& other) {
    auto banana = other.get<Banana>();
    if (!banana) return;
    // Steps through the sounds in a circle: with five of them, 4 is followed by 0. The list must
    // not be empty, as the remainder by zero is undefined.
    note = (note + 1) % bananaSounds.size();
    play(bananaSounds[note]);
    banana->beTaken();
}

/// It sways with the board it stands on.
void Monkey::frame() {
    constexpr float slide = 0.1f;
    if (seat) setPosition(towards(position(), seat->position(), slide));
}

void Monkey::eat() {
    animator->play("eat");
    play(eatSound);
}

void Monkey::laugh() {
    animator->play("happy");
    play(laughSound);
}

void Monkey::beStartled() { animator->play("scared"); }

void Monkey::jumpHome(Ref<Object> target, std::function<void()> landed) {
    seat = nullptr;
    animator->play("take_off");
    play(jumpSound);
    // The callback is captured by value because it runs after this method has returned.
    jump(this, target->position(), 3.2f, 1, 2.5f).then([this, landed] {
        play(landSound);
        landed();
        hide();
    });
}

// ---- Trees and gifts

void Banana::beTaken() {
    // Turned off first, so that a banana still shrinking cannot be touched and counted twice.
    get<Collider>()->setOn(false);
    copyAt(game().collected, position());
    scaleTo(this, 0, 0.2f).then([this] {
        game().bananaCount++;
        hide();
    });
}

void Tree::hangBananas(Vec2 from) {
    constexpr Vec2 belly{0, 1.1f};
    Leap leap = Leap::onto(perch->position() - from);
    // Hangs them along the leap from the last perch, raised to the belly so that the monkey's body
    // meets them. The first three sit at 0.28, 0.5 and 0.72 of the flight.
    for (size_t i = 0; i < bananas.size(); i++)
        bananas[i]->setPosition(from + belly + leap.at(leap.time * (0.28f + 0.22f * static_cast<float>(i))));
}

Routine Tree::showAll() {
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

void GiftBox::waitForTap() {
    isReady = true;
    // Puts the hand in place before it is shown, rather than a frame later.
    frame();
    game().giftHand->show();
    anim->play("ready");
}

/// The hand goes along with a box that sways.
void GiftBox::frame() {
    if (isReady) game().giftHand->setPosition(position() + Vec2{0.2f, 0.5f});
}

/// Before the monkey is there it only rattles.
void GiftBox::pressed() {
    // Only the first press after waitForTap() opens the box.
    if (!std::exchange(isReady, false)) {
        play(popSound, {.overlaps = true});
        shakeTurn(this, 10, 0.4f);
        return;
    }
    playClick();
    open();
}

/// Who wants it is soon shown how to get there.
void GiftBox::released() {
    // An opened box has its collider off, so this hurries the help only for one still closed.
    if (get<Collider>()->isOn()) game().help->hurry();
}

void GiftBox::open() {
    game().giftHand->hide();
    get<Collider>()->setOn(false);
    // Landing has already counted the tree, so the first gift is opened with treesPassed at 1.
    float time = game().monkey->treesPassed == 1 ? 1.2f : 0.7f;  // the first one is something new
    scaleTo(this, 2, time);
    shiftOrder(this, 1000);
    // Once it has no parent, the swaying tree no longer carries it along on its way to the hippo.
    object().setParent(nullptr);
    move(this, mainCamera()->object().world()(onHippo), time).then([this] {
        play(openSound);
        anim->play("open");
        after(0.7f, &GiftBox::letOut);
    });
}

void GiftBox::letOut() {
    play(popSound);
    copyAt(game().burst, position() + Vec2{0, 1.6f});
    surprise->show();
    surprise->comeOut();
}

// ---- Surprises

void Surprise::comeOut() {
    auto& monkey = *game().monkey;
    // The timer belongs to the game, as some surprises hide themselves, and it starts for every
    // kind, so the journey goes on whichever was dealt.
    game().after(2, &MonkeyJumpGame::addProgress);
    switch (kind) {
        case food:
            flyTo(monkey.mouth->position(), 0.4f).then([this, &monkey] {
                monkey.eat();
                hide();
            });
            break;
        case hat:
            putOn(monkey.hats);
            break;
        case glasses:
            putOn(monkey.glasses);
            break;
        case jack:
            play(sound, {.delay = soundDelay});
            anim->play("show");
            monkey.after(soundDelay, &Monkey::beStartled);
            break;
        case toy:
            play(sound, {.delay = soundDelay});
            after(0.5f, [this] {
                game().monkey->laugh();
                anim->play("show");
            });
    }
}

Tween Surprise::flyTo(Vec2 place, float scale) {
    scaleTo(this, scale, 1).after(1);
    // Both tweens wait a second and last another; the new order and the sound come with the start
    // of the movement.
    return move(this, place, 1).after(1).onStart([this] {
        shiftOrder(this, 200);
        play(sound);
    });
}

void Surprise::putOn(const std::vector<Ref<Sprite>>& worn) {
    // The list is captured by reference and read when the flight ends, so it must outlive this
    // call, as the monkey's own lists do. It needs at least one sprite for the target.
    flyTo(worn.at(0)->position(), 0.5f).then([this, &worn] {
        for (auto& one : worn) one->picture = get<Sprite>()->picture;
        game().monkey->laugh();
        hide();
    });
}

// ---- The journey

void MonkeyJumpGame::started() { run(begin()); }

Routine MonkeyJumpGame::begin() {
    beginGame();
    letEachFingerHold();
    play(startSound);
    dealSurprises();
    Vec2 from = monkey->position();
    for (auto& tree : trees) {
        // Each arc starts where the one before it ended, the first at the monkey's own place.
        tree->hangBananas(from);
        from = tree->perch->position();
    }
    co_await seconds(2);
    SoundManager::instance->playMusic(journeyMusic, true);
    play(cameraSound);
    co_await moveCamera(0);
    bar->show();
    bar->setLocalScale(0);
    scaleTo(bar, 1, 0.5f).ease(Ease::backOut).then([this] { punchScale(bar, {0.1f, 0.1f}, 0.2f); });
    co_await trees.at(0)->showAll();
    monkey->isBusy = false;
    showHint(monkey, trees.at(0)->perch);
}

void MonkeyJumpGame::dealSurprises() {
    shuffle(surprises);
    for (size_t i = 0; i < trees.size(); i++) {
        auto& box = *trees[i]->giftBox;
        // After the shuffle each tree takes its own entry, so there must be at least as many
        // surprises as trees.
        auto surprise = copy(surprises.at(i), &box.object());
        surprise->setLocalPosition({0, 1.3f});
        shiftOrder(surprise, 100);
        surprise->hide();
        box.surprise = surprise->get<Surprise>();
    }
}

Tween MonkeyJumpGame::moveCamera(float further) {
    // The sum is kept apart from the camera's present position, so a move begun during another
    // still ends at the full distance: two of 8.2 lead to 16.4.
    cameraPlace += further;
    return move(mainCamera(), {cameraPlace, 0}, 1.5f).ease(Ease::sineInOut);
}

void MonkeyJumpGame::landed(bool isOnGift) {
    moveCamera(treeDistance);
    // As long as moveCamera() takes, because GiftBox::open() works out its target from the camera,
    // which should be at rest by then.
    after(1.5f, [this, isOnGift] {
        auto gift = trees.at(monkey->treesPassed - 1)->giftBox;
        isOnGift ? gift->open() : gift->waitForTap();
    });
}

void MonkeyJumpGame::addProgress() {
    play(fillSound);
    float share = static_cast<float>(monkey->treesPassed) / static_cast<float>(trees.size());
    Journey::getAllOn(share);
    // The next tree waits until the bar has filled: with five trees, the second gift takes it to
    // 0.4.
    number(barFill->fill, share, 0.3f, [this](float fill) { barFill->fill = fill; }).then([this] { run(showNextTree()); });
}

Routine MonkeyJumpGame::showNextTree() {
    size_t next = monkey->treesPassed;
    if (next < trees.size()) {
        co_await run(trees[next]->showAll());
        monkey->isBusy = false;
        co_return;
    }
    bar->hide();
    monkey->jumpHome(landing, [this] { run(celebrate()); });
    co_await seconds(1.5f);  // the view follows
    play(cameraSound);
    moveCamera(wayHome);
}

/// The hand shows the next leap whenever the child has none in mind.
HelpingHand::Move MonkeyJumpGame::nextMove() {
    // Besides hiding the hint, this keeps the index below valid once all trees are passed.
    if (monkey->isBusy) return {};
    return {monkey, trees.at(monkey->treesPassed)->perch};
}

Routine MonkeyJumpGame::celebrate() {
    play(lastSound);
    homeScene->play("come home");
    co_await seconds(2.2f);  // until they hug
    gameOver(run(countBananas()));
}

Routine MonkeyJumpGame::countBananas() {
    play(panelSound);
    endPanel->show();
    // Counting starts at 0 and includes the total, so a child without bananas still sees a number.
    for (int i = 0; i <= bananaCount; i++) {
        play(countSound, {.overlaps = true});
        bananaText->text = std::to_string(i);
        co_await seconds(0.1f);
    }
    co_await seconds(0.4f);
}

}  // namespace monkey_jump
