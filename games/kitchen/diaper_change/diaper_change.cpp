#include "games/kitchen/diaper_change/diaper_change.h"

#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

namespace diaper_change {

namespace {

constexpr int inFront = 300;  ///< the diaper on its way
constexpr Vec2 aside{-3.3f, 0}, outside{11, 0};

void showOnly(const std::vector<Ref<Object>>& things, int index) {
    for (int i = 0; auto& thing : things) thing->setShown(i++ == index);
}

}  // namespace

void DiaperChangeGame::started() {
    enterWithMusic();
    cabinetParent->setLocalPosition(outside);
    for (auto& pet : characters) pet->wear(Picture("worn-diaper"));
    after(0.5f, &DiaperChangeGame::popUpScene);
    every(14, 40, [this] { guestAtWindow->show(); });
}

std::string DiaperChangeGame::mistakeInScene() const {
    return cabinets.size() == 3 ? "" : "it needs three drawers: tissues, powder, diapers";
}

// ---- Whose turn it is

void DiaperChangeGame::popUpScene() {
    if (isBusy) return;
    if (isPopUpOpen()) {
        scaleTo(popUp, 0.1f, 0.2f).ease(Ease::backIn).then([this] { popUp->hide(); });
        return;
    }
    ::play(appearAnything);
    popUp->show();
    popUp->setLocalScale(0.6f);
    scaleTo(popUp, 1, 0.35f).ease(Ease::backOut);
    chooseCharacter(characterCount);
}

void DiaperChangeGame::chooseCharacter(int index) {
    if (isBusy) return;
    characterCount = index;
    ::play(tap, {.overlaps = true});
    for (int i = 0; auto& pet : characters) {
        bool isChosen = i++ == index;
        pet->object().setShown(isChosen);
        pet->portrait->object().parent()->child("Chosen")->setShown(isChosen);
        pet->portrait->get<Animator>()->play(isChosen ? "happy" : "idle");
    }
}

/// From here on neither the tick nor the button of the pop-up answers, until the room is ready.
void DiaperChangeGame::onTickButtonClick() {
    if (isBusy) return;
    ::play(dragSelected);
    popUpScene();
    isBusy = true;
    characterButton->hide();
    isDesign = character().isChanged;
    for (auto& cabinet : cabinets) cabinet->closeCabinetForNew();
    run(isDesign ? comeBack() : change());
}

// ---- A new diaper

Routine DiaperChangeGame::change() {
    constexpr float close = 3.1f;  // with its face
    auto pet = characters.at(characterCount);
    isWiped = isPowdered = isThrown = false;
    moveRoom(false);
    co_await seconds(1);
    pet->play("potty");
    ::play(expression);
    co_await seconds(3);
    pet->play("idle");
    co_await zoom(pet->bottom() + Vec2{0, 1.2f}, close);

    auto worn = pet->diaper->get<WornDiaper>();
    pet->wear({});
    pet->diaper->show();
    pet->get<Collider>()->setOn(false);
    worn->colliderOnSequenceOpen();
    co_await until([&worn] { return worn->isOpen(); });
    co_await seconds(1);
    co_await zoom({}, 5);

    pet->diaper->hide();
    pet->get<Collider>()->setOn(true);
    pet->dirt->show();
    dirtyOne = copyAt(dirtyDiaper, pet->bottom())->get<RolledDiaper>();
    Vec2 floor = characterForMove->position() + Vec2{2.3f, -2.8f}, binPlace = dustBin->position();
    dirtyOne->get<Collider>()->setOn(false);
    dirtyOne->homePlace = floor;
    jump(dirtyOne, floor, 1.5f, 1, 0.6f);
    ::play(whooshSound);
    co_await jump(dustBin, binPlace - outside, 0.6f, 4, 1.2f);
    dirtyOne->get<Collider>()->setOn(true);
    co_await until([this] { return isThrown; });
    dustBin->holdBreath(false);
    ::play(AudioClip("burp"));
    punchScale(dustBin, {0.2f, -0.2f}, 0.5f);
    co_await seconds(0.7f);
    ::play(whooshSound);
    co_await jump(dustBin, binPlace, 0.6f, 4, 1.2f);

    moveRoom(true);
    co_await seconds(0.8f);
    cabinetDoShake(0);
    co_await until([this] { return isWiped; });
    co_await seconds(1.5f);
    cabinetDoShake(1);
    co_await until([this] { return isPowdered; });
    co_await seconds(1.5f);
    cabinetDoShake(2);
}

/// To a pet that has its diaper: all drawers are at hand.
Routine DiaperChangeGame::comeBack() {
    moveRoom(true);
    co_await seconds(0.8f);
    characterButton->show();
    isBusy = false;
}

void DiaperChangeGame::moveRoom(bool hasChest) {
    moveLocal(characterForMove, hasChest ? aside : Vec2{}, 0.6f);
    moveLocal(cabinetParent, hasChest ? Vec2{} : outside, 0.6f);
}

void DiaperChangeGame::cabinetDoShake(int index) { cabinets.at(index)->shakePosition(); }

Routine DiaperChangeGame::zoom(Vec2 place, float size) {
    constexpr float time = 1.2f;
    ::play(cameraEffect);
    zoomTo(mainCamera(), size, time).ease(Ease::sineInOut);
    co_await move(mainCamera(), place, time).ease(Ease::sineInOut);
}

void DiaperChangeGame::wiped() {
    if (std::exchange(isWiped, true)) return;
    for (auto& cloud : character().dirt->allBelow<Sprite>()) {
        fade(cloud, 0, 1.2f);
        moveBy(cloud, {randomFloat(-1, 1), 2}, 1.2f);
    }
    after(1.3f, [dirt = character().dirt] { dirt->hide(); });
}

void DiaperChangeGame::pleased() {
    isPowdered = true;
    character().play("expression3");
    ::play(happy);
}

// ---- Its design

void DiaperChangeGame::doDiaperDesign(Ref<NewDiaper> diaper) {
    if (currentDiaper || isPopUpOpen()) return;
    currentDiaper = diaper;
    cabinets.at(2)->keepOnly(diaper);
    run(design());
}

Routine DiaperChangeGame::design() {
    constexpr float time = 1.6f;
    isBusy = true;
    characterButton->hide();
    ::play(cameraEffect);
    currentDiaper->object().setParent(nullptr);
    shiftOrder(currentDiaper, inFront);
    move(mainCamera(), Vec2{diaperDesignPlace->position().x, 0}, time).ease(Ease::sineInOut);
    scaleTo(currentDiaper, diaperDesignPlace->scale(), time);
    co_await move(currentDiaper, diaperDesignPlace->position(), time).ease(Ease::sineInOut);
    primaryButton(0);
    co_await moveLocal(designPanel, {}, 0.5f).ease(Ease::backOut);
    currentDiaper->childCollider(true);
    designTickButton->show();
}

void DiaperChangeGame::primaryButton(int index) {
    showOnly(secondaryObject, index);
    showOnly(primaryMarks, index);
}

void DiaperChangeGame::closeDiaperDesign() {
    if (!designTickButton->isShown()) return;
    designTickButton->hide();
    ::play(dragSelected);
    run(putOn());
}

/// The pet wears a picture of it, and the diaper itself lies in its drawer again.
Routine DiaperChangeGame::putOn() {
    constexpr float time = 1.6f;
    constexpr Vec2 onPet{1.43f, 0.762f}, below{0, -11};
    auto pet = characters.at(characterCount);
    auto diaper = currentDiaper;
    diaper->childCollider(false);
    Texture photo = photograph(*photoCamera, 600, 320);
    ::play(cameraEffect);
    moveLocal(designPanel, below, 0.5f);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(diaper, NewDiaper::small, time);
    co_await move(diaper, pet->bottom(), time).ease(Ease::sineInOut);

    pet->wear(Picture::from(photo, Rect::around({0, -0.15f}, onPet)));
    pet->isChanged = isDesign = true;
    pet->done->show();
    pet->play("dance");
    ::play(happy);
    copyAt(objectTemplate("core/effects/right_move"), pet->bottom());
    diaper->object().setParent(cabinets.at(2)->drawer);
    shiftOrder(diaper, -inFront);
    co_await moveLocal(diaper, {0, 0.85f}, 0.4f);
    currentDiaper = nullptr;
    characterButton->show();
    isBusy = false;
    co_await seconds(2);
    if (pet->get<Animator>()->state() == "dance") pet->play("idle");
}

HelpingHand::Move DiaperChangeGame::nextMove() {
    auto pet = characters.at(characterCount);
    if (isPopUpOpen()) {
        if (!pet->isChanged) return {popUp->child("Tick")};
        for (auto& one : characters)
            if (!one->isChanged) return {one->portrait->object().parent()};
        return {};
    }
    if (currentDiaper) {
        if (!designTickButton->isShown()) return {};
        bool isDecorated = currentDiaper->coloured > 0 || currentDiaper->object().getBelow<Topping>();
        return {isDecorated || !secondaryObject[0]->isShown() ? designTickButton : secondaryObject[0]->child(size_t(0))};
    }
    if (isDesign) {
        bool isOneLeft = std::ranges::any_of(characters, [](auto& one) { return !one->isChanged; });
        return {isOneLeft && characterButton->isShown() ? characterButton : nullptr};
    }
    auto worn = pet->diaper->get<WornDiaper>();
    if (pet->diaper->isShown() && !worn->isOpen()) return {worn->flaps.at(worn->diaperOpenCount)};
    if (dirtyOne && dirtyOne->get<Collider>()->isOn()) return {dirtyOne, dustBin};
    for (auto& cabinet : cabinets)
        if (cabinet->isShaking()) return {cabinet};
    if (cabinets[2]->isOpen) return {cabinets[2]->shownThing()};
    if (cabinets[1]->isOpen && !isPowdered) return {cabinets[1]->shownThing(), pet};
    if (cabinets[0]->isOpen && !isWiped) return {cabinets[0]->shownThing(), pet};
    return {};
}

}  // namespace diaper_change
