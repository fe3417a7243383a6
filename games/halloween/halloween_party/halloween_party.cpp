#include "games/halloween/halloween_party/halloween_party.h"

#include "core/back/back_button.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace halloween_party {

namespace {
constexpr size_t houseCount = 3;
constexpr int setSize = 3, upperThings = 21;

HalloweenPartyGame& party() { return *HalloweenPartyGame::instance; }

/// With all that is not shown yet.
void paint(const Ref<Object>& thing, const Colour& colour) {
    for (auto& part : thing->allBelow<Visual>(true)) part->colour = colour;
}
}  // namespace

// ---- Houses

void House::created() {
    walls = get<Visual>();
    object().child("Roof")->get<Sprite>()->picture = roof;
}

void House::hovered() {
    if (Drag::isAnyHeld()) get<Animator>()->play("longing");
}

void House::hoverEnded() {
    if (get<Animator>()->state() == "longing") get<Animator>()->play("idle");
}

void House::showNext() {
    decorations.at(index++)->show();
    get<Animator>()->play("proud");
}

void House::openWindow() {
    if (window->state() == "shut") window->play("open");  // else they are dancing behind it
    get<Animator>()->play("proud");
}

// ---- Things and guests

void Decoration::created() {
    Drag::created();
    look = object().getBelow<Visual>();
    lowest = 0.74f;  // where the houses stand
}

void Decoration::pressed() {
    party().hideHint();
    party().say(party().tapSound);
    if (!liftOf(object())) homePlace = position();  // else it still hops
    Drag::pressed();
}

void Decoration::released() {
    if (!isLetGo()) return Drag::released();
    Vec2 beside = isGuest ? Vec2{0.1f, 0.1f} : Vec2{0.5f, 1.8f};  // a hat also stands on the roof
    auto house = firstUnder<House>([this](auto& one) { return one.walls->colour == look->colour; }, beside);
    endHold();
    if (house) return giveTo(house);
    if (dropObject) dropObject->get<Animator>()->play("no");
    party().say(party().wrongSound);
    onRefused(this);
    run(returnHome());
}

void Decoration::giveTo(Ref<House> house) {
    settle();
    copyAt(objectTemplate("core/effects/success"), position());
    party().say(party().rightSound);
    party().thingPlaced();
    if (isGuest) {
        run(enter(house));
        return;
    }
    house->showNext();
    destroy();
}

Routine Decoration::enter(Ref<House> house) {
    house->openWindow();
    move(this, house->window->position(), 0.1f);
    co_await scaleTo(this, 0, 0.8f);
    destroy();
}

Routine Decoration::returnHome() {
    co_await shake(this, {1, 0}, 0.5f);
    co_await move(this, homePlace, 0.5f);
    arrivedHome();
}

void PartyButton::pressed() {
    party().startParty(get<Visual>()->colour);
    party().say(party().cheerSound);
}

// ---- The story

std::string HalloweenPartyGame::mistakeInScene() const {
    if (above.size() != houseCount || below.size() != houseCount) return "each set has three places";
    if (colours.size() < houseCount) return "three houses need three colours";
    return "";
}

void HalloweenPartyGame::started() {
    beginGame();
    DoubleTapToBack::onButtonClick.listen(this, &HalloweenPartyGame::fallSilent);
    bringHouses();
}

/// Who reaches for a thing before the others have come is heard, at least.
void HalloweenPartyGame::frame() {
    if (!isComing || !isPointerPressed() || isPointerOverInterface()) return;
    for (auto& early : touchables) {
        if (!early->bounds().holds(pointer().position())) continue;
        say(tapSound);
        punchScale(early, {0.15f, -0.15f}, 0.4f);
    }
}

void HalloweenPartyGame::bringHouses() {
    shuffle(colours);
    for (size_t i = 0; i < houseCount; i++) paint(houses[i], colours[i]);
    move(street, {street->position().x, -4.3f}, 1.5f).then([this] { coming = run(bringFromAbove()); });
}

Routine HalloweenPartyGame::bringFromAbove() {
    makeSet(above, setIndex > 0);
    co_await arrive(-6.5f, appearSound);
    showHow();
    co_await seconds(0.35f);
    openSet();
}

Routine HalloweenPartyGame::bringFromBelow() {
    bool isLast = setIndex + 1 == static_cast<int>(sets.size());
    makeSet(below, !isLast);
    if (isLast) say(buttonSound);
    AudioClip sound;
    if (!isLast) sound = appearSound;
    co_await arrive(7.5f, sound);
    co_await seconds(0.3f);
    openSet();
}

/// One thing for each house. Nothing of it can be touched before all have come.
void HalloweenPartyGame::makeSet(const std::vector<Ref<Object>>& places, bool isMixed) {
    isComing = true;
    for (size_t i = 0; i < houseCount; i++) {
        auto thing = copyAt(sets.at(setIndex), places[i]->position(), places[i]);
        auto collider = thing->getBelow<Collider>();
        collider->setOn(false);
        if (auto coloured = thing->get<ColouredParts>())
            for (auto& part : coloured->bodyParts) part->colour = colours[i];
        else
            collider->object().getBelow<Visual>()->colour = colours[i];
        touchables.push_back(collider);
        currentSet.push_back(thing);
    }
    if (!isMixed) return;
    shuffle(currentSet);
    for (size_t i = 0; i < houseCount; i++) currentSet[i]->setPosition(places[i]->position());
}

Routine HalloweenPartyGame::arrive(float way, AudioClip sound) {
    constexpr float moving = 1.2f, untilSound = 0.3f, untilNext = 0.3f;
    for (size_t i = 0; i < houseCount; i++) {
        auto thing = currentSet[i];
        moveLocal(thing, {thing->localPosition().x, way}, moving);
        co_await seconds(untilSound);
        if (sound) say(sound);
        co_await seconds(untilNext);
    }
    co_await seconds(moving - untilSound - untilNext);
}

void HalloweenPartyGame::openSet() {
    for (auto& collider : touchables) collider->setOn(true);
    isComing = false;
    setIndex++;
}

void HalloweenPartyGame::showHow() { showHint(currentSet[1], houses[1]->window); }

/// A thing and the house of its colour; at the end any of the buttons.
HelpingHand::Move HalloweenPartyGame::nextMove() {
    for (auto& collider : touchables) {
        if (!collider || !collider->isWorking()) continue;
        auto thing = collider->get<Decoration>();
        if (!thing) return {collider};
        for (auto& house : houses)
            if (house->walls->colour == thing->look->colour) return {thing, house->window};
    }
    return {};
}

void HalloweenPartyGame::thingPlaced() {
    if (++placedCount % setSize != 0) return;
    touchables.clear();
    currentSet.clear();
    if (placedCount < upperThings) {
        coming = run(bringFromAbove());
        return;
    }
    lookDown();
    run(bringFromBelow());
}

void HalloweenPartyGame::lookDown() {
    move(camera, {camera->position().x, -3.8f}, 1.5f);
    move(street, {street->position().x, -3.35f}, 1.5f);
    for (auto& house : houses) scaleTo(house, 0.63f, 1.5f);  // no guest stands in front of a house of its own colour
}

// ---- The party

void HalloweenPartyGame::startParty(const Colour& chosen) {
    for (auto& one : chosenOnes) paint(one, chosen);
    for (size_t i = 0; i < dancers.size(); i++) paint(dancers[i], colours[i % houseCount]);
    dancefloor->show();
    for (auto& house : houses) house->hide();
    for (auto& button : currentSet) button->destroy();
    currentSet.clear();
    after(4.5f, [this] { gameOver(); });
}

// ---- Sound

void HalloweenPartyGame::say(const AudioClip& clip) { SoundManager::instance->playOn(voice, clip); }

void HalloweenPartyGame::fallSilent() {
    coming.stop();
    voice->stop();
}

}  // namespace halloween_party
