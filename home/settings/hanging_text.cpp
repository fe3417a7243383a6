#include "home/settings/hanging_text.h"
