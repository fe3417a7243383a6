#include "games/matching/scene_design/scene_design.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/effects/confetti.h"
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
    totalNumberObject = static_cast<int>(openPlaces.size());
    Ref<Object> first = openPlaces.front();
    for (auto& place : allPosition) fill(place);
    for (auto& thing : findAll<ThingInBar>()) thing->get<Collider>()->setOn(false);
    Vec2 place = menuBar->position();
    menuBar->setPosition(place - Vec2{0, 5});
    move(menuBar, place, 1).ease(Ease::linear).then([this, first] {
        for (auto& thing : findAll<ThingInBar>()) {
            thing->startPlace = thing->position();
            thing->get<Collider>()->setOn(true);
        }
        game().tutorialHandPosSet(allPosition.at(0)->getBelow<ThingInBar>(), first);
    });
}

void Level::fill(Ref<Object> place) {
    if (openPlaces.empty()) return;
    createObject("Thing", place)->add<ThingInBar>()->become(*openPlaces.front());
    openPlaces.erase(openPlaces.begin());
}

void Level::afterMatch(Ref<Object> freed) {
    if (++count == totalNumberObject) {
        play(game().completeSound, {.overlaps = true});
        run(rejoice());
        run(buttonActive());
    }
    if (openPlaces.empty()) return;
    copyAt(game().particleEffect1, freed->position());
    fill(freed);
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

Routine Level::buttonActive() {
    co_await seconds(0.6f);
    play(game().appearSound, {.overlaps = true});
    menuBar->hide();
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

void ThingInBar::become(const PlaceInPicture& thing) {
    id = thing.id;
    lay(thing.things, objectPointer());
    Rect box = thing.box();
    float share = std::min({roomInBar.x / box.size().x, roomInBar.y / box.size().y, 1.4f});
    defaultScale = {share, share};
    auto collider = object().add<Box>();
    collider->size = Vec2{2.6f, 2.2f} / share;
    collider->offset = box.middle();
    object().setLocalPosition(-box.middle() * share);
    startPlace = position();
    object().setLocalScale(0);
    scaleTo(this, defaultScale, 0.3f).ease(Ease::backOut);
    moveToLayer(this, Layer("MenuObject"));
}

void ThingInBar::pressed() {
    SoundManager::instance->playButtonSound();
    game().level().objectAnimationEvent(id);
    game().hideHand();
    shiftOrder(this, heldInFront);
    isHeld = true;
    motion::stopAll(this);
    scaleTo(this, game().level().defaultScaleObject, 0.5f);
    offset = position() - touchingFinger().position();
    sizeWhenTaken = object().localScale().y;
    get<Collider>()->setOn(false);
    Drag::onHeld(this);
}

void ThingInBar::dragged() {
    // It grows under the finger, which stays where it has taken it.
    if (isHeld) setPosition(touchingFinger().position() + offset * (object().localScale().y / sizeWhenTaken));
}

void ThingInBar::released() {
    if (!std::exchange(isHeld, false) || !SceneDesignGame::instance) return;  // the scene may be left with it in the hand
    Ref<PlaceInPicture> found;
    for (auto& collider : collidersInBox(touchingFinger().position(), {1, 1})) {
        auto place = collider->get<PlaceInPicture>();
        if (place && place->id == id && !place->isPlaced && !isTouchLost()) found = place;
    }
    if (found) {
        found->comeAlive();
        Drag::onAccepted(this);
        play(game().matchSound, {.overlaps = true});
        game().level().afterMatch(object().parent());
        destroy();
    } else {
        Drag::onRefused(this);
        backToDefaultPos();
    }
    game().level().objectAnimationEventOff(id);
}

void ThingInBar::backToDefaultPos() {
    motion::stopAll(this);
    scaleTo(this, defaultScale, 0.5f);
    move(this, startPlace, 0.5f).then([this] {
        get<Collider>()->setOn(true);
        shiftOrder(this, -heldInFront);
    });
}

// ---- Their places

Rect PlaceInPicture::box() const { return boxOf(things); }

void PlaceInPicture::created() {
    id = object().index();
    Rect own = box().with(Rect{});  // also where it stands, to which the hand leads
    auto collider = object().add<Box>();
    collider->size = Vec2{std::max(1.9f, own.size().x * 0.85f), std::max(1.9f, own.size().y * 0.85f)};
    collider->offset = own.middle();
    if (object().children().empty()) {
        lay(things, createObject("Look", objectPointer()));
        object().child(0)->add<Animator>();
    }
    look = object().child(0);
    shadow = createObject("Shadow", objectPointer());
    lay(shadows, shadow);
}

void PlaceInPicture::started() {
    auto& level = *object().getAbove<Level>();
    level.objectAnimationEvent.listen(this, &PlaceInPicture::objectAnimation);
    level.objectAnimationEventOff.listen(this, &PlaceInPicture::objectAnimationOff);
    look->hide();
    hide();
}

void PlaceInPicture::objectAnimation(int ii) {
    if (ii != id || isPlaced) return;
    game().level().defaultScaleObject = object().localScale();
    show();
    animatedObject();
}

void PlaceInPicture::animatedObject() {
    Vec2 size = game().level().defaultScaleObject;
    scaleTo(this, size + Vec2{size.x < 0 ? -0.15f : 0.15f, 0.15f}, 0.4f).loops(0, Loop::backAndForth);
}

void PlaceInPicture::objectAnimationOff(int ii) {
    if (ii != id) return;
    motion::stopAll(this);
    object().setLocalScale(game().level().defaultScaleObject);
    if (!isPlaced) hide();
}

void PlaceInPicture::comeAlive() {
    copyAt(game().particleEffect2, position());
    isPlaced = true;
    shadow->hide();
    look->show();
}

void PlaceInPicture::rejoice() { anim()->play(anim()->knows("happy") ? "happy" : "hop"); }

void PlaceInPicture::pressed() {
    if (!isPlaced) return;
    if (anim()->state() == "tap" && !anim()->hasEnded()) return;
    anim()->play("tap");
    hush(tapSound);
    play(tapSound, {.overlaps = true});
}

// ---- Buttons

void LevelButton::started() {
    onChosen.listen(this, [this] { get<Collider>()->setOn(false); });
    defaultScale = object().localScale();
    object().setLocalScale(0);
    get<Collider>()->setOn(false);
    scaleTo(this, defaultScale, 1).ease(Ease::backOut).then([this] {
        get<Collider>()->setOn(true);
        scaleUpDown();
    });
}

void LevelButton::scaleUpDown() {
    scaleTo(this, defaultScale * 0.92f, 0.6f).then([this] {
        scaleTo(this, defaultScale * 1.08f, 0.6f).then([this] { scaleUpDown(); });
    });
}

void LevelButton::pressed() {
    motion::stopAll(this);
    SoundManager::instance->stopSounds();
    SoundManager::instance->playButtonSound();
    onChosen();
    replay ? game().resetButtonPress() : game().nextButtonPress();
}

// ---- The game

void SceneDesignGame::started() {
    enterWithMusic();
    shuffle(levels);
    show(0);
}

void SceneDesignGame::show(int level) {
    if (levelObject) levelObject->destroy();
    levelCount = level % static_cast<int>(levels.size());
    levelObject = copyAt(levels[levelCount], {});
    levelObject->setIndex(0);  // behind all that the scene has in front of it
}

HelpingHand::Move SceneDesignGame::nextMove() {
    for (auto& thing : findAll<ThingInBar>())
        if (thing->get<Collider>()->isOn())
            for (auto& place : levelObject->allBelow<PlaceInPicture>(true))
                if (place->id == thing->id) return {thing, place};
    if (auto next = level().nextButton; next->isActive() && next->get<Collider>()->isOn()) return {next, nullptr};
    return {};
}

void SceneDesignGame::nextButtonPress() {
    if (++playCount == totalNumberPlay) {
        level().replayButton->hide();
        level().nextButton->hide();
        return gameOver();
    }
    loadingScreenAppear([this] { show(levelCount + 1); });
}

void SceneDesignGame::resetButtonPress() {
    loadingScreenAppear([this] { show(levelCount); });
}

void SceneDesignGame::loadingScreenAppear(std::function<void()> change) {
    after(0.2f, [this, change] {
        SoundManager::instance->playButtonSound(loaderSound);
        endConfetti();
        loadingScreen->close(0.8f).then([this, change] {
            change();
            loadingScreen->open(0.8f);
        });
    });
}

}  // namespace scene_design
