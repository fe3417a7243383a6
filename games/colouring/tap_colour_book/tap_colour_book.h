#pragma once
#include "core/helpers/function_timer.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "games/colouring/drawing_parts.h"

namespace tap_colour_book {

/// A page of the book: a place, and two drawings that are coloured one after the other.
struct PictureBook {
    Picture bgImage;
    Ref<Object> surroundings;  ///< what grows and lives beside the drawings
    std::vector<Ref<Object>> itemPrefabs;
    std::vector<Vec2> posOffset;  ///< where the first one rests when it is coloured, and where the second one stands
    Vec2 middlePos;               ///< where the first one is coloured
    std::vector<Vec2> refImgPosOffset;
    std::vector<float> refImgScale;
    RECORD(PictureBook, bgImage, surroundings, itemPrefabs, posOffset, middlePos, refImgPosOffset, refImgScale)
};

class CreateTapColorAnimationData : public Component {
public:
    COMPONENT(CreateTapColorAnimationData, Component, pictureList)
    std::vector<PictureBook> pictureList;
};

/// A white region of a drawing. It takes its own colour and no other.
class TapColorAndAnimationObject : public Component {
public:
    COMPONENT(TapColorAndAnimationObject, Component, colorImage, attachedWhiteImage, attachedColorImage, colorValue)
    Ref<Object> colorImage;
    std::vector<Ref<Object>> attachedWhiteImage, attachedColorImage;  ///< small parts that change with it
    std::string colorValue;
    bool isTouched = false;

    void pressed() override;
    void SetAttacedImage(bool state);
    /// Where a tap reaches it: in its middle, unless there is a hole or another region.
    Vec2 place() const;

private:
    bool takes(const std::string& colour) const { return colorImage && colorValue == colour; }
    Ref<TapColorAndAnimationObject> meant();
    void colour();
};

/// Lays out a drawing in white, with a region for each of its colours.
class BookDrawing : public Component {
public:
    COMPONENT(BookDrawing, Component, parts)
    DrawingParts parts;

    void layOut();

private:
    Ref<Object> add(const std::string& name, const Picture& picture);
};

/// One drawing of a page. While nothing happens for long, it asks for a hint.
class TapColorAndAnimationPage : public Component {
public:
    COMPONENT(TapColorAndAnimationPage, Component)
    std::vector<Ref<TapColorAndAnimationObject>> coloringItems;
    Ref<Animator> itemAnimator;  ///< off until the page is finished
    std::vector<Ref<Visual>> allSpriteRenderer;
    std::optional<FunctionTimer> functionTimer;

    void created() override;
    void started() override;
    void frame() override;
    void SetLayer(std::string lName);
    void SwitchWhiteToColorImage(bool enable);
    void SetAnimator(bool state);
    void TimeEndAction();
};

/// A pot of paint; its child 2 is the brush that stands in the chosen one.
class ColorButton : public Tappable {
public:
    COMPONENT(ColorButton, Tappable)

protected:
    void tapped() override;
};

/// A book to colour in: the child picks a colour and taps where it belongs.
class SceneManagerTapColorAnimation : public Manager {
public:
    MANAGER(SceneManagerTapColorAnimation, Manager, itemData, bg, surroundingsPlace, refImagePos, refParent, pageIndex,
            currentItemPos, button, buttonMovePos, bee, correctTap, wrongTap, particleSound, colorBtnList, colorBtnCode, particle)
    OPERATIONS(SceneManagerTapColorAnimation, NextButtonClick, ReplayButtonClick)
    Ref<CreateTapColorAnimationData> itemData;
    std::vector<PictureBook> pictureList;  ///< in the order of this visit
    Ref<Sprite> bg;
    Ref<Object> surroundingsPlace;
    Ref<Object> refImagePos, refParent;  ///< where the finished look is shown
    int pageIndex = 0;
    int currentItemIndex = 0;
    std::vector<Ref<Object>> currentItem, currentItemPos;
    Ref<Object> currentRefImage;
    std::string buttonColorValue;  ///< the chosen colour; none at first
    int colorImgCount = 0;
    std::vector<Ref<TapColorAndAnimationPage>> ImageScript;
    Ref<Object> button, buttonMovePos;  ///< the next page, or the same again
    Vec2 buttonDefaultPos;
    Ref<Object> previousTick, bee;
    bool isTapped = false;  ///< a region was coloured in this frame
    AudioClip correctTap, wrongTap, particleSound;
    std::vector<Ref<Object>> colorBtnList;
    std::vector<std::string> colorBtnCode;
    Ref<Object> particle;
    Ref<Object> celebration;

    void started() override;
    void lateFrame() override { isTapped = false; }

    void ColorButtonSelect(std::string colorValue);
    void ButtonTickToggle(Ref<Object> tick);
    void NextButtonClick();
    void ReplayButtonClick();
    void SetPictureBookPage(int index);
    Routine SetItemDelay();
    void ItemColorCompeleteCheck();
    void SetNextImage();
    void AnimationPlay();
    void ButtonMove(Vec2 position);
    void SetButtonToDefault();
    void BeeHintActive();
    void refuse();

private:
    const PictureBook& page() const { return pictureList.at(pageIndex); }
    bool isPageFinished() const { return currentItem.size() == 2 && !currentRefImage; }
    void buildPage();
    void showPlace();
};

}  // namespace tap_colour_book
