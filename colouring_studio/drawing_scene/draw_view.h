#pragma once
#include "colouring_studio/drawing_scene/drawable_character.h"
#include "core/pictures/save_panel.h"

namespace colouring_studio {

/// Comes close to what is being coloured, so that it fills the paper between the trays, also on a screen that was just folded.
class CloseUpCamera : public Component {
public:
    COMPONENT(CloseUpCamera, Component, room)
    static constexpr float moveSeconds = 1;
    float room = 0.65f;  ///< around it
    Event<> onThere;

    /// `isAlone`: the trays are away.
    void closeUp(Rect bounds, bool isAlone);
    void started() override;

private:
    Rect shown;
    bool isShownAlone = false;
};

/// A sheet behind who is finished, for anything that comes to the child's mind.
class DoodleBoard : public Component {
public:
    COMPONENT(DoodleBoard, Component, hand)
    Ref<LineHand> hand;

    void init(Pixel ground);
    void pauseDrawing(bool isPaused);

private:
    Ref<Paper> paper;
};

/// The drawing scene: who is coloured, the trays around it, and what can be done with it in the end.
class DrawView : public Manager {
public:
    MANAGER(DrawView, Manager, character, camera, board, tools, nextButton, previousButton, gameButton, gameTray, doodleButton,
            savePanel, hud, ground, nightLight)
    OPERATIONS(DrawView, nextPart, previousPart, requestGameMode, doodle, requestSnapshot, requestPhotoGallery)
    Ref<DrawableCharacter> character;
    Ref<CloseUpCamera> camera;
    Ref<DoodleBoard> board;
    std::vector<Ref<Object>> tools;  ///< the trays; each slides out over the nearest edge
    Ref<Object> nextButton, previousButton;
    Ref<Object> gameButton, doodleButton;
    Ref<Object> gameTray;  ///< where the former lies while there are trays
    Ref<SavePanel> savePanel;
    Ref<Object> hud;         ///< not seen while a picture is looked at
    Ref<Sprite> ground;      ///< behind all
    Ref<Object> nightLight;  ///< falls on who shines in the dark

    bool isLookingAtPictures = false;  ///< one that was just taken, or the gallery

    void nextPart() { character->nextPart(); }
    void previousPart() { character->previousPart(); }
    void requestGameMode();
    void doodle();
    void requestSnapshot();
    void requestPhotoGallery();

    void created() override;
    void started() override;
    void frame() override;

private:
    void onDrawingCompleted();
    void darken();
    void showTools(bool isShown);
    void showPartButtons(bool isShown);

    std::map<Object*, Vec2> ways;  ///< that the trays have gone
    bool areToolsShown = true;
    bool isHosted = false, isQuick = false, isDark = false;
};

}  // namespace colouring_studio
