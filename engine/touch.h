#pragma once
#include <functional>
#include <vector>

#include "engine/game.h"
#include "engine/geometry.h"

/// A finger on the screen. The mouse is finger 0.
struct Finger {
    int id = 0;
    Vec2 screen;              ///< pixels from the lower left corner of a screen 1080 high
    Vec2 start;               ///< where it came down
    bool isNew = false;       ///< came down in this frame
    bool isGone = false;      ///< lifted in this frame
    bool holdsGlass = false;  ///< came down where hands hold the device, at the lower edge or a side, and is still there
    Vec2 position() const;    ///< in the world, as the main camera sees it
    /// It means a tap so far: small hands slide, but it was never `tapReach()` away from its start.
    bool hasStayed = true;
    bool isForNobody = false;  ///< when it came down, nothing there wanted it
    /// The place on the screen for a list, a page or whatever the finger pushes along: that gives a little while it can still be
    /// a tap, and has soon caught up afterwards.
    Vec2 pushing() const;
};

/// How far a tap may slide, in pixels: some 3 mm on the glass of a phone as well as of a tablet.
float tapReach();

/// All fingers that are down, and those that lifted in this frame.
const std::vector<Finger>& fingers();
/// The same without those that only hold the device. Who comes in from the edge is new there.
std::vector<Finger> playingFingers();
/// The finger that presses and drags; while none is down, where it was last.
const Finger& pointer();
bool isPointerDown();
/// Only holds the device, or has come to rest where it does nothing: it gives way to the next that comes.
bool isResting(const Finger& finger);
/// Came down, or lifted, in this frame: for those who ask instead of being called.
bool isPointerPressed();
bool isPointerReleased();

/// In `released`: the finger was taken away by a pause, because its object was hidden or because the world is locked. Neither a
/// tap nor a drop.
bool isTouchLost();
/// As long as it says so, nothing in the world hears of a finger, except who `answersAlways`. The interface does.
extern std::function<bool()> isWorldLocked;
/// Another object gets the rest of the running gesture.
void handTouchTo(Ref<Object> object);
/// Each finger holds an object of its own, until the scene ends.
void letEachFingerHold();
/// What moves along with the pointer; none while it holds nothing, or only what is tapped.
Ref<Object> draggedObject();
/// The finger whose press, drag or release is being handled.
const Finger& touchingFinger();

/// What a press at a place in the world reaches; none if nothing there answers. What the interface covers gets no press.
Ref<Object> touchableAt(Vec2 place);
/// Asked when a finger comes down on something: who is meant there, such as what lies in it. Set where the program begins.
extern Ref<Object> (*whoIsMeant)(const Ref<Object>& touched, Vec2 place);
/// For those who look at the pointer themselves, and for drops. A button that closes its own panel still counts in that frame,
/// so the same tap does not reach what lay behind.
bool isPointerOverInterface();

/// Something has opened over the scene or closed there: for half a second, and a little longer under a finger that goes on
/// tapping, a quick tap goes nowhere, since it was meant for what lay there before. A finger that stays is felt after that, so
/// whatever is carried or painted is not lost.
void passOverQuickTaps();
bool areQuickTapsPassedOver();

/// What devices, scripted children and tests feed in. Places are pixels of a screen 1080 high.
namespace input {
void fingerDown(int id, Vec2 screen);
void fingerMoved(int id, Vec2 screen);
void fingerUp(int id);
void allLost();
inline float glassHeight = 0;  ///< of the device, in millimetres; 0 if that is not known
}  // namespace input
