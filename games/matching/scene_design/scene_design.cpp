#include "games/matching/scene_design/scene_design.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"

namespace scene_design {

namespace {
SceneManagerSceneDesign& game() { return *SceneManagerSceneDesign::instance; }
constexpr int heldInFront = 2000;
constexpr int carriedInFront = 30;  ///< but behind the friends who have come into the picture
constexpr Rect room{{-6, -2.2f}, {6, 3.8f}};
}  // namespace

// ---- The picture

/// Nothing can be taken from the bar before it has arrived: a thing has to know its place there.
void Level::started() {
    totalNumberObject = static_cast<int>(allMenuObjectPrefab.size());
    Ref<Object> first = allMenuObjectPrefab.front();
    for (auto& place : allPosition) fill(place);
    for (auto& thing : findAll<ThingInBar>()) thing->get<Collider>()->setOn(false);
    Vec2 place = menuBar->position();
    menuBar->setPosition(place - Vec2{0, 5});
    move(menuBar, place, 1).ease(Ease::linear).then([this, first] {
        for (auto& thing : findAll<ThingInBar>()) {
            thing->defaultPos = thing->position();
            thing->get<Collider>()->setOn(true);
        }
        game().tutorialHandPosSet(allPosition.at(0)->getBelow<ThingInBar>(), first);
    });
}

void Level::fill(Ref<Object> place) {
    if (allMenuObjectPrefab.empty()) return;
    createObject("Thing", place)->add<ThingInBar>()->become(*allMenuObjectPrefab.front());
    allMenuObjectPrefab.erase(allMenuObjectPrefab.begin());
}

void Level::afterMatch(Ref<Object> freed) {
    if (++count == totalNumberObject) {
        play(game().completeSound, {.overlaps = true});
        run(rejoice());
        run(offerNext());
    }
    if (allMenuObjectPrefab.empty()) return;
    copyAt(game().particleEffect1, freed->position());
    fill(freed);
}

/// The picture comes alive: the friends come into it, all that the child has brought there dances, and something wonderful
/// happens.
Routine Level::rejoice() {
    menuBar->hide();
    copyAt(objectTemplate("core/effects/confetti"), {0, 6});
    get<Animator>()->play("wonder");
    JoinsIn::call();
    for (auto& thing : object().allBelow<PlaceInPicture>()) {
        thing->rejoice();
        co_await seconds(0.15f);
    }
}

Routine Level::offerNext() {
    co_await seconds(3);
    play(game().appearSound, {.overlaps = true});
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
    place = thing.object().get<PlaceInPicture>();
    lay(thing.things, objectPointer());
    Rect box = thing.box();
    float share = std::min({roomInBar.x / box.size().x, roomInBar.y / box.size().y, 1.4f});
    defaultScale = {share, share};
    auto collider = object().add<Box>();
    collider->size = Vec2{2.6f, 2.2f} / share;
    collider->offset = box.middle();
    object().setLocalPosition(-box.middle() * share);
    defaultPos = position();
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
    if (!isHeld) return;
    setPosition(touchingFinger().position() + offset * (object().localScale().y / sizeWhenTaken));
    if (place->goesAnywhere) place->follow(position());
}

void ThingInBar::released() {
    if (!std::exchange(isHeld, false) || !SceneManagerSceneDesign::instance) return;  // the scene may be left with it in the hand
    constexpr float overBar = 1;
    bool isBackInBar = place->goesAnywhere && place->position().y - position().y > overBar, isThere = false;
    for (auto& collider : collidersInBox(touchingFinger().position(), {1, 1}))
        isThere |= collider->get<PlaceInPicture>() == place;
    if (isThere && !isBackInBar && !isTouchLost()) {
        place->comeAlive();
        Drag::onAccepted(this);
        play(game().matchSound, {.overlaps = true});
        game().level().afterMatch(object().parent());
        destroy();
    } else {
        Drag::onRefused(this);
        playUnlessAnswered("drop");
        backToDefaultPos();
    }
    game().level().objectAnimationEventOff(id);
}

void ThingInBar::backToDefaultPos() {
    motion::stopAll(this);
    scaleTo(this, defaultScale, 0.5f);
    move(this, defaultPos, 0.5f).then([this] {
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
    home = position();
    look->hide();
    hide();
}

void PlaceInPicture::follow(Vec2 thing) { setPosition(room.nearest(thing)); }

void PlaceInPicture::objectAnimation(int ii) {
    if (ii != id || isPlaced) return;
    game().level().defaultScaleObject = object().localScale();
    show();
    animatedObject();
}

void PlaceInPicture::animatedObject() {
    Vec2 size = game().level().defaultScaleObject;
    pulse = scaleTo(this, size + Vec2{size.x < 0 ? -0.15f : 0.15f, 0.15f}, 0.4f).loops(0, Loop::backAndForth);
}

void PlaceInPicture::objectAnimationOff(int ii) {
    if (ii != id) return;
    pulse.stop();  // it may be falling already
    object().setLocalScale(game().level().defaultScaleObject);
    if (isPlaced) return;
    setPosition(home);
    hide();
}

void PlaceInPicture::comeAlive() {
    copyAt(game().particleEffect2, position());
    isPlaced = true;
    shadow->hide();
    look->show();
    act();
    gladdenNeighbours();
    fall();
}

void PlaceInPicture::act() {
    anim()->play("tap");
    hush(tapSound);
    play(tapSound, {.overlaps = true});
}

void PlaceInPicture::gladdenNeighbours() {
    constexpr float near = 2.5f;
    bool hasNeighbours = false;
    for (auto& other : object().parent()->allBelow<PlaceInPicture>())
        if (other->isPlaced && other != this && distance(other->position(), position()) < near) {
            other->rejoice();
            hasNeighbours = true;
        }
    Rect own = boundsOf(*look);
    if (hasNeighbours) copyAt(objectTemplate("core/effects/hearts"), {own.middle().x, own.max.y});
}

void PlaceInPicture::rejoice() { anim()->play("dance"); }

void PlaceInPicture::pressed() {
    if (!isPlaced) return;
    // What the wonder has moved would not follow the finger as long as that holds it.
    if (auto wonder = game().level().get<Animator>(); wonder->hasEnded()) wonder->setOn(false);
    grip = position() - touchingFinger().position();
    if (anim()->state() != "tap" || anim()->hasEnded()) act();
}

void PlaceInPicture::dragged() {
    constexpr float tremble = 0.4f;  // small hands do not keep still
    if (!isPlaced) return;
    Vec2 to = touchingFinger().position() + grip;
    if (!isCarried && distance(to, position()) < tremble) return;
    if (!std::exchange(isCarried, true)) {
        motion::stopAll(this);
        for (auto& one : std::exchange(falling, {})) one.stop();
        shiftOrder(this, carriedInFront);
        findRiders();
    }
    Vec2 before = position();
    setPosition(room.nearest(to));
    for (auto& one : riders) one->setPosition(one->position() + position() - before);
}

/// Friends and smaller things that stand on it.
void PlaceInPicture::findRiders() {
    constexpr Vec2 foot{0, 0.2f};
    riders.clear();
    Rect own = boundsOf(*look);
    for (auto& one : object().getAbove<Level>()->object().allBelow<JoinsIn>())
        if (own.holds(one->position() + foot)) riders.push_back(one);
    for (auto& other : object().parent()->allBelow<PlaceInPicture>())
        if (other->isPlaced && other != this && own.holds(boundsOf(*other->look).middle()) &&
            boundsOf(*other->look).size().x < own.size().x)
            riders.push_back(other);
}

/// Unless it has been put onto something.
void PlaceInPicture::fall() {
    constexpr float time = 0.5f, sky = 1;  // where things hang
    Vec2 down{0, home.y - position().y};
    auto level = object().getAbove<Level>();  // the picture may be taken away with it in the hand
    if (!level || !level->hasGravity || down.y >= 0 || home.y > sky) return;
    Rect own = boundsOf(*look);
    Vec2 foot{own.middle().x, own.min.y + 0.1f};
    for (auto& other : object().parent()->allBelow<PlaceInPicture>())
        if (other->isPlaced && other != this && boundsOf(*other->look).holds(foot)) return;
    moveBy(this, down, time).ease(Ease::quadIn).then([this] { punchScale(this, {0.14f, -0.16f}, 0.4f); });
    for (auto& one : riders) falling.push_back(motion::moveBy(one, down, time).ease(Ease::quadIn));
}

void PlaceInPicture::released() {
    if (!std::exchange(isCarried, false)) return;
    shiftOrder(this, -carriedInFront);
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);  // it stays in front of the others
    playUnlessAnswered("drop");
    punchScale(this, {0.1f, -0.1f}, 0.4f);
    gladdenNeighbours();
    fall();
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
    SoundManager::instance->stopAllSfxAndButtonSound();
    SoundManager::instance->playButtonSound();
    onChosen();
    replay ? game().resetButtonPress() : game().nextButtonPress();
}

// ---- The museum

void HungPicture::hang(const Texture& picture, Ref<Object> climber) {
    inside = climber;
    constexpr float width = 3.7f;
    painting->picture = Picture::from(picture, static_cast<float>(picture.width()) / width);
}

void HungPicture::pressed() {
    if (!std::exchange(isCovered, false)) return;
    play(game().appearSound, {.overlaps = true});
    turnBy(cloth, 25, 0.7f);
    moveBy(cloth, {0.6f, -7}, 0.7f).ease(Ease::quadIn).then([this] { cloth->hide(); });
    punchScale(this, {0.08f, 0.08f}, 0.6f);
    copyAt(game().particleEffect2, position());
    after(0.4f, &HungPicture::letOut);
    game().unveiled();
}

/// Down to the visitors, as large as they are.
void HungPicture::letOut() {
    constexpr float inPicture = 0.2f, outside = 3.5f, climbing = 0.8f, floor = -4.75f;
    inside->show();
    inside->setPosition(position() - Vec2{0, 1});
    Vec2 box = boundsOf(*inside).size(), size = inside->localScale() * (outside / std::max(box.x, box.y));
    inside->setLocalScale(size * inPicture);
    scaleTo(inside, size, climbing).ease(Ease::backOut);
    jump(inside, {position().x, floor}, 1.2f, 1, climbing);
    play(AudioClip("boing"), {.overlaps = true});
    inside->get<Animator>()->play("dance");
    cheerAll();
}

// ---- The game

void SceneManagerSceneDesign::started() {
    enterWithMusic();
    shuffle(allLevel);
    show(0);
}

void SceneManagerSceneDesign::show(int level) {
    if (levelObject) levelObject->destroy();
    levelCount = level % static_cast<int>(allLevel.size());
    levelObject = copyAt(allLevel[levelCount], {});
    levelObject->setIndex(0);  // behind all that the scene has in front of it
}

HelpingHand::Move SceneManagerSceneDesign::nextMove() {
    if (!levelObject->get<Level>()) {
        for (auto& picture : findAll<HungPicture>())
            if (picture->isCovered) return {picture, nullptr};
        return {};
    }
    for (auto& thing : findAll<ThingInBar>())
        if (thing->get<Collider>()->isOn())
            for (auto& place : levelObject->allBelow<PlaceInPicture>(true))
                if (place->id == thing->id) return {thing, place};
    if (auto next = level().nextButton; next->isActive() && next->get<Collider>()->isOn()) return {next, nullptr};
    return {};
}

void SceneManagerSceneDesign::nextButtonPress() {
    constexpr int width = 592, height = 444;
    finished.push_back(photograph(*photographer, width, height));
    climbers.push_back(copy(level().climber->child(0)));
    climbers.back()->hide();
    bool isLast = ++playCount == totalNumberPlay;
    loadingScreenAppear([this, isLast] { isLast ? openMuseum() : show(levelCount + 1); });
}

void SceneManagerSceneDesign::openMuseum() {
    levelObject->destroy();
    levelObject = copyAt(museum, {});
    levelObject->setIndex(0);
    size_t next = 0;
    for (auto& picture : levelObject->allBelow<HungPicture>()) {
        picture->hang(finished.at(next), climbers.at(next));
        next++;
    }
    help->hurry();
}

void SceneManagerSceneDesign::unveiled() {
    auto pictures = levelObject->allBelow<HungPicture>();
    if (std::ranges::any_of(pictures, &HungPicture::isCovered, [](auto& one) -> HungPicture& { return *one; })) return;
    play(completeSound, {.overlaps = true});
    circleMaskForGameEndTransition->setPosition({0, -3});  // on who has climbed out of the middle one
    after(3.2f, [this] { gameOver(); });
}

void SceneManagerSceneDesign::resetButtonPress() {
    loadingScreenAppear([this] { show(levelCount); });
}

void SceneManagerSceneDesign::loadingScreenAppear(std::function<void()> change) {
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
