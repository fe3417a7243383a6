#pragma once
#include "engine/event.h"
#include "engine/until_closed.h"

/// A free-play world sends the child to the character maker and waits behind it. When the child is done, the new person has
/// its file, the world takes part again, and `onMakerDone` tells it.
void openCharacterMaker();
inline Event<> onMakerDone;
/// The number of a made person who comes along into the next world; -1 for none.
inline UntilClosed<int> arrivingPerson(-1);

/// For the maker: whether a world waits, that it is covered now, and the way back to it.
bool isOnTopOfWorld();
void coverWorld();
void returnToWorld();
