#include "games/search/pyramid_memory/pyramid_memory.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_memory {

using Pyramid = PyramidMemoryGame;

// ---- The doors

void PyramidDoorTap::created() { Pyramid::playAnimation.listen(this, &PyramidDoorTap::playDanceAnimation); }

void PyramidDoorTap::dwell(int id, Ref<Object> character) {
    auto& pyramid = *Pyramid::instance;
    doorId = id;
    charObj = copyAt(character, position() - Vec2{0, pyramid.characterPosOffset}, this);
    charObj->setLocalScale(pyramid.characterScale);
    charObj->hide();
    eye = copyAt(pyramid.eyeTemplate, position(), this);
    eye->hide();
}

void PyramidDoorTap::pressed() {
    auto& pyramid = *Pyramid::instance;
    pyramid.hint->hide();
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
    if (pyramid.countPair()) pyramid.after(1, &Pyramid::beginSecondPart);
}

void PyramidDoorTap::reveal() {
    auto& pyramid = *Pyramid::instance;
    eye->hide();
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
    pyramid.firstDoor->playDanceAnimation();
    playDanceAnimation();
    if (pyramid.countPair()) pyramid.completeGame();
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
        door->eye->show();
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
    moveLocal(doorBase, doorBase->localPosition() + Vec2{0, 3.6f}, 0.5f).then([this] {
        eye->show();
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMove = false;
    });
}

void PyramidDoorTap::doorMoveDown() {
    eye->hide();
    Pyramid::instance->isDoorMove = true;
    play(Pyramid::instance->doorSound, {.overlaps = true});
    moveLocal(doorBase, doorBase->localPosition() - Vec2{0, 3.6f}, 0.5f).then([] {
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMove = false;
    });
}

void PyramidDoorTap::maskInteractionOn() {
    play(randomOf(Pyramid::instance->characterSound), {.overlaps = true});
    pyramidDoorDepth->show();
    charObj->show();
}

void PyramidDoorTap::maskInteractionOff() {
    pyramidDoorDepth->hide();
    charObj->hide();
}

void PyramidDoorTap::playDanceAnimation() { charObj->child(0)->get<Animator>()->play("dance"); }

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
    auto& between = randomOf(spiderRandomXPos);
    setPosition({randomFloat(between.starx, between.endx), 6});
    move(this, {position().x, 3}, randomFloat(0.5f, 1)).after(delay).ease(Ease::linear).then([this] {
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
    SoundManager::instance->playMusic(music, true);
    deal(upperDoors1, lowerDoors1, true, false);
    deal(upperDoors2, lowerDoors2, false, true);
    deal(upperDoors3, lowerDoors3, true, true);
    handShow();
    enterGame();
}

void Pyramid::deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers) {
    shuffle(characterTemplates);
    shuffle(patterns);
    int count = static_cast<int>(upper.size());
    for (int id = 0; id < count; id++)
        for (auto& door : {upper[id], lower[id]}) {
            if (havePatterns) door->pattern->picture = patterns.at(id);
            if (haveNumbers) door->numbers->child(id)->show();
            door->dwell(id, characterTemplates.at(id));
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
    if (isDoorMove || hint->isShown()) return {};
    for (auto* row : {&upperDoors(), &lowerDoors()})
        for (auto& door : *row)
            if (!(secondPart ? door->isSeen : door->isOpened) && (firstDoorId < 0 || door->doorId == firstDoorId)) return {door};
    return {};
}

bool Pyramid::countPair() {
    firstDoorId = -1;
    if (++matchCount < static_cast<int>(upperDoors().size())) return false;
    matchCount = 0;
    return true;
}

void Pyramid::beginSecondPart() {
    firstDoor = nullptr;
    secondPart = true;
    handShow();
}

void Pyramid::completeGame() {
    spider->fallObject();
    spider->after(6, &Spider::moveObject);
    after(1, [this] {
        play(lastDanceSound);
        playAnimation();
    });
    play(completeSound, {.overlaps = true});
    if (isPhase3)
        run(comeOut());
    else if (std::exchange(isPhase2, true)) {
        isPhase3 = true;
        moveTo(22);
    } else
        moveTo(11);
}

/// One of each pair hops out to the treasure, the other one dances in its door, and gold rains.
Routine Pyramid::comeOut() {
    constexpr float ground = -4.5f;
    co_await seconds(1.2f);
    treasure->show();
    for (auto& door : lowerDoors3) {
        auto guest = door->charObj;
        guest->setParent(nullptr);
        shiftOrder(guest, 200);
        play(characterSound[0], {.overlaps = true});
        float x = door->position().x, aside = std::copysign(1.45f, x);  // the treasure stands in the middle
        jump(guest, {x * 0.8f + aside, ground}, 1.5f, 1, 0.6f);
        scaleTo(guest, 0.8f, 0.6f);
        co_await seconds(0.2f);
    }
    gameOver();
    co_await seconds(0.6f);
    playAnimation();
}

void Pyramid::moveTo(float height) {
    move(phaseParent, {phaseParent->position().x, height}, 1.6f).after(1.4f).onStart([this] {
        firstDoor = nullptr;
        firstDoorId = -1;
        secondPart = false;
        matchCount = 0;
        play(sceneMoveSound);
    });
}

}  // namespace pyramid_memory
