#include "games/halloween/halloween_party/halloween_party.h"

#include "core/back/back_button.h"
#include "core/sound_manager/sound_manager.h"

namespace halloween_party {

namespace {
constexpr size_t houses = 3;
constexpr int setSize = 3, upperThings = 21;

HalloweenPartyGame& party() { return *HalloweenPartyGame::instance; }
}  // namespace

// ---- Houses

void House::started() {
    anim = object().child(2)->get<Animator>();
    spriteRendererDrop = get<Visual>();
}

void House::hovered() {
    if (Drag::isAnyHeld) get<Animator>()->play("longing");
}

void House::hoverEnded() {
    if (get<Animator>()->state() == "longing") get<Animator>()->play("idle");
}

void House::checkObject() {
    decorationObjects.at(index++)->show();
    get<Animator>()->play("proud");
}

void House::callAnimation() {
    anim->play("window_open");
    get<Animator>()->play("proud");
}

std::string House::mistakeInScene() const {
    if (object().children().size() < 3 || !object().child(2)->get<Animator>()) return "the third part of a house is its window";
    return "";
}

// ---- Things and guests

void Decoration::created() {
    Drag::created();
    spriteRendererDrag = object().getBelow<Visual>();
    yMinSetValue = 1;
}

void Decoration::pressed() {
    party().hideHint();
    party().playAudioSource(party().tapSound);
    homePlace = position();
    Drag::pressed();
}

void Decoration::released() {
    if (!isLetGo()) return Drag::released();
    endHold();
    auto house = firstBelow<House>();
    if (house && house->spriteRendererDrop->colour == spriteRendererDrag->colour) return giveTo(house);
    if (house) house->get<Animator>()->play("no");
    party().playAudioSource(party().wrongSound);
    onRefused(this);
    run(returnHome());
}

void Decoration::giveTo(Ref<House> house) {
    settle();
    copyAt(objectTemplate("core/effects/right_move"), position());
    party().playAudioSource(party().rightSound);
    party().checkCount();
    if (gameCharacter || needAnimation) {
        run(enter(house));
        return;
    }
    house->checkObject();
    destroy();
}

Routine Decoration::enter(Ref<House> house) {
    house->callAnimation();
    move(this, house->position() + Vec2{-0.5f, 1.2f}, 0.1f);
    co_await scaleTo(this, 0, 0.8f);
    if (gameCharacter)
        object().parent()->destroy();
    else
        destroy();
}

Routine Decoration::returnHome() {
    co_await shake(this, {1, 0}, 0.5f);
    co_await move(this, homePlace, 0.5f);
    arrivedHome();
}

void PartyButton::pressed() {
    colour = get<Visual>()->colour;
    party().showLastPage(colour);
    party().playAudioSource(party().endAnimationSound);
}

// ---- The story

std::string HalloweenPartyGame::mistakeInScene() const {
    if (upperSpawnPlaces.size() != houses || lowerSecondSpawnPlaces.size() != houses) return "each set has three places";
    if (colourList.size() < houses) return "three houses need three colours";
    return "";
}

void HalloweenPartyGame::started() {
    enterGame();
    DoubleTapToBack::onButtonClick.listen(this, &HalloweenPartyGame::stopAudio);
    shuffleColour();
    SoundManager::instance->playMusic(music, true);
}

void HalloweenPartyGame::shuffleColour() {
    shuffle(colourList);
    changeHousesColour();
    move(houseParent, {houseParent->position().x, -4.3f}, 1.5f).then([this] { coroutine = run(spawnUpperObjects()); });
}

void HalloweenPartyGame::changeHousesColour() {
    size_t i = 0;
    for (auto& house : {houseOne, houseTwo, houseThree}) {
        for (auto& part : house->allBelow<Visual>(true)) part->colour = colourList[i];
        i++;
    }
}

void HalloweenPartyGame::changeObjectsColour(Ref<Object> gameObjects, const Colour& colour) {
    for (auto& part : gameObjects->allBelow<Visual>()) part->colour = colour;
}

Routine HalloweenPartyGame::spawnUpperObjects() {
    makeSet(upperSpawnPlaces, 10, indexNumber > 0);
    co_await arrive(-6.5f, appear);
    moveHintArrow();
    co_await seconds(0.35f);
    openSet();
}

Routine HalloweenPartyGame::spawnLowerSecondObjects() {
    bool isLast = indexNumber + 1 == static_cast<int>(spawnObjects.size());
    makeSet(lowerSecondSpawnPlaces, -15, !isLast);
    if (isLast) playAudioSource(playButtonSound);
    AudioClip sound;
    if (!isLast) sound = appear;
    co_await arrive(7.5f, sound);
    co_await seconds(0.3f);
    openSet();
}

/// One thing for each house. Nothing of it can be touched before all have come.
void HalloweenPartyGame::makeSet(const std::vector<Ref<Object>>& places, float y, bool isMixed) {
    for (size_t i = 0; i < houses; i++) {
        places[i]->setPosition({places[i]->position().x, y});
        auto thing = copyAt(spawnObjects.at(indexNumber), places[i]->position(), places[i]);
        auto collider = thing->getBelow<Collider>();
        collider->setOn(false);
        if (auto coloured = thing->get<ColouredParts>())
            for (auto& part : coloured->bodyParts) part->colour = colourList[i];
        else
            collider->object().getBelow<Visual>()->colour = colourList[i];
        touchables.push_back(collider);
        currentSet.push_back(thing);
    }
    if (!isMixed) return;
    shuffle(currentSet);
    for (size_t i = 0; i < houses; i++) currentSet[i]->setPosition(places[i]->position());
}

Routine HalloweenPartyGame::arrive(float way, AudioClip sound) {
    constexpr float moving = 1.2f, untilSound = 0.3f, untilNext = 0.3f;
    for (size_t i = 0; i < houses; i++) {
        auto thing = currentSet[i];
        moveLocal(thing, {thing->localPosition().x, way}, moving);
        co_await seconds(untilSound);
        if (sound) playAudioSource(sound);
        co_await seconds(untilNext);
    }
    co_await seconds(moving - untilSound - untilNext);
}

void HalloweenPartyGame::openSet() {
    for (auto& collider : touchables) collider->setOn(true);
    indexNumber++;
}

void HalloweenPartyGame::moveHintArrow() { showHint(currentSet[1], houseTwo->child(2)); }

/// A thing and the house of its colour; at the end any of the buttons.
HelpingHand::Move HalloweenPartyGame::nextMove() {
    for (auto& collider : touchables) {
        if (!collider || !collider->isWorking()) continue;
        auto thing = collider->get<Decoration>();
        if (!thing) return {collider};
        for (auto& house : findAll<House>())
            if (house->spriteRendererDrop->colour == thing->spriteRendererDrag->colour) return {thing, house->anim};
    }
    return {};
}

void HalloweenPartyGame::checkCount() {
    if (++placedCount % setSize != 0) return;
    touchables.clear();
    currentSet.clear();
    if (placedCount < upperThings) {
        coroutine = run(spawnUpperObjects());
        return;
    }
    lookDown();
    run(spawnLowerSecondObjects());
}

void HalloweenPartyGame::lookDown() {
    move(gameCamera, {gameCamera->position().x, -3.9f}, 1.5f);
    move(houseParent, {houseParent->position().x, -4.5f}, 1.5f);
    for (auto& house : {houseOne, houseTwo, houseThree}) scaleTo(house, 0.78f, 1.5f);
}

// ---- The party

void HalloweenPartyGame::showLastPage(const Colour& instanceColour) {
    for (auto& one : lastPageObject) changeObjectsColour(one, instanceColour);
    for (size_t i = 0; i < dancers.size(); i++) changeObjectsColour(dancers[i], colourList[i % houses]);
    lastPage->show();
    for (auto& house : {houseOne, houseTwo, houseThree}) house->hide();
    for (auto& button : currentSet) button->destroy();
    currentSet.clear();
    after(4.5f, &HalloweenPartyGame::onGameEnd);
}

void HalloweenPartyGame::onGameEnd() { closeCircle(1.5f, 2); }

// ---- Sound

void HalloweenPartyGame::playAudioSource(const AudioClip& clip) { SoundManager::instance->playOn(audioSource, clip); }

void HalloweenPartyGame::stopAudio() {
    coroutine.stop();
    audioSource->stop();
}

}  // namespace halloween_party
