#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace space_alien_catch {

constexpr int seats = 5, saucers = 3;
constexpr Vec2 earthRadius{10.4f, 6.9f};  // it is flat, to have room for all
constexpr Vec2 inHole{0, -2.6f};          // below its opening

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

void SpaceLand::pressed() { SpaceAlienCatchGame::instance->shootAt(touchingFinger().position()); }

// ---- Who comes out

void SpaceAlienCatchGame::started() {
    beginGame();
    alienShuffle();
}

/// Saucer by saucer, the shuffled order says which kind is wanted.
void SpaceAlienCatchGame::alienShuffle() {
    std::vector<int> order;
    for (int i = 0; i < static_cast<int>(aliens.size()); i++) order.push_back(i);
    shuffle(order);
    auto before = std::tuple(aliens, alienColour, alienPictures);
    for (size_t i = 0; i < order.size(); i++) {
        aliens[i] = std::get<0>(before).at(order[i]);
        alienColour[i] = std::get<1>(before).at(order[i]);
        alienPictures[i] = std::get<2>(before).at(order[i]);
    }
    run(alienAdd());
}

Routine SpaceAlienCatchGame::alienAdd() {
    selectAlien = spaceshipCount;
    inactiveAlienList.clear();
    int kinds = static_cast<int>(aliens.size());
    for (int i = 0; i < kinds; i++) inactiveAlienList.push_back((selectAlien + i) % kinds);  // the wanted one is there at once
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
    auto alien = copy(aliens.at(kind), alienPlaces.at(hole))->get<Alien>();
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
    inactiveAlienList.insert(inactiveAlienList.begin() + 1, alien->kind);
    nextOut(alien->hole);
}

// ---- The saucer and its rope

Routine SpaceAlienCatchGame::ufoMove() {
    auto saucer = copy(ufo);
    currentSaucer = saucer->get<Saucer>();
    currentSaucer->ufoFront->colour = currentSaucer->ufoBack->colour = alienColour.at(selectAlien);
    currentSaucer->alienImage->picture = alienPictures.at(selectAlien);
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
    if (!isGameReset || std::exchange(isClicked, true)) return;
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
    auto place = currentSaucer->alienPosInUfo.at(seat);
    alien->object().setParent(place);
    jump(alien, place->position(), 0.8f, 1, 0.5f);
    turnTo(alien, 0, 0.3f);
    co_await scaleTo(alien, 0.46f, 0.5f);
    auto light = currentSaucer->ufoLight.at(seat);
    light->picture = onOffPictures.at(1);
    punchScale(light, {0.5f, 0.5f}, 0.5f);
    play(correct);
    alien->get<Animator>()->play("nose on the glass");
    // The same kind is the next but one to come.
    inactiveAlienList.insert(inactiveAlienList.begin() + 1, selectAlien);
    nextOut(alien->hole);
    if (countAlien < seats) {
        isClicked = false;
    } else {
        isGameReset = false;
        run(resetUfo());
    }
}

// ---- It is full

Routine SpaceAlienCatchGame::resetUfo() {
    auto saucer = &currentSaucer->object();
    currentSaucer->thoughtBubble->hide();
    for (auto& friendly : saucer->allBelow<Alien>()) friendly->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/confetti"), saucer->position() + Vec2{0, 3});
    play(ufoGone);
    for (auto& alien : findAll<Alien>())
        if (!alien->isCorrect) alien->sink();
    co_await seconds(0.8f);
    currentSaucer->rope->hide();
    auto place = ufoEndPlaces.at(spaceshipCount);
    countAlien = 0;
    bool isLast = ++spaceshipCount == saucers;
    if (!isLast) run(alienAdd());  // the next one comes while this one leaves
    journey->getOn(static_cast<float>(spaceshipCount) / saucers);
    turnTo(saucer, 12, 0.4f);
    co_await moveBy(saucer, {-9, 9}, 0.9f).ease(Ease::quadIn);
    saucer->setTurn(0);
    saucer->setParent(place);
    saucer->setPosition(place->position());
    saucer->setLocalScale(1);
    scaleTo(earth, earth->localScale() * 1.35f, 1);  // so they come closer to where they are going
    if (isLast) run(ufoDestroy());
}

/// All saucers fly to Earth, and everybody hops out and dances there.
Routine SpaceAlienCatchGame::ufoDestroy() {
    constexpr float apart = 0.84f;
    move(cameraMove, {0, 15}, 1.4f).ease(Ease::sineInOut);
    co_await seconds(1);
    landing->show();
    co_await moveBy(landing, {0, 8}, 0.7f).ease(Ease::sineOut);
    std::vector<Ref<Alien>> travellers;
    for (int seat = 0; seat < seats; seat++)
        for (auto& place : ufoEndPlaces) travellers.push_back(place->allBelow<Alien>().at(seat));
    float x = -apart * static_cast<float>(travellers.size() - 1) / 2;
    for (auto& alien : travellers) {
        alien->object().setParent(nullptr);
        Vec2 ground = landing->position() + Vec2{x, earthRadius.y * std::sqrt(1 - x * x / (earthRadius.x * earthRadius.x))};
        jump(alien, ground, 1.2f, 1, 0.6f).then([alien] { alien->get<Animator>()->play("dance"); });
        scaleTo(alien, 0.5f, 0.5f);
        play(laugh, {.overlaps = true});
        x += apart;
        co_await seconds(0.09f);
    }
    play(correct);
    co_await seconds(0.8f);
    gameOver();
}

HelpingHand::Move SpaceAlienCatchGame::nextMove() {
    if (!isGameReset || isClicked) return {};
    for (auto& alien : findAll<Alien>())
        if (alien->kind == selectAlien && alien->isWaiting) return {&alien->object(), nullptr};
    return {};
}

}  // namespace space_alien_catch
