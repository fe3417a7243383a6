#pragma once
#include "engine/particles.h"
#include "games/dressup/nail_salon/nail.h"
#include "games/dressup/nail_salon/paint_tool.h"

namespace nail_salon {

/// All of one kind that a nail can get, as buttons.
class NailPalette : public Component {
public:
    enum Kind { colours, gradients, glitters, patterns, whiteStickers, stickers, gems, diamonds, papers, stencils };
    COMPONENT(NailPalette, Component, kind, pictures, shades, size, soldFrom, price, button, content)
    Kind kind{};
    std::vector<Picture> pictures;
    std::vector<Colour> shades;  ///< colours; for gradients two each, from the tip down
    float size = 1;              ///< of what the buttons show
    int soldFrom = 1000;         ///< from this one on each costs `price` smileys
    int price = 0;
    Ref<Object> button;  ///< copied for each; its child `View/Thing` shows what it gives
    Ref<Object> content;

    int count() const;
    /// The child has it, or may take it anyway.
    bool isOwned(int index) const;
    /// Whether it is the child's now.
    bool buy(int index);
    bool paints() const { return kind <= glitters; }
    /// White things are seen in the colour that they would get.
    void tintWith(const Colour& colour);
    void mark(int index);
    /// The chosen paint is as large as the brush.
    void showBrush(int index, float share);
    /// Scrolls to one.
    void reveal(int index);
    /// What brushes paint with, or papers are made of.
    Texture tile(int index) const;
    void created() override;

private:
    Texture gradient(int index, int width, int height) const;
    std::string key(int index) const;
    std::vector<Ref<Object>> buttons;
    int offered = -1;  ///< the one whose price is shown large
};

/// Where the things of a type are chosen.
NailPalette::Kind kindOf(DecorationType type);
/// The colour bar, column by column.
Colour colourOfBar(int column);
/// What takes on such a colour. Others come in colours of their own.
bool takesColour(DecorationType type, const Picture& picture);

/// A tap on one of the buttons.
class NailChoice : public Component {
public:
    COMPONENT(NailChoice, Component)
    OPERATIONS(NailChoice, take)
    int index = 0;
    void take();
};

/// What the child works with at an open nail: brushes and paints, things to lay on it, papers and stencils.
class NailTools : public Manager {
public:
    MANAGER(NailTools, Manager, allItemHolder, menuItem, eraserMark, growButton, colourButton, thing, toolRow, sheet, sheetPaper,
            hole, scissors, cover, sprinkles, paintTool, brushSound, knifeSound, landing, refusal)
    OPERATIONS(NailTools, activateSpecificItem, eraserSelected, grow, nextColour, cutPaper)
    std::vector<Ref<NailPalette>> allItemHolder;  ///< by their kinds
    std::vector<Ref<Object>> menuItem;            ///< marks on the buttons that open them
    Ref<Object> toolRow;                          ///< where three of these buttons at a time stand, once the child has painted
    Ref<Object> eraserMark;
    Ref<Object> growButton, colourButton;  ///< for patterns, and for what has no colour of its own
    Ref<Decoration> thing;                 ///< what lies on a nail, copied for each
    Ref<Object> sheet;                     ///< a paper that lies over the whole finger
    Ref<Sprite> sheetPaper;
    Ref<Mask> hole;  ///< where the nail was cut out of it
    Ref<Object> scissors;
    Ref<Sprite> cover;         ///< the stencil that lies on the nail
    Ref<Particles> sprinkles;  ///< fly from the finger that paints
    Ref<PaintTool> paintTool;
    AudioClip brushSound, knifeSound, landing, refusal;

    int patternColumn = 108;                ///< of the colour bar, for patterns and white things
    std::function<bool(int index)> onTake;  ///< a thing is taken from the palette; true if that was dealt with
    Event<Ref<Decoration>> onLetGo;
    Event<int> onTab;      ///< another kind of tools is open
    bool hasSizes = true;  ///< what lies on the nail can be made larger, turned and coloured

    void open(const Ref<Nail>& nail);
    void close();
    int openTab() const { return tab; }
    void activateSpecificItem(int index);
    /// Where the tools at hand stand.
    void layOutTools(const std::vector<Vec2>& places, float size);
    /// They come with the first stroke.
    void bringTools();
    bool isAtHand(int kind) const { return menuItem.at(kind)->parent()->isShown(); }
    void take(int index);
    void eraserSelected();
    /// On any nail, wherever the child is.
    Ref<Decoration> put(const Nail& on, DecorationType type, int index) const;
    void tint(Decoration& one, const Colour& colour) const;
    const Ref<NailPalette>& paletteOf(NailPalette::Kind kind) const { return allItemHolder.at(kind); }
    void selectObjectByTapping(const Ref<Decoration>& which);
    void throwAway(const Ref<Decoration>& which);
    void cutPaper();

    void grow();
    /// What lies on the nail is larger with each tap, and turned a little; after the largest comes the smallest.
    void growAndTurn();
    void nextColour();

private:
    const Ref<NailPalette>& palette() const { return allItemHolder.at(tab); }
    void serveTools(int first);
    void bringTool(int place);
    void replaceUsedTool();
    Routine presentTools();
    void setPainting(bool on);
    void showButtons();
    void useBrush();
    void paintWith(int index);
    void lay(DecorationType type, int index);
    void layPaper(int index);
    void layStencil(int index);
    void liftCover();
    void notePaint();
    void sprinkle(Vec2 place);

    Ref<Nail> nail;
    Ref<Decoration> changeableObject;
    Call sprinklesEnd;
    Texture paper;
    std::vector<Vec2> toolPlaces;
    std::vector<int> atHand;  ///< one tool at each place
    int nextTool = 0;
    bool wasUsed = false;  ///< the open tool, on this nail
    RoutineHandle presenting;
    int tab = 0;
    int paint = -1;  ///< of the open palette; -1 is the eraser
    int brush = 2;
};

}  // namespace nail_salon
