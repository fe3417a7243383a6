#pragma once
#include <filesystem>

/// Writes what the menus show of the games that exist: the game list, and for each category
/// - `Submenu/Shapes/ShapeClock`, the item of a game, and `Submenu/Shapes/alive/ShapeClock`, the same in motion;
/// - `Submenu/Shapes`, the wagon that carries them all.
/// The scenes lie in the content already. Returns how many mistakes it has found.
int writeMenus(const std::filesystem::path& content);
