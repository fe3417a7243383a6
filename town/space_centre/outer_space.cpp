#include "town/space_centre/outer_space.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace space_centre {

void Telescope::answer() {
    play(tap);
    punchTurn(this, 8, 0.4f);
    outerSpace->show();
}

// ---- What floats

void SpaceFloater::drift(std::vector<Vec2> places) {
    follow(this, std::move(places), 40, false).ease(Ease::linear).loops(0, Loop::backAndForth);
    turnBy(this, randomInt(0, 2) ? 360.f : -360.f, randomFloat(14, 22)).ease(Ease::linear).loops(0);
}

void SpaceFloater::pressed() {
    if (isGone) return;
    play("boing-small");
    punchScale(&object(), {0.3f, 0.3f}, 0.5f);
}

void SpaceFloater::fallInto(Vec2 hole) {
    isGone = true;
    motion::stopAll(&object());
    turnBy(this, 540, 0.5f);
    move(this, hole, 0.5f);
    scaleTo(this, 0, 0.5f);
}

void BlackHole::pressed() { offset = position() - touchingFinger().position(); }

void BlackHole::dragged() {
    Rect area = boundary->bounds();
    Vec2 to = touchingFinger().position() + offset;
    setPosition({std::clamp(to.x, area.min.x, area.max.x), std::clamp(to.y, area.min.y, area.max.y)});
}

void BlackHole::frame() {
    for (auto& one : findAll<SpaceFloater>())
        if (!one->isGone && distance(one->position(), position()) < reach) {
            one->fallInto(position());
            play(collided, {.overlaps = true});
            get<Animator>()->play("lick");
        }
}

void OuterSpace::enabled() {
    auto& slots = spaceRocksTubeController->slots;
    for (size_t i = 0; i < slots.size(); i++) {
        auto thing = slots[i]->first();
        if (!thing) continue;
        motion::finishAll(&thing->object());  // it may be growing
        auto made = copyAt(floater, movePositions[i]->position(), this);
        made->show();
        auto seen = copyLooks(thing, made);
        seen->setLocalPosition(thing->position() - thing->middle());
        seen->show();
        std::vector<Vec2> way{made->position()};
        while (way.size() < 7) way.push_back(randomOf(movePositions)->position());
        made->get<SpaceFloater>()->drift(std::move(way));
        storeCurrentList.push_back(made);
    }
}

void OuterSpace::disabled() {
    for (auto& one : storeCurrentList) one->destroy();
    storeCurrentList.clear();
}

std::string OuterSpace::mistakeInScene() const {
    return movePositions.size() < spaceRocksTubeController->slots.size() ? "there are more slots than places in space" : "";
}

void EndlessStars::frame() {
    auto& pieces = object().children();
    for (Object* piece : pieces) {
        Vec2 place = piece->localPosition() - Vec2{0, speed * frameSeconds()};
        if (place.y <= -height) place.y += height * static_cast<float>(pieces.size());
        piece->setLocalPosition(place);
    }
}

}  // namespace space_centre
