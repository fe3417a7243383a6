#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/motion/scroll_cam.h"
#include "core/scene_components/taps.h"
#include "rewards/gifts/gift_list.h"
#include "rewards/room_decoration/room_file.h"

namespace room_decoration {

/// A thing in the bar. It stretches as the finger pulls it up, and plops into the room.
class ScrollTap : public Gift {
public:
    COMPONENT(ScrollTap, Gift)
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    void chosen() override;

private:
    void stretch(float by);
    bool instantiated = false;
    Vec2 localScale, localPlace;
};

/// A thing in the room: carried about, turned round, taken away.
class ObjectDragRewardInfo : public Component {
public:
    COMPONENT(ObjectDragRewardInfo, Component, spriteRenderer, canvas)
    OPERATIONS(ObjectDragRewardInfo, OnRotateButtonClick, OnDeleteButtonClick)
    CSVdataStrucrure* csvDataStructure = nullptr;
    Ref<Sprite> spriteRenderer;
    Ref<Object> canvas;  ///< its two buttons

    void show(const Picture& picture, CSVdataStrucrure* record);
    void OnMouseDownFn(Vec2 finger);
    void OnRotateButtonClick();
    void OnDeleteButtonClick();

    void pressed() override;
    void dragged() override;
    void released() override;
    void lateFrame() override;

private:
    Vec2 offsetToMouse;
    bool isDownCalled = false;
};

/// Looks out of its hole when it is tapped.
class RacconTap : public SceneTap {
public:
    COMPONENT(RacconTap, SceneTap, animator, raccon_Sound, effectMoveSound)
    Ref<Animator> animator;
    AudioClip raccon_Sound, effectMoveSound;
    bool tap = false;  ///< busy
    void lookOut();

protected:
    void answer() override { lookOut(); }
};

/// A house cut open, from the garden to the bedroom, for all that the child has won.
class SceneManagerRewardedGame : public Manager {
public:
    MANAGER(SceneManagerRewardedGame, Manager, help, keeper, dragObject, dragObjectsParent, scrollContent, itemScrollView,
            upDownButton, ZoomScrollController, clouds, hangingMonkey, bgSound, starMusic, monkey_sound, scroll_sound, plop)
    OPERATIONS(SceneManagerRewardedGame, ItemScrollViewUpDown)
    Ref<HelpingHand> help;
    Ref<ProgressFileReadWrite> keeper;
    Ref<Object> dragObject, dragObjectsParent;
    Ref<GiftList> scrollContent;
    Ref<Object> itemScrollView;  ///< the bar
    Ref<Object> upDownButton;
    Ref<ScrollCam> ZoomScrollController;
    std::vector<Ref<Object>> clouds;
    Ref<Animator> hangingMonkey;  ///< swings by on her vine now and then
    AudioClip bgSound, starMusic, monkey_sound, scroll_sound, plop;
    std::vector<Picture> allScrollImage;
    Ref<Object> selectedDragObjCanvas;
    bool offTutorial1 = false;  ///< something was put into the room in this visit
    bool scroll_check = true;   ///< the bar is up
    int sortingOrder = 0;       ///< of what was touched last

    void created() override;
    void started() override;
    void frame() override;
    void ItemScrollViewUpDown();
    void Scroll_check();
    void ReloadLevelProgress();
    Ref<ObjectDragRewardInfo> place(const Picture& picture, Vec2 at);
    Vec2 freePlace() const;
    void select(Ref<Object> canvas);

private:
    Routine open();
    Routine swingBy();
    Ref<ObjectDragRewardInfo> make(const Picture& picture, CSVdataStrucrure* record);
    Vec2 barHome;
    bool hasNewest = false, isOpening = true;
};

}  // namespace room_decoration
