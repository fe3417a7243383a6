#include "games/learning/shape_builder/shape_builder.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace shape_builder {

namespace {

constexpr float belowTheView = -10;
constexpr Vec2 headOfVisitor{0, 2.2f};
constexpr float wellSeen = 2.1f;  ///< small forms are shown up to twice as large, others a little smaller than they are

auto& workshop() { return *ShapeBuilderGame::instance; }

}  // namespace

// ---- Pieces

void KitPiece::created() {
    Drag::created();
    home = object().localPosition();
}

void KitPiece::bring(const Picture& form, Colour to) {
    show();
    colour = to;
    stay();
    letTakeAgain();
    auto sprite = get<Sprite>();
    sprite->picture = form;
    sprite->colour = to;
    Vec2 size = form.box().size();
    float shownLarger = std::clamp(wellSeen / std::max(size.x, size.y), 0.9f, 2.f);
    object().setLocalScale(shownLarger);
    get<Box>()->size = Vec2{std::max(size.x, 1.9f / shownLarger), std::max(size.y, 1.9f / shownLarger)};
    object().setLocalPosition({home.x, belowTheView});
    play(workshop().pieceSound, {.overlaps = true});
    moveLocal(this, home, 0.5f).ease(Ease::linear).then([this] { waitHere(); });
}

void KitPiece::putAway() {
    hide();
    setCollider(false);
}

bool KitPiece::fits(const Kit& kit) const { return kit.colour == colour; }
void KitPiece::placed(Ref<Kit> kit) { kit->take(this); }

// ---- Things

Routine Kit::arrive(int turn, float from) {
    InputLock::Hold still(GameManager::instance->worldLock);
    rim->colour = colour;
    play(object().getAbove<Level>()->arrival, {.overlaps = true});
    if (from != 0) {
        Vec2 place = object().localPosition();
        object().setLocalPosition({from, place.y});
        co_await seconds(turn * 0.5f);
        co_await moveLocal(this, place, 1.5f).ease(Ease::linear);
    } else {
        co_await seconds(turn * 0.25f);
    }
    dropCollider->setOn(true);
    co_await seconds(0.4f);
    rim->object().show();
    playClick();
}

void Kit::take(Ref<KitPiece> piece) {
    ownItem = piece;
    workshop().knowsHow = true;
    workshop().say(colour);
    dropComplete();
    auto slot = slots.at(workshop().level->formIndex);
    scaleTo(piece, slot->object().scale() / piece->object().parent()->scale().x, 0.3f);
    move(piece, slot->position(), 0.3f).then([this, piece] { fill(piece); });
}

void Kit::fill(Ref<KitPiece> piece) {
    auto slot = slots.begin() + workshop().level->formIndex;
    (*slot)->picture = piece->get<Sprite>()->picture;
    (*slot)->colour = colour;
    slots.erase(slot);
    piece->putAway();
    if (slots.empty()) {
        dropCollider->setOn(false);
        get<Animator>()->play("play");
        workshop().finished();
    }
    workshop().matched();
}

// ---- Levels

void LevelButton::tapped() {
    playClick();
    run(choose());
}

Routine LevelButton::choose() {
    InputLock::Hold still(GameManager::instance->worldLock);
    punchScale(this, {0.1f, 0.1f}, 0.5f);
    co_await seconds(0.6f);
    workshop().loadLevel(std::stoi(name()));
}

// ---- The workshop

void ShapeBuilderGame::started() {
    beginGame();
    moveLocal(planRow, {0, planRow->localPosition().y}, 1).after(0.5f);
}

void ShapeBuilderGame::loadLevel(int number) {
    plans->hide();
    level = copy(levels.at(number - 1));
    kitColours = colours;
    shuffle(kitColours);
    kitColours.resize(kitCount);
    for (int i = 0; i < kitCount; i++) {
        auto thing = level->kits.at(i);
        int turn = level->comesFrom < 0 ? kitCount - 1 - i : i;  // the one that goes furthest is the first
        thing->colour = kitColours[i];
        thing->run(thing->arrive(turn, level->comesFrom));
    }
    bringPieces();
    after(4.2f, &ShapeBuilderGame::showHow);
}

void ShapeBuilderGame::bringPieces() {
    auto& forms = level->forms;
    level->formIndex = randomInt(0, static_cast<int>(forms.size()));
    shuffle(kitColours);
    for (int i = 0; i < kitCount; i++) kitPieces[i]->bring(forms[level->formIndex], kitColours[i]);
}

void ShapeBuilderGame::showHow() {
    if (!knowsHow) showNextMove();
}

HelpingHand::Move ShapeBuilderGame::nextMove() {
    return plans->isShown() ? HelpingHand::Move{plans->getBelow<LevelButton>()} : MiniGameManager::nextMove();
}

void ShapeBuilderGame::matched() {
    if (!countDrop(kitCount)) return;
    auto& forms = level->forms;
    forms.erase(forms.begin() + level->formIndex);
    if (!forms.empty()) after(0.1f, &ShapeBuilderGame::bringPieces);
}

void ShapeBuilderGame::finished() {
    if (++finishedKits == kitCount) run(celebrate());
}

Routine ShapeBuilderGame::celebrate() {
    co_await seconds(0.8f);
    for (auto& part : tray) moveBy(part, {0, -5}, 0.8f).ease(Ease::quadIn);
    co_await run(getAboard());
    if (!level->visitors.empty()) {
        run(welcomeGuest());
        co_return;
    }
    std::vector<Ref<Object>> things(level->kits.begin(), level->kits.end());
    if (level->leavesTo > 0) std::ranges::reverse(things);  // the one that stands in front goes first
    gameOver(things, driveOff(things));
}

Routine ShapeBuilderGame::getAboard() {
    for (int i = 0; i < kitCount; i++) {
        auto rider = copy(level->riders.at(i), level->kits[i]->object().child("Body/Seat"));
        rider->setLocalPosition({});
        shiftOrder(rider, level->riderOrder);
        Vec2 size = rider->localScale();
        rider->setLocalScale(0);
        scaleTo(rider, size, 0.4f).ease(Ease::backOut);
        play(AudioClip("boing-small"), {.overlaps = true});
        co_await seconds(0.35f);
    }
    cheerAll();
    co_await seconds(0.6f);
}

Routine ShapeBuilderGame::welcomeGuest() {
    guest = nullptr;  // who waves to things that drive off
    play(cheerSound, {.overlaps = true});
    auto visitor = copyAt(randomOf(level->visitors), {12, -7});
    moveLocal(visitor, {6, -7}, 1);
    co_await seconds(2);
    endCircle->setPosition(visitor->getBelow<Animator>()->position() + headOfVisitor);
    gameOver();
}

Routine ShapeBuilderGame::driveOff(std::vector<Ref<Object>> things) {
    for (auto& thing : things) {
        if (thing != things.front()) co_await seconds(0.5f);
        play(level->departure, {.overlaps = true});
        moveLocal(thing, {level->leavesTo, thing->localPosition().y}, 1.6f).ease(Ease::quadIn);
    }
}

void ShapeBuilderGame::say(Colour colour) {
    play(colourNames.at(std::ranges::find(colours, colour) - colours.begin()), {.overlaps = true});
}

std::string ShapeBuilderGame::mistakeInScene() const {
    if (kitPieces.size() != static_cast<size_t>(kitCount)) return "there is one piece for each thing";
    if (colours.size() < kitPieces.size() || colours.size() != colourNames.size()) return "each thing needs a colour with a name";
    for (auto& level : levels)
        if (level->riders.size() < static_cast<size_t>(kitCount)) return "each thing needs a rider";
    return "";
}

}  // namespace shape_builder
