#include "games/learning/restaurant_counting/restaurant_counting.h"

#include "core/game_frame/closing_circle.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace restaurant_counting {

namespace {

constexpr float cloudsPlace = 3.6f, cloudsGone = 10;
constexpr float cookPlace = 4.75f, cookGone = 15.6f;
constexpr Vec2 besideIt{0.95f, 0.3f};
constexpr float tableTop = -2.9f;
constexpr size_t seats = 3;
constexpr int coursesAnHour = 3;
constexpr std::array<Vec2, seats> inTheJar{Vec2{-0.4f, 0.48f}, {0.4f, 0.48f}, {0, 1.15f}};  ///< beside each other, to be counted
enum Course { plates, napkins = 6 };

auto& restaurant() { return *RestaurantCountingGame::instance; }

}  // namespace

// ---- Guests, food and napkins

void Guest::wipeCrumbs() {
    for (Object* crumb : crumbs->children()) fade(crumb->get<Visual>(), 0, 2);
}

void Serving::dragged() {
    Drag::dragged();
    if (isDragged && kind == Kind::napkin && !hasWiped) wipe();
}

void Serving::wipe() {
    auto guest = firstUnder<Guest>();
    if (!guest || guest->seat != seat) return;
    auto crumbs = guest->crumbs->get<Collider>();
    if (!crumbs->holds(position()) && !crumbs->holds(touchingFinger().position())) return;
    hasWiped = true;
    guest->wipeCrumbs();
    guest->act("wipe");
    rubbing = restaurant().wipeSound;
    play(rubbing, {.loops = true});
}

void Serving::released() {
    if (hasWiped) hush(rubbing);
    if (hasWiped && isDragged && !isTouchLost()) {  // rubbing may end where it has begun
        accept();
        destroy();
        restaurant().guestDone();
    } else if (isLetGo()) {
        auto guest = firstUnder<Guest>();  // who decides, also if its own one sits right beside
        if (guest && guest->seat == seat && kind != Kind::napkin) feed(guest);
    }
    Drag::released();
}

Ref<Object> Serving::ownPlace() const {
    auto& guest = restaurant().guests[seat];
    if (!guest) return nullptr;
    return kind == Kind::napkin ? guest->crumbs : guest->head();
}

void Serving::feed(Ref<Guest> guest) {
    accept();
    scaleTo(this, 0.2f, 0.3f);
    move(this, guest->object().getBelow<Figure>()->point("mouth"), 0.3f).then([this] { destroy(); });
    guest->act("eat");
    play(kind == Kind::drink ? restaurant().drinkingSound : restaurant().eatSound, {.overlaps = true});
    if (kind == Kind::dessert) guest->crumbs->show();
    guest->dropComplete();
    restaurant().guestDone();
}

// ---- Clouds

/// Before the guests have come there is none.
bool CourseCloud::isRight() const { return count() > 0 && count() == restaurant().animalCount; }
void CourseCloud::chosen() { restaurant().order(this); }
void CourseCloud::refused() { restaurant().shakeHeads(); }

// ---- Coins

void Coin::started() { move(this, {position().x, tableTop}, 0.9f).ease(Ease::bounceOut); }

void Coin::pressed() {
    auto& game = restaurant();
    copyAt(objectTemplate("core/effects/success"), position());
    get<Collider>()->setOn(false);
    play(game.coinSound, {.overlaps = true});
    motion::stopAll(this);
    scaleTo(this, object().localScale() / 2.5f, 1);
    Vec2 place = game.jar->world()(inTheJar.at(game.coinsTapped++));
    move(this, {place.x, game.jar->position().y + 2.6f}, 1).then([this, place] { fallTo(place); });
}

void Coin::fallTo(Vec2 place) {
    move(this, place, 0.3f).then([] { restaurant().coinCollected(); });
}

// ---- The evening

void RestaurantCountingGame::started() {
    beginGame();
    for (auto& course : served)
        for (size_t seat = 0; seat < seats; seat++)
            if (auto item = course->child(seat)->get<Serving>()) item->seat = static_cast<int>(seat);
    onNewShape.listen(this, [this] {
        after(0.6f, [this] {  // they may be on their way down
            bool areSeen = clouds->position().y < cloudsGone / 2;
            if (areSeen && !motion::isAnyRunning(clouds)) moveClouds(cloudsPlace, 0.3f);
        });
    });
    play(appearSound, {.overlaps = true});
    moveCook(cookPlace).then([this] {
        act("wave");
        run(guestsComeIn());
    });
}

Tween RestaurantCountingGame::moveCook(float x) { return moveLocal(cook, {x, cook->localPosition().y}, 1); }

/// One guest sits in the middle, two on both sides.
int RestaurantCountingGame::seatOf(int guest) const { return animalCount == 1 ? 1 : animalCount == 2 ? 2 * guest : guest; }

Routine RestaurantCountingGame::guestsComeIn() {
    animalCount = randomInt(1, static_cast<int>(animals.size()) + 1);
    shuffle(animals);
    for (int i = 0; i < animalCount; i++) {
        int seat = seatOf(i);
        auto guest = copy(animals[i], feast);
        guest->seat = seat;
        guests[seat] = guest;
        play(appearSound, {.overlaps = true});
        moveLocal(guest, seatPlaces.at(seat), 1.2f).then([guest, i] {
            guest->act("wave");
            countAloud(i + 1, guest->head()->position() + Vec2{0, 1.9f});
        });
        co_await seconds(countingPace);
    }
    co_await seconds(0.5f);
    run(bringClouds());
}

Routine RestaurantCountingGame::bringClouds() {
    for (auto& cloud : allClouds()) cloud->clear();
    play(boingSound, {.overlaps = true});
    motion::stopAll(clouds);
    co_await moveClouds(cloudsPlace, 0.6f);
    fillClouds();
}

/// To a height in the world, whatever the size of the sky on this screen.
Tween RestaurantCountingGame::moveClouds(float height, float time) {
    return moveLocal(clouds, {0, height / clouds->parent()->scale().y}, time);
}

std::vector<Ref<CourseCloud>> RestaurantCountingGame::allClouds() const { return clouds->allBelow<CourseCloud>(); }

void RestaurantCountingGame::fillClouds() {
    playClick();
    shuffle(amounts);
    for (int i = 0; i < 3; i++) allClouds()[i]->fill(amounts[i], courses.at(nextCourse));
    if (++nextCourse % coursesAnHour == 0) nextHour();
}

void RestaurantCountingGame::nextHour() {
    for (Object* part : hours.at(nextCourse / coursesAnHour - 1)->children()) fade(part->get<Visual>(), 1, 3);
}

void RestaurantCountingGame::shakeHeads() {
    for (auto& guest : guests)
        if (guest) guest->act("no");
}

void RestaurantCountingGame::order(Ref<CourseCloud> cloud) {
    courseOnTable++;
    run(serve(cloud));
}

/// One after another, so that they can be counted.
Routine RestaurantCountingGame::serve(Ref<CourseCloud> cloud) {
    auto things = cloud->things();
    auto course = served.at(courseOnTable);
    std::vector<Ref<Object>> places;  // a quick guest has eaten before the last one is served
    auto seatFromLeft = [this](int i) { return seatOf(animalCount - 1 - i); };
    for (int i = 0; i < animalCount; i++) places.push_back(course->child(seatFromLeft(i)));
    for (int i = 0; i < animalCount; i++) {
        if (i > 0) co_await seconds(0.3f);
        auto place = places[i];
        play(boingSound, {.overlaps = true});
        scaleTo(things[i], place->localScale(), 0.5f);
        co_await move(things[i], place->position(), 0.5f);
        things[i]->destroy();
        place->show();
        countAloud(i + 1, place->position() + besideIt);
        if (courseOnTable != plates && courseOnTable != napkins) guests[seatFromLeft(i)]->act("sniff");
    }
    moveClouds(cloudsGone, 0.5f);
    if (courseOnTable != plates) co_return;
    play(appearSound, {.overlaps = true});
    moveCook(cookGone);
    co_await seconds(0.6f);
    run(bringClouds());
}

void RestaurantCountingGame::guestDone() {
    if (++doneCount < animalCount) return;
    doneCount = 0;
    run(courseOnTable == napkins ? payUp() : bringClouds());
}

Routine RestaurantCountingGame::payUp() {
    jar->show();
    play(appearSound, {.overlaps = true});
    moveCook(cookPlace);
    for (auto& guest : guests) {
        if (!guest) continue;
        SoundManager::instance->playButtonSound(popSound);
        copyAt(coin, guest->position() + Vec2{0, 8}, feast);
        co_await seconds(0.5f);
    }
}

/// A cloud, then what stands on the table, then the coins.
HelpingHand::Move RestaurantCountingGame::nextMove() {
    for (auto& cloud : allClouds())
        if (cloud->get<Collider>()->isWorking() && cloud->isRight()) return {cloud};
    if (auto move = MiniGameManager::nextMove(); move.thing) return move;
    for (auto& lying : findAll<Coin>())
        if (lying->get<Collider>()->isOn()) return {lying};
    return {};
}

void RestaurantCountingGame::coinCollected() {
    act("paid");
    play(collectSound, {.overlaps = true});
    countAloud(++coinCount, jar->position() + Vec2{0, 1});
    if (coinCount == animalCount) gameOver(run(goHome()));
}

/// When all have cheered the guests walk out, and then the cook, on whom the circle closes.
Routine RestaurantCountingGame::goHome() {
    constexpr float joy = 1.2f, halfGuest = 2;
    std::vector<Ref<Object>> all;
    for (auto& guest : guests)
        if (guest) all.push_back(guest);
    co_await seconds(joy);
    play(appearSound, {.overlaps = true});
    act("wave");
    co_await walkOff(all, -20);
    Ref<Object> last = all[0];  // who has sat farthest to the right
    co_await until([last] { return last->position().x < mainCamera()->view().min.x - halfGuest; });
    play(appearSound, {.overlaps = true});
    act("walk");
    moveLocal(cook, {cookGone, cook->localPosition().y}, 4).ease(Ease::quadIn);
    endCircle->get<ClosingCircle>()->closeOn(cook);
}

std::string RestaurantCountingGame::mistakeInScene() const {
    if (animals.empty() || animals.size() > seats || seatPlaces.size() != seats)
        return "there are three seats, for one to three guests";
    return courses.size() != served.size() ? "each course needs its picture" : "";
}

}  // namespace restaurant_counting
