#include "games/vehicles/cart_to_engine/cart_to_engine.h"

#include <numbers>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/particles.h"

namespace cart_to_engine {

namespace {
constexpr Vec2 farRight{18.48f, 1.5f};
constexpr float atStation = 0.5f, farLeft = -18, cartsOutside = 20, betweenCarts = 4.4f;

constexpr float rail = -4.05f, radius = 3.75f, wayRound = 2 * std::numbers::pi_v<float> * radius;  // of the looping
constexpr size_t partsOfTrain = 3;
constexpr float onRails = 0.62f;  // the size of a train there

void act(Ref<Object> thing, const std::string& state) { thing->child(0)->get<Animator>()->play(state); }
}  // namespace

// ---- Places and carts

bool TrainPart::isPaintedLike(const Cart& cart) const {
    return eBody->colour == cart.cBody->colour && ePattern->picture == cart.cPattern->picture;
}

void Cart::pressed() {
    defaultPosition = position();
    Drag::pressed();
    if (isDragged) shadow->hide();
}

void Cart::released() {
    if (isLetGo()) {
        auto& game = *SceneManagerCartToEngine::instance;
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
    SceneManagerCartToEngine::instance->colliderActivateDeactivate(true);
}

void Cart::couple(Ref<TrainPart> place) {
    accept();
    place->eCart->hide();
    place->get<Box>()->setOn(false);
    object().setParent(SceneManagerCartToEngine::instance->engineInstantiated);
    setPosition({place->eCart->position().x, 0.77f});
    object().setLocalScale(1.1f);
    load->setParent(this, false);
    load->setLocalPosition({});
    punchScale(this, {0.12f, -0.1f}, 0.5f);
    place->dropComplete();
    SceneManagerCartToEngine::instance->coupled(place);
}

// ---- The story

void SceneManagerCartToEngine::started() {
    enterWithMusic();
    run(story());
}

Routine SceneManagerCartToEngine::story() {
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

Routine SceneManagerCartToEngine::startGame() {
    constexpr float near = 8;  // nobody waits for the first one
    engineInstantiated = copyAt(engine, {roundCount == 0 ? near : farRight.x, farRight.y})->get<TrainPart>();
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
Routine SceneManagerCartToEngine::callNextCarts() {
    co_await takeCartsAway();
    cartSet2();
    co_await bringCarts();
}

/// The child lets the finished train whistle, and it is off.
Routine SceneManagerCartToEngine::resetGame() {
    constexpr float patience = 3;
    play(boingSound);
    run(takeCartsAway());
    byeBye();
    if (roundCount == gameRound) co_await run(takeAboard());
    isReady = true;
    co_await nextTouch(patience);
    isReady = false;
    hideHint();
    play(trainSound);
    copyAt(objectTemplate("core/effects/hearts"), engineInstantiated->ePipe->position() + Vec2{0, 1.5f});
    everyPlayer("a_happy");
    co_await punchScale(engineInstantiated, {0.06f, -0.08f}, 0.4f);
    act(engineInstantiated, "engine");
    trains.push_back(engineInstantiated);
    if (roundCount < gameRound) get<Journey>()->getOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    constexpr float following = 0.7f;  // so close behind comes the next one
    auto leaving = leave(roundCount < gameRound ? 2 : 1.2f);
    if (roundCount == gameRound)
        co_await leaving;
    else
        co_await seconds(following);
}

/// The first one hops along for joy. Balloons take a train with them, and penguins rock it.
Tween SceneManagerCartToEngine::leave(float seconds) {
    constexpr float high = 1, steep = -5, low = 0.6f;  // hats stay in the picture
    std::string load = carriers.at(static_cast<size_t>(roundCount - 1) % carriers.size())->name;
    Vec2 away{farLeft, farRight.y};
    if (load == "Balloons") {
        turnTo(engineInstantiated, steep, seconds / 2);
        return move(engineInstantiated, away + Vec2{0, high}, seconds).ease(Ease::quadIn);
    }
    bool isRocking = load == "Penguins";
    if (isRocking) turnTo(engineInstantiated, 9, seconds / 5).ease(Ease::sineInOut).loops(5, Loop::backAndForth);
    return jump(engineInstantiated, away, low, isRocking ? 2 : 4, seconds).ease(Ease::quadIn);
}

/// Those who stand by the rails get on the last train.
Routine SceneManagerCartToEngine::takeAboard() {
    constexpr Vec2 onBoiler{0.47f, 0.58f};  // of all that is painted
    Rect roof = engineInstantiated->eTopBox->bounds(), body = engineInstantiated->eBody->bounds();
    co_await seconds(0.6f);
    GameManager::instance->disableClickOnScreen = false;
    help->hurry();
    auto first = run(climbAboard(watchers.at(0), {roof.middle().x, roof.max.y - 0.2f}));
    co_await run(climbAboard(watchers.at(1), body.min + body.size() * onBoiler));
    co_await first;
}

/// All trains come once more, coupled to one, and the child pulls them through a looping.
Routine SceneManagerCartToEngine::ride() {
    constexpr float length = 15, aboveView = 10, comesFrom = 5, stopsAt = 5, larger = 1.5f;
    looping->show();
    Vec2 place = looping->position();
    looping->setPosition(place + Vec2{0, aboveView});
    co_await move(looping, place, 0.7f).ease(Ease::bounceOut);
    for (auto& one : watchers) one->object().setLocalScale(one->object().localScale() * larger);  // there is room above them
    float last = comesFrom + onRails * length * static_cast<float>(trains.size() - 1);
    for (size_t i = 0; i < trains.size(); i++) uncouple(trains[i], comesFrom + onRails * length * static_cast<float>(i));
    play(trainSound);
    GameManager::instance->disableClickOnScreen = false;
    help->hurry();
    co_await parade->go(-(last + wayRound + stopsAt));
    hideHint();
    co_await stopLastTrain();
}

/// The others drive on, and it fills the view.
Routine SceneManagerCartToEngine::stopLastTrain() {
    constexpr float lasts = 0.9f, below = 0.5f, away = 17;
    constexpr Vec2 halfTrain{4.3f, 2.2f};
    size_t engine = rolling.size() - partsOfTrain;
    for (size_t i = 0; i < engine; i++) {
        float behind = rolling[i].behind;
        number(behind, behind - away, 1.5f, [this, i](float now) { rolling[i].behind = now; }).ease(Ease::quadIn);
    }
    auto camera = mainCamera();
    float size = sizeToShow(camera, halfTrain),
          middle = (rolling[engine].body->position().x + rolling.back().body->position().x) / 2;
    move(camera, {middle, rail - below + size}, lasts).ease(Ease::sineInOut);
    zoomTo(camera, size, lasts).ease(Ease::sineInOut);
    play(yaySound);
    play(trainSound);
    co_await seconds(lasts);
    everyPlayer("a_happy");
    copyAt(objectTemplate("core/effects/confetti"), camera->position() + Vec2{0, size});
    circleMaskForGameEndTransition->setPosition(engineInstantiated->eCarts.at(0)->player->position() + Vec2{0, 1});
    co_await seconds(1.5f);
}

/// So that each part of it can follow the rails by itself.
void SceneManagerCartToEngine::uncouple(Ref<TrainPart> train, float behind) {
    constexpr float foot = -1.83f, halfCart = 1;
    train->object().setTurn(0);
    std::vector<Object*> parts = train->object().children();
    for (float middle : {-4.15f, 0.35f, 3.95f}) {
        auto body = createObject("Rolling");
        body->setPosition(train->object().world()({middle, foot}));
        for (Object* part : parts)
            if (part->parent() == &train->object() && std::abs(part->localPosition().x - middle) < halfCart)
                part->setParent(body);
        body->setLocalScale(onRails);
        rolling.push_back({body, behind + onRails * (middle + 4.15f)});
    }
}

void SceneManagerCartToEngine::frame() {
    MiniGameManager::frame();
    float pulled = -parade->position().x;
    for (auto& one : rolling) {
        float way = pulled - one.behind, inside = std::clamp(way, 0.f, wayRound), angle = inside / radius;
        one.body->setPosition(Vec2{inside - way, rail} + radius * Vec2{-std::sin(angle), 1 - std::cos(angle)});
        one.body->setTurn(-angle * 180 / std::numbers::pi_v<float>);
        if (inside < wayRound / 2 || std::exchange(one.wasOnTop, true)) continue;
        play(yaySound);
        copyAt(objectTemplate("core/effects/hearts"), one.body->position());
        for (auto& animator : one.body->allBelow<Animator>())
            if (animator->knows("a_happy")) animator->play("a_happy");
    }
}

Routine SceneManagerCartToEngine::climbAboard(Ref<Straggler> one, Vec2 seat) {
    constexpr float larger = 0.95f;
    co_await run(one->wait());
    hideHint();
    one->object().setParent(engineInstantiated->eTopBox);  // it rocks with the engine
    play(boingSound, {.overlaps = true});
    one->object().getBelow<Animator>()->play("happy");
    everyPlayer("a_happy");
    scaleTo(one, one->object().localScale() * larger, 0.7f);
    co_await jump(one, seat, 2, 1, 0.7f);
}

Routine Straggler::wait() {
    isWaiting = true;
    object().getBelow<Animator>()->play("happy");
    co_await jump(this, place, 0.3f, 1, 0.6f);
    co_await until([this] { return !isWaiting; });
}

Routine SceneManagerCartToEngine::bringCarts() {
    co_await move(cartParent, {0, cartParent->position().y}, 1.7f).ease(Ease::quadOut);
    GameManager::instance->disableClickOnScreen = false;
    colliderActivateDeactivate(true);
}

Routine SceneManagerCartToEngine::takeCartsAway() {
    co_await move(cartParent, {farLeft, cartParent->position().y}, 0.9f).ease(Ease::quadIn);
    for (Object* left : cartParent->children()) left->destroy();
    cartParent->setPosition({cartsOutside, cartParent->position().y});
}

void SceneManagerCartToEngine::coupled(Ref<TrainPart> place) {
    GameManager::instance->disableClickOnScreen = true;
    hideHint();
    act(place->player, "a_happy");
    play(yaySound);
    dropCount++;
}

HelpingHand::Move SceneManagerCartToEngine::nextMove() {
    if (!engineInstantiated) return {};
    if (isReady) return {engineInstantiated->eBody};
    if (parade->isGoing()) {
        auto isBeforeLooping = [](auto& one) { return std::abs(one.body->position().x - 3); };
        return parade->nextMove(std::ranges::min_element(rolling, {}, isBeforeLooping)->body);
    }
    for (auto& one : watchers)
        if (one->isWaiting) return {one, engineInstantiated->eCarts.at(0)->player};
    for (auto& one : cartInstantiated)
        for (auto& place : engineInstantiated->eCarts)
            if (one && !one->isDropped && one->get<Box>()->isWorking() && place->get<Box>()->isOn() && place->isPaintedLike(*one))
                return {one, place};
    return {};
}

void SceneManagerCartToEngine::colliderActivateDeactivate(bool status) {
    for (auto& one : cartInstantiated)
        if (one && !one->isDropped) one->get<Box>()->setOn(status);
}

void SceneManagerCartToEngine::byeBye() {
    play(byeByeSound);
    everyPlayer("a_hello");
}

void SceneManagerCartToEngine::everyPlayer(const std::string& state) {
    for (auto& place : engineInstantiated->eCarts) act(place->player, state);
}

// ---- Paint and passengers

/// The first three colours and patterns are those of this engine and its carts. No engine has the colour of the last one.
void SceneManagerCartToEngine::coloursAndPatternsSet() {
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

void SceneManagerCartToEngine::engineSet() {
    auto& paint = *engineInstantiated;
    paint.ePattern->picture = patterns.at(patternIndexNo);
    paint.eBody->colour = coloursM.at(eColourIndexNo);
    for (auto& part : {paint.ePattern, paint.eTopBox, paint.ePipe, paint.eFront}) part->colour = coloursP.at(eColourIndexNo);
}

void SceneManagerCartToEngine::cartSet(int i, int cIndex, int pIndex) {
    auto made = copyAt(cart, {cartsOutside + (i - 1) * betweenCarts, -3}, cartParent)->get<Cart>();
    made->cPattern->picture = patterns.at(pIndex);
    made->cPattern->colour = made->cTopBox->colour = coloursP.at(cIndex);
    made->cBody->colour = coloursM.at(cIndex);
    made->load = copyAt(carriers.at(static_cast<size_t>(roundCount) % carriers.size()), made->position(), made->shadow);
    cartInstantiated.resize(3);
    cartInstantiated[i] = made;
}

void SceneManagerCartToEngine::cartSet1() {
    for (int c = 0; c < 3; c++) cartSet(c, c, patternIndexNo);
}

void SceneManagerCartToEngine::cartSet2() {
    for (int p = 0; p < 3; p++) cartSet(p, eColourIndexNo, p);
}

void SceneManagerCartToEngine::playersSet() {
    shuffle(players);
    for (size_t i = 0; i < 2; i++) {
        auto place = engineInstantiated->eCarts.at(i);
        place->player = copyAt(players.at(i), place->position(), place);
        place->player->setLocalScale(place->player->localScale() / 1.5f);
    }
}

std::string SceneManagerCartToEngine::mistakeInScene() const {
    if (coloursM.size() < 3 || coloursM.size() != coloursP.size()) return "it needs three or more coloursM, and as many coloursP";
    if (carriers.empty()) return "it needs carriers";
    if (patterns.size() < 3) return "it needs three or more patterns";
    return players.size() < 2 ? "it needs two or more players" : "";
}

}  // namespace cart_to_engine
