#include "games/search/pyramid_memory/pyramid_memory.h"

#include <algorithm>

#include "core/character/rising_note.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace pyramid_memory {

using Pyramid = SceneManagerPyramidMemoryMatch;

namespace {
constexpr float doorSlides = 0.5f, showsItself = 1.3f, thinks = 2.5f;  // seconds
constexpr float instrumentHeight = 1.5f, instrumentSize = 1.05f;
constexpr int onStage = 20;  // in the order
}  // namespace

// ---- The band

void Musician::strikeUp() {
    auto band = Pyramid::instance->get<Ensemble>();
    if (!band->time()) SoundManager::instance->stopBgMusic();
    if (!band->isPlaying(part)) hush(part);
    band->join(part);
    figure->playFrom("drums", band->time());
}

void Musician::tryOut() {
    constexpr float heard = 0.9f;
    figure->play("drums");
    play(part);
    after(heard, &Musician::fallSilent);
}

void Musician::pressed() {
    punchScale(this, {-0.15f, 0.2f}, 0.5f);
    play(randomOf(Pyramid::instance->characterSound), {.overlaps = true});
    RisingNote::rise(Pyramid::instance->doorNote, position() + Vec2{0.8f, 2}, 1, object().parent());
}

void Musician::fallSilent() {
    if (!Pyramid::instance->get<Ensemble>()->isPlaying(part)) hush(part);
}

// ---- The doors

void PyramidDoorTap::dwell(int id, Ref<Object> character) {
    auto& pyramid = *Pyramid::instance;
    doorId = id;
    charObj = copy(character, this);
    charObj->setLocalPosition(home());
    charObj->setLocalScale(pyramid.characterScale);
    charObj->hide();
    eyeObject = copyAt(pyramid.eyePrefab, position(), this);
    eyeObject->hide();
    hum();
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

/// It plays a little and looks over the sill, and is gone again.
void PyramidDoorTap::peep() {
    constexpr float below = 3.4f, overSill = 1.1f, looks = 1.1f, ducks = 0.25f;
    eyeObject->hide();
    charObj->show();
    charObj->setLocalPosition(home() - Vec2{0, below});
    charObj->get<Musician>()->tryOut();
    moveLocal(charObj, home() - Vec2{0, overSill}, ducks).ease(Ease::backOut).then([this] {
        moveLocal(charObj, home() - Vec2{0, below}, ducks).after(looks).then([this] {
            charObj->hide();
            eyeObject->show();
        });
    });
}

void PyramidDoorTap::reveal() {
    auto& pyramid = *Pyramid::instance;
    eyeObject->hide();
    maskInteractionOn();
    if (pyramid.firstDoorId >= 0 && pyramid.firstDoorId != doorId) {
        pyramid.isDoorMove = true;
        for (auto& door : {pyramid.firstDoor, Ref<PyramidDoorTap>(this)})
            door->charObj->get<Musician>()->figure->play("scared");  // they had expected somebody else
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
    pyramid.joinBand(*this, *pyramid.firstDoor);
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

Vec2 PyramidDoorTap::home() const { return {0, -Pyramid::instance->characterPosOffset}; }

void PyramidDoorTap::maskInteractionOn() {
    motion::stopAll(charObj);  // it may be looking out
    charObj->setLocalPosition(home());
    pyramidDoorDepth->show();
    charObj->show();
    play(AudioClip("piece-up"), {.overlaps = true});  // some instruments begin with a rest
    charObj->get<Musician>()->tryOut();
    punchScale(Pyramid::instance->waitingInstrument(doorId), {0.2f, 0.2f}, 0.8f);
}

void PyramidDoorTap::maskInteractionOff() {
    pyramidDoorDepth->hide();
    charObj->hide();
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
    constexpr float fromEdge = 0.9f;
    setPosition({mainCamera()->view().max.x - fromEdge, 6});
    move(this, {position().x, mainCamera()->view().max.y - fromEdge}, randomFloat(0.5f, 1))
        .after(delay)
        .ease(Ease::linear)
        .then([this] {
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
    for (int id = 0; id < count; id++) {
        auto instrument = copy(characterPrefabs.at(id)->get<Musician>()->instrument, waitingInstrument(id));
        instrument->setLocalPosition({0, instrumentHeight});
        instrument->setLocalScale(instrumentSize);
        shiftOrder(instrument, onStage / 2);  // behind whoever comes for it
        instrument->show();
        for (auto& door : {upper[id], lower[id]}) {
            if (havePatterns) door->pattern->picture = patterns.at(id);
            if (haveNumbers) door->numbers->child(id)->show();
            door->dwell(id, characterPrefabs.at(id));
        }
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
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (isDoorMove || hint->isShown()) return {};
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
    after(thinks, &Pyramid::letPeep);
}

/// Somebody who is still to be found, as long as the child thinks.
void Pyramid::letPeep() {
    if (!secondPart) return;
    after(thinks, &Pyramid::letPeep);
    std::vector<Ref<PyramidDoorTap>> hidden;
    for (auto* row : {&upperDoors(), &lowerDoors()})
        for (auto& door : *row)
            if (door->eyeObject->isShown()) hidden.push_back(door);
    if (!hidden.empty() && !isDoorMove) randomOf(hidden)->peep();
}

/// Whoever is found brings light.
void Pyramid::darken(float share) { fade(darkness.at(storey()), share, 0.6f); }

void Pyramid::joinBand(PyramidDoorTap& door, PyramidDoorTap& like) {
    constexpr float size = 0.74f, leap = 1.2f, seconds = 0.6f;
    for (auto* one : {&door, &like}) copyAt(doorShine, one->position(), one->object().parent());
    like.charObj->destroy();  // nobody is seen twice
    auto guest = door.charObj;
    auto place = waitingInstrument(door.doorId);
    guest->setParent(stages.at(storey()));
    shiftOrder(guest, onStage);
    scaleTo(guest, size, seconds);
    play(randomOf(characterSound), {.overlaps = true});
    auto musician = guest->get<Musician>();
    band.push_back(musician);
    musician->strikeUp();
    jump(guest, place->position(), leap, 1, seconds).then([musician, place] {
        place->hide();
        musician->instrument->show();
        musician->get<Collider>()->setOn(true);
    });
    cheerAll();
}

void Pyramid::danceAll() {
    float delay = 0;
    for (auto& one : band) jump(one, one->position(), 0.9f, 2, 0.8f).after(delay += 0.12f);
}

void Pyramid::completeGame() {
    spider->moveObject();  // out of the way
    play(completeSound, {.overlaps = true});
    after(0.9f, [this] {
        play(lastDanceSound);
        danceAll();
    });
    if (isPhase3) {
        run(wakeKing());
    } else if (std::exchange(isPhase2, true)) {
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

/// The last door comes up between the musicians, and the child opens it like all the others: first the leaf, then the dark.
Routine Pyramid::wakeKing() {
    constexpr float beside[] = {-5.3f, -3.3f, 3.3f, 5.3f}, floor = -1.85f;
    constexpr int knocks = 3;
    co_await seconds(2.3f);  // until all have landed from their dance
    play(sceneMoveSound);
    std::ranges::sort(band, {}, [](auto& one) { return one->position().x; });
    for (size_t i = 0; i < band.size(); i++) jump(band[i], {beside[i], band[i]->position().y}, 0.8f, 1, 0.5f);
    gate->show();
    shake(&mainCamera()->object(), {0.08f, 0.08f}, 0.9f);
    co_await move(gate, {0, floor}, 1).ease(Ease::backOut);
    std::vector<Ref<Object>> last{gate};
    for (int i = 1; i <= knocks; i++) {
        std::function<void(Ref<Object>)> opened = [this, i](Ref<Object>) { openGate(i); };
        help->hurry();
        co_await touchEach->go(last, opened);
        co_await seconds(0.6f);
    }
    treasure->show();
    play(completeSound, {.overlaps = true});
    danceAll();
    cheerAll();
    co_await seconds(0.6f);
    gameOver();
}

void Pyramid::openGate(int knocks) {
    constexpr float high = 3.6f;
    auto doorway = gate->child("Doorway");
    play(doorSound, {.overlaps = true});
    punchScale(gate, {0.06f, 0.06f}, 0.4f);
    if (knocks == 1) {
        moveLocal(doorway->child("Leaf"), {0, high}, 0.5f);
    } else if (knocks == 2) {
        doorway->child("Eyes")->hide();
        doorway->child("Light")->show();
        king->show();
        king->get<Animator>()->play("happy");
        play(randomOf(characterSound), {.overlaps = true});
    } else {
        king->get<Animator>()->play("dance");
        jump(king, king->position() - Vec2{0, 0.2f}, 1, 1, 0.5f);
        scaleTo(king, 1.05f, 0.5f).ease(Ease::backOut);
        play(lastDanceSound, {.overlaps = true});
    }
}

void Pyramid::moveTo(float height) {
    move(phaseParent, {phaseParent->position().x, height}, 1.6f).after(2.3f).onStart([this] {
        firstDoor = nullptr;
        firstDoorId = -1;
        secondPart = false;
        matchCount = 0;
        band.clear();
        play(sceneMoveSound);
        endMusic();
    });
}

void Pyramid::endMusic() {
    for (auto& guest : characterPrefabs) get<Ensemble>()->leave(guest->get<Musician>()->part);
    SoundManager::instance->playBackgroundMusic(bgSound, true);
}

}  // namespace pyramid_memory
