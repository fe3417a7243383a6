#pragma once
#include "engine/event.h"

/// A free-play world sends the child to the character maker and waits behind it: `openCharacterMaker(flag)` with its own flag.
/// When the child is done, the new person has its file, the world takes part again, and `citygameReload` tells it.
struct ConstantCityGame {
    static inline bool isFromCityGame = false;
};
struct ConstantFarmGame {
    static inline bool isFromFarmGame = false;
};
inline Event<> citygameReload;

void openCharacterMaker(bool& flag);

/// For the maker: whether a world waits, that it is covered now, and the way back to it.
bool isOnTopOfWorld();
void coverWorld();
void returnToWorld();
