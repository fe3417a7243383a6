#include "games/matching/aquarium/aquarium.h"

#include <cmath>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace aquarium {

constexpr float outOfSight = 20, tankPlace = -2.15f, tankWidth = 7.7f;

namespace {

/// Both halves of a cut fish have the same children: the cut, the fish that heeds it, and a white rim.
void show(Object& half, const CutFish& fish) {
    auto picture = half.child("Fish")->get<Sprite>();
    picture->picture = fish.fish;
    Rect box = fish.fish.box();
    picture->object().setLocalPosition(-box.middle() - box.size() * fish.face);
    half.child("Cut")->get<Mask>()->picture = fish.cut;
    half.child("Rim")->get<Sprite>()->picture = fish.cut;
}

}  // namespace

// ---- Pieces

void FishPiece::become(const CutFish& fish) {
    aquarium::show(object(), fish);
    auto body = object().child("Body")->get<Sprite>();  // fills the corners that the fish leaves empty
    body->picture = fish.cut;
    body->colour = fish.body;
    setCollider(true);
    show();
}

void FishPiece::enabled() {
    if (animationType != AnimationType::MoveLeft) return;
    Vec2 home = object().parent() ? object().parent()->world().inverse()(defaultPosition) : defaultPosition;
    object().setLocalPosition({outOfSight, home.y});
    moveLocal(this, home, 0.7f).after(static_cast<float>(animationDelay) * 0.2f).onStart([this] {
        after(0.5f, &FishPiece::playAppearSound);
    });
}

void FishPiece::playAppearSound() { play(SceneManagerAquariumPuzzle::instance->balloonPopSound); }

void FishPiece::pressed() {
    wornBy = nullptr;
    object().setTurn(0);
    Drag::pressed();
}

void FishPiece::released() {
    constexpr float untilSneeze = 1.1f;
    if (!isLetGo()) return Drag::released();
    if (auto fish = firstUnder<PuzzleFish>([&](auto& one) { return one.dragItemRef == this; })) {
        accept();
        motion::stopAll(this);
        for (auto& other : SceneManagerAquariumPuzzle::instance->allDragItem)
            if (other->wearer() == fish) other->sneezeOff();
        fish->dropComplete();
        SceneManagerAquariumPuzzle::instance->dropComplete();
        hide();
    } else if (auto wrong = firstUnder<PuzzleFish>([](auto& one) { return one.isFaceless(); })) {
        GameManager::instance->isDragged = isDragged = false;
        SoundManager::instance->playButtonSound(2);
        onRefused(this);
        wornBy = wrong;
        sneeze = after(untilSneeze, &FishPiece::sneezeOff);
        return;
    }
    Drag::released();
}

void FishPiece::muddle(Ref<PuzzleFish> fish) {
    motion::stopAll(this);
    wornBy = fish;
    setPosition(fish->position());
}

void FishPiece::sneezeOff() {
    sneeze.stop();
    play(AudioClip("fluff-sneeze"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), position());
    wornBy->pressed();
    wornBy = nullptr;
    object().setTurn(0);
    setCollider(false);
    glideHome();
}

void FishPiece::frame() {
    constexpr float tilt = 14, haste = 400;
    Drag::frame();
    if (!wornBy) return;
    setPosition(wornBy->position());
    object().setTurn(tilt * turned({1, 0}, haste * static_cast<float>(gameSeconds())).y);
}

// ---- Fish

void PuzzleFish::become(const CutFish& fish) {
    if (swimming) swimming->destroy();
    for (Object* part : object().children()) part->show();
    isPartOfGiant = false;
    aquarium::show(object(), fish);
    auto lines = object().child("Lines");
    lines->get<Sprite>()->picture = fish.lines;
    lines->setLocalPosition(object().child("Fish")->localPosition());
}

void PuzzleFish::becomePartOfGiant(const CutFish& giant, bool isRearmost) {
    become(giant);
    isPartOfGiant = true;
    oneWay = 0;  // it sleeps
    object().child("Fish")->setShown(isRearmost);
}

Vec2 PuzzleFish::wake(Ref<Object> asWhat) {
    auto body = object().child("Fish");
    body->hide();
    swimming = copy(asWhat, Ref<Object>(this));
    swimming->setLocalPosition(body->localPosition());
    return swimming->position();
}

/// A fish that is not whole yet asks for its piece.
void PuzzleFish::pressed() {
    if (!isFaceless()) return;
    play(SceneManagerAquariumPuzzle::instance->fishSound);
    if (isPartOfGiant)
        punchScale(object().child("Rim"), {0.2f, 0.2f}, 0.6f);  // its body has other holes, too, and keeps still
    else
        punchTurn(this, 12, 0.6f);
}

void PuzzleFish::dropComplete() {
    Drop::dropComplete();
    if (isPartOfGiant) {
        for (auto part : {"Cut", "Rim", "Lines"}) object().child(part)->hide();
        return;
    }
    Vec2 place = object().child("Fish")->localPosition();
    for (Object* part : object().children()) part->hide();
    swimming = copy(fishPrefab, Ref<Object>(this));
    swimming->setLocalPosition(place);
}

void PuzzleFish::swim(Vec2 around, Vec2 aside, float lasts, float delay) {
    middle = around;
    reach = aside;
    oneWay = lasts;
    swum = -delay;
    isRound = false;
}

void PuzzleFish::swimRound(Vec2 around, Vec2 radius, float lasts, float from) {
    swim(around, radius, lasts / 2, -from / 360 * lasts);
    isRound = true;
}

void PuzzleFish::frame() {
    if (oneWay == 0) return;
    swum += frameSeconds();
    if (isRound) {
        object().setLocalPosition(middle + reach * turned({1, 0}, 180 * swum / oneWay));
        return;
    }
    object().setLocalPosition(middle - reach * turned({1, 0}, 180 * std::max(swum, 0.f) / oneWay).x);
}

/// Where the face of a fish may be: neither a tail nor an arm may reach through the glass, however it swims.
static Rect roomFor(const CutFish& fish, Vec2 way = {}) {
    constexpr Rect glass{{-3.7f, -3.4f}, {3.7f, 2.9f}};
    Vec2 size = fish.fish.box().size(), toFace = size * fish.face, reach = size / 2 + Vec2{std::abs(way.x), std::abs(way.y)};
    return {glass.min + reach + toFace, glass.max - reach + toFace};
}

// ---- The school

void School::join(Ref<Object> swimmer, Vec2 place, float size, bool isFish) {
    for (auto& touched : swimmer->allBelow<Collider>()) touched->setOn(false);  // all of the sea answers now
    middle = goal = mainCamera()->view().middle();
    members.push_back({swimmer, place, size, isFish});
}

void School::pressed() {
    cheerAll();
    dragged();
}

/// It fills the view as well as it can.
static float sizeOfAll() {
    constexpr Vec2 room{15.2f, 9.2f};
    Vec2 view = mainCamera()->view().size();
    return std::min(view.x / room.x, view.y / room.y);
}

void School::dragged() {
    constexpr Vec2 reach{5.9f, 4.4f};  // of all of it
    Rect view = mainCamera()->view();
    Vec2 room = view.size() / 2 - reach * sizeOfAll(), from = goal;
    room = {std::max(room.x, 0.5f), std::max(room.y, 0.2f)};
    goal = Rect{view.middle() - room, view.middle() + room}.nearest(touchingFinger().position());
    led += distance(from, goal);
}

/// In the middle of the sea.
void School::rest() {
    goal = mainCamera()->view().middle();
    get<Collider>()->setOn(false);
}

/// Each follows in its own time, and looks where it swims.
void School::frame() {
    constexpr float pace = 0.06f, slowest = 0.09f, step = 0.015f, turning = 0.12f, swing = 0.14f, far = 0.4f;
    if (members.empty()) return;
    float ahead = goal.x - middle.x;
    middle = mix(middle, goal, pace);
    if (std::abs(ahead) > far) facing = ahead < 0 ? -1.f : 1.f;
    side = std::clamp(side + facing * turning, -1.f, 1.f);
    auto time = static_cast<float>(gameSeconds());
    float all = sizeOfAll(), across = side < 0 ? std::min(side, -0.6f) : std::max(side, 0.6f);
    giant->setPosition(mix(giant->position(), middle, 2 * slowest));
    giant->setLocalScale(all);
    giant->setTurn(std::clamp(-3 * ahead, -12.f, 12.f));
    for (size_t i = 0; i < members.size(); i++) {
        auto& [who, own, size, isFish] = members[i];
        Vec2 place = middle + own * all + Vec2{0, swing * std::sin(2.5f * time + own.x)};
        who->setPosition(mix(who->position(), place, slowest + step * static_cast<float>(i % 5)));
        who->setLocalScale(Vec2{isFish ? across : 1, 1} * all * size);
    }
}

// ---- The game

void SceneManagerAquariumPuzzle::started() {
    enterWithMusic();
    for (auto& fish : allDropItem) fishPlaces.push_back(fish->object().localPosition());
    resetGame();
}

void SceneManagerAquariumPuzzle::resetGame() {
    auto selectedFishes = draw(static_cast<int>(allFishes.size()), fishCount),
         selectedMask = draw(static_cast<int>(allMask.size()), fishCount);
    shuffle(allDragItem);
    dealt.clear();
    bool isLast = roundCount + 1 == gameRound;
    for (int i = 0; i < fishCount; i++) {
        int kind = selectedFishes[i];
        Picture cut = allMask[selectedMask[i]];
        allDropItem[i]->dragItemRef = allDragItem[i];
        if (isLast) {
            dealt.push_back({giant, cut, giantLines, giantColour, giantFaces.at(i)});
            allDropItem[i]->becomePartOfGiant(dealt[i], i == 0);
            continue;
        }
        dealt.push_back({allFishes[kind], cut, allLines.at(kind), bodyColours.at(kind), faces.at(kind)});
        allDropItem[i]->fishPrefab = allFishPrefab.at(kind);
        made.push_back(allFishPrefab[kind]);
        allDropItem[i]->become(dealt[i]);
    }
    if (isLast)
        layGiant();
    else
        arrange();
    fishBowl->child("Back")->get<Sprite>()->picture = backs.at(roundCount);
    fishBowl->child("Front")->get<Sprite>()->picture = lids.at(roundCount);
    fishBowl->child("Decoration")->get<Sprite>()->picture = decorations.at(roundCount);
    fishBowl->setPosition({outOfSight, fishBowl->position().y});
    move(fishBowl, {tankPlace, fishBowl->position().y}, 1.3f).ease(Ease::quadOut).then([this] { bubbles->show(); });
    after(0.5f, &SceneManagerAquariumPuzzle::bringPieces);
}

/// Its holes lie where the shapes have been cut out of its face.
void SceneManagerAquariumPuzzle::layGiant() {
    constexpr Vec2 inTank{0, -0.7f};
    for (int i = 0; i < fishCount; i++)
        allDropItem[i]->object().setLocalPosition(inTank + dealt[i].fish.box().size() * dealt[i].face);
}

/// Each tank is the other way round than the last one, and from the second on its fish no longer keep still: they swim up and
/// down, to and fro, and at last round and round.
void SceneManagerAquariumPuzzle::arrange() {
    constexpr Vec2 ways[] = {{0, 0}, {0, 0.45f}, {0.4f, 0}};
    if (roundCount == static_cast<int>(std::size(ways))) {
        constexpr float oneRound = 11;
        constexpr Vec2 widest{2, 1.7f};
        for (size_t i = 0; i < allDropItem.size(); i++) {
            Rect room = roomFor(dealt[i]);
            Vec2 radius = room.size() / 2;
            radius = {std::min(radius.x, widest.x), std::min(radius.y, widest.y)};
            allDropItem[i]->swimRound(room.middle(), radius, oneRound, 120 * static_cast<float>(i));
        }
        return;
    }
    constexpr float slowest = 1.7f, quicker = 0.15f;
    Vec2 way = ways[roundCount];
    if (roundCount > 0) {
        constexpr float roomForTails = 1.2f;
        for (auto& place : fishPlaces) place.x = roomForTails - place.x;
        auto decoration = fishBowl->child("Decoration");
        decoration->setLocalPosition(decoration->localPosition() * Vec2{-1, 1});
    }
    for (size_t i = 0; i < allDropItem.size(); i++) {
        Vec2 place = roomFor(dealt[i], way).nearest(fishPlaces[i]);
        allDropItem[i]->object().setLocalPosition(place);
        if (roundCount > 0)
            allDropItem[i]->swim(place, way, slowest - quicker * static_cast<float>(roundCount), i == 1 ? 0.8f : 0);
    }
}

/// In one tank all fish have got the face of another.
void SceneManagerAquariumPuzzle::bringPieces() {
    constexpr int muddledTank = 2;
    for (int i = 0; i < fishCount; i++) {
        allDragItem[i]->become(dealt[i]);
        if (roundCount == muddledTank) allDragItem[i]->muddle(allDropItem[(i + 1) % fishCount]);
    }
    after(1.5f, &SceneManagerAquariumPuzzle::activateHand);
}

void SceneManagerAquariumPuzzle::activateHand() { showNextMove(); }

HelpingHand::Move SceneManagerAquariumPuzzle::nextMove() {
    if (school->get<Collider>()->isWorking()) return {school, aside.at({school->led > 0 ? -3.f : 3.f, 1})};
    for (auto& fish : allDropItem)
        if (auto piece = fish->dragItemRef; piece && piece->object().isShown() && !piece->isDropped) return {piece, fish};
    return {};
}

void SceneManagerAquariumPuzzle::dropComplete() {
    if (!countDrop(fishCount)) return;
    if (roundCount == gameRound) {  // it opens its eyes
        school->giant->setPosition(allDropItem[0]->wake(livingGiant));
        play(fishSound, {.overlaps = true});
        cheerAll();
    }
    after(roundCount == gameRound ? 1.6f : 0.9f, &SceneManagerAquariumPuzzle::leaveTank);
}

/// What leaves is a copy with its living fish; the tank itself comes back with new ones.
void SceneManagerAquariumPuzzle::leaveTank() {
    bubbles->hide();
    get<Journey>()->getOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    if (roundCount == gameRound) {
        run(swimFree());
        return;
    }
    showBehindGlass();
    oldTank = copy(fishBowl);
    for (auto& fish : oldTank->allBelow<PuzzleFish>()) fish->remove();
    resetGame();
}

/// The fish of each tank swim on in the sea behind the glass, above the next one, until others come.
void SceneManagerAquariumPuzzle::showBehindGlass() {
    constexpr float size = 0.5f, aside = 0.4f, belowTop = 1.8f, highest = 3, leftmost = 1.6f, besidePieces[] = {2.4f, 6.9f, 8.5f};
    letSwimOff();
    passersBy->hide();
    Rect view = mainCamera()->view();
    float room = (view.max.x - leftmost - aside) / static_cast<float>(fishCount);
    for (int i = 0; i < fishCount; i++) {
        float x = isLongScreen() ? besidePieces[i] : leftmost + room * static_cast<float>(i);
        Vec2 place{x, std::min(view.max.y - belowTop, highest)};
        auto fish = copyAt(made[made.size() - 1 - static_cast<size_t>(i)], place + Vec2{0, 6}, sea);
        fish->setLocalScale(size);
        move(fish, place, 1.5f).after(0.2f * static_cast<float>(i)).then([this, fish] {
            moveBy(fish, {aside, 0}, randomFloat(3, 5)).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        });
        swimmers.push_back(fish);
    }
}

void SceneManagerAquariumPuzzle::letSwimOff() {
    for (auto& fish : std::exchange(swimmers, {})) {
        motion::stopAll(fish);
        moveBy(fish, {0, 7}, 0.8f).ease(Ease::quadIn).then([fish] { fish->destroy(); });
    }
}

/// The giant leaps out of its tank, table and wall give way, and all whom the child has made whole swim round it.
Routine SceneManagerAquariumPuzzle::swimFree() {
    constexpr float size = 0.48f, diverSize = 0.72f, farEnough = 12, patience = 3;
    letSwimOff();
    play(boingSmallSound);
    allDropItem[0]->object().hide();
    school->giant->show();
    copyAt(objectTemplate("core/effects/splash"), school->giant->position() + Vec2{0, 2.5f});
    moveBy(fishBowl, {-outOfSight, 0}, 1.2f).ease(Ease::quadIn);
    moveBy(wall, {0, 11}, 1.4f).ease(Ease::quadInOut);
    moveBy(table, {0, -5}, 1.2f).ease(Ease::quadInOut);

    float edge = mainCamera()->view().max.x + 2;
    for (size_t i = 0; i < std::min(made.size(), school->shape.size()); i++) {
        Vec2 place = school->shape[i];
        auto fish = copyAt(made[i], {place.x < 0 ? -edge : edge, 2 * place.y}, sea);
        school->join(fish, place, size, true);
        if (i % 4 == 0) play(fishSound, {.overlaps = true, .delay = 0.3f * static_cast<float>(i)});
    }
    float side = -3.3f;
    for (auto& diver : divers) {
        diver->child("Bubble")->show();
        diver->get<Animator>()->play("hang");
        school->join(diver, {side, -1.6f}, diverSize, false);
        side = -side;
    }
    co_await seconds(1.5f);
    school->get<Collider>()->setOn(true);
    help->hurry();
    Standstill standstill;
    while (school->led < farEnough && standstill.count() < patience) co_await nextFrame();
    school->rest();
    circleMaskForGameEndTransition->setPosition(mainCamera()->view().middle());
    gameOver();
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
