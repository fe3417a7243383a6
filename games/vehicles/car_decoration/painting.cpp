#include "games/vehicles/car_decoration/painting.h"

#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace car_decoration {

void ColoringActivityControllerCarDecoration::arrived() {
    constexpr int brush = 34;
    if (!coloringArea) {
        coloringArea = car->letPaint();
        coloringArea->erSize = brush;
        coloringArea->onMove.listen(this, &ColoringActivityControllerCarDecoration::sprinkle);
        SelectColorSection(colours);
    }
    coloringArea->get<Collider>()->setOn(true);
}

void ColoringActivityControllerCarDecoration::departing() { coloringArea->get<Collider>()->setOn(false); }

void ColoringActivityControllerCarDecoration::SelectColorSection(int id) {
    for (int i = 0; i < static_cast<int>(tabs.size()); i++) {
        tabs[i]->child("Chosen")->setShown(i == id);
        allColorsSections.at(i)->setShown(i == id);
    }
    if (id == colours) SelectColor(0);
    if (id == glitters) SelectGliter(0);
    if (id == patterns) SelectPattern(0);
}

void ColoringActivityControllerCarDecoration::SelectColor(int id) {
    Constant::PENCOLOR = colorBtn.at(id)->colour;
    coloringArea->imageType = PaintSurface::ImageType::colorImage;
    coloringArea->brushSound = colourSound;
    mark(colorBtn, id);
}

void ColoringActivityControllerCarDecoration::fillWith(const std::vector<Ref<Sprite>>& buttons, int id, int side) {
    coloringArea->pattern = tileOf(buttons.at(id)->picture, side);
    coloringArea->imageType = PaintSurface::ImageType::stickerImage;
    coloringArea->brushSound = fillSound;
    mark(buttons, id);
}

void ColoringActivityControllerCarDecoration::mark(const std::vector<Ref<Sprite>>& buttons, int id) {
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->object().child("Chosen")->setShown(i == id);
}

void ColoringActivityControllerCarDecoration::sprinkle(Vec2 place) {
    understood();
    bool isColour = coloringArea->imageType == PaintSurface::ImageType::colorImage;
    colorParticle->tints = {isColour ? Constant::PENCOLOR : Colour{}};
    colorParticle->setPosition(place);
    colorParticle->show();
    particlesEnd.stop();
    particlesEnd = after(0.3f, [this] { colorParticle->hide(); });
}

}  // namespace car_decoration
