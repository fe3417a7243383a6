#include "rewards/ticket_playroom/playground/playground.h"

#include "engine/body.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "world/throwable.h"
#include "world/world.h"

namespace ticket_playroom {

ToySeat::ToySeat() {
    takes = "Throwable";
    size = 0.8f;
    steep = 0.5f;
}

// ---- The ladder

void LadderStep::ring() {
    World::soundFrom(xyloSound, position());
    if (!motion::isAnyRunning(&object())) punchScale(this, {0.08f, -0.25f}, 0.3f);
}

void LadderStep::contactBegan(Collider& other) {
    Ref<Throwable> toy = other.get<Throwable>();
    if (!toy || !toy->isLoose() || isBusy) return;
    ring();
    run(letThrough(toy));
}

/// The child may have put it there with the finger.
void LadderStep::contactStays(Collider& other) {
    if (auto toy = other.get<Throwable>(); toy && toy->middle().y > position().y) contactBegan(other);
}

Routine LadderStep::letThrough(Ref<Throwable> toy) {
    While busy(isBusy);
    constexpr float holds = 0.3f, pause = 0.1f;
    auto step = get<Collider>();
    co_await seconds(holds);
    step->isTrigger = true;
    if (toy && toy->isLoose()) toy->get<Body>()->speed = {(position().x - toy->middle().x) * 1.5f, -2};  // it stays on the ladder
    auto isFree = [&] {
        Rect area = step->bounds();
        return std::ranges::none_of(collidersInBox(area.middle(), area.size()), [](auto& one) {
            auto thing = one->template get<Throwable>();
            return thing && thing->isLoose();
        });
    };
    do co_await seconds(pause);
    while (!isFree());
    step->isTrigger = false;
}

// ---- What sounds

void ToyChime::answer() { World::soundFrom(clip, position()); }

void ToyChime::contactBegan(Collider& other) {
    if (auto toy = other.get<Throwable>(); toy && toy->isLoose()) answer();
}

constexpr float gentle = 150;  // degrees a second

void SeeSawBeam::pressDown(float x, float strength) { get<Body>()->spin = x > position().x ? -strength : strength; }

void SeeSawBeam::contactBegan(Collider& other) {
    constexpr float slow = 4, share = 30, strongest = 330, fastest = 13;
    auto toy = other.get<Throwable>();
    if (!toy || !toy->isLoose()) return;
    ToyChime::answer();
    pressDown(toy->middle().x, gentle);
    float fall = -toy->get<Body>()->speed.y;
    if (fall <= slow) return;
    pressDown(toy->middle().x, std::min(fall * share, strongest));
    Rect beam = get<Collider>()->bounds();
    for (auto& one : collidersInBox(beam.middle() + Vec2{0, 0.5f}, beam.size()))
        if (auto rider = one->get<Throwable>();
            rider && rider->isLoose() && (rider->middle().x - position().x) * (toy->middle().x - position().x) < 0)
            rider->shoot({0, std::min(fall * 1.1f, fastest)});
}

void SeeSawBeam::answer() {
    ToyChime::answer();
    pressDown(touchingFinger().position().x, gentle);
}

// ---- The boards

std::vector<Ref<SingingBoard>> SingingBoard::row() const {
    std::vector<Ref<SingingBoard>> boards;
    for (auto& one : object().parent()->children())
        if (auto board = one->get<SingingBoard>()) boards.push_back(board);
    return boards;
}

float SingingBoard::placeAt(int place) const { return spacing * (place - (row().size() - 1) / 2.f); }

void SingingBoard::started() {
    auto boards = row();
    id = static_cast<int>(std::ranges::find(boards, Ref<SingingBoard>(this)) - boards.begin());
    object().setLocalPosition({placeAt(id), object().localPosition().y});
}

void SingingBoard::pressed() {
    motion::stopAll(&object());
    grip = position().x - touchingFinger().position().x;
    World::soundFrom(clip, position());
}

void SingingBoard::dragged() {
    constexpr float following = 0.3f;
    int last = static_cast<int>(row().size()) - 1;
    Vec2 at = object().localPosition();
    float goal = touchingFinger().position().x + grip - object().parent()->position().x;
    at.x += (std::clamp(goal, placeAt(0), placeAt(last)) - at.x) * following;
    object().setLocalPosition(at);
    int now = std::clamp(static_cast<int>(std::lround(at.x / spacing + last / 2.f)), 0, last);
    for (int step = now > id ? 1 : -1; id != now; id += step)
        for (auto& other : row())
            if (other != this && other->id == id + step) {
                other->id = id;
                other->goHome();
            }
}

void SingingBoard::released() { goHome(); }

void SingingBoard::goHome() {
    World::soundFrom(clip, position());
    moveLocal(this, {placeAt(id), object().localPosition().y}, 0.2f);
}

}  // namespace ticket_playroom
