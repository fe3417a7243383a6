#include "core/permissions/permissions.h"

std::function<void(const std::string&, std::function<void(Permission)>)> requestPermission =
    [](const std::string&, std::function<void(Permission)> answered) {
        if (answered) answered(Permission::granted);
    };
