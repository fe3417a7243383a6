#include "home/sub_menu_city_game/town_area.h"
