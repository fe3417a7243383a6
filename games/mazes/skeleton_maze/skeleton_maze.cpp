#include "games/mazes/skeleton_maze/skeleton_maze.h"

#include "core/drag/joins_in.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "games/mazes/engine/walker.h"

namespace skeleton_maze {

// ---- The skeleton

namespace {
constexpr Colour shadow{0, 0, 0, 0.47f};
constexpr Colour white{1, 1, 1, 1};
constexpr Vec2 feet{0, -0.88f};  // of who runs through a tunnel, from its middle
}  // namespace

void Skeleton::started() {
    for (auto& bone : SkeletonMaze::instance->allBones) roots.push_back(bone->get<Bone>()->joint);
    for (auto& root : roots) tintBone(root, shadow);
}

/// Every joint belongs to the nearest bone above it.
void Skeleton::tintBone(const std::string& joint, const Colour& colour) {
    auto& joints = figure->puppet().skeleton().joints();
    for (auto& one : joints) {
        auto* at = &one;
        while (at->parent >= 0 && std::ranges::find(roots, at->name) == roots.end())
            at = &joints[static_cast<size_t>(at->parent)];
        if (at->name == joint) figure->tintLayer(one.name, colour);
    }
}

void Skeleton::take(FoundThing& item) {
    if (auto bone = item.get<Bone>()) {
        tintBone(bone->joint, white);
        arrangedBones.push_back(bone->joint);
    } else if (auto worn = figure->object().child("Worn" + item.name()))
        worn->show();
    figure->get<Animator>()->play("giggle");
}

void Skeleton::glow(const std::vector<Colour>& colours) {
    bool isOneForAll = randomInt(0, 2) == 0;
    Colour first = randomOf(colours);
    for (auto& joint : arrangedBones) tintBone(joint, isOneForAll ? first : randomOf(colours));
}

void Skeleton::unglow() {
    for (auto& joint : arrangedBones) tintBone(joint, white);
}

void Skeleton::pressed() {
    if (SkeletonMaze::instance->stage->isShown()) SkeletonMaze::instance->copyMove(figure, "happy");
}

// ---- What the dog comes by

void Eruption::entered(MazeFigure& dog) {
    constexpr float high = 3.8f, upwards = 0.6f;
    SwitchTile::entered(dog);
    if (motion::isAnyRunning(dog.look)) return;  // it is still in the air
    moveLocal(dog.look, {0, high}, upwards).ease(Ease::quadOut).loops(2, Loop::backAndForth);
    turnBy(dog.look, 720, 2 * upwards).ease(Ease::linear);
}

void GhostBrew::entered(MazeFigure& dog) {
    constexpr float enchanted = 3.5f;
    BubbleTile::entered(dog);
    Ref<Object> real = dog.characterAnimator->objectPointer(), ghost = dog.look->child("Ghost");
    auto change = [real, ghost](bool isGhost) {
        copyAt(objectTemplate("core/effects/puff"), ghost->position() + Vec2{0, 0.8f});
        ghost->setShown(isGhost);
        real->setShown(!isGhost);
    };
    change(true);
    changingBack.stop();
    changingBack = after(enchanted, [change] { change(false); });
}

void GiantMushroom::entered(MazeFigure& dog) {
    constexpr float giant = 1.6f, enchanted = 3, growing = 0.4f;
    PopTile::entered(dog);
    if (std::exchange(isGiant, true)) return;
    Ref<Object> real = dog.characterAnimator->objectPointer();
    Vec2 usual = real->localScale();
    scaleTo(real, usual * giant, growing).ease(Ease::backOut);
    after(enchanted, [this, real, usual] { scaleTo(real, usual, growing).then([this] { isGiant = false; }); });
}

// ---- The mazes

void SkeletonMaze::started() {
    enterGame();
    deal();
    startLevel();
}

/// A third of the bones for each maze, and three garments: the first two, and another one. They lie anywhere, but never all in
/// the first two mazes.
void SkeletonMaze::deal() {
    auto bones = allBones;
    shuffle(bones);
    std::vector<Ref<Object>> others(allGarments.begin() + 2, allGarments.end());
    std::vector<Ref<Object>> garments{allGarments[0], allGarments[1], randomOf(others)};
    size_t first = static_cast<size_t>(randomInt(0, 3)), second = static_cast<size_t>(randomInt(static_cast<int>(first), 3));
    std::array<size_t, 4> ends{0, first, second, 3};
    for (size_t level = 0; level < 3; level++) {
        auto& share =
            shares.emplace_back(bones.begin() + level * bones.size() / 3, bones.begin() + (level + 1) * bones.size() / 3);
        share.insert(share.end(), garments.begin() + ends[level], garments.begin() + ends[level + 1]);
    }
}

std::vector<Ref<Object>> SkeletonMaze::itemsOf(int level) { return shares.at(static_cast<size_t>(level)); }

void SkeletonMaze::pointLit(WayPoint& point) {
    constexpr Vec2 ground{0.5f, -0.9f};
    if (sung % 2 == 0) copyAt(blooms[sung / 2 % blooms.size()], point.position() + ground, level);
    play(song[sung++ % song.size()], {.overlaps = true});
}

void SkeletonMaze::levelOpened() {
    constexpr float large = 1.3f;
    for (auto& find : level->object().allBelow<CollectableTile>()) {
        copy(gleam, find);
        find->object().setLocalScale(find->object().localScale() * large);
    }
    if (curLevel == 2) leaveCasket();
}

void SkeletonMaze::frame() {
    MazeGameManager::frame();
    uncoverFinds();
    runAlong();
}

/// What the edge of the view would cut off is seen only when the view has gone on.
void SkeletonMaze::uncoverFinds() {
    constexpr float half = 1.1f, pace = 5;
    Rect view = mainCamera()->view();
    for (auto& find : findAll<CollectableTile>()) {
        if (find->collected) continue;
        bool isWhole = find->position().x > view.min.x + half && find->position().x < view.max.x - half;
        float& alpha = find->get<Sprite>()->colour.a;
        alpha = std::clamp(alpha + (isWhole ? pace : -pace) * frameSeconds(), 0.f, 1.f);
        for (Object* light : find->object().children()) light->setShown(alpha > 0.5f);
    }
}

// ---- The skeleton runs along

/// It looks for its last bones itself.
void SkeletonMaze::leaveCasket() {
    constexpr float inTunnel = 0.46f, travel = 2.3f;
    auto bones = skeleton->figure;
    restingPlace = bones->object().localPosition();
    restingSize = bones->object().localScale();
    bones->object().setParent(nullptr);
    Vec2 start = level->placeOf(level->way.find('S'));
    track.begin(start + feet - Vec2{0.9f, 0});
    bones->get<Animator>()->play("run");
    scaleTo(bones, inTunnel, travel);
    jump(bones, track.behind(0), 0.6f, 5, travel).then([this, bones] {
        runsAlong = true;
        bones->get<Animator>()->play("idle");
    });
}

void SkeletonMaze::runAlong() {
    constexpr float behind = 1.7f, portal = 2, pace = 9;
    if (!runsAlong || !character) return;
    Vec2 dog = character->position() + feet;
    if (distance(track.behind(0), dog) > portal) track.begin(dog);
    track.goTo(dog);
    auto bones = skeleton->figure;
    Vec2 before = bones->position(), goal = track.behind(behind),
         place = distance(before, goal) > 2 * portal ? goal : towards(before, goal, pace * frameSeconds());
    bones->setPosition(place);
    const std::string state = distance(before, place) > 0.01f ? "run" : "idle";
    if (bones->get<Animator>()->state() != state) bones->get<Animator>()->play(state);
    if (std::abs(place.x - before.x) > 0.01f)
        bones->object().setLocalScale(
            {std::copysign(bones->object().localScale().x, place.x - before.x), bones->object().localScale().y});
}

void SkeletonMaze::mazeLeft() {
    if (!std::exchange(runsAlong, false)) return;
    auto bones = skeleton->figure;
    bones->object().setParent(workshop);
    bones->get<Animator>()->play("idle");
    play(moveSound);
    scaleTo(bones, restingSize, 0.7f);
    jump(bones, workshop->position() + restingPlace, 1.5f, 1, 0.7f);
}

/// What there is of the skeleton tries its legs already.
Routine SkeletonMaze::rejoice() {
    auto figure = skeleton->figure;
    figure->get<Animator>()->play("dance");
    copyAt(objectTemplate("core/effects/confetti"), workshop->position() + Vec2{0, 5});
    co_await seconds(1.6f);
    figure->get<Animator>()->play("idle");
    goOn();
}

// ---- The dance

Routine SkeletonMaze::wakeUp() {
    auto figure = skeleton->figure;
    co_await seconds(1);
    fade(casket->get<Sprite>(), 0, 1);
    figure->get<Animator>()->play("skele jump");
    play(moveSound);
    danceFloor->show();
    scaleTo(figure, figure->object().localScale() * 1.25f, 1.25f);
    co_await jump(figure, figure->position() + Vec2{0, -0.4f}, 0.8f, 1, 1.25f);
    inventoryAnimator->hide();
    stage->show();
    for (auto& box : musicBox) {
        Vec2 place = box->localPosition();
        box->setLocalPosition(place + Vec2{0, 8});
        box->show();
        moveLocal(box, place, 1).ease(Ease::bounceOut);
    }
    co_await seconds(1);
    SoundManager::instance->playBackgroundMusic(danceMusic, true);
    skeletonDance();
    digger->show();
    JoinsIn::call();
}

void SkeletonMaze::skeletonDance() {
    static const std::array<std::string, 3> dances{"dance", "dance2", "dance2 alt"};
    bool boxesDance = randomInt(0, 2) == 1;
    for (auto& box : musicBox) box->get<Animator>()->play(boxesDance ? "swing" : "idle");
    skeleton->figure->get<Animator>()->play(dances[static_cast<size_t>(danceMove++ % 3)]);
}

void Dancer::answer() {
    if (!SkeletonMaze::instance->stage->isShown()) return Onlooker::answer();
    play(laugh, {.overlaps = true});
    SkeletonMaze::instance->copyMove(&object(), move);
}

void SkeletonMaze::copyMove(Ref<Object> leader, const std::string& move) {
    constexpr float high = 1.1f, leap = 0.6f, late = 0.25f, danceOn = 1.6f;
    hasLed = true;
    auto doIt = [this, move](Ref<Object> who) {
        who->get<Animator>()->play(move);
        if (motion::isAnyRunning(who)) return;  // it leaps already
        moveBy(who, {0, high}, leap / 2).ease(Ease::quadOut).loops(2, Loop::backAndForth);
    };
    std::vector<Ref<Object>> others{skeleton->figure};
    for (auto& one : findAll<Dancer>()) others.push_back(one);
    std::erase(others, leader);
    doIt(leader);
    after(late, [others, doIt] { std::ranges::for_each(others, doIt); });
    dancingOn.stop();
    dancingOn = after(danceOn, [this] {
        JoinsIn::goOn();
        skeleton->figure->get<Animator>()->play("dance");
    });
}

void SkeletonMaze::lightSwitch() {
    lightOn = !lightOn;
    darkBg->setShown(!lightOn);
    lightButton->child("On")->setShown(!lightOn);
    lightButton->child("Off")->setShown(lightOn);
    if (lightOn)
        skeleton->unglow();
    else
        skeleton->glow(neonColours);
}

void SkeletonMaze::playButtonSound() { SoundManager::instance->playButtonSound(); }

/// In the dance it shows once who can be touched.
HelpingHand::Move SkeletonMaze::placingMove() {
    if (!stage->isShown()) return MazeGameManager::placingMove();
    return {hasLed ? nullptr : digger};
}

}  // namespace skeleton_maze
