#include "engine/text_layout.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include <linebreak.h>

#include <fstream>
#include <numeric>
#include <sstream>
#include <stdexcept>
#include <unordered_map>

#include "engine/content.h"
#include "engine/lines.h"
#include FT_FREETYPE_H

namespace {

/// Stands for what is no character, and for what no font can write.
constexpr char32_t unknownSign = U'□';

/// They lengthen or shorten the sound before them, and no line begins with one.
constexpr std::u32string_view smallKana = U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶー";

/// One font file. HarfBuzz places its glyphs, FreeType draws them.
struct Face {
    hb_font_t* shapes = nullptr;
    FT_Face drawings = nullptr;
    float unit = 0;       ///< one of its own units as a share of the text's size
    float capHeight = 0;  ///< as a share of the text's size

    bool has(char32_t letter) const {
        hb_codepoint_t glyph;
        return hb_font_get_nominal_glyph(shapes, letter, &glyph);
    }
    /// Of a blank, as a share of the text's size; controls such as a line's end have none.
    float widthOf(char32_t blank) const {
        hb_codepoint_t glyph;
        if (blank < ' ') return 0;
        return hb_font_get_nominal_glyph(shapes, blank, &glyph) ? hb_font_get_glyph_h_advance(shapes, glyph) * unit : 0.25f;
    }
};

/// A glyph's id is the number of its face and, in the lower half, its number in there.
std::vector<Face>& faces() {
    static std::vector<Face> all;
    return all;
}

uint32_t openFace(const std::filesystem::path& file) {
    static const FT_Library library = [] {
        FT_Library made;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType does not start");
        return made;
    }();
    hb_blob_t* data = hb_blob_create_from_file(file.c_str());
    unsigned length = 0;
    auto bytes = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(data, &length));
    Face face;
    if (!length || FT_New_Memory_Face(library, bytes, length, 0, &face.drawings))
        throw std::runtime_error(file.string() + " is missing or is no font");
    hb_face_t* tables = hb_face_create(data, 0);
    face.shapes = hb_font_create(tables);
    face.unit = 1.f / hb_face_get_upem(tables);
    hb_codepoint_t capital;
    hb_glyph_extents_t extents;
    face.capHeight =
        hb_font_get_nominal_glyph(face.shapes, 'H', &capital) && hb_font_get_glyph_extents(face.shapes, capital, &extents)
            ? extents.y_bearing * face.unit
            : 0.7f;
    hb_face_destroy(tables);
    faces().push_back(face);
    return faces().size() - 1;
}

}  // namespace

struct Font::Family {
    std::string name;
    std::vector<uint32_t> faces[2];  ///< regular and bold; the first that has a letter writes it
};

namespace {

/// In the order of their list.
std::vector<Font::Family> readFonts() {
    auto folder = contentFolder() / "fonts";
    std::ifstream in(folder / "fonts.txt");
    std::stringstream text;
    text << in.rdbuf();
    auto lines = readLines(text.str());
    std::vector<Font::Family> fonts;
    for (auto& line : lines) {
        auto open = [&](const char* weight) { return openFace(folder / std::filesystem::path(line.get(weight)).filename()); };
        fonts.push_back({line.name, {{open("regular")}, {open("bold")}}});
    }
    for (auto& font : fonts)
        for (auto& other : fonts)
            if (&other != &font)
                for (int weight : {0, 1}) font.faces[weight].push_back(other.faces[weight][0]);
    return fonts;
}

const std::vector<Font::Family>& fonts() {
    static const auto all = readFonts();
    return all;
}

/// A character of the text.
struct Letter {
    char32_t code;
    uint32_t byte;
    uint32_t face;
    float width = 0;  ///< as a share of the size
    bool isBlank = false;
    bool isJoined = false;  ///< an accent or the like, which belongs to the letter before it
    char breakAfter = LINEBREAK_NOBREAK;
    bool endsPhrase = false;  ///< a better place to break than others
    /// 0 in words that go to the right, 1 in those that go to the left, 2 in what goes to the right among these.
    int level = 0;
    bool goesLeft() const { return level == 1; }
};

struct ShapedGlyph {
    GlyphId id;
    uint32_t letter;
    Vec2 offset;  ///< from the letter's beginning
};

struct TextLine {
    size_t from, to;  ///< letters
    float width;      ///< without the blanks at its end
};

hb_buffer_t* emptyBuffer() {
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_reset(buffer);
    return buffer;
}

std::vector<Letter> readLetters(std::string_view utf8, const std::vector<uint32_t>& chain) {
    hb_buffer_t* buffer = emptyBuffer();
    hb_buffer_set_replacement_codepoint(buffer, unknownSign);
    hb_buffer_add_utf8(buffer, utf8.data(), utf8.size(), 0, utf8.size());
    unsigned count;
    auto found = hb_buffer_get_glyph_infos(buffer, &count);
    auto unicode = hb_unicode_funcs_get_default();

    auto writerOf = [&](char32_t code) -> std::optional<uint32_t> {
        for (uint32_t one : chain)
            if (faces()[one].has(code)) return one;
        return {};
    };
    std::vector<Letter> letters;
    letters.reserve(count);
    uint32_t face = chain[0];
    for (unsigned i = 0; i < count; i++) {
        Letter letter{found[i].codepoint, found[i].cluster, face};
        auto kind = hb_unicode_general_category(unicode, letter.code);
        letter.isBlank = kind == HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR || kind == HB_UNICODE_GENERAL_CATEGORY_CONTROL;
        letter.isJoined =
            i > 0 && (kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
                      kind == HB_UNICODE_GENERAL_CATEGORY_FORMAT);
        if (letter.isJoined) {
            letter.face = letters.back().face;
        } else if (!letter.isBlank) {
            auto writer = writerOf(letter.code);
            if (!writer) writer = writerOf(letter.code = unknownSign);
            letter.face = writer.value_or(chain[0]);
            bool isSymbol =
                kind == HB_UNICODE_GENERAL_CATEGORY_OTHER_SYMBOL || kind == HB_UNICODE_GENERAL_CATEGORY_MODIFIER_SYMBOL;
            if (!isSymbol) face = letter.face;  // the words around it write the blanks
        }
        letters.push_back(letter);
    }
    return letters;
}

/// Arabic and Hebrew are written to the left, the numbers and foreign words in them to the right. Returns the level of the whole
/// text, which is that of its first word.
int findDirections(std::vector<Letter>& letters) {
    constexpr int undecided = -1;
    auto unicode = hb_unicode_funcs_get_default();
    auto goesLeft = [&](const Letter& letter) {
        constexpr char32_t firstHebrew = 0x590;  // spares all other texts the search
        return letter.code >= firstHebrew &&
               hb_script_get_horizontal_direction(hb_unicode_script(unicode, letter.code)) == HB_DIRECTION_RTL;
    };
    auto isWord = [&](const Letter& letter) {
        auto kind = hb_unicode_general_category(unicode, letter.code);
        return kind >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER && kind <= HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER;
    };
    auto isDigit = [&](const Letter& letter) {
        return hb_unicode_general_category(unicode, letter.code) == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER;
    };
    if (std::ranges::none_of(letters, goesLeft)) return 0;
    auto first = std::ranges::find_if(letters, isWord);
    int whole = first != letters.end() && goesLeft(*first), word = whole;
    for (size_t i = 0; i < letters.size(); i++) {
        Letter& letter = letters[i];
        if (isWord(letter)) word = goesLeft(letter) ? 1 : 2 * whole;
        letter.level = letter.isJoined ? letters[i - 1].level : isWord(letter) ? word : isDigit(letter) ? 2 * whole : undecided;
    }
    // Blanks and signs go with what stands on both sides of them.
    for (size_t from = 0, to; from < letters.size(); from = to + 1) {
        for (to = from; to < letters.size() && letters[to].level == undecided;) to++;
        int before = from > 0 ? letters[from - 1].level : whole, behind = to < letters.size() ? letters[to].level : whole;
        for (size_t i = from; i < to; i++) letters[i].level = before == behind ? before : before && behind ? 1 : whole;
    }
    return whole;
}

/// Gives the letters their widths, and returns their glyphs in order.
std::vector<ShapedGlyph> shape(std::vector<Letter>& letters) {
    std::vector<ShapedGlyph> glyphs;
    glyphs.reserve(letters.size());
    std::vector<hb_codepoint_t> codes;
    codes.reserve(letters.size());
    for (auto& letter : letters) codes.push_back(letter.code);
    for (size_t from = 0, to; from < letters.size(); from = to) {
        const Face& face = faces()[letters[from].face];
        to = from + 1;
        if (letters[from].isBlank) {  // stands alone, so that no pair of letters draws two words together
            letters[from].width = face.widthOf(letters[from].code);
            continue;
        }
        bool goesLeft = letters[from].goesLeft();
        while (to < letters.size() && letters[to].face == letters[from].face && !letters[to].isBlank &&
               letters[to].goesLeft() == goesLeft)
            to++;
        hb_buffer_t* buffer = emptyBuffer();
        hb_buffer_add_codepoints(buffer, codes.data(), codes.size(), from, to - from);
        hb_buffer_guess_segment_properties(buffer);
        hb_buffer_set_direction(buffer, goesLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_shape(face.shapes, buffer, nullptr, 0);
        unsigned count;
        auto infos = hb_buffer_get_glyph_infos(buffer, &count);
        auto places = hb_buffer_get_glyph_positions(buffer, &count);
        size_t firstGlyph = glyphs.size(), endBefore = to;
        for (unsigned i = 0; i < count;) {
            uint32_t letter = infos[i].cluster;
            size_t begin = glyphs.size();
            float pen = 0;
            for (; i < count && infos[i].cluster == letter; i++) {
                glyphs.push_back({letters[letter].face << 16 | infos[i].codepoint, letter,
                                  Vec2{pen + places[i].x_offset * face.unit, places[i].y_offset * face.unit}});
                pen += places[i].x_advance * face.unit;
            }
            // What was drawn as one glyph shares its width, so that a caret can stand in between.
            size_t end = goesLeft ? std::exchange(endBefore, letter) : i < count ? infos[i].cluster : to, parts = 0;
            for (size_t j = letter; j < end; j++) parts += !letters[j].isJoined;
            for (size_t j = letter; j < end; j++)
                if (!letters[j].isJoined || parts == 0) letters[j].width = pen / std::max<size_t>(parts, 1);
            // Its first letter is the last from the left then.
            if (goesLeft)
                for (size_t j = begin; j < glyphs.size(); j++) glyphs[j].offset.x -= pen - letters[letter].width;
        }
        if (goesLeft)
            std::stable_sort(glyphs.begin() + firstGlyph, glyphs.end(), [](auto& a, auto& b) { return a.letter < b.letter; });
    }
    return glyphs;
}

/// Japanese has no blanks between its words. A phrase ends where hiragana do, unless they are part of a compound word
/// (組み立てる) or a polite beginning (お子さま).
bool isPhraseEnd(char32_t letter, char32_t next) {
    auto isHiragana = [](char32_t c) { return c > U'\u3040' && c < U'\u3097'; };
    constexpr std::u32string_view marks = U"、。！？：", inWords = U"いきぎしじちひびみりおご";
    if (!isHiragana(letter)) return marks.find(letter) != marks.npos;
    return !isHiragana(next) && inWords.find(letter) == inWords.npos;
}

void findBreaks(std::vector<Letter>& letters) {
    static const bool isReady = (init_linebreak(), true);
    if (!isReady || letters.empty()) return;
    // The library ends the program over the letters of flags, which are younger than it, and over the sign that it keeps for a
    // text's end. Both stay with their neighbours like a word's letters.
    auto isUnknown = [](char32_t code) { return (code >= U'\U0001f1e6' && code <= U'\U0001f1ff') || code == U'\uffff'; };
    std::vector<utf32_t> codes;
    for (auto& letter : letters) codes.push_back(isUnknown(letter.code) ? U'A' : letter.code);
    std::vector<char> breaks(codes.size());
    set_linebreaks_utf32(codes.data(), codes.size(), nullptr, breaks.data());
    for (size_t i = 0; i + 1 < letters.size(); i++) {
        bool staysWithNext = smallKana.find(letters[i + 1].code) != smallKana.npos && !letters[i].isBlank;
        letters[i].breakAfter = staysWithNext ? LINEBREAK_NOBREAK : breaks[i];
        letters[i].endsPhrase = letters[i].isBlank || isPhraseEnd(letters[i].code, letters[i + 1].code);
    }
    letters.back().breakAfter = letters.back().code == '\n' ? LINEBREAK_MUSTBREAK : LINEBREAK_NOBREAK;
}

/// Lines of at most `width`, ended behind a phrase where that leaves them half full. A word that is wider is cut.
std::vector<TextLine> breakLines(const std::vector<Letter>& letters, float width, bool& hasCutWord) {
    struct Stop {
        size_t letter = 0;
        float x = 0, inked = 0;  ///< with and without the blanks before it
    };
    std::vector<TextLine> lines;
    Stop start, here, possible, behindPhrase;
    auto endLine = [&](const Stop& stop) {
        lines.push_back({start.letter, stop.letter, std::max(0.f, stop.inked - start.x)});
        start = stop;
    };
    for (auto& letter : letters) {
        auto isTooLong = [&] { return here.x + letter.width - start.x > width * 1.0001f; };
        if (!letter.isBlank && !letter.isJoined && isTooLong()) {
            bool isHalfFull = behindPhrase.inked - start.x >= width / 2;
            const Stop& best = isHalfFull || behindPhrase.letter > possible.letter ? behindPhrase : possible;
            if (best.letter > start.letter) endLine(best);
            if (isTooLong() && here.letter > start.letter) {
                endLine(here);
                hasCutWord = true;
            }
        }
        here.letter++;
        here.x += letter.width;
        if (!letter.isBlank) here.inked = here.x;
        if (letter.breakAfter == LINEBREAK_MUSTBREAK) endLine(here);
        if (letter.breakAfter == LINEBREAK_ALLOWBREAK) (letter.endsPhrase ? behindPhrase : possible) = here;
    }
    endLine(here);
    return lines;
}

float widestOf(const std::vector<TextLine>& lines) {
    float width = 0;
    for (auto& line : lines) width = std::max(width, line.width);
    return width;
}

/// The letters of a line as they stand there from the left, one level after the other turned round.
std::vector<size_t> fromTheLeft(const std::vector<Letter>& letters, const TextLine& line, int whole) {
    std::vector<size_t> order(line.to - line.from);
    std::iota(order.begin(), order.end(), line.from);
    size_t inked = line.to;  // the blanks behind it stay at its end
    while (inked > line.from && letters[inked - 1].isBlank) inked--;
    for (int level : {2, 1}) {
        auto isTurned = [&](size_t letter) { return (letter < inked ? letters[letter].level : whole) >= level; };
        for (auto from = order.begin(); from != order.end();) {
            from = std::find_if(from, order.end(), isTurned);
            auto to = std::find_if_not(from, order.end(), isTurned);
            std::reverse(from, to);
            from = to;
        }
    }
    return order;
}

/// As many lines as there are, but of even length, so that no single word is left over.
std::vector<TextLine> evenLines(const std::vector<Letter>& letters, float width, std::vector<TextLine> lines) {
    for (float step = width / 4; step > width / 100; step /= 2) {
        bool hasCutWord = false;
        auto narrower = breakLines(letters, width - step, hasCutWord);
        if (narrower.size() > lines.size() || hasCutWord) continue;
        width -= step;
        lines = std::move(narrower);
    }
    return lines;
}

/// The lines of a text, with its size shrunk until they fit.
std::vector<TextLine> fitLines(const std::vector<Letter>& letters, const TextStyle& style, float& size) {
    float width = style.width > 0 ? style.width : 1e9f;
    std::vector<TextLine> lines;
    /// By how much the lines, broken for the present size, would have to shrink.
    auto shareThatFits = [&] {
        bool hasCutWord = false;
        lines = breakLines(letters, width / size, hasCutWord);
        float share = 1;
        if (style.fit.x > 0) share = std::min(share, style.fit.x / (widestOf(lines) * size));
        if (style.fit.y > 0) share = std::min(share, style.fit.y / (lines.size() * style.lineDistance * size));
        return hasCutWord ? std::min(share, 0.99f) : share;
    };
    float share = shareThatFits();
    bool mustFit = style.fit.x > 0 || style.fit.y > 0;
    if (mustFit && share < 1 && style.width <= 0) size *= share;
    if (mustFit && share < 1 && style.width > 0) {  // smaller letters wrap differently
        float full = size, fits = 0.02f;
        for (float step = 0.5f; step > 0.01f; step /= 2) {
            size = full * (fits + step);
            if (shareThatFits() == 1) fits += step;
        }
        size = full * fits;
        shareThatFits();
    }
    if (style.side == TextSide::centre && lines.size() > 1 && style.width > 0) return evenLines(letters, width / size, lines);
    return lines;
}

}  // namespace

Font::Font(std::string_view name) {
    auto found = std::find_if(fonts().begin(), fonts().end(), [&](auto& one) { return one.name == name; });
    if (found == fonts().end()) throw std::invalid_argument("there is no font " + std::string(name));
    family = &*found;
}

TextLayout layOut(std::string_view utf8, const TextStyle& style) {
    TextLayout layout;
    layout.size = style.size;
    auto family = style.font.family ? style.font.family : fonts().empty() ? nullptr : &fonts().front();
    if (!family) {
        layout.carets.push_back({0, {}});
        return layout;
    }
    auto& chain = family->faces[style.isBold];
    auto letters = readLetters(utf8, chain);
    int whole = findDirections(letters);
    auto glyphs = shape(letters);
    findBreaks(letters);
    auto lines = fitLines(letters, style, layout.size);

    float size = layout.size, distance = style.lineDistance * size, width = widestOf(lines) * size;
    float side = style.side == TextSide::left ? 0 : style.side == TextSide::centre ? 0.5f : 1;
    float y = ((lines.size() - 1) * distance - faces()[chain[0]].capHeight * size) / 2;
    layout.box = {{-side * width, -(lines.size() * distance) / 2}, {(1 - side) * width, lines.size() * distance / 2}};
    layout.glyphs.reserve(glyphs.size());
    layout.carets.reserve(letters.size() + 1);
    auto glyph = glyphs.begin();
    std::vector<float> lefts(letters.size());
    Vec2 end;  // of the text, where the next letter would stand
    for (auto& line : lines) {
        float left = -side * line.width * size;
        if (whole == 1)
            for (size_t i = line.to; i > line.from && letters[i - 1].isBlank; i--) left -= letters[i - 1].width * size;
        end = {left, y};
        for (size_t i : fromTheLeft(letters, line, whole)) {
            lefts[i] = left;
            left += letters[i].width * size;
        }
        for (size_t i = line.from; i < line.to; i++) {
            float width = letters[i].width * size, begin = lefts[i] + (letters[i].goesLeft() ? width : 0);
            if (!letters[i].isJoined) layout.carets.push_back({letters[i].byte, {begin, y}});
            for (; glyph != glyphs.end() && glyph->letter == i; ++glyph)
                layout.glyphs.push_back({glyph->id, Vec2{lefts[i], y} + glyph->offset * size});
            end.x = lefts[i] + (letters[i].goesLeft() ? 0 : width);
        }
        y -= distance;
    }
    layout.carets.push_back({utf8.size(), end});
    return layout;
}

const TextLayout::Caret& TextLayout::caretAt(size_t byte) const {
    auto found = std::find_if(carets.begin(), carets.end(), [&](auto& caret) { return caret.byte >= byte; });
    return found == carets.end() ? carets.back() : *found;
}

const TextLayout::Caret& TextLayout::caretNear(Vec2 place) const {
    // The line counts first: the letters' middle lies a third of their size above the base line.
    auto way = [&](const Caret& caret) {
        return std::pair{std::abs(caret.place.y + size / 3 - place.y), std::abs(caret.place.x - place.x)};
    };
    return *std::min_element(carets.begin(), carets.end(), [&](auto& a, auto& b) { return way(a) < way(b); });
}

const GlyphBitmap& glyphBitmap(GlyphId glyph, int pixelSize) {
    static std::unordered_map<uint64_t, GlyphBitmap> drawn;
    auto [entry, isNew] = drawn.try_emplace(uint64_t(glyph) << 32 | uint32_t(pixelSize));
    GlyphBitmap& bitmap = entry->second;
    if (!isNew) return bitmap;
    FT_Face face = faces().at(glyph >> 16).drawings;
    if (FT_Set_Pixel_Sizes(face, 0, std::max(pixelSize, 1)) || FT_Load_Glyph(face, glyph & 0xffff, FT_LOAD_NO_HINTING) ||
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL))
        return bitmap;
    const FT_Bitmap& from = face->glyph->bitmap;
    bitmap = {static_cast<int>(from.width), static_cast<int>(from.rows), face->glyph->bitmap_left, face->glyph->bitmap_top};
    for (unsigned row = 0; row < from.rows; row++) {
        auto start = from.buffer + int(row) * from.pitch;
        bitmap.coverage.insert(bitmap.coverage.end(), start, start + from.width);
    }
    return bitmap;
}
