#include "games/vehicles/cart_to_engine/cart_to_engine.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace cart_to_engine {

namespace {
constexpr Vec2 farRight{18.48f, 1.5f};
constexpr float atStation = 0.5f, farLeft = -18, cartsOutside = 20, betweenCarts = 4.4f;

void act(Ref<Object> thing, const std::string& state) { thing->child(0)->get<Animator>()->play(state); }
}  // namespace

// ---- Places and carts

bool TrainPart::isPaintedLike(const Cart& cart) const {
    return body->colour == cart.body->colour && pattern->picture == cart.pattern->picture;
}

void Cart::pressed() {
    Drag::pressed();
    if (isDragged) shadow->hide();
}

void Cart::released() {
    if (isLetGo()) {
        auto& game = *CartToEngineGame::instance;
        game.letDrag(false);
        auto place = firstUnder<TrainPart>([&](auto& one) {
            if (one.isPaintedLike(*this)) return true;
            game.hideHint();
            return false;
        });
        if (place) couple(place);
    }
    Drag::released();
}

void Cart::arrivedHome() {
    Drag::arrivedHome();
    shadow->show();
    CartToEngineGame::instance->letDrag(true);
}

void Cart::couple(Ref<TrainPart> place) {
    accept();
    place->empty->hide();
    place->get<Box>()->setOn(false);
    object().setParent(CartToEngineGame::instance->train);
    setPosition({place->empty->position().x, 0.77f});
    object().setLocalScale(1.1f);
    punchScale(this, {0.12f, -0.1f}, 0.5f);
    place->dropComplete();
    CartToEngineGame::instance->coupled(place);
}

// ---- The story

void CartToEngineGame::started() {
    beginGame();
    run(story());
}

Routine CartToEngineGame::story() {
    while (roundCount < gameRound) {
        co_await trainComes();
        co_await until([this] { return dropCount == 1; });
        co_await callNextCarts();
        co_await until([this] { return dropCount == 2; });
        roundCount++;
        dropCount = 0;
        if (roundCount == gameRound) co_return gameOver(run(trainLeaves()));
        co_await trainLeaves();
    }
}

Routine CartToEngineGame::trainComes() {
    train = copyAt(engine, farRight)->get<TrainPart>();
    choosePaint();
    paintEngine();
    for (int i = 0; i < 3; i++) addCart(i, i, enginePattern);
    seatPassengers();
    play(trainSound);
    co_await move(train, {atStation, farRight.y}, 2).ease(Ease::quadOut);
    act(train, "idling");
    play(helloSound);
    play(boingSound);
    co_await bringCarts();
    showHint(carts.at(engineColour), train->places.at(0));
}

/// Those left over leave; the next ones have the engine's colour, and one has its pattern, too.
Routine CartToEngineGame::callNextCarts() {
    co_await takeCartsAway();
    for (int i = 0; i < 3; i++) addCart(i, engineColour, i);
    co_await bringCarts();
}

Routine CartToEngineGame::trainLeaves() {
    play(boingSound);
    co_await takeCartsAway();
    play(byeByeSound);
    for (auto& place : train->places) act(place->passenger, "wave");
    play(trainSound);
    act(train, "engine");
    if (roundCount < gameRound) Journey::getAllOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    co_await move(train, {farLeft, farRight.y}, 2).ease(Ease::quadIn);
    train->destroy();
}

Routine CartToEngineGame::bringCarts() {
    co_await move(rail, {0, rail->position().y}, 1.7f).ease(Ease::quadOut);
    for (auto& one : carts) one->homePlace = one->position();
    letDrag(true);
}

Routine CartToEngineGame::takeCartsAway() {
    InputLock::Hold still(GameManager::instance->worldLock);
    co_await move(rail, {farLeft, rail->position().y}, 0.9f).ease(Ease::quadIn);
    for (Object* left : rail->children()) left->destroy();
    rail->setPosition({cartsOutside, rail->position().y});
}

void CartToEngineGame::coupled(Ref<TrainPart> place) {
    act(place->passenger, "happy");
    play(yaySound);
    dropCount++;
}

HelpingHand::Move CartToEngineGame::nextMove() {
    if (!train) return {};
    for (auto& one : carts)
        for (auto& place : train->places)
            if (one && !one->isDropped && one->get<Box>()->isWorking() && place->get<Box>()->isOn() && place->isPaintedLike(*one))
                return {one, place};
    return {};
}

void CartToEngineGame::letDrag(bool isAllowed) {
    for (auto& one : carts)
        if (one && !one->isDropped) one->get<Box>()->setOn(isAllowed);
}

// ---- Paint and passengers

/// The first three colours and patterns are those of this engine and its carts.
void CartToEngineGame::choosePaint() {
    for (int k = 0; k < 3; k++) {
        int colour = randomInt(k, static_cast<int>(bodyColours.size()));
        std::swap(bodyColours[k], bodyColours[colour]);
        std::swap(trimColours[k], trimColours[colour]);
        std::swap(patterns[k], patterns[randomInt(k, static_cast<int>(patterns.size()))]);
    }
    enginePattern = randomInt(0, 3);
    engineColour = randomInt(0, 3);
}

void CartToEngineGame::paintEngine() {
    auto& paint = *train;
    paint.pattern->picture = patterns.at(enginePattern);
    paint.body->colour = bodyColours.at(engineColour);
    for (auto& part : {paint.pattern, paint.roof, paint.pipe, paint.front}) part->colour = trimColours.at(engineColour);
}

void CartToEngineGame::addCart(int i, int colour, int pattern) {
    auto made = copyAt(cart, {cartsOutside + (i - 1) * betweenCarts, -3}, rail)->get<Cart>();
    made->pattern->picture = patterns.at(pattern);
    made->pattern->colour = made->rim->colour = trimColours.at(colour);
    made->body->colour = bodyColours.at(colour);
    carts.resize(3);
    carts[i] = made;
}

void CartToEngineGame::seatPassengers() {
    shuffle(passengers);
    for (size_t i = 0; i < 2; i++) {
        auto place = train->places.at(i);
        place->passenger = copyAt(passengers.at(i), place->position(), place);
        place->passenger->setLocalScale(place->passenger->localScale() / 1.5f);
    }
}

std::string CartToEngineGame::mistakeInScene() const {
    if (bodyColours.size() < 3 || bodyColours.size() != trimColours.size())
        return "it needs three or more bodyColours, and as many trimColours";
    if (patterns.size() < 3) return "it needs three or more patterns";
    return passengers.size() < 2 ? "it needs two or more passengers" : "";
}

}  // namespace cart_to_engine
