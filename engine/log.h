#pragma once
#include <functional>
#include <string_view>

/// Writes a line to the log. Nothing that belongs to a family may stand in it: no names, addresses or sessions.
void log(std::string_view line);

/// The same for what must never happen, such as a failure in a handler or a missing scene. The app goes on, but tests fail.
void logMistake(std::string_view line);

/// Switches the whole log on or off.
void setLogging(bool on);

/// Tests and tools read along; none ends that.
void setLogListener(std::function<void(std::string_view)> listener);
void setMistakeListener(std::function<void(std::string_view)> listener);
