#include "games/music/musical_tap/playable.h"
