#include "games/dressup/character_maker/character_maker.h"

#include <cmath>

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/people/maker_visit.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/device/photos.h"

namespace character_maker {

namespace {
constexpr float aside = 3.8f;  // where the person stands beside an open panel
constexpr int photoSide = 400;
constexpr float faceShare = 400 / 480.f;  // of what the camera sees

bool isComplete(const PersonRecord& person) { return person.isNormalCharacter || !person.imagePath.empty(); }
}  // namespace

void CharacterMakerGame::created() {
    if (!isOnTopOfWorld()) return;
    coverWorld();
    startPanel->hide();
}

void CharacterMakerGame::started() {
    beginGame();
    normalBackButton->setShown(isOnTopOfWorld());
    characterMakerHomeButton->setShown(!isOnTopOfWorld());
    if (!isOnTopOfWorld()) return;
    for (auto& one : backButtons) one->hide();
    cityGameButton->hide();
    askHow();
}

// ---- Who comes onto the stage

void CharacterMakerGame::onNewCharacterImageClick() {
    SoundManager::instance->playButtonSound(0);
    askHow();
}

/// Without a camera there is nothing to ask.
void CharacterMakerGame::askHow() {
    if (photoCamera)
        selectPopUp->show();
    else
        chooseNormalCharacter();
}

void CharacterMakerGame::closeQuestion() {
    SoundManager::instance->playButtonSound(0);
    selectPopUp->hide();
    if (isOnTopOfWorld()) returnToWorld();
}

void CharacterMakerGame::chooseNormalCharacter() {
    selectPopUp->hide();
    isNewCharacter = true;
    callOnStage(MadePeople::nextId());
    currentCharacter->saveCharacter.isNormalCharacter = true;
    showMenus();
}

void CharacterMakerGame::onExistingCharacterImageClick(int id) {
    isNewCharacter = false;
    callOnStage(id);
    currentCharacter->loadIdData(id);
    showMenus();
}

void CharacterMakerGame::callOnStage(int id) {
    startPanel->hide();
    for (auto& one : backButtons) one->hide();
    characterPanel->show();
    currentCharacter = copy(objectTemplate("core/people/person"), characterPlace)->get<MadePerson>();
    currentCharacter->characterId = id;
    currentCharacter->object().setLocalPosition({0, 7});
    jump(currentCharacter, characterPlace->position(), 0.3f, 1, 0.5f).then([this] {
        play(landing);
        answer(2);
    });
}

void CharacterMakerGame::emptyStage() {
    closePanels();
    menuContent->hide();
    tools->hide();
    sliderPanel->hide();
    currentCharacter->destroy();
    currentCharacter = nullptr;
    characterPanel->hide();
}

/// True if it has its file.
bool CharacterMakerGame::keepPerson() {
    if (!currentCharacter->saveCharacterData()) return false;
    if (isNewCharacter) MadePeople::useId(currentCharacter->characterId);
    return true;
}

// ---- The way back

void CharacterMakerGame::takePicture() {
    play(shutter);
    flash->colour.a = 1;
    fade(flash, 0, 0.6f);
}

void CharacterMakerGame::onCharacterHomeButtonClick() {
    if (!currentCharacter) return;
    takePicture();
    int id = currentCharacter->characterId;
    bool isNewcomer = keepPerson() && isNewCharacter;
    backToPhoto();
    if (isNewcomer) photo->add(id);
}

void CharacterMakerGame::backToPhoto() {
    emptyStage();
    startPanel->show();
    for (auto& one : backButtons) one->show();
}

void CharacterMakerGame::leave() {
    if (isOnTopOfWorld()) return normalBackButtonClick();
    if (isComplete(currentCharacter->saveCharacter)) return onCharacterHomeButtonClick();
    backToPhoto();
}

void CharacterMakerGame::normalBackButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (currentCharacter && isComplete(currentCharacter->saveCharacter)) keepPerson();
    returnToWorld();
}

/// Who stands on the stage comes along.
void CharacterMakerGame::onCityGameButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (currentCharacter && keepPerson()) arrivingPerson = currentCharacter->characterId;
    GameManager::instance->goToScene("citygame", false);
}

// ---- Quite another look

void CharacterMakerGame::onRandomCharacterButtonClick() {
    AnalyticsManager::instance->logEvent("OnRandomCharacterBtnClick");
    play(randomChangeSound);
    closePanels();
    currentCharacter->changeRandom();
    keepLook();
    randomButton->setOn(false);
    after(1, [this] { randomButton->setOn(true); });
}

/// The photo stays where it is.
void CharacterMakerGame::onResetYesButtonClick() {
    SoundManager::instance->playButtonSound(0);
    resetPopUpPanel->hide();
    closePanels();
    PersonRecord plain, &record = currentCharacter->saveCharacter;
    plain.isNormalCharacter = record.isNormalCharacter;
    plain.imagePath = record.imagePath;
    plain.imageangle = record.imageangle;
    plain.imageScale = record.imageScale;
    currentCharacter->dressAs(plain);
    keepLook();
}

/// It is kept at once, also if the child leaves now.
void CharacterMakerGame::keepLook() {
    currentCharacter->saveCharacterData();
    copyAt(objectTemplate("core/effects/puff"), characterPlace->position() + Vec2{0, 2});
    answer(1);
}

// ---- Who has to go

void CharacterMakerGame::onDeleteButtonClick(Ref<Classmate> who) {
    SoundManager::instance->playButtonSound(0);
    leavingPerson = who;
    deletePopUpPanel->show();
}

void CharacterMakerGame::onDeleteYesClick() {
    deletePopUpPanel->hide();
    MadePeople::deleteFile(leavingPerson->character->characterId);
    play(goodbye);
    copyAt(objectTemplate("core/effects/puff"), leavingPerson->position() + Vec2{0, 1});
    photo->remove(leavingPerson);
}

// ---- A photo for a face

void CharacterMakerGame::chooseCamera() {
    SoundManager::instance->playButtonSound(0);
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { makePhotoPerson(); }});
}

void CharacterMakerGame::makePhotoPerson() {
    selectPopUp->hide();
    isNewCharacter = true;
    callOnStage(MadePeople::nextId());
    cameraResetClick();
}

/// Without a picture the child would stand before an empty stage.
void CharacterMakerGame::cameraResetClick() {
    sliderPanel->hide();
    auto giveUp = [this] {
        isOnTopOfWorld() ? emptyStage() : backToPhoto();
        selectPopUp->show();
    };
    auto use = [this](const Texture& picture) {
        scaleSlider->value = rotateSlider->value = 0.5f;
        currentCharacter->showPhoto(squareOf(picture, photoSide, faceShare));
        sliderPanel->show();
        stepTo(aside);
    };
    if (takePhotoFromCamera->open(use, giveUp)) return;
    giveUp();
    permissions->say("No camera found");
}

/// From half its size to twice as large.
void CharacterMakerGame::scaleUpDown() {
    currentCharacter->photo->object().setLocalScale(std::pow(4.f, scaleSlider->value - 0.5f));
}
void CharacterMakerGame::rotate() { currentCharacter->photo->object().setLocalTurn((0.5f - rotateSlider->value) * 120); }

void CharacterMakerGame::cropSaveButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (!currentCharacter->saveCharacterImage()) return;
    sliderPanel->hide();
    stepTo(0);
    showMenus();
    answer(1);
}

// ---- Panels

void CharacterMakerGame::showMenus() {
    for (auto& one : drawnOnly) one->setShown(currentCharacter->saveCharacter.isNormalCharacter);
    Vec2 place = menuContent->localPosition();
    menuContent->show();
    menuContent->getBelow<ScrollView>()->setPlace(0);  // from there it goes to its first things
    tools->show();
    menuContent->setLocalPosition(place - Vec2{0, 3});
    moveLocal(menuContent, place, 0.5f).ease(Ease::backOut);
}

Ref<ChoicePanel> CharacterMakerGame::openPanel() const {
    for (auto& one : panels)
        if (one->object().isShown()) return one;
    return nullptr;
}

void CharacterMakerGame::menuButtonClick(Ref<ChoicePanel> panel) {
    SoundManager::instance->playButtonSound(0);
    if (auto open = openPanel())
        open->hide();
    else
        stepTo(aside);
    panel->show();
}

void CharacterMakerGame::closePanels() {
    if (auto open = openPanel()) {
        open->hide();
        stepTo(0);
    }
}

void CharacterMakerGame::stepTo(float x) { jump(characterPlace, {x, characterPlace->position().y}, 0.4f, 2, 0.5f); }

void CharacterMakerGame::changeSprite(PersonPart type, int imageIndex) {
    hasTriedOn = true;
    bool hasNewColour = putOn(*currentCharacter, type, imageIndex);
    admire(type);
    auto panel = openPanel();
    if (!panel) return;  // it closed under the finger
    if (panel->wheel && hasNewColour)
        panel->wheel->wheelMove();
    else if (panel->wheel && imageIndex == 0 && type != PersonPart::eye)
        panel->wheel->wheelReset();
    panel->markChosen();
}

void CharacterMakerGame::setColour(int index, ColourWheelType type) {
    if (type == ColourWheelType::ShirtColourWheel)
        currentCharacter->changeWhiteShirtColour(index);
    else if (type == ColourWheelType::PantColourWheel)
        currentCharacter->changeWhitePantColour(index);
    else
        currentCharacter->changeEyeColour(index);
    if (auto panel = openPanel()) panel->dressAll();
}

// ---- The person is glad

void CharacterMakerGame::answer(int rand) {
    currentCharacter->playRandomAnimation(rand);
    play(characterSound.at(rand));
}

/// Half the time it cheers; else it looks at what is new, or turns round in it.
void CharacterMakerGame::admire(PersonPart type) {
    using Type = PersonPart;
    if (randomInt(0, 2) == 0) return answer(randomInt(0, 4));
    bool isDress =
        type == Type::shirt || type == Type::whiteShirt || type == Type::pant || type == Type::whitePant || type == Type::body;
    bool isLow = type == Type::shoe || type == Type::bracelet || type == Type::tattoo || type == Type::neckItem;
    currentCharacter->get<Animator>()->play(isDress ? "show_dress" : isLow ? "look_down" : "look_up");
    play(tryOn);
    if (!isDress) return;
    Ref<Object> who = currentCharacter;  // may leave the stage meanwhile
    motion::number(who, 0, 360, 0.7f, [who](float degrees) { who->setFlip(0, degrees); });
}

void CharacterMakerGame::tickle() { answer(0); }

void CharacterMakerGame::sayCheese() {
    if (flash->colour.a > 0) return;  // quick flashes are bad for some children
    takePicture();
    if (currentCharacter) return answer(3);
    for (auto& one : photo->all()) one->character->playRandomAnimation(3);
}

// ---- The hand

HelpingHand::Move CharacterMakerGame::nextMove() {
    if (selectPopUp->isShown()) return {drawnAnswer, {}};
    if (resetPopUpPanel->isShown() || deletePopUpPanel->isShown()) return {};
    if (startPanel->isShown()) return {photo->characterCount() == 0 ? photo->newCharacterObjIcon : nullptr, {}};
    if (sliderPanel->isShown()) return {sliderPanel->child("KeepPhoto"), {}};
    if (!menuContent->isShown()) return {};
    if (hasTriedOn) return {normalBackButton->isShown() ? normalBackButton : characterMakerHomeButton, {}};
    if (auto panel = openPanel()) return {panel->choices.at(1), {}};
    return {menuItems.at(0), {}};
}

}  // namespace character_maker
