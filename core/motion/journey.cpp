/*
 * Shows at most one new place with each getOn(), however far the share has leapt; the place before
 * goes away once the new one has faded in.
 */
#include "core/motion/journey.h"

void Journey::getOn(float share) {
    // The size is tested first, since begins.at(shown) would throw after the last place.
    if (shown == places.size() || share < begins.at(shown)) return;
    Ref<Object> last = shown == 0 ? start : Ref<Object>(places[shown - 1]);
    auto next = places[shown++];
    next->colour.a = 0;
    next->show();
    fade(next, 1, 2).then([this, last] {
        if (!last) return;
        auto look = last->get<Group>();  // may be seen through the next one
        look ? void(fade(look, 0, 1).then([last] { last->hide(); })) : last->hide();
    });
}

void Journey::getAllOn(float share) {
    for (auto& one : findAll<Journey>()) one->getOn(share);
}

std::string Journey::mistakeInScene() const {
    return begins.size() == places.size() ? "" : "each place of a journey needs its share in begins";
}
