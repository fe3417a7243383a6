/*
 * Sorts a joint into a paintable part by walking up its parents until a known branch turns up.
 */
#include "engine/figure_parts.h"

std::string_view partOf(const Skeleton& skeleton, std::string_view joint) {
    auto& joints = skeleton.joints();
    int index = skeleton.find(joint);
    auto hangsOn = [&](std::string_view branch) {
        for (int at = index; at >= 0; at = joints[at].parent)
            if (joints[at].plain == branch) return true;
        return false;
    };
    if (index < 0) return "";
    // Asked before the parts: a joint below both `hold` and `upper_arm` gets nothing, not `arms`.
    // Only `lid` and `brow` go with the head.
    for (auto own : {"eye", "cheek", "jaw", "hold"})
        if (hangsOn(own)) return joints[index].plain == "lid" || joints[index].plain == "brow" ? "head" : "";
    constexpr std::pair<std::string_view, std::string_view> parts[] = {
        {"head", "head"}, {"upper_arm", "arms"}, {"upper_leg", "legs"}, {"tail", "tail"}};
    for (auto& [branch, part] : parts)
        if (hangsOn(branch)) return part;
    return "body";
}
