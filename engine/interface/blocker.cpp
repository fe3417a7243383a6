#include "engine/interface/blocker.h"
