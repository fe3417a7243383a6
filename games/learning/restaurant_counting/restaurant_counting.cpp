#include "games/learning/restaurant_counting/restaurant_counting.h"

#include "core/drag/joins_in.h"
#include "core/game_frame/meal.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace restaurant_counting {

namespace {

constexpr float cloudsPlace = 3.5f, cloudsGone = 10;
constexpr float cookPlace = 4.85f, cookGone = 15.6f;
constexpr Vec2 besideIt{0.95f, 0.3f};
constexpr float tableTop = -2.9f, seatHeight = -3.2f, betweenSeats = 3.3f;
constexpr Vec2 behindTable{0, -5};
constexpr size_t seatsBesideCook = 3;
constexpr int behindFriends = -5;  ///< in the draw list
constexpr int coursesAtHome = 2;   ///< before the table travels on with each
constexpr std::array<Vec2, seatsBesideCook> inTheJar{
    Vec2{-0.36f, 0.42f}, {0.36f, 0.42f}, {0, 1.02f}};  ///< beside each other, to be counted
enum Course { laying, napkins = 6 };

auto& restaurant() { return *SceneManagerRestaurantCounting::instance; }

}  // namespace

// ---- Guests, food and napkins

void Guest::putOn(Ref<Object> newHat) {
    if (hat) hat->destroy();
    hat = copy(newHat, object().getBelow<Figure>());
}

Ref<Guest> Company::send(int number, Vec2 seat) {
    auto one = copy(guest);
    one->serialNumber = number;
    one->object().getBelow<Figure>()->become(figures.at(number).puppet->name());
    seat.y -= below;
    one->setPosition(seat + behindTable * one->object().localScale().y);
    move(one, seat, 0.5f).ease(Ease::backOut);
    return one;
}

void Guest::wipeCrumbs() {
    for (Object* crumb : foodCrumbs->children()) fade(crumb->get<Visual>(), 0, 2);
}

void Serving::dragged() {
    Drag::dragged();
    if (isDragged && kind == Kind::napkin && !isNapkinUsed) wipe();
}

void Serving::wipe() {
    auto guest = firstBelow<Guest>();
    if (!guest || guest->serialNumber != serialNo) return;
    auto touched = collidersAt(position());
    if (std::ranges::none_of(touched, [&](auto& one) { return &one->object() == &*guest->foodCrumbs; })) return;
    isNapkinUsed = true;
    guest->wipeCrumbs();
    guest->act("eating_tissue-wipe");
    rubbing = restaurant().faceCleanSound;
    play(rubbing, {.loops = true});
}

void Serving::released() {
    if (isNapkinUsed) hush(rubbing);
    if (isNapkinUsed && isDragged && !isTouchLost()) {  // rubbing may end where it has begun
        accept();
        destroy();
        restaurant().onComplete();
    } else if (isLetGo()) {
        if (auto guest = firstBelow<Guest>(); guest && guest->serialNumber == serialNo && kind != Kind::napkin) feed(guest);
    }
    Drag::released();
}

void Serving::feed(Ref<Guest> guest) {
    bool isDrink = kind == Kind::drink;
    copyAt(GameManager::instance->particleEffect, guest->head()->position() + Vec2{0, 1.7f});  // the face stays free
    SoundManager::instance->playButtonSound(1);
    settle();
    scaleTo(this, object().localScale() * 0.2f, 0.3f);
    move(this, guest->object().getBelow<Figure>()->point("mouth"), 0.3f).then([this] { destroy(); });
    guest->act("eating_eating");
    play(isDrink ? restaurant().drinkingSound : restaurant().eatSound, {.overlaps = true});
    if (kind == Kind::dessert) guest->foodCrumbs->show();
    guest->dropComplete();
    restaurant().onComplete();
}

// ---- Clouds

void CourseCloud::created() {
    NumberCloud::created();
    home = object().localPosition();
    size = object().localScale();
}

void CourseCloud::comeForward(float x) {
    constexpr float large = 1.3f, lower = -0.35f;
    scaleTo(this, size * large, 0.35f).ease(Ease::backOut);
    moveLocal(this, {x, home.y + lower}, 0.35f);
}

void CourseCloud::makeRoom() { moveLocal(this, home + Vec2{0, 6}, 0.3f).ease(Ease::quadIn); }

void CourseCloud::lineUp() {
    motion::stopAll(this);
    object().setLocalPosition(home);
    object().setLocalScale(size);
}

bool CourseCloud::isRight() const { return count() == restaurant().noOfAnimalEntered; }
void CourseCloud::chosen() { restaurant().serveThoughtItems(this); }
void CourseCloud::refused() { restaurant().shakeHeads(); }

// ---- Coins

void Coin::started() { move(this, {position().x, tableTop}, 0.9f).ease(Ease::bounceOut); }

void Coin::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    auto& game = restaurant();
    copyAt(GameManager::instance->particleEffect, position());
    get<Collider>()->setOn(false);
    play(game.coinSound, {.overlaps = true});
    motion::stopAll(this);
    scaleTo(this, object().localScale() / 2.5f, 1);
    Vec2 place = game.jar->position() + inTheJar.at(game.coinsTapped++);
    move(this, {place.x, game.jar->position().y + 2}, 1).then([this, place] { fallTo(place); });
}

void Coin::fallTo(Vec2 place) {
    move(this, place, 0.3f).then([] { restaurant().coinCollected(); });
}

// ---- The evening

void SceneManagerRestaurantCounting::started() {
    beginGame();
    play(appearSound, {.overlaps = true});
    move(monkey, {cookPlace, monkey->position().y}, 0.6f).then([this] {
        act("a_hello");
        run(nextCourse());
    });
}

void SceneManagerRestaurantCounting::allAct(const std::string& state) {
    for (auto& guest : animalsCreated) guest->act(state);
}

/// The table travels on while they still chew.
Routine SceneManagerRestaurantCounting::nextCourse() {
    constexpr float joy = 0.7f;
    bool areOthers = itemIndex == 0 || companies.at(itemIndex) != companies.at(itemIndex - 1);
    if (itemIndex >= coursesAtHome) {
        Journey::getAllOn(static_cast<float>(itemIndex + 1) / static_cast<float>(thoughtItems.size()));
        co_await seconds(joy);
        if (areOthers) {
            sendHome();
            co_await seconds(0.4f);
        }
        for (auto& guest : animalsCreated) guest->putOn(hats.at(itemIndex - coursesAtHome));
    }
    if (areOthers) co_await run(enterAnimal());
    bringClouds();
}

void SceneManagerRestaurantCounting::sendHome() {
    constexpr float seconds = 0.5f;
    for (auto& guest : std::exchange(animalsCreated, {}))
        moveBy(guest, behindTable * guest->object().localScale().y, seconds).ease(Ease::backIn).then([guest] {
            guest->destroy();
        });
    clearTable();
}

void SceneManagerRestaurantCounting::clearTable() {
    for (auto& plate : std::exchange(plates, {})) scaleTo(plate, 0, 0.4f).ease(Ease::backIn).then([plate] { plate->destroy(); });
}

/// Each pops up from behind the table and is counted.
Routine SceneManagerRestaurantCounting::enterAnimal() {
    auto company = companies.at(itemIndex);
    noOfAnimalEntered = randomInt(company->least, company->most + 1);
    shuffle(company->figures);
    for (int i = 0; i < noOfAnimalEntered; i++) {
        float fromMiddle = static_cast<float>(i) - static_cast<float>(noOfAnimalEntered - 1) / 2;
        auto guest = company->send(i, {company->middle + fromMiddle * betweenSeats, seatHeight});
        if (itemIndex >= coursesAtHome) guest->putOn(hats.at(itemIndex - coursesAtHome));
        animalsCreated.push_back(guest);
        play(appearSound, {.overlaps = true});
        co_await seconds(0.35f);
        guest->act("a_hello");
        countAloud(i + 1, guest->head()->position() + Vec2{0, 1.9f});
        if (itemIndex != laying) plates.push_back(lay(thoughtItemObjects.at(laying), i));
    }
}

void SceneManagerRestaurantCounting::bringClouds() {
    play(boingSound, {.overlaps = true});
    motion::stopAll(clouds);
    for (auto& cloud : bubbles()) cloud->lineUp();
    thoughtItemsCreate();
    move(clouds, {clouds->position().x, cloudsPlace}, 0.6f);
}

std::vector<Ref<CourseCloud>> SceneManagerRestaurantCounting::bubbles() const { return clouds->allBelow<CourseCloud>(); }

/// Three neighbouring numbers, one of which is that of the guests.
void SceneManagerRestaurantCounting::thoughtItemsCreate() {
    log("thought item create");
    SoundManager::instance->playButtonSound(0);
    int least = std::clamp(noOfAnimalEntered - randomInt(0, 3), 1, 2);
    std::vector<int> counts{least, least + 1, least + 2};
    shuffle(counts);
    for (size_t i = 0; i < counts.size(); i++) {
        auto cloud = bubbles()[i];
        cloud->clear();
        cloud->fill(counts[i], thoughtItems.at(itemIndex));
    }
    itemIndex++;
    allAct("hungry");
}

void SceneManagerRestaurantCounting::shakeHeads() { allAct("a_no"); }

/// The other clouds have had their turn, too: one of them may fit the next guests.
void SceneManagerRestaurantCounting::serveThoughtItems(Ref<CourseCloud> cloud) {
    for (auto& one : bubbles()) one->setTappable(false);
    thoughtItemsObjectIndex++;
    run(serve(cloud));
}

Vec2 SceneManagerRestaurantCounting::placeOnTable(int guest) const {
    constexpr float height = -3;
    return {animalsCreated.at(guest)->position().x, height};
}

Ref<Object> SceneManagerRestaurantCounting::lay(Ref<Object> thing, int guest) {
    auto laid = copyAt(thing, placeOnTable(guest));
    laid->setLocalScale(animalsCreated[guest]->object().localScale().y);
    return laid;
}

/// The child takes one after another out of the cloud, and who has got something may eat.
Routine SceneManagerRestaurantCounting::serve(Ref<CourseCloud> cloud) {
    float middle = (animalsCreated.front()->position().x + animalsCreated.back()->position().x) / 2;
    for (auto& one : bubbles()) one == cloud ? one->comeForward(middle - clouds->position().x) : one->makeRoom();
    handedOut = served = 0;
    constexpr Vec2 room{0.95f, 0.8f};  // of each in the cloud
    auto things = cloud->things();
    for (auto& thing : things) thing->add<Box>()->size = room / thing->localScale().x;
    std::function<void(Ref<Object>)> part = [this](Ref<Object> thing) { run(putOnTable(thing)); };
    co_await get<TouchEach>()->go(things, part);
    co_await until([this] { return served == noOfAnimalEntered; });
    move(clouds, {clouds->position().x, cloudsGone}, 0.5f);
    if (thoughtItemsObjectIndex != laying) co_return;
    play(appearSound, {.overlaps = true});
    move(monkey, {cookGone, monkey->position().y}, 1);
    co_await seconds(0.6f);
    bringClouds();
}

/// Before the next guest, and counted.
Routine SceneManagerRestaurantCounting::putOnTable(Ref<Object> thing) {
    int number = handedOut++;
    auto guest = animalsCreated.at(number);
    play(boingSound, {.overlaps = true});
    scaleTo(thing, guest->object().localScale().y / thing->parent()->scale().y, 0.35f);
    co_await jump(thing, placeOnTable(number), 0.6f, 1, 0.35f);
    thing->destroy();
    auto laid = lay(thoughtItemObjects.at(thoughtItemsObjectIndex), number);
    countAloud(number + 1, laid->position() + besideIt);
    served++;
    if (thoughtItemsObjectIndex == laying) {
        plates.push_back(laid);
        guest->act("a_happy");
    } else {
        laid->get<Serving>()->serialNo = number;
        guest->act("eating_sniff");
    }
}

void SceneManagerRestaurantCounting::onComplete() {
    if (++eatingCount < noOfAnimalEntered) return;
    eatingCount = 0;
    run(thoughtItemsObjectIndex == napkins ? enterCoin() : nextCourse());
}

Routine SceneManagerRestaurantCounting::enterCoin() {
    jar->show();
    play(appearSound, {.overlaps = true});
    move(monkey, {cookPlace, monkey->position().y}, 1);
    for (auto& guest : animalsCreated) {
        SoundManager::instance->playButtonSound(balloonPopSound);
        fallenCoin = copyAt(coin, guest->position() + Vec2{0, 8});
        co_await seconds(0.5f);
    }
}

/// A cloud, then what stands on the table, then the coins.
HelpingHand::Move SceneManagerRestaurantCounting::nextMove() {
    for (auto& cloud : bubbles())
        if (cloud->get<Collider>()->isWorking() && cloud->isRight()) return {cloud};
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    for (auto& item : findAll<Serving>()) {
        if (item->isDropped || item->isDragged || item->isMoving) continue;
        auto& guest = animalsCreated.at(item->serialNo);
        return {item, item->kind == Serving::Kind::napkin ? guest->foodCrumbs : guest->head()};
    }
    for (auto& lying : findAll<Coin>())
        if (lying->get<Collider>()->isOn()) return {lying};
    return {};
}

void SceneManagerRestaurantCounting::coinCollected() {
    act("chef_got-money");
    play(collectSound, {.overlaps = true});
    countAloud(++coinCount, jar->position() + Vec2{0, 1});
    if (coinCount == noOfAnimalEntered) run(feast());
}

/// Behind the table, the cook on the right, and as many on one side as on the other, if that can be.
void SceneManagerRestaurantCounting::gatherAroundCake() {
    constexpr float places[] = {-5.6f, -3.45f, 3.45f, 5.6f}, widePlaces[] = {-7, -4.875f, 4.875f, 7}, height = -2.9f, wide = 16;
    const float* place = mainCamera()->view().size().x > wide ? widePlaces : places;
    if (noOfAnimalEntered != 3) place++;
    for (auto& guest : animalsCreated) guest->get<JoinsIn>()->place = {*place++, height};
    monkey->get<JoinsIn>()->place = {*place, height};
    JoinsIn::call();
}

Routine SceneManagerRestaurantCounting::bringCake() {
    Vec2 table = cake->position();
    cake->setPosition(table + Vec2{0, 9});
    cake->show();
    decoration->show();
    clearTable();
    for (auto& paid : findAll<Coin>()) paid->object().setParent(jar);
    scaleTo(jar, 0, 0.4f).ease(Ease::backIn);
    play(appearSound, {.overlaps = true});
    co_await move(cake, table, 0.8f).ease(Ease::bounceOut);
    copyAt(GameManager::instance->particleEffect, table + Vec2{0, 2});
}

/// The cook's thanks. The child hands it out, and a giant has smelled it: all that is left hops into his mouth at once.
Routine SceneManagerRestaurantCounting::feast() {
    co_await seconds(0.8f);
    gatherAroundCake();
    co_await seconds(0.7f);
    co_await run(bringCake());
    co_await seconds(0.3f);
    std::vector<Ref<Object>> eaters{monkey};
    for (auto& guest : animalsCreated) eaters.push_back(guest);
    auto meal = get<Meal>();
    auto slices = run(meal->serve(slice, static_cast<int>(eaters.size()), cake->position() + Vec2{0, 2}, {0, -3.5f}, eaters));
    co_await slices;

    auto giant = lastGuest->send(0, {0, seatHeight});
    shiftOrder(giant, behindFriends);
    play(giantSound, {.overlaps = true});
    shake(mainCamera(), {0.25f, 0.25f}, 0.6f);
    for (auto& one : eaters) one->getBelow<Animator>()->play("scared");
    co_await seconds(0.7f);
    giant->act("hungry");
    std::vector<Ref<Object>> rest{cake}, him{giant};
    auto lastBite = run(meal->share(rest, him));
    co_await lastBite;

    giant->act("a_happy");
    JoinsIn::goOn();
    play(cheer, {.overlaps = true});
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    co_await seconds(1);
    gameOver();
}

std::string SceneManagerRestaurantCounting::mistakeInScene() const {
    if (hats.size() + coursesAtHome != thoughtItems.size()) return "each course on the way needs a hat";
    if (companies.size() != thoughtItems.size()) return "each course needs its company";
    if (companies.back()->most > static_cast<int>(seatsBesideCook)) return "the cook needs his seat in the end";
    return thoughtItems.size() != thoughtItemObjects.size() ? "each course needs its picture" : "";
}

}  // namespace restaurant_counting
