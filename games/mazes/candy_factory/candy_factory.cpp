#include "games/mazes/candy_factory/candy_factory.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/mazes/engine/tiles.h"
#include "games/mazes/engine/walker.h"

namespace candy_factory {

namespace {
constexpr Vec2 reach{3, 3};          // around what is let go
constexpr float coneHeight = 1.62f;  // up to the middle of the first sweet
constexpr float sweetHeight = 0.62f;

Ref<Object> sweetOn(const Object& below) {
    for (Object* one : below.children())
        if (one->get<Candy>()) return one;
    return nullptr;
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
    stoodOn = object().parent();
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
    if (auto tower = stoodOn ? stoodOn->getAbove<Cone>() : nullptr; tower && !object().parent()) tower->put(this);
    stoodOn = nullptr;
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
    auto& game = *CandyFactory::instance;
    hasEaten = true;
    for (auto& collider : food->allBelow<Collider>()) collider->setOn(false);
    int sweets = static_cast<int>(food->allBelow<Candy>().size());
    figure->get<Animator>()->play(animName);
    play(game.characterEatingSound);
    move(food, figure->point("mouth"), 0.3f);
    scaleTo(food, 0.1f, 0.45f).ease(Ease::quadIn).then([food] {
        int eaten = static_cast<int>(food->allBelow<Candy>().size());  // one may just have come back to its tower
        food->destroy();
        CandyFactory::instance->checkTotalCount(eaten);
    });
    scaleTo(figure, figure->object().localScale() * Vec2{1 + 0.05f * std::sqrt(static_cast<float>(sweets)), 1}, 0.5f);
}

// ---- The game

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

/// Two floors fill the view, and a tablet shows as far ahead as a phone of middle length.
void CandyFactory::started() {
    constexpr float twoFloors = 2.65f, ahead = 4.45f;
    mainCamera()->size = std::max(twoFloors, ahead * screenHeight / screenWidth());
    enterWithMusic();
    shuffle(allCandies);
    startLevel();
}

std::vector<Ref<Object>> CandyFactory::itemsOf(int level) {
    size_t count = allCandies.size();
    auto start = allCandies.begin();
    return {start + level * count / 3, start + (level + 1) * count / 3};
}

/// It gets late in the hall, too.
void CandyFactory::levelOpened() { Journey::getAllOn(static_cast<float>(curLevel)); }

/// The bear eats it at once, and gets rounder.
void CandyFactory::keep(CollectableTile& tile) {
    totalCount++;
    character->act("gulps");
    play(characterEatingSound);
    Vec2 size = character->look->localScale();
    scaleTo(character->look, {size.x * 1.1f, size.y * 1.02f}, 0.3f).ease(Ease::backOut);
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

Routine CandyFactory::feed() {
    co_await moveLocal(tableParent, tableParent->localPosition() - Vec2{2.8f, 0}, 1);
    JoinsIn::call();
    eater = randomOf(allCharacters);
    Vec2 place = eater->object().localPosition();
    eater->object().setLocalPosition(place + Vec2{6, 0});
    eater->show();
    eater->figure->get<Animator>()->play("walk");
    co_await moveLocal(eater, place, 1.5f).ease(Ease::linear);
    eater->figure->get<Animator>()->play("idle");
}

void CandyFactory::checkTotalCount(int eaten) {
    totalCount -= eaten;
    if (totalCount <= 0) run(beFull());
}

/// All guests fill the view, with room above them for what floats there.
void CandyFactory::comeCloser() {
    constexpr float guests = 5.75f, ground = -4.6f, time = 0.8f;  // half the row that they stand in
    float size = std::max(3.7f, guests * screenHeight / screenWidth());
    zoomTo(mainCamera(), size, time).ease(Ease::sineInOut);
    move(mainCamera(), workshop->position() + Vec2{1.1f, ground + size}, time).ease(Ease::sineInOut);
}

/// So many sweets: some of it has to come out again. The smallest, who has fetched it all, has chewed the most gum.
Routine CandyFactory::beFull() {
    for (auto& one : findAll<Eater>())
        if (one->hasEaten) one->figure->get<Animator>()->play("happy");
    comeCloser();
    co_await seconds(0.8f);
    for (auto& one : findAll<Eater>())
        if (one->hasEaten) co_await run(burp(one->figure, 3));
    Vec2 place = cub->position(), size = cub->object().localScale();
    cub->setPosition(inventoryItemPos->position() - Vec2{0, 1});
    cub->object().setLocalScale(size * 0.3f);
    scaleTo(cub, size, 0.4f);
    cub->show();
    play(fallSound);
    co_await jump(cub, place, 0.8f, 1, 0.7f);
    punchScale(cub, {0.25f, -0.25f}, 0.5f);
    co_await seconds(0.5f);
    co_await run(floatInGum());
    circleMaskForGameEndTransition->setPosition(cub->position() + Vec2{0, 1});
    closeCircle(2, 2);
}

/// Each touch blows the bubble larger, until all of them are in it and float. The last touch bursts it.
Routine CandyFactory::floatInGum() {
    constexpr float breaths[] = {0.4f, 0.75f, 1.15f};
    constexpr Vec2 aroundAll{3.6f, 1.75f}, up{0, 0.9f};
    auto animator = cub->get<Animator>();
    auto bubble = copyAt(gum, cub->point("mouth"));
    bubble->setLocalScale(0.2f);
    help->hurry();
    for (float breath : breaths) {
        co_await untilTouched(bubble);
        animator->play("open");
        play(gumSound, {.overlaps = true});
        co_await scaleTo(bubble, breath, 0.4f).ease(Ease::backOut);
    }
    co_await untilTouched(bubble);
    play(gumSound, {.overlaps = true});
    scaleTo(bubble, aroundAll, 0.7f).ease(Ease::backOut);
    co_await move(bubble, Vec2{mainCamera()->position().x, cub->position().y + 2}, 0.7f);
    std::vector<Ref<Object>> all{cub};
    for (auto& one : findAll<Eater>()) all.push_back(one);
    for (auto& one : all) {
        one->getBelow<Animator>()->play("giggle");
        moveBy(one, up, 1).ease(Ease::sineInOut);
    }
    co_await moveBy(bubble, up, 1).ease(Ease::sineInOut);
    co_await untilTouched(bubble);
    copyAt(objectTemplate("core/effects/pop"), bubble->position());
    bubble->destroy();
    play(gumBurst);
    for (auto& one : all) {
        one->getBelow<Animator>()->play("happy");
        moveBy(one, -up, 0.3f).ease(Ease::quadIn);
    }
    co_await seconds(0.3f);
}

Routine CandyFactory::untilTouched(Ref<Object> bubble) {
    auto one = bubble->get<GumBubble>();
    one->isTouched = false;
    awaited = bubble;
    co_await until([one] { return one->isTouched; });
    awaited = nullptr;
}

Routine CandyFactory::burp(Ref<Figure> figure, int bubbles) {
    auto animator = figure->get<Animator>();
    animator->play("open");
    play(burpSound, {.overlaps = true});
    for (int i = 0; i < bubbles; i++) {
        Vec2 besideFace{i % 2 ? 1.2f : -1.2f, 0.3f};
        copyAt(objectTemplate("core/effects/soap_bubble"), figure->point("mouth") + besideFace);
        co_await seconds(0.08f);
    }
    co_await seconds(0.2f);
    animator->play("giggle");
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
