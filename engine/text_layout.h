#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

struct TextLayout;
struct TextStyle;

/// A kind of lettering by its name in `fonts/fonts.txt`, in a regular and a bold weight. What it cannot write, the
/// fonts that it falls back on write.
class Font {
public:
    /// The first in that list.
    Font() = default;
    /// Throws if there is no font of that name.
    explicit Font(std::string_view name);
    bool operator==(const Font&) const = default;

    struct Family;

private:
    friend TextLayout layOut(std::string_view utf8, const TextStyle& style);
    const Family* family = nullptr;
};

/// One drawn letter of one font in one weight.
using GlyphId = uint32_t;

enum class TextSide { left, centre, right };

struct TextStyle {
    Font font;
    bool isBold = false;
    float size = 0.5f;  ///< in world units; a capital letter is about 0.7 of it high
    float width = 0;    ///< lines are wrapped at this width; with 0 only where the text says so
    Vec2 fit;           ///< the text shrinks until it fits in; 0 is no limit
    TextSide side = TextSide::centre;
    float lineDistance = 1.25f;  ///< as a share of the size
    bool operator==(const TextStyle&) const = default;
};

/// A text as glyphs with their places. 0 0 is where the lines are aligned (their left end, middle or right end) and, from
/// top to bottom, the middle of the text as the eye sees it.
struct TextLayout {
    struct Glyph {
        GlyphId id;
        Vec2 place;  ///< on the base line, where the pen sets it down
    };
    /// A place before, between or behind letters where text can be put in.
    struct Caret {
        size_t byte;  ///< how much of the text lies before it
        Vec2 place;   ///< on the base line
    };

    std::vector<Glyph> glyphs;
    std::vector<Caret> carets;
    Rect box;
    float size = 0;  ///< of the letters, once shrunk

    const Caret& caretAt(size_t byte) const;
    /// The caret nearest to a place.
    const Caret& caretNear(Vec2 place) const;
};

TextLayout layOut(std::string_view utf8, const TextStyle& style);

/// How a glyph covers its pixels, from 0 to 255, row by row from the top.
struct GlyphBitmap {
    int width = 0, height = 0;
    int left = 0, top = 0;  ///< from the pen to the upper left corner, in pixels, upwards
    std::vector<uint8_t> coverage;
};

/// A glyph drawn so that the text's size is `pixelSize` pixels. It is drawn once and stays where it is in memory.
const GlyphBitmap& glyphBitmap(GlyphId glyph, int pixelSize);
