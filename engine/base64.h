#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Bytes as letters, for forms and settings.
std::string toBase64(std::string_view bytes);
/// None if the text is damaged.
std::optional<std::string> fromBase64(std::string_view text);
