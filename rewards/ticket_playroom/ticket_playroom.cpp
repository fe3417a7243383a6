#include "rewards/ticket_playroom/ticket_playroom.h"

#include "core/analytics/analytics_manager.h"

namespace ticket_playroom {

void DovarRewardManager::started() {
    World::started();
    AnalyticsManager::instance->logEventSceneName();
}

}  // namespace ticket_playroom
