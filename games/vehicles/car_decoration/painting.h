#pragma once
#include "engine/particles.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// The child paints the car with a finger: with colours, glitter or patterns.
class ColoringActivityControllerCarDecoration : public Station {
public:
    MANAGER(ColoringActivityControllerCarDecoration, Station, allColorsSections, tabs, colorBtn, gliterBtn, patternBtn,
            colorParticle, colourSound, fillSound)
    OPERATIONS(ColoringActivityControllerCarDecoration, SelectColorSection, SelectColor, SelectGliter, SelectPattern)
    enum Section { colours, glitters, patterns };
    std::vector<Ref<Object>> allColorsSections, tabs;          ///< by `Section`
    std::vector<Ref<Sprite>> colorBtn, gliterBtn, patternBtn;  ///< what is painted with is what they show
    Ref<Particles> colorParticle;                              ///< flies from the finger, in its colour
    AudioClip colourSound, fillSound;
    Ref<PaintSurface> coloringArea;

    void SelectColorSection(int id);
    void SelectColor(int id);
    void SelectGliter(int id) { fillWith(gliterBtn, id, 80); }
    void SelectPattern(int id) { fillWith(patternBtn, id, 120); }

protected:
    void arrived() override;
    void departing() override;

private:
    /// With tiles so many pixels wide.
    void fillWith(const std::vector<Ref<Sprite>>& buttons, int id, int side);
    void mark(const std::vector<Ref<Sprite>>& buttons, int id);
    void sprinkle(Vec2 place);
    Call particlesEnd;
};

}  // namespace car_decoration
