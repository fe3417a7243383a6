/*
 * Leads a pet through its change of diaper and the child through the design of the new one. From
 * the pop-up, startWithPet runs change, which waits in turn for flaps, bin, tissue and powder, or
 * comeBack for a pet that is done already. A tap on a diaper in the last drawer leads to
 * startDesign and its flight to the design place; endDesign then runs putOn, which photographs it
 * for the pet to wear. Through a change and a design isBusy keeps the pop-up shut, and nextMove
 * reads its hint from the same state.
 */
#include "games/kitchen/diaper_change/diaper_change.h"

#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

namespace diaper_change {

namespace {

constexpr int inFront = 300;  ///< the diaper on its way
constexpr Vec2 aside{-3.3f, 0}, outside{11, 0};

bool isFlying(const Ref<Topping>& sticker) { return sticker->flightGoal.has_value(); }

void showOnly(const std::vector<Ref<Object>>& things, int index) {
    for (int i = 0; auto& thing : things) thing->setShown(i++ == index);
}

}  // namespace

void DiaperChangeGame::started() {
    beginGame();
    chest->setLocalPosition(outside);
    for (auto& pet : pets) pet->wear(Picture("worn-diaper"));
    after(0.5f, &DiaperChangeGame::togglePopUp);
    every(14, 40, [this] { windowGuest->show(); });
}

std::string DiaperChangeGame::mistakeInScene() const {
    return drawers.size() == 3 ? "" : "it needs three drawers: tissues, powder, diapers";
}

// ---- Whose turn it is

void DiaperChangeGame::togglePopUp() {
    if (isBusy) return;
    if (isPopUpOpen()) {
        // It counts as open until the 0.2 seconds are over, so startDesign refuses a diaper tapped
        // meanwhile.
        scaleTo(popUp, 0.1f, 0.2f).ease(Ease::backIn).then([this] { popUp->hide(); });
        return;
    }
    ::play(popUpSound);
    popUp->show();
    popUp->setLocalScale(0.6f);
    scaleTo(popUp, 1, 0.35f).ease(Ease::backOut);
    choosePet(chosenPet);
}

void DiaperChangeGame::choosePet(int index) {
    if (isBusy) return;
    chosenPet = index;
    ::play(tap, {.overlaps = true});
    for (int i = 0; auto& pet : pets) {
        bool isChosen = i++ == index;
        pet->object().setShown(isChosen);
        pet->portrait->object().parent()->child("Chosen")->setShown(isChosen);
        pet->portrait->get<Animator>()->playAnew(isChosen ? "happy" : "idle");
    }
}

/// From here on neither the tick nor the button of the pop-up answers, until the room is ready.
void DiaperChangeGame::startWithPet() {
    if (isBusy) return;
    ::play(tickSound);
    // Has to come before isBusy is set, since togglePopUp does nothing when busy.
    togglePopUp();
    isBusy = true;
    petsButton->hide();
    // Has to come before the drawers are shut: they throw their diapers away only if the pet has
    // no new one.
    hasNewDiaper = pet().isChanged;
    for (auto& drawer : drawers) drawer->shut();
    run(hasNewDiaper ? comeBack() : change());
}

// ---- A new diaper

Routine DiaperChangeGame::change() {
    constexpr float close = 3.2f;  // with its face and ears
    auto pet = pets.at(chosenPet);
    // Left over from the pet before, these would let the waits for tissue and powder below pass at
    // once.
    isWiped = isPowdered = false;
    moveRoom(false);
    co_await seconds(1);
    pet->play("potty");
    ::play(tootSound);
    co_await seconds(3);
    pet->play("idle");
    co_await zoom(pet->bottom() + Vec2{0, 1.65f}, close);

    auto worn = pet->diaper->get<WornDiaper>();
    // The worn picture gives way to the diaper object, whose flaps can be opened.
    pet->wear({});
    pet->diaper->show();
    pet->get<Collider>()->setOn(false);
    worn->awaitNext();
    co_await until([&worn] { return worn->isOpen(); });
    co_await seconds(1);
    co_await zoom({}, 5);

    pet->get<Collider>()->setOn(true);
    // Remembered because the bin waits elsewhere, 11 to the left of this place, and jumps back
    // here when it has been fed.
    Vec2 binPlace = dustBin->position();
    ::play(whooshSound);
    co_await jump(dustBin, binPlace - outside, 0.6f, 4, 1.2f);
    worn->waitHere();
    // That the diaper is hidden is the sign that the bin has it.
    co_await until([&worn] { return !worn->object().isShown(); });
    dustBin->holdBreath(false);
    ::play(AudioClip("burp"));
    punchScale(dustBin, {0.2f, -0.2f}, 0.5f);
    co_await seconds(0.7f);
    ::play(whooshSound);
    co_await jump(dustBin, binPlace, 0.6f, 4, 1.2f);

    moveRoom(true);
    co_await seconds(0.8f);
    drawers[0]->callChild();
    // The drawer only offers the tissue; the routine goes on when wiped reports that one has
    // touched the pet.
    co_await until([this] { return isWiped; });
    co_await seconds(1.5f);
    drawers[1]->callChild();
    co_await until([this] { return isPowdered; });
    co_await seconds(1.5f);
    // The routine ends with isBusy still set and the pets' button hidden. Both last through the
    // design, until putOn releases them.
    drawers[2]->callChild();
}

/// To a pet that has its diaper: all drawers are at hand.
Routine DiaperChangeGame::comeBack() {
    moveRoom(true);
    co_await seconds(0.8f);
    petsButton->show();
    isBusy = false;
}

void DiaperChangeGame::moveRoom(bool hasChest) {
    moveLocal(petPlace, hasChest ? aside : Vec2{}, 0.6f);
    moveLocal(chest, hasChest ? Vec2{} : outside, 0.6f);
}

Routine DiaperChangeGame::zoom(Vec2 place, float size) {
    constexpr float time = 1.2f;
    ::play(cameraSound);
    zoomTo(mainCamera(), size, time).ease(Ease::sineInOut);
    co_await move(mainCamera(), place, time).ease(Ease::sineInOut);
}

void DiaperChangeGame::wiped() {
    // Only the first touch in a change clears the dirt; further wiping finds the flag set.
    if (std::exchange(isWiped, true)) return;
    for (auto& cloud : pet().dirt->allBelow<Sprite>()) {
        fade(cloud, 0, 1.2f);
        moveBy(cloud, {randomFloat(-1, 1), 2}, 1.2f);
    }
    // Just after the fades of 1.2 seconds. The dirt is captured itself, so it stays that of this
    // pet whoever is chosen by then.
    after(1.3f, [dirt = pet().dirt] { dirt->hide(); });
}

void DiaperChangeGame::pleased() {
    isPowdered = true;
    pet().play("giggle");
    ::play(happy);
}

// ---- Its design

void DiaperChangeGame::startDesign(Ref<NewDiaper> diaper) {
    // The current diaper stays set until putOn is nearly over, so a second tap can't start another
    // design while one is flying.
    if (currentDiaper || isPopUpOpen()) return;
    currentDiaper = diaper;
    // The drawer still lists this diaper while it is away, and destroys the other one.
    drawers.at(2)->keepOnly(diaper);
    run(design());
}

Routine DiaperChangeGame::design() {
    constexpr float time = 1.6f;
    isBusy = true;
    petsButton->hide();
    ::play(cameraSound);
    // Without a parent it no longer moves with the tray.
    currentDiaper->object().setParent(nullptr);
    shiftOrder(currentDiaper, inFront);
    // Camera and size are not awaited: they take the same 1.6 seconds as the flight, so all three
    // end together.
    move(mainCamera(), Vec2{designPlace->position().x, 0}, time).ease(Ease::sineInOut);
    scaleTo(currentDiaper, designPlace->scale(), time);
    co_await move(currentDiaper, designPlace->position(), time).ease(Ease::sineInOut);
    openTab(0);
    co_await moveLocal(designPanel, {}, 0.5f).ease(Ease::backOut);
    currentDiaper->letDecorate(true);
    // Comes last, because the shown button is what isDesigning goes by: patterns and endDesign
    // work from here on.
    readyButton->show();
}

void DiaperChangeGame::openTab(int index) {
    showOnly(tools, index);
    showOnly(tabMarks, index);
}

void DiaperChangeGame::endDesign() {
    if (!isDesigning()) return;
    // Hidden at once, so a second call is turned away by the check above.
    readyButton->hide();
    ::play(tickSound);
    run(putOn());
}

/// The pet wears a picture of it, and the diaper itself lies in its drawer again.
Routine DiaperChangeGame::putOn() {
    constexpr float time = 1.6f;
    // Nearly the shape of the photograph, so the picture is not stretched: 600 / 320 is 1.875, and
    // 1.43 / 0.762 about 1.877.
    constexpr Vec2 onPet{1.43f, 0.762f}, below{0, -11};
    auto pet = pets.at(chosenPet);
    auto diaper = currentDiaper;
    // Stickers still on their way have to land first, or they would be missing from their places
    // in the photograph.
    co_await until([] { return std::ranges::none_of(findAll<Topping>(), isFlying); });
    diaper->letDecorate(false);
    Texture photo = photograph(*photoCamera, 600, 320);
    ::play(cameraSound);
    moveLocal(designPanel, below, 0.5f);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(diaper, NewDiaper::small, time);
    co_await move(diaper, pet->bottom(), time).ease(Ease::sineInOut);

    pet->wear(Picture::from(photo, Rect::around({0, -0.15f}, onPet)));
    pet->isChanged = hasNewDiaper = true;
    pet->done->show();
    pet->play("dance");
    ::play(happy);
    copyAt(objectTemplate("core/effects/success"), pet->bottom());
    diaper->object().setParent(drawers.at(2)->tray);
    // Takes back the shift by 300 from the start of the design; without it the order would grow
    // with each design.
    shiftOrder(diaper, -inFront);
    co_await moveLocal(diaper, {0, 0.85f}, 0.4f);
    // Cleared before the button appears, so no new pet can be chosen while a diaper is still being
    // designed.
    currentDiaper = nullptr;
    petsButton->show();
    isBusy = false;
    co_await seconds(2);
    // In these two seconds the child may have set off another animation, which is left alone.
    if (pet->get<Animator>()->state() == "dance") pet->play("idle");
}

// The first state that fits decides, so the order counts: the pop-up, a design, free play, and
// then the stages of a change. An empty move means that there is nothing to do just now.
HelpingHand::Move DiaperChangeGame::nextMove() {
    auto pet = pets.at(chosenPet);
    if (isPopUpOpen()) {
        // A pet that is done leads on to the first one that isn't; when all are done, the tick is
        // shown after all.
        if (pet->isChanged)
            for (auto& one : pets)
                if (!one->isChanged) return {one->portrait->object().parent()};
        return {popUp->child("Tick")};
    }
    if (currentDiaper) {
        // In flight, to the design place or back, there is nothing to touch.
        if (!isDesigning()) return {};
        bool isDecorated = currentDiaper->coloured > 0 || currentDiaper->object().getBelow<Topping>();
        // One colour or sticker is enough to point at the ready button. So is another tab, since
        // the first colour is hidden then.
        return {isDecorated || !tools[0]->isShown() ? readyButton : tools[0]->child(size_t(0))};
    }
    if (hasNewDiaper) {
        bool isOneLeft = std::ranges::any_of(pets, [](auto& one) { return !one->isChanged; });
        return {isOneLeft && petsButton->isShown() ? petsButton : nullptr};
    }
    auto worn = pet->diaper->get<WornDiaper>();
    // The count of open flaps is also the index of the next one to open.
    if (pet->diaper->isShown() && !worn->isOpen()) return {worn->flaps.at(worn->openCount)};
    if (worn->get<Collider>()->isOn()) return {worn, dustBin};
    for (auto& drawer : drawers)
        if (drawer->isShaking()) return {drawer};
    // From the last drawer back to the first, because earlier drawers stay open: the furthest
    // stage has to win.
    if (drawers[2]->isOpen) return {drawers[2]->shownThing()};
    if (drawers[1]->isOpen && !isPowdered) return {drawers[1]->shownThing(), pet};
    if (drawers[0]->isOpen && !isWiped) return {drawers[0]->shownThing(), pet};
    return {};
}

}  // namespace diaper_change
