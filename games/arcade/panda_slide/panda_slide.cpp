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

SceneManagerPandaSlide& game() { return *SceneManagerPandaSlide::instance; }
}  // namespace

// ---- The panda

void PandaSlidePandaCharacter::frame() {
    if (isPointerPressed()) FilpCharacter();
}

void PandaSlidePandaCharacter::FilpCharacter() {
    if (!stopMove) return;
    play(tapSound, {.overlaps = true});
    changeSide();
    punchScale(anim, {-0.12f, 0.16f}, 0.35f);
    game().PlayGame();
}

void PandaSlidePandaCharacter::changeSide() {
    constexpr Vec2 flipMultipier{1, -1};
    object().setLocalScale(object().localScale() * flipMultipier);
    object().setLocalPosition(object().localPosition() * flipMultipier);
}

void PandaSlidePandaCharacter::contactBegan(Collider& other) {
    if (auto thing = other.get<IPandaSlideObstacle>(); thing && other.isOn()) thing->Oncollision(*this);
}

/// It grows with the first foods after each stumble.
void PandaSlidePandaCharacter::IncreaseSize() {
    characterSize += 0.05f;
    if (characterSize >= large) return;
    SetCharacterSize(characterSize);
    setSpeed(animationSpeed + 0.15f);
    game().SetOrthographicSize(0.25f);
}

void PandaSlidePandaCharacter::DecreaseSize() {
    characterSize = small;
    SetCharacterSize(small);
    setSpeed(1.5f);
    game().ResetOrthographicSIze();
}

void PandaSlidePandaCharacter::SetCharacterSize(float size) { scaleTo(object().child(0), size, 1); }

void PandaSlidePandaCharacter::setSpeed(float speed) {
    animationSpeed = anim->speed = pandaSlideBambooStickMovement->moveSpeed = speed;
}

void PandaSlidePandaCharacter::CharacterMove(float endPos, float time) {
    moveLocal(this, {endPos, object().localPosition().y}, time).ease(Ease::linear);
}

void PandaSlidePandaCharacter::PuaseCharcter() {
    stopMove = true;
    motion::stopAll(this);
    game().PauseGame(true);
}

void PandaSlidePandaCharacter::PuaseGameAfterCollisionObstacle() {
    stopMove = false;
    game().PauseGame(false);
}

void PandaSlidePandaCharacter::PlayGameAfterCollisionObstacle() {
    stopMove = true;
    game().PlayGame();
}

void PandaSlidePandaCharacter::Complete() {
    if (object().localScale().y < 0) changeSide();
    stopMove = false;
    play(sleepSound);
    anim->speed = 1;
    anim->play("panda_exit");
}

// ---- The bamboo

void PandaSlideBambooStickMovement::started() {
    auto& sticks = object().children();
    stickLength = sticks.at(1)->localPosition().x - sticks.at(0)->localPosition().x;
}

void PandaSlideBambooStickMovement::frame() {
    if (stopMove) return;
    auto& sticks = object().children();
    for (auto& stick : sticks) stick->setLocalPosition(stick->localPosition() - Vec2{moveSpeed * pace * frameSeconds(), 0});
    Ref<Object> first = sticks.front();
    if (first->localPosition().x >= -stickLength) return;
    first->setLocalPosition(sticks.back()->localPosition() + Vec2{stickLength, 0});
    first->setIndex(static_cast<int>(sticks.size()) - 1);
    if (auto bamboo = first->get<PandaSlideBamboo>()) bamboo->ResetBamboo();
}

void PandaSlideBamboo::started() {
    SetRandomLeaf();
    FirstTimeSetObstacle();
}

void PandaSlideBamboo::SetRandomLeaf() {
    for (auto& leaf : allBambooLeaf) leaf->setShown(randomInt(0, 2) == 0);
}

/// The panda comes on the upper side. Food below teaches to change sides, food above to come back, and the first animal to
/// keep out of its way.
void PandaSlideBamboo::FirstTimeSetObstacle() {
    if (layout == first) FoodSpwanFirsttime(allDownSpawnPos);
    if (layout == second) {
        FoodSpwanFirsttime(allUpperSpawnPos);
        auto obstacle = spawn(allObstaclePrefab.at(0), allUpperSpawnPos.back());
        obstacle->getBelow<PandaPauseElement>()->pauseBool = true;
    }
    if (layout == random) SpawnFoodAndObstacle();
}

void PandaSlideBamboo::FoodSpwanFirsttime(const std::vector<Ref<Object>>& points) {
    for (int i : {0, 1}) {
        auto food = spawn(randomOf(allFoodPrefab), points.at(i));
        food->getBelow<PandaPauseElement>()->pauseBool = i == 0;
    }
}

void PandaSlideBamboo::SpawnFoodAndObstacle() {
    for (size_t i = 0; i < allDownSpawnPos.size(); i++) {
        bool isBelow = randomInt(0, 2) == 1, isFood = randomInt(0, 2) == 1;
        auto point = (isBelow ? allDownSpawnPos : allUpperSpawnPos).at(i);
        if (isFood) {
            spawn(randomOf(allFoodPrefab), point);
            obstacleSpawn_TrackId = std::max(0, obstacleSpawn_TrackId - 1);
        } else if (obstacleSpawn_TrackId == 0) {
            spawn(allObstaclePrefab.at(isBelow), point);
            obstacleSpawn_TrackId = 2;
        }
    }
}

Ref<Object> PandaSlideBamboo::spawn(Ref<Object> what, Ref<Object> point) {
    return allObstacle.emplace_back(copyAt(what, point->position(), point));
}

void PandaSlideBamboo::ResetBamboo() {
    for (auto& one : allObstacle)
        if (one) one->destroy();
    allObstacle.clear();
    if (!game().isFull) SpawnFoodAndObstacle();
}

// ---- What sits on it

void Sitter::started() {
    constexpr float outOfSight = 17;
    game().destroyEvent.listen(this, [this] {
        if (position().x > outOfSight)
            destroy();
        else
            DestroyOut();
    });
}

void PandaSlideFood::Oncollision(PandaSlidePandaCharacter& panda) {
    (isApple ? panda.appleCount : panda.orangeCount)++;
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    move(this, panda.mouthPos->position(), 0.2f);
    scaleTo(this, 0, 0.2f).then([this, eater = Ref<PandaSlidePandaCharacter>(&panda)] {
        play(eatSound, {.overlaps = true});
        eater->anim->play("panda_munch");
        eater->IncreaseSize();
        hide();
    });
}

void PandaSlideFood::DestroyOut() {
    get<Collider>()->setOn(false);
    shiftOrder(this, 20);
    jump(this, position() + Vec2{randomInt(0, 2) ? 3.f : -3.f, -15}, 10, 1, 1.5f).then([this] { destroy(); });
}

void Animal::Oncollision(PandaSlidePandaCharacter& panda) {
    panda.PuaseGameAfterCollisionObstacle();
    panda.anim->play(pandasFace());
    play(Sound);
    panda.DecreaseSize();
    after(secondsToLeave(), [stopped = Ref<PandaSlidePandaCharacter>(&panda)] { stopped->PlayGameAfterCollisionObstacle(); });
    DestroyOut();
}

void Animal::DestroyOut() {
    get<Collider>()->setOn(false);
    if (auto zone = object().getBelow<PandaSlideSurprisedElement>()) zone->destroy();
    anim->play("leave");
    leave();
    after(secondsToLeave(), [this] { hide(); });
}

void PandaSlideGreenwhoom::leave() {
    shiftOrder(this, -10);
    move(this, {-22, position().y}, secondsToLeave()).ease(Ease::linear);
}

void PandaSlideSnail::leave() {
    shiftOrder(this, 2000);
    object().setParent(nullptr);
    object().setTurn(-30);
}

void PandaSlideSurprisedElement::Oncollision(PandaSlidePandaCharacter&) {
    anim->play("surprised");
    destroy();
}

void PandaPauseElement::Oncollision(PandaSlidePandaCharacter& panda) {
    if (!pauseBool) return;
    panda.PuaseCharcter();
    destroy();
}

// ---- The game

void SceneManagerPandaSlide::started() {
    enterGame();
    play(entrySound);
    after(transitTime, &SceneManagerPandaSlide::TransitScene);
}

void SceneManagerPandaSlide::TransitScene() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    defSize = temp = mainCamera()->size;
    allScene.at(0)->hide();
    allScene.at(1)->show();
    mainCamera()->object().setTurn(tilt);
    pandaSlidePandaCharacter->anim->play("panda_crawl");
    pandaSlidePandaCharacter->CharacterMove(-1, 5);
    bar->show();
}

void SceneManagerPandaSlide::StopMovement(bool enable) {
    for (auto& layer : pandaSlideBambooStickMovements) layer->stopMove = enable;
}

void SceneManagerPandaSlide::PlayGame() {
    StopMovement(false);
    tapHand->hide();
    pandaSlidePandaCharacter->anim->play("panda_crawl");
    if (std::exchange(isFirstFill, true)) return filling.goOn();
    filling = number(0, 1, total_time,
                     [this](float share) {
                         fillbar->fill = share;
                         journey->getOn(share);
                     })
                  .ease(Ease::linear)
                  .then([this] { OnGameEnd(); });
}

void SceneManagerPandaSlide::PauseGame(bool isHandShow) {
    StopMovement(true);
    tapHand->setShown(isHandShow);
    pandaSlidePandaCharacter->anim->play("panda_idle");
    filling.pause();
}

void SceneManagerPandaSlide::SetOrthographicSize(float step) {
    temp += step;
    if (temp < defSize + 2) zoomTo(temp, 0.5f);
}

void SceneManagerPandaSlide::ResetOrthographicSIze() {
    temp = defSize;
    shakeTurn(mainCamera(), 2, 0.3f).then([this] { zoomTo(defSize, 1); });
}

void SceneManagerPandaSlide::zoomTo(float size, float seconds) {
    zoom.stop();
    zoom = number(mainCamera()->size, size, seconds, [](float now) { mainCamera()->size = now; }).ease(Ease::linear);
}

void SceneManagerPandaSlide::OnGameEnd() {
    isFull = true;
    destroyEvent();
    play(perticleSound);
    leafParticle->show();
    after(2, &SceneManagerPandaSlide::AfterGameComplete);
}

void SceneManagerPandaSlide::AfterGameComplete() {
    PauseGame(false);
    bar->hide();
    pandaSlidePandaCharacter->Complete();
    run(popUp());
}

/// The view turns until the bamboo lies level, as a bench for everybody.
Routine SceneManagerPandaSlide::popUp() {
    zoomTo(4.6f, 1.2f);
    turnTo(mainCamera(), 0, 1.2f).ease(Ease::sineInOut);
    co_await move(mainCamera(), {0, 1.7f}, 1.2f).ease(Ease::sineInOut);
    pandaSlidePandaCharacter->object().child(0)->hide();
    lastPopUp->show();
    JoinsIn::call();
    co_await seconds(0.8f);
    run(orangeCountTxt->fill(pandaSlidePandaCharacter->orangeCount));
    co_await appleCountTxt->fill(pandaSlidePandaCharacter->appleCount);
    co_await seconds(2.5f);
    GameOver();
}

}  // namespace panda_slide
