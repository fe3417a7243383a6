#include "games/matching/balloon_feeding/balloon_feeding.h"

#include "core/game_frame/meal.h"
#include "core/helpers/draw.h"
#include "core/mouths/takes_after.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/palette.h"
#include "engine/touch.h"

namespace balloon_feeding {

constexpr float balloonPlace = -2.85f, landed = -1.3f;
constexpr float cloudPlaces[] = {-1.85f, 1.85f}, cloudGone = 9;  ///< between the balloons, and above the view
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

void HotAirBalloon::rise(int bites, int ofAll) {
    constexpr float full = 1;
    moveLocal(this, {0, full * static_cast<float>(bites) / static_cast<float>(ofAll)}, 0.5f).ease(Ease::backOut);
    punchScale(object().child("Front"), {0.07f, 0.07f}, 0.4f);
    auto star = stars->child(bites - 1);
    star->get<Sprite>()->colour = colour("sun");
    punchScale(star, {0.5f, 0.5f}, 0.5f);
}

/// Whatever its friend has eaten most of, it looks like it.
void HotAirBalloon::ripen(const Picture& food) {
    auto front = object().child("Front");
    ripe->get<Sprite>()->picture = food;
    ripe->show();
    ripe->setLocalScale(0.3f);
    scaleTo(ripe, 1, 0.5f).ease(Ease::backOut);
    front->hide();
    stars->hide();
    copyAt(objectTemplate("core/effects/puff"), ripe->position());
}

void HotAirBalloon::showStars(int count) {
    if (ripe->isShown()) copyAt(objectTemplate("core/effects/puff"), ripe->position());
    ripe->hide();
    object().child("Front")->show();
    stars->show();
    constexpr float apart = 0.83f, bend = 0.05f;
    for (int i = 0; i < count; i++) {
        auto star = stars->child(i);
        float aside = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        star->setLocalPosition({aside * apart, bend * aside * aside});
        star->get<Sprite>()->colour = {};
    }
}

bool FoodGroup::fits(const HotAirBalloon& balloon) const {
    return static_cast<int>(object().children().size()) == balloon.noOfStarActivated;
}

void FoodGroup::arrive() {
    defaultPosition = position();
    setCollider(true);
}

void FoodGroup::released() {
    if (isLetGo() && (drop = firstBelow<HotAirBalloon>())) {
        if (fits(*drop)) {
            accept();
            Ref<Object> cloud = object().parent();
            object().setParent(cloud->parent());
            scaleTo(cloud, 0, 0.4f).ease(Ease::backIn);
            SceneManagerBalloonFeeding::instance->hideHint();
            run(feed());
        } else
            log("wrong drop");
    }
    Drag::released();
}

/// They lie in front of the basket, above where wrists rest, and whatever the child touches is eaten and counted.
Routine FoodGroup::feed() {
    constexpr float apart = 1.2f, height = -0.75f, size = 0.9f, flying = 0.3f;
    auto& game = *SceneManagerBalloonFeeding::instance;
    std::vector<Ref<Object>> foods(object().children().begin(), object().children().end()), guests{drop->player};
    object().setParent(drop);
    auto all = static_cast<int>(foods.size());
    for (int i = 0; i < all; i++) {
        Vec2 place{(static_cast<float>(i) - static_cast<float>(all - 1) / 2) * apart, height};
        scaleTo(foods[i], foods[i]->localScale() * size, flying);
        jump(foods[i], drop->object().world()(place), 0.4f, 1, flying);
    }
    co_await seconds(flying);
    auto eating = run(drop->get<Meal>()->share(foods, guests));
    for (int bites = 0; bites < all;) {
        co_await nextFrame();
        auto eaten = static_cast<int>(std::ranges::count_if(foods, [](auto& food) { return !food->isShown(); }));
        while (bites < eaten) {
            play(game.numbers.at(bites++));
            drop->player->child(0)->get<TakesAfter>()->taste(game.foodOfRound());
            drop->rise(bites, all);
        }
    }
    co_await eating;
    drop->ripen(game.ripeFood.at(game.foodOfRound()));
    play(game.balloonPopSound, {.overlaps = true});
    drop->dropComplete();
    game.delivered(drop);
    destroy();
}

// ---- The game

void SceneManagerBalloonFeeding::started() {
    beginGame();
    food = draw(static_cast<int>(thoughtFoodSprite.size()), round);
    howManyStarsToActivate();
    playerInstantiate();
    run(raiseBalloons());
}

void SceneManagerBalloonFeeding::howManyStarsToActivate() {
    auto drawn = draw(mostStars, 2);
    for (int i = 0; i < 2; i++) noOfStar[i] = drawn[i] + 1;
}

void SceneManagerBalloonFeeding::playerInstantiate() {
    auto playerNo = draw(static_cast<int>(players.size()), 2);
    for (int i = 0; i < 2; i++) {
        auto player = copyAt(players.at(playerNo[i]), balloons[i]->object().world()({0, -1}), balloons[i]);
        player->setLocalScale(player->localScale() / 2);
        shiftOrder(player, 50);
        balloons[i]->player = player;
        balloons[i]->stars = stars[i];
    }
}

Routine SceneManagerBalloonFeeding::raiseBalloons() {
    play(appearSound);
    Tween rising;
    for (auto& balloon : balloons) {
        auto whole = balloon->object().parent();
        rising = move(whole, {whole->position().x, balloonPlace}, 1);
    }
    co_await rising;
    for (auto& balloon : balloons) balloon->get<Box>()->setOn(true);
    bob();
    play(helloSound);
    run(starActivateDeactivate(true, 0.15f, shown));
}

void SceneManagerBalloonFeeding::bob() {
    isBobbing = true;
    for (int i = 0; i < 2; i++)
        if (!bobbing[i].isRunning()) bobbing[i] = run(balloonAnimationWork(i, i == 0 ? 0.3f : -0.3f, 1));
}

Routine SceneManagerBalloonFeeding::balloonAnimationWork(int balloonNumber, float yPos, float time) {
    auto balloon = balloons[balloonNumber]->object().parent();
    while (isBobbing) {
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
        co_await moveBy(balloon, {0, -2 * yPos}, 2 * time).ease(Ease::linear);
        co_await moveBy(balloon, {0, yPos}, time).ease(Ease::linear);
    }
}

Routine SceneManagerBalloonFeeding::starActivateDeactivate(bool status, float time, float scale) {
    for (int i = 0; i < 2; i++) balloons[i]->noOfStarActivated = noOfStar[i];
    if (status) run(bringClouds());
    for (int i = 0; i < 2; i++) {
        if (status) balloons[i]->showStars(noOfStar[i]);
        for (int j = 0; j < noOfStar[i]; j++) {
            auto star = stars[i]->child(j);
            star->setShown(status);
            play(balloonPopSound);
            scaleTo(star, scale, time).ease(Ease::linear);
            co_await seconds(time);
        }
    }
}

/// They come with their food.
Routine SceneManagerBalloonFeeding::bringClouds() {
    auto order = draw(2, 2);
    for (int i = 0; i < 2; i++) {
        auto cloud = clouds[i];
        cloud->setLocalScale(1);
        cloud->setLocalPosition({0, cloudGone});
        auto foods = thoughtFoodParents[i] = thoughtFoodInstantiate(cloud, noOfStar[order[i]]);
        play(boingSound);
        moveLocal(cloud, {0, cloudPlaces[i]}, 0.5f).then([foods] { foods->arrive(); });
        co_await seconds(0.3f);
    }
    co_await seconds(0.3f);
    showNextMove();
}

Ref<FoodGroup> SceneManagerBalloonFeeding::thoughtFoodInstantiate(Ref<Object> cloud, int count) {
    auto group = copyAt(thoughtFoodParent, cloud->position(), cloud);
    for (Vec2 place : foodPlaces[count - 1]) {
        auto one = copyAt(thoughtFoodPrefab, group->position() + place, group);
        one->get<Sprite>()->picture = thoughtFoodSprite[food[roundCount]];
        one->setLocalScale(one->localScale() / 2);
    }
    return group->get<FoodGroup>();
}

HelpingHand::Move SceneManagerBalloonFeeding::nextMove() {
    if (isClimbing) return {balloons[0], high};
    for (auto& foods : thoughtFoodParents)
        for (auto& balloon : balloons)
            if (foods && !foods->isDropped && foods->get<Collider>()->isWorking() && foods->fits(*balloon))
                return {foods, balloon};
    return {};
}

void SceneManagerBalloonFeeding::delivered(Ref<HotAirBalloon> to) {
    SoundManager::instance->playButtonSound(0);
    to->act("a_happy");
    play(yaySound);
    if (++counter < 2) return;
    counter = 0;
    gather(to);
    if (++roundCount == round)
        run(endGame());
    else
        run(climb());
}

/// One of each round is left over for the end.
void SceneManagerBalloonFeeding::gather(Ref<HotAirBalloon> balloon) {
    Vec2 place{(static_cast<float>(balloon->gathered.size()) - 1.5f) * betweenTreats, -0.2f};
    auto treat = copyAt(thoughtFoodPrefab, balloon->object().world()(place), balloon);
    treat->get<Sprite>()->picture = thoughtFoodSprite[food[roundCount]];
    shiftOrder(treat, inBasket - treat->get<Sprite>()->order);
    treat->setLocalScale(0.2f);
    scaleTo(treat, 0.85f, 0.3f).ease(Ease::backOut);
    balloon->gathered.push_back(treat);
}

/// Full and light: the child pulls them up into the next sky, with any finger anywhere. With one that only looks on they rise
/// by themselves.
Routine SceneManagerBalloonFeeding::climb() {
    constexpr float toTheMiddle[] = {1.3f, -1.3f};
    for (int i = 0; i < 2; i++) moveLocal(balloons[i], {toTheMiddle[i], 0}, 0.7f);
    takeAlong();
    run(starActivateDeactivate(false, 0, hidden));
    Vec2 below = bg->position();
    climbed = aim = 0;
    fingerHeights.clear();
    standstill.end();
    isClimbing = true;
    if (roundCount == 1) help->hurry();
    while (skyStep - climbed > 0.05f) {
        co_await nextFrame();
        bg->setPosition(below - Vec2{0, climbed});
    }
    isClimbing = false;
    bg->setPosition(below - Vec2{0, skyStep});
    for (auto& balloon : balloons) moveLocal(balloon, {0, 0}, 0.7f);
    howManyStarsToActivate();
    run(starActivateDeactivate(true, 0.12f, shown));
}

void SceneManagerBalloonFeeding::frame() {
    constexpr float patience = 2.5f, alone = 0.12f, follows = 0.1f;
    if (!isClimbing) return;
    aim += pulled();
    if (standstill.count() > patience) aim += alone;
    aim = std::min(aim, skyStep);
    climbed += (aim - climbed) * follows;
}

/// So far they are lifted in this frame.
float SceneManagerBalloonFeeding::pulled() {
    constexpr float light = 2.6f;  // for each step of the finger
    float up = 0;
    for (auto& finger : playingFingers()) {
        float height = finger.position().y;
        if (!finger.isNew && fingerHeights.contains(finger.id)) up += std::max(0.f, height - fingerHeights[finger.id]);
        fingerHeights[finger.id] = height;
    }
    return up * light;
}

/// Whom they have met in this round sits down on top of the balloons: first on the outer side, then on the inner one.
void SceneManagerBalloonFeeding::takeAlong() {
    constexpr float aside = 0.62f, top = 4.35f, size = 0.42f;
    constexpr int inFront = 62;
    if (roundCount < 2) return;
    for (size_t i = 0; i < balloons.size(); i++) {
        Ref<Object> one = met.at(2 * static_cast<size_t>(roundCount - 2) + i), balloon = balloons[i];
        float side = (i == 0) == (roundCount == 2) ? -aside : aside;
        one->setParent(balloon);
        moveToLayer(one, Layer("Character"));
        shiftOrder(one, inFront);
        scaleTo(one, size, 0.4f);
        moveLocal(one, {side, top}, 0.4f);
    }
}

void SceneManagerBalloonFeeding::hopTo(Ref<Object> one, Vec2 place, float size) {
    one->setParent(planet);
    moveToLayer(one, Layer("Character"));
    shiftOrder(one, 85 - one->getBelow<Figure>()->order);
    jump(one, place, 1.2f, 1, 0.8f);
    scaleTo(one, size, 0.8f);
}

/// One more who is hungry, and as large as the sky. What he says afterwards lifts everybody off the ground.
Routine SceneManagerBalloonFeeding::feedGiant() {
    constexpr float hop = 1.6f;
    std::vector<Ref<Object>> treats, guests{giant};
    for (auto& balloon : balloons) treats.insert(treats.end(), balloon->gathered.begin(), balloon->gathered.end());
    co_await get<Meal>()->share(treats, guests);
    play(burp);
    punchScale(giant, {0.1f, 0.16f}, 0.7f);
    auto others = met;
    others.push_back(alien);
    for (auto& balloon : balloons) others.push_back(balloon->player);
    for (auto& one : others) {
        auto figure = one->getBelow<Animator>();
        figure->play(figure->knows("dance") ? "dance" : "happy");
        jump(one, one->position(), hop, 2, 1.2f);
    }
    giant->get<Animator>()->play("giggle");
    shake(planet, {0.2f, 0.1f}, 0.6f);
}

Routine SceneManagerBalloonFeeding::endGame() {
    isBobbing = false;
    constexpr float landing = 1.7f;
    constexpr Vec2 giantPlace{0, -3.4f};
    run(starActivateDeactivate(false, 0, hidden));
    co_await seconds(0.6f);
    play(appearSound);
    for (int i = 0; i < 2; i++) {
        auto whole = balloons[i]->object().parent();
        bobbing[i].stop();
        motion::stopAll(whole);
        move(whole, {i == 0 ? -4.9f : 4.9f, landed}, landing);
        moveLocal(balloons[i], {0, 0}, landing);
        balloons[i]->get<Box>()->setOn(false);
    }
    co_await move(planet, {0, 0}, landing);
    play(helloSound);
    hopTo(balloons[0]->player, {-4.1f, -3.9f}, 1.25f);
    hopTo(balloons[1]->player, {4.1f, -3.9f}, 1.25f);
    hopTo(alien, {std::min(mainCamera()->view().max.x - 0.8f, 6.5f), -3}, 0.8f);
    for (auto& balloon : balloons) moveBy(balloon, {0, 12}, 2).ease(Ease::quadIn);  // empty and light
    float aside = std::min(mainCamera()->view().max.x - 1.2f, 8.2f);
    float inAir = aside > 7 ? -0.6f : 0.4f;  // below the back button, but above the heads where it is narrow
    for (size_t i = 0; i < met.size(); i++) hopTo(met[i], {i % 2 ? aside : -aside, i < 2 ? -4.6f : inAir}, 0.9f);
    co_await seconds(0.6f);
    play(appearSound);
    move(giant, giantPlace, 0.9f).ease(Ease::backOut);
    int laid = 0;
    for (auto& balloon : balloons)
        for (auto& treat : balloon->gathered) {
            treat->setParent(planet);
            shiftOrder(treat, 200);
            Vec2 place{(static_cast<float>(laid) - static_cast<float>(round - 1) / 2) * 1.4f, 0.3f};
            scaleTo(treat, 1.7f, 0.5f);
            jump(treat, blanket->position() + place, 2, 1, 0.5f);
            play(balloonPopSound, {.overlaps = true});
            laid++;
            co_await seconds(0.12f);
        }
    co_await seconds(0.4f);
    co_await feedGiant();
    play(yaySound);
    co_await seconds(1);
    play(byeByeSound);
    circleMaskForGameEndTransition->setPosition(giant->getBelow<Figure>()->point("mouth"));
    gameOver();
}

}  // namespace balloon_feeding
