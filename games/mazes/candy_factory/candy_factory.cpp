#include "games/mazes/candy_factory/candy_factory.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/mazes/engine/tiles.h"
#include "games/mazes/engine/walker.h"

namespace candy_factory {

namespace {
constexpr Vec2 reach{3, 3};          // around what is let go
constexpr float coneHeight = 1.62f;  // up to the middle of the first sweet
constexpr float sweetHeight = 0.62f;
constexpr int behindTable = 9;  // orders
constexpr float roof = 7.6f;    // above the floor of the hall

Ref<Object> sweetOn(const Object& below) {
    for (Object* one : below.children())
        if (one->get<Candy>()) return one;
    return nullptr;
}

/// How a sweet looks, on its way to its place in a cone.
Ref<Sprite> pictureOf(const Object& sweet, Ref<Sprite> cone) {
    auto look = createObject("Sweet")->add<Sprite>();
    look->picture = sweet.get<Sprite>()->picture;
    look->order = cone->order + 1;
    look->object().setParent(&cone->object());
    return look;
}

/// So that no cone stays empty while the hand points. There are none before the hall opens.
Ref<Cone> lowest(const std::vector<Ref<Cone>>& cones) {
    auto found = std::ranges::min_element(cones, {}, [](auto& cone) { return cone->object().template allBelow<Candy>().size(); });
    return found == cones.end() ? nullptr : *found;
}

/// The nearest, of all that are near with anything that stands on them.
template <class T>
Ref<T> nearest(Vec2 place) {
    Ref<T> found;
    for (auto& collider : collidersInBox(place, reach))
        if (auto one = collider->object().getAbove<T>())
            if (!found || std::abs(one->position().x - place.x) < std::abs(found->position().x - place.x)) found = one;
    return found;
}

/// Nobody eats before the last tower stands.
Ref<Eater> hungryNear(Vec2 place) { return CandyFactory::instance->eater ? nearest<Eater>(place) : nullptr; }
}  // namespace

// ---- Sweets

void Candy::laidOut() {
    FoundThing::laidOut();
    willAddOffset = true;
}

void Candy::pressed() {
    FoundThing::pressed();
    if (!isDragged) return;
    defaultPosition = position();
    tower = object().getAbove<Cone>();
    for (auto below = object().parent(); below && !tower; below = below->parent())
        if (auto sweet = below->get<Candy>()) tower = sweet->tower;  // it hops
    object().setParent(nullptr);
    object().setLocalTurn(0);
}

void Candy::released() {
    if (!isLetGo()) return Drag::released();
    auto& game = *CandyFactory::instance;
    // Between a cone and a mouth, the mouth wins.
    if (auto eater = hungryNear(position())) {
        settle();
        return eater->eating(this);
    }
    auto cone = nearest<Cone>(position());
    if (!cone) return Drag::released();
    play(game.dropSound, {.overlaps = true});
    onAccepted(this);
    isDragged = false;
    cone->put(this);
    arrivedHome();
    if (!std::exchange(isDrop, true)) game.workshop->checkDropCount();
}

/// Where it has come from: the table, or the tower that it was taken off.
void Candy::arrivedHome() {
    FoundThing::arrivedHome();
    if (tower && !object().parent()) tower->put(this);
    tower = nullptr;
}

// ---- Cones

void Cone::created() {
    Drag::created();
    place = object().localPosition();
    willAddOffset = true;
}

void Cone::put(Ref<Object> candy) {
    Ref<Object> top = &object();
    while (auto next = sweetOn(*top)) top = next;
    candy->setParent(top);
    candy->setLocalTurn(0);
    moveLocal(candy, {0, top == &object() ? coneHeight : sweetHeight}, 0.15f);
    candy->get<Box>()->size = {1.4f, sweetHeight};  // so that a finger can tell one from the next
    punchScale(candy, {0.15f, -0.2f}, 0.5f);
    constexpr size_t whole = 3;
    if (auto face = object().child("Face"); !face->isShown() && object().allBelow<Candy>().size() >= whole) wake(face);
}

void Cone::wake(Ref<Object> face) {
    face->show();
    punchScale(face, {0.8f, 0.8f}, 0.5f);
    play(AudioClip("giggle"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), face->position());
}

void Cone::pressed() {
    defaultPosition = object().parent()->world()(place);
    Drag::pressed();
    play(CandyFactory::instance->tapSound);
}

void Cone::released() {
    if (isLetGo())
        if (auto eater = hungryNear(position() + Vec2{0, 1})) {
            settle();
            return eater->eating(this);
        }
    Drag::released();
}

void Cone::arrivedHome() {
    Drag::arrivedHome();
    object().setLocalPosition(place);
}

/// The higher it is, the more it sways.
void Cone::frame() {
    Drag::frame();
    float height = 0, time = static_cast<float>(gameSeconds());
    for (auto sweet = sweetOn(object()); sweet; sweet = sweetOn(*sweet))
        sweet->setLocalTurn(std::min(0.25f * height++, 1.2f) * std::sin(1.7f * time));
}

// ---- Eating

void Eater::eating(Ref<Object> food) {
    hasEaten = true;
    for (auto& collider : food->allBelow<Collider>()) collider->setOn(false);
    run(lick(food));
}

/// From the top down, so that each sweet is seen to vanish.
Routine Eater::lick(Ref<Object> food) {
    constexpr float lick = 0.22f, fatter = 0.05f;
    auto sweets = food->allBelow<Candy>();
    for (size_t left = sweets.size(); left > 0; left--) {
        figure->get<Animator>()->play(animName);
        play(CandyFactory::instance->characterEatingSound, {.overlaps = true});
        Vec2 toMouth = figure->point("mouth") - sweets[left - 1]->position();
        co_await moveBy(food, toMouth, lick);
        co_await scaleTo(sweets[left - 1], 0, lick).ease(Ease::quadIn);
    }
    scaleTo(figure, figure->object().localScale() * Vec2{1 + fatter * std::sqrt(static_cast<float>(sweets.size())), 1}, 0.5f);
    co_await scaleTo(food, 0, lick);
    int eaten = static_cast<int>(food->allBelow<Candy>().size());  // one may just have come back to its tower
    food->destroy();
    CandyFactory::instance->checkTotalCount(eaten);
}

// ---- The game

void Cornet::wishFor(const std::vector<Ref<Object>>& sweets) {
    wanted = sweets;
    for (auto& sweet : wanted) {
        auto one = pictureOf(*sweet, get<Sprite>());
        one->object().setLocalPosition({0, coneHeight + sweetHeight * static_cast<float>(shadows.size())});
        one->object().setLocalScale(1);
        one->picture = sweet->get<Candy>()->shadow;
        shadows.push_back(one);
    }
}

void Cornet::add(const CollectableTile& sweet) {
    auto found = std::ranges::find(wanted, sweet.item);
    if (found == wanted.end()) return;
    auto one = shadows.at(static_cast<size_t>(found - wanted.begin()));
    Vec2 place = one->object().localPosition();
    one->picture = sweet.item->get<Sprite>()->picture;
    one->setPosition(sweet.position());
    moveLocal(one, place, 0.3f);
    punchScale(one, {0.6f, 0.6f}, 0.6f);
}

void WaitingRoom::invite(const Figure& who) {
    constexpr float small = 0.6f;
    guest = copy(&who.object(), place)->get<Animator>();
    guest->object().setLocalPosition({});
    guest->object().setLocalScale(small);
    guest->play("hungry");
}

/// Whoever is fetched runs ahead, so that the bear does not run over its feet.
void WaitingRoom::frame() {
    constexpr float near = 2.1f, away = 3;
    auto& bear = CandyFactory::instance->character;
    if (hasLeft || !guest || !bear || distance(bear->position(), guest->position()) > near) return;
    hasLeft = true;
    guest->play("run");
    moveBy(place, {away, 0}, 0.35f).ease(Ease::linear).then([this] { place->hide(); });
}

void Lure::frame() {
    constexpr Vec2 alongTheFloor{1, 3};  // the other floor is a long way round
    auto& game = *CandyFactory::instance;
    Ref<CollectableTile> next;
    auto away = [&](auto& sweet) { return ((sweet->position() - game.character->position()) * alongTheFloor).length(); };
    if (game.handleDrag)
        for (auto& sweet : findAll<CollectableTile>())
            if (!sweet->collected && (!next || away(sweet) < away(next))) next = sweet;
    object().setLocalScale(next ? 1.f : 0.f);
    if (next) object().setPosition(next->position());
}

/// All of a maze is in view, from the bear to the guest.
void CandyFactory::started() {
    constexpr float twoFloors = 2.65f, halfMaze = 6.25f;
    mainCamera()->size = std::max(twoFloors, halfMaze * screenHeight / screenWidth());
    enterWithMusic();
    shuffle(allCandies);
    guest = randomOf(allCharacters);
    guest->object().setLocalPosition({4.4f, -3.4f});
    shiftOrder(guest, -behindTable);
    guest->show();
    guest->figure->get<Animator>()->play("hungry");
    startLevel();
}

std::vector<Ref<Object>> CandyFactory::itemsOf(int level) {
    size_t count = allCandies.size();
    auto start = allCandies.begin();
    return {start + level * count / 3, start + (level + 1) * count / 3};
}

/// It gets late in the hall, too.
void CandyFactory::levelOpened() {
    level->object().getBelow<WaitingRoom>()->invite(*guest->figure);
    level->character->object().getBelow<Cornet>()->wishFor(itemsOf(curLevel));
    Journey::getAllOn(static_cast<float>(curLevel));
    for (auto& wall : level->object().allBelow<Sprite>())
        if (wall->picture == wallpapers[0]) wall->picture = wallpapers.at(static_cast<size_t>(curLevel));
}

/// The bear catches it in a leap.
void CandyFactory::keep(CollectableTile& tile) {
    totalCount++;
    character->act("gulps");
    play(dropSound, {.overlaps = true});
    character->object().getBelow<Cornet>()->add(tile);
    level->object().getBelow<WaitingRoom>()->guest->play("happy");
    tile.destroy();
}

void CandyFactory::levelDone() {
    tickObject->show();
    tickObject->setLocalScale(0.1f);
    scaleTo(tickObject, 1, 0.5f).ease(Ease::backOut);
}

void CandyFactory::onTickClick() {
    tickObject->hide();
    goOn();
}

/// The guest comes round to the side where the table has made room.
Routine CandyFactory::feed() {
    constexpr float aside = 2.5f;
    constexpr Vec2 place{-2.5f, -3.7f};
    moveLocal(tableParent, tableParent->localPosition() + Vec2{aside, 0}, 0.8f);
    JoinsIn::call();
    play(fallSound);
    co_await jump(guest, workshop->position() + place, 2.2f, 1, 0.9f);
    shiftOrder(guest, behindTable);
    punchScale(guest, {0.2f, -0.25f}, 0.5f);
    eater = guest;
}

void CandyFactory::checkTotalCount(int eaten) {
    totalCount -= eaten;
    if (totalCount <= 0 && !std::exchange(isFull, true)) run(beFull());  // an empty cone may follow
}

void Treat::pressed() {
    isTouched = true;
    playUnlessAnswered(AudioClip("pop"));
}

/// All guests fill the view, with room above them for what floats there.
void CandyFactory::comeCloser(float floor) {
    constexpr float guests = 6.9f, ground = -4.6f, time = 0.8f;  // half the row that they stand in
    float size = std::max(4.f, guests * screenHeight / screenWidth());
    zoomTo(mainCamera(), size, time).ease(Ease::sineInOut);
    move(mainCamera(), workshop->position() + Vec2{0, floor + ground + size}, time).ease(Ease::sineInOut);
}

/// The smallest, who has fetched it all, comes last, and brings the largest.
Routine CandyFactory::beFull() {
    for (auto& one : findAll<Eater>())
        if (one->hasEaten) one->figure->get<Animator>()->play("happy");
    comeCloser(0);
    moveBy(tableParent, {16, 0}, 0.8f).ease(Ease::quadIn);
    Vec2 place = cub->position(), size = cub->object().localScale();
    cub->setPosition(inventoryItemPos->position() - Vec2{0, 1});
    cub->object().setLocalScale(size * 0.3f);
    scaleTo(cub, size, 0.4f);
    cub->show();
    play(fallSound);
    co_await jump(cub, place, 0.8f, 1, 0.7f);
    punchScale(cub, {0.25f, -0.25f}, 0.5f);
    co_await run(shareGiant());
    circleMaskForGameEndTransition->setPosition(cub->point("mouth"));
    closeCircle(2, 2);
}

/// Up to the roof or down again, one shortly after the other.
Routine CandyFactory::hopTo(std::vector<Ref<Figure>> guests, float floor) {
    constexpr float apart = 0.1f, time = 0.8f;
    comeCloser(floor);
    bool isUp = floor > 0;
    play(isUp ? growSound : fallSound);
    std::vector<Ref<Object>> pipes{inventoryItemPos, &workshop->wormHole->object()};  // they reach through the roof
    if (isUp)
        for (auto& pipe : pipes) pipe->hide();
    for (auto& one : guests) {
        jump(one, one->position() + Vec2{0, isUp ? roof : -roof}, 1.5f, 1, time);
        co_await seconds(apart);
    }
    co_await seconds(time);
    if (!isUp)
        for (auto& pipe : pipes) pipe->show();
}

/// An ice that breaks through the roof, with all the sweets that the child has found. The friends eat their way down it: each
/// touch hands out the uppermost.
Routine CandyFactory::shareGiant() {
    constexpr float size = 1.7f, drop = 0.13f, bite = 0.45f, next = 0.25f;
    constexpr size_t underRoof = 5;  // sweets
    constexpr Vec2 amongThem{0, -3.9f}, higher{0, 2};
    auto ice = copyAt(giant, workshop->position() + amongThem);
    ice->setLocalScale(0.f);
    play(growSound);
    co_await scaleTo(ice, size, 0.5f).ease(Ease::backOut);
    std::vector<Ref<Figure>> guests{cub};
    for (auto& one : findAll<Eater>()) {
        guests.push_back(one->figure);
        one->get<Collider>()->setOn(false);  // wherever the finger comes down, it helps
    }
    std::vector<Ref<Object>> sweets;
    for (auto& kind : allCandies) {
        if (sweets.size() == underRoof) {
            copyAt(objectTemplate("core/effects/puff"), workshop->position() + Vec2{0, 3.5f});
            run(hopTo(guests, roof));
            moveBy(ice, higher, 0.8f);
        }
        auto sweet = copyAt(kind, inventoryItemPos->position());
        sweet->get<Collider>()->setOn(false);
        sweet->setParent(ice);
        shiftOrder(sweet, 35);
        scaleTo(sweet, 1, drop);
        co_await moveLocal(sweet, {0, coneHeight + sweetHeight * static_cast<float>(sweets.size())}, drop).ease(Ease::quadIn);
        play(dropSound, {.overlaps = true});
        sweets.push_back(sweet);
    }
    co_await seconds(0.8f);  // until all are up there
    for (auto& one : guests) one->lookAt(sweets.back());
    help->hurry();
    for (; !sweets.empty(); sweets.pop_back()) {
        if (sweets.size() == underRoof) {
            moveBy(ice, -higher, 0.8f);
            co_await run(hopTo(guests, 0));
        }
        co_await untilTouched(ice, sweets.back());
        play(tapSound, {.overlaps = true});
        auto guest = guests.at(sweets.size() % guests.size());
        auto sweet = sweets.back();
        sweet->setParent(nullptr);
        scaleTo(sweet, 0.5f, bite).ease(Ease::quadIn);
        jump(sweet, guest->point("mouth"), 0.8f, 1, bite).then([this, sweet, guest] {
            sweet->destroy();
            guest->get<Animator>()->play("eat");
            play(characterEatingSound, {.overlaps = true});
        });
        co_await seconds(next);
    }
    co_await untilTouched(ice, ice);
    play(fallSound);
    copyAt(objectTemplate("core/effects/success"), ice->position() + Vec2{0, 1});
    ice->destroy();
    for (auto& one : guests) one->get<Animator>()->play("happy");
}

/// To a child that only looks on the treat hands itself round.
Routine CandyFactory::untilTouched(Ref<Object> treat, Ref<Object> part) {
    constexpr float patience = 5, apart = 0.5f;
    auto one = treat->get<Treat>();
    one->isTouched = false;  // while they hopped
    awaited = part;
    Standstill looksOn;
    float enough = isTreatAlone ? apart : patience;
    auto isTime = [&] { return one->isTouched || looksOn.count() > enough; };
    co_await until(isTime);
    isTreatAlone = !std::exchange(one->isTouched, false);
    awaited = nullptr;
}

HelpingHand::Move CandyFactory::placingMove() {
    if (tickObject->isShown()) return {.thing = tickObject};
    if (awaited) return {.thing = awaited};
    Ref<Object> goal;
    if (eater)
        goal = eater;
    else
        goal = lowest(findAll<Cone>());
    for (auto& sweet : findAll<Candy>())
        if (sweet->get<Collider>()->isOn() && (eater || !sweet->isDrop)) return {sweet, goal};
    return {};
}

}  // namespace candy_factory
