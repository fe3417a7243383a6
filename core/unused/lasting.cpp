#include "core/unused/lasting.h"
