#include "petcare/dress/levels.h"

#include "core/game_manager/game_manager.h"
#include "engine/content.h"

namespace dress_levels {

const std::vector<DressData>& of(int pet) {
    static const auto boy = DressData::list(readContent("json/dress-levels-boy.json").value());
    static const auto girl = DressData::list(readContent("json/dress-levels-girl.json").value());
    return pet % 2 == 1 ? boy : girl;
}

int& number(int pet) {
    auto& data = GameManager::instance->gameData;
    return pet % 2 == 1 ? data.levelNumberDressMatchingForBoy : data.levelNumberDressMatchingForGirl;
}

const DressData& next(int pet) {
    int count = static_cast<int>(of(pet).size());
    return of(pet)[number(pet) >= 0 && number(pet) < count ? number(pet) : 0];
}

void advance(int pet) {
    number(pet) = (number(pet) + 1) % static_cast<int>(of(pet).size());
    GameManager::instance->saveGameData();
}

}  // namespace dress_levels
