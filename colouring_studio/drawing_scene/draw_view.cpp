#include "colouring_studio/drawing_scene/draw_view.h"

#include "colouring_studio/host/game_initializer.h"
#include "colouring_studio/host/ui_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/motion/zoom.h"
#include "core/pictures/gallery.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/palette.h"
#include "engine/touch.h"

namespace colouring_studio {

constexpr float trays = 4.1f;  ///< of a view 10 high, the width that they take on both sides

// ---- The camera

/// Above the middle, because the paints lie along the lower edge, and two buttons in its corners when they are away.
void CloseUpCamera::closeUp(Rect bounds, bool isAlone) {
    shown = bounds;
    isShownAlone = isAlone;
    constexpr float rim = 0.2f;  // on each side of what lies between the trays
    float aspect = screenWidth() / screenHeight;
    float raised = isAlone ? 0.04f : 0.1f, around = isAlone ? room / 2 : room;
    float free = isAlone ? 0.67f : 1 - trays / (10 * aspect);  // of the view's width
    auto camera = get<Camera>();
    float size = std::max((bounds.size().x / 2 + rim) / aspect / free, bounds.size().y / 2 + around);
    motion::stopAll(this);
    move(this, bounds.middle() - Vec2{0, raised * 2 * size}, moveSeconds).ease(Ease::sineInOut);
    zoomTo(camera, size, moveSeconds).ease(Ease::sineInOut).then([this] { onThere(); });
}

/// The board behind who is finished is as large as the view was, so that one stays.
void CloseUpCamera::started() {
    onNewShape.listen(this, [this] {
        if (shown != Rect{} && !DrawView::instance->board->object().isShown()) closeUp(shown, isShownAlone);
    });
}

// ---- The board

void DoodleBoard::init(Pixel ground) {
    constexpr Vec2 size{14.4f, 9.6f};
    auto view = mainCamera()->view();
    show();
    object().setPosition(view.middle());
    object().setLocalScale(std::max(view.size().x / size.x, view.size().y / size.y));
    if (!paper) {
        Texture sheet(int(size.x * 100), int(size.y * 100), ground);
        get<Sprite>()->picture = Picture::from(sheet);
        object().add<Box>()->size = size;
        paper = object().add<Paper>();
        paper->pixelsPerBrush = 0.9f;
    }
    DrawManager::instance->workOn(paper);
    Vec2 at = view.middle() - Vec2{view.size().x * 0.28f, 0};
    std::vector<Vec2> scribble;
    for (int i = 0; i < 9; i++)
        scribble.push_back(at + Vec2{i % 2 ? 0.35f : -0.35f, (0.2f * float(i) - 0.8f)} * object().scale().x);
    showLines(*hand, {scribble});
    paper->onPress.listen(this, [this] { hand->end(); });
}

void DoodleBoard::pauseDrawing(bool isPaused) {
    if (paper) get<Box>()->setOn(!isPaused);
}

// ---- The whole scene

void DrawView::created() { isHosted = GameInitializer::isHosting(GameMode::draw); }

void DrawView::started() {
    if (!isHosted) return;
    isQuick = GameSceneManager::instance->currentMode == GameMode::quickDraw;
    if (isQuick) camera->room *= 0.6f;  // what is smaller is seen from nearer
    character->onCloseUp.listen(this, [this](Rect bounds) {
        showPartButtons(false);
        camera->closeUp(bounds, character->isDone());
    });
    camera->onThere.listen(this, [this] { showPartButtons(true); });
    character->onPartChanged.listen(this, [this] { showPartButtons(true); });
    character->onDrawingCompleted.listen(this, &DrawView::onDrawingCompleted);
    savePanel->onClose.listen(this, [this] { hud->show(); });
    auto who = isQuick ? ChosenCharacter::small : ChosenCharacter::value;
    if (who->isGlowable) darken();
    character->init(who, !isQuick);
}

/// Somebody who shines is painted in the dark, and its pictures hang in black frames.
void DrawView::darken() {
    isDark = true;
    ground->colour = Colour::bytes(70, 55, 105);
    character->light = nightLight;
    savePanel->suffix = glowSuffix;
}

void DrawView::showPartButtons(bool isShown) {
    bool isColouring = isShown && !character->isDone();
    nextButton->setShown(isColouring && character->canGoNext);
    previousButton->setShown(isColouring && character->canGoBack);
}

void DrawView::onDrawingCompleted() {
    if (isQuick) {
        hud->hide();
        return UIManager::instance->backButton->hide();  // it goes back by itself
    }
    showTools(false);
    after(0.5f, [this] {
        gameButton->show();
        passOverQuickTaps();  // it comes up where the paints were
        doodleButton->show();
    });
}

/// The trays slide out over the edge that they lie at.
void DrawView::showTools(bool isShown) {
    if (std::exchange(areToolsShown, isShown) == isShown) return;
    for (auto& tray : tools) {
        Vec2 at = tray->localPosition();
        if (!isShown) ways[tray.get()] = std::abs(at.x) > 1 ? Vec2{at.x > 0 ? 3.5f : -3.5f, 0} : Vec2{0, -3.5f};
        Vec2 way = ways[tray.get()];
        moveLocal(tray, isShown ? at - way : at + way, 0.5f).ease(Ease::sineInOut);
    }
}

void DrawView::requestGameMode() { StudioEvents::onGameModeChangeRequested(GameMode::gameplay); }

/// The camera steps back, so that there is room around who stands there; the way to its game moves into a tray.
void DrawView::doodle() {
    constexpr float room = 1.35f;
    doodleButton->hide();
    character->light->hide();
    character->stopHint();
    showTools(true);
    gameButton->get<TapInvitation>()->remove();  // its hand would lie on the paper
    gameButton->setParent(gameTray, false);
    gameButton->setLocalPosition({});
    gameButton->setLocalScale(0.9f);
    Rect whole = character->wholeFigure();
    camera->closeUp(Rect::around(whole.middle(), whole.size() * room), false);
    camera->onThere.listen(this, [this] {
        camera->onThere.forget(this);
        board->init(isDark ? darkPaper : Pixel{255, 251, 240, 255});
    });
}

void DrawView::requestSnapshot() {
    constexpr float paper = 0.8f;  // what the trays leave free, as a share of the view's height
    float wide = 1.35f;
    auto& camera = *savePanel->screenshotCamera;
    float height = 2 * mainCamera()->size;
    camera.object().setPosition(mainCamera()->position() + Vec2{0, height * (1 - paper) / 2});
    camera.size = height * paper / 2;
    if (character->activePart()) {  // all that has been coloured so far, and not only what is seen from so near
        constexpr float around = 1.15f;
        Rect all = character->openParts();
        height = std::max(all.size().y, all.size().x / wide) * around / paper;
        camera.object().setPosition(all.middle());
        camera.background = colour("cream-light") * ground->colour;  // the paper goes on beyond the view
        camera.size = height * paper / 2;
    } else {  // a long phone has drawings on both sides of it
        wide = std::max(wide, (screenWidth() / screenHeight - trays / 10) / paper);
    }
    savePanel->seen = Vec2{wide, 1} * (height * paper);
    hud->hide();
    savePanel->takePhoto();
}

void DrawView::requestPhotoGallery() { PictureGallery::instance->show(); }

/// No finger paints through a picture that lies over the drawing, and none leaves by it: that has a way back of its own.
void DrawView::frame() {
    if (!isHosted) return;
    if (auto invitation = gameButton->get<TapInvitation>())
        invitation->setOn(!character->tapHand->isShown());  // one hand at a time
    bool isLooking = savePanel->isOpen() || PictureGallery::instance->wall->isShown();
    if (std::exchange(isLookingAtPictures, isLooking) == isLooking) return;
    board->pauseDrawing(isLooking);
    UIManager::instance->backButton->setShown(!isLooking);
}

}  // namespace colouring_studio
