#include "games/search/pyramid_memory/pyramid_memory.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_memory {

using Pyramid = PyramidMemoryGame;

constexpr float leafHeight = 3.6f;

// ---- The doors

void PyramidDoor::dwell(int ownKind, Ref<Object> who) {
    kind = ownKind;
    guest = copyAt(who, position() - Vec2{0, 1.8f}, this);
    guest->setLocalScale(0.6f);
    guest->hide();
    eyes = copyAt(Pyramid::instance->eyes, position(), this);
    eyes->hide();
}

void PyramidDoor::pressed() {
    auto& pyramid = *Pyramid::instance;
    pyramid.hint->hide();
    if (pyramid.isDoorMoving) return stir();
    if (!isOpened)
        open();
    else if (pyramid.isSecondPart && !isSeen)
        reveal();
    else
        stir();
}

/// Nothing opens now, but whoever knocks gets an answer.
void PyramidDoor::stir() {
    auto& seen = !isOpened ? leaf : eyes->isShown() ? eyes : guest;
    play(AudioClip("boing-small"));
    if (!motion::isAnyRunning(seen)) punchScale(seen, seen->localScale() * Vec2{0.08f, -0.08f}, 0.3f);
}

void PyramidDoor::open() {
    auto& pyramid = *Pyramid::instance;
    if (pyramid.first && pyramid.first->kind != kind) {
        pyramid.isDoorMoving = true;
        shakeTurn(leaf, 4, 0.4f);
        after(0.1f, &PyramidDoor::shutFirst);
        return;
    }
    isOpened = true;
    slideUp();
    if (!pyramid.first) {
        pyramid.first = this;
        return;
    }
    play(pyramid.rightSound);
    pyramid.countPair();
}

void PyramidDoor::reveal() {
    auto& pyramid = *Pyramid::instance;
    eyes->hide();
    showGuest();
    if (pyramid.first && pyramid.first->kind != kind) {
        pyramid.isDoorMoving = true;
        after(0.5f, &PyramidDoor::hideBoth);
        return;
    }
    isSeen = true;
    if (!pyramid.first) {
        pyramid.first = this;
        return;
    }
    play(pyramid.rightSound);
    pyramid.first->dance();
    dance();
    pyramid.countPair();
}

void PyramidDoor::shutFirst() {
    auto& pyramid = *Pyramid::instance;
    auto first = std::exchange(pyramid.first, nullptr);
    first->isOpened = false;
    first->slideDown();
    play(pyramid.wrongSound);
}

void PyramidDoor::hideBoth() {
    auto& pyramid = *Pyramid::instance;
    auto first = std::exchange(pyramid.first, nullptr);
    first->isSeen = false;
    for (auto& door : {first, Ref<PyramidDoor>(this)}) {
        door->eyes->show();
        door->hideGuest();
    }
    pyramid.isDoorMoving = false;
    play(pyramid.wrongSound);
}

void PyramidDoor::slideUp() {
    Pyramid::instance->isDoorMoving = true;
    play(Pyramid::instance->doorSound, {.overlaps = true});
    moveLocal(leaf, leaf->localPosition() + Vec2{0, leafHeight}, 0.5f).then([this] {
        eyes->show();
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMoving = false;
    });
}

void PyramidDoor::slideDown() {
    eyes->hide();
    Pyramid::instance->isDoorMoving = true;
    play(Pyramid::instance->doorSound, {.overlaps = true});
    moveLocal(leaf, leaf->localPosition() - Vec2{0, leafHeight}, 0.5f).then([] {
        hush(Pyramid::instance->doorSound);
        Pyramid::instance->isDoorMoving = false;
    });
}

void PyramidDoor::showGuest() {
    play(randomOf(Pyramid::instance->guestSounds), {.overlaps = true});
    light->show();
    guest->show();
}

void PyramidDoor::hideGuest() {
    light->hide();
    guest->hide();
}

void PyramidDoor::dance() { guest->child(0)->get<Animator>()->play("dance"); }

void Storey::dance() {
    for (auto* row : {&upper, &lower})
        for (auto& door : *row) door->dance();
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

void Spider::pressed() {
    play(sound);
    if (randomInt(0, 2) == 1)
        climb();
    else
        fall();
}

void Spider::climb() {
    leave();
    move(this, {position().x, 6}, 1).after(0.2f).then([this] { comeDown(0.5f); });
}

void Spider::fall() {
    leave();
    showWeb(false);
    move(this, {position().x, -10}, 4).then([this] {
        showWeb(true);
        comeDown(3);
    });
}

void Spider::leave() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    get<Animator>()->play("SpiderIdle");
}

void Spider::comeDown(float delay) {
    auto& pyramid = *Pyramid::instance;
    Vec2 gap = randomOf(pyramid.storeys[pyramid.floor]->gaps);
    setPosition({randomFloat(gap.x, gap.y), 6});
    move(this, {position().x, 3}, randomFloat(0.5f, 1)).after(delay).ease(Ease::linear).then([this] {
        get<Animator>()->play("spider");
        get<Collider>()->setOn(true);
    });
}

void Spider::showWeb(bool isShown) {
    thread->setShown(isShown);
    web->setShown(isShown);
}

// ---- The game

void Pyramid::started() {
    beginGame();
    for (auto& storey : storeys) deal(*storey);
    pointAtDoor();
}

void Pyramid::deal(Storey& storey) {
    shuffle(guests);
    shuffle(patterns);
    int count = static_cast<int>(storey.upper.size());
    for (int kind = 0; kind < count; kind++)
        for (auto& door : {storey.upper[kind], storey.lower[kind]}) {
            if (storey.hasPatterns) door->pattern->picture = patterns.at(kind);
            if (storey.hasNumbers) door->numbers->child(kind)->show();
            door->dwell(kind, guests.at(kind));
        }
    swapPlaces(storey.upper, count);
    swapPlaces(storey.lower, count);
}

void Pyramid::pointAtDoor() {
    hint->setPosition(randomOf(storeys[floor]->upper)->position());
    hint->show();
}

/// Any door that is still to be opened, or found, and then the one that goes with it.
HelpingHand::Move Pyramid::nextMove() {
    if (isDoorMoving || hint->isShown()) return {};
    for (auto* row : {&storeys[floor]->upper, &storeys[floor]->lower})
        for (auto& door : *row)
            if (!(isSecondPart ? door->isSeen : door->isOpened) && (!first || door->kind == first->kind)) return {door};
    return {};
}

void Pyramid::countPair() {
    first = nullptr;
    if (++pairs < static_cast<int>(storeys[floor]->upper.size())) return;
    pairs = 0;
    if (isSecondPart)
        run(finishStorey());
    else
        after(1, &Pyramid::beginSecondPart);
}

void Pyramid::beginSecondPart() {
    isSecondPart = true;
    pointAtDoor();
}

Routine Pyramid::finishStorey() {
    play(completeSound, {.overlaps = true});
    spider->fall();
    spider->after(6, &Spider::climb);
    co_await seconds(1);
    play(danceSound);
    storeys[floor]->dance();
    co_await seconds(1);
    if (floor + 1 == static_cast<int>(storeys.size())) {
        co_await comeOut();
        co_return;
    }
    floor++;
    isSecondPart = false;
    play(towerSound);
    moveBy(tower, {0, -storeys[floor]->position().y}, 1.6f);
}

/// One of each pair hops out to the treasure, the other one dances in its door, and gold rains.
Routine Pyramid::comeOut() {
    constexpr float ground = -4.5f;
    treasure->show();
    for (auto& door : storeys.back()->lower) {
        auto guest = door->guest;
        guest->setParent(nullptr);
        shiftOrder(guest, 200);
        play(guestSounds[0], {.overlaps = true});
        float x = door->position().x, aside = std::copysign(1.45f, x);  // the treasure stands in the middle
        jump(guest, {x * 0.8f + aside, ground}, 1.5f, 1, 0.6f);
        scaleTo(guest, 0.8f, 0.6f);
        co_await seconds(0.2f);
    }
    gameOver();
    co_await seconds(0.6f);
    storeys.back()->dance();
}

}  // namespace pyramid_memory
