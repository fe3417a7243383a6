#include "games/mazes/space_path/space_path.h"

#include "core/analytics/firebase_manager.h"
#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace space_path {

namespace {

constexpr int behindAll = -1000;                      ///< in the draw list
constexpr float farthest = 4.8f, besideEarth = 4.2f;  ///< from the middle, and what lies beyond it on a long phone
constexpr float mostStretched = 1.4f;

}  // namespace

// ---- The astronaut

void PlayerOnTap::started() {
    playerStartPose = position();
    playerDefaultScale = object().localScale();
    playerCollider = get<Collider>();
    PathDrow::instance->player = this;
}

void PlayerOnTap::pressed() {
    auto& space = *PathDrow::instance;
    if (GameManager::instance->disableClickOnScreen || !space.canTapOnPlayer) return;
    isDown = true;
    space.hideHint();
    space.CreatLine();
}

void PlayerOnTap::dragged() {
    if (isDown && !GameManager::instance->disableClickOnScreen) PathDrow::instance->ContinueCreateLine(0.1f);
}

void PlayerOnTap::released() {
    if (!std::exchange(isDown, false) || !PathDrow::instance) return;
    if (isTouchLost() || GameManager::instance->disableClickOnScreen) return PathDrow::instance->removeLine();
    PathDrow::instance->MovePlayer();
}

void PlayerOnTap::contactBegan(Collider& other) {
    auto& space = *PathDrow::instance;
    auto isCalled = [&](std::string_view kind) { return other.name().find(kind) != std::string::npos; };
    if (other.isTrigger) {
        if (isCalled("star")) collect(&other.object());
        return;
    }
    if (space.canTapOnPlayer || other.object().wholeGroup() == "UI") return;
    space.endFlight();
    motion::stopAll(this);
    other.get<Animator>()->play("tap");
    if (isCalled("black-hole")) {
        blackHole = &other.object();
        run(OnBlackHoleCollide());
    } else if (isCalled("earth"))
        landOn(&other.object());
    else
        bumpInto(other);
}

void PlayerOnTap::collect(Ref<Object> star) {
    auto& space = *PathDrow::instance;
    space.play(PathDrow::starTouched);
    copyAt(space.trail, star->position(), star);
    star->get<Collider>()->setOn(false);
    space.starCollectCounter++;
    move(star, space.starPos->position(), 0.5f).then([this, star] {
        PathDrow::instance->starText->text = GameManager::instance->GetLocalisedNmber(++counter);
        punchScale(PathDrow::instance->starPos, {0.3f, 0.3f}, 0.4f);
        star->destroy();
    });
}

/// In it goes, turning, and out again where it came from.
Routine PlayerOnTap::OnBlackHoleCollide() {
    PathDrow::instance->play(PathDrow::blackHoleHit);
    pilot->play("scared");
    playerCollider->setOn(false);
    co_await move(this, blackHole->position(), 0.2f).ease(Ease::linear);
    scaleTo(this, 0, 1);
    co_await turnBy(this, 1080, 1);
    setPosition(playerStartPose);
    object().setTurn(0);
    scaleTo(this, playerDefaultScale, 1);
    co_await turnBy(this, 1080, 1);
    playerCollider->setOn(true);
    PathDrow::instance->canTapOnPlayer = true;
}

void PlayerOnTap::landOn(Ref<Object> earth) {
    auto& space = *PathDrow::instance;
    space.play(PathDrow::earthReached);
    Drag::onAccepted(this);
    space.starPos->hide();
    playerCollider->setOn(false);  // no meteor can hit it any more
    scaleTo(this, object().localScale() / 3, 1).ease(Ease::linear);
    move(this, earth->position(), 1).ease(Ease::linear);
    space.after(1, &PathDrow::OnCompleteARound);
}

/// It bounces off a little, so that the next flight can bump into the same thing.
void PlayerOnTap::bumpInto(const Collider& obstacle) {
    PathDrow::instance->play(PathDrow::obstacleHit);
    Drag::onRefused(this);
    pilot->play("hit");
    spin();
    moveBy(this, (position() - obstacle.position()).direction() * 0.5f, 0.2f);
    Ref<Object> camera = &mainCamera()->object();
    motion::finishAll(camera);
    punch(camera, {0.5f, 0.5f}, 0.5f).then([] { PathDrow::instance->canTapOnPlayer = true; });
}

// ---- The flight

void PathDrow::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

int& PathDrow::savedLevel() { return GameManager::instance->gameData.currentLevelIndex; }
int& PathDrow::levelsPlayed() { return GameManager::instance->mazesSpacePlayCount; }

void PathDrow::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    FirebaseManager::instance->LogEventSceneName();
    chooseLevel(levels.size());
    sky = copy(skies.at(levelId % skies.size()));
    shiftOrder(sky, behindAll);
    levelInstantiated = copy(levels[levelId]);
    useWidth();
    GameManager::instance->disableClickOnScreen = false;
    GetSceneNumber();
    if (levelId == 0) showHint(player, levelInstantiated->child(0));
}

/// On a long phone the way is longer.
void PathDrow::useWidth() {
    float stretch = std::clamp((mainCamera()->view().size().x / 2 - besideEarth) / farthest, 1.f, mostStretched);
    auto place = [stretch](Ref<Object> thing) { thing->setLocalPosition(thing->localPosition() * Vec2{stretch, 1}); };
    place(levelInstantiated->child(0));
    for (Object* thing : levelInstantiated->child(1)->children()) place(thing);
    place(player);
    player->playerStartPose = player->position();
}

void PathDrow::MovePlayer() {
    bool isMereTap = lineRenderer->length() < 0.5f;
    if (isMereTap && starCollectCounter == 0) hand->showWay(player, levelInstantiated->child(1)->child(0));
    canTapOnPlayer = false;
    motion::stopAll(player);
    player->spin();
    player->pilot->play("fly");
    play(flying, {.loops = true});
    walk(player).then([this] {
        endFlight();
        canTapOnPlayer = true;
    });
}

void PathDrow::endFlight() {
    player->pilot->play("idle");
    hush(audioClips.at(flying));
    removeLine();
}

// ---- The end of a level

/// The earth comes close, and its people come to who has landed.
void PathDrow::OnCompleteARound() {
    constexpr float approach = 0.7f;
    auto earth = levelInstantiated->child(0);
    Vec2 place = gameEndCanvas->position();
    landings.at(levelId % landings.size())->show();
    gameEndCanvas->show();
    gameEndCanvas->setPosition(earth->position());
    gameEndCanvas->setLocalScale(0.1f);
    move(gameEndCanvas, place, approach);
    scaleTo(gameEndCanvas, 1, approach);
    after(approach, [] { JoinsIn::call(); });
    run(ScoreUpdate());
    levelInstantiated->hide();
    sky->child("People")->hide();
    player->object().hide();
}

Routine PathDrow::ScoreUpdate() {
    for (int i = 1; i <= starCollectCounter; i++) {
        co_await seconds(0.2f);
        scoreText->text = GameManager::instance->GetLocalisedNmber(i);
        auto star = scoreStars->child(i - 1);
        star->setLocalPosition(turned({0, 3.4f}, ((starCollectCounter + 1) / 2.0f - i) * 28));
        star->show();
    }
    co_await seconds(2.5f);
    goOn(audioClips.at(buttonsSlide));
}

}  // namespace space_path
