#include "games/dressup/character_maker/character_maker.h"

#include <cmath>
#include <ranges>

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/packs/device_full.h"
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
    middle = spot->position();
    if (!isOnTopOfWorld()) return;
    coverWorld();
    startPanel->hide();
}

void CharacterMakerGame::started() {
    beginGame();
    done->setShown(!isOnTopOfWorld());
    if (!isOnTopOfWorld()) return;
    for (auto& one : backButtons) one->hide();
    toTown->hide();
    askHow();
}

// ---- Who comes onto the stage

void CharacterMakerGame::addPerson() {
    playClick();
    askHow();
}

/// Without a camera there is nothing to ask.
void CharacterMakerGame::askHow() {
    if (photoCamera)
        howQuestion->show();
    else
        drawPerson();
}

void CharacterMakerGame::closeQuestion() {
    playClick();
    howQuestion->hide();
    if (isOnTopOfWorld()) returnToWorld();
}

void CharacterMakerGame::drawPerson() {
    howQuestion->hide();
    isNew = true;
    callOnStage(MadePeople::nextId());
    person->saveCharacter.isNormalCharacter = true;
    showMenus();
}

void CharacterMakerGame::callBack(int id) {
    isNew = false;
    callOnStage(id);
    person->loadIdData(id);
    showMenus();
}

void CharacterMakerGame::callOnStage(int id) {
    knowsOfNoRoom = false;
    startPanel->hide();
    for (auto& one : backButtons) one->hide();
    stage->show();
    motion::stopAll(spot);  // it may still be on its way back from a panel
    spot->setPosition(middle);
    worldBack->setShown(isOnTopOfWorld());  // the question before has a way back of its own
    person = copy(objectTemplate("core/people/person"), spot)->get<MadePerson>();
    person->characterId = id;
    person->object().setLocalPosition({0, 7});
    jump(person, middle, 0.3f, 1, 0.5f).then([this] {
        play(landing);
        answer(2);
    });
}

void CharacterMakerGame::emptyStage() {
    closePanels();
    menus->hide();
    tools->hide();
    sliders->hide();
    person->destroy();
    person = nullptr;
    stage->hide();
    worldBack->hide();
}

/// True if it has its file.
bool CharacterMakerGame::keepPerson() {
    if (!person->saveCharacterData()) return false;
    if (isNew) MadePeople::useId(person->characterId);
    return true;
}

/// True, once for each person, if the device has no room for it: whoever makes some can still keep it, and at the next try the
/// child may go.
bool CharacterMakerGame::waitsForRoom(bool isKept) {
    if (isKept || std::exchange(knowsOfNoRoom, true)) return false;
    sayDeviceIsFull();
    return true;
}

void CharacterMakerGame::keep() {
    if (!person || !isComplete(person->saveCharacter)) return;
    person->saveCharacter.characterId = person->characterId;
    writeFileSoon(MadePeople::fileOf(person->characterId), person->saveCharacter.toJson(), {.byChild = true});
}

// ---- The way back

void CharacterMakerGame::takePicture() {
    play(shutter);
    flash->colour.a = 1;
    fade(flash, 0, 0.6f);
}

void CharacterMakerGame::finish() {
    if (!person) return;
    bool isKept = keepPerson();
    if (waitsForRoom(isKept)) return;
    takePicture();
    int id = person->characterId;
    bool isNewcomer = isKept && isNew;
    backToPhoto();
    if (isNewcomer) photo->add(id);
}

void CharacterMakerGame::backToPhoto() {
    emptyStage();
    startPanel->show();
    for (auto& one : backButtons) one->show();
}

void CharacterMakerGame::leave() {
    if (isOnTopOfWorld()) return goBack();
    if (isComplete(person->saveCharacter)) return finish();
    backToPhoto();
}

void CharacterMakerGame::goBack() {
    playClick();
    if (person && isComplete(person->saveCharacter) && waitsForRoom(keepPerson())) return;
    returnToWorld();
}

/// Who stands on the stage comes along.
void CharacterMakerGame::goToTown() {
    playClick();
    if (person) {
        bool isKept = keepPerson();
        if (waitsForRoom(isKept)) return;
        if (isKept) arrivingPerson = person->characterId;
    }
    GameManager::instance->goToScene("citygame");
}

// ---- Quite another look

void CharacterMakerGame::changeLook() {
    AnalyticsManager::instance->logEvent("OnRandomCharacterBtnClick");
    play(changing);
    closePanels();
    person->changeRandom();
    keepLook();
    randomButton->setOn(false);
    after(1, [this] { randomButton->setOn(true); });
}

/// The photo stays where it is.
void CharacterMakerGame::undress() {
    playClick();
    resetQuestion->hide();
    closePanels();
    PersonRecord plain, &record = person->saveCharacter;
    plain.isNormalCharacter = record.isNormalCharacter;
    plain.imagePath = record.imagePath;
    plain.imageangle = record.imageangle;
    plain.imageScale = record.imageScale;
    person->dressAs(plain);
    keepLook();
}

/// It is kept at once, also if the child leaves now.
void CharacterMakerGame::keepLook() {
    person->saveCharacterData();
    copyAt(objectTemplate("core/effects/puff"), spot->position() + Vec2{0, 2});
    answer(1);
}

// ---- Who has to go

void CharacterMakerGame::askToDelete(Ref<Classmate> who) {
    playClick();
    leavingPerson = who;
    deleteQuestion->show();
}

void CharacterMakerGame::deletePerson() {
    deleteQuestion->hide();
    MadePeople::deleteFile(leavingPerson->person->characterId);
    play(goodbye);
    copyAt(objectTemplate("core/effects/puff"), leavingPerson->position() + Vec2{0, 1});
    photo->remove(leavingPerson);
}

// ---- A photo for a face

void CharacterMakerGame::photographPerson() {
    playClick();
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { makePhotoPerson(); }});
}

/// The device may ask once for each of several quick taps, and answer all of them.
void CharacterMakerGame::makePhotoPerson() {
    if (!howQuestion->isShown()) return;
    howQuestion->hide();
    isNew = true;
    callOnStage(MadePeople::nextId());
    takeFace();
}

/// Without a picture the child would stand before an empty stage. Who only wanted a better one still has the first.
void CharacterMakerGame::takeFace() {
    sliders->hide();
    auto giveUp = [this] {
        if (person->photoTransform->isShown()) return sliders->show();
        isOnTopOfWorld() ? emptyStage() : backToPhoto();
        howQuestion->show();
    };
    auto use = [this](const Texture& picture) {
        sizeSlider->value = turnSlider->value = 0.5f;
        person->showPhoto(squareOf(picture, photoSide, faceShare));
        sliders->show();
        stepTo(aside);
    };
    if (photographer->open(use, giveUp)) return;
    giveUp();
    permissions->say("No camera found");
}

/// From half its size to twice as large.
void CharacterMakerGame::resizeFace() { person->photo->object().setLocalScale(std::pow(4.f, sizeSlider->value - 0.5f)); }
void CharacterMakerGame::turnFace() { person->photo->object().setLocalTurn((0.5f - turnSlider->value) * 120); }

void CharacterMakerGame::keepFace() {
    playClick();
    if (!person->saveCharacterImage()) return sayDeviceIsFull();
    sliders->hide();
    stepTo(0);
    showMenus();
    answer(1);
}

// ---- Panels

void CharacterMakerGame::showMenus() {
    for (auto& one : drawnOnly) one->setShown(person->saveCharacter.isNormalCharacter);
    Vec2 place = menus->localPosition();
    menus->show();
    menus->getBelow<ScrollView>()->setPlace(0);  // from there it goes to its first things
    tools->show();
    menus->setLocalPosition(place - Vec2{0, 3});
    moveLocal(menus, place, 0.5f).ease(Ease::backOut);
}

Ref<ChoicePanel> CharacterMakerGame::openPanel() const {
    for (auto& one : panels)
        if (one->object().isShown()) return one;
    return nullptr;
}

void CharacterMakerGame::open(Ref<ChoicePanel> panel) {
    playClick();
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

/// Whoever is sent back in the middle of a hop still lands on the floor.
void CharacterMakerGame::stepTo(float x) { jump(spot, {x, middle.y}, 0.4f, 2, 0.5f); }

void CharacterMakerGame::wear(PersonPart type, int index) {
    hasTriedOn = true;
    bool hasNewColour = putOn(*person, type, index);
    admire(type);
    auto panel = openPanel();
    if (!panel) return;  // it closed under the finger
    if (panel->wheel && hasNewColour)
        panel->wheel->rise();
    else if (panel->wheel && index == 0 && type != PersonPart::eye)
        panel->wheel->sink();
    panel->markChosen();
}

void CharacterMakerGame::setColour(int index, PersonPart type) {
    if (type == PersonPart::whiteShirt)
        person->changeWhiteShirtColour(index);
    else if (type == PersonPart::whitePant)
        person->changeWhitePantColour(index);
    else
        person->changeEyeColour(index);
    if (auto panel = openPanel()) panel->dressAll();
}

// ---- The person is glad

void CharacterMakerGame::answer(int rand) {
    person->playRandomAnimation(rand);
    play(answers.at(rand));
}

/// Half the time it cheers; else it looks at what is new, or turns round in it.
void CharacterMakerGame::admire(PersonPart type) {
    using Type = PersonPart;
    if (randomInt(0, 2) == 0) return answer(randomInt(0, 4));
    bool isDress =
        type == Type::shirt || type == Type::whiteShirt || type == Type::pant || type == Type::whitePant || type == Type::body;
    bool isLow = type == Type::shoe || type == Type::bracelet || type == Type::tattoo || type == Type::neckItem;
    person->get<Animator>()->play(isDress ? "show_dress" : isLow ? "look_down" : "look_up");
    play(tryOn);
    if (!isDress) return;
    Ref<Object> who = person;  // may leave the stage meanwhile
    motion::number(who, 0, 360, 0.7f, [who](float degrees) { who->setFlip(0, degrees); });
}

void CharacterMakerGame::tickle() { answer(0); }

void CharacterMakerGame::sayCheese() {
    if (flash->colour.a > 0) return;  // quick flashes are bad for some children
    takePicture();
    if (person) return answer(3);
    for (auto& one : photo->all()) one->person->playRandomAnimation(3);
}

// ---- The hand

HelpingHand::Move CharacterMakerGame::nextMove() {
    if (howQuestion->isShown()) return {drawnAnswer, {}};
    if (resetQuestion->isShown() || deleteQuestion->isShown()) return {};
    if (startPanel->isShown()) return {photo->count() == 0 ? photo->gap : nullptr, {}};
    if (sliders->isShown()) return {sliders->child("KeepPhoto"), {}};
    if (!menus->isShown()) return {};
    if (hasTriedOn) return {worldBack->isShown() ? worldBack : done, {}};
    if (auto panel = openPanel()) return {HelpingHand::firstInView(panel->choices | std::views::drop(1)), {}};
    return {menuButtons.at(0), {}};
}

}  // namespace character_maker
