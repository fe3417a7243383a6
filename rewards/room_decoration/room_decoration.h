#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/motion/scroll_cam.h"
#include "core/scene_components/taps.h"
#include "rewards/gifts/gift_list.h"
#include "rewards/room_decoration/room_file.h"

namespace room_decoration {

/// A thing in the bar. It stretches as the finger pulls it up, and plops into the room.
class BarThing : public Gift {
public:
    COMPONENT(BarThing, Gift)
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    void chosen() override;

private:
    void stretch(float by);
    bool canGive = false;  ///< to the finger that holds it
    Vec2 ownSize, ownPlace;
};

/// A thing in the room: carried about, turned round, taken away.
class RoomThing : public Component {
public:
    COMPONENT(RoomThing, Component, sprite, buttons)
    OPERATIONS(RoomThing, turnRound, putAway)
    ThingRecord* record = nullptr;
    Ref<Sprite> sprite;
    Ref<Object> buttons;  ///< its two buttons

    void show(const Picture& picture, ThingRecord* as);
    /// By the finger whose touch is being handled.
    void takeUp();
    void turnRound();
    void putAway();

    void pressed() override;
    void dragged() override;
    void released() override;
    void lateFrame() override;

private:
    Vec2 placeOfButtons() const;
    Vec2 offset;  ///< from the finger
    Rect reach;   ///< on the screen: nothing is carried to its edges, where the view goes on and the bar comes up
    bool isHeld = false, haveButtonsComeUp = false;
};

/// Looks out of its hole when it is tapped.
class RaccoonTap : public SceneTap {
public:
    COMPONENT(RaccoonTap, SceneTap, animator, raccoonSound, effectMoveSound)
    Ref<Animator> animator;
    AudioClip raccoonSound, effectMoveSound;

protected:
    void answer() override;

private:
    bool isOut = false;
};

/// A house cut open, from the garden to the bedroom, for all that the child has won.
class RoomDecorationGame : public Manager {
public:
    MANAGER(RoomDecorationGame, Manager, help, keeper, thingTemplate, room, barThings, bar, barButton, scrollCam, clouds,
            hangingMonkey, hanging, keptFree, music, starMusic, monkeySound, scrollSound, plop)
    OPERATIONS(RoomDecorationGame, moveBar)
    Ref<HelpingHand> help;
    Ref<RoomFile> keeper;
    Ref<Object> thingTemplate, room;
    Ref<GiftList> barThings;
    Ref<Object> bar, barButton;
    Ref<ScrollCam> scrollCam;
    std::vector<Ref<Object>> clouds;
    Ref<Animator> hangingMonkey;     ///< swings by on her vine now and then
    std::vector<Picture> hanging;    ///< things for the wall; all others stand on the floor
    std::vector<Ref<Box>> keptFree;  ///< what shall be seen beside what is tapped out of the bar
    AudioClip music, starMusic, monkeySound, scrollSound, plop;
    std::vector<Picture> scrollPictures;
    Ref<Object> shownButtons;
    bool hasPlacedThing = false;  ///< something was put into the room in this visit
    bool isBarUp = true;
    int order = 0;  ///< of what was touched last

    void created() override;
    void started() override;
    void frame() override;
    void moveBar();
    void lowerBar();
    void layOutRoom();
    Ref<RoomThing> place(const Picture& picture, Vec2 at);
    Vec2 freePlace(const Picture& picture) const;
    void select(Ref<Object> buttons);

private:
    Routine open();
    Routine flyIn();
    Routine swingBy();
    Ref<RoomThing> make(const Picture& picture, ThingRecord* record);
    float hiddenBy(const Rect& thing, bool isHanging) const;
    Vec2 barHome;
    bool hasNewest = false;
};

}  // namespace room_decoration
