#include "rewards/gifts/reward_game_common_data.h"
