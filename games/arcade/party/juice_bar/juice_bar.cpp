#include "games/arcade/party/juice_bar/juice_bar.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/while.h"

namespace juice_bar {

bool SwipeArea::isDrawnAt(Vec2 place) const { return !JuiceBarParty::instance->isAgainstComputer || partyField(0).holds(place); }

void WatchedZone::contactBegan(Collider& other) {
    if (auto thing = other.get<Sliceable>()) JuiceBarParty::instance->swipeAt(thing);
}

// ---- The game

void JuiceBarParty::started() {
    PartyManager::started();
    Sliceable::onSliced.listen(this, &JuiceBarParty::sliced);
    area->setOn(false);
}

void JuiceBarParty::beginPlay() {
    area->setOn(true);
    for (auto& one : sensors) one->setShown(isAgainstComputer);
    aiPointer->setShown(isAgainstComputer);
    every(0, 1, &JuiceBarParty::throwFruits);
}

void JuiceBarParty::throwFruits() {
    for (int side : {0, 1}) {
        auto thrown = thrower->throwFruit(air(side), halves.at(side));
        thrown->side = side;
        thrown->isTouchable = !isComputer(side);
        playerFriends.at(side)->lookAt(thrown);
    }
}

/// Between the mixer and the friend, as far as there is room.
Rect JuiceBarParty::air(int side) const {
    constexpr float mixer = 1.6f, least = 4.2f;
    Rect field = partyField(side);
    float end = std::max(besideFriend(side) + 0.2f, mixer + least);
    (side == 0 ? field.min : field.max).x = side == 0 ? -end : end;
    (side == 0 ? field.max : field.min).x = side == 0 ? -mixer : mixer;
    return field;
}

void JuiceBarParty::sliced(Ref<Sliceable> thing) {
    int side = thing->side;
    bird->lookAt(thing);
    bird->get<Animator>()->play(thing->isBomb ? "scared" : "happy");
    if (thing->isBomb) {
        play(bombSound, {.overlaps = true});
        shake(halves.at(side), {0.3f, 0.14f}, 0.8f);
        losePoints(side, 2);
        pour(side, juice.at(side)->colour);
        return;
    }
    play(sliceSound, {.overlaps = true});
    addPoint(side);
    pour(side, thing->kinds[thing->kind].juice);
}

void JuiceBarParty::pour(int side, Colour colour) {
    auto& drink = juice.at(side);
    number(drink->fill, points[side] / static_cast<float>(goal()), 0.4f, [drink](float fill) { drink->fill = fill; });
    tint(drink, mix(drink->colour, colour, 0.6f), 0.4f);
    punchScale(drink->object().parent(), {0.06f, -0.06f}, 0.4f);
    fillGlasses(side);
}

/// The last one is full when the side has won. A bomb can empty one again.
void JuiceBarParty::fillGlasses(int side) {
    auto& row = glasses.at(side)->children();
    float perGlass = static_cast<float>(goal()) / static_cast<float>(row.size()), left = points[side];
    for (Ref<Object> glass : row) {
        bool isFull = (left -= perGlass) >= 0;
        auto drink = glass->child("Full");
        if (drink->isShown() == isFull) continue;
        drink->setShown(isFull);
        drink->child("Juice")->get<Sprite>()->colour = juice.at(side)->colour;
        punchScale(glass, {-0.15f, 0.25f}, 0.5f);
    }
}

/// Fruit that no bomb is near.
std::vector<Ref<Object>> JuiceBarParty::toTouch(int side) const {
    constexpr float near = 2, low = -2.5f, high = 3.5f;
    auto all = findAll<Sliceable>();
    auto isSafe = [&](Vec2 place) {
        return std::ranges::none_of(all, [&](auto& one) { return one->isBomb && distance(one->position(), place) < near; });
    };
    std::vector<Ref<Object>> fruits;
    for (auto& fruit : all)
        if (Vec2 at = fruit->position(); fruit->side == side && fruit->isWhole && at.y > low && at.y < high && isSafe(at))
            fruits.push_back(fruit);
    return fruits;
}

void JuiceBarParty::endPlay() {
    stopCalls(&JuiceBarParty::throwFruits);
    area->setOn(false);
    for (auto& one : sensors) one->hide();
    aiPointer->hide();
}

// ---- The computer

void JuiceBarParty::swipeAt(Ref<Sliceable> target) {
    if (!isWon && target->isWhole && !isAiSwiping) run(swipe(target));
}

/// The fruit flies on meanwhile, and the blade goes after it.
Routine JuiceBarParty::swipe(Ref<Sliceable> target) {
    While swiping(isAiSwiping);
    Vec2 start = aiPointer->position(), place = start;
    auto trail = copyAt(aiTrail, start);
    for (int frames = 12; frames > 0 && target; frames--) {
        place += (target->position() - place) / static_cast<float>(frames);
        aiPointer->setPosition(place);
        trail->setPosition(place);
        co_await nextFrame();
    }
    destroyTrail(trail);
    if (target && !isWon) target->beCut(place - start);
}

}  // namespace juice_bar
