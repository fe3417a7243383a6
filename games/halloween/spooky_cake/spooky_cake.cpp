/*
 * Carries the cake story from the first ingredient to the guests walking off, each step starting
 * the next. Eight stages of ingredients are dropped on the bowls, the bowls then become things to
 * carry into the ovens, three taps per oven yield a cake, and decorated cakes go to guests. Drops
 * are matched by size. Progress hangs on counters in the single SpookyCakeGame: bowls, ovens and
 * cakes report to it, and the third report moves the story on. Colliders are switched off during
 * scripted motion and on again when the child may act.
 */
#include "games/halloween/spooky_cake/spooky_cake.h"

#include "core/helpers/small_hands.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/scene_components/in_between.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace spooky_cake {

namespace {
// Both are indices into `ingredients` and into the layers of a bowl. With eight stages, 7 is the
// last one.
constexpr int flavourStage = 6, mixingStage = 7;
constexpr float toOven = 3.95f;  ///< from a flying bowl down to its oven

SpookyCakeGame& game() { return *SpookyCakeGame::instance; }
void setCollider(Ref<Object> thing, bool isOn) { thing->get<Collider>()->setOn(isOn); }
}  // namespace

// ---- Bowls

void Receiver::released() {
    if (isTouchLost()) return;
    playClick();
    punchScale(this, object().localScale() * Vec2{0.08f, -0.08f}, 0.5f);
}

// The caller destroys the ingredient right after this. So its look is copied into the pouring
// scene, and the routine gets just the number of seconds.
void Bowl::take(const CarriedThing& ingredient) {
    auto pouring = pours->child(game().stage);
    copyLooks(ingredient.object().child("Look"), pouring->child("Held"));
    pouring->show();
    if (ingredient.sound) play(ingredient.sound, {.overlaps = true});
    run(pour(ingredient.pouring));
}

Routine Bowl::pour(float time) {
    // The stage cannot move on during the wait, because this bowl reports itself as done in the
    // last line and the game waits for three reports.
    int stage = game().stage;
    if (stage == mixingStage) mix(time);
    co_await seconds(time);
    pours->child(stage)->hide();
    layer(stage)->show();
    dropComplete();
    game().ingredientMixed();
}

// Up to stage 5 the layer is the child itself. From stage 6 on there is one more level: with
// flavour 2, layer(6) is the third child of the seventh content.
Ref<Object> Bowl::layer(int stage) const {
    auto content = inside->child(stage);
    return stage < flavourStage ? content : content->child(game().flavour);
}

/// All that is in the bowl becomes batter.
void Bowl::mix(float time) {
    // The batter starts invisible and fades in while the seven layers before it fade out in the
    // same time, so the bowl never looks empty. mixingStage itself is left out of the loop.
    auto batter = layer(mixingStage)->get<Sprite>();
    batter->show();
    batter->colour.a = 0;
    fade(batter, 1, time);
    for (int stage = 0; stage < mixingStage; stage++) fade(layer(stage)->get<Sprite>(), 0, time);
}

// ---- Ovens

void Oven::invite() {
    // An empty or baking oven stays quiet, so inviteTaps can ask each oven without knowing how far
    // it is.
    if (stage == filled || stage == shut || stage == baked) get<TapInvitation>()->setOn(true);
}

void Oven::released() {
    auto invitation = get<TapInvitation>();
    // A tap moves the oven on just while its invitation is on; otherwise it only wobbles like any
    // receiver. Stage alone would not do: after the first tap the oven is already `shut`, and a
    // quick second tap would make it bake ahead of the others.
    if (isTouchLost() || !invitation->isOn()) return Receiver::released();
    playClick();
    invitation->setOn(false);
    if (stage == filled)
        run(close());
    else if (stage == shut)
        bake();
    else
        run(giveCake());
}

/// It shuts its mouth. Once all are shut, all can bake.
Routine Oven::close() {
    stage = shut;
    game().ovensShut++;
    get<Animator>()->play("shut");
    // This is the bowl that goInto has hung below `inside`.
    auto dough = inside->child(0);
    co_await scaleTo(dough, 0.1f, 0.5f);
    dough->destroy();
    co_await seconds(2.5f);
    if (game().ovensShut == sizes) game().inviteTaps();
}

void Oven::bake() {
    stage = baking;
    get<Animator>()->play("bake");
    play(game().ovenSound, {.overlaps = true});
    // The third oven to start sets the clock for all three; endBaking then marks them baked
    // together.
    if (++game().ovensBaking == sizes) game().after(0.5f, &SpookyCakeGame::endBaking);
}

/// The cake grows in its mouth, jumps out and lands on the table, while the oven goes.
Routine Oven::giveCake() {
    setCollider(this, false);
    get<Animator>()->play("open");
    play(game().doorSound, {.overlaps = true});
    // bringCake puts the cake on the table in full size. Both values are noted as goals before the
    // cake is moved into the mouth at a third of its size.
    auto cake = game().bringCake(position(), size);
    Vec2 whole = cake->localScale(), table = cake->position();
    cake->setPosition(inside->position());
    cake->setLocalScale(whole / 3);
    co_await scaleTo(cake, whole, 1);
    co_await moveBy(cake, {0, 4.4f}, 1);
    // Not awaited: the oven sinks for two seconds, while the routine waits one and lets the cake
    // land in another. Both are over when the oven is destroyed.
    moveBy(this, {0, -20}, 2);
    co_await seconds(1);
    co_await move(cake, table, 1).ease(Ease::bounceOut);
    destroy();
}

// ---- What is carried

void CarriedThing::created() {
    Drag::created();
    lowest = 1.48f;
}

void CarriedThing::released() {
    if (isLetGo()) {
        float size = object().scale().x;
        // A receiver counts only if its size is within 0.01 of this thing's scale, so an
        // ingredient of 0.5 passes over a bowl of 0.75.
        auto target = firstUnder<Receiver>([&](auto& one) { return one.fits(size); }, object().localScale() * 2);
        if (dropObject) game().hideHint();
        if (target)
            handTo(target);
        else if (dropObject && kind == Carried::cake)
            playInBetween(*dropObject->get<Receiver>(), dropObject->get<Animator>(), "no");  // and is still hungry
    }
    Drag::released();
}

void CarriedThing::handTo(Ref<Receiver> target) {
    accept();
    // showWaySoon looks at this when its delay is over, so a hint still on its way stays hidden.
    // bringOvens clears it again for the flying bowls.
    game().knowsHow = true;
    switch (kind) {
        case Carried::ingredient:
            target->get<Bowl>()->take(*this);
            return destroy();
        case Carried::bowl:
            run(goInto(target->get<Oven>()));
            return;
        case Carried::cake:
            run(beEatenBy(target));
            return;
    }
}

Routine CarriedThing::goInto(Ref<Oven> oven) {
    // Nobody can grab it in flight, and nextMove skips it as well.
    setCollider(false);
    oven->get<Animator>()->play("open");
    co_await move(this, oven->position() + Vec2{0, 3}, 0.3f);
    // Runs alongside the move below: the bowl shrinks to half while it sinks from above the oven
    // into the mouth.
    scaleTo(this, object().localScale() / 2, 1);
    co_await move(this, oven->inside->position(), 1);
    // close() looks for the bowl here, so this has to come before the oven can invite a tap.
    object().setParent(oven->inside);
    object().child("Wings")->hide();
    play(game().doorSound, {.overlaps = true});
    oven->stage = Oven::filled;
    oven->dropComplete();
    // The first two bowls end here; the third wakes all the ovens.
    if (++game().bowlsInOvens < static_cast<int>(sizes)) co_return;
    game().inviteTaps();
}

Routine CarriedThing::beEatenBy(Ref<Receiver> guest) {
    guest->get<Animator>()->play("eating");
    play(game().eatSound, {.overlaps = true});
    // Counted at the first bite. After the third cake the goodbye comes 1.3 seconds later, when
    // the 0.4 seconds of eating are over.
    game().cakeEaten();
    scaleTo(this, object().localScale() * 0.2f, 0.4f);
    co_await move(this, guest->inside->position(), 0.4f);
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 2} * guest->object().localScale());
    // The plate takes the guest's size, which welcomeGuests copied from the cake. The cake's own
    // scale has shrunk to a fifth by now.
    copyAt(game().plate, homePlace)->setLocalScale(guest->size);
    destroy();
}

// ---- Toppings

Vec2 CakeTop::nearestPlace(Vec2 place) const {
    // Icing is the upper 35 percent of the bounds. On a cake from y 0 to 2 the band runs from 1.3
    // to 2: a topping let go at 0.5 moves up to 1.3, one at 1.6 stays.
    constexpr float icing = 0.65f;
    Rect cake = get<Collider>()->bounds();
    return Rect{{cake.min.x, mix(cake.min.y, cake.max.y, icing)}, cake.max}.nearest(place);
}

/// Another finger may have called the guests meanwhile.
void CakeTopping::letGo() {
    // callGuests hides the tray. A tick button shown again after that could call a second set of
    // guests.
    if (game().toppingTray->isShown()) game().tickButton->show();
    game().hideHint();
    Topping::letGo();
}

// ---- The story

std::string SpookyCakeGame::mistakeInScene() const {
    // This check has to come first, since the next one reads ingredients[flavourStage].
    if (bowls.size() != sizes || ingredients.size() != stages) return "three bowls and eight ingredients are needed";
    if (cakes.size() != ingredients[flavourStage]->children().size()) return "each flavour needs its cake";
    return "";
}

void SpookyCakeGame::started() {
    beginGame();
    onNewShape.listen(this, &SpookyCakeGame::hangAnew);
    run(bringBowls());
}

Routine SpookyCakeGame::bringBowls() {
    for (auto& one : bowls) {
        co_await seconds(0.3f);
        one->show();
        punchScale(one, one->object().localScale() * Vec2{-0.2f, 0.2f}, 0.5f);
        playRight();
    }
    co_await seconds(0.5f);
    run(bringIngredients());
}

/// On a tablet the first one would hang behind the back button.
Vec2 SpookyCakeGame::placeOnThread(size_t i) const { return i == 0 && !isLongScreen() ? Vec2{-3.7f, 1.9f} : threadPlaces[i]; }

void SpookyCakeGame::hangAnew() {
    auto first = onThreads[0] ? onThreads[0]->get<Drag>() : nullptr;
    // An ingredient in a finger or already dropped is left alone; one that still hangs gets its
    // new home and glides there.
    if (!first || first->isDragged || first->isDropped) return;
    first->homePlace = placeOnThread(0);
    first->glideHome();
}

Routine SpookyCakeGame::bringIngredients() {
    // A new order at each stage, so the child has to look at the sizes again.
    shuffle(copySizes);
    auto item = ingredients[stage];
    if (stage == flavourStage) {
        // Drawn once and shared by all bowls. The layers of the last two stages and the cakes are
        // picked with it, which is why mistakeInScene wants as many cakes as flavours.
        flavour = randomInt(0, static_cast<int>(cakes.size()));
        item = item->child(flavour);
    }
    for (size_t i = 0; i < sizes; i++) {
        co_await seconds(stage == 0 ? 0.4f : 0.2f);
        play(popSound);
        auto made = onThreads[i] = copyAt(item, placeOnThread(i));
        made->setLocalScale(copySizes[i]);
        // The hint leads the first ingredient to the bowl of its size. If that one is bowls[2],
        // the hint comes in the third round.
        if (!isTutorialComplete && bowls[i]->fits(copySizes[0])) {
            isTutorialComplete = true;
            showWaySoon(onThreads[0], bowls[i]->inside);
        }
    }
}

void SpookyCakeGame::showWaySoon(Ref<Object> thing, Ref<Object> target) {
    after(0.2f, [this, thing, target] {
        if (!knowsHow) hand->showWay(thing, target);
    });
}

void SpookyCakeGame::ingredientMixed() {
    if (++dropCount < static_cast<int>(sizes)) return;
    // The last stage neither counts on nor clears dropCount, so `stage` stays at 7 and never
    // points past the ingredients.
    if (stage == mixingStage) {
        run(liftBowls());
        return;
    }
    dropCount = 0;
    stage++;
    run(bringIngredients());
}

/// The bowls spread their wings. From now on they can be carried.
Routine SpookyCakeGame::liftBowls() {
    for (auto& one : bowls) setCollider(one, false);
    co_await seconds(0.5f);
    play(appearSound);
    for (auto& one : bowls) {
        one->object().child("Shadow")->hide();
        one->object().child("Wings")->show();
    }
    co_await move(bowlRow, {bowlRow->position().x, 5.7f}, 1);
    // The ovens take place and size from the bowls above them, so the row must have arrived.
    run(bringOvens());
    // The objects stay and change their role: without Bowl they are no longer targets, and with
    // CarriedThing they can be dragged and turn up in nextMove.
    for (auto& one : bowls) {
        one->remove();
        auto carried = one->object().add<CarriedThing>();
        carried->kind = Carried::bowl;
        setCollider(one, true);
    }
}

Routine SpookyCakeGame::bringOvens() {
    letEachFingerHold();  // both hands tap at the ovens
    play(appearSound);
    for (size_t i = 0; i < sizes; i++) {
        auto above = bowlRow->child(i);
        // A bowl at height 5.7 gets its oven at 1.75.
        Vec2 place = above->position() - Vec2{0, toOven};
        // They start side by side at x 15.91, 19.91 and 23.91, already at their final height, and
        // slide in from the right.
        auto made = ovens[i] = copyAt(oven, {15.91f + 4 * static_cast<float>(i), place.y}, ovenRow)->get<Oven>();
        made->size = above->localScale().x;
        made->get<TapInvitation>()->hand = ovenHand;
        made->object().setLocalScale(above->localScale());
        setCollider(made, false);
        move(made, place, 2);
    }
    co_await seconds(2);
    for (auto& one : ovens) setCollider(one, true);
    // The ingredients have set this, and showWaySoon would keep silent.
    knowsHow = false;
    showWaySoon(bowlRow->child(0), ovens[0]->inside);
}

/// Each oven that has something to do next.
void SpookyCakeGame::inviteTaps() {
    // An oven destroys itself after giving its cake, which leaves an empty reference here.
    for (auto& one : ovens)
        if (one) one->invite();
}

void SpookyCakeGame::endBaking() {
    for (auto& one : ovens) one->stage = Oven::baked;
    inviteTaps();
}

Ref<Object> SpookyCakeGame::bringCake(Vec2 place, float size) {
    auto cake = copyAt(cakes[flavour], place - Vec2{0, 0.5f});
    cake->setLocalScale(size);
    setCollider(cake, false);
    // Filled in the order of the taps, so the first cake may be of any size.
    madeCakes[cakesMade++] = cake;
    // The last cake needs these four seconds to land: giveCake has four steps of one second each
    // from here.
    if (cakesMade == static_cast<int>(sizes)) after(4, &SpookyCakeGame::startDecorating);
    return cake;
}

void SpookyCakeGame::startDecorating() {
    toppingTray->show();
    playClick();
    hand->showWay(toppingStrip->child(0), madeCakes[0]->child("Top"));
}

/// Each thing belongs to what has its size. The cakes are decorated before, for as long as the child likes.
HelpingHand::Move SpookyCakeGame::nextMove() {
    // The order matters: the tick button and the tray come before the cakes, whose turn it is only
    // when both are hidden.
    if (tickButton->isShown()) return {tickButton};
    // The strip rests at x 5.8 or -4.8. Its sign tells which half is in view, and the hand takes
    // the first topping of that half.
    if (toppingTray->isShown())
        return {toppingStrip->child(toppingStrip->localPosition().x > 0 ? 0 : 4), madeCakes[0]->child("Top")};
    for (auto& item : findAll<CarriedThing>()) {
        if (item->isDropped || !item->get<Collider>()->isWorking()) continue;
        for (auto& target : findAll<Receiver>())
            if (target->get<Collider>()->isWorking() && target->fits(item->object().scale().x)) return {item, target->inside};
    }
    return {};
}

/// The arrow to what is in view already only nudges the strip.
void SpookyCakeGame::showToppings(int page) {
    float x = page == 0 ? 5.8f : -4.8f, further = page == 0 ? 0.5f : -0.5f;
    Vec2 place = toppingStrip->localPosition();
    playRight();
    if (place.x != x)
        moveLocal(toppingStrip, {x, place.y}, 0.4f);
    else
        punch(toppingStrip, {further, 0}, 0.2f);
}

void SpookyCakeGame::callGuests() {
    // Hidden at once, so that the guests are called a single time. The hidden tray also tells
    // CakeTopping::letGo that decorating is over.
    tickButton->hide();
    toppingTray->hide();
    hideHint();
    run(welcomeGuests());
}

Routine SpookyCakeGame::welcomeGuests() {
    play(appearSound);
    auto kind = randomOf(guestKinds);
    for (size_t i = 0; i < sizes; i++) {
        auto cake = madeCakes[i];
        // copySizes has been shuffled, but its smallest value is still 0.5.
        bool isSmallest = cake->localScale().x == std::ranges::min(copySizes);
        float foot = isSmallest ? -3.1f : -3.5f;  // that one stands on its toes to see the cake
        auto guest = guests[i] = copyAt(kind, {25, foot}, guestRow)->get<Receiver>();
        // What the guest wants is kept apart from how large it is drawn: the smallest wants a cake
        // of 0.5 and is drawn at 0.825, the largest wants 1 and is drawn at 1.3.
        guest->size = cake->localScale().x;
        guest->object().setLocalScale(cake->localScale() * (isSmallest ? 1.65f : 1.3f));
        setCollider(guest, false);
        guest->get<Animator>()->play("walk");
        move(guest, {cake->position().x, foot}, 2.5f).ease(Ease::linear);
    }
    // As long as the walk. Cakes and guests can be touched only from then on.
    co_await seconds(2.5f);
    for (size_t i = 0; i < sizes; i++) {
        guests[i]->get<Animator>()->play("hungry");
        setCollider(guests[i], true);
        setCollider(madeCakes[i], true);
    }
    hand->showWay(madeCakes[0], guests[0]->inside);
}

void SpookyCakeGame::cakeEaten() {
    if (++cakesEaten == static_cast<int>(sizes)) after(1.3f, &SpookyCakeGame::sayGoodbye);
}

/// Full and happy they walk off, the largest last.
void SpookyCakeGame::sayGoodbye() {
    play(yaySound);
    std::ranges::sort(guests, {}, [](auto& guest) { return guest->size; });
    std::vector<Ref<Object>> all(guests.begin(), guests.end());
    gameOver(all, walkOff(all, 20));
}

}  // namespace spooky_cake
