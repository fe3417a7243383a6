/*
 * Ticking one toggle unticks the others of its group, and a tap cannot untick the one that is on
 * there.
 */
#include "engine/interface/toggle.h"

void Toggle::enabled() {
    if (mark) mark->setShown(isTicked);
}

void Toggle::tapped() {
    if (!isTicked || !object().getAbove<ToggleGroup>()) setTicked(!isTicked);
}

void Toggle::setTicked(bool to) {
    if (isTicked == to) return;
    isTicked = to;
    if (mark) mark->setShown(to);
    // The others are called with false, which skips this branch and ends the recursion; their
    // `onChanged` runs before this one's.
    if (auto group = object().getAbove<ToggleGroup>(); group && to)
        for (auto& other : group->object().allBelow<Toggle>(true))
            if (other != this) other->setTicked(false);
    onChanged();
}

int ToggleGroup::ticked() const {
    auto all = object().allBelow<Toggle>();
    auto found = std::find_if(all.begin(), all.end(), [](auto& one) { return one->isTicked; });
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}
