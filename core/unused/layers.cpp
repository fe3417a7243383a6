/*
 * Raises everything drawn below an object by a fixed amount, once, when it is created; what is
 * added later keeps its order.
 */
#include "core/unused/layers.h"

namespace {

bool isMask(const Visual& visual) { return dynamic_cast<const Mask*>(&visual); }

}  // namespace

void SortingOrderSet::created() {
    for (auto& one : object().allBelow<Visual>(true)) {
        // Masks are left alone unless asked for, and only they change their layer.
        if (isMask(*one) && !resetCustomRangeAlso) continue;
        if (isMask(*one)) one->setLayer(layerName);
        one->lift(incrementOrderValue);
    }
}
