#include "games/arcade/panda_slide/panda_slide.h"

#include "core/drag/joins_in.h"
#include "core/helpers/small_hands.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace panda_slide {

namespace {
constexpr float pace = 1.7f;  ///< what one step of speed is, in units a second
constexpr float tilt = -20;
constexpr float small = 0.8f, large = 1.2f;
constexpr float secondsToFill = 40;

PandaSlideGame& game() { return *PandaSlideGame::instance; }
}  // namespace

// ---- The panda

void Panda::frame() {
    if (!isTappedAnywhere() || !canTap) return;
    play(tapSound, {.overlaps = true});
    changeSide();
    punchScale(anim, {-0.12f, 0.16f}, 0.35f);
    game().playGame();
}

void Panda::changeSide() {
    constexpr Vec2 flipMultiplier{1, -1};
    object().setLocalScale(object().localScale() * flipMultiplier);
    object().setLocalPosition(object().localPosition() * flipMultiplier);
}

void Panda::contactBegan(Collider& other) {
    if (auto thing = other.get<Encounter>(); thing && other.isOn()) thing->meet(*this);
}

/// It grows with the first foods after each stumble.
void Panda::grow() {
    size += 0.05f;
    if (size >= large) return;
    scaleTo(object().child(0), size, 1);
    setSpeed(speed + 0.15f);
    game().widenView(0.25f);
}

void Panda::shrink() {
    size = small;
    scaleTo(object().child(0), small, 1);
    setSpeed(1.5f);
    game().resetView();
}

void Panda::setSpeed(float now) { speed = anim->speed = track->speed = now; }

void Panda::waitForTap() {
    canTap = true;
    motion::stopAll(this);
    game().pauseGame(true);
}

void Panda::stumble() {
    canTap = false;
    game().pauseGame(false);
}

void Panda::recover() {
    canTap = true;
    game().playGame();
}

void Panda::fallAsleep() {
    if (object().localScale().y < 0) changeSide();
    canTap = false;
    play(sleepSound);
    anim->speed = 1;
    anim->play("sleep");
}

// ---- The bamboo

void PassingStrip::started() {
    auto& sticks = object().children();
    stickLength = sticks.at(1)->localPosition().x - sticks.at(0)->localPosition().x;
}

void PassingStrip::frame() {
    if (isStill) return;
    auto& sticks = object().children();
    for (auto& stick : sticks) stick->setLocalPosition(stick->localPosition() - Vec2{speed * pace * frameSeconds(), 0});
    Ref<Object> first = sticks.front();
    if (first->localPosition().x >= -stickLength) return;
    first->setLocalPosition(sticks.back()->localPosition() + Vec2{stickLength, 0});
    first->setIndex(static_cast<int>(sticks.size()) - 1);
    if (auto bamboo = first->get<Bamboo>()) bamboo->refill();
}

/// The panda comes on the upper side. Food below teaches to change sides, food above to come back, and the first animal to
/// keep out of its way.
void Bamboo::started() {
    for (auto& leaf : leaves) leaf->setShown(randomInt(0, 2) == 0);
    if (layout == first) teach(lowerPlaces);
    if (layout == second) {
        teach(upperPlaces);
        spawn(animals.at(0), upperPlaces.back())->getBelow<PausePoint>()->isWaiting = true;
    }
    if (layout == random) fill();
}

/// The panda stops for the first food if it comes on the other side: a child that has changed already needs no hand.
void Bamboo::teach(const std::vector<Ref<Object>>& points) {
    for (int i : {0, 1}) {
        auto& point = points.at(i);
        auto stop = spawn(randomOf(foods), point)->getBelow<PausePoint>();
        stop->isWaiting = i == 0;
        stop->object().setLocalPosition({0, -2 * point->localPosition().y});
    }
}

void Bamboo::fill() {
    for (size_t i = 0; i < lowerPlaces.size(); i++) {
        bool isBelow = randomInt(0, 2) == 1, isFood = randomInt(0, 2) == 1;
        auto point = (isBelow ? lowerPlaces : upperPlaces).at(i);
        if (isFood) {
            spawn(randomOf(foods), point);
            foodBeforeAnimal = std::max(0, foodBeforeAnimal - 1);
        } else if (foodBeforeAnimal == 0) {
            spawn(animals.at(isBelow), point);
            foodBeforeAnimal = 2;
        }
    }
}

Ref<Object> Bamboo::spawn(Ref<Object> what, Ref<Object> point) {
    return sitters.emplace_back(copyAt(what, point->position(), point));
}

void Bamboo::refill() {
    for (auto& one : sitters)
        if (one) one->destroy();
    sitters.clear();
    if (!game().isFull) fill();
}

// ---- What sits on it

void Sitter::started() {
    constexpr float outOfSight = 17;
    game().onFull.listen(this, [this] {
        if (position().x > outOfSight)
            destroy();
        else
            fallOff();
    });
}

void Food::meet(Panda& panda) {
    (isApple ? panda.appleCount : panda.orangeCount)++;
    get<Collider>()->setOn(false);
    if (auto stop = object().getBelow<PausePoint>()) stop->destroy();
    shiftOrder(this, 20);
    move(this, panda.mouth->position(), 0.2f);
    scaleTo(this, 0, 0.2f).then([this, eater = Ref<Panda>(&panda)] {
        play(eatSound, {.overlaps = true});
        if (!eater->track->isStill) eater->anim->play("munch");  // else it is startled by the animal behind the food
        eater->grow();
        hide();
    });
}

void Food::fallOff() {
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    jump(this, position() + Vec2{randomInt(0, 2) ? 3.f : -3.f, -15}, 10, 1, 1.5f).then([this] { destroy(); });
}

void Animal::meet(Panda& panda) {
    panda.stumble();
    panda.anim->play(pandasFace());
    play(sound);
    panda.shrink();
    after(secondsToLeave(), [stopped = Ref<Panda>(&panda)] { stopped->recover(); });
    fallOff();
}

void Animal::fallOff() {
    get<Collider>()->setOn(false);
    if (auto zone = object().getBelow<SurprisePoint>()) zone->destroy();
    anim->play("leave");
    leave();
    after(secondsToLeave(), [this] { hide(); });
}

void Caterpillar::leave() {
    shiftOrder(this, -10);
    move(this, {-22, position().y}, secondsToLeave()).ease(Ease::linear);
}

void Snail::leave() {
    shiftOrder(this, 2000);
    object().setParent(nullptr);
    object().setTurn(-30);
}

void SurprisePoint::meet(Panda&) {
    anim->play("surprised");
    destroy();
}

void PausePoint::meet(Panda& panda) {
    if (!isWaiting) return;
    panda.waitForTap();
    destroy();
}

// ---- The game

void PandaSlideGame::started() {
    beginGame();
    play(entrySound);
    after(2, &PandaSlideGame::beginSlide);
}

void PandaSlideGame::beginSlide() {
    SoundManager::instance->playMusic(slideMusic, true);
    defaultSize = askedSize = mainCamera()->size;
    scenes.at(0)->hide();
    scenes.at(1)->show();
    float edge = mainCamera()->view().min.x;  // where the panda comes into view at once
    mainCamera()->object().setTurn(tilt);
    panda->anim->play("climb");
    Vec2 place = panda->object().localPosition();
    panda->object().setLocalPosition({std::max(place.x, edge), place.y});
    moveLocal(panda, {-1, place.y}, 5).ease(Ease::linear);
    bar->show();
    filling = number(0, 1, secondsToFill,
                     [this](float share) {
                         fillBar->fill = share;
                         journey->getOn(share);
                     })
                  .ease(Ease::linear)
                  .then([this] { run(finish()); });
    filling.pause();
}

void PandaSlideGame::setStill(bool areStill) {
    for (auto& layer : strips) layer->isStill = areStill;
}

void PandaSlideGame::playGame() {
    setStill(false);
    tapHand->hide();
    panda->anim->play("climb");
    filling.goOn();
}

void PandaSlideGame::pauseGame(bool showsHand) {
    setStill(true);
    tapHand->setShown(showsHand);
    panda->anim->play("idle");
    filling.pause();
}

void PandaSlideGame::widenView(float step) {
    askedSize += step;
    if (askedSize < defaultSize + 2) zoomTo(askedSize, 0.5f);
}

void PandaSlideGame::resetView() {
    askedSize = defaultSize;
    shakeTurn(mainCamera(), 2, 0.3f).then([this] { zoomTo(defaultSize, 1); });
}

void PandaSlideGame::zoomTo(float size, float seconds) {
    zoom.stop();
    zoom = ::zoomTo(mainCamera(), size, seconds).ease(Ease::linear);
}

/// It has eaten enough and takes a nap. The view turns until the bamboo lies level, as a bench for everybody.
Routine PandaSlideGame::finish() {
    isFull = true;
    onFull();
    play(leavesSound);
    fallingLeaves->show();
    co_await seconds(5);
    pauseGame(false);
    bar->hide();
    panda->fallAsleep();
    zoomTo(4.6f, 1.2f);
    turnTo(mainCamera(), 0, 1.2f).ease(Ease::sineInOut);
    move(mainCamera(), {0, 1.7f}, 1.2f).ease(Ease::sineInOut);
    co_await seconds(6);
    panda->object().child(0)->hide();
    endPanel->show();
    JoinsIn::call();
    co_await seconds(0.8f);
    constexpr float interval = 0.1f;
    run(oranges->fill(panda->orangeCount, interval));
    run(apples->fill(panda->appleCount, interval));
    gameOver(seconds(interval * static_cast<float>(std::max(panda->orangeCount, panda->appleCount))));
}

}  // namespace panda_slide
