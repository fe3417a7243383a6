/*
 * Splits a picture into parts, each a patch of touching bricks of one colour, and picks a movement
 * for each from its size, its colour and where it touches others. learn has to run first; its list
 * counts bricks like the children of the object, so brick 7 is child 7 throughout. A part is awake
 * while its since is 0 or more: look and wakeAll bring that about, and frame then swings or rolls
 * the bricks about the part's joint.
 */
#include "games/colouring/living_bricks.h"

#include <algorithm>

#include "core/paint/cell_grid.h"
#include "engine/animator.h"
#include "engine/sprite.h"

void LivingBricks::learn(const std::vector<Colour>& colours, int columns, const Colour& dark) {
    parts.clear();
    for (Object* brick : object().children()) calm(*brick);
    CellGrid grid{columns, static_cast<int>(colours.size()) / columns};
    std::vector<bool> isTaken(colours.size());
    for (size_t first = 0; first < colours.size(); first++) {
        if (isTaken[first] || colours[first] == Colour()) continue;
        Part part{.colour = colours[first], .phase = static_cast<float>(parts.size())};
        grid.flood(
            first, [&](size_t cell) { return !isTaken[cell] && colours[cell] == colours[first]; },
            [&](size_t cell) {
                isTaken[cell] = true;
                part.bricks.push_back(cell);
            });
        // findWay and wake need rising order: with ten columns a two by two wheel is 23, 24, 33,
        // 34, and its third brick is the first plus ten.
        std::ranges::sort(part.bricks);
        parts.push_back(std::move(part));
    }
    for (auto& part : parts) findWay(part, colours, columns, dark);
    if (parts.empty()) return;
    auto body = std::ranges::max_element(parts, {}, [](auto& part) { return part.bricks.size(); });
    body->way = Way::stays;  // on which the others hang
}

void LivingBricks::findWay(Part& part, const std::vector<Colour>& colours, int columns, const Colour& dark) const {
    constexpr float atEnd = 0.5f;   // of the way from its middle to its end
    constexpr size_t asWindow = 4;  // more light would only look pale
    CellGrid grid{columns, static_cast<int>(colours.size()) / columns};
    Vec2 middle, joint;
    float touching = 0;
    for (size_t brick : part.bricks) {
        middle += placeOf(brick) / static_cast<float>(part.bricks.size());
        grid.beside(brick, [&](size_t other) {
            if (colours[other] == Colour() || colours[other] == part.colour || colours[other] == dark) return;
            joint += (placeOf(brick) + placeOf(other)) / 2;
            touching++;
        });
    }
    // A bar of five bricks, each 0.8 wide, that is held at one end has its joint 2 from its middle
    // and an end of 2: more than half, so it swings. Held along its whole length, the joint is
    // only 0.4 away, and it stays.
    part.joint = touching > 0 ? joint / touching : middle;
    float end = blockSize / 2;
    for (size_t brick : part.bricks) end = std::max(end, distance(placeOf(brick), middle) + blockSize / 2);
    bool isDark = part.colour == dark;
    if (isDark && part.bricks.size() == 1)
        part.way = Way::opens;
    else if (isDark && part.bricks.size() == 4 && part.bricks[2] == part.bricks[0] + static_cast<size_t>(columns)) {
        part.way = Way::rolls;
        part.joint = middle;
    } else if (distance(part.joint, middle) > atEnd * end)
        part.way = Way::swings;
    else
        part.way = !isDark && part.bricks.size() <= asWindow ? Way::twinkles : Way::stays;
}

bool LivingBricks::look(int brick) {
    auto part = std::ranges::find_if(
        parts, [&](auto& one) { return std::ranges::find(one.bricks, static_cast<size_t>(brick)) != one.bricks.end(); });
    if (part == parts.end()) return false;
    bool isWhole =
        std::ranges::all_of(part->bricks, [&](size_t one) { return object().child(one)->get<Sprite>()->colour == part->colour; });
    // Nothing has changed if a whole part is awake or an unfinished one asleep. Otherwise a part
    // that lost a colour goes back to sleep, and look says false for it.
    if (isWhole == (part->since >= 0)) return false;
    isWhole ? wake(*part) : sleep(*part);
    return isWhole;
}

std::vector<int> LivingBricks::restOf(int brick) const {
    constexpr size_t large = 6;
    constexpr float most = 0.6f;
    for (auto& part : parts) {
        if (part.bricks.size() < large || std::ranges::find(part.bricks, static_cast<size_t>(brick)) == part.bricks.end())
            continue;
        std::vector<int> bare;
        for (size_t one : part.bricks)
            if (!(object().child(one)->get<Sprite>()->colour == part.colour)) bare.push_back(static_cast<int>(one));
        // Of 12 bricks up to 4 may be bare, as 0.4 * 12 is 4.8; with 5 the list returned is empty.
        if (static_cast<float>(bare.size()) <= (1 - most) * static_cast<float>(part.bricks.size())) return bare;
    }
    return {};
}

void LivingBricks::wakeAll() {
    for (auto& part : parts)
        if (part.since < 0) wake(part);
}

int LivingBricks::awake() const {
    return static_cast<int>(std::ranges::count_if(parts, [](auto& part) { return part.since >= 0; }));
}

/// A wave goes through its bricks.
void LivingBricks::wake(Part& part) {
    constexpr float apart = 0.03f;
    part.since = 0;
    for (size_t i = 0; i < part.bricks.size(); i++) {
        auto brick = object().child(part.bricks[i]);
        if (auto animator = brick->get<Animator>()) after(apart * static_cast<float>(i), [animator] { animator->play("wakes"); });
        if (part.way == Way::opens) copy(eye, brick);
        if (part.way == Way::twinkles) copy(twinkle, brick);
    }
}

void LivingBricks::sleep(Part& part) {
    part.since = -1;
    for (size_t one : part.bricks) calm(*object().child(one));
}

void LivingBricks::calm(Object& brick) {
    brick.setSway({});
    // Whatever lies on a brick goes, eyes and twinkles alike, so nothing lasting may be its child.
    for (Object* above : brick.children()) above->destroy();
}

void LivingBricks::frame() {
    constexpr float far = 11, often = 5, turnsASecond = 0.5f, beginning = 0.5f;
    for (auto& part : parts) {
        if (part.since < 0) continue;
        part.since += frameSeconds();
        float turn = 0;
        // The swing grows over the first half second, since the phase would otherwise let a part
        // jump when it wakes.
        if (part.way == Way::swings)
            turn = far * std::sin(part.since * often + part.phase) * std::min(1.f, part.since / beginning);
        else if (part.way == Way::rolls)
            turn = -360 * turnsASecond * part.since;
        else
            continue;
        for (size_t one : part.bricks) {
            // The offset carries each brick round the joint while it turns by the same angle
            // itself, so the part moves as one piece: at 180 degrees an arm of 0.4, 0.4 gives an
            // offset of -0.8, -0.8.
            Vec2 arm = placeOf(one) - part.joint;
            object().child(one)->setSway({turned(arm, turn) - arm, turn, {}});
        }
    }
}
