/*
 * Builds a menu from what its scene holds: each visible place becomes a game in the shared list,
 * and a tap on its button opens the scene named like the place's first child. Leaving for a game
 * keeps where the rows stood, and coming back puts them there again.
 */
#include "home/games_menu.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"

void GamesMenu::created() {
    if (instance.get() != this) remove();
}

void GamesMenu::started() {
    SoundManager::instance->playMusic(music, true);
    auto& game = *GameManager::instance;
    game.selectedSubmenuName = object().scene().name;
    game.categoryGames.clear();
    size_t longest = 0;
    for (Object* row : content->children()) longest = std::max(longest, row->children().size());
    // Goes column by column, passing over rows that have ended: rows a b c and d e give a, d, b,
    // e, c.
    for (size_t i = 0; i < longest; i++)
        for (Object* row : content->children())
            if (i < row->children().size()) takeIn(row->child(i));
    content->setPosition((*lastPlaces)[object().scene().name]);
}

void GamesMenu::takeIn(Ref<Object> place) {
    if (!place->isShown()) return;
    std::string sceneName = place->child(0)->name;
    GameManager::instance->categoryGames.push_back(sceneName);
    if (auto button = place->get<Button>()) button->onTap.add(this, [this, sceneName] { open(sceneName); });
}

void GamesMenu::open(std::string sceneName) {
    if (GameManager::instance->buttonLock) return;
    GameManager::instance->goToScene(sceneName);
    (*lastPlaces)[object().scene().name] = content->position();
}

void GamesMenu::goHome() {
    if (GameManager::instance->buttonLock) return;
    scrollRect->stop();
    scrollRect->isLocked = true;
    playClick();
    GameManager::instance->goToScene("0_HomeScreen");
}
