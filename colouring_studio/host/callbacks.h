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
enum class UIView { MainMenu = 0, DrawingHUD = 1, GameHUD = 6 };

/// What happens in the studio.
struct CommonCallbacks {
    static inline Event<GameMode> OnGameModeChanged;  ///< its scene is there
    static inline Event<GameMode> OnGameModeChangeRequested;
    static inline Event<> OnAllTexturesLoaded;  ///< what the child has coloured on earlier days
    static inline Event<> OnDrawableCharacterInteracted;
    static inline Event<> OnGlowAmbienceRequested;
    static inline Event<Ref<CharacterSO>> OnQuickDrawRequested;  ///< accepted: the drawing opens
    static inline Event<Ref<CharacterSO>> OnQuickDrawCompleted;
    static inline Event<> OnMinigameQuitted;
    static inline Event<> OnResumeGameplayRequested;  ///< the game is back, whether the thing was coloured or not
    static inline Event<> OnForceCloseDrawingModeRequested;
    static inline Event<Ref<QuickDrawItem>> OnQuickDrawItemInteracted;
};

}  // namespace colouring_studio
