#include "games/kitchen/washing_machine/washing_machine.h"

#include "core/character/wardrobe.h"
#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/palette.h"

namespace washing_machine {

namespace {
auto& laundry() { return *WashingMachineGame::instance; }
constexpr float quarter = 0.25f;
constexpr int inFront = 80, inMouth = 8, inBasket = 20;  // places in the draw list

/// A cap is drawn standing on its edge, all else around its middle.
void centre(const Sprite& garment) {
    garment.object().setLocalPosition(garment.picture.box().middle() * -garment.object().localScale());
}
}  // namespace

// ---- Laundry

void LaundryItem::bring(const Colour& colour) {
    constexpr float upperEdge = 6.4f;
    show();
    this->colour = colour;
    cloth->colour = colour;
    if (!isWashingPowder) centre(*cloth);
    isDropped = false;
    for (auto& part : object().allBelow<Visual>(true)) part->order = part->name() == "Front" ? inFront + 1 : inFront;
    setCollider(false);
    object().setLocalTurn(0);
    setPosition(homePlace);
    float delay = quarter * static_cast<float>(animationDelay);
    auto arrive = [this] { setCollider(true); };
    if (animationType == AnimationType::Scale) {
        object().setLocalScale(0);
        scaleTo(this, 1, 0.5f).ease(Ease::backOut).after(delay).onStart([this] { play(inAir, {.overlaps = true}); }).then(arrive);
    } else {
        object().setLocalScale(1);
        setPosition({homePlace.x, upperEdge});
        move(this, homePlace, 0.5f).ease(Ease::backOut).after(delay).then([this, arrive] {
            play(inAir, {.overlaps = true});
            arrive();
        });
    }
}

bool LaundryItem::isWaiting() const { return object().isShown() && get<Collider>()->isOn(); }

void LaundryItem::released() {
    if (isLetGo())
        if (auto target = firstUnder<WashingMachine>([&](auto& one) { return one.ownItem == this; }, {1.2f, 1.2f})) {
            accept();
            run(goInto(target));
        }
    Drag::released();
}

/// Into the mouth of a machine, or from above into a basket.
Routine LaundryItem::goInto(Ref<Drop> target) {
    auto machine = target->get<WashingMachine>();
    Vec2 in = machine->mouth->position();
    if (isDryCloth) {
        co_await move(this, in + Vec2{0, 1.6f}, 0.3f);
        for (auto& part : object().allBelow<Visual>()) part->order = inBasket;
        scaleTo(this, 0.57f, 0.3f);
        co_await move(this, in, 0.3f);
    } else {
        machine->act("chew");
        co_await move(this, in, 0.25f);
        for (auto& part : object().allBelow<Visual>()) part->order = inMouth;
        co_await scaleTo(this, 0, 0.25f);
    }
    machine->swallow(*this);
    hide();
    laundry().matched();
}

// ---- Machines and baskets

void WashingMachine::enabled() {
    Drop::enabled();
    Vec2 size = object().localScale();
    object().setLocalScale(0);
    scaleTo(this, size, 0.5f).ease(Ease::backOut).after(quarter * static_cast<float>(animationDelay));
}

void WashingMachine::paint(const Colour& colour) {
    this->colour = colour;
    body->colour = colour;
    if (cloth) cloth->colour = colour.faded(0.4f);
}

/// What it has eaten last can be seen whole behind the glass, with two more in the shade behind it, or looks out of the basket.
void WashingMachine::swallow(const LaundryItem& thing) {
    constexpr size_t most = 3;
    constexpr float whole = 1.02f;  // fits behind the glass
    const Colour shade{0.62f, 0.6f, 0.72f};
    if (thing.isWashingPowder) return;
    if (!thing.isDryCloth) {
        if (tumble->children().size() == most) tumble->child(0)->destroy();
        for (Object* former : tumble->children()) {
            former->get<Sprite>()->colour = colour * shade;
            former->setLocalPosition(former->localPosition() + turned({0.42f, 0}, 120 * static_cast<float>(eaten) - 90));
        }
        eaten++;
    }
    auto piece = createObject("Piece", tumble);
    auto sprite = piece->add<Sprite>(), like = thing.cloth;
    sprite->picture = like->picture;
    sprite->colour = like->colour;
    sprite->layer = body->layer;
    sprite->order = thing.isDryCloth ? inBasket : inMouth - 2;
    piece->setLocalScale(thing.isDryCloth ? 1 : whole);
    centre(*sprite);
}

void WashingMachine::pressed() {
    if (GameManager::instance->worldLock || !animator) return;
    auto& game = laundry();
    if (!canTap) {
        play(AudioClip("washer-gurgle"));
        if (animator->state() == "default") act("tickled");
        return;
    }
    constexpr float washing = 6;
    canTap = false;
    SoundManager::instance->playButtonSound(0);
    if (!game.isClosedForPlayWashingMachine) {
        openObject->hide();
        act("shut");
        play(AudioClip("washer-door"));
        if (!game.tapped()) return;
        game.isClosedForPlayWashingMachine = true;
        game.enableCanTapOfMachine();
    } else if (!game.isPlayingMachine) {
        act("washing_machine");
        play(audioSource, {.loops = true});
        bubbling = every(0.3f, 0.55f, &WashingMachine::bubble);
        running = after(washing, &WashingMachine::stopWashingMachine);
        if (!game.tapped()) return;
        game.isPlayingMachine = true;
        after(washing, [&game] { game.enableCanTapOfMachine(); });
    } else if (!game.isOpenAfterWashing) {
        stopWashingMachine();
        openObject->show();
        act("open");
        play(AudioClip("washer-door"));
        if (!game.tapped()) return;
        game.isOpenAfterWashing = true;
        game.opened();
    }
}

void WashingMachine::bubble() {
    auto soap = copyAt(objectTemplate("core/effects/soap_bubble"), position() + Vec2{randomFloat(-1.3f, 1.3f), 4});
    moveToLayer(soap, Layer("Objects"));  // behind the baskets
}

void WashingMachine::stopWashingMachine() {
    running.stop();
    bubbling.stop();
    if (animator->state() == "washing_machine") act("washed");
    for (auto& other : laundry().washingMachines)
        if (other != this && other->running.isWaiting()) return;
    hush(audioSource);
}

// ---- The game

void WashingMachineGame::started() {
    beginGame();
    for (int i : draw(static_cast<int>(allColour.size()), machineCount)) selectedColour.push_back(allColour[i]);
    for (size_t i = 0; i < selectedColour.size(); i++) washingMachines.at(i)->paint(selectedColour[i]);
    tubParent->hide();
    newItemSelect();
}

/// The same garment for all machines, in another order of colours.
void WashingMachineGame::newItemSelect() {
    int which = randomInt(0, static_cast<int>(matchingItems.size()));
    washedItems.push_back(matchingItems[which]);
    matchingItems.erase(matchingItems.begin() + which);
    auto places = draw(machineCount, machineCount);
    for (size_t i = 0; i < places.size(); i++) {
        items.at(i)->cloth->picture = washedItems.back();
        items[i]->bring(selectedColour[places[i]]);
        washingMachines.at(places[i])->ownItem = items[i];
    }
}

void WashingMachineGame::matched() {
    if (countDrop(machineCount)) after(0.1f, &WashingMachineGame::allMatchedOfEveryRound);
}

void WashingMachineGame::allMatchedOfEveryRound() {
    int done = ++matchingItemCount - playableItemCount;
    if (done < 0) return newItemSelect();
    if (done == 0) {
        for (size_t i = 0; i < selectedColour.size(); i++) {
            detergentSpoons.at(i)->bring(selectedColour[i]);
            washingMachines[i]->ownItem = detergentSpoons[i];
        }
    } else if (done == 1) {
        enableCanTapOfMachine();
    } else if (done == 2) {
        enableRandomDryCloth();
    } else {
        for (auto& machine : washingMachines) machine->act("tickled");
        wearWashed();
        closeCircle(2.8f, 2);
    }
}

/// Whom all of it belongs to comes in clean clothes.
void WashingMachineGame::wearWashed() {
    auto wear = [this](const char* part, const char* layer, size_t which) {
        clothes->child(part)->get<DressedPart>()->wear(
            {.picture = {}, .layer = layer, .colour = selectedColour[which], .motif = {}});
    };
    constexpr int most = 2;
    int other = selectedColour[most] == colour("sea") ? 0 : most;  // his mane is blue
    std::swap(selectedColour[other], selectedColour[most]);
    wear("Shirt", "shirt", 0);
    wear("Trousers", "trousers", 1);
    cap->colour = selectedColour[most];
    cap->object().show();
    JoinsIn::call();
}

void WashingMachineGame::enableCanTapOfMachine() {
    tapCount = 0;
    for (auto& machine : washingMachines) {
        machine->canTap = true;
        if (machine->animator->state() != "washing_machine") machine->act("asking");
    }
    help->hurry();
}

bool WashingMachineGame::tapped() { return ++tapCount == machineCount; }

void WashingMachineGame::opened() {
    tubParent->show();
    after(0.6f, &WashingMachineGame::enableRandomDryCloth);
}

/// Three of the washed garments come out of the machines, each for the basket with its shadow. The second time the machines are
/// empty.
void WashingMachineGame::enableRandomDryCloth() {
    bool isLastSet = static_cast<int>(washedItems.size()) == machineCount;
    auto places = draw(machineCount, machineCount);
    for (size_t i = 0; i < places.size(); i++) {
        int which = randomInt(0, static_cast<int>(washedItems.size()));
        auto basket = tub.at(places[i]);
        dryCloth.at(i)->cloth->picture = basket->body->picture = washedItems[which];
        centre(*basket->body);
        basket->paint(colour("deep"));
        basket->ownItem = dryCloth[i];
        washedItems.erase(washedItems.begin() + which);
        dryCloth[i]->bring(selectedColour[i]);
        auto& pile = washingMachines[i]->tumble->children();
        for (size_t piece = 0; piece + (isLastSet ? 0 : 1) < pile.size(); piece++) pile[piece]->destroy();
    }
}

HelpingHand::Move WashingMachineGame::nextMove() {
    for (auto* pieces : {&items, &detergentSpoons, &dryCloth})
        for (auto& piece : *pieces)
            if (piece->isWaiting())
                for (auto* targets : {&washingMachines, &tub})
                    for (auto& target : *targets)
                        if (target->ownItem == piece) return {piece, target->mouth};
    for (auto& machine : washingMachines)
        if (machine->canTap) return {machine};
    return {};
}

std::string WashingMachineGame::mistakeInScene() const {
    if (static_cast<int>(allColour.size()) < machineCount) return "each machine needs a colour";
    if (static_cast<int>(matchingItems.size()) < playableItemCount) return "each round needs a garment";
    return "";
}

}  // namespace washing_machine
