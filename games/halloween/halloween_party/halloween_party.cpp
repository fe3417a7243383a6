#include "games/halloween/halloween_party/halloween_party.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"

namespace halloween_party {

namespace {
constexpr size_t houses = 3;
constexpr int setSize = 3, upperThings = 21;
constexpr int restless = 12;           ///< with so many things on them the houses begin to move
constexpr float besideGuests = 0.82f;  ///< how large the houses are there
constexpr int beforeGarden = 5;        ///< they step into it

ColourfulHalloweenPartySceneManager& party() { return *ColourfulHalloweenPartySceneManager::instance; }
}  // namespace

// ---- Houses

void House::started() { anim = object().child(2)->get<Animator>(); }

void House::paint(const Colour& tint) {
    for (auto& part : object().allBelow<Visual>(true)) part->colour = tint;
    for (auto& decoration : decorationObjects)
        for (auto& part : decoration->allBelow<Visual>(true)) part->colour = Colour();  // bright on the dark house
}

void House::light() { paint(colour); }

void House::goDark() {
    paint({0.36f, 0.33f, 0.55f});
    for (auto& part : object().child("Eyes")->allBelow<Visual>(true)) part->colour = {1, 0.9f, 0.5f};
}

void House::hovered() {
    if (GameManager::instance->isDragged) get<Animator>()->play("longing");
}

void House::left() {
    if (get<Animator>()->state() == "longing") get<Animator>()->play("idle");
}

void House::checkObject() {
    get<Animator>()->play(thanks.at(static_cast<size_t>(index) % thanks.size()));
    burstOut();
    decorationObjects.at(index++)->show();
}

/// What stood or hung around it stays behind when it gets up.
void House::travelLight() {
    for (size_t i : {0u, 2u, 3u}) decorationObjects.at(i)->hide();
}

void House::burstOut() {
    constexpr float roof = 3.5f;
    Vec2 place = position() + Vec2{0, roof * object().localScale().y};
    auto& looks = party().outbursts;
    copyAt(party().outburst, place)->get<Particles>()->pictures = {looks.at(static_cast<size_t>(index + guests) % looks.size())};
}

void House::callAnimation() {
    anim->play("window_open");
    burstOut();
    constexpr size_t onTheGround = 5;  // they have grown legs, and need no more to be lifted
    get<Animator>()->play(thanks.at(static_cast<size_t>(guests++) % onTheGround));
}

std::string House::mistakeInScene() const {
    if (object().children().size() < 3 || !object().child(2)->get<Animator>()) return "the third part of a house is its window";
    return "";
}

// ---- Things and guests

void Decoration::created() {
    Drag::created();
    spriteRendererDrag = object().getBelow<Visual>();
    willAddOffset = true;
    yMinSetValue = 1;
}

void Decoration::started() {
    if (wrapping) spriteRendererDrag->object().hide();
}

void Decoration::unwrap() {
    if (!wrapping->isShown()) return;
    wrapping->hide();
    spriteRendererDrag->object().show();
    copyAt(GameManager::instance->particleEffect, position());
    punchScale(spriteRendererDrag, {0.3f, 0.3f}, 0.4f);
}

void Decoration::pressed() {
    party().hideHint();
    party().playAudioSource(party().tapClip);
    if (wrapping && roofs.empty()) unwrap();
    defaultPosition = position();
    Drag::pressed();
}

void Decoration::released() {
    if (!isLetGo()) return Drag::released();
    GameManager::instance->isDragged = isDragged = false;
    auto house = firstBelow<House>();
    if (house && belongsTo(*house)) return giveTo(house);
    if (house) house->get<Animator>()->play("no");
    party().playAudioSource(party().wrongClip);
    onRefused(this);
    run(returnHome());
}

void Decoration::frame() {
    Drag::frame();
    if (flight == Vec2{} || isDropped || !get<Collider>()->isOn()) return;
    constexpr float across = 1.1f, upright = 2.3f;
    auto place = [&] { return flight * Vec2{std::sin(across * airTime), std::sin(upright * airTime)}; };
    Vec2 before = place();
    airTime += frameSeconds();
    setPosition(position() + place() - before);
}

bool Decoration::belongsTo(const House& house) const { return house.colour == spriteRendererDrag->colour; }

void Decoration::giveTo(Ref<House> house) {
    settle();
    setCollider(false);
    copyAt(GameManager::instance->particleEffect, position());
    if (wrapping) unwrap();
    house->light();
    house->get<WalkingHouse>()->rest();
    party().playAudioSource(party().rightClip);
    party().checkCount();
    if (gameCharacter || needAnimation) {
        run(enter(house));
        return;
    }
    house->checkObject();
    destroy();
}

/// It has seen how the others went.
Routine Decoration::goAlone(Ref<House> house) {
    isDropped = true;
    setCollider(false);
    co_await jump(this, house->anim->position(), 1.5f, 1, 0.4f);
    giveTo(house);
}

Routine Decoration::enter(Ref<House> house) {
    house->callAnimation();
    Ref<Object> stand = object().parent();
    object().setParent(house);
    moveLocal(this, {-0.5f, 1.2f}, 0.1f);
    co_await scaleTo(this, 0, 0.8f);
    if (gameCharacter) stand->destroy();
    destroy();
}

Routine Decoration::returnHome() {
    co_await shake(this, {1, 0}, 0.5f);
    co_await move(this, defaultPosition, 0.5f);
    arrivedHome();
}

// ---- Houses on legs

void WalkingHouse::created() {
    Drag::created();
    willAddOffset = true;
    yMinSetValue = 0;
    isDropped = true;
}

void WalkingHouse::setOff(bool willRun) {
    defaultPosition = position();
    isDropped = false;
    isRunning = willRun;
    runTime = 0;
    if (isRunning) get<Animator>()->play("runs");
}

/// All run the same way, so that none runs into another.
void WalkingHouse::frame() {
    Drag::frame();
    if (!isRunning || isDragged || isMoving || isDropped) return;
    constexpr float wide = 1.2f, pace = 1.5f;
    runTime += frameSeconds();
    setPosition(defaultPosition + Vec2{wide * std::sin(pace * runTime), 0});
}

void WalkingHouse::arrivedHome() {
    Drag::arrivedHome();
    runTime = 0;
}

void WalkingHouse::rest() {
    if (std::exchange(isRunning, false) && !isDragged) glideHome();
}

void WalkingHouse::standStill() {
    if (isDropped) return;
    if (isDragged) GameManager::instance->isDragged = isDragged = false;
    motion::stopAll(this);  // it may be hopping
    setPosition(defaultPosition);
    isMoving = false;
    arrivedHome();
    isDropped = true;
}

void WalkingHouse::pressed() {
    if (!isDropped) Drag::pressed();
}

/// One that can be reached from its door.
Ref<Decoration> WalkingHouse::guestHere(bool fits) const {
    constexpr Vec2 door{0, 1.2f}, reach{2.6f, 3.4f};
    for (auto& collider : collidersInBox(position() + door, reach))
        if (auto guest = collider->get<Decoration>())
            if (!guest->isDropped && guest->belongsTo(*get<House>()) == fits) return guest;
    return nullptr;
}

void WalkingHouse::released() {
    if (!isLetGo()) return Drag::released();
    if (auto guest = guestHere(true)) {
        constexpr float untilInside = 0.5f;
        isDragged = GameManager::instance->isDragged = false;
        guest->giveTo(get<House>());
        after(untilInside, &WalkingHouse::glideHome);
        return;
    }
    if (guestHere(false)) get<Animator>()->play("no");
    Drag::released();
}

void PartyButton::pressed() {
    if (party().lastPage->isShown()) return;  // another finger was first
    colour = get<Visual>()->colour;
    party().showLastPage(colour);
    party().playAudioSource(party().endAnimationSound);
}

void PartyDancer::answer() {
    play(laugh, {.overlaps = true});
    party().changeLight(get<Visual>()->colour);
    jump(this, position(), 1.5f, 1, 0.6f);
    get<Animator>()->play("happy");
}

// ---- The story

std::string ColourfulHalloweenPartySceneManager::mistakeInScene() const {
    if (upperSpawnPos.size() != houses || lowerSecondSpawnPos.size() != houses) return "each set has three places";
    if (colourList.size() < houses) return "three houses need three colours";
    return "";
}

void ColourfulHalloweenPartySceneManager::started() {
    enterGame();
    DoubleTapToBack::onButtonClick.listen(this, &ColourfulHalloweenPartySceneManager::stopAudio);
    shuffleColour();
    SoundManager::instance->playBackgroundMusic(bgSound, true);
}

void ColourfulHalloweenPartySceneManager::shuffleColour() {
    shuffle(colourList);
    changeHousesColour();
    move(houseParent, {houseParent->position().x, -4.3f}, 1.5f).then([this] { coroutine = run(spawnUpperObjects()); });
}

void ColourfulHalloweenPartySceneManager::changeHousesColour() {
    size_t i = 0;
    for (auto& house : {houseOne, houseTwo, houseThree}) {
        house->get<House>()->colour = colourList[i++];
        house->get<House>()->light();
    }
}

void ColourfulHalloweenPartySceneManager::changeObjectsColour(Ref<Object> gameObjects, const Colour& colour) {
    for (auto& part : gameObjects->allBelow<Visual>()) part->colour = colour;
}

Routine ColourfulHalloweenPartySceneManager::spawnUpperObjects() {
    makeSet(upperSpawnPos, 10, indexNumber > 0);
    co_await arrive(-7, appear);
    moveHintArrow();
    co_await seconds(0.2f);
    openSet();
}

Routine ColourfulHalloweenPartySceneManager::spawnLowerSecondObjects() {
    bool isLast = indexNumber + 1 == static_cast<int>(spawnObjects.size());
    constexpr float inGarden = -7.8f, belowView = -15;
    makeSet(lowerSecondSpawnPos, belowView, !isLast);
    for (auto& thing : currentSet) shiftOrder(thing, beforeGarden + 1);
    if (isLast) playAudioSource(playButtonSound);
    AudioClip sound;
    if (!isLast) sound = appear;
    constexpr float above = 1.1f;  // what has no feet, as spiders and buttons, is held by its middle
    co_await arrive(inGarden - belowView + (currentSet[0]->get<Collider>() ? above : 0), sound);
    co_await seconds(0.2f);
    openSet();
}

/// One thing for each house. Nothing of it can be touched before all have come.
void ColourfulHalloweenPartySceneManager::makeSet(const std::vector<Ref<Object>>& places, float y, bool isMixed) {
    for (size_t i = 0; i < houses; i++) {
        places[i]->setPosition({places[i]->position().x, y});
        auto thing = copyAt(spawnObjects.at(indexNumber), places[i]->position(), places[i]);
        auto collider = thing->getBelow<Collider>();
        collider->setOn(false);
        if (auto coloured = thing->get<ColouredParts>())
            for (auto& part : coloured->bodyParts) part->colour = colourList[i];
        else
            collider->object().getBelow<Visual>()->colour = colourList[i];
        if (auto one = collider->get<Decoration>())
            for (size_t roof = 0; roof < one->roofs.size(); roof++)
                if (roof != i) one->roofs[roof]->hide();
        touchables.push_back(collider);
        currentSet.push_back(thing);
    }
    constexpr float untilInside = 0.8f;  // the last guest of the set before still goes in
    if (isDark()) after(untilInside, &ColourfulHalloweenPartySceneManager::putOutLights);
    if (!isMixed) return;
    shuffle(currentSet);
    for (size_t i = 0; i < houses; i++) currentSet[i]->setPosition(places[i]->position());
}

Routine ColourfulHalloweenPartySceneManager::arrive(float way, AudioClip sound) {
    constexpr float moving = 0.75f, untilSound = 0.15f, untilNext = 0.12f;
    for (size_t i = 0; i < houses; i++) {
        auto thing = currentSet[i];
        moveLocal(thing, {thing->localPosition().x, way}, moving);
        co_await seconds(untilSound);
        if (sound) playAudioSource(sound);
        co_await seconds(untilNext);
    }
    co_await seconds(moving - untilSound - untilNext);
}

void ColourfulHalloweenPartySceneManager::openSet() {
    for (auto& collider : touchables) collider->setOn(true);
    if (placedCount >= upperThings && touchables[0]->get<Decoration>())
        for (auto& house : findAll<WalkingHouse>()) house->setOff(!isDark());
    indexNumber++;
}

void ColourfulHalloweenPartySceneManager::putOutLights() {
    for (auto& house : findAll<House>()) house->goDark();
}

/// The lights are out, and each thing shows the roof of its house instead of a colour.
bool ColourfulHalloweenPartySceneManager::isDark() const {
    auto thing = touchables[0] ? touchables[0]->get<Decoration>() : nullptr;
    return thing && !thing->roofs.empty();
}

void ColourfulHalloweenPartySceneManager::moveHintArrow() { showHint(currentSet[1], houseTwo->child(2)); }

/// In every second land the guests wait for the houses.
bool ColourfulHalloweenPartySceneManager::areHousesLed() const {
    return placedCount > upperThings && placedCount / setSize % 2 == 0;
}

/// A thing and the house of its colour; at the end any of the buttons.
HelpingHand::Move ColourfulHalloweenPartySceneManager::nextMove() {
    constexpr int onAnyScreen = 2;
    if (lastPage->isShown()) return {dancers.at(static_cast<size_t>(lightChanges % onAnyScreen))};
    for (auto& collider : touchables) {
        if (!collider || !collider->isWorking()) continue;
        auto thing = collider->get<Decoration>();
        if (!thing) return {collider};
        for (auto& house : findAll<House>())
            if (thing->belongsTo(*house)) {
                if (areHousesLed() && !thing->wrapping) return {house, thing};
                return {thing, house->anim};
            }
    }
    return {};
}

/// Where there is only one left, there is nothing more to find out.
Routine ColourfulHalloweenPartySceneManager::lastOneGoes() {
    constexpr float surprise = 0.2f;
    co_await seconds(surprise);
    for (auto& collider : touchables) {
        auto thing = collider ? collider->get<Decoration>() : nullptr;
        if (!thing || thing->isDropped) continue;
        co_await until([collider] { return !collider || collider->isOn(); });  // a finger may have it
        if (!thing || thing->isDropped) co_return;
        for (auto& house : findAll<House>())
            if (thing->belongsTo(*house)) run(thing->goAlone(house));
        co_return;
    }
}

void ColourfulHalloweenPartySceneManager::checkCount() {
    if (++placedCount % setSize != 0) {
        if (placedCount > setSize && placedCount % setSize == setSize - 1) run(lastOneGoes());
        return;
    }
    Journey::getAllOn(static_cast<float>(placedCount) / static_cast<float>(spawnObjects.size() * setSize));
    touchables.clear();
    currentSet.clear();
    constexpr float untilInside = 0.8f;  // the last guest still goes in
    if (placedCount < upperThings) {
        if (placedCount >= restless) after(untilInside, &ColourfulHalloweenPartySceneManager::changePlaces);
        coroutine = run(spawnUpperObjects());
        return;
    }
    if (placedCount == upperThings)
        lookDown();
    else
        after(untilInside, &ColourfulHalloweenPartySceneManager::changePlaces);
    run(spawnLowerSecondObjects());
}

void ColourfulHalloweenPartySceneManager::lookDown() {
    move(gameCamera, {gameCamera->position().x, -3.9f}, 1.2f);
    move(houseParent, {houseParent->position().x, -4.75f}, 1.2f);
    shiftOrder(houseParent, beforeGarden);
    for (auto& house : {houseOne, houseTwo, houseThree}) {
        scaleTo(house, besideGuests, 1.2f);
        house->child("Legs")->show();
        house->get<House>()->travelLight();
    }
}

/// The houses cannot stand still any longer: they duck, and each springs up again one place farther on.
void ColourfulHalloweenPartySceneManager::changePlaces() {
    constexpr float ducking = 0.2f, rising = 0.35f, low = 0.35f, besideGiants = 0.5f, onHill = 1.7f;
    auto next = touchables[0] ? touchables[0]->get<Decoration>() : nullptr;
    bool isBesideGiants = next && next->isGiant;
    const float size = isBesideGiants ? besideGiants : placedCount > upperThings ? besideGuests : 1;
    const float row = isBesideGiants ? onHill : 0;
    for (auto& house : findAll<WalkingHouse>()) house->standStill();
    std::vector<Ref<Object>> all{houseOne, houseTwo, houseThree};
    std::ranges::sort(all, {}, [](auto& house) { return house->localPosition().x; });
    for (size_t i = 0; i < houses; i++)
        scaleTo(all[i], {size, size * low}, ducking)
            .then([this, house = all[i], place = Vec2{all[(i + 1) % houses]->localPosition().x, row}, size] {
                house->setLocalPosition(place);
                scaleTo(house, size, rising).ease(Ease::quadOut);
            });
}

// ---- The party

void ColourfulHalloweenPartySceneManager::showLastPage(const Colour& instanceColour) {
    changeLight(instanceColour);
    for (size_t i = 0; i < dancers.size(); i++)  // each before a house of another colour
        changeObjectsColour(dancers[i], colourList[(i + 1) % houses]);
    lastPage->show();
    run(housesJoinIn());
    for (auto& button : currentSet) button->destroy();
    currentSet.clear();
    run(danceOn());
}

void ColourfulHalloweenPartySceneManager::changeLight(const Colour& colour) {
    lightChanges++;
    for (auto& one : lastPageObject) changeObjectsColour(one, colour);
    for (auto& house : {houseOne, houseTwo, houseThree}) punchScale(house, {-0.06f, 0.1f}, 0.4f);
}

/// It goes on until the child has danced with some of them.
Routine ColourfulHalloweenPartySceneManager::danceOn() {
    constexpr int enough = 6;
    constexpr double most = 9;
    co_await seconds(1.5f);
    help->hurry();
    double begin = gameSeconds();
    co_await until([this, begin] { return lightChanges >= enough || gameSeconds() - begin > most; });
    closeCircle(0.5f, 2);
}

/// In all that the child has put on them, they hop behind the dancers.
Routine ColourfulHalloweenPartySceneManager::housesJoinIn() {
    constexpr float behindDancers = -5.1f, size = 0.72f, wide = 16, besideDancers = 1.52f;
    bool hasRoom = mainCamera()->view().size().x > wide;
    shiftOrder(houseParent, -beforeGarden);
    moveToLayer(houseParent, Layer("MenuObject"));
    houseParent->setPosition({houseParent->position().x, behindDancers});
    for (auto& house : {houseOne, houseTwo, houseThree}) {
        motion::stopAll(house);
        house->setLocalScale(size);
        if (hasRoom) house->setPosition(house->position() * Vec2{besideDancers, 1});
        house->child("Legs")->show();
        house->get<Animator>()->play("party");
        co_await seconds(0.12f);
    }
}

// ---- Sound

void ColourfulHalloweenPartySceneManager::playAudioSource(const AudioClip& clip) {
    SoundManager::instance->playSFX(audioSource, clip);
}

void ColourfulHalloweenPartySceneManager::stopAudio() {
    coroutine.stop();
    audioSource->stop();
}

}  // namespace halloween_party
