#pragma once
#include <map>

#include "engine/audio.h"
#include "engine/interface/scroll_view.h"
#include "engine/until_closed.h"

/// A menu of one kind of games, in rows that scroll together.
class GamesMenu : public Manager {
public:
    MANAGER(GamesMenu, Manager, content, scrollRect, music)
    OPERATIONS(GamesMenu, open, goHome)
    Ref<Object> content;  ///< below it the rows, below them a place for each game, and in there first the game's item
    Ref<ScrollView> scrollRect;
    AudioClip music;
    /// Where the rows of each menu were, by its scene, when the child left them for a game.
    static inline UntilClosed<std::map<std::string, Vec2>> lastPlaces;

    void open(std::string sceneName);
    void goHome();
    void created() override;
    void started() override;

private:
    void takeIn(Ref<Object> place);
};
