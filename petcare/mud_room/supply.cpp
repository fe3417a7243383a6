#include "petcare/mud_room/supply.h"
