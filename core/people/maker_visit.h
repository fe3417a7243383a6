#pragma once
#include "engine/event.h"

/// A free-play world sends the child to the character maker and waits behind it: `openCharacterMaker(flag)` with its own flag.
/// When the child is done, the new person has its file, the world takes part again, and `onMakerDone` tells it.
struct TownVisit {
    static inline bool isFromCityGame = false;
};
struct FarmVisit {
    static inline bool isFromFarmGame = false;
};
inline Event<> onMakerDone;
/// The number of a made person who comes along into the next world; -1 for none.
inline int arrivingPerson = -1;

void openCharacterMaker(bool& flag);

/// For the maker: whether a world waits, that it is covered now, and the way back to it.
bool isOnTopOfWorld();
void coverWorld();
void returnToWorld();
