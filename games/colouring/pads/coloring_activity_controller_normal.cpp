#include "games/colouring/pads/coloring_activity_controller_normal.h"

#include "core/ads/ad_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"

namespace {

void showOnly(const std::vector<Ref<Object>>& things, int index) {
    for (int i = 0; i < static_cast<int>(things.size()); i++) things[i]->setShown(i == index);
}

/// The last thing on a button is the mark of the chosen one.
void tick(const std::vector<Ref<Object>>& buttons, int index) {
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->children().back()->setShown(i == index);
}

}  // namespace

void ColoringActivityControllerNormal::created() {
    PadController::created();
    drowerDefaultPos = drower->localPosition().x;
    coloringArea->onPress.listen(this, &ColoringActivityControllerNormal::DisapearDrawer);
    coloringArea->onMove.listen(this, &ColoringActivityControllerNormal::sprinkle);
}

/// The wand takes any paint of the row, wherever the finger comes down.
void ColoringActivityControllerNormal::frame() {
    PadController::frame();
    if (!isMagic || !isPointerPressed()) return;
    int count = static_cast<int>((penId == colours ? colorBtn : penId == glitters ? gliterBtn : patternBtn).size());
    take(penId, randomInt(0, count));
}

// ---- Paint

void ColoringActivityControllerNormal::SelectItem() {
    allowPainting(true);
    stickertab->hide();
    isMagic = false;
    showOnly(magicTik, -1);
    eraserTik->hide();
    OnClicked(false);
}

void ColoringActivityControllerNormal::SelectColorSection(int id) {
    AppearDrower();
    SelectItem();
    penId = id;
    showOnly(allColorsSections, id);
    take(id, 0);
}

void ColoringActivityControllerNormal::take(int section, int id) {
    auto& buttons = section == colours ? colorBtn : section == glitters ? gliterBtn : patternBtn;
    auto shown = buttons.at(id)->get<Sprite>();
    eraserTik->hide();
    showOnly(tools, section);
    tick(buttons, isMagic ? -1 : id);
    if (section == colours) {
        Constant::PENCOLOR = shown->colour;
        coloringArea->imageType = PaintSurface::ImageType::colorImage;
    } else {
        coloringArea->pattern = tileOf(shown->picture, section == glitters ? 100 : 200);
        coloringArea->imageType = PaintSurface::ImageType::stickerImage;
    }
}

void ColoringActivityControllerNormal::SelectColor(int id) {
    isMagic = false;
    showOnly(magicTik, -1);
    take(colours, id);
}

void ColoringActivityControllerNormal::SelectGliter(int id) {
    SoundManager::instance->PlayButtonSound();
    isMagic = false;
    showOnly(magicTik, -1);
    take(glitters, id);
}

void ColoringActivityControllerNormal::SelectPattern(int id) {
    SoundManager::instance->PlayButtonSound();
    isMagic = false;
    showOnly(magicTik, -1);
    take(patterns, id);
}

void ColoringActivityControllerNormal::PlayColorSoundIndexWise(int id) { play(allColorSound.at(id), {.overlaps = true}); }

void ColoringActivityControllerNormal::SelectMagic() {
    isMagic = true;
    eraserTik->hide();
    for (auto& one : magicTik) one->show();
    for (auto buttons : {&colorBtn, &gliterBtn, &patternBtn}) tick(*buttons, -1);
}

void ColoringActivityControllerNormal::SelectEraser() {
    SelectItem();
    AppearDrower();
    coloringArea->imageType = PaintSurface::ImageType::Eraser;
    eraserTik->show();
    showOnly(tools, -1);
    for (auto buttons : {&colorBtn, &gliterBtn, &patternBtn}) tick(*buttons, -1);
}

// ---- Brushes

void ColoringActivityControllerNormal::ChangePaintBrusSize(int size) {
    DisapearDrawer();
    coloringArea->erSize = size;
    for (auto& one : sizeBtn) one->children().back()->setShown(one->name == std::to_string(size));
}

void ColoringActivityControllerNormal::slideDrawer(float x) {
    motion::stopAll(drower);
    moveLocal(drower, {x, drower->localPosition().y}, 0.5f).ease(Ease::linear);
}

void ColoringActivityControllerNormal::sprinkle(Vec2 place) {
    if (coloringArea->imageType != PaintSurface::ImageType::colorImage) return;
    colorParticle->tints = {Constant::PENCOLOR};
    colorParticle->setPosition(place);
    colorParticle->show();
    particlesEnd.stop();
    particlesEnd = after(1, [this] { colorParticle->hide(); });
}

// ---- The rest

void ColoringActivityControllerNormal::StickerSelection() {
    SelectItem();
    DisapearDrawer();
    showOnly(tools, static_cast<int>(tools.size()) - 1);
    showOnly(allColorsSections, -1);
    stickertab->show();
    allowPainting(false);
    OnClicked(true);
}

void ColoringActivityControllerNormal::SetBgImage(const ColouringPage& page) {
    AdManager::instance->ShowBanner();
    PadController::SetBgImage(page);
}

void ColoringActivityControllerNormal::GotoSubgameMenu() {
    PadController::GotoSubgameMenu();
    AdManager::instance->HideBanner();
}

void ColoringActivityControllerNormal::takeFirstBrush() {
    SelectColorSection(colours);
    DisapearDrawer();
}

void ColoringActivityControllerNormal::GalleryBackBtn() {
    PadController::GalleryBackBtn();
    showOnly(tools, penId);
    showOnly(allColorsSections, penId);
}
