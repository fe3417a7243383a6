/*
 * Turns the events of carrying into glances and moods: the figure looks after what is held and
 * looks around again once that is accepted, refused or the figure itself is tapped.
 */
#include "core/drag/onlooker.h"

#include "core/drag/drag.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/on_its_way.h"

void Onlooker::created() {
    Drag::onHeld.listen(this, &Onlooker::watch);
    Drag::onAccepted.listen(this, [this](Ref<Object>) { cheer(); });
    Drag::onRefused.listen(this, [this](Ref<Object>) { react(wrong); });
}

std::string Onlooker::mistakeInScene() const {
    auto animator = get<Animator>();
    if (!animator) return "an onlooker needs a figure";
    // These are the states that `react` and `answer` play, so a scene that names one the figure
    // lacks is caught here.
    for (auto& state : {right, wrong, touched})
        if (!animator->knows(state)) return "the onlooker's figure has no state " + state;
    return "";
}

void Onlooker::watch(Ref<Object> carried) { get<Figure>()->lookAt(carried); }

void Onlooker::react(const std::string& state) {
    get<Figure>()->lookAround();
    if (!motion::isOnItsWay(this)) get<Animator>()->playAnew(state);  // else it would slide along
}

void cheerAll() {
    for (auto& friendly : findAll<Onlooker>()) friendly->cheer();
}

void Onlooker::answer() {
    play(laugh);
    get<Figure>()->lookAround();
    playInBetween(*this, get<Animator>(), touched);
}
