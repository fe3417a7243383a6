#pragma once
#include "engine/event.h"

/// The colouring studio: a host scene with one other scene on top of it, which the child sees. They meet only through these
/// events.
namespace colouring_studio {

class StudioCharacter;
class QuickDrawItem;

enum class GameMode {
    menu,       ///< picks somebody on the pages
    gameplay,   ///< plays the game of the page's category with who was coloured
    draw,       ///< colours somebody part by part
    quickDraw,  ///< colours a small thing of the game, which waits below
};
enum class GameCategory { animal, food, monster, underwater, car };

/// What happens in the studio.
struct StudioEvents {
    static inline Event<GameMode> onGameModeChanged;  ///< its scene is there
    static inline Event<GameMode> onGameModeChangeRequested;
    static inline Event<Ref<StudioCharacter>> onQuickDrawRequested;  ///< accepted: the drawing opens
    static inline Event<Ref<StudioCharacter>> onQuickDrawCompleted;
    static inline Event<> onMiniGameQuit;
    static inline Event<> onResumeGameplayRequested;  ///< the game is back, whether the thing was coloured or not
    static inline Event<> onForceCloseDrawingModeRequested;
    static inline Event<Ref<QuickDrawItem>> onQuickDrawItemInteracted;
};

}  // namespace colouring_studio
