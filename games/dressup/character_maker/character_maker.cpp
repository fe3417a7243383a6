#include "games/dressup/character_maker/character_maker.h"

#include <cmath>

#include "core/analytics/analytics_manager.h"
#include "core/effects/confetti.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/motion/zoom.h"
#include "core/people/maker_visit.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/device/photos.h"
#include "engine/particles.h"
#include "engine/picture_store.h"

namespace character_maker {

namespace {
constexpr float aside = 3.8f;  // where the person stands beside sliders, or a wheel on the other side
constexpr int photoSide = 400;

bool isComplete(const PersonRecord& person) { return person.isNormalCharacter || !person.imagePath.empty(); }
}  // namespace

void SceneManagerCharacterMaker::created() {
    if (!isOnTopOfWorld()) return;
    coverWorld();
    startPanel->hide();
}

void SceneManagerCharacterMaker::started() {
    beginGame();
    home = characterPos->position();
    sizeAtHome = characterPos->localScale().x;
    normalBackButton->setShown(isOnTopOfWorld());
    characterMakerHomeButton->setShown(!isOnTopOfWorld());
    if (!isOnTopOfWorld()) return;
    for (auto& one : backButtons) one->hide();
    cityGameButton->hide();
    askHow();
}

// ---- Who comes onto the stage

void SceneManagerCharacterMaker::onNewCharacterImageClick() {
    SoundManager::instance->playButtonSound(0);
    askHow();
}

/// Without a camera there is nothing to ask.
void SceneManagerCharacterMaker::askHow() {
    if (photoCamera)
        selectPopUp->show();
    else
        chooseNormalCharacter();
}

void SceneManagerCharacterMaker::closeQuestion() {
    SoundManager::instance->playButtonSound(0);
    selectPopUp->hide();
    if (isOnTopOfWorld()) returnToWorld();
}

void SceneManagerCharacterMaker::chooseNormalCharacter() {
    selectPopUp->hide();
    isNewCharacter = true;
    callOnStage(MadePeople::nextId());
    currentCharacter->saveCharacter.isNormalCharacter = true;
    for (auto part : {PersonPart::body, PersonPart::hair, PersonPart::shirt, PersonPart::pant, PersonPart::shoe})  // no two alike
        currentCharacter->changeSprite(part, currentCharacter->characterId % currentCharacter->count(part));
    showMenus();
}

void SceneManagerCharacterMaker::onExistingCharacterImageClick(int id) {
    isNewCharacter = false;
    callOnStage(id);
    currentCharacter->loadIdData(id);
    showMenus();
}

void SceneManagerCharacterMaker::onClassmateTapped(Ref<Classmate> who) {
    if (!isWelcoming) return onExistingCharacterImageClick(who->character->characterId);
    play(characterSound.at(2), {.overlaps = true});
    if (trip.isRunning()) return who->character->playRandomAnimation(3);
    who->rider->play(photo->rides.at(placeOfPhoto()), who->character);
    stayClose();
}

void SceneManagerCharacterMaker::callOnStage(int id) {
    endConfetti();
    comeHome();
    stepBack();
    startPanel->hide();
    for (auto& one : backButtons) one->hide();
    characterPanel->show();
    rollDown(photo->characterCount());
    currentCharacter = copy(objectTemplate("core/people/person"), stageRider)->get<MadePerson>();
    currentCharacter->characterId = id;
    currentCharacter->object().setLocalPosition({0, 7});
    jump(currentCharacter, characterPos->position(), 0.3f, 1, 0.5f).then([this] {
        play(landing);
        answer(2);
    });
    inviteGuests();
    fulfilled = 0;
    after(1, &SceneManagerCharacterMaker::makeWish);
}

// ---- What the person wishes for

/// The newest friends, unless the picture is full without them.
void SceneManagerCharacterMaker::inviteGuests() {
    if (screenWidth() <= 2 * screenHeight) return;
    std::vector<int> friends;
    for (auto& one : photo->all())
        if (int id = one->character->characterId; id != currentCharacter->characterId) friends.push_back(id);
    for (auto& place : guests) {
        if (friends.empty()) return;
        copy(objectTemplate("core/people/person"), place)->get<MadePerson>()->loadIdData(friends.back());
        friends.pop_back();
    }
}

Ref<Object> SceneManagerCharacterMaker::wishedMenu() const {
    constexpr size_t farther = 2;  // so that no two wishes are for neighbours
    return menuItems.at((static_cast<size_t>(currentCharacter->characterId) + farther * fulfilled) % menuItems.size());
}

/// Anything for that part of the body will do.
bool SceneManagerCharacterMaker::isWished(const Ref<ChoicePanel>& panel) const {
    if (!wish->isShown()) return false;
    auto first = wishedMenu()->get<PanelButton>()->panel->get<ChoicePanel>();
    for (auto one = first->next; one != first; one = one->next)
        if (one == panel) return true;
    return first == panel;
}

void SceneManagerCharacterMaker::makeWish() {
    if (!currentCharacter || fulfilled == wishCount) return;
    wished->picture = wishedMenu()->children().back()->get<Sprite>()->picture;
    wish->show();
    if (isWelcomeGuest()) offerGifts();
}

/// Friends dress a newcomer, before the menus come.
bool SceneManagerCharacterMaker::isWelcomeGuest() const {
    return isNewCharacter && currentCharacter->saveCharacter.isNormalCharacter && photo->characterCount() > 0 &&
           !isOnTopOfWorld() && fulfilled < wishCount;
}

/// Some things that would do, in bubbles.
void SceneManagerCharacterMaker::offerGifts() {
    auto panel = wishedMenu()->get<PanelButton>()->panel->get<ChoicePanel>();
    while (panel->things.empty() || panel->wheel) panel = panel->next;
    int things = static_cast<int>(panel->things.size()), first = currentCharacter->count(panel->kind) - things;
    auto& bubbles = gifts->children();
    auto drawn = draw(things, static_cast<int>(bubbles.size()));
    for (size_t i = 0; i < bubbles.size(); i++)
        bubbles[i]->get<Gift>()->fill(panel->kind, first + drawn[i], panel->things.at(drawn[i]));
    gifts->show();
}

void SceneManagerCharacterMaker::accept(const Gift& gift) {
    if (!currentCharacter || !wish->isShown()) return;
    copyAt(objectTemplate("core/effects/pop"), gift.position());
    changeSprite(gift.kind, gift.imageIndex);
    joy = run(fulfil());
}

/// Everybody is glad, and after a while there is another wish.
Routine SceneManagerCharacterMaker::fulfil() {
    bool wasGiven = isWelcomeGuest();
    fulfilled++;
    play(AudioClip("yay"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), wish->position() + Vec2{1, 1});
    wish->hide();
    gifts->hide();
    for (auto& place : guests)
        for (auto& one : place->children()) one->get<MadePerson>()->playRandomAnimation(3);
    if (fulfilled == wishCount) copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    co_await seconds(1.6f);
    if (wasGiven) bringMenus();
    makeWish();
}

/// They come round again.
void SceneManagerCharacterMaker::rollDown(int backdrop) {
    place = backdrop % static_cast<int>(backdrops->object().children().size());
    backdrops->goTo(place);
}
int SceneManagerCharacterMaker::placeOfPhoto() const { return photo->characterCount() % static_cast<int>(photo->rides.size()); }

void SceneManagerCharacterMaker::emptyStage() {
    closePanels();
    menuContent->hide();
    tools->hide();
    sliderPanel->hide();
    stageRider->rest();
    joy.stop();
    wish->hide();
    gifts->hide();
    for (auto& place : guests)
        for (auto& one : place->children()) one->destroy();
    currentCharacter->destroy();
    currentCharacter = nullptr;
    characterPanel->hide();
    pictures::makeRoom();  // its clothes are not seen any more
}

/// True if it has its file.
bool SceneManagerCharacterMaker::keepPerson() {
    if (!currentCharacter->saveCharacterData()) return false;
    if (isNewCharacter) MadePeople::useId(currentCharacter->characterId);
    return true;
}

// ---- The way back

void SceneManagerCharacterMaker::takePicture() {
    play(shutter);
    flash->colour.a = 0.7f;
    fade(flash, 0, 0.6f);
}

void SceneManagerCharacterMaker::onCharacterHomeButtonClick() {
    if (!currentCharacter) return;
    takePicture();
    int id = currentCharacter->characterId;
    bool isNewcomer = keepPerson() && isNewCharacter;
    backToPhoto();
    if (!isNewcomer) return;
    photo->add(id);
    welcome();
}

/// All who stand there already are glad of somebody new. In another place they play, or go on a trip together.
void SceneManagerCharacterMaker::welcome() {
    isWelcoming = true;
    rollDown(placeOfPhoto());
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(AudioClip("yay"));
    if (Vec2 view = mainCamera()->view().size(); view.x > 2 * view.y) {  // a tablet is full of them as it is
        zoomTo(mainCamera(), 4.25f, 0.8f);
        move(mainCamera(), {0, -0.5f}, 0.8f);
    }
    for (auto& one : photo->all()) one->character->playRandomAnimation(3);
    if (photo->characterCount() > 1) {
        trip = run(goOut());
        return;
    }
    stayClose();
    after(1.5f, [who = photo->all().front()->character] {
        if (who) who->get<Animator>()->play("dance");
    });
}

/// The newest ones, if there are more than the boat can hold.
Routine SceneManagerCharacterMaker::goOut() {
    constexpr std::ptrdiff_t seats = 6;
    co_await seconds(1.4f);
    auto friends = photo->all();
    friends.erase(friends.begin(), friends.end() - std::min(std::ssize(friends), seats));
    help->hurry();
    co_await outing->go(friends, place);
    photo->arrange(0.6f);
    for (auto& one : photo->all()) one->character->get<Animator>()->play("dance");
    stayClose();
}

/// A trip ends when something else begins.
void SceneManagerCharacterMaker::comeHome() {
    if (!trip.isRunning()) return;
    trip.stop();
    outing->end();
    photo->arrange(0);
}

void SceneManagerCharacterMaker::stayClose() {
    stopCalls(&SceneManagerCharacterMaker::stepBack);
    after(6, &SceneManagerCharacterMaker::stepBack);
}

/// The whole studio is seen again.
void SceneManagerCharacterMaker::stepBack() {
    isWelcoming = false;
    stopCalls(&SceneManagerCharacterMaker::stepBack);
    motion::stopAll(mainCamera());
    zoomTo(mainCamera(), 5, 0.4f);
    move(mainCamera(), {}, 0.4f);
}

void SceneManagerCharacterMaker::backToPhoto() {
    emptyStage();
    startPanel->show();
    for (auto& one : backButtons) one->show();
}

void SceneManagerCharacterMaker::leave() {
    if (isOnTopOfWorld()) return normalBackButtonClick();
    if (isComplete(currentCharacter->saveCharacter)) return onCharacterHomeButtonClick();
    backToPhoto();
}

void SceneManagerCharacterMaker::normalBackButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (currentCharacter && isComplete(currentCharacter->saveCharacter)) keepPerson();
    returnToWorld();
}

/// Who stands on the stage comes along.
void SceneManagerCharacterMaker::onCityGameButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (currentCharacter && keepPerson()) arrivingPerson = currentCharacter->characterId;
    GameManager::instance->goToScene("citygame", false);
}

// ---- Quite another look

void SceneManagerCharacterMaker::onRandomCharacterButtonClick() {
    AnalyticsManager::instance->logEvent("OnRandomCharacterBtnClick");
    play(randomChangeSound);
    closePanels();
    currentCharacter->changeRandom();
    keepLook();
    randomButton->setOn(false);
    after(1, [this] { randomButton->setOn(true); });
}

/// The photo stays where it is.
void SceneManagerCharacterMaker::onResetYesButtonClick() {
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
void SceneManagerCharacterMaker::keepLook() {
    currentCharacter->saveCharacterData();
    resetButton->show();
    copyAt(objectTemplate("core/effects/puff"), characterPos->position() + Vec2{0, 2});
    answer(1);
}

// ---- Who has to go

void SceneManagerCharacterMaker::onBinClick() {
    comeHome();
    SoundManager::instance->playButtonSound(0);
    photo->showCrosses(!photo->hasCrosses());
}

void SceneManagerCharacterMaker::onDeleteButtonClick(Ref<Classmate> who) {
    SoundManager::instance->playButtonSound(0);
    deleteObj = who;
    deletePopUpPanel->show();
}

void SceneManagerCharacterMaker::onDeleteYesClick() {
    deletePopUpPanel->hide();
    MadePeople::deleteFile(deleteObj->character->characterId);
    play(goodbye);
    copyAt(objectTemplate("core/effects/puff"), deleteObj->position() + Vec2{0, 1});
    photo->remove(deleteObj);
}

// ---- A photo for a face

void SceneManagerCharacterMaker::chooseCamera() {
    SoundManager::instance->playButtonSound(0);
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { makePhotoPerson(); }});
}

void SceneManagerCharacterMaker::makePhotoPerson() {
    selectPopUp->hide();
    isNewCharacter = true;
    callOnStage(MadePeople::nextId());
    cameraResetClick();
}

/// Without a picture the child would stand before an empty stage.
void SceneManagerCharacterMaker::cameraResetClick() {
    sliderPanel->hide();
    auto giveUp = [this] {
        isOnTopOfWorld() ? emptyStage() : backToPhoto();
        selectPopUp->show();
    };
    auto use = [this](const Texture& picture) {
        scaleSlider->value = rotateSlider->value = 0.5f;
        currentCharacter->showPhoto(squareOf(picture, photoSide));
        sliderPanel->show();
        stepTo({aside, home.y}, sizeAtHome);
    };
    if (takePhotoFromCamera->open(use, giveUp)) return;
    giveUp();
    permissions->say("No camera found");
}

/// From half its size to twice as large.
void SceneManagerCharacterMaker::scaleUpDown() {
    currentCharacter->photo->object().setLocalScale(std::pow(4.f, scaleSlider->value - 0.5f));
}
void SceneManagerCharacterMaker::rotate() { currentCharacter->photo->object().setLocalTurn((0.5f - rotateSlider->value) * 120); }

void SceneManagerCharacterMaker::cropSaveButtonClick() {
    SoundManager::instance->playButtonSound(0);
    if (!currentCharacter->saveCharacterImage()) return;
    sliderPanel->hide();
    stepTo(home, sizeAtHome);
    showMenus();
    answer(1);
}

// ---- Panels

void SceneManagerCharacterMaker::showMenus() {
    randomButton->object().setShown(currentCharacter->saveCharacter.isNormalCharacter);
    resetButton->setShown(!isNewCharacter);
    tools->show();
    bringMenus();
}

/// From below, while the person steps back from them.
void SceneManagerCharacterMaker::bringMenus() {
    if (isWelcomeGuest()) return;
    constexpr Vec2 place{0, -3.75f};
    motion::stopAll(menuContent);
    menuContent->show();
    menuContent->setLocalPosition(place - Vec2{0, 3});
    moveLocal(menuContent, place, 0.5f).ease(Ease::backOut);
}

Ref<ChoicePanel> SceneManagerCharacterMaker::openPanel() const {
    for (auto& one : allPanel)
        if (one->object().isShown()) return one;
    return nullptr;
}

void SceneManagerCharacterMaker::menuButtonClick(Ref<ChoicePanel> panel) {
    if (openPanel()) return;  // another finger was first
    SoundManager::instance->playButtonSound(0);
    menuContent->hide();
    panelEnds->show();
    changes->hide();
    openPanel(allowed(panel));
}

Ref<ChoicePanel> SceneManagerCharacterMaker::allowed(Ref<ChoicePanel> panel) const {
    while (panel->isForDrawnFace && !currentCharacter->saveCharacter.isNormalCharacter) panel = panel->next;
    return panel;
}

void SceneManagerCharacterMaker::openPanel(Ref<ChoicePanel> panel) {
    constexpr float eyeLevel = -0.35f;  // below the highest hat
    panel->show();
    nextKind->picture = allowed(panel->next)->icon;
    stageRider->rest();  // its toy belongs to the place before
    currentCharacter->get<Animator>()->play("idle");
    rollDown(photo->characterCount() + panel->object().index());
    float size = panel->closeness > 0 ? panel->closeness : sizeAtHome;
    float feet = panel->closeness > 0 ? eyeLevel - panel->lookAt.y * size : home.y;
    stepTo({panel->wheel ? -aside * 0.7f : 0, feet}, size);
}

void SceneManagerCharacterMaker::onMoreKindsClick() {
    auto panel = openPanel();
    if (!panel) return;
    SoundManager::instance->playButtonSound(0);
    panel->hide();
    openPanel(allowed(panel->next));
}

void SceneManagerCharacterMaker::onKindsClick() {
    SoundManager::instance->playButtonSound(0);
    closePanels();
}

void SceneManagerCharacterMaker::closePanels() {
    if (auto open = openPanel()) {
        open->hide();
        panelEnds->hide();
        changes->show();
        bringMenus();
        stepTo(home, sizeAtHome);
    }
}

void SceneManagerCharacterMaker::stepTo(Vec2 place, float size) {
    jump(characterPos, place, 0.4f, 1, 0.5f);
    scaleTo(characterPos, size, 0.5f);
}

void SceneManagerCharacterMaker::changeSprite(PersonPart type, int imageIndex) {
    hasTriedOn = true;
    resetButton->show();
    bool hasNewColour = putOn(*currentCharacter, type, imageIndex);
    admire(type);
    auto panel = openPanel();
    if (!panel) return;  // it closed under the finger
    if (isWished(panel)) joy = run(fulfil());
    if (panel->wheel && hasNewColour)
        panel->wheel->wheelMove();
    else if (panel->wheel && imageIndex == 0 && type != PersonPart::eye)
        panel->wheel->wheelReset();
    panel->markChosen();
}

void SceneManagerCharacterMaker::setColour(int index, ColourWheelType type) {
    if (type == ColourWheelType::ShirtColourWheel)
        currentCharacter->changeWhiteShirtColour(index);
    else if (type == ColourWheelType::PantColourWheel)
        currentCharacter->changeWhitePantColour(index);
    else
        currentCharacter->changeEyeColour(index);
    if (auto panel = openPanel()) panel->dressAll();
}

// ---- The person is glad

void SceneManagerCharacterMaker::answer(int rand) {
    currentCharacter->playRandomAnimation(rand);
    play(characterSound.at(rand));
}

/// In new clothes it is off with the toy of the place behind it; what is small brings something along.
void SceneManagerCharacterMaker::admire(PersonPart type) {
    using Type = PersonPart;
    bool isDress = type == Type::shirt || type == Type::whiteShirt || type == Type::pant || type == Type::whitePant;
    bool isLow = type == Type::bracelet || type == Type::tattoo || type == Type::neckItem;
    play(tryOn);
    if (isDress || type == Type::shoe) return stageRider->play(photo->rides.at(place), currentCharacter);
    currentCharacter->get<Animator>()->play(type == Type::body      ? "show_dress"
                                            : type == Type::hat     ? "nod"
                                            : type == Type::glasses ? "peer_down"
                                            : isLow                 ? "look_down"
                                                                    : "look_up");
    constexpr float hatHeight = 3.1f;
    auto panel = openPanel();
    if (!panel || panel->brings.empty()) return;
    Vec2 hat = characterPos->position() + Vec2{0, hatHeight * characterPos->localScale().y};
    copyAt(objectTemplate("core/effects/shower"), hat)->get<Particles>()->pictures = panel->brings;
}

void SceneManagerCharacterMaker::tickle() { answer(0); }

void SceneManagerCharacterMaker::sayCheese() {
    if (flash->colour.a > 0) return;  // quick flashes are bad for some children
    takePicture();
    if (currentCharacter) return answer(3);
    for (auto& one : photo->all()) one->character->playRandomAnimation(3);
}

// ---- The hand

HelpingHand::Move SceneManagerCharacterMaker::nextMove() {
    if (selectPopUp->isShown()) return {drawnAnswer, {}};
    if (resetPopUpPanel->isShown() || deletePopUpPanel->isShown()) return {};
    if (trip.isRunning()) return outing->boat->nextMove();
    if (isWelcoming && startPanel->isShown() && photo->characterCount() > 0) return {photo->all().back(), {}};
    if (startPanel->isShown()) return {photo->characterCount() == 0 ? photo->newCharacterObjIcon : nullptr, {}};
    if (sliderPanel->isShown() || !tools->isShown()) return {};
    if (hasTriedOn && !wish->isShown()) return {normalBackButton->isShown() ? normalBackButton : characterMakerHomeButton, {}};
    if (gifts->isShown()) return {gifts->child(0), {}};
    auto panel = openPanel();
    if (panel && (isWished(panel) || !wish->isShown())) return {panel->allItem.at(1), {}};
    if (panel) return {panelEnds->child("ToKinds"), {}};
    return {wish->isShown() ? wishedMenu() : menuItems.at(0), {}};
}

}  // namespace character_maker
