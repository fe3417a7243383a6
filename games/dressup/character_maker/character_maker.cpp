#include "games/dressup/character_maker/character_maker.h"

#include <cmath>

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/people/maker_visit.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/device/photos.h"

namespace character_maker {

namespace {
constexpr float aside = 3.8f;  // where the person stands beside an open panel
constexpr int photoSide = 400;

bool isComplete(const SaveCharacter& person) { return person.isNormalCharacter || !person.imagePath.empty(); }
}  // namespace

void SceneManagerCharacterMaker::created() {
    if (!isOnTopOfWorld()) return;
    coverWorld();
    startPanel->hide();
}

void SceneManagerCharacterMaker::started() {
    beginGame();
    normalBackBtn->setShown(isOnTopOfWorld());
    character_makerHomeBtn->setShown(!isOnTopOfWorld());
    if (!isOnTopOfWorld()) return;
    for (auto& one : backbtn) one->hide();
    cityGameBtn->hide();
    askHow();
}

// ---- Who comes onto the stage

void SceneManagerCharacterMaker::OnNewCharacterImgClick() {
    SoundManager::instance->PlayButtonSound(0);
    askHow();
}

/// Without a camera there is nothing to ask.
void SceneManagerCharacterMaker::askHow() {
    if (photoCamera)
        selectPopUP->show();
    else
        ChooseNormalCharacter();
}

void SceneManagerCharacterMaker::CloseQuestion() {
    SoundManager::instance->PlayButtonSound(0);
    selectPopUP->hide();
    if (isOnTopOfWorld()) returnToWorld();
}

void SceneManagerCharacterMaker::ChooseNormalCharacter() {
    selectPopUP->hide();
    is_New_Character = true;
    callOnStage(CharacterSaveSystem::nextId());
    currentCharater->saveCharacter.isNormalCharacter = true;
    showMenus();
}

void SceneManagerCharacterMaker::OnExistCharacterImgClick(int id) {
    is_New_Character = false;
    callOnStage(id);
    currentCharater->LoadIdData(id);
    showMenus();
}

void SceneManagerCharacterMaker::callOnStage(int id) {
    startPanel->hide();
    for (auto& one : backbtn) one->hide();
    charcterPanel->show();
    currentCharater = copy(objectTemplate("core/people/person"), characPos)->get<CharacterMakerCharacter>();
    currentCharater->characterId = id;
    currentCharater->object().setLocalPosition({0, 7});
    jump(currentCharater, characPos->position(), 0.3f, 1, 0.5f).then([this] {
        play(landing);
        answer(2);
    });
}

void SceneManagerCharacterMaker::emptyStage() {
    closePanels();
    menucontent->hide();
    tools->hide();
    sliderPanel->hide();
    currentCharater->destroy();
    currentCharater = nullptr;
    charcterPanel->hide();
}

/// True if it has its file.
bool SceneManagerCharacterMaker::keepPerson() {
    if (!currentCharater->SaveCharacterData()) return false;
    if (is_New_Character) CharacterSaveSystem::useId(currentCharater->characterId);
    return true;
}

// ---- The way back

void SceneManagerCharacterMaker::takePicture() {
    play(shutter);
    flash->colour.a = 1;
    fade(flash, 0, 0.6f);
}

void SceneManagerCharacterMaker::OnCharacterHomeBtnClick() {
    if (!currentCharater) return;
    takePicture();
    int id = currentCharater->characterId;
    bool isNewcomer = keepPerson() && is_New_Character;
    backToPhoto();
    if (isNewcomer) photo->add(id);
}

void SceneManagerCharacterMaker::backToPhoto() {
    emptyStage();
    startPanel->show();
    for (auto& one : backbtn) one->show();
}

void SceneManagerCharacterMaker::Leave() {
    if (isOnTopOfWorld()) return NormalBackButtonClick();
    if (isComplete(currentCharater->saveCharacter)) return OnCharacterHomeBtnClick();
    backToPhoto();
}

void SceneManagerCharacterMaker::NormalBackButtonClick() {
    SoundManager::instance->PlayButtonSound(0);
    if (currentCharater && isComplete(currentCharater->saveCharacter)) keepPerson();
    returnToWorld();
}

/// Who stands on the stage comes along.
void SceneManagerCharacterMaker::OnCityGameBtnClick() {
    SoundManager::instance->PlayButtonSound(0);
    if (currentCharater) keepPerson();
    GameManager::instance->LoadScene("citygame", false);
}

// ---- Quite another look

void SceneManagerCharacterMaker::OnRandomCharacterBtnClick() {
    FirebaseManager::instance->LogEvent("OnRandomCharacterBtnClick");
    play(randomchange_Sound);
    closePanels();
    currentCharater->ChangeRandom();
    keepLook();
    randomBtn->setOn(false);
    after(1, [this] { randomBtn->setOn(true); });
}

/// The photo stays where it is.
void SceneManagerCharacterMaker::OnResetYesBtnClick() {
    SoundManager::instance->PlayButtonSound(0);
    resetPopUpPanel->hide();
    closePanels();
    SaveCharacter plain, &record = currentCharater->saveCharacter;
    plain.isNormalCharacter = record.isNormalCharacter;
    plain.imagePath = record.imagePath;
    plain.imageangle = record.imageangle;
    plain.imageScale = record.imageScale;
    currentCharater->dressAs(plain);
    keepLook();
}

/// It is kept at once, also if the child leaves now.
void SceneManagerCharacterMaker::keepLook() {
    currentCharater->SaveCharacterData();
    copyAt(objectTemplate("core/effects/puff"), characPos->position() + Vec2{0, 2});
    answer(1);
}

// ---- Who has to go

void SceneManagerCharacterMaker::OnBinClick() {
    SoundManager::instance->PlayButtonSound(0);
    photo->showCrosses(!photo->hasCrosses());
}

void SceneManagerCharacterMaker::OnDeleteBtnClick(Ref<ScrollViewCharacter> who) {
    SoundManager::instance->PlayButtonSound(0);
    deleteObj = who;
    deletePopUpPanel->show();
}

void SceneManagerCharacterMaker::OnDeleteyesClick() {
    deletePopUpPanel->hide();
    CharacterSaveSystem::deleteFile(deleteObj->charcter->characterId);
    play(goodbye);
    copyAt(objectTemplate("core/effects/puff"), deleteObj->position() + Vec2{0, 1});
    photo->remove(deleteObj);
}

// ---- A photo for a face

void SceneManagerCharacterMaker::ChooseCamera() {
    SoundManager::instance->PlayButtonSound(0);
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { makePhotoPerson(); }});
}

void SceneManagerCharacterMaker::makePhotoPerson() {
    selectPopUP->hide();
    is_New_Character = true;
    callOnStage(CharacterSaveSystem::nextId());
    cameresetClick();
}

/// Without a picture the child would stand before an empty stage.
void SceneManagerCharacterMaker::cameresetClick() {
    sliderPanel->hide();
    auto giveUp = [this] {
        isOnTopOfWorld() ? emptyStage() : backToPhoto();
        selectPopUP->show();
    };
    auto use = [this](const Texture& picture) {
        scaleSlider->value = rotateSlider->value = 0.5f;
        currentCharater->showPhoto(squareOf(picture, photoSide));
        sliderPanel->show();
        stepTo(aside);
    };
    if (takePhotoFromCamera->open(use, giveUp)) return;
    giveUp();
    permissions->say("No camera found");
}

/// From half its size to twice as large.
void SceneManagerCharacterMaker::ScaleUpDown() {
    currentCharater->photo->object().setLocalScale(std::pow(4.f, scaleSlider->value - 0.5f));
}
void SceneManagerCharacterMaker::Rotate() { currentCharater->photo->object().setLocalTurn((0.5f - rotateSlider->value) * 120); }

void SceneManagerCharacterMaker::CropSaveBtnClick() {
    SoundManager::instance->PlayButtonSound(0);
    if (!currentCharater->SaveCharacterImage()) return;
    sliderPanel->hide();
    stepTo(0);
    showMenus();
    answer(1);
}

// ---- Panels

void SceneManagerCharacterMaker::showMenus() {
    for (auto& one : alldisableFeatures) one->setShown(currentCharater->saveCharacter.isNormalCharacter);
    Vec2 place = menucontent->localPosition();
    menucontent->show();
    menucontent->get<ScrollView>()->scrollTo(menuItems.at(0), 0);
    tools->show();
    menucontent->setLocalPosition(place - Vec2{0, 3});
    moveLocal(menucontent, place, 0.5f).ease(Ease::backOut);
}

Ref<CharacterMakerContentLoader> SceneManagerCharacterMaker::openPanel() const {
    for (auto& one : all_panel)
        if (one->object().isShown()) return one;
    return nullptr;
}

void SceneManagerCharacterMaker::MenuBtnClick(Ref<CharacterMakerContentLoader> panel) {
    SoundManager::instance->PlayButtonSound(0);
    if (auto open = openPanel())
        open->hide();
    else
        stepTo(aside);
    panel->show();
}

void SceneManagerCharacterMaker::closePanels() {
    if (auto open = openPanel()) {
        open->hide();
        stepTo(0);
    }
}

void SceneManagerCharacterMaker::stepTo(float x) { jump(characPos, {x, characPos->position().y}, 0.4f, 2, 0.5f); }

void SceneManagerCharacterMaker::ChanegeSprite(ChaterSpriteType type, int imgindex) {
    hasTriedOn = true;
    bool hasNewColour = putOn(*currentCharater, type, imgindex);
    admire(type);
    auto panel = openPanel();
    if (!panel) return;  // it closed under the finger
    if (panel->wheel && hasNewColour)
        panel->wheel->wheelMOve();
    else if (panel->wheel && imgindex == 0 && type != ChaterSpriteType::eye)
        panel->wheel->wheelReset();
    panel->markChosen();
}

void SceneManagerCharacterMaker::SetColor(int index, ColorWheelType type) {
    if (type == ColorWheelType::ShirtColorWheel)
        currentCharater->ChangeWhiteShirtColor(index);
    else if (type == ColorWheelType::PantColorWheel)
        currentCharater->ChangeWhitePantColor(index);
    else
        currentCharater->ChangeEyeColor(index);
    if (auto panel = openPanel()) panel->dressAll();
}

// ---- The person is glad

void SceneManagerCharacterMaker::answer(int rand) {
    currentCharater->PlayRandomAnimation(rand);
    play(charact_sound.at(rand));
}

/// Now and then it cheers; else it looks at what is new, or turns round in it.
void SceneManagerCharacterMaker::admire(ChaterSpriteType type) {
    using Type = ChaterSpriteType;
    if (randomInt(0, 3) == 0) return answer(randomInt(0, 4));
    bool isDress =
        type == Type::shirt || type == Type::whiteShirt || type == Type::pant || type == Type::whitepant || type == Type::body;
    bool isLow = type == Type::shoe || type == Type::braclet || type == Type::tatoo || type == Type::neckItem;
    currentCharater->get<Animator>()->play(isDress ? "show_dress" : isLow ? "look_down" : "look_up");
    play(tryOn);
    if (!isDress) return;
    Ref<Object> who = currentCharater;  // may leave the stage meanwhile
    motion::number(who, 0, 360, 0.7f, [who](float degrees) { who->setFlip(0, degrees); });
}

void SceneManagerCharacterMaker::Tickle() { answer(0); }

void SceneManagerCharacterMaker::SayCheese() {
    if (flash->colour.a > 0) return;  // quick flashes are bad for some children
    takePicture();
    if (currentCharater) return answer(3);
    for (auto& one : photo->all()) one->charcter->PlayRandomAnimation(3);
}

// ---- The hand

HelpingHand::Move SceneManagerCharacterMaker::nextMove() {
    if (selectPopUP->isShown()) return {drawnAnswer, {}};
    if (resetPopUpPanel->isShown() || deletePopUpPanel->isShown()) return {};
    if (startPanel->isShown()) return {photo->charcterCount() == 0 ? photo->newCharacterObjIcon : nullptr, {}};
    if (sliderPanel->isShown() || !menucontent->isShown()) return {};
    if (hasTriedOn) return {normalBackBtn->isShown() ? normalBackBtn : character_makerHomeBtn, {}};
    if (auto panel = openPanel()) return {panel->allItem.at(1), {}};
    return {menuItems.at(0), {}};
}

}  // namespace character_maker
