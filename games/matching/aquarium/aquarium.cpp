#include "games/matching/aquarium/aquarium.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace aquarium {

constexpr float outOfSight = 20, tankPlace = -2.15f;

namespace {

/// Both halves of a cut fish have the same children: the cut, the fish that heeds it, and a white rim.
void show(Object& half, const CutFish& fish) {
    auto picture = half.child("Fish")->get<Sprite>();
    picture->picture = fish.kind.picture;
    Rect box = fish.kind.picture.box();
    picture->object().setLocalPosition(-box.middle() - box.size() * fish.kind.face);
    half.child("Cut")->get<Mask>()->picture = fish.cut;
    half.child("Rim")->get<Sprite>()->picture = fish.cut;
}

}  // namespace

// ---- Pieces

void FishPiece::become(const CutFish& cutFish) {
    aquarium::show(object(), cutFish);
    auto body = object().child("Body")->get<Sprite>();  // fills the corners that the fish leaves empty
    body->picture = cutFish.cut;
    body->colour = cutFish.kind.body;
    letTakeAgain();
    setCollider(true);
    show();
}

void FishPiece::enabled() {
    setPosition({outOfSight, homePlace.y});
    move(this, homePlace, 0.7f).after(static_cast<float>(arrival) * 0.2f).onStart([] {
        play(AquariumGame::instance->popSound, {.overlaps = true, .delay = 0.5f});
    });
}

void FishPiece::pressed() {
    Drag::pressed();
    if (isDragged) motion::stopAll(this);  // it may still be on its way in
}

/// On another fish it is wrong, however near its own one is.
void FishPiece::released() {
    if (isLetGo() && (fish->dropCollider->holds(position()) || firstUnder<PuzzleFish>() == fish)) {
        accept();
        fish->dropComplete();
        AquariumGame::instance->dropComplete();
        hide();
    }
    Drag::released();
}

Ref<Object> FishPiece::ownPlace() const { return fish; }

// ---- Fish

void PuzzleFish::created() {
    Drop::created();
    place = object().localPosition();
}

void PuzzleFish::become(const CutFish& fish) {
    if (swimming) swimming->destroy();
    for (Object* part : object().children()) part->show();
    aquarium::show(object(), fish);
    alive = fish.kind.alive;
    auto lines = object().child("Lines");
    lines->get<Sprite>()->picture = fish.kind.lines;
    lines->setLocalPosition(object().child("Fish")->localPosition());

    constexpr Rect glass{{-4, -3.7f}, {4, 2.8f}};  // around the water in the tank
    Rect box = fish.kind.picture.box();
    Vec2 half = box.size() / 2, middle = place + lines->localPosition() + box.middle();
    object().setLocalPosition(place + Rect{glass.min + half, glass.max - half}.nearest(middle) - middle);
    dropCollider->offset = lines->localPosition() + box.middle();  // all of it takes the piece
    dropCollider->size = colliderSize = box.size();
}

/// A fish that is not whole yet asks for its piece.
void PuzzleFish::pressed() {
    if (swimming) return;
    play(AquariumGame::instance->fishSound);
    punchTurn(this, 12, 0.6f);
}

void PuzzleFish::dropComplete() {
    Drop::dropComplete();
    Vec2 place = object().child("Fish")->localPosition();
    for (Object* part : object().children()) part->hide();
    swimming = copy(alive, Ref<Object>(this));
    swimming->setLocalPosition(place);
}

// ---- The game

void AquariumGame::started() {
    beginGame();
    beginRound();
}

void AquariumGame::beginRound() {
    auto drawnKinds = draw(static_cast<int>(kinds.size()), fishCount), drawnCuts = draw(static_cast<int>(cuts.size()), fishCount);
    shuffle(fishPieces);
    if (roundCount > 0) arrangeAnew();
    dealt.clear();
    for (int i = 0; i < fishCount; i++) {
        dealt.push_back({kinds[drawnKinds[i]], cuts[drawnCuts[i]]});
        puzzleFish[i]->become(dealt[i]);
        fishPieces[i]->fish = puzzleFish[i];
    }
    tank->child("Front")->get<Sprite>()->picture = lids.at(roundCount);
    tank->child("Decoration")->get<Sprite>()->picture = decorations.at(roundCount);
    move(tank, {tankPlace, tank->position().y}, 1.3f).ease(Ease::quadOut).then([this] { bubbles->show(); });
    play(boingSound);
    run(bringPieces());
}

/// The next tank is the other way round. Fish are held by their faces, and their tails need room behind them.
void AquariumGame::arrangeAnew() {
    constexpr float roomForTails = 1.2f;
    for (auto& fish : puzzleFish) fish->place.x = roomForTails - fish->place.x;
    auto decoration = tank->child("Decoration");
    decoration->setLocalPosition(decoration->localPosition() * Vec2{-1, 1});
}

Routine AquariumGame::bringPieces() {
    co_await seconds(0.5f);
    for (int i = 0; i < fishCount; i++) fishPieces[i]->become(dealt[i]);
    co_await seconds(1.5f);
    showNextMove();
}

void AquariumGame::dropComplete() {
    if (countDrop(fishCount)) run(leaveTank());
}

/// It comes back with new fish.
Routine AquariumGame::leaveTank() {
    co_await seconds(0.9f);
    bubbles->hide();
    play(boingSound);
    auto leaving = moveBy(tank, {-outOfSight, 0}, 1.2f).ease(Ease::quadIn);
    if (roundCount == gameRound) co_return gameOver(leaving);
    co_await leaving;
    showBehindGlass();
    beginRound();
}

/// The fish of each tank swim on in the sea behind the glass, beside the back button: whoever taps them there would leave.
void AquariumGame::showBehindGlass() {
    constexpr float highest = 3.9f, lowest = 1.2f, size = 0.5f, aside = 2.2f, button = 2.8f;
    float half = mainCamera()->view().size().x / 2;
    for (int i = 0; i < fishCount; i++) {
        Vec2 place{randomFloat(button - half, half - aside), randomFloat(lowest, highest)};
        auto fish = copyAt(dealt[i].kind.alive, place + Vec2{0, 6}, sea);
        fish->setLocalScale(size);
        move(fish, place, 1.5f).after(0.2f * static_cast<float>(i)).then([this, fish] {
            moveBy(fish, {aside, 0}, randomFloat(3, 5)).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        });
    }
}

}  // namespace aquarium
