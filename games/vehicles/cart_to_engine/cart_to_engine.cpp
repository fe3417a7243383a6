#include "games/vehicles/cart_to_engine/cart_to_engine.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"

namespace cart_to_engine {

namespace {
constexpr Vec2 farRight{18.48f, 1.5f};
constexpr float atStation = 0.5f, farLeft = -18, cartsOutside = 20, betweenCarts = 4.4f;

void act(Ref<Object> thing, const std::string& state) { thing->child(0)->get<Animator>()->play(state); }
}  // namespace

// ---- Places and carts

bool TrainPart::isPaintedLike(const Cart& cart) const {
    return eBody->colour == cart.cBody->colour && ePattern->picture == cart.cPattern->picture;
}

void Cart::pressed() {
    homePlace = position();
    Drag::pressed();
    if (isDragged) shadow->hide();
}

void Cart::released() {
    if (isLetGo()) {
        auto& game = *CartToEngineGame::instance;
        game.colliderActivateDeactivate(false);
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
    CartToEngineGame::instance->colliderActivateDeactivate(true);
}

void Cart::couple(Ref<TrainPart> place) {
    accept();
    place->eCart->hide();
    place->get<Box>()->setOn(false);
    object().setParent(CartToEngineGame::instance->engineInstantiated);
    setPosition({place->eCart->position().x, 0.77f});
    object().setLocalScale(1.1f);
    punchScale(this, {0.12f, -0.1f}, 0.5f);
    place->dropComplete();
    CartToEngineGame::instance->coupled(place);
}

// ---- The story

void CartToEngineGame::started() {
    enterWithMusic();
    run(story());
}

Routine CartToEngineGame::story() {
    while (roundCount < gameRound) {
        co_await startGame();
        co_await until([this] { return dropCount == 1; });
        co_await callNextCarts();
        co_await until([this] { return dropCount == 2; });
        roundCount++;
        dropCount = 0;
        co_await resetGame();
    }
    co_await ride();
    gameOver();
}

Routine CartToEngineGame::startGame() {
    engineInstantiated = copyAt(engine, farRight)->get<TrainPart>();
    coloursAndPatternsSet();
    engineSet();
    cartSet1();
    playersSet();
    play(trainSound);
    move(engineInstantiated, {atStation, farRight.y}, 2).ease(Ease::quadOut).then([this] {
        act(engineInstantiated, "engineIdle");
        play(helloSound);
        play(boingSound);
    });
    co_await seconds(roundCount == 0 ? 1.2f : 0.3f);  // later the child knows what they are for
    co_await bringCarts();
    showHint(cartInstantiated.at(eColourIndexNo), engineInstantiated->eCarts.at(0));
}

/// Those left over leave; the next ones have the engine's colour, and one has its pattern, too.
Routine CartToEngineGame::callNextCarts() {
    co_await takeCartsAway();
    cartSet2();
    co_await bringCarts();
}

Routine CartToEngineGame::resetGame() {
    play(boingSound);
    run(takeCartsAway());
    byeBye();
    play(trainSound);
    act(engineInstantiated, "engine");
    trains.push_back(engineInstantiated);
    if (roundCount < gameRound) get<Journey>()->getOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    auto leaving = move(engineInstantiated, {farLeft, farRight.y}, 2).ease(Ease::quadIn);
    co_await seconds(1.2f);  // the next one follows close behind
    if (roundCount == gameRound) co_await leaving;
}

/// All three trains meet, full of passengers and as large as there is room.
Routine CartToEngineGame::ride() {
    struct Place {
        Vec2 at;
        float size;
    };
    float width = mainCamera()->view().size().x, wide = std::min(width / 13.3f, 1.55f);
    Place places[] = {
        {{-3.1f * wide, 0.6f}, 0.5f * wide}, {{0.4f, -2.75f}, std::min(0.88f * wide, 1.05f)}, {{3.5f * wide, 0.6f}, 0.5f * wide}};
    play(trainSound);
    for (size_t i = 0; i < trains.size(); i++) {
        auto [at, size] = places[i % std::size(places)];
        engineInstantiated = trains[i];
        engineInstantiated->object().setLocalScale(engineInstantiated->object().localScale() * size);
        engineInstantiated->setPosition({at.x + 16, at.y});
        move(engineInstantiated, at, 1.6f + 0.2f * static_cast<float>(i)).ease(Ease::quadOut);
        everyPlayer("a_hello");
    }
    co_await seconds(1.9f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(yaySound);
    for (auto& train : trains) {
        engineInstantiated = train;
        everyPlayer("a_happy");
        jump(train, train->position(), 0.4f, 2, 0.8f);
        co_await seconds(0.5f);
    }
}

Routine CartToEngineGame::bringCarts() {
    co_await move(cartParent, {0, cartParent->position().y}, 1.7f).ease(Ease::quadOut);
    GameManager::instance->worldLock = false;
    colliderActivateDeactivate(true);
}

Routine CartToEngineGame::takeCartsAway() {
    co_await move(cartParent, {farLeft, cartParent->position().y}, 0.9f).ease(Ease::quadIn);
    for (Object* left : cartParent->children()) left->destroy();
    cartParent->setPosition({cartsOutside, cartParent->position().y});
}

void CartToEngineGame::coupled(Ref<TrainPart> place) {
    GameManager::instance->worldLock = true;
    hideHint();
    act(place->player, "a_happy");
    play(yaySound);
    dropCount++;
}

HelpingHand::Move CartToEngineGame::nextMove() {
    if (!engineInstantiated) return {};
    for (auto& one : cartInstantiated)
        for (auto& place : engineInstantiated->eCarts)
            if (one && !one->isDropped && one->get<Box>()->isWorking() && place->get<Box>()->isOn() && place->isPaintedLike(*one))
                return {one, place};
    return {};
}

void CartToEngineGame::colliderActivateDeactivate(bool status) {
    for (auto& one : cartInstantiated)
        if (one && !one->isDropped) one->get<Box>()->setOn(status);
}

void CartToEngineGame::byeBye() {
    play(byeByeSound);
    everyPlayer("a_hello");
}

void CartToEngineGame::everyPlayer(const std::string& state) {
    for (auto& place : engineInstantiated->eCarts) act(place->player, state);
}

// ---- Paint and passengers

/// The first three colours and patterns are those of this engine and its carts. No engine has the colour of the last one.
void CartToEngineGame::coloursAndPatternsSet() {
    Colour last = coloursM.at(eColourIndexNo);
    for (int k = 0; k < 3; k++) {
        int colour = randomInt(k, static_cast<int>(coloursM.size()));
        std::swap(coloursM[k], coloursM[colour]);
        std::swap(coloursP[k], coloursP[colour]);
        std::swap(patterns[k], patterns[randomInt(k, static_cast<int>(patterns.size()))]);
    }
    patternIndexNo = randomInt(0, 3);
    do eColourIndexNo = randomInt(0, 3);
    while (coloursM[eColourIndexNo] == last);
}

void CartToEngineGame::engineSet() {
    auto& paint = *engineInstantiated;
    paint.ePattern->picture = patterns.at(patternIndexNo);
    paint.eBody->colour = coloursM.at(eColourIndexNo);
    for (auto& part : {paint.ePattern, paint.eTopBox, paint.ePipe, paint.eFront}) part->colour = coloursP.at(eColourIndexNo);
}

void CartToEngineGame::cartSet(int i, int cIndex, int pIndex) {
    auto made = copyAt(cart, {cartsOutside + (i - 1) * betweenCarts, -3}, cartParent)->get<Cart>();
    made->cPattern->picture = patterns.at(pIndex);
    made->cPattern->colour = made->cTopBox->colour = coloursP.at(cIndex);
    made->cBody->colour = coloursM.at(cIndex);
    cartInstantiated.resize(3);
    cartInstantiated[i] = made;
}

void CartToEngineGame::cartSet1() {
    for (int c = 0; c < 3; c++) cartSet(c, c, patternIndexNo);
}

void CartToEngineGame::cartSet2() {
    for (int p = 0; p < 3; p++) cartSet(p, eColourIndexNo, p);
}

void CartToEngineGame::playersSet() {
    shuffle(players);
    for (size_t i = 0; i < 2; i++) {
        auto place = engineInstantiated->eCarts.at(i);
        place->player = copyAt(players.at(i), place->position(), place);
        place->player->setLocalScale(place->player->localScale() / 1.5f);
    }
}

std::string CartToEngineGame::mistakeInScene() const {
    if (coloursM.size() < 3 || coloursM.size() != coloursP.size()) return "it needs three or more coloursM, and as many coloursP";
    if (patterns.size() < 3) return "it needs three or more patterns";
    return players.size() < 2 ? "it needs two or more players" : "";
}

}  // namespace cart_to_engine
