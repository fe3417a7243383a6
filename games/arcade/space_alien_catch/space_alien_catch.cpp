#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include <cmath>

#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/touch.h"

namespace space_alien_catch {

constexpr int seats = 5, saucers = 3;
constexpr Vec2 earthRadius{10.4f, 6.9f};  // it is flat, to have room for all
constexpr Vec2 inHole{0, -3.1f};          // below its opening
constexpr float lifted = 1.3f;            // so high above it they stand on later moons
constexpr int inTheAir = 30;              // in front of the ground

// ---- An alien

Routine Alien::alienUpDown() {
    constexpr float climb = 0.9f;
    Vec2 top = object().localPosition();
    isWaiting = true;
    if (!isOut) {
        object().setLocalPosition(top + inHole);
        co_await moveLocal(this, top, climb).ease(Ease::backOut);
    }
    co_await seconds(randomFloat(2, 4));
    if (kind == SceneManagerSpaceAlien::instance->selectAlien) SceneManagerSpaceAlien::instance->callWanted(hole);
    co_await climbDown();
}

Routine Alien::climbDown() {
    constexpr float time = 0.8f;
    isWaiting = false;
    get<Collider>()->setOn(false);
    co_await moveLocal(this, inHole, time).ease(Ease::quadIn);
    SceneManagerSpaceAlien::instance->alienSank(this);
}

void Alien::makeRoom() {
    cycle.stop();
    motion::stopAll(this);
    cycle = run(climbDown());
}

void Alien::pressed() { SceneManagerSpaceAlien::instance->tap(*this); }

void Alien::leapTo(int other, float height) {
    cycle.stop();
    motion::stopAll(this);
    hole = other;
    cycle = run(leap(SceneManagerSpaceAlien::instance->alienPosList.at(other), height));
}

Routine Alien::leap(Ref<Object> opening, float height) {
    isLeaping = true;
    object().child("Lift")->hide();
    object().setParent(nullptr);
    shiftOrder(this, inTheAir);
    get<Animator>()->play("happy");
    co_await jump(this, opening->position() + Vec2{0, lifted}, height, 1, 0.9f);
    shiftOrder(this, -inTheAir);
    isLeaping = false;
    object().setParent(opening);
    object().setLocalPosition({0, lifted});
    object().child("Lift")->show();
    isOut = true;
    co_await alienUpDown();
}

void Alien::beHooked() {
    cycle.stop();
    motion::stopAll(this);
    if (std::exchange(isLeaping, false)) shiftOrder(this, -inTheAir);
    get<Collider>()->setOn(false);
    isCorrect = true;
    isWaiting = false;
    get<Animator>()->play("scared");
}

void Alien::duck() {
    get<Animator>()->play("giggle");
    play(SceneManagerSpaceAlien::instance->laugh, {.overlaps = true});
}

void Alien::sink() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isWaiting = false;
    if (isLeaping) return void(scaleTo(this, 0, 0.3f).then([this] { destroy(); }));
    moveLocal(this, inHole, 0.5f).ease(Ease::quadIn).then([this] { destroy(); });
}

void SpaceLand::pressed() {
    SceneManagerSpaceAlien::instance->shootAt(touchingFinger().position());
    playUnlessAnswered(AudioClip("drop"));  // the rope is busy
}

// ---- Who comes out

void SceneManagerSpaceAlien::started() {
    beginGame();
    alienShuffle();
}

/// Saucer by saucer, the shuffled order says which kind is wanted.
void SceneManagerSpaceAlien::alienShuffle() {
    std::vector<int> order;
    for (int i = 0; i < static_cast<int>(alienList.size()); i++) order.push_back(i);
    shuffle(order);
    auto before = std::tuple(alienList, alienColour, alienImageList);
    for (size_t i = 0; i < order.size(); i++) {
        alienList[i] = std::get<0>(before).at(order[i]);
        alienColour[i] = std::get<1>(before).at(order[i]);
        alienImageList[i] = std::get<2>(before).at(order[i]);
    }
    run(alienAdd());
}

Routine SceneManagerSpaceAlien::alienAdd() {
    selectAlien = spaceshipCount;
    shuffle(hats);
    for (auto& piece : cheese) tint(piece, cheeseColours.at(spaceshipCount), 1.2f);
    inactiveAlienList.clear();
    int kinds = static_cast<int>(alienList.size());
    for (int i = 0; i < kinds; i++) inactiveAlienList.push_back((selectAlien + i) % kinds);  // the wanted one is there at once
    bool isFirst = spaceshipCount == 0;  // then they are there before the saucer
    if (!isFirst) {
        co_await seconds(0.2f);
        run(ufoMove());
    }
    std::vector<int> holes;
    for (int i = 0; i < static_cast<int>(alienPosList.size()); i++) holes.push_back(i);
    shuffle(holes);
    for (size_t i = 0; i < holes.size(); i++) {  // every second one
        int kind = inactiveAlienList.at(i);
        inactiveAlienList.erase(inactiveAlienList.begin() + static_cast<long>(i));
        comeOut(kind, holes[i])->isOut = isFirst;
        if (!isFirst) co_await seconds(0.2f);
    }
    if (!isFirst) co_return;
    co_await seconds(0.3f);
    run(ufoMove());
}

Ref<Alien> SceneManagerSpaceAlien::comeOut(int kind, int hole) {
    auto alien = copy(alienList.at(kind), alienPosList.at(hole))->get<Alien>();
    alien->object().setLocalPosition({0, 0});
    alien->kind = kind;
    alien->hole = hole;
    if (kind == selectAlien) dressAsWished(alien);
    if (spaceshipCount == 0) return alien;
    constexpr float size = 0.85f;
    alien->object().setLocalPosition({0, lifted});
    alien->object().setLocalScale(size);
    auto lift = createObject("Lift", &alien->object())->add<Sprite>();
    lift->picture = lifts.at(spaceshipCount - 1);
    lift->object().setLocalPosition({0, 0.15f - lift->picture.box().max.y});
    lift->order = -1;
    return alien;
}

/// The saucer thinks of another hat for each seat, and whoever is wanted puts it on.
void SceneManagerSpaceAlien::dressAsWished(Ref<Alien> alien) {
    alien->get<Figure>()->clothe("hat", hats.at(countAlien % hats.size()));
}

void SceneManagerSpaceAlien::wishAnew() {
    currentSaucer->wantedHat->picture = hats.at(countAlien % hats.size());
    punchScale(currentSaucer->thoughtBubble, {0.25f, 0.25f}, 0.5f);
    for (auto& alien : findAll<Alien>())
        if (alien->kind == selectAlien && !alien->isCorrect) dressAsWished(alien);
}

void SceneManagerSpaceAlien::callWanted(int emptied) {
    inactiveAlienList.push_back(selectAlien);
    std::vector<Ref<Alien>> others;
    for (auto& alien : findAll<Alien>()) {
        if (!alien->isWaiting || alien->hole == emptied) continue;
        if (alien->kind == selectAlien) return;
        if (!alien->isLeaping) others.push_back(alien);
    }
    if (!others.empty()) randomOf(others)->makeRoom();
}

void SceneManagerSpaceAlien::nextOut(int hole) {
    bool isWantedOut =
        std::ranges::any_of(findAll<Alien>(), [this](auto& one) { return one->kind == selectAlien && one->isWaiting; });
    auto next = std::ranges::find(inactiveAlienList, selectAlien);
    if (isWantedOut || next == inactiveAlienList.end()) next = inactiveAlienList.begin();
    int kind = *next;
    inactiveAlienList.erase(next);
    comeOut(kind, hole);
}

void SceneManagerSpaceAlien::alienSank(Ref<Alien> alien) {
    nextOut(alien->hole);
    if (alien->kind != selectAlien) inactiveAlienList.push_back(alien->kind);
    alien->destroy();
}

// ---- The saucer and its rope

Routine SceneManagerSpaceAlien::ufoMove() {
    auto saucer = copy(ufo);
    currentSaucer = saucer->get<Saucer>();
    currentSaucer->ufoFront->colour = currentSaucer->ufoBack->colour = alienColour.at(selectAlien);
    currentSaucer->alienImage->picture = alienImageList.at(selectAlien);
    currentSaucer->wantedHat->picture = hats.at(0);
    currentSaucer->thoughtBubble->hide();
    play(ufoSound);
    Vec2 place = ufoPos->position();
    saucer->setPosition(place + Vec2{0, 8});
    co_await move(saucer, place, 1).ease(Ease::backOut);
    auto bubble = currentSaucer->thoughtBubble;
    bubble->show();
    bubble->setLocalScale(0);
    scaleTo(bubble, 1.25f, 0.4f).ease(Ease::backOut);
    isClicked = false;
    isGameReset = true;
    help->hurry();
    if (spaceshipCount > 0) run(playTricks());
}

/// On the second moon one after the other leaps high into the air, on the last one two of them change holes, and the child has
/// to look again.
Routine SceneManagerSpaceAlien::playTricks() {
    constexpr float pause = 1.1f, over = 1, under = 0.3f;
    bool willChange = spaceshipCount + 1 == saucers;
    while (isGameReset) {
        co_await seconds(pause);
        std::vector<Ref<Alien>> ready;
        for (auto& alien : findAll<Alien>())
            if (alien->isWaiting && alien->object().localPosition().y == lifted) ready.push_back(alien);
        if (!isGameReset || ready.size() < 2) continue;
        shuffle(ready);
        int hole = ready[0]->hole;
        std::ranges::sort(ready, {}, [&](auto& alien) { return std::abs(alien->hole - hole); });  // with a neighbour
        ready[0]->leapTo(willChange ? ready[1]->hole : hole, over);
        if (willChange) ready[1]->leapTo(hole, under);
        play(laugh, {.overlaps = true});
    }
}

void SceneManagerSpaceAlien::tap(Alien& alien) {
    if (!isFlown()) grab(alien);  // else the saucer comes for it
}

void SceneManagerSpaceAlien::grab(Alien& alien) {
    if (!isGameReset || std::exchange(isClicked, true)) return alien.duck();
    if (alien.kind == selectAlien) return void(run(fetch(&alien)));
    alien.duck();
    run(miss(alien.position() + Vec2{0, 1.6f}));
}

void SceneManagerSpaceAlien::shootAt(Vec2 place) {
    if (isGameReset && !isFlown() && !std::exchange(isClicked, true)) run(miss(place));
}

// ---- The last saucer

bool SceneManagerSpaceAlien::isFlown() const { return isGameReset && !isClicked && spaceshipCount + 1 == saucers; }

void SceneManagerSpaceAlien::frame() {
    if (!isFlown()) return;
    if (isFingerAtWork()) {
        course = pointer().position().x;
        isOnItsWay = true;
    }
    if (isOnItsWay && fly() && !isFingerAtWork()) fetchBelow();
}

/// Whether it has come as close as it can: it stays beside the back button, and its thoughts stay in view.
bool SceneManagerSpaceAlien::fly() {
    constexpr float speed = 14, fromLeft = 4.1f, fromRight = 6.3f;
    auto& saucer = currentSaucer->object();
    Rect view = cameraMove->get<Camera>()->view();
    Vec2 place = saucer.position(), goal{std::clamp(course, view.min.x + fromLeft, view.max.x - fromRight), place.y};
    saucer.setPosition(towards(place, goal, speed * frameSeconds()));
    saucer.setTurn(mix(saucer.turn(), std::clamp(5 * (place.x - goal.x), -5.f, 5.f), 0.2f));
    return place == goal;
}

/// Whoever is there once nobody holds the saucer any more.
void SceneManagerSpaceAlien::fetchBelow() {
    constexpr float wide = 1.4f;
    isOnItsWay = false;
    currentSaucer->object().setTurn(0);
    for (auto& alien : findAll<Alien>())
        if (alien->isWaiting && std::abs(alien->position().x - course) < wide) return grab(*alien);
}

Routine SceneManagerSpaceAlien::miss(Vec2 place) {
    auto rope = currentSaucer->rope;
    play(ropeSound);
    co_await rope->shootTo(place, 0.5f);
    play(wrong);
    co_await rope->comeBack(0.5f);
    isClicked = false;
}

/// A finger that stays pulls the hook along, with whoever hangs there and wriggles, up to the saucer.
Routine SceneManagerSpaceAlien::carry(Ref<Alien> alien) {
    constexpr float patience = 4, there = 2, large = 1.25f, wriggling = 12, pace = 11;
    constexpr Vec2 aboveFinger{0, 2}, tall{0, 2.2f};
    auto rope = currentSaucer->rope;
    if (isFingerAtWork()) scaleTo(alien, large, 0.3f).ease(Ease::backOut);
    for (float held = 0; isFingerAtWork() && held < patience; held += frameSeconds()) {
        Vec2 finger = pointer().position();
        if (distance(finger, currentSaucer->position()) < there) co_return;
        rope->holdAt(finger + aboveFinger);
        float turn = wriggling * std::sin(pace * held);
        alien->object().setTurn(turn);
        alien->object().setPosition(finger + aboveFinger - turned(tall * alien->object().scale().y, turn));
        co_await nextFrame();
    }
}

Routine SceneManagerSpaceAlien::fetch(Ref<Alien> alien) {
    auto rope = currentSaucer->rope;
    int seat = countAlien++;
    alien->beHooked();
    if (countAlien < seats) wishAnew();
    callWanted(alien->hole);
    play(ropeSound);
    constexpr Vec2 head{0, 1.9f};
    co_await rope->shootTo(alien->position() + head, 0.5f);
    // All of it comes out of the hole and up to the saucer.
    if (auto lift = alien->object().child("Lift")) lift->hide();
    alien->object().setParent(rope->hook());
    shiftOrder(alien, 300);
    if (spaceshipCount + 1 < saucers) {
        auto carrying = carry(alien);
        co_await carrying;
    }
    scaleTo(alien, 0.6f, 0.6f);
    co_await rope->comeBack(0.5f);
    auto place = currentSaucer->alienPosInUfo.at(seat);
    alien->object().setParent(place);
    jump(alien, place->position(), 0.8f, 1, 0.5f);
    turnTo(alien, 0, 0.3f);
    co_await scaleTo(alien, 0.56f, 0.5f);
    auto light = currentSaucer->ufoLight.at(seat);
    light->picture = onOffList.at(1);
    punchScale(light, {0.5f, 0.5f}, 0.5f);
    auto shower = copyAt(objectTemplate("core/effects/shower"), place->position())->get<Particles>();
    shower->pictures = {hats.at(seat % hats.size())};
    shower->size = {0.7f, 1};
    play(correct);
    alien->get<Animator>()->play("nose on the glass");
    nextOut(alien->hole);
    if (countAlien < seats) {
        isClicked = false;
    } else {
        isGameReset = false;
        run(resetUfo());
    }
}

// ---- It is full

Routine SceneManagerSpaceAlien::resetUfo() {
    auto saucer = &currentSaucer->object();
    currentSaucer->thoughtBubble->hide();
    for (auto& friendly : saucer->allBelow<Alien>()) friendly->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/confetti"), saucer->position() + Vec2{0, 3});
    play(ufoGone);
    for (auto& alien : findAll<Alien>())
        if (!alien->isCorrect) alien->sink();
    co_await seconds(0.5f);
    currentSaucer->rope->hide();
    auto place = ufoEndPos.at(spaceshipCount);
    countAlien = 0;
    bool isLast = ++spaceshipCount == saucers;
    run(isLast ? callGiant() : alienAdd());  // the next one comes while this one leaves
    journey->getOn(static_cast<float>(spaceshipCount) / saucers);
    turnTo(saucer, 12, 0.4f);
    co_await moveBy(saucer, {-9, 9}, 0.9f).ease(Ease::quadIn);
    saucer->setTurn(0);
    saucer->setParent(place);
    saucer->setPosition(place->position());
    saucer->setLocalScale(1);
    scaleTo(earth, earth->localScale() * 1.2f, 1);  // so they come closer to where they are going
}

/// No saucer is large enough for the last one. It is shy, and comes out a little further with each touch.
Routine SceneManagerSpaceAlien::callGiant() {
    constexpr int calls = 4;
    constexpr float patience = 2.5f, further = 0.8f;
    auto animator = giant->get<Animator>();
    giant->show();
    play(ufoSound);
    co_await moveBy(giant, {0, 2.6f}, 0.8f).ease(Ease::backOut);
    isGiantShy = true;
    help->hurry();
    for (int i = 0; i < calls; i++) {
        co_await nextTouch(patience);
        animator->play("giggle");
        play(laugh, {.overlaps = true});
        punch(cameraMove, {0, 0.25f}, 0.4f);
        copyAt(objectTemplate("core/effects/right_move"), giant->position() + Vec2{0, 5});
        co_await moveBy(giant, {0, further}, 0.3f).ease(Ease::backOut);
    }
    isGiantShy = false;
    animator->play("happy");
    play(correct);
    co_await seconds(0.6f);
    run(ufoDestroy());
    constexpr int beforeMoon = 20;
    shiftOrder(giant, beforeMoon);
    co_await moveBy(giant, {0, 13}, 1.2f).ease(Ease::quadIn);
    shiftOrder(giant, -beforeMoon);
    scaleTo(giant, 1.65f, 0.4f);
    co_await until([this] { return landing->isShown(); });
    co_await seconds(0.8f);
    co_await jump(giant, landing->position() + Vec2{0, earthRadius.y + 1.2f}, 2, 1, 0.7f);
    punch(cameraMove, {0, 0.4f}, 0.5f);
    animator->play("dance");
}

/// All saucers fly to Earth, and everybody hops out and dances there in two rows.
Routine SceneManagerSpaceAlien::ufoDestroy() {
    constexpr float apart = 1.5f, lower = 1.5f;
    move(cameraMove, {0, 15}, 1.4f).ease(Ease::sineInOut);
    co_await seconds(0.5f);
    landing->show();
    co_await moveBy(landing, {0, 9}, 0.7f).ease(Ease::sineOut);
    std::vector<Ref<Alien>> travellers;
    for (int seat = 0; seat < seats; seat++)
        for (auto& place : ufoEndPos) travellers.push_back(place->allBelow<Alien>().at(seat));
    float x = -apart / 2 * static_cast<float>(travellers.size() - 1) / 2;
    for (size_t i = 0; i < travellers.size(); i++) {
        auto& alien = travellers[i];
        alien->object().setParent(nullptr);
        bool isInFront = i % 2 == 1;
        float ground = earthRadius.y * std::sqrt(1 - x * x / (earthRadius.x * earthRadius.x));
        if (isInFront) {
            ground -= lower;
            shiftOrder(alien, 100);
        }
        jump(alien, landing->position() + Vec2{x, ground}, 1.2f, 1, 0.6f).then([alien] {
            alien->get<Animator>()->play("dance");
        });
        scaleTo(alien, 0.82f, 0.5f);
        playApart(laugh, 0.3f);
        x += apart / 2;
        co_await seconds(0.09f);
    }
    play(correct);
    for (auto& place : ufoEndPos) moveBy(place, {0, 9}, 1).ease(Ease::quadIn);
    co_await seconds(1);
    copyAt(objectTemplate("core/effects/confetti"), cameraMove->position() + Vec2{0, 5.4f});
    co_await seconds(1);
    gameOver();
}

HelpingHand::Move SceneManagerSpaceAlien::nextMove() {
    if (isGiantShy) return {giant, nullptr};
    if (!isGameReset || isClicked) return {};
    for (auto& alien : findAll<Alien>())
        if (alien->kind == selectAlien && alien->isWaiting)
            return {&alien->object(), spaceshipCount == 1 ? Ref<Object>(currentSaucer) : Ref<Object>()};
    return {};
}

}  // namespace space_alien_catch
