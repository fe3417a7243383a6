/*
 * Turns offers from panels into a dish on a work table and lets the pet eat it. `Offer` asks the
 * room whether a drop counts, and put() gives what was chosen to the table's current step. There
 * begin() sets up a step, a tap or a drop leads to act(), and done() goes on to the next step or
 * stays for another choice, until leave() hands the result to the room. `HeldMeal` then reports
 * bites and refusals to the room.
 */
#include "petcare/cooking/cooking.h"

#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"

constexpr int patience = 4;
constexpr float tableAway = -14, mouthSize = 1.1f;

namespace {
auto& room() { return *CookingRoom::instance; }
}  // namespace

bool CookingRoom::isAtMouth(Vec2 place) const {
    return baby->object().child("Head")->get<Collider>()->holds(place) ||
           distance(place, baby->get<Figure>()->point("mouth")) < mouthSize;
}

// ---- What is offered

void Offer::created() {
    Drag::created();
    place = object().localPosition();
}

/// Its panel may have left while it was still on its way back there.
void Offer::enabled() {
    Drag::enabled();
    // Before the place is set, or a leftover movement would pull it away again.
    motion::stopAll(&object());
    stay();
    object().setLocalPosition(place);
    arrivedHome();
}

void Offer::released() {
    if (!isLetGo() || !room().take(*this)) return Drag::released();
    endHold();
    copyAt(objectTemplate("core/effects/success"), position());
    playRight();
    onAccepted(this);
    // It is back without a flight, ready to be taken again.
    setPosition(homePlace);
    arrivedHome();
}

void OfferRow::created() {
    int count = static_cast<int>(pictures.size()), rows = (count + columns - 1) / columns;
    for (int i = 0; i < count; i++) {
        auto one = createObject("Offer", this);
        // Cells are centred around the middle, but a short last row begins at the left. With 7
        // pictures in 5 columns there are 2 rows, and the last picture gets the cell -1, -0.5.
        Vec2 cell{float(i % columns) - float(std::min(columns, count) - 1) / 2, float(rows - 1) / 2 - float(i / columns)};
        auto sprite = one->add<Sprite>();
        sprite->layer = Layer("UIDown");
        showWhole(sprite, pictures[i], size, pace * cell);
        auto collider = one->add<Box>();
        // The box is scaled with its object, so the division keeps it one pace large on the panel:
        // at a scale of 0.5 it is set to 3.9 by 3.5.
        collider->size = pace / one->localScale().x;
        collider->offset = pictures[i].box().middle();
        auto offer = one->add<Offer>();
        if (i < static_cast<int>(colours.size())) offer->colour = colours[i];
    }
}

void Portion::released() {
    if (isLetGo() && object().getAbove<WorkTable>()->carried(position())) settle();
    Drag::released();
}

// ---- Meal

void HeldMeal::enabled() {
    setPosition(homePlace);
    bitesTaken = 0;
    refusals = 0;
    for (auto& hole : bites) hole->hide();
}

void HeldMeal::pressed() {
    Tool::pressed();
    wasRefused = false;
    // One press is good for one bite or one refusal: meetMouth() clears this until the next press.
    canEat = true;
}

void HeldMeal::work() {
    if (!canEat) return;
    Vec2 place = position() + tip;
    if (room().isAtMouth(position()) || room().isAtMouth(place)) return meetMouth();
    bool isNear = distance(place, room().baby->get<Figure>()->point("mouth")) < 3 && room().wants(dish);
    // Plays something only when the mouth has to change, so the animation is not begun anew on
    // each call.
    if (isNear != room().baby->plays("open")) isNear ? room().baby->play("open") : room().backToRest();
}

void HeldMeal::meetMouth() {
    canEat = false;
    if (room().wants(dish)) return bite();
    wasRefused = true;
    room().baby->play("no");
    room().refused();
}

void HeldMeal::bite() {
    room().baby->play("eat");
    room().bitten(*this);
    // With three holes, three bites show one each, and the fourth finishes the meal.
    if (bitesTaken < bites.size()) return bites.at(bitesTaken++)->show();
    hide();
    room().eaten();
}

void HeldMeal::rest() {
    if (room().baby->plays("open")) room().backToRest();
    // Refusals count per press and start at 0 whenever the meal appears; the fourth makes the pet
    // cry.
    if (wasRefused && ++refusals >= patience) room().baby->play("cry");
}

// ---- The work table

void WorkTable::open() {
    show();
    bool isNew = places.empty();
    for (size_t i = 0; i < steps.size(); i++) {
        // Noted at the first opening, before a step has moved anything. A step without a thing
        // gets an entry too, so the indexes match those of `steps`.
        if (isNew) places.push_back(steps[i].thing ? steps[i].thing->localPosition() : Vec2());
        if (steps[i].thing) steps[i].thing->setLocalPosition(places[i]);
    }
    get<Animator>()->reset();
    isSelected.assign(steps.size(), false);
    isBusy = false;
    if (result) steps.back().thing->show();
    for (auto& step : steps) {
        // A thing must not be tapped before its turn; begin() or put() switches it on.
        if (auto collider = step.thing ? step.thing->get<Collider>() : nullptr) collider->setOn(false);
        if (step.panel && step.thing) step.thing->hide();
        if (step.adds) step.adds->hide();
        if (step.below) step.below->colour.a = 0;
        if (auto portion = step.thing ? step.thing->get<Portion>() : nullptr) {
            portion->letTakeAgain();
            portion->setOn(false);
        }
    }
    // During a slide the position is not the resting one, so the former `home` stays valid then.
    if (!sliding.isRunning()) home = object().localPosition();
    sliding.stop();  // it may still be on its way out
    object().setLocalPosition({tableAway, home.y});
    sliding = moveLocal(this, home, 0.3f);
    begin(0);
}

void WorkTable::begin(size_t next) {
    current = next;
    showArrows();
    if (step().panel)
        room().choose(step().panel, current == 0);
    else
        step().thing->get<Collider>()->setOn(true);
    // A repeated step keeps its panel open beside the next thing: the child taps on, or gives more
    // and put() goes one step back.
    if (current > 0 && steps[current - 1].isRepeated) room().choose(steps[current - 1].panel, false);
    if (step().goal) step().thing->get<Portion>()->setOn(true);
}

void WorkTable::showArrows() {
    if (!nextButton) return;
    bool isChoosing = !isBusy && step().panel;
    nextButton->setShown(isChoosing && isSelected.at(current) && current + 1 < steps.size());
    // The way back is closed at the first step, behind a final one, and on a final one that is
    // done.
    bool isBound = current == 0 || steps[current - 1].isFinal || (step().isFinal && isSelected.at(current));
    previousButton->setShown(isChoosing && !isBound);
}

bool WorkTable::awaits(const Offer& offer) const {
    bool isMore = !step().panel && current > 0 && steps[current - 1].isRepeated;
    auto panel = isMore ? steps[current - 1].panel : step().panel;
    return panel && std::ranges::any_of(panel->allBelow<Offer>(true), [&](auto& one) { return one == &offer; });
}

void WorkTable::put(const Offer& offer) {
    // Takes for granted that awaits() has agreed: without a panel here, the offer belongs to the
    // repeated step before this one.
    if (!step().panel) {
        step().thing->get<Collider>()->setOn(false);
        current--;
    }
    for (auto& sprite : step().pictured) {
        sprite->picture = offer.get<Sprite>()->picture;
        if (auto edge = sprite->get<Outline>()) edge->fit();
    }
    chosenColour = offer.colour;
    step().thing->show();
    if (step().isAtOnce) return act();
    step().thing->get<Collider>()->setOn(true);
}

bool WorkTable::carried(Vec2 place) {
    constexpr float reach = 2.2f;
    if (distance(place, step().goal->getBelow<Collider>(true)->bounds().middle()) > reach) return false;
    step().thing->setLocalPosition(places.at(current));  // from where its movement leads on
    act();
    return true;
}

void WorkTable::tapped() {
    if (step().goal) return;
    // Off before anything plays, so a second tap cannot start the step twice.
    step().thing->get<Collider>()->setOn(false);
    if (step().soundAfter > 0) playClick();  // the tap is heard at once
    // A tapped step without a state is the end of the work. One with a state goes through act()
    // and done(), which may begin the next, so another has to follow.
    if (!step().state.empty()) return act();
    play(step().sound, {.overlaps = true});
    leave();
}

void WorkTable::act() {
    isBusy = true;
    // The old colour has to be saved before the next line overwrites it. The first time there is
    // none yet. With `below`, `tinted` must not be empty, or at() throws.
    if (step().below && isSelected.at(current)) step().below->colour = step().tinted.at(0)->colour;
    for (auto& visual : step().tinted) visual->colour = chosenColour.faded(visual->colour.a);
    showArrows();
    play(step().sound, {.loops = step().lasts, .overlaps = true, .delay = step().soundAfter});
    auto actor = step().thing->get<Animator>();
    if (step().state.empty())
        punchScale(step().thing, {0.15f, 0.15f}, 0.4f);
    else
        (actor ? actor : get<Animator>())->play(step().state);
    // Appears after 60 percent of the step, for example 1.2 seconds into one of 2, and pops up
    // just once.
    if (step().adds && !step().adds->isShown())
        after(step().seconds * 0.6f, [this, thing = step().adds] {
            thing->show();
            punchScale(thing, {0.15f, 0.15f}, 0.4f);
        });
    // done() asks for the current step again, so `current` must stay until then; goOn() and
    // goBack() do nothing while `isBusy` is set.
    after(step().seconds, [this] { done(); });
}

void WorkTable::done() {
    isBusy = false;
    if (step().lasts) hush(step().sound);
    isSelected.at(current) = true;
    if (step().mark >= 0) room().did(step().mark);
    // With a next button the table stays on a step with a panel if it is the last or another panel
    // follows. If the next thing is just tapped, it goes on by itself.
    bool isChoosing = nextButton && step().panel && (current + 1 == steps.size() || steps[current + 1].panel);
    if (!isChoosing) return begin(current + 1);
    if (step().thing->get<Animator>()) step().thing->hide();
    begin(current);
}

void WorkTable::chosen() {
    isSelected.at(current) = true;
    showArrows();
}

void WorkTable::goOn() {
    if (isBusy) return;
    playClick();
    begin(current + 1);
}

void WorkTable::goBack() {
    if (isBusy) return;
    playClick();
    begin(current - 1);
}

HelpingHand::Move WorkTable::nextMove(Ref<Object> target) const {
    if (isBusy) return {};
    // Comes before the panel, so that the hand points onwards once a choice is made, and not to
    // choosing again.
    if (nextButton && nextButton->isShown()) return {nextButton, nullptr};
    if (step().panel && step().panel->isShown()) {
        auto offers = step().panel->allBelow<Offer>();
        return {offers.empty() ? step().panel->child(0) : Ref<Object>(offers.back()), target ? target : step().thing};
    }
    return {step().thing, step().goal};
}

void WorkTable::leave() {
    room().made(result);
    if (result) steps.back().thing->hide();                     // it is on the plate now
    if (!sliding.isRunning()) home = object().localPosition();  // a phone may have been folded meanwhile
    sliding.stop();
    object().setLocalPosition(home);
    sliding = moveLocal(this, {tableAway, home.y}, 1).then([this] {
        hide();
        // Back at its place while hidden, because open() reads `home` from there when nothing
        // slides.
        object().setLocalPosition(home);
    });
}
