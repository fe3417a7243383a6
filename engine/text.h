#pragma once
#include "engine/text_layout.h"
#include "engine/visual.h"

template <>
struct FieldType<Font> {
    static void read(const FieldReader& from, Font& to) { to = Font(from.text()); }
};

/// Written words. The object's place is their middle, or the end that `side` names; see `TextStyle` for the fields.
class Text : public Visual {
public:
    COMPONENT(Text, Visual, text, font, isBold, size, width, fit, side, lineDistance)
    std::string text;
    Font font;
    bool isBold = false;
    float size = 0.5f;
    float width = 0;
    Vec2 fit;
    TextSide side = TextSide::centre;
    float lineDistance = 1.25f;

    /// Its letters as they lie on the object.
    const TextLayout& layout() const;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    mutable TextLayout laidOut;
    mutable TextStyle laidOutStyle;
    mutable std::string laidOutText;
    mutable bool isLaidOut = false;

    // Letters are drawn for the size at which they rest; while that changes, the last ones are stretched.
    mutable Affine lastPlace;
    mutable float lastPixel = 0;
    mutable int drawnSize = 0;
    mutable bool isResting = true;
};
