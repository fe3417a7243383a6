#include "games/learning/boat_counting/boat_counting.h"

#include "core/game_frame/touch_each.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace boat_counting {

namespace {

constexpr float comesFrom = 15, leavesTo = -16, firstComesFrom = 8;
constexpr float stretch = 24;  ///< of coast, for each round
constexpr float bubblePlace = 3.5f, bubbleGone = 7.5f;
constexpr float withRoom = 1.3f;  ///< as large are one or two boats, which have the sea for themselves
constexpr int betweenRows = 100;  ///< in the draw list, for a wave
constexpr int onShore = 155, moored = 230;
constexpr Vec2 mooring{0.9f, -3.7f};  ///< before the shore, where the middle boat comes to
constexpr std::array<Vec2, 3> landing{{{-1.95f, 0.7f}, {0, 0.75f}, {1.95f, 0.7f}}};  ///< between the others

auto& sea() { return *SceneManagerBoatCounting::instance; }
/// Beside the sailor's head.
void count(int number, const Ref<Object>& boat) {
    constexpr Vec2 besideHead{1.45f, 1.95f};
    countAloud(number, boat->position() + besideHead * boat->scale().x);
}

}  // namespace

// ---- Clouds

bool FoodCloud::isRight() const { return count() == sea().noOfAnimalEntry; }
void FoodCloud::chosen() { sea().feed(this); }
void FoodCloud::refused() { sea().act("a_no"); }

// ---- Food

/// To the sailor it was carried to; a mere tap sends it to the next one.
void Treat::released() {
    constexpr float reach = 2.2f;
    if (!isTouchLost() && !isDropped) {
        bool isCarried = isLetGo();
        auto& hungry = sea().hungry;
        auto near =
            std::ranges::min_element(hungry, {}, [this](int place) { return distance(position(), sea().mouthOf(place)); });
        if (!isCarried) near = hungry.begin();
        if (near != hungry.end() && (!isCarried || distance(position(), sea().mouthOf(*near)) < reach)) {
            int place = *near;
            hungry.erase(near);
            settle();
            sea().run(sea().give(&object(), place));
        }
    }
    Drag::released();
}

// ---- The game

void SceneManagerBoatCounting::started() {
    beginGame();
    shuffle(food);
    kinds = draw(static_cast<int>(animals.size()), roundNo);
    run(animalEntry());
}

/// Never the same twice in a row, and more and more.
void SceneManagerBoatCounting::drawNumber() {
    constexpr int counts[] = {1, 2, 3, 2, 3};
    noOfAnimalEntry = counts[(roundCount - 1) % std::size(counts)];
}

/// The leftmost comes first, so that none has to pass another, and they are counted from left to right.
Routine SceneManagerBoatCounting::animalEntry() {
    roundCount++;
    drawNumber();
    std::vector<int> taken{0};
    if (noOfAnimalEntry == 2) taken = {2, 1};
    if (noOfAnimalEntry == 3) taken = {2, 0, 1};
    for (int place : taken) {
        boatAnimalInstantiate(animals[kinds[roundCount - 1]], place);
        co_await seconds(0.5f);
    }
    thoughtBubbleActive();
}

void SceneManagerBoatCounting::boatAnimalInstantiate(Ref<Sailor> kind, int place) {
    bool isFirst = roundCount == 1 && boat.empty();
    auto made = copyAt(boats[roundCount - 1], {isFirst ? firstComesFrom : comesFrom, places[place].y});
    Vec2 goal = places[place];
    boat.push_back(made);
    if (noOfAnimalEntry < 3) {
        made->setLocalScale(made->localScale() * withRoom);
        goal.x /= withRoom;
        if (noOfAnimalEntry == 1) goal.y -= 0.4f;  // below the clouds
    }
    animal.push_back(copy(kind, made));
    caps.push_back(copy(hats[place], animal.back()->animator));
    shiftOrder(made, place * betweenRows);
    play(appearSound, {.overlaps = true});
    int number = static_cast<int>(boat.size());
    move(made, goal, 1.1f).ease(Ease::quadOut).then([made, number] { count(number, made); });
}

void SceneManagerBoatCounting::bringClouds(float height, float seconds) {
    SoundManager::instance->playButtonSound(0);
    move(bubble, {bubble->position().x, height}, seconds);
}

void SceneManagerBoatCounting::thoughtBubbleActive() {
    for (auto& cloud : thoughtFoodParent) {
        cloud->clear();
        cloud->object().setLocalScale(1);
    }
    auto wish = food[roundCount - 1];
    shuffle(noOfItemInBubble);
    for (size_t i = 0; i < thoughtFoodParent.size(); i++) thoughtFoodParent[i]->fill(noOfItemInBubble[i], wish);
    bringClouds(bubblePlace, 0.6f);
}

HelpingHand::Move SceneManagerBoatCounting::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    for (auto& treat : findAll<Treat>())
        if (!treat->isDropped && !hungry.empty()) return {treat, animal[hungry.front()]->animator};
    for (auto& cloud : thoughtFoodParent)
        if (cloud->get<Collider>()->isOn() && cloud->isRight()) return {cloud};
    return {};
}

void SceneManagerBoatCounting::act(const std::string& state) {
    for (auto& one : animal) one->animator->play(state);
}

void SceneManagerBoatCounting::feed(Ref<FoodCloud> cloud) {
    for (auto& one : thoughtFoodParent) one->setTappable(false);
    run(serve(cloud));
}

/// They hang there in a row, and the child hands them out one after another, counting along.
Routine SceneManagerBoatCounting::serve(Ref<FoodCloud> cloud) {
    constexpr float height = 3.4f, apart = 2.3f, large = 1.6f, arriving = 0.3f, touched = 2;
    auto things = cloud->things();
    scaleTo(cloud, 0, 0.4f).ease(Ease::backIn);
    float place = -apart * static_cast<float>(things.size() - 1) / 2;
    for (auto& one : things) {
        one->setParent(nullptr);
        shiftOrder(one, 100);
        scaleTo(one, one->localScale() * large, arriving).ease(Ease::backOut);
        move(one, {place, height}, arriving);
        place += apart;
    }
    bringClouds(bubbleGone, 0.6f);
    co_await seconds(arriving);
    served = 0;
    for (int i = 0; i < noOfAnimalEntry; i++) hungry.push_back(i);
    for (auto& one : things) {
        one->add<Box>()->size = Vec2{touched, touched} / std::abs(one->scale().y);
        one->add<Treat>();
    }
    act("hungry");
    help->hurry();
    co_await until([this] { return served == noOfAnimalEntry; });
    co_await seconds(0.6f);
    act("a_happy");
    play(randomOf(audioClips), {.overlaps = true});
    co_await seconds(0.7f);
    run(roundCount < roundNo ? boatReplace() : picnic());
}

Routine SceneManagerBoatCounting::give(Ref<Object> thing, int place) {
    auto sailor = animal[place];
    auto hand = sailor->hand;
    scaleTo(thing, thing->localScale() * 0.75f, 0.5f);
    auto flight = number(0, 1, 0.5f, [thing, hand, from = thing->position()](float share) {
        thing->setPosition(mix(from, hand->position(), share));  // wherever it waves meanwhile
    });
    co_await flight;
    thing->setParent(hand);
    sailor->animator->play("munch");
    count(++served, boat[place]);
}

Vec2 SceneManagerBoatCounting::mouthOf(int place) const { return animal[place]->animator->get<Figure>()->point("mouth"); }

void SceneManagerBoatCounting::sailOn() {
    play(boingSound, {.overlaps = true});
    act("munch");
    moveBy(coast, {stretch * coast->localScale().x, 0}, 2.4f);
    Journey::getAllOn(static_cast<float>(roundCount) / static_cast<float>(roundNo));
}

/// The wind takes a cap, and somebody in the water gets it.
void SceneManagerBoatCounting::loseCap() {
    constexpr int inFront = 300;
    auto cap = caps.front();
    caps.clear();
    size_t lost = roundCount - 1;
    if (lost >= bathers.size()) return;
    auto finder = bathers[lost];
    cap->setParent(nullptr);
    shiftOrder(cap, inFront);
    turnBy(cap, 360, 1);
    scaleTo(cap, finder->object().scale().y, 1);
    jump(cap, finder->point("hat"), 1.8f, 1, 1).then([this, cap, finder] {
        cap->setParent(finder);
        auto sprite = cap->getBelow<Sprite>();
        sprite->layer = finder->layer;
        sprite->order = finder->order + 1;
        finder->get<Animator>()->play("happy");
        play(boingSound, {.overlaps = true});
    });
}

/// One of them goes ahead to the island, the others sail home, and the next ones are already coming.
Routine SceneManagerBoatCounting::boatReplace() {
    sailOn();
    loseCap();
    auto leaving = std::exchange(boat, {});
    auto traveller = randomOf(animal);
    animal.clear();
    Vec2 place = waiting[roundCount - 1];
    for (auto& one : leaving) move(one, {leavesTo, one->position().y}, 2);
    co_await seconds(0.2f);
    run(animalEntry());
    co_await seconds(1.8f);
    land(traveller, place);
    for (auto& one : leaving) one->destroy();
}

void SceneManagerBoatCounting::land(Ref<Sailor> sailor, Vec2 place) {
    constexpr float ashore = 0.86f;  // the size of all there, however large they were at sea
    auto figure = sailor->animator->get<Figure>();
    sailor->object().setParent(shore);
    shiftOrder(sailor, onShore - figure->order);
    auto food = sailor->hand->child(0)->get<Sprite>();
    food->layer = figure->layer;
    food->order = figure->order;
    scaleTo(sailor, ashore, 0.7f);
    jump(sailor, shore->world()(place), 1.5f, 1, 0.7f);
}

Routine SceneManagerBoatCounting::picnic() {
    sailOn();
    for (auto& one : boat) {
        shiftOrder(one, moored - one->child(0)->get<Sprite>()->order);
        move(one, {one->position().x + mooring.x, mooring.y}, 2.4f);
    }
    co_await move(shore, {0, shore->position().y}, 2.4f);
    for (size_t i = 0; i < boat.size(); i++) {
        land(animal[i], landing.at(i));
        scaleTo(boat[i], 0, 0.7f).ease(Ease::backIn);
        co_await seconds(0.3f);
    }
    face->object().show();
    face->object().setLocalScale(0);
    scaleTo(face, 1, 0.5f).ease(Ease::backOut);
    co_await seconds(0.9f);
    co_await run(wakeIsland());
    log("game end");
    circleMaskForGameEndTransition->setPosition(face->position());
    gameOver();
}

/// They have landed on somebody's back. The child tickles him until he is awake, comes up and takes all of them along.
Routine SceneManagerBoatCounting::wakeIsland() {
    constexpr int tickles = 3;
    constexpr float rise = 0.6f;
    std::vector<Ref<Object>> island{shore};
    auto touchEach = get<TouchEach>();
    for (int i = 1; i <= tickles; i++) {
        std::function<void(Ref<Object>)> tickle = [this, i](Ref<Object>) {
            play(boingSound, {.overlaps = true});
            face->play(i == tickles ? "awake" : "tickled");
            for (float side : {-7.5f, 7.5f}) copyAt(objectTemplate("core/effects/splash"), shore->position() + Vec2{side, -1.5f});
            moveBy(shore, {0, rise}, 0.6f).ease(Ease::backOut);
            for (auto& one : shore->allBelow<Sailor>()) one->animator->play(i == tickles ? "dance" : "a_happy");
        };
        auto tickling = run(touchEach->go(island, tickle));
        co_await tickling;
        co_await seconds(0.7f);
    }
    play(audioClips[0], {.overlaps = true});
    moveBy(shore, {0, -0.2f}, 0.8f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    moveBy(coast, {stretch, 0}, 9);
    co_await seconds(1);
}

std::string SceneManagerBoatCounting::mistakeInScene() const {
    if (places.size() != 3 || hats.size() != 3 || thoughtFoodParent.size() != 3) return "there are three places, hats and clouds";
    return static_cast<int>(std::min({animals.size(), boats.size(), food.size(), waiting.size() + 1})) < roundNo
               ? "each round has its own animal, boat and food"
               : "";
}

}  // namespace boat_counting
