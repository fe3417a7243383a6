/*
 * Moves the hens, lays and hatches their eggs and keeps the score. A touch on a hen, a touch on
 * its yard and the computer's loop all take one path: a target is clamped to the yard, the hen
 * lays an egg where it stood, the game adds a point, and the hen jumps. The eggs then hatch and
 * leave by themselves, with no effect on the score.
 */
#include "games/arcade/party/happy_chicken/happy_chicken.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/touch.h"

namespace happy_chicken {

namespace {

/// What stands further down lies in front.
void placeByDepth(Ref<Object> thing) { thing->setDepth(thing->position().y); }

/// The nearest place in that side's yard where the back button covers no hen.
Vec2 inYard(Vec2 place, int side) {
    Rect field = partyField(side);
    constexpr float hen = 1.2f;  // half as wide
    // A field from x -8 to 0 keeps the hen between -6.8 and -1.2. The field must be at least 2.4
    // wide, since std::clamp needs its bounds in order.
    return {std::clamp(place.x, field.min.x + hen, field.max.x - hen), std::clamp(place.y, -3.2f, 0.3f)};
}

}  // namespace

// ---- Eggs

Routine Egg::hatch() {
    Ref<HappyChickenParty> game = HappyChickenParty::instance;
    co_await seconds(1);
    smoke->show();
    play(game->crackSound);
    get<Sprite>()->setOn(false);
    co_await seconds(0.5f);
    chick->show();
    play(game->chickSound, {.delay = 0.2f});
    float outwards = side == 0 ? -1 : 1;
    chick->setLocalScale(chick->localScale() * Vec2{outwards, 1});
    Rect field = partyField(side);
    constexpr float front = -3.7f;  // where no hen stands
    Vec2 line{position().x, front}, away{side == 0 ? field.min.x - 1 : field.max.x + 1, front};
    co_await seconds(0.5f);
    object().setDepth(front);
    co_await jump(this, line, 1, 1, 0.5f);
    constexpr float pace = 2;
    float way = distance(line, away);
    // One hop for each started unit of the way: 4.3 units take 5 hops and 2.15 seconds.
    co_await jump(this, away, 0.5f, static_cast<int>(std::ceil(way)), way / pace).ease(Ease::linear);
    destroy();
}

// ---- Hens

void Hen::started() {
    place = position();
    // The yard's edges move with the screen shape. The stored place is changed along with the
    // position, or the next egg would be laid at the old spot.
    onNewShape.listen(this, [this] { setPosition(place = inYard(position(), side)); });
}

void Hen::pressed() {
    auto& game = *HappyChickenParty::instance;
    if (!game.isOpen || game.isComputer(side)) return;
    play(game.henSound);
    goTo(place + Vec2{randomFloat(0.8f, 1.6f) * (randomInt(0, 2) ? 1.f : -1.f), randomFloat(-1, 1)});
}

void Hen::goTo(Vec2 target) { run(hop(inYard(target, side))); }

Routine Hen::hop(Vec2 target) {
    get<Animator>()->playAnew("pop_out_egg");
    co_await seconds(0.3f);
    HappyChickenParty::instance->lay(place, side);
    // Set before the jump starts, so that another hop begun meanwhile lays its egg at the landing
    // place and not in mid-air.
    place = target;
    motion::stopAll(this);
    jump(this, target, 0.8f, 1, 0.2f).ease(Ease::linear);
    co_await seconds(0.2f);
    placeByDepth(this);
    isTouched = false;
}

void HenYard::pressed() {
    auto& game = *HappyChickenParty::instance;
    if (!game.isOpen || game.isComputer(hen->side)) return;
    // Until the hop clears this flag, further touches on the yard are dropped. A touch on the hen
    // itself does not ask for it.
    if (std::exchange(hen->isTouched, true)) return;
    play(game.henSound);
    constexpr Vec2 feet{0, -1};  // so that the finger is on the hen
    hen->goTo(touchingFinger().position() + feet);
}

Routine ComputerFarmer::playAlong() {
    co_await seconds(1);
    while (true) {
        play(HappyChickenParty::instance->henSound);
        co_await seconds(randomFloat(1.5f, 5.5f));
        Rect field = partyField(1);
        // The target may lie outside the yard: a y of -4 is brought back to -3.2 by goTo.
        hen->goTo({randomFloat(field.min.x, field.max.x), randomFloat(-4, 1)});
    }
}

// ---- The game

void HappyChickenParty::getReady() {
    for (auto& hen : hens) hen->show();
}

void HappyChickenParty::beginPlay() {
    farmer->setShown(isAgainstComputer);
    isOpen = true;
}

void HappyChickenParty::endPlay() {
    isOpen = false;
    farmer->hide();
}

void HappyChickenParty::lay(Vec2 place, int side) {
    auto laid = copyAt(eggTemplate, place);
    int kinds = static_cast<int>(eggPictures.size()) / 2;
    // With six pictures kinds is 3, so side 0 picks from index 0 on and side 1 from index 3 on.
    laid->get<Sprite>()->picture = eggPictures.at(side * kinds + randomInt(0, kinds));
    // Early enough although the egg already exists, because hatch waits before it reads the side.
    laid->get<Egg>()->side = side;
    placeByDepth(laid);
    play(laySound, {.overlaps = true});
    addPoint(side);
}

}  // namespace happy_chicken
