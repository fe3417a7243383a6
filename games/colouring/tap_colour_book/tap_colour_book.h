#pragma once
#include "core/helpers/function_timer.h"
#include "engine/audio.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "games/colouring/tap_colour_book/drawing_parts.h"

namespace tap_colour_book {

/// A page of the book: a place, and two drawings that are coloured one after the other.
struct BookPage {
    Picture place;
    Ref<Object> surroundings;           ///< what grows and lives beside the drawings
    std::vector<Ref<Object>> drawings;  ///< templates
    Vec2 workPlace;                     ///< where the first one is coloured
    std::vector<Vec2> places;           ///< where it rests then, and where the second one stands
    std::vector<Vec2> patternPlaces;    ///< in the frame that shows how each is to look,
    std::vector<float> patternSizes;    ///< and how large it is there
    RECORD(BookPage, place, surroundings, drawings, workPlace, places, patternPlaces, patternSizes)
};

class BookPages : public Component {
public:
    COMPONENT(BookPages, Component, pages)
    std::vector<BookPage> pages;
};

/// A white region of a drawing. It takes its own colour and no other.
class Region : public Component {
public:
    COMPONENT(Region, Component)
    std::string colour;
    Ref<Object> coloured;
    bool isTouched = false;

    void pressed() override;
    /// Where a tap reaches it: in its middle, unless there is a hole or another region.
    Vec2 place() const;
    void takeColour();
};

/// Lays out a drawing in white, with a region for each of its colours.
class DrawingPiece : public Component {
public:
    COMPONENT(DrawingPiece, Component, parts)
    DrawingParts parts;

    void layOut();

private:
    Ref<Object> add(const std::string& name, const Picture& picture);
};

/// One drawing of a page. Its animator is off until the page is finished.
class Drawing : public Component {
public:
    COMPONENT(Drawing, Component)
    std::vector<Ref<Region>> regions;

    void created() override;
    /// None if all of them have their colours.
    Ref<Region> nextRegion() const;
    /// As it will look, for the frame.
    void showColours();
};

/// A pot of paint, named like its colour. Its child 2 is the brush that stands in the chosen one. A finger can also carry a brush
/// from it to where its colour belongs.
class ColourPot : public Tappable {
public:
    COMPONENT(ColourPot, Tappable)
    void dragged() override;
    void released() override;
    void disabled() override;

protected:
    void tapped() override;

private:
    Ref<Object> carried;
};

/// A book to colour in: the child picks a colour and taps where it belongs.
class TapColourBookGame : public Manager {
public:
    MANAGER(TapColourBookGame, Manager, book, place, surroundingsPlace, drawingPlaces, patternFrame, patternPlace, control,
            controlPlace, bee, pots, confetti, soaking, refusal, complete)
    OPERATIONS(TapColourBookGame, playNext, playAgain)
    Ref<BookPages> book;
    std::vector<BookPage> pages;  ///< in the order of this visit
    size_t pageIndex = 0;
    Ref<Sprite> place;
    Ref<Object> surroundingsPlace;
    std::vector<Ref<Object>> drawingPlaces;
    std::vector<Ref<Drawing>> drawings;      ///< the last one is being coloured
    Ref<Object> patternFrame, patternPlace;  ///< show how it is to look
    Ref<Object> pattern;
    Ref<Object> control, controlPlace;  ///< the next page, or the same again
    Ref<Object> bee;                    ///< shows what is still white
    std::vector<Ref<Object>> pots;
    std::string chosenColour;  ///< none at first
    Ref<Object> confetti;
    AudioClip soaking, refusal, complete;
    bool isPageFinished = false;

    void started() override;
    void frame() override;

    void choose(ColourPot& pot);
    void refuse();
    void paintBesideFinger();
    void regionColoured();
    void playNext();
    void playAgain();

private:
    const BookPage& page() const { return pages.at(pageIndex); }
    void showPlace();
    void addDrawing();
    Routine appear(Ref<Object> drawing, float patternSize);
    void finishDrawing();
    void finishPage();
    void waitForChild(float patience);
    void showNext();
    void calmPots();

    Vec2 controlHome;
    Ref<Object> falling;  ///< confetti
    FunctionTimer hint{[this] { showNext(); }, 7};
};

}  // namespace tap_colour_book
