#pragma once
#include "engine/visual.h"

/// Whoever puts thing upon thing for minutes keeps a quick game: of a pile that has more than enough of them, those that are
/// hidden below others can go, the lowest first.
std::vector<size_t> hiddenInPile(const std::vector<Object*>& pile, size_t enough);

template <class T>
std::vector<Ref<T>> hiddenInPile(const std::vector<Ref<T>>& pile) {
    constexpr size_t enough = 60;
    if (pile.size() <= enough) return {};
    std::vector<Object*> things;
    for (auto& one : pile) things.push_back(&one->object());
    std::vector<Ref<T>> hidden;
    for (size_t i : hiddenInPile(things, enough)) hidden.push_back(pile[i]);
    return hidden;
}
