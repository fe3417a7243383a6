#include "games/matching/aquarium/aquarium.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace aquarium {

constexpr float outOfSight = 20, tankPlace = -2.15f, tankGone = -25;
constexpr float faceAhead = 0.24f;  ///< the cut goes round the face, which lies so much of the fish's length before its middle

namespace {

/// Both halves of a cut fish have the same children: the cut, the fish that heeds it, and a rim or a shadow below it.
void show(Object& half, const CutFish& fish) {
    auto picture = half.child("Fish")->get<Sprite>();
    picture->picture = fish.fish;
    Rect box = fish.fish.box();
    picture->object().setLocalPosition(-box.middle() - Vec2{box.size().x * faceAhead, 0});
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
    motion::stopAll(fishBowl);
    auto selectedFishes = draw(static_cast<int>(allFishes.size()), fishCount),
         selectedMask = draw(static_cast<int>(allMask.size()), fishCount);
    shuffle(allDragItem);
    for (int i = 0; i < fishCount; i++) {
        CutFish fish{allFishes[selectedFishes[i]], allMask[selectedMask[i]], bodyColours.at(selectedFishes[i])};
        allDropItem[i]->fishPrefab = allFishPrefab.at(selectedFishes[i]);
        allDropItem[i]->MovedBowelOutSideScreen(fish);
        allDropItem[i]->dragItemRef = allDragItem[i];
        allDragItem[i]->become(fish);
    }
    move(fishBowl, {tankPlace, fishBowl->position().y}, 2)
        .after(1)
        .ease(Ease::linear)
        .onStart([this] { after(1, &SceneManagerAquariumPuzzle::PlayAppearSound); })
        .then([this] { after(2, &SceneManagerAquariumPuzzle::ActivateHand); });
}

void SceneManagerAquariumPuzzle::PlayAppearSound() { play(boingSmallSound); }

void SceneManagerAquariumPuzzle::ActivateHand() { showHint(allDragItem[0], allDropItem[0]); }

void SceneManagerAquariumPuzzle::DropComplete() {
    if (!countDrop(fishCount)) return;
    roundCount--;  // a round counts when its tank has gone
    move(fishBowl, {tankGone, fishBowl->position().y}, 2)
        .after(2)
        .ease(Ease::linear)
        .onStart([this] { PlayAppearSound(); })
        .then([this] {
            if (++roundCount == gameRound)
                GameOver();
            else
                ResetGame();
        });
}

}  // namespace aquarium
