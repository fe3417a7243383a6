#include "games/arcade/party/pizza_snatching/pizza_snatching.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"

namespace pizza_snatching {

namespace {

constexpr float handAtRest = 3.8f, handOut = 1.3f;  // how far from the middle
constexpr float axle = -0.6f;                       // how high the pizza turns
constexpr float dived = 0.4f;                       // smaller slices are below the ice
constexpr float belt = -1.7f;                       // how high the hands wait: below all faces

float outwards(int side) { return side == 0 ? -1 : 1; }

/// Where a hand can reach a slice by its middle.
bool isInZone(Vec2 place, int side) { return outwards(side) * place.x >= 0.95f && std::abs(place.y - axle) <= 0.98f; }

/// How much larger somebody is after so many slices: mostly around the belly.
Vec2 roundness(int slices) {
    constexpr float hungry = 11;
    constexpr Vec2 most{0.4f, 0.12f};
    return Vec2{1, 1} + most * (1 - std::exp(-static_cast<float>(slices) / hungry));
}

}  // namespace

// ---- The pizza

void RotatePizza::started() {
    for (auto& slice : object().children())
        seats.push_back({slice, slice->localTurn(), slice->localScale().x, static_cast<int>(seats.size())});
}

void RotatePizza::frame() {
    angle += 40 * rotatingSpeed * frameSeconds();
    if (way == Way::Together) return object().setLocalTurn(angle);
    for (auto& seat : seats)
        if (seat.slice && seat.slice->parent() == &object()) carry(seat);
}

void RotatePizza::carry(const Seat& seat) const {
    constexpr float wheel = 1.85f, hole = 1.8f;
    constexpr Vec2 eight{2.05f, 1.35f}, orbit{2.1f, 1.9f};
    float now = seat.angle + angle;
    Vec2 round = turned({0, 1}, now);
    Vec2 place;
    float turn = 0, size = 0.85f;
    switch (way) {
        case Way::Together:
            return;
        case Way::BigWheel:
            place = round * wheel;
            turn = -12 * round.x;
            break;
        case Way::Eight:
            place = {eight.x * round.x, 2 * eight.y * round.x * round.y};
            turn = 20 * round.y;
            break;
        case Way::Diving:
            place = round * hole;
            turn = now;
            size = 0.95f * std::clamp(1.1f + turned({1, 0}, 2.3f * angle + 154 * static_cast<float>(seat.number)).x, 0.f, 1.f);
            if (size < dived) size = 0;  // no crumbs
            break;
        case Way::Planets:
            place = orbit * round;
            size = 0.68f - 0.12f * round.y;
            break;
    }
    seat.slice->setLocalPosition(place);
    seat.slice->setLocalTurn(turn);
    seat.slice->setLocalScale(size * seat.size);
}

// ---- What is touched

void GrabArea::pressed() {
    auto& game = *PizzaSnatchingGameManager::instance;
    if (game.isPulling) return game.pull(side);
    if (game.isAIOn && side == 1) return game.refuse();
    game.pickPizza(side);
}

// ---- The pizza's face

void PizzaFace::show(const Picture& mood, float towards) {
    face->picture = mood;
    moveLocal(face, {towards * 0.2f, 0}, 0.12f);
    stopCalls(&PizzaFace::calm);
    after(0.9f, &PizzaFace::calm);
}

void PizzaFace::tickle() {
    show(giggles, 0);
    if (!motion::isAnyRunning(this)) punchTurn(this, 12, 0.5f);
}

void PizzaFace::lookAfter(int side) { show(surprised, outwards(side)); }

void PizzaFace::calm() {
    face->picture = rest;
    moveLocal(face, {0, 0}, 0.2f);
}

// ---- The hands

void PizzaSnatchingGameManager::started() {
    PartyManager::started();
    handIndex[0] = randomInt(0, kinds());
    handIndex[1] = (handIndex[0] + randomInt(1, kinds())) % kinds();
    for (int side : {0, 1}) {
        showHand(side);
        upArrows.at(side)->onTap.add(this, [this, side] { changeHandSprite(true, side); });
        downArrows.at(side)->onTap.add(this, [this, side] { changeHandSprite(false, side); });
    }
}

void PizzaSnatchingGameManager::showHand(int side) { hands.at(side)->picture = handSprite.at(side * kinds() + handIndex[side]); }

void PizzaSnatchingGameManager::changeHandSprite(bool isUpArrowClicked, int side) {
    SoundManager::instance->playButtonSound(0);
    handIndex[side] = (handIndex[side] + (isUpArrowClicked ? kinds() - 1 : 1)) % kinds();
    showHand(side);
    punchScale(hands[side], {0, 0.2f}, 0.3f);
}

/// Each pizza is snatched by other hands.
void PizzaSnatchingGameManager::takeOtherHands() {
    for (int side : {0, 1}) {
        handIndex[side] = (handIndex[side] + 1) % kinds();
        showHand(side);
        punchScale(hands[side], {0, 0.3f}, 0.4f);
        copyAt(objectTemplate("core/effects/puff"), hands[side]->position());
    }
}

void PizzaSnatchingGameManager::playersChosen() {
    for (auto& arrow : {upArrows.at(1), downArrows.at(1)}) arrow->object().setShown(!isAIOn);
}

// ---- Rounds

void PizzaSnatchingGameManager::beginPlay() { run(serve()); }

/// The cutlery slides in, and down comes the pizza.
Routine PizzaSnatchingGameManager::serve() {
    play(appearingSound);
    for (auto& piece : cutlery) {
        Vec2 place = piece->localPosition();
        piece->show();
        piece->setLocalPosition(place + Vec2{place.x < 0 ? -5.f : 5.f, 0});
        moveLocal(piece, place, 0.5f).ease(Ease::backOut);
    }
    co_await seconds(0.5f);
    play(appearingSound, {.overlaps = true});
    pizzaContainer->show();
    bake();
    pizzaContainer->setLocalPosition({0, 9});
    co_await moveLocal(pizzaContainer, {0, axle}, 0.5f).ease(Ease::quadIn);
    punchScale(pizzaContainer, {0.05f, 0.05f}, 0.3f);
    for (int side : {0, 1}) {
        canGrab[side] = true;
        if (!isComputer(side)) spawnHint(side);
    }
    shouldCreatePizza = true;
}

void PizzaSnatchingGameManager::bake() {
    if (pizza) pizza->destroy();
    constexpr size_t whole = 3;  // then fewer and larger slices are over sooner
    bool isGiant = baked >= whole && !isWinPopUpOn;
    pizza = copy(isGiant ? giantSlices : pizzaSlices, pizzaContainer);
    pizza->setLocalPosition({0, 0});
    auto& turning = *pizza->get<RotatePizza>();
    if (baked % 2 == 1) turning.rotatingSpeed *= -1;
    turning.way = ways.at(baked % ways.size());
    constexpr size_t kinds = 3;
    board->picture = boards.at(baked % boards.size());
    places->goTo(static_cast<int>(baked % boards.size()) - 1);
    time = 0;
    putOnHats();
    size_t recipe = baked++ * kinds % recipes.size(), place = 0;
    auto baking = slices();
    for (auto& slice : baking) slice->get<Sprite>()->picture = recipes.at(recipe + place++ % kinds);
    if (isWinPopUpOn) return;
    shuffle(baking);
    if (baked <= riders.size()) putRiderOn(baking[0]);
    putJokeOn(baking[1]);
}

/// As the place asks for.
void PizzaSnatchingGameManager::putOnHats() {
    for (auto& one : playerFriends) {
        one->takeOff("bobble");
        auto hat = one->object().child("Hat");
        hat->get<Sprite>()->picture = hats.at(baked % hats.size());
        hat->setLocalScale(0);
        scaleTo(hat, 1, 0.4f).ease(Ease::backOut);
    }
}

void PizzaSnatchingGameManager::putRiderOn(Ref<Object> slice) {
    passenger = copy(rider, slice)->get<Figure>();
    passenger->become(riders.at((baked - 1) % riders.size()).puppet->name());
    passenger->object().setLocalPosition({0, -0.8f});
}

void PizzaSnatchingGameManager::putJokeOn(Ref<Object> slice) {
    funnySlice = slice;
    copy(joke, slice)->get<Sprite>()->picture = jokes.at((baked - 1) % jokes.size());
}

/// Over the whole table, to the other side.
void PizzaSnatchingGameManager::puffOut(int side) {
    constexpr Range toTheRight{-5, 30}, toTheLeft{150, 185};
    auto& eater = playerFriends.at(side);
    auto puff = copyAt(breath, eater->point("mouth"))->get<Particles>();
    puff->pictures = {breaths.at((baked - 1) % breaths.size())};
    puff->angle = side == 0 ? toTheRight : toTheLeft;
    shake(eater, {0.15f, 0.05f}, 1.2f);
    play(puffSound, {.overlaps = true});
    face->tickle();
}

/// The passenger hops off and cheers for this side from now on.
void PizzaSnatchingGameManager::joinFans(int side) {
    auto& crowd = fans[side];
    Vec2 place{outwards(side) * (2.7f + 1.05f * static_cast<float>(crowd.size())), -4.1f};
    crowd.push_back(passenger);
    auto& fan = passenger->object();
    fan.setParent(nullptr);
    shiftOrder(passenger, 40);
    turnTo(passenger, 0, 0.3f);
    scaleTo(passenger, 0.52f, 0.3f);  // it may have ridden on a large slice
    jump(passenger, place, 1.5f, 1, 0.6f);
    passenger->get<Animator>()->play("happy");
    passenger = nullptr;
}

std::vector<Ref<Object>> PizzaSnatchingGameManager::slices() const {
    std::vector<Ref<Object>> all;
    for (auto& slice : pizza->children()) all.push_back(slice);
    return all;
}

void PizzaSnatchingGameManager::sway() {
    time += frameSeconds();
    Vec2 far = sways.at((baked - 1) % sways.size());
    pizzaContainer->setLocalPosition({far.x * std::sin(time * 1.3f), axle + far.y * std::sin(time * 2.1f)});
}

Routine PizzaSnatchingGameManager::createNewPizza() {
    shouldCreatePizza = false;
    stopCalls(&PizzaSnatchingGameManager::computerPicks);
    co_await seconds(0.3f);
    if (starCount[0] != starCount[1]) {
        int side = starCount[1] > starCount[0];
        copyAt(objectTemplate("core/effects/success"), playerFriends.at(side)->point("hat"));
        play(pizzaPickedSound, {.overlaps = true});
        progressBarFill(side);
    }
    if (isWinPopUpOn) co_return;
    co_await seconds(0.7f);  // the last bite
    play(appearingSound);
    co_await moveLocal(pizzaContainer, {0, 9}, 0.4f).ease(Ease::quadIn);
    for (int& count : starCount) count = 0;
    takeOtherHands();
    bake();
    co_await seconds(0.2f);
    play(appearingSound, {.overlaps = true});
    co_await moveLocal(pizzaContainer, {0, axle}, 0.5f).ease(Ease::quadIn);
    punchScale(pizzaContainer, {0.05f, 0.05f}, 0.3f);
    if (isAIOn) startComputer();
    shouldCreatePizza = true;
}

void PizzaSnatchingGameManager::frame() {
    PartyManager::frame();
    if (!shouldCreatePizza) return;
    if (pizza->children().empty()) return void(run(createNewPizza()));
    sway();
    for (int side : {0, 1}) {
        if (hint[side] || isComputer(side)) continue;
        currentTimeWithoutClick[side] += frameSeconds();
        if (currentTimeWithoutClick[side] >= maxTimeWithoutClick) spawnHint(side);
    }
}

void PizzaSnatchingGameManager::spawnHint(int side) {
    currentTimeWithoutClick[side] = 0;
    hint[side] = copy(hintArrowPrefab, hintArrowPos.at(side));
    hint[side]->setLocalPosition({0, 0});
}

void PizzaSnatchingGameManager::scored(int side) {
    for (auto& fan : fans[side]) fan->get<Animator>()->play("happy");
}

void PizzaSnatchingGameManager::endPlay() {
    stopCalls(&PizzaSnatchingGameManager::computerPicks);
    for (int side : {0, 1}) {
        canGrab[side] = false;
        if (hint[side]) hint[side]->destroy();
    }
}

/// Both take hold of the largest pizza, and each touch pulls it longer.
Routine PizzaSnatchingGameManager::feast() {
    constexpr float most = 1.15f, faces = 14, patience = 2, edge = 3.1f;
    constexpr int enough = 8;
    co_await seconds(0.9f);       // the last bite
    screens->scorePanel->hide();  // the pizza takes its room
    co_await moveLocal(pizzaContainer, {0, 9}, 0.4f).ease(Ease::quadIn);
    bake();
    pizza->get<RotatePizza>()->rotatingSpeed = 0;
    pizza->get<RotatePizza>()->way = Way::Together;
    unstretched = pizzaContainer->localScale() * std::min(most, mainCamera()->view().size().x / faces);  // it covers none
    pizzaContainer->setLocalScale(unstretched);
    play(appearingSound, {.overlaps = true});
    co_await moveLocal(pizzaContainer, {0, 0}, 0.6f).ease(Ease::quadOut);
    for (int side : {0, 1}) move(hands[side], {outwards(side) * edge, belt}, 0.3f).ease(Ease::backOut);
    co_await seconds(0.3f);
    isPulling = true;
    for (int side : {0, 1}) spawnHint(side);
    while (pulls < enough) {
        int before = pulls;
        double end = gameSeconds() + patience;
        co_await until([this, before, end] { return pulls != before || gameSeconds() > end; });
        if (pulls == before) pull(before % 2);
    }
    isPulling = false;
    snap();
    co_await seconds(2.2f);
}

void PizzaSnatchingGameManager::pull(int side) {
    constexpr float longer = 0.025f, thinner = 0.015f, gap = 0.13f, aside = 0.5f, tug = 0.12f;
    for (auto& one : hint)
        if (one) one->destroy();
    float far = static_cast<float>(++pulls), way = outwards(side);
    play(stretchSound, {.overlaps = true});
    face->lookAfter(side);
    playerFriends.at(side)->get<Animator>()->play("reach");
    for (auto& slice : slices()) {
        Vec2 place = slice->localPosition();
        slice->setLocalPosition(place + Vec2{place.x > 0 ? gap : -gap, 0});
    }
    cheese->show();
    cheese->setLocalScale({gap * far, 1});
    scaleTo(pizzaContainer, unstretched * Vec2{1 + longer * far, 1 - thinner * far}, tug);
    moveLocal(pizzaContainer, {way * aside, 0}, tug);
    for (int one : {0, 1}) {
        float reach = outwards(one) * (3.1f + 0.16f * far) + way * aside;
        move(hands[one], {reach, belt}, tug);
    }
}

/// Each gets the half that it has pulled at, and there is something left for everybody who looks on.
void PizzaSnatchingGameManager::snap() {
    auto whole = slices();
    cheese->hide();
    play(pizzaPickedSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/confetti"), pizzaContainer->position() + Vec2{0, 3});
    scaleTo(pizzaContainer, unstretched, 0.4f).ease(Ease::backOut);
    moveLocal(pizzaContainer, {0, 0}, 0.3f);
    float delay[2] = {0, 0};
    for (auto& slice : whole) {
        int side = slice->position().x > pizzaContainer->position().x;
        take(side, slice, std::exchange(delay[side], delay[side] + 0.2f));
    }
    for (int side : {0, 1}) {
        move(hands[side], {outwards(side) * handAtRest, belt}, 0.25f);
        scored(side);
    }
}

// ---- Snatching

void PizzaSnatchingGameManager::pickPizza(int side) {
    if (!canGrab[side]) return;
    if (hint[side]) {
        hint[side]->destroy();
        hint[side] = nullptr;
        // The computer wakes up with the child, and snatches more often after each rest of it until this pizza is eaten.
        if (isAIOn) startComputer();
    }
    currentTimeWithoutClick[side] = 0;
    play(pizzaGrabSound, {.overlaps = true});
    run(reach(side));
}

Routine PizzaSnatchingGameManager::reach(int side) {
    canGrab[side] = false;
    auto& hand = hands.at(side);
    float way = outwards(side);
    move(hand, {way * handOut, mix(belt, axle, 0.5f)}, 0.15f).ease(Ease::quadIn);
    co_await seconds(0.2f);
    pizzaDetectionMethod(side);
    move(hand, {way * handAtRest, belt}, 0.25f);
    co_await seconds(0.5f);
    canGrab[side] = !isWinPopUpOn;
}

void PizzaSnatchingGameManager::pizzaDetectionMethod(int side) {
    if (!shouldCreatePizza) return;
    auto slice = sliceBefore(side);
    if (!slice) return face->tickle();
    constexpr int few = 3;
    bool isBehind = snatched[side] + few < snatched[1 - side];
    take(side, slice, 0);
    // For the hungrier one the cheese pulls another slice along, so that it stays close.
    if (auto next = isBehind ? sliceBeside(slice) : nullptr) take(side, next, 0.25f);
}

Ref<Object> PizzaSnatchingGameManager::sliceBefore(int side) const {
    for (auto& slice : slices())
        if (isInZone(slice->position(), side) && slice->localScale().x > dived) return slice;
    return nullptr;
}

Ref<Object> PizzaSnatchingGameManager::sliceBeside(Ref<Object> slice) const {
    auto rest = slices();
    if (rest.empty()) return nullptr;
    return *std::ranges::min_element(rest, {}, [&](auto& one) { return distance(one->position(), slice->position()); });
}

void PizzaSnatchingGameManager::take(int side, Ref<Object> slice, float delay) {
    if (passenger && passenger->object().parent() == slice) joinFans(side);
    slice->setParent(plates.at(side));
    starCount[side]++;
    snatched[side]++;
    play(pizzaPickedSound, {.overlaps = true});
    face->lookAfter(side);
    run(eat(side, slice, delay));
}

/// The slice comes along with the hand and ends in the friend's mouth.
Routine PizzaSnatchingGameManager::eat(int side, Ref<Object> slice, float delay) {
    constexpr float whole = 0.95f;
    scaleTo(slice, std::max(whole, slice->localScale().x), 0.1f);
    if (delay > 0) co_await seconds(delay);
    shiftOrder(slice, 68);  // in the hand
    co_await move(slice, {outwards(side) * 3.6f, belt}, 0.25f);
    shiftOrder(slice, 300);
    auto& eater = playerFriends.at(side);
    jump(slice, eater->point("mouth"), 1, 1, 0.35f).ease(Ease::linear);
    co_await scaleTo(slice, 0.25f, 0.35f).ease(Ease::quadIn);
    bool isFunny = slice == funnySlice;
    slice->destroy();
    play(munchSound, {.overlaps = true});
    eater->get<Animator>()->play("eat");
    growBelly(side);
    if (isFunny) co_return puffOut(side);
    copyAt(taste, eater->point("hat") + Vec2{0, 0.7f})->get<Particles>()->pictures = {tastes.at((baked - 1) % tastes.size())};
}

void PizzaSnatchingGameManager::growBelly(int side) {
    auto& eater = playerFriends.at(side);
    Vec2 size = eater->object().localScale(), before = roundness(eaten[side]), now = roundness(++eaten[side]);
    motion::finishAll(&eater->object());
    scaleTo(eater, {size.x * now.x / before.x, size.y * now.y / before.y}, 0.3f).ease(Ease::backOut);
}

}  // namespace pizza_snatching
