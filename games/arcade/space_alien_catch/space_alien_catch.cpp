#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace space_alien_catch {

constexpr int aliensInSaucer = 5, saucers = 3;
constexpr Vec2 inHole{0, -2.6f};  // below its opening
constexpr Vec2 head{0, 1.9f};     // of an alien, where the rope takes it

// ---- An alien

Routine Alien::lookOut() {
    constexpr float climb = 1.2f;
    auto collider = get<Collider>();
    Vec2 top = object().localPosition();
    object().setLocalPosition(top + inHole);
    isWaiting = true;
    co_await moveLocal(this, top, climb).ease(Ease::backOut);
    co_await seconds(randomFloat(1, 3));
    isWaiting = false;
    collider->setOn(false);
    co_await moveLocal(this, top + inHole, climb).ease(Ease::quadIn);
    SpaceAlienCatchGame::instance->sank(this);
}

void Alien::pressed() { SpaceAlienCatchGame::instance->tap(*this); }

void Alien::beHooked() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isHooked = true;
    isWaiting = false;
    get<Animator>()->play("scared");
}

void Alien::duck() {
    get<Animator>()->playAnew("giggle");
    play(SpaceAlienCatchGame::instance->laughSound, {.overlaps = true});
}

void Alien::sink() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isWaiting = false;
    moveLocal(this, inHole, 0.5f).ease(Ease::quadIn).then([this] { destroy(); });
}

void SpaceLand::pressed() {
    if (touchingFinger().holdsGlass) return;  // a wrist is no wish
    Vec2 place = touchingFinger().position();
    copyAt(objectTemplate("core/effects/puff"), place);
    play(AudioClip("land"), {.overlaps = true});
    SpaceAlienCatchGame::instance->shootAt(place);
}

// ---- Who comes out

void SpaceAlienCatchGame::started() {
    beginGame();
    letEachFingerHold();  // a thumb can rest on the earth or on the moon
    shuffle(kinds);
    run(beginRound());
}

Routine SpaceAlienCatchGame::beginRound() {
    wanted = fullSaucers;
    for (int kind = 0; kind < static_cast<int>(kinds.size()); kind++) waiting.push_back(kind);
    co_await seconds(0.5f);
    run(bringSaucer());
    std::vector<int> order;
    for (int i = 0; i < static_cast<int>(holes.size()); i++) order.push_back(i);
    shuffle(order);
    for (size_t i = 0; i < order.size(); i++) {  // every second one
        int kind = waiting.at(i);
        waiting.erase(waiting.begin() + static_cast<long>(i));
        comeOut(kind, order[i]);
        co_await seconds(0.2f);
    }
}

void SpaceAlienCatchGame::comeOut(int kind, int hole) {
    auto alien = copy(kinds.at(kind).alien, holes.at(hole))->get<Alien>();
    alien->object().setLocalPosition({0, 0});
    alien->kind = kind;
    alien->hole = hole;
}

void SpaceAlienCatchGame::nextOut(int hole) {
    int next = waiting.front();
    waiting.pop_front();
    comeOut(next, hole);
}

void SpaceAlienCatchGame::sank(Ref<Alien> alien) {
    alien->destroy();
    if (waiting.empty()) return;  // this saucer has left
    waiting.insert(waiting.begin() + 1, alien->kind);
    nextOut(alien->hole);
}

// ---- The saucer and its rope

Routine SpaceAlienCatchGame::bringSaucer() {
    saucer = copy(saucerTemplate)->get<Saucer>();
    saucer->front->colour = saucer->back->colour = kinds.at(wanted).colour;
    saucer->wish->picture = kinds.at(wanted).thought;
    saucer->bubble->hide();
    play(comeSound);
    Vec2 place = saucerPlace->position();
    saucer->setPosition(place + Vec2{0, 8});
    co_await move(saucer, place, 1).ease(Ease::backOut);
    auto bubble = saucer->bubble;
    bubble->show();
    bubble->setLocalScale(0);
    scaleTo(bubble, 1, 0.4f).ease(Ease::backOut);
    isRopeBusy = false;
    isCollecting = true;
    help->hurry();
}

void SpaceAlienCatchGame::tap(Alien& alien) {
    bool isFree = isCollecting && !isRopeBusy;
    if (isFree && alien.kind == wanted) {
        isRopeBusy = true;
        run(fetch(&alien));
        return;
    }
    alien.duck();
    shootAt(alien.position() + head);
}

void SpaceAlienCatchGame::shootAt(Vec2 place) {
    if (isCollecting && !isRopeBusy) run(miss(place));
}

/// Of a whole hand that comes down, the finger on the right alien counts.
Routine SpaceAlienCatchGame::miss(Vec2 place) {
    constexpr float together = 0.15f;
    co_await seconds(together);
    if (!isCollecting || std::exchange(isRopeBusy, true)) co_return;
    auto rope = saucer->rope;
    play(ropeSound);
    co_await rope->shootTo(place, 0.5f);
    play(wrongSound);
    co_await rope->comeBack(0.5f);
    isRopeBusy = false;
}

Routine SpaceAlienCatchGame::fetch(Ref<Alien> alien) {
    auto rope = saucer->rope;
    int seat = passengers++;
    alien->beHooked();
    play(ropeSound);
    co_await rope->shootTo(alien->position() + head, 0.5f);
    // All of it comes out of the hole and up to the saucer.
    alien->object().setParent(rope->hook());
    shiftOrder(alien, 300);
    scaleTo(alien, 0.35f, 0.6f);
    co_await rope->comeBack(0.5f);
    auto light = saucer->lamps.at(seat);
    light->picture = litLamp;
    punchScale(light, {0.5f, 0.5f}, 0.5f);
    play(rightSound);
    run(sitDown(alien, seat));
    if (passengers < aliensInSaucer)
        isRopeBusy = false;
    else
        run(flyOff());
}

/// The rope is free again meanwhile.
Routine SpaceAlienCatchGame::sitDown(Ref<Alien> alien, int seat) {
    auto place = saucer->seats.at(seat);
    alien->object().setParent(place);
    jump(alien, place->position(), 0.8f, 1, 0.5f);
    turnTo(alien, 0, 0.3f);
    co_await scaleTo(alien, 0.46f, 0.5f);
    alien->get<Animator>()->play("nose on the glass");
    // The same kind is the next but one to come.
    waiting.insert(waiting.begin() + 1, wanted);
    nextOut(alien->hole);
}

// ---- It is full

/// Up and away. Then the others go home, one after another, and the next saucer comes.
Routine SpaceAlienCatchGame::flyOff() {
    constexpr float outOfView = 13;
    Ref<Object> whole = saucer->objectPointer();
    isCollecting = false;
    saucer->bubble->hide();
    copyAt(objectTemplate("core/effects/confetti"), whole->position() + Vec2{0, 3});
    play(goSound);
    co_await seconds(1);
    for (auto& friendly : whole->allBelow<Alien>()) friendly->get<Animator>()->play("happy");
    co_await moveBy(whole, {0, outOfView}, 2).ease(Ease::quadIn);
    saucer->rope->hide();
    auto place = parkingPlaces.at(fullSaucers++);
    whole->setParent(place);
    whole->setPosition(place->position());
    whole->setLocalScale(1);
    passengers = 0;
    waiting.clear();
    for (auto& alien : findAll<Alien>())
        if (alien && !alien->isHooked) {
            alien->sink();
            co_await seconds(0.5f);
        }
    journey->getOn(static_cast<float>(fullSaucers) / saucers);
    run(fullSaucers < saucers ? beginRound() : flyHome());
}

/// Up there all saucers wait, and their passengers dance. Then they fly home one after another.
Routine SpaceAlienCatchGame::flyHome() {
    co_await move(view, {0, 15}, 1).ease(Ease::sineInOut);
    play(rightSound);
    gameOver({parkingPlaces.begin(), parkingPlaces.end()}, takeOff());
    for (auto& place : parkingPlaces)
        for (auto& alien : place->allBelow<Alien>()) alien->get<Animator>()->play("dance");
}

Routine SpaceAlienCatchGame::takeOff() {
    for (auto& place : parkingPlaces) {
        play(goSound, {.overlaps = true});
        moveBy(place, {0, 12}, 1).ease(Ease::backIn);
        co_await seconds(0.8f);
    }
}

HelpingHand::Move SpaceAlienCatchGame::nextMove() {
    if (!isCollecting || isRopeBusy) return {};
    for (auto& alien : findAll<Alien>())
        if (alien->kind == wanted && alien->isWaiting) return {alien, nullptr};
    return {};
}

}  // namespace space_alien_catch
