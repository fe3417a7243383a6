#include "games/mazes/candy_factory/candy_factory.h"

#include "engine/touch.h"
#include "games/mazes/tile_maze/tiles.h"
#include "games/mazes/tile_maze/walker.h"

namespace candy_factory {

namespace {
constexpr Vec2 reach{3, 3};         // around what is let go
constexpr float coneHeight = 2.7f;  // up to the middle of the first sweet
constexpr float sweetHeight = 0.53f;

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
}  // namespace

// ---- Sweets

void Candy::pressed() {
    FoundThing::pressed();
    auto on = object().parent();
    if (!isDragged || !on) return;
    homePlace = position();
    tower = object().getAbove<Cone>();
    for (auto below = on; below && !tower; below = below->parent())
        if (auto sweet = below->get<Candy>()) tower = sweet->tower;  // that one glides back
    shiftOrder(this, -liftOf(*on));
    object().setParent(nullptr);
    object().setLocalTurn(0);
}

void Candy::released() {
    if (!isLetGo()) return Drag::released();
    auto& game = *CandyFactory::instance;
    // Between a cone and a mouth, the mouth wins.
    if (auto eater = nearest<Eater>(position())) {
        endHold();
        settle();
        return eater->eating(this);
    }
    auto cone = nearest<Cone>(position());
    if (!cone) return Drag::released();
    play(game.dropSound, {.overlaps = true});
    onAccepted(this);
    endHold();
    cone->put(this);
    arrivedHome();
    if (!std::exchange(wasPlaced, true)) game.workshop->countPlaced();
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
}

void Cone::put(Ref<Object> candy) {
    Ref<Object> top = &object();
    while (auto next = sweetOn(*top)) top = next;
    candy->setParent(top);
    shiftOrder(candy, liftOf(*top));
    candy->setLocalTurn(0);
    moveLocal(candy, {0, top == &object() ? coneHeight : sweetHeight}, 0.15f);
    candy->get<Box>()->size = {1.9f, 1.45f};  // the next one lies in front of its upper part
    punchScale(candy, {0.15f, -0.2f}, 0.5f);
}

void Cone::pressed() {
    homePlace = object().parent()->world()(place);
    Drag::pressed();
    play(CandyFactory::instance->tapSound);
}

void Cone::released() {
    if (isLetGo())
        if (auto eater = nearest<Eater>(position() + Vec2{0, 1})) {
            endHold();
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
    for (auto& collider : food->allBelow<Collider>()) collider->setOn(false);
    int sweets = static_cast<int>(food->allBelow<Candy>().size());
    figure->get<Animator>()->play(eats);
    play(game.eatingSound);
    constexpr int beforeFaces = 20;
    shiftOrder(food, beforeFaces);
    move(food, figure->point("mouth"), 0.3f);
    scaleTo(food, 0.1f, 0.45f).ease(Ease::quadIn).then([food] {
        int eaten = static_cast<int>(food->allBelow<Candy>().size());  // one may just have come back to its tower
        food->destroy();
        CandyFactory::instance->countEaten(eaten);
    });
    scaleTo(figure, figure->object().localScale() * Vec2{1 + 0.012f * static_cast<float>(sweets), 1}, 0.5f);
}

// ---- The game

void CandyFactory::started() {
    beginGame();
    shuffle(candies);
    startLevel();
}

std::vector<Ref<Object>> CandyFactory::itemsOf(int level) {
    size_t count = candies.size();
    auto start = candies.begin();
    return {start + level * count / 3, start + (level + 1) * count / 3};
}

/// The bear eats it at once, and gets rounder.
void CandyFactory::keep(CollectableTile& tile) {
    uneaten++;
    character->act("gulps");
    play(eatingSound);
    float eaten = static_cast<float>(found.size()), side = character->look->localScale().x;
    // Whatever size it has just now: it may still be coming out of a pipe.
    scaleTo(character->look, {std::copysign(1 + 0.1f * eaten, side), 1 + 0.02f * eaten}, 0.3f).ease(Ease::backOut);
    tile.destroy();
}

void CandyFactory::levelDone() {
    tick->show();
    tick->setLocalScale(0.1f);
    scaleTo(tick, 1, 0.5f).ease(Ease::backOut);
}

void CandyFactory::tickTapped() {
    tick->hide();
    goOn();
}

Routine CandyFactory::feed() {
    moveLocal(tiers, tiers->localPosition() + Vec2{12, 0}, 1).ease(Ease::quadIn);
    co_await moveLocal(table, table->localPosition() + Vec2{0.6f, 0}, 1);
    eater = randomOf(eaters);
    Vec2 place = eater->object().localPosition();
    eater->object().setLocalPosition(place + Vec2{6, 0});
    eater->show();
    eater->figure->get<Animator>()->play("walk");
    co_await moveLocal(eater, place, 1.5f).ease(Ease::linear);
    eater->figure->get<Animator>()->play("idle");
}

void CandyFactory::countEaten(int eaten) {
    uneaten -= eaten;
    if (uneaten > 0 || std::exchange(isFed, true)) return;  // an empty cone may follow
    eater->figure->get<Animator>()->play("happy");
    endCircle->setPosition(eater->position() + Vec2{0, 3});
    gameOver();
}

HelpingHand::Move CandyFactory::placingMove() {
    if (tick->isShown()) return {.thing = tick};
    Ref<Object> goal;
    if (eater)
        goal = eater;
    else
        goal = lowest(findAll<Cone>());
    for (auto& sweet : findAll<Candy>())
        if (sweet->get<Collider>()->isOn() && (eater || !sweet->wasPlaced)) return {sweet, goal};
    return {};
}

}  // namespace candy_factory
