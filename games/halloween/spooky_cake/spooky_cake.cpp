#include "games/halloween/spooky_cake/spooky_cake.h"

#include "core/helpers/small_hands.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace spooky_cake {

namespace {
constexpr int flavourStage = 6, mixingStage = 7;
constexpr float toOven = 3.95f;  ///< from a flying bowl down to its oven

SpookyCakeGame& game() { return *SpookyCakeGame::instance; }
void setCollider(Ref<Object> thing, bool isOn) { thing->get<Collider>()->setOn(isOn); }
}  // namespace

// ---- Bowls

void Receiver::animationPlay(Ref<Object> ingredient, float animationTime) {
    auto pouring = anims->child(game().currentStage);
    copyLooks(ingredient->child("Look"), pouring->child("Held"));
    pouring->show();
    run(runAnimation(animationTime));
}

Routine Receiver::runAnimation(float animationTime) {
    int stage = game().currentStage;
    play(game().soundOfStage(), {.overlaps = true});
    if (stage == mixingStage) mix(animationTime);
    co_await seconds(animationTime);
    anims->child(stage)->hide();
    layer(stage)->show();
    dropComplete();
    game().ingredientMixed();
}

Ref<Object> Receiver::layer(int stage) const {
    auto content = inside->child(stage);
    return stage < flavourStage ? content : content->child(game().flavourIndex);
}

/// All that is in the bowl becomes batter.
void Receiver::mix(float seconds) {
    auto batter = layer(mixingStage)->get<Sprite>();
    batter->show();
    batter->colour.a = 0;
    fade(batter, 1, seconds);
    for (int stage = 0; stage < mixingStage; stage++) fade(layer(stage)->get<Sprite>(), 0, seconds);
}

// ---- Ovens

void Receiver::released() {
    if (isTouchLost()) return;
    SoundManager::instance->playButtonSound(0);
    auto invitation = get<TapInvitation>();
    if (!invitation || !invitation->isOn()) {
        punchScale(this, object().localScale() * Vec2{0.08f, -0.08f}, 0.5f);
        return;
    }
    invite(false);
    if (firstTapStatus)
        run(ovenAnimActive());
    else if (canTapOnOven)
        bake();
    else
        run(giveCake());
}

void Receiver::invite(bool isReady) { get<TapInvitation>()->setOn(isReady); }

/// It shuts its mouth. Once all are shut, all can bake.
Routine Receiver::ovenAnimActive() {
    firstTapStatus = false;
    game().ovenTapCounter++;
    get<Animator>()->play("Rev_spooky_oven");
    auto dough = inside->child(0);
    co_await scaleTo(dough, 0.1f, 0.5f);
    dough->destroy();
    co_await seconds(2.5f);
    if (game().ovenTapCounter == sizes) game().inviteTaps();
}

void Receiver::bake() {
    canTapOnOven = false;
    get<Animator>()->play("Spooky_oven");
    play(game().microwave, {.overlaps = true});
    if (++game().ovenStopCount == sizes) run(colliderOn());
}

Routine Receiver::colliderOn() {
    co_await seconds(0.5f);
    for (auto& oven : game().ovenInstantiated) oven->cakeAppearStatus = true;
    game().inviteTaps();
}

/// The cake grows in its mouth, jumps out and lands on the table, while the oven goes.
Routine Receiver::giveCake() {
    cakeAppearStatus = false;
    setCollider(this, false);
    get<Animator>()->play("Pooky_oven_open");
    play(game().gateClose, {.overlaps = true});
    bakedCake = game().appearCake(position(), scale);
    Vec2 size = bakedCake->localScale(), cakePos = bakedCake->position();
    bakedCake->setPosition(inside->position());
    bakedCake->setLocalScale(size / 3);
    co_await scaleTo(bakedCake, size, 1);
    co_await moveBy(bakedCake, {0, 4.4f}, 1);
    moveBy(this, {0, -20}, 2);
    co_await seconds(1);
    co_await move(bakedCake, cakePos, 1).ease(Ease::bounceOut);
    destroy();
}

// ---- What is carried

void CarriedThing::created() {
    Drag::created();
    yMinSetValue = 2;
}

void CarriedThing::released() {
    if (isLetGo()) {
        dropObject = nullptr;
        float size = object().scale().x;
        auto target = firstUnder<Receiver>([&](auto& one) { return one.fits(size); }, object().localScale() * 2);
        if (dropObject) game().hideHint();
        if (target)
            handTo(target);
        else if (dropObject && kind == Carried::cake)
            dropObject->get<Animator>()->play("no");
    }
    Drag::released();
}

void CarriedThing::handTo(Ref<Receiver> target) {
    accept();
    switch (kind) {
        case Carried::ingredient:
            game().knowsHow = true;
            target->animationPlay(this, animationTime);
            return destroy();
        case Carried::bowl:
            run(bowlEnterAnimationPlay(target));
            return;
        case Carried::cake:
            run(beEatenBy(target));
            return;
    }
}

Routine CarriedThing::bowlEnterAnimationPlay(Ref<Receiver> oven) {
    setCollider(false);
    oven->get<Animator>()->play("Pooky_oven_open");
    co_await move(this, oven->position() + Vec2{0, 3}, 0.3f);
    scaleTo(this, object().localScale() / 2, 1);
    co_await move(this, oven->inside->position(), 1);
    object().setParent(oven->inside);
    object().child("Wings")->hide();
    play(game().gateClose, {.overlaps = true});
    oven->canTapOnOven = true;
    oven->dropComplete();
    if (++game().bowlDropCount < static_cast<int>(sizes)) co_return;
    game().inviteTaps();
}

Routine CarriedThing::beEatenBy(Ref<Receiver> guest) {
    guest->get<Animator>()->play("eating");
    play(game().munch, {.overlaps = true});
    if (++game().cakeEatCount == static_cast<int>(sizes)) game().runGameOver();
    scaleTo(this, object().localScale() * 0.2f, 0.4f);
    co_await move(this, guest->inside->position(), 0.4f);
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 2} * guest->object().localScale());
    copyAt(game().plate, homePlace)->setLocalScale(guest->scale);
    destroy();
}

// ---- Toppings

void ToppingOnTray::pressed() {
    SoundManager::instance->playButtonSound();
    auto topping = copyAt(item, position());
    topping->get<CakeTopping>()->pressed();
    handTouchTo(topping);
}

void CakeTopping::created() {
    Drag::created();
    yMinSetValue = 2;
}

void CakeTopping::released() {
    game().tickButton->show();
    game().hideHint();
    if (isDragged && isOnlyTapped()) hopOntoCake();
    auto top = isLetGo() ? firstUnder<CakeTop>([](auto&) { return true; }) : nullptr;
    if (top)
        stickTo(top);
    else if (!isDropped)
        run(fall());
    Drag::released();
}

/// Only tapped, it finds a place for itself, on one cake after another.
void CakeTopping::hopOntoCake() {
    isDropped = true;
    auto& cake = *game().cakeInstantiated[static_cast<size_t>(game().tapped++) % sizes];
    auto top = cake.getBelow<CakeTop>();
    Rect room = top->get<Collider>()->bounds();
    Vec2 place = room.min + room.size() * Vec2{randomFloat(0.15f, 0.85f), randomFloat(0.2f, 0.8f)};
    jump(this, place, 1.5f, 1, 0.45f).then([this, top] { stickTo(top); });
}

void CakeTopping::stickTo(Ref<CakeTop> top) {
    settle();
    SoundManager::instance->playButtonSound(1);
    object().setLocalScale(top->object().scale() / 1.5f);
    Rect cake = top->get<Collider>()->bounds();
    constexpr float icing = 0.65f;  // above the face
    float lowest = mix(cake.min.y, cake.max.y, icing);
    setPosition({std::clamp(position().x, cake.min.x, cake.max.x), std::clamp(position().y, lowest, cake.max.y)});
    object().setParent(top);
}

Routine CakeTopping::fall() {
    isDropped = true;
    SoundManager::instance->playButtonSound(2);
    co_await moveBy(this, {0, 1}, 0.1f);
    co_await moveBy(this, {0, -10}, 1.5f).ease(Ease::quadIn);
    destroy();
}

// ---- The story

std::string SpookyCakeGame::mistakeInScene() const {
    if (bowls.size() != sizes || cakeMakingItems.size() != stages) return "three bowls and eight ingredients are needed";
    if (cakes.size() != cakeMakingItems[flavourStage]->children().size()) return "each flavour needs its cake";
    return "";
}

void SpookyCakeGame::started() {
    beginGame();
    run(bowlActivate());
}

Routine SpookyCakeGame::bowlActivate() {
    for (auto& one : bowls) {
        co_await seconds(0.3f);
        one->show();
        punchScale(one, one->object().localScale() * Vec2{-0.2f, 0.2f}, 0.5f);
        SoundManager::instance->playButtonSound(1);
    }
    co_await seconds(0.5f);
    makeCakeMakingItems();
}

void SpookyCakeGame::makeCakeMakingItems() {
    scaleShuffle();
    run(makeItems());
}

void SpookyCakeGame::scaleShuffle() { shuffle(scale); }

Routine SpookyCakeGame::makeItems() {
    auto item = cakeMakingItems[currentStage];
    if (currentStage == flavourStage) {
        flavourIndex = randomInt(0, static_cast<int>(cakes.size()));
        item = item->child(flavourIndex);
    }
    for (size_t i = 0; i < sizes; i++) {
        co_await seconds(currentStage == 0 ? 0.4f : 0.2f);
        play(balloonHit);
        bool isAtBackButton = i == 0 && !isLongScreen();
        Vec2 place = isAtBackButton ? Vec2{-3.7f, 1.9f} : cakeMakingItemsPlaces[i];
        auto made = cakeMakingItemsInstantiated[i] = copyAt(item, place);
        made->setLocalScale(scale[i]);
        if (!isTutorialComplete && bowls[i]->fits(scale[0])) {
            isTutorialComplete = true;
            handActive(cakeMakingItemsInstantiated[0], bowls[i]->inside);
        }
    }
}

void SpookyCakeGame::handActive(Ref<Object> thing, Ref<Object> target) {
    after(0.2f, [this, thing, target] {
        if (!knowsHow) hand->showWay(thing, target);
    });
}

const AudioClip& SpookyCakeGame::soundOfStage() const {
    static const AudioClip silence;
    const AudioClip* sounds[stages] = {&powder, &eggCrack, &sugarDrop, &milkPouring, &powder, &silence, &silence, &mixing};
    return *sounds[currentStage];
}

void SpookyCakeGame::ingredientMixed() {
    if (++dropCount < static_cast<int>(sizes)) return;
    if (currentStage == mixingStage) {
        run(bowlRiseUp());
        return;
    }
    dropCount = 0;
    currentStage++;
    makeCakeMakingItems();
}

/// The bowls spread their wings. From now on they can be carried.
Routine SpookyCakeGame::bowlRiseUp() {
    for (auto& one : bowls) setCollider(one, false);
    co_await seconds(0.5f);
    play(appear);
    for (auto& one : bowls) {
        one->object().child("Shadow")->hide();
        one->object().child("Wings")->show();
    }
    co_await move(bowl, {bowl->position().x, 5.7f}, 1);
    run(makeOven());
    for (auto& one : bowls) {
        one->remove();
        auto carried = one->object().add<CarriedThing>();
        carried->kind = Carried::bowl;
        setCollider(one, true);
    }
}

Routine SpookyCakeGame::makeOven() {
    play(appear);
    for (size_t i = 0; i < sizes; i++) {
        auto above = bowl->child(i);
        Vec2 place = above->position() - Vec2{0, toOven};
        auto made = ovenInstantiated[i] = copyAt(oven, {15.91f + 4 * static_cast<float>(i), place.y}, ovenPlace)->get<Receiver>();
        made->scale = above->localScale().x;
        made->get<TapInvitation>()->hand = ovenHand;
        made->object().setLocalScale(above->localScale());
        setCollider(made, false);
        move(made, place, 2);
    }
    co_await seconds(2);
    for (auto& one : ovenInstantiated) setCollider(one, true);
    knowsHow = false;
    handActive(bowl->child(0), ovenInstantiated[0]->inside);
}

/// Each oven that has something to do next.
void SpookyCakeGame::inviteTaps() {
    for (auto& one : ovenInstantiated)
        if (one && (one->canTapOnOven || one->cakeAppearStatus)) one->invite(true);
}

Ref<Object> SpookyCakeGame::appearCake(Vec2 pos, float scale) {
    auto cake = copyAt(cakes[flavourIndex], pos - Vec2{0, 0.5f});
    cake->setLocalScale(scale);
    setCollider(cake, false);
    cakeInstantiated[index++] = cake;
    if (index == static_cast<int>(sizes)) after(4, &SpookyCakeGame::appearDecorationItem);
    return cake;
}

void SpookyCakeGame::appearDecorationItem() {
    decorate->show();
    SoundManager::instance->playButtonSound();
    hand->showWay(decorateParent->child(0), cakeInstantiated[0]->child("Top"));
}

/// Each thing belongs to what has its size. The cakes are decorated before, for as long as the child likes.
HelpingHand::Move SpookyCakeGame::nextMove() {
    if (tickButton->isShown()) return {tickButton};
    if (decorate->isShown())
        return {decorateParent->child(decorateParent->localPosition().x > 0 ? 0 : 4), cakeInstantiated[0]->child("Top")};
    for (auto& item : findAll<CarriedThing>()) {
        if (item->isDropped || !item->get<Collider>()->isWorking()) continue;
        for (auto& target : findAll<Receiver>())
            if (target->fits(item->object().scale().x)) return {item, target->inside};
    }
    return {};
}

/// The arrow to what is in view already only nudges the strip.
void SpookyCakeGame::showToppings(int page) {
    float x = page == 0 ? 5.8f : -4.8f, further = page == 0 ? 0.5f : -0.5f;
    Vec2 place = decorateParent->localPosition();
    SoundManager::instance->playButtonSound(1);
    if (place.x != x)
        moveLocal(decorateParent, {x, place.y}, 0.4f);
    else
        punch(decorateParent, {further, 0}, 0.2f);
}

void SpookyCakeGame::animalEntry() {
    tickButton->hide();
    decorate->hide();
    hideHint();
    run(welcomeGuests());
}

Routine SpookyCakeGame::welcomeGuests() {
    play(appear);
    auto kind = randomOf(animals);
    for (size_t i = 0; i < sizes; i++) {
        auto cake = cakeInstantiated[i];
        float foot = i == 2 ? -3.1f : -3.5f;  // the smallest stands on its toes to see the cake
        auto guest = animalInstantiated[i] = copyAt(kind, {25, foot}, animalPlace)->get<Receiver>();
        guest->scale = cake->localScale().x;
        guest->object().setLocalScale(cake->localScale() * (i == 2 ? 1.65f : 1.3f));
        setCollider(guest, false);
        guest->get<Animator>()->play("walk");
        move(guest, {cake->position().x, foot}, 2.5f).ease(Ease::linear);
    }
    co_await seconds(2.5f);
    for (size_t i = 0; i < sizes; i++) {
        animalInstantiated[i]->get<Animator>()->play("hungry");
        setCollider(animalInstantiated[i], true);
        setCollider(cakeInstantiated[i], true);
    }
    hand->showWay(cakeInstantiated[0], animalInstantiated[0]->inside);
}

/// Full and happy they walk off, and the circle closes on the last of them.
Routine SpookyCakeGame::gameOver() {
    co_await seconds(0.8f);
    play(yea);
    MiniGameManager::gameOver();
    for (auto& guest : animalInstantiated) guest->get<Animator>()->play("dance");
    co_await seconds(1.6f);
    for (auto& guest : animalInstantiated) {
        guest->get<Animator>()->play("walk");
        moveBy(guest, {25, 0}, 10).ease(Ease::linear);
    }
}

}  // namespace spooky_cake
