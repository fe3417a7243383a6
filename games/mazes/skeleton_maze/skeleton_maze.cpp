#include "games/mazes/skeleton_maze/skeleton_maze.h"

#include "engine/sprite.h"
#include "engine/touch.h"

namespace skeleton_maze {

// ---- The skeleton

namespace {
constexpr Colour shadow{0, 0, 0, 0.47f};
constexpr Colour white{1, 1, 1, 1};
}  // namespace

void Skeleton::started() {
    for (auto& bone : SkeletonMaze::instance->bones) roots.push_back(bone->get<Bone>()->joint);
    for (auto& root : roots) tintBone(root, shadow);
}

/// Every joint belongs to the nearest bone above it.
void Skeleton::tintBone(const std::string& joint, const Colour& colour) {
    auto& joints = figure->puppet().skeleton().joints();
    for (auto& one : joints) {
        auto* at = &one;
        while (at->parent >= 0 && std::ranges::find(roots, at->name) == roots.end()) at = &joints[at->parent];
        if (at->name == joint) figure->tintLayer(one.name, colour);
    }
}

void Skeleton::take(FoundThing& item) {
    if (auto bone = item.get<Bone>()) {
        tintBone(bone->joint, white);
        ownBones.push_back(bone->joint);
    } else if (auto worn = figure->object().child("Worn" + item.name()))
        worn->show();
    figure->get<Animator>()->play("giggle");
}

void Skeleton::glow(const std::vector<Colour>& colours) {
    bool isOneForAll = randomInt(0, 2) == 0;
    Colour first = randomOf(colours);
    for (auto& joint : ownBones) tintBone(joint, isOneForAll ? first : randomOf(colours));
}

void Skeleton::unglow() {
    for (auto& joint : ownBones) tintBone(joint, white);
}

// ---- The mazes

void SkeletonMaze::started() {
    beginGame();
    deal();
    startLevel();
}

/// A third of the bones for each maze, and three garments: the first two, and another one. They lie anywhere, but never all in
/// the first two mazes.
void SkeletonMaze::deal() {
    shuffle(bones);
    std::vector<Ref<Object>> others(garments.begin() + 2, garments.end());
    std::vector<Ref<Object>> worn{garments[0], garments[1], randomOf(others)};
    size_t first = randomInt(0, 3), second = randomInt(static_cast<int>(first), 3);
    std::array<size_t, 4> ends{0, first, second, 3};
    for (size_t level = 0; level < 3; level++) {
        auto& share =
            shares.emplace_back(bones.begin() + level * bones.size() / 3, bones.begin() + (level + 1) * bones.size() / 3);
        share.insert(share.end(), worn.begin() + ends[level], worn.begin() + ends[level + 1]);
    }
}

std::vector<Ref<Object>> SkeletonMaze::itemsOf(int level) { return shares.at(level); }

void SkeletonMaze::pointLit() { play(song[sung++ % song.size()], {.overlaps = true}); }

// ---- The dance

Routine SkeletonMaze::wakeUp() {
    auto figure = skeleton->figure;
    co_await seconds(1);
    fade(casket->get<Sprite>(), 0, 1);
    figure->get<Animator>()->play("leap");
    play(moveSound);
    co_await jump(figure, figure->position() + Vec2{0, -0.4f}, 0.8f, 1, 1.25f);
    inventory->hide();
    stage->show();
    letEachFingerHold();  // both hands tap
    for (auto& box : musicBoxes) {
        Vec2 place = box->localPosition();
        box->setLocalPosition(place + Vec2{0, 8});
        box->show();
        moveLocal(box, place, 1).ease(Ease::bounceOut);
    }
    co_await seconds(1);
    SoundManager::instance->playMusic(danceMusic, true);
    skeletonDance();
}

void SkeletonMaze::skeletonDance() {
    static const std::array<std::string, 3> dances{"dance", "jig", "clap_along"};
    bool boxesDance = randomInt(0, 2) == 1;
    for (auto& box : musicBoxes) box->get<Animator>()->play(boxesDance ? "swing" : "idle");
    skeleton->figure->get<Animator>()->play(dances[danceMove++ % dances.size()]);
}

void SkeletonMaze::lightSwitch() {
    lightOn = !lightOn;
    darkness->setShown(!lightOn);
    lightButton->child("On")->setShown(!lightOn);
    lightButton->child("Off")->setShown(lightOn);
    if (lightOn)
        skeleton->unglow();
    else
        skeleton->glow(neonColours);
}

void SkeletonMaze::playButtonSound() { playClick(); }

}  // namespace skeleton_maze
