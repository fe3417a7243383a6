#include "games/mazes/rope_piece.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "games/mazes/walk_game.h"

// ---- The road

void RoadPit::dig(Colour earth, Colour top) {
    wall->colour = earth;
    surface->colour = top;
}

void RoadPit::mend() {
    scaleTo(surface, 1, 0.4f).ease(Ease::backOut);
    copyAt(objectTemplate("core/effects/puff"), surface->object().position());
}

// ---- The hole

bool WalkHole::needs(const Picture& shape) const { return filled < shapes.size() && shapes[filled] == shape; }

void WalkHole::glow() {
    auto hollow = &hollows.at(filled)->object();
    rest = hollow->localScale();
    glowing = scaleTo(hollow, rest * 1.2f, 0.5f).loops(0, Loop::backAndForth);
}

void WalkHole::fill() {
    size_t next = filled++;
    if (glowing.isRunning()) {
        glowing.stop();
        hollows.at(next)->object().setLocalScale(rest);
    }
    hollows.at(next)->picture = shapes.at(next);
    punchScale(hollows.at(next), {0.2f, 0.2f}, 0.4f);
    if (next + 1 < shapes.size()) return;
    get<Collider>()->setOn(false);
    if (pit) pit->mend();
    if (!expression) return;
    expression->object().show();
    static const std::vector<std::string> moods{"happy", "ooo", "sleepy", "angry", "mock1", "mock2", "annoyed"};
    expression->play(randomOf(moods));
}

// ---- The piece

void RopePiece::hangOn(Ref<Rope> to) {
    rope = to;
    setPosition(rope->hook()->position());
    after(0.5f, [this] { canTear = !isOffRope; });
}

void RopePiece::leaveRope() {
    isOffRope = true;
    canTear = false;
    rope->pulled = nullptr;
}

void RopePiece::hangAgain() {
    isOffRope = false;
    canTear = true;
    setPosition(rope->hook()->position());
}

void RopePiece::pressed() {
    WalkGameManager::instance->hideHint();
    Drag::pressed();
    if (isDragged && !isOffRope) rope->pulled = &object();
}

void RopePiece::frame() {
    Drag::frame();
    if (isOffRope || !rope) return;
    if (!isDragged) return setPosition(rope->hook()->position());
    if (!canTear || distance(object().localPosition(), rope->top()->localPosition()) <= tearsAt) return;
    leaveRope();
    play(WalkGameManager::instance->ropeBreakSound);
}

bool RopePiece::fits(const WalkHole& hole) const { return hole.needs(get<Sprite>()->picture); }

Ref<Object> RopePiece::ownPlace() const {
    for (auto& hole : findAll<WalkHole>())
        if (fits(*hole)) return hole;
    return nullptr;
}

void RopePiece::released() {
    if (isLetGo())
        if (auto hole = firstUnder<WalkHole>([this](auto& one) { return fits(one); }, {1, 1})) place(*hole);
    bool isRefused = isDragged && !isDropped, hangsOn = !isOffRope && (isOnlyTapped() || isTouchLost());
    endHold();
    if (isRefused && hangsOn) {
        rope->pulled = nullptr;  // it swings back
        arrivedHome();
    } else if (isRefused) {
        fallBack();
    }
}

void RopePiece::place(WalkHole& hole) {
    auto& game = *WalkGameManager::instance;
    settle();
    leaveRope();
    play(game.fitSound);
    hide();
    hole.fill();
    copyAt(objectTemplate("core/effects/success"), position());
    game.level->pieceFitted();
}

/// It comes off, swells a little and is gone below.
Tween RopePiece::fall() {
    leaveRope();
    scaleTo(this, object().localScale() + Vec2{0.2f, 0.2f}, 0.3f);
    return moveLocal(this, object().localPosition() - Vec2{0, 20}, 1).ease(Ease::backIn);
}

void RopePiece::fallBack() {
    play(WalkGameManager::instance->fallSound);
    onRefused(this);
    Vec2 size = object().localScale();
    fall().then([this, size] {
        hangAgain();
        arrivedHome();
        scaleTo(this, size, 0.2f);
    });
}

void RopePiece::fallAway() {
    motion::stopAll(this);
    letTakeNoMore();
    setCollider(false);
    fall();
}
