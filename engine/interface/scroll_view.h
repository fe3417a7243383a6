#pragma once
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/group.h"
#include "engine/interface/rows.h"
#include "engine/interface/tappable.h"

/// A window onto something larger, which the finger pushes along and which glides on when it is let go. What lies outside of the
/// window is neither seen nor touched. A tap on a thing in it is a tap; a drag along its way scrolls, and the thing loses the
/// finger; a drag across belongs to the thing. A row that is shorter than the window stays in its middle.
class ScrollView : public Group {
public:
    enum class Way { sideways, upright };
    COMPONENT(ScrollView, Group, content, way, step, margin, isEndless, hasPanels, isAsWideAsView, isTray)
    Ref<Object> content;  ///< what moves
    Way way = Way::sideways;
    float step = 0;          ///< it comes to rest only at multiples of this; 0 is anywhere
    float margin = 0;        ///< how far the content's ends can come into the window
    bool isEndless = false;  ///< the content has no ends; who owns it takes care that there is always more
    bool hasPanels = false;  ///< the content is an `EndlessRow`, and one of its things always comes to rest in the middle
    bool isAsWideAsView = false;
    bool isTray = false;    ///< its things can be pulled out, so a slanting drag belongs to them, too
    float speed = 0;        ///< in units a second; a fling sets it, and it dies away
    bool isLocked = false;  ///< the finger cannot push it

    /// How far the content has been moved along its way.
    float place() const;
    void setPlace(float to);
    bool isHeld() const { return held; }
    /// The same, or a finger rests on something in it.
    bool isTouched() const { return held || nearFinger >= 0; }
    void stop() { speed = 0; }
    /// Moves the content there, or as far as it reaches. The finger can stop it unless the view is locked.
    void scrollTo(float place, float seconds);
    /// Brings one of its things into the middle, or as near as the ends of the content allow.
    void scrollTo(Ref<Object> thing, float seconds);

    /// A mouse's wheel, or two fingers on a touchpad, over a place on the screen: so many notches to the right and away from
    /// the hand.
    static void roll(Vec2 screen, Vec2 notches);

    /// With panels: the one that rests in the middle, or that rested there last.
    int panel() const { return restingPanel; }
    /// So many panels on, or back; in steps that follow each other quickly it goes on from where it was sent.
    void goOn(int panels = 1, float seconds = 0.3f);
    /// By the shortest way.
    void goTo(int panel, float seconds = 0.3f);
    bool isMoving() const { return held || speed != 0 || going.isRunning(); }
    /// Another panel has come to rest, pushed or sent: its number, and that of the one before.
    Event<int, int> onRest;

    void created() override;
    void started() override;
    void frame() override;
    void lateFrame() override;
    void disabled() override;
    bool takesTouch() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    /// The first and the last place where the content can rest.
    struct Ends {
        float first, last;
    };
    void measure();
    bool givesWay();
    void rollOn(float notches);
    float within(float place) const;
    float restNear(float place) const;
    EndlessRow& row() const { return *content->get<EndlessRow>(); }
    void rest();
    void turnPage();
    float along(Vec2 screen) const;
    float fingerPlace() const;

    Ref<Box> ground;
    Ends ends{0, 0};
    size_t measuredCount = 0;  ///< of things right below the content
    Vec2 measuredWindow;
    bool wasChanged = false;  ///< in the last frame
    float rolled = 0;         ///< parts of a notch that wait for more
    float grip = 0;           ///< from the finger to the content's place
    float heldFrom = 0;       ///< the content's place when the finger took hold of it
    bool held = false;
    bool isCaught = false;  ///< it was on its way when the finger came
    int nearFinger = -1;    ///< it came down on something in here, and may soon push the view
    float nearPlace = 0;
    Tween going;
    float aim = 0;         ///< where it is sent
    bool wasSent = false;  ///< and was on its way there when the finger came
    int restingPanel = 0;
};

/// On a thing among such panels: a tap brings it into the middle, and one that is there makes room for the next.
class PanelTap : public Tappable {
public:
    COMPONENT(PanelTap, Tappable)

protected:
    void tapped() override;
};
