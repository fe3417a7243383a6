#include "games/search/pyramid_memory/pyramid_memory.h"

#include <algorithm>

#include "core/character/rising_note.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_memory {

using Pyramid = SceneManagerPyramidMemoryMatch;

namespace {
constexpr float doorSlides = 0.5f, showsItself = 1.3f;  // seconds
}

// ---- The band

void Musician::strikeUp() {
    auto band = Pyramid::instance->get<Ensemble>();
    if (!band->time()) SoundManager::instance->stopBgMusic();
    if (!band->isPlaying(part)) hush(part);
    band->join(part);
    instrument->show();
    figure->playFrom("drums", band->time());
}

void Musician::tryOut() {
    constexpr float heard = 0.9f;
    instrument->show();
    figure->play("drums");
    play(part);
    after(heard, &Musician::fallSilent);
}

void Musician::fallSilent() {
    if (!Pyramid::instance->get<Ensemble>()->isPlaying(part)) hush(part);
}

// ---- The doors

void PyramidDoorTap::created() { Pyramid::playAnimation.listen(this, &PyramidDoorTap::strikeUp); }

void PyramidDoorTap::dwell(int id, Ref<Object> character) {
    auto& pyramid = *Pyramid::instance;
    doorId = id;
    charObj = copyAt(character, position() - Vec2{0, pyramid.characterPosOffset}, this);
    charObj->setLocalScale(pyramid.characterScale);
    charObj->hide();
    eyeObject = copyAt(pyramid.eyePrefab, position(), this);
    eyeObject->hide();
    hum();
}

void PyramidDoorTap::pressed() {
    auto& pyramid = *Pyramid::instance;
    pyramid.hint->hide();
    if (pyramid.isCalling) return pyramid.callOut(*this);
    if (pyramid.isDoorMove) return;
    if (!isOpened)
        open();
    else if (pyramid.secondPart && !isSeen)
        reveal();
}

void PyramidDoorTap::open() {
    auto& pyramid = *Pyramid::instance;
    if (pyramid.firstDoorId >= 0 && pyramid.firstDoorId != doorId) {
        pyramid.isDoorMove = true;
        shakeTurn(doorBase, 4, 0.4f);
        after(0.1f, &PyramidDoorTap::shutFirst);
        return;
    }
    isOpened = true;
    if (pyramid.firstDoorId < 0) {
        pyramid.firstDoorId = doorId;
        pyramid.firstDoor = this;
        return doorMoveUp();
    }
    play(pyramid.rightSound);
    doorMoveUp();
    for (auto& door : {pyramid.firstDoor, Ref<PyramidDoorTap>(this)}) door->after(doorSlides, &PyramidDoorTap::showItself);
    if (pyramid.countPair()) pyramid.after(doorSlides + showsItself + 0.1f, &Pyramid::beginSecondPart);
}

/// Who lives behind a pair of doors plays for the child to remember, and hides in the dark.
void PyramidDoorTap::showItself() {
    eyeObject->hide();
    maskInteractionOn();
    after(showsItself, [this] {
        eyeObject->show();
        maskInteractionOff();
    });
}

/// Somebody is in there.
void PyramidDoorTap::hum() {
    if (eyeObject->isShown()) RisingNote::rise(Pyramid::instance->doorNote, position() + Vec2{0.6f, -1.3f}, 1, &object());
    after(randomFloat(1.6f, 2.6f), &PyramidDoorTap::hum);
}

void PyramidDoorTap::reveal() {
    auto& pyramid = *Pyramid::instance;
    eyeObject->hide();
    maskInteractionOn();
    if (pyramid.firstDoorId >= 0 && pyramid.firstDoorId != doorId) {
        pyramid.isDoorMove = true;
        after(0.5f, &PyramidDoorTap::hideBoth);
        return;
    }
    isSeen = true;
    if (pyramid.firstDoorId < 0) {
        pyramid.firstDoorId = doorId;
        pyramid.firstDoor = this;
        return;
    }
    play(pyramid.rightSound);
    for (auto& door : {pyramid.firstDoor, Ref<PyramidDoorTap>(this)}) {
        door->strikeUp();
        door->stepOut();
        copyAt(pyramid.doorShine, door->position(), door->object().parent());
    }
    cheerAll();
    if (pyramid.countPair()) pyramid.completeGame();
}

/// Out of the doorway, in front of its frame, where it plays on.
void PyramidDoorTap::stepOut() {
    constexpr int beforeFrames = 10;
    float size = position().y > 0 ? 0.66f : 0.8f;  // the upper ones keep their heads in the picture
    charObj->setParent(object().parent());
    shiftOrder(charObj, beforeFrames);
    scaleTo(charObj, size, 0.4f).ease(Ease::backOut);
}

/// The first door shuts again.
void PyramidDoorTap::shutFirst() {
    auto& pyramid = *Pyramid::instance;
    pyramid.firstDoor->isOpened = false;
    pyramid.firstDoor->doorMoveDown();
    pyramid.firstDoor = nullptr;
    pyramid.firstDoorId = -1;
    play(pyramid.wrongSound);
}

/// Both hide again.
void PyramidDoorTap::hideBoth() {
    auto& pyramid = *Pyramid::instance;
    pyramid.firstDoor->isSeen = false;
    for (auto& door : {pyramid.firstDoor, Ref<PyramidDoorTap>(this)}) {
        door->eyeObject->show();
        door->maskInteractionOff();
    }
    pyramid.firstDoor = nullptr;
    pyramid.firstDoorId = -1;
    pyramid.isDoorMove = false;
    play(pyramid.wrongSound);
}

void PyramidDoorTap::doorMoveUp() {
    Pyramid::instance->isDoorMove = true;
    play(Pyramid::instance->doorSound, {.overlaps = true});
    moveLocal(doorBase, doorBase->localPosition() + Vec2{0, 3.6f}, doorSlides).then([this] {
        eyeObject->show();
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMove = false;
    });
}

void PyramidDoorTap::doorMoveDown() {
    eyeObject->hide();
    Pyramid::instance->isDoorMove = true;
    play(Pyramid::instance->doorSound, {.overlaps = true});
    moveLocal(doorBase, doorBase->localPosition() - Vec2{0, 3.6f}, doorSlides).then([] {
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMove = false;
    });
}

void PyramidDoorTap::maskInteractionOn() {
    pyramidDoorDepth->show();
    charObj->show();
    play(AudioClip("piece-up"), {.overlaps = true});  // some instruments begin with a rest
    charObj->get<Musician>()->tryOut();
}

void PyramidDoorTap::maskInteractionOff() {
    pyramidDoorDepth->hide();
    charObj->hide();
}

void PyramidDoorTap::strikeUp() {
    if (isSeen) charObj->get<Musician>()->strikeUp();
}

// ---- Eyes

void PyramidEye::frame() {
    if (isPointerPressed()) eyeFollow();
}

void PyramidEye::eyeFollow() {
    object().setTurn((pointer().position() - position()).angle() - 90);
    stopCalls(&PyramidEye::rest);
    after(1.5f, &PyramidEye::rest);
}

// ---- The spider

void Spider::created() { anim = get<Animator>(); }

void Spider::pressed() {
    play(spiderSound);
    if (randomInt(0, 2) == 1)
        moveObject();
    else
        fallObject();
}

void Spider::moveObject() {
    leave();
    move(this, {position().x, 6}, 1).after(0.2f).then([this] { comeDown(0.5f); });
}

void Spider::fallObject() {
    leave();
    setNets(false);
    move(this, {position().x, -10}, 4).then([this] {
        setNets(true);
        comeDown(3);
    });
}

void Spider::leave() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    anim->play("SpiderIdle");
}

void Spider::comeDown(float delay) {
    auto& pyramid = *Pyramid::instance;
    auto& between = spiderRandomXPos.at(pyramid.isPhase3 ? 2 : pyramid.isPhase2 ? 1 : 0);
    setPosition({randomFloat(between.starx, between.endx), 6});
    move(this, {position().x, 3.3f}, randomFloat(0.5f, 1)).after(delay).ease(Ease::linear).then([this] {
        anim->play("spider");
        get<Collider>()->setOn(true);
    });
}

void Spider::setNets(bool areShown) {
    net1->setShown(areShown);
    net2->setShown(areShown);
}

// ---- The game

void Pyramid::started() {
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    deal(upperDoors1, lowerDoors1, true, false);
    handShow();
    enterGame();
}

void Pyramid::deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers) {
    shuffle(characterPrefabs);
    shuffle(patterns);
    int count = static_cast<int>(upper.size());
    for (int id = 0; id < count; id++)
        for (auto& door : {upper[id], lower[id]}) {
            if (havePatterns) door->pattern->picture = patterns.at(id);
            if (haveNumbers) door->numbers->child(id)->show();
            door->dwell(id, characterPrefabs.at(id));
        }
    swapPlaces(upper, count);
    swapPlaces(lower, count);
}

void Pyramid::handShow() {
    hint->setPosition(randomOf(upperDoors())->position());
    hint->show();
}

/// Any door that is still to be opened, or found, and then the one that goes with it.
HelpingHand::Move Pyramid::nextMove() {
    if (isCalling)
        for (auto& door : lowerDoors3)
            if (door->charObj->parent()) return {door};
    if (isDoorMove || isCalling || hint->isShown()) return {};
    for (auto* row : {&upperDoors(), &lowerDoors()})
        for (auto& door : *row)
            if (!(secondPart ? door->isSeen : door->isOpened) && (firstDoorId < 0 || door->doorId == firstDoorId)) return {door};
    return {};
}

bool Pyramid::countPair() {
    firstDoorId = -1;
    int pairs = static_cast<int>(upperDoors().size());
    matchCount++;
    if (secondPart) darken(static_cast<float>(pairs - matchCount) / static_cast<float>(pairs));
    if (matchCount < pairs) return false;
    matchCount = 0;
    return true;
}

void Pyramid::beginSecondPart() {
    firstDoor = nullptr;
    secondPart = true;
    handShow();
}

/// Whoever is found brings light.
void Pyramid::darken(float share) { fade(darkness.at(isPhase3 ? 2 : isPhase2 ? 1 : 0), share, 0.6f); }

void Pyramid::completeGame() {
    spider->moveObject();  // out of the way of those who hop out
    after(1, [this] {
        play(lastDanceSound);
        playAnimation();
    });
    play(completeSound, {.overlaps = true});
    if (isPhase3) {
        run(comeOut());
        return;
    }
    run(showOff(upperDoors(), lowerDoors(), isPhase2));
    if (std::exchange(isPhase2, true)) {
        isPhase3 = true;
        phaseParent->child("Storey3")->show();
        deal(upperDoors3, lowerDoors3, true, true);
        moveTo(22);
    } else {
        phaseParent->child("Storey2")->show();
        deal(upperDoors2, lowerDoors2, false, true);
        moveTo(11);
    }
}

/// Who was found hops out: first all in a row, in the second storey one on the others. They go up with their storey.
Routine Pyramid::showOff(Doors upper, Doors lower, bool isTower) {
    constexpr Vec2 row[] = {{-3.5f, -4.7f}, {0, -4.7f}, {3.5f, -4.7f}}, tower[] = {{-1.6f, -4.7f}, {0, -1.75f}, {1.6f, -4.7f}};
    co_await seconds(0.4f);
    std::ranges::sort(lower, {}, [](auto& door) { return door->position().x; });  // so that nobody jumps across another
    for (size_t i = 0; i < lower.size(); i++) {
        auto isLike = [&](auto& one) { return one->doorId == lower[i]->doorId; };
        scaleTo((*std::ranges::find_if(upper, isLike))->charObj, 0, 0.15f);
        hopOut(lower[i]->charObj, isTower ? tower[i] : row[i], isTower ? 0.9f : 1.2f);
        lower[i]->charObj->setParent(phaseParent);
        co_await seconds(0.15f);
    }
}

void Pyramid::hopOut(Ref<Object> guest, Vec2 place, float size) {
    guest->setParent(nullptr);
    moveToLayer(guest, Layer("Character"));  // in front of the spider, which falls
    shiftOrder(guest, 200);
    play(randomOf(characterSound), {.overlaps = true});
    scaleTo(guest, size, 0.6f);
    float leap = guest->position().y > -2 ? 0.2f : 1.5f;  // from the upper doors its head would leave the picture
    jump(guest, place, leap, 1, 0.6f).then([guest] { guest->get<Musician>()->strikeUp(); });
}

/// The child calls all who live here out, and with the last one gold rains.
Routine Pyramid::comeOut() {
    co_await seconds(1.4f);
    isCalling = true;
    help->hurry();
    co_await until([this] { return called == static_cast<int>(lowerDoors3.size()); });
    co_await seconds(0.4f);
    treasure->show();
    play(completeSound, {.overlaps = true});
    gameOver();
    co_await seconds(0.6f);
    playAnimation();
}

/// Who lives behind a door stands behind its like, too, but nobody is seen twice.
void Pyramid::callOut(const PyramidDoorTap& door) {
    constexpr float apart = 3.15f;
    auto isLike = [&](auto& one) { return one->doorId == door.doorId; };
    auto guest = (*std::ranges::find_if(lowerDoors3, isLike))->charObj;
    if (!guest->parent()) return guest->child(0)->get<Animator>()->play("happy");
    Vec2 from = door.charObj->position();
    scaleTo((*std::ranges::find_if(upperDoors3, isLike))->charObj, 0, 0.15f);
    guest->setPosition(from);
    float x = apart * (static_cast<float>(called++) - static_cast<float>(lowerDoors3.size() - 1) / 2);
    hopOut(guest, {x, -4.7f}, 1.05f);
}

void Pyramid::moveTo(float height) {
    move(phaseParent, {phaseParent->position().x, height}, 1.6f).after(2.3f).onStart([this] {
        firstDoor = nullptr;
        firstDoorId = -1;
        secondPart = false;
        matchCount = 0;
        play(sceneMoveSound);
        endMusic();
    });
}

void Pyramid::endMusic() {
    for (auto& guest : characterPrefabs) get<Ensemble>()->leave(guest->get<Musician>()->part);
    SoundManager::instance->playBackgroundMusic(bgSound, true);
}

}  // namespace pyramid_memory
