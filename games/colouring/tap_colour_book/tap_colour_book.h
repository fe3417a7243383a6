#pragma once
#include "core/helpers/function_timer.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "games/colouring/drawing_parts.h"

namespace tap_colour_book {

/// A page of the book: a place, and two drawings that are coloured one after the other.
struct BookPage {
    Picture bgImage;
    Ref<Object> surroundings;  ///< what grows and lives beside the drawings
    std::vector<Ref<Object>> itemPrefabs;
    std::vector<Vec2> posOffset;  ///< where the first one rests when it is coloured, and where the second one stands
    Vec2 middlePos;               ///< where the first one is coloured
    std::vector<Vec2> refImgPosOffset;
    std::vector<float> refImgScale;
    RECORD(BookPage, bgImage, surroundings, itemPrefabs, posOffset, middlePos, refImgPosOffset, refImgScale)
};

class BookPages : public Component {
public:
    COMPONENT(BookPages, Component, pictureList)
    std::vector<BookPage> pictureList;
};

/// A white region of a drawing. It takes its own colour and no other.
class Region : public Component {
public:
    COMPONENT(Region, Component, colourImage, attachedWhiteImage, attachedColourImage, colourValue)
    Ref<Object> colourImage;
    std::vector<Ref<Object>> attachedWhiteImage, attachedColourImage;  ///< small parts that change with it
    std::string colourValue;
    bool isTouched = false;

    void pressed() override;
    void setAttachedImage(bool state);
    /// Where a tap reaches it: in its middle, unless there is a hole or another region.
    Vec2 place() const;

private:
    bool takes(const std::string& colour) const { return colourImage && colourValue == colour; }
    Ref<Region> meant();
    void colour();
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

/// One drawing of a page. While nothing happens for long, it asks for a hint.
class Drawing : public Component {
public:
    COMPONENT(Drawing, Component)
    std::vector<Ref<Region>> colouringItems;
    Ref<Animator> itemAnimator;  ///< off until the page is finished
    std::vector<Ref<Visual>> visuals;
    std::optional<FunctionTimer> functionTimer;

    void created() override;
    void started() override;
    void frame() override;
    void setLayer(std::string lName);
    void switchWhiteToColourImage(bool enable);
    void setAnimator(bool state);
    void timeEndAction();
};

/// A pot of paint; its child 2 is the brush that stands in the chosen one.
class ColourButton : public Tappable {
public:
    COMPONENT(ColourButton, Tappable)

protected:
    void tapped() override;
};

/// A book to colour in: the child picks a colour and taps where it belongs.
class TapColourBookGame : public Manager {
public:
    MANAGER(TapColourBookGame, Manager, itemData, bg, surroundingsPlace, refImagePlace, refParent, pageIndex, currentItemPlaces,
            button, buttonMovePlace, bee, correctTap, wrongTap, particleSound, colourButtons, colourButtonCode, particle)
    OPERATIONS(TapColourBookGame, playNext, playAgain)
    Ref<BookPages> itemData;
    std::vector<BookPage> pictureList;  ///< in the order of this visit
    Ref<Sprite> bg;
    Ref<Object> surroundingsPlace;
    Ref<Object> refImagePlace, refParent;  ///< where the finished look is shown
    int pageIndex = 0;
    int currentItemIndex = 0;
    std::vector<Ref<Object>> currentItem, currentItemPlaces;
    Ref<Object> currentRefImage;
    std::string buttonColourValue;  ///< the chosen colour; none at first
    int colourImageCount = 0;
    std::vector<Ref<Drawing>> drawings;
    Ref<Object> button, buttonMovePlace;  ///< the next page, or the same again
    Vec2 buttonDefaultPlace;
    Ref<Object> previousTick, bee;
    bool isTapped = false;  ///< a region was coloured in this frame
    AudioClip correctTap, wrongTap, particleSound;
    std::vector<Ref<Object>> colourButtons;
    std::vector<std::string> colourButtonCode;
    Ref<Object> particle;
    Ref<Object> celebration;

    void started() override;
    void lateFrame() override { isTapped = false; }

    void colourButtonSelect(std::string colourValue);
    void buttonTickToggle(Ref<Object> tick);
    void playNext();
    void playAgain();
    void setPictureBookPage(int index);
    Routine setItemDelay();
    void itemColourCompleteCheck();
    void setNextImage();
    void animationPlay();
    void buttonMove(Vec2 position);
    void setButtonToDefault();
    void beeHintActive();
    void refuse();

private:
    const BookPage& page() const { return pictureList.at(pageIndex); }
    bool isPageFinished() const { return currentItem.size() == 2 && !currentRefImage; }
    void buildPage();
    void showPlace();
};

}  // namespace tap_colour_book
