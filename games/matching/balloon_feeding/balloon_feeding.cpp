#include "games/matching/balloon_feeding/balloon_feeding.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/log.h"

namespace balloon_feeding {

constexpr float balloonPlace = -2.09f, landed = -1.3f;
constexpr float cloudPlace = 5.6f, cloudGone = 16.41f;
/// As seen from the middle of their cloud, for one to four: like the eyes of a die.
const std::vector<Vec2> foodPlaces[] = {{{0, -0.8f}},
                                        {{-0.78f, -0.8f}, {0.78f, -0.8f}},
                                        {{0, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}},
                                        {{-0.75f, -0.02f}, {0.75f, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}}};
constexpr float shown = 1, hidden = 0.1f;  ///< scales of a star
constexpr float skyStep = 20;
constexpr int mostStars = 4;
constexpr float betweenTreats = 0.52f;
constexpr int inBasket = 55;  ///< in the draw list, between the friend and the basket's front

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
    gather(to);
    if (++counter < 2) return;
    counter = 0;
    if (++roundCount == round)
        run(endGame());
    else
        resetGame();
}

/// One is left over for the picnic.
void BalloonFeedingGame::gather(Ref<HotAirBalloon> balloon) {
    Vec2 place{(static_cast<float>(balloon->gathered.size()) - 1.5f) * betweenTreats, -0.2f};
    auto treat = copyAt(thoughtFoodTemplate, balloon->object().world()(place), balloon);
    treat->get<Sprite>()->picture = thoughtFoodPictures[food[roundCount]];
    shiftOrder(treat, inBasket - treat->get<Sprite>()->order);
    treat->setLocalScale(0.2f);
    scaleTo(treat, 0.85f, 0.3f).ease(Ease::backOut);
    balloon->gathered.push_back(treat);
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

void BalloonFeedingGame::hopTo(Ref<Object> one, Vec2 place, float size) {
    one->setParent(planet);
    moveToLayer(one, Layer("Character"));
    shiftOrder(one, 85 - one->getBelow<Figure>()->order);
    jump(one, place, 1.2f, 1, 0.8f);
    scaleTo(one, size, 0.8f);
}

Routine BalloonFeedingGame::endGame() {
    isBobbing = false;
    run(starActivateDeactivate(false, 0, hidden));
    co_await seconds(1);
    play(appearSound);
    for (int i = 0; i < 2; i++) {
        auto whole = balloons[i]->object().parent();
        bobbing[i].stop();
        motion::stopAll(whole);
        move(whole, {i == 0 ? -4.9f : 4.9f, landed}, 2.2f);
        balloons[i]->get<Box>()->setOn(false);
    }
    co_await move(planet, {0, 0}, 2.2f);
    play(helloSound);
    hopTo(balloons[0]->player, {-2.7f, -3.7f}, 1.25f);
    hopTo(balloons[1]->player, {2.7f, -3.7f}, 1.25f);
    hopTo(alien, {0, -2.75f}, 1.25f);
    co_await seconds(0.8f);
    int laid = 0;
    for (auto& balloon : balloons)
        for (auto& treat : balloon->gathered) {
            treat->setParent(planet);
            shiftOrder(treat, 200);
            Vec2 place{(static_cast<float>(laid % round) - 1.5f) * 0.85f, laid < round ? 0.5f : -0.05f};
            scaleTo(treat, 1.1f, 0.5f);
            jump(treat, blanket->position() + place, 2, 1, 0.5f);
            play(balloonPopSound, {.overlaps = true});
            laid++;
            co_await seconds(0.12f);
        }
    play(yaySound);
    for (auto& one : planet->allBelow<Figure>())
        one->get<Animator>()->play(one->get<Animator>()->knows("dance") ? "dance" : "happy");
    co_await seconds(3);
    play(byeByeSound);
    endCircle->setPosition(alien->position() + Vec2{0, 1.6f});
    gameOver();
}

}  // namespace balloon_feeding
