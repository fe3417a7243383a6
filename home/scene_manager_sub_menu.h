#pragma once
#include "engine/audio.h"
#include "engine/interface/scroll_view.h"

/// A menu of one kind of games, in rows that scroll together.
class SceneManagerSubMenu : public Manager {
public:
    MANAGER(SceneManagerSubMenu, Manager, content, scrollRect, bgClip)
    OPERATIONS(SceneManagerSubMenu, SubMenuClick, BackButtonClick, MoreAppsButtonClick, YouTubeButtonClick)
    Ref<Object> content;  ///< below it the rows, below them a place for each game, and in there first the game's item
    Ref<ScrollView> scrollRect;
    AudioClip bgClip;
    int maxchildCount = 0;  ///< of places in the longest row

    void SubMenuClick(std::string sceneName);
    void BackButtonClick();
    void MoreAppsButtonClick();
    void YouTubeButtonClick();
    void created() override;
    void started() override;

private:
    void takeIn(Ref<Object> place);
};
