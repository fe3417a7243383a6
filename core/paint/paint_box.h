#pragma once
#include <map>

#include "core/paint/paint_surface.h"
#include "engine/interface/rows.h"
#include "engine/particles.h"

/// What a pan of colour paints with.
class PanColour : public Component {
public:
    COMPONENT(PanColour, Component, colour)
    Colour colour;
};

/// Beside the `Button` of a paint or a tool: a finger that dips into it and goes on to the picture in one go takes it along.
class PaintDip : public Component {
public:
    COMPONENT(PaintDip, Component)
    void pressed() override { isTaken = false; }
    void dragged() override;

private:
    bool isTaken = false;
};

/// In each frame in which stickers lie out and nothing can be painted: a finger on bare paper lets this tool hop, which paints.
void hopForPainter(Ref<Object> tool);

/// Lays paints side by side so that all are seen at once. Where there is too little room for one line, every second one moves up,
/// and all become a little smaller.
class PaintRow : public ChildLayout {
public:
    COMPONENT(PaintRow, Component, room, pan)
    Vec2 room{0, 2};   ///< without a width it is as wide as the view
    float pan = 1.7f;  ///< the width of one at its full size, with the gap beside it

protected:
    void arrange(const std::vector<Object*>& things) override;
};

/// What fingers paint with: rows of colours, glitter and patterns, of which the child sees one, a wand that takes another paint
/// at every touch, an eraser, and a drawer with brushes that comes out when a tool is taken. It serves any number of surfaces.
class PaintBox : public Component {
public:
    COMPONENT(PaintBox, Component, surfaces, colours, symbols, glitters, patterns, words, hasWand, pen, room, colourSections,
              tools, eraserTick, brushes, drawer, drawerWay, colourParticle, colourSound, fillSound, glitterTile, patternTile)
    OPERATIONS(PaintBox, selectColourSection, selectColour, selectGlitter, selectPattern, selectEraser, selectMagic,
               changePaintBrushSize)
    enum Section { colour, glitter, pattern };

    std::vector<Ref<PaintSurface>> surfaces;
    std::vector<Colour> colours;
    std::vector<Picture> symbols;             ///< on the colours, if there are any
    std::vector<Picture> glitters, patterns;  ///< tiles that fit together on all sides
    std::vector<AudioClip> words;             ///< what the colours are called
    bool hasWand = true;
    PaintSurface::BrushKind pen = PaintSurface::BrushKind::colourImage;  ///< what colours paint with; it can be neon
    Vec2 room{0, 2};                                                     ///< for each row, see `PaintRow`
    // By `Section`
    std::vector<Ref<Object>> colourSections;  ///< the rows
    std::vector<Ref<Object>> tools;           ///< marks on the buttons that open them
    Ref<Object> eraserTick;
    std::vector<Ref<Object>> brushes;  ///< buttons named by the size of their brushes; the last thing on each is its mark
    Ref<Object> drawer;
    float drawerWay = 1.95f;                   ///< how far it comes out, to the left
    Ref<Particles> colourParticle;             ///< flies from the finger, in its colour
    AudioClip colourSound, fillSound;          ///< of brushes with colours, and with glitter or patterns
    int glitterTile = 100, patternTile = 200;  ///< how wide they are painted, in pixels

    std::vector<Ref<Object>> colourButton, glitterButton, patternButton;
    int openRow = colour;  ///< the row that is open
    int paintId = 0;       ///< what was taken from it last
    bool isMagic = false;
    Event<> onTool;      ///< a row was opened, or the eraser taken
    Event<int> onPaint;  ///< the child has taken this paint of the open row

    /// From now on these are painted on, with what the child has taken.
    void serve(std::vector<Ref<PaintSurface>> on);
    void selectColourSection(int id);
    void selectColour(int id) { pick(colour, id); }
    void selectGlitter(int id) { pick(glitter, id); }
    void selectPattern(int id) { pick(pattern, id); }
    void selectEraser();
    void selectMagic();
    void changePaintBrushSize(int size);
    void appearDrawer() { slideDrawer(closedAt - drawerWay); }
    void disappearDrawer() { slideDrawer(closedAt); }
    /// The brush keeps what the wand took last.
    void layWandDown();
    /// No row is seen, until one is opened.
    void putAway();
    /// Shows the open row again.
    void bringBack();

    void created() override;
    void frame() override;
    std::string mistakeInScene() const override;

private:
    std::vector<Ref<Object>>& pansOf(int section);
    Ref<Object> addPan(int section);
    void pick(int section, int id);
    void take(int section, int id);
    void tick(int section, int id);
    void apply() const;
    void slideDrawer(float x);
    void sprinkle(Vec2 place);
    void conjure();

    std::vector<Ref<Object>> magicTick;
    PaintSurface::BrushKind brush = PaintSurface::BrushKind::colourImage;
    Texture tile;
    std::map<std::pair<int, int>, Texture> tiles;  ///< by section and place, once they were taken
    int brushSize = 0;
    bool isAway = false;  ///< `putAway`
    float closedAt = 0;
    uint64_t conjuredAt = 0;  ///< the frame in which the wand last took a paint
    Call particlesEnd;
};
