#pragma once
#include "core/smileys/buy_pop.h"
#include "engine/interface/slider.h"
#include "engine/particles.h"
#include "games/dressup/nail_salon/nail.h"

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
    /// Gives no pattern, but takes it off.
    bool isNone(int index) const { return kind == patterns && index == count() - 1; }
    /// How many of them cost something.
    int soldCount() const { return count() - soldFrom - isNone(count() - 1); }
    /// The child has it, or may take it anyway.
    bool isOwned(int index) const;
    void own(int index);
    bool paints() const { return kind <= glitters; }
    /// What takes a colour is seen in it: on white, and where that is pale on black. A stencil shows it through its holes.
    void tintWith(const Colour& colour, bool isPale);
    void mark(int index);
    /// Scrolls to one.
    void reveal(int index);
    /// Of those that cost nothing.
    Ref<Object> firstInView() const;
    /// What brushes paint with, or papers are made of.
    Texture tile(int index) const;
    void created() override;
    void enabled() override { showPrices(); }

private:
    std::string key(int index) const;
    void showPrices();
    std::vector<Ref<Object>> buttons;
};

/// As the salon's text has it, also where the salon itself is not open.
Ref<NailPalette> paletteOfSalon(NailPalette::Kind kind);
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

/// What can be changed of a thing on a nail, by a slider each.
struct Changes {
    bool size = false, turn = false, colour = false;
};

/// What the child works with at an open nail: brushes and paints, things to lay on it, papers and stencils.
class NailTools : public Manager {
public:
    MANAGER(NailTools, Manager, palettes, tabs, eraserMark, brushSizeSlider, brushTip, sizeSlider, turnSlider, colourSlider,
            colourBar, thing, sheet, sheetPaper, nailBelow, hole, scissors, cover, stencilBrush, buyPop, sprinkles, brushSound,
            knifeSound, landing, refusal)
    OPERATIONS(NailTools, openPalette, takeEraser, resizeBrush, resizeThing, turnThing, colourThing, cutPaper, takeStencilOff)
    std::vector<Ref<NailPalette>> palettes;  ///< by their kinds
    std::vector<Ref<Object>> tabs;           ///< marks on the buttons that open them
    Ref<Object> eraserMark;
    Ref<Slider> brushSizeSlider, sizeSlider, turnSlider, colourSlider;
    Ref<Object> brushTip;  ///< on the nail, as large as the brush, while the finger changes that
    Ref<Sprite> colourBar;
    Ref<Decoration> thing;  ///< what lies on a nail, copied for each
    Ref<Object> sheet;      ///< a paper that lies over the whole finger
    Ref<Sprite> sheetPaper;
    Ref<Sprite> nailBelow;  ///< its shape, which shines through
    Ref<Mask> hole;         ///< where the nail was cut out of it
    Ref<Object> scissors;
    Ref<Sprite> cover;         ///< the stencil that lies on the nail
    Ref<Object> stencilBrush;  ///< paints through it; its child `Tip` has the colour
    Ref<BuyPop> buyPop;
    Ref<Particles> sprinkles;  ///< fly from the finger that paints
    AudioClip brushSound, knifeSound, landing, refusal;

    Colour patternColour{0, 0, 0, 1};
    std::function<bool(int index)> onTake;  ///< a thing is taken from the palette; true if that was dealt with
    Event<Ref<Decoration>> onMoved;         ///< by the finger
    std::function<Changes()> changes;       ///< of the chosen thing, where they are not up to the child
    Event<> onSlide;                        ///< the child has changed something of it

    void open(const Ref<Nail>& nail);
    void close();
    int shownPalette() const { return tab; }
    void openPalette(int index);
    void take(int index);
    void takeEraser();
    /// On any nail, wherever the child is.
    Ref<Decoration> put(const Nail& on, DecorationType type, int index) const;
    void tint(Decoration& one, const Colour& colour) const;
    const Ref<NailPalette>& paletteOf(NailPalette::Kind kind) const { return palettes.at(kind); }
    /// For the hand, as long as the open nail is bare: what a touch makes the most of with the tool that is open.
    Ref<Object> nextTouch() const;
    int barColumn() const;
    /// What is laid from now on has this colour of the bar, if it takes one.
    void chooseColour(int column);
    /// Where the knobs of the sliders stand for it.
    static float knobForSize(float size);
    static float knobForColumn(int column);
    void choose(const Ref<Decoration>& which);
    void throwAway(const Ref<Decoration>& which);
    void cutPaper();
    void takeStencilOff();

    void resizeBrush();
    void resizeThing();
    void turnThing();
    void colourThing();

    void created() override;
    void frame() override;

private:
    const Ref<NailPalette>& palette() const { return palettes.at(tab); }
    void setPainting(bool on);
    void showSliders();
    void paintWith(int index);
    void lay(DecorationType type, int index);
    void layPaper(int index);
    void takePaperOff();
    void layStencil(int index);
    void liftCover();
    Tween raiseCover();
    void notePaint();
    void followFinger(Vec2 place);
    void sprinkle(Vec2 place);
    void layBrushDown();
    void showColour();

    Ref<Nail> nail;
    Ref<Decoration> chosen;
    Vec2 brushPlace;
    Call sprinklesEnd;
    Texture paper;
    int tab = 0;
    int paint = -1;  ///< of the open palette; -1 is the eraser
    int patternColumn = -1;
    int stencil = -1;  ///< of its palette, on the nail; -1 while there is none
};

}  // namespace nail_salon
