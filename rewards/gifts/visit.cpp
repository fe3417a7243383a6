#include "rewards/gifts/visit.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

/// By its path, because the pack that it lies in is told to the scenes only some seconds after the app's start.
Ref<RewardGameCommonData> allGifts() { return objectTemplate("rewards/gifts/RewardGameCommonData")->get<RewardGameCommonData>(); }

bool beginVisit(Badge badge, const AudioClip& music) {
    auto& game = *GameManager::instance;
    SoundManager::instance->playMusic(music, true);
    auto badges = game.gameData.showRewardNotification.begin() + static_cast<int>(badge);
    bool isForTheNewest = *badges;
    *badges = false;
    game.saveGameData();
    return isForTheNewest;
}

std::string giftName(const Picture& picture) { return picture.name().substr(0, picture.name().find(' ')); }
