#include "games/kitchen/cake_baking/cake_baking.h"

#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/touch.h"

namespace cake_baking {

namespace {

enum Step { flour, egg, sugar, milk, salt, butter, flavour, mixing };
constexpr float baking = 8, feast = 10, stages = 10;  ///< of the journey, which the steps begin

/// The three sizes of everything, from large to small.
struct Size {
    float ingredient, oven, cake;
};
constexpr Size sizes[] = {{1.5f, 1.1f, 1.15f}, {1, 0.87f, 0.9f}, {0.75f, 0.61f, 0.72f}};
constexpr float places[] = {-4.2f, 0.4f, 4.5f};
constexpr float shelfY = 0.14f, shelfTop = 0.28f, halfIngredient = 0.86f, tableY = -3.85f, tableEdge = -1.7f;
constexpr float shelfRise = 6.5f, toppingsPage = 8;
constexpr int behindGuests = 122;  ///< from the order of the little ones on the table

auto& game() { return *SceneManagerCakeBaking::instance; }

}  // namespace

// ---- Bowls, ovens and animals

void StirringWhisk::pressed() {
    finger = touchingFinger().position();
    Drag::onHeld(this);
}

void StirringWhisk::dragged() {
    Vec2 by = touchingFinger().position() - finger;
    finger += by;
    for (auto& one : findAll<StirringWhisk>()) one->stir(by);
    play(game().mixingSound);
}

void StirringWhisk::stir(Vec2 by) {
    if (isDone() || !dough) return;
    gone += by.length();
    Vec2 place = object().localPosition() - middle + by / object().scale().x;
    place = {std::clamp(place.x, -reach.x, reach.x), std::clamp(place.y, -reach.y, reach.y)};
    object().setLocalPosition(middle + place);
    object().setLocalTurn(-15 * place.x);
    dough->colour.a = std::min(1.f, gone / way);
    if (isDone()) Drag::onAccepted(this);
}

void PouredByHand::pressed() {
    finger = touchingFinger().position();
    Drag::onHeld(this);
    shakeAll(1);
}

void PouredByHand::dragged() {
    Vec2 now = touchingFinger().position();
    shakeAll(distance(now, finger));
    finger = now;
}

void PouredByHand::shakeAll(float by) {
    for (auto& one : findAll<PouredByHand>()) one->gone += by;
}

void Station::hovered() {
    Drop::hovered();
    if (face && face->state() != "full" && GameManager::instance->isDragged) face->play("open");
}

void Station::left() {
    Drop::left();
    if (face && face->state() == "open") face->play("hungry");
}

Routine Station::runAnimation(float animationTime) {
    static constexpr const char* feelings[] = {"sneeze", "gulp", "love", "gulp", "sour", "gulp", "love", "open"};
    int step = game().currentStep, taste = game().flavourIndex;
    Ref<Object> pour = anims->child(step);
    if (step == flavour) pour = pour->child(taste);
    Ref<Object> layer = layers->child(step);
    if (step >= flavour) layer = layer->child(taste);
    pour->show();
    auto byHand = pour->getBelow<PouredByHand>();
    if (byHand) {
        face->play("open");
        co_await until([byHand] { return byHand->isDone(); });
        byHand->get<Box>()->setOn(false);
        pour->get<Animator>()->play("pour");
        for (auto& drops : pour->allBelow<Particles>()) drops->play();
    }
    face->play(feelings[step]);
    const AudioClip sounds[] = {
        game().powderSound, game().eggCrackSound, game().sugarDropSound, game().milkPourSound, game().powderSound, {}, {}, {}};
    if (sounds[step]) play(sounds[step], {.overlaps = !byHand});  // by hand all pour at once
    if (step == mixing) {
        auto whisk = pour->getBelow<StirringWhisk>();
        whisk->dough = layer->get<Sprite>();
        whisk->dough->colour.a = 0;
        layer->show();
        game().help->hurry();
        co_await until([&whisk] { return whisk->isDone(); });
        face->play("full");
    } else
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
    game().scaleTo(cake, size, 0.5f).ease(Ease::backOut);
    game().move(cake, rest + Vec2{0, 2.6f * size}, 0.4f).after(0.5f).then([cake, openOven, rest] {
        game().scaleTo(openOven, 0, 0.3f).ease(Ease::backIn).then([openOven] { openOven->destroy(); });
        game().move(cake, rest, 0.6f).after(0.2f).ease(Ease::bounceOut);
    });
    object().destroy();
}

// ---- What is carried

void Ingredient::created() {
    Drag::created();
    willAddOffset = true;
}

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
    game().pullUpShelf(defaultPosition.x);
    station->dropComplete();
    station->run(station->runAnimation(animationTime));
    destroy();
}

void BowlDrag::arriveAt(Ref<Station> oven) {
    game().pullUpShelf(defaultPosition.x);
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

void SceneManagerCakeBaking::started() {
    beginGame();
    run(instantiateItems());
}

Routine SceneManagerCakeBaking::instantiateItems() {
    Ref<Object> item = cakeMakingItems.at(currentStep);
    if (currentStep == flavour) {
        flavourIndex = randomInt(0, 3);
        item = item->child(flavourIndex);
    }
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        co_await moveShelf(i, 0, 0.2f);
        play(balloonPopSound);
        float size = dealt[i].ingredient;
        copyAt(item, {places[i], shelfTop + halfIngredient * size})->setLocalScale(size);
    }
}

Tween SceneManagerCakeBaking::moveShelf(int i, float rise, float time) {
    Ref<Object> shelf = shelves->child(i);
    motion::finishAll(shelf);
    return moveLocal(shelf, {shelf->localPosition().x, shelfY + rise}, time);
}

void SceneManagerCakeBaking::pullUpShelf(float x) {
    for (int i = 0; i < 3; i++)
        if (std::abs(places[i] - x) < 1) moveShelf(i, shelfRise, 0.5f).ease(Ease::quadIn);
}

void SceneManagerCakeBaking::poured() {
    if (++dropCount < 3) return;
    if (currentStep == mixing) {
        run(bowlRiseUp());
        return;
    }
    welcomeHelper();
    dropCount = 0;
    currentStep++;
    get<Journey>()->getOn(static_cast<float>(currentStep) / stages);
    run(instantiateItems());
}

/// It hops out of what was poured.
void SceneManagerCakeBaking::welcomeHelper() {
    if (currentStep >= static_cast<int>(helpers.size())) return;
    constexpr Vec2 inBowl{0, 1};
    auto helper = helpers[currentStep];
    Vec2 place = helper->position();
    auto nearest = std::ranges::min_element(bowls, {}, [&](auto& one) { return distance(one->position(), place); });
    helper->show();
    helper->setPosition((*nearest)->position() + inBowl);
    jump(helper, place, 1.8f, 1, 0.7f);
    copyAt(objectTemplate("core/effects/puff"), (*nearest)->position() + inBowl);
    play(heheSound, {.overlaps = true});
}

Routine SceneManagerCakeBaking::bowlRiseUp() {
    get<Journey>()->getOn(baking / stages);
    for (auto& one : bowls) one->get<Box>()->setOn(false);
    play(appearSound);
    for (int i = 0; i < 3; i++) moveShelf(i, 0, 0.5f);
    co_await move(bowl, {0, shelfTop - tableY}, 1);
    for (size_t i = 0; i < bowls.size(); i++) {
        Ref<Object> one = bowls[i];
        one->setLocalScale(sizes[i].cake);
        bowls[i]->remove();
        one->add<BowlDrag>();
        one->get<Box>()->setOn(true);
    }
    run(instantiateOven());
}

// ---- The ovens

Routine SceneManagerCakeBaking::instantiateOven() {
    play(appearSound);
    std::vector<Size> dealt(std::begin(sizes), std::end(sizes));
    shuffle(dealt);
    for (int i = 0; i < 3; i++) {
        auto one = copyAt(oven, {places[i], tableY})->get<Station>();
        one->object().setLocalScale(0);
        one->scale = dealt[i].cake;
        ovenInstantiated.push_back(one);
        scaleTo(one, dealt[i].oven, 0.5f).ease(Ease::backOut);
    }
    co_await seconds(0.5f);
    for (int i = 0; i < 3; i++) {
        ovenInstantiated[i]->defaultScale = {dealt[i].oven, dealt[i].oven};
        ovenInstantiated[i]->get<Box>()->setOn(true);
    }
    help->hurry();
}

void SceneManagerCakeBaking::bowlIsIn() {
    if (++bowlDropCount == 3) inviteToTap();
}

void SceneManagerCakeBaking::inviteToTap() {
    for (auto& one : ovenInstantiated)
        if (one && one->awaitsTap()) one->get<Box>()->setOn(true);
    help->hurry();
}

void SceneManagerCakeBaking::ovenStopped() {
    if (++ovenStopCount == 3) run(colliderOn());
}

Routine SceneManagerCakeBaking::colliderOn() {
    co_await seconds(0.5f);
    for (auto& one : ovenInstantiated) one->cakeAppearStatus = true;
    inviteToTap();
}

Ref<Object> SceneManagerCakeBaking::appearCake(Vec2 pos, float scale) {
    auto cake = copyAt(cakes.at(flavourIndex), pos);
    cake->setLocalScale(scale);
    cakeInstantiated.push_back(cake);
    if (cakeInstantiated.size() == 3) after(2.1f, &SceneManagerCakeBaking::appearDecorationItem);
    return cake;
}

// ---- The feast

void SceneManagerCakeBaking::appearDecorationItem() {
    shelves->hide();
    decorate->show();
    for (auto& friendly : findAll<Onlooker>()) friendly->wrong = friendly->touched;  // a topping that falls is only funny
    SoundManager::instance->playButtonSound();
    help->hurry();
}

void SceneManagerCakeBaking::slideToppings(int page) {
    SoundManager::instance->playButtonSound(1);
    float x = -toppingsPage * static_cast<float>(page);
    motion::finishAll(decorateParent);
    if (std::abs(decorateParent->localPosition().x - x) > 0.01f)
        moveLocal(decorateParent, {x, 0}, 0.4f);
    else
        punch(decorateParent, {page ? -0.5f : 0.5f, 0}, 0.2f);
}

void SceneManagerCakeBaking::animalEntry() {
    copyAt(GameManager::instance->particleEffect, tickButton->position());
    tickButton->hide();
    decorate->hide();
    for (auto& friendly : findAll<Onlooker>()) friendly->wrong = Onlooker().wrong;
    play(appearSound);
    get<Journey>()->getOn(feast / stages);
    for (auto& topping : findAll<Toppings>()) topping->get<Collider>()->setOn(false);  // from now on whole cakes are carried
    run(welcome());
}

Routine SceneManagerCakeBaking::welcome() {
    constexpr float guest = 1.3f;  // times as large as its cake
    constexpr Vec2 underTable{0, -3.6f};
    for (auto& helper : helpers) {  // the guests and their plates need the room
        moveToLayer(helper, Layer());
        shiftOrder(helper, behindGuests);
        moveBy(helper, underTable, 0.5f).ease(Ease::quadIn);
    }
    Ref<Object> species = animals.at(randomInt(0, static_cast<int>(animals.size())));
    for (auto& cake : cakeInstantiated) {
        float size = cake->localScale().x;
        Vec2 place{cake->position().x, tableEdge - guest * size};
        auto animal = copyAt(species, place + Vec2{10, 0})->get<Station>();
        animal->object().setLocalScale(guest * size);
        animal->scale = size;
        animal->get<Animator>()->play("walk");
        animalInstantiated.push_back(animal);
        move(animal, place, 1.4f);
    }
    co_await seconds(0.8f);
    play(helloSound);
    co_await seconds(0.6f);
    for (auto& animal : animalInstantiated) {
        animal->get<Animator>()->play("hello");
        animal->get<Box>()->setOn(true);
    }
    for (auto& cake : cakeInstantiated) {
        cake->get<Drag>()->defaultPosition = cake->position();
        cake->get<Box>()->setOn(true);
    }
    help->hurry();
}

void SceneManagerCakeBaking::cakeEaten() {
    if (++cakeEatCount == 3) run(sayThanks());
}

Routine SceneManagerCakeBaking::eatingSound() {
    play(eatSound);
    co_await seconds(1.5f);
    play(heheSound);
}

/// The little ones come onto the empty table. Whoever the child touches gets cream on its head, and all laugh.
Routine SceneManagerCakeBaking::sayThanks() {
    constexpr float apart = 2.65f, front = -4.5f, larger = 1.3f;
    for (size_t i = 0; i < helpers.size(); i++) {
        auto& helper = helpers[i];
        moveToLayer(helper, Layer("Character"));
        shiftOrder(helper, -behindGuests);
        scaleTo(helper, helper->localScale() * larger, 0.5f);
        jump(helper, {apart * (static_cast<float>(i) - static_cast<float>(helpers.size() - 1) / 2), front}, 1.5f, 1, 0.6f);
    }
    co_await seconds(0.6f);
    std::vector<Ref<Object>> guests(animalInstantiated.begin(), animalInstantiated.end());
    help->hurry();
    auto creaming = run(get<TouchEach>()->go(guests, [this](Ref<Object> guest) {
        auto cream = guest->child("Cream");
        cream->show();
        punchScale(cream, {0.5f, 0.6f}, 0.5f);
        copyAt(objectTemplate("core/effects/splash"), cream->position());
        play(AudioClip("splat"), {.overlaps = true});
        guest->get<Animator>()->play("giggle");
        for (auto& one : animalInstantiated) one->get<Figure>()->lookAt(guest);
    }));
    co_await creaming;
    co_await seconds(0.6f);
    play(heheSound);
    for (auto& animal : animalInstantiated) animal->get<Animator>()->play("giggle");
    cheerAll();
    co_await seconds(1.3f);
    play(yaySound);
    for (auto& animal : animalInstantiated) {
        animal->get<Animator>()->play("dance");
        copyAt(objectTemplate("core/effects/hearts"), animal->get<Figure>()->point("hat"));
        if (animal->accepts(sizes[0].cake)) circleMaskForGameEndTransition->setPosition(animal->get<Figure>()->point("mouth"));
    }
    co_await seconds(0.4f);
    gameOver();
}

// ---- What the child can do next

HelpingHand::Move SceneManagerCakeBaking::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    if (tickButton->isShown()) return {tickButton};
    if (decorate->isActive()) return {decorateParent->child(0), cakeInstantiated[0]};
    for (auto& thing : findAll<Ingredient>())
        if (thing->get<Box>()->isOn() && !thing->isDropped && !thing->isMoving)
            for (auto& station : findAll<Station>())
                if (station->get<Box>()->isOn() && station->accepts(thing->object().localScale().x)) return {thing, station};
    for (auto& one : findAll<PouredByHand>())
        if (!one->isDone()) return {one};
    if (auto whisk = findFirst<StirringWhisk>(); whisk && !whisk->isDone())
        return {whisk, whisk->object().parent()->child("Aside")};
    for (auto& oven : ovenInstantiated)
        if (oven && oven->awaitsTap() && oven->get<Box>()->isOn()) return {oven};
    return {};
}

}  // namespace cake_baking
