#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/game.h"

/// Small tools for lists, draw orders and texts.
struct Helpers {
    /// Every order is equally likely.
    template <class List>
    static List& shuffled(List& array) {
        shuffle(array);
        return array;
    }
    template <class List>
    static void shuffleList(List& list) {
        shuffle(list);
    }
    /// The elements from `start` up to `end`, which is left out; none if there are no such places.
    template <class T>
    static std::optional<std::vector<T>> subArray(const std::vector<T>& array, int start, int end) {
        if (start < 0 || end > static_cast<int>(array.size()) || end < start) return {};
        return std::vector<T>(array.begin() + start, array.begin() + end);
    }
    /// Raises or lowers all pictures and masks of an object and of all below it.
    static void spriteOrderInLayerUpDown(Ref<Object> transform, int orderIncreaseValue);
    static Vec2 multiplyVectors(Vec2 v1, Vec2 v2) { return v1 * v2; }
    /// `name.of+somebody@school.town.example`.
    static bool checkEmail(std::string_view email);
};
