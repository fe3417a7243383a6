#include "games/kitchen/diaper_change/diaper_change.h"

#include "core/game_manager/game_manager.h"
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

void SceneManagerDiaperDesign::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    cabinatePrent->setLocalPosition(outside);
    for (auto& pet : characters) pet->wear(Picture("worn-diaper"));
    after(0.5f, &SceneManagerDiaperDesign::PupUPScene);
    every(14, 40, [this] { guestAtWindow->show(); });
}

std::string SceneManagerDiaperDesign::mistakeInScene() const {
    return cabaniat.size() == 3 ? "" : "it needs three drawers: tissues, powder, diapers";
}

// ---- Whose turn it is

void SceneManagerDiaperDesign::PupUPScene() {
    if (isBusy) return;
    if (isPopUpOpen()) {
        scaleTo(pupUp, 0.1f, 0.2f).ease(Ease::backIn).then([this] { pupUp->hide(); });
        return;
    }
    ::play(appreAnyThing);
    pupUp->show();
    pupUp->setLocalScale(0.6f);
    scaleTo(pupUp, 1, 0.35f).ease(Ease::backOut);
    ChooseCharacter(countCharater);
}

void SceneManagerDiaperDesign::ChooseCharacter(int index) {
    if (isBusy) return;
    countCharater = index;
    ::play(tap, {.overlaps = true});
    for (int i = 0; auto& pet : characters) {
        bool isChosen = i++ == index;
        pet->object().setShown(isChosen);
        pet->portrait->object().parent()->child("Chosen")->setShown(isChosen);
        pet->portrait->get<Animator>()->play(isChosen ? "happy" : "idle");
    }
}

/// From here on neither the tick nor the button of the pop-up answers, until the room is ready.
void SceneManagerDiaperDesign::OnThickButtonClick() {
    if (isBusy) return;
    ::play(dragSelected);
    PupUPScene();
    isBusy = true;
    characterBtn->hide();
    isDesign = character().isChanged;
    for (auto& cabinet : cabaniat) cabinet->CloseCabinateForNew();
    run(isDesign ? comeBack() : change());
}

// ---- A new diaper

Routine SceneManagerDiaperDesign::change() {
    constexpr float close = 2.3f;
    auto pet = characters.at(countCharater);
    isWiped = isPowdered = isThrown = false;
    moveRoom(false);
    co_await seconds(1);
    pet->play("potty");
    ::play(exprection);
    co_await seconds(3);
    pet->play("idle");
    co_await zoom(pet->bottom(), close);

    auto worn = pet->diaper->get<DiaperParentDiaperDesign>();
    pet->wear({});
    pet->diaper->show();
    pet->get<Collider>()->setOn(false);
    worn->ColiderOnSequenceOpen();
    co_await until([&worn] { return worn->isOpen(); });
    co_await seconds(1);
    co_await zoom({}, 5);

    pet->diaper->hide();
    pet->get<Collider>()->setOn(true);
    pet->dirt->show();
    dirtyOne = copyAt(diartyDiaper, pet->bottom())->get<DiartyDiaperDesign>();
    Vec2 floor = characterForMove->position() + Vec2{2.3f, -2.8f}, binPlace = dustBin->position();
    dirtyOne->get<Collider>()->setOn(false);
    dirtyOne->defaultPosition = floor;
    jump(dirtyOne, floor, 1.5f, 1, 0.6f);
    ::play(whose);
    co_await jump(dustBin, binPlace - outside, 0.6f, 4, 1.2f);
    dirtyOne->get<Collider>()->setOn(true);
    co_await until([this] { return isThrown; });
    dustBin->holdBreath(false);
    ::play(AudioClip("burp"));
    punchScale(dustBin, {0.2f, -0.2f}, 0.5f);
    co_await seconds(0.7f);
    ::play(whose);
    co_await jump(dustBin, binPlace, 0.6f, 4, 1.2f);

    moveRoom(true);
    co_await seconds(0.8f);
    CabinateDoShake(0);
    co_await until([this] { return isWiped; });
    co_await seconds(1.5f);
    CabinateDoShake(1);
    co_await until([this] { return isPowdered; });
    co_await seconds(1.5f);
    CabinateDoShake(2);
}

/// To a pet that has its diaper: all drawers are at hand.
Routine SceneManagerDiaperDesign::comeBack() {
    moveRoom(true);
    co_await seconds(0.8f);
    characterBtn->show();
    isBusy = false;
}

void SceneManagerDiaperDesign::moveRoom(bool hasChest) {
    moveLocal(characterForMove, hasChest ? aside : Vec2{}, 0.6f);
    moveLocal(cabinatePrent, hasChest ? Vec2{} : outside, 0.6f);
}

void SceneManagerDiaperDesign::CabinateDoShake(int index) { cabaniat.at(index)->ShakePosation(); }

Routine SceneManagerDiaperDesign::zoom(Vec2 place, float size) {
    constexpr float time = 1.2f;
    ::play(cameraEffect);
    auto camera = mainCamera();
    number(camera->size, size, time, [camera](float now) { camera->size = now; }).ease(Ease::sineInOut);
    co_await move(camera, place, time).ease(Ease::sineInOut);
}

void SceneManagerDiaperDesign::wiped() {
    if (std::exchange(isWiped, true)) return;
    for (auto& cloud : character().dirt->allBelow<Sprite>()) {
        fade(cloud, 0, 1.2f);
        moveBy(cloud, {randomFloat(-1, 1), 2}, 1.2f);
    }
    after(1.3f, [dirt = character().dirt] { dirt->hide(); });
}

void SceneManagerDiaperDesign::pleased() {
    isPowdered = true;
    character().play("expression3");
    ::play(happy);
}

// ---- Its design

void SceneManagerDiaperDesign::DoDiaperDigsine(Ref<CreatDiaperDesignForGame> diaper) {
    if (currentDiaper || isPopUpOpen()) return;
    currentDiaper = diaper;
    cabaniat.at(2)->keepOnly(diaper);
    run(design());
}

Routine SceneManagerDiaperDesign::design() {
    constexpr float time = 1.6f;
    isBusy = true;
    characterBtn->hide();
    ::play(cameraEffect);
    currentDiaper->object().setParent(nullptr);
    shiftOrder(currentDiaper, inFront);
    move(mainCamera(), Vec2{diaperDiasignPos->position().x, 0}, time).ease(Ease::sineInOut);
    scaleTo(currentDiaper, diaperDiasignPos->scale(), time);
    co_await move(currentDiaper, diaperDiasignPos->position(), time).ease(Ease::sineInOut);
    PrimaryButton(0);
    co_await moveLocal(desinePanal, {}, 0.5f).ease(Ease::backOut);
    currentDiaper->ChildCollider(true);
    disignThickbutton->show();
}

void SceneManagerDiaperDesign::PrimaryButton(int index) {
    showOnly(secondaryObject, index);
    showOnly(primaryMarks, index);
}

void SceneManagerDiaperDesign::CloseDiaperDigsine() {
    if (!disignThickbutton->isShown()) return;
    disignThickbutton->hide();
    ::play(dragSelected);
    run(putOn());
}

/// The pet wears a picture of it, and the diaper itself lies in its drawer again.
Routine SceneManagerDiaperDesign::putOn() {
    constexpr float time = 1.6f;
    constexpr Vec2 onPet{1.43f, 0.762f}, below{0, -11};
    auto pet = characters.at(countCharater);
    auto diaper = currentDiaper;
    diaper->ChildCollider(false);
    Texture photo = photograph(*photoCamera, 600, 320);
    ::play(cameraEffect);
    moveLocal(desinePanal, below, 0.5f);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(diaper, CreatDiaperDesignForGame::small, time);
    co_await move(diaper, pet->bottom(), time).ease(Ease::sineInOut);

    pet->wear(Picture::from(photo, Rect::around({0, -0.15f}, onPet)));
    pet->isChanged = isDesign = true;
    pet->done->show();
    pet->play("dance");
    ::play(happy);
    copyAt(GameManager::instance->particleEffect, pet->bottom());
    diaper->object().setParent(cabaniat.at(2)->drawer);
    shiftOrder(diaper, -inFront);
    co_await moveLocal(diaper, {0, 0.85f}, 0.4f);
    currentDiaper = nullptr;
    characterBtn->show();
    isBusy = false;
    co_await seconds(2);
    if (pet->get<Animator>()->state() == "dance") pet->play("idle");
}

HelpingHand::Move SceneManagerDiaperDesign::nextMove() {
    auto pet = characters.at(countCharater);
    if (isPopUpOpen()) {
        if (!pet->isChanged) return {pupUp->child("Tick")};
        for (auto& one : characters)
            if (!one->isChanged) return {one->portrait->object().parent()};
        return {};
    }
    if (currentDiaper) {
        if (!disignThickbutton->isShown()) return {};
        bool isDecorated = currentDiaper->coloured > 0 || currentDiaper->object().getBelow<Topping>();
        return {isDecorated || !secondaryObject[0]->isShown() ? disignThickbutton : secondaryObject[0]->child(size_t(0))};
    }
    if (isDesign) return {};
    auto worn = pet->diaper->get<DiaperParentDiaperDesign>();
    if (pet->diaper->isShown() && !worn->isOpen()) return {worn->flaps.at(worn->diaperOpenCount)};
    if (dirtyOne && dirtyOne->get<Collider>()->isOn()) return {dirtyOne, dustBin};
    for (auto& cabinet : cabaniat)
        if (cabinet->isShaking()) return {cabinet};
    if (cabaniat[2]->isOpen) return {cabaniat[2]->shownThing()};
    if (cabaniat[1]->isOpen && !isPowdered) return {cabaniat[1]->shownThing(), pet};
    if (cabaniat[0]->isOpen && !isWiped) return {cabaniat[0]->shownThing(), pet};
    return {};
}

}  // namespace diaper_change
