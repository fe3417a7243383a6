#include "games/kitchen/moving_shelves/moving_shelves.h"

#include <algorithm>

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/mouths/takes_after.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace moving_shelves {

constexpr float leftEnd = -0.6f, rightEnd = 12.6f, speedOnShelf = 1.9f, interval = 1.7f;
constexpr Vec2 firstOnTable{-4.9f, 0.85f}, behindTable{0.5f, -1.3f}, giantAside{0.5f, 0.25f};  ///< at the end
constexpr float betweenFoods = 1.85f;
constexpr int aboveTable = 100, behindGuests = -136;
constexpr float huge = 3.2f;
constexpr Vec2 tableEnd{5.75f, 0.1f};
constexpr float giant = 1.9f;  ///< on a shelf
constexpr Vec2 outside{5, 0};  ///< so far from their places the guests wait for their turn
/// How food travels in each place: it stands still, hops, bobs, swings and swells.
constexpr const char* gaits[] = {"idle", "dance", "float", "swing", "pulse"};
constexpr Vec2 aboveBasket{-2, 2}, inBasket{-2, -2.5f};

namespace {

SceneManagerMovingShelves& game() { return *SceneManagerMovingShelves::instance; }

}  // namespace

// ---- Food

void ShelfFood::rideOn() {
    float end = moveDirection == MoveDirection::Left ? leftEnd : rightEnd;
    rideTo(end, std::abs(end - position().x) / speedOnShelf);
}

/// It cannot be held in the air.
void ShelfFood::hopOver() {
    constexpr float time = 0.6f;
    if (!get<Collider>()->isOn() || isDragged) return;
    float shelves = game().betweenShelves;
    bool isHigh = moveDirection == MoveDirection::Right;
    moveDirection = isHigh ? MoveDirection::Left : MoveDirection::Right;
    setCollider(false);
    motion::stopAll(this);
    play(AudioClip("boing-small"), {.overlaps = true});
    jump(this, position() + Vec2{0, isHigh ? -shelves : shelves}, 0.9f, 1, time).then([this] {
        setCollider(true);
        rideOn();
    });
}

void ShelfFood::pressed() {
    PassingFood::pressed();
    if (!isDragged) return wobble();
    showBeyondShelf(true);
    get<Animator>()->play("idle");
    game().monkeyAnimator->get<Figure>()->lookAt(this);
}

void ShelfFood::travelAs(int place) {
    if (!get<Collider>()->isOn()) return;
    get<Animator>()->play(gaits[std::min(place, static_cast<int>(std::size(gaits)) - 1)]);
    for (int at = 0; auto& one : worn) one->object().setShown(++at == place);
}

bool ShelfFood::staysInSight() const {
    constexpr float post = 0.6f, turningPoint = 3.4f, edge = 5.6f;
    float x = position().x;
    if (!get<Collider>()->isOn()) return false;
    return moveDirection == MoveDirection::Left ? x > turningPoint && x < edge : x > post && x < turningPoint;
}

void ShelfFood::become(int food) {
    foodIndex = food;
    spriteRenderer->picture = game().food[food];
    face->object().setLocalPosition(game().faces[food]);
}

void ShelfFood::swell() {
    constexpr float higher = 0.45f;                         // it still stands on its shelf
    if (!get<Collider>()->isOn() || size == giant) return;  // it is carried or falls, or has swollen already
    size = giant;
    setOrder(spriteRenderer->order + 1);
    motion::stopAll(this);
    object().setLocalPosition(object().localPosition() + Vec2{0, higher});
    scaleTo(this, size, 0.6f).ease(Ease::backOut);
    rideOn();
}

void ShelfFood::setOrder(int order) {
    spriteRenderer->order = face->order = order;
    for (auto& one : worn) one->order = order;
}

void ShelfFood::showBeyondShelf(bool isBeyond) {
    spriteRenderer->masked = face->masked = isBeyond ? Masked::always : Masked::inside;
    for (auto& one : worn) one->masked = face->masked;
}

/// The monkey does not think of anything yet, but a finger is answered all the same.
void ShelfFood::wobble() {
    SoundManager::instance->playButtonSound(0);
    punchScale(this, {0.25f, 0.25f}, 0.5f);
}

bool ShelfFood::offer() {
    auto taker = firstUnder<MonkeyWithBasket>([&](auto&) { return game().wants(foodIndex); }, {1, 1});
    if (!taker) return false;
    accept();
    taker->dropComplete();
    dropIntoBasket();
    game().onDropComplete(foodIndex);
    return true;
}

void ShelfFood::dropIntoBasket() {
    object().setParent(game().basket);
    scaleTo(this, size, 0.5f);
    move(this, aboveBasket, 0.5f).then([this] {
        setOrder(game().layer++);
        scaleTo(this, 0.55f * size, 0.3f);
        float beside = 0.42f * static_cast<float>(game().foodCount % 3 - 1);
        move(this, inBasket + Vec2{beside, 0}, 0.3f).then([] {
            play(game().yaySound, {.overlaps = true});
            game().monkeyAnimator->play("a_happy");
        });
    });
}

void ShelfFood::tumbleAway() {
    game().monkeyAnimator->play("shopping_wrong");
    after(1, &ShelfFood::soundPlay);
    PassingFood::tumbleAway(1, 0.1f);
}

/// Where its shelf ends, it is out of view again.
void ShelfFood::arrivedHome() {
    PassingFood::arrivedHome();
    travelAs(game().foodCount);
    showBeyondShelf(false);
}

void ShelfFood::soundPlay() { play(game().noSound, {.overlaps = true}); }

void MonkeyWithBasket::pressed() {
    play(game().heheSound, {.overlaps = true});
    get<Character>()->animator->play("a_hello");
}

/// The shelves are full from the start.
void ShelfFiller::started() {
    game().betweenShelves = pos.front().y - pos.back().y;
    for (int earlier = 5; earlier > 0; earlier--) putOnShelves(static_cast<float>(earlier) * interval * speedOnShelf);
    run(createFood());
}

Routine ShelfFiller::createFood() {
    for (;;) {
        putOnShelves(0);
        co_await seconds(interval);
    }
}

void ShelfFiller::putOnShelves(float alreadyGone) {
    for (int shelf = 0; shelf < static_cast<int>(pos.size()); shelf++) {
        bool goesLeft = shelf == 1, isDue = ++createdCount % 7 == 0 || (!goesLeft && !game().isWantedInSight());
        bool isWanted = isDue && game().thoughtFoodIndex >= 0;
        auto one = copyAt(prefab, pos[shelf] + Vec2{goesLeft ? -alreadyGone : alreadyGone, 0}, this)->get<ShelfFood>();
        one->become(isWanted ? game().thoughtFoodIndex : randomInt(0, static_cast<int>(game().food.size())));
        one->moveDirection = goesLeft ? MoveDirection::Left : MoveDirection::Right;
        one->travelAs(game().foodCount);
        game().isGiant(one->foodIndex) ? one->swell() : one->rideOn();
        constexpr int restless = 2;  // places further on some of it changes shelves
        if (game().foodCount >= restless && createdCount % 3 == 0) one->after(randomFloat(2.4f, 4), &ShelfFood::hopOver);
    }
}

// ---- The monkey

void SceneManagerMovingShelves::started() {
    enterWithMusic();
    GameManager::instance->disableClickOnScreen = true;
    for (auto& guest : guests) guest->setPosition(guest->position() - outside);
    monkeyAnimator->play("a_hello");
    after(0.8f, [this] { run(thoughtFoodCreate()); });
}

/// Somebody small came along in the basket, and has begun already.
Routine SceneManagerMovingShelves::stowawayAppears() {
    constexpr float hidden = 0.8f;
    co_await seconds(0.9f);
    stowaway->object().show();
    Vec2 place = stowaway->object().localPosition();
    stowaway->object().setLocalPosition(place - Vec2{0, hidden});
    play(heheSound, {.overlaps = true});
    co_await moveLocal(stowaway, place, 0.35f).ease(Ease::backOut);
    stowaway->play("eat");
    monkeyAnimator->get<Figure>()->lookAt(stowaway);
    monkeyAnimator->play("scared");
}

bool SceneManagerMovingShelves::isWantedInSight() const {
    return std::ranges::any_of(findAll<ShelfFood>(),
                               [this](auto& one) { return one->foodIndex == thoughtFoodIndex && one->staysInSight(); });
}

bool SceneManagerMovingShelves::wants(int food) const {
    return std::ranges::any_of(thoughts, [food](auto& one) { return one.food == food; });
}

/// Something new, if possible one that is just coming by.
int SceneManagerMovingShelves::nextWish() const {
    auto isNew = [this](int one) { return std::ranges::find(wishes, one) == wishes.end(); };
    std::vector<int> near, others;
    for (auto& one : findAll<ShelfFood>())
        if (isNew(one->foodIndex) && one->staysInSight()) near.push_back(one->foodIndex);
    for (int one = 0; one < static_cast<int>(food.size()); one++)
        if (isNew(one)) others.push_back(one);
    return randomOf(near.empty() ? others : near);
}

/// In a new place somebody comes along.
void SceneManagerMovingShelves::welcome(Ref<Object> guest) {
    guest->get<Animator>()->play("happy");
    jump(guest, guest->position() + outside, 0.8f, 3, 1).then([guest] { guest->get<Animator>()->play("hungry"); });
}

/// At first the monkey thinks of one food, later of two at once.
Routine SceneManagerMovingShelves::thoughtFoodCreate() {
    constexpr int most = 2;
    constexpr float small = 0.74f, apart = 0.68f;
    if (foodCount > 0) co_await seconds(0.9f);
    bubble->hide();
    tick->hide();
    co_await seconds(0.15f);
    bubble->show();
    int count = foodCount == 0 ? 1 : std::min(most, numberOfFoodToCollect - foodCount);
    for (int i = 0; i < count; i++) {
        int kind = nextWish();
        wishes.push_back(kind);
        auto thought = copy(thoughtPrefab, bubble);
        thought->get<Sprite>()->picture = food[kind];
        thought->child(0)->setLocalPosition(faces[kind]);
        if (count > 1) {
            thought->setLocalScale(small);
            thought->setLocalPosition(thought->localPosition() + Vec2{i == 0 ? -apart : apart, 0});
        }
        thoughts.push_back({kind, thought});
    }
    thoughtFoodIndex = thoughts.front().food;
    changeFood();
    GameManager::instance->disableClickOnScreen = false;
}

/// All on the shelves is dressed for the place, and the last wish is a large one.
void SceneManagerMovingShelves::changeFood() {
    for (auto& one : findAll<ShelfFood>()) {
        one->travelAs(foodCount);
        if (isGiant(one->foodIndex)) one->swell();
    }
}

HelpingHand::Move SceneManagerMovingShelves::wantedFood() const {
    for (auto& one : findAll<ShelfFood>())
        if (wants(one->foodIndex) && std::abs(one->position().x - 3.2f) < 1.6f) return {one, basket->child("Inside")};
    return {};
}

void SceneManagerMovingShelves::onDropComplete(int found) {
    isTutorialComplete = true;
    hideHint();
    monkeyAnimator->get<Figure>()->lookAround();
    monkeyAnimator->play("shopping_correct");
    foodCount++;
    auto thought = std::ranges::find(thoughts, found, &Thought::food);
    Ref<Object> picture = thought->picture;
    thoughts.erase(thought);
    thoughtFoodIndex = thoughts.empty() ? -1 : thoughts.front().food;
    copyAt(objectTemplate("core/effects/pop"), picture->position());
    after(thoughts.empty() ? 0.9f : 0.f, [picture] { picture->destroy(); });
    get<Journey>()->getOn(static_cast<float>(foodCount) / static_cast<float>(numberOfFoodToCollect));
    tick->setShown(thoughts.empty());
    if (foodCount <= static_cast<int>(guests.size())) welcome(guests[foodCount - 1]);
    for (int place = 1; auto& hat : hats) hat->setShown(place++ == std::min(foodCount, static_cast<int>(hats.size())));
    if (foodCount == 3) run(stowawayAppears());
    if (!thoughts.empty()) {
        changeFood();
    } else if (foodCount < numberOfFoodToCollect) {
        run(thoughtFoodCreate());
    } else {
        GameManager::instance->disableClickOnScreen = true;
        run(feast());
    }
}

/// All who sit at the table fill the view.
void SceneManagerMovingShelves::comeNearer(float least) {
    constexpr float sides = 6.3f, floor = -4.9f;
    auto camera = mainCamera();
    float size = sizeToShow(camera, {sides, least});
    zoomTo(camera, size, 1).ease(Ease::sineInOut);
    move(camera, {0.3f, floor + size}, 1).ease(Ease::sineInOut);
}

/// Whoever eats something looks like it.
Routine SceneManagerMovingShelves::takeAfter(std::vector<Ref<Object>> foods) {
    auto colourEater = [this](const Ref<Object>& eaten) {
        if (eaten->isShown()) return false;
        auto away = [&](auto& one) { return distance(one->template get<Figure>()->point("mouth"), eaten->position()); };
        auto eater = *std::ranges::min_element(eaters, {}, away);
        auto kind = std::ranges::find(food, eaten->get<Sprite>()->picture) - food.begin();
        if (auto looks = eater->get<TakesAfter>()) looks->taste(static_cast<size_t>(kind));
        copyAt(objectTemplate("core/effects/puff"), eaten->position());
        punchScale(eater, {0.2f, -0.15f}, 0.6f);
        return true;
    };
    while (!foods.empty()) {
        co_await nextFrame();
        std::erase_if(foods, colourEater);
    }
}

/// The shelves make room for a table, and the basket is unpacked.
Routine SceneManagerMovingShelves::feast() {
    co_await seconds(0.6f);
    bubble->hide();
    tick->hide();
    play(cheerSound, {.overlaps = true});
    monkeyAnimator->play("a_happy");
    moveBy(shelves, {13, 0}, 0.9f).then([this] { shelves->hide(); });
    co_await seconds(0.2f);
    JoinsIn::call();
    table->object().show();
    comeNearer(3.7f);
    co_await move(table, {0, table->position().y + 6}, 0.7f).ease(Ease::backOut);

    co_await seconds(0.35f);  // until all have their seats
    std::vector<Ref<Object>> foods;
    for (auto& food : basket->allBelow<ShelfFood>()) foods.push_back(food);
    for (size_t i = 0; i < foods.size(); i++) {
        bool isLast = i + 1 == foods.size();
        Vec2 place = firstOnTable + Vec2{static_cast<float>(i) * betweenFoods, 0};
        if (isLast) place += giantAside;
        foods[i]->setParent(table);
        foods[i]->get<ShelfFood>()->setOrder(layer++ + aboveTable);
        foods[i]->get<ShelfFood>()->remove();
        scaleTo(foods[i], isLast ? 1.35f : 1.1f, 0.5f);
        jump(foods[i], table->object().world()(place), 0.2f, 1, 0.5f);  // below all faces
        play(yaySound);
        co_await seconds(0.1f);
    }
    stowaway->object().setParent(table);
    shiftOrder(stowaway, aboveTable);
    constexpr float toEdge = 1.25f;
    stowaway->object().setLocalPosition({std::min(tableEnd.x, mainCamera()->view().max.x - toEdge), tableEnd.y});
    stowaway->object().setLocalScale(0);
    scaleTo(stowaway, 1.15f, 0.5f).ease(Ease::backOut);
    co_await seconds(0.5f);
    std::vector<Ref<Object>> hungry(eaters.begin(), eaters.end());
    run(takeAfter(foods));
    co_await table->share(foods, hungry);
    play(heheSound);
    comeNearer(4.8f);
    shiftOrder(stowaway, behindGuests);
    scaleTo(stowaway, huge, 1.2f).ease(Ease::backOut);  // the smallest has eaten the most
    jump(stowaway, behindTable, 2, 1, 0.8f);
    for (auto& eater : eaters) eater->play("dance");
    co_await seconds(0.8f);
    circleMaskForGameEndTransition->setPosition(monkeyAnimator->get<Figure>()->point("mouth"));
    gameOver();
}

}  // namespace moving_shelves
