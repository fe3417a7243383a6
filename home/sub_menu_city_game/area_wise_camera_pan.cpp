#include "home/sub_menu_city_game/area_wise_camera_pan.h"
