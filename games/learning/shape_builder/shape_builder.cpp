#include "games/learning/shape_builder/shape_builder.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"

namespace shape_builder {

namespace {

constexpr float comesFrom = 25;
constexpr float belowTheView = -10;
constexpr Vec2 headOfVisitor{0, 5};
constexpr float wellSeen = 2.1f;  ///< small forms are shown up to twice as large, others a little smaller than they are

auto& workshop() { return *ShapeBuilderGame::instance; }

}  // namespace

// ---- Pieces

void KitPiece::created() {
    Drag::created();
    home = object().localPosition();
}

void KitPiece::setUpDragItems(const Picture& form, Colour to) {
    show();
    colour = to;
    isMoving = isDropped = false;
    auto sprite = get<Sprite>();
    sprite->picture = form;
    sprite->colour = to;
    Vec2 size = form.box().size();
    float shownLarger = std::clamp(wellSeen / std::max(size.x, size.y), 0.9f, 2.f);
    object().setLocalScale(shownLarger);
    get<Box>()->size = Vec2{std::max(size.x, 1.9f / shownLarger), std::max(size.y, 1.9f / shownLarger)};
    object().setLocalPosition({home.x, belowTheView});
    play(workshop().appearPiecesSound, {.overlaps = true});
    moveLocal(this, home, 0.5f).ease(Ease::linear).then([this] {
        homePlace = position();
        setCollider(true);
    });
}

void KitPiece::putAway() {
    hide();
    setCollider(false);
}

void KitPiece::released() {
    if (isLetGo())
        if (auto thing = firstBelow<Kit>(); thing && thing->colour == colour) {
            accept();
            thing->take(this);
        }
    Drag::released();
}

// ---- Things

Routine Kit::setUpDropObjects() {
    InputLock::Hold still(GameManager::instance->worldLock);
    rim->colour = colour;
    play(object().getAbove<Level>()->arrival, {.overlaps = true});
    if (animationType == AnimationType::MoveLeft || animationType == AnimationType::MoveRight) {
        Vec2 place = object().localPosition();
        object().setLocalPosition({animationType == AnimationType::MoveLeft ? comesFrom : -comesFrom, place.y});
        co_await seconds(animationDelay * 0.5f);
        co_await moveLocal(this, place, 1.5f).ease(Ease::linear);
    } else
        co_await seconds(animationDelay * 0.25f);
    dropCollider->setOn(true);
    co_await seconds(0.4f);
    rim->object().show();
    SoundManager::instance->playButtonSound(0);
}

void Kit::take(Ref<KitPiece> piece) {
    ownItem = piece;
    workshop().isAnyItemDropped = true;
    workshop().say(colour);
    dropComplete();
    auto slot = dropItems.at(workshop().selectedShape->itemIndex);
    scaleTo(piece, slot->object().scale(), 0.3f);
    move(piece, slot->position(), 0.3f).then([this, piece] { fill(piece); });
}

void Kit::fill(Ref<KitPiece> piece) {
    auto slot = dropItems.begin() + workshop().selectedShape->itemIndex;
    (*slot)->picture = piece->get<Sprite>()->picture;
    (*slot)->colour = colour;
    dropItems.erase(slot);
    piece->putAway();
    if (dropItems.empty()) {
        dropCollider->setOn(false);
        if (animator) animator->play("Play");
        workshop().finished();
    }
    workshop().matched();
}

// ---- Levels

void LevelButton::tapped() {
    SoundManager::instance->playButtonSound(0);
    GameManager::instance->worldLock = true;
    punchScale(this, {0.1f, 0.1f}, 0.5f);
    after(0.6f, &LevelButton::loadGame);
}

void LevelButton::loadGame() {
    GameManager::instance->worldLock = false;
    Constant::shapeBuilderLevelNumber = std::stoi(name());
    workshop().loadGame();
}

// ---- The workshop

void ShapeBuilderGame::started() {
    SoundManager::instance->playMusic(music, true);
    enterGame();
    moveLocal(content, {0, content->localPosition().y}, 1).after(0.5f);
}

void ShapeBuilderGame::loadGame() {
    canvas->hide();
    selectedShape = copy(shapeObjects.at(Constant::shapeBuilderLevelNumber - 1));
    selectedColour = allColour;
    shuffle(selectedColour);
    selectedColour.resize(objectCount);
    for (int i = 0; i < objectCount; i++) {
        auto thing = selectedShape->kits.at(i);
        thing->colour = selectedColour[i];
        thing->run(thing->setUpDropObjects());
    }
    newItemSelect();
    after(4.2f, &ShapeBuilderGame::activateHand);
}

void ShapeBuilderGame::newItemSelect() {
    auto& forms = selectedShape->dragItems;
    selectedShape->itemIndex = randomInt(0, static_cast<int>(forms.size()));
    shuffle(selectedColour);
    for (int i = 0; i < objectCount; i++) kitPieces[i]->setUpDragItems(forms[selectedShape->itemIndex], selectedColour[i]);
}

void ShapeBuilderGame::activateHand() {
    if (isAnyItemDropped) return;
    auto piece = kitPieces.front();
    for (auto& thing : selectedShape->kits)
        if (thing->colour == piece->colour) showHint(piece, thing);
}

HelpingHand::Move ShapeBuilderGame::nextMove() {
    if (canvas->isShown()) return {canvas->getBelow<LevelButton>()};
    for (auto& piece : kitPieces)
        for (auto& thing : selectedShape->kits)
            if (!piece->isDropped && piece->get<Collider>()->isWorking() && piece->colour == thing->colour) return {piece, thing};
    return {};
}

void ShapeBuilderGame::matched() {
    if (!countDrop(objectCount)) return;
    auto& forms = selectedShape->dragItems;
    forms.erase(forms.begin() + selectedShape->itemIndex);
    if (!forms.empty()) after(0.1f, &ShapeBuilderGame::newItemSelect);
}

void ShapeBuilderGame::finished() {
    if (++shapeCompleteCount == objectCount) run(removeObjects());
}

Routine ShapeBuilderGame::removeObjects() {
    co_await seconds(0.8f);
    for (auto& part : tray) moveBy(part, {0, -5}, 0.8f).ease(Ease::quadIn);
    co_await run(getAboard());
    run(selectedShape->characters.empty() ? driveOff() : welcomeGuest());
}

Routine ShapeBuilderGame::getAboard() {
    for (int i = 0; i < objectCount; i++) {
        auto rider = copy(selectedShape->riders.at(i), selectedShape->kits[i]->object().child("Body/Seat"));
        rider->setLocalPosition({});
        shiftOrder(rider, selectedShape->riderOrder);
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
    play(cheerSound, {.overlaps = true});
    auto visitor = copyAt(randomOf(selectedShape->characters), {12, -7});
    moveLocal(visitor, {6, -7}, 1);
    co_await seconds(2);
    endCircle->setPosition(visitor->getBelow<Animator>()->position() + headOfVisitor);
    gameOver();
}

/// The one that stands in front goes first; the last one leaves while the circle closes.
Routine ShapeBuilderGame::driveOff() {
    auto things = selectedShape->kits;
    float to = selectedShape->destinationX;
    if (to > 0) std::ranges::reverse(things);
    endCircle->setPosition(things.back()->position());
    gameOver();
    co_await seconds(1.6f);
    for (auto& thing : things) {
        if (thing != things.front()) co_await seconds(0.7f);
        play(selectedShape->departure, {.overlaps = true});
        moveLocal(thing, {to, thing->object().localPosition().y}, 1.6f).ease(Ease::quadIn);
    }
}

void ShapeBuilderGame::say(Colour colour) {
    play(colourNames.at(std::ranges::find(allColour, colour) - allColour.begin()), {.overlaps = true});
}

std::string ShapeBuilderGame::mistakeInScene() const {
    if (kitPieces.size() != static_cast<size_t>(objectCount)) return "there is one piece for each thing";
    if (allColour.size() < kitPieces.size() || allColour.size() != colourNames.size())
        return "each thing needs a colour with a name";
    for (auto& level : shapeObjects)
        if (level->riders.size() < static_cast<size_t>(objectCount)) return "each thing needs a rider";
    return "";
}

}  // namespace shape_builder
