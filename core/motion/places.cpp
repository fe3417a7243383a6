#include "core/motion/places.h"

#include "engine/group.h"
#include "engine/motion.h"

void Places::goTo(int place) {
    Ref<Object> goal;
    if (place >= 0) goal = object().child(place);
    for (auto& one : object().children()) {
        bool isGoal = one == goal;
        if (!isGoal && !one->isShown()) continue;
        auto look = one->get<Group>();
        if (!one->isShown()) look->colour.a = 0;
        one->show();
        motion::stopAll(look);
        fade(look, isGoal ? 1 : 0, 0.5f).then([look, isGoal] { look->object().setShown(isGoal); });
    }
}

std::string Places::mistakeInScene() const {
    for (auto& one : object().children())
        if (!one->get<Group>()) return one->name + " has no Group to fade with";
    return {};
}
