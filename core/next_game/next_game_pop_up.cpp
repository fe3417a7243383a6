#include "core/next_game/next_game_pop_up.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

void NextGamePopUp::started() { showAt(currentGamePlace, activeScene()); }

void NextGamePopUp::offer(std::string name) {
    nextGame = std::move(name);
    showAt(nextGamePlace, nextGame);
}

void NextGamePopUp::showAt(Ref<Object> place, const std::string& game) {
    for (Object* former : place->children()) former->destroy();
    if (!templateExists(menu + game)) return;  // no menu shows the example
    auto item = copy(objectTemplate(menu + game), place);
    for (auto& collider : item->allBelow<Collider>()) collider->setOn(false);  // the finger means the button below
}

void NextGamePopUp::openNextGame() {
    playClick();
    GameManager::instance->goToScene(nextGame);
}

void NextGamePopUp::close() {
    playClick();
    hide();
    onStay();
}
