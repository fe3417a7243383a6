#include "core/unused/hidden_hint.h"
