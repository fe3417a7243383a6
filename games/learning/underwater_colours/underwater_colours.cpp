#include "games/learning/underwater_colours/underwater_colours.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace underwater_colours {

namespace {

constexpr float shoalPlaces[] = {-23.5f, -47.5f, -71.5f};  ///< where the scenery lies at each of them
constexpr float farShare = 0.3f;                           ///< how much of its way distant rocks go
constexpr float friendsPlace = -4.35f;
constexpr int inFrontOfGlass = 500;

Ref<Fish> fishFor(const std::vector<Ref<Fish>>& fishes, const Ref<Character>& character) {
    return *std::ranges::find(fishes, character->get<DivingBoat>()->colour, [](auto& fish) { return fish->colour; });
}

/// Where the submarine is just out of view, on the left.
float outside() {
    constexpr float halfSubmarine = 3.6f;
    return mainCamera()->view().min.x - halfSubmarine;
}

}  // namespace

// ---- Fish

Ref<Object> Fish::ownPlace() const {
    for (auto& boat : findAll<DivingBoat>(true))  // a shoal is dealt before they come
        if (boat->colour == colour) return boat;
    return nullptr;
}

void Fish::released() {
    if (isLetGo())
        if (auto boat = firstUnder<DivingBoat>(); boat && boat->colour == colour) goOnBoard(boat);
    Drag::released();
}

/// In through the hatch, then down under the glass.
void Fish::goOnBoard(Ref<DivingBoat> boat) {
    accept();
    play(colourWord, {.overlaps = true, .delay = 0.2f});
    object().setParent(boat->object().child(0));  // which the movements turn about
    shiftOrder(this, inFrontOfGlass);
    Vec2 place = boat->nextPlace();
    scaleTo(this, 0.45f, 0.5f);
    moveLocal(this, place + Vec2{0, 2}, 0.5f).then([this, place] {
        shiftOrder(this, -inFrontOfGlass);
        moveLocal(this, place, 0.25f);
    });
    boat->dropComplete();
    UnderwaterColoursGame::instance->fishTaken();
}

// ---- The journey

void UnderwaterColoursGame::started() { run(arrive()); }

Routine UnderwaterColoursGame::arrive() {
    beginGame();
    shuffle(colours);
    paint(character1, colours.at(0));
    paint(character2, colours.at(1));
    fillShoal();
    auto bubbles = run(letBubblesRise());
    co_await passBy();
    character1->show();
    character2->show();
    run(travel());
    play(bubbleSound, {.loops = true, .overlaps = true});
    move(character1, {friendsPlace, character1->position().y}, 1.6f);
    co_await move(character2, {friendsPlace, character2->position().y}, 2);
    sayColour(character1);
    co_await seconds(0.9f);
    sayColour(character2);
    hush(bubbleSound);
    bubbles.stop();
}

/// The submarine brings them.
Routine UnderwaterColoursGame::passBy() {
    play(submarineSound, {.loops = true, .overlaps = true});
    co_await move(submarine, {outside(), 3}, 2.6f).ease(Ease::linear);
    hush(submarineSound);
}

/// As long as there are no fish, the child has something to burst.
Routine UnderwaterColoursGame::letBubblesRise() {
    while (true) {
        copyAt(objectTemplate("core/effects/soap_bubble"), {randomFloat(-5.5f, 5.5f), -3.5f});
        co_await seconds(0.8f);
    }
}

void UnderwaterColoursGame::sayColour(Ref<Character> character) { play(fishFor(fishes, character)->colourWord); }

void UnderwaterColoursGame::paint(Ref<Character> character, const Colour& colour) {
    for (auto& part : character->colouredObjects) part->colour = colour;
    character->get<DivingBoat>()->colour = colour;
}

void UnderwaterColoursGame::fillShoal() {
    Ref<Object> container = shoals.at(roundCount);
    shuffle(fishes);
    shoal = {copy(fishFor(fishes, character1), container), copy(fishFor(fishes, character2), container)};
    while (shoal.size() < fishPlaces.size()) shoal.push_back(copy(randomOf(fishes), container));
    shuffle(shoal);
    for (size_t i = 0; i < fishPlaces.size(); i++) shoal[i]->object().setLocalPosition(fishPlaces[i]);
    wantedCount = static_cast<int>(std::ranges::count_if(shoal, [](auto& fish) { return fish->ownPlace() != nullptr; }));
}

/// To the shoal of this round.
Routine UnderwaterColoursGame::travel() {
    float to = shoalPlaces[roundCount];
    play(bubbleSound);
    moveLocal(farSea, {to * farShare, farSea->localPosition().y}, 3);
    co_await moveLocal(sea, {to, sea->localPosition().y}, 3);
    for (auto& fish : shoal) fish->waitHere();
    showHint(fishFor(shoal, character1), character1);
}

void UnderwaterColoursGame::fishTaken() {
    if (!countDrop(wantedCount)) return;
    play(yaySound);
    character1->animator->playFrom("right", 1);
    character2->animator->play("right");
    run(roundCount < static_cast<int>(shoals.size()) ? travelOn() : leave());
}

Routine UnderwaterColoursGame::travelOn() {
    fillShoal();
    swimOff();
    co_await seconds(0.5f);
    run(travel());
}

/// What is left of the last shoal.
void UnderwaterColoursGame::swimOff() {
    Ref<Object> container = shoals.at(roundCount - 1);
    for (Object* fish : container->children()) moveLocal(fish, fish->localPosition() + Vec2{20, 0}, 1);
    after(1, [container] { container->destroy(); });
}

/// The friends swim back with all their fish, and the submarine takes them on board.
Routine UnderwaterColoursGame::leave() {
    constexpr float far = 18, halfBoat = 1.6f;
    float edge = mainCamera()->view().min.x;
    swimOff();
    co_await seconds(0.8f);
    play(bubbleSound, {.loops = true, .overlaps = true});
    move(character1, {-far, character1->position().y}, 1.4f).ease(Ease::quadIn);
    move(character2, {-far, character2->position().y}, 1.8f).ease(Ease::quadIn);
    co_await until([this, edge] { return character2->position().x < edge - halfBoat; });
    hush(bubbleSound);
    play(submarineSound, {.loops = true, .overlaps = true});
    party->show();
    passengers->show();
    submarine->setPosition({outside(), 1});
    submarine->setLocalScale({-1, 1});
    co_await move(submarine, {0, 1}, 1.8f);
    gameOver({submarine}, diveOn());
}

Routine UnderwaterColoursGame::diveOn() { co_await moveBy(submarine, {18, 0}, 3).ease(Ease::quadIn); }

std::string UnderwaterColoursGame::mistakeInScene() const {
    if (shoals.size() != std::size(shoalPlaces)) return "there are three shoals";
    if (colours.size() < 2) return "there are fewer colours than friends";
    for (auto& colour : colours)
        if (std::ranges::none_of(fishes, [&](auto& one) { return one->colour == colour; })) return "each colour needs a fish";
    return "";
}

}  // namespace underwater_colours
