#include "core/next_game/next_game_pop_up.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

void NextGamePopUp::started() { showIn(currentGameHolder, activeScene()); }

void NextGamePopUp::loadNextGame(std::string name) {
    nextGame = std::move(name);
    showIn(nextGameHolder, nextGame);
}

void NextGamePopUp::showIn(Ref<Object> holder, const std::string& game) {
    for (Object* former : holder->children()) former->destroy();
    if (!templateExists(subMenuName + game)) return;  // no menu shows the example
    auto item = copy(objectTemplate(subMenuName + game), holder);
    item->setLocalScale(85);
    for (auto& collider : item->allBelow<Collider>()) collider->setOn(false);  // the finger means the button below
}

void NextGamePopUp::nextGameClick() {
    playClick();
    GameManager::instance->goToScene(nextGame);
}

void NextGamePopUp::close() {
    playClick();
    hide();
    onStay();
}
