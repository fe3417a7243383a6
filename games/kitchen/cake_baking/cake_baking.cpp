#include "games/kitchen/cake_baking/cake_baking.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace cake_baking {

namespace {

enum Step { flour, egg, sugar, milk, salt, butter, flavour, mixing };

/// The three sizes of everything, from large to small.
struct Size {
    float ingredient, oven, cake;
};
constexpr Size sizes[] = {{1.5f, 1.2f, 1}, {1, 0.95f, 0.78f}, {0.75f, 0.7f, 0.63f}};
constexpr float places[] = {-4.2f, 0.4f, 4.5f};
constexpr float shelfTop = 0.28f, halfIngredient = 0.86f, tableY = -3.5f, tableEdge = -1.7f;
constexpr float offStage = 20, toppingsPage = 8;

auto& game() { return *CakeBakingGame::instance; }

}  // namespace

// ---- Bowls, ovens and animals

Routine Station::runAnimation(float animationTime) {
    int step = game().currentStep, taste = game().flavourIndex;
    Ref<Object> pour = anims->child(step);
    if (step == flavour) pour = pour->child(taste);
    Ref<Object> layer = layers->child(step);
    if (step >= flavour) layer = layer->child(taste);
    pour->show();
    if (step == mixing) {
        layer->show();
        layer->get<Sprite>()->colour.a = 0;
        fade(layer->get<Sprite>(), 1, animationTime);
    }
    const AudioClip sounds[] = {
        game().powderSound, game().eggCrackSound, game().sugarDropSound, game().milkPourSound, game().powderSound, {}, {},
        game().mixingSound};
    if (sounds[step]) play(sounds[step], {.overlaps = true});
    co_await seconds(animationTime);
    pour->hide();
    layer->show();
    game().poured();
}

void Station::released() {
    if (isTouchLost()) return;
    SoundManager::instance->playButtonSound(0);
    if (canTapOnOven && firstTapStatus)
        run(ovenAnimActive());
    else if (canTapOnOven)
        stop();
    else if (cakeAppearStatus)
        open();
    else if (foodCrumbs)
        get<Animator>()->play("giggle");
    else if (!motion::isAnyRunning(this))
        punchScale(this, {0.06f, -0.06f}, 0.4f);
}

Routine Station::ovenAnimActive() {
    game().ovenTapCounter++;
    firstTapStatus = false;
    get<Box>()->setOn(false);
    get<Animator>()->play("bake");
    play(game().microwaveSound, {.overlaps = true});
    co_await seconds(3);
    if (game().ovenTapCounter == 3) game().inviteToTap();
}

void Station::stop() {
    canTapOnOven = false;
    get<Box>()->setOn(false);
    get<Animator>()->play("done");
    game().ovenStopped();
}

void Station::open() {
    cakeAppearStatus = false;
    float size = scale;
    bakedCake = game().appearCake(position(), size);
    auto openOven = copyAt(game().openedOven, position());
    openOven->setLocalScale(object().localScale());
    play(game().gateCloseSound, {.overlaps = true});
    bakedCake->setLocalScale(size / 3);
    Vec2 rest = bakedCake->position();
    Ref<Object> cake = bakedCake;
    game().scaleTo(cake, size, 1).ease(Ease::backOut);
    game().move(cake, rest + Vec2{0, 4}, 1).after(1).then([cake, openOven, rest] {
        game().moveBy(openOven, {0, -offStage}, 2).then([openOven] { openOven->destroy(); });
        game().move(cake, rest, 1).after(1).ease(Ease::bounceOut);
    });
    object().destroy();
}

// ---- What is carried

void Ingredient::released() {
    if (isLetGo()) {
        float size = object().localScale().x;
        auto station = firstUnder<Station>([&](auto& one) { return one.accepts(size); }, object().localScale() * 2);
        if (station) {
            accept();
            arriveAt(station);
        }
    }
    Drag::released();
}

void Ingredient::arriveAt(Ref<Station> station) {
    station->dropComplete();
    station->run(station->runAnimation(animationTime));
    destroy();
}

void BowlDrag::arriveAt(Ref<Station> oven) {
    oven->get<Box>()->setOn(false);
    run(bowlEnterAnimationPlay(oven));
}

Routine BowlDrag::bowlEnterAnimationPlay(Ref<Station> oven) {
    Vec2 place = oven->position();
    float size = oven->object().localScale().x;
    auto openOven = copyAt(game().openedOven, place);
    openOven->setLocalScale(size);
    play(game().gateCloseSound, {.overlaps = true});
    oven->hide();
    co_await move(this, place + Vec2{0, 3 * size}, 0.3f);
    scaleTo(this, object().localScale() / 3, 1);
    co_await move(this, place + Vec2{0, 0.7f * size}, 1);
    oven->show();
    openOven->destroy();
    play(game().gateCloseSound, {.overlaps = true});
    oven->canTapOnOven = true;
    oven->dropComplete();
    game().bowlIsIn();
    destroy();
}

void CakeDrag::arriveAt(Ref<Station> animal) { run(beEatenBy(animal)); }

Routine CakeDrag::beEatenBy(Ref<Station> animal) {
    constexpr float height = 2.6f, layer = 0.56f;
    get<Animator>()->setOn(false);
    float size = object().localScale().x;
    Vec2 mouth = animal->get<Figure>()->point("mouth");
    co_await move(this, mouth - Vec2{0, height * size}, 0.3f);
    animal->foodCrumbs->show();
    animal->get<Animator>()->play("eat");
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
    co_await scaleTo(this, 0, 0.2f);
    game().cakeEaten();
    destroy();
}

/// Toppings that would hang below it rise, too.
void CakeDrag::raisePlate(float height) {
    constexpr float abovePlate = 0.8f;
    moveLocal(object().child(0), {0, height}, 0.3f);
    for (auto& topping : object().allBelow<Toppings>()) {
        Vec2 place = topping->object().localPosition();
        moveLocal(topping, {place.x, std::max(place.y, height + abovePlate)}, 0.3f);
    }
}

void CakeDrag::bite(std::vector<Ref<Object>> pieces, Vec2 mouth) {
    for (auto& piece : pieces) {
        move(piece, mouth, 0.25f);
        scaleTo(piece, 0, 0.25f).ease(Ease::quadIn);
    }
}

void Toppings::letGo() {
    game().tickButton->show();
    Topping::letGo();
}

// ---- The dough

void CakeBakingGame::started() {
    beginGame();
    run(bowlActivate());
}

Routine CakeBakingGame::bowlActivate() {
    for (auto& one : bowls) {
        co_await seconds(0.5f);
        one->show();
        SoundManager::instance->playButtonSound(1);
    }
    co_await seconds(1);
    run(makeItems());
}

Routine CakeBakingGame::makeItems() {
    Ref<Object> item = cakeMakingItems.at(currentStep);
    if (currentStep == flavour) {
        flavourIndex = randomInt(0, 3);
        item = item->child(flavourIndex);
    }
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        co_await seconds(0.5f);
        play(balloonPopSound);
        float size = dealt[i].ingredient;
        copyAt(item, {places[i], shelfTop + halfIngredient * size})->setLocalScale(size);
    }
}

void CakeBakingGame::poured() {
    if (++dropCount < 3) return;
    if (currentStep == mixing) {
        run(bowlRiseUp());
        return;
    }
    dropCount = 0;
    currentStep++;
    run(makeItems());
}

Routine CakeBakingGame::bowlRiseUp() {
    for (auto& one : bowls) one->get<Box>()->setOn(false);
    co_await seconds(0.5f);
    play(appearSound);
    co_await move(bowl, {0, shelfTop - tableY}, 1);
    for (size_t i = 0; i < bowls.size(); i++) {
        Ref<Object> one = bowls[i];
        one->setLocalScale(sizes[i].cake);
        bowls[i]->remove();
        one->add<BowlDrag>();
        one->get<Box>()->setOn(true);
    }
    run(makeOven());
}

// ---- The ovens

Routine CakeBakingGame::makeOven() {
    play(appearSound);
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        auto one = copyAt(oven, {places[i] + offStage, tableY})->get<Station>();
        one->object().setLocalScale(dealt[i].oven);
        one->scale = dealt[i].cake;
        ovenInstantiated.push_back(one);
        move(one, {places[i], tableY}, 2);
    }
    co_await seconds(2);
    for (auto& one : ovenInstantiated) one->get<Box>()->setOn(true);
    help->hurry();
}

void CakeBakingGame::bowlIsIn() {
    if (++bowlDropCount == 3) inviteToTap();
}

void CakeBakingGame::inviteToTap() {
    for (auto& one : ovenInstantiated)
        if (one && one->awaitsTap()) one->get<Box>()->setOn(true);
    help->hurry();
}

void CakeBakingGame::ovenStopped() {
    if (++ovenStopCount == 3) run(colliderOn());
}

Routine CakeBakingGame::colliderOn() {
    co_await seconds(0.5f);
    for (auto& one : ovenInstantiated) one->cakeAppearStatus = true;
    inviteToTap();
}

Ref<Object> CakeBakingGame::appearCake(Vec2 pos, float scale) {
    auto cake = copyAt(cakes.at(flavourIndex), pos);
    cake->setLocalScale(scale);
    cakeInstantiated.push_back(cake);
    if (cakeInstantiated.size() == 3) after(4, &CakeBakingGame::appearDecorationItem);
    return cake;
}

// ---- The feast

void CakeBakingGame::appearDecorationItem() {
    shelves->hide();
    decorate->show();
    SoundManager::instance->playButtonSound();
    help->hurry();
}

void CakeBakingGame::slideToppings(int page) {
    SoundManager::instance->playButtonSound(1);
    float x = -toppingsPage * static_cast<float>(page);
    motion::finishAll(decorateParent);
    if (std::abs(decorateParent->localPosition().x - x) > 0.01f)
        moveLocal(decorateParent, {x, 0}, 0.4f);
    else
        punch(decorateParent, {page ? -0.5f : 0.5f, 0}, 0.2f);
}

void CakeBakingGame::animalEntry() {
    copyAt(objectTemplate("core/effects/right_move"), tickButton->position());
    tickButton->hide();
    decorate->hide();
    play(appearSound);
    run(welcome());
}

Routine CakeBakingGame::welcome() {
    Ref<Object> species = animals.at(randomInt(0, static_cast<int>(animals.size())));
    for (auto& cake : cakeInstantiated) {
        float size = cake->localScale().x;
        Vec2 place{cake->position().x, tableEdge - 1.5f * size};
        auto animal = copyAt(species, place + Vec2{10, 0})->get<Station>();
        animal->object().setLocalScale(1.5f * size);
        animal->scale = size;
        animal->get<Animator>()->play("walk");
        animalInstantiated.push_back(animal);
        move(animal, place, 2);
    }
    co_await seconds(1.3f);
    play(helloSound);
    co_await seconds(0.7f);
    for (auto& animal : animalInstantiated) {
        animal->get<Animator>()->play("hello");
        animal->get<Box>()->setOn(true);
    }
    for (auto& cake : cakeInstantiated) {
        cake->get<Drag>()->homePlace = cake->position();
        cake->get<Box>()->setOn(true);
    }
    help->hurry();
}

void CakeBakingGame::cakeEaten() {
    if (++cakeEatCount == 3) run(sayGoodbye());
}

Routine CakeBakingGame::eatingSound() {
    play(eatSound);
    co_await seconds(1.5f);
    play(heheSound);
}

Routine CakeBakingGame::sayGoodbye() {
    co_await seconds(1);
    play(yaySound);
    for (auto& animal : animalInstantiated) {
        copyAt(objectTemplate("core/effects/hearts"), animal->get<Figure>()->point("hat"));
        animal->get<Animator>()->play("happy");
    }
    endCircle->setPosition(animalInstantiated.at(1)->get<Figure>()->point("mouth"));
    gameOver();
    co_await seconds(2.2f);
    for (auto& animal : animalInstantiated) {
        animal->get<Animator>()->play("walk");
        moveBy(animal, {30, 0}, 3).ease(Ease::quadIn);
    }
}

// ---- What the child can do next

HelpingHand::Move CakeBakingGame::nextMove() {
    if (tickButton->isShown()) return {tickButton};
    if (decorate->isActive()) return {decorateParent->child(0), cakeInstantiated[0]};
    for (auto& thing : findAll<Ingredient>())
        if (thing->get<Box>()->isOn() && !thing->isDropped && !thing->isMoving)
            for (auto& station : findAll<Station>())
                if (station->get<Box>()->isOn() && station->accepts(thing->object().localScale().x)) return {thing, station};
    for (auto& oven : ovenInstantiated)
        if (oven && oven->awaitsTap() && oven->get<Box>()->isOn()) return {oven};
    return {};
}

}  // namespace cake_baking
