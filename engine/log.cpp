#include "engine/log.h"

#include <cstdio>
#include <mutex>

namespace {
std::mutex mutex;
bool isOn = true;
std::function<void(std::string_view)> listener;
std::mutex telling;  ///< held while the other listener hears of a mistake, or changes
std::function<void(std::string_view)> mistakeListener;
}  // namespace

void log(std::string_view line) {
    std::lock_guard guard(mutex);
    if (!isOn) return;
    if (listener) return listener(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void logMistake(std::string_view line) {
    {
        std::lock_guard guard(telling);
        if (mistakeListener) mistakeListener(line);
    }
    log(line);
}

void setLogging(bool on) {
    std::lock_guard guard(mutex);
    isOn = on;
}

void setLogListener(std::function<void(std::string_view)> to) {
    std::lock_guard guard(mutex);
    listener = std::move(to);
}

void setMistakeListener(std::function<void(std::string_view)> to) {
    std::lock_guard guard(telling);
    mistakeListener = std::move(to);
}
