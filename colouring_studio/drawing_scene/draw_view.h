#pragma once
#include "colouring_studio/drawing_scene/drawable_character.h"
#include "core/pictures/save_panel.h"

namespace colouring_studio {

/// Comes close to what is being coloured, so that it fills the paper between the trays.
class CameraController : public Component {
public:
    COMPONENT(CameraController, Component, offSet)
    static constexpr float CAMERA_MOVE_SPEED = 1;
    float offSet = 0.9f;  ///< room around it
    Event<> OnCameraFocusEnded;

    /// `isAlone`: the trays are away.
    void FocusCamera(Rect bounds, bool isAlone);
};

/// A sheet behind who is finished, for anything that comes to the child's mind.
class DoodleBoardController : public Component {
public:
    COMPONENT(DoodleBoardController, Component, hand)
    Ref<LineHand> hand;

    void Init(Pixel ground);
    void PauseDrawing(bool isPaused);

private:
    Ref<SimplePixelColoring> paper;
};

/// The drawing scene: who is coloured, the trays around it, and what can be done with it in the end.
class DrawViewUIController : public Manager {
public:
    MANAGER(DrawViewUIController, Manager, character, cameraController, board, tools, nextPartSelectButton, prevPartSelectButton,
            gameButton, gameTray, enableGroupButton, savePanel, hud, ground, nightLight)
    OPERATIONS(DrawViewUIController, GotoNextPart, GotoPreviousPart, RequestGameMode, OnEnableGroupButtonClicked, RequestSnapshot,
               RequestPhotoGallery)
    Ref<DrawableCharacter> character;
    Ref<CameraController> cameraController;
    Ref<DoodleBoardController> board;
    std::vector<Ref<Object>> tools;  ///< the trays; each slides out over the nearest edge
    Ref<Object> nextPartSelectButton, prevPartSelectButton;
    Ref<Object> gameButton, enableGroupButton;
    Ref<Object> gameTray;  ///< where the former lies while there are trays
    Ref<SavePanel> savePanel;
    Ref<Object> hud;         ///< not seen while a picture is looked at
    Ref<Sprite> ground;      ///< behind all
    Ref<Object> nightLight;  ///< falls on who shines in the dark

    void GotoNextPart() { character->GotoNextPart(); }
    void GotoPreviousPart() { character->GotoPreviousPart(); }
    void RequestGameMode();
    void OnEnableGroupButtonClicked();
    void RequestSnapshot();
    void RequestPhotoGallery();

    void created() override;
    void started() override;
    void frame() override;

private:
    void OnDrawingCompleted();
    void DarkenBackgroundColor();
    void ToggleDrawingControlsGroup(bool isShown);
    void showPartButtons(bool isShown);

    std::map<Object*, Vec2> ways;  ///< that the trays have gone
    bool areToolsShown = true, isLookingAtPictures = false;
    bool isHosted = false, isQuick = false, isDark = false;
};

}  // namespace colouring_studio
