#include "town/town.h"
