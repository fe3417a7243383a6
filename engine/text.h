#pragma once
#include "engine/text_layout.h"
#include "engine/visual.h"

template <>
struct FieldType<Font> {
    static void read(const FieldReader& from, Font& to) { to = Font(from.text()); }
    static void copy(const Font& from, Font& to, const Copies&) { to = from; }
};

/// Written words. Few children can read them, so they never carry what a game needs.
class Text : public Visual {
public:
    COMPONENT(Text, Visual, text, font, isBold, size, width, fit, side)
    std::string text;
    Font font;  ///< `round` if it names none
    bool isBold = false;
    float size = 0.5f;  ///< of the letters; a capital is about 0.7 of it high
    float width = 0;    ///< lines are wrapped at this width; with 0 only where the text says so
    Vec2 fit;           ///< it shrinks until it fits in; 0 is no limit
    TextSide side = TextSide::centre;

    const TextLayout& layout() const;
    Rect bounds() const override { return object().world().around(layout().box); }
    void draw(Canvas& canvas) const override;

private:
    struct Laid {
        std::string text;
        TextStyle style;
        TextLayout layout;
        bool isKnown = false;
    };
    mutable Laid laid;
};
