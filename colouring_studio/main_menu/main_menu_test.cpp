#include <gtest/gtest.h>

#include "engine/play.h"

TEST(MainMenu, AnyChildFindsItsWay) { childPlays("ColouringStudio", 150); }
