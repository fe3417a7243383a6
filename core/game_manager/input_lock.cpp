#include "core/game_manager/input_lock.h"

#include <string>

#include "engine/log.h"

bool InputLock::operator=(Change to) {
#ifdef DEBUG_BUILD
    if (to.isSet != isSet)
        log(std::string(name) + (to.isSet ? " set by " : " cleared by ") + to.by.file_name() + ":" +
            std::to_string(to.by.line()));
#endif
    return isSet = to.isSet;
}
