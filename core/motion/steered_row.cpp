#include "core/motion/steered_row.h"

Ref<Steered> steerRow(const std::vector<Ref<Object>>& row, float apart) {
    constexpr float halfWidth = 1.6f;
    auto leader = row.at(0)->add<Steered>();
    leader->inRow = true;
    leader->apart = apart;
    leader->followers.assign(row.begin() + 1, row.end());
    leader->low.x = apart * static_cast<float>(leader->followers.size()) + halfWidth;
    return leader;
}
