#include "games/halloween/halloween_party/halloween_party.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace halloween_party {

namespace {
constexpr size_t houses = 3;
constexpr int setSize = 3, upperThings = 21;

ColorfulHalloweenPartySceneManager& party() { return *ColorfulHalloweenPartySceneManager::instance; }
}  // namespace

// ---- Houses

void ColorfulHalloweenPartyDrop::started() {
    anim = object().child(2)->get<Animator>();
    sprieteRenderDp = get<Visual>();
}

void ColorfulHalloweenPartyDrop::hovered() {
    if (GameManager::instance->isDragged) get<Animator>()->play("longing");
}

void ColorfulHalloweenPartyDrop::left() {
    if (get<Animator>()->state() == "longing") get<Animator>()->play("idle");
}

void ColorfulHalloweenPartyDrop::CheckObject() {
    decorationObjects.at(index++)->show();
    get<Animator>()->play("proud");
}

void ColorfulHalloweenPartyDrop::CallAnimation() {
    anim->play("window_open");
    get<Animator>()->play("proud");
}

std::string ColorfulHalloweenPartyDrop::mistakeInScene() const {
    if (object().children().size() < 3 || !object().child(2)->get<Animator>()) return "the third part of a house is its window";
    return "";
}

// ---- Things and guests

void ColorfulHalloweenPartyDrag::created() {
    Drag::created();
    spriteRendererDr = object().getBelow<Visual>();
    willAddOffset = true;
    yMinSetValue = 1;
}

void ColorfulHalloweenPartyDrag::pressed() {
    party().hideHint();
    party().PlayAudioSource(party().tapClip);
    defaultPosition = position();
    Drag::pressed();
}

void ColorfulHalloweenPartyDrag::released() {
    bool isOnPurpose = isLetGo();
    GameManager::instance->isDragged = false;
    if (!std::exchange(isDragged, false)) return;
    if (!isOnPurpose) return glideHome();
    auto house = firstBelow<ColorfulHalloweenPartyDrop>();
    if (house && house->sprieteRenderDp->colour == spriteRendererDr->colour) return giveTo(house);
    if (house) house->get<Animator>()->play("no");
    party().PlayAudioSource(party().wrongClip);
    onRefused(this);
    run(returnHome());
}

void ColorfulHalloweenPartyDrag::giveTo(Ref<ColorfulHalloweenPartyDrop> house) {
    settle();
    copyAt(GameManager::instance->particleEffect, position());
    party().PlayAudioSource(party().rightClip);
    party().CheckCount();
    if (gameCharacter || needAnimation) {
        run(enter(house));
        return;
    }
    house->CheckObject();
    destroy();
}

Routine ColorfulHalloweenPartyDrag::enter(Ref<ColorfulHalloweenPartyDrop> house) {
    house->CallAnimation();
    move(this, house->position() + Vec2{-0.5f, 1.2f}, 0.1f);
    co_await scaleTo(this, 0, 0.8f);
    if (gameCharacter)
        object().parent()->destroy();
    else
        destroy();
}

Routine ColorfulHalloweenPartyDrag::returnHome() {
    co_await shake(this, {1, 0}, 0.5f);
    co_await move(this, defaultPosition, 0.5f);
    arrivedHome();
}

void ColorfulHalloweenPartyPlaybutton::pressed() {
    spr = get<Visual>()->colour;
    party().LastPage(spr);
    party().PlayAudioSource(party().endAnimationSound);
}

// ---- The story

std::string ColorfulHalloweenPartySceneManager::mistakeInScene() const {
    if (upperSpawnPos.size() != houses || lowerSecondSpawnPos.size() != houses) return "each set has three places";
    if (colorList.size() < houses) return "three houses need three colours";
    return "";
}

void ColorfulHalloweenPartySceneManager::started() {
    enterGame();
    DoubleTapToBack::onButtonClick.listen(this, &ColorfulHalloweenPartySceneManager::StopAudio);
    SuffelColor();
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
}

void ColorfulHalloweenPartySceneManager::SuffelColor() {
    shuffle(colorList);
    ChangeHousesColor();
    move(houseParent, {houseParent->position().x, -4.3f}, 1.5f).then([this] { coroutine = run(SpawnUpperObjects()); });
}

void ColorfulHalloweenPartySceneManager::ChangeHousesColor() {
    size_t i = 0;
    for (auto& house : {houseOne, houseTwo, houseThree}) {
        for (auto& part : house->allBelow<Visual>(true)) part->colour = colorList[i];
        i++;
    }
}

void ColorfulHalloweenPartySceneManager::ChangeObjectsColor(Ref<Object> gameObjects, const Colour& color) {
    for (auto& part : gameObjects->allBelow<Visual>()) part->colour = color;
}

Routine ColorfulHalloweenPartySceneManager::SpawnUpperObjects() {
    makeSet(upperSpawnPos, 10, indexNumber > 0);
    co_await arrive(-6.5f, appear);
    MoveHintArrow();
    co_await seconds(0.35f);
    openSet();
}

Routine ColorfulHalloweenPartySceneManager::SpawnLowerSecondObjects() {
    bool isLast = indexNumber + 1 == static_cast<int>(spawnObjects.size());
    makeSet(lowerSecondSpawnPos, -15, !isLast);
    if (isLast) PlayAudioSource(playbuttonSound);
    AudioClip sound;
    if (!isLast) sound = appear;
    co_await arrive(7.5f, sound);
    co_await seconds(0.3f);
    openSet();
}

/// One thing for each house. Nothing of it can be touched before all have come.
void ColorfulHalloweenPartySceneManager::makeSet(const std::vector<Ref<Object>>& places, float y, bool isMixed) {
    for (size_t i = 0; i < houses; i++) {
        places[i]->setPosition({places[i]->position().x, y});
        auto thing = copyAt(spawnObjects.at(indexNumber), places[i]->position(), places[i]);
        auto collider = thing->getBelow<Collider>();
        collider->setOn(false);
        if (auto coloured = thing->get<ColorfulHalloweenPartyBodycolor>())
            for (auto& part : coloured->bodyPartes) part->colour = colorList[i];
        else
            collider->object().getBelow<Visual>()->colour = colorList[i];
        deletList.push_back(collider);
        deletectionGameobject.push_back(thing);
    }
    if (!isMixed) return;
    shuffle(deletectionGameobject);
    for (size_t i = 0; i < houses; i++) deletectionGameobject[i]->setPosition(places[i]->position());
}

Routine ColorfulHalloweenPartySceneManager::arrive(float way, AudioClip sound) {
    constexpr float moving = 1.2f, untilSound = 0.3f, untilNext = 0.3f;
    for (size_t i = 0; i < houses; i++) {
        auto thing = deletectionGameobject[i];
        moveLocal(thing, {thing->localPosition().x, way}, moving);
        co_await seconds(untilSound);
        if (sound) PlayAudioSource(sound);
        co_await seconds(untilNext);
    }
    co_await seconds(moving - untilSound - untilNext);
}

void ColorfulHalloweenPartySceneManager::openSet() {
    for (auto& collider : deletList) collider->setOn(true);
    indexNumber++;
}

void ColorfulHalloweenPartySceneManager::MoveHintArrow() { showHint(deletectionGameobject[1], houseTwo->child(2)); }

/// A thing and the house of its colour; at the end any of the buttons.
HelpingHand::Move ColorfulHalloweenPartySceneManager::nextMove() {
    for (auto& collider : deletList) {
        if (!collider || !collider->isWorking()) continue;
        auto thing = collider->get<ColorfulHalloweenPartyDrag>();
        if (!thing) return {collider};
        for (auto& house : findAll<ColorfulHalloweenPartyDrop>())
            if (house->sprieteRenderDp->colour == thing->spriteRendererDr->colour) return {thing, house->anim};
    }
    return {};
}

void ColorfulHalloweenPartySceneManager::CheckCount() {
    if (++destroyObjects % setSize != 0) return;
    deletList.clear();
    deletectionGameobject.clear();
    if (destroyObjects < upperThings) {
        coroutine = run(SpawnUpperObjects());
        return;
    }
    lookDown();
    run(SpawnLowerSecondObjects());
}

void ColorfulHalloweenPartySceneManager::lookDown() {
    move(gameCamera, {gameCamera->position().x, -3.9f}, 1.5f);
    move(houseParent, {houseParent->position().x, -4.5f}, 1.5f);
    for (auto& house : {houseOne, houseTwo, houseThree}) scaleTo(house, 0.78f, 1.5f);
}

// ---- The party

void ColorfulHalloweenPartySceneManager::LastPage(const Colour& instanceColor) {
    for (auto& one : lastPageObject) ChangeObjectsColor(one, instanceColor);
    lastPage->show();
    for (auto& house : {houseOne, houseTwo, houseThree}) house->hide();
    for (auto& button : deletectionGameobject) button->destroy();
    deletectionGameobject.clear();
    after(4.5f, &ColorfulHalloweenPartySceneManager::OnGameEnd);
}

void ColorfulHalloweenPartySceneManager::OnGameEnd() { closeCircle(1.5f, 2); }

// ---- Sound

void ColorfulHalloweenPartySceneManager::PlayAudioSource(const AudioClip& clip) {
    SoundManager::instance->PlaySFX(audioSource, clip);
}

void ColorfulHalloweenPartySceneManager::StopAudio() {
    coroutine.stop();
    audioSource->stop();
}

}  // namespace halloween_party
