#include "games/matching/balloon_feeding/balloon_feeding.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/log.h"

namespace balloon_feeding {

constexpr float balloonPlace = -2.09f, balloonGone = 13.4f;
constexpr float cloudPlace = 5.6f, cloudGone = 16.41f;
constexpr float foodPlaces[] = {-0.4f, 0.6f, -1.4f, 1.6f};  ///< as seen from the middle of their cloud
constexpr float foodFoot = -0.5f;                           ///< foods stand on it
constexpr float shown = 1, hidden = 0.1f;                   ///< scales of a star
constexpr float skyStep = 20;
constexpr int mostStars = 4;

// ---- Balloons and food

void DropHotAirBaloon::act(const std::string& state) { player->child(0)->get<Animator>()->play(state); }

bool DragHotAirBaloon::fits(const DropHotAirBaloon& balloon) const {
    return static_cast<int>(object().children().size()) == balloon.noOfStarActivated;
}

void DragHotAirBaloon::released() {
    if (isLetGo() && (drop = firstBelow<DropHotAirBaloon>())) {
        if (fits(*drop)) {
            accept();
            SceneManagerHotAirBaloon::instance->hideHint();
            run(feed());
        } else
            log("wrong drop");
    }
    Drag::released();
}

/// One after another ends in the friend's mouth.
Routine DragHotAirBaloon::feed() {
    auto eater = drop->player->child(0)->get<Figure>();
    std::vector<Ref<Object>> foods(object().children().begin(), object().children().end());
    for (auto& food : foods) {
        scaleTo(food, food->localScale() * 0.4f, 0.25f);
        co_await jump(food, eater->point("mouth"), 0.6f, 1, 0.25f);
        drop->act("eat");
        play(SceneManagerHotAirBaloon::instance->biteSound, {.overlaps = true});
        food->hide();
        co_await seconds(0.2f);
    }
    SceneManagerHotAirBaloon::instance->delivered(drop);
    destroy();
    drop->DropComplete();
}

// ---- The game

void SceneManagerHotAirBaloon::started() {
    beginGame();
    HowManyStarToActive();
    PlayerInstantiate();
    run(BaloonEntryRemove(balloonPlace, 0));
}

void SceneManagerHotAirBaloon::HowManyStarToActive() {
    auto drawn = draw(mostStars, 2);
    for (int i = 0; i < 2; i++) noOfStar[i] = drawn[i] + 1;
}

void SceneManagerHotAirBaloon::PlayerInstantiate() {
    auto playerNo = draw(static_cast<int>(players.size()), 2);
    for (int i = 0; i < 2; i++) {
        auto player = copyAt(players.at(playerNo[i]), baloons[i]->position() - Vec2{0, 1}, baloons[i]);
        player->setLocalScale(player->localScale() / 2);
        shiftOrder(player, 50);
        baloons[i]->player = player;
    }
}

Routine SceneManagerHotAirBaloon::BaloonEntryRemove(float pos, float time) {
    if (endGame) {
        play(byebyeSound);
        co_await seconds(0.5f);
    }
    if (time > 0) co_await seconds(time);
    play(apearSound);
    if (endGame) closeCircle(1, 1);
    Tween rising;
    for (int i = 0; i < 2; i++) {
        bobbing[i].stop();
        auto balloon = baloons[i]->object().parent();
        motion::stopAll(balloon);
        rising = move(balloon, {balloon->position().x, pos}, 3);
    }
    co_await rising;
    for (auto& balloon : baloons) balloon->get<Box>()->setOn(true);
    bob();
    play(helloSound);
    run(StarActiveDeactive(true, 0.3f, shown));
}

void SceneManagerHotAirBaloon::bob() {
    animStatus = true;
    for (int i = 0; i < 2; i++)
        if (!bobbing[i].isRunning()) bobbing[i] = run(BaloonAnimWork(i, i == 0 ? 0.3f : -0.3f, 1));
}

Routine SceneManagerHotAirBaloon::BaloonAnimWork(int baloonNumber, float yPos, float time) {
    auto balloon = baloons[baloonNumber]->object().parent();
    while (animStatus) {
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
        co_await moveBy(balloon, {0, -2 * yPos}, 2 * time).ease(Ease::linear);
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
    }
}

Routine SceneManagerHotAirBaloon::StarActiveDeactive(bool status, float time, float scale) {
    if (std::exchange(playHiiSound, false)) co_await seconds(1);
    for (int i = 0; i < 2; i++) {
        for (int j = 0; j < noOfStar[i]; j++) {
            auto star = stars[i]->child(j);
            star->setShown(status);
            play(balloonPopSound);
            scaleTo(star, scale, time).ease(Ease::linear);
            co_await seconds(time);
        }
        baloons[i]->noOfStarActivated = noOfStar[i];
    }
    if (status) run(CloudEntryRemove(cloudPlace, true, 0));
}

Routine SceneManagerHotAirBaloon::CloudEntryRemove(float pos, bool thoughtFoodInstantiate, float time) {
    if (time > 0) co_await seconds(time);
    for (auto& cloud : clouds) {
        play(boingSound);
        moveLocal(cloud, {pos, cloud->localPosition().y}, 0.7f).ease(Ease::linear);
        co_await seconds(0.6f);
    }
    if (!thoughtFoodInstantiate) co_return;
    co_await seconds(0.3f);
    run(ThoughtFoodInstantiate());
}

Routine SceneManagerHotAirBaloon::ThoughtFoodInstantiate() {
    auto order = draw(2, 2);
    food = drawOther(static_cast<int>(thoughtFoodSprite.size()), {food});
    for (int i = 0; i < 2; i++) {
        auto group = copyAt(thoughtFoodParent, clouds[i]->position(), clouds[i]);
        thoughtFoodParents[i] = group->get<DragHotAirBaloon>();
        for (int n = 0; n < noOfStar[order[i]]; n++) {
            auto one = copyAt(thoughtFoodPrefab, group->position() + Vec2{foodPlaces[n], foodFoot}, group);
            one->get<Sprite>()->picture = thoughtFoodSprite[food];
            one->setLocalScale(one->localScale() / 2);
        }
        if (i == 1) showNextMove();
        play(boingLowSound);
        co_await seconds(0.5f);
    }
}

HelpingHand::Move SceneManagerHotAirBaloon::nextMove() {
    for (auto& foods : thoughtFoodParents)
        for (auto& balloon : baloons)
            if (foods && !foods->isDropped && foods->get<Collider>()->isWorking() && foods->fits(*balloon))
                return {foods, balloon};
    return {};
}

void SceneManagerHotAirBaloon::delivered(Ref<DropHotAirBaloon> to) {
    SoundManager::instance->PlayButtonSound(0);
    to->act("a_happy");
    play(yaySound);
    if (++counter < 2) return;
    counter = 0;
    if (++roundCount == round)
        EndGame();
    else
        ResetGame();
}

void SceneManagerHotAirBaloon::ResetGame() {
    animStatus = false;
    run(CloudEntryRemove(cloudGone, false, 0));
    run(StarActiveDeactive(false, 0, hidden));
    move(bg, bg->position() - Vec2{0, skyStep}, 3).after(1).then([this] {
        bob();
        run(StarSet());
    });
}

Routine SceneManagerHotAirBaloon::StarSet() {
    co_await seconds(1);
    HowManyStarToActive();
    run(StarActiveDeactive(true, 0.2f, shown));
}

void SceneManagerHotAirBaloon::EndGame() {
    animStatus = false;
    endGame = true;
    for (auto& balloon : baloons) balloon->act("a_hello");
    run(CloudEntryRemove(cloudGone, false, 1));
    run(StarActiveDeactive(false, 0, hidden));
    run(BaloonEntryRemove(balloonGone, 2));
}

}  // namespace balloon_feeding
