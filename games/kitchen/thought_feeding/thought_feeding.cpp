#include "games/kitchen/thought_feeding/thought_feeding.h"

#include "core/drag/joins_in.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace thought_feeding {

constexpr Vec2 beltStart{13, -3.25f};
constexpr Vec2 outside[] = {{-20, -5}, {0, -12}, {20, -5}};  ///< where each animal comes from and goes home to
constexpr int middleSeat = 1;
constexpr float beltEnd = -14, beltSpeed = 2.6f;
constexpr float itemDistance = 1.2f, markerDistance = 0.86f;

namespace {

/// Things in a row around a middle.
Vec2 inRow(Vec2 middle, int index, int count, float apart) {
    return middle + Vec2{(static_cast<float>(index) - static_cast<float>(count - 1) / 2) * apart, 0};
}

/// Draws one of those that are not taken yet and puts it at that place of the list.
template <class T>
T& drawTo(int place, std::vector<T>& from) {
    std::swap(from.at(place), from.at(randomInt(place, static_cast<int>(from.size()))));
    return from[place];
}

void clear(std::vector<Ref<Object>>& things) {
    for (auto& thing : things)
        if (thing) thing->destroy();
    things.clear();
}

}  // namespace

// ---- Food

void BeltFood::started() { rideTo(beltEnd, (position().x - beltEnd) / beltSpeed); }

void BeltFood::pressed() {
    PassingFood::pressed();
    if (isDragged) ThoughtFeedingGame::instance->lookAt(this);
}

bool BeltFood::offer() {
    auto& game = *ThoughtFeedingGame::instance;
    return game.canFeed && firstUnder<Drop>([&](Drop& taster) { return game.taste(taster, *this); });
}

void BeltFood::flyInto(Vec2 mouth) {
    accept();
    ThoughtFeedingGame::instance->lookAround();
    move(this, mouth, 0.8f);
    after(0.5f, &BeltFood::shrink);
}

void BeltFood::shrink() {
    scaleTo(this, 0, 1).then([this] { destroy(); });
}

void BeltFood::tumbleAway() {
    ThoughtFeedingGame::instance->lookAround();
    PassingFood::tumbleAway(3, 0.2f);
}

// ---- The animals come

void ThoughtFeedingGame::started() {
    beginGame();
    createMarkers();
    chooseWishes();
    run(runBelt());
    run(comeToTable());
}

void ThoughtFeedingGame::createMarkers() {
    for (int place = 0; place < seatCount; place++)
        for (int round = 0; round < rounds; round++) {
            Vec2 middle{seats.at(place).x, markerRow->position().y};
            auto marker = copyAt(markerTemplate, inRow(middle, round, rounds, markerDistance), markerRow);
            marker->get<Sprite>()->picture = emptyMarker;
            markers[place].push_back(marker);
        }
}

Routine ThoughtFeedingGame::comeToTable() {
    for (int place = 0; place < seatCount; place++) {
        eaters[place] = copyAt(drawTo(place, animals), outside[place])->get<Character>();
        eaters[place]->animator->play("walk");
        move(eaters[place], seats.at(place), 1).then([one = eaters[place]] { one->animator->play("idle"); });
        play(boingSound, {.overlaps = true});
        co_await seconds(0.3f);
    }
    co_await seconds(0.8f);
    run(think());
}

void ThoughtFeedingGame::lookAt(Ref<Object> carried) {
    for (auto& one : eaters)
        if (one) one->animator->get<Figure>()->lookAt(carried);
}

void ThoughtFeedingGame::lookAround() {
    for (auto& one : eaters)
        if (one) one->animator->get<Figure>()->lookAround();
}

// ---- Thoughts and food

/// The first three foods of the list.
void ThoughtFeedingGame::chooseWishes() {
    for (int place = 0; place < seatCount; place++) drawTo(place, food);
}

Routine ThoughtFeedingGame::think() {
    for (int place = 0; place < seatCount; place++) {
        thinkOfFood(place);
        canFeed = place == seatCount - 1;
        play(popSound, {.overlaps = true});
        co_await seconds(0.15f);
    }
}

void ThoughtFeedingGame::thinkOfFood(int place) {
    int count = wishCount[place] = randomInt(1, 4);
    eatenCount[place] = 0;
    auto& wanted = food[place];
    auto& cloud = clouds.at(place);
    cloud->show();
    for (int item = 0; item < count; item++) {
        auto thought = copyAt(thoughtItemTemplate, inRow(cloud->position(), item, count, itemDistance), cloud);
        thought->get<Sprite>()->picture = wanted;
        thoughtItems[place].push_back(thought);
    }
}

/// Some food is there when the child comes, and a new one follows each second.
Routine ThoughtFeedingGame::runBelt() {
    constexpr int ahead = 7;
    int counter = 1;
    for (int i = ahead; i > 0; i--) serve(counter++, beltStart.x - static_cast<float>(i) * beltSpeed);
    for (;;) {
        serve(counter++, beltStart.x);
        co_await seconds(1);
    }
}

/// Each of the three wanted foods comes in its turn, and between them anything.
void ThoughtFeedingGame::serve(int counter, float x) {
    int next = counter % 4 == 0 ? 0 : counter % 5 == 0 ? 1 : counter % 6 == 0 ? 2 : randomInt(0, static_cast<int>(food.size()));
    copyAt(foodTemplate, {x, beltStart.y}, foodParent)->get<Sprite>()->picture = food.at(next);
}

HelpingHand::Move ThoughtFeedingGame::wantedFood() const {
    if (!canFeed) return {};
    for (auto& one : findAll<BeltFood>())
        for (int place = 0; place < seatCount; place++)
            if (isHungry(place) && std::abs(one->position().x - 3) < 2 && one->get<Sprite>()->picture == food[place])
                return {one, eaters[place]->mouth};
    return {};
}

bool ThoughtFeedingGame::taste(Drop& taster, BeltFood& offered) {
    isTutorialComplete = true;
    hideHint();
    int place = static_cast<int>(std::ranges::find(eaters, taster.get<Character>()) - eaters.begin());
    int next = eatenCount[place];
    auto& eater = *eaters.at(place);
    if (!isHungry(place) || thoughtItems[place][next]->get<Sprite>()->picture != offered.get<Sprite>()->picture) {
        if (eater.animator->state() != "walk") eater.animator->playAnew("refuse");  // else it would slide home
        play(yuckSound, {.overlaps = true});
        return false;
    }
    offered.flyInto(eater.mouth->position());
    taster.dropComplete();
    eater.animator->playAnew("relish");
    play(eatSound, {.overlaps = true});
    ate(place);
    return true;
}

void ThoughtFeedingGame::ate(int place) {
    int next = eatenCount[place]++;
    ticks[place].push_back(copyAt(tickTemplate, thoughtItems[place][next]->position(), clouds[place]));
    if (isHungry(place)) return;
    auto& marker = markers[place][round];
    marker->get<Sprite>()->picture = gladMarkers.at(round);
    punchScale(marker, {0.5f, 0.5f}, 0.6f);
    play(gladSound, {.overlaps = true});
    after(1, [this, place] { clearThought(place); });
    auto leaving = round + 1 == rounds ? run(goHome(place, satisfied + 1 == seatCount)) : RoutineHandle();
    if (++satisfied < seatCount) return;
    completeRound();
    if (round < rounds) return;
    JoinsIn::call();
    gameOver(leaving);
}

void ThoughtFeedingGame::clearThought(int place) {
    clear(thoughtItems[place]);
    clear(ticks[place]);
    clouds[place]->hide();
}

/// The last bubble is emptied in the frame in which the first new one is filled, and before it.
void ThoughtFeedingGame::completeRound() {
    round++;
    satisfied = 0;
    canFeed = false;
    Journey::getAllOn(static_cast<float>(round) / static_cast<float>(rounds));
    if (round == rounds) return;
    chooseWishes();
    after(1, [this] { run(think()); });
}

/// It has had enough and goes home. The one in the middle comes over the belt, towards the child.
/// The last one waits until it is alone.
Routine ThoughtFeedingGame::goHome(int place, bool isLast) {
    constexpr float joy = 2, way = 4, leap = 2;
    constexpr int beforeFood = 60;
    auto one = eaters[place];
    co_await seconds(joy);
    auto isSeen = [](Ref<Character>& other) { return other->animator->get<Figure>()->isSeen(); };
    auto isAlone = [this, isSeen] { return std::ranges::count_if(eaters, isSeen) == 1; };
    if (isLast) co_await until(isAlone);
    one->animator->play("walk");
    play(boingSound, {.overlaps = true});
    if (place != middleSeat) {
        move(one, outside[place], way).ease(Ease::quadIn);
    } else {
        shiftOrder(one, beforeFood);
        scaleTo(one, 1.25f, leap);
        jump(one, outside[place], 3.5f, 1, leap);
    }
    auto isGone = [one] { return !one->animator->get<Figure>()->isSeen(); };
    co_await until(isGone);
}

}  // namespace thought_feeding
