#include "home/scene_manager_sub_menu.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"

void SceneManagerSubMenu::created() {
    if (instance.get() != this) remove();
}

void SceneManagerSubMenu::started() {
    SoundManager::instance->playBackgroundMusic(bgClip, true);
    AnalyticsManager::instance->logEventSceneName();
    auto& game = *GameManager::instance;
    game.disableClickOnScreen = game.disableClickOnUI = false;
    game.selectedSubmenuName = object().scene().name;
    game.allSceneNames.clear();
    for (Object* row : content->children()) maxChildCount = std::max(maxChildCount, static_cast<int>(row->children().size()));
    for (size_t i = 0; i < size_t(maxChildCount); i++)
        for (Object* row : content->children())
            if (i < row->children().size()) takeIn(row->child(i));
    content->setPosition(game.submenuContentPos);
}

void SceneManagerSubMenu::takeIn(Ref<Object> place) {
    if (!place->isShown()) return;
    std::string sceneName = place->child(0)->name;
    GameManager::instance->allSceneNames.push_back(sceneName);
    if (auto button = place->get<Button>()) button->onTap.add(this, [this, sceneName] { subMenuClick(sceneName); });
}

void SceneManagerSubMenu::subMenuClick(std::string sceneName) {
    if (GameManager::instance->disableClickOnUI) return;
    GameManager::instance->goToScene(sceneName, false);
    GameManager::instance->submenuContentPos = content->position();
}

void SceneManagerSubMenu::backButtonClick() {
    if (GameManager::instance->disableClickOnUI) return;
    scrollRect->stop();
    scrollRect->isLocked = true;
    SoundManager::instance->playButtonSound();
    GameManager::instance->goToScene("0_HomeScreen", false);
}

void SceneManagerSubMenu::moreAppsButtonClick() {
    GrownUpPopup::instance->addOnParentAccessListener([] { GameManager::instance->moreAppsButtonClick(); });
}

void SceneManagerSubMenu::youTubeButtonClick() {
    GrownUpPopup::instance->addOnParentAccessListener([] { GameManager::instance->youtubeButtonClick(); });
}
