#include "games/colouring/pads/later_tools.h"

void LaterTools::show(bool areShown) {
    object().setShown(!areShown);
    for (auto& tool : tools) tool->setShown(areShown);
}

void LaterTools::bring() {
    show(true);
    for (auto& tool : tools) punchScale(tool, {0.2f, 0.2f}, 0.4f);
}
