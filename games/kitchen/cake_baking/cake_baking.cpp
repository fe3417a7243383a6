/*
 * Bakes three cakes in three sizes, from pouring the dough to feeding the guests. A carried thing
 * fits the station whose size equals its own scale. The game object holds the step, the taste and
 * several counters; bowls, ovens and cakes report to it, and the third report starts the next
 * stage. The stages follow one another as routines: ingredients, lifting the bowls, ovens, baking,
 * decorating and the feast. A station accepts things only while its box is on, so the routines
 * switch boxes on and off as they go.
 */
#include "games/kitchen/cake_baking/cake_baking.h"

#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace cake_baking {

namespace {

// The values are indices: of the ingredients, and of the children of pours and layers in each
// bowl.
enum Step { flour, egg, sugar, milk, salt, butter, flavour, mixing };

/// The three sizes of everything, from large to small.
struct Size {
    float ingredient, oven, cake;
};
// Each row belongs together: a bowl of dough at scale 0.78 fits the oven whose size is 0.78,
// though that oven stands there at scale 0.9.
constexpr Size sizes[] = {{1.5f, 1.13f, 1}, {1, 0.9f, 0.78f}, {0.75f, 0.68f, 0.63f}};
constexpr float places[] = {-3.7f, 0.05f, 3.75f};
constexpr float shelfTop = 0.32f, halfIngredient = 0.86f, tableY = -3.35f, tableEdge = -1.35f;
constexpr float offStage = 20, toppingsPage = 8;

auto& game() { return *CakeBakingGame::instance; }

}  // namespace

// ---- Bowls, ovens and guests

void Station::released() {
    if (isTouchLost()) return;
    playClick();
    answer();
}

void Station::answer() {
    if (!motion::isAnyRunning(this)) punchScale(this, {0.06f, -0.06f}, 0.4f);
}

void Guest::answer() { playInBetween(*this, get<Animator>(), "giggle"); }

Routine Bowl::pour(float time) {
    int step = game().step, taste = game().taste;
    Ref<Object> stream = pours->child(step);
    // The stream differs by taste for the flavour alone, but the layer does from then on, since
    // the mixed dough keeps its taste.
    if (step == flavour) stream = stream->child(taste);
    Ref<Object> layer = layers->child(step);
    if (step >= flavour) layer = layer->child(taste);
    stream->show();
    if (step == mixing) {
        layer->show();
        layer->get<Sprite>()->colour.a = 0;
        fade(layer->get<Sprite>(), 1, time);
    }
    co_await seconds(time);
    stream->hide();
    layer->show();
    // Comes last, because the third bowl to report moves the game on to the next step.
    game().poured();
}

// A tap takes the oven from filled to baking, from baking to stopped, and from baked to gone. The
// change from stopped to baked is made by endBaking, once all three ovens are stopped.
void Oven::answer() {
    if (stage == filled) {
        run(bake());
    } else if (stage == baking) {
        stage = stopped;
        get<Box>()->setOn(false);
        get<Animator>()->play("done");
        game().ovenStopped();
    } else if (stage == baked) {
        game().run(game().bringOutCake(position(), object().localScale(), size));
        destroy();
    } else {
        Station::answer();
    }
}

// The box is off at first, so that a second tap does not stop the oven at once. The invitation
// waits until all three have started: with starts at 0, 1 and 5 seconds nothing happens at 3 and
// 4, and at 8 all can be tapped.
Routine Oven::bake() {
    game().ovensStarted++;
    stage = baking;
    get<Box>()->setOn(false);
    get<Animator>()->play("bake");
    play(game().ovenSound, {.overlaps = true});
    co_await seconds(3);
    if (game().ovensStarted == 3) game().inviteToTap();
}

// ---- What is carried

void Ingredient::placed(Ref<Station> station) {
    station->dropComplete();
    if (sound) play(sound, {.overlaps = true});
    auto bowl = station->get<Bowl>();
    // The bowl runs the pouring, as the ingredient is destroyed on the next line.
    bowl->run(bowl->pour(pouring));
    destroy();
}

void FullBowl::placed(Ref<Station> oven) {
    // Without its box the oven accepts no other bowl; it is switched on again when all three bowls
    // are in.
    oven->get<Box>()->setOn(false);
    run(goInto(oven->get<Oven>()));
}

// An open oven takes the place of the real one while the bowl rises above it and sinks in,
// shrinking to a third. The stage has to be filled before bowlIsIn is called, because the third
// call opens to taps just those ovens that await one.
Routine FullBowl::goInto(Ref<Oven> oven) {
    Vec2 place = oven->position();
    float size = oven->object().localScale().x;
    auto open = game().showOpen(place, {size, size});
    oven->hide();
    co_await move(this, place + Vec2{0, 3 * size}, 0.3f);
    scaleTo(this, object().localScale() / 3, 1);
    co_await move(this, place + Vec2{0, 0.7f * size}, 1);
    oven->show();
    open->destroy();
    play(game().doorSound, {.overlaps = true});
    oven->stage = Oven::filled;
    oven->dropComplete();
    game().bowlIsIn();
    destroy();
}

void Cake::placed(Ref<Station> guest) { run(beEatenBy(guest->get<Guest>())); }

// Child 0 is the plate; the bites take child 1, then 2 and 3, then all from 4 on, so the order of
// the children matters.
Routine Cake::beEatenBy(Ref<Guest> guest) {
    constexpr float height = 2.6f, layer = 0.56f;
    get<Animator>()->setOn(false);
    float size = object().localScale().x;
    Vec2 mouth = guest->get<Figure>()->point("mouth");
    co_await move(this, mouth - Vec2{0, height * size}, 0.3f);
    guest->crumbs->show();
    guest->get<Animator>()->play("eat");
    run(game().eatingSound());
    auto pieces = [this](size_t from, size_t to) {
        auto& all = object().children();
        return std::vector<Ref<Object>>(all.begin() + from, all.begin() + std::min(to, all.size()));
    };
    co_await seconds(0.1f);
    bite(pieces(1, 2), mouth);
    raisePlate(layer);
    co_await seconds(0.5f);
    bite(pieces(2, 4), mouth);
    raisePlate(2 * layer);
    co_await seconds(0.5f);
    bite(pieces(4, object().children().size()), mouth);
    co_await seconds(0.3f);
    // The plate leaves the cake before that shrinks and is destroyed, and the game moves it, so it
    // outlasts the cake.
    Ref<Object> plate = object().child(0);  // goes back on the table
    plate->setParent(game().bowlRow);
    game().move(plate, homePlace, 0.3f);
    co_await scaleTo(this, 0, 0.2f);
    game().cakeEaten();
    destroy();
}

/// Toppings that would hang below it rise, too.
void Cake::raisePlate(float height) {
    // With a height of 0.56 a topping at 1 rises to 1.36, while one at 2 stays where it is.
    constexpr float abovePlate = 0.8f;
    moveLocal(object().child(0), {0, height}, 0.3f);
    for (auto& topping : object().allBelow<CakeTopping>()) {
        Vec2 place = topping->object().localPosition();
        moveLocal(topping, {place.x, std::max(place.y, height + abovePlate)}, 0.3f);
    }
}

// The pieces shrink to nothing but stay children of the cake, so the indices of the later bites
// still hold.
void Cake::bite(std::vector<Ref<Object>> pieces, Vec2 mouth) {
    for (auto& piece : pieces) {
        move(piece, mouth, 0.25f);
        scaleTo(piece, 0, 0.25f).ease(Ease::quadIn);
    }
}

void CakeTopping::letGo() {
    if (game().toppingPanel->isShown()) game().tickButton->show();  // else the guests were called while it flew
    Topping::letGo();
}

// ---- The dough

void CakeBakingGame::started() {
    beginGame();
    run(bringBowls());
}

Routine CakeBakingGame::bringBowls() {
    for (auto& one : bowls) {
        co_await seconds(0.5f);
        one->show();
        playRight();
    }
    co_await seconds(1);
    run(bringIngredients());
}

Routine CakeBakingGame::bringIngredients() {
    Ref<Object> item = ingredients.at(step);
    if (step == flavour) {
        taste = randomInt(0, 3);
        item = item->child(taste);
    }
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        co_await seconds(0.5f);
        play(popSound);
        float size = dealt[i].ingredient;
        // Raised by half its scaled height to stand on the shelf: at size 1.5 its centre is at
        // 0.32 + 0.86 * 1.5 = 1.61.
        copyAt(item, {places[i], shelfTop + halfIngredient * size})->setLocalScale(size);
    }
}

void CakeBakingGame::poured() {
    if (++dropCount < 3) return;
    if (step == mixing) {
        run(liftBowls());
        return;
    }
    dropCount = 0;
    step++;
    run(bringIngredients());
}

Routine CakeBakingGame::liftBowls() {
    for (auto& one : bowls) one->get<Box>()->setOn(false);
    co_await seconds(0.5f);
    play(appearSound);
    co_await move(bowlRow, {0, shelfTop - tableY}, 1);
    for (size_t i = 0; i < bowls.size(); i++) {
        // Held as an object, since the Bowl component that bowls[i] refers to is removed below.
        Ref<Object> one = bowls[i];
        one->setLocalScale(sizes[i].cake);
        bowls[i]->remove();
        one->add<FullBowl>();
        one->get<Box>()->setOn(true);
    }
    run(bringOvens());
}

// ---- The ovens

Routine CakeBakingGame::bringOvens() {
    play(appearSound);
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        auto one = copyAt(oven, {places[i] + offStage, tableY})->get<Oven>();
        one->object().setLocalScale(dealt[i].oven);
        one->size = dealt[i].cake;
        ovens.push_back(one);
        move(one, {places[i], tableY}, 2);
    }
    co_await seconds(2);
    for (auto& one : ovens) one->get<Box>()->setOn(true);
    help->hurry();
}

void CakeBakingGame::bowlIsIn() {
    if (++bowlsInOvens == 3) inviteToTap();
}

void CakeBakingGame::inviteToTap() {
    for (auto& one : ovens)
        if (one && one->awaitsTap()) one->get<Box>()->setOn(true);
    help->hurry();
}

void CakeBakingGame::ovenStopped() {
    if (++ovensStopped == 3) run(endBaking());
}

Routine CakeBakingGame::endBaking() {
    co_await seconds(0.5f);
    for (auto& one : ovens) one->stage = Oven::baked;
    inviteToTap();
}

Ref<Object> CakeBakingGame::showOpen(Vec2 place, Vec2 size) {
    auto open = copyAt(openOven, place);
    open->setLocalScale(size);
    play(doorSound, {.overlaps = true});
    return open;
}

/// Small enough for the oven's door it rises, and grows while the oven sinks below the table.
Routine CakeBakingGame::bringOutCake(Vec2 place, Vec2 ovenSize, float size) {
    auto open = showOpen(place, ovenSize);
    auto cake = copyAt(cakes.at(taste), place + Vec2{0, 0.35f * ovenSize.y});
    bakedCakes.push_back(cake);
    // The steps below take 1 + 1 + 1 + 1 = 4 seconds, so decorating starts when the third cake has
    // landed.
    if (bakedCakes.size() == 3) after(4, &CakeBakingGame::startDecorating);
    cake->setLocalScale(size / 3);
    co_await scaleTo(cake, size * 0.5f, 1).ease(Ease::backOut);
    scaleTo(cake, size, 1);
    co_await moveBy(cake, {0, 4}, 1);
    moveBy(open, {0, -offStage}, 2).then([open] { open->destroy(); });
    co_await seconds(1);
    co_await move(cake, place, 1).ease(Ease::bounceOut);
}

// ---- The feast

void CakeBakingGame::startDecorating() {
    shelves->hide();
    toppingPanel->show();
    playClick();
    help->hurry();
}

void CakeBakingGame::slideToppings(int page) {
    playRight();
    float x = -toppingsPage * static_cast<float>(page);
    // A slide still under way is finished first, so that the comparison sees its final place. If
    // the strip is already on that page, a nudge answers the tap.
    motion::finishAll(toppingStrip);
    if (std::abs(toppingStrip->localPosition().x - x) > 0.01f)
        moveLocal(toppingStrip, {x, 0}, 0.4f);
    else
        punch(toppingStrip, {page ? -0.5f : 0.5f, 0}, 0.2f);
}

void CakeBakingGame::callGuests() {
    copyAt(objectTemplate("core/effects/success"), tickButton->position());
    tickButton->hide();
    toppingPanel->hide();
    play(appearSound);
    run(welcome());
}

Routine CakeBakingGame::welcome() {
    Ref<Object> species = animals.at(randomInt(0, static_cast<int>(animals.size())));
    for (auto& cake : bakedCakes) {
        float size = cake->localScale().x;
        Vec2 place{cake->position().x, tableEdge - 1.5f * size};
        auto animal = copyAt(species, place + Vec2{10, 0})->get<Guest>();
        animal->object().setLocalScale(1.5f * size);
        animal->size = size;
        // The animal must have its scale by now, for the distance to its mouth grows with it.
        place.x -= animal->get<Figure>()->point("mouth").x - animal->position().x;  // its mouth is above the cake
        animal->get<Animator>()->play("walk");
        guests.push_back(animal);
        move(animal, place, 2);
    }
    // 1.3 + 0.7 seconds are the 2 of the walk, so nobody can be fed before arriving.
    co_await seconds(1.3f);
    play(helloSound);
    co_await seconds(0.7f);
    for (auto& animal : guests) {
        animal->get<Animator>()->play("hello");
        animal->get<Box>()->setOn(true);
    }
    for (auto& cake : bakedCakes) cake->get<Drag>()->waitHere();
    help->hurry();
}

void CakeBakingGame::cakeEaten() {
    if (++cakesEaten == 3) run(sayGoodbye());
}

Routine CakeBakingGame::eatingSound() {
    play(eatSound);
    co_await seconds(1.5f);
    play(gladSound);
}

Routine CakeBakingGame::sayGoodbye() {
    co_await seconds(1);
    play(yaySound);
    for (auto& animal : guests) copyAt(objectTemplate("core/effects/hearts"), animal->get<Figure>()->point("hat"));
    std::ranges::sort(guests, {}, [](auto& animal) { return animal->size; });  // the largest goes last
    std::vector<Ref<Object>> all(guests.begin(), guests.end());
    gameOver(all, walkOff(all, 20));
}

// ---- What the child can do next

HelpingHand::Move CakeBakingGame::nextMove() {
    if (tickButton->isShown()) return {tickButton};
    if (toppingPanel->isActive()) {
        constexpr int perPage = 4;
        // The panel comes only after the third cake, so bakedCakes[0] exists. A strip moved to the
        // left shows the second page, whose first topping is child 4.
        return {toppingStrip->child(toppingStrip->localPosition().x < 0 ? perPage : 0), bakedCakes[0]};
    }
    for (auto& oven : ovens)
        if (oven && oven->awaitsTap() && oven->get<Box>()->isOn()) return {oven};
    return MiniGameManager::nextMove();
}

}  // namespace cake_baking
