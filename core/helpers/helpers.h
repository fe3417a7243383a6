#pragma once
#include <optional>
#include <string_view>
#include <vector>

/// The elements from `start` up to `end`, which is left out; none if there are no such places.
template <class T>
std::optional<std::vector<T>> subArray(const std::vector<T>& array, int start, int end) {
    if (start < 0 || end > static_cast<int>(array.size()) || end < start) return {};
    return std::vector<T>(array.begin() + start, array.begin() + end);
}

/// `name.of+somebody@school.town.example`.
bool isEmailAddress(std::string_view text);
