#include "petcare/mud_room/playing_corner/playing_corner.h"

#include "engine/animator.h"
#include "world/ground.h"
#include "world/world.h"

namespace playing_corner {

using mud_room::MudPet;

// ---- Toys

Ref<MudPet> Toy::petBelow() const {
    for (auto& one : collidersInCircle(middle(), 0.3f))
        if (auto pet = one->get<MudPet>(); pet && !pet->isSleeping() && !pet->isCarried() && !pet->isFalling()) return pet;
    return nullptr;
}

Routine Toy::missing(Vec2 speed) {
    auto pet = std::exchange(isHoppingAway, false) ? nullptr : petBelow();
    if (!pet) return Movable::missing(speed);
    for (auto& one : findAll<Toy>())
        if (one->friendly == pet) one->friendly = nullptr;  // it plays with one at a time
    friendly = pet;
    return isHugged || pet->spot() ? beHugged(pet) : playWith(pet);
}

Routine Toy::hopTo(Vec2 place) {
    co_await run(fly(place + Vec2{0, 0.2f}, 7));
    co_await run(fallTo(place.y));
}

void Toy::hopAway() {
    isHoppingAway = true;
    throwOut({World::openSide(position()) * 2.4f, 4});
}

Routine Toy::playWith(Ref<MudPet> pet) {
    Vec2 foot = pet->position();
    co_await run(hopTo(foot - Vec2{0, 0.3f}));
    if (!pet || pet->position() != foot) co_return endPlay();
    pet->react(state, {}, playing);
    pet->get<Figure>()->lookAt(&object());
    get<Animator>()->play(state);
    while (pet && friendly && pet->reaction() == state) co_await nextFrame();
    endPlay();
    hopAway();
}

/// It hangs in the pet's arms and sways with it.
Routine Toy::beHugged(Ref<MudPet> pet) {
    auto arms = [&] { return pet->get<Figure>()->point("chest") - Vec2{0, 0.42f}; };
    co_await run(fly(arms(), 9));
    if (!pet || distance(position(), arms()) > 1) co_return void(run(fall({})));
    pet->react(state, {}, playing);
    pet->say("happy");
    while (pet && friendly && pet->reaction() == state) {
        setPosition(arms());
        co_await nextFrame();
    }
    endPlay();
    hopAway();
}

/// Whoever takes it away ends the game.
void Toy::moved() {
    Movable::moved();
    if (isCarried()) endPlay();
}

void Toy::endPlay() {
    auto pet = std::exchange(friendly, nullptr);
    if (auto animator = get<Animator>()) animator->reset();
    if (!pet) return;
    pet->endReaction(state);
}

// ---- Television

std::string Television::mistakeInScene() const {
    return films.size() < 2 || films.size() != sounds.size() ? "it needs two films, and a sound for each" : "";
}

void Television::answer() {
    constexpr float hall = 6;
    punchScale(&object(), {0.05f, -0.05f}, 0.3f);
    World::soundFrom("click", position());
    films[shown]->hide();
    shown = (shown + 1) % films.size();
    films[shown]->show();
    World::soundFrom(sounds[shown], position());
    run(switchOver());
    for (auto& pet : findAll<MudPet>())
        if (pet->isFree() && distance(pet->position(), position()) < hall) {
            pet->react("clap");
            pet->get<Figure>()->lookAt(screen);
        }
}

/// The new picture opens from a bright line.
Routine Television::switchOver() {
    screen->setLocalScale({1, 0.04f});
    co_await scaleTo(screen, 1, 0.25f).ease(Ease::quadOut);
}

// ---- Photographs

/// Pushed off its peg by the next one it falls.
Routine WallPhoto::missing(Vec2 speed) { return speed != Vec2{} || Ground::at(position()) ? Movable::missing(speed) : stick(); }

/// In front of what stands at the wall; what came off a tall pile not above the view.
Routine WallPhoto::stick() {
    float above = get<Collider>()->bounds().max.y - World::instance->to.y;
    if (above > 0) setPosition(position() - Vec2{0, above});
    land();
    float depth = object().depth();
    for (auto& one : collidersInBox(middle(), {0.8f, 0.8f})) {
        auto thing = one->object().getAbove<Movable>();
        bool isInItsPlace = thing && thing->spot() && !thing->spot()->holder();
        if (!thing || isInItsPlace) depth = std::min(depth, one->object().depth() - 0.001f);
    }
    object().setDepth(depth);
    co_return;
}

void WallCamera::started() {
    InstantCamera::started();
    home = eye->position();
}

void WallCamera::answer() {
    if (isBusy) return World::soundFrom("click", position());
    isBusy = true;
    after(1.1f, [this] { isBusy = false; });
    lookAtFaces();
    InstantCamera::answer();
}

/// Whoever stands further in front of the paper stands lower.
void WallCamera::lookAtFaces() {
    constexpr float chin = 0.6f;
    eye->setPosition(home);
    Rect view = eye->view();
    float down = 0;
    for (auto& pet : findAll<MudPet>())
        if (Vec2 mouth = pet->get<Figure>()->point("mouth"); mouth.x > view.min.x && mouth.x < view.max.x)
            down = std::max(down, view.min.y + chin - mouth.y);
    eye->setPosition(home - Vec2{0, down});
}

/// The oldest one makes room. Whoever stands there now is proud of the new one.
void WallCamera::printed(Movable& photo) {
    for (auto& pet : findAll<MudPet>())
        if (pet->isFree() && eye->view().holds(pet->middle())) {
            pet->react("clap");
            pet->say("happy");
            pet->get<Figure>()->lookAt(&photo.object());
        }
    auto place = places[next++ % places.size()];
    if (auto old = place->first()) {
        World::effectAt(objectTemplate("core/effects/puff"), old->middle());
        old->destroy();
    }
    photo.flyTo(*place);
}

}  // namespace playing_corner
