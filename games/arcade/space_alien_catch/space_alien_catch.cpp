#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace space_alien_catch {

constexpr int seats = 5, saucers = 3;
constexpr Vec2 inHole{0, -2.6f};  // below its opening

// ---- An alien

Routine Alien::alienUpDown() {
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
    SpaceAlienCatchGame::instance->alienSank(this);
}

void Alien::pressed() { SpaceAlienCatchGame::instance->tap(*this); }

void Alien::beHooked() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isCorrect = true;
    isWaiting = false;
    get<Animator>()->play("scared");
}

void Alien::duck() {
    get<Animator>()->play("giggle");
    play(SpaceAlienCatchGame::instance->laugh, {.overlaps = true});
}

void Alien::sink() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isWaiting = false;
    moveLocal(this, inHole, 0.5f).ease(Ease::quadIn).then([this] { destroy(); });
}

void SpaceLand::pressed() {
    Vec2 place = touchingFinger().position();
    copyAt(objectTemplate("core/effects/puff"), place);
    play(AudioClip("land"), {.overlaps = true});
    SpaceAlienCatchGame::instance->shootAt(place);
}

// ---- Who comes out

void SpaceAlienCatchGame::started() {
    beginGame();
    shuffle(kinds);
    run(alienAdd());
}

Routine SpaceAlienCatchGame::alienAdd() {
    selectAlien = spaceshipCount;
    for (int kind = 0; kind < static_cast<int>(kinds.size()); kind++) inactiveAlienList.push_back(kind);
    co_await seconds(0.5f);
    run(ufoMove());
    std::vector<int> holes;
    for (int i = 0; i < static_cast<int>(alienPlaces.size()); i++) holes.push_back(i);
    shuffle(holes);
    for (size_t i = 0; i < holes.size(); i++) {  // every second one
        int kind = inactiveAlienList.at(i);
        inactiveAlienList.erase(inactiveAlienList.begin() + static_cast<long>(i));
        comeOut(kind, holes[i]);
        co_await seconds(0.2f);
    }
}

void SpaceAlienCatchGame::comeOut(int kind, int hole) {
    auto alien = copy(kinds.at(kind).alien, alienPlaces.at(hole))->get<Alien>();
    alien->object().setLocalPosition({0, 0});
    alien->kind = kind;
    alien->hole = hole;
}

void SpaceAlienCatchGame::nextOut(int hole) {
    int next = inactiveAlienList.front();
    inactiveAlienList.pop_front();
    comeOut(next, hole);
}

void SpaceAlienCatchGame::alienSank(Ref<Alien> alien) {
    alien->destroy();
    if (inactiveAlienList.empty()) return;  // this saucer has left
    inactiveAlienList.insert(inactiveAlienList.begin() + 1, alien->kind);
    nextOut(alien->hole);
}

// ---- The saucer and its rope

Routine SpaceAlienCatchGame::ufoMove() {
    auto saucer = copy(ufo);
    currentSaucer = saucer->get<Saucer>();
    currentSaucer->ufoFront->colour = currentSaucer->ufoBack->colour = kinds.at(selectAlien).colour;
    currentSaucer->alienImage->picture = kinds.at(selectAlien).thought;
    currentSaucer->thoughtBubble->hide();
    play(ufoSound);
    Vec2 place = ufoPlace->position();
    saucer->setPosition(place + Vec2{0, 8});
    co_await move(saucer, place, 1).ease(Ease::backOut);
    auto bubble = currentSaucer->thoughtBubble;
    bubble->show();
    bubble->setLocalScale(0);
    scaleTo(bubble, 1, 0.4f).ease(Ease::backOut);
    isClicked = false;
    isGameReset = true;
    help->hurry();
}

void SpaceAlienCatchGame::tap(Alien& alien) {
    if (!isGameReset) return alien.duck();
    if (std::exchange(isClicked, true)) return;
    if (alien.kind == selectAlien) return void(run(fetch(&alien)));
    alien.duck();
    run(miss(alien.position() + Vec2{0, 1.6f}));
}

void SpaceAlienCatchGame::shootAt(Vec2 place) {
    if (isGameReset && !std::exchange(isClicked, true)) run(miss(place));
}

Routine SpaceAlienCatchGame::miss(Vec2 place) {
    auto rope = currentSaucer->rope;
    play(ropeSound);
    co_await rope->shootTo(place, 0.5f);
    play(wrong);
    co_await rope->comeBack(0.5f);
    isClicked = false;
}

Routine SpaceAlienCatchGame::fetch(Ref<Alien> alien) {
    auto rope = currentSaucer->rope;
    int seat = countAlien++;
    alien->beHooked();
    play(ropeSound);
    constexpr Vec2 head{0, 1.9f};
    co_await rope->shootTo(alien->position() + head, 0.5f);
    // All of it comes out of the hole and up to the saucer.
    alien->object().setParent(rope->hook());
    shiftOrder(alien, 300);
    scaleTo(alien, 0.35f, 0.6f);
    co_await rope->comeBack(0.5f);
    auto light = currentSaucer->ufoLight.at(seat);
    light->picture = onOffPictures.at(1);
    punchScale(light, {0.5f, 0.5f}, 0.5f);
    play(correct);
    run(sitDown(alien, seat));
    if (countAlien < seats)
        isClicked = false;
    else
        run(resetUfo());
}

/// The rope is free again meanwhile.
Routine SpaceAlienCatchGame::sitDown(Ref<Alien> alien, int seat) {
    auto place = currentSaucer->alienPosInUfo.at(seat);
    alien->object().setParent(place);
    jump(alien, place->position(), 0.8f, 1, 0.5f);
    turnTo(alien, 0, 0.3f);
    co_await scaleTo(alien, 0.46f, 0.5f);
    alien->get<Animator>()->play("nose on the glass");
    // The same kind is the next but one to come.
    inactiveAlienList.insert(inactiveAlienList.begin() + 1, selectAlien);
    nextOut(alien->hole);
}

// ---- It is full

/// Up and away. Then the others go home, one after another, and the next saucer comes.
Routine SpaceAlienCatchGame::resetUfo() {
    constexpr float outOfView = 13;
    auto saucer = &currentSaucer->object();
    isGameReset = false;
    currentSaucer->thoughtBubble->hide();
    copyAt(objectTemplate("core/effects/confetti"), saucer->position() + Vec2{0, 3});
    play(ufoGone);
    co_await seconds(1);
    for (auto& friendly : saucer->allBelow<Alien>()) friendly->get<Animator>()->play("happy");
    co_await moveBy(saucer, {0, outOfView}, 2).ease(Ease::quadIn);
    currentSaucer->rope->hide();
    auto place = ufoEndPlaces.at(spaceshipCount++);
    saucer->setParent(place);
    saucer->setPosition(place->position());
    saucer->setLocalScale(1);
    countAlien = 0;
    inactiveAlienList.clear();
    for (auto& alien : findAll<Alien>())
        if (alien && !alien->isCorrect) {
            alien->sink();
            co_await seconds(0.5f);
        }
    journey->getOn(static_cast<float>(spaceshipCount) / saucers);
    run(spaceshipCount < saucers ? alienAdd() : ufoDestroy());
}

/// Up there all saucers wait, and their passengers dance. Then they fly home one after another, the last one out of the closing
/// circle.
Routine SpaceAlienCatchGame::ufoDestroy() {
    co_await move(cameraMove, {0, 15}, 1).ease(Ease::sineInOut);
    for (auto& place : ufoEndPlaces)
        for (auto& alien : place->allBelow<Alien>()) alien->get<Animator>()->play("dance");
    play(correct);
    closeCircle(3, 2);
    co_await seconds(0.5f);
    for (auto& place : ufoEndPlaces) {
        play(ufoGone, {.overlaps = true});
        moveBy(place, {0, 12}, 1).ease(Ease::backIn);
        co_await seconds(1.5f);
    }
}

HelpingHand::Move SpaceAlienCatchGame::nextMove() {
    if (!isGameReset || isClicked) return {};
    for (auto& alien : findAll<Alien>())
        if (alien->kind == selectAlien && alien->isWaiting) return {&alien->object(), nullptr};
    return {};
}

}  // namespace space_alien_catch
