#include "games/arcade/party/pizza_snatching/pizza_snatching.h"

#include "core/sound_manager/sound_manager.h"

namespace pizza_snatching {

namespace {

float outwards(int side) { return side == 0 ? -1 : 1; }

/// From beyond the edge to its place.
void slideIn(Ref<Object> one, Vec2 from) {
    one->show();  // only then it knows its place on this screen
    Vec2 place = one->localPosition();
    one->setLocalPosition(place + from);
    motion::moveLocal(one, place, 0.5f).ease(Ease::backOut);
}

/// Where a hand can reach a slice by its middle.
bool isInZone(Vec2 place, int side) { return outwards(side) * place.x >= 0.85f && std::abs(place.y) <= 0.85f; }

}  // namespace

void GrabArea::pressed() {
    auto& game = *PizzaSnatchingParty::instance;
    if (!game.isComputer(side)) game.snatch(side);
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

void PizzaSnatchingParty::started() {
    PartyManager::started();
    chosenHands[0] = randomInt(0, kinds());
    chosenHands[1] = (chosenHands[0] + randomInt(1, kinds())) % kinds();
    if (auto kept = std::exchange(*keptHands, {})) chosenHands = *kept;
    for (int side : {0, 1}) {
        showHand(side);
        upArrows.at(side)->onTap.add(this, [this, side] { changeHand(side, kinds() - 1); });
        downArrows.at(side)->onTap.add(this, [this, side] { changeHand(side, 1); });
    }
}

void PizzaSnatchingParty::beginAgain() {
    keptHands = chosenHands;
    PartyManager::beginAgain();
}

void PizzaSnatchingParty::showHand(int side) { hands.at(side)->picture = handPictures.at(side * kinds() + chosenHands[side]); }

void PizzaSnatchingParty::changeHand(int side, int steps) {
    playClick();
    chosenHands[side] = (chosenHands[side] + steps) % kinds();
    showHand(side);
    punchScale(hands[side], {0, 0.2f}, 0.3f);
}

/// The child chooses for the computer, too.
void PizzaSnatchingParty::playersChosen() { tutorial->child(1)->show(); }

// ---- Rounds

void PizzaSnatchingParty::beginPlay() { run(serve()); }

/// The rows of stars come down, the cutlery slides in, and then the pizza comes.
Routine PizzaSnatchingParty::serve() {
    play(slideSound);
    for (auto& row : progress) slideIn(row, {0, 1.5f});
    co_await seconds(0.5f);
    play(slideSound, {.overlaps = true});
    for (auto& piece : cutlery) slideIn(piece, {piece->localPosition().x < 0 ? -5.f : 5.f, 0});
    co_await seconds(0.5f);
    play(slideSound, {.overlaps = true});
    holder->show();
    bake();
    holder->setLocalPosition({0, 9});
    co_await moveLocal(holder, {0, 0}, 0.5f).ease(Ease::quadIn);
    punchScale(holder, {0.05f, 0.05f}, 0.3f);
    for (int side : {0, 1}) {
        canGrab[side] = true;
        if (!isComputer(side)) hints.at(side)->begin();
    }
    isPizzaThere = true;
}

void PizzaSnatchingParty::bake() {
    if (pizza) pizza->destroy();
    pizza = copy(pizzaTemplate, holder);
    pizza->setLocalPosition({0, 0});
    constexpr size_t kinds = 3;
    size_t recipe = baked++ * kinds % recipes.size(), place = 0;
    for (auto& slice : slices()) slice->get<Sprite>()->picture = recipes.at(recipe + place++ % kinds);
}

std::vector<Ref<Object>> PizzaSnatchingParty::slices() const { return {pizza->children().begin(), pizza->children().end()}; }

void PizzaSnatchingParty::countSlices(int side, int count) {
    sliceCount[side] = count;
    sliceCounts.at(side)->text = std::to_string(count);
}

Routine PizzaSnatchingParty::nextPizza() {
    isPizzaThere = false;
    stopCalls(&PizzaSnatchingParty::computerSnatches);
    co_await seconds(0.3f);
    if (sliceCount[0] != sliceCount[1]) {
        int side = sliceCount[1] > sliceCount[0];
        auto star = progress.at(side)->child(static_cast<size_t>(points[side]));
        star->get<Sprite>()->picture = filledStar;
        punchScale(star, {0.7f, 0.7f}, 0.8f);
        copyAt(objectTemplate("core/effects/success"), star->position());
        play(pickSound, {.overlaps = true});
        addPoint(side);
    }
    if (isWon) co_return;
    co_await seconds(0.4f);
    eatUp();
    play(slideSound);
    co_await moveLocal(holder, {0, 9}, 0.4f).ease(Ease::quadIn);
    for (int side : {0, 1}) countSlices(side, 0);
    bake();
    co_await seconds(0.2f);
    play(slideSound, {.overlaps = true});
    co_await moveLocal(holder, {0, 0}, 0.5f).ease(Ease::quadIn);
    punchScale(holder, {0.05f, 0.05f}, 0.3f);
    if (isAgainstComputer) startComputer();
    isPizzaThere = true;
}

void PizzaSnatchingParty::frame() {
    PartyManager::frame();
    if (isPizzaThere && pizza->children().empty()) run(nextPizza());
}

void PizzaSnatchingParty::endPlay() {
    stopCalls(&PizzaSnatchingParty::computerSnatches);
    for (int side : {0, 1}) {
        canGrab[side] = false;
        hints.at(side)->end();
    }
}

// ---- Snatching

void PizzaSnatchingParty::snatch(int side) {
    if (!canGrab[side]) return;
    // The computer wakes up with the child, and snatches more often after each rest of it until this pizza is eaten.
    if (hints.at(side)->touched() && isAgainstComputer) startComputer();
    playClick();
    play(grabSound, {.overlaps = true});
    run(reach(side));
}

Routine PizzaSnatchingParty::reach(int side) {
    constexpr float intoPizza = 2.3f;
    canGrab[side] = false;
    auto& hand = hands.at(side);
    Vec2 rest = hand->object().localPosition();
    moveLocal(hand, rest - Vec2{outwards(side) * intoPizza, 0}, 0.15f).ease(Ease::quadIn);
    co_await seconds(0.2f);
    takeSlice(side);
    moveLocal(hand, rest, 0.25f);
    co_await seconds(0.5f);
    canGrab[side] = !isWon;
}

void PizzaSnatchingParty::takeSlice(int side) {
    if (!isPizzaThere) return;
    for (auto& slice : slices())
        if (isInZone(slice->position(), side)) {
            slice->setParent(plates.at(side));
            countSlices(side, sliceCount[side] + 1);
            play(pickSound, {.overlaps = true});
            face->lookAfter(side);
            return void(run(keep(side, slice)));
        }
    face->tickle();
}

/// The slice comes along with the hand, and lies on the friend's plate until the pizza is gone.
Routine PizzaSnatchingParty::keep(int side, Ref<Object> slice) {
    constexpr float apart = 0.32f;
    int place = sliceCount[side];  // one to the left, the next to the right
    float aside = apart * static_cast<float>(place / 2) * (place % 2 ? 1.f : -1.f);
    shiftOrder(slice, 50);  // in the hand
    co_await move(slice, {outwards(side) * 3.4f, 0}, 0.25f);
    shiftOrder(slice, 300);
    scaleTo(slice, 0.5f, 0.35f);
    turnTo(slice, 180, 0.35f);
    playerFriends.at(side)->get<Animator>()->play("happy");
    co_await jump(slice, plates.at(side)->position() + Vec2{aside, 0.45f}, 0.8f, 1, 0.35f).ease(Ease::linear);
}

void PizzaSnatchingParty::eatUp() {
    for (int side : {0, 1}) {
        auto& eater = playerFriends.at(side);
        auto& caught = plates.at(side)->children();
        if (caught.empty()) continue;
        for (Ref<Object> slice : caught) {
            scaleTo(slice, 0.2f, 0.35f);
            jump(slice, eater->point("mouth"), 0.4f, 1, 0.35f).ease(Ease::linear).then([slice] { slice->destroy(); });
        }
        play(munchSound, {.overlaps = true, .delay = 0.3f});
        eater->get<Animator>()->play("eat");
    }
}

}  // namespace pizza_snatching
