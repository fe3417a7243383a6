#include "games/arcade/party/bug_smasher/bug_smasher.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace bug_smasher {

// ---- Bugs

void BugSmasherInsect::crawlTo(Vec2 target) {
    object().setTurn((target - position()).angle());
    move(this, target, randomFloat(10, 20)).ease(Ease::linear).then([this] { destroy(); });
}

void BugSmasherInsect::squash() {
    auto flat = copyAt(deadBug, position());
    flat->setTurn(object().turn());
    auto& game = *BugSmasherParty::instance;
    play(randomOf(game.bugSmash), {.overlaps = true});
    destroy();
    game.progressBarFill(bugId);
    game.lay(bugId);
}

// ---- Sandals

void BugSmasherSandal::created() { get<Collider>()->setOn(false); }

void BugSmasherSandal::hit(Vec2 place) {
    stopCalls(&BugSmasherSandal::resetPlayerPos);
    motion::stopAll(this);
    setPosition(place);
    object().setLocalScale(1.3f);
    scaleTo(this, 1, 0.1f);
    get<Collider>()->setOn(true);
    play(slap, {.overlaps = true});
    after(0.25f, &BugSmasherSandal::resetPlayerPos);
}

void BugSmasherSandal::contactBegan(Collider& other) {
    auto bug = other.get<BugSmasherInsect>();
    if (bug && get<Collider>()->isOn() && !BugSmasherParty::instance->isWon) bug->squash();
}

void BugSmasherSandal::resetPlayerPos() {
    get<Collider>()->setOn(false);
    move(this, firstSandalPlace, 0.15f);
}

void MeadowHalf::pressed() {
    if (BugSmasherParty::instance->isTapOn) sandal->hit(touchingFinger().position());
}

void AiSensorBugSmasher::contactBegan(Collider& other) {
    auto& game = *BugSmasherParty::instance;
    if (!other.get<BugSmasherInsect>() || !game.isTapOn || std::exchange(game.isBugHitByAi, true)) return;
    aiSandal->hit(other.object().position());
    game.after(0.1f, [&game] { game.isBugHitByAi = false; });
}

// ---- The slippers

void BugSmasherParty::started() {
    PartyManager::started();
    for (int side : {0, 1}) {
        leftArrow.at(side)->onTap.add(this, [this, side] { shoeSelectionLeftClick(side); });
        rightArrow.at(side)->onTap.add(this, [this, side] { shoeSelectionRightClick(side); });
    }
}

void BugSmasherParty::shoeSelectionLeftClick(int sideIndex) {
    SoundManager::instance->playButtonSound(0);
    chooseSlipper(sideIndex, slipperIndex[sideIndex] - 1);
}

void BugSmasherParty::shoeSelectionRightClick(int sideIndex) {
    SoundManager::instance->playButtonSound(0);
    chooseSlipper(sideIndex, slipperIndex[sideIndex] + 1);
}

void BugSmasherParty::playersChosen() {
    tutorial->child(1)->show();  // the child chooses for the computer, too, but only the slipper
    tutorial->child(1)->child("Hand")->setShown(!isAIOn);
    for (int side : {0, 1}) chooseSlipper(side, 0);
    playerArea.at(1)->setOn(!isAIOn);
    for (auto& spot : aiHitPlaces) spot->setShown(isAIOn);
}

void BugSmasherParty::chooseSlipper(int side, int index) {
    slipperIndex[side] = std::clamp(index, 0, slippers() - 1);
    leftArrow.at(side)->setOn(slipperIndex[side] > 0);
    rightArrow.at(side)->setOn(slipperIndex[side] < slippers() - 1);
    slipperImage.at(side)->picture = slipperPictures.at(side * slippers() + slipperIndex[side]);
}

void BugSmasherParty::getReady() {
    for (int side : {0, 1}) {
        sandals.at(side)->picture = slipperImage.at(side)->picture;
        sandals.at(side)->show();
    }
}

// ---- The game

void BugSmasherParty::beginPlay() {
    referenceHolder = createObject("BugHolder");
    isTapOn = true;
    spawnBugs();
    every(1, 1, &BugSmasherParty::spawnBugs);
}

void BugSmasherParty::spawnBugs() {
    for (int side : {0, 1}) spawnBug(side);
}

/// The fewer bugs, the more there is to eat.
void BugSmasherParty::lay(int side) {
    auto& dishes = picnic.at(side)->children();
    float share = sideProgress.at(side) / static_cast<float>(goal());
    size_t laid = std::min(static_cast<size_t>(share * static_cast<float>(dishes.size() + 1)), dishes.size());
    for (size_t i = 0; i < laid; i++) {
        if (dishes[i]->isShown()) continue;
        dishes[i]->show();
        dishes[i]->setLocalScale(0.2f);
        scaleTo(Ref<Object>(dishes[i]), 1, 0.4f).ease(Ease::backOut);
    }
}

/// Out of the hedge, into it, or across from the upper to the lower edge or back.
void BugSmasherParty::spawnBug(int side) {
    float outwards = side == 0 ? -1 : 1, hedge = 0.2f, width = partyField(side).size().x, edge = width + 1;
    Vec2 start, target;
    int way = randomInt(0, 4);
    if (way < 2) {
        start = {outwards * (way == 0 ? edge : hedge), randomFloat(-3, 2.8f)};
        target = {outwards * (way == 0 ? hedge : edge), randomFloat(-2.5f, 2.5f)};
    } else {
        float upwards = way == 2 ? 1 : -1;
        start = {outwards * randomFloat(1.4f, width - 1.1f), upwards * -6};
        target = {outwards * randomFloat(2.4f, width - 2.2f), upwards * 6};
    }
    auto bug = copyAt(randomOf(bugs), start, referenceHolder)->get<BugSmasherInsect>();
    shiftOrder(bug, orderCounter);
    orderCounter = orderCounter % 99 + 1;
    bug->bugId = side;
    bug->crawlTo(target);
}

std::vector<Ref<Object>> BugSmasherParty::toTouch() const {
    constexpr float wellInside = 1.3f;
    std::vector<Ref<Object>> bugs;
    for (auto& bug : findAll<BugSmasherInsect>())
        if (bug->bugId == 0 && partyField(0).holds(bug->position() * wellInside)) bugs.push_back(bug);
    return bugs;
}

void BugSmasherParty::endPlay() {
    stopCalls(&BugSmasherParty::spawnBugs);
    isTapOn = false;
    for (auto& bug : referenceHolder->allBelow<BugSmasherInsect>()) copyAt(objectTemplate("core/effects/puff"), bug->position());
    referenceHolder->destroy();
}

}  // namespace bug_smasher
