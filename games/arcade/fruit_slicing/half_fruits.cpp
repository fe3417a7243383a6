#include "games/arcade/fruit_slicing/half_fruits.h"

#include "core/helpers/draw.h"
#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "games/arcade/fruit_slicing/fruit_slicing.h"

namespace fruit_slicing {

constexpr int intoBowl = 155;  // orders, from the pipe to behind the rim of the bowl

// ---- The hooks

void Hook::created() {
    Drag::created();
    rope = object().getAbove<Rope>();
}

void Hook::pressed() {
    constexpr float nudge = 25;
    if (HalfFruitsGame::instance->isLocked) return rope->swingOn(nudge);
    Drag::pressed();
    if (isDragged) rope->pulled = &object();
}

/// A finger that has waited on it while others became one takes it along then.
void Hook::dragged() {
    if (!isDragged && !isDropped && !HalfFruitsGame::instance->isLocked) pressed();
    Drag::dragged();
}

/// Under its half, or under the finger: on a rope that is pulled aside the half hangs beside that.
Ref<OtherHalf> Hook::otherHalf() {
    constexpr Vec2 reach{1.7f, 2.4f};
    for (auto& under : {collidersInBox(half->object().position(), reach), collidersAt(touchingFinger().position())})
        for (auto& collider : under)
            if (auto other = collider->get<OtherHalf>(); other && other->kind == kind) return other;
    return nullptr;
}

void Hook::released() {
    auto& game = *HalfFruitsGame::instance;
    if (!isDragged) return;
    if (isLetGo() && !game.isLocked)
        if (auto other = otherHalf()) {
            endHold();
            letTakeNoMore();
            return game.match(this, other);
        }
    bool isRefused = isLetGo();
    endHold();
    rope->pulled = nullptr;
    rope->comeBack(std::max(0.15f, rope->stretch() * 0.1f)).then([this] { arrivedHome(); });
    if (!isRefused) return;
    play(game.wrongSound);
    onRefused(this);
}

void Hook::putAway() {
    rope->pulled = nullptr;
    rope->comeBack(0.5f).then([this] {
        Vec2 way = box->position() - rope->top()->position();
        moveBy(rope->top(), way, 1).ease(Ease::quadIn).then([this] { rope->hide(); });
    });
}

// ---- Dealing

/// However tall it is, it stands on the belt.
void OtherHalf::showOnBelt(const Picture& picture) {
    constexpr float belt = -1.25f;  // below its place
    half->picture = picture;
    Object& shown = half->object();
    shown.setLocalPosition({shown.localPosition().x, belt - half->box().min.y * shown.localScale().y});
}

void HalfFruitsGame::started() {
    beginGame();
    deal();
    chooseBowl();
}

void HalfFruitsGame::begin() {
    isLocked = false;
    help->hurry();
}

void HalfFruitsGame::deal() {
    auto all = objectTemplate("games/arcade/fruit")->get<Sliceable>()->kinds;
    for (int kind : draw(static_cast<int>(all.size()), static_cast<int>(hooks.size()))) kinds.push_back(all[kind]);
    shuffle(otherHalves);
    for (size_t i = 0; i < hooks.size(); i++) {
        hooks[i]->half->picture = kinds[i].half;
        hooks[i]->kind = static_cast<int>(i);
        otherHalves.at(i)->showOnBelt(kinds[i].half);
        otherHalves[i]->kind = static_cast<int>(i);
        wholeFruits.at(i)->picture = kinds[i].whole;
        wholeFruits[i]->object().setLocalScale(0);
    }
}

void HalfFruitsGame::chooseBowl() {
    int look = randomInt(0, static_cast<int>(bowlFronts.size()));
    bowlFront->picture = bowlFronts[look];
    bowlBack->picture = bowlBacks.at(look);
}

HelpingHand::Move HalfFruitsGame::nextMove() {
    auto& orchard = *FruitSlicingGame::instance;
    if (orchard.canGoOn()) return {&orchard.nextButton->object(), nullptr};
    if (isLocked) return {};
    for (auto& hook : hooks)
        if (!hook->isDropped)
            for (auto& other : otherHalves)
                if (other->kind == hook->kind) return {hook, other};
    return {};
}

// ---- Two halves become one

void HalfFruitsGame::match(Ref<Hook> hook, Ref<OtherHalf> other) {
    isLocked = true;
    play(matchSound);
    Drag::onAccepted(hook);
    other->get<PlayfulFigure>()->setOn(false);  // nobody is there any more
    hook->setPosition(other->half->object().position() + hook->position() - hook->half->object().position());
    copyAt(objectTemplate("core/effects/success"), other->position());
    run(makeWhole(hook, other));
}

Routine HalfFruitsGame::makeWhole(Ref<Hook> hook, Ref<OtherHalf> other) {
    co_await seconds(0.3f);
    for (auto& half : {hook->half, other->half}) {
        half->object().setParent(level);
        shiftOrder(half, Drag::heldInFront);
    }
    hook->putAway();
    moveBeside(hook->half, -1);
    co_await moveBeside(other->half, 1);
    blackHole->show();
    blackHole->setLocalScale(0);
    scaleTo(blackHole, 1, 0.25f).ease(Ease::backOut);
    play(holeSound);
    for (auto& half : {hook->half, other->half}) {
        move(half, middle->position(), 0.9f).ease(Ease::quadIn);
        turnBy(half, 540, 0.9f).ease(Ease::quadIn);
        scaleTo(half, 0, 0.9f).ease(Ease::quadIn);
    }
    co_await seconds(1);
    run(showWhole(hook->kind));
}

/// Beside the black hole, upright.
Tween HalfFruitsGame::moveBeside(Ref<Sprite> half, float side) {
    turnTo(half, 0, 0.4f);
    return move(half, middle->position() + Vec2{side * 1.05f, 0}, 0.4f).ease(Ease::linear);
}

Routine HalfFruitsGame::showWhole(int id) {
    Ref<Object> fruit = wholeFruits.at(id)->objectPointer();
    play(wholeSound);
    fruit->setPosition(middle->position());
    co_await scaleTo(fruit, 1.45f, 0.4f).ease(Ease::backOut);
    scaleTo(blackHole, 0, 0.3f).then([this] { blackHole->hide(); });
    co_await moveBy(fruit, {0, -0.5f}, 0.3f);
    play(pipeSound);
    vacuum->play("pipe2");
    co_await moveBy(fruit, {0, 10}, 0.6f).ease(Ease::quadIn);
    isLocked = false;
    if (++wholeCount == static_cast<int>(wholeFruits.size())) run(goToSqueezer());
}

// ---- The squeezer

Routine HalfFruitsGame::goToSqueezer() {
    co_await seconds(0.2f);
    co_await move(level, {-24, level->position().y}, 1).ease(Ease::sineInOut);
    for (int id = 0; id < static_cast<int>(wholeFruits.size()); id++) co_await squeeze(id);
    run(carryOff());
}

Routine HalfFruitsGame::squeeze(int id) {
    Ref<Object> fruit = wholeFruits.at(id)->objectPointer();
    Vec2 mouth = squeezer->position();
    fruit->setPosition({mouth.x, 7});  // above the view
    fruit->setLocalScale(0.67f);       // so that it fits in
    co_await move(fruit, mouth, 0.45f).ease(Ease::quadIn);
    squeezer->playAnew("pipe");
    auto squirt = copyAt(juice, pourPlace->position(), level);
    for (auto& drops : squirt->allBelow<Particles>()) drops->tints = {kinds[id].juice};
    fruit->setLocalScale(0);
    co_await seconds(0.25f);
    tint(drink, id == 0 ? kinds[id].juice : mix(drink->colour, kinds[id].juice, 0.5f), 0.5f);
    // Out of the spout into the punch, where it swims.
    fruit->setParent(slots.at(id));
    fruit->setPosition(pourPlace->position());
    shiftOrder(fruit, intoBowl);
    scaleTo(fruit, 0.62f, 0.35f);
    co_await jump(fruit, slots[id]->position(), 0.6f, 1, 0.4f).ease(Ease::linear);
    play(bowlSound, {.overlaps = true});
    moveLocal(fruit, {}, 0.1f);  // the bowl bounces when it is tapped
    audience->cheer();
}

Routine HalfFruitsGame::carryOff() {
    auto animator = porter->get<Animator>();
    porter->show();
    play(stepSound);
    animator->play("walk");
    Vec2 place = porter->object().position();
    co_await move(porter, {bowl->position().x + 2.5f, place.y}, 1).ease(Ease::linear);
    animator->play("happy");
    porter->lookAt(bowl);
    play(takeSound);
    constexpr Vec2 onHead{0, 3.7f};
    co_await jump(bowl, porter->object().position() + onHead, 1, 1, 0.6f);
    bowl->setParent(&porter->object());
    gameOver({porter}, leave());
}

Routine HalfFruitsGame::leave() {
    play(stepSound);
    std::vector<Ref<Object>> leaving{porter};
    co_await walkOff(leaving, 20);
}

}  // namespace fruit_slicing
