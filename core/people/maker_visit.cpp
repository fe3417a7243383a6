#include "core/people/maker_visit.h"

#include "core/game_manager/game_manager.h"

namespace {
constexpr const char* maker = "CharacterMaker";
UntilClosed<std::string> world;  ///< that waits
}  // namespace

void openCharacterMaker() {
    world = activeScene();
    GameManager::instance->openOnTop(maker);
}

/// A world that the child has left meanwhile waits no more.
bool isOnTopOfWorld() { return !world->empty() && isOpen(world); }

void coverWorld() { putAside(world); }

/// What the world puts on in answer belongs to it, not to the scene that closes.
void returnToWorld() {
    takeBack(world);
    makeActive(world);
    onMakerDone();
    closeScene(maker);
    world = "";
}
