#pragma once
#include <filesystem>

/// Writes what the menus show of the games that exist: the game list, and for each game a template of its item and one that is
/// alive, `Submenu/Shapes/ShapeClock` and `Submenu/Shapes/alive/ShapeClock`. The scenes lie in the content already. Returns how
/// many mistakes it has found.
int writeMenus(const std::filesystem::path& content);
