#pragma once
#include "core/drag/drag.h"
#include "core/drag/finger_way.h"
#include "core/scene_components/taps.h"
#include "engine/body.h"
#include "engine/interface/scroll_view.h"
#include "rewards/tickets/tickets.h"

namespace toy_store {

/// A toy that can be carried and thrown about. What leaves the picture goes back to the list.
class Toy : public Component {
public:
    COMPONENT(Toy, Component, id, dragSound)
    int id = 0;  ///< its place among all toys
    AudioClip dragSound;

    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 offset;
    FingerWay way;
    bool isHeld = false;
};

/// A toy in the list. Tapped, it falls into the tray.
class ListedToy : public Offered {
public:
    COMPONENT(ListedToy, Offered, image)
    Ref<Sprite> image;
    int id = 0;

protected:
    void tapped() override;
};

/// The tray with the child's toys. Each is either there or in the list above.
class ToyTray : public Component {
public:
    COMPONENT(ToyTray, Component, toyTemplate, listedToy, listed, list, showButton, sides, bouncy, limp)
    OPERATIONS(ToyTray, moveList)
    Ref<Object> toyTemplate, listedToy;
    Ref<Object> listed, list;
    Ref<Object> showButton;             ///< brings the list back
    Ref<Object> sides;                  ///< keep in what falls into it
    std::vector<Picture> bouncy, limp;  ///< balls, and toys that flop down

    void started() override;
    void frame() override;
    void moveList();
    void putAway(int id);
    /// It falls from there, and stays in the tray on later visits.
    void takeOut(int id, Vec2 from);
    /// From now on toys can be thrown out, if all have come down.
    void openSides();
    void showWhereToysAre();

private:
    Routine fillTray(std::vector<int> ids);
    void resizeToys(float length);
    void makeToy(int id, Vec2 from);
    void slideList(bool isShown);
    void gather();
    static bool isNewToyWaiting();  ///< on its balloon
    bool isListShown = true, haveLanded = false;
    float toyLength = 0;
    Vec2 listHome;
};

}  // namespace toy_store
