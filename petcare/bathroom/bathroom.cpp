/*
 * Washes a pet in its tub: things in the hand lather patches of foam, water or the towel takes
 * them off again, and toys, drops and bubbles earn their share of the bar. The tools and toys keep
 * little themselves and call the one `Bathroom`, which holds the state that they share. A full
 * wash has a fixed order: enough soap sets `isSoaped`, water turned on after that sets `isRinsed`,
 * and only then can the towel end it with `dried`. Water and towel both run `clearFoam`, which
 * goes on while the flag of either is set.
 */
#include "petcare/bathroom/bathroom.h"

#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace bathroom {

constexpr int dropsInBottle = 6, soapNeeded = 20;
constexpr float showerTime = 10;

namespace {

auto& room() { return *Bathroom::instance; }

/// Lathers what lies under the finger; true if that is foam.
bool rub(const Colour& colour) {
    bool isOnPet = false;
    for (auto& touched : collidersAt(touchingFinger().position()))
        if (auto foam = touched->get<Foam>()) {
            foam->comeOn(colour);
            room().soaped();
            isOnPet = true;
        }
    // Asked first, because a rub that goes on comes here again and again.
    if (isOnPet && !room().baby->plays("wash")) room().baby->play("wash");
    return isOnPet;
}

void rubbingSound(bool isOn) {
    if (isOn)
        play(room().rubbing, {.loops = true});
    else
        hush(room().rubbing);
}

void backToRest() { room().baby->play("idle"); }

void endRubbing() {
    rubbingSound(false);
    backToRest();
}

}  // namespace

// ---- The shampoo

void WashTool::pressed() {
    Tool::pressed();
    play(room().tap);
}

// The sound follows the foam: as soon as the finger leaves it, `rub` gives false and the sound
// stops.
void ShampooInHand::work() { rubbingSound(rub(get<Bottle>()->dropColour)); }

void ShampooInHand::rest() {
    endRubbing();
    // After a rub `isTap` is false, so `pour` is not even called and the bottle loses nothing. A
    // bottle that refuses to pour earns nothing either.
    if (isTap() && get<Bottle>()->pour()) room().earn(Bathroom::shampooDrop);
}

// ---- What is in the bottles

bool Bottle::pour() {
    // This also holds while `refill` runs, since the count stays at six until the bottle is full.
    if (dropsGiven >= dropsInBottle) return false;
    animator->playAnew("Touch");
    room().baby->play("clap");
    dropsGiven++;
    // Divided by seven, not six, so that a little stays visible: one drop leaves 6/7 of the fill,
    // the sixth leaves 1/7.
    shampoo->fill = 1 - static_cast<float>(dropsGiven) / (dropsInBottle + 1);
    auto drop = copyAt(shampooDrop, position() + Vec2{0.6f, 1.5f});
    drop->get<Sprite>()->colour = dropColour;
    Vec2 water{randomFloat(-2, 2), -0.7f};
    jump(drop, water, 2.6f, 1, 0.5f).then([drop, water] {
        // The splash takes its colour from the drop, so this has to come before the drop is
        // destroyed.
        copyAt(objectTemplate("petcare/bathroom/suds_splash"), water)->get<Visual>()->colour = drop->get<Sprite>()->colour;
        drop->destroy();
        copyAt(objectTemplate("core/effects/soap_bubble"), water);
    });
    if (dropsGiven == dropsInBottle) run(refill());
    return true;
}

void ShampooBottle::pressed() {
    if (pour()) room().beginAnew();
}

// The count goes back to 0 last. Until then, for about two seconds after the sixth drop, `pour`
// refuses.
Routine Bottle::refill() {
    co_await seconds(1);
    co_await number(shampoo->fill, 1, 1, [this](float fill) { shampoo->fill = fill; });
    dropsGiven = 0;
}

// ---- Sponge, towel and wand

void Loofah::work() { rubbingSound(rub({1, 1, 1})); }
void Loofah::rest() { endRubbing(); }

void Towel::work() {
    time += frameSeconds();
    bool isOnPet =
        std::ranges::any_of(collidersAt(position()), [](auto& touched) { return bool(touched->template get<Foam>()); });
    if (!isOnPet) return;
    room().clearFoamByTowel();
    if (!room().baby->plays("scrubbed")) room().baby->play("scrubbed");
}

void Towel::rest() {
    backToRest();
    // The time starts at 0 again with every release, long enough or not, so several short strokes
    // do not add up.
    if (std::exchange(time, 0) > dryingTime && room().isRinsed) room().dried();
    room().isCleaningByTowel = false;
}

void BubbleBlower::pressed() {
    Tool::pressed();
    room().earn(Bathroom::airBubbles);
    room().baby->play("bath");
}

void BubbleBlower::rest() { backToRest(); }

// ---- Toys

void Toy::pressed() {
    play(sound, {.overlaps = true});
    room().earn(action);
    room().baby->play(reaction);
    hide();
    inPlay->show();
    since = frameCount();
    after(playTime, &Toy::putBack);
}

void Toy::putBack() {
    // A toy put back early still has its timed call waiting. Taken at 0, interrupted at 2 and
    // taken again at 3 seconds, it would otherwise be put back at 4, after one second of play.
    stopCalls(&Toy::putBack);
    inPlay->hide();
    show();
}

void Toy::interrupt() {
    // The press that takes the toy can also reach `Bathroom::frame` in the same frame; without the
    // comparison it would end the play that it has just begun.
    if (!object().isShown() && since != frameCount()) putBack();
}

void WaterSplash::enabled() {
    waterSplash->object().hide();
    after(1, [this] {
        waterSplash->object().setPosition({static_cast<float>(randomInt(-6, 6)), static_cast<float>(randomInt(-3, 3))});
        waterSplash->object().setLocalScale(randomFloat(1.5f, 2.5f));
        // Clear before it is shown, so that it fades in instead of flashing up.
        waterSplash->colour.a = 0;
        waterSplash->object().show();
        fade(waterSplash, 1, 0.5f);
    });
    // Counted from the start like the call above: the splash appears at 1 second, is full at 1.5
    // and goes at 1.85.
    after(1.85f, [this] { waterSplash->object().hide(); });
}

void WaterSplash::disabled() {
    // Otherwise a waiting call could show the splash after the play is over.
    stopCalls();
    waterSplash->object().hide();
}

// ---- The room

void Bathroom::started() {
    PetRoom::started();
    auto foam = copy(allFoamImages, baby);
    moveToLayer(foam, Layer("Objects"));
    shiftOrder(foam, 3);
    foams = foam->allBelow<Foam>();
    help->next = [this] { return nextMove(); };
}

/// Whatever else is touched, also the pet itself, ends its play with the boat or the water gun.
void Bathroom::frame() {
    if (!isPointerPressed() || (pointer().isForNobody && collidersAt(pointer().position()).empty())) return;
    // With `true` hidden toys are found too, and those are the ones that `interrupt` can put back.
    for (auto& toy : findAll<Toy>(true))
        if (toy->action != rubberDuck) toy->interrupt();
}

HelpingHand::Move Bathroom::nextMove() const {
    if (isThoughtVisible || isCovered()) return {isCovered() ? nullptr : thought, nullptr};
    // Needs at least one patch in `foams`, which `started` fills.
    auto hair = foams.front();
    if (soapCount == 0) return {sponge, hair};
    if (!hasDone(shampooDrop)) return {findFirst<ShampooInHand>(), nullptr};
    for (auto& toy : findAll<Toy>())
        if (!hasDone(toy->action)) return {toy, nullptr};
    if (!hasDone(airBubbles)) return {findFirst<BubbleBlower>(), hair};
    return {};
}

void Bathroom::rewarded() {
    isSoaped = isRinsed = false;
    soapCount = 0;
}

void Bathroom::soaped() {
    // Each patch under the finger counts at each call, so one stroke adds many. The 21st count is
    // the first above 20.
    if (++soapCount > soapNeeded) isSoaped = true;
}

void Bathroom::dried() {
    beginAnew();
    isRinsed = false;
    copyAt(objectTemplate("core/effects/hearts"), thoughtHolder->position());
    baby->play("clap");
}

// ---- Water

void Bathroom::setWater(bool isOn, Ref<Object> jet) {
    isShowerOn = isOn;
    // Asked only when water is turned on: soap that becomes enough under running water needs the
    // water turned on once more.
    if (isOn && isSoaped) isRinsed = true;
    showerWater->setShown(isOn);
    for (auto& one : {showerJet, tuvoJet}) one->setShown(isOn && one == jet);
    // When the water stops, the pet rests only if it is still bathing; a play begun meanwhile goes
    // on.
    if (isOn || baby->plays("bath")) baby->play(isOn ? "bath" : "idle");
    run(clearFoam());
}

void Bathroom::startHotShower() {
    // Further taps do nothing until the steam is gone, about 10.5 seconds after the first.
    if (std::exchange(isHotShowerOn, true)) return;
    tub->play("bathtub_hot_water");
    tuvoAnimator->play("idle");
    setWater(true, showerJet);
    fog->show();
    turnTo(knob, 45, 0.5f);
    for (auto& steam : steamParent->allBelow<Visual>()) fade(steam, 1, 0.75f);
    after(showerTime, &Bathroom::closeHotWater);
}

void Bathroom::closeHotWater() {
    fog->hide();
    tub->play("bathtub_foam");
    if (showerJet->isShown()) setWater(false, nullptr);  // else Tuvo has taken over
    turnTo(knob, 0, 0.5f);
    // The flag falls when a steam picture has faded, so `steamParent` needs at least one.
    for (auto& steam : steamParent->allBelow<Visual>()) fade(steam, 0, 0.5f).then([this] { isHotShowerOn = false; });
}

void Bathroom::toggleSpray() {
    // Must come before `setWater`, which changes the flag that is read here.
    tuvoAnimator->play(isShowerOn ? "idle" : "spray");
    setWater(!isShowerOn, tuvoJet);
}

void Bathroom::clearFoamByTowel() {
    // The towel calls this in every frame on the pet; only the first call of a stroke starts the
    // routine.
    if (!std::exchange(isCleaningByTowel, true)) run(clearFoam());
}

// Goes round the patches, one each 0.1 seconds, and begins again as new foam may have come.
// `foams` must not be empty, as the only wait is in the inner loop.
Routine Bathroom::clearFoam() {
    while (isShowerOn || isCleaningByTowel)
        for (auto& foam : foams) {
            // Asked before each patch, so that it stops in the middle of a round when water and
            // towel have ended.
            if (!isShowerOn && !isCleaningByTowel) co_return;
            foam->fadeAway();
            co_await seconds(0.1f);
        }
}

}  // namespace bathroom
