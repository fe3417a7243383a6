#pragma once
#include <filesystem>

/// Writes what the menus show of the games that exist: the game list, and as templates
/// - `Submenu/Shapes/ShapeClock`, the item of a game in its category, and `Submenu/Shapes/alive/ShapeClock`, the same in motion;
/// - `Submenu/Shapes`, the wagon that carries a whole category;
/// - for a category with a menu of its own `0_SubMenuVehicle/CarDash`, its items there, and `0_SubMenuVehicle/rows`, all of them.
/// The scenes lie in the content already. Returns how many mistakes it has found.
int writeMenus(const std::filesystem::path& content);
