#include "games/matching/balloon_feeding/balloon_feeding.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/log.h"

namespace balloon_feeding {

constexpr float balloonPlace = -2.4f, balloonGone = 13.4f;
constexpr float cloudPlace = 5.6f, cloudGone = 16.41f;
/// As seen from the middle of their cloud, for one to four: like the eyes of a die.
const std::vector<Vec2> foodPlaces[] = {{{0, -0.8f}},
                                        {{-0.78f, -0.8f}, {0.78f, -0.8f}},
                                        {{0, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}},
                                        {{-0.75f, -0.02f}, {0.75f, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}}};
constexpr float shown = 1, hidden = 0.1f;  ///< scales of a star
constexpr float skyStep = 20;
constexpr int mostStars = 4;

// ---- Balloons and food

void HotAirBalloon::act(const std::string& state) { player->child(0)->get<Animator>()->play(state); }

bool FoodGroup::fits(const HotAirBalloon& balloon) const {
    return static_cast<int>(object().children().size()) == balloon.starsLit;
}

void FoodGroup::arrive() {
    homePlace = position();
    setCollider(true);
}

void FoodGroup::released() {
    if (isLetGo() && (drop = firstBelow<HotAirBalloon>())) {
        if (fits(*drop)) {
            accept();
            Ref<Object> cloud = object().parent();
            object().setParent(cloud->parent());
            scaleTo(cloud, 0, 0.4f).ease(Ease::backIn);
            BalloonFeedingGame::instance->hideHint();
            run(feed());
        } else
            log("wrong drop");
    }
    Drag::released();
}

/// One after another ends in the friend's mouth.
Routine FoodGroup::feed() {
    auto eater = drop->player->child(0)->get<Figure>();
    std::vector<Ref<Object>> foods(object().children().begin(), object().children().end());
    for (auto& food : foods) {
        scaleTo(food, food->localScale() * 0.4f, 0.25f);
        co_await jump(food, eater->point("mouth"), 0.6f, 1, 0.25f);
        drop->act("eat");
        play(BalloonFeedingGame::instance->biteSound, {.overlaps = true});
        food->hide();
        co_await seconds(0.2f);
    }
    BalloonFeedingGame::instance->delivered(drop);
    destroy();
    drop->dropComplete();
}

// ---- The game

void BalloonFeedingGame::started() {
    beginGame();
    food = draw(static_cast<int>(thoughtFoodPictures.size()), round);
    howManyStarsToActivate();
    playerInstantiate();
    run(raiseBalloons());
}

void BalloonFeedingGame::howManyStarsToActivate() {
    auto drawn = draw(mostStars, 2);
    for (int i = 0; i < 2; i++) noOfStar[i] = drawn[i] + 1;
}

void BalloonFeedingGame::playerInstantiate() {
    auto playerNo = draw(static_cast<int>(players.size()), 2);
    for (int i = 0; i < 2; i++) {
        auto player = copyAt(players.at(playerNo[i]), balloons[i]->object().world()({0, -1}), balloons[i]);
        player->setLocalScale(player->localScale() / 2);
        shiftOrder(player, 50);
        balloons[i]->player = player;
    }
}

Routine BalloonFeedingGame::raiseBalloons() {
    play(appearSound);
    Tween rising;
    for (auto& balloon : balloons) {
        auto whole = balloon->object().parent();
        rising = move(whole, {whole->position().x, balloonPlace}, 1.5f);
    }
    co_await rising;
    for (auto& balloon : balloons) balloon->get<Box>()->setOn(true);
    bob();
    play(helloSound);
    run(starActivateDeactivate(true, 0.15f, shown));
}

void BalloonFeedingGame::bob() {
    isBobbing = true;
    for (int i = 0; i < 2; i++)
        if (!bobbing[i].isRunning()) bobbing[i] = run(balloonAnimationWork(i, i == 0 ? 0.3f : -0.3f, 1));
}

Routine BalloonFeedingGame::balloonAnimationWork(int balloonNumber, float yPos, float time) {
    auto balloon = balloons[balloonNumber]->object().parent();
    while (isBobbing) {
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
        co_await moveBy(balloon, {0, -2 * yPos}, 2 * time).ease(Ease::linear);
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
    }
}

Routine BalloonFeedingGame::starActivateDeactivate(bool status, float time, float scale) {
    if (std::exchange(playHiSound, false)) co_await seconds(0.2f);
    for (int i = 0; i < 2; i++) {
        for (int j = 0; j < noOfStar[i]; j++) {
            auto star = stars[i]->child(j);
            star->setShown(status);
            play(balloonPopSound);
            scaleTo(star, scale, time).ease(Ease::linear);
            co_await seconds(time);
        }
        balloons[i]->starsLit = noOfStar[i];
    }
    if (status) run(bringClouds());
}

/// They come with their food.
Routine BalloonFeedingGame::bringClouds() {
    auto order = draw(2, 2);
    for (int i = 0; i < 2; i++) {
        auto cloud = clouds[i];
        cloud->setLocalScale(1);
        cloud->setLocalPosition({cloudGone, cloud->localPosition().y});
        auto foods = thoughtFoodParents[i] = thoughtFoodInstantiate(cloud, noOfStar[order[i]]);
        play(boingSound);
        moveLocal(cloud, {cloudPlace, cloud->localPosition().y}, 0.5f).then([foods] { foods->arrive(); });
        co_await seconds(0.3f);
    }
    co_await seconds(0.3f);
    showNextMove();
}

Ref<FoodGroup> BalloonFeedingGame::thoughtFoodInstantiate(Ref<Object> cloud, int count) {
    auto group = copyAt(thoughtFoodParent, cloud->position(), cloud);
    for (Vec2 place : foodPlaces[count - 1]) {
        auto one = copyAt(thoughtFoodTemplate, group->position() + place, group);
        one->get<Sprite>()->picture = thoughtFoodPictures[food[roundCount]];
        one->setLocalScale(one->localScale() / 2);
    }
    return group->get<FoodGroup>();
}

HelpingHand::Move BalloonFeedingGame::nextMove() {
    for (auto& foods : thoughtFoodParents)
        for (auto& balloon : balloons)
            if (foods && !foods->isDropped && foods->get<Collider>()->isWorking() && foods->fits(*balloon))
                return {foods, balloon};
    return {};
}

void BalloonFeedingGame::delivered(Ref<HotAirBalloon> to) {
    SoundManager::instance->playButtonSound(0);
    to->act("a_happy");
    play(yaySound);
    if (++counter < 2) return;
    counter = 0;
    if (++roundCount == round)
        run(endGame());
    else
        resetGame();
}

void BalloonFeedingGame::resetGame() {
    isBobbing = false;
    run(starActivateDeactivate(false, 0, hidden));
    move(bg, bg->position() - Vec2{0, skyStep}, 1.8f).after(0.4f).then([this] {
        bob();
        run(starSet());
    });
}

Routine BalloonFeedingGame::starSet() {
    co_await seconds(0.1f);
    howManyStarsToActivate();
    run(starActivateDeactivate(true, 0.12f, shown));
}

/// Both friends say goodbye and fly on.
Routine BalloonFeedingGame::endGame() {
    isBobbing = false;
    for (auto& balloon : balloons) balloon->act("a_hello");
    play(byeByeSound);
    run(starActivateDeactivate(false, 0, hidden));
    co_await seconds(1.5f);
    play(appearSound);
    for (int i = 0; i < 2; i++) {
        auto whole = balloons[i]->object().parent();
        bobbing[i].stop();
        motion::stopAll(whole);
        move(whole, {whole->position().x, balloonGone}, 4).after(1.2f).ease(Ease::quadIn);
    }
    endCircle->setPosition((balloons[0]->position() + balloons[1]->position()) / 2 + Vec2{0, 3.4f});  // where they pass
    closeCircle(1, 1);
}

}  // namespace balloon_feeding
