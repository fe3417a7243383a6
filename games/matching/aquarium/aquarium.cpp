#include "games/matching/aquarium/aquarium.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace aquarium {

constexpr float outOfSight = 20, tankPlace = -2.15f, tankWidth = 7.7f;

namespace {

/// Both halves of a cut fish have the same children: the cut, the fish that heeds it, and a rim or a shadow below it.
void show(Object& half, const CutFish& fish) {
    auto picture = half.child("Fish")->get<Sprite>();
    picture->picture = fish.fish;
    Rect box = fish.fish.box();
    picture->object().setLocalPosition(-box.middle() - box.size() * fish.face);
    half.child("Cut")->get<Mask>()->picture = fish.cut;
    half.child("Under")->get<Sprite>()->picture = fish.cut;
}

}  // namespace

// ---- Pieces

void AquariumDrag::become(const CutFish& fish) {
    aquarium::show(object(), fish);
    auto body = object().child("Body")->get<Sprite>();  // fills the corners that the fish leaves empty
    body->picture = fish.cut;
    body->colour = fish.body;
    setCollider(true);
    show();
}

void AquariumDrag::enabled() {
    if (animationType != AnimationType::MoveLeft) return;
    Vec2 home = object().parent() ? object().parent()->world().inverse()(defaultPosition) : defaultPosition;
    object().setLocalPosition({outOfSight, home.y});
    moveLocal(this, home, 1).after(static_cast<float>(animationDelay) * 0.5f).onStart([this] {
        after(0.5f, &AquariumDrag::PlayAppearSound);
    });
}

void AquariumDrag::PlayAppearSound() { play(SceneManagerAquariumPuzzle::instance->balloonPopSound); }

void AquariumDrag::released() {
    if (isLetGo())
        if (auto fish = firstUnder<AquariumDrop>([&](auto& one) { return one.dragItemRef == this; })) {
            accept();
            motion::stopAll(this);
            fish->DropComplete();
            SceneManagerAquariumPuzzle::instance->DropComplete();
            hide();
        }
    Drag::released();
}

// ---- Fish

void AquariumDrop::MovedBowelOutSideScreen(const CutFish& fish) {
    if (swimming) swimming->destroy();
    for (Object* part : object().children()) part->show();
    aquarium::show(object(), fish);
}

/// A fish that is not whole yet asks for its piece.
void AquariumDrop::pressed() {
    if (swimming) return;
    play(SceneManagerAquariumPuzzle::instance->fishSound);
    punchTurn(this, 12, 0.6f);
}

void AquariumDrop::DropComplete() {
    Drop::DropComplete();
    Vec2 place = object().child("Fish")->localPosition();
    for (Object* part : object().children()) part->hide();
    swimming = copy(fishPrefab, Ref<Object>(this));
    swimming->setLocalPosition(place);
}

// ---- The game

void SceneManagerAquariumPuzzle::started() {
    beginGame();
    ResetGame();
}

void SceneManagerAquariumPuzzle::ResetGame() {
    auto selectedFishes = draw(static_cast<int>(allFishes.size()), fishCount),
         selectedMask = draw(static_cast<int>(allMask.size()), fishCount);
    shuffle(allDragItem);
    dealt.clear();
    for (int i = 0; i < fishCount; i++) {
        int kind = selectedFishes[i];
        dealt.push_back({allFishes[kind], allMask[selectedMask[i]], bodyColours.at(kind), faces.at(kind)});
        allDropItem[i]->fishPrefab = allFishPrefab.at(kind);
        allDropItem[i]->MovedBowelOutSideScreen(dealt[i]);
        allDropItem[i]->dragItemRef = allDragItem[i];
    }
    fishBowl->setPosition({outOfSight, fishBowl->position().y});
    move(fishBowl, {tankPlace, fishBowl->position().y}, 2).ease(Ease::quadOut).then([this] { bubbles->show(); });
    after(1.2f, &SceneManagerAquariumPuzzle::bringPieces);
}

void SceneManagerAquariumPuzzle::bringPieces() {
    for (int i = 0; i < fishCount; i++) allDragItem[i]->become(dealt[i]);
    after(3, &SceneManagerAquariumPuzzle::ActivateHand);
}

void SceneManagerAquariumPuzzle::ActivateHand() {
    if (auto move = nextMove(); move.thing) showHint(move.thing, move.goal);
}

HelpingHand::Move SceneManagerAquariumPuzzle::nextMove() {
    for (auto& fish : allDropItem)
        if (auto piece = fish->dragItemRef; piece && piece->object().isShown() && !piece->isDropped) return {piece, fish};
    return {};
}

void SceneManagerAquariumPuzzle::DropComplete() {
    if (countDrop(fishCount)) after(1.8f, &SceneManagerAquariumPuzzle::leaveTank);
}

/// What leaves is a copy with its living fish; the tank itself comes back with new ones.
void SceneManagerAquariumPuzzle::leaveTank() {
    if (roundCount == gameRound) return GameOver();
    bubbles->hide();
    oldTank = copy(fishBowl);
    for (auto& fish : oldTank->allBelow<AquariumDrop>()) fish->remove();
    ResetGame();
}

void SceneManagerAquariumPuzzle::frame() {
    if (!oldTank) return;
    Vec2 place = oldTank->position();
    float pushedTo = fishBowl->position().x - tankWidth;
    if (pushedTo >= place.x) return;
    if (place.x == tankPlace) play(boingSmallSound);
    oldTank->setPosition({pushedTo, place.y});
    if (fishBowl->position().x > tankPlace) return;
    Ref<Object> old = std::exchange(oldTank, nullptr);
    moveBy(old, {-14, 0}, 1).ease(Ease::quadOut).then([old] { old->destroy(); });
}

}  // namespace aquarium
