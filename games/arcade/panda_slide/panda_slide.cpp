#include "games/arcade/panda_slide/panda_slide.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace panda_slide {

namespace {
constexpr float pace = 1.7f;  ///< what one step of speed is, in units a second
constexpr float tilt = -20;
constexpr float small = 0.8f, large = 1.2f;

PandaSlideGame& game() { return *PandaSlideGame::instance; }
}  // namespace

// ---- The panda

void Panda::frame() {
    if (isPointerPressed()) flipCharacter();
}

void Panda::flipCharacter() {
    if (!canTap) return;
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
    if (auto thing = other.get<Encounter>(); thing && other.isOn()) thing->onCollision(*this);
}

/// It grows with the first foods after each stumble.
void Panda::increaseSize() {
    characterSize += 0.05f;
    if (characterSize >= large) return;
    setCharacterSize(characterSize);
    setSpeed(animationSpeed + 0.15f);
    game().setOrthographicSize(0.25f);
}

void Panda::decreaseSize() {
    characterSize = small;
    setCharacterSize(small);
    setSpeed(1.5f);
    game().resetOrthographicSize();
}

void Panda::setCharacterSize(float size) { scaleTo(object().child(0), size, 1); }

void Panda::setSpeed(float speed) { animationSpeed = anim->speed = track->moveSpeed = speed; }

void Panda::characterMove(float endPlace, float time) {
    moveLocal(this, {endPlace, object().localPosition().y}, time).ease(Ease::linear);
}

void Panda::pauseCharacter() {
    canTap = true;
    motion::stopAll(this);
    game().pauseGame(true);
}

void Panda::pauseGameAfterCollisionObstacle() {
    canTap = false;
    game().pauseGame(false);
}

void Panda::playGameAfterCollisionObstacle() {
    canTap = true;
    game().playGame();
}

void Panda::complete() {
    if (object().localScale().y < 0) changeSide();
    canTap = false;
    play(sleepSound);
    anim->speed = 1;
    anim->play("panda_exit");
}

// ---- The bamboo

void PassingStrip::started() {
    auto& sticks = object().children();
    stickLength = sticks.at(1)->localPosition().x - sticks.at(0)->localPosition().x;
}

void PassingStrip::frame() {
    if (stopMove) return;
    auto& sticks = object().children();
    for (auto& stick : sticks) stick->setLocalPosition(stick->localPosition() - Vec2{moveSpeed * pace * frameSeconds(), 0});
    Ref<Object> first = sticks.front();
    if (first->localPosition().x >= -stickLength) return;
    first->setLocalPosition(sticks.back()->localPosition() + Vec2{stickLength, 0});
    first->setIndex(static_cast<int>(sticks.size()) - 1);
    if (auto bamboo = first->get<PandaSlideBamboo>()) bamboo->resetBamboo();
}

void PandaSlideBamboo::started() {
    setRandomLeaf();
    firstTimeSetObstacle();
}

void PandaSlideBamboo::setRandomLeaf() {
    for (auto& leaf : bambooLeaves) leaf->setShown(randomInt(0, 2) == 0);
}

/// The panda comes on the upper side. Food below teaches to change sides, food above to come back, and the first animal to
/// keep out of its way.
void PandaSlideBamboo::firstTimeSetObstacle() {
    if (layout == first) foodSpawnFirstTime(downSpawnPlaces);
    if (layout == second) {
        foodSpawnFirstTime(upperSpawnPlaces);
        auto obstacle = spawn(obstacleTemplates.at(0), upperSpawnPlaces.back());
        obstacle->getBelow<PausePoint>()->pauseBool = true;
    }
    if (layout == random) spawnFoodAndObstacle();
}

void PandaSlideBamboo::foodSpawnFirstTime(const std::vector<Ref<Object>>& points) {
    for (int i : {0, 1}) {
        auto food = spawn(randomOf(foodTemplates), points.at(i));
        food->getBelow<PausePoint>()->pauseBool = i == 0;
    }
}

void PandaSlideBamboo::spawnFoodAndObstacle() {
    for (size_t i = 0; i < downSpawnPlaces.size(); i++) {
        bool isBelow = randomInt(0, 2) == 1, isFood = randomInt(0, 2) == 1;
        auto point = (isBelow ? downSpawnPlaces : upperSpawnPlaces).at(i);
        if (isFood) {
            spawn(randomOf(foodTemplates), point);
            obstacleSpawnTrackId = std::max(0, obstacleSpawnTrackId - 1);
        } else if (obstacleSpawnTrackId == 0) {
            spawn(obstacleTemplates.at(isBelow), point);
            obstacleSpawnTrackId = 2;
        }
    }
}

Ref<Object> PandaSlideBamboo::spawn(Ref<Object> what, Ref<Object> point) {
    return obstacles.emplace_back(copyAt(what, point->position(), point));
}

void PandaSlideBamboo::resetBamboo() {
    for (auto& one : obstacles)
        if (one) one->destroy();
    obstacles.clear();
    if (!game().isFull) spawnFoodAndObstacle();
}

// ---- What sits on it

void Sitter::started() {
    constexpr float outOfSight = 17;
    game().destroyEvent.listen(this, [this] {
        if (position().x > outOfSight)
            destroy();
        else
            destroyOut();
    });
}

void PandaSlideFood::onCollision(Panda& panda) {
    (isApple ? panda.appleCount : panda.orangeCount)++;
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    move(this, panda.mouthPlace->position(), 0.2f);
    scaleTo(this, 0, 0.2f).then([this, eater = Ref<Panda>(&panda)] {
        play(eatSound, {.overlaps = true});
        eater->anim->play("panda_munch");
        eater->increaseSize();
        hide();
    });
}

void PandaSlideFood::destroyOut() {
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    jump(this, position() + Vec2{randomInt(0, 2) ? 3.f : -3.f, -15}, 10, 1, 1.5f).then([this] { destroy(); });
}

void Animal::onCollision(Panda& panda) {
    panda.pauseGameAfterCollisionObstacle();
    panda.anim->play(pandasFace());
    play(Sound);
    panda.decreaseSize();
    after(secondsToLeave(), [stopped = Ref<Panda>(&panda)] { stopped->playGameAfterCollisionObstacle(); });
    destroyOut();
}

void Animal::destroyOut() {
    get<Collider>()->setOn(false);
    if (auto zone = object().getBelow<SurprisePoint>()) zone->destroy();
    anim->play("leave");
    leave();
    after(secondsToLeave(), [this] { hide(); });
}

void PandaSlideGreenWorm::leave() {
    shiftOrder(this, -10);
    move(this, {-22, position().y}, secondsToLeave()).ease(Ease::linear);
}

void PandaSlideSnail::leave() {
    shiftOrder(this, 2000);
    object().setParent(nullptr);
    object().setTurn(-30);
}

void SurprisePoint::onCollision(Panda&) {
    anim->play("surprised");
    destroy();
}

void PausePoint::onCollision(Panda& panda) {
    if (!pauseBool) return;
    panda.pauseCharacter();
    destroy();
}

// ---- The game

void PandaSlideGame::started() {
    enterGame();
    play(entrySound);
    after(transitTime, &PandaSlideGame::transitScene);
}

void PandaSlideGame::transitScene() {
    SoundManager::instance->playMusic(music, true);
    defaultSize = askedSize = mainCamera()->size;
    scenes.at(0)->hide();
    scenes.at(1)->show();
    mainCamera()->object().setTurn(tilt);
    panda->anim->play("panda_crawl");
    panda->characterMove(-1, 5);
    bar->show();
}

void PandaSlideGame::stopMovement(bool enable) {
    for (auto& layer : strips) layer->stopMove = enable;
}

void PandaSlideGame::playGame() {
    stopMovement(false);
    tapHand->hide();
    panda->anim->play("panda_crawl");
    if (std::exchange(isFirstFill, true)) return filling.goOn();
    filling = number(0, 1, totalTime,
                     [this](float share) {
                         fillBar->fill = share;
                         journey->getOn(share);
                     })
                  .ease(Ease::linear)
                  .then([this] { onGameEnd(); });
}

void PandaSlideGame::pauseGame(bool isHandShow) {
    stopMovement(true);
    tapHand->setShown(isHandShow);
    panda->anim->play("panda_idle");
    filling.pause();
}

void PandaSlideGame::setOrthographicSize(float step) {
    askedSize += step;
    if (askedSize < defaultSize + 2) zoomTo(askedSize, 0.5f);
}

void PandaSlideGame::resetOrthographicSize() {
    askedSize = defaultSize;
    shakeTurn(mainCamera(), 2, 0.3f).then([this] { zoomTo(defaultSize, 1); });
}

void PandaSlideGame::zoomTo(float size, float seconds) {
    zoom.stop();
    zoom = number(mainCamera()->size, size, seconds, [](float now) { mainCamera()->size = now; }).ease(Ease::linear);
}

void PandaSlideGame::onGameEnd() {
    isFull = true;
    destroyEvent();
    play(particleSound);
    leafParticle->show();
    after(5, &PandaSlideGame::afterGameComplete);
}

void PandaSlideGame::afterGameComplete() {
    pauseGame(false);
    bar->hide();
    panda->complete();
    run(popUp());
}

/// The view turns until the bamboo lies level, as a bench for everybody.
Routine PandaSlideGame::popUp() {
    zoomTo(4.6f, 1.2f);
    turnTo(mainCamera(), 0, 1.2f).ease(Ease::sineInOut);
    co_await move(mainCamera(), {0, 1.7f}, 1.2f).ease(Ease::sineInOut);
    panda->object().child(0)->hide();
    lastPopUp->show();
    JoinsIn::call();
    co_await seconds(0.8f);
    run(orangeCountText->fill(panda->orangeCount));
    co_await appleCountText->fill(panda->appleCount);
    gameOver();
}

}  // namespace panda_slide
