/*
 * Sends one bug a second over each half and lets the sandals come down on them. A touch calls the
 * sandal of its half, and against the computer a watched spot does so when a bug crawls into it.
 * The sandal's collider is on only for the moment of the hit, and its contact with a bug squashes
 * it, which adds a point and then sets out dishes by the new score. Side 0 is the left and side 1
 * the right throughout, also as the index into the lists.
 */
#include "games/arcade/party/bug_smasher/bug_smasher.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace bug_smasher {

// ---- Bugs

void Bug::crawlTo(Vec2 target) {
    object().setTurn((target - position()).angle());
    // The crawl takes 10 to 20 seconds whatever the distance, so the bugs differ in pace. One that
    // arrives just goes and gives no point.
    move(this, target, randomFloat(10, 20)).ease(Ease::linear).then([this] { destroy(); });
}

void Bug::squash() {
    auto flat = copyAt(deadBug, position());
    flat->setTurn(object().turn());
    auto& game = *BugSmasherParty::instance;
    play(randomOf(game.smashSounds), {.overlaps = true});
    destroy();
    // The point comes first, because lay reads the score to see how many dishes belong there.
    game.addPoint(side);
    game.lay(side);
}

// ---- Sandals

void Sandal::created() { get<Collider>()->setOn(false); }

void Sandal::hit(Vec2 place) {
    // A new hit can come within the 0.25 seconds of the last one, or on the way home. Without
    // these two stops the old return would pull the sandal away from its new place.
    stopCalls(&Sandal::goBack);
    motion::stopAll(this);
    setPosition(place);
    object().setLocalScale(1.3f);
    scaleTo(this, 1, 0.1f);
    get<Collider>()->setOn(true);
    play(slapSound, {.overlaps = true});
    after(0.25f, &Sandal::goBack);
}

void Sandal::contactBegan(Collider& other) {
    auto bug = other.get<Bug>();
    // Near the hedge a sandal can lie over bugs of the other half as well, so the sides are
    // compared.
    if (bug && bug->side == side && get<Collider>()->isOn() && !BugSmasherParty::instance->isWon) bug->squash();
}

void Sandal::goBack() {
    // Off before the way back, so that the sandal strikes nothing as it flies home.
    get<Collider>()->setOn(false);
    moveLocal(this, {}, 0.15f);
}

void MeadowHalf::pressed() {
    if (BugSmasherParty::instance->isPlaying()) sandal->hit(touchingFinger().position());
}

void WatchedSpot::contactBegan(Collider& other) {
    auto& game = *BugSmasherParty::instance;
    // The exchange has to stand last. It marks the computer as resting, and only the call below
    // ends that rest; if it came first, a contact with something else would leave the computer
    // resting for good.
    if (!other.get<Bug>() || !game.isPlaying() || std::exchange(game.isComputerResting, true)) return;
    sandal->hit(other.object().position());
    game.after(0.1f, [&game] { game.isComputerResting = false; });
}

// ---- The slippers

void BugSmasherParty::started() {
    PartyManager::started();
    for (int side : {0, 1}) {
        formerButtons.at(side)->onTap.add(this, [this, side] { chooseSlipper(side, slippers[side] - 1); });
        laterButtons.at(side)->onTap.add(this, [this, side] { chooseSlipper(side, slippers[side] + 1); });
    }
}

void BugSmasherParty::playersChosen() {
    tutorial->child(1)->show();  // the child chooses for the computer, too, but only the slipper
    tutorial->child(1)->child("Hand")->setShown(!isAgainstComputer);
    for (int side : {0, 1}) chooseSlipper(side, 0);
    // Without its collider the right half feels no finger, so the child cannot use the computer's
    // sandal.
    areas.at(1)->setOn(!isAgainstComputer);
    for (auto& spot : watchedSpots) spot->setShown(isAgainstComputer);
}

void BugSmasherParty::chooseSlipper(int side, int number) {
    slippers[side] = std::clamp(number, 0, slipperKinds() - 1);
    formerButtons.at(side)->setOn(slippers[side] > 0);
    laterButtons.at(side)->setOn(slippers[side] < slipperKinds() - 1);
    // With ten pictures there are five kinds, and slipper 2 of the right side is picture 1 * 5 + 2
    // = 7.
    chosenSlippers.at(side)->picture = slipperPictures.at(side * slipperKinds() + slippers[side]);
}

void BugSmasherParty::getReady() {
    for (int side : {0, 1}) {
        sandals.at(side)->picture = chosenSlippers.at(side)->picture;
        sandals.at(side)->show();
    }
}

// ---- The game

void BugSmasherParty::beginPlay() {
    allBugs = createObject("BugHolder");
    sendBugs();
    every(1, 1, &BugSmasherParty::sendBugs);
}

void BugSmasherParty::sendBugs() {
    for (int side : {0, 1}) sendBug(side);
}

/// The fewer bugs, the more there is to eat.
void BugSmasherParty::lay(int side) {
    auto& dishes = picnic.at(side)->children();
    float share = points.at(side) / static_cast<float>(goal());
    // One more than the dishes is counted, so that the last one is out before the win. With four
    // dishes, 12 of 25 points give 2.4, so two are laid, and 21 give 4.2, so all four. At 25 it
    // would be five, hence the limit.
    size_t laid = std::min(static_cast<size_t>(share * static_cast<float>(dishes.size() + 1)), dishes.size());
    for (size_t i = 0; i < laid; i++) {
        if (dishes[i]->isShown()) continue;
        dishes[i]->show();
        dishes[i]->setLocalScale(0.2f);
        scaleTo(Ref<Object>(dishes[i]), 1, 0.4f).ease(Ease::backOut);
    }
}

/// Out of the hedge, into it, or across from the upper to the lower edge or back; never below the back button, which a finger
/// that hunts them would hit.
void BugSmasherParty::sendBug(int side) {
    float outwards = side == 0 ? -1 : 1, hedge = 0.2f, width = partyField(side).size().x, edge = width + 1;
    // Both upright ways keep their upper end within this, 2.8 short of the outer edge, and the
    // sideways ones stay no higher than 2.5.
    float besideButton = width - 2.8f;
    Vec2 start, target;
    int way = randomInt(0, 4);
    if (way < 2) {
        start = {outwards * (way == 0 ? edge : hedge), randomFloat(-3, 2)};
        target = {outwards * (way == 0 ? hedge : edge), randomFloat(-2.5f, 2.5f)};
    } else if (way == 2) {
        start = {outwards * randomFloat(1.4f, width - 1.1f), -6};
        target = {outwards * randomFloat(2.4f, besideButton), 6};
    } else {
        start = {outwards * randomFloat(1.4f, besideButton), 6};
        target = {outwards * randomFloat(2.4f, width - 2.2f), -6};
    }
    auto bug = copyAt(randomOf(bugs), start, allBugs)->get<Bug>();
    shiftOrder(bug, orderCounter);
    // Runs from 1 to 99 and then starts again at 1, so bugs sent one after another differ in order
    // and the shift stays bounded.
    orderCounter = orderCounter % 99 + 1;
    bug->side = side;
    bug->crawlTo(target);
}

std::vector<Ref<Object>> BugSmasherParty::toTouch(int side) const {
    // Leaves out bugs within 1.2 of the field's border, such as those that are still coming in.
    Rect wellInside = partyField(side).shrunk(1.2f);
    std::vector<Ref<Object>> bugs;
    for (auto& bug : findAll<Bug>())
        if (bug->side == side && wellInside.holds(bug->position())) bugs.push_back(bug);
    return bugs;
}

void BugSmasherParty::endPlay() {
    // The sending stops before the holder goes, as each new bug is placed below it.
    stopCalls(&BugSmasherParty::sendBugs);
    for (auto& bug : allBugs->allBelow<Bug>()) copyAt(objectTemplate("core/effects/puff"), bug->position());
    allBugs->destroy();
}

}  // namespace bug_smasher
