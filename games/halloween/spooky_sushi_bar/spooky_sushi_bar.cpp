#include "games/halloween/spooky_sushi_bar/spooky_sushi_bar.h"

#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"

namespace spooky_sushi_bar {

namespace {
constexpr int ordinaryGuest = 1;
constexpr float rideSeconds = 10, counterHeight = -4.5f, hidden = -9, peeking = -5.5f;
constexpr float places[guests] = {-4.4f, 0, 4.4f};
constexpr Vec2 exits[guests] = {{-20, -5}, {0, -12}, {20, -5}};

SpookySushiBarGame& game() { return *SpookySushiBarGame::instance; }

/// From where it is to the end of the belt, where it is gone.
Tween rideBelt(Component& thing) {
    Vec2 place = thing.position();
    return thing.follow(&thing, game().pathFrom(place), rideSeconds * game().wayLeft(place), false)
        .ease(Ease::linear)
        .then([&thing] { thing.object().destroy(); });
}
}  // namespace

// ---- Guests

void Guest::eat() {
    dropComplete();
    play("eating");
}

void Guest::turnRound() { object().setLocalScale(object().localScale() * Vec2{-1, 1}); }

// ---- The belt

void BeltMark::started() {
    if (!waits) ride();
}

void BeltMark::ride() { rideBelt(*this); }

void BeltMark::stop() { motion::stopAll(this); }

void Dish::started() { ride = rideBelt(*this); }

void Dish::pressed() {
    play(game().foodPick);
    if (GameManager::instance->worldLock) return;  // a guest is eating
    Drag::pressed();
    if (isDragged) ride.stop();
}

void Dish::released() {
    if (!isDragged) return;
    if (isLetGo() && game().canServe) offer();
    if (!isDropped) {
        if (!isTouchLost()) {
            playWrong();
            onRefused(this);
        }
        run(fall());
    }
    Drag::released();
}

void Dish::offer() {
    auto guest = firstUnder<Guest>();
    if (!guest) return;
    game().hideHint();
    if (game().wants(guest->seat, get<Sprite>()->picture)) return serve(guest);
    guest->play("sad");
    play(game().wrongFood);
}

void Dish::serve(Ref<Guest> guest) {
    accept();
    play(game().eatSound, {.overlaps = true});
    guest->eat();
    game().ate(guest->seat);
    run(beEaten(guest));
}

Routine Dish::beEaten(Ref<Guest> guest) {
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        scaleTo(this, 0.5f, 0.2f);
        co_await move(this, guest->mouth->position(), 0.2f);
        co_await seconds(0.3f);
    }
    co_await scaleTo(this, 0, 0.4f);
    destroy();
}

/// Nobody wants it there: it hops up, tumbles and is gone.
Routine Dish::fall() {
    letTakeNoMore();
    co_await moveBy(this, {0, 3}, 0.2f).ease(Ease::linear);
    turnTo(this, -45, 0.2f);
    co_await move(this, {position().x, -6.5f}, 2).ease(Ease::quadIn);
    destroy();
}

void Dish::burst() {
    motion::stopAll(this);
    stopRoutines();
    letTakeNoMore();
    setCollider(false);
    get<Sprite>()->setOn(false);
    smoke->show();
    play(game().blastSound);
}

// ---- The bar opens

std::string SpookySushiBarGame::mistakeInScene() const {
    if (food.size() < guests || food.size() != rottenFood.size()) return "both kinds of food need as many dishes, at least three";
    if (spookyAnimals.size() < 3) return "three spooks are needed: the first one never sits on the left";
    if (litLanterns.size() < static_cast<size_t>(rounds)) return "a lantern is needed for each round";
    return "";
}

void SpookySushiBarGame::started() {
    beginGame();
    help->patience = 2.5f;  // each dish is there for a moment only
    run(open());
}

Routine SpookySushiBarGame::open() {
    chooseWishes();
    lights->play("flicker");
    play(lightFlicker, {.loops = true});
    co_await seconds(0.4f);
    lights->play("bright");
    hush(lightFlicker);
    openDoors();
    hangLanterns();
    run(guestsComeIn());
}

void SpookySushiBarGame::openDoors() {
    play(doorOpen);
    moveLocal(leftDoor, {-6, leftDoor->localPosition().y}, 0.8f);
    moveLocal(rightDoor, {6, rightDoor->localPosition().y}, 0.8f);
}

void SpookySushiBarGame::hangLanterns() {
    for (int guest = 0; guest < guests; guest++)
        for (int round = 0; round < rounds; round++) {
            Vec2 place = clouds[guest]->position() + Vec2{static_cast<float>(round) - 1.5f, 2};
            auto lantern = copyAt(lanternTemplate, place, lanternRow)->get<Sprite>();
            lantern->picture = darkLantern;
            lanterns[guest].push_back(lantern);
        }
}

Routine SpookySushiBarGame::guestsComeIn() {
    int left = randomInt(1, static_cast<int>(spookyAnimals.size()));
    int right = randomInt(0, static_cast<int>(spookyAnimals.size()) - 1);
    int spooks[guests] = {left, 0, right < left ? right : right + 1};
    for (int guest = 0; guest < guests; guest++) {
        auto from = guest == ordinaryGuest ? randomOf(animals) : spookyAnimals[spooks[guest]];
        guestAt[guest] = copyAt(from, {places[guest], hidden}, guestRow)->get<Guest>();
        guestAt[guest]->seat = guest;
        run(takeSeat(guest));
    }
    serving = run(runBelt());
    co_await seconds(2.3f);
    run(thinkOfFood());
}

/// A spook peeks over the counter, ducks and then comes up for good.
Routine SpookySushiBarGame::takeSeat(int guest) {
    auto who = guestAt[guest];
    Vec2 place{places[guest], counterHeight};
    if (guest == ordinaryGuest) {
        who->play("walk");
        play(enterSound, {.loops = true});
        co_await move(who, place, 1.1f);
        hush(enterSound);
        who->play("scared");
        co_return;
    }
    bool isLeft = guest == 0;
    co_await seconds(isLeft ? 0.5f : 0.3f);
    play(peek);
    co_await move(who, {place.x, peeking}, 0.5f);
    co_await seconds(0.3f);
    if (isLeft) play(amazed);
    co_await move(who, {place.x, hidden}, 0.3f);
    play(spookyAppear);
    co_await move(who, place, 0.6f).ease(Ease::backOut);
}

// ---- The belt runs

std::vector<Vec2> SpookySushiBarGame::pathFrom(Vec2 place) const {
    std::vector<Vec2> path;
    for (auto& point : beltPoints)
        if (point->position().x < place.x) path.push_back(point->position());
    return path;
}

float SpookySushiBarGame::wayLeft(Vec2 place) const {
    float end = beltPoints.back()->position().x;
    return (place.x - end) / (beltPoints[0]->position().x - end);
}

/// Some dishes are there when the bar opens.
Routine SpookySushiBarGame::runBelt() {
    constexpr float apart = 3.2f;
    for (auto& arrow : findAll<BeltMark>()) arrow->ride();
    Vec2 entrance = beltPoints[0]->position();
    int count = 1;
    for (float x = -1; x < entrance.x; x += apart)
        copyAt(foodTemplate, {x, entrance.y}, dishes)->get<Sprite>()->picture = dish(count++);
    for (;; count++) {
        copyAt(markTemplate, entrance, belt);
        co_await seconds(0.4f);
        copyAt(foodTemplate, entrance, dishes)->get<Sprite>()->picture = dish(count);
        co_await seconds(0.8f);
    }
}

/// Everybody's wish comes by again and again, with others in between.
const Picture& SpookySushiBarGame::dish(int count) const {
    if (count % 4 == 0) return rottenFood[0];
    if (count % 5 == 0) return food[1];
    if (count % 3 == 0) return rottenFood[2];
    return randomOf(food);
}

/// The first three of both kinds.
void SpookySushiBarGame::chooseWishes() {
    for (int guest = 0; guest < guests; guest++)
        for (auto* list : {&food, &rottenFood})
            std::swap((*list)[guest], (*list)[randomInt(guest, static_cast<int>(list->size()))]);
}

// ---- Orders

Routine SpookySushiBarGame::thinkOfFood() {
    for (int guest = 0; guest < guests; guest++) {
        think(guest);
        co_await seconds(0.2f);
    }
}

void SpookySushiBarGame::think(int guest) {
    int count = randomInt(1, 4);
    float size = count == 1 ? 1.05f : count == 2 ? 0.78f : 0.62f;
    for (int i = 0; i < count; i++) {
        auto item = copy(thoughtItemTemplate, clouds[guest])->get<Sprite>();
        item->object().setLocalScale(size);
        item->object().setLocalPosition({2 * size * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0});
        item->picture = (guest == ordinaryGuest ? food : rottenFood)[guest];
        thoughtItems[guest].push_back(item);
    }
    clouds[guest]->show();
    play(thoughtSound, {.overlaps = true});
    if (guest == guests - 1) canServe = true;
}

bool SpookySushiBarGame::wants(int guest, const Picture& dish) const {
    auto& wishes = thoughtItems[guest];
    size_t next = servedCount[guest];
    return next < wishes.size() && wishes[next]->picture == dish;
}

int SpookySushiBarGame::guestWith(const Picture& dish) const {
    for (int guest = 0; guest < guests; guest++)
        if (wants(guest, dish)) return guest;
    return -1;
}

int SpookySushiBarGame::guestFor(const Ref<Dish>& dish) const {
    constexpr float leftmost = -4;
    bool isInReach = dish && dish->isRiding() && dish->position().x > leftmost;
    return isInReach ? guestWith(dish->get<Sprite>()->picture) : -1;
}

/// One in the middle of the belt that somebody wants. It stays the same one until it is taken or has passed.
void SpookySushiBarGame::chooseShownDish() {
    constexpr int nowAndThen = 30;  // frames
    constexpr float hasTime = -0.5f, rightmost = 6;
    bool isTooLate = shownDish && !hand->object().isShown() && shownDish->position().x < hasTime;
    if (guestFor(shownDish) >= 0 && !isTooLate) return;
    shownDish = nullptr;
    if (!canServe || frameCount() % nowAndThen != 0) return;
    for (auto& one : findAll<Dish>())
        if (one->position().x > hasTime && one->position().x < rightmost && guestFor(one) >= 0) shownDish = one;
}

HelpingHand::Move SpookySushiBarGame::nextMove() {
    int guest = canServe ? guestFor(shownDish) : -1;
    return guest < 0 ? HelpingHand::Move{} : HelpingHand::Move{shownDish, guestAt[guest]->mouth};
}

/// The hand rides along with the dish.
void SpookySushiBarGame::frame() {
    chooseShownDish();
    auto [dish, mouth] = nextMove();
    if (dish && isNew && !isFingerAtWork() && !hand->object().isShown()) hand->showWay(dish, mouth);
    if (dish)
        hand->startPlace = dish->position();
    else if (isNew)
        hideHint();
}

void SpookySushiBarGame::ate(int guest) {
    isNew = false;
    auto& wishes = thoughtItems[guest];
    copy(tickTemplate, wishes[servedCount[guest]++])->setLocalPosition({0.75f, 0.75f});
    if (servedCount[guest] < static_cast<int>(wishes.size())) return;

    auto lantern = lanterns[guest][round];
    lantern->picture = litLanterns[round];
    punchScale(lantern, {0.5f, 0.5f}, 0.7f);
    run(clearThought(guest));
    if (++satisfied < guests) return;
    satisfied = 0;
    canServe = false;
    if (++round < rounds) {
        chooseWishes();
        after(1.1f, [this] { run(thinkOfFood()); });  // the old thoughts go after one second
    } else
        run(chase());
}

Routine SpookySushiBarGame::clearThought(int guest) {
    co_await seconds(1);
    for (auto& item : thoughtItems[guest]) item->destroy();
    thoughtItems[guest].clear();
    servedCount[guest] = 0;
    clouds[guest]->hide();
}

// ---- The end

/// The dishes burst, the spooks grin, and the third guest runs. They only wanted to play: they run after it.
Routine SpookySushiBarGame::chase() {
    auto& timid = guestAt[ordinaryGuest];
    co_await seconds(1.2f);
    serving.stop();
    for (auto& arrow : findAll<BeltMark>()) arrow->stop();
    for (auto& dish : findAll<Dish>()) dish->burst();
    for (int guest : {0, 2}) guestAt[guest]->play("happy");
    timid->play("scared");
    play(spookySmile);
    play(scared);
    gameOver(run(runAway()));
}

/// One spook after the other. The second one is slower, since the circle closes on it.
Routine SpookySushiBarGame::runAway() {
    auto& timid = guestAt[ordinaryGuest];
    co_await seconds(1.2f);
    timid->turnRound();
    co_await seconds(0.5f);
    dust->show();
    play(running);
    timid->get<Animator>()->playFrom("scared", 0.3f);  // it goes on trembling
    co_await move(timid, exits[ordinaryGuest], 1.4f).ease(Ease::quadIn);
    for (int guest : {0, 2}) {
        if (guest) co_await seconds(0.8f);
        guestAt[guest]->play("run");
        move(guestAt[guest], exits[guest], guest ? 7 : 2).ease(Ease::quadIn);
    }
    endCircle->get<ClosingCircle>()->closeOn(guestAt[2]);
}

}  // namespace spooky_sushi_bar
