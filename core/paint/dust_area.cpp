#include "core/paint/dust_area.h"

#include <algorithm>

#include "engine/collider.h"

void DustArea::created() {
    PaintSurface::created();
    brushKind = BrushKind::eraser;
    settle();
}

void DustArea::lie(const Texture& dust) {
    setPixels(dust);
    settle();
}

void DustArea::settle() {
    cleared = 0;
    all = static_cast<int>(std::ranges::count_if(seenTexture.pixels(), [](Pixel pixel) { return pixel.a > 0; }));
    wasTold = false;
}

void DustArea::frame() {
    if (duster && !duster->isActive()) duster = nullptr;
    get<Collider>()->setOn(duster != nullptr);
    PaintSurface::frame();
    if (isClean() && !std::exchange(wasTold, true)) onClean();
}

Vec2 DustArea::brushAt(const Finger& finger) const { return duster ? duster->position() : finger.position(); }
