#pragma once
#include "core/helpers/centred.h"
#include "engine/audio.h"
#include "rewards/gifts/reward_game_common_data.h"

/// The reward games, by the places of their badges in the player's record.
enum class Badge { rooms, pizza, toys, dresses };

/// Everything there is to win.
Ref<RewardGameCommonData> allGifts();

/// How a visit to a reward game begins: with music, and its badge is gone from the menus for good. True if there was one: then
/// the child comes for its newest thing.
bool beginVisit(Badge badge, const AudioClip& music);

/// By this a thing is known in stored files: the name of its picture without size or colours.
std::string giftName(const Picture& picture);
