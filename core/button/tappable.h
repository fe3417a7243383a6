#pragma once
#include "engine/interface/tappable.h"
