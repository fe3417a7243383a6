/*
 * Lets the child furnish a picture from a bar of things. The game shuffles its levels and copies
 * one into the scene; the level fills the slots of its bar, and each thing there keeps a reference
 * to its one place in the picture. A drop on that place brings the place to life, removes the
 * thing and reports to the level, which refills the slot or, after the last one, shows the
 * buttons. These lead back to the game, which swaps pictures behind a closed circle. Colliders
 * switched on and off decide throughout what can be touched.
 */
#include "games/matching/scene_design/scene_design.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/effects/confetti.h"
#include "core/game_frame/closing_circle.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace scene_design {

namespace {
SceneDesignGame& game() { return *SceneDesignGame::instance; }
constexpr int heldInFront = 2000;
}  // namespace

// ---- The picture

/// Nothing can be taken from the bar before it has arrived: a thing has to know its place there.
void Level::started() {
    // Counted before the slots are filled, since fill takes entries out of open. With 8 places and
    // 3 slots toPlace is 8, while open keeps 5.
    toPlace = static_cast<int>(open.size());
    for (auto& slot : slots) fill(slot);
    for (auto& thing : findAll<ThingInBar>()) thing->get<Collider>()->setOn(false);
    Vec2 place = bar->position();
    bar->setPosition(place - Vec2{0, 5});
    move(bar, place, 1).ease(Ease::linear).then([this] {
        for (auto& thing : findAll<ThingInBar>()) {
            thing->startPlace = thing->position();
            thing->get<Collider>()->setOn(true);
        }
        auto first = slots.at(0)->getBelow<ThingInBar>();
        game().showHint(first, first->place);
    });
}

void Level::fill(Ref<Object> slot) {
    if (open.empty()) return;
    createObject("Thing", slot)->add<ThingInBar>()->become(open.front());
    open.erase(open.begin());
}

void Level::thingPlaced(Ref<Object> slot) {
    // The equality holds just once, so the reward runs once. With 8 places and 3 slots, drops 1 to
    // 5 refill their slot; from the sixth on open is empty and the slot stays bare.
    if (++placed == toPlace) {
        play(game().completeSound, {.overlaps = true});
        game().endCircle->setPosition(heart);
        run(rejoice());
        run(showButtons());
    }
    if (open.empty()) return;
    copyAt(objectTemplate("core/effects/puff"), slot->position());
    fill(slot);
}

/// The friends come into the picture, and all that the child has brought there jumps for joy, one after another.
Routine Level::rejoice() {
    copyAt(objectTemplate("core/effects/confetti"), {0, 6});
    JoinsIn::call();
    for (auto& thing : object().allBelow<PlaceInPicture>()) {
        thing->rejoice();
        co_await seconds(0.15f);
    }
}

Routine Level::showButtons() {
    co_await seconds(0.6f);
    play(game().buttonsSound, {.overlaps = true});
    bar->hide();
    replayButton->show();
    nextButton->show();
}

// ---- Things in the bar

constexpr Vec2 roomInBar{2.75f, 2.05f};

static Rect boxOf(const std::vector<Picture>& pictures) {
    Rect all = pictures.at(0).box();
    for (auto& one : pictures) all = all.with(one.box());
    return all;
}

static void lay(const std::vector<Picture>& pictures, Ref<Object> on) {
    for (auto& one : pictures) createObject("Picture", on)->add<Sprite>()->picture = one;
}

void ThingInBar::become(Ref<PlaceInPicture> itsPlace) {
    place = itsPlace;
    lay(place->things, objectPointer());
    Rect box = place->box();
    // The tighter side decides, and nothing grows beyond 1.4. A box of 5.5 by 2.05 allows 0.5 and
    // 1, so it gets 0.5; one of 1 by 1 would allow 2.05 and stops at 1.4.
    float share = std::min({roomInBar.x / box.size().x, roomInBar.y / box.size().y, 1.4f});
    sizeInBar = {share, share};
    auto collider = object().add<Box>();
    // Divided by the share because the object's scale multiplies it again: at 0.5 the box is 5.2
    // by 4.4 in its own measure and 2.6 by 2.2 in the bar. Small things are thus as easy to take
    // as large ones.
    collider->size = Vec2{2.6f, 2.2f} / share;
    collider->offset = box.middle();
    // Brings the middle of the pictures, not their origin, onto the slot. With a middle at x = 1
    // and a share of 0.5, the object goes to -0.5.
    object().setLocalPosition(-box.middle() * share);
    startPlace = position();
    object().setLocalScale(0);
    scaleTo(this, sizeInBar, 0.3f).ease(Ease::backOut);
    moveToLayer(this, Layer("MenuObject"));
}

void ThingInBar::pressed() {
    playClick();
    game().hideHint();
    shiftOrder(this, heldInFront);
    isHeld = true;
    // The thing may still be popping up in its slot; that motion would work against the growth to
    // its size in the picture.
    motion::stopAll(this);
    scaleTo(this, place->object().localScale(), 0.5f);
    place->showShadow();
    Vec2 grip = boundsOf(object()).nearest(touchingFinger().position());  // the finger may have come down beside it
    // Kept in the thing's own measure, and dragged() multiplies it by the current scale. A grip
    // 0.5 away at scale 0.5 is stored as 1 and becomes 1 at full size, so the same spot stays
    // under the finger while the thing grows.
    fromFinger = (position() - grip) / object().localScale().x;
    // Stays off until goBack has brought it home, so it can't be taken again on the way and
    // nextMove passes over it.
    get<Collider>()->setOn(false);
    Drag::onHeld(this);
}

void ThingInBar::dragged() {
    if (isHeld) setPosition(touchingFinger().position() + fromFinger * object().localScale().x);
}

void ThingInBar::released() {
    if (!std::exchange(isHeld, false) || !SceneDesignGame::instance) return;  // the scene may be left with it in the hand
    auto below = collidersInBox(touchingFinger().position(), {1, 1});
    // Only its own place counts, anywhere in a box of 1 by 1 around the finger; other colliders
    // there don't matter. A lost touch never places a thing.
    bool isThere = !isTouchLost() && std::ranges::find(below, place->get<Collider>()) != below.end();
    place->hideShadow();
    if (!isThere) {
        if (!isTouchLost() && !isOnlyTapped()) Drag::onRefused(this);
        return goBack();
    }
    place->comeAlive();
    Drag::onAccepted(this);
    play(game().matchSound, {.overlaps = true});
    // The slot is this thing's parent, so it has to be handed over before destroy().
    game().level().thingPlaced(object().parent());
    destroy();
}

void ThingInBar::goBack() {
    motion::stopAll(this);
    scaleTo(this, sizeInBar, 0.5f);
    move(this, startPlace, 0.5f).then([this] {
        get<Collider>()->setOn(true);
        // Takes back exactly what pressed() added. Both must use the same amount, or the order
        // would drift with every failed try.
        shiftOrder(this, -heldInFront);
    });
}

// ---- Their places

Rect PlaceInPicture::box() const { return boxOf(things); }

void PlaceInPicture::created() {
    Rect own = box().with(Rect{});  // also where it stands, to which the hand leads
    auto collider = object().add<Box>();
    // Slightly smaller than the pictures, but never under 1.9 a side: 4 by 2 becomes 3.4 by 1.9.
    collider->size = Vec2{std::max(1.9f, own.size().x * 0.85f), std::max(1.9f, own.size().y * 0.85f)};
    collider->offset = own.middle();
    // A figure that is already below serves as the look; otherwise one is built from the pictures
    // and given an animator. The shadow is created afterwards, so child 0 is the look in both
    // cases.
    if (object().children().empty()) {
        lay(things, createObject("Look", objectPointer()));
        object().child(0)->add<Animator>();
    }
    look = object().child(0);
    shadow = createObject("Shadow", objectPointer());
    lay(shadows, shadow);
    size = object().localScale();
}

void PlaceInPicture::started() {
    look->hide();
    hide();
}

void PlaceInPicture::showShadow() {
    show();
    // A mirrored place has a negative width and must grow away from zero: -1 goes to -1.15, where
    // adding would shrink it to -0.85. The pulse runs until hideShadow stops it and restores the
    // size.
    scaleTo(this, size + Vec2{size.x < 0 ? -0.15f : 0.15f, 0.15f}, 0.4f).loops(0, Loop::backAndForth);
}

void PlaceInPicture::hideShadow() {
    motion::stopAll(this);
    object().setLocalScale(size);
    hide();
}

// Comes after hideShadow, which has hidden the whole object, so the object is shown again here
// with the look in place of the shadow.
void PlaceInPicture::comeAlive() {
    copyAt(objectTemplate("core/effects/success"), position());
    isPlaced = true;
    shadow->hide();
    look->show();
    show();
}

void PlaceInPicture::rejoice() { animator()->play(animator()->knows("happy") ? "happy" : "hop"); }

void PlaceInPicture::pressed() {
    if (!isPlaced) return;
    // Further taps are ignored until the running tap movement has ended.
    if (animator()->state() == "tap" && !animator()->hasEnded()) return;
    animator()->play("tap");
    hush(tapSound);
    play(tapSound, {.overlaps = true});
}

// ---- Buttons

void LevelButton::started() {
    Vec2 size = object().localScale();
    object().setLocalScale(0);
    get<Collider>()->setOn(false);
    // Touchable only at full size. Then it shrinks to 0.92 once and swings between that and 1.08.
    scaleTo(this, size, 1).ease(Ease::backOut).then([this, size] {
        get<Collider>()->setOn(true);
        scaleTo(this, size * 0.92f, 0.6f).then([this, size] { scaleTo(this, size * 1.08f, 0.6f).loops(0, Loop::backAndForth); });
    });
}

void LevelButton::pressed() {
    // Both buttons go dead at once, so a second press can't count another round or start a second
    // change of picture.
    for (auto& button : findAll<LevelButton>()) button->get<Collider>()->setOn(false);
    motion::stopAll(this);
    SoundManager::instance->stopSounds();
    playClick();
    replay ? game().replay() : game().next();
}

// ---- The game

void SceneDesignGame::started() {
    beginGame();
    shuffle(levels);
    show(0);
}

void SceneDesignGame::show(int index) {
    if (picture) picture->destroy();
    // Wraps around: with 5 levels, index 5 shows level 0 again.
    levelIndex = index % static_cast<int>(levels.size());
    picture = copyAt(levels[levelIndex], {});
    picture->setIndex(0);  // behind all that the scene has in front of it
}

// A switched-off collider means on its way or in the hand, so such things are passed over. With
// nothing left to take, the hand points to the next button once that can be pressed, and otherwise
// nowhere.
HelpingHand::Move SceneDesignGame::nextMove() {
    for (auto& thing : findAll<ThingInBar>())
        if (thing->get<Collider>()->isOn()) return {thing, thing->place};
    if (auto next = level().nextButton; next->isActive() && next->get<Collider>()->isOn()) return {next, nullptr};
    return {};
}

void SceneDesignGame::next() {
    // Only this button counts rounds; replay leaves the count alone. With a gameRound of 3, the
    // first two presses lead on and the third ends the game.
    if (++roundCount < gameRound) return void(run(goTo(levelIndex + 1)));
    level().replayButton->hide();
    level().nextButton->hide();
    gameOver();
}

void SceneDesignGame::replay() { run(goTo(levelIndex)); }

Routine SceneDesignGame::goTo(int index) {
    auto circle = endCircle->get<ClosingCircle>();
    co_await seconds(0.2f);
    SoundManager::instance->playButtonSound(travelSound);
    endConfetti();
    // The old picture is destroyed only when the circle has closed, so the exchange isn't seen.
    co_await circle->close(0.8f);
    show(index);
    circle->open(0.8f);
}

}  // namespace scene_design
