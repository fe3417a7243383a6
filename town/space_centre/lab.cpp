#include "town/space_centre/lab.h"
