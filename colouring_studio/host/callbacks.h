#pragma once
#include "engine/event.h"

/// The colouring studio: a host scene with one other scene on top of it, which the child sees. They meet only through these
/// events.
namespace colouring_studio {

class CharacterSO;
class QuickDrawItem;

enum class GameMode {
    Menu,       ///< picks somebody on the pages
    Gameplay,   ///< plays the game of the page's category with who was coloured
    Draw,       ///< colours somebody part by part
    QuickDraw,  ///< colours a small thing of the game, which waits below
};
enum class GameCategory { Animal, Food, Monster, Underwater, CAR };

/// What happens in the studio.
struct CommonCallbacks {
    static inline Event<GameMode> OnGameModeChanged;  ///< its scene is there
    static inline Event<GameMode> OnGameModeChangeRequested;
    static inline Event<Ref<CharacterSO>> OnQuickDrawRequested;  ///< accepted: the drawing opens
    static inline Event<Ref<CharacterSO>> OnQuickDrawCompleted;
    static inline Event<> OnMinigameQuitted;
    static inline Event<> OnResumeGameplayRequested;  ///< the game is back, whether the thing was coloured or not
    static inline Event<> OnForceCloseDrawingModeRequested;
    static inline Event<Ref<QuickDrawItem>> OnQuickDrawItemInteracted;
};

}  // namespace colouring_studio
