#include "games/matching/balloon_feeding/balloon_feeding.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace balloon_feeding {

constexpr float balloonPlace = -2.7f, balloonGone = 13.4f;
constexpr float cloudPlace = 5.6f, cloudGone = 16.41f;
/// As seen from the middle of their cloud, for one to four: like the eyes of a die.
const std::vector<Vec2> foodPlaces[] = {{{0, -0.8f}},
                                        {{-0.78f, -0.8f}, {0.78f, -0.8f}},
                                        {{0, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}},
                                        {{-0.75f, -0.02f}, {0.75f, -0.02f}, {-0.75f, -1.55f}, {0.75f, -1.55f}}};
constexpr float unlit = 0.1f;  ///< the size of a star that is out
constexpr float skyStep = 20;

static BalloonFeedingGame& game() { return *BalloonFeedingGame::instance; }

// ---- Balloons

void HotAirBalloon::act(const std::string& state) { passenger->get<Animator>()->play(state); }

Routine HotAirBalloon::light(int count, float pace) {
    for (int i = 0; i < count; i++) {
        stars.at(i)->show();
        play(game().popSound);
        scaleTo(stars[i], 1, pace).ease(Ease::linear);
        co_await seconds(pace);
    }
    starsLit = count;
}

void HotAirBalloon::putOut() {
    play(game().popSound);
    for (auto& star : stars) {
        star->hide();
        star->setLocalScale(unlit);
    }
}

Routine HotAirBalloon::bob(float by) {
    while (true) {
        co_await moveBy(whole(), {0, by}, 1).ease(Ease::linear);
        co_await moveBy(whole(), {0, -2 * by}, 2).ease(Ease::linear);
        co_await moveBy(whole(), {0, by}, 1).ease(Ease::linear);
    }
}

// ---- Food

bool FoodGroup::fits(const HotAirBalloon& balloon) const {
    return static_cast<int>(object().children().size()) == balloon.starsLit;
}

void FoodGroup::released() {
    if (isLetGo())
        if (auto balloon = firstUnder<HotAirBalloon>(); balloon && fits(*balloon)) {
            accept();
            Ref<Object> cloud = object().parent();
            object().setParent(cloud->parent());
            scaleTo(cloud, 0, 0.4f).ease(Ease::backIn);
            game().hideHint();
            run(feed(balloon));
        }
    Drag::released();
}

/// One after another ends in the friend's mouth.
Routine FoodGroup::feed(Ref<HotAirBalloon> balloon) {
    std::vector<Ref<Object>> foods(object().children().begin(), object().children().end());
    for (auto& food : foods) {
        scaleTo(food, food->localScale() * 0.4f, 0.25f);
        co_await jump(food, balloon->passenger->point("mouth"), 0.6f, 1, 0.25f);
        balloon->act("eat");
        play(game().biteSound, {.overlaps = true});
        food->hide();
        co_await seconds(0.2f);
    }
    game().delivered(balloon);
    destroy();
    balloon->dropComplete();
}

// ---- The game

void BalloonFeedingGame::started() {
    beginGame();
    food = draw(static_cast<int>(foodPictures.size()), gameRound);
    seatFriends();
    run(rise());
}

void BalloonFeedingGame::seatFriends() {
    auto drawn = draw(static_cast<int>(friends.size()), static_cast<int>(balloons.size()));
    for (size_t i = 0; i < balloons.size(); i++) {
        auto passenger = copyAt(friends[drawn[i]], balloons[i]->object().world()({0, -1}), balloons[i]);
        shiftOrder(passenger, 50);
        balloons[i]->passenger = passenger->get<Figure>();
    }
}

Routine BalloonFeedingGame::rise() {
    play(flyingSound);
    Tween rising;
    for (auto& balloon : balloons) rising = move(balloon->whole(), {balloon->position().x, balloonPlace}, 1.5f);
    co_await rising;
    float by = 0.3f;
    for (auto& balloon : balloons) {
        balloon->get<Box>()->setOn(true);
        balloon->run(balloon->bob(by));
        by = -by;
    }
    play(helloSound);
    co_await seconds(0.2f);
    co_await beginRound(0.15f);
}

/// Each balloon says with its stars what it wants, and clouds come with the food.
Routine BalloonFeedingGame::beginRound(float pace) {
    auto wishes = draw(std::size(foodPlaces), 2);
    for (size_t i = 0; i < balloons.size(); i++) co_await balloons[i]->light(wishes[i] + 1, pace);
    shuffle(wishes);
    offered.clear();
    for (size_t i = 0; i < clouds.size(); i++) {
        auto cloud = clouds[i];
        cloud->setLocalScale(1);
        cloud->setLocalPosition({cloudGone, cloud->localPosition().y});
        auto foods = fill(cloud, wishes[i] + 1);
        offered.push_back(foods);
        play(cloudSound);
        moveLocal(cloud, {cloudPlace, cloud->localPosition().y}, 0.5f).then([foods] { foods->waitHere(); });
        co_await seconds(0.3f);
    }
    co_await seconds(0.3f);
    showNextMove();
}

Ref<FoodGroup> BalloonFeedingGame::fill(Ref<Object> cloud, int count) {
    auto group = copyAt(groupTemplate, cloud->position(), cloud);
    for (Vec2 place : foodPlaces[count - 1])
        copyAt(foodTemplate, group->position() + place, group)->get<Sprite>()->picture = foodPictures[food[roundCount]];
    return group->get<FoodGroup>();
}

HelpingHand::Move BalloonFeedingGame::nextMove() {
    for (auto& foods : offered)
        for (auto& balloon : balloons)
            if (foods && !foods->isDropped && foods->get<Collider>()->isWorking() && foods->fits(*balloon))
                return {foods, balloon};
    return {};
}

void BalloonFeedingGame::delivered(Ref<HotAirBalloon> to) {
    playClick();
    to->act("happy");
    play(yaySound);
    if (!countDrop(static_cast<int>(balloons.size()))) return;
    if (roundCount < gameRound) return void(run(flyOn()));
    gameOver({balloons[0]->whole(), balloons[1]->whole()}, flyAway());
}

Routine BalloonFeedingGame::flyOn() {
    for (auto& balloon : balloons) balloon->putOut();
    co_await moveBy(sky, {0, -skyStep}, 1.8f).after(0.4f);
    co_await seconds(0.1f);
    co_await beginRound(0.12f);
}

/// All stars are lit. Both friends say goodbye and fly away.
Routine BalloonFeedingGame::flyAway() {
    play(byeByeSound);
    play(flyingSound);
    for (auto& balloon : balloons) {
        balloon->act("wave");
        balloon->stopRoutines();
        motion::stopAll(balloon->whole());
        move(balloon->whole(), {balloon->position().x, balloonGone}, 4).ease(Ease::quadIn);
        run(balloon->light(static_cast<int>(balloon->stars.size()), 0.15f));
    }
    co_await seconds(4);
}

}  // namespace balloon_feeding
