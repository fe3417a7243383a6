#include "games/kitchen/washing_machine/washing_machine.h"

#include "core/character/wardrobe.h"
#include "core/drag/joins_in.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/palette.h"

namespace washing_machine {

namespace {
auto& laundry() { return *WashingMachineGame::instance; }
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
    if (!isSoap) centre(*cloth);
    letTakeAgain();
    for (auto& part : object().allBelow<Visual>(true)) part->order = part->name() == "Front" ? inFront + 1 : inFront;
    setCollider(false);
    object().setLocalTurn(0);
    setPosition(homePlace);
    auto arrive = [this] { setCollider(true); };
    if (isDry) {
        object().setLocalScale(0);
        scaleTo(this, 1, 0.5f)
            .ease(Ease::backOut)
            .after(delay)
            .onStart([this] { play(arrivalSound, {.overlaps = true}); })
            .then(arrive);
    } else {
        object().setLocalScale(1);
        setPosition({homePlace.x, upperEdge});
        move(this, homePlace, 0.5f).ease(Ease::backOut).after(delay).then([this, arrive] {
            play(arrivalSound, {.overlaps = true});
            arrive();
        });
    }
}

bool LaundryItem::isWaiting() const { return object().isShown() && get<Collider>()->isOn(); }

void LaundryItem::released() {
    if (isLetGo())
        if (auto target = firstUnder<WashingMachine>([&](auto& one) { return one.ownItem == this; }, {1.2f, 1.2f})) {
            accept();
            target->dropComplete();
            run(goInto(target));
        }
    Drag::released();
}

/// Into the mouth of a machine, or from above into a basket.
Routine LaundryItem::goInto(Ref<WashingMachine> target) {
    Vec2 in = target->mouth->position();
    if (isDry) {
        co_await move(this, in + Vec2{0, 1.6f}, 0.3f);
        for (auto& part : object().allBelow<Visual>()) part->order = inBasket;
        scaleTo(this, 0.57f, 0.3f);
        co_await move(this, in, 0.3f);
    } else {
        target->act("chew");
        co_await move(this, in, 0.25f);
        for (auto& part : object().allBelow<Visual>()) part->order = inMouth;
        co_await scaleTo(this, 0, 0.25f);
    }
    target->swallow(*this);
    hide();
    laundry().matched();
}

// ---- Machines and baskets

void WashingMachine::enabled() {
    Drop::enabled();
    Vec2 size = object().localScale();
    object().setLocalScale(0);
    scaleTo(this, size, 0.5f).ease(Ease::backOut).after(delay);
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
    if (thing.isSoap) return;
    if (!thing.isDry) {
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
    sprite->order = thing.isDry ? inBasket : inMouth - 2;
    piece->setLocalScale(thing.isDry ? 1 : whole);
    centre(*sprite);
}

void WashingMachine::pressed() {
    if (!animator) return;
    auto& game = laundry();
    if (!canTap) {
        play(AudioClip("washer-gurgle"));
        if (animator->state() == "default" || animator->state() == "tickled") animator->playAnew("tickled");
        return;
    }
    constexpr float washing = 6;
    canTap = false;
    playClick();
    if (game.phase == WashingMachineGame::closing) {
        openDoor->hide();
        act("shut");
        play(AudioClip("washer-door"));
        if (game.tapped(WashingMachineGame::starting)) game.askForTaps();
    } else if (game.phase == WashingMachineGame::starting) {
        act("wash");
        play(washingSound, {.loops = true});
        bubbling = every(0.3f, 0.55f, &WashingMachine::bubble);
        running = after(washing, &WashingMachine::endWashing);
        if (game.tapped(WashingMachineGame::opening)) game.after(washing, &WashingMachineGame::askForTaps);
    } else {
        endWashing();
        openDoor->show();
        act("open");
        play(AudioClip("washer-door"));
        if (game.tapped(WashingMachineGame::emptying)) game.opened();
    }
}

void WashingMachine::bubble() {
    auto soap = copyAt(objectTemplate("core/effects/soap_bubble"), position() + Vec2{randomFloat(-1.3f, 1.3f), 4});
    moveToLayer(soap, Layer("Objects"));  // behind the baskets
}

void WashingMachine::endWashing() {
    running.stop();
    bubbling.stop();
    if (animator->state() == "wash") act("washed");
    for (auto& other : laundry().machines)
        if (other != this && other->running.isWaiting()) return;
    hush(washingSound);
}

// ---- The game

void WashingMachineGame::started() {
    beginGame();
    for (int i : draw(static_cast<int>(colours.size()), machineCount)) machineColours.push_back(colours[i]);
    for (size_t i = 0; i < machineColours.size(); i++) machines.at(i)->paint(machineColours[i]);
    basketRow->hide();
    bringGarments();
}

/// The same garment for all machines, in another order of colours.
void WashingMachineGame::bringGarments() {
    int which = randomInt(0, static_cast<int>(garments.size()));
    washed.push_back(garments[which]);
    garments.erase(garments.begin() + which);
    auto places = draw(machineCount, machineCount);
    for (size_t i = 0; i < places.size(); i++) {
        wetClothes.at(i)->cloth->picture = washed.back();
        wetClothes[i]->bring(machineColours[places[i]]);
        machines.at(places[i])->ownItem = wetClothes[i];
    }
}

void WashingMachineGame::matched() {
    if (countDrop(machineCount)) after(0.1f, &WashingMachineGame::goOn);
}

void WashingMachineGame::goOn() {
    int done = ++stagesDone - rounds;
    if (done < 0) return bringGarments();
    if (done == 0) {
        for (size_t i = 0; i < machineColours.size(); i++) {
            spoons.at(i)->bring(machineColours[i]);
            machines[i]->ownItem = spoons[i];
        }
    } else if (done == 1) {
        askForTaps();
    } else if (done == 2) {
        bringDryClothes();
    } else {
        for (auto& machine : machines) machine->act("tickled");
        wearWashed();
        gameOver();
    }
}

/// Whom all of it belongs to comes in clean clothes.
void WashingMachineGame::wearWashed() {
    auto wear = [this](const char* part, const char* layer, size_t which) {
        clothes->child(part)->get<DressedPart>()->wear(
            {.picture = {}, .layer = layer, .colour = machineColours[which], .motif = {}});
    };
    if (machineColours.back() == colour("royal")) std::swap(machineColours.front(), machineColours.back());  // his mane is blue
    wear("Shirt", "shirt", 0);
    wear("Trousers", "trousers", 1);
    cap->colour = machineColours.back();
    cap->object().show();
    JoinsIn::call();
}

void WashingMachineGame::askForTaps() {
    tapCount = 0;
    for (auto& machine : machines) {
        machine->canTap = true;
        if (machine->animator->state() != "wash") machine->act("asking");
    }
    help->hurry();
}

bool WashingMachineGame::tapped(Phase next) {
    if (++tapCount < machineCount) return false;
    phase = next;
    return true;
}

void WashingMachineGame::opened() {
    basketRow->show();
    after(0.6f, &WashingMachineGame::bringDryClothes);
    help->hurry();
}

/// Three of the washed garments come out of the machines, each for the basket with its shadow. The second time the machines are
/// empty.
void WashingMachineGame::bringDryClothes() {
    bool isLastSet = static_cast<int>(washed.size()) == machineCount;
    auto places = draw(machineCount, machineCount);
    for (size_t i = 0; i < places.size(); i++) {
        int which = randomInt(0, static_cast<int>(washed.size()));
        auto basket = baskets.at(places[i]);
        dryClothes.at(i)->cloth->picture = basket->body->picture = washed[which];
        centre(*basket->body);
        basket->paint(colour("deep"));
        basket->ownItem = dryClothes[i];
        washed.erase(washed.begin() + which);
        dryClothes[i]->bring(machineColours[i]);
        auto& pile = machines[i]->tumble->children();
        for (size_t piece = 0; piece + (isLastSet ? 0 : 1) < pile.size(); piece++) pile[piece]->destroy();
    }
}

HelpingHand::Move WashingMachineGame::nextMove() {
    for (auto* pieces : {&wetClothes, &spoons, &dryClothes})
        for (auto& piece : *pieces)
            if (piece->isWaiting())
                for (auto* targets : {&machines, &baskets})
                    for (auto& target : *targets)
                        if (target->ownItem == piece) return {piece, target->mouth};
    for (auto& machine : machines)
        if (machine->canTap) return {machine};
    return {};
}

std::string WashingMachineGame::mistakeInScene() const {
    if (static_cast<int>(colours.size()) < machineCount) return "each machine needs a colour";
    if (static_cast<int>(garments.size()) < rounds) return "each round needs a garment";
    return "";
}

}  // namespace washing_machine
