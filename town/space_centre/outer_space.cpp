#include "town/space_centre/outer_space.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace space_centre {

void Telescope::answer() {
    play("whoosh");
    punchTurn(this, 8, 0.4f);
    outerSpace->show();
}

void ViewCloser::tapped() {
    if (isTap()) outerSpace->hide();
}

void Planet::tapped() {
    play("boing-low");
    punchScale(&object(), {0.12f, -0.12f}, 0.5f);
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
    constexpr float edge = 1;
    Rect area = boundary->bounds(), view = mainCamera()->view();
    area.min.x = std::max(area.min.x, view.min.x + edge);
    area.max.x = std::min(area.max.x, view.max.x - edge);
    setPosition(area.nearest(touchingFinger().position() + offset));
}

void BlackHole::frame() {
    for (auto& one : findAll<SpaceFloater>())
        if (!one->isGone && distance(one->position(), position()) < reach) swallow(one);
}

void BlackHole::swallow(const Ref<SpaceFloater>& thing) {
    thing->fallInto(position());
    play("gulp", {.overlaps = true});
    get<Animator>()->play("lick");
}

Vec2 OuterSpace::placeOf(const Object& position) const {
    constexpr float tablet = 4 / 3.f;
    Vec2 screen = mainCamera()->view().size(), middle = this->position(), place = position.position();
    return {middle.x + (place.x - middle.x) * screen.x / screen.y / tablet, place.y};
}

void OuterSpace::enabled() {
    auto& slots = tube->slots;
    for (size_t i = 0; i < slots.size(); i++) {
        if (auto tray = slots[i]->get<Tray>()) tray->grow();  // in place of what the child has taken
        auto thing = slots[i]->first();
        if (!thing) continue;
        motion::finishAll(&thing->object());  // it may be growing
        auto made = copyAt(floater, placeOf(*places[i]), this);
        made->show();
        auto seen = copyLooks(thing, made);
        seen->setLocalPosition(thing->position() - thing->middle());
        seen->show();
        std::vector<Vec2> way{made->position()};
        while (way.size() < 7) way.push_back(placeOf(*randomOf(places)));
        made->get<SpaceFloater>()->drift(std::move(way));
        floating.push_back(made);
    }
}

void OuterSpace::disabled() {
    for (auto& one : floating) one->destroy();
    floating.clear();
}

std::string OuterSpace::mistakeInScene() const {
    return places.size() < tube->slots.size() ? "there are more slots than places in space" : "";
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
